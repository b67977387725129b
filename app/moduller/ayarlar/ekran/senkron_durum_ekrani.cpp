/*
 * Shows the outbox of this device and lets the user send it, retry or give up a rejected package,
 * and save a local backup. Two sources feed the screen: the watched query fills the table with
 * packages, and the state of the sync engine fills the chips above it and switches the sync
 * button. The actions on a row only pass its id to the engine. The query is one shared object in
 * Kap, which the class pauses while the screen is hidden, so its rows are current only while
 * somebody looks.
 */
#include "senkron_durum_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "cekirdek/yerel_yedek.h"
#include "moduller/cari/cari_servisi.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/sirket.h"

#include <QJsonDocument>
#include <QJsonObject>

// The value of `durum` for a package that the server refused; whatever else stands there is shown
// as waiting.
static const QString reddedildi = "hata";

IzlenenSorgu &gidenKutusuSaglayici(Kap &kap)
{
    // Beside each package stands a customer or a product, found through its rows in
    // bekleyen_kayitlar. A product is named only when the package touches exactly one: two prices
    // of one product give its name, prices of two products give none. A record id is looked up
    // among the prices first, then among the stock movements entered by hand. The unary plus
    // before `tablo` keeps SQLite from choosing an index on that column, which leaves `paket_id`
    // to narrow the search. The left joins keep packages that have no customer.
    return kap.tek<gidenKutusuSaglayici>([&] {
        return sorguSaglayici(kap).izle(
            "SELECT g.sira AS id, g.ozet, g.durum, g.hata, g.olusturma, c.id AS cari_id, c.unvan, c.ad, c.soyad,"
            " (SELECT MAX(s.ad) FROM bekleyen_kayitlar b JOIN stoklar s ON s.id = COALESCE("
            "(SELECT stok_id FROM stok_fiyatlari WHERE id = b.kayit_id),"
            " (SELECT stok_id FROM stok_hareketleri WHERE id = b.kayit_id AND kaynak_tur = 'manuel'))"
            " WHERE b.paket_id = g.paket_id AND +b.tablo IN ('stok_fiyatlari', 'stok_hareketleri')"
            " HAVING COUNT(DISTINCT s.id) = 1) AS stok"
            " FROM giden_kutusu g LEFT JOIN cari_hareketleri h ON h.id = (SELECT kayit_id FROM bekleyen_kayitlar"
            " WHERE paket_id = g.paket_id AND +tablo = 'cari_hareketleri' LIMIT 1)"
            " LEFT JOIN cariler c ON c.id = h.cari_id ORDER BY g.sira",
            {"giden_kutusu"});
    });
}

// Also whose money it is, or which goods: a collection that is given up stands nowhere else any more.
static QString islemMetni(const Satir &paket)
{
    const QString ozet = paket.metin("ozet");
    // The customer goes before the product; `stok` is used only when no customer was found.
    const QString ad = paket.metin("cari_id").isEmpty() ? paket.metin("stok") : cariAdi(paket);
    // The name is added only if the summary lacks it. With neither customer nor product `ad` is
    // empty, and since every string contains the empty one, the summary stays as it is, without a
    // loose dot.
    return ozet.contains(ad) ? ozet : ozet + " · " + ad;
}

static QString hataMesaji(const Satir &paket)
{
    // Text that is no JSON gives an empty object here, so a package without an error ends with an
    // empty message instead of failing.
    const QJsonObject hata = QJsonDocument::fromJson(paket.metin("hata").toUtf8()).object();
    const QString kod = hata["kod"].toString();
    // Without a readable message the bare code is shown, so that the reason is not lost.
    const QString mesaj = hata["mesaj"].isString() ? hata["mesaj"].toString() : kod;
    // Two devices post the same thing under one id. Two payments of one instalment only look like it.
    return kod != "KAYIT_VAR" ? mesaj
                              : mesaj + " Başka bir cihazda da girilmiş. Sizinki ayrı bir ödemeyse vazgeçtikten sonra "
                                        "yeniden girin.";
}

static QList<Sutun<Satir>> paketSutunlari()
{
    auto no = metinSutunu("#", "id", {.genislik = 60, .sayisal = true});
    // Sorts as a number; as text 10 would come before 9.
    no.siralama = [](const Satir &p) -> SiraAnahtari { return p.sayi("id"); };
    auto zaman = metinSutunu("Zaman", [](const Satir &p) { return Bicim::tarihSaat(p["olusturma"]); },
                             {.genislik = 150, .sayisal = true});
    zaman.siralama = [](const Satir &p) -> SiraAnahtari { return p.metin("olusturma"); };
    auto islem = metinSutunu("İşlem", islemMetni, {.esneklik = 3});
    // Column text and cell both come from islemMetni, so what is drawn matches the column's own
    // value; the cell adds bold type and wrapping.
    islem.hucre = [](const Satir &p) {
        return Hucre{.metin = islemMetni(p), .agirlik = QFont::DemiBold, .sarili = true};
    };
    auto neden = metinSutunu("Neden", hataMesaji, {.esneklik = 4});
    neden.hucre = [](const Satir &p) { return Hucre{.metin = hataMesaji(p), .renk = R::hata, .sarili = true}; };
    const auto durum = [](const Satir &p) {
        return p.metin("durum") == reddedildi ? std::pair(QString("Reddedildi"), RozetTuru::hata)
                                              : std::pair(QString("Bekliyor"), RozetTuru::uyari);
    };
    return {no, zaman, islem, rozetSutunu("Durum", durum, {.genislik = 140}), neden};
}

