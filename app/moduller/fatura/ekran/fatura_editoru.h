// The editor of every trade document: a new one, a saved one, one that is made from another, or a proposal of the
// assistant. It works on a draft; the service saves it.
#pragma once

#include "cekirdek/veritabani/izlenen.h"
#include "moduller/fatura/fatura_taslagi.h"
#include "ortak/bilesenler/ekran_kaydi.h"
#include "ortak/bilesenler/sayfa.h"

class BelgeKarti;
class OdemeKarti;
class SatirKarti;

class FaturaEditoru : public Ekran {
public:
    FaturaEditoru(const EkranBaglami &baglam, const Parametreler &p);
    bool kaydedilmemis() const override { return degisti; }

protected:
    void showEvent(QShowEvent *e) override;
    void resizeEvent(QResizeEvent *e) override;
    // Tab leads into no field while the document is being saved.
    bool focusNextPrevChild(bool ileri) override { return mesgul || Ekran::focusNextPrevChild(ileri); }
    bool eventFilter(QObject *o, QEvent *e) override;

private:
    Gorev<> basla(Parametreler p);
    void acilmadi(const QString &neden);
    Gorev<> taslakHazirla(Parametreler p);
    Gorev<> mustahsilOranlari();
    Gorev<> ac(QString id); // or anew, as it is stored now
    Gorev<> tazele(); // what has become of it elsewhere
    bool kalaniOlur() const;
    Gorev<bool> ebelgesiGitmis(QString id);
    Gorev<> kalanOku();

    struct Yer;
    Yer yer() const;
    void yereDon(const Yer &eski); // when the page has been built anew
    void odaktakiniGoster();

    void sayfaVer(QWidget *yeni);
    void kur();
    QList<Oge> dugmeler();
    QLayout *kartlar();
    QWidget *altSerit();
    void yerlestir();
    void yenile(); // all that follows from the draft
    QString altBaslik(bool degisti) const;
    bool kilitli() const;
    bool yalnizOkunur() const { return kilitli() || gitti; } // else paper could say more than the authority's copy
    bool ebelgesiVar() const;
    Satir belge() const;

    Gorev<> kaydet();
    void yazdir();
    Gorev<> durumDegistir();
    Gorev<> whatsapp();
    Gorev<> tahsilatEkle();
    Gorev<> sil();

    FaturaTaslagi t;
    bool kapali = false;
    bool gitti = false; // to the tax authority
    bool degisti = false;
    bool mesgul = false;
    std::optional<Ondalik> kalan; // open amount of the saved document
    std::unique_ptr<IzlenenSorgu> ebelge;

    QWidget *sayfa = nullptr;
    SayfaBasligi *baslik = nullptr; // these only while a document is shown
    AracDugmesi *kaydetDugmesi = nullptr;
    AracDugmesi *yazdirDugmesi = nullptr; // not for an archived document
    AracDugmesi *whatsappDugmesi = nullptr; // only for a saved document
    AracDugmesi *tahsilatDugmesi = nullptr;
    bool tahsilatVardi = false; // since the buttons were made
    QWidgetList kayitliyaDugmeler; // wait until the changes are saved
    Kaydirma *kaydirma = nullptr;
    SatirKarti *satirKarti = nullptr;
    OdemeKarti *odemeKarti = nullptr;
    Rozet *servisRozeti = nullptr;
    QBoxLayout *alt = nullptr;
    QBoxLayout *toplamYeri = nullptr;
    QBoxLayout *kdvYeri = nullptr;
    Yazi *ozet = nullptr; // these two not on the phone
    Yazi *genelToplam = nullptr;
    Yazi *odenecek = nullptr;

    // On its way to the tax authority.
    Gorev<> ebelgeGonder();
    std::unique_ptr<IzlenenSorgu> sunucudaki; // as the service has it; empty until it does
    AracDugmesi *ebelgeDugmesi = nullptr;
    bool gonderiliyor = false; // the user decides or waits
};
