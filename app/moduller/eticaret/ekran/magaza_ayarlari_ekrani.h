// The page on which the company's web shop is set up, opened and closed. The server keeps all of it.
#pragma once

#include "magaza_ayar_alanlari.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/kabuk_turu.h"
#include "ortak/bilesenler/sunucu_icerigi.h"

class HavaleHesaplari;
class VitrinGorselAlani;

class MagazaAyarlariEkrani : public Ekran {
public:
    explicit MagazaAyarlariEkrani(const EkranBaglami &baglam);
    bool kaydedilmemis() const override { return icerik->yuklendi() && alanlar.al() != alinan; }

protected:
    // Tab leads into no field while they wait for the answer to a save.
    bool focusNextPrevChild(bool ileri) override { return kaydediliyor() || Ekran::focusNextPrevChild(ileri); }

private:
    QWidget *adresKarti();
    QWidget *turKarti();
    QWidget *logoKarti();
    QWidget *gorunumKarti();
    QWidget *odemeKarti();
    QWidget *iletisimKarti();
    QWidget *pazarlamaKarti();
    QWidget *tasarimKarti();

    void goster(const QJsonObject &belge);       // everything, as the server has it
    void durumuGoster(const QJsonObject &belge); // only whether there is a shop, and whether it is open
    void depolariGoster();
    void bolumleriDuzenle(); // what belongs to a box stands there while that is ticked
    void dugmeleriDuzenle();

    bool kaydediliyor() const { return calisan && calisan == kaydetDugmesi; }
    void calistir(AracDugmesi *dugme); // one thing at a time; null when it has ended
    Gorev<> kaydet();
    Gorev<> durumDegistir(bool acik);
    Gorev<> durumuOgren();
    Gorev<> logoSec();
    Gorev<> logoKaldir();
    Gorev<> logoGonder(QString veri, QString basari);
    void logoMesgulYap(bool m);
    Gorev<> teklifIste();

    Deger<Satirlar> &depolar;
    MagazaAyarAlanlari alanlar;
    QJsonObject alinan;     // the fields as they were last filled
    QJsonObject sunucudaki; // from which they were

    AracDugmesi *kaydetDugmesi;
    AracDugmesi *acDugmesi;
    AracDugmesi *kapatDugmesi;
    AracDugmesi *gorDugmesi;
    AracDugmesi *calisan = nullptr; // whose request is running

    Rozet *durum;
    Yazi *alanYazisi;
    Yazi *adresYazisi;
    Rozet *turRozeti;
    DilimliSecim *tur;
    VitrinGorselAlani *logo;
    MetinAlani *magazaAdi;
    MetinAlani *telefon;
    SecimAlani<> *depo;
    MetinAlani *kartAnahtari;
    QList<std::pair<QWidget *, std::function<bool()>>> bolumler; // and when each is shown

    Kaydirma *sayfa;
    SunucuIcerigi *icerik;
    QString adres; // of the shop; empty while there is none
    int belgeNo = 0;
    int logoNo = 0;
    bool logoMesgul = false;
};
