// What comes out of a meat operation, line by line, with what each of it costs and what is lost on the way. It works on
// the draft itself, and says when that has changed.
#pragma once

#include "cekirdek/kap.h"
#include "moduller/kesimhane/islem_taslagi.h"
#include "ortak/bilesenler/kabuk_turu.h"
#include "ortak/bilesenler/kalem_satiri.h"

class FireGostergesi;
class KalemListesi;

inline const Secenekler<QString> ciktiTurleri{
    {"urun", "Ürün"}, {"yan_urun", "Yan ürün"}, {"kemik", "Kemik"}, {"yag", "Yağ"}};

class CiktiKarti : public QWidget {
    Q_OBJECT
public:
    using StokAdi = std::function<QString(const QString &stokId)>;
    // Where the window is narrow, a line stands in two rows.
    CiktiKarti(Kap &kap, KabukTuru kabuk, bool katli, IslemTaslagi &taslak, StokAdi stokAdi);

    void yenile();       // other lines than before
    void adlariYenile(); // the same with other names
    void hesapla();      // what follows from the weights and the cost of the input
    void satirEkle();    // and goes there
    KalemListesi *kalemler() const { return liste; }

signals:
    void degisti(); // by the user: `hesapla` is due
    void stokSecildi(const Satir &stok);
    void hesaplandi(); // to the lines in view

private:
    struct Hucreler;
    KalemSutunlari sutunlar() const;
    int satirBoyu() const;
    void satirSayisiDegisti(int ilkDegisen);
    void kaldir(int i);
    Gorev<> stokSectir(int i);
    QWidget *stokHucresi(int i);
    QWidget *turHucresi(int i);
    QWidget *silHucresi(int i);
    TutarKutusu *kutu(int i, const QString &ad, Ondalik CiktiTaslagi::*alan);
    QLayout *satirKur(int i);
    QLayout *telefonSatiri(int i);

    Kap &kap;
    const bool mobil;
    const bool katli;
    IslemTaslagi &t;
    const StokAdi stokAdi;
    QList<Ondalik> maliyetler;
    QStringList adlar; // as they were last read
    QWidget *ustSatir;
    KalemListesi *liste;
    FireGostergesi *fire;
};