namespace {
// Says one thing about the whole: a dot in the colour of its state, a label, and a value that is cut when it is long.
class DurumCipi : public QWidget {
public:
    explicit DurumCipi(const QString &etiket) : etiket(etiket + ": ")
    {
        // Fixed in both directions, so a layout keeps to sizeHint() and the width follows the text
        // alone.
        setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    }
    // Everything that depends on the value is renewed here: the text is painted by hand, so the
    // accessible name must be set for screen readers, and a new width needs updateGeometry() as
    // well as a repaint.
    void ver(const QString &yeni, const QColor &renk)
    {
        deger = yeni;
        nokta = renk;
        setAccessibleName(etiket + deger);
        // Only a value that reaches the limit of 360 gets a tooltip, as it may be cut; a shorter
        // one clears the tooltip of the value before.
        ipucuVer(this, degerEni() < 360 ? QString() : deger);
        updateGeometry();
        update();
    }
    // Must agree with paintEvent(). With a label 60.2 wide and a value 40.5 wide, the value starts
    // at 28 + 61 + 1 = 90 and takes 41 + 1 = 42, so the chip is 90 + 42 + 14 = 146 wide.
    QSize sizeHint() const override { return {qCeil(degerYeri() + degerEni() + 14), 32}; }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        const QRectF r = rect();
        yuvarlak(p, r, 7, R::saydam(R::yuzey, .6)); // without an outline, since it is no button
        // The dot covers 12 to 20 from the left, and the label starts at 28, the same 28 that
        // degerYeri() counts from.
        yuvarlak(p, {12, r.center().y() - 4, 8, 8}, 4, nokta);
        metinCiz(p, {28, 0, degerYeri() - 28, r.height()}, etiket, etiketTipi, R::ikincil);
        metinCiz(p, {degerYeri(), 0, degerEni(), r.height()}, deger, degerTipi, R::metin);
    }

private:
    double degerYeri() const { return 28 + std::ceil(etiketTipi.genislik(etiket)) + 1; }
    // Rounded up with one pixel to spare, so that a fraction of a pixel does not cut a text that
    // fits.
    double degerEni() const { return std::min(360.0, std::ceil(degerTipi.genislik(deger)) + 1); }

    const OlculuTip etiketTipi{yaziTipi(12.5)};
    const OlculuTip degerTipi{yaziTipi(12.5, QFont::Bold)};
    const QString etiket;
    QString deger;
    QColor nokta;
};
} // namespace

static QWidget *durumSatiri(KabukTuru kabuk, Deger<SenkronDurumu> &durum)
{
    auto *baglanti = new DurumCipi("Bağlantı");
    auto *bekleyen = new DurumCipi("Bekleyen");
    auto *reddedilen = new DurumCipi("Reddedilen");
    auto *son = new DurumCipi("Son senkron");
    auto *sonHata = new DurumCipi("Son hata");
    auto *satir = new AracSatiri(kabuk, {baglanti, bekleyen, reddedilen, son, sonHata});
    // The lambda copies the pointers to the chips, because it runs on later changes, long after
    // this function has returned.
    durum.izle(satir, [=](const SenkronDurumu &d) {
        baglanti->ver(d.cevrimici ? "Çevrimiçi" : "Çevrimdışı", d.cevrimici ? R::yesil : R::turuncu);
        bekleyen->ver(Bicim::sayi(d.bekleyen) + " işlem", R::marka);
        // Red only when something was rejected; a zero stays in the passive colour.
        reddedilen->ver(Bicim::sayi(d.hatali) + " işlem", d.hatali ? R::hata : R::pasif);
        son->ver(d.sonSenkron.isValid() ? Bicim::tarihSaat(d.sonSenkron) : "—", R::pasif);
        sonHata->ver(d.sonHata, R::hata);
        // The chip of the last error takes no room while there is none.
        sonHata->setVisible(!d.sonHata.isEmpty());
    });
    return satir;
}

