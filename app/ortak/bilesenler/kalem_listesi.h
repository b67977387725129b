// The lines that a user fills in within a form: counted goods, the goods of a transfer, variants. However many there
// are, only those near the view exist as widgets, so what someone enters goes straight into the data of the owner:
//
//     auto *kalemler = new KalemListesi({.satirBoyu = 52, .bosMetni = "Henüz kalem yok."}, [this](int i) {
//         auto *miktar = new TutarKutusu("Miktar", {.deger = satirlar[i].miktar, .ondalik = 3});
//         connect(miktar, &QLineEdit::textEdited, this,
//                 [=, this] { satirlar[i].miktar = miktar->deger().value_or(0); });
//         return satir({esnek(new Yazi(satirlar[i].ad, yaziTipi(13), R::metin, true)), miktar}, 12);
//     });
//     kalemler->satirSayisiVer(satirlar.size());
//
// Tab and Shift+Tab go from field to field and from line to line; Enter, Down and Up go to the same field of the next
// line. Behind the last one Enter leaves the fields, so that one scan too many changes nothing. What Tab shall pass by
// gets Qt::NoFocus. The list takes what room the form leaves, so such a form asks for a height of its own
// (FormBicimi::boy).
#pragma once
#include "temel.h"

struct KalemBicimi {
    int satirBoyu = 52;
    QString bosMetni = {};                   // stands there while there are no lines
    int gorunen = 4;                         // lines that are in view at least
    std::function<bool(int i)> gecilir = {}; // lines that Enter, Down and Up leave out, since they lack the fields
    std::function<void(int i)> kaldir = {};  // takes a line away, on Ctrl+Delete
};

class KalemListesi : public QAbstractScrollArea {
public:
    using Yap = std::function<QLayout *(int i)>; // builds line i
    struct Yer {
        int satir = -1; // none
        int alan = 0;   // among those that can be filled in
    };
    KalemListesi(const KalemBicimi &bicim, Yap yap);

    // Lines from `ilkDegisen` on are built anew: the one that was removed, or the first that was added.
    void satirSayisiVer(int yeni, int ilkDegisen = 0);
    void yenile(int i);  // the owner has changed its data
    void goster(int i);  // brings it into view, and marks it until another has the cursor
    void odaklan(int i); // brings it into view and puts the cursor into its first field
    Yer odak() const;    // where the cursor stands
    bool odakla(Yer yer); // false when there is no such line, or nothing in it can be filled in

    QSize minimumSizeHint() const override { return {100, bicim.gorunen * bicim.satirBoyu}; }
    QSize sizeHint() const override { return minimumSizeHint(); }

protected:
    bool focusNextPrevChild(bool ileri) override;
    void focusInEvent(QFocusEvent *e) override;
    void keyPressEvent(QKeyEvent *e) override;
    bool eventFilter(QObject *o, QEvent *e) override;
    void resizeEvent(QResizeEvent *) override;
    void scrollContentsBy(int, int) override { yerlestir(); }
    void paintEvent(QPaintEvent *) override;

private:
    struct Kalem {
        QWidget *satir;
        QWidgetList alanlar; // that the keyboard reaches, in reading order
    };
    static constexpr int sonAlan = std::numeric_limits<int>::max();

    Kalem kur(int i);
    static void kaldir(const Kalem &kalem);
    void okunmayaniTasi(const Kalem &eski, int i); // texts that are no amounts, to the line's new place
    static QWidgetList alanlar(const Kalem &kalem); // that can be filled in now
    void kaydir(int i);
    void sayfadaGoster(int i);
    void boyutla();
    void yerlestir();

    const KalemBicimi bicim;
    const Yap yap;
    int sayi = 0;
    int gosterilen = -1;
    QMap<int, Kalem> kurulanlar; // near the view, and the one that has the cursor
};
