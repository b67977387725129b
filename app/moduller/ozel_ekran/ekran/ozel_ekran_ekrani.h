// The one screen behind every custom screen. It follows the description: when the service changes that, the screen is
// made anew around what the user has chosen, and when it goes, the screen says so.
#pragma once

#include "moduller/ozel_ekran/ozel_tanim.h"
#include "ortak/bilesenler/kabuk_turu.h"

#include <QDate>
#include <QHash>

class QBoxLayout;

struct OzelEkranDurumu {
    QString aranan = {};
    bool raporlar = false; // in place of the records
    int rapor = 0;
    QDate ilk = {};
    QDate son = {};
    QHash<QString, QString> secilenler = {}; // of the filters, by field
    QString secili = {};                     // record
};

class OzelEkranEkrani : public Ekran {
public:
    explicit OzelEkranEkrani(const EkranBaglami &baglam);

    Gorev<> iceAktar();

private:
    void kur(const std::optional<OzelEkranTanim> &tanim);

    const QString kod;
    OzelEkranDurumu durum;
    QBoxLayout *yer;
    QWidget *icerik = nullptr;
};
