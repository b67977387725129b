#include "cari_islem.h"

#include "cekirdek/hatalar.h"
#include "temel/bicim.h"
#include "temel/metin.h"

using namespace Qt::StringLiterals;

static const QString sifir = u"0.00"_s;

const QList<std::pair<QString, QString>> islemTuruAdlari{
    {u"nakit"_s, u"Nakit"_s},
    {u"pos"_s, u"Kredi Kartı (POS ile tahsilat)"_s},
    {u"dekont"_s, u"Havale / EFT (Dekont)"_s},
    {u"kredi_karti"_s, u"Kredi Kartı (firma kartıyla ödeme)"_s},
    {u"evrak"_s, u"Evrak"_s},
    {u"tahakkuk"_s, u"Tahakkuk"_s},
};

const QList<std::pair<QString, QString>> hareketTuruAdlari{
    {u"fatura"_s, u"Fatura"_s}, {u"irsaliye"_s, u"İrsaliye"_s}, {u"nakit"_s, u"Nakit"_s},
    {u"dekont"_s, u"Dekont"_s}, {u"pos"_s, u"POS"_s},           {u"kredi_karti"_s, u"Kredi Kartı"_s},
    {u"evrak"_s, u"Evrak"_s},   {u"tahakkuk"_s, u"Tahakkuk"_s}, {u"cek"_s, u"Çek"_s},
    {u"senet"_s, u"Senet"_s},   {u"virman"_s, u"Virman"_s},     {u"acilis"_s, u"Açılış"_s},
};

QString hareketTuruAdi(const QString &islemTuru) { return gorunenAd(hareketTuruAdlari, islemTuru); }

void islemDenetle(const CariIslem &i)
{
    if (std::none_of(islemTuruAdlari.begin(), islemTuruAdlari.end(),
                     [&](const auto &tur) { return tur.first == i.islemTuru; }))
        throw KuralHatasi(u"İşlem türü seçilmelidir."_s);
    if (!i.tutar.pozitif())
        throw KuralHatasi(u"Tutar sıfırdan büyük olmalıdır."_s);
    if (i.tutar.y(2) != i.tutar)
        throw KuralHatasi(u"Tutar en çok 2 ondalık içerebilir."_s);
    if (i.islemTuru == "kredi_karti"_L1 && i.tahsilat)
        throw KuralHatasi(u"Kredi kartı türü tahsilatta kullanılamaz (POS seçin)."_s);
    if (i.islemTuru == "nakit"_L1 && i.kasaId.isEmpty())
        throw KuralHatasi(u"Nakit işlemde aktif bir kasa seçilmelidir."_s);
    if (i.islemTuru == "dekont"_L1 && i.bankaHesapId.isEmpty())
        throw KuralHatasi(u"Dekont işleminde banka hesabı seçilmelidir."_s);
    if (i.islemTuru == "pos"_L1 && i.posId.isEmpty())
        throw KuralHatasi(u"POS işleminde POS seçilmelidir."_s);
    if (i.islemTuru == "kredi_karti"_L1 && i.krediKartiId.isEmpty())
        throw KuralHatasi(u"Kredi kartı seçilmelidir."_s);
    if (i.dovizli() && !i.kur.pozitif())
        throw KuralHatasi(u"Dövizli işlemde kur girilmelidir."_s);
    if (i.dovizli() && (i.tutar * i.kur).y(2).sifir()) // neither side of the ledgers would hold anything
        throw KuralHatasi(u"Tutarın TL karşılığı sıfır; kuru kontrol edin."_s);
}

// What the database adds to the request: where the money of a POS goes, and when. Refuses an account in another
// currency.
struct KarsiTaraf {
    QVariant hesapId;
    QVariant valor;
};
static KarsiTaraf karsiTaraf(VtDosyasi &d, const CariIslem &i, const Satir &onceki)
{
    if (i.islemTuru == "pos"_L1) {
        const Satir pos =
            d.tek("SELECT hesap_id, vade_gun FROM banka_poslari WHERE id = ?", {i.posId}).value_or(Satir());
        const QString valor = Bicim::sunucuTarih(i.tarih.addDays(pos.sayi("vade_gun")));
        if (onceki.bos() || onceki.metin("pos_id") != i.posId)
            return {pos["hesap_id"], valor};
        // The POS may pay into another account by now, or later: this money is where it went.
        const bool ayniGun = Bicim::tarihCoz(onceki["tarih"]).date() == i.tarih;
        return {onceki["hesap_id"], ayniGun ? onceki["valor"] : QVariant(valor)};
    }
    if (i.islemTuru != "dekont"_L1)
        return {};
    const auto hesap = d.tek("SELECT doviz_kod FROM banka_hesaplari WHERE id = ?", {i.bankaHesapId});
    if (i.dovizli() && (!hesap || hesap->metin("doviz_kod") != i.dovizKod))
        throw KuralHatasi(u"Banka hesabının para birimi seçilen dövizle aynı olmalıdır."_s);
    if (!i.dovizli() && hesap && hesap->metin("doviz_kod") != "TRY"_L1)
        throw KuralHatasi(u"TL işlem döviz hesabına yazılamaz."_s);
    return {i.bankaHesapId, {}};
}

