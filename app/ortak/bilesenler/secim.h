// Drop-down lists over typed values, the search box, and the filters of a list screen.
#pragma once
#include "cekirdek/veritabani/satir.h"
#include "temel.h"

template <class T> using Secenekler = QList<std::pair<T, QString>>; // value and label, in the order of display

// Stands first where the user can choose nothing.
inline const std::pair<QString, QString> secimsiz{"", "—"};

// Names that are their own labels. One that is stored stays on offer when the list lacks it.
Secenekler<QString> adSecenekleri(const QStringList &adlar, const QString &secili = {});

// Labels by record id. A repeated id keeps its first place and takes the last label.
Secenekler<QString> secenekHaritasi(const Satirlar &satirlar, const std::function<QString(const Satir &)> &etiket);

class SecimTemeli : public QComboBox {
    Q_OBJECT
public:
    SecimTemeli();

signals:
    void degisti(); // by the user

protected:
    void wheelEvent(QWheelEvent *e) override { e->ignore(); } // the page scrolls, the value stays
};

template <class T> class SecimKutusu : public SecimTemeli {
public:
    explicit SecimKutusu(const Secenekler<T> &secenekler, const T &deger = {}) : istenen(deger)
    {
        setSecenekler(secenekler);
        connect(this, &QComboBox::activated, this, [this](int i) {
            if (istenen == degerler[i])
                return;
            istenen = degerler[i];
            emit degisti();
        });
    }

    T deger() const { return istenen; }
    bool secili() const { return currentIndex() >= 0; }
    void setDeger(const T &deger)
    {
        istenen = deger;
        setCurrentIndex(int(degerler.indexOf(deger)));
    }
    void setSecenekler(const Secenekler<T> &secenekler)
    {
        clear();
        degerler.clear();
        for (const auto &[deger, etiket] : secenekler) {
            degerler << deger;
            addItem(etiket);
        }
        setDeger(istenen);
    }

private:
    QList<T> degerler;
    T istenen; // also while the list does not hold it
};

// Filter above a list.
template <class T = QString> class FiltreSecimi : public SecimKutusu<T> {
public:
    FiltreSecimi(const Secenekler<T> &secenekler, int genislik, const T &deger = {}) : SecimKutusu<T>(secenekler, deger)
    {
        this->setFixedSize(genislik, 34);
    }

    // A choice that is not on offer any more falls back to the first one, which filters nothing.
    void setSecenekler(const Secenekler<T> &secenekler)
    {
        SecimKutusu<T>::setSecenekler(secenekler);
        if (this->secili() || secenekler.isEmpty())
            return;
        this->setDeger(secenekler.first().first);
        emit this->degisti();
    }
};

// Filter that is either on or off.
class FiltreDugmesi : public Dugme {
public:
    explicit FiltreDugmesi(const QString &etiket);
    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent *) override;
};

// Its textChanged comes with every letter.
class AramaKutusu : public QLineEdit {
    Q_OBJECT
public:
    AramaKutusu(const QString &ipucu, int genislik = 0); // 0: as wide as there is room
    // The arrow keys move the list's selection while someone types, and what is typed on the list is searched for.
    void listeVer(QWidget *yeniListe);

protected:
    bool eventFilter(QObject *, QEvent *e) override;
    void paintEvent(QPaintEvent *e) override;
    void keyPressEvent(QKeyEvent *e) override;

private:
    QPointer<QWidget> liste;
};
