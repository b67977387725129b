/*
 * Shows the warehouses in a table, with buttons to add, edit, make default, transfer and delete.
 * The plain list of warehouses fills the table until the one with counts has loaded, and from then
 * on only the latter does. The selected row decides which buttons are enabled and is what they
 * work on. Changes go through DepoServisi, and the table is filled again by the watched lists, not
 * by the buttons.
 */
#include "depolar_ekrani.h"

#include "depo_formu.h"
#include "depo_servisi.h"
#include "depolar.h"
#include "moduller/ortak/veri.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/yetki.h"
#include "transfer_formu.h"

static QList<Sutun<Satir>> depoSutunlari()
{
    auto ad = metinSutunu("Depo", "ad", {.esneklik = 3});
    ad.hucre = [](const Satir &d) {
        Hucre h{.metin = d.metin("ad"), .agirlik = QFont::DemiBold};
        if (d.bayrak("varsayilan"))
            h.rozetler.append({"Varsayılan", RozetTuru::bilgi});
        return h;
    };
    // The flag becomes the text and the colour of the badge together, so that the two can't
    // disagree.
    const auto durum = [](const Satir &d) {
        return d.bayrak("aktif") ? std::pair(QString("Aktif"), RozetTuru::basari)
                                 : std::pair(QString("Pasif"), RozetTuru::notr);
    };
    return {
        ad,
        metinSutunu("Yetkili", "yetkili", {.esneklik = 2}),
        metinSutunu("Telefon", "telefon", {.genislik = 140}),
        metinSutunu("Şube", "sube", {.genislik = 120}),
        miktarSutunu("Stoklu Kalem", "kalem_sayisi", {.genislik = 120}),
        rozetSutunu("Durum", durum, {.genislik = 100}),
    };
}

DepolarEkrani::DepolarEkrani(const EkranBaglami &baglam) : Ekran(baglam), depolar(depolarOzetSaglayici(kap))
{
    auto *yeni = new AracDugmesi("Yeni Depo", "arti", DugmeTuru::birincil, "F2");
    auto *duzenleDugmesi = new AracDugmesi("Düzenle", "duzenle", DugmeTuru::cerceveli, "Enter");
    auto *varsayilan = new AracDugmesi("Varsayılan Yap", "yildiz");
    auto *transfer = new AracDugmesi("Transfer", "yenile");
    auto *silDugmesi = new AracDugmesi("Sil", "sil", DugmeTuru::tehlikeli, "Del");

    auto *ara = new AramaKutusu("Depo adı, yetkili, şube…", 260);
    tablo = new VeriTablosu<Satir>(kabuk, depoSutunlari(), 900);
    tablo->birimVer("depo · İlk depo varsayılandır; varsayılan depo pasife alınamaz.");
    // The search also covers the address, which has no column of its own.
    tablo->aramaMetniVer([](const Satir &d) {
        return QStringList{d.metin("ad"), d.metin("yetkili"), d.metin("sube"), d.metin("adres")}.join(' ');
    });

    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Depolar", .altBaslik = "Stok › Depolar", .ikon = "depo", .renk = R::turuncu},
                         {yeni, duzenleDugmesi, varsayilan, transfer, silDugmesi}),
        new AracSatiri(kabuk, {ara}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));
    yeni->setVisible(yetkiVar(kap, "depo.olustur"));
    transfer->setVisible(yetkiVar(kap, "depo.transfer"));
    new KisayolKapsami(this, {{"F2", yeni}, {"Del", silDugmesi}});

    // Editing and setting the default need a row and the permission for it. Deleting needs only a
    // row here, as sil() asks for its permission on the click.
    const auto secimeGore = [=, this] {
        const auto depo = tablo->secili();
        const bool duzenler = depo && yetkiVar(kap, "depo.duzenle");
        duzenleDugmesi->setEnabled(duzenler);
        varsayilan->setEnabled(duzenler && !depo->bayrak("varsayilan"));
        silDugmesi->setEnabled(depo.has_value());
    };
    // Run once by hand, as the signal comes only with a change of the selection and the buttons
    // need their state before that.
    secimeGore();
    connect(tablo, &TabloGorunumu::secimDegisti, this, secimeGore);
    connect(tablo, &TabloGorunumu::acildi, this, &DepolarEkrani::duzenle);
    tablo->aramaKutusuVer(ara);

    // The task of the form goes on to the table, which learns from it the id of the saved
    // warehouse.
    connect(yeni, &QAbstractButton::clicked, this, [this] { (void)tablo->kaydedileniSec(depoFormuAc(this, kap)); });
    connect(duzenleDugmesi, &QAbstractButton::clicked, this, &DepolarEkrani::duzenle);
    connect(varsayilan, &QAbstractButton::clicked, this, [this] { (void)varsayilanYap(); });
    // The selected warehouse is offered as the source. Without a selection the form opens with
    // none.
    connect(transfer, &QAbstractButton::clicked, this, [this] {
        const auto depo = tablo->secili();
        (void)transferFormuAc(this, kap, depo ? depo->metin("id") : QString());
    });
    connect(silDugmesi, &QAbstractButton::clicked, this, [this] { (void)sil(); });

    listeyiBekle(tablo, *depolar);
    // Once the counts are there this list must not write any more: its rows have no
    // `kalem_sayisi`, and it lacks the deleted warehouses that still have movements.
    depolarSaglayici(kap).izle(this, [this](const Satirlar &satirlar) {
        if (!depolar->yuklendi()) // on a large company their counts come a moment later
            tablo->satirlariVer(satirlar);
    });
    // The text for an empty table is set only here, when the full list has answered, and before
    // the rows, so that an empty result finds it in place.
    depolar->izle(this, [this](const Satirlar &satirlar) {
        tablo->bosVer(new BosDurum({.baslik = "Depo yok", .ikon = "depo"}));
        tablo->satirlariVer(satirlar);
    });
}

void DepolarEkrani::duzenle()
{
    if (const auto depo = tablo->secili())
        (void)tablo->kaydedileniSec(depoFormuAc(this, kap, *depo));
}

// Works on a copy of the row, so the message names the warehouse that was selected at the click,
// even if the selection moves while the write runs.
Gorev<> DepolarEkrani::varsayilanYap()
{
    const auto depo = tablo->secili();
    if (!depo || !yetkiIste(this, kap, "depo.duzenle", "Depo düzenleme yetkiniz yok."))
        co_return;
    co_await yaz(
        this, [&servis = depoServisiSaglayici(kap), depo = *depo] { return servis.varsayilanYap(depo); },
        depo->metin("ad") + " varsayılan depo oldu.");
}

Gorev<> DepolarEkrani::sil()
{
    const auto depo = tablo->secili();
    // The order counts: without a row there is nothing to name, and without the permission the
    // question is not asked.
    if (!depo || !yetkiIste(this, kap, "depo.sil", "Depo silme yetkiniz yok.") ||
        !co_await onayIste(this, "Depoyu sil", "Sil", depo->metin("ad") + " silinsin mi?", true))
        co_return;
    // Deletes the row that the question named, not the one that is selected by the time it is
    // answered.
    co_await yaz(
        this, [&servis = depoServisiSaglayici(kap), depo = *depo] { return servis.sil(depo); }, "Depo silindi.");
}
