// The lists of e-documents that the service holds for the company. Nothing of them is stored here: what the service
// does with a document reaches the books by sync.
#pragma once

#include "cekirdek/api/api_istemci.h"
#include "cekirdek/kap.h"
#include "ortak/disa_aktar/rapor_verisi.h"

struct EBelgeListesi {
    bool gelen;
    QString turler; // as the service names them, parted by commas
    QString baslik;

    bool fatura() const { return turler.contains(QLatin1String("efatura")); }
    QString karsiTaraf() const { return gelen ? QStringLiteral("Gönderen") : QStringLiteral("Alıcı"); }
};

struct EBelge {
    explicit EBelge(const QJsonObject &ham);

    bool yanitlanabilir() const; // only a commercial invoice can be refused, and only once
    bool aktarilabilir() const { return !aktarildi && durum != QLatin1String("red"); }
    bool iptalEdilebilir() const;
    QString iptalYetkisi() const;
    QString adi() const { return unvan + QStringLiteral(" — ") + belgeNo; }
    QString tutarMetni() const;

    QJsonObject ham;
    QString id;
    QString belgeId; // of the document in the books that it was made from, if any
    QDate tarih;
    QString belgeNo;
    QString tur;
    QString unvan; // of the other party, as is the next one
    QString vkn;
    std::optional<Ondalik> tutar;
    QString doviz;
    QString durum;
    QString durumAciklamasi;
    QString profil;
    QString ettn;
    bool yanitlandi;
    bool aktarildi; // as a purchase invoice
    bool otomatikAktarildi;
};

QList<EBelge> ebelgeler(const QJsonObject &yanit);

// Goes on after the first page, which is given, until it has `toplam` documents or the service has no more.
Gorev<QList<EBelge>> sonrakiSayfalar(ApiIstemci &api, ApiIstemci::Sorgular sorgu, QList<EBelge> ilkSayfa,
                                     qsizetype toplam);
RaporVerisi ebelgeRaporu(const EBelgeListesi &liste, QDate ilk, QDate son, const QList<EBelge> &belgeler);

// Where the document can be seen; `bicim` is pdf or xml. An address to share needs no sign-in.
Gorev<QString> ebelgeAdresi(ApiIstemci &api, QString id, QString bicim, bool paylasim = false);

// The service posts and cancels also in a locked period: whoever asks for it is told. Empty outside of one.
Gorev<QString> kilitUyarisi(Kap &kap, QDate tarih);

// It is unknown whether the service did what it was asked for.
class BelirsizSonuc : public MesajliHata {
public:
    BelirsizSonuc();
};

// These can't be taken back. They are asked for only where the service is within reach and knows what this device has
// written, such as the supplier of the invoice.
Gorev<> ebelgeIptalIste(Kap &kap, QString id);
Gorev<> ebelgeYanitla(Kap &kap, QString id, bool kabul, QString aciklama);
Gorev<bool> ebelgeIceAktar(Kap &kap, QString id); // true when it has opened an account for the sender
