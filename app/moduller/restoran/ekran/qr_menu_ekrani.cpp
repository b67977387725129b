/*
 * Sets up the menu that guests open and hands out the codes that lead to it. icerik loads the
 * settings and goster fills the fields; ayarlar reads them back, and a difference from alinan
 * counts as unsaved. kaydet and adresYenile change the server's record and hold each other off
 * through mesgul. Copying, opening and printing wait for adresBilinir before they use the address,
 * because a failed renewal leaves it in doubt until the server has given it again. Prints take the
 * title and colour from the screen, saved or not.
 */
#include "qr_menu_ekrani.h"

#include "cekirdek/json.h"
#include "cekirdek/saglayicilar.h"
#include "masa_karti.h"
#include "moduller/restoran/adisyon.h"
#include "moduller/restoran/qr_menu_pdf.h"
#include "moduller/tanimlar/tanimlar.h"
#include "ortak/barkod.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/cip.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/bilesenler/pdf_onizle.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/tek_gonderim.h"
#include "ortak/simdiki_hali.h"
#include "renk_paleti.h"

static AracDugmesi *enince(AracDugmesi *dugme) // as wide as the column that it stands in
{
    dugme->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    return dugme;
}

// Stands before the list that uses it, since the statics of a file are made in their order. goster
// falls back to it too.
static const QString ilkRenk = "#F97316";
static const QStringList menuRenkleri{ilkRenk,   "#DC2626", "#DB2777", "#7C3AED", "#2563EB",
                                      "#0EA5E9", "#16A34A", "#B45309", "#1C1917"};

QrMenuEkrani::QrMenuEkrani(const EkranBaglami &baglam) : Ekran(baglam), stokGruplari(gruplarSaglayici(kap, "stok"))
{
    // These buttons stay off until icerik has loaded. The task that a click starts runs on by
    // itself, and nobody waits for its result.
    const auto dugme = [this](const QString &ad, const QString &ikon, DugmeTuru tur, Gorev<> (QrMenuEkrani::*yap)()) {
        auto *d = new AracDugmesi(ad, ikon, tur);
        d->setEnabled(false);
        connect(d, &QAbstractButton::clicked, this, [this, yap] { (void)(this->*yap)(); });
        return d;
    };
    auto *ac = dugme("Menüyü Aç", "goz", DugmeTuru::cerceveli, &QrMenuEkrani::menuyuAc);
    auto *masalar = dugme("Masa QR Kodları", "yazdir", DugmeTuru::birincil, &QrMenuEkrani::masalariYazdir);

    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    baglanti = baglantiKarti();
    kartlar = satir({esnek(ayarKarti()), hizali(baglanti, Qt::AlignTop)}, 14);
    icerik = new SunucuIcerigi(kap,
                               {.yol = "restoran/qr-menu",
                                .goster = [this](const QJsonObject &yanit) { goster(yanit); },
                                .hataBasligi = "QR menü açılamadı"},
                               new Kaydirma(pay(sutun({kartlar, esnek()}), kenar, 4, kenar, 18)));
    connect(icerik, &SunucuIcerigi::durumDegisti, this, [=, this] {
        ac->setEnabled(icerik->yuklendi());
        masalar->setEnabled(icerik->yuklendi());
    });
    setLayout(sutun({
        new SayfaBasligi(
            *this, {.baslik = "QR Menü", .altBaslik = "Restoran › QR Menü", .ikon = "restoran", .renk = restoranRengi},
            {ac, masalar}),
        esnek(icerik),
    }));
}

void QrMenuEkrani::resizeEvent(QResizeEvent *)
{
    // Exactly 900 still stacks the cards. BottomToTop then puts the second one, the link, above
    // the settings.
    const bool yanYana = width() > 900 && !kompaktMi(this);
    kartlar->setDirection(yanYana ? QBoxLayout::LeftToRight : QBoxLayout::BottomToTop);
    baglanti->setMinimumWidth(yanYana ? 380 : 0);
    // With both limits at 380 the card keeps that width. When stacked, the limits and the
    // alignment are lifted so that it can fill the row.
    baglanti->setMaximumWidth(yanYana ? 380 : QWIDGETSIZE_MAX);
    kartlar->setAlignment(baglanti, yanYana ? Qt::AlignTop : Qt::Alignment());
}

