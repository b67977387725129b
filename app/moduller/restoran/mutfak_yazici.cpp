#include "mutfak_yazici.h"

#include "ag_yazicisi.h"
#include "cekirdek/arka_plan.h"
#include "cekirdek/bekleme.h"
#include "mutfak_fisi.h"
#include "ortak/json_listesi.h"

using namespace std::chrono_literals;

static constexpr auto ilkAra = 1s;

static QString yol(const QString &id, const char *islem)
{
    return "restoran/mutfak/fisler/" + ApiIstemci::parca(id) + '/' + islem;
}

MutfakYazici::MutfakYazici(Kap &kap) : api(apiSaglayici(kap)), ara(ilkAra)
{
    saat.setSingleShot(true);
    connect(&saat, &QTimer::timeout, this, [this] {
        for (const Fis &fis : std::exchange(bildirilecekler, {}))
            (void)basildiDe(fis);
    });
}

Gorev<bool> MutfakYazici::fisBas(QString id) { co_return (co_await bas(id)).basildi; }

Gorev<MutfakYazici::Sonuc> MutfakYazici::bas(QString id)
{
    if (const auto suren = eldekiler.value(id)) {
        co_await suren->bitti.future();
        co_return suren->sonuc;
    }
    const auto basim = std::make_shared<Basim>();
    basim->bitti.start();
    eldekiler.insert(id, basim);
    basim->sonuc = co_await alVeBas(id);
    if (!basim->sonuc.basildi)
        eldekiler.remove(id);
    basim->bitti.finish();
    co_return basim->sonuc;
}

Gorev<MutfakYazici::Sonuc> MutfakYazici::yenidenBas(QString id)
{
    if (!eldekiler.contains(id)) // what this device still has in hand comes out anyway
        co_await api.post(yol(id, "yeniden"), QJsonObject{{"vazgec", false}});
    co_return co_await bas(id);
}

Gorev<> MutfakYazici::vazgec(QString id) { co_await api.post(yol(id, "yeniden"), QJsonObject{{"vazgec", true}}); }

// The same device may claim a ticket again, so a short gap in the network costs no paper.
Gorev<QJsonObject> MutfakYazici::al(QString id)
{
    for (const QDeadlineTimer son(3s);;) {
        try {
            co_return co_await api.post(yol(id, "al"), {}, 10s);
        } catch (const ApiHatasi &h) {
            if (h.reddedildi() || h.oturumDegisti() || son.hasExpired())
                throw;
        }
        QTimer ara;
        ara.setSingleShot(true);
        ara.start(400ms);
        co_await QtFuture::connect(&ara, &QTimer::timeout);
    }
}

Gorev<MutfakYazici::Sonuc> MutfakYazici::alVeBas(QString id)
{
    const Fis fis{id, api.sirketId, QDeadlineTimer(4s)};
    QPromise<void> alindi;
    alindi.start();
    const QFuture<void> onceki = std::exchange(sonAlinan, alindi.future());

    QString neden;
    try {
        const QJsonObject alinan = co_await al(id);
        // Claims are answered in any order, and a cancellation must not come out before its order.
        if (!onceki.isFinished())
            co_await sonunaKadar(onceki, QDeadlineTimer(3s));
        Gorev<> baski = fisiYazdir(fis, alinan); // has its place in the queue from here on
        alindi.finish();
        co_await std::move(baski);
        (void)basildiDe(fis);
        co_return Sonuc{.basildi = true};
    } catch (const ApiHatasi &h) { // it isn't ours, or nobody knows: then the service asks a person
        co_return Sonuc{.baskasinda = h.durumKodu == 409, .neden = h.mesaj};
    } catch (const YaziciKesildi &h) {
        // Not reported: what failed is printed elsewhere by itself, and what nobody has heard of is left to a person.
        co_return Sonuc{.neden = h.mesaj};
    } catch (const std::exception &) {
        neden = hataMetni(std::current_exception());
    }
    if (api.sirketId == fis.sirketId) {
        try {
            co_await api.post(yol(id, "sonuc"), QJsonObject{{"basarili", false}, {"hata", neden.left(400)}});
        } catch (const ApiHatasi &) { // the service lists what it hears nothing of
        }
    }
    co_return Sonuc{.neden = neden};
}

