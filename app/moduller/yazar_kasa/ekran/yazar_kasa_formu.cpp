/*
 * Builds two forms over JSON the caller already holds: one for a device's own data, one that ties
 * VAT rates to the device's departments. Each gathers its fields into one JSON body, sends it
 * through yaz and ends with true only when that gives a result. Both work on copies, so the
 * caller's JSON stays as it was after a save.
 */
#include "yazar_kasa_formu.h"

#include "cekirdek/json.h"
#include "cekirdek/saglayicilar.h"
#include "moduller/banka/banka_hesaplari.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/sunucu_kaydi.h"

QString cihazYolu(const QJsonObject &cihaz)
{
    return "yazar-kasa/cihazlar/" + ApiIstemci::parca(cihaz["id"].toString());
}

// ---------------------------------------------------------------- its data
namespace {
class CihazFormu : public FormPenceresi<> {
public:
    CihazFormu(Kap &kap, const QJsonObject &cihaz, const QJsonObject &kayitli);

private:
    void poslariDoldur(const Satirlar &poslar);
    bool dogrula() override;
    Gorev<bool> kaydet() override;

    // Gets the device's id, empty for a new one, and the known devices at construction; kaydet
    // later hands it the fields alone.
    SunucuKaydi kayit;
    SecimAlani<> *marka;
    MetinAlani *ad;
    MetinAlani *model;
    MetinAlani *cihazNo;
    SecimAlani<> *pos;
    OnayKutusu *aktif;
};
} // namespace

// The brand of a device stays on offer there, whatever has become of it.
static Secenekler<QString> markaSecenekleri(const QList<QJsonObject> &markalar, const QJsonObject &cihaz)
{
    Secenekler<QString> secenekler;
    // A brand is offered when it is ready or when the device already has it. A new device has no
    // brand to match, so it sees the ready ones alone.
    for (const QJsonObject &m : markalar)
        if (json::bayrak(m["hazir"]) || m["kod"] == cihaz["saglayici"])
            secenekler.append({m["kod"].toString(), m["ad"].toString()});
    return secenekler;
}

CihazFormu::CihazFormu(Kap &kap, const QJsonObject &cihaz, const QJsonObject &kayitli)
    : FormPenceresi({.baslik = cihaz.isEmpty() ? "Yeni Yazar Kasa" : "Yazar Kasa: " + cihaz["ad"].toString(),
                     .ikon = "hizli_satis",
                     .renk = R::turuncu})
    , kayit(kap,
            {.yol = "yazar-kasa/cihazlar", .liste = "cihazlar", .ayiran = {"saglayici", "ad"}, .kimlikYolda = true},
            cihaz["id"].toString(), nesneler(kayitli["cihazlar"]))
{
    // Going through QVariant reads a number as text too, where QJsonValue::toString() would give
    // an empty string. A field that is absent becomes empty.
    const auto metin = [&](const char *alan) { return cihaz[QLatin1String(alan)].toVariant().toString(); };
    const auto secenekler = markaSecenekleri(nesneler(kayitli["saglayicilar"]), cihaz);
    // With no brand on offer first() would have nothing to return, so the field then starts empty.
    const QString ilkMarka = secenekler.isEmpty() ? QString() : secenekler.first().first;
    marka = new SecimAlani<>("Marka", secenekler,
                             {.deger = cihaz.isEmpty() ? ilkMarka : metin("saglayici"), .zorunlu = true});
    // The brand can be chosen only while the device is new; kaydet still sends it from the
    // disabled field later.
    marka->setEnabled(cihaz.isEmpty());
    ad = new MetinAlani("Cihaz adı", {.deger = metin("ad"), .zorunlu = true, .yerTutucu = "Ör. Kasa 1", .uzunluk = 60});
    model = new MetinAlani("Model", {.deger = metin("model"), .uzunluk = 40});
    cihazNo = new MetinAlani("Cihaz / terminal no", {.deger = metin("cihaz_no"), .uzunluk = 60});
    // Starts without options but with the stored id, which poslariDoldur compares with the list
    // once that is there.
    pos = new SecimAlani<>("Kart ödemeleri hangi POS'a yazılsın", {}, {.deger = metin("pos_id")});
    aktif = new OnayKutusu("Kullanımda", cihaz.isEmpty() || json::bayrak(cihaz["aktif"]));
    govdeVer(new AlanIzgarasi(2, {marka, ad, model, cihazNo, genisAlan(pos), aktif}));
    ilkOdakVer(ad);
    poslarSaglayici(kap).izle(this, [this](const Satirlar &poslar) { poslariDoldur(poslar); });
}

