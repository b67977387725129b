/*
 * Shows the e-documents of one direction and kind as the service lists them, and offers what can
 * be done with them. A changed filter leads through sorgu() to a new request, whose answer
 * belgeleriAl() puts into the table; goster() then sets buttons and footer from the table, the
 * state of the list and mesgul. That flag spans an action and keeps a second change from starting
 * meanwhile. Fetching, importing, answering and updating states run through yurut(), which reads
 * the list again when something can have changed.
 */
#include "ebelge_listesi_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "ebelge_gonder.h"
#include "ebelge_iptal.h"
#include "esmm_penceresi.h"
#include "moduller/ebelge/ebelge.h"
#include "moduller/ebelge/ebelge_bekleyen.h"
#include "moduller/fatura/ekran/belge_islemleri.h"
#include "moduller/fatura/fatura_servisi.h"
#include "ortak/bilesenler/disa_aktar.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/bilesenler/whatsapp.h"
#include "ortak/sirket.h"
#include "ortak/yetki.h"

Gorev<> ebelgeAc(QWidget *baglam, Kap &kap, QString id, QString bicim)
{
    const QPointer<QWidget> ekran = baglam;
    try {
        const QString adres = co_await ebelgeAdresi(apiSaglayici(kap), id, bicim);
        // The screen is tested first, so that one closed during the wait opens no browser either.
        if (ekran && !tarayicidaAc(adres))
            bildir(ekran, "Belge tarayıcıda açılamadı.", RozetTuru::hata);
    } catch (const std::exception &) {
        if (ekran)
            hataGoster(ekran);
    }
}

// ---------------------------------------------------------------- columns
static Hucre durumHucresi(const EBelge &b)
{
    // The cell has no text of its own: the state is shown as a badge, and its explanation as a
    // tip.
    Hucre h{.metin = {}, .ipucu = b.durumAciklamasi};
    h.rozetler.append({ebelgeDurumAdi(b.durum), ebelgeDurumTuru(b.durum)});
    if (b.aktarildi)
        h.rozetler.append({b.otomatikAktarildi ? "Otomatik aktarıldı" : "Aktarıldı", RozetTuru::basari});
    return h;
}

// Called while the constructor still runs, so it may rely only on tanim and on what the base class
// has set.
QList<Sutun<EBelge>> EBelgeListesiEkrani::sutunlari() const
{
    auto unvan = metinSutunu(tanim.karsiTaraf(), &EBelge::unvan, {.esneklik = 4});
    unvan.hucre = [](const EBelge &b) { return Hucre{.metin = b.unvan, .sarili = true}; };
    auto tutar = metinSutunu("Tutar", &EBelge::tutarMetni, {.genislik = 130, .sayisal = true});
    tutar.saga = true;
    // Sorted by the number and not by its text, where "1.000,00" would come before "250,00". A
    // document without an amount gets an empty key.
    tutar.siralama = [](const EBelge &b) { return b.tutar ? SiraAnahtari(b.tutar->yaklasik()) : SiraAnahtari(); };
    // Incoming invoices can carry a second badge for the import, hence the wider column there.
    auto durumu = metinSutunu("Durum", [](const EBelge &b) { return ebelgeDurumAdi(b.durum); },
                              {.genislik = tanim.gelen && tanim.fatura() ? 250 : 130});
    durumu.hucre = durumHucresi;
    QList<Sutun<EBelge>> hepsi{
        tarihSutunu("Tarih", &EBelge::tarih, {.genislik = 100}),
        metinSutunu("Belge No", &EBelge::belgeNo, {.genislik = 154, .sayisal = true}),
        metinSutunu("Tür", [](const EBelge &b) { return ebelgeTurAdi(b.tur); }, {.genislik = 98}),
        unvan,
        metinSutunu("VKN/TCKN", &EBelge::vkn, {.genislik = 115, .sayisal = true}),
        tutar,
        durumu,
    };
    // Index 3 is unvan in the list above; a column put in before it changes this number.
    if (kabuk == KabukTuru::Mobil)
        hepsi.move(3, 0); // the other party heads the card
    return hepsi;
}

