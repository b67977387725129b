/*
 * Shows the record of the current company as a read-only card of labels and values. The screen
 * watches one query in Kap and builds the content of the card anew from each result, so no single
 * field has to be updated. Until the record is there, a line of text says that it is loading.
 */
#include "sirket_bilgileri_ekrani.h"

#include "ortak/bilesenler/kartlar.h"
#include "ortak/sirket.h"

static Deger<Satirlar> &sirketKaydiSaglayici(Kap &kap) // one row, or none yet
{
    return kap.tek<sirketKaydiSaglayici>(
        [&] { return sirketSorgusu(kap, "SELECT * FROM sirketler WHERE id = ?", {"sirketler"}); });
}

static QString ilIlce(const Satir &s)
{
    // Empty parts are dropped before joining, so a missing district gives "Ankara" and not "Ankara
    // / ".
    QStringList yerler{s.metin("il"), s.metin("ilce")};
    yerler.removeAll(QString(""));
    return yerler.join(" / ");
}

SirketBilgileriEkrani::SirketBilgileriEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *govde = sutun({});
    auto *kart = new Kart({.baslik = "Şirket", .renk = R::marka}, govde);
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    kart->setMaximumWidth(720);
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Şirket Bilgileri", .altBaslik = "Ayarlar › Şirket Bilgileri", .ikon = "sirket"}),
        pay(satir({esnek(kart, 1000), esnek()}), kenar, 4, kenar, 18),
        esnek(),
    }));

    const auto goster = [=](const Satirlar &sirket) {
        auto *w = new QWidget;
        auto *l = sutun({}, 12);
        w->setLayout(l);
        if (sirket.isEmpty()) {
            l->addWidget(new Yazi("Şirket bilgisi yükleniyor…", yaziTipi(13), R::ikincil));
        } else {
            // The reference is good only during this call; the widgets are built from its texts,
            // and the lambda keeps no row.
            const Satir &s = sirket.first();
            kart->baslikVer(s.metin("kod") + " · " + s.metin("ad"));
            const std::pair<const char *, QString> satirlar[] = {
                {"Ünvan", s.metin("unvan")},       {"Vergi dairesi", s.metin("vergi_dairesi")},
                {"Vergi no", s.metin("vergi_no")}, {"Adres", s.metin("adres")},
                {"İl / İlçe", ilIlce(s)},          {"Telefon", s.metin("telefon")},
                {"E-posta", s.metin("eposta")}};
            // Each row is drawn even when its value is empty, with a dash in its place, so the
            // card keeps its shape.
            for (const auto &[etiket, deger] : satirlar) {
                auto *ad = new Yazi(etiket, yaziTipi(13), R::ikincil);
                ad->setFixedWidth(140);
                auto *yazi = (new Yazi(deger.isEmpty() ? "—" : deger, yaziTipi(13, QFont::DemiBold)))->sarili();
                l->addLayout(satir({hizali(ad, Qt::AlignTop), esnek(yazi->secilebilir())}));
            }
        }
        // The new content replaces the old as a whole; adding it to `govde` would pile up a copy
        // with each change.
        yerineKoy(govde, w);
    };
    // Draws the loading text first, so the card is not blank if the query has no result yet.
    goster({});
    sirketKaydiSaglayici(kap).izle(this, goster);
}
