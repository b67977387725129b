// Exchange rates: those of the central bank, fetched when somebody asks, and those that users enter. They are the same
// for every company, and reach the devices with the pull.
#include "servis.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;
using namespace servis;

static constexpr const char *dovizler[] = {"USD", "EUR", "GBP"};
static const QString yetki = u"doviz.duzenle"_s;

static QDate isGunu(QDate gun) // the bank has no rates at weekends
{
    return gun.addDays(-std::max(0, gun.dayOfWeek() - 5));
}

// What the bank says of a day: always the same, and a little more or less than the time before.
static Ondalik bankaKuru(Defter &defter, const QString &gun, const QString &kod)
{
    const auto son = defter.vt.tek("SELECT tarih, satis FROM doviz_kurlari WHERE kod = ? AND kaynak = 'tcmb' AND"
                                   " tarih <= ? ORDER BY tarih DESC LIMIT 1",
                                   {kod, gun});
    if (!son)
        return kod == "USD"_L1 ? 40 : kod == "EUR"_L1 ? 46 : 54;
    if (son->metin("tarih") == gun)
        return ond((*son)["satis"]);
    const qint64 fark = QDate::fromString(gun, Qt::ISODate).toJulianDay() * 7919 % 97 - 45;
    return ond((*son)["satis"]) + Ondalik::basamakli(fark * 20, 4);
}

static Cevap tcmb(Servis &servis, const Cagri &c)
{
    yetkiIste(c, yetki);
    QString gun = Bicim::sunucuTarih(isGunu(servis.tcmbGunu.isValid() ? servis.tcmbGunu : QDate::currentDate()));
    if (servis.tcmbSessiz) {
        gun = (*c.defter->vt.tek("SELECT MAX(tarih) FROM doviz_kurlari WHERE kaynak = 'tcmb'"))[0].toString();
        if (gun.isEmpty())
            throw ServisHatasi(502, u"TCMB_YANITSIZ"_s, u"Merkez Bankası kur servisi yanıt vermiyor."_s);
    }
    int yazilan = 0;
    for (const char *kod : dovizler) {
        const Ondalik satis = bankaKuru(*c.defter, gun, kod);
        const Ondalik alis = satis - Ondalik::basamakli(350, 4);
        bool yazildi = false;
        for (const auto &defter : servis.defterler)
            yazildi |= defter->kurYaz(gun, kod, alis, satis, false);
        yazilan += yazildi;
    }
    return QJsonObject{{"tarih", gun}, {"yazilan", yazilan}, {"onbellek", servis.tcmbSessiz}};
}

static Cevap kur(Servis &servis, const Cagri &c)
{
    yetkiIste(c, yetki);
    const QString gun = c.veri["tarih"].toString();
    const QString kod = c.veri["kod"].toString();
    const Ondalik alis = ond(c.veri["alis"].toString());
    const Ondalik satis = ond(c.veri["satis"].toString());
    if (gun.size() != 10 || !QDate::fromString(gun, Qt::ISODate).isValid() ||
        std::ranges::none_of(dovizler, [&](const char *d) { return kod == QLatin1String(d); }) || !alis.pozitif() ||
        satis < alis)
        throw ServisHatasi(422, u"GECERSIZ_KUR"_s, u"Kur geçersiz."_s);
    for (const auto &defter : servis.defterler)
        defter->kurYaz(gun, kod, alis, satis, true);
    return QJsonObject{{"tamam", true}};
}

QList<Uc> servis::dovizUclari()
{
    return {
        {"POST", u"doviz/tcmb"_s, Uc::sirkete, tcmb},
        {"POST", u"doviz/kur"_s, Uc::sirkete, kur},
    };
}
