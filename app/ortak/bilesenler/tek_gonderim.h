// For what the server would do a second time. When no answer came, it may have been done all the same: so it is looked
// up there before it is sent again.
#pragma once
#include "cekirdek/api/api_istemci.h"

// Wherever an answer gets lost, the user reads in the same words what is certain, what isn't, and what to do now.
inline const QString yanitGelmedi = QStringLiteral("Sunucudan yanıt gelmedi.");

// Says it for what nobody can look up.
inline Gorev<QJsonObject> belirsizseSoyle(Gorev<QJsonObject> istek, QString bilinmeyen)
{
    try {
        co_return co_await std::move(istek);
    } catch (const ApiHatasi &h) {
        if (h.reddedildi() || h.oturumDegisti())
            throw;
        throw KuralHatasi((h.yanitsiz() ? yanitGelmedi : h.mesaj) + ' ' + bilinmeyen);
    }
}
inline Gorev<QJsonObject> destekTalebi(Gorev<QJsonObject> istek)
{
    return belirsizseSoyle(
        std::move(istek),
        "Talebin ulaşıp ulaşmadığı bilinmiyor; yeniden göndermeden önce Ayarlar › Destek ekranına bakın.");
}

class TekGonderim {
public:
    using Is = std::function<Gorev<>()>;
    using Yapilmis = std::function<Gorev<bool>()>; // asks the server

    explicit TekGonderim(const QString &yanitYok = yanitGelmedi) : yanitYok(yanitYok) {}
    Gorev<> gonder(Is is, Yapilmis yapilmis) { return yurut(belirsiz, yanitYok, std::move(is), std::move(yapilmis)); }

private:
    static Gorev<> yurut(std::shared_ptr<bool> belirsiz, QString yanitYok, Is is, Yapilmis yapilmis)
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
            throw KuralHatasi((h.yanitsiz() ? yanitYok : h.mesaj) +
                              " İşlemin yapılıp yapılmadığı bilinmiyor; yeniden denediğinizde önce buna bakılır.");
        }
    }

    const QString yanitYok;
    const std::shared_ptr<bool> belirsiz = std::make_shared<bool>(false);
};
