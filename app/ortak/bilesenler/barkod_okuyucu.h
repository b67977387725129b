// Tells a barcode scanner from somebody who types. A scanner is a keyboard too: without this its code ends up in
// whatever has the cursor, and its Enter presses whatever button stands there.
//
//     connect(new BarkodOkuyucu(this), &BarkodOkuyucu::okundu, this, &SayimFormu::okut);
//
// What is pressed within `yer` waits for a moment. Letters and digits that follow each other faster than fingers can,
// up to an Enter, are a code, and nobody else gets to see them. All else goes on to where it was typed.
#pragma once
#include <QKeyEvent>
#include <QTimer>

#include <memory>
#include <vector>

class QWidget;

class BarkodOkuyucu : public QObject {
    Q_OBJECT
public:
    explicit BarkodOkuyucu(QWidget *yer);

    // ms from key to key on average: two fingers may do that once, but not to the end of a code. A scanner may pause
    // for a moment where the machine is busy.
    static constexpr int enCokAra = 50;
    static constexpr int enCokDurak = 150;
    static constexpr int enAzKarakter = 4;

    void birak(); // what waits was typed: it goes on to whatever has the cursor now

signals:
    void okundu(const QString &kod);

protected:
    bool eventFilter(QObject *o, QEvent *e) override;

private:
    bool icinde(const QObject *o) const;
    bool basildi(const QKeyEvent &tus); // true: it waits, or was the end of a code
    void beklet(const QKeyEvent &tus);
    int durak() const; // so long the next key of a code may take

    const QObject *const yer;
    QTimer bekleme;
    std::vector<std::unique_ptr<QEvent>> bekleyenler;
    QString kod; // what they would be
    qint64 ilkTus = 0;
    qint64 sonTus = 0;
    bool birakiyor = false;
};
