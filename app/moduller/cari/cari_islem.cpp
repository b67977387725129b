/*
 * Turns a collection or payment into rows for the account, cash and bank ledgers, and reads such
 * an operation back from its account row. islemDenetle looks at nothing but the request; what
 * needs the database is checked in karsiTaraf, which islemSatirlari calls before it builds a row.
 * islemSatirlari writes nothing itself and doesn't call islemDenetle, so the rules there hold only
 * if the caller has run it first.
 */
#include "cari_islem.h"

#include "cekirdek/hatalar.h"
#include "temel/bicim.h"

static const QString sifir = "0.00";

void islemDenetle(const CariIslem &i)
{
    const OdemeTuru &tur = odemeTuru(i.yer.tur);
    if (tur.tur.isEmpty())
        throw KuralHatasi("İşlem türü seçilmelidir.");
    if (!i.tutar.pozitif())
        throw KuralHatasi("Tutar sıfırdan büyük olmalıdır.");
    if (i.tutar.y(2) != i.tutar)
        throw KuralHatasi("Tutar en çok 2 ondalık içerebilir.");
    if (i.tahsilat && !tur.tahsilat)
        throw KuralHatasi("Kredi kartı türü tahsilatta kullanılamaz (POS seçin).");
    // Types without a table of their own pass with no id. For the others the type brings the
    // message.
    if (!tur.tablo.isEmpty() && i.yer.id.isEmpty())
        throw KuralHatasi(tur.yersizIslem);
    if (i.dovizli() && !i.kur.pozitif())
        throw KuralHatasi("Dövizli işlemde kur girilmelidir.");
    // For example 0.01 at a rate of 0.1 makes 0.001 lira, which is nothing in two decimals.
    if (i.dovizli() && i.tl().sifir()) // neither side of the ledgers would hold anything
        throw KuralHatasi("Tutarın TL karşılığı sıfır; kuru kontrol edin.");
}

// What the database adds to the request: where the money of a POS goes, and when. Refuses an account in another
// currency.
struct KarsiTaraf {
    QVariant hesapId;
    QVariant valor;
};
// The column of the type decides: a POS gives its account and a value date, a bank account gives
// itself and no date, the rest give two nulls. `onceki` is empty for a new operation.
static KarsiTaraf karsiTaraf(VtDosyasi &d, const CariIslem &i, const Satir &onceki)
{
    const QString &sutun = odemeTuru(i.yer.tur).sutun;
    if (sutun == "pos_id") {
        const Satir pos =
            d.tek("SELECT hesap_id, vade_gun FROM banka_poslari WHERE id = ?", {i.yer.id}).value_or(Satir());
        // With 30 days, money of 1 March is due on 31 March.
        const QString valor = Bicim::sunucuTarih(i.tarih.addDays(pos.sayi("vade_gun")));
        if (onceki.bos() || onceki.metin("pos_id") != i.yer.id)
            return {pos["hesap_id"], valor};
        // The POS may pay into another account by now, or later: this money is where it went.
        const bool ayniGun = Bicim::tarihCoz(onceki["tarih"]).date() == i.tarih;
        // The value date is kept only while the day is the same. Say 1 March was stored with 31
        // March and the POS now takes 40 days: a new amount leaves 31 March, but moving the
        // operation to 2 March gives 11 April.
        return {onceki["hesap_id"], ayniGun ? onceki["valor"] : QVariant(valor)};
    }
    if (sutun != "banka_hesap_id")
        return {};
    const auto hesap = d.tek("SELECT doviz_kod FROM banka_hesaplari WHERE id = ?", {i.yer.id});
    if (i.dovizli() && (!hesap || hesap->metin("doviz_kod") != i.dovizKod))
        throw KuralHatasi("Banka hesabının para birimi seçilen dövizle aynı olmalıdır.");
    if (!i.dovizli() && hesap && hesap->metin("doviz_kod") != "TRY")
        throw KuralHatasi("TL işlem döviz hesabına yazılamaz.");
    return {i.yer.id, {}};
}

