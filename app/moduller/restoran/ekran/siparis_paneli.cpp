/*
 * Paints what is ordered at a table and passes the waiter's touches on as signals, changing
 * nothing in the order itself. Both widgets are filled by their ver from the same AdisyonDefteri:
 * MasaToplami shows the sums, SiparisListesi the lines in three sections of new, ordered and
 * cancelled ones. Each section reuses its rows through a KayitDizisi, and a row repaints only when
 * the texts and flags it is given differ from those it has. Since rows are reused, their signals
 * read the row's current id at the moment of the click.
 */
#include "siparis_paneli.h"

#include "kabuk/kabuk_parcalari.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/istemsiz_basis.h"
#include "ortak/bilesenler/renkli_rozet.h"

static const QColor gul = R::c(0xBE123C);
static const QString ara = "  ·  ";

// ---------------------------------------------------------------- total
void MasaToplami::ver(const AdisyonDefteri &defter)
{
    const QJsonObject &a = defter.adisyon();
    const Ondalik odenen = adisyon::sayi(a, "odenen");
    const Ondalik ikram = adisyon::sayi(a, "ikram_toplam");
    baslik = odenen.pozitif() ? "Kalan tutar" : defter.paketMi() ? "Sipariş toplamı" : "Masa toplamı";
    ayrintilar.clear();
    // Each detail shows only when there is something to tell, so there are between none and three
    // of them, and paintEvent spaces them by their number.
    if (!defter.yeniler().isEmpty())
        ayrintilar.append({"+ " + Bicim::tutar(defter.yeniToplam()) + " gönderilmedi", R::c(0x86EFAC)});
    if (odenen.pozitif())
        ayrintilar.append({"Ödenen " + Bicim::tutar(odenen), R::lacivertYazi});
    if (ikram.pozitif())
        ayrintilar.append({"İkram " + Bicim::tutar(ikram), R::lacivertYazi});
    tutar = Bicim::tutar(adisyon::sayi(a, "toplam"));
    // The texts are painted, not held in labels, so a screen reader learns them only from this
    // name.
    QStringList hepsi{baslik, tutar + " TL"};
    for (const auto &[metin, renk] : std::as_const(ayrintilar))
        hepsi << metin;
    setAccessibleName(hepsi.join(", "));
    update();
}

void MasaToplami::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    const QRectF r = rect();
    yuvarlak(p, r, 12, R::lacivert);
    // Three details stand closer so that they fit the fixed height of 104: (104 - 20 - 3 × 19) / 2
    // leaves 13.5 above the heading. Two at the wider step leave (104 - 20 - 44) / 2 = 20.
    const double adim = ayrintilar.size() > 2 ? 19 : 22;
    double y = (r.height() - 20 - adim * double(ayrintilar.size())) / 2;
    yaz(p, {18, y}, 20, baslik, yaziTipi(14, QFont::DemiBold), Qt::white);
    double en = QFontMetricsF(yaziTipi(14, QFont::DemiBold)).horizontalAdvance(baslik);
    y += 24;
    for (const auto &[metin, renk] : std::as_const(ayrintilar)) {
        // The widest text so far decides where the large amount may begin, so the two can't
        // overlap however long a detail is.
        en = std::max(en, yaz(p, {18, y}, 18, metin, yaziTipi(12.5, QFont::DemiBold), renk));
        y += adim;
    }
    buyukTutarCiz(p, r.adjusted(18 + en + 12, 0, -18, 0), tutar, 40, Qt::white);
}

// ---------------------------------------------------------------- one line
namespace {
// All that a row shows, worked out beforehand. A new field that changes the picture belongs here
// too, because the comparison below decides whether a row is painted again.
struct SatirYazisi {
    QString ad;
    bool ikram = false;
    QString mutfak = {}; // its state in the kitchen
    QString alt = {};
    QColor altRenk = R::ikincil;
    QString tutar = {};
    bool cizili = false; // the amount doesn't count
    bool iptal = false;  // nor the line
    bool yeni = false;
    bool soluk = false; // on its way to the service

    bool operator==(const SatirYazisi &) const = default;
};
} // namespace

