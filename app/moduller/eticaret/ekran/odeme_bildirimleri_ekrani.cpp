/*
 * Lists the payments that members have reported and settles the pending ones as processed or
 * rejected. The chosen chip decides which status is asked for, and each reply passes through
 * goster, which renews the pending count and the rows. isle opens a form for one report; the form
 * posts the new status with an optional note and closes with the reply, which then becomes the
 * content of the screen. Where there is no reply to show, the list is loaded again instead.
 */
#include "odeme_bildirimleri_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "eticaret_rengi.h"
#include "moduller/eticaret/uye.h"
#include "ortak/bilesenler/cip_secimi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/satir_listesi.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/bilesenler/tek_gonderim.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/yetki.h"

static const QString yetki = "eticaret.siparis";
static const QString bildirimYolu = "eticaret/odeme-bildirimi";
// These two are the status values in the service's data as well as the keys of the chips and
// badges, so they have to match what it sends. The third one, "red", is written out where it is
// used.
static const QString bekliyor = "bekliyor";
static const QString islendi = "islendi";

static QString tutarMetni(const QJsonObject &b) { return Bicim::tutar(b["tutar"].toVariant()) + " TL"; }

// Parts that are empty are dropped before joining, so a report with neither bank nor description
// gives the date and, say, "Cari C12". The prefix is added only to a code that exists; otherwise a
// bare "Cari " would survive the removal.
static QString ayrintilar(const QJsonObject &b)
{
    const QString cari = alanMetni(b, "cari_kod");
    QStringList sonuc{Bicim::tarih(b["tarih"].toVariant()), alanMetni(b, "banka"), alanMetni(b, "aciklama"),
                      cari.isEmpty() ? QString() : "Cari " + cari};
    sonuc.removeAll(QString());
    return sonuc.join(" · ");
}

static std::pair<QString, RozetTuru> rozet(const QString &durum)
{
    // Built once, at the first call. A status that is not in the table is shown by its raw value
    // in a neutral badge instead of being hidden.
    static const QHash<QString, std::pair<QString, RozetTuru>> rozetler{{bekliyor, {"Bekliyor", RozetTuru::uyari}},
                                                                        {islendi, {"İşlendi", RozetTuru::basari}},
                                                                        {"red", {"Reddedildi", RozetTuru::hata}}};
    return rozetler.value(durum, {durum, RozetTuru::notr});
}

static SatirOzeti bildirimOzeti(const QJsonObject &b)
{
    // The footnote depends on the same field that .dipnotlu tests in the constructor of the
    // screen; the two conditions have to change together.
    const QString yanit = alanMetni(b, "yanit");
    return {.baslik = uyeAdi(b),
            .altMetin = ayrintilar(b),
            .dipnot = yanit.isEmpty() ? QString() : "Not: " + yanit,
            .tutar = tutarMetni(b),
            .rozetler = {rozet(alanMetni(b, "durum"))}};
}

