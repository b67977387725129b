/*
 * Turns an expense into a voucher and one movement in the ledger it is paid from, and keeps both
 * in step through corrections and deletions. New vouchers, corrections and those issued from
 * monthly templates all pass through fisYaz, which works out the amounts and hands voucher and
 * movement to birlikteYaz together. Checks that need only the input run before yazici.islem, those
 * that depend on stored rows inside it. Voucher numbers are prepared by numara.hazirla before the
 * operation and taken by numara.sonraki within it.
 */
#include "masraf_servisi.h"

#include "cekirdek/senkron/birlikte_yaz.h"
#include "cekirdek/senkron/turev_kimlik.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/fatura/fatura_turleri.h"
#include "moduller/kasa/para_hareketi.h"
#include "ortak/degisen_alanlar.h"
#include "ortak/donem.h"
#include "temel/bicim.h"
#include "temel/metin.h"

using namespace Qt::StringLiterals;

static const QString fisler = "masraf_fisleri";
static const QString turler = "masraf_turleri";
static const QString sablonTablosu = "masraf_sablonlari";
static const QString sifir = "0.00";

// ---------------------------------------------------------------- where it is paid from
const QList<std::pair<QString, QString>> odemeYeriEtiketleri{
    {"kasa", "Kasa"},
    {"banka", "Banka"},
    {"kredi_karti", "Kredi Kartı"},
    {"cari", "Cariye borç (veresiye)"},
};

// Where vouchers and templates keep the id of each kind. OdemeYeri::alanlar, odemeYeriOku and the
// check in sablonKaydet all go by this list, so a new kind needs its column here.
static const QList<std::pair<QString, QString>> yerSutunlari{
    {"kasa", "kasa_id"},
    {"banka", "banka_hesap_id"},
    {"kredi_karti", "kredi_karti_id"},
    {"cari", "cari_id"},
};

Alanlar OdemeYeri::alanlar() const
{
    // A bank account "7" gives banka_hesap_id "7" and null in the other three columns. Without the
    // nulls, a voucher moved from a cash box to a bank would keep its kasa_id.
    Alanlar a{{"odeme_turu", odemeTuru}};
    for (const auto &[tur, sutun] : yerSutunlari)
        a.append({sutun, tur == odemeTuru ? QVariant(id) : QVariant()});
    return a;
}

OdemeYeri odemeYeriOku(const Satir &kayit)
{
    const QString odemeTuru = kayit.metin("odeme_turu");
    for (const auto &[tur, sutun] : yerSutunlari)
        if (tur == odemeTuru)
            return {tur, kayit.metin(sutun)};
    return {odemeTuru}; // of a newer version: it has to be chosen anew
}

static void yerSecilmisOlmali(const OdemeYeri &yer)
{
    if (yer.id.isEmpty())
        throw KuralHatasi(gorunenAd(odemeYeriEtiketleri, yer.odemeTuru) + " seçilmelidir.");
}

// Money leaves nothing that has gone, and only what holds lira.
static Gorev<> yeriDenetle(IslemKurucu &k, OdemeYeri yer)
{
    yerSecilmisOlmali(yer);
    if (yer.odemeTuru == "cari")
        co_await canliCari(k, yer.id);
    else if (yer.odemeTuru == "kredi_karti")
        co_await k.canli("kredi_kartlari", yer.id, "Kredi kartı bulunamadı; bu arada silinmiş olabilir.");
    else if (yer.odemeTuru == "kasa")
        co_await tlYeriDenetle(k, {"nakit", yer.id});
    else
        co_await tlYeriDenetle(k, {"dekont", yer.id});
}

