/*
 * Lists the kinds of document with their paper and whether the company has a template of its own,
 * and opens the fitting form for a row. The rows are not stored anywhere: sablonSatirlari makes
 * them from the fixed list of kinds and the stored templates, each time izle hands those over. The
 * forms therefore return nothing to this screen.
 */
#include "yazdirma_sablonlari_ekrani.h"

#include "genel_ayarlar.h"
#include "moduller/yazdirma/yazdirma_sablonu.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "sablon_formu.h"
#include "temel/metin.h"

namespace {
struct SablonSatiri {
    QString id; // the kind of document
    QString ad;
    QString kagit;
    bool ozel; // set by the company
};
} // namespace

static QString kagitAdi(const QString &kagit)
{
    // A paper that is not listed here gives an empty cell.
    static const QHash<QString, QString> adlar{
        {"A4", "A4"}, {"A5", "A5"}, {"80mm", "80 mm termal"}, {"58mm", "58 mm termal"}, {"etiket", "Etiket"}};
    return adlar.value(kagit);
}

static QList<SablonSatiri> sablonSatirlari(const Satirlar &saklananlar)
{
    QHash<QString, QString> kagitlar; // of one kind the first counts
    for (const Satir &s : saklananlar)
        if (const QString tur = s.metin("belge_tur"); !kagitlar.contains(tur))
            kagitlar.insert(tur, s.metin("kagit"));
    // The general row comes first and is there even when nothing is stored. It has no paper, as
    // its settings are not tied to one kind.
    QList<SablonSatiri> satirlar{{genelSablon, "Genel: logo, IBAN, alt not", {}, kagitlar.contains(genelSablon)}};
    // Each kind gets a row, stored or not. One without a stored template shows its default paper
    // and counts as not customised; one with a stored "80mm" shows "80 mm termal" and counts as
    // customised.
    for (const auto &[tur, ad] : sablonTurleri())
        satirlar.append(
            {tur, ad, kagitAdi(kagitlar.value(tur, YazdirmaSablonu::varsayilanKagit(tur))), kagitlar.contains(tur)});
    return satirlar;
}

YazdirmaSablonlariEkrani::YazdirmaSablonlariEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    const auto durum = [](const SablonSatiri &s) {
        return s.ozel ? std::pair(QString("Özelleştirildi"), RozetTuru::basari)
                      : std::pair(QString("Varsayılan"), RozetTuru::notr);
    };
    auto *tablo = new VeriTablosu<SablonSatiri>(kabuk,
                                                {metinSutunu("Belge", &SablonSatiri::ad, {.esneklik = 3}),
                                                 metinSutunu("Kağıt", &SablonSatiri::kagit, {.genislik = 160}),
                                                 rozetSutunu("Durum", durum, {.genislik = 140})},
                                                600);
    tablo->altBilgiVer("Düzenlemek için çift tıklayın");
    auto *aciklama = new Yazi("Her belge türü için kağıt boyutu ve basılacak alanları seçin. Şablon tüm cihazlara "
                              "senkronlanır. Önce \"Genel\" satırından logo ve IBAN girin.",
                              yaziTipi(13), R::ikincil);
    // The general settings have a form of their own, so the row's id decides which one opens. The
    // task is not awaited, since the click has nothing left to do after it.
    const auto duzenle = duzenleEylemi<SablonSatiri>([this](const SablonSatiri &s) {
        (void)(s.id == genelSablon ? genelAyarlarAc(this, kap) : sablonFormuAc(this, kap, s.id));
    });
    setFocusProxy(tablo);
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Yazdırma Şablonları",
                          .altBaslik = "Ayarlar › Yazdırma Şablonları",
                          .ikon = "yazdir",
                          .renk = R::c(0x64748B)},
                         eylemDugmeleri<SablonSatiri>(this, tablo, {duzenle})),
        pay(sutun({aciklama->sarili()}), kabuk == KabukTuru::Mobil ? 14 : 18, 0, 18, 10),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    // The handler replaces all the rows and captures the table alone, not the screen.
    yazdirmaSablonlariSaglayici(kap).izle(
        tablo, [tablo](const Satirlar &saklananlar) { tablo->satirlariVer(sablonSatirlari(saklananlar)); });
}
