// Who may sign in and do what, and what the session info says to each of them.
#pragma once

#include "cekirdek/veritabani/vt_dosyasi.h"

#include <QJsonObject>
#include <QStringList>

namespace servis {

struct Kullanici {
    QString id;
    QString adSoyad;
    QString eposta;
    QString telefon = {};
    QString sonGiris = {};
    bool ana = false; // holds every right, on every company
    bool saltOkunur = false;
    bool aktif = true;
    QStringList yetkiler = {};
    QStringList sirketler = {}; // ids; none for the first one alone
};

// They are there from the beginning, for people who try the program.
struct DenemeKullanicisi {
    Kullanici kullanici;
    QString tanim; // for people who choose one
    bool herSirket = false;
};
const QList<DenemeKullanicisi> &denemeKullanicilari();
inline const QString parola = QStringLiteral("deneme"); // of everybody who has been given no other

// The users of the account, kept beside the first company's books. A change holds from the next request.
class Kullanicilar {
public:
    Kullanicilar(VtDosyasi &vt, const QStringList &sirketler);

    QList<Kullanici> hepsi() const;
    std::optional<Kullanici> bul(const QString &id) const;
    std::optional<Kullanici> epostadan(const QString &eposta) const;
    QString ad(const QString &id) const;                      // a dash for nobody
    void yaz(const Kullanici &k, const QString &sifre = {});  // a new one, or what has changed of a known one
    bool girebilir(const Kullanici &k, const QString &sifre); // whether the password is right

private:
    VtDosyasi &vt;
};

const QStringList &yetkiKatalogu(); // in the order in which people read them

// `sirketler` holds those that the user may open.
QJsonObject oturumBilgisi(const Kullanici &kullanici, const QJsonArray &sirketler, const QJsonArray &ozelEkranlar);

} // namespace servis