// ---------------------------------------------------------------- what a voucher consists of
MasrafTutari masrafHesap(const Ondalik &tutar, int kdvOrani, bool kdvDahil)
{
    // Rounding comes first, so that the parts add up to an amount in whole kuruş.
    const Ondalik girilen = tutar.y(2);
    if (kdvDahil) {
        // 100.00 with 20 % included: 10000 / 120 gives 83.33, and the KDV is the rest, 16.67.
        // Rounding the KDV on its own could miss the total by a kuruş.
        const Ondalik matrah = (girilen * 100).bol(100 + kdvOrani).y(2);
        return {matrah, girilen - matrah, girilen};
    }
    // Here the base is what was entered and the total follows: 50.00 at 20 % gives 10.00 and
    // 60.00.
    const Ondalik kdv = (girilen * kdvOrani).bol(100).y(2);
    return {girilen, kdv, girilen + kdv};
}

MasrafFisi masrafFisiOku(const Satir &fis)
{
    // The amount is read back from the column that was entered: the total when KDV was included,
    // the base when not. Running masrafHesap on the other one could shift a kuruş.
    const bool dahil = fis.bayrak("kdv_dahil");
    return {.turId = fis.metin("masraf_turu_id"),
            .tarih = Bicim::tarihCoz(fis["tarih"]).date(),
            .tutar = ond(fis[dahil ? "tutar" : "matrah"]),
            .kdvDahil = dahil,
            .kdvOrani = int(ond(fis["kdv_orani"]).tamSayi()),
            .odeme = odemeYeriOku(fis),
            .belgeNo = fis.metin("belge_no"),
            .aciklama = fis.metin("aciklama")};
}

static void fisDenetle(const MasrafFisi &f)
{
    // Tested after rounding, since 0.004 would be stored as 0.00.
    if (!f.tutar.y(2).pozitif())
        throw KuralHatasi("Tutar sıfırdan büyük olmalıdır.");
    yerSecilmisOlmali(f.odeme);
}

static Alanlar tutarAlanlari(const MasrafFisi &f, const Satir &simdiki)
{
    // For a correction `f` is already merged at this point. If amount, KDV switch and rate all
    // equal the stored ones, the stored columns are taken over as they are; a change of one of the
    // three recalculates them.
    if (!simdiki.bos()) // what nobody has touched stays to the kuruş, however it was rounded
        if (const MasrafFisi s = masrafFisiOku(simdiki);
            std::tie(s.tutar, s.kdvDahil, s.kdvOrani) == std::tie(f.tutar, f.kdvDahil, f.kdvOrani))
            return {{"kdv_dahil", simdiki["kdv_dahil"]},
                    {"kdv_orani", simdiki["kdv_orani"]},
                    {"matrah", simdiki["matrah"]},
                    {"kdv_tutar", simdiki["kdv_tutar"]},
                    {"tutar", simdiki["tutar"]}};
    const MasrafTutari t = masrafHesap(f.tutar, f.kdvOrani, f.kdvDahil);
    return {{"kdv_dahil", int(f.kdvDahil)},
            {"kdv_orani", QString::number(f.kdvOrani) + ".00"},
            {"matrah", t.matrah.m(2)},
            {"kdv_tutar", t.kdv.m(2)},
            {"tutar", t.toplam.m(2)}};
}

static QString odemeDefteri(const QString &odemeTuru)
{
    // Bank accounts and cards share one ledger, so a voucher moved from one to the other keeps its
    // movement's row.
    return odemeTuru == "kasa" ? "kasa_hareketleri" : odemeTuru == "cari" ? "cari_hareketleri" : "banka_hareketleri";
}

// Reads number, amount and payment place from the columns of the voucher, so `fis` has to be
// complete before. The total with KDV goes to `cikis` of a cash box and to `alacak` in the other
// two ledgers, with zero on the opposite side.
static Alanlar odemeHareketi(const Alanlar &fis, const QString &fisId, const QString &aciklama)
{
    const QString tur = fis.deger(u"odeme_turu").toString();
    const QVariant tutar = fis.deger(u"tutar");
    const QVariant tarih = fis.deger(u"tarih");
    Alanlar h{{"tarih", tarih},       {"evrak_no", fis.deger(u"fis_no")},
              {"aciklama", aciklama}, {"kaynak_tur", "masraf"},
              {"kaynak_id", fisId},   {"bag_id", fis.deger(u"bag_id")}};
    if (tur == "kasa")
        h += Alanlar{
            {"kasa_id", fis.deger(u"kasa_id")}, {"islem_turu", "masraf_odeme"}, {"giris", sifir}, {"cikis", tutar}};
    else if (tur == "cari")
        h += Alanlar{{"cari_id", fis.deger(u"cari_id")},
                     {"vade", tarih},
                     {"islem_turu", "tahakkuk"},
                     {"borc", sifir},
                     {"alacak", tutar}};
    else
        h += Alanlar{{"hesap_id", fis.deger(u"banka_hesap_id")}, // none when a card pays
                     {"kredi_karti_id", fis.deger(u"kredi_karti_id")},
                     {"valor", tarih},
                     {"islem_turu", tur == "banka" ? "masraf" : tur},
                     {"borc", sifir},
                     {"alacak", tutar}};
    return h;
}

