#include "fatura_turleri.h"

using namespace Qt::StringLiterals;

namespace {
struct TurTanimi {
    QString kod;
    QString ad;
    BelgeGrubu grup = BelgeGrubu::fatura;
    bool satisYonu = false;
    QStringList hedefler = {};
    QString yetki = {}; // the part of its rights before the action
};
} // namespace

static const QList<TurTanimi> &turTanimlari()
{
    static const QList<TurTanimi> hepsi{
        {u"satis_faturasi"_s, u"Satış Faturası"_s, BelgeGrubu::fatura, true, {}, u"fatura.satis"_s},
        {u"alis_faturasi"_s, u"Alış Faturası"_s, BelgeGrubu::fatura, false, {}, u"fatura.alis"_s},
        {u"masraf_faturasi"_s, u"Masraf Faturası"_s, BelgeGrubu::fatura, false, {}, u"fatura.masraf"_s},
        {u"satis_fisi"_s, u"Satış Fişi"_s, BelgeGrubu::fatura, true, {}, u"fatura.fis"_s},
        {u"mustahsil_makbuzu"_s, u"Müstahsil Makbuzu"_s, BelgeGrubu::fatura, false, {}, u"fatura.alis"_s},
        {u"satis_irsaliyesi"_s,
         u"Satış İrsaliyesi"_s,
         BelgeGrubu::irsaliye,
         true,
         {u"satis_faturasi"_s},
         u"irsaliye"_s},
        {u"alis_irsaliyesi"_s, u"Alış İrsaliyesi"_s, BelgeGrubu::irsaliye, false, {u"alis_faturasi"_s}, u"irsaliye"_s},
        {u"alinan_siparis"_s,
         u"Alınan Sipariş"_s,
         BelgeGrubu::siparis,
         true,
         {u"satis_irsaliyesi"_s, u"satis_faturasi"_s},
         u"siparis"_s},
        {u"verilen_siparis"_s,
         u"Verilen Sipariş"_s,
         BelgeGrubu::siparis,
         false,
         {u"alis_irsaliyesi"_s, u"alis_faturasi"_s},
         u"siparis"_s},
        {u"verilen_teklif"_s, u"Verilen Teklif"_s, BelgeGrubu::teklif, true, {u"alinan_siparis"_s}, u"teklif"_s},
        {u"alinan_teklif"_s, u"Alınan Teklif"_s, BelgeGrubu::teklif, false, {u"verilen_siparis"_s}, u"teklif"_s},
        {u"servis_fisi"_s, u"Servis Fişi"_s, BelgeGrubu::servis, true, {u"satis_faturasi"_s}, u"servis"_s},
    };
    return hepsi;
}

static const TurTanimi &tanim(const QString &tur)
{
    static const TurTanimi bilinmeyen{.kod = {}, .ad = {}, .yetki = u"fatura.fis"_s};
    const auto bulunan = std::ranges::find(turTanimlari(), tur, &TurTanimi::kod);
    return bulunan == turTanimlari().end() ? bilinmeyen : *bulunan;
}

BelgeGrubu BelgeGrubu::turden(const QString &tur) { return tanim(tur).grup; }

QString BelgeGrubu::baslik() const
{
    static const QString basliklar[] = {u"Fatura"_s, u"İrsaliye"_s, u"Sipariş"_s, u"Teklif"_s, u"Servis"_s};
    return basliklar[grup];
}

QStringList BelgeGrubu::turler() const
{
    QStringList sonuc;
    for (const TurTanimi &t : turTanimlari())
        if (t.grup == grup)
            sonuc << t.kod;
    return sonuc;
}

QString faturaTurAdi(const QString &tur)
{
    const QString &ad = tanim(tur).ad;
    return ad.isEmpty() ? tur : ad;
}

bool satisTuru(const QString &tur) { return tur == "satis_faturasi"_L1 || tur == "satis_fisi"_L1; }
bool satisYonu(const QString &tur) { return tanim(tur).satisYonu; }
bool hareketsizTur(const QString &tur) { return tanim(tur).grup >= BelgeGrubu::siparis; }
bool irsaliyeTuru(const QString &tur) { return tanim(tur).grup == BelgeGrubu::irsaliye; }
QStringList donusumHedefleri(const QString &tur) { return tanim(tur).hedefler; }

QString durumAlani(const QString &tur)
{
    switch (BelgeGrubu::turden(tur)) {
    case BelgeGrubu::siparis:
        return u"siparis"_s;
    case BelgeGrubu::teklif:
        return u"teklif"_s;
    case BelgeGrubu::servis:
        return u"servis"_s;
    default:
        return {};
    }
}

FaturaYetkileri faturaYetkileri(const QString &tur)
{
    const QString &y = tanim(tur).yetki;
    const QString olustur = y + ".olustur"_L1;
    if (y == "fatura.fis"_L1) // a right to create them is all that there is
        return {olustur, olustur, olustur, olustur};
    if (y == "fatura.masraf"_L1)
        return {y + ".goruntule"_L1, olustur, olustur, olustur};
    return {y + ".goruntule"_L1, olustur, y + ".duzenle"_L1, y + ".sil"_L1};
}
