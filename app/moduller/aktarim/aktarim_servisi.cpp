/*
 * Writes the rows of an AktarimOzeti into the books slice by slice, and replaces opening balances.
 * The summary is the shared state of an import: hazirla stamps it with the session number,
 * degisenleriBul marks the openings that are to stay, and aktar reads both and then records in it
 * what each finished write has done. Openings of cash boxes and bank accounts take a path of their
 * own. There kasaBankaAcilis opens the write, acilisiKaldir clears the old opening and hands back
 * an id, and the new one is entered under that id.
 */
#include "aktarim_servisi.h"

#include "cekirdek/senkron/birlikte_yaz.h"
#include "moduller/kasa/kasa_servisi.h"
#include "moduller/kasa/para_hareketi.h"
#include "ortak/sirket.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

AktarimServisi::AktarimServisi(Kap &kap)
    : Servis(kap)
    , cariler(cariServisiSaglayici(kap))
    , stoklar(stokServisiSaglayici(kap))
    , banka(bankaServisiSaglayici(kap))
    , sirketId(sirketSaglayici(kap))
{
}

Gorev<AktarimOzeti> AktarimServisi::hazirla(std::function<AktarimOzeti(VtDosyasi &, const QString &sirketId)> ozetle)
{
    // Taken before the read is awaited. Should the session change while the file is being
    // compared, the summary still carries the old number, and the write in aktar, which is given
    // this number, refuses it.
    const int oturumNo = yazici.oturumNo();
    AktarimOzeti ozet = co_await veritabani.okumaIsi(
        [ozetle, sirketId = sirketId.deger()](VtDosyasi &d) { return ozetle(d, sirketId); });
    ozet.oturumNo = oturumNo;
    co_return ozet;
}

// ---------------------------------------------------------------- a run
// Codes for the new cards that bring none, by row. One that stands further down in the file belongs to that row.
Gorev<QHash<int, QString>> AktarimServisi::kodlariVer(QList<AktarimSatiri> satirlar, Tur tur, QSet<QString> dosyada)
{
    // The list is a copy, so dropping rows here leaves those of the caller alone. What remains are
    // new cards without a code.
    satirlar.removeIf([](const AktarimSatiri &s) { return !s.kod().isEmpty() || !s.mevcutId.isNull(); });
    QHash<int, QString> kodlar;
    if (satirlar.isEmpty())
        co_return kodlar;
    co_await numara.hazirla(tur.numaraTuru, int(satirlar.size()));
    for (const AktarimSatiri &s : std::as_const(satirlar)) {
        QString kod;
        // A code that is free in the table may still stand in another row of the file, and that
        // row keeps it. If the draw gives "X7" and a later row brings "X7", another one is drawn.
        // This relies on bosKod giving a different code with each call.
        do
            kod = co_await numara.bosKod(tur.numaraTuru, tur.tablo);
        while (dosyada.contains(kod));
        kodlar.insert(s.satirNo, kod);
    }
    co_return kodlar;
}

// Names of the company's live cards that came into the table after the row sonKayit. The unary
// plus before sirket_id keeps SQLite from choosing an index on that column, so that the rowid
// range can narrow the search instead.
static QFuture<QSet<QString>> eklenenler(IslemKurucu &k, const QString &tablo, qint64 sonKayit,
                                         QString (*ad)(const Satir &))
{
    return k.veritabani.isle([=, sirketId = k.sirketId()](VtDosyasi &d) {
        QSet<QString> adlar;
        d.gez("SELECT * FROM " + tablo.toUtf8() + " WHERE rowid > ? AND +sirket_id = ? AND silindi = 0",
              {sonKayit, sirketId}, [&](const Satir &s) { adlar.insert(ad(s).simplified()); });
        return adlar;
    });
}

