/*
 * Shows the tables of the chosen hall with their state, and opens the bill of the one that is
 * tapped. SunucuIcerigi polls the service; its answer is kept in `yanit`, from which
 * dugmeleriGoster() sets the header and goster() the warnings, halls, totals and cards. Both also
 * run when a watched provider changes, which may happen before the first answer, so they have to
 * cope with an unset `yanit`. Warnings push the cards down, so uyarilariGoster() notes the moment
 * in `kayma`, and masaAc() ignores taps just after it.
 */
#include "masalar_ekrani.h"

#include "adisyon_ekrani.h"
#include "basilamayanlar.h"
#include "cekirdek/saglayicilar.h"
#include "garson_gir.h"
#include "hesap_al.h"
#include "kabuk/kabuk_parcalari.h"
#include "kabuk/pencere/tam_ekran.h"
#include "masa_karti.h"
#include "moduller/restoran/adisyon.h"
#include "moduller/restoran/adisyon_kapatma.h"
#include "moduller/restoran/garson.h"
#include "ortak/bilesenler/cip.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/gezinme.h"
#include "ortak/bilesenler/kayit_dizisi.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/bilesenler/ust_sayfa.h"
#include "ortak/bilesenler/uyari_seridi.h"
#include "ortak/yetki.h"
#include "paket_ekrani.h"

// A warning that stays as it is until it says something else: its button may just be about to be pressed.
class MasalarEkrani::UyariYeri : public QWidget {
public:
    UyariYeri()
    {
        setLayout(pay(sutun({}), 0, 0, 0, 10));
        // Starts hidden, and the caller decides when it shows. uyarilariGoster() compares
        // isHidden() with the state to come in order to notice a shift.
        hide();
    }
    void ver(const UyariBicimi &bicim, const std::function<QWidget *()> &eylem = {})
    {
        const QString yeni = bicim.vurgu + bicim.aciklama;
        // The text alone decides whether the strip is rebuilt; a change of only colour, sign or
        // button would not show. eylem() is called just when its button gets a place, so none is
        // made in vain.
        if (std::exchange(metin, yeni) != yeni)
            yerineKoy(layout(), new UyariSeridi(bicim, eylem ? eylem() : nullptr));
    }

private:
    QString metin;
};

// The ids of the bills that the service reports as locked; tables without a bill yield an empty
// object and are passed over.
static QStringList kilitliler(const QJsonObject &durum)
{
    QStringList adisyonlar;
    for (const QJsonObject &m : nesneler(durum["masalar"]))
        if (const QJsonObject a = m["adisyon"].toObject(); json::bayrak(a["kilitli"]))
            adisyonlar << adisyon::metin(a, "id");
    return adisyonlar;
}

MasalarEkrani::MasalarEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *tumu = govde();
    icerik =
        new SunucuIcerigi(kap,
                          {.yol = "restoran/durum",
                           .once = [this]() -> Gorev<> {
                               garsonSaglayici(kap).gecerli(); // an idle waiter's session ends here
                               (void)adisyonKapatmaSaglayici(kap).gonder();
                               // Makes the lambda a coroutine, as its return type needs. gonder()
                               // is not awaited, so this step doesn't wait for the closings to go
                               // out.
                               co_return;
                           },
                           .goster =
                               [this](const QJsonObject &yeni) {
                                   // `yanit` is unset only at the first answer, so the locked
                                   // bills are handed to kalanKilitleriBirak() at most once per
                                   // screen. This has to stand before the assignment below, which
                                   // would make the test fail every time.
                                   if (!yanit && yetkiVar(kap, "restoran.hesap"))
                                       kalanKilitleriBirak(kap, kilitliler(yeni));
                                   yanit = yeni;
                                   dugmeleriGoster();
                                   goster();
                               },
                           .baglantiMetni = "Masa ekranı internetle çalışır. Bağlantı gelince kendiliğinden yenilenir.",
                           .eskiMetni = "masa durumları güncel olmayabilir."},
                          tumu);
    setLayout(sutun({baslik(), esnek(icerik)}));
    parmakBoyuVer(this);
    new KisayolKapsami(this, {{"F11", [this] { tamEkranSaglayici(kap).degistir(); }}});

    // The watchers come after the layout, because what they call touches widgets that govde() and
    // baslik() create. Polling starts last.
    oturumSaglayici(kap).izle(this, [this](const OturumDurumu &) { dugmeleriGoster(); });
    garsonSaglayici(kap).izle(this, [this](const auto &) { dugmeleriGoster(); });
    tamEkranSaglayici(kap).izle(this, [this](bool) { dugmeleriGoster(); });
    adisyonKapatmaSaglayici(kap).izle(this, [this](const QSet<QString> &) { goster(); });
    icerik->yokla(yoklamaArasi);
}
// Defined here, where KayitDizisi and MasaKarti are complete types, as the deletion of `kartlar`
// needs them.
MasalarEkrani::~MasalarEkrani() = default;