class SiparisListesi::Parca : public Dugme {
public:
    // The plain row, for lines already on the ticket and for cancelled ones. It has no buttons, so
    // azalt and artir stay null, and the code below tests azalt to tell the two kinds apart.
    explicit Parca(int boy = 48) : boy(boy)
    {
        setFixedHeight(boy);
        setCursor(Qt::PointingHandCursor);
        setAttribute(Qt::WA_Hover);
        setFocusPolicy(Qt::TabFocus);
        ayriBasilir(this);
    }
    explicit Parca(SiparisListesi &liste) : Parca(50) // of a line that can still be changed here
    {
        azalt = new YuvarlakDugme("eksi", "Azalt", R::hata);
        artir = new YuvarlakDugme("arti", "Artır", R::yesil);
        // The id is read when the button is pressed, not when it is made: the same row may stand
        // for another line by then.
        connect(azalt, &QAbstractButton::clicked, &liste, [&liste, this] { emit liste.azaltildi(id); });
        connect(artir, &QAbstractButton::clicked, &liste, [&liste, this] { emit liste.artirildi(id); });
        // The empty space at the end keeps the buttons off the amount, which the row paints there
        // itself.
        setLayout(pay(satir({esnek(), azalt, artir, bosluk(tutarEni)}, 8), 12, 0, 12, 0));
    }

    QString id;

    void ver(const QString &yeniId, const SatirYazisi &yeni)
    {
        // This comes before the comparison because two different lines can look exactly alike;
        // returning first would leave the row sending the old id.
        id = yeniId;
        show();
        if (s == yeni)
            return;
        s = yeni;
        QStringList okunan{s.ad};
        if (s.ikram)
            okunan << "İkram";
        if (const QString durum = mutfakMetni(); !durum.isEmpty())
            okunan << durum;
        for (const QString &metin : {s.alt, s.tutar})
            if (!metin.isEmpty())
                okunan << metin;
        setAccessibleName(okunan.join(", "));
        // While the line is on its way to the service it can't be reduced here; the button that
        // adds stays as it is.
        if (azalt)
            azalt->setEnabled(!s.soluk);
        // The new note or a wider amount may change how many lines the text needs, so the height
        // is worked out anew before painting.
        boyuVer();
        update();
    }

protected:
    void resizeEvent(QResizeEvent *) override { boyuVer(); }
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        const QRectF r = rect();
        // A complimentary line gets the same green ground as a new one, but only a new one has the
        // bar at the left edge.
        if (s.yeni || (s.ikram && !s.iptal))
            yuvarlak(p, r, 8, R::saydam(R::yesil, .07));
        if (isEnabled() && (underMouse() || isDown()) && !s.iptal)
            yuvarlak(p, r, 8, R::saydam(R::metin, isDown() ? .08 : .04));
        if (s.yeni)
            yuvarlak(p, {0, 6, 4, r.height() - 12}, 2, R::yesil);
        if (odakHalkasi(this))
            yuvarlak(p, r.adjusted(1, 1, -1, -1), 8, {}, R::marka, 2);
        // Set only now, so that the ground, the bar and the focus ring keep their full strength
        // and just the texts and badges fade.
        p.setOpacity(s.soluk ? .5 : 1);

        const QFont tutarTipi = this->tutarTipi();
        const double sag = this->sag();
        QList<RenkliRozet> rozetler;
        if (s.ikram && !s.iptal)
            rozetler << RenkliRozet::acik("İKRAM", R::yesil);
        if (const QString durum = mutfakMetni(); !durum.isEmpty())
            rozetler << (s.mutfak == "hazir" ? RenkliRozet::dolu(durum, R::yesil)
                                             : RenkliRozet::acik(durum, R::c(0xEA580C)));
        // The badges follow the name, so their width is summed first and taken from what the name
        // may use. Each counts 8 more for the gap before it.
        double rozetEni = 0;
        for (const RenkliRozet &rozet : std::as_const(rozetler))
            rozetEni += rozet.boy().width() + 8;

        QFont adTipi = yaziTipi(14, s.iptal ? QFont::Medium : QFont::DemiBold);
        adTipi.setStrikeOut(s.iptal);
        // Taken from the base height, not the current one: the name stays 5 from the top in a row
        // of 48, and 6 in one of 50, even when a long note makes the row grow downwards.
        const double ust = (boy - 38) / 2.;
        double x = 12 + yaz(p, {12, ust}, 20, s.ad, adTipi, s.iptal ? R::ikincil : R::metin, sag - 12 - rozetEni);
        for (const RenkliRozet &rozet : std::as_const(rozetler)) {
            rozet.ciz(p, {x + 8, ust + (20 - rozet.boy().height()) / 2});
            x += rozet.boy().width() + 8;
        }
        p.setFont(altTipi());
        p.setPen(s.altRenk);
        // The note starts 22 below the top of the name and wraps within the same width that
        // boyuVer measured; both must use altTipi and sag, or the last lines would be cut off.
        p.drawText(QRectF(12, ust + 22, sag - 12, r.height() - ust - 22), Qt::TextWordWrap, s.alt);
        p.setFont(tutarTipi);
        p.setPen(s.cizili || s.iptal ? R::ipucu : R::metin);
        p.drawText(r.adjusted(0, 0, -12, 0), Qt::AlignRight | Qt::AlignVCenter, s.tutar);
    }

