// What the web shop sells: products are put into the shop and taken out of it, and what it tells of each is kept.
#pragma once

#include "moduller/eticaret/urunler.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/kabuk_turu.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/satir_alani.h"
#include "ortak/bilesenler/secim.h"
#include "ortak/bilesenler/yuklenen_icerik.h"

class EticaretUrunlerEkrani : public Ekran {
    Q_OBJECT
public:
    explicit EticaretUrunlerEkrani(const EkranBaglami &baglam);

private:
    enum class Suzgec { tumu, gorselsiz, aciklamasiz, indirimli, gizli };
    class YayindakiSatir;
    class GizliSatir;
    using Urunler = QList<const MagazaUrunu *>;

    QWidget *yayindakiler();
    QWidget *gizliler();
    YuklenenIcerik *yuklenen(const QString &yol, std::function<void(MagazaUrunleri)> goster, QWidget *icerik);
    void suzgecSec(Suzgec yeni);
    void listele();
    void yayindakileriListele();
    void gizlileriListele();
    bool uyar(const MagazaUrunu &urun) const;
    void secimiDegistir(const QString &ref);
    void secimiGoster();
    Gorev<> ac(QString ref);
    Gorev<> yayinla(QStringList stokIdler, bool yayin);

    const bool yetkili;
    Suzgec suzgec = Suzgec::tumu;
    QString aranan;
    QSet<QString> secilenler; // of those that aren't in the shop
    bool aciliyor = false;
    bool degisiyor = false;

    MagazaUrunleri yayinda;
    MagazaUrunleri gizli;
    Urunler gorunenYayinda; // of the two above, as search and filter leave them
    Urunler gorunenGizli;

    AramaKutusu *ara;
    QButtonGroup *cipler;
    YuklenenIcerik *icerik;
    YuklenenIcerik *gizliIcerik;
    QWidget *bos; // in the place of all the rest, while the shop has no product
    QWidget *dolu;
    Kart *yayinKarti;
    Kart *gizliKarti;
    SatirAlani *yayinListesi;
    SatirAlani *gizliListesi;
    Yazi *yayindaYok;
    Yazi *gizliYok;
    AracDugmesi *secilenleriYayinla;
};