// ---------------------------------------------------------------- what the service is asked for
static Gorev<QString> gelenleriAl(Kap &kap)
{
    const QJsonObject yanit = co_await apiSaglayici(kap).post("ebelge/gelen/cek");
    co_await oturumSaglayici(kap).benYenile();
    co_return QString("Gelen kutusu güncellendi: %1 yeni gelen belge.").arg(yanit["yeni"].toInt());
}

static Gorev<QString> yanitGonder(Kap &kap, QString id, bool kabul, QString aciklama)
{
    co_await ebelgeYanitla(kap, id, kabul, aciklama);
    co_return kabul ? "Fatura kabul edildi." : "Fatura reddedildi.";
}

// Among a hundred lines nobody sees those that no card was found for, whose goods are not in stock.
static Gorev<QString> stogaGirmeyenler(Kap &kap, QString ettn)
{
    co_await senkronSaglayici(kap).tamTur(); // brings the invoice
    // The new invoice is found by the ETTN it shares with the e-document. Lines of type "manuel"
    // are the ones without a stock card.
    const Satirlar satirlar = co_await veritabaniSaglayici(kap).oku(
        "SELECT s.ad FROM belgeler b JOIN belge_satirlari s ON s.belge_id = b.id AND s.silindi = 0"
        " WHERE b.tur = 'alis_faturasi' AND b.ebelge_ettn = ? AND b.silindi = 0 AND s.satir_tipi = 'manuel'",
        {ettn});
    // An empty text lets the caller append the result without a test.
    if (satirlar.isEmpty())
        co_return QString();
    // Only the first line is named: with three of them the message gives the count 3, one name and
    // an ellipsis.
    co_return QString("\nStok kartı bulunamayan %1 satır stoğa girmedi: %2%3")
        .arg(QString::number(satirlar.size()), satirlar[0].metin("ad"), satirlar.size() > 1 ? " …" : "");
}

static Gorev<QString> faturayaAktar(Kap &kap, EBelge b)
{
    QString sonuc = "Alış faturası oluşturuldu.";
    if (co_await ebelgeIceAktar(kap, b.id))
        sonuc += " Yeni cari açıldı: " + b.unvan;
    co_return sonuc += co_await stogaGirmeyenler(kap, b.ettn);
}

// ---------------------------------------------------------------- screen
static Secenekler<QString> durumlar(bool gelen)
{
    // The empty value is left out of the request by sorgu(), which is what makes this entry mean
    // no filter.
    Secenekler<QString> sonuc{{"", "Tüm durumlar"}};
    for (const char *d : gelen ? std::vector{"gelen", "kabul", "red"}
                               : std::vector{"gonderildi", "basarili", "hata", "iptal", "kabul", "red"})
        sonuc.append({d, ebelgeDurumAdi(d)});
    return sonuc;
}

