/*
 * Runs the assistant's conversation. A typed question, a suggestion or a chosen file goes to the
 * shared manager, whose state comes back through the watcher into goster, where new messages
 * become bubbles. gonder and belgeSec also await the answer itself and may run one of its actions
 * at once; the buttons in the bubbles offer the actions later. The messages stay in the manager,
 * and the panel counts only how many it has drawn.
 */
#include "asistan_paneli.h"

#include "cekirdek/saglayicilar.h"
#include "kabuk/sekme_yoneticisi.h"
#include "mini_markdown.h"
#include "ortak/asistan_taslak.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/bilesenler/tek_gonderim.h"
#include "ortak/json_listesi.h"

static constexpr int enCokBalon = 360;
static constexpr int enUzunSoru = 2000;
static constexpr qint64 enBuyukDosya = 10 * 1024 * 1024;

// Splits the actions in two: these kinds go to eylemCalistir, while any other kind becomes a
// support request through destek.
static bool ekranAcar(const QJsonObject &eylem) { return eylem["tur"] == "ekran_ac" || eylem["tur"] == "taslak"; }

namespace {
// Text that can be selected as a whole, as high as it needs to be. What is too wide scrolls sideways.
class BalonMetni : public QTextEdit {
public:
    // The size is found in two passes. The text is first laid out at the widest allowed, 360 - 24
    // = 336, then again at the width it really needs, so a short answer gets a narrow bubble. What
    // still sticks out after that, such as a wide table, gets 14 more pixels of height.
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
    yeniKonusma = ustDugme("yenile", "Yeni konuşma");
    auto *kapat = ustDugme("kapat", "Kapat");
    auto *baslik = new Yazi("Zelmora Asistan", yaziTipi(15, QFont::Bold), Qt::white);
    auto *ust = new QWidget;
    ust->setFixedHeight(52);
    ust->setLayout(
        pay(satir({new VIkon("yildiz", Qt::white, 18), bosluk(10), baslik, esnek(), yeniKonusma, kapat}), 16, 0, 9, 0));

    liste = sutun({}, 10);
    dusunuyor = new QWidget;
    dusunuyor->setLayout(
        satir({new Halka(16, R::marka), new Yazi("Düşünüyorum…", yaziTipi(13), R::ikincil), esnek()}, 9));
    kaydirma = new Kaydirma(pay(sutun({liste, dusunuyor, esnek()}, 10), 14));

