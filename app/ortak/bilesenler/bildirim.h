// What the program tells and asks: notices at the foot of the window, and questions with yes or no.
#pragma once
#include "cekirdek/gorev.h"
#include "ortak/tema/cizim.h"

// The new notice replaces the one that is shown.
void bildir(const QWidget *baglam, const QString &mesaj, RozetTuru tur = RozetTuru::basari);

// A red notice with the failure's message.
void hataGoster(const QWidget *baglam, const std::exception_ptr &hata = std::current_exception());

// True only when the user pressed the button that is labelled `onayMetni`. Where that one speaks of giving up, the way
// back needs another label.
Gorev<bool> onayIste(QWidget *baglam, QString baslik, QString onayMetni, QString soru, bool tehlikeli = false,
                     QString geriMetni = "Vazgeç");

// What an operation gives: a value or nothing. Those without a value answer with yes or no.
template <class T> using Cevap = std::conditional_t<std::is_void_v<T>, bool, std::optional<T>>;

// A window that is closed while something is written from it goes when that has ended well. After a failure it stays,
// so that the user reads why.
class YazarkenAcik : public QObject {
public:
    explicit YazarkenAcik(QWidget *pencere);
    void bitti();

protected:
    bool eventFilter(QObject *o, QEvent *e) override;

private:
    const QPointer<QWidget> pencere;
    bool kapatildi = false;
};

// Every write of a screen runs through here: `is` starts it, its success or failure is told to the user, and the screen
// gets its result, or nothing when it failed. The notice comes up also when the screen has been closed meanwhile.
//
//     if (co_await yaz(this, [=] { return servis.sil(id); }, "Cari silindi."))
template <class Is>
auto yaz(QWidget *baglam, Is is, QString basari = {})
    -> Gorev<Cevap<decltype(std::declval<decltype(is())>().await_resume())>>
{
    using T = decltype(std::declval<decltype(is())>().await_resume());
    const QPointer<QWidget> pencere = baglam->window();
    YazarkenAcik acik(pencere);
    Cevap<T> sonuc{};
    try {
        if constexpr (std::is_void_v<T>) {
            co_await is();
            sonuc = true;
        } else {
            sonuc = co_await is();
        }
    } catch (const std::exception &) {
        if (pencere)
            hataGoster(pencere);
        co_return Cevap<T>{};
    }
    if (pencere && !basari.isEmpty())
        bildir(pencere, basari);
    acik.bitti();
    co_return sonuc;
}
