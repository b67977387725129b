/*
 * Two dialogs list the cases behind the warnings of the dashboard and lead on to where these are
 * handled. The one for double entries watches its provider and is built anew with every result,
 * while the one for negative stock shows the rows that it was given. Both close themselves before
 * they open the next screen from the widget they came from; they hold it in a QPointer, as it may
 * be gone by then.
 */
#include "uyari_pencereleri.h"

#include "kart_satirlari.h"
#include "moduller/fatura/ekran/belge_islemleri.h"
#include "moduller/genel_bakis/kontrol_uyarilari.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/gezinme.h"
#include "ortak/bilesenler/kartlar.h"

namespace {
class MukerrerPenceresi : public FormPenceresi<> {
public:
    MukerrerPenceresi(QWidget *ekran, Kap &kap)
        : FormPenceresi({.baslik = "İki kez girilmiş olabilecek faturalar",
                         .ikon = "fatura",
                         .renk = R::hata,
                         .genislik = 640,
                         .kaydetMetni = {},
                         .vazgecMetni = "Kapat"})
        , ekran(ekran)
        , kap(kap)
        , yer(sutun({}))
    {
        auto *w = new QWidget;
        w->setLayout(yer);
        govdeVer(sutun({w}));
        // Hiding a group needs no code here: mukerrerDegil has the provider read again, and the
        // new result comes in through this callback.
        mukerrerAlislarSaglayici(kap).izle(this, [this](const QList<MukerrerGrup> &gruplar) { goster(gruplar); });
    }

private:
    void goster(const QList<MukerrerGrup> &gruplar)
    {
        auto *liste = sutun({}, 12);
        for (const MukerrerGrup &g : gruplar)
            liste->addWidget(grup(g));
        if (gruplar.isEmpty())
            liste->addWidget(new Yazi("Kalmadı.", yaziTipi(13), R::ikincil));
        auto *w = new QWidget;
        w->setLayout(liste);
        yerineKoy(yer, w);
    }
    QWidget *grup(const MukerrerGrup &g)
    {
        // A group is never empty: mukerrerleriOku creates one only together with its first row.
        // All rows share the key, so the first can speak for the group.
        const Satir &ilk = g.first();
        auto *gizle = new AracDugmesi("Mükerrer değil, gizle");
        // The key is captured by value, because `g` is only a reference into the result that is
        // being shown.
        connect(gizle, &QAbstractButton::clicked, this, [this, anahtar = mukerrerAnahtar(ilk)] {
            (void)yaz(this, [&kap = kap, anahtar] { return mukerrerDegil(kap, anahtar); });
        });
        QList<KartSatirBicimi> satirlar;
        for (const Satir &b : g)
            satirlar << KartSatirBicimi{.baslik = b.metin("belge_no") + " · " + Bicim::tarih(b["tarih"]),
                                    .deger = Bicim::tutar(b["genel_toplam"]) + " TL",
                                    .basinca = [this, b] {
                                        // Copied to a local before kapat, so that the check after
                                        // it doesn't read a member of the dialog.
                                        const QPointer<QWidget> kimden = ekran;
                                        kapat(true);
                                        if (kimden)
                                            faturaAc(kimden, b);
                                    }};
        const QString baslik =
            ilk.metin("cari_unvan") + " · Fatura No " + ilk.metin("ebelge_no").trimmed().toUpper();
        // On as many lines as it takes: the number stands at the end of it.
        auto *ust = satir({esnek((new Yazi(baslik, yaziTipi(13.5, QFont::Bold)))->sarili()), gizle}, 12);
        return new Kart({.icBosluk = 0},
                        sutun({pay(ust, 16, 10, 12, 10), cizgi(), kartSatirlari(satirlar, {})}));
    }

    const QPointer<QWidget> ekran;
    Kap &kap;
    QBoxLayout *const yer;
};

class EksiStokPenceresi : public FormPenceresi<> {
public:
    EksiStokPenceresi(QWidget *ekran, const Satirlar &stoklar)
        : FormPenceresi({.baslik = "Stoğu eksiye düşen ürünler",
                         .ikon = "stok",
                         .renk = R::hata,
                         .genislik = 520,
                         .kaydetMetni = {},
                         .vazgecMetni = "Kapat"})
    {
        auto *sayim = new AracDugmesi("Sayım Yap", "stok", DugmeTuru::birincil);
        connect(sayim, &QAbstractButton::clicked, this, [this, kimden = QPointer(ekran)] {
            kapat(true);
            if (kimden)
                rotaAc(kimden, "/stok/sayim", "Sayım");
        });
        QList<KartSatirBicimi> satirlar;
        // QList::first must not be asked for more than there is, hence the minimum. Of 230 cards
        // 200 are listed, and the line below them tells of 30 more.
        for (const Satir &s : stoklar.first(std::min<qsizetype>(stoklar.size(), enCok)))
            satirlar << KartSatirBicimi{.baslik = s.metin("ad"),
                                    .altBaslik = s.metin("kod"),
                                    .altDeger = miktarMetni(s),
                                    .gecikmis = true};
        auto *liste = kartSatirlari(satirlar, {});
        if (stoklar.size() > enCok)
            liste->addWidget(new Yazi(QString("… ve %1 ürün daha").arg(stoklar.size() - enCok), yaziTipi(12.5),
                                      R::ikincil));
        // The cast holds only as long as kartSatirlari returns the column that it makes with
        // sutun; another kind of layout there would break it.
        govdeVer(static_cast<QBoxLayout *>(liste), {sayim});
    }

private:
    static constexpr qsizetype enCok = 200; // more than anybody reads here
};
} // namespace

void mukerrerleriGoster(QWidget *ekran, Kap &kap) { (void)formAc(ekran, new MukerrerPenceresi(ekran, kap)); }
void eksileriGoster(QWidget *ekran, const Satirlar &stoklar)
{
    (void)formAc(ekran, new EksiStokPenceresi(ekran, stoklar));
}