EBelgeListesiEkrani::EBelgeListesiEkrani(const EkranBaglami &baglam, const EBelgeListesi &tanim)
    : Ekran(baglam)
    , tanim(tanim)
    , api(apiSaglayici(kap))
{
    ara = new AramaKutusu("Unvan, belge no, VKN…", 280);
    tur = new FiltreSecimi<>({{"", "Tüm türler"}, {"efatura", "e-Fatura"}, {"earsiv", "e-Arşiv"}}, 140);
    // Only the outgoing invoices mix two kinds. Elsewhere the hidden choice keeps its empty value,
    // and sorgu() falls back on tanim.turler.
    if (!tanim.fatura() || tanim.gelen)
        tur->hide();
    durum = new FiltreSecimi<>(durumlar(tanim.gelen), 150);
    ilk = tarihSuzgeci("Başlangıç");
    son = tarihSuzgeci("Bitiş");
    auto *yenile = new AracDugmesi("Yenile", "yenile");

    tablo = new VeriTablosu<EBelge>(kabuk, sutunlari(), tanim.gelen && tanim.fatura() ? 1110 : 1000);
    tablo->isaretlenir();
    tablo->bosVer(bosGorunum());
    // Each request leaves in sorulan what was asked for. The filters compare themselves with it,
    // and excel() fetches the remaining pages with it, so that they belong to the same list as the
    // rows shown.
    liste = new SunucuIcerigi(kap,
                              {.yol = "ebelge/belgeler",
                               .sorgu = [this] { return sorulan = sorgu(); },
                               .goster = [this](const QJsonObject &yanit) { belgeleriAl(yanit); },
                               .hataBasligi = "Liste alınamadı",
                               .baglantiMetni = "E-belge listesi için internet bağlantısı gerekli.",
                               .hatadaKalir = false},
                              tablo);

    setFocusProxy(ara);
    // The order matters: eylemler() needs the table and the list, and creates the two buttons that
    // goster() sets at the end of the constructor.
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = tanim.baslik, .altBaslik = "E-Dönüşüm › " + tanim.baslik, .ikon = "e_donusum"},
                         eylemler()),
        new AracSatiri(kabuk, {ara, tur, durum, ilk, son, yenile}),
        esnek(new ListeGovdesi(kabuk, liste)),
    }));

    // A field may report a change that leaves the request as it was; only a different request goes
    // to the service.
    const auto suz = [this] {
        if (sorgu() != sorulan)
            (void)liste->yukle();
    };
    ara->listeVer(tablo);
    connect(ara, &QLineEdit::textChanged, this, suz);
    // Enter in the search box opens the chosen row, but not during loading: the row would still be
    // one of the previous search, and another document than the user means.
    connect(ara, &QLineEdit::returnPressed, this, [this] {
        if (!liste->yukleniyor() && tablo->secili())
            emit tablo->acildi();
    });
    for (SecimTemeli *suzgec : std::initializer_list<SecimTemeli *>{tur, durum})
        connect(suzgec, &SecimTemeli::degisti, this, suz);
    for (AlanCercevesi *tarih : {ilk, son})
        connect(tarih, &AlanCercevesi::degisti, this, suz);
    connect(yenile, &QAbstractButton::clicked, this, [this] { (void)liste->yukle(); });
    connect(liste, &SunucuIcerigi::durumDegisti, this, &EBelgeListesiEkrani::goster);
    connect(tablo, &TabloGorunumu::isaretDegisti, this, &EBelgeListesiEkrani::goster);
    goster();
}

QWidget *EBelgeListesiEkrani::bosGorunum() const
{
    QString yol = "\"Gelenleri Al\" ile entegratördeki gelen kutusunu kontrol edin.";
    // Tested before the direction: these receipts are outgoing too, but they are written on this
    // screen and not sent from a saved document.
    if (tanim.turler == "esmm")
        yol = "\"Yeni Makbuz\" ile serbest meslek makbuzu düzenleyin.";
    else if (!tanim.gelen)
        yol = QString(tanim.fatura()                ? "Satış faturasını"
                      : tanim.turler == "eirsaliye" ? "Satış irsaliyesini"
                                                    : "Müstahsil makbuzunu") +
              " açıp \"E-Belge Gönder\"e basın.";
    return new BosDurum(
        {.baslik = tanim.gelen ? "Gelen belge yok" : "Gönderilmiş e-belge yok", .aciklama = yol, .ikon = "e_donusum"});
}

// Empty but not null. A null QString means that nothing stands in the way, so isEmpty() can't tell
// the two apart.
static const QString simdiDegil = ""; // a grey button that says nothing

