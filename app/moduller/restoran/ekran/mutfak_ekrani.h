// The kitchen's wall: what is to be cooked, the oldest first, and what waits to be carried out. It hangs there all day
// and is pressed by whoever has a hand free.
#pragma once

#include "moduller/restoran/mutfak_siparisleri.h"
#include "ortak/bilesenler/kabuk_turu.h"

#include <QTimer>

class MutfakHazirKarti;
class MutfakSiparisKarti;
class QGridLayout;
class QLabel;
template <class W> class KayitDizisi;

class MutfakEkrani : public Ekran {
public:
    explicit MutfakEkrani(const EkranBaglami &baglam);
    ~MutfakEkrani() override;

protected:
    void showEvent(QShowEvent *e) override;
    void hideEvent(QHideEvent *e) override;
    void resizeEvent(QResizeEvent *e) override;
    void paintEvent(QPaintEvent *e) override;

private:
    class Duvar;

    QLayout *baslik();
    QLayout *govde();
    void yerlestir();
    void goster();
    void istasyonlariGoster();
    void durumuSoyle(); // in the place of the orders
    void degistir(const QStringList &kalemler, const QString &durum);

    const int kenar;
    MutfakSiparisleri siparisler;
    QTimer saat;
    QTimer kalanlar;                // orders that are still to come into view
    QList<QJsonObject> istasyonlar; // as the choices show them

    QGridLayout *baslikYeri;
    QWidget *cipler;
    int cipSatiri = -1;
    QWidget *baglantiYok;
    QLabel *sayi;

    QWidget *duvarAlani;
    QLayout *duvarYeri;
    Duvar *duvar;
    QWidget *hazirSutunu;
    QLayout *bitenler;
    QWidget *hazirSayisi;
    QWidget *bekleniyor;
    QLabel *soylenen;
    std::unique_ptr<KayitDizisi<MutfakSiparisKarti>> acikKartlar;
    std::unique_ptr<KayitDizisi<MutfakHazirKarti>> hazirKartlar;
};
