// The till: scan, take the money, next customer.
#pragma once

#include "moduller/hizli_satis/pos_siparisi.h"
#include "odeme_formu.h"
#include "ortak/bilesenler/barkod_okuyucu.h"
#include "ortak/bilesenler/kabuk_turu.h"
#include "satis_paneli.h"
#include "urun_izgarasi.h"

class AramaKutusu;
class OdemeDugmesi;

class HizliSatisEkrani : public Ekran {
    Q_OBJECT
public:
    explicit HizliSatisEkrani(const EkranBaglami &baglam, std::optional<PosSiparisi> siparis = {});
    bool kaydedilmemis() const override { return mesgul || !sepet.bos(); }

signals:
    void bitti(bool satildi); // only of a bill that was handed over: the page can go

protected:
    void resizeEvent(QResizeEvent *) override;
    void keyPressEvent(QKeyEvent *e) override;

private:
    QLayout *ustSerit();
    void seridiSigdir();
    QWidget *odemeBlogu();
    void paneliDiz(bool yanYana);
    Gorev<> ayarOku();
    void goster();
    void tus(const QString &tus);

    void okut(const QString &metin);
    Gorev<> sirayla();
    bool katmanAcik() const;
    void barkodaDon();
    std::shared_ptr<void> katmandaOkut(); // as long as this is held
    void ekle(const Satir &stok, std::optional<Ondalik> miktar = {});
    Gorev<> satiriDuzenle(QString anahtar);
    Gorev<> cariDegistir();
    int sonTuru() const;
    void siradakiMusteri();
    void temizle();
    void hesabiKoy();
    QStringList cikarilanlar() const; // of the bill that was handed over

    QString tur() const;
    bool perakende() const;
    Gorev<> ode(OdemeYontemi yontem);
    Gorev<std::optional<OdemeSonucu>> odemeSor(OdemeYontemi yontem, FaturaTaslagi taslak);
    void satildi(); // the sale is in the books: the next customer
    Gorev<> fisYazdir(QString belgeId);

    struct Satis;
    static Gorev<> tamamla(Kap &kap, QPointer<HizliSatisEkrani> ekran, QPointer<QWidget> pencere, Satis satis);

    const std::optional<PosSiparisi> siparis;
    QStringList hesaptakiler; // the keys of its lines
    const std::shared_ptr<YazarKasalar> kasalar;
    std::optional<PosAyari> ayar; // none until it has been read
    Satir cari;
    Sepet sepet;
    QString sonBelge;       // the last sale
    bool mesgul = false;    // a payment is under way: the basket holds still
    bool odemeAcik = false; // and scans are refused
    QStringList okunanlar;  // scans that are not looked up yet
    bool araniyor = false;
    std::optional<OdemeYontemi> siradakiOdeme; // begins when they are

    AramaKutusu *barkod;
    AramaKutusu *urunAra;
    DilimliSecim *turler;
    QHash<QString, int> sonTurler; // what each customer got last; under "" the last walk-in one
    AracDugmesi *sonFis;
    QList<std::pair<AracDugmesi *, QString>> simgeliler; // whose icon says enough where the row is short
    AracDugmesi *geri = nullptr;
    Yazi *baslik = nullptr;
    SatisOzeti *ozet;
    SepetListesi *liste;
    UrunIzgarasi *urunler;
    QBoxLayout *govde;
    QWidget *panel;
    QGridLayout *panelYeri;
    QWidget *tuslar; // and the ways to pay
    OdemeDugmesi *nakit;
    OdemeDugmesi *kart;
    OdemeDugmesi *karma;
    OdemeDugmesi *veresiye;
    OdemeDugmesi *iskonto;
    OdemeDugmesi *iptal;
};