Gorev<> MutfakYazici::fisiYazdir(Fis fis, QJsonObject alinan)
{
    const MutfakFisi icerik(alinan);
    const QJsonObject istasyon = alinan["istasyon"].toObject();
    const QString tur = istasyon["yazici_tur"].toString();
    if (tur == "ag") {
        const QString ip = istasyon["ip"].toString().trimmed();
        const QString port = alanMetni(istasyon, "port");
        const int no = port.isEmpty() ? 9100 : port.toInt();
        co_await sirayla(fis, ip + ':' + QString::number(no), [=] { return soketeYaz(ip, no, escposFisi(icerik)); });
    } else if (tur == "sistem") {
        const QString yazici = istasyon["yazici_adi"].toString();
        co_await sirayla(fis, yazici, [this, icerik, yazici]() -> Gorev<> {
            const BaskiBelgesi belge = co_await arkaPlanda([icerik] { return mutfakFisiPdf(icerik); });
            if (!sistemYazicisi || !co_await sistemYazicisi(yazici, belge))
                throw MesajliHata("Yazıcı fişi kabul etmedi (" + yazici + ").");
        });
    } else {
        throw MesajliHata("İstasyonun yazıcısı yok.");
    }
}

Gorev<> MutfakYazici::sirayla(Fis fis, QString yazici, std::function<Gorev<>()> yaz)
{
    if (const auto sira = siralar.find(yazici); sira != siralar.end()) {
        QPromise<void> soz;
        soz.start();
        const QFuture<void> yer = soz.future();
        sira->second.push_back(std::move(soz));
        co_await yer;
    } else {
        siralar[yazici];
    }
    const auto sonraki = qScopeGuard([ben = QPointer(this), yazici] {
        if (!ben)
            return;
        auto &bekleyenler = ben->siralar[yazici];
        if (bekleyenler.empty()) {
            ben->siralar.erase(yazici);
            return;
        }
        bekleyenler.front().finish();
        bekleyenler.pop_front();
    });
    if (fis.sahiplik.hasExpired()) { // somebody may have taken it for lost, and printed it elsewhere
        if (api.sirketId != fis.sirketId)
            throw ApiHatasi(0, "OTURUM_DEGISTI", "Fiş, şirket değiştiği için basılmadı.");
        co_await api.post(yol(fis.id, "al"), {}, 10s);
    }
    try {
        co_await yaz();
    } catch (const YaziciyaUlasilamadi &) {
        // Each of them would wait as long for nothing, and the service would hear of it late.
        for (QPromise<void> &b : std::exchange(siralar[yazici], {})) {
            b.setException(std::current_exception());
            b.finish();
        }
        throw;
    }
}

// Repeated until the service has heard it: a dish whose paper is said to be missing would be cooked once more.
Gorev<> MutfakYazici::basildiDe(Fis fis)
{
    bool bitti = false;
    if (api.sirketId == fis.sirketId) {
        try {
            co_await api.post(yol(fis.id, "sonuc"), QJsonObject{{"basarili", true}});
            bitti = true;
        } catch (const ApiHatasi &h) {
            bitti = h.kesinRed();
        }
    }
    if (bitti) {
        ara = ilkAra;
        eldekiler.remove(fis.id);
        co_return;
    }
    bildirilecekler << fis;
    if (!saat.isActive()) {
        saat.start(ara);
        ara = std::min<std::chrono::milliseconds>(ara * 2, 8s);
    }
}

void mutfakFisleriniBas(Kap &kap, const QJsonValue &idler)
{
    gorev::yazimDisinda([&] {
        for (const QString &id : metinler(idler.toArray()))
            (void)mutfakYaziciSaglayici(kap).fisBas(id);
    });
}