QWidget *QrMenuEkrani::ayarKarti()
{
    yayinda = new OnayKutusu("Menü yayında (kapalıyken QR okutulunca \"gösterilemiyor\" yazar)", true);
    baslik = new MetinAlani("Menü başlığı",
                            {.zorunlu = true, .yerTutucu = "Menünün en üstünde görünür (işletme adı)", .uzunluk = 120});
    aciklama = new CokSatirAlani(
        "Açıklama", {.yerTutucu = "Ör. çalışma saatleri, Wi-Fi şifresi, telefon", .uzunluk = 400, .satir = 3});
    renk = new RenkPaleti(menuRenkleri);
    renk->sec(ilkRenk);
    gorselli = new OnayKutusu("Ürün görsellerini göster", true);
    tumGruplar = new OnayKutusu("Tüm kategoriler (stok grupları)", true);
    gruplar = new Akis({}, 8, 8);
    grupYeri = new QWidget;
    grupYeri->setLayout(sutun({gruplar}));
    grupYeri->hide();
    connect(tumGruplar, &AlanCercevesi::degisti, this, [this] { grupYeri->setVisible(!tumGruplar->deger()); });
    // Has to come after gruplar is made, since the callback fills it.
    stokGruplari.izle(this, [this](const Satirlar &) { gruplariGoster(); });
    kaydetDugmesi = new AracDugmesi("Kaydet", "tamam", DugmeTuru::birincil);
    connect(kaydetDugmesi, &QAbstractButton::clicked, this, [this] { (void)kaydet(); });
    return new Kart(
        {.baslik = "Menü Ayarları", .renk = restoranRengi},
        sutun({yayinda, baslik, aciklama, new AlanCercevesi("Renk", renk), gorselli, tumGruplar, grupYeri,
               (new Yazi("Menüde aktif ve satış fiyatı girilmiş ürünler, KDV dahil fiyatla, stok grubuna göre "
                         "listelenir. Grubu olmayan ürünler \"Diğer\" altında çıkar.",
                         yaziTipi(12), R::ikincil))
                   ->sarili(),
               satir({kaydetDugmesi, esnek()})},
              14));
}

QWidget *QrMenuEkrani::baglantiKarti()
{
    // adres is read at each painting, so after a change an update of kod is enough. Black on white
    // is fixed, as readers need the contrast. A code of 200 in 248 leaves 24 of white on each
    // side.
    kod = new Cizim({248, 248}, [this](QPainter &p, const QRectF &r) {
        constexpr double boy = 200; // what is left around it belongs to the code
        yuvarlak(p, r, 10, Qt::white, R::ayirac);
        const QPointF yer = r.center() - QPointF(boy / 2, boy / 2);
        p.fillPath(kareKod(adres, boy, KareKodPayi::az).translated(yer), Qt::black);
    });
    kod->setAccessibleName("Menünün QR kodu");
    kapali = new Rozet("Menü kapalı", RozetTuru::uyari);
    adresYazisi = (new Yazi({}, yaziTipi(12.5), R::ikincil))->sarili()->secilebilir();
    adresYazisi->setAlignment(Qt::AlignCenter);
    const auto dugme = [this](const QString &ad, const QString &ikon, DugmeTuru tur, Gorev<> (QrMenuEkrani::*yap)()) {
        auto *d = new AracDugmesi(ad, ikon, tur);
        connect(d, &QAbstractButton::clicked, this, [this, yap] { (void)(this->*yap)(); });
        return d;
    };
    adresDugmesi =
        dugme("Adresi yenile (eski QR'lar çalışmaz)", "yenile", DugmeTuru::tehlikeli, &QrMenuEkrani::adresYenile);
    return new Kart(
        {.baslik = "Menü Bağlantısı", .renk = restoranRengi},
        sutun({hizali(kod, Qt::AlignHCenter), hizali(kapali, Qt::AlignHCenter), adresYazisi,
               satir({esnek(), dugme("Kopyala", "belge", DugmeTuru::cerceveli, &QrMenuEkrani::kopyala),
                      dugme("Menüyü Aç", "disari", DugmeTuru::cerceveli, &QrMenuEkrani::menuyuAc), esnek()},
                     8),
               cizgi(),
               enince(dugme("Masa QR Kodlarını Yazdır", "yazdir", DugmeTuru::birincil, &QrMenuEkrani::masalariYazdir)),
               enince(
                   dugme("Genel QR Yazdır (vitrin / kasa)", "yazdir", DugmeTuru::cerceveli, &QrMenuEkrani::afisYazdir)),
               enince(adresDugmesi)},
              12));
}

