/*
 * Shows the orders that came in from the marketplaces and carries each one on: open it, report it
 * as being prepared, invoice it, send the invoice link. oku() fills the table, and looks on the
 * side for a trial store, which decides whether the trial buttons are seen. Each action that
 * changes something runs through icerik->degistir(), so only one is under way and the list is read
 * again after it. The state texts and tooltips are worked out from the fields of an order alone,
 * and the buttons are judged anew when the selection, the running work or the trial store changes.
 */
#include "pazaryeri_siparisleri_ekrani.h"

#include "cekirdek/json.h"
#include "moduller/fatura/belge_durumu.h"
#include "moduller/fatura/ekran/belge_islemleri.h"
#include "moduller/fatura/ekran/gelen_belge.h"
#include "moduller/pazaryeri/siparisi_faturala.h"
#include "moduller/pazaryeri/siparisleri_al.h"
#include "moduller/pazaryeri/uzun_yanit.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/gezinme.h"
#include "ortak/bilesenler/tek_gonderim.h"
#include "ortak/yetki.h"
#include "pazaryeri_rengi.h"

using S = PazaryeriSiparisi;

// ---------------------------------------------------------------- states
static const std::tuple<const char *, const char *, RozetTuru> durumlar[] = {
    {"yeni", "Yeni", RozetTuru::uyari},       {"hazirlaniyor", "Hazırlanıyor", RozetTuru::uyari},
    {"kargoda", "Kargoda", RozetTuru::bilgi}, {"teslim", "Teslim edildi", RozetTuru::basari},
    {"iptal", "İptal", RozetTuru::hata},      {"iade", "İade", RozetTuru::hata},
};

// A state that the table doesn't know is shown by its raw code as a warning, so an order in a new
// state still says something.
static std::pair<QString, RozetTuru> siparisDurumu(const QString &durum)
{
    for (const auto &[kod, ad, tur] : durumlar)
        if (durum == QLatin1String(kod))
            return {ad, tur};
    return {durum, RozetTuru::uyari};
}
QString pzDurumAdi(const QString &durum) { return siparisDurumu(durum).first; }

// The order has come to nothing, but not its invoice.
static bool faturasiKaldi(const S &s) { return !s.faturaId.isEmpty() && (s.iptal() || s.durum == "iade"); }

// The order of the checks decides. An invoice left over from a cancelled or returned order comes
// before its link, the link's own result before the e-document's state, and the rest depends on
// how far the e-document has got. So an order with a failed link shows "Link gönderilemedi" even
// if its e-document was accepted.
static std::pair<QString, RozetTuru> faturaDurumu(const S &s)
{
    // An invoice that has no number yet is called just "Fatura".
    const QString fatura = s.faturaNo.isEmpty() ? "Fatura" : s.faturaNo;
    if (s.faturaId.isEmpty())
        return {"Kesilmedi", RozetTuru::notr};
    if (faturasiKaldi(s))
        return {fatura + " · duruyor", RozetTuru::uyari};
    if (s.linkDurum == "gonderildi")
        return {fatura + " · gönderildi", RozetTuru::basari};
    if (s.linkDurum == "hata")
        return {"Link gönderilemedi", RozetTuru::hata};
    // The e-document has gone through but the link has no result yet, so it counts as being on its
    // way.
    if (QStringList{"gonderildi", "basarili", "kabul"}.contains(s.ebelgeDurum))
        return {"Link gönderiliyor", RozetTuru::bilgi};
    if (s.ebelgeDurum == "hata")
        return {"e-Belge hatalı", RozetTuru::hata};
    // An empty state means that the e-document was never sent; any other state that gets here is
    // still waiting.
    return {s.ebelgeDurum.isEmpty() ? "e-Belge gönderilmedi" : "e-Belge bekleniyor", RozetTuru::uyari};
}

// Of an order that has its invoice: which one, and what is left to do with it.
static QString faturaNotu(const S &s)
{
    const QString fatura = "Siparişin faturası: " + s.faturaNo + '.';
    return ebelgeGonderilebilir(s.ebelgeDurum)
               ? fatura + " E-belgesi gönderilmedi; faturayı açıp \"E-Belge Gönder\"e basın."
               : fatura;
}

