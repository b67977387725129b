// The form of a meat operation: what goes in, what comes out, and what each part of it costs while it is being typed.
// It works on a draft; the service saves it.
#pragma once

#include "cekirdek/veritabani/izlenen.h"
#include "moduller/kesimhane/fifo_oku.h"
#include "ortak/bilesenler/ekran_kaydi.h"

class AracDugmesi;
class CiktiKarti;
class Kaydirma;
class OzetKarti;
class SabitDeger;
class SeciciAlan;
class TutarAlani;
class Yazi;

class KesimIslemFormu : public Ekran {
public:
    KesimIslemFormu(const EkranBaglami &baglam, const Parametreler &p);
    bool kaydedilmemis() const override { return degisti; }

protected:
    void showEvent(QShowEvent *e) override;
    void hideEvent(QHideEvent *e) override;
    void resizeEvent(QResizeEvent *e) override;
    // Tab leads into no field while the form is being saved.
    bool focusNextPrevChild(bool ileri) override { return mesgul || Ekran::focusNextPrevChild(ileri); }

private:
    Gorev<> basla(Parametreler p);
    Gorev<> hazirla(Parametreler p);
    void acilmadi(const QString &neden);

    struct Yer;
    Yer yer() const;
    void yereDon(const Yer &eski); // when the page has been built anew

    void kur();
    QWidget *girdiKarti();
    QWidget *ozetler();
    void yerlestir();
    bool dar() const; // too narrow for lines of one row
    void yenidenKur();
    void hesapla(); // all that follows from the draft

    void turSecildi(const QString &tur);
    Gorev<> partiUygula(QString id);
    void girdiSecildi(const Satir &stok);
    void sablonUygula(const Satir &sablon);
    void sogukSatir(); // in chilling the input comes out again, and weighs less

    QString stokAdi(const QString &id) const;
    void stoklariOku();
    void eldekiniGoster();

    Gorev<> fiyatOku();
    void maliyetiHesapla();  // now, or as soon as the price is there
    Gorev<bool> onaylandi(); // what looks like a slip is meant
    Gorev<> kaydet();

    IslemTaslagi t;
    bool degisti = false;
    bool mesgul = false;
    bool katli = false;      // the lines stand in two rows
    Deger<int> uygulanan{0}; // batches that are being looked up for the draft

    std::optional<GirdiMaliyeti> fiyat; // for any weight; none while it is read
    int fiyatNo = 0;                    // only the newest one counts
    bool fiyatEski = false;             // something has moved since
    bool maliyetBekler = false;

    QHash<QString, Satir> stoklar; // that the draft names
    std::unique_ptr<IzlenenSorgu> stokOkuyan;

    QWidget *sayfa = nullptr;
    AracDugmesi *kaydetDugmesi = nullptr; // these only while an operation is shown
    Kaydirma *kaydirma = nullptr;
    QWidget *ilkAlan = nullptr;
    SeciciAlan *girdiStok = nullptr;
    Yazi *eldeki = nullptr;
    TutarAlani *girdiKg = nullptr;
    SabitDeger *maliyet = nullptr;
    CiktiKarti *ciktilar = nullptr;
    QBoxLayout *alt = nullptr;
    QWidget *yan = nullptr;
    QList<OzetKarti *> kartlar;
};
