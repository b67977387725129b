/*
 * Edits the print template of one kind of document and shows a sample page beside the fields. The
 * fields start from the stored template, and each change runs degisti, which carries them into the
 * form's own copy and passes that copy, a made-up document and the company's details to the
 * preview. kaydet stores the same copy, so what is saved is what the preview was given. Kinds
 * without lines get neither column boxes nor a preview, only a note in its place.
 */
#include "sablon_formu.h"

#include "moduller/fatura/fatura_turleri.h"
#include "moduller/yazdirma/belge_pdf.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/katman.h"
#include "sayfa_onizleme.h"
#include "temel/metin.h"

// Receipts, statements and labels have no lines whose columns could be chosen.
static bool satirliMi(const QString &tur) { return !tur.contains("makbuz") && tur != "cari_ekstre" && tur != "etiket"; }

// Makes the document for the preview, so that no real one is needed. The service line carries a
// discount and the product line none, which shows both cases. Kinds of the service group also get
// the device fields.
static FaturaTaslagi ornekBelge(const QString &tur)
{
    FaturaTaslagi t(tur);
    t.belgeNo = "SF2026000000001";
    t.cari = {{"kod", "CR00001"},         {"unvan", "TEST Müşteri A.Ş."},       {"vergi_dairesi", "Merkez"},
              {"vergi_no", "1234567890"}, {"adres", "Örnek Mah. 1. Sok. No:1"}, {"ilce", ""},
              {"il", "İstanbul"}};
    t.aciklama = "Örnek açıklama";
    FaturaSatiri urun("stok", "TEST Ürün A");
    urun.kod = "ST00001";
    urun.miktar = 2;
    urun.fiyat = 150;
    urun.kdv = 20;
    FaturaSatiri hizmet("hizmet", "Kurulum hizmeti");
    hizmet.kod = "HZ001";
    hizmet.miktar = 1;
    hizmet.fiyat = 500;
    hizmet.kdv = 20;
    hizmet.iskonto = 10;
    t.satirlar = {urun, hizmet};
    if (BelgeGrubu::turden(tur) == BelgeGrubu::servis)
        t.ekBilgi = {{"cihaz", "TEST Laptop"}, {"seri_no", "SN123"}, {"ariza", "Ekran açılmıyor"}};
    return t;
}

namespace {

// Scrolls within what the window has room for, while the fields beside it stay where they are.
struct OnizlemeAlani : Kaydirma {
    explicit OnizlemeAlani(QWidget *icerik) : Kaydirma(sutun({esnek(icerik)}))
    {
        // The colour is set as the palette's Window role, which is painted only because the
        // automatic background fill is switched on below.
        QPalette renkler = palette();
        renkler.setColor(QPalette::Window, R::zemin);
        setPalette(renkler);
        setAutoFillBackground(true);
    }
    // A constant in place of the content's own height. Otherwise the layout would be asked for
    // room for the whole document instead of letting it scroll.
    int heightForWidth(int) const override { return 400; }
};

class SablonFormu : public FormPenceresi<> {
public:
    SablonFormu(Kap &kap, const YazdirmaSablonu &sablon, const FirmaBilgisi &firma);

protected:
    void resizeEvent(QResizeEvent *e) override;

private:
    static constexpr int alanEni = 380;

    // Hands back the field it was given, so that a field can be made, connected and kept in one
    // expression. It works for types derived from AlanCercevesi, whose signal it uses.
    template <class Alan> Alan *izlenen(Alan *alan) // what it says is seen at once
    {
        connect(alan, &AlanCercevesi::degisti, this, &SablonFormu::degisti);
        return alan;
    }
    OnayKutusu *kutu(const QString &ad, bool acik, int en);
    QLayout *bloklariKur();
    QLayout *sutunlariKur();
    QWidget *onizlemeKur();
    void degisti();
    Gorev<bool> kaydet() override;

    Kap &kap;
    // Starts as a copy of the loaded template, so settings that have no field here are carried
    // along to the save.
    YazdirmaSablonu sablon; // as it stands in the form
    const FirmaBilgisi firma;

