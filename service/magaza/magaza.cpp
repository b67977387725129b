/*
 * Joins the areas of the shop: it creates their tables, gathers their endpoints and runs the
 * requests that are bound with uc. Such a request passes through yurut, where a GET goes straight
 * to its function, while a change must first hold the right for its area and then runs inside one
 * write. Helpers for pictures and sorting are shared by the areas.
 */
#include "magaza.h"

#include "ortak/gorsel.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace magaza;

void magaza::tablolariKur(VtDosyasi &vt)
{
    for (const auto kur : {ayarTablolari, vitrinTablolari, uyeTablolari, urunTablolari, yaziTablolari, siparisTablolari,
                           pazaryeriTablolari})
        kur(vt);
}

static QString yetki(Gerek gerek)
{
    switch (gerek) {
    case Gerek::urun:
        return u"eticaret.urun"_s;
    case Gerek::icerik:
        return u"eticaret.icerik"_s;
    case Gerek::siparis:
        return u"eticaret.siparis"_s;
    case Gerek::ayarlar:
        return u"eticaret.ayarlar"_s;
    case Gerek::pazarUrun:
        return u"pazaryeri.urun"_s;
    case Gerek::pazarSiparis:
        return u"pazaryeri.siparis"_s;
    case Gerek::pazarAyarlar:
        return u"pazaryeri.ayarlar"_s;
    }
    return {};
}

Cevap magaza::yurut(Servis &servis, const Cagri &c, Gerek gerek, Islev islev)
{
    const Is is{servis, c, c.defter->vt};
    if (c.istek.yontem == "GET")
        return islev(is);
    // Asked before the write begins, so a refused change does not open one.
    yetkiIste(c, yetki(gerek));
    // The answer has to leave the lambda, and optional spares an empty Cevap to start with.
    std::optional<Cevap> cevap;
    is.vt.yazimda([&] { cevap = islev(is); });
    return *std::move(cevap);
}

QString magaza::onizleme(const QString &veri, QSize kutu)
{
    const QImage gorsel = Gorsel::oku(QByteArray::fromBase64(veri.toLatin1()));
    if (gorsel.isNull())
        throw ServisHatasi(422, u"GORSEL_OKUNAMADI"_s, u"Görsel okunamadı."_s);
    const QImage kucuk = Gorsel::sigdir(gorsel, kutu);
    // JPEG has no transparency, so pictures with an alpha channel become PNG.
    const QByteArray bayt =
        kucuk.hasAlphaChannel() ? Gorsel::png(kucuk) : Gorsel::jpeg(kucuk, 1 << 20, {85, 60}).value_or(QByteArray());
    return QString::fromLatin1(bayt.toBase64());
}

void magaza::sirala(const Is &is, const char *tablo)
{
    int sira = 0;
    // Numbers start at 1. Records that are not in the list keep their former sira.
    for (const QJsonValue &id : is.c.veri["idler"].toArray())
        is.vt.yaz(QByteArray("UPDATE ") + tablo + " SET sira = ? WHERE id = ?", {++sira, id.toString()});
}

QList<Uc> servis::magazaUclari()
{
    return magaza::ayarUclari() + vitrinUclari() + uyeUclari() + urunUclari() + yaziUclari() + siparisUclari() +
           pazaryeriUclari();
}