// The screen counts as unsaved while there are orders that could not be sent, the same ones that
// uyarilariGoster() names in its warning.
bool MasalarEkrani::kaydedilmemis() const { return !AdisyonDefteri::gonderilemeyenler(kap).isEmpty(); }

// ---------------------------------------------------------------- header
QWidget *MasalarEkrani::baslik()
{
    const auto dugme = [this](const QString &ad, const QString &ikon, std::function<void()> yap,
                              DugmeTuru tur = DugmeTuru::cerceveli) {
        auto *d = new AracDugmesi(ad, ikon, tur);
        connect(d, &QAbstractButton::clicked, this, std::move(yap));
        return d;
    };
    const auto tamEkran = [this] { tamEkranSaglayici(kap).degistir(); };
    garsonGiris = dugme("Garson Girişi", "kullanici", [this] { (void)pinSor(this, kap); });
    // Has no label yet; dugmeleriGoster() writes the waiter's name on it once there is one.
    garsonCikis = dugme({}, "cikis", [this] { garsonSaglayici(kap).cikis(); });
    tanimlar = dugme("Salon ve Masa Tanımları", "duzenle", [this] { tanimlariAc(); });
    paket = dugme("Paket Servis", "kargo", [this] { (void)paketAc(); });
    auto *yenile = dugme("Yenile", "yenile", [this] {
        // A press while an answer is still on its way is dropped, so that it starts no second
        // request.
        if (!icerik->yukleniyor())
            (void)icerik->yukle();
    });
    tamEkranAc = dugme("Tam Ekran", "tam_ekran", tamEkran, DugmeTuru::birincil);
    tamEkranKapat = dugme("Tam Ekrandan Çık", "tam_ekran_cik", tamEkran, DugmeTuru::birincil);
    return new SayfaBasligi(
        *this, {.baslik = "Masalar", .altBaslik = "Restoran › Masalar", .ikon = "restoran", .renk = restoranRengi},
        {garsonGiris, garsonCikis, tanimlar, paket, yenile, tamEkranAc, tamEkranKapat});
}

Gorev<> MasalarEkrani::paketAc()
{
    const QString yol = "/restoran/paket";
    // In the normal view the page opens as a route of its own. In full screen it is laid over this
    // one, and the tables are refreshed when it is closed.
    if (!tamEkranSaglayici(kap).deger())
        co_return rotaAc(this, yol, "Paket Servis");
    co_await ustSayfaAc(this, new PaketEkrani({kap, kabuk, yol})); // the bars stay hidden
    icerik->tazele();
}

void MasalarEkrani::tanimlariAc() { rotaAc(this, "/restoran/tanimlar", "Salon ve Masa Tanımları"); }

bool MasalarEkrani::garsonModu() const
{
    // Waiters identify themselves only where the service knows of waiters and the user may not
    // take payments. Before the first answer this is false, so no waiter's button shows yet.
    return yanit && json::bayrak((*yanit)["garson_var"]) && !yetkiVar(kap, "restoran.hesap");
}

void MasalarEkrani::dugmeleriGoster()
{
    const bool mod = garsonModu();
    const auto &garson = garsonSaglayici(kap).deger();
    const bool tamEkran = tamEkranSaglayici(kap).deger();
    const bool ayarlar = yetkiVar(kap, "restoran.ayarlar");
    // At most one of the two buttons shows: login without a waiter, logout with one. Outside the
    // waiter mode both are hidden.
    garsonGiris->setVisible(mod && !garson);
    garsonCikis->setVisible(mod && garson);
    if (garson)
        garsonCikis->setText(garson->ad + " · Çıkış");
    // Full screen hides this button, but its counterpart in the empty state below depends on the
    // permission alone.
    tanimlar->setVisible(!tamEkran && ayarlar);
    salonTanimla->setVisible(ayarlar);
    paket->setVisible(!mod);
    // Runs before the first answer too, when there is no number of parcels to show.
    const int paketSayisi = yanit ? (*yanit)["paket"].toVariant().toInt() : 0;
    paket->setText(paketSayisi > 0 ? QString("Paket Servis (%1)").arg(paketSayisi) : "Paket Servis");
    tamEkranAc->setVisible(!tamEkran);
    tamEkranKapat->setVisible(tamEkran);
}

