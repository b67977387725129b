/*
 * Lists overdue customers from the server and lets the user remind them or record a payment. Each
 * load first sends waiting payments, then fills the table, the lookup by account and the settings
 * from one answer. `goster` derives buttons, badges and footer from that state, so it has to run
 * after each change to it. Sending and payments end in a new load, because the server decides who
 * is late. Two things hold rows back meanwhile: `gonderiliyor` for the whole table, and
 * `odeyenler` for single customers.
 */
#include "vade_hatirlatma_ekrani.h"

#include "cari_islem_formu.h"
#include "cekirdek/saglayicilar.h"
#include "hatirlatma_ayarlari.h"
#include "moduller/cari/cariler.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/whatsapp.h"

using namespace std::chrono_literals;

static constexpr auto gonderimSuresi = 175s; // the server sends one message after the other

// The last reminder is cut to ten characters, which leaves the date of an ISO timestamp. Keys that
// are missing give empty texts and an empty list of items.
Geciken::Geciken(const QJsonObject &ham)
    : id(ham["cari_id"].toString())
    , kod(ham["kod"].toString())
    , unvan(ham["unvan"].toString())
    , eposta(ham["eposta"].toString())
    , cep(ham["cep"].toString())
    , tutar(ond(ham["geciken"].toVariant()))
    , acik(ond(ham["acik"].toVariant()))
    , enEskiGun(ham["en_eski_gun"].toInteger())
    , sonHatirlatma(ham["son_hatirlatma"].toString().left(10))
    , kalemler(ham["kalemler"].toArray())
    , mesaj(ham["mesaj"].toString())
{
}

QString Geciken::kalemMetni() const
{
    QStringList satirlar;
    for (const QJsonValue &k : kalemler)
        satirlar << QString("%1 · vade %2 · %3 gün · %4")
                        .arg(k["evrak_no"].toString(), Bicim::tarih(k["vade"].toVariant()),
                             QString::number(k["gun"].toInteger()), Bicim::tutar(k["kalan"].toVariant()));
    return satirlar.join('\n');
}

QList<Sutun<Geciken>> VadeHatirlatmaEkrani::sutunlari()
{
    auto enEski =
        metinSutunu("En Eski", [](const Geciken &g) { return QString("%1 gün").arg(g.enEskiGun); }, {.genislik = 72});
    enEski.saga = true;
    // Sorts by the number of days, because as text "100 gün" would come before "9 gün".
    enEski.siralama = [](const Geciken &g) -> SiraAnahtari { return g.enEskiGun; };
    // The text function is copied into the cell function, which is still called when the local
    // column is gone.
    enEski.hucre = [metin = enEski.metin](const Geciken &g) {
        return Hucre{.metin = metin(g), .agirlik = QFont::DemiBold, .renk = R::hata};
    };
    auto kalem =
        metinSutunu("Kalem", [](const Geciken &g) { return QString::number(g.kalemler.size()); }, {.genislik = 62});
    kalem.saga = true;
    // The lines for the tooltip are put together when a cell is built, not when the list is
    // loaded.
    kalem.hucre = [metin = kalem.metin](const Geciken &g) {
        return Hucre{.metin = metin(g), .ipucu = g.kalemMetni()};
    };
    // Makes a column of buttons that call the given member function. The click holds its own copy
    // of the row and the coroutine takes it by value, since a new load may replace the rows while
    // it waits.
    const auto dugmeSutunu = [this](const char *baslik, int genislik, const char *etiket, auto islev) {
        auto sutun = metinSutunu(baslik, [](const Geciken &) { return QString(); },
                                 {.genislik = genislik, .gizlenebilir = false});
        sutun.hucre = [=, this](const Geciken &g) {
            const bool odedi = odeyenler.contains(g.id);
            std::function<void()> basinca;
            // `basinca` stays empty, and the button without an action, for all rows during a
            // sending and for a single row while its payment is on the way to the server.
            if (!gonderiliyor && !odedi)
                basinca = [=, this] { (void)(this->*islev)(g); };
            return Hucre{.metin = {}, .dugmeler = {{odedi ? "Bekliyor…" : etiket, basinca}}};
        };
        return sutun;
    };
    auto cari = metinSutunu("Cari", [](const Geciken &g) { return g.kod + " · " + g.unvan; }, {.esneklik = 3});
    cari.hucre = [metin = cari.metin](const Geciken &g) { return Hucre{.metin = metin(g), .sarili = true}; };
    return {
        cari,
        metinSutunu("E-posta", &Geciken::eposta, {.esneklik = 2}),
        metinSutunu("Cep", &Geciken::cep, {.genislik = 125}),
        tutarSutunu("Gecikmiş", &Geciken::tutar, {.genislik = 110, .toplamli = true}),
        tutarSutunu("Açık Borç", &Geciken::acik, {.genislik = 102}),
        enEski,
        kalem,
        metinSutunu("Son Hatırlatma",
                    [](const Geciken &g) { return g.sonHatirlatma.isEmpty() ? "—" : Bicim::tarih(g.sonHatirlatma); },
                    {.genislik = 116}),
        dugmeSutunu("Tahsilat", 115, "Tahsilat Ekle", &VadeHatirlatmaEkrani::tahsilatEkle),
        dugmeSutunu("WhatsApp", 91, "Gönder", &VadeHatirlatmaEkrani::whatsapp),
    };
}

