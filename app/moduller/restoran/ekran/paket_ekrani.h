// Delivery and take-away: every open order in the column of its state. Nothing of it is stored here.
#pragma once

#include "moduller/restoran/sunucu_saati.h"
#include "ortak/bilesenler/kabuk_turu.h"

#include <QSet>
#include <QTimer>

class AracDugmesi;
class BitenPaketler;
class PaketKarti;
class SunucuIcerigi;

class PaketEkrani : public Ekran {
public:
    explicit PaketEkrani(const EkranBaglami &baglam);
    ~PaketEkrani() override;
    bool kaydedilmemis() const override; // as the table map

    inline static std::chrono::milliseconds yoklamaArasi{5000};

protected:
    void showEvent(QShowEvent *) override;
    void keyPressEvent(QKeyEvent *e) override;
    void resizeEvent(QResizeEvent *) override { duzenle(); }

private:
    class Sutun;

    QWidget *baslik();
    QWidget *govde();
    PaketKarti *yeniKart();
    void dugmeleriGoster();
    void duzenle(); // by the window's width
    void goster();

    Gorev<> yeniSiparis(QString tur);
    Gorev<> ac(QJsonObject siparis, bool hesap = false);
    Gorev<> adisyonAc(QString id, bool hesap);
    Gorev<> durumVer(QJsonObject siparis, QString durum);
    Gorev<> musteri(QString id);
    void islemlerMenusu(const PaketKarti &kart);
    bool odendi(const QJsonObject &siparis) const;

    std::optional<QJsonObject> yanit; // the last good one
    SunucuSaati saat;
    QSet<QString> degisenler; // orders whose state is being changed
    QString secilenSutun;     // where there is room for one only
    bool acik = false;        // a form, a question or a ticket that was opened here
    QTimer yoklama;

    AracDugmesi *masalaraDon;
    AracDugmesi *kuryelerDugmesi;
    AracDugmesi *yeniGelal;
    AracDugmesi *yeniPaket;
    SunucuIcerigi *icerik;
    QWidget *secim;
    QList<Sutun *> sutunlar;
    BitenPaketler *bitenler;
};
