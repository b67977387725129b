#include "kayit_listesi.h"

#include "cekirdek/arka_plan.h"
#include "cekirdek/veritabani/ikizler.h"
#include "sorgu.h"
#include "temel/metin.h"

#include <QMutex>

KayitListesi::KayitListesi(Baglanti &baglanti, Deger<QString> &sirketId, Tanim tanim)
    : baglanti(baglanti)
    , sirketId(sirketId)
    , tanim(std::move(tanim))
{
    bekleme.setSingleShot(true);
    bekleme.setInterval(aralik);
    connect(&bekleme, &QTimer::timeout, this, &KayitListesi::yurut);
    connect(&baglanti, &Baglanti::degisti, this, [this](const Degisenler &d) {
        hepsiBekliyor |= d.toplu;
        bekleyenler |= d.*(this->tanim.dokunulan);
        if (!yuklendi() && (d.toplu || !(d.*(this->tanim.dokunulan)).isEmpty()))
            emit degisti(); // the first rows as well
        if (!bekleme.isActive())
            yurut();
    });
    connect(&sirketId, &DegerTemeli::degisti, this, &KayitListesi::bastan);
    yurut();
}

KayitListesi::~KayitListesi()
{
    *vazgecildi = true;
    if (yuklendi())
        arkaPlandaBirak(deger());
}

void KayitListesi::bastan()
{
    ++surum;
    *vazgecildi = true;
    hepsiBekliyor = true;
    yurut();
}

void KayitListesi::yurut()
{
    if (!calisiyor && (hepsiBekliyor || !bekleyenler.isEmpty()))
        (void)oku();
}

// Of two cards with the same name the older one comes first.
static QString anahtari(const Satir &s, QString (*ad)(const Satir &))
{
    return siraBicimi(ad(s)) + QChar(0) + s[0].toString();
}

static Satirlar sirala(const Satirlar &liste, QString (*ad)(const Satir &))
{
    std::vector<std::pair<QString, const Satir *>> anahtarlar;
    anahtarlar.reserve(liste.size());
    for (const Satir &s : liste)
        anahtarlar.emplace_back(anahtari(s, ad), &s);
    std::sort(anahtarlar.begin(), anahtarlar.end());
    Satirlar sonuc;
    sonuc.reserve(liste.size());
    for (const auto &[anahtar, satir] : anahtarlar)
        sonuc << *satir;
    return sonuc;
}

// Adds cards to a list that is in order. A few find their places by themselves: what a save has touched.
static Satirlar ekle(Satirlar liste, const Satirlar &yeniler, QString (*ad)(const Satir &))
{
    if (yeniler.size() > 50)
        return sirala(liste + yeniler, ad);
    for (const Satir &yeni : yeniler) {
        const auto yer = std::partition_point(
            liste.cbegin(), liste.cend(),
            [&, anahtar = anahtari(yeni, ad)](const Satir &s) { return anahtari(s, ad) < anahtar; });
        liste.insert(yer, yeni);
    }
    return liste;
}

// The movements of a large company are summed up on several connections. Which cards are its own, and alive, is for
// `oku` to see: their ids alone stand in an index.
Satirlar KayitListesi::tumunuOku(VtDosyasi &d, const QString &sirketId, const Tanim &tanim)
{
    QStringList idler; // a card that comes between this and the sums is told as a change
    d.gez("SELECT id FROM " + tanim.tablo, {}, [&](const Satir &s) { idler << s[0].toString(); });
    if (idler.size() < Ikizler::enAzId)
        return tanim.oku(d, sirketId, std::nullopt);
    const auto bitis = qScopeGuard([&d] { d.geriAl(); });
    d.komut("BEGIN");
    Ikizler ikizler(d);
    Satirlar sonuc;
    QMutex kilit;
    ikizler.paylas(idler, [&](VtDosyasi &dosya, const QStringList &bunlar) {
        const Satirlar satirlar =
            tanim.oku(dosya, sirketId, bunlar.size() < idler.size() ? Idler(bunlar) : std::nullopt);
        const QMutexLocker tek(&kilit);
        sonuc += satirlar;
    });
    return sonuc;
}

QFuture<Satirlar> KayitListesi::ilkSatirlar() const
{
    return baglanti.okumaIsi([tanim = tanim, sirket = sirketId.deger()](VtDosyasi &d) {
        QStringList idler;
        for (const Satir &s : d.oku("SELECT id FROM " + tanim.tablo + " WHERE silindi = 0 AND +sirket_id = ? ORDER BY " +
                                        tanim.sira + ", id" + Sorgu::ilk(100),
                                    {sirket}))
            idler << s[0].toString();
        return sirala(tanim.oku(d, sirket, idler), tanim.ad);
    });
}

Gorev<> KayitListesi::oku()
{
    calisiyor = true;
    bekleme.start();
    const int baslangic = surum;
    const bool hepsi = std::exchange(hepsiBekliyor, false);
    vazgecildi = std::make_shared<std::atomic_bool>(false);
    Satirlar yeni = hepsi ? Satirlar() : deger();
    std::exception_ptr hata;
    try {
        bool tumu = hepsi;
        int kalan = yuklendi() ? 1 : 5; // what changes during the first read comes in before the list is shown
        do {
            yeni = co_await baglanti.okumaIsi([tanim = tanim, sirket = sirketId.deger(),
                                               idler = std::exchange(bekleyenler, {}), tumu, birakildi = vazgecildi,
                                               liste = std::move(yeni)](VtDosyasi &d) mutable {
                return d.vazgecilebilir(*birakildi, [&] {
                    if (tumu)
                        return sirala(tumunuOku(d, sirket, tanim), tanim.ad);
                    liste.removeIf([&](const Satir &s) { return idler.contains(s[0].toString()); });
                    return ekle(std::move(liste), tanim.oku(d, sirket, idler.values()), tanim.ad);
                });
            });
            tumu = false;
        } while (--kalan && surum == baslangic && !hepsiBekliyor && !bekleyenler.isEmpty());
    } catch (const std::exception &) {
        hata = std::current_exception();
        hepsiBekliyor = true; // what was to be read is not known any more
    }
    calisiyor = false; // before anybody is told, who may ask whether more is to come
    if (surum == baslangic && hata) {
        hataKoy(hata);
    } else if (surum == baslangic) {
        if (hepsi && yuklendi())
            arkaPlandaBirak(deger());
        degistir(std::move(yeni));
    }
    if (!bekleme.isActive())
        yurut();
}
