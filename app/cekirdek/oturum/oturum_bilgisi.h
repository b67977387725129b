// What the server says about the signed-in user: rights, companies, menu. A view over the JSON object that it sent.
#pragma once

#include <QJsonArray>
#include <QJsonObject>
#include <QMap>
#include <QStringList>

class SirketOzet {
public:
    QString id() const { return ham["id"].toString(); }
    QString ad() const { return ham["ad"].toString(); }
    QString kod() const { return ham["kod"].toString(); }
    QString vergiNo() const { return ham["vergi_no"].toString(); }
    QJsonObject ham;
};

class MenuOgesi {
public:
    QString ad() const { return ham["ad"].toString(); }
    QString rota() const { return ham["rota"].toString(); }
    QString kisayol() const { return ham["kisayol"].toString(); }
    QJsonObject ham;
};

class MenuGrubu {
public:
    QString grup() const { return ham["grup"].toString(); }
    QString ikon() const { return ham["ikon"].toString(); }
    QString renk() const { return ham["renk"].toString(); } // "#RRGGBB"
    QList<MenuOgesi> ogeler() const;
    QJsonObject ham;
};

class HizliIslem {
public:
    QString ad() const { return ham["ad"].toString(); }
    QString rota() const { return ham["rota"].toString(); }
    QString ikon() const { return ham["ikon"].toString(); }
    QString renk() const { return ham["renk"].toString(); }
    QJsonObject ham;
};

struct Duyuru {
    QString baslik;
    QString icerik;
};

class OturumBilgisi {
public:
    OturumBilgisi() = default;
    explicit OturumBilgisi(const QJsonObject &ham) : ham(ham) {}

    // What is wrong with the object, empty when everything can be read. Tested once, when it arrives.
    QString kusur() const;

    QString kullaniciId() const;
    QString adSoyad() const;
    QString eposta() const;
    bool anaKullanici() const; // holds every right
    QString musteriNo() const;
    QString musteriUnvan() const;
    QList<SirketOzet> sirketler() const;
    QString sunucuSeciliSirket() const; // null when the server names none
    QStringList yetkiler() const;
    bool saltOkunur() const;
    QList<MenuGrubu> menu() const; // groups with entries
    QList<HizliIslem> hizliIslemler() const;
    QList<QJsonObject> ozelEkranlar() const;
    QList<Duyuru> duyurular() const;
    QMap<QString, QString> yardimVideolari() const; // by route
    QString basHarfler() const;
    bool garsonCihazi() const; // used by waiters or the kitchen alone
    bool yetkiVar(const QString &yetki) const;

    bool operator==(const OturumBilgisi &) const = default;

    QJsonObject ham;
};