private:
    QString mutfakMetni() const
    {
        // Any other state, or none, gives an empty text, and then there is neither a badge nor a
        // word for the screen reader.
        return s.mutfak == "hazir" ? "HAZIR" : s.mutfak == "hazirlaniyor" ? "Hazırlanıyor" : QString();
    }

    QFont tutarTipi() const
    {
        QFont tip = rakamTipi(14, s.cizili || s.iptal ? QFont::Normal : QFont::Bold);
        tip.setStrikeOut(s.cizili || s.iptal);
        return tip;
    }
    QFont altTipi() const { return yaziTipi(12.5, s.yeni ? QFont::Medium : QFont::Normal); }
    double sag() const // where the texts end
    {
        // Amounts share a column of 82, and a longer one pushes the texts further left. The font
        // has to be the one it is painted in, as bold digits are wider.
        const double tutarYeri = std::max<double>(tutarEni, QFontMetricsF(tutarTipi()).horizontalAdvance(s.tutar) + 4);
        // With buttons the texts end before both of them and the amount's column, since the layout
        // puts the buttons to the left of that column.
        return width() - 20 - (azalt ? tutarEni + 2 * (parmak + 8) : tutarYeri);
    }
    void boyuVer() // what the kitchen was told is read to its end: guests have allergies
    {
        const QFontMetrics olcu(altTipi());
        const int en = int(sag()) - 12;
        int fazla = 0;
        // A note that fits on one line adds nothing. A longer one adds its wrapped height less one
        // line, which the base height already holds. A row not yet wide enough for any text is
        // left at its base height.
        if (en > 0 && olcu.horizontalAdvance(s.alt) > en)
            fazla = olcu.boundingRect(QRect(0, 0, en, 1000), Qt::TextWordWrap, s.alt).height() - olcu.height();
        // Called from resizeEvent too, and may itself cause a resize. That ends there, because the
        // result depends on the width and not on the height.
        setFixedHeight(boy + fazla);
    }

    static constexpr int tutarEni = 82;
    const int boy;
    SatirYazisi s;
    YuvarlakDugme *azalt = nullptr;
    YuvarlakDugme *artir = nullptr;
};

class SiparisListesi::ServisDugmesi : public Dugme { // green as well, but quieter than the one that sends the order
public:
    ServisDugmesi()
    {
        setFixedHeight(46);
        setCursor(Qt::PointingHandCursor);
        setAttribute(Qt::WA_Hover);
        setFocusPolicy(Qt::TabFocus);
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        p.setOpacity(isEnabled() ? 1 : .55);
        const QRectF r = rect();
        const QColor yazi = R::c(0x166534);
        const QFont tip = yaziTipi(14, QFont::Bold);
        // The icon of 18 and a gap of 8 make the 26 before the text; icon and text are centred
        // together as one block.
        const double x = r.center().x() - (QFontMetricsF(tip).horizontalAdvance(text()) + 26) / 2;
        const bool koyu = isEnabled() && (underMouse() || isDown());
        yuvarlak(p, r, 8, koyu ? R::c(0xBBF7D0) : R::c(0xDCFCE7), R::saydam(R::yesil, .45));
        simgeCiz(p, "zil", {x + 9, r.center().y()}, 18, yazi, 2.2);
        yaz(p, {x + 26, 0}, r.height(), text(), tip, yazi);
        if (odakHalkasi(this))
            yuvarlak(p, r.adjusted(1, 1, -1, -1), 8, {}, R::marka, 2);
    }
};