void QrMenuEkrani::gruplariGoster()
{
    // takeAt gives back only the layout's item. The widget belongs to its parent and would stay on
    // the screen, so both are deleted.
    while (QLayoutItem *eski = gruplar->takeAt(0)) {
        delete eski->widget();
        delete eski;
    }
    for (const Satir &g : stokGruplari.deger()) {
        if (g.sayi("seviye") != 1)
            continue;
        const QString id = g.metin("id");
        auto *cip = new Cip(g.metin("ad"), {.secili = secilenGruplar.contains(id), .renk = restoranRengi});
        // Connected after the chip got its state, so filling the list doesn't pass for a click.
        connect(cip, &QAbstractButton::toggled, this, [this, id](bool secili) {
            // Taken out first, so that choosing an id doesn't put it in twice.
            secilenGruplar.removeAll(id);
            if (secili)
                secilenGruplar << id;
        });
        gruplar->ekle(cip);
    }
    if (!gruplar->count())
        gruplar->ekle(new Yazi("Stok grubu yok. Stok kartlarında grup seçin.", yaziTipi(12.5), R::ikincil));
}

// ---------------------------------------------------------------- the settings
QJsonObject QrMenuEkrani::ayarlar() const
{
    // Sorted, so that the order of the clicks makes no difference: 7 then 3 gives the same list as
    // 3 then 7 and isn't an unsaved change.
    QStringList idler = secilenGruplar;
    idler.sort();
    // For gruplar null means all groups and a list only those in it; goster reads it the same way.
    // The texts are trimmed, so a space at the end doesn't count as a change either.
    return {{"aktif", yayinda->deger()},
            {"baslik", baslik->deger().trimmed()},
            {"aciklama", aciklama->deger().trimmed()},
            {"renk", renk->secilen()},
            {"gruplar", tumGruplar->deger() ? QJsonValue() : QJsonArray::fromStringList(idler)},
            {"gorsel_goster", gorselli->deger()}};
}

void QrMenuEkrani::goster(const QJsonObject &yeni)
{
    yayinda->setDeger(json::bayrak(yeni["aktif"]));
    baslik->setDeger(adisyon::metin(yeni, "baslik"));
    aciklama->setDeger(adisyon::metin(yeni, "aciklama"));
    // What can't be read as a colour becomes ilkRenk. QColor::name writes small letters and
    // menuRenkleri has capitals, hence toUpper.
    renk->sec(R::hex(adisyon::metin(yeni, "renk"), QColor(ilkRenk)).name().toUpper());
    gorselli->setDeger(json::bayrak(yeni["gorsel_goster"]));
    tumGruplar->setDeger(!yeni["gruplar"].isArray());
    secilenGruplar = metinler(yeni["gruplar"]);
    grupYeri->setVisible(!tumGruplar->deger());
    // If the groups haven't come yet, the callback in ayarKarti draws the chips later from
    // secilenGruplar.
    if (stokGruplari.yuklendi())
        gruplariGoster();
    // Read back from the fields and not taken from the answer, so that trimming, sorting or a
    // replaced colour doesn't look like something typed. It has to follow all the setters above.
    alinan = ayarlar();
    sunucudaki = yeni;
    baglantiyiGoster(yeni);
}

void QrMenuEkrani::baglantiyiGoster(const QJsonObject &yeni)
{
    // Leaves the fields alone, so it may run while somebody is typing. This is the one place where
    // the doubt about the address ends.
    adres = adisyon::metin(yeni, "adres");
    adresBelirsiz = false;
    adresYazisi->setText(adres);
    kapali->setVisible(!json::bayrak(yeni["aktif"]));
    kod->update();
}

void QrMenuEkrani::mesgulYap(bool m)
{
    mesgul = m;
    kaydetDugmesi->setMesgul(m);
    adresDugmesi->setEnabled(!m);
}

