// A record screen that nobody has programmed: the service describes it in the session info, and the program makes its
// list, form, reports and import from the description. What the values of a record mean is decided here, for every
// write and for every view.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"
#include "temel/ondalik.h"

#include <QJsonObject>

enum class OzelTur { metin, uzunMetin, sayi, tarih, secim, cari, stok, evetHayir, formul, diger };

struct OzelAlan {
    QString ad; // of its value in a record
    QString etiket;
    OzelTur tur = OzelTur::diger;
    bool zorunlu = false;
    bool gizli = false;
    int ondalik = 2;
    std::optional<int> uzunluk = {};
    std::optional<Ondalik> min = {};
    std::optional<Ondalik> max = {};
    QStringList secenekler = {};
    QString formul = {};
    QJsonValue varsayilan = QJsonValue::Undefined;
    int yer = 0;    // of its value in a row of OzelKayitListesi
    int adYeri = 0; // and of the name of the account or card that the value stands for

    bool sayisal() const { return tur == OzelTur::sayi || tur == OzelTur::formul; }
    bool kayittan() const { return tur == OzelTur::cari || tur == OzelTur::stok; }
};

struct OzelRapor {
    QString ad;
    QString grupla; // a field, or "tarih_ay" for the months of the date
    QStringList toplamlar;

    bool ayAy() const { return grupla == QLatin1String("tarih_ay"); }
};

class OzelEkranTanim {
public:
    explicit OzelEkranTanim(const QJsonObject &ham);

    const OzelAlan *alan(const QString &ad) const; // null when there is none
    QList<OzelAlan> gorunur() const;
    QList<OzelAlan> sutunlar() const;   // of the list
    const OzelAlan *tarihAlani() const; // that periods and months go by; null when there is none
    const OzelAlan *siralama() const;   // that the list is sorted by, likewise
    bool azalan() const;
    QStringList toplamlar() const;

    // Values by field, as they are stored. A formula that can't be evaluated fails them with FormulHatasi.
    QJsonObject temizle(const QJsonObject &ham) const;  // whatever was entered, in the form in which it is stored
    QJsonObject hesapla(QJsonObject degerler) const;    // with the formulas; each sees the fields before it
    QString dogrula(const QJsonObject &degerler) const; // what is wrong, for the user; null when nothing is

    bool operator==(const OzelEkranTanim &o) const { return ham == o.ham; }
    bool ayniAlanlar(const OzelEkranTanim &o) const; // what is entered for one also fits the other

    QString kod;
    QString ad;
    QString renk;
    QString ikon;
    QString aciklama;
    int surum = 1;
    QList<OzelAlan> alanlar;
    QJsonObject liste;
    QStringList filtreler;
    QList<OzelRapor> raporlar;

private:
    QJsonObject ham;
};

// A JSON value as text, whatever it is; empty for none.
QString ozelMetin(const QJsonValue &deger);

// The screen of this code, or none. It follows the session info.
Deger<std::optional<OzelEkranTanim>> &ozelEkranSaglayici(Kap &kap, const QString &kod);
