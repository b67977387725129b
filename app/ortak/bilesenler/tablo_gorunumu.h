// What the data table looks like and how it is used: a painted grid on the desktop, a list of cards on the phone. What
// it shows comes from VeriTablosu, or from UzunTablo where the rows are too many for the memory.
#pragma once
#include "cekirdek/gorev.h"
#include "dugme.h"
#include "hucre.h"
#include "kabuk_turu.h"
#include "ortak/disa_aktar/rapor_verisi.h"

class TabloGorunumu : public QWidget {
    Q_OBJECT
public:
    TabloGorunumu(KabukTuru kabuk, int enAzGenislik);

    void birimVer(const QString &ad);       // of the rows, for the count below them: "cari" gives "28 cari"
    void altBilgiVer(const QString &metin); // in the place of that count, where it says more
    void aktarimVer(Kap &kap, const QString &baslik, const QString &altBaslik = {}); // buttons for Excel and PDF
    void bosVer(QWidget *yeni);                     // stands in the place of the rows when there are none
    void kartKenariVer(int px) { kartKenari = px; } // beside the cards, where the page brings its own
    void sutunGoster(int sutun, bool gorunur);      // a column that only makes sense at times
    void satirSec(int satir);

    // For a list that is filled in row after row, in the column whose cells say `girdi`: the box stands in the selected
    // row, and there always is one. Enter and the arrow keys go on to other rows. What it holds is its owner's business:
    // another `secimDegisti`, another figure.
    void girdiVer(QLineEdit *kutu);

    // Waits for a form that gives the id of the record that it has saved. This is then selected and in view as soon as
    // the list holds it; where the filter or the search hides it, a notice says so.
    //
    //     (void)tablo->kaydedileniSec(cariFormuAc(this, kap));
    Gorev<> kaydedileniSec(Gorev<std::optional<QString>> form);

    void seciliyiGoster(); // brings the selected row into view
    void kaydir(int px);
    virtual int satirSayisi() const = 0;                      // of those shown
    virtual Gorev<RaporVerisi> aktarimVerisi(bool excel) = 0; // without titles

signals:
    void secimDegisti(); // another row, another state of the same row, or none: a filter can take it away
    void acildi();       // the selected row, by double click or Enter
    void isaretDegisti();
    void listelendi(); // after other rows, another order, filter or search

protected:
    struct Bicim {
        QString baslik;
        int genislik;
        int esneklik;
        bool saga;
        bool sayisal;
        bool gizlenebilir;
        bool toplamli;
        bool siralanir = true;
        bool yok = false; // see sutunGoster
    };
    virtual void kaydedildi(const QString &id) = 0; // see kaydedileniSec
    void gizlendiginiBildir();
    virtual QString metin(int satir, int sutun) const = 0;
    virtual std::optional<Hucre> hucre(int satir, int sutun) const = 0;
    virtual QString toplam(int sutun) const = 0;
    virtual QString sayiMetni() const { return QString::number(satirSayisi()); } // for the count below the rows
    virtual bool bilinir() const { return true; } // while it is not, nothing is said about a list without rows
    virtual bool isaretli(int /*satir*/) const { return false; } // these four with `isaretSutunu`
    virtual int isaretliSayisi() const { return 0; }
    virtual void isaretle(int /*satir*/) {}
    virtual void hepsiniIsaretle() {}
    virtual void siralaYeniden() = 0;                              // the user chose another order
    void yenile(int yeniSecili, bool baskaSoru = false);           // after other rows, or another search or filter
    int ilkSatir() const { return dikey->value() / satirAdimi(); } // in view
    void ilkSatirVer(int satir);                                   // as much of it stays hidden as before
    QList<int> gorunenSutunlar() const;

    QList<Bicim> sutunlar;
    bool isaretSutunu = false;
    int seciliSatir = -1;
    int siraSutunu = -1; // -1: the order in which the rows were given
    bool artan = true;

    bool event(QEvent *e) override;
    bool eventFilter(QObject *o, QEvent *e) override;
    void focusInEvent(QFocusEvent *e) override;
    void paintEvent(QPaintEvent *e) override;
    void resizeEvent(QResizeEvent *) override { yerlestir(); }
    void wheelEvent(QWheelEvent *e) override;
    void mousePressEvent(QMouseEvent *e) override;
    void mouseReleaseEvent(QMouseEvent *e) override;
    void mouseDoubleClickEvent(QMouseEvent *e) override;
    void mouseMoveEvent(QMouseEvent *e) override;
    void leaveEvent(QEvent *e) override;
    void keyPressEvent(QKeyEvent *e) override;

private:
    friend class TabloErisimi; // what screen readers see, in tablo_erisimi.cpp

