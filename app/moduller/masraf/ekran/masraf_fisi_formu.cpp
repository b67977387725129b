/*
 * Shows the form of one expense voucher and saves it. The same window creates and edits: an empty
 * row means a new voucher, and that decides the title, the first values, the permission asked for
 * and which checks run before saving. The fields report changes to hesapGoster, which keeps the
 * calculated line under them up to date, and choosing a kind fills in the defaults of that kind.
 * On saving, the fields are gathered into a MasrafFisi that goes to the service together with the
 * row as it was opened.
 */
#include "masraf_fisi_formu.h"

#include "masraf_gorunumu.h"
#include "masraf_turu_alani.h"
#include "moduller/banka/ekran/ikinci_hareket.h"
#include "moduller/masraf/masraflar.h"
#include "moduller/stok/ekran/kart_alanlari.h"
#include "odeme_alanlari.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/yetki_iste.h"

namespace {

class MasrafFisiFormu : public FormPenceresi<QString> {
public:
    MasrafFisiFormu(Kap &kap, const Satir &fis);

private:
    void turSecildi();
    void hesapGoster();
    Gorev<std::optional<QString>> kaydet() override;

    Kap &kap;
    Deger<Satirlar> &turler;
    MasrafServisi &servis;
    const Satir fis; // as it was opened, empty for a new one

    SecimAlani<> *tur;
    TarihAlani *tarih;
    TutarAlani *tutar;
    KdvAlani *kdv;
    OnayKutusu *dahil;
    MetinAlani *belgeNo;
    MetinAlani *aciklama;
    Yazi *hesap;
    MasrafOdemeAlanlari *odeme;
};

} // namespace

MasrafFisiFormu::MasrafFisiFormu(Kap &kap, const Satir &fis)
    : FormPenceresi({.baslik = fis.bos() ? "Yeni Masraf Fişi" : "Masraf Fişi " + fis.metin("fis_no"),
                     .ikon = "masraf",
                     .renk = masrafModulRengi,
                     .genislik = 620})
    , kap(kap)
    , turler(masrafTurleriSaglayici(kap))
    , servis(masrafServisiSaglayici(kap))
    , fis(fis)
{
    const MasrafFisi ilk = fis.bos() ? MasrafFisi{.tarih = QDate::currentDate()} : masrafFisiOku(fis);
    tur = masrafTuruAlani(kap, ilk.turId);
    tarih = new TarihAlani("Tarih", {.deger = ilk.tarih, .zorunlu = true, .islemGunu = true});
    // A new voucher starts with no amount instead of zero, so the field stays unfilled until the
    // user types one.
    tutar = new TutarAlani("Tutar", {.deger = fis.bos() ? std::nullopt : std::optional(ilk.tutar), .zorunlu = true});
    kdv = new KdvAlani("KDV oranı", ilk.kdvOrani);
    dahil = new OnayKutusu("Tutar KDV dahil", ilk.kdvDahil);
    belgeNo = new MetinAlani("Belge / fiş no", {.deger = ilk.belgeNo, .uzunluk = 30});
    aciklama = new MetinAlani("Açıklama", {.deger = ilk.aciklama, .uzunluk = 100});
    hesap = new Yazi({}, rakamTipi(13), R::ikincil);
    odeme = new MasrafOdemeAlanlari(kap, fis);
    govdeVer(
        sutun({new AlanIzgarasi(2, {tur, tarih, tutar, kdv, dahil, belgeNo, genisAlan(aciklama)}), hesap, odeme}, 12));

    if (fis.bos()) // one that exists keeps its rate and what it was paid from
        connect(tur, &AlanCercevesi::degisti, this, &MasrafFisiFormu::turSecildi);
    for (AlanCercevesi *alan : std::initializer_list<AlanCercevesi *>{tutar, kdv, dahil})
        connect(alan, &AlanCercevesi::degisti, this, &MasrafFisiFormu::hesapGoster);
    // The connections above only bring later changes, so the label and the calculated line are set
    // once here.
    hesapGoster();
}