    kalan = new Yazi({}, yaziTipi(11.5), R::ikincil);
    kalan->setAlignment(Qt::AlignCenter);
    kalan->setContentsMargins(0, 0, 0, 8);
    // yazmaSatiri puts yeniKonusma among the buttons that rest during a request, so that button
    // has to exist by now.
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
    // Without the clip the brand strip would paint over the rounded corners. Its 52 is the height
    // of the top row.
    p.setClipPath(kenar);
    markaGecisi(p, QRectF(0, 0, width(), 52));
}

// ---------------------------------------------------------------- conversation
void AsistanPaneli::goster(const AsistanDurumu &d)
{
    // These would start a request or clear the conversation, so they rest while an answer is
    // awaited.
    for (QAbstractButton *b : istekDugmeleri)
        b->setEnabled(!d.bekliyor);
    yeniKonusma->setVisible(!d.mesajlar.isEmpty());
    dusunuyor->setVisible(d.bekliyor);
    // No value hides the line; zero is a value and is shown.
    kalan->setVisible(d.kalan.has_value());
    if (d.kalan)
        kalan->setText((d.donem == "toplam" ? "Kalan soru hakkı: " : "Bu ay kalan soru hakkı: ") +
                       QString::number(*d.kalan));

    // gosterilen is the number of messages that have bubbles. An equal count means that something
    // else in the state changed, and the bubbles stay as they are.
    if (d.mesajlar.size() == gosterilen)
        return;
    if (d.mesajlar.size() < gosterilen || gosterilen <= 0) { // begins anew, or takes the greeting's place
        // takeAt gives up the item but leaves its widget alive, so both are freed. The widget goes
        // by deleteLater, since it may hold the suggestion button whose click is still being
        // handled.
        while (QLayoutItem *oge = liste->takeAt(0)) {
            oge->widget()->deleteLater();
            delete oge;
        }
        gosterilen = 0;
    }
    // Only the messages not yet drawn are added: with 3 drawn and 5 in the state, the last two.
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
    for (const QString &oneri :
         {"Bugünün özeti", "Satış faturası nasıl keserim?", "Bu ay ne kadar satış yaptım?",
          "Stoğu biten ürünler hangileri?", "En çok borçlu müşterilerim", "Kasa ve bankada ne kadar param var?"}) {
        auto *d = new AracDugmesi(oneri);
        // A suggestion is sent word for word, by the same path as a typed question.
        connect(d, &QAbstractButton::clicked, this, [this, oneri] { (void)gonder(oneri); });
        oneriler->ekle(d);
    }
    auto *w = new QWidget;
    w->setLayout(sutun({
        (new Yazi(
             "Merhaba! Programla ilgili sorularınızı yanıtlar, istediğiniz ekranı açar, kendi verilerinizden bilgi "
             "verir ve fatura taslağı hazırlarım.",
             yaziTipi(13.5)))
            ->sarili(),
        bosluk(6),
        satir({hizali(new VIkon("atac", R::ikincil, 18), Qt::AlignTop), bosluk(8),
               esnek((new Yazi("ile alış faturası fotoğrafı ya da PDF yüklerseniz taslağa çeviririm.", yaziTipi(13.5)))
                         ->sarili())}),
        bosluk(14),
        oneriler,
        bosluk(14),
        (new Yazi("Asistan kayıt yapmaz ve silmez; işlemleri sizin yerinize ilgili ekranı açarak gösterir.",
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
        // Only answers are read as markdown. The user's own text goes in as plain text, so an
        // asterisk in it stays an asterisk.
        if (!kullanici)
            return miniMarkdown(belge, m.metin, m.hata ? R::hata : R::metin);
        QTextCharFormat bicim;
        bicim.setFont(yaziTipi(13.5));
        bicim.setForeground(Qt::white);
        QTextCursor(&belge).insertText(m.metin, bicim);
    });
    auto *govde = sutun({metin});
    for (const QJsonObject &e : m.eylemler) {
        const QString ad = alanMetni(e, "ad");
        AracDugmesi *d;
        if (e["tur"] == "ekran_ac")
            d = new AracDugmesi(ad, "disari");
        else if (e["tur"] == "taslak")
            d = new AracDugmesi("Taslağı tekrar aç: " + ad, "duzenle");
        else
            d = new AracDugmesi("Destek talebi aç", "telefon", DugmeTuru::birincil);
        // The action is copied into the handler, because the message is only a reference here and
        // the button outlives this call.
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
    // The widest text is 337, and with 12 and 11 at the sides it makes 360, just what enCokBalon
    // allows.
    w->setLayout(pay(govde, 12, 9, 11, 10));
    w->setMaximumWidth(enCokBalon);
    return w;
}

void AsistanPaneli::sonaKaydir()
{
    QTimer::singleShot(0, this, [this] { // once the new message has its place
        QScrollBar *cubuk = kaydirma->verticalScrollBar();
        // With no start value set, the animation begins wherever the bar stands, and it deletes
        // itself when it ends.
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
    auto *ekle = new IkonDugmesi("atac", "Fatura / fiş fotoğrafı ya da PDF yükle → alış faturası taslağı", 36, 18);
    auto *yolla = new IkonDugmesi("e_donusum", "Gönder", 36, 18, R::marka);
    istekDugmeleri = {yeniKonusma, ekle, yolla};
    girdi = new QPlainTextEdit;
    girdi->setFont(yaziTipi(13.5));
    girdi->setPlaceholderText("Sorunuzu yazın…");
    girdi->setAccessibleName("Soru");
    girdi->setTabChangesFocus(true);
    girdi->setFrameShape(QFrame::NoFrame);
    // The box paints the frame for the input inside it, thicker and in the brand colour while the
    // input has the keyboard. eventFilter asks for the repaint.
    auto *kutu = new Cizim({}, [this](QPainter &p, const QRectF &r) {
        yuvarlak(p, r, 8, R::yuzey, girdi->hasFocus() ? R::marka : R::alanKenar, girdi->hasFocus() ? 2 : 1);
    });
    kutu->setLayout(pay(satir({esnek(girdi)}), 8, 4, 4, 4));
    girdi->setVerticalScrollBarPolicy(Qt::ScrollBarAsNeeded);
    girdi->installEventFilter(this);
    girdiBoyu();
    // On the desktop, setFocus on the panel lands in the input. On the phone the panel keeps the
    // keyboard itself until the input is tapped.
    if (!mobil)
        setFocusProxy(girdi);

    connect(girdi, &QPlainTextEdit::textChanged, this, [this] {
        // Of 2500 pasted characters the first 2000 stay. Setting the text fires textChanged again,
        // but by then it fits, so this goes no deeper. The cursor is moved because setPlainText
        // leaves it at the start.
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
    // The document of a QPlainTextEdit gives its height in lines and not in pixels, so it can be
    // clamped directly. With a line spacing of 18, two lines make 46 pixels; ten lines stop at 82
    // and scroll.
    const int satirlar = std::clamp(int(girdi->document()->size().height()), 1, 4);
    girdi->setFixedHeight(satirlar * girdi->fontMetrics().lineSpacing() + 10);
}

bool AsistanPaneli::eventFilter(QObject *, QEvent *e)
{
    // The frame belongs to the box around the input, which doesn't hear of the input's focus by
    // itself.
    if (e->type() == QEvent::FocusIn || e->type() == QEvent::FocusOut)
        girdi->parentWidget()->update();
    if (e->type() != QEvent::KeyPress)
        return false;
    const auto *tus = static_cast<QKeyEvent *>(e);
    // Shift with Enter goes on to the input as a line break.
    const bool yolla =
        (tus->key() == Qt::Key_Return || tus->key() == Qt::Key_Enter) && tus->modifiers() != Qt::ShiftModifier;
    if (yolla)
        (void)gonder(girdi->toPlainText());
    // True swallows the key, so Enter leaves no line break even when gonder turns the text down.
    return yolla;
}

void AsistanPaneli::keyPressEvent(QKeyEvent *e) // what lies below closes with the next
{
    // An accepted key goes no further; the others are passed on to the parent widgets.
    e->setAccepted(e->key() == Qt::Key_Escape || e->key() == Qt::Key_Back);
    if (e->isAccepted())
        asistan.ac(false);
}

// Takes the text by value, because a coroutine can still be running when the caller's string is
// gone.
Gorev<> AsistanPaneli::gonder(QString metin)
{
    metin = metin.trimmed();
    // Checked here as well as on the buttons, since Enter and the suggestions don't pass through
    // those. A refused text stays in the input.
    if (metin.isEmpty() || asistan.deger().bekliyor)
        co_return;
    girdi->clear();
    girdi->setFocus(); // the button that was pressed is at rest until the answer comes
    std::optional<QJsonObject> ekran;
    // The question carries the name and route of the active tab, on the desktop only. Both are
    // copied before the wait, so the reference to the tab isn't needed after it.
    if (!mobil) {
        const Sekme &sekme = sekmeSaglayici(kap).deger().aktifSekme();
        ekran = QJsonObject{{"ad", sekme.ad}, {"rota", sekme.rota}};
    }
    const auto yanit = co_await asistan.sor(metin, ekran);
    if (!yanit || !odakta())
        co_return;
    // Runs at most one action, the first that opens a screen. Support requests are never started
    // from here and wait for their button.
    const auto eylem = std::find_if(yanit->eylemler.begin(), yanit->eylemler.end(), ekranAcar);
    if (eylem != yanit->eylemler.end())
        eylemCalistir(*eylem);
}

// ---------------------------------------------------------------- what an answer offers
// An answer opens its screen by itself only for someone who still talks here. To others its buttons offer it.
bool AsistanPaneli::odakta() const { return isAncestorOf(window()->focusWidget()); }

void AsistanPaneli::eylemCalistir(const QJsonObject &eylem)
{
    QString rota = alanMetni(eylem, "rota");
    if (eylem["tur"] == "taslak") {
        // The draft's data goes into the draft store and the route carries just its key: "/fatura"
        // gets "?taslak=" and the key, while a route that already has a question mark gets
        // "&taslak=".
        const QString anahtar = asistanTaslakSaglayici(kap).koy(eylem["veri"].toObject());
        rota += (rota.contains(u'?') ? "&taslak=" : "?taslak=") + anahtar;
    }
    if (mobil)
        asistan.ac(false); // the page would open below the panel
    rotaAc(kabuk, rota, alanMetni(eylem, "ad"));
    // Opening a page can move the keyboard, so the input takes it back for the next question,
    // unless a layer lies over the shell and needs it.
    if (!mobil && !Katman::acikMi(kabuk))
        girdi->setFocus();
}

Gorev<> AsistanPaneli::belgeSec()
{
    const QString yol = co_await dosyaSec(
        this, {.baslik = "Fatura ya da fiş seçin", .suzgec = "Fotoğraf ya da PDF (*.jpg *.jpeg *.png *.webp *.pdf)"});
    // Empty when no file was chosen.
    if (yol.isEmpty())
        co_return;
    QFile dosya(yol);
    if (!dosya.open(QFile::ReadOnly))
        co_return bildir(this, "Dosya okunamadı: " + dosya.errorString(), RozetTuru::hata);
    // Looked at before readAll, so a file that is too big isn't loaded into memory. Exactly 10 MB
    // still passes.
    if (dosya.size() > enBuyukDosya)
        co_return bildir(this, "Dosya 10 MB'ı geçemez.", RozetTuru::uyari);
    // odakta is asked once the answer is in, so the keyboard has to be back in the panel after the
    // file dialog; otherwise the draft would not open by itself.
    girdi->setFocus();
    const auto yanit = co_await asistan.belgeGonder(dosya.readAll(), QFileInfo(yol).fileName());
    if (!yanit || !odakta())
        co_return;
    // Only the first draft is opened, since an uploaded document is meant to become one; other
    // actions are left to their buttons.
    for (const QJsonObject &e : yanit->eylemler)
        if (e["tur"] == "taslak")
            co_return eylemCalistir(e);
}

Gorev<> AsistanPaneli::destek(QJsonObject oneri)
{
    const QString konu = alanMetni(oneri, "konu");
    const QString mesaj = alanMetni(oneri, "mesaj");
    // The user sees subject and message before anything is sent, and declining ends it here.
    if (!co_await onayIste(this, "Destek talebi aç", "Gönder",
                           "Konu: " + konu + "\n\n" + mesaj + "\n\nBu talep destek ekibine gönderilsin mi?"))
        co_return;
    const QJsonObject istek{{"konu", konu}, {"mesaj", mesaj + "\n\n(Zelmora Asistan konuşmasından açıldı)"}};
    // The request is passed as a function with its own copy of the data, so it starts only when
    // yaz calls it.
    co_await yaz(
        this, [this, istek] { return destekTalebi(apiSaglayici(kap).post("destek", istek)); },
        "Destek talebiniz açıldı. Yanıtı Ayarlar › Destek ekranından takip edebilirsiniz.");
}