// ---------------------------------------------------------------- columns
static QList<Sutun<S>> siparisSutunlari(KabukTuru kabuk)
{
    // Orders are told apart by the hour, so the text of the date column is replaced by one with
    // the time.
    auto tarih = tarihSutunu("Tarih", &S::tarih, {.genislik = 150});
    tarih.metin = [](const S &s) { return Bicim::tarihSaat(s.tarih); };
    auto durum = rozetSutunu("Durum", [](const S &s) { return siparisDurumu(s.durum); }, {.genislik = 120});
    // An order with an error shows that instead of its state, with the message as the tooltip. The
    // capture copies the original cell function before it is replaced.
    durum.hucre = [rozetli = durum.hucre](const S &s) {
        if (s.hata.isEmpty())
            return rozetli(s);
        Hucre h{.metin = {}, .ipucu = s.hata};
        h.rozetler.append({"Hata", RozetTuru::hata});
        return h;
    };
    auto fatura = rozetSutunu("Fatura", &faturaDurumu, {.genislik = 225});
    // The tooltip follows the same precedence as the badge: first the invoice that stays behind,
    // then the failed link, then the plain note. An order without an invoice keeps the tooltip
    // that the badge column gives.
    fatura.hucre = [rozetli = fatura.hucre](const S &s) {
        Hucre h = rozetli(s);
        if (faturasiKaldi(s))
            h.ipucu = "Fatura geçerli kalır: ürünler stoka dönmez, müşterinin borcu silinmez. Mal sizdeyse faturayı "
                      "iptal edin.";
        else if (s.linkDurum == "hata")
            h.ipucu = s.linkHata;
        else if (!s.faturaId.isEmpty())
            h.ipucu = faturaNotu(s);
        return h;
    };
    // The positions matter: counted from zero the customer is at 3, which the card layout below
    // relies on. A column put in before it shifts that number.
    QList<Sutun<S>> hepsi{
        tarih,
        sarili(metinSutunu("Mağaza", &S::magaza, {.esneklik = 2})),
        metinSutunu("Sipariş No", &S::disNo, {.genislik = 115, .sayisal = true}),
        sarili(metinSutunu("Müşteri", &S::musteri, {.esneklik = 2})),
        tutarSutunu("Tutar", &S::tutar, {.genislik = 100}),
        durum,
        sarili(metinSutunu("Kargo", &S::kargo, {.esneklik = 2})),
        metinSutunu("Bizdeki sipariş", [](const S &s) { return s.belgeNo.isEmpty() ? "—" : s.belgeNo; },
                    {.genislik = 141, .sayisal = true}),
        fatura,
    };
    if (kabuk == KabukTuru::Mobil)
        hepsi.move(3, 0); // the customer heads the card
    return hepsi;
}

