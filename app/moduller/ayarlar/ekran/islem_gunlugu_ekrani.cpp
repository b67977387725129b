/*
 * Shows the service's log of changes page by page, with filters for the kind of record and the
 * operation, and opens the old and new values of an entry in a window. Filters, refresh and "Daha
 * fazla" put what they want into sorulan and then make icerik load. icerik builds its query from
 * sorulan and hands the answer to goster(), which gathers the pages in kayitlar. sorulan is what
 * was asked for last and gosterilenSayfa what has arrived, so the two differ while a request is
 * under way or after it failed.
 */
#include "islem_gunlugu_ekrani.h"

#include "cekirdek/veritabani/sema.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/form.h"
#include "ortak/json_listesi.h"
#include "temel/metin.h"

#include <QJsonDocument>

static constexpr int sayfaBoyu = 100; // of the service: a full page is likely not the last one
static const QColor gunlukRengi = R::c(0x64748B);

// Used twice: as the choices of the filter, in this order, and as the names in the table and the
// detail window. The first of each pair is the code that goes to the service and comes back in
// "tablo".
static const QList<std::pair<QString, QString>> tabloAdlari{{"cariler", "Cari"},
                                                            {"cari_hareketleri", "Cari hareketi"},
                                                            {"kasalar", "Kasa"},
                                                            {"kasa_hareketleri", "Kasa hareketi"},
                                                            {"stoklar", "Stok"},
                                                            {"stok_hareketleri", "Stok hareketi"},
                                                            {"stok_fiyatlari", "Stok fiyatı"},
                                                            {"stok_barkodlari", "Barkod"},
                                                            {"hizmetler", "Hizmet"},
                                                            {"belgeler", "Belge"},
                                                            {"belge_satirlari", "Belge satırı"},
                                                            {"birimler", "Birim"},
                                                            {"gruplar", "Grup"},
                                                            {"konumlar", "Konum"},
                                                            {"kullanicilar", "Kullanıcı"},
                                                            {"belge_serileri", "Seri"},
                                                            {"sayim_taslaklari", "Sayım"},
                                                            {"banka_hareketleri", "Banka hareketi"}};
static const QList<std::pair<QString, QString>> islemAdlari{
    {"ekle", "Ekleme"}, {"guncelle", "Güncelleme"}, {"sil", "Silme"}, {"cakisma", "Çakışma"}};

static std::pair<QString, RozetTuru> islemRozeti(const QJsonObject &k)
{
    const QString islem = k["islem"].toString();
    // An operation that isn't listed gets the same colour as an update.
    const RozetTuru tur = islem == "ekle"      ? RozetTuru::basari
                          : islem == "sil"     ? RozetTuru::hata
                          : islem == "cakisma" ? RozetTuru::uyari
                                               : RozetTuru::bilgi;
    return {gorunenAd(islemAdlari, islem), tur};
}
static QString kayitTuru(const QJsonObject &k) { return gorunenAd(tabloAdlari, k["tablo"].toString()); }

// Two of the values, the first ones of the schema that say something. Days do so least: the first column has one.
static QString ozet(const QJsonObject &k)
{
    // An entry without new values gives an empty object here, and so an empty summary.
    const QJsonObject yeni = k["yeni"].toObject();
    QStringList alanlar = yeni.keys();
    // Sorts by two keys: values that aren't days first, then the place in the schema. With the
    // columns tarih, no, tutar the order becomes no, tutar, tarih. A negative place would turn
    // into a huge uint and go last. Without a table definition the keys stay in alphabetical
    // order.
    if (const TabloTanimi *tablo = sema::tablo(k["tablo"].toString()))
        std::ranges::stable_sort(alanlar, {}, [&](const QString &alan) {
            return std::pair(Bicim::tarihCoz(yeni[alan].toVariant()).isValid(), uint(tablo->sira(alan)));
        });
    QStringList parcalar;
    for (const QString &alan : std::as_const(alanlar)) {
        const QString deger = yeni[alan].toVariant().toString();
        // Ids say nothing to a reader and are passed over, as are nested values, whose text is
        // empty. A day still gets in when fewer than two other values were found.
        if (parcalar.size() < 2 && alan != "id" && !alan.endsWith("_id") && !deger.isEmpty())
            parcalar << alan + ": " + deger;
    }
    return parcalar.join(" · ");
}

