#include "asistan_paneli.h"

#include "cekirdek/saglayicilar.h"
#include "kabuk/sekme_yoneticisi.h"
#include "mini_markdown.h"
#include "ortak/asistan_taslak.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/katman.h"

using namespace Qt::StringLiterals;

static constexpr int enCokBalon = 360;
static constexpr int enUzunSoru = 2000;
static constexpr qint64 enBuyukDosya = 10 * 1024 * 1024;

static bool ekranAcar(const QJsonObject &eylem) { return eylem["tur"] == "ekran_ac"_L1 || eylem["tur"] == "taslak"_L1; }

namespace {
// Text that can be selected as a whole, as high as it needs to be. What is too wide scrolls sideways.
class BalonMetni : public QTextEdit {
public:
    explicit BalonMetni(const std::function<void(QTextDocument &)> &yaz)
    {
        setReadOnly(true);
        setFrameShape(NoFrame);
        setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
        viewport()->setAutoFillBackground(false);
        setFocusPolicy(Qt::ClickFocus);
        document()->setDocumentMargin(0);
        yaz(*document());
        constexpr double enCok = enCokBalon - 24;
        document()->setTextWidth(enCok);
        const int genislik = qCeil(std::min(document()->idealWidth(), enCok)) + 1;
        document()->setTextWidth(genislik);
        const bool tasar = document()->size().width() > genislik + 1;
        setFixedSize(genislik, qCeil(document()->size().height()) + (tasar ? 14 : 0)); // room for the scroll bar
    }

protected:
    void wheelEvent(QWheelEvent *e) override { e->ignore(); } // the conversation scrolls
};
} // namespace

AsistanPaneli::AsistanPaneli(Kabuk *kabuk)
    : kabuk(kabuk)
    , kap(kabuk->kap)
    , asistan(asistanSaglayici(kap))
    , mobil(kabuk->tur == KabukTuru::Mobil)
{
    auto ustDugme = [](const QString &ikon, const QString &ad) {
        return new IkonDugmesi(ikon, ad, 34, 17, Qt::white, R::saydam(Qt::white, .16));
    };
    yeniKonusma = ustDugme(u"yenile"_s, u"Yeni konuşma"_s);
    auto *kapat = ustDugme(u"kapat"_s, u"Kapat"_s);
    auto *baslik = new Yazi(u"Zelmora Asistan"_s, yaziTipi(15, QFont::Bold), Qt::white);
    auto *ust = new QWidget;
    ust->setFixedHeight(52);
    ust->setLayout(pay(satir({new VIkon(u"yildiz"_s, Qt::white, 18), bosluk(10), baslik, esnek(), yeniKonusma, kapat}),
                       16, 0, 9, 0));

    liste = sutun({}, 10);
    dusunuyor = new QWidget;
    dusunuyor->setLayout(
        satir({new Halka(16, R::marka), new Yazi(u"Düşünüyorum…"_s, yaziTipi(13), R::ikincil), esnek()}, 9));
    kaydirma = new Kaydirma(pay(sutun({liste, dusunuyor, esnek()}, 10), 14));

    kalan = new Yazi({}, yaziTipi(11.5), R::ikincil);
    kalan->setAlignment(Qt::AlignCenter);
    kalan->setContentsMargins(0, 0, 0, 8);
    setLayout(sutun({ust, esnek(kaydirma), cizgi(), yazmaSatiri(), kalan}));

    connect(yeniKonusma, &QAbstractButton::clicked, this, [this] { asistan.temizle(); });
    connect(kapat, &QAbstractButton::clicked, this, [this] { asistan.ac(false); });
    asistan.izle(this, [this](const AsistanDurumu &d) { goster(d); });
}

void AsistanPaneli::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    const double yaricap = mobil ? 0 : 14;
    yuvarlak(p, rect(), yaricap, R::yuzey);
    QPainterPath kenar;
    kenar.addRoundedRect(rect(), yaricap, yaricap);
    p.setClipPath(kenar);
    markaGecisi(p, QRectF(0, 0, width(), 52));
}

