/*
 * Fills the group strip and the product grid of the till and keeps both in step with the lists
 * they watch. A search text, a chosen group and changes in products, recipes or meat settings all
 * lead to goster, which filters by aranan and grup and passes the rows to yerlestir to become
 * cards. Search texts are made in the background and belong to products by position, so a search
 * shows nothing new while the two lists differ in length. Until the full list has loaded, a first
 * batch of rows fills the grid.
 */
#include "urun_izgarasi.h"

#include "cekirdek/arka_plan.h"
#include "moduller/stok/ekran/gorsel/stok_gorselleri.h"
#include "moduller/stok/et_ayari.h"
#include "moduller/stok/stoklar.h"
#include "moduller/tanimlar/tanimlar.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "temel/metin.h"

// ---------------------------------------------------------------- groups
GrupSeridi::GrupSeridi(Kap &kap, Secildi secildi) : secildi(std::move(secildi))
{
    setLayout(sutun({}));
    setFixedHeight(42);
    // Puts up the chip for all products alone until the groups arrive. Its empty id equals the
    // initial secili, so secildi isn't called during construction.
    goster({});
    gruplarSaglayici(kap, "stok").izle(this, [this](const Satirlar &gruplar) { goster(gruplar); });
}

void GrupSeridi::goster(const Satirlar &gruplar)
{
    auto *satiri = satir({}, 8);
    // Shared by the click handlers of one build of the strip, which outlive this call and need the
    // other chips to uncheck them.
    const auto cipler = std::make_shared<QHash<QString, Cip *>>();
    const auto ekle = [&](const QString &id, const QString &ad, const QColor &renk) {
        auto *cip = new Cip(ad, {.secili = id == secili, .renk = renk, .noktali = true, .boy = parmak});
        cip->setFocusPolicy(Qt::NoFocus);
        satiri->addWidget(cip);
        cipler->insert(id, cip);
        connect(cip, &QAbstractButton::clicked, this, [=, this] {
            secili = id;
            // Sets the tapped chip too, so a second tap on the selected one leaves it checked.
            for (const auto &[biri, c] : cipler->asKeyValueRange())
                c->setChecked(biri == secili);
            // Relies on the scroll area that goster puts in as the first item of the layout.
            static_cast<QScrollArea *>(layout()->itemAt(0)->widget())->ensureWidgetVisible(cip, 48, 0);
            secildi(secili);
        });
    };
    ekle({}, "Tüm Ürünler", R::lacivertKoyu);
    for (const Satir &g : gruplar)
        if (g.sayi("seviye") == 1)
            ekle(g.metin("id"), g.metin("ad"), metinRengi(g.metin("ad")).ilk);
    // The empty id was added first, so falling back to it finds a chip. Calling secildi keeps the
    // owner from filtering by a group that has no chip any more.
    if (!cipler->contains(secili)) { // it has been deleted
        secili.clear();
        cipler->value(secili)->setChecked(true);
        secildi(secili);
    }
    satiri->addStretch();
    yerineKoy(layout(), new YatayKaydirma(satiri));
}

// ---------------------------------------------------------------- products
UrunIzgarasi::UrunIzgarasi(Kap &kap, Secildi secildi) : kap(kap)
{
    StokGorselleri &gorseller = stokGorselleriSaglayici(kap);
    kartlar = new UrunKartlari(
        [this, secildi](int sira) {
            // An index past the end gives an empty row, so a tap that comes after the list has
            // shrunk does nothing.
            const Satir secilen = urunler.value(sira);
            if (!secilen.bos())
                secildi(secilen);
        },
        [this, &gorseller](int sira) { return gorseller.gorsel(urunler[sira].metin("id")); });
    connect(&gorseller, &StokGorselleri::degisti, kartlar->viewport(), qOverload<>(&QWidget::update));
    setLayout(sutun({esnek(kartlar)}));
    stoklarSaglayici(kap).izle(this, [this](const Satirlar &) {
        (void)aramayaHazirla();
        goster(false);
    });
    recetelerSaglayici(kap).izle(this, [this](const Satirlar &) { goster(false); });
    etAyariSaglayici(kap).izle(this, [this](const EtAyari &) { goster(false); });
    (void)ilkleriGoster();
}

Gorev<> UrunIzgarasi::ilkleriGoster() // until all cards are there
{
    KayitListesi &liste = stoklarSaglayici(kap);
    if (liste.yuklendi())
        co_return;
    Satirlar ilkler = co_await liste.ilkSatirlar();
    ilkler.removeIf([](const Satir &s) { return !s.bayrak("aktif"); });
    // Asked again because the full list may have arrived during the wait, and the partial one must
    // not replace it.
    if (!liste.yuklendi())
        yerlestir(ilkler, true);
}