// ---------------------------------------------------------------- how one is settled
namespace {
class OdemeBildirimiFormu : public FormPenceresi<QJsonObject> { // closes with the service's new list, if it has that
public:
    // sonDurum is the status the report is to get. Title, colour, button and hint all follow from
    // it, and whatever is not islendi is presented as a rejection.
    OdemeBildirimiFormu(ApiIstemci &api, const QJsonObject &bildirim, const QString &sonDurum, const QString &sorgu)
        : FormPenceresi({.baslik = sonDurum == islendi ? "İşlendi olarak işaretle" : "Reddet",
                         .ikon = "kasa",
                         .renk = sonDurum == islendi ? R::yesil : R::hata,
                         .genislik = 420,
                         .kaydetMetni = sonDurum == islendi ? "İşlendi" : "Reddet"})
        , api(api)
        , id(alanMetni(bildirim, "id"))
        , sonDurum(sonDurum)
        , sorgu(sorgu)
        , notAlani(new MetinAlani("Not", {.yerTutucu = "Üyeye not (isteğe bağlı)", .uzunluk = 300}))
    {
        const QString aciklama =
            sonDurum == islendi ? "Tahsilatı programda cariye (Kasa/Banka › Tahsilat) işlediğinizden emin olun. Üye "
                                  "bildirimin durumunu Hesabım'da görür."
                                : "Üye, bildirimin reddedildiğini ve yazdığınız notu Hesabım'da görür.";
        govdeVer(sutun({satir({esnek((new Yazi(uyeAdi(bildirim), yaziTipi(14, QFont::Bold)))->sarili()),
                               new Yazi(tutarMetni(bildirim), rakamTipi(14, QFont::Bold))},
                              12),
                        (new Yazi(ayrintilar(bildirim), yaziTipi(12.5), R::ikincil))->sarili(), bosluk(6),
                        (new Yazi(aciklama, yaziTipi(13), R::etiket))->sarili(), bosluk(6), notAlani},
                       4));
    }

protected:
    Gorev<Sonuc> kaydet() override
    {
        const QJsonObject veri{{"durum", sonDurum}, {"yanit", notAlani->deger().trimmed()}};
        // Shared between this coroutine and the lambda that posts: the lambda fills it, and it is
        // read after the wait. It stays an empty object if no reply arrives.
        const auto yanit = std::make_shared<QJsonObject>();
        // The path is put together and copied here, with the filter of the screen at its end, for
        // example "eticaret/odeme-bildirimi/5?durum=bekliyor". The captures bring api and the path
        // along, so this is not needed inside.
        const TekGonderim::Is is = [=, &api = api,
                                    yol = bildirimYolu + '/' + ApiIstemci::parca(id) + sorgu]() -> Gorev<> {
            *yanit = co_await api.post(yol, veri);
        };
        // Finds out whether the change is already in place. It reads the list without a filter,
        // because a settled report would be absent from the pending ones. Status and note must
        // both agree, so a settlement with another note does not count as this one; a report that
        // is not found counts as not done.
        const TekGonderim::Yapilmis yapilmis = [=, &api = api, id = id]() -> Gorev<bool> {
            const QJsonObject hepsi = co_await api.get(bildirimYolu);
            for (const QJsonObject &b : nesneler(hepsi["bildirimler"]))
                if (alanMetni(b, "id") == id)
                    co_return b["durum"] == veri["durum"] && alanMetni(b, "yanit") == veri["yanit"].toString();
            co_return false;
        };
        const bool oldu = co_await yaz(this, [=, this] { return gonderim.gonder(is, yapilmis); });
        // Success can come without a reply, when yapilmis has found the change in place. The form
        // then closes with an empty object, which isle tells apart from a real list.
        co_return oldu ? Sonuc(*yanit) : Sonuc();
    }

private:
    ApiIstemci &api;
    const QString id;
    const QString sonDurum;
    const QString sorgu;
    MetinAlani *notAlani;
    // A member and not a local of kaydet, so a second try from the same form goes through the same
    // object.
    TekGonderim gonderim;
};
} // namespace