VadeHatirlatmaEkrani::VadeHatirlatmaEkrani(const EkranBaglami &baglam) : Ekran(baglam), api(apiSaglayici(kap))
{
    epostaGonder = new AracDugmesi({}, "e_donusum", DugmeTuru::birincil);
    smsGonder = new AracDugmesi({}, "telefon");
    ayarDugmesi = new AracDugmesi("Ayarlar", "ayarlar");
    yenile = new AracDugmesi("Yenile", "yenile");

    auto *ara = new AramaKutusu("Cari, e-posta, telefon…", 240);
    toplam = new Rozet({}, RozetTuru::hata);
    otomatik = new Rozet({}, RozetTuru::notr);

    tablo = new VeriTablosu<Geciken>(kabuk, sutunlari(), 1160);
    // The same call is used after a sending to drop the marks.
    tablo->isaretlenir();
    tablo->aktarimVer(kap, "Vadesi Geçenler");
    tablo->bosVer(new BosDurum({.baslik = "Vadesi geçmiş alacak yok", .ikon = "cari"}));
    // The phone number is in the search text twice, as stored and as `rakamlari` returns it, so
    // that spaces in it needn't be typed.
    tablo->aramaMetniVer(
        [](const Geciken &g) { return QStringList{g.kod, g.unvan, g.eposta, g.cep, rakamlari(g.cep)}.join(' '); });
    // `once` delays the request until waiting payments have been passed on. The answer then goes
    // to `gecikenleriAl`, the one place that replaces the list.
    liste = new SunucuIcerigi(kap,
                              {.yol = "hatirlatma",
                               .once = [this] { return odemeleriBildir(); },
                               .goster = [this](const QJsonObject &yanit) { gecikenleriAl(yanit); },
                               .hataBasligi = "Liste alınamadı. Bu ekran internet bağlantısı ister."},
                              tablo);

    setFocusProxy(ara);
    setLayout(sutun({
        new SayfaBasligi(
            *this,
            {.baslik = "Vadesi Geçenler", .altBaslik = "Cari › Vadesi Geçenler", .ikon = "cari", .renk = R::hata},
            {epostaGonder, smsGonder, ayarDugmesi, yenile}),
        new AracSatiri(kabuk, {ara, toplam, otomatik}),
        esnek(new ListeGovdesi(kabuk, liste)),
    }));

    tablo->aramaKutusuVer(ara);
    connect(tablo, &TabloGorunumu::listelendi, this, &VadeHatirlatmaEkrani::goster);
    connect(tablo, &TabloGorunumu::isaretDegisti, this, &VadeHatirlatmaEkrani::goster);
    connect(epostaGonder, &QAbstractButton::clicked, this, [this] { (void)gonder(Kanal::eposta); });
    connect(smsGonder, &QAbstractButton::clicked, this, [this] { (void)gonder(Kanal::sms); });
    connect(ayarDugmesi, &QAbstractButton::clicked, this, [this] { (void)ayarlariAc(); });
    connect(yenile, &QAbstractButton::clicked, this, [this] { (void)liste->yukle(); });
    connect(liste, &SunucuIcerigi::durumDegisti, this, &VadeHatirlatmaEkrani::goster);
    // The buttons and badges were made without text, so they get their first one here, before any
    // list has arrived.
    goster();
}

