// The restaurant's tables as they stand: which are free, where dishes are ready, who wants to pay. Nothing of it is
// stored here. A tap opens the table's ticket.
#pragma once

#include "cekirdek/gorev.h"
#include "ortak/bilesenler/kabuk_turu.h"

#include <QElapsedTimer>
#include <QJsonObject>

#include <chrono>

class AracDugmesi;
class MasaKarti;
class QLabel;
class QScrollArea;
class SunucuIcerigi;
struct UyariBicimi;
template <class W> class KayitDizisi;

class MasalarEkrani : public Ekran {
public:
    explicit MasalarEkrani(const EkranBaglami &baglam);
    ~MasalarEkrani() override;
    bool kaydedilmemis() const override; // an order that couldn't be sent goes with the session

    static inline std::chrono::milliseconds yoklamaArasi{4000};

private:
    class UyariYeri;

    QWidget *baslik();
    QWidget *govde();
    void dugmeleriGoster();
    void goster();
    void salonlariGoster(const QList<QJsonObject> &yeni);
    void uyarilariGoster();

    bool garsonModu() const; // waiters take this device over by their PIN
    Gorev<> masaAc(QString masaId, QString masaAdi);
    Gorev<> basilamayanlariAc();
    Gorev<> paketAc();
    void tanimlariAc();

    std::optional<QJsonObject> yanit; // the last good one
    QString salon;                    // the one that is shown
    bool aciliyor = false;            // a table, or the PIN is asked for it
    QElapsedTimer kayma;              // since the tables moved

    AracDugmesi *garsonGiris;
    AracDugmesi *garsonCikis;
    AracDugmesi *tanimlar;
    AracDugmesi *paket;
    AracDugmesi *tamEkranAc;
    AracDugmesi *tamEkranKapat;

    SunucuIcerigi *icerik;
    UyariYeri *basilamayan;
    UyariYeri *odenen;
    UyariYeri *bolunen; // whose rest is still owed
    UyariYeri *gonderilemeyen;
    QWidget *salonYok;
    QWidget *salonTanimla;
    QWidget *harita;
    QLayout *salonYeri;
    QList<QJsonObject> salonlar; // as the choices show them
    QLabel *toplamlar;
    QScrollArea *masaYeri;
    QWidget *masaYok;
    std::unique_ptr<KayitDizisi<MasaKarti>> kartlar;
};
