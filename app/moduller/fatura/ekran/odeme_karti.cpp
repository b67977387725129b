#include "odeme_karti.h"

#include "durum_secimi.h"
#include "moduller/banka/banka_hesaplari.h"
#include "moduller/banka/ekran/banka_hesabi_formu.h"
#include "moduller/banka/ekran/kredi_karti_formu.h"
#include "moduller/banka/ekran/pos_formu.h"
#include "moduller/fatura/fatura_turleri.h"
#include "moduller/kasa/kasalar.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/kartlar.h"

static constexpr int enCok = 20;

bool OdemeKarti::turuOlur(const QString &tur)
{
    return satisTuru(tur) || tur == "alis_faturasi" || tur == "masraf_faturasi";
}

bool OdemeKarti::olur(const FaturaTaslagi &t)
{
    return turuOlur(t.tur) && (t.tur == "masraf_faturasi" || !t.dovizli());
}

OdemeKarti::OdemeKarti(Kap &kap, KabukTuru kabuk, FaturaTaslagi &taslak)
    : kap(kap)
    , mobil(kabuk == KabukTuru::Mobil)
    , t(taslak)
    , satis(satisYonu(taslak.tur))
    , masraf(taslak.tur == "masraf_faturasi")
{
    const auto tanim = [](const Satir &s) { return s.metin("tanim"); };
    yerler = {
        {"nakit", "Kasa", &FaturaOdemesi::kasaId, &kasalarSaglayici(kap), [](const Satir &s) { return s.metin("ad"); }},
        {"dekont", "Banka Hesabı", &FaturaOdemesi::bankaHesapId, &bankaHesaplariSaglayici(kap),
         [](const Satir &s) { return s.metin("banka_adi") + " · " + s.metin("tanim"); }, "Banka hesabı tanımlı değil.",
         "Banka Hesabı Tanımla", yeniBankaHesabiFormuAc},
        {"pos", "POS", &FaturaOdemesi::posId, &poslarSaglayici(kap), tanim, "POS tanımlı değil.", "POS Tanımla",
         yeniPosFormuAc},
        {"kredi_karti", "Kredi Kartı", &FaturaOdemesi::krediKartiId, &kredikartlariSaglayici(kap), tanim,
         "Firma kredi kartı tanımlı değil.", "Kredi Kartı Tanımla", yeniKrediKartiFormuAc}};
    setLayout(sutun({}));
    listelerDegisti.setSingleShot(true);
    connect(&listelerDegisti, &QTimer::timeout, this, [this] {
        bool onerildi = false;
        for (FaturaOdemesi &odeme : t.odemeler)
            onerildi |= yerOner(odeme);
        // Nobody is disturbed for a new balance.
        if (onerildi || gosterilenTanimsizlar != tanimsizlar() || !isAncestorOf(QApplication::focusWidget()))
            yenile();
    });
    for (const Yer &yer : std::as_const(yerler))
        yer.liste->izle(this, [this](const Satirlar &) { listelerDegisti.start(0); });
    yenile();
}

const OdemeKarti::Yer *OdemeKarti::yeri(const QString &islemTuru) const
{
    const auto yer = std::ranges::find(yerler, islemTuru, &Yer::tur);
    return yer == yerler.end() ? nullptr : &*yer; // a paper or an accrual goes to the account alone
}

bool OdemeKarti::tanimsiz(const QString &islemTuru) const
{
    const Yer *yer = yeri(islemTuru);
    return yer && !yer->yokMetni.isEmpty() && yer->liste->yuklendi() && yer->liste->deger().isEmpty();
}

QStringList OdemeKarti::tanimsizlar() const
{
    QStringList turler;
    for (const Yer &yer : yerler)
        if (tanimsiz(yer.tur))
            turler << yer.tur;
    return turler;
}

Secenekler<QString> OdemeKarti::turler() const
{
    if (satis)
        return {{"nakit", "Nakit"}, {"pos", "Kredi Kartı (POS)"}, {"dekont", "Havale / EFT"}};
    Secenekler<QString> hepsi{{"nakit", "Nakit"},
                              {"dekont", masraf ? "Dekont" : "Havale / EFT"},
                              {"kredi_karti", "Kredi Kartı"},
                              {"evrak", "Evrak"},
                              {"tahakkuk", "Tahakkuk"}};
    if (masraf)
        hepsi.removeIf([this](const auto &tur) { return tanimsiz(tur.first); });
    return hepsi;
}

