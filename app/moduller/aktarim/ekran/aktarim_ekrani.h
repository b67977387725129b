// A company moves in: its accounts and cards from spreadsheets, and what its cash boxes and bank accounts begin with.
#pragma once

#include "moduller/aktarim/aktarim_servisi.h"
#include "ortak/bilesenler/sayfa.h"

class AcilisBakiyeleri;
class IlerlemeCubugu;
class TarihAlani;

class AktarimEkrani : public Ekran {
public:
    explicit AktarimEkrani(const EkranBaglami &baglam);
    bool kaydedilmemis() const override;

private:
    enum Mod { Cariler, Stoklar, KasaBanka };
    Mod mod() const { return Mod(modSecimi->secilen()); }
    const QList<AktarimAlani> &alanlar() const;

    void sablonIndir();
    Gorev<> dosyaSectir();
    Gorev<> dosyaOku();
    Gorev<> aktar();
    Gorev<> bakiyeleriKaydet();

    void goster(); // what the state of things asks for
    void klavyeyiTut();
    void ilerledi(int kac);
    void ozetiBirak();
    QWidget *yardim() const;
    QWidget *ilerleme();
    QWidget *onizleme();

    AktarimServisi &servis;
    QWidget *baslik;
    DilimliSecim *modSecimi;
    TarihAlani *gun;
    QWidget *depoYeri;
    FiltreSecimi<> *depo;
    AracDugmesi *sablonDugmesi;
    AracDugmesi *dosyaDugmesi;
    AracDugmesi *aktarDugmesi;
    AracDugmesi *kaydetDugmesi;
    QWidget *dosyaYeri;
    QBoxLayout *govde; // help, preview or progress
    AcilisBakiyeleri *bakiyeler;
    QPointer<QWidget> odaktaki; // had the keyboard when the work began
    QPointer<Yazi> ilerlemeYazisi;
    QPointer<IlerlemeCubugu> cubuk;

    QDate acilis;                       // the day of all opening balances
    QString dosya;                      // its path
    QString okunanDepo;                 // for which it was read
    std::shared_ptr<AktarimOzeti> ozet; // shared with the run, which marks its rows
    QString filtre;
    bool mesgul = false;
    int aktarilacak = 0; // in the run that is under way
};
