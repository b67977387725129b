/*
 * Pages through the change log that the service keeps and gathers the pages into one table.
 * sorulan is the request being made and gosterilen the one whose answer is on show; queries are
 * built from the first, while the next page and the export start from the second. A change of
 * filter asks for page 1, whose answer replaces the rows, and later pages are added below. Search
 * works on the rows loaded so far.
 */
#include "islem_gecmisi_ekrani.h"
#include "ortak/json_listesi.h"

#include "ortak/bilesenler/rapor_doldur.h"

static constexpr int sayfaBoyu = 200; // of the service: a full page is likely not the last one

// A table without an entry keeps its own name with spaces for underscores, so "a_b" shows as "a
// b".
static QString tabloAdi(const QString &tablo)
{
    static const QHash<QString, QString> adlar{{"belgeler", "belge"},
                                               {"belge_satirlari", "belge satırları"},
                                               {"stok_hareketleri", "stok hareketi"},
                                               {"cari_hareketleri", "cari hareketi"},
                                               {"kasa_hareketleri", "kasa hareketi"},
                                               {"banka_hareketleri", "banka hareketi"},
                                               {"cariler", "cari kartı"},
                                               {"stoklar", "stok kartı"},
                                               {"stok_fiyatlari", "stok fiyatı"},
                                               {"stok_barkodlari", "barkod"},
                                               {"stok_gorselleri", "stok görseli"},
                                               {"hizmetler", "hizmet"},
                                               {"yazdirma_sablonlari", "yazdırma şablonu"},
                                               {"masraf_fisleri", "masraf fişi"},
                                               {"cek_senetler", "çek/senet"},
                                               {"personeller", "personel"},
                                               {"personel_hareketleri", "personel hareketi"},
                                               {"gorevler", "görev"},
                                               {"taksit_planlari", "taksit planı"},
                                               {"taksitler", "taksit"},
                                               {"kasalar", "kasa"},
                                               {"banka_hesaplari", "banka hesabı"},
                                               {"banka_poslari", "POS"},
                                               {"depolar", "depo"},
                                               {"gruplar", "grup"}};
    return adlar.value(tablo, QString(tablo).replace('_', ' '));
}

static GecmisKaydi kayitOku(const QJsonObject &k)
{
    // Goes through QVariant so that a number comes out as text too; QJsonValue::toString() alone
    // would give an empty string for it. A missing field ends up empty.
    const auto metin = [&](const char *ad) { return k[QLatin1String(ad)].toVariant().toString(); };
    QStringList tablolar;
    QStringList adlar;
    for (const QJsonValue &t : k["tablolar"].toArray()) {
        tablolar << t.toString();
        adlar << tabloAdi(t.toString());
    }
    // Drops repeated names from the text shown; tablolar keeps the raw names for the search.
    adlar.removeDuplicates();
    const QString ozet = metin("ozet");
    // A lone dash as the summary is replaced by the kinds of records touched: cariler and stoklar
    // give "Kayıt değişikliği: cari kartı, stok kartı". The search text is put together from the
    // fields as received, not from this wording.
    return {.id = metin("id"),
            .zaman = metin("zaman"),
            .kullanici = metin("kullanici"),
            .cihaz = metin("cihaz"),
            .islem = ozet == "—" ? "Kayıt değişikliği: " + adlar.join(", ") : ozet,
            .arama = QStringList{ozet, metin("kullanici"), metin("cihaz"), tablolar.join(' ')}.join(' '),
            .sayi = k["islem_sayisi"].toInteger()};
}

static QList<Sutun<GecmisKaydi>> sutunlar()
{
    auto zaman = metinSutunu("Zaman", [](const GecmisKaydi &k) { return Bicim::tarihSaat(k.zaman); },
                             {.genislik = 150, .sayisal = true});
    // Compares the text as the service wrote it, not the formatted one on show, so the order in
    // time rests on how the service writes it.
    zaman.siralama = [](const GecmisKaydi &k) -> SiraAnahtari { return k.zaman; };
    return {zaman, metinSutunu("Kullanıcı", &GecmisKaydi::kullanici, {.genislik = 170}),
            metinSutunu("Cihaz", &GecmisKaydi::cihaz, {.genislik = 170}),
            sarili(metinSutunu("İşlem", &GecmisKaydi::islem, {.esneklik = 4})),
            miktarSutunu("Kayıt", [](const GecmisKaydi &k) { return Ondalik(k.sayi); }, {.genislik = 70})};
}