void VadeHatirlatmaEkrani::showEvent(QShowEvent *e)
{
    // Spontaneous events come from the window system, for example when a minimised window returns,
    // and don't cause a load. During a sending there is none either, as `gonder` loads at its end.
    if (!e->spontaneous() && !gonderiliyor)
        liste->tazele(); // customers have paid on other screens
}

// Whoever has just paid, on whatever screen, would still be late for a server that doesn't know of it.
Gorev<> VadeHatirlatmaEkrani::odemeleriBildir()
{
    SenkronMotoru &senkron = senkronSaglayici(kap);
    // The count is awaited before `durum` is read. Offline, or with nothing waiting, the round is
    // skipped and the load goes on.
    co_await senkron.bekleyenSay();
    if (const SenkronDurumu &d = senkron.durum.deger(); d.bekleyen && d.cevrimici)
        co_await senkron.tamTur();
}

void VadeHatirlatmaEkrani::gecikenleriAl(const QJsonObject &yanit)
{
    QList<Geciken> satirlar;
    gecikenler.clear();
    for (const QJsonValue &g : yanit["gecikenler"].toArray()) {
        // The reference is used up within this pass, because the next `emplaceBack` may move the
        // elements. The list keeps the server's order for the table, while the hash finds a
        // customer by id.
        const Geciken &yeni = satirlar.emplaceBack(g.toObject());
        gecikenler.insert(yeni.id, yeni);
    }
    // The settings are stored before the table is filled, as its signals lead to `goster`, which
    // reads them.
    ayarlar = yanit["ayarlar"].toObject();
    tablo->satirlariVer(satirlar);
}

void VadeHatirlatmaEkrani::goster()
{
    // The buttons count those who can be reached, not those who are checked: of 5 checked
    // customers, 3 with an e-mail address and one of these waiting in `odeyenler`, the e-mail
    // button shows 2 and is disabled at 0.
    const auto epostali = alicilar(Kanal::eposta).size();
    const auto cepli = alicilar(Kanal::sms).size();
    epostaGonder->setText(QString("E-posta Gönder (%1)").arg(epostali));
    smsGonder->setText(QString("SMS Gönder (%1)").arg(cepli));
    epostaGonder->setEnabled(epostali && !gonderiliyor);
    smsGonder->setEnabled(cepli && !gonderiliyor);
    ayarDugmesi->setEnabled(!gonderiliyor);
    yenile->setEnabled(!liste->yukleniyor());

    // The sum runs over the rows that the table reports, not over `gecikenler`, so that it fits
    // the number of customers beside it.
    Ondalik gecikmis;
    for (int i = 0; i < tablo->satirSayisi(); ++i)
        gecikmis += tablo->satir(i).tutar;
    toplam->ver(QString("%1 müşteri · %2 TL gecikmiş").arg(tablo->satirSayisi()).arg(Bicim::tutar(gecikmis)),
                RozetTuru::hata);
    if (ayarlar["otomatik"].toBool())
        otomatik->ver(QString("Otomatik hatırlatma açık (vadeden %1 gün sonra, %2 günde bir)")
                          .arg(ayarlar["ilk_gun"].toInt())
                          .arg(ayarlar["tekrar_gun"].toInt()),
                      RozetTuru::basari);
    else
        otomatik->ver("Otomatik hatırlatma kapalı", RozetTuru::notr);
    tablo->altBilgiVer(QString("%1 müşteri · %2 seçili").arg(tablo->satirSayisi()).arg(tablo->isaretliler().size()));
    for (QWidget *w : std::initializer_list<QWidget *>{toplam, otomatik}) // no figures without a list
        w->setVisible(liste->yuklendi());
}

// ---------------------------------------------------------------- reminding
static Gorev<bool> sonuclariGoster(QWidget *kimden, int gonderilen, const QStringList &hatalar)
{
    auto *liste = (new Yazi(hatalar.join('\n'), yaziTipi(13)))->sarili();
    return formAc(kimden,
                  {.baslik = QString("%1 gönderildi, %2 gönderilemedi").arg(gonderilen).arg(hatalar.size()),
                   .ikon = "uyari",
                   .renk = R::hata,
                   .kaydetMetni = "",
                   .vazgecMetni = "Tamam"},
                  sutun({liste}), []() -> Gorev<bool> { co_return true; });
}