QList<Oge> EBelgeListesiEkrani::eylemler()
{
    const bool gelenFatura = tanim.gelen && tanim.fatura();
    guncelle = tanim.gelen ? new AracDugmesi("Gelenleri Al", "bulut", DugmeTuru::birincil)
                           : new AracDugmesi("Durumları Güncelle", "yenile");
    excelDugmesi = new AracDugmesi("Excel", "indir");
    connect(guncelle, &QAbstractButton::clicked, this,
            [this] { (void)yurut(this->tanim.gelen ? gelenleriAl(kap) : durumlariGuncelle()); });
    connect(excelDugmesi, &QAbstractButton::clicked, this, [this] { (void)excel(); });

    const auto ac = [this](const QString &bicim) {
        return [this, bicim](const EBelge &b) { (void)ebelgeAc(this, kap, b.id, bicim); };
    };
    // Opening a document changes nothing, so it needs only a loaded list and stays possible while
    // mesgul is set.
    const auto gorunmuyorsa = [this](const EBelge &) { return liste->yuklendi() ? QString() : simdiDegil; };
    // Builds the obstacle for actions that change a document. The reason is given only when the
    // document itself fails the test; while another action runs or the list isn't loaded, the
    // button is grey without a word. The tests are plain function pointers and therefore can't
    // capture anything.
    const auto engel = [=, this](bool (*olur)(const EBelge &), const QString &neden) {
        return [=, this](const EBelge &b) {
            if (mesgul || !liste->yuklendi())
                return simdiDegil;
            return olur(b) ? QString() : neden;
        };
    };
    const auto yanitEngeli = engel([](const EBelge &b) { return b.yanitlanabilir(); },
                                   "Yalnızca yanıtlanmamış ticari faturalar kabul ya da reddedilir.");
    const auto yanitYetkisi = solduran("efatura.gelen.yanitla", "Gelen fatura yanıtlama yetkiniz yok.");

    const QList<Eylem<EBelge>> satirda{
        {.ad = "PDF", .ikon = "yazdir", .tus = "Enter", .kayitla = ac("pdf"), .engel = gorunmuyorsa},
        {.ad = "XML", .ikon = "belge", .kayitla = ac("xml"), .engel = gorunmuyorsa},
        {.ad = "İçe Aktar",
         .ikon = "fatura",
         .yetki = solduran("fatura.alis.olustur", "Alış faturası oluşturma yetkiniz yok."),
         .kayitla = [this](const EBelge &b) { (void)iceAktar(b); },
         .engel = engel([](const EBelge &b) { return b.aktarilabilir(); }, "Aktarılmış ya da reddedilmiş fatura."),
         .yok = !gelenFatura},
        {.ad = "WhatsApp",
         .ikon = "telefon",
         .kayitla = [this](const EBelge &b) { (void)paylas(b); },
         .engel = [this](const EBelge &b) { return liste->yuklendi() && b.durum != "hata" ? QString() : simdiDegil; },
         .yok = tanim.gelen},
        {.ad = "Kabul",
         .ikon = "tamam",
         .yetki = yanitYetkisi,
         .kayitla = [this](const EBelge &b) { (void)yanitla(b, true); },
         .engel = yanitEngeli,
         .yok = !gelenFatura},
        {.ad = "Red",
         .ikon = "kapat",
         .tur = DugmeTuru::tehlikeli,
         .yetki = yanitYetkisi,
         .kayitla = [this](const EBelge &b) { (void)yanitla(b, false); },
         .engel = yanitEngeli,
         .yok = !gelenFatura},
        {.ad = tanim.fatura() ? "İptal (e-Arşiv)" : "İptal",
         .ikon = "sil",
         .tur = DugmeTuru::tehlikeli,
         .kayitla = [this](const EBelge &b) { (void)iptalEt(b); },
         .engel =
             [this](const EBelge &b) {
                 // A document that can't be cancelled by its kind or state gets no explanation;
                 // only a missing permission does.
                 if (mesgul || !liste->yuklendi() || !b.iptalEdilebilir())
                     return simdiDegil;
                 // Asked for each row, because the permission depends on the document. That is why
                 // it stands here and not in yetki like those of the other actions.
                 return yetkiVar(kap, b.iptalYetkisi()) ? QString() : "e-Belge iptal yetkiniz yok.";
             },
         .yok = tanim.gelen || tanim.turler == "eirsaliye"},
    };
    QList<Oge> sonuc{guncelle, excelDugmesi};
    if (tanim.turler == "esmm") {
        auto *yeni = new AracDugmesi("Yeni Makbuz", "arti", DugmeTuru::birincil);
        connect(yeni, &QAbstractButton::clicked, this, [this] { (void)makbuzKes(); });
        sonuc.prepend(yeni);
    }
    return sonuc + eylemDugmeleri(this, tablo, satirda);
}