Gorev<int> AktarimServisi::aktar(std::shared_ptr<AktarimOzeti> ozet, Tur tur, SatirYaz yaz, Ilerleme ilerle)
{
    // With 250 waiting rows there are three writes, of 100, 100 and 50. A failure in the third
    // leaves the first two in place.
    constexpr int dilimBoyu = 100;
    struct Sonuc {
        QHash<int, QString> hatalar; // by row
        QSet<QString> yeniAdlar;
        qint64 sonKayit;
    };
    // Positions in the summary, not copies of rows, because the outcome has to be marked in the
    // summary itself. The codes are gathered from the rows that don't wait as well.
    QList<int> sira;
    QSet<QString> dosyaKodlari;
    for (int i = 0; i < ozet->satirlar.size(); ++i) {
        dosyaKodlari.insert(ozet->satirlar.at(i).kod());
        if (ozet->satirlar.at(i).bekliyor())
            sira << i;
    }

    int yazilan = 0;
    while (!sira.isEmpty()) {
        const QList<int> dilim = sira.mid(0, dilimBoyu);
        sira.remove(0, dilim.size());
        QList<AktarimSatiri> satirlar;
        for (const int i : dilim) {
            satirlar << ozet->satirlar.at(i);
            // Only the copy loses its opening columns; the summary keeps what the file says. With
            // acilislarDa set, such an opening is written all the same.
            if (satirlar.last().acilisiKalir && !ozet->acilislarDa)
                for (const QString &alan : acilisAlanlari)
                    satirlar.last().degerler.remove(alan);
        }
        QHash<int, QString> kodlar;
        if (yazici.oturumNo() == ozet->oturumNo) // the write refuses another one
            kodlar = co_await kodlariVer(satirlar, tur, dosyaKodlari);

        // Works on copies of yeniAdlar and sonKayit and returns the new state instead of touching
        // the summary. If the write fails, the summary stands as it was before this slice.
        const auto govde = [=, this, yeniAdlar = ozet->yeniAdlar,
                            sonKayit = ozet->sonKayit](IslemKurucu &k) -> Gorev<Sonuc> {
            Sonuc sonuc;
            // Looked up before the loop writes anything, so two rows of one name within this slice
            // don't refuse each other here.
            sonuc.yeniAdlar = yeniAdlar + co_await eklenenler(k, tur.tablo, sonKayit, tur.kartAdi);
            for (AktarimSatiri satir : satirlar) {
                // Only new cards that were given a code just now are checked by name. A row with a
                // code of its own, or one that belongs to an existing card, goes straight to the
                // write.
                if (const auto kod = kodlar.constFind(satir.satirNo); kod != kodlar.cend()) {
                    if (sonuc.yeniAdlar.contains(satir.deger(tur.adAlani))) {
                        sonuc.hatalar.insert(satir.satirNo, "Bu arada aynı adda bir kart eklendi");
                        continue;
                    }
                    satir.degerler.insert("kod", *kod);
                }
                try { // of a refused row nothing is kept
                    co_await yazici.islem(QString(), [yaz, satir](IslemKurucu &k) { return yaz(k, satir); });
                } catch (const KuralHatasi &h) {
                    sonuc.hatalar.insert(satir.satirNo, h.mesaj);
                }
            }
            // Read after the rows of this slice are in, so that the next slice doesn't take them
            // for cards added by somebody else. The highest rowid is that of the whole table,
            // whatever the company. The aggregate gives one row even for an empty table, so son[0]
            // exists.
            const Satirlar son = co_await k.veritabani.oku("SELECT MAX(rowid) FROM " + tur.tablo.toUtf8());
            sonuc.sonKayit = son[0][0].toLongLong();
            co_return sonuc;
        };
        const QString aciklama = u"Excel aktarımı: %1 %2"_s.arg(QString::number(dilim.size()), tur.ad);
        const Sonuc sonuc = co_await yazici.islem(aciklama, govde, ozet->oturumNo);

        // Reached only when the write has succeeded. Marking the rows any earlier would make a
        // repeated run skip rows that never got in.
        ozet->yeniAdlar = sonuc.yeniAdlar;
        ozet->sonKayit = sonuc.sonKayit;
        for (const int i : dilim) {
            AktarimSatiri &satir = ozet->satirlar[i];
            // A row without an error yields a null string here, which is what tells it from a
            // refused one.
            if (const QString hata = sonuc.hatalar.value(satir.satirNo); !hata.isNull()) {
                satir.hatalar << hata;
            } else {
                satir.aktarildi = true;
                ++yazilan;
            }
        }
        // The running total of this call: 100, 200 and 250 for the three writes above if no row is
        // refused.
        if (ilerle)
            ilerle(yazilan);
    }
    co_return yazilan;
}