QStringList VadeHatirlatmaEkrani::alicilar(Kanal kanal) const
{
    QStringList idler;
    for (const QString &id : tablo->isaretliler()) {
        // A checked id counts only if the latest answer still has that customer. An address made
        // of blanks is treated as none.
        const auto g = gecikenler.constFind(id);
        if (g != gecikenler.constEnd() && !odeyenler.contains(id) &&
            !(kanal == Kanal::sms ? g->cep : g->eposta).trimmed().isEmpty())
            idler << id;
    }
    return idler;
}

Gorev<> VadeHatirlatmaEkrani::gonder(Kanal kanal)
{
    const bool sms = kanal == Kanal::sms;
    // The recipients are fixed before the question, so the number that the user confirms is the
    // number that is posted, even if marks change meanwhile.
    const QStringList secilenler = alicilar(kanal);
    const QString kanalAdi = sms ? "SMS" : "e-posta";
    if (sms && !ayarlar["sms"].toBool())
        co_return bildir(this, "SMS için önce \"Ayarlar\"dan Netgsm bilgilerinizi girip SMS'i açın.", RozetTuru::uyari);
    QString soru = QString("%1 müşteriye vadesi geçmiş borç hatırlatması %2 ile gönderilsin mi?")
                       .arg(secilenler.size())
                       .arg(kanalAdi);
    if (sms)
        soru += "\nSMS ücreti Netgsm hesabınızdan düşer.";
    if (!co_await onayIste(this, "Hatırlatma gönder", "Gönder", soru))
        co_return;

    // Set only after the user has agreed, so that a cancelled question leaves nothing to undo.
    // `goster` then disables sending and the settings.
    gonderiliyor = true;
    goster();
    try {
        const QJsonObject yanit = co_await api.post(
            "hatirlatma/gonder",
            QJsonObject{{"cari_idler", QJsonArray::fromStringList(secilenler)}, {"kanal", sms ? "sms" : "eposta"}},
            gonderimSuresi);
        int gonderilen = 0;
        QStringList hatalar;
        // The server answers for each customer on its own, so some may fail while others succeed.
        // Whatever isn't "gonderildi" is an error, listed with the name if the customer is still
        // known.
        for (const QJsonValue &s : yanit["sonuclar"].toArray()) {
            const auto g = gecikenler.constFind(s["cari_id"].toString());
            if (s["durum"].toString() == "gonderildi")
                ++gonderilen;
            else
                hatalar << QString("•  %1: %2").arg(g == gecikenler.constEnd() ? "" : g->unvan, s["hata"].toString());
        }
        tablo->isaretlenir();
        if (hatalar.isEmpty())
            bildir(this, QString("%1 müşteriye %2 gönderildi.").arg(gonderilen).arg(kanalAdi));
        else
            (void)sonuclariGoster(this, gonderilen, hatalar);
    } catch (const ApiHatasi &h) {
        // Only a refusal says that nothing was sent. Otherwise the selection goes, so that nobody is charged twice.
        if (!h.reddedildi())
            tablo->isaretlenir();
        bildir(this,
               h.reddedildi() ? h.mesaj
                              : "Sunucudan yanıt gelmedi. Hatırlatmaların gidip gitmediği bilinmiyor; yeniden "
                                "göndermeden önce \"Son Hatırlatma\" tarihlerine bakın.",
               RozetTuru::hata);
    }
    // Cleared before the load, so that the `goster` calls that follow enable the buttons again.
    // The load also brings the new dates of the last reminder.
    gonderiliyor = false;
    co_await liste->yukle();
}

// The list may stand there for hours, and the customer may have paid meanwhile.
static Ondalik simdikiBorc(Kap &kap, const Geciken &g)
{
    const Satir cari = cariBul(kap, g.id);
    // The smaller amount wins: with 1000 open in the list, a balance of 400 gives 400, and one of
    // 1500 gives 1000. An account that isn't found here keeps the server's figure.
    return cari.bos() ? g.acik : std::min(g.acik, cariBakiye(cari));
}

