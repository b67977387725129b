// How a company sells meat, for all its devices.
#include "servis.h"

using namespace Qt::StringLiterals;
using namespace servis;

// Checks how a company sells meat, from one stock or from separate ones, along with the links from
// parts to main cards, and stores both as one JSON setting in its books once every check has
// passed.
static Cevap satisYontemi(Servis &, const Cagri &c)
{
    yetkiIste(c, u"kesimhane.tanim"_s);
    const QString yontem = c.veri["yontem"].toString();
    if (yontem != "tek"_L1 && yontem != "ayri"_L1)
        throw ServisHatasi(422, u"GECERSIZ_YONTEM"_s, u"Satış yöntemi okunamadı."_s);
    // Keyed by the part, so a part has one main card; sent twice, the last link counts.
    QJsonObject baglar; // from a part to its main card
    for (const QJsonValue bag : c.veri["baglar"].toArray()) {
        const QString parca = bag["parca_id"].toString();
        const QString ana = bag["ana_id"].toString();
        if (!c.defter->icerir(u"stoklar"_s, parca) || !c.defter->icerir(u"stoklar"_s, ana))
            throw ServisHatasi(422, u"STOK_YOK"_s, u"Bağlanan kartlardan biri bulunamadı."_s);
        baglar[parca] = ana;
    }
    // Runs after all links are read, since they may come in any order. With A to B and B to C, the
    // main card B is also a part and is refused; so is a card linked to itself.
    for (const QJsonValue ana : std::as_const(baglar))
        if (baglar.contains(ana.toString()))
            throw ServisHatasi(422, u"ZINCIR"_s, u"Bir ana et kartı başka bir karta parça olarak bağlanamaz."_s);
    if (yontem == "tek"_L1 && baglar.isEmpty())
        throw ServisHatasi(422, u"PARCA_YOK"_s, u"Tek et stoğu için en az bir parça ekleyin."_s);
    const QJsonObject ayar{{"yontem", yontem}, {"baglar", baglar}};
    c.defter->ayarla(u"et_satis_yontemi"_s, QString::fromUtf8(QJsonDocument(ayar).toJson(QJsonDocument::Compact)));
    return QJsonObject();
}

QList<Uc> servis::kesimhaneUclari() { return {{"POST", u"et-entegre/satis-yontemi"_s, Uc::sirkete, satisYontemi}}; }