void CihazFormu::poslariDoldur(const Satirlar &poslar)
{
    // The empty id leads the list and means that the device has no POS of its own; kaydet sends it
    // as null.
    Secenekler<QString> secenekler{{"", "Satışta seçilen POS"}};
    // An empty choice always has its option. Otherwise the loop must find it: a stored "7" with
    // only "3" and "5" in the list leaves this false, and the field goes back to the empty id.
    bool var = pos->deger().isEmpty();
    for (const Satir &p : poslar) {
        secenekler.append({p.metin("id"), p.metin("tanim")});
        var |= p.metin("id") == pos->deger();
    }
    pos->setSecenekler(secenekler);
    if (!var) // it is no longer in use
        pos->setDeger("");
}

bool CihazFormu::dogrula()
{
    // This only adds a message; whether the form may be saved is for the base class to say.
    if (!ad->dogrula())
        bildir(this, "Cihaz adı yazın.", RozetTuru::uyari);
    return FormPenceresi::dogrula();
}

Gorev<bool> CihazFormu::kaydet()
{
    // A choice that was left empty goes out as null and not as an empty id.
    const auto metinYaDaYok = [](const QString &metin) { return metin.isEmpty() ? QJsonValue() : QJsonValue(metin); };
    const QJsonObject veri{{"saglayici", metinYaDaYok(marka->deger())}, {"ad", ad->deger().trimmed()},
                           {"model", model->deger().trimmed()},         {"cihaz_no", cihazNo->deger().trimmed()},
                           {"pos_id", metinYaDaYok(pos->deger())},      {"aktif", aktif->deger()}};
    // The body is copied into the call. No result means the save did not go through, and the form
    // is told so with false.
    const auto sonuc = co_await yaz(this, [=, this] { return kayit.gonder(veri); });
    co_return sonuc.has_value();
}

Gorev<bool> yazarKasaFormuAc(QWidget *kimden, Kap &kap, QJsonObject cihaz, QJsonObject kayitli)
{
    return formAc(kimden, new CihazFormu(kap, cihaz, kayitli));
}

// ---------------------------------------------------------------- its departments
static SecimAlani<int> *kisimAlani(const QJsonObject &cihaz, int oran)
{
    // The mapping is keyed by the rate as text, such as "20". A rate without an entry reads as 0,
    // which is also the value of the unmatched option.
    const int secili = cihaz["kdv_esleme"][QString::number(oran)].toVariant().toInt();
    Secenekler<int> secenekler{{0, "Eşleşmedi"}};
    bool var = false;
    for (const QJsonValue &k : cihaz["kisimlar"].toArray()) {
        const int no = k["no"].toVariant().toInt();
        // Only departments that carry this very rate are offered for it.
        if (ond(k["kdv_orani"].toVariant()) != oran)
            continue;
        secenekler.append({no, QString("%1 · %2").arg(no).arg(k["ad"].toString())});
        var |= no == secili;
    }
    // A mapping that no longer fits falls back to 0. If rate 10 points to department 3 and that
    // department now carries 20, it is not among the options, so the field shows unmatched and
    // saving drops the entry.
    return new SecimAlani<int>(QString("KDV %%1 ürünler").arg(oran), secenekler, {.deger = var ? secili : 0});
}

Gorev<bool> kdvEslemeFormuAc(QWidget *kimden, Kap &kap, QJsonObject cihaz)
{
    QList<std::pair<int, SecimAlani<int> *>> alanlar;
    auto *govde = new AlanIzgarasi(2, {});
    // Each field is kept with its rate, for the field itself does not know which one it stands for
    // when the body is built.
    for (const int oran : {0, 1, 10, 20}) {
        alanlar.append({oran, kisimAlani(cihaz, oran)});
        govde->ekle(alanlar.last().second);
    }
    return formAc(kimden,
                  {.baslik = "KDV Eşleme: " + cihaz["ad"].toString(), .ikon = "hizli_satis", .renk = R::turuncu}, govde,
                  [alanlar, &api = apiSaglayici(kap), yol = cihazYolu(cihaz) + "/kdv"]() -> Gorev<bool> {
                      QJsonObject esleme;
                      // Unmatched rates are left out instead of being sent as 0: with 2 chosen for
                      // rate 10, 1 for rate 20 and nothing for the others, the body holds {"10":
                      // 2, "20": 1}.
                      for (const auto &[oran, alan] : alanlar)
                          if (alan->deger())
                              esleme[QString::number(oran)] = alan->deger();
                      // There is no form object to name in this lambda, so the first field serves
                      // as the widget that yaz needs.
                      const auto sonuc = co_await yaz(
                          alanlar.first().second, [&api, yol, esleme] { return api.put(yol, {{"esleme", esleme}}); });
                      co_return sonuc.has_value();
                  });
}