SenkronDurumEkrani::SenkronDurumEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *tablo = new VeriTablosu<Satir>(kabuk, paketSutunlari(), 760);
    tablo->altBilgiVer("Kayıtlar önce bu cihaza yazılır; internet varken birkaç saniye içinde sunucuya gönderilir. "
                       "\"Bilgisayara yedekle\" bu cihazdaki tüm verileri tek dosyaya kaydeder (Excel ile açılır).");

    SenkronMotoru &motor = senkronSaglayici(kap);
    auto *senkronla = new AracDugmesi("Şimdi senkronla", "yenile", DugmeTuru::birincil);
    connect(senkronla, &QAbstractButton::clicked, this, [&motor] { (void)motor.calistir(); });
    // Disabled while a run is under way, so a second one cannot be started from this button.
    motor.durum.izle(this, [=](const SenkronDurumu &d) { senkronla->setEnabled(!d.calisiyor); });
    yedekDugmesi = new AracDugmesi("Bilgisayara yedekle", "indir");
    connect(yedekDugmesi, &QAbstractButton::clicked, this, [this] { (void)yedekle(); });

    // The reason why an action is blocked, empty when it is allowed. Both actions are for rejected
    // packages only; one that still waits is left to the engine.
    const auto bekler = [](const Satir &paket) {
        return paket.metin("durum") == reddedildi ? QString() : "Bu işlem gönderilmeyi bekliyor; reddedilmedi.";
    };
    // The question repeats the whole reason, since it is the last thing read before the change is
    // undone.
    const Soru<Satir> vazgecSorusu{
        .baslik = "Değişiklikten vazgeç",
        .onay = "Vazgeç ve geri al",
        .metin =
            [](const Satir &paket) {
                return '"' + islemMetni(paket) +
                       "\" işlemi geri alınacak ve kayıtların sunucudaki güncel hali yüklenecek. "
                       "Devam edilsin mi?\n\nNeden: " +
                       hataMesaji(paket); // the list of a phone cuts it
            },
        .geri = "Değişiklik kalsın"};
    // Retrying starts at once, while giving up first asks and then reports that the change was
    // undone. Both find the package by `id`, which the query takes from `sira`.
    const QList<Eylem<Satir>> eylemler{
        {.ad = "Tekrar dene",
         .ikon = "yenile",
         .kayitla = [&motor](const Satir &paket) { (void)motor.tekrarDene(paket.sayi("id")); },
         .engel = bekler},
        {.ad = "Vazgeç",
         .ikon = "sil",
         .tur = DugmeTuru::tehlikeli,
         .kayitla = sorarak<Satir>(this, vazgecSorusu,
                                   yazarak<Satir>(
                                       this, [&motor](const Satir &paket) { return motor.vazgec(paket.sayi("id")); },
                                       "Değişiklik geri alındı.")),
         .engel = bekler},
    };

    setLayout(sutun({
        new SayfaBasligi(*this, {.baslik = "Senkron Durumu", .altBaslik = "Ayarlar › Senkron Durumu", .ikon = "bulut"},
                         QList<Oge>{senkronla} + eylemDugmeleri(this, tablo, eylemler) + QList<Oge>{yedekDugmesi}),
        durumSatiri(kabuk, motor.durum),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));
    listeyiGoster(tablo, gidenKutusuSaglayici(kap),
                  {"Bekleyen kayıt yok", "Tüm değişiklikler sunucuya gönderildi.", "tamam"});
}

// The place is asked for first: the archive of a large company grows on the disk.
Gorev<> SenkronDurumEkrani::yedekle()
{
    // There may be no session information; the backup is then still made, with empty customer
    // fields and "firma" in the suggested file name.
    const auto bilgi = oturumSaglayici(kap).deger().bilgi;
    const QString no = bilgi ? bilgi->musteriNo() : QString();
    const QString unvan = bilgi ? bilgi->musteriUnvan() : QString();
    const QString yol = co_await kayitYeriSec(this, {.baslik = "Yedeği Kaydet",
                                                     .suzgec = "ZIP dosyaları (*.zip)",
                                                     .dosyaAdi = YerelYedek::dosyaAdi(no.isEmpty() ? "firma" : no)});
    // An empty path means that no place was chosen. Nothing has been changed yet, so there is
    // nothing to restore.
    if (yol.isEmpty())
        co_return;
    // From here on the button is blocked, so a second backup cannot start beside this one. Its
    // text and state are put back at the end of the function, after success and failure alike.
    yedekDugmesi->setText("Yedekleniyor…");
    yedekDugmesi->setEnabled(false);
    // The error is caught here so that the lines after it still run; otherwise the button would
    // stay disabled.
    try {
        const auto sayilar = co_await YerelYedek(veritabaniSaglayici(kap)).olustur(yol, no, unvan);
        // Adds up the rows of all tables for the message: tables with 3 and 5 rows read as 8
        // records in 2 tables.
        qint64 kayit = 0;
        for (const auto &[tablo, sayi] : sayilar)
            kayit += sayi;
        bildir(this, QString("Yedek kaydedildi: %1 kayıt, %2 tablo. Dosyayı güvenli bir yerde saklayın.")
                         .arg(Bicim::sayi(kayit), Bicim::sayi(sayilar.size())));
    } catch (const std::exception &) {
        bildir(this, "Yedek alınamadı: " + hataMetni(std::current_exception()), RozetTuru::hata);
    }
    yedekDugmesi->setText("Bilgisayara yedekle");
    yedekDugmesi->setEnabled(true);
}