class SiparisListesi::IptalBasligi : public Dugme { // opens and closes what is below it
public:
    IptalBasligi()
    {
        setCheckable(true);
        setFixedHeight(parmak);
        setCursor(Qt::PointingHandCursor);
        setAttribute(Qt::WA_Hover);
        setFocusPolicy(Qt::TabFocus);
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        if (underMouse() || isDown())
            yuvarlak(p, rect(), 8, R::saydam(R::metin, isDown() ? .08 : .04));
        // The text may take the width less 40, which leaves room for the arrow that is drawn right
        // after it.
        const double en = yaz(p, {12, 0}, height(), text(), yaziTipi(13, QFont::Bold), gul, width() - 40);
        simgeCiz(p, isChecked() ? "yukari" : "asagi", {12 + en + 14, height() / 2.}, 15, gul, 2.4);
        if (odakHalkasi(this))
            yuvarlak(p, rect(), 8, {}, R::marka, 2);
    }
};

// ---------------------------------------------------------------- the list
static Yazi *bolumBasligi(const QString &metin, const QColor &renk)
{
    auto *baslik = new Yazi(metin, yaziTipi(12.5, QFont::Bold), renk, true);
    baslik->setContentsMargins(0, 6, 0, 4);
    return baslik;
}

// An empty column for one section. Its rows are added and removed by the KayitDizisi that gets its
// layout.
static QWidget *bolum()
{
    auto *w = new QWidget;
    w->setLayout(sutun({}, 2));
    return w;
}

// Members are initialised in the order the header declares them, so the three containers must stay
// declared before the KayitDizisi members that take their layouts.
SiparisListesi::SiparisListesi()
    : yeniYeri(bolum())
    , masaYeri(bolum())
    , iptalYeri(bolum())
    , yeniler(yeniYeri->layout(),
              [this] {
                  auto *parca = new Parca(*this);
                  connect(parca, &QAbstractButton::clicked, this, [this, parca] { emit yeniSecildi(parca->id); });
                  return parca;
              })
    , kalemler(masaYeri->layout(),
               [this] {
                   auto *parca = new Parca;
                   connect(parca, &QAbstractButton::clicked, this, [this, parca] { emit kalemSecildi(parca->id); });
                   return parca;
               })
    , iptaller(iptalYeri->layout(),
               [] {
                   // A cancelled line can't be acted on: the row is disabled, is connected to
                   // nothing and later gets an empty id.
                   auto *parca = new Parca;
                   parca->setEnabled(false);
                   return parca;
               })
    , bos(new QWidget)
    , yeniBaslik(bolumBasligi("Yeni sipariş (gönderilmedi)", R::c(0x15803D)))
    , servis(new ServisDugmesi)
    , masaBaslik(bolumBasligi("Masadaki siparişler · işlem için dokunun", R::etiket))
    , iptalBaslik(new IptalBasligi)
{
    kaydirma = new Kaydirma(pay(sutun({yeniBaslik, yeniYeri, bosluk(8), servis, bosluk(4), masaBaslik, masaYeri,
                                       iptalBaslik, iptalYeri, esnek()}),
                                16, 0, 16, 8));
    cubuguUsteAl(kaydirma);
    new ParmakKaydirma(kaydirma);
    bos->setLayout(sutun(
        {esnek(), hizali(new VIkon("restoran", R::pasif, 44, 1.6), Qt::AlignHCenter), bosluk(12),
         hizali(new Yazi("Ürüne dokunarak sipariş ekleyin", yaziTipi(14, QFont::Medium), R::ikincil), Qt::AlignHCenter),
         esnek()}));
    setLayout(sutun({esnek(bos), esnek(kaydirma)}));
    // Until ver brings an order, only the hint to touch a product is seen.
    for (QWidget *w :
         std::initializer_list<QWidget *>{yeniBaslik, servis, masaBaslik, iptalBaslik, iptalYeri, kaydirma})
        w->hide();
    connect(servis, &QAbstractButton::clicked, this, &SiparisListesi::servisEdildi);
    connect(iptalBaslik, &QAbstractButton::toggled, this, &SiparisListesi::iptalleriGoster);
}

void SiparisListesi::iptalleriGoster()
{
    // Counts the rows that are there now, so it must run after iptaller has been filled. The
    // header stays checked or not across updates, which keeps the section as the user left it.
    const bool var = iptalYeri->layout()->count();
    iptalBaslik->setVisible(var);
    iptalYeri->setVisible(var && iptalBaslik->isChecked());
}

static QString birlestir(QStringList parcalar)
{
    // In Qt an empty string equals a null one, so both kinds go, and no separator is left beside a
    // missing part.
    parcalar.removeAll(QString());
    return parcalar.join(ara);
}
static QString adetli(const QJsonObject &k)
{
    return Bicim::miktar(adisyon::sayi(k, "miktar")) + " × " + adisyon::metin(k, "ad");
}

