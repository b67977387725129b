// A list of records that are opened by a press, each as a row of more than one line. Only the rows in view have a
// widget, however many records there are. The list has the keyboard, not its rows: the arrow keys choose one, and Enter
// opens it.
//
//     liste = new GorunenSatirlar("Siparişler", [] { return new SiparisSatiri; });
//     connect(liste, &GorunenSatirlar::acildi, this, [this](const QJsonObject &siparis) { (void)ac(siparis); });
//     liste->ver(nesneler(yanit["siparisler"]));
#pragma once
#include "temel.h"

#include <QJsonObject>

class GorunenSatir : public QAbstractButton {
public:
    GorunenSatir();
    void ver(const QJsonObject &yeni, bool seciliMi);
    const QJsonObject &kayit() const { return gosterilen; }
    virtual int boy(int genislik) const = 0; // the same for all rows

protected:
    virtual QString okunan() const = 0; // what a screen reader says of it
    virtual void ciz(QPainter &p) const = 0;

private:
    void paintEvent(QPaintEvent *) override;

    QJsonObject gosterilen;
    bool secili = false;
};

class GorunenSatirlar : public QScrollArea {
    Q_OBJECT
public:
    GorunenSatirlar(const QString &ad, std::function<GorunenSatir *()> yap);
    void ver(const QList<QJsonObject> &yeni); // each has an id of its own, by which the chosen one is found again
    void basaDon();                           // after another question: to the first row, with none chosen
    void seciliyiAc();
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

signals:
    void acildi(const QJsonObject &kayit);

protected:
    void resizeEvent(QResizeEvent *e) override;
    void keyPressEvent(QKeyEvent *e) override;
    void focusInEvent(QFocusEvent *e) override;

private:
    GorunenSatir *yeniSatir();
    int satirBoyu() const { return olcu->boy(viewport()->width()); }
    void boyVer();
    void yerlestir();
    void sec(qsizetype sira);

    const std::function<GorunenSatir *()> yap;
    QWidget *const govde;
    QList<QJsonObject> kayitlar;
    QHash<QString, GorunenSatir *> gorunenler; // by the id of what they show
    QList<GorunenSatir *> bostakiler;
    GorunenSatir *const olcu; // one of them, which knows their height
    QString secilenId;
    qsizetype secilen = -1;
};