IslemGecmisiEkrani::IslemGecmisiEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    // The dates passed in are ignored because soru() reads them from the selector. sayfaIste()
    // needs kullanici and icerik, so the period may not change before both are made.
    donem = new DonemSecici([this](QDate, QDate) { sayfaIste(1); });
    kullanici = new FiltreSecimi<>({{"", "Tüm kullanıcılar"}}, 210);
    connect(kullanici, &SecimTemeli::degisti, this, [this] { sayfaIste(1); });
    auto *ara = new AramaKutusu("İşlem, belge no…", 210);

    tablo = new VeriTablosu<GecmisKaydi>(kabuk, sutunlar(), 900);
    tablo->bosVer(new BosDurum({.baslik = "Bu dönemde işlem yok", .ikon = "saat"}));
    tablo->aramaMetniVer([](const GecmisKaydi &k) { return k.arama; });
    tablo->aramaKutusuVer(ara);
    connect(tablo, &TabloGorunumu::listelendi, this, &IslemGecmisiEkrani::altBilgiVer);
    devami = new AracDugmesi("Daha fazla", "asagi");
    connect(devami, &QAbstractButton::clicked, this, [this] {
        // Starts from what is on show, not from the last request. If page 2 fails, gosterilen
        // still says 1, and the next click asks for page 2 again without skipping one.
        sorulan = gosterilen;
        ++sorulan.sayfa;
        (void)icerik->yukle();
    });
    auto *alt = new QWidget;
    alt->setLayout(pay(satir({esnek(), devami, esnek()}), 0, 0, 0, 10));
    auto *govde = new QWidget;
    govde->setLayout(sutun({esnek(new ListeGovdesi(kabuk, tablo)), alt}));

    // Must be filled before the content is made, since its query is built from sorulan and not
    // from the filters.
    sorulan = soru();
    icerik = new SunucuIcerigi(
        kap,
        {.yol = "rapor/islem-gecmisi",
         .sorgu =
             [this] {
                 ApiIstemci::Sorgular s{{"bas", Bicim::sunucuTarih(sorulan.donem.ilk)},
                                        {"bit", Bicim::sunucuTarih(sorulan.donem.son)},
                                        {"sayfa", QString::number(sorulan.sayfa)}};
                 // An empty id stands for all users and is left out of the query.
                 if (!sorulan.kullaniciId.isEmpty())
                     s.append({"kullanici_id", sorulan.kullaniciId});
                 return s;
             },
         .goster = [this](const QJsonObject &yanit) { goster(sorulan, yanit); },
         .baglantiMetni = "İşlem geçmişi sunucudan okunur; internet bağlantısı gerekli."},
        govde);
    // Blocks a second click while a page is loading; sorulan would otherwise move on before the
    // answer, which goster() matches with it, has come.
    connect(icerik, &SunucuIcerigi::durumDegisti, this, [this] { devami->setEnabled(!icerik->yukleniyor()); });

    setFocusProxy(ara);
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "İşlem Geçmişi",
                          .altBaslik = "Raporlar › İşlem Geçmişi",
                          .ikon = "saat",
                          .renk = Renk::rapor},
                         {yenileDugmesi([this] {
                              donem->bugunuAl();
                              // A fresh Soru starts at page 1, so a refresh drops the further
                              // pages once its answer arrives.
                              sorulan = soru();
                              (void)icerik->yukle();
                          }),
                          disaAktarDugmeleri(this, kap, [this] { return disaAktar(); }, icerik)}),
        new AracSatiri(kabuk, {donem, kullanici, ara}),
        esnek(icerik),
    }));
}

// The page is left at its default of 1. The user's name is kept beside the id, so that the export
// can name the user its rows belong to even after the filter has moved on.
IslemGecmisiEkrani::Soru IslemGecmisiEkrani::soru() const
{
    return {{donem->ilk(), donem->son()}, kullanici->deger(), kullanici->currentText()};
}

void IslemGecmisiEkrani::sayfaIste(int sayfa)
{
    // Set before loading starts, as the query reads it.
    sorulan = soru();
    sorulan.sayfa = sayfa;
    icerik->baskasiniYukle();
}

void IslemGecmisiEkrani::goster(const Soru &yeni, const QJsonObject &yanit)
{
    gosterilen = yeni;
    // Page 1 begins a new list. Earlier rows stay until its answer is here, so a failed request
    // doesn't empty them.
    if (yeni.sayfa == 1)
        kayitlar.clear();
    QSet<QString> eskiler; // what was done meanwhile pushes known ones onto the next page
    for (const GecmisKaydi &k : std::as_const(kayitlar))
        eskiler.insert(k.id);
    const QJsonArray gelenler = yanit["kayitlar"].toArray();
    for (const QJsonValue &k : gelenler)
        if (const GecmisKaydi kayit = kayitOku(k.toObject()); !eskiler.contains(kayit.id)) {
            // Also catches an id that comes twice within the same page. With 200 rows held and 3
            // new changes made since, page 2 brings 3 known rows and adds 197, for 397 in all.
            eskiler.insert(kayit.id);
            kayitlar << kayit;
        }
    // Counts the rows as they came, before known ones were dropped; 197 added out of 200 would
    // otherwise look like the last page. If the log ends exactly on a full page, one more request
    // brings none and hides the button.
    devamiVar = gelenler.size() == sayfaBoyu;
    // Hides the whole strip and not just the button, so its bottom margin goes too.
    devami->parentWidget()->setVisible(devamiVar);

    // Rebuilt from each answer, with the entry for all users put first, as the service's list is
    // appended after it.
    Secenekler<QString> kisiler{{"", "Tüm kullanıcılar"}};
    for (const QJsonValue &k : yanit["kullanicilar"].toArray())
        kisiler.append({alanMetni(k, "id"), alanMetni(k, "ad")});
    kullanici->setSecenekler(kisiler);
    // Comes after devamiVar is set, because listing the rows calls altBilgiVer(), which reads it.
    tablo->satirlariVer(kayitlar);
}

// Runs on each listelendi, so the count follows the table; the hint at older entries appears only
// while a further page is likely.
void IslemGecmisiEkrani::altBilgiVer()
{
    QString metin = Bicim::sayi(tablo->satirSayisi()) + " işlem · cihazda yapılıp sunucuya ulaşan kayıtlar";
    if (devamiVar)
        metin += " · daha eskisi için \"Daha fazla\"";
    tablo->altBilgiVer(metin);
}

RaporIsi IslemGecmisiEkrani::disaAktar() const
{
    // Takes the request on show, not the filters, so the subtitle fits the rows even while another
    // request is running. Pages not yet loaded aren't in the export.
    return [soru = gosterilen, satirlar = tablo->gorunenler()] {
        return raporDoldur(
            {.baslik = "İşlem Geçmişi",
             .altBaslik = donemMetni(soru.donem) + (soru.kullaniciId.isEmpty() ? QString() : " · " + soru.kullanici)},
            sutunlar(), satirlar.hepsi());
    };
}