IslemGunluguEkrani::IslemGunluguEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    tabloSecimi = new FiltreSecimi<>(Secenekler<QString>{{"", "Tüm kayıtlar"}} + tabloAdlari, 170);
    islemSecimi = new FiltreSecimi<>(Secenekler<QString>{{"", "Tüm işlemler"}} + islemAdlari, 150);
    // Pages gathered so far belong to the old filter, so a change starts again at page 1.
    for (SecimTemeli *secim : std::initializer_list<SecimTemeli *>{tabloSecimi, islemSecimi})
        connect(secim, &SecimTemeli::degisti, this, [this] { iste(1); });

    auto zaman = metinSutunu("Zaman", [](const QJsonObject &k) { return Bicim::tarihSaat(k["zaman"].toVariant()); },
                             {.genislik = 160, .sayisal = true});
    // Sorts by the raw text and not by the formatted cell. That is right as long as the service
    // writes times whose text order is their order in time.
    zaman.siralama = [](const QJsonObject &k) -> SiraAnahtari { return k["zaman"].toString(); };
    tablo = new VeriTablosu<QJsonObject>(kabuk,
                                         {zaman, metinSutunu("Kullanıcı", uye("kullanici"), {.genislik = 150}),
                                          metinSutunu("Kayıt", kayitTuru, {.genislik = 130}),
                                          rozetSutunu("İşlem", islemRozeti, {.genislik = 110}),
                                          metinSutunu("Değişiklik", ozet, {.esneklik = 3})},
                                         900, [](const QJsonObject &k) { return alanMetni(k, "id"); });
    tablo->birimVer("kayıt");
    tablo->bosVer(new BosDurum({.baslik = "Kayıt yok", .ikon = "belge"}));
    devami = new AracDugmesi("Daha fazla", "asagi");
    connect(devami, &QAbstractButton::clicked, this, [this] {
        // Counted from the page that is shown, not from the one asked for last. If page 3 failed
        // while 2 is shown, the next click asks for 3 again instead of 4.
        sorulan.sayfa = gosterilenSayfa + 1;
        (void)icerik->yukle();
    });
    auto *govde = new QWidget;
    govde->setLayout(sutun({esnek(tablo), pay(satir({esnek(), devami, esnek()}), 0, 10, 0, 0)}));

    icerik = new SunucuIcerigi(kap,
                               {.yol = "islem-gunlugu",
                                .sorgu =
                                    [this] {
                                        // Read when a request is built, so sorulan has to be
                                        // filled in before icerik is told to load. A filter that
                                        // isn't set is left out.
                                        ApiIstemci::Sorgular s{{"sayfa", QString::number(sorulan.sayfa)}};
                                        if (!sorulan.tablo.isEmpty())
                                            s.append({"tablo", sorulan.tablo});
                                        if (!sorulan.islem.isEmpty())
                                            s.append({"islem", sorulan.islem});
                                        return s;
                                    },
                                .goster = [this](const QJsonObject &yanit) { goster(yanit); },
                                .hataBasligi = "Günlük alınamadı",
                                .baglantiMetni = "İşlem günlüğü için internet bağlantısı gerekli."},
                               govde);
    // Off during a request, so that clicking twice can't ask for more while a page is still on its
    // way.
    connect(icerik, &SunucuIcerigi::durumDegisti, this, [this] { devami->setEnabled(!icerik->yukleniyor()); });

    setLayout(listeSayfasi<QJsonObject>(
        this, {.baslik = "İşlem Günlüğü", .altBaslik = "Ayarlar › İşlem Günlüğü", .ikon = "belge", .renk = gunlukRengi},
        {tabloSecimi, islemSecimi}, tablo,
        {{.ad = "Yenile",
          .ikon = "yenile",
          .yap =
              [this] {
                  // Keeps the filters of the last question. After three loaded pages a refresh
                  // leaves just the first, because goster() empties the list for page 1.
                  sorulan.sayfa = 1;
                  (void)icerik->yukle();
              }},
         {.ad = "Ayrıntı", .ikon = "ara", .tus = "Enter", .kayitla = [this](const QJsonObject &k) { ayrinti(k); }}},
        icerik));
}

