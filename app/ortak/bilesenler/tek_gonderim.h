// For what the server would do a second time. When no answer came, it may have been done all the same: so it is looked
// up there before it is sent again.
#pragma once
#include "cekirdek/api/api_istemci.h"

// Says what is unknown when no good answer came, for what nobody can look up.
inline Gorev<QJsonObject> belirsizseSoyle(Gorev<QJsonObject> istek, QString bilinmeyen)
{
    try {
        co_return co_await std::move(istek);
    } catch (const ApiHatasi &h) {
        if (h.reddedildi() || h.oturumDegisti())
            throw;
        throw KuralHatasi((h.yanitsiz() ? "İnternet bağlantısı gerekli." : h.mesaj) + ' ' + bilinmeyen);
    }
}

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
            gonderildi = *belirsiz = true; // from here on
            co_await is();
            *belirsiz = false;
        } catch (const ApiHatasi &h) {
            if (gonderildi && h.reddedildi()) // a refused look-up says nothing of what was sent before
                *belirsiz = false;
            if (!*belirsiz || h.oturumDegisti())
                throw;
            const QString neden = h.yanitsiz() ? QString("İnternet bağlantısı gerekli. Yanıt gelmediği için")
                                               : h.mesaj + " Bu yüzden";
            throw KuralHatasi(neden + " ulaşıp ulaşmadığı bilinmiyor; yeniden denediğinizde önce buna bakılır.");
        }
    }

    const std::shared_ptr<bool> belirsiz = std::make_shared<bool>(false);
};