void EBelgeListesiEkrani::showEvent(QShowEvent *e)
{
    // Spontaneous events come from the window system, as when a minimized window is restored, and
    // don't reload. During an action nothing is reloaded either, as the rows would change under
    // it.
    if (!e->spontaneous() && !mesgul)
        liste->tazele(); // others work on these documents as well
}

ApiIstemci::Sorgular EBelgeListesiEkrani::sorgu() const
{
    // With no kind chosen, the outgoing invoices ask for "efatura,earsiv"; with e-Arşiv chosen,
    // for "earsiv" alone.
    ApiIstemci::Sorgular s{{"yon", tanim.gelen ? "gelen" : "giden"},
                           {"tur", tur->deger().isEmpty() ? tanim.turler : tur->deger()}};
    // The filters are added in a fixed order, as the whole request is compared with the previous
    // one.
    const auto ekle = [&s](const char *ad, const QString &deger) {
        if (!deger.isEmpty())
            s.append({ad, deger});
    };
    ekle("durum", durum->deger());
    ekle("ara", ara->text());
    ekle("baslangic", Bicim::sunucuTarih(ilk->deger()));
    ekle("bitis", Bicim::sunucuTarih(son->deger()));
    return s;
}

void EBelgeListesiEkrani::belgeleriAl(const QJsonObject &yanit)
{
    const QList<EBelge> belgeler = ebelgeler(yanit);
    toplam = yanit["total"].toVariant().toLongLong();
    // Without a total the rows received count as all there are, so the footer and the export see
    // nothing left over.
    if (!yanit.contains("total"))
        toplam = belgeler.size();
    tablo->satirlariVer(belgeler);
    // Reading the incoming invoices also renews what ebelge_bekleyen.h provides, so that it
    // doesn't fall behind this list.
    if (tanim.gelen && tanim.fatura())
        (void)ebelgeBekleyenSaglayici(kap).yenile();
}

bool EBelgeListesiEkrani::hepsiAktarilir() const
{
    // True when all loaded rows are marked and the service has more. With 100 rows of 340, marking
    // all 100 exports the 340, marking 99 exports just those 99. It can hold with no rows at all,
    // so goster() tests the number of marks as well.
    return tablo->satirSayisi() < toplam && tablo->isaretliler().size() == tablo->satirSayisi();
}

void EBelgeListesiEkrani::goster()
{
    const auto isaretli = tablo->isaretliler().size();
    guncelle->setEnabled(!mesgul);
    // Also off during loading: sorulan then already holds the new request while the rows are still
    // those of the old one, and an export would mix the two.
    excelDugmesi->setEnabled(isaretli && liste->yuklendi() && !liste->yukleniyor() && !mesgul);
    excelDugmesi->setText(isaretli ? QString("Excel (%1)").arg(Bicim::sayi(hepsiAktarilir() ? toplam : isaretli)) : "Excel");

    const QString sayi = Bicim::sayi(tablo->satirSayisi());
    // With 100 rows of 340 the footer says "İlk 100 / 340 belge", with all of them loaded just
    // "340 belge".
    QStringList altBilgi{tablo->satirSayisi() < toplam ? QString("İlk %1 / %2 belge").arg(sayi, Bicim::sayi(toplam))
                                                       : sayi + " belge"};
    if (isaretli)
        altBilgi << QString("%1 seçili").arg(isaretli);
    if (isaretli && hepsiAktarilir())
        altBilgi << QString("Excel'e filtredeki %1 belgenin hepsi aktarılır").arg(Bicim::sayi(toplam));
    tablo->altBilgiVer(altBilgi.join(" · "));
    liste->calisiyor(mesgul);
    emit tablo->secimDegisti(); // the buttons for the row depend on this as well
}