    struct SutunYeri {
        int sutun;
        double x;
        double genislik;
    };
    static constexpr int baslikBoyu = 36;
    static constexpr int satirBoyu = 38;
    static constexpr int toplamBoyu = 38;
    static constexpr int altlikBoyu = 30;
    static constexpr int isaretGenisligi = 36;
    static constexpr int kartAdimi = 1024; // finer than pixels, so that none gets lost on the way
    // The last column holds the button that shows and hides columns. Below it stays free: there the assistant's round
    // button floats over the window's corner.
    static constexpr int sonGenislik = 60;
    static constexpr int serbestKose = 64; // height that it takes, from the lower edge
    static constexpr int enDarPay = 40;    // of a column that takes what the others leave

    bool kartli() const { return kabuk == KabukTuru::Mobil; }
    int satirAdimi() const { return kartli() ? kartAdimi : satirBoyu; }  // of the scroll bar
    int kartBasi() const { return isaretSutunu ? 38 : 0; }               // line that selects all cards
    QMargins kartPayi() const { return {kartKenari, 4, kartKenari, 4}; } // around a card's outline
    int kartAlani() const { return height() - kartBasi(); }
    int icerikGenisligi() const { return std::max({width(), enAzGenislik, gerekenGenislik}); }
    int altBosluk() const { return (toplamVar ? toplamBoyu : 0) + (altlik ? altlikBoyu : 0); }
    int yatayCubukBoyu() const { return icerikGenisligi() > width() ? 13 : 0; }
    int govdeBoyu() const { return height() - baslikBoyu - altBosluk() - yatayCubukBoyu(); }

    void yerlestir();
    void sutunlariYerlestir();
    void izgarayiYerlestir();
    int satirBul(QPointF yer) const;
    int sutunBul(double x) const; // index into `yerler`
    QRectF satirKutusu(int satir) const;
    QRectF isaretKutusu(int satir) const; // where a click checks the row, in the coordinates of the scrolled grid
    static QRectF onayYeri(double y) { return {10.5, y, 18, 18}; }
    Qt::CheckState hepsininDurumu() const;
    QRectF hucreKutusu(int satir, const SutunYeri &s) const;
    void satiriGoster(int satir);
    QRectF girdiYeri() const; // in the selected row; empty where none is in view
    void girdiyiYerlestir();
    void basligaTikla(double x);
    static QRectF hucreIci(QRectF kutu, const Hucre &h, bool saga); // buttons end where the column's figures do
    std::optional<std::pair<Hucre, QRectF>> izgaraHucresi(int satir, QPointF yer) const;
    bool hucreDugmesineBas(int satir, QPointF yer);
    void sutunMenusu();
    void altligiKur();
    Gorev<> aktar(bool excel);
    Gorev<> aktarimYap(bool excel);
    QString hucreIpucu(QPointF yer) const;
    static void erisimiKur();
    void icerikDegisti();
    void secimiDuyur();

    // The grid, in izgara_cizimi.cpp.
    void izgaraCiz(QPainter &p, const QRect &alan);
    void satirlariCiz(QPainter &p, const QRect &alan);
    void satirCiz(QPainter &p, int satir);
    void baslikCiz(QPainter &p);
    void siraOkuCiz(QPainter &p, const QRectF &baslik, const Bicim &b);
    void altCiz(QPainter &p);
    void cerceveCiz(QPainter &p);

    // Card list, in kart_listesi.cpp.
    struct KartKonumu {
        int satir = 0;
        int kayma = 0; // pixels of this card that lie above the view
    };
    struct KartYeri {
        int satir;
        int ust;
        int boy;
    };
    struct KartParcasi {
        QString etiket;
        Hucre deger;
        bool sayisal;
        QPointF yer; // inside the card
        double etiketGenisligi;
        double degerGenisligi;
    };
    QList<KartParcasi> kartParcalari(int satir) const;
    static QRectF kartDegeri(const QRectF &kart, const KartParcasi &parca);
    std::optional<std::pair<Hucre, QRectF>> kartHucresi(int satir, QPointF yer) const;
    int kartBoyu(int satir) const;
    KartKonumu ilkKart() const;
    KartKonumu kaydirilmis(KartKonumu k, int px) const;
    int cubukDegeri(KartKonumu k) const;
    QList<KartYeri> gorunenKartlar() const;
    void kartlariYerlestir();
    void kartlariCiz(QPainter &p);

    const KabukTuru kabuk;
    const int enAzGenislik;
    int gerekenGenislik = 0; // by the columns in view
    int kartKenari = 14;
    int uzerindekiSatir = -1;
    int bosalanYer = 0; // where the selected row was deleted: the arrow keys go on from there
    bool toplamVar = false;
    QSet<int> gizliler;
    QList<SutunYeri> yerler; // visible columns from left to right
    QScrollBar *dikey;
    QScrollBar *yatay;
    QString birim;
    QString altBilgi;
    Kap *kap = nullptr; // once the rows can be exported
    bool aktariliyor = false;
    QString aktarimBasligi;
    QString aktarimAltBasligi;
    QWidget *altlik = nullptr;
    Yazi *sayac = nullptr;
    QPointer<QWidget> bosGorunum;
    QLineEdit *girdi = nullptr; // see girdiVer
    QTimer uzunBasma; // opens a card
    IkonDugmesi *sutunDugmesi;
};