// Two deletions of a movement count as one. But another device may have put a new one in its place meanwhile, and have
// come back to where the voucher was paid from: nothing would tell the two apart, and it would be paid twice.
static Gorev<> gidenleriIsaretle(IslemKurucu &k, QList<TabloHali> odemeler)
{
    for (const TabloHali &h : odemeler)
        if (h.olmasiGerekenler.isEmpty())
            for (const Satir &eski : h.eskiler)
                co_await ilkOlmali(k, h.tablo, eski.metin("id"));
}

// Writes the voucher and its movement as they should be, and gives the summary of that. `fis` holds what never changes
// of it: its number, its template and the link to the movement. `simdiki` is empty for a new one.
static Gorev<QString> fisYaz(IslemKurucu &k, MasrafFisi f, QString id, Alanlar fis, Satir simdiki = {})
{
    if (simdiki.bos() || odemeYeriOku(simdiki) != f.odeme) // what it was paid from stays, whatever has become of it
        co_await yeriDenetle(k, f.odeme);
    const QString turAdi = (co_await k.veritabani.satirOku(turler, f.turId)).value_or(Satir()).metin("ad");
    const QString aciklama = "Masraf: " + turAdi + (f.aciklama.isEmpty() ? QString() : " — " + f.aciklama);
    fis += Alanlar{{"tarih", Bicim::sunucuTarih(f.tarih)},
                   {"masraf_turu_id", f.turId},
                   {"aciklama", f.aciklama},
                   {"belge_no", f.belgeNo}};
    fis += tutarAlanlari(f, simdiki);
    fis += f.odeme.alanlar();

    // The old movements of this voucher, by ledger. Only the ledger of the present payment place
    // gets a wanted row; an empty list elsewhere removes what is there. Changed from "kasa" to
    // "banka", the row in kasa_hareketleri goes and one in banka_hareketleri is made.
    QList<TabloHali> haller = co_await islemHali(k, id, "masraf");
    for (TabloHali &h : haller)
        if (h.tablo == odemeDefteri(f.odeme.odemeTuru)) {
            h.yeniIdler = co_await k.turevIdler(h.tablo, simdiki.bos() ? Satir{{"id", id}} : simdiki, 1);
            h.ekle(h.eskiler.value(0), odemeHareketi(fis, id, aciklama));
        }
    // Has to follow the loop: before it no ledger has its wanted row yet, and the movement that
    // stays would be marked as going.
    co_await gidenleriIsaretle(k, haller);
    haller.prepend(
        {.tablo = fisler, .eskiler = simdiki.bos() ? Satirlar() : Satirlar{simdiki}, .olmasiGerekenler = {{id, fis}}});
    co_await birlikteYaz(k, haller);
    co_return aciklama + " · " + fis.deger(u"tutar").toString() + " TL";
}

static Alanlar yeniKimlik(const QString &id, const QString &fisNo, const QVariant &sablonId = {})
{
    // The link is derived from the voucher's id, and odemeHareketi copies it to the movement. A
    // correction carries the old value on and does not come through here.
    return {{"fis_no", fisNo}, {"sablon_id", sablonId}, {"bag_id", turevKimlik(Satir{{"id", id}}, fisler, "bag", 0)}};
}