// The server's record is read again just before the write and goes into what is written, beside
// what was typed, what the fields held when last filled and the answer they were filled from. The
// records come by value, because a coroutine keeps its own copies across the waits, while
// references could go stale.
static Gorev<QJsonObject> ayarlariYaz(ApiIstemci &api, const QJsonObject yeni, const QJsonObject alinan,
                                      const QJsonObject okunan)
{
    const QJsonObject simdiki = co_await api.get("restoran/qr-menu");
    co_return co_await api.put("restoran/qr-menu", digerlerininkiyle(yeni, alinan, okunan, simdiki));
}

Gorev<> QrMenuEkrani::kaydet()
{
    if (mesgul)
        co_return;
    // Fixes what is being saved. The fields stay open while the server answers and may differ by
    // then.
    const QJsonObject yeni = ayarlar();
    if (yeni["baslik"].toString().isEmpty())
        co_return bildir(this, "Menü başlığını yazın.", RozetTuru::uyari);
    // The list is empty when "Tüm kategoriler" is off and no chip is on. With all groups the value
    // is null, not an array, and passes.
    if (yeni["gruplar"].isArray() && yeni["gruplar"].toArray().isEmpty())
        co_return bildir(this, "En az bir kategori seçin ya da \"Tüm kategoriler\"i açın.", RozetTuru::uyari);
    // Set before the first wait, so that a second click ends at the check on top.
    mesgulYap(true);
    const auto yanit = co_await yaz(
        this,
        [&api = apiSaglayici(kap), yeni, alinan = alinan, okunan = sunucudaki] {
            return ayarlariYaz(api, yeni, alinan, okunan);
        },
        "QR menü kaydedildi. Değişiklik menüde 1 dakika içinde görünür.");
    mesgulYap(false);
    if (!yanit)
        co_return;
    // Nothing was typed meanwhile, so the fields can take the server's answer.
    if (ayarlar() == yeni)
        co_return goster(*yanit);
    // goster would wipe out the newer text. What was sent becomes the new basis: if only the title
    // was changed since, only the title is still unsaved.
    alinan = yeni; // somebody has gone on typing
    baglantiyiGoster(*yanit);
}

// ---------------------------------------------------------------- the address
// What is typed and not saved yet stays.
Gorev<> QrMenuEkrani::adresYenile()
{
    // mesgul is looked at first, so no question opens while a save is running.
    if (mesgul ||
        !co_await onayIste(this, "Menü adresini yenile", "Yenile",
                           "Yeni bir adres oluşturulur. Daha önce basılan tüm QR kodlar ÇALIŞMAZ; yenilerini yazdırıp "
                           "masalara koymanız gerekir. Devam edilsin mi?",
                           true))
        co_return;
    mesgulYap(true);
    try {
        baglantiyiGoster(co_await belirsizseSoyle(apiSaglayici(kap).post("restoran/qr-menu/kod", QJsonObject()),
                                                  "Adresin yenilenip yenilenmediği bilinmiyor; yazdırmadan önce "
                                                  "sunucudan yeniden alınır."));
        bildir(this, "Menü adresi yenilendi. Yeni QR kodları yazdırın.");
    } catch (const std::exception &) {
        hataGoster(this);
        // Set after a refusal as well as after a lost answer. adres keeps its old value until the
        // next copy, opening or print asks the server.
        adresBelirsiz = true;
    }
    // Reached after a failure too, since the catch ends the exception; otherwise both buttons
    // would stay blocked.
    mesgulYap(false);
}

// Nobody hangs up codes that lead nowhere.
Gorev<bool> QrMenuEkrani::adresBilinir()
{
    // While the address is known no request is made.
    if (!adresBelirsiz)
        co_return true;
    try {
        baglantiyiGoster(co_await apiSaglayici(kap).get("restoran/qr-menu"));
    } catch (const std::exception &) {
        hataGoster(this);
    }
    // If the answer came, baglantiyiGoster has cleared the flag. After an error it still stands,
    // and the caller stops.
    co_return !adresBelirsiz;
}

Gorev<> QrMenuEkrani::kopyala()
{
    if (!co_await adresBilinir())
        co_return;
    panoyaKopyala(adres);
    bildir(this, "Menü bağlantısı kopyalandı.");
}

Gorev<> QrMenuEkrani::menuyuAc()
{
    // When the address can't be learned, adresBilinir has already shown the error and this message
    // is skipped.
    if (co_await adresBilinir() && !tarayicidaAc(adres))
        bildir(this, "Menü tarayıcıda açılamadı.", RozetTuru::hata);
}

