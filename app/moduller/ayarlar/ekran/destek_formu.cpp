/*
 * Shows one talk with support and sends a message to it, or starts a new talk when the number is
 * 0. The constructor starts oku for an existing talk, and kaydet calls it again if nothing has
 * been read by then. The count of messages read, okunan, marks where new ones begin. TekGonderim
 * gets two jobs from kaydet: one sends, the other looks at the service for the same message, so
 * that a doubtful sending can be settled.
 */
#include "destek_formu.h"

#include "cekirdek/saglayicilar.h"

static QString zaman(const QJsonValue &deger) { return Bicim::tarihSaat(deger.toVariant()); }

namespace {
// Refuses a message of blanks alone, as kaydet trims it and would send nothing.
class MesajAlani : public CokSatirAlani {
public:
    using CokSatirAlani::CokSatirAlani;

protected:
    QString kusur() const override { return deger().trimmed().isEmpty() ? "Mesaj boş olamaz." : QString(); }
};
} // namespace

// The user's own messages stand on the right in a stronger tint, the others on the left.
static QLayout *balon(const QJsonValue &m)
{
    const bool ben = m["ben"].toBool();
    auto *kutu = new Cizim({}, [ben](QPainter &p, const QRectF &r) {
        yuvarlak(p, r, 10, R::saydam(R::marka, ben ? .12 : .05), R::saydam(R::marka, .22));
    });
    kutu->setLayout(pay(sutun({new Yazi(m["yazan"].toString() + " · " + zaman(m["zaman"]), yaziTipi(11.5), R::ikincil),
                               (new Yazi(m["mesaj"].toString(), yaziTipi(13)))->sarili()->secilebilir()},
                              4),
                        12, 8, 12, 10));
    kutu->setMaximumWidth(520);
    return ben ? satir({esnek(), esnek(kutu, 1000)}) : satir({esnek(kutu, 1000), esnek()});
}

DestekFormu::DestekFormu(Kap &kap, int no, int sonNo)
    : FormPenceresi({.baslik = no ? QString("#%1 ").arg(no) : QString("Yeni Destek Talebi"),
                     .ikon = "zil",
                     .genislik = 680,
                     .kaydetMetni = "Gönder"})
    , kap(kap)
    , no(no)
    , sonNo(sonNo)
    , mesaj(new MesajAlani(no ? "Yanıtınız" : "Mesajınız", {.zorunlu = true, .uzunluk = 10000, .satir = 6}))
    , mesajlar(sutun({}, 10))
{
    auto *govde = sutun({mesajlar}, 14);
    // Only a new talk has a subject field; kaydet tests the pointer.
    if (!no)
        govde->addWidget(konu = new MetinAlani("Konu", {.zorunlu = true, .uzunluk = 190}));
    govde->addWidget(mesaj);
    govdeVer(govde);
    if (no)
        (void)oku();
}

Gorev<> DestekFormu::oku()
{
    try {
        const QJsonObject yanit = co_await apiSaglayici(kap).get("destek/" + QString::number(no));
        // The first load may still be running when kaydet starts a second. Whichever comes later
        // stops here, so the messages are not added twice.
        if (okunan)
            co_return;
        baslikVer(QString("#%1 ").arg(no) + yanit["talep"]["konu"].toString());
        const QJsonArray gelen = yanit["mesajlar"].toArray();
        okunan = gelen.size();
        for (const QJsonValue &m : gelen)
            mesajlar->addLayout(balon(m));
    } catch (const std::exception &) {
        // okunan stays empty after a failure, and kaydet goes by that.
        hataGoster(this);
        co_return;
    }
    // Waits for the event loop, so that the new messages can be laid out first. With mesaj as the
    // context, nothing runs once the field is gone.
    QTimer::singleShot(0, mesaj, [this] { // the field stays in view below a long talk
        for (QWidget *w = mesaj->parentWidget(); w; w = w->parentWidget())
            if (auto *kaydirma = qobject_cast<QScrollArea *>(w))
                return kaydirma->ensureWidgetVisible(mesaj);
    });
}

// By this side, after the messages that were read; as the last word where none could be read.
static bool soylendi(const QJsonArray &mesajlar, std::optional<qsizetype> okunan, const QString &metin)
{
    // Starts after the messages already read, so an older one with the same text does not count:
    // with 4 read, the search begins at index 4.
    for (qsizetype i = okunan.value_or(std::max<qsizetype>(0, mesajlar.size() - 1)); i < mesajlar.size(); ++i)
        if (mesajlar[i]["ben"].toBool() && mesajlar[i]["mesaj"] == metin)
            return true;
    return false;
}

Gorev<DestekFormu::Sonuc> DestekFormu::kaydet()
{
    if (no && !okunan) { // without them nobody could tell later whether this one has arrived
        co_await oku();
        if (!okunan)
            co_return false;
    }
    ApiIstemci &api = apiSaglayici(kap);
    // Trimmed once for both jobs, since the check compares the exact text that was sent.
    const QString metin = mesaj->deger().trimmed();
    const QString baslik = konu ? konu->deger().trimmed() : QString();
    const TekGonderim::Is gonder = [&api, no = no, metin, baslik]() -> Gorev<> {
        if (no)
            co_await api.post("destek/" + QString::number(no), QJsonObject{{"mesaj", metin}});
        else
            co_await api.post("destek", QJsonObject{{"konu", baslik}, {"mesaj", metin}});
    };
    const TekGonderim::Yapilmis yapilmis = [&api, no = no, sonNo = sonNo, okunan = okunan.value_or(0), metin,
                                            baslik]() -> Gorev<bool> {
        // A new talk has no number yet, so it is sought by subject among the numbers above sonNo,
        // and the highest is taken. With sonNo 41 and the subject found at 40, 42 and 43, that is
        // 43. If it stays 0, nothing has arrived.
        int aranan = no;
        if (!no)
            for (const QJsonValue &t : (co_await api.get("destek"))["talepler"].toArray())
                if (t["konu"] == baslik && t["id"].toInt() > sonNo)
                    aranan = std::max(aranan, t["id"].toInt());
        if (!aranan)
            co_return false;
        co_return soylendi((co_await api.get("destek/" + QString::number(aranan)))["mesajlar"].toArray(), okunan,
                           metin);
    };
    co_return co_await yaz(
        this, [=, this] { return gonderim.gonder(gonder, yapilmis); }, "Mesajınız destek ekibine iletildi.");
}