IslemSatirlari islemSatirlari(VtDosyasi &d, const CariIslem &i, const HareketKaynagi &kaynak)
{
    const KarsiTaraf k = karsiTaraf(d, i, kaynak.oncekiBanka);
    const QString tarih = Bicim::sunucuTarih(i.tarih);
    const QString tl = (i.dovizli() ? (i.tutar * i.kur).y(2) : i.tutar).m(2);
    const QString doviz = i.dovizli() ? i.tutar.m(2) : sifir;
    const QVariant dovizKod = i.dovizli() ? QVariant(i.dovizKod) : QVariant();
    const QVariant dovizKuru = i.dovizli() ? QVariant(i.kur.m(6)) : QVariant();
    const auto yalniz = [&](const char *tur, const QString &secim) {
        return i.islemTuru == QLatin1String(tur) ? QVariant(secim) : QVariant();
    };
    const QVariant kaynakId = kaynak.id.isEmpty() ? QVariant() : QVariant(kaynak.id);
    const QVariant posId = yalniz("pos", i.posId);
    const QVariant kartId = yalniz("kredi_karti", i.krediKartiId);
    const auto giren = [&](const QString &tutar) { return i.tahsilat ? tutar : sifir; };
    const auto cikan = [&](const QString &tutar) { return i.tahsilat ? sifir : tutar; };

    const Alanlar cari{{u"cari_id"_s, i.cariId},
                       {u"tarih"_s, tarih},
                       {u"vade"_s, i.vade.isNull() ? tarih : Bicim::sunucuTarih(i.vade)},
                       {u"islem_turu"_s, i.islemTuru},
                       {u"evrak_no"_s, i.evrakNo},
                       {u"aciklama"_s, i.aciklama},
                       {u"borc"_s, cikan(tl)},
                       {u"alacak"_s, giren(tl)},
                       {u"doviz_kod"_s, dovizKod},
                       {u"doviz_kuru"_s, dovizKuru},
                       {u"doviz_borc"_s, cikan(doviz)},
                       {u"doviz_alacak"_s, giren(doviz)},
                       {u"kasa_id"_s, yalniz("nakit", i.kasaId)},
                       {u"banka_hesap_id"_s, k.hesapId},
                       {u"pos_id"_s, posId},
                       {u"kredi_karti_id"_s, kartId},
                       {u"valor"_s, k.valor},
                       {u"kaynak_tur"_s, kaynak.tur},
                       {u"kaynak_id"_s, i.taksitId.isEmpty() ? kaynakId : QVariant(i.taksitId)},
                       {u"bag_id"_s, kaynak.bagId}};
    const QString kasaIslemi = !kaynak.kasaIslemi.isEmpty() ? kaynak.kasaIslemi
                               : i.tahsilat                 ? u"tahsilat"_s
                                                            : u"tediye"_s;
    Alanlar kasa;
    Alanlar banka;
    if (i.islemTuru == "nakit"_L1)
        kasa = {{u"kasa_id"_s, i.kasaId},   {u"tarih"_s, tarih},         {u"islem_turu"_s, kasaIslemi},
                {u"evrak_no"_s, i.evrakNo}, {u"aciklama"_s, i.aciklama}, {u"giris"_s, giren(tl)},
                {u"cikis"_s, cikan(tl)},    {u"doviz_kod"_s, dovizKod},  {u"doviz_kuru"_s, dovizKuru},
                {u"doviz_tutar"_s, doviz},  {u"cari_id"_s, i.cariId},    {u"kaynak_tur"_s, kaynak.tur},
                {u"kaynak_id"_s, kaynakId}, {u"bag_id"_s, kaynak.bagId}};
    else if (i.islemTuru != "evrak"_L1 && i.islemTuru != "tahakkuk"_L1)
        banka = {{u"hesap_id"_s, k.hesapId},
                 {u"kredi_karti_id"_s, kartId},
                 {u"pos_id"_s, posId},
                 {u"tarih"_s, tarih},
                 {u"valor"_s, k.valor.isNull() ? QVariant(tarih) : k.valor},
                 {u"islem_turu"_s, i.islemTuru},
                 {u"evrak_no"_s, i.evrakNo},
                 {u"aciklama"_s, i.aciklama},
                 {u"borc"_s, giren(tl)},
                 {u"alacak"_s, cikan(tl)},
                 {u"doviz_kod"_s, dovizKod},
                 {u"doviz_kuru"_s, dovizKuru},
                 {u"cari_id"_s, i.cariId},
                 {u"kaynak_tur"_s, kaynak.tur},
                 {u"kaynak_id"_s, kaynakId},
                 {u"bag_id"_s, kaynak.bagId}};
    return {cari, kasa, banka};
}

CariIslem islemOku(const Satir &hareket)
{
    const QString doviz = hareket.metin("doviz_kod");
    const bool dovizli = !doviz.isEmpty() && doviz != "TRY"_L1;
    const bool tahsilat = ond(hareket["alacak"]).pozitif();
    const QString tutar = tahsilat ? u"alacak"_s : u"borc"_s;
    const QDate tarih = Bicim::tarihCoz(hareket["tarih"]).date();
    const QDate vade = Bicim::tarihCoz(hareket["vade"]).date();
    return {.tahsilat = tahsilat,
            .cariId = hareket.metin("cari_id"),
            .islemTuru = hareket.metin("islem_turu"),
            .tarih = tarih,
            .vade = vade == tarih ? QDate() : vade,
            .evrakNo = hareket.metin("evrak_no"),
            .aciklama = hareket.metin("aciklama"),
            .kasaId = hareket.metin("kasa_id"),
            .bankaHesapId = hareket.metin("banka_hesap_id"),
            .posId = hareket.metin("pos_id"),
            .krediKartiId = hareket.metin("kredi_karti_id"),
            .dovizKod = dovizli ? doviz : QString(),
            .tutar = ond(hareket[dovizli ? "doviz_" + tutar : tutar]),
            .kur = dovizli ? ond(hareket["doviz_kuru"]) : Ondalik()};
}