// ---------------------------------------------------------------- screen
PazaryeriSiparisleriEkrani::PazaryeriSiparisleriEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , hesaplar(pazaryeriHesaplariSaglayici(kap))
{
    auto *ara = new AramaKutusu("Sipariş no, müşteri…", 280);
    // "hepsi" is no state of an order; the filter below takes it to mean that nothing is filtered.
    Secenekler<QString> secenekler{{"hepsi", "Tüm durumlar"}};
    for (const auto &[kod, ad, tur] : durumlar)
        secenekler.emplaceBack(kod, ad);
    auto *durum = new FiltreSecimi<>(secenekler, 150, "hepsi");
    auto *yenile = new AracDugmesi("Yenile", "yenile");

    tablo = new VeriTablosu<S>(kabuk, siparisSutunlari(kabuk), 1100);
    tablo->birimVer("sipariş");
    tablo->aktarimVer(kap, "Pazaryeri Siparişleri");
    tablo->bosVer(new BosDurum({.baslik = "Sipariş yok",
                                .aciklama = "Mağazalardan gelen siparişler burada listelenir.",
                                .ikon = "pazaryeri"}));
    // The search looks in the marketplace's order number, the customer, our own document number
    // and the store, joined by blanks.
    tablo->aramaMetniVer([](const S &s) { return s.disNo + ' ' + s.musteri + ' ' + s.belgeNo + ' ' + s.magaza; });
    tablo->aramaKutusuVer(ara);
    suzgecleriBagla(tablo, {durum}, [durum]() -> VeriTablosu<S>::Suzgec {
        const QString secilen = durum->deger();
        if (secilen == "hepsi")
            return {};
        // The chosen state is copied into the filter, which therefore doesn't depend on the
        // selection box afterwards.
        return [secilen](const S &s) { return s.durum == secilen; };
    });
    // The table and this content must both exist before eylemler() is called further down, since
    // the buttons are built on the one and ask the other whether work is under way.
    icerik = new PazaryeriIcerigi(kap, [this](auto) { return oku(); }, tablo);
    icerik->tabloVer(tablo);
    connect(yenile, &QAbstractButton::clicked, this, [this] { (void)icerik->yukle(); });

    setFocusProxy(ara);
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Pazaryeri Siparişleri",
                          .altBaslik = "E-Ticaret / Pazaryeri › Siparişler",
                          .ikon = "pazaryeri",
                          .renk = pazaryeriRengi},
                         eylemler()),
        new AracSatiri(kabuk, {ara, durum, yenile}),
        esnek(new ListeGovdesi(
            kabuk,
            notuyla(kabuk,
                    "Her sipariş \"Alınan Sipariş\" olarak açılır ve ürünü ayırır; diğer mağazalarda stok hemen "
                    "azalır. Faturayı siparişten \"Faturaya Dönüştür\" ile kesip e-Arşiv/e-Fatura olarak gönderin: "
                    "fatura linki pazaryerine kendiliğinden iletilir, müşteri faturasını sipariş sayfasında görür.",
                    icerik))),
    }));
    connect(icerik, &YuklenenIcerik::durumDegisti, tablo, &TabloGorunumu::secimDegisti); // for the buttons
}

// The search for a trial store is started and not awaited, so neither its delay nor its failure
// holds up the orders. Only the orders decide whether the reading succeeds.
Gorev<YuklenenIcerik::Goster> PazaryeriSiparisleriEkrani::oku()
{
    (void)denemeMagazasiAra(); // the orders don't wait for it
    const QList<S> siparisler = co_await uzunYanit<S>(apiSaglayici(kap), "pazaryeri/siparisler");
    co_return YuklenenIcerik::Goster([this, siparisler] { tablo->satirlariVer(siparisler); });
}

// Sets the flag that shows or hides the trial buttons. If the accounts can't be read, the flag
// keeps its former value.
Gorev<> PazaryeriSiparisleriEkrani::denemeMagazasiAra()
{
    try {
        denemeMagazasiVar = std::ranges::any_of(nesneler((co_await hesaplar.oku())["hesaplar"]), [](const QJsonObject &m) {
            return alanMetni(m, "saglayici") == "sanal";
        });
    } catch (const std::exception &) { // the orders are there all the same
    }
    emit tablo->secimDegisti(); // for the buttons
}

// ---------------------------------------------------------------- actions
static const QString simdiDegil = ""; // a grey button that says nothing

