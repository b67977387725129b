// Customers who are late with their payments: reminds them, or records that they have paid. The server finds them and
// sends the messages, so this screen needs a connection.
#pragma once

#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/bilesenler/veri_tablosu.h"

#include <QJsonArray>

struct Geciken {
    explicit Geciken(const QJsonObject &ham);
    QString kalemMetni() const; // a line for each item

    QString id; // of the account
    QString kod;
    QString unvan;
    QString eposta;
    QString cep;
    Ondalik tutar; // overdue
    Ondalik acik;  // all that is open
    qint64 enEskiGun;
    QString sonHatirlatma;
    QJsonArray kalemler; // overdue items: spelled out only where someone looks at them
    QString mesaj;
};

class VadeHatirlatmaEkrani : public Ekran {
public:
    explicit VadeHatirlatmaEkrani(const EkranBaglami &baglam);

protected:
    void showEvent(QShowEvent *e) override;

private:
    enum class Kanal { eposta, sms };

    QList<Sutun<Geciken>> sutunlari();
    Gorev<> odemeleriBildir();
    void gecikenleriAl(const QJsonObject &yanit);
    void goster();
    QStringList alicilar(Kanal kanal) const; // those who are checked and can be reached that way
    Gorev<> gonder(Kanal kanal);
    Gorev<> whatsapp(Geciken g);
    Gorev<> tahsilatEkle(Geciken g);
    Gorev<bool> tahsilatFormuAc(const Geciken &g);
    Gorev<> ayarlariAc();

    ApiIstemci &api;
    QJsonObject ayarlar;
    QHash<QString, Geciken> gecikenler; // by account
    QSet<QString> odeyenler;            // whose collection the server doesn't know of yet: their rows wait for it
    bool tahsilatAcik = false;          // one form at a time, however fast the clicks are
    bool gonderiliyor = false;

    AracDugmesi *epostaGonder;
    AracDugmesi *smsGonder;
    AracDugmesi *ayarDugmesi;
    AracDugmesi *yenile;
    Rozet *toplam;
    Rozet *otomatik;
    SunucuIcerigi *liste;
    VeriTablosu<Geciken> *tablo;
};