// ---------------------------------------------------------------- vouchers
static const QString fisYok = "Masraf fişi bulunamadı; bu arada silinmiş olabilir.";

Gorev<QString> MasrafServisi::fisKaydet(MasrafFisi fis, Satir acilan)
{
    fisDenetle(fis);
    const QString eskiId = acilan.metin("id");
    if (eskiId.isEmpty())
        co_await numara.hazirla("masraf_fisi");

    co_return co_await yazici.islem(QString(), [=, this](IslemKurucu &k) -> Gorev<QString> {
        if (eskiId.isEmpty()) {
            const QString id = YerelYazici::yeniId();
            const QString fisNo = co_await numara.sonraki("masraf_fisi");
            k.ozetVer(co_await fisYaz(k, fis, id, yeniKimlik(id, fisNo)));
            co_return id;
        }
        const Satir simdiki = co_await k.canli(fisler, eskiId, fisYok);
        Alanlar kimlik;
        for (const QString &alan : {"fis_no", "sablon_id", "bag_id"})
            kimlik.append({alan, simdiki[alan]});
        // Merges three states: the row as opened, the form, and the row as it is now. A corrected
        // description thus leaves an amount that another device has changed meanwhile. Amount, KDV
        // switch and rate go as one, since 100.00 means something else without its switch; kind
        // and place go as one in `odeme`.
        const MasrafFisi yeni =
            duzeltilen(masrafFisiOku(acilan), fis, masrafFisiOku(simdiki), &MasrafFisi::turId, &MasrafFisi::tarih,
                       std::tuple(&MasrafFisi::tutar, &MasrafFisi::kdvDahil, &MasrafFisi::kdvOrani), &MasrafFisi::odeme,
                       &MasrafFisi::belgeNo, &MasrafFisi::aciklama);
        k.ozetVer(co_await fisYaz(k, yeni, eskiId, kimlik, simdiki));
        co_return eskiId;
    });
}

Gorev<> MasrafServisi::fisSil(Satir fis)
{
    co_await yazici.islem("Masraf fişi silindi: " + fis.metin("fis_no"),
                          [id = fis.metin("id")](IslemKurucu &k) -> Gorev<> {
                              const Satir simdiki = co_await k.canli(fisler, id, fisYok);
                              QList<TabloHali> haller = co_await islemHali(k, id, "masraf");
                              co_await gidenleriIsaretle(k, haller);
                              // Appended only after the marking: it has no wanted rows either, and
                              // gidenleriIsaretle would take it for a movement that goes.
                              haller.append({.tablo = fisler, .eskiler = {simdiki}});
                              co_await birlikteYaz(k, haller);
                          });
}

Gorev<Satir> MasrafServisi::ayniKagit(MasrafFisi f)
{
    if (f.belgeNo.isEmpty())
        co_return Satir();
    // An invoice matches by day and number alone, whatever its amount, and its columns come under
    // the names of the first half, fis_no and tutar. The voucher's total is worked out as fisYaz
    // would store it, with two decimals, to match the column.
    const Satirlar ayni = co_await veritabani.oku(
        "SELECT fis_no, tutar FROM masraf_fisleri WHERE tarih = ?1 AND belge_no = ?2 COLLATE NOCASE AND tutar = ?3"
        " AND silindi = 0 UNION ALL SELECT belge_no, genel_toplam FROM belgeler WHERE tarih = ?1"
        " AND ebelge_no = ?2 COLLATE NOCASE AND silindi = 0 AND tur IN " +
            turListesi(tedarikciNoluTur),
        {Bicim::sunucuTarih(f.tarih), f.belgeNo, masrafHesap(f.tutar, f.kdvOrani, f.kdvDahil).toplam.m(2)});
    co_return ayni.value(0);
}