Gorev<> VadeHatirlatmaEkrani::whatsapp(Geciken g)
{
    // `mesaj` came with the list, so it isn't used once the debt has shrunk. A higher balance
    // doesn't stop it, because `simdikiBorc` never exceeds `acik`.
    if (simdikiBorc(kap, g) < g.acik) {
        bildir(this, "Bu müşterinin borcu bu arada değişti; liste yenileniyor.", RozetTuru::uyari);
        co_return co_await liste->yukle();
    }
    const QString no = waTelefon(g.cep);
    if (no.isNull())
        co_return bildir(this, "Carinin geçerli cep telefonu yok (Cari kartında \"Cep\").", RozetTuru::uyari);
    // WhatsApp is opened before the server is told, so a reminder that couldn't even be opened
    // isn't reported as sent.
    if (!whatsappAc(no, g.mesaj))
        co_return bildir(this, "WhatsApp açılamadı; hatırlatma gönderilmiş sayılmadı.", RozetTuru::hata);
    try {
        co_await api.post("hatirlatma/gonder", QJsonObject{{"cari_idler", QJsonArray{g.id}}, {"kanal", "whatsapp"}});
    } catch (const ApiHatasi &) { // the message is on its way all the same
        co_return;
    }
    co_await liste->yukle();
}

// ---------------------------------------------------------------- other actions
Gorev<bool> VadeHatirlatmaEkrani::tahsilatFormuAc(const Geciken &g)
{
    try {
        // The form needs the whole account row, which is read from the local database. The server
        // may list an account that this device doesn't have yet.
        const auto cari = co_await veritabaniSaglayici(kap).satirOku("cariler", g.id);
        if (!cari || cari->bayrak("silindi")) {
            bildir(this, "Cari bu cihazda henüz yok; senkron bitince tekrar deneyin.", RozetTuru::uyari);
            co_return false;
        }
        CariIslemOnerisi oneri{.cari = *cari, .aciklama = "Vadesi geçen borç tahsilatı"};
        // An amount is proposed only if something is still owed. With a balance of -50 the smaller
        // value is negative, and the proposal carries no amount.
        if (const Ondalik borc = simdikiBorc(kap, g); borc.pozitif())
            oneri.tutar = borc;
        co_return (co_await cariIslemFormuAc(this, kap, IslemYonu::tahsilat, oneri)).has_value();
    } catch (const std::exception &) {
        hataGoster(this);
        co_return false;
    }
}

Gorev<> VadeHatirlatmaEkrani::tahsilatEkle(Geciken g)
{
    // Tests and sets the flag in one step, before the first wait, so a second click finds it set
    // and returns.
    if (std::exchange(tahsilatAcik, true))
        co_return;
    const bool kaydedildi = co_await tahsilatFormuAc(g);
    // Released as soon as the form is closed, so that a payment of another customer can be entered
    // while this one is being sent.
    tahsilatAcik = false;
    if (!kaydedildi)
        co_return;

    // The server finds who is late, so it must know of the payment before it is asked again.
    odeyenler.insert(g.id);
    goster();
    SenkronMotoru &senkron = senkronSaglayici(kap);
    co_await senkron.tamTur();
    // One round may leave records waiting, for example without a connection. The loop sleeps until
    // the state changes and looks again, so the row stays blocked until nothing waits.
    while (senkron.durum.deger().bekleyen)
        co_await QtFuture::connect(&senkron.durum, &DegerTemeli::degisti);
    co_await liste->yukle();
    // The id goes only after the new list is in, otherwise the old row could be used again with
    // its old amount.
    odeyenler.remove(g.id);
    goster();
}

Gorev<> VadeHatirlatmaEkrani::ayarlariAc()
{
    // The form starts from `ayarlar`, which arrives with the list, so it stays closed if
    // `formdanOnce` returns false.
    if (!co_await liste->formdanOnce())
        co_return;
    if (const auto yeni = co_await hatirlatmaAyarlariAc(this, kap, ayarlar)) {
        // The settings from the server's answer are taken over directly, which updates the badge
        // without a new load.
        ayarlar = *yeni;
        goster();
    }
}
