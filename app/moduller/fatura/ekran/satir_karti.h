// The lines of the document that is being edited: stock and services from their pickers or by scanner, and free text.
// It works on the draft itself, and says when that has changed.
#pragma once

#include "cekirdek/kap.h"
#include "moduller/fatura/fatura_taslagi.h"
#include "ortak/bilesenler/kabuk_turu.h"
#include "ortak/bilesenler/kalem_satiri.h"

class KalemListesi;
class Kart;

class SatirKarti : public QWidget {
    Q_OBJECT
public:
    SatirKarti(Kap &kap, KabukTuru kabuk, FaturaTaslagi &taslak, bool kilitli);

    KalemListesi *kalemler() const { return liste; }
    void sigdir(int boy); // into so much of the page

    void yenile(); // in other columns, such as those of another scenario
    Gorev<> stokSectir();
    Gorev<> hizmetSectir();
    void okut(const QString &kod);
    void cariDegisti(const Satir &onceki); // who may get other prices
    Gorev<bool> okunanlarBitti(); // waits for all that was read or typed; false when one of them was in vain

signals:
    void degisti();
    void eldekilerOkundu();

protected:
    void showEvent(QShowEvent *e) override;
    void resizeEvent(QResizeEvent *e) override;

private:
    struct SayiKutulari;
    QWidget *araclar();
    KalemSutunlari sutunlar() const;
    int satirBoyu() const;
    bool cokDar() const;
    QLayout *satirKur(int i);
    QLayout *telefonSatiri(int i);
    QWidget *adHucresi(int i, bool tekSatir);
    QWidget *birimHucresi(int i);
    QWidget *kodHucresi(int i);
    QWidget *silHucresi(int i);
    SayiKutulari sayiKutulari(int i, const std::function<void()> &goster);
    void ekle(const FaturaSatiri &satir);
    void fiyatsizsaSoyle(int yer);
    void kaldir(int i);
    void satirSayisiDegisti(int ilkDegisen);
    void boyVer();

    Gorev<> stokEkle(Satir stok, bool odakla);
    void yazilaniOkut();
    Gorev<> sirayla();
    Gorev<> fiyatlariUydur(Satir onceki);
    Gorev<> eldekileriOku();

    Kap &kap;
    const bool mobil;
    FaturaTaslagi &t;
    const bool masraf; // of those no goods are bought
    const bool kilitli;
    int enCokGorunen;
    bool katli = false; // where the window is narrow, a line stands in two rows
    bool dar = false;   // and with less room still, only what it comes to and what makes that
    Kart *kart;
    QBoxLayout *tablo;
    QWidget *ustSatir = nullptr;
    KalemListesi *liste = nullptr;
    QPointer<QLineEdit> barkod;
    QWidget *hizmetDugmesi = nullptr;
    QHash<QString, Ondalik> eldekiler; // by stock card
    QStringList okunanlar;             // scanned, and not looked up yet
    std::optional<Satir> eskiCari;     // whose prices the lines have
    Deger<bool> okuyor{false};
    int bosunalar = 0;
};
