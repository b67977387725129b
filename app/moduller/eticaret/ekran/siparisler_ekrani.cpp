/*
 * Lists the orders of the web shop as the service gives them, and opens one at a press. The chosen
 * chip and the search text are kept in two fields that the query is built from, and sor() loads
 * anew when either changes. The answer replaces the names of the states, the counts on the chips
 * and the rows together. Opening asks for the order in full, waits for its dialog and then loads
 * the list again, as a step taken there may have moved the order to another state.
 */
#include "siparisler_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "eticaret_rengi.h"
#include "kabuk/kabuk_parcalari.h"
#include "moduller/fatura/ekran/belge_islemleri.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/cip.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/bilesenler/satir_alani.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/sunucu_icerigi.h"
#include "siparis_ayrintisi.h"
#include "siparis_durumu.h"

// ---------------------------------------------------------------- one of them
namespace {
// Paints one order without child widgets, as columns or, when there is little width, as a card.
// ver() can be called again with another order, since only the object it replaces is kept.
class WebSiparisiSatiri : public QWidget {
public:
    // Has to decide by the same dar() as paintEvent(), or a card would be painted into the height
    // of a row: a width of 659 gives a card of 84, 660 a row of 54.
    static int boy(int genislik) { return dar(genislik) ? 84 : 54; }

    explicit WebSiparisiSatiri(const QJsonObject &durumlar) : durumlar(durumlar) {}
    void ver(const QJsonObject &yeni)
    {
        siparis = yeni;
        // A screen reader can't see painted text, so the order is spelled out here as well.
        setAccessibleName(
            QStringList{'#' + metin("no"), alici(), metin("urunler"), toplam(), odeme(), durumAdi()}.join(", "));
        update();
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        dar(width()) ? kartCiz(p) : satirCiz(p);
    }

private:
    static constexpr int kenar = 15;
    static bool dar(int genislik) { return genislik < 660; }

    QString metin(const char *alan) const { return alanMetni(siparis, alan); }
    QString alici() const { return metin("unvan").isEmpty() ? metin("musteri") : metin("unvan"); }
    QString toplam() const { return Bicim::tutar(siparis["toplam"].toVariant()) + " TL"; }
    QString odeme() const { return metin("odeme_adi") + (odendi() ? " ✓" : ""); }
    // A state that the service sent no name for appears as its bare code.
    QString durumAdi() const { return siparisDurumAdi(durumlar, metin("durum")); }
    bool odendi() const { return metin("odeme_durum") == "odendi"; }
    RozetTuru odemeTuru() const
    {
        // Paid wins over all else. An unpaid havale is a warning until the order is cancelled:
        // with yeni it is uyari, with iptal it is neutral, like the other unpaid ways of paying.
        const bool havaleBekler = metin("odeme") == "havale" && metin("durum") != "iptal";
        return odendi() ? RozetTuru::basari : havaleBekler ? RozetTuru::uyari : RozetTuru::notr;
    }

    void satirCiz(QPainter &p) const
    {
        const double durumda = width() - kenar - 137; // the assistant's button floats over the corner
        // Columns are reckoned from the right, and the recipient gets what is left. At 1000 wide
        // the state starts at 848, the payment at 700, the amount ends at 680 and the recipient
        // has 680 - 130 - 141 = 409, with 130 kept for the amount. At 660, the narrowest row, 69
        // remain.
        const double odemede = durumda - 148;
        const double tutarda = odemede - 20;
        const double alicida = 141;
        const double genislik = tutarda - 130 - alicida;
        yaz(p, {kenar, 8}, 20, '#' + metin("no"), yaziTipi(13.5, QFont::Bold), R::metin, 118);
        yaz(p, {kenar, 27}, 18, Bicim::tarihSaat(siparis["tarih"].toVariant()), yaziTipi(11.5), R::ikincil, 118);
        yaz(p, {alicida, 8}, 20, alici(), yaziTipi(13.5, QFont::DemiBold), R::metin, genislik);
        yaz(p, {alicida, 27}, 18, metin("urunler"), yaziTipi(12), R::ikincil, genislik);
        tutarCiz(p, {0, 0, tutarda, double(height())});
        rozet(p, {odemede, 17}, odeme(), odemeTuru(), 140);
        rozet(p, {durumda, 17}, durumAdi(), siparisDurumTuru(metin("durum")), 117);
    }
    void kartCiz(QPainter &p) const // who and how much, what, how far
    {
        const double genislik = width() - 2 * kenar;
        const double no = yaz(p, {kenar, 9}, 20, '#' + metin("no"), yaziTipi(13.5, QFont::Bold), R::metin);
        // Ends 120 short of the right margin, because the amount is drawn right-aligned on the
        // same line.
        yaz(p, {kenar + no + 8, 9}, 20, alici(), yaziTipi(13.5, QFont::DemiBold), R::metin, genislik - no - 128);
        tutarCiz(p, {kenar, 9, genislik, 20});
        yaz(p, {kenar, 30}, 18, metin("urunler"), yaziTipi(12), R::ikincil, genislik);
        // The width really used places the second badge. Each may take half of the line, the
        // second less the gap of 6, so that together they stay within the margins.
        const double odemeEni = rozet(p, {kenar, 53}, odeme(), odemeTuru(), genislik / 2);
        rozet(p, {kenar + odemeEni + 6, 53}, durumAdi(), siparisDurumTuru(metin("durum")), genislik / 2 - 6);
    }
    void tutarCiz(QPainter &p, const QRectF &r) const
    {
        p.setFont(rakamTipi(13.5, QFont::Bold));
        p.setPen(R::metin);
        p.drawText(r, Qt::AlignRight | Qt::AlignVCenter, toplam());
    }
    static double rozet(QPainter &p, QPointF solUst, QString metin, RozetTuru tur, double enCok) // its width
    {
        // The first pass trades two characters for the ellipsis, later ones drop the ellipsis and
        // one more character: Kargoda, Kargo…, Karg…. It stops at two characters however narrow
        // the place is, so the loop ends.
        while (rozetBoyu(metin).width() > enCok && metin.size() > 2)
            metin = metin.left(metin.size() - 2) + "…";
        rozetCiz(p, solUst, metin, tur);
        return rozetBoyu(metin).width();
    }

