#include "sayim_servisi.h"

#include "cekirdek/senkron/birlikte_yaz.h"
#include "moduller/depo/depo_servisi.h"
#include "moduller/stok/stoklar.h"
#include "ortak/degisen_alanlar.h"
#include "ortak/sorgu.h"
#include "ortak/yazilan.h"
#include "temel/bicim.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

using namespace Qt::StringLiterals;

bool sayimIslendi(const Satir &sayim) { return sayim.metin("durum") == "islendi"; }

static void kalemSayisiDenetle(const QList<SayimSatiri> &satirlar)
{
    if (satirlar.size() > SayimServisi::enCokSatir)
        throw KuralHatasi(u"Sayımda en çok %1 kalem olabilir."_s.arg(SayimServisi::enCokSatir));
}

static void sayilanlariDenetle(const QList<SayimSatiri> &satirlar)
{
    int no = 0;
    for (const SayimSatiri &s : satirlar) {
        ++no;
        const auto sayilan = Ondalik::coz(s.sayilan.trimmed());
        if (!sayilan || barkodOlabilir(*sayilan))
            throw KuralHatasi(u"%1. satırın sayılan miktarı okunamadı: %2"_s.arg(QString::number(no), s.ad));
        if (sayilan->negatif())
            throw KuralHatasi(
                u"%1. satırın sayılan miktarı sıfırdan küçük olamaz: %2"_s.arg(QString::number(no), s.ad));
    }
}

// Two who fill one draft without a network: what both have counted stands in it. Nothing when they differ in a line, or
// when one of them has applied it.
static std::optional<QJsonObject> birlestir(const QJsonObject &onceki, const QJsonObject &alanlar,
                                            const QJsonObject &sunucuda)
{
    QJsonObject sonuc = alanlar;
    for (const QString &ad : alanlar.keys()) {
        if (ad == "satirlar" || sunucuda[ad] == onceki[ad])
            continue;
        if (ad == "durum" || alanlar[ad] != onceki[ad])
            return {};
        sonuc[ad] = sunucuda[ad];
    }
    const auto satirlar = [](const QJsonObject &sayim) { return sayimSatirlari(sayim["satirlar"].toString()); };
    const SayimBirlesimi b = sayimBirlestir(satirlar(onceki), satirlar(alanlar), satirlar(sunucuda));
    if (alanlar["durum"] != "taslak" || !b.cakisanlar.isEmpty() || b.satirlar.size() > SayimServisi::enCokSatir)
        return {};
    sonuc["satirlar"] = sayimJson(b.satirlar);
    return sonuc;
}

SayimServisi::SayimServisi(Kap &kap) : Servis(kap)
{
    senkronSaglayici(kap).birlestiriciler["sayim_taslaklari"] = &birlestir;
}

static Gorev<Satir> acikSayim(IslemKurucu &k, QString id)
{
    const QString mesaj = "Sayım bulunamadı veya zaten işlendi.";
    const Satir sayim = co_await k.canli("sayim_taslaklari", id, mesaj);
    if (sayimIslendi(sayim))
        throw KuralHatasi(mesaj);
    co_return sayim;
}

// Brings the lines to what they become together with those that others have saved since the draft was opened.
static void sayimaKat(Alanlar &degisen, const Satir &acilan, const Satir &simdiki)
{
    const auto satirlar = [](const QVariant &json) { return sayimSatirlari(json.toString()); };
    const SayimBirlesimi b = sayimBirlestir(satirlar(acilan["satirlar"]), satirlar(degisen.deger(u"satirlar")),
                                            satirlar(simdiki["satirlar"]));
    if (!b.cakisanlar.isEmpty()) {
        QStringList baskasinda;
        for (const SayimSatiri &s : b.cakisanlar)
            baskasinda << u"%1 (%2)"_s.arg(s.ad, Bicim::miktar(ond(s.sayilan)));
        throw KuralHatasi(u"Bu arada başka bir yerde de sayıldı: %1. Miktarları denetleyip yeniden kaydedin."_s.arg(
            baskasinda.join(", ")));
    }
    kalemSayisiDenetle(b.satirlar);
    degisen.koy("satirlar", sayimJson(b.satirlar));
}