// The first one in lira, since only documents in lira are paid on saving. True when there was none before.
bool OdemeKarti::yerOner(FaturaOdemesi &odeme) const
{
    const Yer *yer = yeri(odeme.islemTuru);
    if (!yer || !(odeme.*yer->alan).isEmpty() || !yer->liste->yuklendi() || (masraf && odeme.islemTuru != "nakit"))
        return false;
    const auto uygun = [](const Satir &s) {
        const QString doviz = s.var("doviz_kod") ? s.metin("doviz_kod") : QString();
        return s.bayrak("aktif") && (doviz.isEmpty() || doviz == "TRY");
    };
    const Satirlar &liste = yer->liste->deger();
    const auto ilk = std::ranges::find_if(liste, uygun);
    if (ilk == liste.end())
        return false;
    odeme.*yer->alan = ilk->metin("id");
    return true;
}

void OdemeKarti::odemeEkle(const Ondalik &tutar)
{
    t.odemeler << FaturaOdemesi{.islemTuru = "nakit", .tutar = std::max(tutar, Ondalik())};
    yerOner(t.odemeler.last());
}

// ---------------------------------------------------------------- amounts
Ondalik OdemeKarti::kalan() const
{
    Ondalik toplam = odenecek;
    for (const FaturaOdemesi &odeme : std::as_const(t.odemeler))
        toplam -= odeme.tutar;
    return toplam;
}

void OdemeKarti::kalanGoster()
{
    kalanYazisi->setText("Kalan " + Bicim::tutar(kalan()) + " ₺");
    kalanYazisi->renkVer(kalan().negatif() ? R::hata : R::etiket);
    kalanYazisi->setVisible(masraf || !t.odemeler.isEmpty());
}

void OdemeKarti::toplamVer(const Ondalik &yeni)
{
    odenecek = yeni;
    if (izler && t.odemeler.size() == 1) {
        t.odemeler.first().tutar = odenecek;
        if (ilkTutar->deger() != odenecek) // it stays selected, to be typed over
            ilkTutar->setDeger(odenecek);
    }
    kalanGoster();
}

// ---------------------------------------------------------------- the card
void OdemeKarti::yenile()
{
    gosterilenTanimsizlar = tanimsizlar();
    const bool odendi = !t.odemeler.isEmpty();
    auto *govde = sutun({}, 12);
    if (!masraf)
        govde->addWidget(durumSecimi());
    if (!masraf && !odendi)
        govde->addWidget(
            (new Yazi(satis ? "Fatura müşterinin hesabına borç yazılır; ödeme gelince \"Tahsilat Ekle\" "
                              "ile girilir."
                            : "Fatura tedarikçiye borcumuz olarak yazılır; ödeyince \"Ödendi\" ile girilir.",
                      yaziTipi(13), R::ikincil))
                ->sarili());
    for (int i = 0; i < t.odemeler.size(); ++i)
        govde->addWidget(odemeSatiri(i));
    if (masraf || odendi) {
        auto *ekle = new AracDugmesi(masraf ? "Ödeme Ekle" : "Bölerek Öde (ikinci tür ekle)", "arti");
        ekle->setEnabled(t.odemeler.size() < enCok);
        connect(ekle, &QAbstractButton::clicked, this, [this] {
            izler = false;
            odemeEkle(kalan());
            yenile();
            emit degisti();
        });
        govde->addLayout(satir({ekle, esnek()}));
    }
    kalanYazisi = new Yazi({}, rakamTipi(13, QFont::Bold), R::etiket);
    const QString baslik = masraf  ? QString("Ödemeler (%1/%2)").arg(t.odemeler.size()).arg(enCok)
                           : satis ? "Tahsilat Durumu"
                                   : "Ödeme Durumu";
    const bool odakta = kart && kart->isAncestorOf(QApplication::focusWidget());
    const auto eskiler = kart ? kart->findChildren<AlanCercevesi *>() : QList<AlanCercevesi *>();
    const auto eski = std::ranges::find_if(
        eskiler, [](const AlanCercevesi *a) { return a->isAncestorOf(QApplication::focusWidget()); });
    const qsizetype yer = eski - eskiler.begin();
    const QColor renk = odendi && !masraf ? R::yesil : R::turuncu;
    kart = new Kart({.baslik = baslik, .renk = renk, .eylem = kalanYazisi}, govde);
    yerineKoy(layout(), kart);
    kalanGoster();
    if (!odakta)
        return;
    const auto alanlar = kart->findChildren<AlanCercevesi *>();
    if (alanlar.size() == eskiler.size() && yer < alanlar.size())
        alanlar[yer]->setFocus(); // another kind was chosen
    else if (!alanlar.isEmpty())
        alanlar.last()->setFocus(); // the new amount
    else if (auto *durum = kart->findChild<DurumSecimi *>())
        durum->setFocus();
}