    // Refers to the screen's own object, so names from a later answer are used without making the
    // rows anew. The screen has to outlive its rows.
    const QJsonObject &durumlar;
    QJsonObject siparis;
};
} // namespace

// ---------------------------------------------------------------- screen
EticaretSiparislerEkrani::EticaretSiparislerEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *yenile = new AracDugmesi("Yenile", "yenile");
    // This call and govde() below set the pointers, ara and liste among them, that the rest of the
    // constructor connects, so they have to come first.
    araclar = aracSatiri();
    icerik = new SunucuIcerigi(kap,
                               {.yol = "eticaret/siparis",
                                .sorgu =
                                    [this] {
                                        // Reads the fields at the time of the call. An empty one
                                        // is left out: with kargoda chosen and nothing typed,
                                        // durum=kargoda is all that is sent.
                                        ApiIstemci::Sorgular sorgu;
                                        if (!durum.isEmpty())
                                            sorgu.append({"durum", durum});
                                        if (!aranan.isEmpty())
                                            sorgu.append({"q", aranan});
                                        return sorgu;
                                    },
                                .goster = [this](const QJsonObject &yanit) { goster(yanit); }},
                               govde());
    setFocusProxy(ara);
    setLayout(sutun({
        new SayfaBasligi(
            *this,
            {.baslik = "Siparişler", .altBaslik = "E-Ticaret › Siparişler", .ikon = "eticaret", .renk = eticaretRengi},
            {yenile}),
        araclar,
        esnek(icerik),
    }));
    araclar->hide(); // until there is something to filter

    connect(yenile, &QAbstractButton::clicked, this, [this] { (void)icerik->yukle(); });
    // ac() takes its order by value, as a load may replace siparisler while it waits.
    connect(liste, &SatirAlani::acildi, this, [this](int sira) { (void)ac(siparisler[sira]); });
    aramaGecikmesi.setSingleShot(true);
    aramaGecikmesi.setInterval(150); // the service is asked when someone has stopped typing
    connect(&aramaGecikmesi, &QTimer::timeout, this, &EticaretSiparislerEkrani::sor);
    ara->listeVer(liste);
    connect(ara, &QLineEdit::textChanged, this, &EticaretSiparislerEkrani::araniyor);
    // Enter opens a row only when the list answers what is typed. While the timer runs or a load
    // is under way, the selected row may still belong to the earlier search.
    connect(ara, &QLineEdit::returnPressed, this, [this] {
        if (!aramaGecikmesi.isActive() && !icerik->yukleniyor())
            liste->seciliyiAc();
    });
}

QWidget *EticaretSiparislerEkrani::aracSatiri()
{
    ara = new AramaKutusu("Sipariş no, müşteri, telefon…", 280);
    auto *duzen = new Akis({ara}, 8, 8);
    for (const auto &[kod, ad] : {std::pair("", "Tümü"),
                                  {"yeni", "Yeni"},
                                  {"odeme_bekleyen", "Ödeme bekleyen"},
                                  {"hazirlaniyor", "Hazırlanıyor"},
                                  {"kargoda", "Kargoda"},
                                  {"teslim", "Teslim edildi"},
                                  {"iptal", "İptal"}}) {
        // Only the empty code starts out chosen, to match durum, which is empty at first.
        auto *cip = new Cip(ad, {.secili = !*kod, .renk = eticaretRengi});
        connect(cip, &QAbstractButton::clicked, this, [this, kod = QString(kod)] { filtrele(kod); });
        cipler.append({kod, cip});
        duzen->ekle(cip);
    }
    auto *satir = new QWidget;
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    satir->setLayout(pay(duzen, kenar, 0, kenar, 10));
    return satir;
}