namespace {
struct SonrakiHareket {
    Ondalik miktar;        // what came and went by documents
    bool belirsiz = false; // only who has counted can tell whether he had counted it
};
} // namespace

// By card, what was written since it was counted. Sales leave the counted shelf. Goods that come in may have lain on it
// before, and whatever is corrected, deleted or entered by hand may have been counted like that. The hour of a sale is
// that at which it was entered: it says nothing of one that was written up on a later day, or into an older document.
static QHash<QString, SonrakiHareket> sonrakiHareketler(VtDosyasi &d, const Satir &sayim)
{
    const QString kaydedildi = std::max(sayim.metin("olusturma"), sayim.metin("guncelleme"));
    QHash<QString, QDateTime> sayildi; // what lies in two places since the first of them was counted
    for (const SayimSatiri &s : sayimSatirlari(sayim.metin("satirlar"))) {
        const QDateTime zaman = Bicim::tarihCoz(s.zaman.isEmpty() ? kaydedildi : s.zaman);
        QDateTime &ilki = sayildi[s.stokId];
        ilki = ilki.isNull() ? zaman : std::min(ilki, zaman);
    }
    QHash<QString, SonrakiHareket> sonuc;
    if (sayildi.isEmpty())
        return sonuc;
    const Satirlar hareketler =
        d.oku("SELECT h.*, silindi = 0 AND kaynak_tur NOT IN ('manuel', 'sayim') AS belgeyle,"
              " COALESCE((SELECT olusturma FROM belgeler WHERE id = h.kaynak_id), olusturma) AS belge"
              " FROM stok_hareketleri h WHERE tarih > date(?1, '-1 month') AND"
              " (tarih > ?1 OR olusturma > ?1 OR guncelleme > ?1) AND +depo_id = ?2 AND"
              " +stok_id IN (SELECT value FROM json_each(?3))",
              {Bicim::sunucuTarih(std::ranges::min_element(sayildi)->date()), sayim["depo_id"],
               Sorgu::idListesi(sayildi.keys())});
    for (const Satir &h : hareketler) {
        const QDateTime zaman = sayildi[h.metin("stok_id")];
        const auto an = [&](const char *alan) { return Bicim::tarihCoz(h[alan]); };
        const QDateTime tarih = an("tarih");
        const QDateTime girildi = an("olusturma");
        const bool sonra = tarih > zaman;
        const bool degisti = an("guncelleme") > zaman;
        if (sonra ? h.bayrak("silindi") : !degisti && girildi <= zaman)
            continue;
        SonrakiHareket &s = sonuc[h.metin("stok_id")];
        if (sonra && h.bayrak("belgeyle"))
            s.miktar += ond(h["miktar"]) * Ondalik(h.sayi("yon"));
        const bool satis = h.bayrak("belgeyle") && h.sayi("yon") < 0;
        const bool sonradanYazildi = (girildi > zaman && an("belge") <= zaman) ||
                                     (tarih.date() == zaman.date() && girildi.date() > tarih.date());
        s.belirsiz |= !satis || sonradanYazildi || (!sonra && degisti);
    }
    return sonuc;
}

Gorev<QString> SayimServisi::kaydet(QString ad, QString depoId, QList<SayimSatiri> satirlar, Satir acilan)
{
    kalemSayisiDenetle(satirlar);
    ad = ad.trimmed();
    if (ad.isEmpty())
        throw KuralHatasi("Sayım adı boş olamaz.");
    sayilanlariDenetle(satirlar);
    const Alanlar degerler{{"ad", ad}, {"depo_id", depoId}, {"satirlar", sayimJson(satirlar)}, {"durum", "taslak"}};
    const QString id = acilan.metin("id");
    const QString ozet = (id.isEmpty() ? "Sayım taslağı: " : "Sayım taslağı güncellendi: ") + ad;
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        if (id.isEmpty())
            co_return co_await k.ekle("sayim_taslaklari", degerler);
        const Satir simdiki = co_await acikSayim(k, id);
        Alanlar degisen;
        for (const auto &[alan, deger] : degerler)
            if (deger != acilan[alan])
                degisen.append({alan, deger});
        if (degisen.bul(u"satirlar"))
            sayimaKat(degisen, acilan, simdiki);
        co_await k.guncelle("sayim_taslaklari", id, degisen, Gonderilen::ButunSatir); // not into an applied one
        co_return id;
    });
}