// Each action has up to three conditions: `yetki` for the permission, `engel` for the selected
// order and `simdiDegil` for work under way. In the last two a null string means that the action
// is free. An empty but not null one greys the button without a reason, and a text greys it with
// one.
QList<Oge> PazaryeriSiparisleriEkrani::eylemler()
{
    const EylemYetkisi yetki = solduran("pazaryeri.siparis", "Pazaryeri siparişleri yetkiniz yok.");
    const auto islemVar = [this] { return icerik->degistiriliyor() ? "Önceki işlem sürüyor." : QString(); };
    // Makes an `engel` out of a plain yes-or-no test on the order. It takes a function pointer, so
    // the tests passed to it can't capture anything.
    const auto yalniz = [](bool (*olur)(const S &)) {
        return [olur](const S &s) { return olur(s) ? QString() : simdiDegil; };
    };
    // Asked again whenever the buttons are judged, as the trial store may be found only after they
    // were made.
    const auto denemeVar = [this] { return denemeMagazasiVar; };
    const QList<Oge> dugmeler = eylemDugmeleri(
        this, tablo,
        QList<Eylem<S>>{
            {.ad = "Siparişleri Şimdi Al",
             .ikon = "bulut",
             .tur = DugmeTuru::birincil,
             .yetki = yetki,
             .yap = [this] { (void)icerik->degistir([&kap = kap] { return siparisleriAl(kap); }); },
             .simdiDegil = islemVar},
            {.ad = "Siparişi Aç",
             .ikon = "belge",
             .tus = "Enter",
             .kayitla = [this](const S &s) { (void)siparisiAc(s); },
             .engel = [](const S &s) { return s.belgeId.isEmpty() ? "Sipariş henüz açılmadı." : QString(); }},
            {.ad = "Hazırlanıyor Bildir",
             .ikon = "kargo",
             .yetki = yetki,
             .kayitla = [this](const S &s) { hazirlaniyor(s); },
             .engel = yalniz([](const S &s) { return s.durum == "yeni"; }),
             .simdiDegil = islemVar},
            {.ad = "Faturala",
             .ikon = "fatura",
             .yetki = yetki,
             .kayitla = sorarak<S>(this,
                                   {.baslik = "Siparişi faturala",
                                    .onay = "Faturala",
                                    .metin =
                                        [](const S &s) {
                                            // The three values are filled in by one call of arg(),
                                            // so a customer name that contains something like "%1"
                                            // is left as it is. Chained calls would replace it.
                                            return QString("%1 siparişi %2 (%3) faturalansın mı?\n\nSatış faturası "
                                                           "kesilir, e-Arşiv / e-Fatura olarak gönderilir ve fatura "
                                                           "linki pazaryerine iletilir.")
                                                .arg(s.magaza, s.disNo, s.musteri);
                                        },
                                    .tehlikeli = false},
                                   [this](const S &s) { faturala(s); }),
             .engel =
                 [this](const S &s) {
                     // An order that can't be invoiced because it already has an invoice gets a
                     // note about that one; otherwise the button is just grey. The permissions
                     // come after that, and both are needed because this one step makes the
                     // invoice and also sends it as an e-document.
                     if (!s.faturalanir())
                         return s.faturaId.isEmpty() ? simdiDegil : faturaNotu(s);
                     if (!yetkiVar(kap, "fatura.satis.olustur"))
                         return QString("Satış faturası oluşturma yetkiniz yok.");
                     return yetkiVar(kap, "efatura.gonder") ? QString() : QString("E-belge gönderme yetkiniz yok.");
                 },
             .simdiDegil = islemVar},
            {.ad = "Fatura Linkini Gönder",
             .ikon = "e_donusum",
             .yetki = yetki,
             .kayitla = [this](const S &s) { linkGonder(s); },
             .engel = yalniz([](const S &s) { return !s.faturaId.isEmpty() && !s.iptal(); }),
             .simdiDegil = islemVar},
            {.ad = "Deneme Siparişi",
             .ikon = "arti",
             .yetki = yetki,
             .yap = [this] { denemeSiparisi(); },
             .gorunur = denemeVar,
             .simdiDegil = islemVar},
            {.ad = "Deneme Siparişini İptal Et",
             .ikon = "kapat",
             .tur = DugmeTuru::tehlikeli,
             .yetki = yetki,
             .kayitla = [this](const S &s) { denemeSiparisi(s.disNo); },
             .engel = yalniz([](const S &s) { return s.saglayici == "sanal" && !s.iptal(); }),
             .gorunur = denemeVar,
             .simdiDegil = islemVar},
        });
    // Taken by position: 0 fetches the orders, 1 opens one, 2 reports it, 3 invoices it. An action
    // put in before "Faturala" needs this index changed, or another button would get the emphasis.
    auto *faturalaDugmesi = static_cast<AracDugmesi *>(dugmeler[3].widget);
    connect(tablo, &TabloGorunumu::secimDegisti, faturalaDugmesi, [this, faturalaDugmesi] { // it is the next step
        const auto secili = tablo->secili();
        // The button stands out only while the selected order can be invoiced. With no selection
        // it goes back to the plain look.
        faturalaDugmesi->turVer(secili && secili->faturalanir() ? DugmeTuru::birincil : DugmeTuru::cerceveli);
    });
    return dugmeler;
}