// ---------------------------------------------------------------- what is done with them
Gorev<bool> EBelgeListesiEkrani::yurut(Gorev<QString> islem)
{
    mesgul = true;
    goster();
    // Two separate answers: oldu tells the caller that the action surely succeeded, degisti that
    // the rows may be out of date. A lost answer leaves oldu false and degisti true; any other
    // exception leaves both false.
    bool oldu = false;
    bool degisti = true;
    try {
        const QString basari = co_await std::move(islem);
        bildir(this, basari);
        oldu = true;
    } catch (const BelirsizSonuc &) { // nothing more is done with the document before the list has come anew
        hataGoster(this);
    } catch (const std::exception &) {
        hataGoster(this);
        degisti = false;
    }
    if (degisti)
        co_await liste->yukle();
    // Cleared only after the reload, so that no action starts from a row in its old state.
    mesgul = false;
    goster();
    co_return oldu;
}

// Ends with the screen, unlike the others: each document is a request of its own.
Gorev<QString> EBelgeListesiEkrani::durumlariGuncelle()
{
    // The ids are collected before the first request, since the table can be given other rows
    // during the waits. Only rows that are loaded are covered, not the rest of the total.
    QStringList yoldakiler;
    for (int i = 0; i < tablo->satirSayisi(); ++i)
        if (const EBelge &b = tablo->satir(i); b.durum == "gonderildi" || b.durum == "gonderiliyor")
            yoldakiler << b.id;
    // One request after the other; an exception ends the loop, and the documents after it are not
    // asked about.
    for (const QString &id : yoldakiler)
        co_await api.post("ebelge/belgeler/" + ApiIstemci::parca(id) + "/durum");
    senkronSaglayici(kap).tetikle(); // the documents in the books get them as well
    co_return "Durumlar güncellendi.";
}

Gorev<> EBelgeListesiEkrani::yanitla(EBelge b, bool kabul)
{
    QString gerekce;
    if (kabul) {
        if (!co_await onayIste(this, "Faturayı kabul et", "Kabul et", b.adi() + " kabul edilsin mi?"))
            co_return;
    } else {
        auto *alan = new MetinAlani("Red gerekçesi", {.zorunlu = true, .uzunluk = 500});
        const auto yazilan = co_await formAc(
            this,
            {.baslik = "Faturayı reddet", .ikon = "kapat", .renk = R::hata, .genislik = 420, .kaydetMetni = "Reddet"},
            sutun({alan}), [alan]() -> Gorev<std::optional<QString>> { co_return alan->deger().trimmed(); });
        if (!yazilan)
            co_return;
        gerekce = *yazilan;
    }
    // Goes on only after a certain refusal of an invoice that had been imported. With a lost
    // answer yurut() returns false, and the purchase invoice is left alone.
    if (!co_await yurut(yanitGonder(kap, b.id, kabul, gerekce)) || kabul || !b.aktarildi)
        co_return;
    // Number and tax number are matched together, because two suppliers can use the same number.
    // The party's number may be stored in either of two columns.
    const auto alis = co_await sorguSaglayici(kap).tek( // owed and in stock still
        "SELECT b.id FROM belgeler b JOIN cariler c ON c.id = b.cari_id WHERE b.tur = 'alis_faturasi' AND b.silindi = 0"
        " AND b.ebelge_no = ? AND ? IN (c.vergi_no, c.tc_kimlik_no)",
        {b.belgeNo, b.vkn});
    if (alis)
        co_await belgeSil(this, kap, alis->metin("id"));
}