QWidget *EticaretSiparislerEkrani::govde()
{
    // `sira` is an index into siparisler, so that list has to be replaced before its ids are
    // handed to liste.
    liste = new SatirAlani(
        {.yap = [this] { return new WebSiparisiSatiri(durumlar); },
         .goster = [this](QWidget *satir,
                          int sira) { static_cast<WebSiparisiSatiri *>(satir)->ver(siparisler[sira]); },
         .boy = &WebSiparisiSatiri::boy});
    liste->setAccessibleName("Siparişler");
    cubuguUsteAl(liste);
    kart = new Kart({.baslik = "Siparişler", .renk = eticaretRengi, .icBosluk = 0},
                    sutun({pay(satir({liste}), 1, 0, 1, 6)}));
    const QString aciklama = "Mağazanızdan verilen siparişler burada ve Alınan Siparişler'de görünür; stok o an "
                             "ayrılır.";
    hicYok = new BosDurum({"Henüz e-ticaret siparişi yok", aciklama, "eticaret"});
    bulunmadi = new BosDurum({"Bu filtrede sipariş yok", aciklama, "eticaret"});
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    auto *hepsi = new QWidget;
    // goster() leaves just one of the three visible.
    hepsi->setLayout(pay(sutun({kart, esnek(hicYok, 100), esnek(bulunmadi, 100), esnek()}), kenar, 1, kenar, 18));
    return hepsi;
}

void EticaretSiparislerEkrani::filtrele(const QString &yeni)
{
    durum = yeni;
    // Sets each chip, not just the pressed one, so that the chosen one stays chosen when it is
    // pressed again.
    for (const auto &[kod, cip] : std::as_const(cipler))
        cip->setChecked(kod == durum);
    sor();
}

void EticaretSiparislerEkrani::araniyor()
{
    // Compared with what was last asked for: a letter typed and deleted within the delay, or a
    // space added at the end, leads to no request. Each start() begins the delay anew.
    if (ara->text().trimmed() != aranan)
        aramaGecikmesi.start();
    else
        aramaGecikmesi.stop();
}

void EticaretSiparislerEkrani::sor()
{
    // A chip pressed while a search is waiting takes the typed text along, and stopping the timer
    // keeps it from being asked for twice. aranan has to be set before the load, whose query reads
    // it.
    aramaGecikmesi.stop();
    aranan = ara->text().trimmed();
    liste->basaDon();
    icerik->baskasiniYukle();
}

void EticaretSiparislerEkrani::goster(const QJsonObject &yanit)
{
    durumlar = yanit["durumlar"].toObject();
    // The unpaid ones are counted beside `sayilar`, not in it. A missing count reads as 0.
    const QHash<QString, int> sayilar{{"yeni", yanit["sayilar"]["yeni"].toVariant().toInt()},
                                      {"odeme_bekleyen", yanit["odeme_bekleyen"].toVariant().toInt()},
                                      {"hazirlaniyor", yanit["sayilar"]["hazirlaniyor"].toVariant().toInt()}};
    for (const auto &[kod, cip] : std::as_const(cipler)) {
        if (!sayilar.contains(kod))
            continue;
        // Cuts off the previous count, or they would pile up: Yeni (3) becomes Yeni, then Yeni
        // (4), or stays plain at 0.
        const QString ad = cip->text().section(" (", 0, 0);
        const int sayi = sayilar[kod];
        cip->setText(sayi > 0 ? QString("%1 (%2)").arg(ad).arg(sayi) : ad);
        cip->setAccessibleName(cip->text());
    }
    araclar->show();

    siparisler = nesneler(yanit["siparisler"]);
    liste->ver(kimlikler(siparisler));
    const bool suzulu = !durum.isEmpty() || !aranan.isEmpty();
    // The total is the service's figure, not the number of rows received.
    kart->baslikVer(QString("Siparişler (%1)").arg(alanMetni(yanit, "toplam")));
    kart->setVisible(!siparisler.isEmpty());
    hicYok->setVisible(siparisler.isEmpty() && !suzulu);
    bulunmadi->setVisible(siparisler.isEmpty() && suzulu);
}

// ---------------------------------------------------------------- an order
Gorev<> EticaretSiparislerEkrani::ac(QJsonObject siparis)
{
    // Held from the request until the dialog has closed. A failed request also gets to the reset
    // at the end, because its exception is caught and leaves `tam` empty.
    if (std::exchange(acik, true))
        co_return; // one request, one dialog
    icerik->calisiyor(true);
    QJsonObject tam;
    try {
        tam = co_await apiSaglayici(kap).get(siparisYolu(alanMetni(siparis, "id")));
    } catch (const std::exception &) {
        if (isVisible())
            hataGoster(this);
    }
    icerik->calisiyor(false);
    if (!tam.isEmpty() && isVisible() && !Katman::acikMi(this)) { // or the user has gone on to something else
        const auto faturalanan = co_await formAc(this, new SiparisAyrinti(kap, tam, durumlar, icerik));
        (void)icerik->yukle();
        if (faturalanan)
            belgeDonustur(this, kap, *faturalanan, "satis_faturasi");
    }
    acik = false;
}