// ---------------------------------------------------------------- body
QWidget *MasalarEkrani::govde()
{
    const bool dar = kabuk == KabukTuru::Mobil;
    const int kenar = dar ? 14 : 18;
    basilamayan = new UyariYeri;
    odenen = new UyariYeri;
    bolunen = new UyariYeri;
    gonderilemeyen = new UyariYeri;
    auto *uyarilar = sutun({gonderilemeyen, basilamayan, odenen, bolunen});
    auto *tanimla = new AracDugmesi("Salon ve Masa Tanımla", "arti", DugmeTuru::birincil);
    connect(tanimla, &QAbstractButton::clicked, this, [this] { tanimlariAc(); });
    // Kept apart from salonYok, since dugmeleriGoster() hides only the button from users who may
    // not change the settings.
    salonTanimla = tanimla;
    salonYok = new BosDurum({.baslik = "Henüz masa yok",
                             .aciklama = "Önce salon (İç Salon, Bahçe…) ve masaları tanımlayın.",
                             .ikon = "restoran"},
                            tanimla);

    salonYeri = sutun({});
    toplamlar = new Yazi({}, yaziTipi(12.5), R::ikincil);
    auto *secim = dar ? sutun({salonYeri, toplamlar}, 8) : satir({esnek(salonYeri), toplamlar}, 12);
    auto *izgara = new MasaIzgarasi(dar ? 12 : 14);
    const int asistan = dar ? 100 : 40; // the last tables can be scrolled from under its button
    // The cards have 3 pixels of their own above them, so 14 - 3 = 11 puts their visible edge at
    // 14.
    pay(izgara->layout(), kenar, 14 - MasaKarti::kalkma, kenar, asistan); // the shadows reach into it
    masaYeri = new Kaydirma(sutun({izgara, esnek()}));
    cubuguUsteAl(masaYeri);
    auto *parmakla = new ParmakKaydirma(masaYeri);
    kartlar = std::make_unique<KayitDizisi<MasaKarti>>(izgara->layout(), [this, parmakla] {
        auto *kart = new MasaKarti;
        // Cards receive the touches themselves; through the filter a drag that begins on one
        // reaches the scroller as well.
        kart->installEventFilter(parmakla);
        connect(kart, &QAbstractButton::clicked, this,
                [this, kart] { (void)masaAc(adisyon::metin(kart->masa(), "id"), adisyon::metin(kart->masa(), "ad")); });
        return kart;
    });
    masaYok = new BosDurum({.baslik = "Bu salonda masa yok", .ikon = "restoran"});
    harita = new QWidget;
    // masaYeri and masaYok share the same place; goster() shows exactly one of them.
    harita->setLayout(sutun({pay(secim, kenar, 0, kenar, 0), esnek(masaYeri), esnek(masaYok), masaRenkleri(dar)}));

    auto *hepsi = new QWidget;
    hepsi->setLayout(sutun({pay(uyarilar, kenar, 0, kenar, 0), esnek(salonYok), esnek(harita)}));
    return hepsi;
}