// ---------------------------------------------------------------- conversation
void AsistanPaneli::goster(const AsistanDurumu &d)
{
    for (QAbstractButton *b : istekDugmeleri)
        b->setEnabled(!d.bekliyor);
    yeniKonusma->setVisible(!d.mesajlar.isEmpty());
    dusunuyor->setVisible(d.bekliyor);
    kalan->setVisible(d.kalan.has_value());
    if (d.kalan)
        kalan->setText((d.donem == "toplam"_L1 ? u"Kalan soru hakkı: "_s : u"Bu ay kalan soru hakkı: "_s) +
                       QString::number(*d.kalan));

    if (d.mesajlar.size() == gosterilen)
        return;
    if (d.mesajlar.size() < gosterilen || gosterilen <= 0) { // begins anew, or takes the greeting's place
        while (QLayoutItem *oge = liste->takeAt(0)) {
            oge->widget()->deleteLater();
            delete oge;
        }
        gosterilen = 0;
    }
    for (const AsistanMesaji &m : d.mesajlar.mid(gosterilen))
        liste->addWidget(balon(m), 0, m.rol == AsistanMesaji::kullanici ? Qt::AlignRight : Qt::AlignLeft);
    gosterilen = d.mesajlar.size();
    if (d.mesajlar.isEmpty())
        liste->addWidget(karsilama());
    else
        sonaKaydir();
}

QWidget *AsistanPaneli::karsilama()
{
    auto *oneriler = new Akis({}, 8, 8);
    for (const QString &oneri : {u"Bugünün özeti"_s, u"Satış faturası nasıl keserim?"_s,
                                 u"Bu ay ne kadar satış yaptım?"_s, u"Stoğu biten ürünler hangileri?"_s,
                                 u"En çok borçlu müşterilerim"_s, u"Kasa ve bankada ne kadar param var?"_s}) {
        auto *d = new AracDugmesi(oneri);
        connect(d, &QAbstractButton::clicked, this, [this, oneri] { (void)gonder(oneri); });
        oneriler->ekle(d);
    }
    auto *w = new QWidget;
    w->setLayout(sutun({
        (new Yazi(
             u"Merhaba! Programla ilgili sorularınızı yanıtlar, istediğiniz ekranı açar, kendi verilerinizden bilgi "
             "verir ve fatura taslağı hazırlarım."_s,
             yaziTipi(13.5)))
            ->sarili(),
        bosluk(6),
        satir(
            {hizali(new VIkon(u"atac"_s, R::ikincil, 18), Qt::AlignTop), bosluk(8),
             esnek((new Yazi(u"ile alış faturası fotoğrafı ya da PDF yüklerseniz taslağa çeviririm."_s, yaziTipi(13.5)))
                       ->sarili())}),
        bosluk(14),
        oneriler,
        bosluk(14),
        (new Yazi(u"Asistan kayıt yapmaz ve silmez; işlemleri sizin yerinize ilgili ekranı açarak gösterir."_s,
                  yaziTipi(12), R::ikincil))
            ->sarili(),
    }));
    return w;
}

QWidget *AsistanPaneli::balon(const AsistanMesaji &m)
{
    const bool kullanici = m.rol == AsistanMesaji::kullanici;
    const QColor zemin = kullanici ? R::marka : m.hata ? R::c(0xFEF2F2) : R::c(0xEEF2F7);
    auto *metin = new BalonMetni([&](QTextDocument &belge) {
        if (!kullanici)
            return miniMarkdown(belge, m.metin, m.hata ? R::hata : R::metin);
        QTextCharFormat bicim;
        bicim.setFont(yaziTipi(13.5));
        bicim.setForeground(Qt::white);
        QTextCursor(&belge).insertText(m.metin, bicim);
    });
    auto *govde = sutun({metin});
    for (const QJsonObject &e : m.eylemler) {
        const QString ad = e["ad"].toVariant().toString();
        AracDugmesi *d;
        if (e["tur"] == "ekran_ac"_L1)
            d = new AracDugmesi(ad, u"disari"_s);
        else if (e["tur"] == "taslak"_L1)
            d = new AracDugmesi(u"Taslağı tekrar aç: "_s + ad, u"duzenle"_s);
        else
            d = new AracDugmesi(u"Destek talebi aç"_s, u"telefon"_s, DugmeTuru::birincil);
        connect(d, &QAbstractButton::clicked, this, [this, e] {
            if (ekranAcar(e))
                eylemCalistir(e);
            else
                (void)destek(e);
        });
        govde->addSpacing(8);
        govde->addWidget(d, 0, Qt::AlignLeft);
    }
    auto *w = new Cizim({}, [zemin](QPainter &p, const QRectF &r) { yuvarlak(p, r, 12, zemin); });
    w->setLayout(pay(govde, 12, 9, 11, 10));
    w->setMaximumWidth(enCokBalon);
    return w;
}

