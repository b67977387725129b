/*
 * Shows a PIN pad over the screen and answers through a future: true once the waiter has signed
 * in, false when the pad is closed before that. The pad's keys and the keyboard meet in `rakam`,
 * `sil` and `gir`; the first two change the PIN through `pinVer`, the third sends it. `kapat`
 * gives the promise its result. Of the functions for other screens, `garsonGerekli` belongs before
 * an action and `garsonHatasiMi` after a failed one, and both turn to `pinSor` when a PIN is
 * needed.
 */
#include "garson_gir.h"

#include "cekirdek/api/api_istemci.h"
#include "kabuk/kabuk_parcalari.h"
#include "masa_karti.h"
#include "moduller/restoran/garson.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/katman.h"

#include <QPromise>

namespace {
// With an icon the name is only the accessible one. Without it the name is also the button's text,
// from which the pad reads the digit. A key without a valid `renk` is drawn plain, with a border.
class PinTusu : public Dugme {
public:
    PinTusu(const QString &ad, const QString &ikon = {}, const QColor &renk = {}) : ikon(ikon), renk(renk)
    {
        if (ikon.isEmpty())
            setText(ad);
        setAccessibleName(ad);
        setCursor(Qt::PointingHandCursor);
        setAttribute(Qt::WA_Hover);
        setFocusPolicy(Qt::NoFocus); // the digits of the keyboard go on working
        setFixedHeight(62);
        setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    }
    QSize sizeHint() const override { return {92, 62}; }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        const QColor dolgu = renk.isValid() ? renk : R::yuzey;
        // A factor of 100 leaves the colour as it is; higher ones darken it.
        yuvarlak(p, rect(), 10,
                 dolgu.darker(isDown()       ? 114
                              : underMouse() ? 104
                                             : 100),
                 renk.isValid() ? QColor() : R::dugmeKenar);
        if (!ikon.isEmpty())
            return simgeCiz(p, ikon, QRectF(rect()).center(), 26, renk.isValid() ? QColor(Qt::white) : R::etiket, 2.2);
        p.setFont(yaziTipi(24, QFont::DemiBold));
        p.setPen(R::metin);
        p.drawText(rect(), Qt::AlignCenter, text());
    }

private:
    const QString ikon;
    const QColor renk;
};

// Good for one question: the promise starts with the object and can be finished once, so each
// asking makes a new pad.
class PinPenceresi : public QWidget {
public:
    explicit PinPenceresi(Kap &kap);
    QFuture<bool> ac(QWidget *kimden);

protected:
    void keyPressEvent(QKeyEvent *e) override;
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        yuvarlak(p, rect(), yaricap, R::yuzey);
    }

private:
    void rakam(QChar r);
    void sil();
    void pinVer(const QString &yeni);
    Gorev<> gir();
    void mesgulYap(bool m);
    void kapat(bool girildi);

    static constexpr double yaricap = 14;
    static constexpr int enAz = 4;
    static constexpr int enCok = 6;

    Kap &kap;
    QString pin;
    bool mesgul = false;
    QPointer<Katman> katman; // null once the pad has closed
    QPromise<bool> soz;
    QWidget *noktalar;
    Yazi *hata;
    Halka *halka;
};
} // namespace

PinPenceresi::PinPenceresi(Kap &kap) : kap(kap)
{
    soz.start();
    setAccessibleName("Garson Girişi");
    auto *carpi = new IkonDugmesi("kapat", "Kapat (Esc)", parmak, 18);
    connect(carpi, &QAbstractButton::clicked, this, [this] { kapat(false); });
    auto *baslik = satir({new IkonKare("kimlik", restoranRengi, parmak, 21), bosluk(12),
                          esnek(sutun({new Yazi("Garson Girişi", yaziTipi(16, QFont::Bold)),
                                       new Yazi("PIN kodunuzu girin", yaziTipi(12.5), R::ikincil)},
                                      1)),
                          hizali(carpi, Qt::AlignTop)});

    noktalar = new Cizim({0, 18}, [this](QPainter &p, const QRectF &r) {
        // Shows at least four dots: two digits give two filled and two hollow ones, five digits
        // give five filled. Four dots have their centres at -45, -15, 15 and 45 from the middle.
        const int sayi = std::max(enAz, int(pin.size()));
        constexpr double adim = 30;
        for (int i = 0; i < sayi; ++i) {
            const QRectF nokta(r.center().x() - (sayi - 1) * adim / 2 + i * adim - 8, r.center().y() - 8, 16, 16);
            if (i < pin.size())
                yuvarlak(p, nokta, 8, restoranRengi);
            else
                yuvarlak(p, nokta, 8, {}, R::alanKenarUzeri, 1.5);
        }
    });
    hata = (new Yazi({}, yaziTipi(13, QFont::DemiBold), R::hata))->sarili();
    hata->setAlignment(Qt::AlignCenter);
    halka = new Halka(20, restoranRengi);
    halka->hide();
    auto *soylenen = new QWidget;
    soylenen->setLayout(sutun({esnek(hata), hizali(halka, Qt::AlignCenter)}));
    soylenen->setFixedHeight(40); // the keys never move

    auto *tuslar = pay(new QGridLayout, 0);
    tuslar->setSpacing(8);
    // The indexes 0 to 8 are the digits 1 to 9, then come delete, 0 and enter. Index 10, the 0,
    // lands in row 3, column 1, below the 8.
    for (int i = 0; i < 12; ++i) {
        PinTusu *tus = i == 9    ? new PinTusu("Son rakamı sil", "geri_al")
                       : i == 11 ? new PinTusu("Giriş yap", "ileri", restoranRengi)
                                 : new PinTusu(QString::number(i == 10 ? 0 : i + 1));
        connect(tus, &QAbstractButton::clicked, this, [this, i, tus] {
            // `gir` returns a task, which is cast to void because the branches of the conditional
            // must agree in type.
            i == 9 ? sil() : i == 11 ? void(gir()) : rakam(tus->text().front());
        });
        tuslar->addWidget(tus, i / 3, i % 3);
    }
    setLayout(pay(sutun({baslik, bosluk(20), noktalar, bosluk(6), soylenen, bosluk(8), tuslar}), 18, 16, 18, 18));
}