// ---------------------------------------------------------------- opening balances
// In the words of the indexes over movements of money.
#define ACILISLAR " islem_turu IN ('transfer', 'acilis') AND islem_turu = 'acilis'"

// Tries "acilis", then "acilis+", then "acilis++", until the id derived from the name belongs to
// no record or to one whose fields still agree with `yer`. A record moved elsewhere thus keeps its
// id and isn't overwritten.
Gorev<QString> acilisAyrimi(IslemKurucu &k, QString tablo, Satir sahip, QString ayrim, Alanlar yer)
{
    const auto tasindi = [&](QString id) -> Gorev<bool> {
        const Satir duran = (co_await k.veritabani.satirOku(tablo, id)).value_or(Satir());
        co_return !duran.bos() && std::ranges::any_of(yer, [&](const auto &alan) {
            return duran.metin(alan.first) != alan.second.toString();
        });
    };
    while (co_await tasindi(co_await k.turevId(tablo, sahip, ayrim)))
        ayrim += u'+';
    co_await silinmisOlmali(k, tablo, sahip, ayrim);
    co_return ayrim;
}

Gorev<QString> acilisiKaldir(IslemKurucu &k, QString tablo, QString sahipSutunu, Satir sahip)
{
    const QString ayrim = co_await acilisAyrimi(k, tablo, sahip, "acilis", {{sahipSutunu, sahip["id"]}});
    // Searched by owner and kind, not by the derived id, so that an opening entered under any
    // other id goes too.
    const Satirlar eskiler = co_await k.veritabani.oku("SELECT id FROM " + tablo.toUtf8() + " WHERE " +
                                                           sahipSutunu.toUtf8() + " = ? AND silindi = 0 AND" ACILISLAR,
                                                       {sahip["id"]});
    for (const Satir &eski : eskiler)
        co_await butunSil(k, tablo, eski.metin("id"));
    co_return co_await k.turevId(tablo, sahip, ayrim);
}