IslemSatirlari islemSatirlari(VtDosyasi &d, const CariIslem &i, const HareketKaynagi &kaynak)
{
    const KarsiTaraf k = karsiTaraf(d, i, kaynak.oncekiBanka);
    const QString tarih = Bicim::sunucuTarih(i.tarih);
    const QString tl = i.tl().m(2);
    const QString doviz = i.dovizli() ? i.tutar.m(2) : sifir;
    const QVariant dovizKod = i.dovizli() ? QVariant(i.dovizKod) : QVariant();
    const QVariant dovizKuru = i.dovizli() ? QVariant(i.kur.m(6)) : QVariant();
    const QString &yerSutunu = odemeTuru(i.yer.tur).sutun;
    const QVariant kaynakId = kaynak.id.isEmpty() ? QVariant() : QVariant(kaynak.id);
    // The account row names what was paid, an instalment before an invoice, and falls back to the
    // owning document. The cash and bank rows name the owning document alone.
    const QString &odenen = i.taksitId.isEmpty() ? i.faturaId : i.taksitId;
    const QVariant posId = i.yer.sutunda(u"pos_id");
    const QVariant kartId = i.yer.sutunda(u"kredi_karti_id");
    // One of the two columns gets the amount and the other "0.00". The cash and bank rows mirror
    // the account: a collection of 100.00 is `alacak` for the account, but `borc` for the bank and
    // `giris` for the cash box.
    const auto giren = [&](const QString &tutar) { return i.tahsilat ? tutar : sifir; };
    const auto cikan = [&](const QString &tutar) { return i.tahsilat ? sifir : tutar; };

    // A null due date is stored as the date itself; islemOku turns an equal one back into null.
    const Alanlar cari{{"cari_id", i.cariId},
                       {"tarih", tarih},
                       {"vade", i.vade.isNull() ? tarih : Bicim::sunucuTarih(i.vade)},
                       {"islem_turu", i.yer.tur},
                       {"evrak_no", i.evrakNo},
                       {"aciklama", i.aciklama},
                       {"borc", cikan(tl)},
                       {"alacak", giren(tl)},
                       {"doviz_kod", dovizKod},
                       {"doviz_kuru", dovizKuru},
                       {"doviz_borc", cikan(doviz)},
                       {"doviz_alacak", giren(doviz)},
                       {"kasa_id", i.yer.sutunda(u"kasa_id")},
                       {"banka_hesap_id", k.hesapId},
                       {"pos_id", posId},
                       {"kredi_karti_id", kartId},
                       {"valor", k.valor},
                       {"kaynak_tur", kaynak.tur},
                       {"kaynak_id", odenen.isEmpty() ? kaynakId : QVariant(odenen)},
                       {"bag_id", kaynak.bagId}};
    const QString kasaIslemi = !kaynak.kasaIslemi.isEmpty() ? kaynak.kasaIslemi : i.tahsilat ? "tahsilat" : "tediye";
    Alanlar kasa;
    Alanlar banka;
    // At most one of these two is filled. The bank row has a value date in every case, the
    // operation's own date if need be, while the account row may leave it null.
    if (yerSutunu == "kasa_id")
        kasa = {{"kasa_id", i.yer.id},   {"tarih", tarih},         {"islem_turu", kasaIslemi},
                {"evrak_no", i.evrakNo}, {"aciklama", i.aciklama}, {"giris", giren(tl)},
                {"cikis", cikan(tl)},    {"doviz_kod", dovizKod},  {"doviz_kuru", dovizKuru},
                {"doviz_tutar", doviz},  {"cari_id", i.cariId},    {"kaynak_tur", kaynak.tur},
                {"kaynak_id", kaynakId}, {"bag_id", kaynak.bagId}};
    else if (!yerSutunu.isEmpty())
        banka = {{"hesap_id", k.hesapId},
                 {"kredi_karti_id", kartId},
                 {"pos_id", posId},
                 {"tarih", tarih},
                 {"valor", k.valor.isNull() ? QVariant(tarih) : k.valor},
                 {"islem_turu", i.yer.tur},
                 {"evrak_no", i.evrakNo},
                 {"aciklama", i.aciklama},
                 {"borc", giren(tl)},
                 {"alacak", cikan(tl)},
                 {"doviz_kod", dovizKod},
                 {"doviz_kuru", dovizKuru},
                 {"cari_id", i.cariId},
                 {"kaynak_tur", kaynak.tur},
                 {"kaynak_id", kaynakId},
                 {"bag_id", kaynak.bagId}};
    return {cari, kasa, banka};
}

// The reverse of the account row. The direction isn't stored as such: a positive `alacak` makes it
// a collection. `kaynak_id` isn't read, so a caller that needs the link has to carry it over, as
// islemDuzelt does.
CariIslem islemOku(const Satir &hareket)
{
    const QString doviz = hareket.metin("doviz_kod");
    const bool dovizli = !doviz.isEmpty() && doviz != "TRY";
    const bool tahsilat = ond(hareket["alacak"]).pozitif();
    const QString tutar = tahsilat ? "alacak" : "borc";
    const QDate tarih = Bicim::tarihCoz(hareket["tarih"]).date();
    const QDate vade = Bicim::tarihCoz(hareket["vade"]).date();
    return {.tahsilat = tahsilat,
            .cariId = hareket.metin("cari_id"),
            .yer = paraYeriOku(hareket),
            .tarih = tarih,
            .vade = vade == tarih ? QDate() : vade,
            .evrakNo = hareket.metin("evrak_no"),
            .aciklama = hareket.metin("aciklama"),
            .dovizKod = dovizli ? doviz : QString(),
            .tutar = ond(hareket[dovizli ? "doviz_" + tutar : tutar]),
            .kur = dovizli ? ond(hareket["doviz_kuru"]) : Ondalik()};
}