// The goods came, and are owed, with their dispatch notes: often those of a month with one invoice.
static QString irsaliyeUyarisi(const Satirlar &irsaliyeler)
{
    QStringList nolar;
    for (const Satir &i : irsaliyeler)
        nolar << i.metin("belge_no");
    // Empty, so that the caller can append it in any case.
    if (nolar.isEmpty())
        return {};
    if (nolar.size() == 1)
        return "\n\nBu firmanın " + nolar.first() +
               " numaralı irsaliyesi faturalanmadı. Bu fatura onunsa borç ve stok iki kez yazılır; aktardıktan sonra "
               "irsaliyeyi silin.";
    constexpr int sigan = 8;
    // Ten numbers become eight and "… ve 2 irsaliye daha"; with exactly eight the surplus is 0 and
    // all are listed. The surplus is worked out before the list is shortened.
    if (const qsizetype fazla = nolar.size() - sigan; fazla > 0)
        nolar = nolar.first(sigan) << QString("… ve %1 irsaliye daha").arg(fazla);
    return "\n\nBu firmanın faturalanmamış irsaliyeleri var: " + nolar.join(", ") +
           ". Bu faturada olanların borcu ve stoğu iki kez yazılır; aktardıktan sonra onları silin.";
}

Gorev<> EBelgeListesiEkrani::iceAktar(EBelge b)
{
    QString soru = b.adi() + " alış faturası olarak kaydedilsin mi?\n"
                             "Cari VKN ile bulunur, yoksa açılır; stok kodu/barkodu eşleşen satırlar stoğa girer.";
    // This draft is never saved: it is filled just far enough for mukerrerBul() to search with it.
    FaturaTaslagi elleGirilen("alis_faturasi"); // somebody may have typed it from paper
    elleGirilen.cari = {{"id", {}}, {"vergi_no", b.vkn}};
    elleGirilen.ebelgeNo = b.belgeNo;
    elleGirilen.tarih = b.tarih;
    Satir kayitli = co_await faturaServisiSaglayici(kap).mukerrerBul(elleGirilen);
    // Remembered now, because the second search overwrites kayitli and the message has to say
    // which of the two found it.
    const bool numarayla = !kayitli.bos();
    // Second search, for an invoice typed in without its e-document number: same amount to the
    // kuruş, and dated near it. For 10 March that is from 4 to 16 March, as the upper bound, the
    // 17th, is excluded. The unary plus keeps SQLite from using an index on tur. Number and name
    // are joined under the name belge_no, so that the message reads either result alike; with no
    // hit, value(0) gives an empty row.
    if (!numarayla && b.tutar)
        kayitli = (co_await sorguSaglayici(kap).oku(
                       "SELECT b.belge_no || ', ' || c.unvan AS belge_no FROM belgeler b"
                       " JOIN cariler c ON c.id = b.cari_id WHERE b.tarih >= ? AND"
                       " b.tarih < ? AND +b.tur IN " +
                           turListesi(tedarikciNoluTur) +
                           " AND b.silindi = 0 AND b.iptal = 0 AND COALESCE(b.ebelge_no, '') = '' AND " +
                           Sorgu::kurus("b.genel_toplam") + " = " + Sorgu::kurus("?") +
                           " AND (? IN (c.vergi_no, c.tc_kimlik_no) OR COALESCE(c.vergi_no, '') ="
                           " COALESCE(c.tc_kimlik_no, '')) LIMIT 1", // or neither is known
                       {Bicim::sunucuTarih(b.tarih.addDays(-6)), Bicim::sunucuTarih(b.tarih.addDays(7)), b.tutar->m(2),
                        b.vkn}))
                      .value(0);
    // A probable duplicate outweighs the dispatch notes, which are looked up only when none was
    // found.
    if (!kayitli.bos())
        soru += QString("\n\nBu fatura %1 (%2). Önce onu silin, yoksa borç ve stok iki kez yazılır; bu, aktarılmasa da "
                        "birkaç gün sonra kendiliğinden alış faturası olur.")
                    .arg(numarayla ? "zaten kayıtlı" : "numarasız girilmiş olabilir", kayitli.metin("belge_no"));
    else
        soru += irsaliyeUyarisi(co_await sorguSaglayici(kap).oku(
            "SELECT b.belge_no FROM belgeler b JOIN cariler c ON c.id = b.cari_id WHERE b.tur = 'alis_irsaliyesi'"
            " AND b.silindi = 0 AND b.iptal = 0 AND b.faturalandi = 0 AND ? IN (c.vergi_no, c.tc_kimlik_no)"
            " ORDER BY b.tarih DESC, b.belge_no DESC",
            {b.vkn}));
    soru += co_await kilitUyarisi(kap, b.tarih);
    // The reads above take time. If something else has opened over the screen by then, the
    // question is dropped and not put on top of it.
    if (Katman::acikMi(this))
        co_return;
    if (co_await onayIste(this, "Alış faturası olarak aktar", "Aktar", soru, !kayitli.bos()))
        co_await yurut(faturayaAktar(kap, b));
}