// ---------------------------------------------------------------- what comes every month
QString bekleyenDonem(const Satir &sablon, QDate gun)
{
    if (!sablon.bayrak("aktif"))
        return {};
    QString sonDonem = sablon.metin("son_donem");
    if (sonDonem > donem(gun)) // of a clock that was ahead
        sonDonem.clear();
    // addMonths shortens the day where needed, so 31 March 2025 gives 28 February and the month is
    // right. The template's own day exists in every month, as sablonKaydet allows 1 to 28.
    const QDate onceki = gun.addMonths(-1);
    const QDate oncekiGun(onceki.year(), onceki.month(), int(sablon.sayi("gun")));
    const QDate acilis = Bicim::tarihCoz(sablon["olusturma"]).date();
    // Last month comes first while it is still open. With day 15 and son_donem "2025-01", 20 March
    // 2025 gives "2025-02"; once that is marked, the next call gives "2025-03". A template made on
    // 20 February gets none for February, as 15 February lies before it.
    if (sonDonem < donem(onceki) && acilis.isValid() && acilis <= oncekiGun)
        return donem(onceki);
    return sonDonem < donem(gun) && gun.day() >= sablon.sayi("gun") ? donem(gun) : QString();
}

Satirlar bekleyenSablonlar(const Satirlar &sablonlar, QDate gun)
{
    Satirlar sonuc;
    std::ranges::copy_if(sablonlar, std::back_inserter(sonuc),
                         [gun](const Satir &s) { return !bekleyenDonem(s, gun).isEmpty(); });
    return sonuc;
}

// False when that month's voucher is there already: another device's can arrive before its mark on the template.
static Gorev<bool> sablondanKes(IslemKurucu &k, NumaraServisi &numara, Satir sablon, QDate gun)
{
    const QString ay = bekleyenDonem(sablon, gun);
    // A row under this id counts as issued, whatever its `silindi` says.
    const QString id = co_await k.turevId(fisler, sablon, ay);
    const bool yeni = !co_await k.veritabani.satirOku(fisler, id);
    if (yeni) {
        // kdvDahil stays at its default, true: the template's amount includes KDV. The date is the
        // day of issue, so what was due on 15 February and is issued on 3 March is dated 3 March,
        // while the description names "2025-02".
        const MasrafFisi fis{.turId = sablon.metin("masraf_turu_id"),
                             .tarih = gun,
                             .tutar = ond(sablon["tutar"]),
                             .kdvOrani = int(ond(sablon["kdv_orani"]).tamSayi()),
                             .odeme = odemeYeriOku(sablon),
                             .aciklama = u"%1 (%2)"_s.arg(sablon.metin("ad"), ay)};
        fisDenetle(fis);
        co_await fisYaz(k, fis, id, yeniKimlik(id, co_await numara.sonraki("masraf_fisi"), sablon["id"]));
    }
    // The mark is set even when the voucher was there already, or the template would stay due.
    co_await k.guncelle(sablonTablosu, sablon.metin("id"), {{"son_donem", ay}},
                        yeni ? Gonderilen::ButunSatir : Gonderilen::Degisenler); // posted as it was here
    co_return yeni;
}

Gorev<int> MasrafServisi::sablonlardanKes(Satirlar sablonlar, QDate gun)
{
    co_await numara.hazirla("masraf_fisi", int(sablonlar.size()));
    co_return co_await yazici.islem(QString(), [=, this](IslemKurucu &k) -> Gorev<int> {
        int kesilen = 0;
        for (const Satir &gorulen : sablonlar) {
            // What the caller saw may be out of date; a template that was issued, stopped or
            // deleted since is passed over without an error.
            const auto sablon = co_await k.veritabani.satirOku(sablonTablosu, gorulen.metin("id"));
            if (!sablon || sablon->bayrak("silindi") || bekleyenSablonlar({*sablon}, gun).isEmpty())
                continue;
            try {
                kesilen += co_await sablondanKes(k, numara, *sablon, gun);
            } catch (const KuralHatasi &h) { // all wait for this one, so it is named
                throw KuralHatasi(u"\"%1\" kesilemedi: %2"_s.arg(sablon->metin("ad"), h.mesaj));
            }
        }
        k.ozetVer(u"Tekrarlayan masraflar: %1 fiş"_s.arg(kesilen));
        co_return kesilen;
    });
}