void SiparisListesi::ver(const AdisyonDefteri &defter, bool siparisYetkisi, bool mesgul)
{
    const QList<YeniKalem> &yeni = defter.yeniler();
    // The records carry nothing but the id; the rest of the line is read from yeni itself while
    // the rows are filled.
    QList<QJsonObject> yeniIdler;
    for (const YeniKalem &k : yeni)
        yeniIdler << QJsonObject{{"id", k.id}};
    // The counter pairs each row with its line, which relies on the callback being run for the
    // records in their order.
    yeniler.ver(yeniIdler, [&, sira = 0](Parca *parca, const QJsonObject &) mutable {
        const YeniKalem &k = yeni[sira++];
        parca->ver(k.id, {.ad = k.stok.metin("ad"),
                          .alt = birlestir({Bicim::miktar(k.miktar) + " × " + Bicim::tutar(k.fiyat), k.not_}),
                          .altRenk = k.not_.isEmpty() ? R::ikincil : R::c(0xC2410C),
                          .tutar = Bicim::tutar(k.tutar()),
                          .yeni = true,
                          .soluk = defter.gidiyor(k.id)});
    });

    const QList<QJsonObject> masadakiler = defter.kalemler();
    kalemler.ver(masadakiler, [&](Parca *parca, const QJsonObject &k) {
        const bool ikram = json::bayrak(k["ikram"]);
        parca->ver(adisyon::metin(k, "id"),
                   {.ad = adetli(k),
                    .ikram = ikram,
                    .mutfak = adisyon::metin(k, "mutfak_durum"),
                    .alt = birlestir({Bicim::tarihSaat(adisyon::metin(k, "zaman")).section(' ', 1),
                                      adisyon::metin(k, "garson"), adisyon::metin(k, "not"),
                                      ikram ? adisyon::metin(k, "islem_sebep") : QString()}),
                    .tutar = Bicim::tutar(adisyon::sayi(k, "tutar")),
                    .cizili = ikram});
        // Without the right to take orders, or while something is being done, the line can be read
        // but not chosen.
        parca->setEnabled(siparisYetkisi && !mesgul);
    });

    const QList<QJsonObject> iptalEdilenler = nesneler(defter.adisyon()["iptaller"]);
    iptaller.ver(iptalEdilenler, [](Parca *parca, const QJsonObject &k) {
        parca->ver({}, {.ad = adetli(k),
                        .alt = birlestir({adisyon::metin(k, "islem_sebep"), adisyon::metin(k, "islem_yapan")}),
                        .altRenk = gul,
                        .tutar = Bicim::tutar(adisyon::sayi(k, "tutar")),
                        .iptal = true});
    });
    iptalBaslik->setText(QString("İptal edilenler (%1)").arg(iptalEdilenler.size()));

    const qsizetype hazir = defter.hazirlar().size();
    servis->setText(QString("Hazır ürünleri servis ettim (%1)").arg(hazir));
    servis->setEnabled(!mesgul);
    // A count of zero hides the button, so it appears only when something is ready and the user
    // may take orders.
    servis->setVisible(hazir && siparisYetkisi);
    yeniBaslik->setVisible(!yeni.isEmpty());
    masaBaslik->setVisible(!masadakiler.isEmpty());
    // Comes after the cancelled rows are in place, because their number decides whether the
    // section is seen.
    iptalleriGoster();
    const bool dolu = !yeni.isEmpty() || !masadakiler.isEmpty() || !iptalEdilenler.isEmpty();
    // The hint and the list take turns. A table with nothing but cancelled lines still counts as
    // having content.
    kaydirma->setVisible(dolu);
    bos->setVisible(!dolu);
}

void SiparisListesi::goster(const QString &id)
{
    // Tied to this widget, so the call is dropped if the list is destroyed first.
    QTimer::singleShot(0, this, [this, id] { // a new line has its place only then
        // Only new lines are looked through. The cast holds because nothing but the factory of
        // yeniler puts widgets into this layout. If the line is gone by now, nothing is scrolled.
        const QLayout *yer = yeniYeri->layout();
        for (int i = 0; i < yer->count(); ++i)
            if (auto *parca = static_cast<Parca *>(yer->itemAt(i)->widget()); parca->id == id) {
                // Places the rows at once; otherwise the scrolling would go by positions from
                // before the new line came.
                kaydirma->widget()->layout()->activate();
                kaydirma->ensureWidgetVisible(parca, 0, 8);
            }
    });
}