Gorev<> EBelgeListesiEkrani::makbuzKes()
{
    if (co_await formAc(this, new EsmmPenceresi(kap)))
        co_await liste->yukle();
    else
        liste->tazele(); // a receipt whose answer got lost is there as well
}

Gorev<> EBelgeListesiEkrani::paylas(EBelge b)
{
    try {
        const QString adres = co_await ebelgeAdresi(api, b.id, "pdf", true);
        Sorgu &defter = sorguSaglayici(kap);
        // The customer of the linked document comes first; the tax number is tried only when there
        // is none.
        auto cari = co_await defter.tek("SELECT c.* FROM belgeler b JOIN cariler c ON c.id = b.cari_id WHERE b.id = ?",
                                        {b.belgeId});
        // The test for an empty ?1 matters: without it, a document without a number would match a
        // customer whose number is empty, and the message would go to a stranger.
        if (!cari)
            cari = co_await defter.tek("SELECT * FROM cariler WHERE silindi = 0 AND ?1 <> '' AND"
                                       " (vergi_no = ?1 OR tc_kimlik_no = ?1)",
                                       {b.vkn});
        const QString mesaj = "Sayın " + b.unvan + ", " + ebelgeTurAdi(b.tur) + ' ' + b.belgeNo +
                              " belgenize aşağıdaki bağlantıdan ulaşabilirsiniz:\n" + adres;
        // Without a known customer the number stays empty, and the message is handed over all the
        // same.
        if (!whatsappAc(cari ? cariWaTelefon(*cari) : QString(), mesaj))
            bildir(this, "WhatsApp açılamadı.", RozetTuru::hata);
    } catch (const std::exception &) {
        hataGoster(this);
    }
}

Gorev<> EBelgeListesiEkrani::iptalEt(EBelge b)
{
    // Doesn't go through yurut(), as ebelgeIptalEt asks and reports by itself. The flag covers its
    // question too.
    mesgul = true;
    goster();
    // True includes the unknown outcome, where the list has to be read just as after a success.
    if (co_await ebelgeIptalEt(this, kap, b.ham))
        co_await liste->yukle();
    mesgul = false;
    goster();
}

Gorev<> EBelgeListesiEkrani::excel()
{
    // Settled before the first wait, together with the dates and the marked rows, since the user
    // can change all of them while the export runs.
    const bool hepsi = hepsiAktarilir();
    const QDate ilkGun = ilk->deger();
    const QDate sonGun = son->deger();
    QList<EBelge> belgeler;
    // Goes through the rows and not through the marks, so that the export keeps the order of the
    // table.
    for (int i = 0; i < tablo->satirSayisi(); ++i)
        if (const EBelge &b = tablo->satir(i); tablo->isaretliler().contains(b.id))
            belgeler << b;
    mesgul = true;
    goster();
    try {
        // The loaded rows are handed over as the beginning, and the request is the one they came
        // from, not what the filters say now.
        if (hepsi)
            belgeler = co_await sonrakiSayfalar(api, sorulan, belgeler, toplam);
        // The lambda works on copies alone and doesn't touch the screen, as it runs in the
        // background.
        const RaporVerisi rapor = co_await arkaPlanda(
            [liste = tanim, ilkGun, sonGun, belgeler] { return ebelgeRaporu(liste, ilkGun, sonGun, belgeler); });
        co_await excelIndir(this, rapor);
    } catch (const std::exception &) {
        hataGoster(this);
    }
    mesgul = false;
    goster();
}