void MasalarEkrani::goster()
{
    if (!yanit)
        return;
    const QList<QJsonObject> yeniSalonlar = nesneler((*yanit)["salonlar"]);
    // The chosen hall stays as long as the answer still contains it. At the start, or once it has
    // been deleted, the first hall takes over; without halls the id is empty.
    const bool duruyor =
        std::ranges::any_of(yeniSalonlar, [this](auto &s) { return adisyon::metin(s, "id") == salon; });
    if (!duruyor)
        salon = yeniSalonlar.isEmpty() ? QString() : adisyon::metin(yeniSalonlar.first(), "id");

    const AdisyonKapatma &kapatma = adisyonKapatmaSaglayici(kap);
    const QDateTime saat = adisyon::an(adisyon::metin(*yanit, "sunucu_zaman"));
    // The elapsed times are counted with the service's clock, so a wrong clock on this device
    // doesn't distort them. The device's time serves only if the answer has no valid one.
    const QDateTime simdi = saat.isValid() ? saat : QDateTime::currentDateTime();
    const QList<QJsonObject> masalar = nesneler((*yanit)["masalar"]);
    QList<QJsonObject> buradakiler;
    int dolu = 0;
    Ondalik acik;
    // One pass for two purposes: the cards are those of the chosen hall, while the number of
    // occupied tables and the open total cover all halls. With 12 tables in two halls the line
    // says "/ 12" in both.
    for (const QJsonObject &m : masalar) {
        if (adisyon::metin(m, "salon_id") == salon)
            buradakiler << m;
        if (const QJsonObject a = m["adisyon"].toObject(); !a.isEmpty()) {
            ++dolu;
            acik += adisyon::sayi(a, "toplam");
        }
    }
    uyarilariGoster();
    salonYok->setVisible(yeniSalonlar.isEmpty());
    harita->setVisible(!yeniSalonlar.isEmpty());
    salonlariGoster(yeniSalonlar);
    toplamlar->setText(
        QString("Dolu %1 / %2 masa · Açık hesaplar %3 TL").arg(dolu).arg(masalar.size()).arg(Bicim::tutar(acik)));
    masaYok->setVisible(buradakiler.isEmpty());
    // The old cards stay as they are behind the hidden area; they are filled again when a hall
    // with tables is shown.
    if (buradakiler.isEmpty())
        return masaYeri->hide();
    kartlar->ver(buradakiler, [&](MasaKarti *kart, const QJsonObject &m) {
        // A free table gives an empty id here, which does no harm: durumu() looks at the missing
        // bill before it looks at the payment.
        kart->ver(m, simdi, kapatma.odendi(adisyon::metin(m["adisyon"].toObject(), "id")));
    });
    masaYeri->show();
}

void MasalarEkrani::salonlariGoster(const QList<QJsonObject> &yeni)
{
    const auto sec = [this](const QString &id) {
        // The list goes back to the top only when the hall really changes, not when the current
        // one is tapped again.
        if (std::exchange(salon, id) != id)
            masaYeri->verticalScrollBar()->setValue(0);
        // Needed for the current hall too, as the tap may have changed the chip's checked state,
        // which is set right at the end of this method.
        goster();
    };
    // The chips are rebuilt only when the halls differ. sec() runs inside a chip's click and comes
    // back here through goster() with the same halls, so the chip isn't replaced while its own
    // signal is being handled.
    if (std::exchange(salonlar, yeni) != yeni) {
        auto *cipler = new QWidget;
        auto *yer = new Akis({}, 8, 8);
        for (const QJsonObject &s : yeni) {
            auto *cip = new Cip(adisyon::metin(s, "ad"), {.secili = false, .boy = parmak});
            connect(cip, &QAbstractButton::clicked, this, [sec, id = adisyon::metin(s, "id")] { sec(id); });
            yer->ekle(cip);
        }
        cipler->setLayout(yer);
        yerineKoy(salonYeri, cipler);
    }
    // Null as long as there have never been halls. The loop then has nothing to go through, so the
    // pointer isn't used; a first hall differs from the empty list and gets its chips above.
    const QLayout *cipler = salonYeri->itemAt(0) ? salonYeri->itemAt(0)->widget()->layout() : nullptr;
    for (qsizetype i = 0; i < yeni.size(); ++i)
        static_cast<Cip *>(cipler->itemAt(int(i))->widget())->setChecked(adisyon::metin(yeni[i], "id") == salon);
}