// ---------------------------------------------------------------- all of them
OdemeBildirimleriEkrani::OdemeBildirimleriEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , durum(
          new CipSecimi({{bekliyor, "Bekliyor"}, {islendi, "İşlendi"}, {"red", "Reddedildi"}, {"", "Tümü"}}, bekliyor))
{
    auto *yenile = new AracDugmesi("Yenile", "yenile");
    // Only a pending report can be settled, and only with the permission. Both are looked up at
    // the moment of asking, not when the list is built.
    const auto islenir = [this](const QJsonObject &b) { return b["durum"] == bekliyor && yetkiVar(kap, yetki); };
    liste =
        new SatirListesi(kabuk, {.baslik = "Bildirimler",
                                 .renk = eticaretRengi,
                                 .ozetle = bildirimOzeti,
                                 .eylemler = {{.ikon = "tamam",
                                               .ad = "İşlendi",
                                               .renk = R::yesil,
                                               .yap = [this](const QJsonObject &b) { (void)isle(b, islendi); },
                                               .gorunur = islenir},
                                              {.ikon = "kapat",
                                               .ad = "Reddet",
                                               .renk = R::hata,
                                               .yap = [this](const QJsonObject &b) { (void)isle(b, "red"); },
                                               .gorunur = islenir}},
                                 .tutar = TutarYeri::basta,
                                 .dipnotlu = [](const QJsonObject &b) { return !b["yanit"].toString().isEmpty(); }});
    liste->bosVer(
        new BosDurum({"Bildirim yok",
                      "Üyeler Hesabım › Cari Hesabım'dan havale/EFT ödemelerini bildirir; burada kontrol edip "
                      "işlersiniz.",
                      "kasa"}));
    // The query is a function, so the chip is read when the query is needed. "Tümü" has the empty
    // key and sends no status at all.
    icerik = new SunucuIcerigi(kap,
                               {.yol = bildirimYolu,
                                .sorgu =
                                    [this] {
                                        return durum->deger().isEmpty()
                                                   ? ApiIstemci::Sorgular()
                                                   : ApiIstemci::Sorgular{{"durum", durum->deger()}};
                                    },
                                .goster = [this](const QJsonObject &yanit) { goster(yanit); }},
                               liste);
    setLayout(sutun({new SayfaBasligi(*this,
                                      {.baslik = "Ödeme Bildirimleri",
                                       .altBaslik = "E-Ticaret › Ödeme Bildirimleri",
                                       .ikon = "eticaret",
                                       .renk = eticaretRengi},
                                      {yenile}),
                     new AracSatiri(kabuk, {durum}), esnek(icerik)}));
    new KisayolKapsami(this, {});
    connect(yenile, &QAbstractButton::clicked, this, [this] { (void)icerik->yukle(); });
    // Another status means another list, so the position in the old rows is given up first. The
    // refresh button keeps the filter and therefore calls plain yukle.
    connect(durum, &CipSecimi::degisti, this, [this] {
        liste->basaDon();
        icerik->baskasiniYukle();
    });
    // islenir depends on the permissions of the session, so the rows are refreshed when the
    // session changes.
    oturumSaglayici(kap).izle(this, [this](const OturumDurumu &) { liste->tazele(); });
}

void OdemeBildirimleriEkrani::goster(const QJsonObject &yanit)
{
    // The count comes from the reply and not from the number of rows, which may belong to another
    // status. With 3 the chip reads "Bekliyor (3)"; a missing or unreadable value becomes 0 and
    // gives the plain label.
    const int bekleyen = yanit["bekleyen"].toVariant().toInt();
    durum->etiketVer(bekliyor, bekleyen > 0 ? QString("Bekliyor (%1)").arg(bekleyen) : "Bekliyor");
    liste->ver(nesneler(yanit["bildirimler"]));
}

// Both parameters are taken by value, because a coroutine keeps only its own copies across
// co_await; a reference to the row's object could end while the form is open.
Gorev<> OdemeBildirimleriEkrani::isle(QJsonObject bildirim, QString sonDurum)
{
    if (!yetkiIste(this, kap, yetki))
        co_return;
    // The filter on the screen goes along with the post, since the reply is put in place of the
    // list now shown. With "Tümü" nothing is appended.
    const QString sorgu = durum->deger().isEmpty() ? QString() : "?durum=" + durum->deger();
    const auto yanit = co_await formAc(this, new OdemeBildirimiFormu(apiSaglayici(kap), bildirim, sonDurum, sorgu));
    // Only a reply with content is taken over. A form closed without a result and one closed with
    // an empty object both lead to a new reading.
    if (yanit && !yanit->isEmpty())
        icerik->al(*yanit);
    else
        co_await icerik->yukle(); // what got no answer may have been done, also by somebody else
}