void degisenleriBul(VtDosyasi &d, AktarimOzeti &ozet, const QList<KayitliKart> &kartlar, const AcilisTanimi &t)
{
    struct Tutarlar {
        Ondalik acilis;
        Ondalik bugun;
        bool hareketli = false;
        QDate gun;
    };
    QHash<QString, Tutarlar> tutarlar;
    QStringList idler;
    for (const AktarimSatiri &s : std::as_const(ozet.satirlar))
        if (!s.mevcutId.isNull())
            idler << s.mevcutId;
    const QByteArray tutar = Sorgu::onbinde(t.tutar);
    // One pass gives all figures for each card. An opening of 100 and a later movement of 50 give
    // acilis 100, bugun 150 and hareketli true; gun is the date of the opening. Without an opening
    // column in the file nothing is asked. The ids are bound as ?1, which is why the values of the
    // definition begin at ?2.
    if (std::ranges::any_of(acilisAlanlari, [&](const QString &alan) { return ozet.sutunVar(alan); }))
        d.gez("SELECT " + t.kart + " AS kart, " + Sorgu::toplam(tutar) + " AS bugun, " +
                  Sorgu::toplam("CASE WHEN " + t.acilis + " THEN " + tutar + " ELSE 0 END") + " AS acilis, MAX(NOT (" +
                  t.acilis + ")) AS hareketli, MIN(CASE WHEN " + t.acilis + " THEN tarih END) AS gun FROM " + t.tablo +
                  " WHERE silindi = 0 AND " + t.kart + " IN (SELECT value FROM json_each(?1)) GROUP BY " + t.kart,
              QVariantList{Sorgu::idListesi(idler)} + t.degerler, [&](const Satir &k) {
                  tutarlar.insert(k.metin("kart"), {Sorgu::adet(k["acilis"]), Sorgu::adet(k["bugun"]),
                                                    k.bayrak("hareketli"), Bicim::tarihCoz(k["gun"]).date()});
              });

    QHash<QString, const KayitliKart *> idden;
    for (const KayitliKart &k : kartlar)
        idden.insert(k.id, &k);
    for (AktarimSatiri &s : ozet.satirlar) {
        if (s.mevcutId.isNull() || !s.hatalar.isEmpty())
            continue;
        // Every mevcutId has to be among `kartlar`: a missing one would give a null pointer here.
        const KayitliKart &kart = *idden[s.mevcutId];
        const QString kartAdi = kart.kod + u' ' + kart.ad;
        if (const QString ad = s.deger(t.adAlani); sade(ad) != sade(kart.ad))
            ozet.degisenler << kartAdi + " → " + ad;
        const Tutarlar k = tutarlar.value(s.mevcutId);
        const auto yazilan = t.oku(s);
        if (!yazilan || (yazilan->sifir() && k.acilis.sifir()))
            continue;
        // An opening stays if the card has other movements, or if the file says the same as the
        // books. With 100 in the books and 120 in the file, a card without other movements gets
        // the 120; one with them keeps its 100 unless acilislarDa is set.
        s.acilisiKalir = k.hareketli || *yazilan == k.acilis;
        if (!yazilan->sifir())
            s.acilisGunu = k.gun;
        if (*yazilan == k.acilis)
            continue;
        // Changes that await the user's decision are listed apart from those that happen anyway.
        // Where there was no opening but there are movements, the balance is shown: 50 today and
        // 120 in the file read as 50 → 170. A first opening on a card without movements is not
        // listed.
        QStringList &satirlar = k.hareketli ? ozet.acilislar : ozet.degisenler;
        if (!k.acilis.sifir())
            satirlar << u"%1 açılışı: %2 → %3"_s.arg(kartAdi, t.yazi(k.acilis), t.yazi(*yazilan));
        else if (k.hareketli)
            satirlar << u"%1 açılışla birlikte: %2 → %3"_s.arg(kartAdi, t.yazi(k.bugun), t.yazi(k.bugun + *yazilan));
    }
}

static const QString devirNo = "DEVIR";
static const QString acilisAdi = "Açılış bakiyesi";

Gorev<> AktarimServisi::kasaAcilisi(IslemKurucu &k, AcilisBakiyesi b, QDate acilis)
{
    // The old opening goes before the amount is looked at, so a zero balance clears it and enters
    // nothing.
    const QString id = co_await acilisiKaldir(k, "kasa_hareketleri", "kasa_id", co_await canliKasa(k, b.yer.id));
    if (b.bakiye.sifir())
        co_return;
    const DefterSatiri satir = defterSatiri(b.yer, b.bakiye.pozitif(), b.bakiye.mutlak(), Bicim::sunucuTarih(acilis),
                                            {{"islem_turu", "acilis"},
                                             {"evrak_no", devirNo},
                                             {"aciklama", acilisAdi},
                                             {"doviz_tutar", "0.00"},
                                             {"kaynak_tur", "manuel"}});
    co_await k.ekle(satir.tablo, satir.alanlar, id);
}

