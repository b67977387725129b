/*
 * Shows the customer groups of the shop and lets the user add, edit and delete them. What the
 * service sends ends in goster, which keeps the groups in a field and passes them to the rows; the
 * form is given that same list. A new group opens its form at once, while an existing one is read
 * again first, so that the form starts from its present state. What the user may do follows
 * icerik->izinli(), which is asked again whenever the permission changes.
 */
#include "musteri_gruplari_ekrani.h"

#include "cekirdek/json.h"
#include "eticaret_rengi.h"
#include "moduller/eticaret/uye.h"
#include "ortak/bilesenler/satir_listesi.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/sunucu_kaydi.h"
#include "ortak/simdiki_hali.h"

// One path serves for reading the list and for saving from the form; deleting appends the id, so
// group 7 is removed under "eticaret/grup/7".
static const QString grupYolu = "eticaret/grup";

// ---------------------------------------------------------------- one of them
namespace {
class MusteriGrubuFormu : public FormPenceresi<QJsonObject> { // closes with the service's new list
public:
    // An empty grup makes this the form for a new group, under another title. gruplar is the list
    // as the caller knows it and goes to kayit together with the id.
    MusteriGrubuFormu(Kap &kap, const QJsonObject &grup, const QList<QJsonObject> &gruplar)
        : FormPenceresi({.baslik = grup.isEmpty() ? "Yeni müşteri grubu" : "Grubu düzenle",
                         .ikon = "eticaret",
                         .renk = eticaretRengi})
        , kayit(kap, {.yol = grupYolu, .liste = "gruplar", .ayiran = {"ad"}}, alanMetni(grup, "id"), gruplar)
        , ad(new MetinAlani(
              "Grup adı",
              {.deger = alanMetni(grup, "ad"), .zorunlu = true, .yerTutucu = "Ör. Bayi, Toptancı", .uzunluk = 60}))
        , indirim(new TutarAlani("İndirim oranı (%)", {.deger = Bicim::ondalikCoz(grup["indirim"].toVariant())}))
        , aciklama(new MetinAlani("Açıklama", {.deger = alanMetni(grup, "aciklama"), .uzunluk = 200}))
        , cariOdeme(new OnayKutusu("Cari hesaba (açık hesap) alışveriş yapabilsin", json::bayrak(grup["cari_odeme"])))
    {
        // By the rule in this text the discounts follow one another and are not added up: 10% for
        // the group and a 10% coupon turn 100 into 90 and then 81, not 80.
        auto *ipucu =
            new Yazi("İndirim tüm ürünlerin satış fiyatına uygulanır; mağazada liste fiyatı üstü çizili, bayi "
                     "fiyatı görünür. Kuponla birlikte kullanılırsa ikisi art arda uygulanır. Cari hesaba "
                     "alışverişte cari kartındaki risk limiti kontrol edilir (0 = limit tanımsız).",
                     yaziTipi(12), R::ikincil);
        govdeVer(sutun({new AlanIzgarasi(2, {ad, indirim, genisAlan(aciklama)}), cariOdeme, ipucu->sarili()}, 12));
    }

protected:
    bool dogrula() override
    {
        // The name is trimmed before the test, so one made of spaces counts as missing. The checks
        // of the base class run only once there is a name.
        if (!ad->deger().trimmed().isEmpty())
            return FormPenceresi::dogrula();
        bildir(this, "Grup adını yazın.", RozetTuru::uyari);
        ad->girdi()->setFocus();
        return false;
    }

    Gorev<Sonuc> kaydet() override
    {
        // All four fields are sent each time, also the unchanged ones. A discount left blank goes
        // out as a default Ondalik, and the rate travels as the text from metin() rather than as a
        // floating-point number.
        const QJsonObject veri{{"ad", ad->deger().trimmed()},
                               {"aciklama", aciklama->deger().trimmed()},
                               {"indirim", indirim->deger().value_or(Ondalik()).metin()},
                               {"cari_odeme", cariOdeme->deger()}};
        // This method is no coroutine: it hands back the task of yaz and its locals end there. The
        // lambda therefore takes veri by value.
        return yaz(this, [=, this] { return kayit.gonder(veri); });
    }

private:
    SunucuKaydi kayit;
    MetinAlani *ad;
    TutarAlani *indirim;
    MetinAlani *aciklama;
    OnayKutusu *cariOdeme;
};
} // namespace

// ---------------------------------------------------------------- all of them
static SatirOzeti grupOzeti(const QJsonObject &grup)
{
    // An empty description is removed so that no separator is left at the front: "Toptan" with 12
    // members reads "Toptan · 12 üye", and without the description just "12 üye". The member part
    // has its suffix and so is never removed.
    QStringList alt{alanMetni(grup, "aciklama"), alanMetni(grup, "uye") + " üye"};
    alt.removeAll(QString());
    SatirOzeti ozet{.baslik = alanMetni(grup, "ad"), .altMetin = alt.join(" · ")};
    if (const QString oran = indirimOrani(grup); !oran.isEmpty())
        ozet.rozetler.append({oran + " indirim", RozetTuru::basari});
    if (json::bayrak(grup["cari_odeme"]))
        ozet.rozetler.append({"Cari hesaba alışveriş", RozetTuru::bilgi});
    return ozet;
}