void AsistanPaneli::sonaKaydir()
{
    QTimer::singleShot(0, this, [this] { // once the new message has its place
        QScrollBar *cubuk = kaydirma->verticalScrollBar();
        auto *kayma = new QPropertyAnimation(cubuk, "value", this);
        kayma->setDuration(200);
        kayma->setEasingCurve(QEasingCurve::OutQuad);
        kayma->setEndValue(cubuk->maximum());
        kayma->start(QAbstractAnimation::DeleteWhenStopped);
    });
}

// ---------------------------------------------------------------- writing
QWidget *AsistanPaneli::yazmaSatiri()
{
    auto *ekle =
        new IkonDugmesi(u"atac"_s, u"Fatura / fiş fotoğrafı ya da PDF yükle → alış faturası taslağı"_s, 36, 18);
    auto *yolla = new IkonDugmesi(u"e_donusum"_s, u"Gönder"_s, 36, 18, R::marka);
    istekDugmeleri = {yeniKonusma, ekle, yolla};
    girdi = new QPlainTextEdit;
    girdi->setFont(yaziTipi(13.5));
    girdi->setPlaceholderText(u"Sorunuzu yazın…"_s);
    girdi->setAccessibleName(u"Soru"_s);
    girdi->setTabChangesFocus(true);
    girdi->setFrameShape(QFrame::NoFrame);
    auto *kutu = new Cizim({}, [this](QPainter &p, const QRectF &r) {
        yuvarlak(p, r, 8, R::yuzey, girdi->hasFocus() ? R::marka : R::alanKenar, girdi->hasFocus() ? 2 : 1);
    });
    kutu->setLayout(pay(satir({esnek(girdi)}), 8, 4, 4, 4));
    girdi->setVerticalScrollBarPolicy(Qt::ScrollBarAsNeeded);
    girdi->installEventFilter(this);
    girdiBoyu();
    if (!mobil)
        setFocusProxy(girdi);

    connect(girdi, &QPlainTextEdit::textChanged, this, [this] {
        if (const QString metin = girdi->toPlainText(); metin.size() > enUzunSoru) {
            girdi->setPlainText(metin.left(enUzunSoru));
            girdi->moveCursor(QTextCursor::End);
        }
        girdiBoyu();
    });
    connect(ekle, &QAbstractButton::clicked, this, [this] { (void)belgeSec(); });
    connect(yolla, &QAbstractButton::clicked, this, [this] { (void)gonder(girdi->toPlainText()); });
    auto *w = new QWidget;
    w->setLayout(
        pay(satir({hizali(ekle, Qt::AlignBottom), esnek(kutu), hizali(yolla, Qt::AlignBottom)}, 6), 8, 10, 8, 10));
    return w;
}

void AsistanPaneli::girdiBoyu() // one line, growing to four
{
    const int satirlar = std::clamp(int(girdi->document()->size().height()), 1, 4);
    girdi->setFixedHeight(satirlar * girdi->fontMetrics().lineSpacing() + 10);
}

bool AsistanPaneli::eventFilter(QObject *, QEvent *e)
{
    if (e->type() == QEvent::FocusIn || e->type() == QEvent::FocusOut)
        girdi->parentWidget()->update();
    if (e->type() != QEvent::KeyPress)
        return false;
    const auto *tus = static_cast<QKeyEvent *>(e);
    const bool yolla =
        (tus->key() == Qt::Key_Return || tus->key() == Qt::Key_Enter) && tus->modifiers() != Qt::ShiftModifier;
    if (yolla)
        (void)gonder(girdi->toPlainText());
    return yolla;
}