void MasalarEkrani::uyarilariGoster()
{
    // Reads `yanit` without a test; goster(), its caller, has already made sure that there is an
    // answer.
    const QJsonArray fisler = (*yanit)["basilamayan"].toArray();
    const AdisyonKapatma &kapatma = adisyonKapatmaSaglayici(kap);
    const auto odenmis = std::ranges::count_if(kapatma.deger(), [&](const QString &id) { return kapatma.odendi(id); });
    // What waits to be closed is either paid or split: of 5 entries with 2 paid, 3 are split
    // bills.
    const auto bolunmus = kapatma.deger().size() - odenmis;
    const QSet<QString> gidecekler = AdisyonDefteri::gonderilemeyenler(kap);
    QStringList gidecekAdlar;
    // The ids are those of tables, and their names come from the answer. A table that is no longer
    // in it adds no name, and without names there is no warning.
    for (const QJsonObject &m : nesneler((*yanit)["masalar"]))
        if (gidecekler.contains(adisyon::metin(m, "id")))
            gidecekAdlar << adisyon::metin(m, "ad");
    // True if any strip is about to appear or vanish: a hidden one (true) with slips to report
    // (false) differs. It must stand before the setVisible() calls, which would erase the
    // difference. isHidden() tells the strip's own state, whereas isVisible() would also be false
    // while the whole screen is out of sight.
    if (basilamayan->isHidden() != fisler.isEmpty() || odenen->isHidden() == bool(odenmis) ||
        bolunen->isHidden() == bool(bolunmus) || gonderilemeyen->isHidden() != gidecekAdlar.isEmpty())
        kayma.start();
    gonderilemeyen->setVisible(!gidecekAdlar.isEmpty());
    if (!gidecekAdlar.isEmpty())
        gonderilemeyen->ver({.vurgu = "Gönderilemeyen sipariş: " + gidecekAdlar.join(", "),
                             .aciklama = "· Masayı açıp yeniden gönderin."});
    basilamayan->setVisible(!fisler.isEmpty());
    if (!fisler.isEmpty()) {
        // Only the first slip gives its station and error; the number covers them all.
        const QJsonObject ilk = fisler.first().toObject();
        const QString neden = "· " + adisyon::metin(ilk, "istasyon") + ": " + adisyon::metin(ilk, "hata");
        constexpr int ikiSatir = 120; // about as many letters
        basilamayan->ver({.ikon = "yazdir_yok",
                          .vurgu = QString("%1 mutfak fişi basılamadı").arg(fisler.size()),
                          .aciklama = neden.size() > ikiSatir ? neden.left(ikiSatir) + "…" : neden},
                         [this] {
                             auto *goster = new AracDugmesi("Göster");
                             connect(goster, &QAbstractButton::clicked, this, [this] { (void)basilamayanlariAc(); });
                             return goster;
                         });
    }
    // The count serves as the flag: zero hides the strip.
    odenen->setVisible(odenmis);
    if (odenmis)
        odenen->ver({.ikon = "kilit",
                     .vurgu = QString("%1 masanın hesabı alındı ama masa henüz boşaltılamadı (internet).").arg(odenmis),
                     .aciklama = "Bağlantı gelince kendiliğinden boşalır; bu masalardan YENİDEN hesap almayın.",
                     .renk = R::c(0xC2410C)});
    bolunen->setVisible(bolunmus);
    if (bolunmus)
        bolunen->ver({.ikon = "kilit",
                      .vurgu = QString("%1 masanın bölünmüş hesabı henüz işlenemedi (internet).").arg(bolunmus),
                      .aciklama = hesap::kalanSonra,
                      .renk = R::c(0xC2410C)});
}

Gorev<> MasalarEkrani::basilamayanlariAc()
{
    co_await basilamayanlariGoster(this, kap, (*yanit)["basilamayan"].toArray());
    // Loaded again after the window closes, so that the warning and its number match what was done
    // there.
    co_await icerik->yukle();
}

// ---------------------------------------------------------------- a table
Gorev<> MasalarEkrani::masaAc(QString masaId, QString masaAdi)
{
    constexpr int sasirma = 400; // ms: a warning has just pushed another table under the finger
    // `kayma` is invalid until the first shift, so taps count from the start. The order of the
    // tests matters: a tap that comes too soon returns before `aciliyor` is set, which would
    // otherwise stay true and block every table. The second test stops a double tap from opening
    // two pages.
    if ((kayma.isValid() && kayma.elapsed() < sasirma) || std::exchange(aciliyor, true))
        co_return;
    // Read once before the waits, so that the question for the waiter and the page agree even if a
    // new answer arrives in between.
    const bool mod = garsonModu();
    if (co_await garsonGerekli(this, kap, mod)) {
        // The id and name were passed by value and live in the coroutine, so refreshed cards can't
        // change which table opens.
        co_await ustSayfaAc(
            this, new AdisyonEkrani({kap, kabuk, rota},
                                    {.masaId = masaId, .masaAdi = masaAdi, .adisyonId = {}, .garsonModu = mod}));
        icerik->tazele();
    }
    // Reached whether or not a waiter was found; without it no further table could be opened.
    aciliyor = false;
}