QWidget *OdemeKarti::durumSecimi()
{
    auto *durum = new DurumSecimi({{satis ? "Tahsil Edilecek" : "Ödenecek", "saat", R::turuncu},
                                   {satis ? "Tahsil Edildi" : "Ödendi", "tamam", R::yesil}},
                                  t.odemeler.isEmpty() ? 0 : 1);
    connect(durum, &DurumSecimi::degisti, this, [this](int odendi) {
        t.odemeler.clear();
        izler = odendi;
        if (odendi)
            odemeEkle(odenecek);
        yenile();
        if (odendi)
            ilkTutar->setFocus();
        emit degisti();
    });
    return durum;
}

QWidget *OdemeKarti::odemeSatiri(int i)
{
    const FaturaOdemesi &odeme = t.odemeler[i];
    auto *tur = new SecimAlani<>(masraf  ? "Tür"
                                 : satis ? "Tahsilat Türü"
                                         : "Ödeme Türü",
                                 turler(), {.deger = odeme.islemTuru, .zorunlu = true});
    connect(tur, &AlanCercevesi::degisti, this, [=, this] {
        t.odemeler[i].islemTuru = tur->deger();
        yerOner(t.odemeler[i]);
        yenile();
        emit degisti();
    });
    auto *tutar = new TutarAlani("Tutar", {.deger = odeme.tutar, .zorunlu = true});
    if (i == 0)
        ilkTutar = tutar;
    connect(tutar, &AlanCercevesi::degisti, this, [=, this] {
        izler = false;
        t.odemeler[i].tutar = tutar->deger().value_or(Ondalik());
        kalanGoster();
        emit degisti();
    });
    auto *kaldir = new IkonDugmesi("kapat", "Kaldır", 36, 15);
    connect(kaldir, &QAbstractButton::clicked, this, [=, this] {
        t.odemeler.removeAt(i);
        yenile();
        emit degisti();
    });
    QSizePolicy yerinde = kaldir->sizePolicy(); // keeps the columns in line
    yerinde.setRetainSizeWhenHidden(true);
    kaldir->setSizePolicy(yerinde);
    if (!masraf && t.odemeler.size() < 2)
        kaldir->hide();

    auto *w = new QWidget;
    const Oge sagda = hizali(kaldir, Qt::AlignBottom);
    w->setLayout(mobil ? sutun({satir({esnek(tur), esnek(yerAlani(i))}, 12), satir({esnek(tutar), sagda}, 12)}, 12)
                       : satir({esnek(tur), esnek(yerAlani(i)), esnek(tutar), sagda}, 12));
    return w;
}

QWidget *OdemeKarti::yerAlani(int i)
{
    const FaturaOdemesi &odeme = t.odemeler[i];
    const Yer *yer = yeri(odeme.islemTuru);
    if (!yer) {
        auto *yazi = new Yazi("Sadece cari hesaba işlenir", yaziTipi(12.5), R::ikincil);
        yazi->setMinimumHeight(36);
        return new AlanCercevesi(" ", yazi);
    }
    if (tanimsiz(odeme.islemTuru)) {
        const bool onceHesap = odeme.islemTuru == "pos" && tanimsiz("dekont"); // a POS belongs to an account
        const Yer *eksik = onceHesap ? yeri("dekont") : yer;
        auto *yazi = new Yazi(onceHesap ? "Önce POS'un bağlı olduğu banka hesabını tanımlayın." : yer->yokMetni,
                              yaziTipi(12.5), R::c(0x9A3412));
        auto *tanimla = new AracDugmesi(eksik->tanimlaMetni, "arti");
        connect(tanimla, &QAbstractButton::clicked, this, [=, this] { (void)eksik->tanimla(this, kap); });
        auto *w = new QWidget;
        w->setLayout(sutun({yazi->sarili(), satir({tanimla, esnek()})}, 6));
        return new AlanCercevesi(" ", w);
    }
    Satirlar kayitlar = yer->liste->yuklendi() ? yer->liste->deger() : Satirlar();
    kayitlar.removeIf([&](const Satir &s) { return !s.bayrak("aktif") && s.metin("id") != odeme.*yer->alan; });
    auto *alan =
        new SecimAlani<>(yer->etiket, secenekHaritasi(kayitlar, yer->ad), {.deger = odeme.*yer->alan, .zorunlu = true});
    connect(alan, &AlanCercevesi::degisti, this, [=, this, uye = yer->alan] {
        t.odemeler[i].*uye = alan->deger();
        emit degisti();
    });
    return alan;
}