Satirlar sayimStoklari(VtDosyasi &d, const QString &sirketId, const QString &depoId, const QStringList &idler)
{
    Satirlar stoklar = stokSorgusu(d, sirketId, {.depoId = depoId, .idler = idler});
    QStringList maliyetsizler;
    for (const Satir &stok : std::as_const(stoklar))
        if (!stok.sayi("mal_m"))
            maliyetsizler << stok.metin("id");
    if (maliyetsizler.isEmpty())
        return stoklar;
    QHash<QString, Satir> sirkette;
    for (const Satir &stok : stokSorgusu(d, sirketId, {.idler = maliyetsizler}))
        sirkette.insert(stok.metin("id"), stok);
    const auto adlar = std::make_shared<const QStringList>(stoklar.first().sutunlar());
    for (Satir &stok : stoklar) {
        const auto s = sirkette.constFind(stok.metin("id"));
        if (s == sirkette.cend())
            continue;
        QVariantList degerler = stok.hepsi();
        for (const char *sutun : {"mal_m", "mal_k"})
            degerler[stok.sira(sutun)] = (*s)[sutun];
        stok = Satir(adlar, degerler);
    }
    return stoklar;
}

// The movements that bring the warehouse to what was counted, and what has moved since; still without a document
// number. They don't count into cost: goods that turn up were paid for before.
static QList<Alanlar> sayimFarklari(VtDosyasi &d, const QString &sirketId, const Satir &sayim)
{
    const QString json = sayim.metin("satirlar");
    if (!QJsonDocument::fromJson(json.toUtf8()).isArray())
        throw KuralHatasi("Sayımın kalemleri okunamadı.");
    const QList<SayimSatiri> satirlar = sayimSatirlari(json);
    sayilanlariDenetle(satirlar);
    QStringList idler;
    QHash<QString, Ondalik> sayilanlar; // a card that lies in two places may have two lines
    for (const SayimSatiri &s : satirlar) {
        if (!sayilanlar.contains(s.stokId))
            idler << s.stokId;
        sayilanlar[s.stokId] += ond(s.sayilan);
    }
    QHash<QString, Satir> stoklar;
    for (const Satir &stok : sayimStoklari(d, sirketId, sayim.metin("depo_id"), idler))
        stoklar.insert(stok.metin("id"), stok);
    const auto sonrakiler = sonrakiHareketler(d, sayim);

    QList<Alanlar> hareketler;
    for (const QString &id : std::as_const(idler)) {
        const Satir stok = stoklar.value(id);
        const Ondalik sayilirken = stokMiktar(stok) - sonrakiler.value(id).miktar;
        const Ondalik fark = stok.bos() ? Ondalik() : (sayilanlar[id] - sayilirken).y(4);
        if (fark.sifir())
            continue;
        const Ondalik maliyet = ortalamaMaliyet(stok);
        hareketler << Alanlar{{"stok_id", stok["id"]},       {"depo_id", sayim["depo_id"]},
                              {"tarih", simdiStr()},         {"yon", fark.pozitif() ? 1 : -1},
                              {"islem_turu", "sayim"},       {"miktar", fark.mutlak().m(4)},
                              {"birim_fiyat", maliyet.m(6)}, {"tutar", (fark.mutlak() * maliyet).m(2)},
                              {"maliyete_ekle", 0},          {"aciklama", "Sayım farkı: " + sayim.metin("ad")},
                              {"kaynak_tur", "sayim"},       {"kaynak_id", sayim["id"]}};
    }
    return hareketler;
}