// The order is taken by value because it is still needed after the wait, when the row it came from
// may be gone from the table.
Gorev<> PazaryeriSiparisleriEkrani::siparisiAc(S siparis)
{
    // Pressing Enter again while the document is awaited does nothing, so the same order isn't
    // opened twice.
    if (std::exchange(aciliyor, true))
        co_return;
    // The order's document may not have reached this program yet. The page is opened only if it
    // has come; the flag is lowered in either case.
    const bool geldi = co_await belgeGelsin(this, kap, siparis.belgeId, siparis.belgeNo);
    aciliyor = false;
    if (geldi)
        rotaAc(this, belgeRotasi("alinan_siparis", siparis.belgeId), siparis.belgeNo);
}

// The lambda keeps its own copy of the order, since the list may be replaced while the request is
// under way. The success text takes the store's name from that copy.
void PazaryeriSiparisleriEkrani::hazirlaniyor(const S &siparis)
{
    (void)icerik->degistir([&api = apiSaglayici(kap), siparis]() -> Gorev<QString> {
        co_await api.post(siparisYolu(siparis, "hazirlaniyor"));
        co_return siparis.magaza + " mağazasına \"hazırlanıyor\" bildirildi. Kargoya verilince durum pazaryerinden "
                                   "kendiliğinden güncellenir.";
    });
}

// The test behind the button is made once more here, so nothing is started for an order that can't
// be invoiced.
void PazaryeriSiparisleriEkrani::faturala(const S &siparis)
{
    if (siparis.faturalanir())
        (void)icerik->degistir([&kap = kap, siparis] { return siparisiFaturala(kap, siparis); });
}

// Sends the link again on demand, also after an earlier success: the button asks only for an
// invoice and an order that isn't cancelled.
void PazaryeriSiparisleriEkrani::linkGonder(const S &siparis)
{
    (void)icerik->degistir([&api = apiSaglayici(kap), siparis]() -> Gorev<QString> {
        co_await api.post(siparisYolu(siparis, "fatura-linki"));
        co_return "Fatura linki " + siparis.magaza +
            " mağazasına gönderildi; müşteri faturasını sipariş sayfasında görür.";
    });
}

// One path for both trial actions. Without an order number the body is empty and a new trial order
// is made; with one, the body names the order to cancel.
void PazaryeriSiparisleriEkrani::denemeSiparisi(const QString &iptal)
{
    (void)icerik->degistir([&kap = kap, iptal]() -> Gorev<QString> {
        // The accounts are asked again here and not taken from the flag, because the request needs
        // the id of the trial store. The first one in the list is used.
        const QList<QJsonObject> magazalar = nesneler((co_await pazaryeriHesaplariSaglayici(kap).oku())["hesaplar"]);
        const auto deneme =
            std::ranges::find_if(magazalar, [](const QJsonObject &m) { return alanMetni(m, "saglayici") == "sanal"; });
        // The store may have been deleted since the button appeared. The error goes through
        // degistir(), which tells the user.
        if (deneme == magazalar.end())
            throw KuralHatasi("Önce Mağazalar ekranından bir \"Deneme Mağazası\" ekleyin.");
        // Sending this twice could make two orders, so an unclear outcome gets a message of its
        // own that sends the user to the list first.
        co_await belirsizseSoyle(
            apiSaglayici(kap).post(hesapYolu(alanMetni(*deneme, "id"), "deneme-siparis"),
                                   iptal.isEmpty() ? QJsonObject() : QJsonObject{{"iptal", iptal}}),
            "İşlemin yapılıp yapılmadığı bilinmiyor; yeniden denemeden önce listeye bakın.");
        // Reached only when the request succeeded, as a failure leaves the coroutine above.
        senkronSaglayici(kap).tetikle(); // its document is on its way
        co_return iptal.isEmpty() ? "Deneme siparişi düştü; alınan sipariş açıldı." : "Deneme siparişi iptal edildi.";
    });
}