    SecimAlani<> *kagit;
    MetinAlani *baslik;
    SecimAlani<int> *yaziBoyu;
    SecimAlani<int> *kenar;
    QList<std::pair<QString, OnayKutusu *>> bloklar;
    QList<std::pair<QString, OnayKutusu *>> sutunlar; // none without lines
    SayfaOnizleme *onizleme = nullptr;                // likewise
    QWidget *alanlar;
    QWidget *onizlemeAlani;
    QBoxLayout *govde;
};

} // namespace

SablonFormu::SablonFormu(Kap &kap, const YazdirmaSablonu &sablon, const FirmaBilgisi &firma)
    : FormPenceresi({.baslik = "Şablon — " + gorunenAd(sablonTurleri(), sablon.belgeTur),
                     .ikon = "yazdir",
                     .genislik = 1100,
                     .boy = satirliMi(sablon.belgeTur) ? 780 : 0})
    , kap(kap)
    , sablon(sablon)
    , firma(firma)
{
    kagit = izlenen(new SecimAlani<>("Kağıt", kagitSecenekleri(sablon.belgeTur), {.deger = sablon.kagit}));
    baslik = izlenen(new MetinAlani("Başlık (boşsa belge türü)", {.deger = sablon.baslik(), .uzunluk = 40}));
    // The choices are whole numbers, so a stored 9.4 is offered as 9. Opening the form does not
    // write the 9 back, since degisti takes this field over only once it counts as changed. The
    // margin below works the same way.
    yaziBoyu = izlenen(new SecimAlani<int>("Yazı boyu", {{8, "8 pt"}, {9, "9 pt"}, {10, "10 pt"}, {11, "11 pt"}},
                                           {.deger = qRound(sablon.yaziBoyu())}));
    kenar = izlenen(new SecimAlani<int>("Kenar boşluğu", {{8, "8 mm"}, {12, "12 mm"}, {15, "15 mm"}, {20, "20 mm"}},
                                        {.deger = qRound(sablon.kenar())}));
    auto *sol = sutun({kagit, baslik, bloklariKur()}, 12);
    if (satirliMi(sablon.belgeTur)) {
        sol->addWidget(new Yazi("Satır sütunları", yaziTipi(13, QFont::Bold)));
        sol->addLayout(sutunlariKur());
    }
    sol->addLayout(satir({esnek(yaziBoyu), esnek(kenar)}, 12));
    sol->addStretch(1);
    alanlar = new QWidget;
    alanlar->setLayout(sol);
    onizlemeAlani = onizlemeKur();
    govde = satir({alanlar, esnek(onizlemeAlani)}, 18);
    govdeVer(govde);
    // Run once by hand, after all the fields exist because it reads them. This draws the first
    // preview and hides what the chosen paper does not need.
    degisti();
}

OnayKutusu *SablonFormu::kutu(const QString &ad, bool acik, int en)
{
    // One width for the boxes of a group makes them line up in columns when the flow breaks into
    // rows.
    auto *k = izlenen(new OnayKutusu(ad, acik));
    k->setFixedWidth(en);
    return k;
}

QLayout *SablonFormu::bloklariKur()
{
    // The first of each pair is the key in the template: ac reads the initial state by it, and
    // degisti writes the box's state under it.
    static const std::pair<QString, QString> adlar[] = {{"logo", "Logo"},
                                                        {"firma", "Firma bilgileri"},
                                                        {"cari", "Cari bilgileri"},
                                                        {"kdv_dokumu", "KDV dökümü"},
                                                        {"yaziyla", "Yazıyla tutar"},
                                                        {"iban", "IBAN"},
                                                        {"not", "Açıklama / not"},
                                                        {"imza", "İmza alanları"},
                                                        {"qr", "QR kod"}};
    auto *akis = new Akis({}, 10, 0);
    for (const auto &[anahtar, ad] : adlar) {
        bloklar.append({anahtar, kutu(ad, sablon.ac(anahtar), 185)});
        akis->ekle(bloklar.last().second);
    }
    return akis;
}