QFuture<bool> PinPenceresi::ac(QWidget *kimden)
{
    katman = new Katman(kimden, this, {.enCokGenislik = 340, .yaricap = yaricap, .kenar = 12});
    connect(katman, &Katman::escBasildi, this, [this] { kapat(false); });
    return soz.future();
}

// Can be called again when the pad has closed already, as when a sign-in ends after Esc. The null
// `katman` stops the second call, so the promise gets one result. The member is cleared before the
// layer closes, so whatever that sets off finds the pad closed.
void PinPenceresi::kapat(bool girildi)
{
    if (!katman)
        return;
    std::exchange(katman, nullptr)->kapat();
    soz.addResult(girildi);
    soz.finish();
}

void PinPenceresi::keyPressEvent(QKeyEvent *e)
{
    // The size is tested because contains() is also true of an empty text, which keys such as
    // Shift send. The list of digits lets in 0 to 9 only, where isDigit() would take those of
    // other scripts too.
    const bool rakamMi = harfYazar(e) && e->text().size() == 1 && QString("0123456789").contains(e->text());
    const bool gir = e->key() == Qt::Key_Return || e->key() == Qt::Key_Enter;
    // An ignored key event goes on to the parent widget.
    if (!rakamMi && !gir && e->key() != Qt::Key_Backspace)
        return e->ignore();
    if (e->isAutoRepeat()) // a held key counts once
        return;
    if (rakamMi)
        rakam(e->text().front());
    else if (gir)
        (void)this->gir();
    else
        sil();
}

// Changes of the PIN pass through here: none is made while a request runs, and each one clears the
// last error.
void PinPenceresi::pinVer(const QString &yeni)
{
    if (mesgul)
        return;
    pin = yeni;
    hata->setText({});
    noktalar->update();
}
// A seventh digit leaves the PIN as it is, but still clears the error.
void PinPenceresi::rakam(QChar r) { pinVer(pin.size() < enCok ? pin + r : pin); }
// chopped() must not be asked for more than there is, so an empty PIN gives up 0 characters.
void PinPenceresi::sil() { pinVer(pin.chopped(std::min<qsizetype>(1, pin.size()))); }

void PinPenceresi::mesgulYap(bool m)
{
    mesgul = m;
    hata->setVisible(!m);
    halka->setVisible(m);
}

Gorev<> PinPenceresi::gir()
{
    if (mesgul)
        co_return;
    if (pin.size() < enAz)
        co_return hata->setText(QString("PIN en az %1 haneli.").arg(enAz));
    mesgulYap(true);
    QString sorun;
    try {
        // Tells `giris` whether the pad has been closed or destroyed in the meantime; the QPointer
        // covers the second case.
        const auto vazgecildi = [pencere = QPointer(this)] { return !pencere || !pencere->katman; };
        co_await garsonSaglayici(kap).giris(pin, vazgecildi);
    } catch (const std::exception &) {
        sorun = hataMetni(std::current_exception());
    }
    mesgulYap(false);
    // `sorun` is still null when nothing was thrown.
    if (sorun.isNull())
        co_return kapat(true);
    // The order matters: `pinVer` does nothing while `mesgul` is set, and it wipes the error, so
    // it comes after mesgulYap(false) and before the message.
    pinVer({});
    hata->setText(sorun);
}

// ---------------------------------------------------------------- who asks
Gorev<bool> pinSor(QWidget *kimden, Kap &kap)
{
    QFuture<bool> girildi = (new PinPenceresi(kap))->ac(kimden);
    co_return co_await std::move(girildi);
}

// Without waiter mode the answer is true at once. With it, a session that is still valid is
// touched by `dokun`, and otherwise the PIN decides.
Gorev<bool> garsonGerekli(QWidget *kimden, Kap &kap, bool garsonModu)
{
    GarsonDurumu &garson = garsonSaglayici(kap);
    if (garsonModu && !garson.gecerli())
        co_return co_await pinSor(kimden, kap);
    if (garsonModu)
        garson.dokun();
    co_return true;
}

// Rethrows the failure to learn its type; whatever isn't an ApiHatasi with that code gives false.
// The finding is carried out in a flag because co_await isn't allowed inside a catch block.
Gorev<bool> garsonHatasiMi(QWidget *kimden, Kap &kap, std::exception_ptr hata)
{
    bool bitmis = false;
    try {
        std::rethrow_exception(hata);
    } catch (const ApiHatasi &h) {
        bitmis = h.kod == "GARSON_OTURUMU";
    } catch (...) {
    }
    if (!bitmis)
        co_return false;
    // The ended session is dropped before asking, so it isn't kept if the pad is closed without a
    // PIN.
    garsonSaglayici(kap).cikis();
    co_return co_await pinSor(kimden, kap);
}
