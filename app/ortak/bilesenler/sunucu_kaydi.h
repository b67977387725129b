// A record that a form saves on the server. When no answer came for a new one, it may be there already, perhaps with
// texts that have been corrected since: the next try looks for it, and gives it what stands in the form then.
//
//     kayit(kap, {.yol = "eticaret/grup", .liste = "gruplar", .ayiran = {"ad"}}, id, bilinenler)
//     ...
//     return yaz(this, [=, this] { return kayit.gonder(veri); }, "Grup kaydedildi.");
#pragma once
#include "cekirdek/saglayicilar.h"
#include "ortak/json_listesi.h"
#include "tek_gonderim.h"

struct SunucuKaydiBicimi {
    QString yol;              // a GET gives the list, a POST makes a new one
    QString liste;            // what the answer calls them
    QStringList ayiran;       // the fields by which a new one is known again
    bool kimlikYolda = false; // a change is a PUT below the path, not a POST that holds the id
    // Asked too where the fields may say nothing: somebody else can have made one that looks the same.
    std::function<bool(const QJsonObject &bulunan)> budur = {};
    // Takes out of what is sent once more what must not be done again; gets the record as it was found. With it a
    // change is looked up too.
    std::function<void(QJsonObject &veri, const QJsonObject &bulunan)> yinelerken = {};
};

class SunucuKaydi {
public:
    // `id` is empty for a new one; `bilinenler` are those that the server had when the form was opened.
    SunucuKaydi(Kap &kap, const SunucuKaydiBicimi &bicim, const QString &id, const QList<QJsonObject> &bilinenler)
        : api(apiSaglayici(kap))
        , bicim(bicim)
        , id(id)
        , eskiler(kimlikler(bilinenler))
    {
    }

    Gorev<QJsonObject> gonder(const QJsonObject &veri) // the server's answer
    {
        gonderilenler << ayiranlar(bicim, veri);
        const auto yanit = std::make_shared<QJsonObject>();
        const TekGonderim::Is is = [&api = api, bicim = bicim, id = id, veri, yanit]() -> Gorev<> {
            *yanit = co_await yaz(api, bicim, id, veri);
        };
        const TekGonderim::Yapilmis yapilmis = [&api = api, bicim = bicim, id = id, eskiler = eskiler,
                                                gonderilenler = gonderilenler, veri, yanit]() -> Gorev<bool> {
            if (!id.isEmpty() && !bicim.yinelerken)
                co_return false; // the same once more does no harm
            const QJsonObject simdiki = co_await api.get(bicim.yol);
            for (const QJsonObject &biri : nesneler(simdiki[bicim.liste])) {
                const QString bununId = alanMetni(biri, "id");
                const bool budur = id.isEmpty()
                                       ? gonderilenler.contains(ayiranlar(bicim, biri)) &&
                                             !eskiler.contains(bununId) && (!bicim.budur || bicim.budur(biri))
                                       : bununId == id;
                if (!budur)
                    continue;
                QJsonObject kalan = veri;
                if (bicim.yinelerken)
                    bicim.yinelerken(kalan, biri);
                try {
                    *yanit = co_await yaz(api, bicim, bununId, kalan);
                } catch (const ApiHatasi &h) {
                    if (h.reddedildi() && !h.oturumDegisti())
                        throw KuralHatasi(h.mesaj); // it is there: only what was changed since has been refused
                    throw;
                }
                co_return true;
            }
            co_return false;
        };
        return bitir(gonderim.gonder(is, yapilmis), yanit);
    }

private:
    static QStringList ayiranlar(const SunucuKaydiBicimi &bicim, const QJsonObject &kayit)
    {
        QStringList sonuc;
        for (const QString &alan : bicim.ayiran)
            sonuc << kayit[alan].toVariant().toString();
        return sonuc;
    }
    static Gorev<QJsonObject> yaz(ApiIstemci &api, const SunucuKaydiBicimi &bicim, const QString &id, QJsonObject veri)
    {
        if (id.isEmpty())
            return api.post(bicim.yol, veri);
        if (bicim.kimlikYolda)
            return api.put(bicim.yol + '/' + ApiIstemci::parca(id), veri);
        veri["id"] = id;
        return api.post(bicim.yol, veri);
    }
    static Gorev<QJsonObject> bitir(Gorev<> is, std::shared_ptr<QJsonObject> yanit)
    {
        co_await std::move(is);
        co_return *yanit;
    }

    ApiIstemci &api;
    const SunucuKaydiBicimi bicim;
    const QString id;
    QStringList eskiler;
    QList<QStringList> gonderilenler;
    TekGonderim gonderim;
};
