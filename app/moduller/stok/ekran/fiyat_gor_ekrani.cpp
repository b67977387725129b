/*
 * Looks up a product from one input box and shows its price card, or a message, in a single place
 * below. Enter starts bul, which empties the box, awaits the search and hands a new widget to
 * goster, which replaces the one before. Searches may overlap; sonArama tells which result may
 * still be shown.
 */
#include "fiyat_gor_ekrani.h"

#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/kartlar.h"
#include "temel/bicim.h"

static constexpr int genislik = 560;

namespace {

class OkuyucuKutusu : public QLineEdit {
public:
    OkuyucuKutusu()
    {
        const QString ipucu = "Barkod okutun veya ürün adı yazıp Enter'a basın";
        setPlaceholderText(ipucu);
        setAccessibleName(ipucu);
        setFont(yaziTipi(19));
        setFixedHeight(56);
        setTextMargins(46, 0, 8, 0);
    }

protected:
    void paintEvent(QPaintEvent *e) override
    {
        // The base class paints first, since it would otherwise cover the icon. The icon spans 16
        // to 42 pixels, inside the left text margin of 46.
        QLineEdit::paintEvent(e);
        QPainter p(this);
        ikonCiz(p, "barkod", {16, 15}, 26, hasFocus() ? R::marka : R::ipucu);
    }
};

Yazi *ortada(const QString &metin, const QFont &tip, const QColor &renk = R::metin)
{
    auto *yazi = (new Yazi(metin, tip, renk))->sarili();
    yazi->setAlignment(Qt::AlignCenter);
    return yazi;
}

// Takes the VAT out of a price that includes it; any other price is returned as it is. At a rate
// of 20, a price of 120 is divided by 1 + 0.2 and gives 100.
Ondalik kdvHaric(const Satir &stok)
{
    const Ondalik fiyat = ond(stok["satis1"]);
    return stok.bayrak("satis1_dahil") ? fiyat.bol(Ondalik(1) + ond(stok["kdv_orani"]).bol(100)).y(2) : fiyat;
}

QWidget *fiyatKarti(const Satir &stok, KabukTuru kabuk)
{
    QStringList kodlar{stok.metin("kod"), stok.metin("barkodlar")};
    // A card without a code or barcode would otherwise leave a separator with nothing beside it.
    kodlar.removeAll("");
    const QFont buyuk = yaziTipi(kabuk == KabukTuru::Mobil ? 40 : 60, QFont::Bold);
    auto *govde = sutun({
        ortada(stok.metin("ad"), yaziTipi(24, QFont::Bold)),
        bosluk(6),
        ortada(kodlar.join("  ·  "), rakamTipi(13), R::ikincil),
        bosluk(22),
    });
    // A missing price is told apart from a price of zero, which is shown as an amount.
    if (stok["satis1"].isNull()) {
        govde->addWidget(ortada("Fiyat tanımlı değil", yaziTipi(28, QFont::Bold), R::ikincil));
    } else {
        govde->addWidget(ortada(Bicim::tutar(etiketFiyati(stok)) + " ₺", buyuk, R::marka));
        govde->addSpacing(4);
        govde->addWidget(
            ortada("KDV hariç " + Bicim::tutar(kdvHaric(stok)) + " ₺ · KDV %" + Bicim::miktar(stok["kdv_orani"]),
                   yaziTipi(14), R::ikincil));
    }
    govde->addSpacing(22);
    govde->addWidget(
        new Rozet("Stok: " + miktarMetni(stok), stokMiktar(stok).pozitif() ? RozetTuru::basari : RozetTuru::hata), 0,
        Qt::AlignHCenter);
    return new Kart({.icBosluk = 32}, govde);
}

} // namespace

FiyatGorEkrani::FiyatGorEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    giris = new OkuyucuKutusu;
    giris->setMaximumWidth(genislik);
    setFocusProxy(giris);
    // The result goes between these two springs, at index 1, and is thereby centred.
    sonucYeri = satir({esnek(), esnek()});

    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Fiyat Gör", .altBaslik = "Stok › Fiyat Gör", .ikon = "kur", .renk = R::turuncu}),
        pay(satir({esnek(), esnek(giris, 1000), esnek()}), 18, 12, 18, 24),
        pay(sonucYeri, 18, 0, 18, 18),
        esnek(),
    }));
    goster(ortada("Ürün bekleniyor…", yaziTipi(16), R::ikincil));
    connect(giris, &QLineEdit::returnPressed, this, [this] { (void)bul(); });
}

// The next scan can follow at once; only the last one is shown.
Gorev<> FiyatGorEkrani::bul()
{
    const QString aranan = giris->text().trimmed();
    // Emptied before the search is awaited, so that the next scan does not run into this text;
    // aranan keeps its own copy.
    giris->clear();
    if (aranan.isEmpty())
        co_return;
    // Each search remembers its number. If a second one starts while the first still waits,
    // sonArama is 2 and the late answer of search 1 is dropped.
    const int arama = ++sonArama;
    const Satir stok = co_await stokAra(kap, aranan);
    if (arama == sonArama)
        goster(stok.bos() ? ortada('"' + aranan + "\" bulunamadı", yaziTipi(18, QFont::DemiBold), R::hata)
                          : fiyatKarti(stok, kabuk));
}

void FiyatGorEkrani::goster(QWidget *yeni)
{
    // Deleting the old widget also takes it out of the layout, so index 1 lies between the springs
    // again. The new widget belongs to the screen from here on, and sonuc is null only before the
    // first call.
    delete sonuc;
    sonuc = yeni;
    sonuc->setMaximumWidth(genislik);
    sonucYeri->insertWidget(1, sonuc, 1000);
}