// The lines with the differences that were posted for them. Two devices that apply one draft may know of different
// stock and post for different cards: then the service sees two different counts, and refuses the second one.
static QString farklariyla(const Satir &sayim, const QList<Alanlar> &hareketler)
{
    QHash<QString, QString> farklar;
    for (const Alanlar &h : hareketler)
        farklar[h.deger(u"stok_id").toString()] = (ond(h.deger(u"miktar")) * Ondalik(h.deger(u"yon").toInt())).metin();
    QJsonArray satirlar = QJsonDocument::fromJson(sayim.metin("satirlar").toUtf8()).array();
    for (QJsonValueRef s : satirlar) {
        QJsonObject satir = s.toObject();
        satir["fark"] = farklar.value(satir["stok_id"].toString(), "0");
        s = satir;
    }
    return QString::fromUtf8(QJsonDocument(satirlar).toJson(QJsonDocument::Compact));
}

Gorev<int> SayimServisi::isle(QString id)
{
    const auto taslak = co_await veritabani.satirOku("sayim_taslaklari", id);
    co_await numara.hazirla("stok_hareketi");
    const QString ozet = "Sayım işlendi: " + (taslak ? taslak->metin("ad") : QString());
    co_return co_await yazici.islem(ozet, [=, this](IslemKurucu &k) -> Gorev<int> {
        const Satir sayim = co_await acikSayim(k, id);
        co_await canliDepo(k, sayim.metin("depo_id"));
        const QList<Alanlar> hareketler = co_await k.veritabani.isle(
            [sayim, sirket = k.sirketId()](VtDosyasi &d) { return sayimFarklari(d, sirket, sayim); });
        const QString evrakNo = co_await numara.sonraki("stok_hareketi");
        for (Alanlar hareket : hareketler) {
            hareket.koy("evrak_no", evrakNo);
            const QString stokId = hareket.deger(u"stok_id").toString();
            co_await k.ekle("stok_hareketleri", hareket, co_await k.turevId("stok_hareketleri", sayim, stokId));
        }
        // Whole, so that lines which another device has added meanwhile don't count as applied.
        co_await k.guncelle("sayim_taslaklari", id,
                            {{"durum", "islendi"}, {"satirlar", farklariyla(sayim, hareketler)}},
                            Gonderilen::ButunSatir);
        co_return int(hareketler.size());
    });
}

Gorev<QStringList> SayimServisi::belirsizler(QString id)
{
    co_return co_await veritabani.okumaIsi([id](VtDosyasi &d) {
        const Satir sayim = d.satirOku("sayim_taslaklari", id).value_or(Satir());
        const auto sonrakiler = sonrakiHareketler(d, sayim);
        QStringList adlar;
        for (const SayimSatiri &s : sayimSatirlari(sayim.metin("satirlar")))
            if (sonrakiler.value(s.stokId).belirsiz)
                adlar << s.ad;
        adlar.removeDuplicates();
        return adlar;
    });
}

Gorev<int> SayimServisi::kaydetVeIsle(QString ad, QString depoId, QList<SayimSatiri> satirlar)
{
    co_await numara.hazirla("stok_hareketi");
    co_return co_await yazici.islem("Sayım işlendi: " + ad, [=, this](IslemKurucu &) -> Gorev<int> {
        const QString id = co_await kaydet(ad, depoId, satirlar);
        co_return co_await isle(id);
    });
}

Gorev<> SayimServisi::sil(Satir sayim)
{
    co_await yazici.islem("Sayım taslağı silindi", [id = sayim.metin("id")](IslemKurucu &k) -> Gorev<> {
        const Satir simdiki = co_await k.canli("sayim_taslaklari", id, "Sayım bulunamadı; bu arada silinmiş olabilir.");
        if (sayimIslendi(simdiki))
            throw KuralHatasi("İşlenmiş sayım silinemez.");
        co_await butunSil(k, "sayim_taslaklari", id); // another device may have applied it
    });
}