// ---------------------------------------------------------------- on paper
Gorev<> QrMenuEkrani::afisYazdir()
{
    if (co_await adresBilinir())
        co_await pdfOnizle(this, qrAfisi(baslik->deger().trimmed(), adres, QColor(renk->secilen())));
}

namespace {
struct SalonSecenegi {
    QString id; // null for all of them
    QString ad;
};
// Asks for one hall, with a button for each choice. A click closes the window with that id as the
// result; an empty id stands for all halls.
class SalonSorusu : public FormPenceresi<QString> {
public:
    explicit SalonSorusu(const QList<SalonSecenegi> &secenekler)
        : FormPenceresi({.baslik = "Hangi salonun masaları?",
                         .ikon = "yazdir",
                         .renk = restoranRengi,
                         .genislik = 420,
                         .kaydetMetni = ""})
    {
        auto *liste = sutun({}, 8);
        for (const SalonSecenegi &s : secenekler) {
            auto *d = enince(new AracDugmesi(s.ad));
            // Each button carries its own copy of the id, as s is gone by the time of a click.
            connect(d, &QAbstractButton::clicked, this, [this, id = s.id] { kapat(id); });
            liste->addWidget(d);
        }
        govdeVer(liste);
        ilkOdakVer(liste->itemAt(0)->widget());
    }
};
} // namespace

// Makes a card for each table of the chosen hall, or of all, in the order of the server's list.
// The tables are read anew at each press, so one that was just added is there.
Gorev<> QrMenuEkrani::masalariYazdir()
{
    QJsonObject tanimlar;
    try {
        tanimlar = co_await apiSaglayici(kap).get("restoran/tanimlar");
    } catch (const std::exception &) {
        co_return hataGoster(this);
    }
    // An open window is looked for only after both waits, since one may have opened during them.
    if (!co_await adresBilinir() || Katman::acikMi(this)) // it was pressed twice
        co_return;
    const QList<QJsonObject> masalar = nesneler(tanimlar["masalar"]);
    const QList<QJsonObject> salonlar = nesneler(tanimlar["salonlar"]);
    if (masalar.isEmpty())
        co_return bildir(this, "Önce Salon ve Masa Tanımları'ndan masa ekleyin.", RozetTuru::uyari);

    QHash<QString, QString> salonAdlari;
    // No value means that the user gave up, an empty text all halls, anything else the id of one.
    // With fewer than two halls nothing is asked and it stays empty.
    std::optional<QString> salon = QString();
    // With halls of 6 and 4 tables, and no others, the choices show 10, 6 and 4. The names are
    // gathered only here, so with a single hall the cards carry no hall name.
    if (salonlar.size() > 1) {
        QList<SalonSecenegi> secenekler{{{}, QString("Tüm salonlar (%1 masa)").arg(masalar.size())}};
        for (const QJsonObject &s : salonlar) {
            const QString id = adisyon::metin(s, "id");
            salonAdlari[id] = adisyon::metin(s, "ad");
            const auto sayi =
                std::ranges::count_if(masalar, [&](const auto &m) { return adisyon::metin(m, "salon_id") == id; });
            secenekler << SalonSecenegi{id, salonAdlari[id] + QString(" (%1 masa)").arg(sayi)};
        }
        salon = co_await formAc(this, new SalonSorusu(secenekler));
    }
    if (!salon)
        co_return;
    QList<MasaQrKarti> kartlar;
    for (const QJsonObject &m : masalar) {
        const QString yeri = adisyon::metin(m, "salon_id");
        // All halls takes in tables without a known hall too; their card gets an empty hall name.
        if (salon->isEmpty() || yeri == *salon)
            kartlar << MasaQrKarti{adisyon::metin(m, "ad"), masaMenuAdresi(adres, adisyon::metin(m, "id")),
                                   salonAdlari.value(yeri)};
    }
    // Possible after a choice, because halls without tables are offered as well, with 0 beside the
    // name.
    if (kartlar.isEmpty())
        co_return bildir(this, "Bu salonda masa yok.", RozetTuru::uyari);
    co_await pdfOnizle(this, qrMasaKartlari(baslik->deger().trimmed(), kartlar, QColor(renk->secilen())));
}
