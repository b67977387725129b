/*
 * Shows one transfer read-only: date, both warehouses, note and the cards that moved. The heading
 * comes from the row that the caller passes, while the cards are read and watched here by its
 * `bag_id`. Each new result sets the number of lines, and the list then asks kalem() for them one
 * by one.
 */
#include "transfer_detayi.h"

#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kalem_listesi.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/sirket.h"
#include "temel/bicim.h"

namespace {

class TransferDetayi : public FormPenceresi<> {
public:
    TransferDetayi(Kap &kap, const Satir &transfer);

private:
    QLayout *kalem(int i) const;

    const std::unique_ptr<IzlenenSorgu> girisler;
};

} // namespace

// Reads only the incoming movements (`yon` = 1). Each card also has an outgoing one, which would
// list it twice.
TransferDetayi::TransferDetayi(Kap &kap, const Satir &transfer)
    : FormPenceresi({.baslik = "Transfer " + transfer.metin("evrak_no"),
                     .ikon = "depo",
                     .renk = R::turuncu,
                     .genislik = 640,
                     .kaydetMetni = ""})
    , girisler(sirketSorgusu(kap,
                             "SELECT h.miktar, s.kod, s.ad, s.birim FROM stok_hareketleri h"
                             " JOIN stoklar s ON s.id = h.stok_id WHERE h.silindi = 0 AND +h.sirket_id = ?"
                             " AND h.bag_id = ? AND h.yon = 1 ORDER BY h.tarih, h.olusturma, h.rowid",
                             {"stok_hareketleri", "stoklar"}, {transfer["bag_id"]}))
{
    auto *aciklama = new BilgiSatiri("Açıklama", transfer.metin("aciklama"));
    // Room for as many lines as the transfer has, within limits: 0 gives 1, 4 gives 4, and 25
    // gives 10.
    auto *kalemler = new KalemListesi({.satirBoyu = 38, .gorunen = std::clamp(int(transfer.sayi("kalem")), 1, 10)},
                                      [this](int i) { return kalem(i); });
    govdeVer(sutun({
        new BilgiSatiri("Tarih", Bicim::tarih(transfer["tarih"]), {.sayisal = true}),
        new BilgiSatiri("Kaynak → Hedef", transfer.metin("kaynak_ad") + " → " + transfer.metin("hedef_ad")),
        aciklama,
        bosluk(10),
        esnek(kalemler),
    }));
    if (transfer.metin("aciklama").isEmpty())
        aciklama->hide();
    // The list has no lines before the first result, so kalem() is not asked for one that isn't
    // there.
    girisler->izle(this, [=](const Satirlar &satirlar) { kalemler->satirSayisiVer(int(satirlar.size())); });
}

QLayout *TransferDetayi::kalem(int i) const
{
    // `i` is an index into the present result, so it must stay below the count that was last given
    // to the list.
    const Satir &h = girisler->deger()[i];
    return satir({esnek(new Yazi(h.metin("kod") + " · " + h.metin("ad"), yaziTipi(13), R::metin, true)),
                  new Yazi(Bicim::miktar(h["miktar"]) + ' ' + h.metin("birim"), rakamTipi(13))},
                 12);
}

Gorev<> transferDetayAc(QWidget *kimden, Kap &kap, Satir transfer)
{
    co_await formAc(kimden, new TransferDetayi(kap, transfer));
}