void AsistanPaneli::keyPressEvent(QKeyEvent *e) // what lies below closes with the next
{
    e->setAccepted(e->key() == Qt::Key_Escape || e->key() == Qt::Key_Back);
    if (e->isAccepted())
        asistan.ac(false);
}

Gorev<> AsistanPaneli::gonder(QString metin)
{
    metin = metin.trimmed();
    if (metin.isEmpty() || asistan.deger().bekliyor)
        co_return;
    girdi->clear();
    girdi->setFocus(); // the button that was pressed is at rest until the answer comes
    std::optional<QJsonObject> ekran;
    if (!mobil) {
        const Sekme &sekme = sekmeSaglayici(kap).deger().aktifSekme();
        ekran = QJsonObject{{"ad", sekme.ad}, {"rota", sekme.rota}};
    }
    const auto yanit = co_await asistan.sor(metin, ekran);
    if (!yanit || !odakta())
        co_return;
    const auto eylem = std::find_if(yanit->eylemler.begin(), yanit->eylemler.end(), ekranAcar);
    if (eylem != yanit->eylemler.end())
        eylemCalistir(*eylem);
}

// ---------------------------------------------------------------- what an answer offers
// An answer opens its screen by itself only for someone who still talks here. To others its buttons offer it.
bool AsistanPaneli::odakta() const { return isAncestorOf(window()->focusWidget()); }

void AsistanPaneli::eylemCalistir(const QJsonObject &eylem)
{
    QString rota = eylem["rota"].toVariant().toString();
    if (eylem["tur"] == "taslak"_L1) {
        const QString anahtar = asistanTaslakSaglayici(kap).koy(eylem["veri"].toObject());
        rota += (rota.contains(u'?') ? u"&taslak="_s : u"?taslak="_s) + anahtar;
    }
    if (mobil)
        asistan.ac(false); // the page would open below the panel
    rotaAc(kabuk, rota, eylem["ad"].toVariant().toString());
    if (!mobil && !Katman::acikMi(kabuk))
        girdi->setFocus();
}

Gorev<> AsistanPaneli::belgeSec()
{
    const QString yol = co_await dosyaSec(this, {.baslik = u"Fatura ya da fiş seçin"_s,
                                                 .suzgec = u"Fotoğraf ya da PDF (*.jpg *.jpeg *.png *.webp *.pdf)"_s});
    if (yol.isEmpty())
        co_return;
    QFile dosya(yol);
    if (!dosya.open(QFile::ReadOnly))
        co_return bildir(this, u"Dosya okunamadı: "_s + dosya.errorString(), RozetTuru::hata);
    if (dosya.size() > enBuyukDosya)
        co_return bildir(this, u"Dosya 10 MB'ı geçemez."_s, RozetTuru::uyari);
    girdi->setFocus();
    const auto yanit = co_await asistan.belgeGonder(dosya.readAll(), QFileInfo(yol).fileName());
    if (!yanit || !odakta())
        co_return;
    for (const QJsonObject &e : yanit->eylemler)
        if (e["tur"] == "taslak"_L1)
            co_return eylemCalistir(e);
}

Gorev<> AsistanPaneli::destek(QJsonObject oneri)
{
    const QString konu = oneri["konu"].toVariant().toString();
    const QString mesaj = oneri["mesaj"].toVariant().toString();
    if (!co_await onayIste(this, u"Destek talebi aç"_s, u"Gönder"_s,
                           u"Konu: "_s + konu + u"\n\n"_s + mesaj + u"\n\nBu talep destek ekibine gönderilsin mi?"_s))
        co_return;
    const QJsonObject istek{{"konu", konu}, {"mesaj", mesaj + u"\n\n(Zelmora Asistan konuşmasından açıldı)"_s}};
    co_await yaz(
        this, [this, istek] { return apiSaglayici(kap).post(u"destek"_s, istek); },
        u"Destek talebiniz açıldı. Yanıtı Ayarlar › Destek ekranından takip edebilirsiniz."_s);
}