// Takes the VAT rate and the kind of payment from the chosen expense kind, overwriting what stood
// in those fields. If the id isn't in the loaded list, both stay as they are.
void MasrafFisiFormu::turSecildi()
{
    for (const Satir &t : turler.deger())
        if (t.metin("id") == tur->deger()) {
            kdv->setDeger(KdvAlani::oku(t["kdv_orani"]));
            odeme->turVer(t.metin("odeme_turu"));
        }
    hesapGoster();
}

// Relabels the amount and spells out the calculation, or hides it while there is no amount. At a
// rate of 20, an amount of 120 with VAT included reads 100 + 20 = 120; without it, 120 + 24 = 144.
void MasrafFisiFormu::hesapGoster()
{
    tutar->etiketVer(dahil->deger() ? "Tutar (KDV dahil)" : "Tutar (KDV hariç)");
    hesap->setVisible(tutar->deger().has_value());
    if (!tutar->deger())
        return;
    const MasrafTutari t = masrafHesap(*tutar->deger(), kdv->deger(), dahil->deger());
    hesap->setText("Matrah " + Bicim::tutar(t.matrah) + " + KDV " + Bicim::tutar(t.kdv) + " = " +
                   Bicim::tutar(t.toplam) + " ₺");
}

// Puts up to two questions before writing, and declining either one gives nullopt with nothing
// written. The amount is dereferenced straight away, so it has to be filled in by the time this
// runs.
Gorev<std::optional<QString>> MasrafFisiFormu::kaydet()
{
    const MasrafFisi yeni{.turId = tur->deger(),
                          .tarih = tarih->deger(),
                          .tutar = *tutar->deger(),
                          .kdvDahil = dahil->deger(),
                          .kdvOrani = kdv->deger(),
                          .odeme = odeme->deger(),
                          .belgeNo = belgeNo->deger().trimmed(),
                          .aciklama = aciklama->deger().trimmed()};
    Satir onceki; // papers come twice in a pile
    if (fis.bos())
        onceki = co_await servis.ayniKagit(yeni);
    if (!onceki.bos() &&
        !co_await onayIste(this, "Bu fiş daha önce girilmiş olabilir", "Yine de kaydet",
                           QString("%1 tarihli %2 numaralı belge %3 TL olarak zaten kayıtlı (%4).\n\nİkinci kez "
                                   "girerseniz masraf ve KDV'si iki kez yazılır. Yine de kaydedilsin mi?")
                               .arg(Bicim::tarih(yeni.tarih), yeni.belgeNo, Bicim::tutar(ond(onceki["tutar"])),
                                    onceki.metin("fis_no")),
                           true))
        co_return std::nullopt;
    // The bank is compared with the total including VAT, whichever way the amount was typed, and
    // as a negative figure because the money leaves the account: 100 without VAT at a rate of 20
    // is looked for as -120.
    const Ondalik toplam = masrafHesap(yeni.tutar, yeni.kdvOrani, yeni.kdvDahil).toplam;
    if (fis.bos() && yeni.odeme.odemeTuru == "banka" &&
        !co_await bankadaYokYaDaOnaylandi(this, kap, {"dekont", yeni.odeme.id}, yeni.tarih, -toplam))
        co_return std::nullopt;
    // The voucher and the opened row are copied into the lambda, so the write doesn't read them
    // from the form's fields or members.
    co_return co_await yaz(
        this, [&servis = servis, yeni, fis = fis] { return servis.fisKaydet(yeni, fis); }, "Masraf fişi kaydedildi.");
}

Gorev<std::optional<QString>> masrafFormuAc(QWidget *kimden, Kap &kap, Satir fis)
{
    // Creating and editing need different permissions, and the check comes first, so that a
    // refused user never sees the form.
    if (!yetkiIste(kimden, kap, fis.bos() ? "masraf.olustur" : "masraf.duzenle"))
        co_return std::nullopt;
    co_return co_await formAc(kimden, new MasrafFisiFormu(kap, fis));
}
