// The navigation rail of the desktop shell: the menu that the server has sent. One group is open at a time; until the
// user chooses, it is the one of the screen that is shown.
#pragma once

#include "cekirdek/oturum/oturum_bilgisi.h"
#include "kabuk_parcalari.h"
#include "ortak/bilesenler/kabuk_turu.h"

template <class T> class Deger;

class SolMenu : public QWidget {
public:
    explicit SolMenu(Kap &kap);
    void pencereDegisti(); // a narrow window folds it, as long as the user has not chosen

protected:
    void resizeEvent(QResizeEvent *) override;

private:
    struct Grup {
        QString ad;
        QString ikon;
        QColor renk;
        QList<MenuOgesi> ogeler;
        BoyaliDugme *dugme = nullptr;
        QWidget *panel = nullptr; // its entries, null when there is one alone
        QVariantAnimation ok;     // turns its arrow, in degrees
    };

    void kur(const QList<MenuGrubu> &menu);
    void yenile();
    void secilineKaydir();
    BoyaliDugme *grupDugmesi(Grup &g);
    BoyaliDugme *ogeDugmesi(const MenuOgesi &o, bool son);
    void grupCiz(QPainter &p, const QRectF &r, const Grup &g, bool uzerinde) const;
    void ogeCiz(QPainter &p, const QRectF &r, const MenuOgesi &o, bool son, bool uzerinde) const;
    void daraltCiz(QPainter &p, const QRectF &r, bool uzerinde) const;
    void grubaBasildi(const Grup &g);
    void yandaAc(const Grup &g); // its entries in a menu beside the folded rail
    bool acikMi(const Grup &g) const;
    int rozet(const QString &rota) const { return rozetler.value(rota); }

    Kap &kap;
    std::vector<std::unique_ptr<Grup>> gruplar;
    QList<MenuGrubu> menu;
    QMap<QString, int> rozetler;
    QString rota;                    // of the active tab
    std::optional<QString> acikGrup; // the user's choice, empty for none
    bool dar = false;
    QWidget *govde;
    Kaydirma *kaydirma;
    QBoxLayout *const liste;
    BoyaliDugme *daralt;
    QVariantAnimation genislik;
};

// Whether the rail is folded; until the user chooses, the width of the window decides.
Deger<std::optional<bool>> &menuDaraltSaglayici(Kap &kap);

// Counts beside the entries, by route. The modules that have something to count put them here.
Deger<QMap<QString, int>> &menuRozetleriSaglayici(Kap &kap);