Gorev<QString> MasrafServisi::sablonKaydet(Alanlar degerler, Satir acilan)
{
    const QString id = acilan.metin("id");
    // `degerler` holds only what was changed, so the day is looked for in the opened row too.
    const int gun = sonHali(acilan, degerler, u"gun").toInt();
    if (gun < 1 || gun > 28)
        throw KuralHatasi("Ayın günü 1–28 arasında olmalıdır.");

    const QString ozet = (id.isEmpty() ? "Tekrarlayan masraf: " : "Tekrarlayan masraf güncellendi: ") +
                         sonHali(acilan, degerler, u"ad").toString();
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        // Checked only when the kind is among the values. gorunenAd serves here to find the
        // column, "kasa" giving "kasa_id"; the id must be in `degerler` as well, since the opened
        // row is not consulted.
        if (const QVariant *tur = degerler.bul(u"odeme_turu"))
            co_await yeriDenetle(
                k, {tur->toString(), degerler.deger(gorunenAd(yerSutunlari, tur->toString())).toString()});
        if (id.isEmpty())
            co_return co_await k.ekle(sablonTablosu, degerler);
        const Satir simdiki =
            co_await k.canli(sablonTablosu, id, "Tekrarlayan masraf bulunamadı; bu arada silinmiş olabilir.");
        Alanlar yeni = degerler;
        // Switched on again in March 2025 with son_donem "2024-10", the template is marked
        // "2025-02", and bekleyenDonem gives nothing before "2025-03".
        const QString onceki = donem(QDate::currentDate().addMonths(-1));
        if (!simdiki.bayrak("aktif") && degerler.deger(u"aktif").toInt() == 1 && simdiki.metin("son_donem") < onceki)
            yeni.koy("son_donem", onceki); // what it has rested in is not made up for
        co_await k.guncelle(sablonTablosu, id, yeni);
        co_return id;
    });
}

Gorev<> MasrafServisi::sablonSil(Satir sablon)
{
    co_await yazici.islem(
        "Tekrarlayan masraf silindi: " + sablon.metin("ad"), [id = sablon.metin("id")](IslemKurucu &k) -> Gorev<> {
            co_await k.guncelle(sablonTablosu, id, {{"aktif", 0}}); // told to whoever pays it meanwhile
            co_await k.sil(sablonTablosu, id);
        });
}

// ---------------------------------------------------------------- types
Gorev<QString> MasrafServisi::turKaydet(Alanlar degerler, Satir acilan)
{
    const QString id = acilan.metin("id");
    const QString ad = sonHali(acilan, degerler, u"ad").toString().trimmed();
    if (ad.isEmpty())
        throw KuralHatasi("Masraf türü adı zorunludur.");
    const bool adVerildi = degerler.bul(u"ad");
    if (adVerildi)
        degerler.koy("ad", ad);

    const QString ozet = (id.isEmpty() ? "Masraf türü: " : "Masraf türü güncellendi: ") + ad;
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        // The id is passed along so that the type does not clash with itself, and the search is
        // skipped while the name is untouched.
        if (adVerildi && co_await k.baskasindaVar(turler, "ad", ad, id))
            throw KuralHatasi("Bu adda bir masraf türü zaten var.");
        if (id.isEmpty())
            co_return co_await k.ekle(turler, degerler);
        co_await k.canli(turler, id, "Masraf türü bulunamadı; bu arada silinmiş olabilir.");
        co_await k.guncelle(turler, id, degerler);
        co_return id;
    });
}

Gorev<> MasrafServisi::turSil(Satir tur)
{
    co_await yazici.islem("Masraf türü silindi: " + tur.metin("ad"), [id = tur.metin("id")](IslemKurucu &k) -> Gorev<> {
        // Looked up within the operation, so the answer belongs to the state that the deletion is
        // written to.
        if (co_await k.bagliVar(fisler, "masraf_turu_id", id))
            throw KuralHatasi("Fişi olan masraf türü silinemez; pasife alabilirsiniz.");
        co_await k.sil(turler, id);
    });
}
