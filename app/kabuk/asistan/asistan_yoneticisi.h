// The conversation with the assistant. It answers, opens screens and prepares drafts; it never writes a record itself.
//
// The conversation belongs to the user and the company: when either goes, it goes too, and an answer that is still on
// its way reaches nobody.
#pragma once

#include "cekirdek/api/api_istemci.h"
#include "cekirdek/deger.h"
#include "cekirdek/kap.h"

#include <QJsonArray>

struct AsistanMesaji {
    enum Rol { kullanici, asistan };
    Rol rol;
    QString metin;
    QList<QJsonObject> eylemler = {}; // what the answer offers: a screen, a draft, a support ticket
    bool hata = false;                // stands in place of an answer

    bool operator==(const AsistanMesaji &) const = default;
};

struct AsistanDurumu {
    bool acik = false; // the panel
    QList<AsistanMesaji> mesajlar;
    bool bekliyor = false;
    std::optional<int> kalan;             // questions that are left, as the server last said
    QString donem = QStringLiteral("ay"); // of that number; "toplam" for all time

    bool operator==(const AsistanDurumu &) const = default;
};

class AsistanYoneticisi : public Deger<AsistanDurumu> {
public:
    explicit AsistanYoneticisi(ApiIstemci &api) : Deger(AsistanDurumu{}), api(api) {}

    void ac(bool acik);
    void temizle();
    void sifirla(); // another user or company

    // Both give the answer, or nothing when there was none; the reason is then part of the conversation.
    using Yanit = std::optional<AsistanMesaji>;
    Gorev<Yanit> sor(QString soru, std::optional<QJsonObject> ekran);
    Gorev<Yanit> belgeGonder(QByteArray dosya, QString dosyaAdi);

private:
    Gorev<Yanit> yurut(QString metin, Gorev<QJsonObject> istek);
    template <class F> void guncelle(F degistir)
    {
        AsistanDurumu d = deger();
        degistir(d);
        koy(std::move(d));
    }

    ApiIstemci &api;
    int konusma = 0; // rises when the conversation becomes another's
};

AsistanYoneticisi &asistanSaglayici(Kap &kap);
