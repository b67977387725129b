// For what the server would do a second time. When no answer came, it may have been done all the same: so it is looked
// up there before it is sent again.
#pragma once
#include "cekirdek/api/api_istemci.h"

class TekGonderim {
public:
    using Is = std::function<Gorev<>()>;
    using Yapilmis = std::function<Gorev<bool>()>; // asks the server

    Gorev<> gonder(Is is, Yapilmis yapilmis) { return yurut(belirsiz, std::move(is), std::move(yapilmis)); }

private:
    static Gorev<> yurut(std::shared_ptr<bool> belirsiz, Is is, Yapilmis yapilmis)
    {
        bool gonderildi = false;
        try {
            if (*belirsiz && co_await yapilmis())
                co_return;
            *belirsiz = gonderildi = true; // from here on
            co_await is();
            *belirsiz = false;
        } catch (const ApiHatasi &h) {
            if (gonderildi && h.reddedildi()) // a refused look says nothing
                *belirsiz = false;
            if (!h.yanitsiz())
                throw;
            throw KuralHatasi(*belirsiz ? "İnternet bağlantısı gerekli. Yanıt gelmediği için ulaşıp ulaşmadığı "
                                          "bilinmiyor; yeniden denediğinizde önce buna bakılır."
                                        : "İnternet bağlantısı gerekli.");
        }
    }

    const std::shared_ptr<bool> belirsiz = std::make_shared<bool>(false);
};

// For what only people can look up: they are told so when no answer came.
inline Gorev<QJsonObject> yanitsizsaSoyle(std::function<Gorev<QJsonObject>()> is, QString nereyeBakilir)
{
    try {
        co_return co_await is();
    } catch (const ApiHatasi &h) {
        if (!h.yanitsiz())
            throw;
        throw KuralHatasi("İnternet bağlantısı gerekli. " + nereyeBakilir);
    }
}