void IslemGunluguEkrani::iste(int sayfa)
{
    sorulan = {tabloSecimi->deger(), islemSecimi->deger(), sayfa};
    icerik->baskasiniYukle();
}

void IslemGunluguEkrani::goster(const QJsonObject &yanit)
{
    // The page counts as shown only now that its answer is here; a failed request leaves the
    // number alone.
    gosterilenSayfa = sorulan.sayfa;
    if (gosterilenSayfa == 1)
        kayitlar.clear();
    // If page 1 held 500 to 401 and two entries were added since, page 2 brings 402 to 303: 402
    // and 401 are dropped and 98 are appended. The two new ones appear after a refresh.
    QSet<QString> eskiler; // what was changed meanwhile pushes known ones onto the next page
    for (const QJsonObject &k : std::as_const(kayitlar))
        eskiler.insert(alanMetni(k, "id"));
    const QJsonArray gelenler = yanit["kayitlar"].toArray();
    for (const QJsonValue &k : gelenler)
        if (!eskiler.contains(alanMetni(k, "id")))
            kayitlar << k.toObject();
    // Goes by what came, not by what was appended: in a page of 100 with 2 known ones there may
    // well be more to fetch. 37 entries hide the button. A log of exactly 200 offers it once more,
    // and the empty third page then hides it.
    devami->setVisible(gelenler.size() == sayfaBoyu);
    tablo->satirlariVer(kayitlar);
}

void IslemGunluguEkrani::ayrinti(const QJsonObject &kayit)
{
    auto *l = sutun({new BilgiSatiri("Zaman", Bicim::tarihSaat(kayit["zaman"].toVariant())),
                     new BilgiSatiri("Kullanıcı", kayit["kullanici"].toString()),
                     new BilgiSatiri("Kayıt", kayit["kayit_id"].toString())},
                    8);
    // A side without values gets no heading, so an entry that has just new values shows one block.
    for (const auto &[alan, baslik] : {std::pair("eski", "Eski değer"), std::pair("yeni", "Yeni değer")}) {
        const QJsonObject deger = kayit[QLatin1String(alan)].toObject();
        if (deger.isEmpty())
            continue;
        l->addSpacing(8);
        l->addWidget(new Yazi(baslik, yaziTipi(12.5, QFont::Bold), R::etiket));
        // toJson() indents by four spaces a level. The group takes half of the run and the back
        // reference the other half, so 8 spaces become 4 and 4 become 2. Without the multiline
        // option ^ would match at the start of the text alone.
        static const QRegularExpression girinti("^( +)\\1", QRegularExpression::MultilineOption); // twice what is needed
        const QString json = QString::fromUtf8(QJsonDocument(deger).toJson()).trimmed().replace(girinti, "\\1");
        l->addWidget((new Yazi(json, rakamTipi(11.5)))->sarili()->secilebilir());
    }
    (void)formAc(this,
                 {.baslik = kayitTuru(kayit) + " · " + islemRozeti(kayit).first,
                  .renk = gunlukRengi,
                  .genislik = 560,
                  .kaydetMetni = {},
                  .vazgecMetni = "Kapat"},
                 l, []() -> Gorev<bool> { co_return true; });
}