QLayout *SablonFormu::sutunlariKur()
{
    // The stored choice only decides which boxes are ticked. Their order comes from
    // sutunBasliklari, and so does the order of the list degisti collects.
    const QStringList secili = sablon.sutunlar();
    auto *akis = new Akis({}, 10, 0);
    for (const auto &[anahtar, ad] : sutunBasliklari) {
        sutunlar.append({anahtar, kutu(ad, secili.contains(anahtar), 120)});
        akis->ekle(sutunlar.last().second);
    }
    return akis;
}

QWidget *SablonFormu::onizlemeKur()
{
    QWidget *icerik;
    if (satirliMi(sablon.belgeTur)) {
        // Setting the member is what tells degisti and resizeEvent that there is a preview; for
        // other kinds it stays null.
        icerik = onizleme = new SayfaOnizleme;
    } else {
        auto *yazi =
            new Yazi("Bu belge türünün önizlemesi ilgili ekrandan \"Yazdır\" ile görülür.", yaziTipi(13), R::ikincil);
        yazi->setAlignment(Qt::AlignCenter);
        icerik = yazi->sarili();
    }
    return new OnizlemeAlani(icerik);
}

// The fields stand above the preview where there is no room beside it.
void SablonFormu::resizeEvent(QResizeEvent *e)
{
    // At a width of 1100 the fields are fixed at 380 and the preview takes the rest; at 700 they
    // stand on top of each other. The maximum has to be lifted again then, or the fields would
    // stay 380 wide.
    const bool genis = width() > 800;
    govde->setDirection(genis ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
    alanlar->setMinimumWidth(genis ? alanEni : 0);
    alanlar->setMaximumWidth(genis ? alanEni : QWIDGETSIZE_MAX);
    // Stacked, the page preview needs a height of its own to be readable; the note shown for other
    // kinds does not.
    onizlemeAlani->setMinimumHeight(genis || !onizleme ? 0 : 620);
    FormPenceresi::resizeEvent(e);
}

// What somebody stored by other means stays as long as nobody touches its field.
void SablonFormu::degisti()
{
    sablon.kagit = kagit->deger();
    sablon.ayar["baslik"] = baslik->deger().trimmed();
    for (const auto &[anahtar, kutu] : std::as_const(bloklar))
        sablon.ayar[anahtar] = kutu->deger();
    QJsonArray secilen;
    bool sutunDegisti = false;
    for (const auto &[anahtar, kutu] : std::as_const(sutunlar)) {
        sutunDegisti |= kutu->degismis();
        if (kutu->deger())
            secilen << anahtar;
    }
    if (sutunDegisti)
        sablon.ayar["sutunlar"] = secilen;
    if (yaziBoyu->degismis())
        sablon.ayar["yazi_boyu"] = yaziBoyu->deger();
    if (kenar->degismis())
        sablon.ayar["kenar_mm"] = kenar->deger();

    // Asked after the paper has been taken over above, so the answer fits the current choice. The
    // two fields are only hidden and keep their values.
    for (QWidget *w : std::initializer_list<QWidget *>{yaziBoyu, kenar})
        w->setVisible(!sablon.termal());
    // Everything is captured by value, because the drawing runs in the background while the form
    // may change its template or be closed.
    if (onizleme)
        (void)onizleme->goster([belge = ornekBelge(sablon.belgeTur), sablon = sablon, firma = firma] {
            return belgePdf(belge, sablon, firma);
        });
}

Gorev<bool> SablonFormu::kaydet()
{
    // Passes on the task that yaz returns. The template is copied, so later changes in the form do
    // not reach the one being stored.
    return yaz(this, [&kap = kap, sablon = sablon] { return sablonKaydet(kap, sablon); }, "Şablon kaydedildi.");
}

Gorev<> sablonFormuAc(QWidget *kimden, Kap &kap, QString belgeTur)
{
    // Two reads follow, and the screen may be gone after either, so it is checked once both are
    // done.
    const QPointer<QWidget> ekran = kimden;
    const YazdirmaSablonu sablon = co_await sablonGetir(kap, belgeTur);
    const FirmaBilgisi firma = co_await firmaBilgisi(kap);
    if (ekran && !Katman::acikMi(ekran)) // it was asked for twice
        co_await formAc(ekran, new SablonFormu(kap, sablon, firma));
}
