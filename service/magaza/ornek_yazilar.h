// What a shop has gathered that has been open for a while: posts, coupons and what customers said.
#pragma once

#include <QList>
#include <QString>

namespace servis::magaza {
struct OrnekYazi {
    QString baslik;
    QString ozet;
    QString icerik;
    int gun; // from today on when it can be read
    int okunma;
    QStringList resim; // what is painted on its picture
    bool aktif = true;
};
struct OrnekKupon {
    QString kod;
    QString aciklama = {};
    QString tur;
    QString deger;
    QString enAz = QStringLiteral("0");
    int sinir = 0; // 0 for none
    int kullanilan = 0;
    int bitis = 0; // in days from today; 0 for none
    bool ucretsizKargo = false;
    bool aktif = true;
};
struct OrnekYorum {
    QString urun; // how the name of its stock card begins
    QString ad;
    int puan;
    QString metin;
    int gun; // so many days ago
    QString yanit = {};
    bool onayli = true;
};
QList<OrnekYazi> ornekYazilar();
QList<OrnekKupon> ornekKuponlar();
QList<OrnekYorum> ornekYorumlar();
} // namespace servis::magaza