MusteriGruplariEkrani::MusteriGruplariEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , yeni(new AracDugmesi("Yeni Grup", "arti", DugmeTuru::birincil, "F2"))
    , ilkGrup(new AracDugmesi("İlk grubu oluştur", "arti", DugmeTuru::birincil))
{
    // icerik is assigned only further down, because it is built around liste. The lambdas here
    // reach it through this when they are called, so nothing may call them before the constructor
    // has set it.
    const auto gorunur = [this](const QJsonObject &) { return icerik->izinli(); };
    liste = new SatirListesi(kabuk, {.baslik = "Gruplar",
                                     .renk = eticaretRengi,
                                     .ozetle = grupOzeti,
                                     .ac =
                                         [this](const QJsonObject &g) {
                                             // .gorunur belongs to the two action buttons only, so
                                             // opening a row has to ask for the permission itself.
                                             if (icerik->izinli())
                                                 ac(g);
                                         },
                                     .eylemler = {{.ikon = "duzenle",
                                                   .ad = "Düzenle",
                                                   .yap = [this](const QJsonObject &g) { ac(g); },
                                                   .gorunur = gorunur},
                                                  {.ikon = "sil",
                                                   .ad = "Sil",
                                                   .renk = R::hata,
                                                   .yap = [this](const QJsonObject &g) { sil(g); },
                                                   .gorunur = gorunur}},
                                     .rozetEni = 275});
    liste->bosVer(new BosDurum({"Henüz müşteri grubu yok",
                                "Bayi, Toptancı, Kurumsal gibi gruplar oluşturup indirim oranı verin. Üyeye grup "
                                "atadığınızda mağazada fiyatlar o oranda indirimli görünür.",
                                "cari"},
                               ilkGrup));
    icerik = new IcerikListesi(kap, {.yol = grupYolu, .goster = [this](const QJsonObject &yanit) { goster(yanit); }},
                               liste, "eticaret.siparis");
    setLayout(sutun({new SayfaBasligi(*this,
                                      {.baslik = "Müşteri Grupları",
                                       .altBaslik = "E-Ticaret › Müşteri Grupları",
                                       .ikon = "eticaret",
                                       .renk = eticaretRengi},
                                      {yeni}),
                     esnek(icerik)}));
    new KisayolKapsami(this, {{"F2", yeni}});
    // Both buttons, and F2 by way of the first, call ac with an empty object, which stands for a
    // new group.
    for (AracDugmesi *d : {yeni, ilkGrup})
        connect(d, &QAbstractButton::clicked, this, [this] { ac({}); });
    // The new button also waits for the list to be loaded, since the form is given the known
    // groups. The rows are refreshed because the answer of gorunur depends on the permission that
    // has just changed.
    icerik->izinDegisince([this] {
        yeni->setEnabled(icerik->izinli() && icerik->yuklendi());
        ilkGrup->setVisible(icerik->izinli());
        liste->tazele();
    });
}

void MusteriGruplariEkrani::goster(const QJsonObject &yanit)
{
    // Kept in the field as well as in the rows, because ac hands the whole list to the form and
    // looks up the edited group in it.
    gruplar = nesneler(yanit["gruplar"]);
    liste->ver(gruplar);
}

void MusteriGruplariEkrani::ac(const QJsonObject &grup)
{
    if (grup.isEmpty())
        return (void)icerik->ac([this] { return new MusteriGrubuFormu(kap, {}, gruplar); });
    // Others may have changed its discount since the list was read, and the form saves all of it.
    (void)icerik->getirVeAc(grupYolu, [=, this](const QJsonObject &yanit) {
        // The reply is taken over before the form is made, so that simdikiHali looks for the group
        // in the fresh list and not in the one read earlier. The capture copies grup, although it
        // came as a reference, so it outlasts this call while the reply is awaited.
        icerik->al(yanit);
        return new MusteriGrubuFormu(kap, simdikiHali(gruplar, grup), gruplar);
    });
}

// Name and member count are those last read. Both go into a single arg call, which replaces the
// markers in one pass, so a "%2" inside a group's name stays as it is. The id goes through
// ApiIstemci::parca before it becomes part of the path.
void MusteriGruplariEkrani::sil(const QJsonObject &grup)
{
    (void)icerik->sil("Grubu sil",
                      QString("\"%1\" silinsin mi? Bu gruptaki %2 üye grupsuz kalır (indirim almaz).")
                          .arg(alanMetni(grup, "ad"), alanMetni(grup, "uye")),
                      grupYolu + '/' + ApiIstemci::parca(alanMetni(grup, "id")));
}