Gorev<> AktarimServisi::bankaAcilisi(IslemKurucu &k, AcilisBakiyesi b, QDate acilis)
{
    const Satir hesap = co_await k.canli("banka_hesaplari", b.yer.id, "Banka hesabı bulunamadı.");
    const QString id = co_await acilisiKaldir(k, "banka_hareketleri", "hesap_id", hesap);
    // The sign becomes the direction and the amount loses it: an overdrawn account at -250 is
    // entered as 250 with giris false.
    if (!b.bakiye.sifir())
        co_await banka.hareket({.hesapId = b.yer.id,
                                .giris = b.bakiye.pozitif(),
                                .tur = "acilis",
                                .tarih = acilis,
                                .tutar = b.bakiye.mutlak(),
                                .kur = b.kur,
                                .evrakNo = devirNo,
                                .aciklama = acilisAdi,
                                .id = id});
}

Gorev<> AktarimServisi::kasaBankaAcilis(QList<AcilisBakiyesi> bakiyeler, QDate acilis)
{
    // All balances share one write.
    co_await yazici.islem("Kasa/banka açılış bakiyeleri", [=, this](IslemKurucu &k) -> Gorev<> {
        for (AcilisBakiyesi b : bakiyeler) {
            b.bakiye = b.bakiye.y(2);
            if (b.yer.tur == "nakit")
                co_await kasaAcilisi(k, b, acilis);
            else
                co_await bankaAcilisi(k, b, acilis);
        }
    });
}

static QList<AcilisYeri> acilisYerleriOku(VtDosyasi &d, const QString &sirketId)
{
    QList<AcilisYeri> yerler;
    const auto oku = [&](const char *tur, const QByteArray &sql) {
        d.gez(sql, {sirketId}, [&](const Satir &s) {
            // A bank account without a description has a trailing space in its name from the
            // joining in the query, hence the trimming.
            yerler << AcilisYeri{.yer = {tur, s.metin("id")},
                                 .ad = s.metin("ad").trimmed(),
                                 .doviz = s.metin("doviz_kod").isEmpty() ? "TRY" : s.metin("doviz_kod"),
                                 .acilis = Sorgu::tl(s["acilis_k"]),
                                 .gun = Bicim::tarihCoz(s["acilis_gunu"]).date()};
        });
    };
    // `kaynak` ends in the column that points to the owner, and " = y.id" completes the condition
    // for each row of the outer query. Without an opening the sum is NULL and becomes 0, while the
    // date stays NULL. An opening with nothing in and 250 out counts as -250.
    const auto acilis = [](const QByteArray &arti, const QByteArray &eksi, const QByteArray &kaynak) {
        const QByteArray acilislar = " FROM " + kaynak + " = y.id AND silindi = 0 AND" ACILISLAR ")";
        return "COALESCE((SELECT " + Sorgu::toplam(Sorgu::kurus(arti) + " - " + Sorgu::kurus(eksi)) + acilislar +
               ", 0) AS acilis_k, (SELECT MIN(tarih)" + acilislar + " AS acilis_gunu";
    };
    oku("nakit", "SELECT id, ad, doviz_kod, " + acilis("giris", "cikis", "kasa_hareketleri WHERE kasa_id") +
                     " FROM kasalar y WHERE sirket_id = ? AND silindi = 0 ORDER BY ad COLLATE TURKCE");
    oku("dekont", "SELECT id, banka_adi || ' ' || tanim AS ad, doviz_kod, " +
                      acilis("borc", "alacak", "banka_hareketleri WHERE hesap_id") +
                      " FROM banka_hesaplari y WHERE sirket_id = ? AND silindi = 0"
                      " ORDER BY banka_adi COLLATE TURKCE, tanim COLLATE TURKCE");
    return yerler;
}

Gorev<QList<AcilisYeri>> AktarimServisi::acilisYerleri()
{
    co_return co_await veritabani.okumaIsi(
        [sirketId = sirketId.deger()](VtDosyasi &d) { return acilisYerleriOku(d, sirketId); });
}
