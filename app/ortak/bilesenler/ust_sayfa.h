// A page over the whole shell, such as the bill of a table. What is below keeps its place, neither polls nor takes
// keys, and comes back with its focus. Dialogs of the page lie over it.
//
//     co_await ustSayfaAc(this, new AdisyonEkrani({kap, kabuk, rota}, masa)); // until it has been closed
#pragma once

#include "kabuk_turu.h"
#include "katman.h"

class UstSayfa : public KatmanYeri {
public:
    UstSayfa(const QWidget *kimden, Ekran *sayfa);
    void kapat();

    static UstSayfa *iceren(const QWidget *w); // null outside of such pages
    static bool kaydedilmemisVar(const QWidget *pencere);

    QFuture<void> kapanis() const { return soz.future(); }

protected:
    void keyPressEvent(QKeyEvent *e) override { e->accept(); } // nothing reaches the shell

private:
    Ekran *const sayfa;
    const QPointer<QWidget> oncekiOdak;
    QWidgetList altta; // what it has hidden
    QPromise<void> soz;
};

QFuture<void> ustSayfaAc(const QWidget *kimden, Ekran *sayfa);
void ustSayfaKapat(const QWidget *sayfadan); // without asking
