// Buttons, and the choice of one among a few that stand side by side.
#pragma once
#include "temel.h"

enum class DugmeTuru {
    cerceveli,
    birincil, // what most people came for
    olumlu,
    tehlikeli, // red letters: leads to something that cannot be undone
    yikici,    // red: does it
};

// Push button with icon, label and key cap. The cap only names the key, and only where there is a keyboard; the screen
// binds it with KisayolKapsami.
class AracDugmesi : public QPushButton {
    Q_OBJECT
public:
    explicit AracDugmesi(const QString &etiket, const QString &ikon = {}, DugmeTuru tur = DugmeTuru::cerceveli,
                         const QString &kisayol = {});
    void setText(const QString &etiket); // plain text: "&" is a letter like any other
    void turVer(DugmeTuru yeni);
    void setMesgul(bool m);              // shows that it is at work, and takes no click
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    void keyPressEvent(QKeyEvent *e) override;
    void paintEvent(QPaintEvent *) override;

private:
    struct Renkler {
        QColor dolgu;
        QColor kenar;
        QColor yazi;
    };
    bool dolu() const { return tur != DugmeTuru::cerceveli && tur != DugmeTuru::tehlikeli; }
    bool kisayolGorunur() const;
    QColor anaRenk() const;
    Renkler renkler() const;

    const QString ikon;
    const QString kisayol;
    DugmeTuru tur;
    bool mesgul = false;
    QPointer<QWidget> odagiAlan; // while it is at work
};

// Icon-only button.
class IkonDugmesi : public Dugme {
public:
    IkonDugmesi(const QString &ikon, const QString &ipucu, int boy, int ikonBoyu, const QColor &renk = R::ikincil,
                const QColor &uzeri = R::saydam(R::metin, .07));

protected:
    void paintEvent(QPaintEvent *) override;

private:
    const QString ikon;
    const int ikonBoyu;
    const QColor renk;
    const QColor uzeri;
};

// One of a few choices, all in view. The arrow keys move it.
class DilimliSecim : public QWidget {
    Q_OBJECT
public:
    DilimliSecim(const QStringList &dilimler, int secili = 0);
    int secilen() const { return secili; }
    void sec(int dilim);
    QSize sizeHint() const override { return boyu(24); }
    QSize minimumSizeHint() const override { return boyu(10); }

signals:
    void degisti(int secilen); // by the user

protected:
    void paintEvent(QPaintEvent *) override;
    void mousePressEvent(QMouseEvent *e) override;
    void keyPressEvent(QKeyEvent *e) override;

private:
    QSize boyu(int bosluk) const; // with so much room around each text
    QList<double> kenarlar() const;
    void kullaniciSecti(int dilim);

    const QStringList dilimler;
    int secili;
};