Gorev<> UrunIzgarasi::aramayaHazirla() // a long list takes a moment
{
    KayitListesi &liste = stoklarSaglayici(kap);
    const Satirlar stoklar = liste.deger();
    QStringList metinler = co_await arkaPlanda([stoklar] {
        QStringList hepsi;
        hepsi.reserve(stoklar.size());
        for (const Satir &s : stoklar)
            hepsi << aramaBicimi(stokAramaMetni(s));
        return hepsi;
    });
    // The copy shares its buffer with the list and keeps it alive, so an equal pointer means the
    // same rows in the same order. Otherwise these texts would be matched to the wrong products.
    if (stoklar.constData() != liste.deger().constData())
        co_return; // the next one is on its way
    aramaMetinleri = std::move(metinler);
    if (!aranan.isEmpty())
        goster(false);
}

void UrunIzgarasi::ara(const QString &metin)
{
    // Gets the same form as the prepared texts, since goster compares them with a plain contains.
    aranan = aramaBicimi(metin.trimmed());
    goster(true);
}
void UrunIzgarasi::grupSec(const QString &grupId)
{
    grup = grupId;
    goster(true);
}

void UrunIzgarasi::goster(bool basa)
{
    const KayitListesi &liste = stoklarSaglayici(kap);
    // Nothing is lost by leaving here: aranan and grup are kept and take effect once the list has
    // loaded.
    if (!liste.yuklendi())
        return;
    const Satirlar &stoklar = liste.deger();
    const bool araniyor = !aranan.isEmpty();
    if (araniyor && aramaMetinleri.size() != stoklar.size())
        return; // shown as soon as the texts are ready

    QSet<QString> hammaddeler; // what dishes are made of is seldom sold by itself
    const Deger<Satirlar> &receteler = recetelerSaglayici(kap);
    // A search leaves the set empty, so typing a name finds an ingredient even if it has no price.
    if (!araniyor && receteler.yuklendi())
        for (const Satir &r : receteler.deger())
            hammaddeler.insert(r.metin("hammadde_id"));

    Satirlar bulunan;
    // Stops at enCok hits, so the order of the list decides which products are left out.
    for (qsizetype i = 0; i < stoklar.size() && bulunan.size() < enCok; ++i) {
        if (araniyor && !aramaMetinleri[i].contains(aranan))
            continue;
        const Satir &s = stoklar[i];
        if (s.bayrak("aktif") && (grup.isEmpty() || s.metin("grup_id") == grup) &&
            (!hammaddeler.contains(s.metin("id")) || ond(s["satis1"]).pozitif()))
            bulunan << s;
    }
    yerlestir(bulunan, basa);
}

void UrunIzgarasi::yerlestir(const Satirlar &yeni, bool basa)
{
    // Set before the cards are handed over, because the callbacks of the grid look up a row here
    // by the position of its card.
    urunler = yeni;
    const Deger<EtAyari> &ayar = etAyariSaglayici(kap);
    const EtAyari et = ayar.yuklendi() ? ayar.deger() : EtAyari();
    QHash<QString, Satir> anaKartlar; // whose stock stands for that of their parts
    if (et.tek && stoklarSaglayici(kap).yuklendi()) {
        QSet<QString> aranacak;
        // Collects the foreign cards first, so one pass over the full list serves them all. If
        // part P belongs to card M, the row of M is found even when M itself isn't shown.
        for (const Satir &s : urunler)
            if (const QString kart = et.kart(s.metin("id")); kart != s.metin("id"))
                aranacak.insert(kart);
        if (!aranacak.isEmpty())
            for (const Satir &s : stoklarSaglayici(kap).deger())
                if (aranacak.contains(s.metin("id")))
                    anaKartlar.insert(s.metin("id"), s);
    }
    QList<UrunKarti> gosterilecek;
    for (const Satir &s : std::as_const(urunler)) {
        const QString grupId = s.metin("grup_id");
        // A product without an entry in anaKartlar shows its own stock. The colour comes from the
        // group id, so cards of one group match; without a group it comes from the name.
        gosterilecek << UrunKarti{s.metin("ad"), kdvliSatisFiyati(s),
                                  stokMiktar(anaKartlar.value(et.kart(s.metin("id")), s)),
                                  metinRengi(grupId.isEmpty() ? s.metin("ad") : grupId)};
    }
    kartlar->ver(gosterilecek, basa);
}
