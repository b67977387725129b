/*
 * Keeps the warehouse cards and moves goods between warehouses. Changes go through yazici.islem,
 * where the card is read again before the rules are tested, because the row that the caller holds
 * may be out of date; a broken rule is thrown as KuralHatasi. A transfer has no record of its own
 * here: it is a set of stock movements, two for each line, tied together by one bag_id. transfer
 * gives that id back, and transferSil finds the movements by it.
 */
#include "depo_servisi.h"

#include "moduller/stok/stoklar.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

// Reads the card as it is now, within the running write, and refuses one that has gone.
QFuture<Satir> canliDepo(IslemKurucu &k, const QString &id)
{
    return k.canli("depolar", id, "Depo bulunamadı; bu arada silinmiş olabilir.");
}

// ---------------------------------------------------------------- cards
Gorev<QString> DepoServisi::kaydet(Alanlar degerler, Satir acilan)
{
    const QString id = acilan.metin("id");
    // An edit may leave the name out, for instance when only "aktif" changes. The name of the
    // opened card then serves for the summary alone, and the checks for duplicates and renaming
    // are skipped.
    const bool adVerildi = id.isEmpty() || degerler.bul(u"ad");
    const QString ad = adVerildi ? degerler.deger(u"ad").toString().trimmed() : acilan.metin("ad");
    if (ad.isEmpty())
        throw KuralHatasi("Depo adı zorunludur.");
    // Puts the trimmed name back, so that " Merkez " is compared and stored as "Merkez".
    if (adVerildi)
        degerler.koy("ad", ad);
    // A new card never starts as the default; varsayilanYap is what moves that mark.
    if (id.isEmpty())
        degerler.koy("varsayilan", 0);

    const QString ozet = (id.isEmpty() ? "Yeni depo: " : "Depo güncellendi: ") + ad;
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        // The card's own id is passed along so that it does not count as a duplicate of itself;
        // for a new card it is empty.
        if (adVerildi && co_await k.baskasindaVar("depolar", "ad", ad, id))
            throw KuralHatasi("Bu adda bir depo zaten var.");
        if (id.isEmpty())
            co_return co_await k.ekle("depolar", degerler);
        const Satir simdiki = co_await canliDepo(k, id);
        const QVariant *aktif = degerler.bul(u"aktif");
        // Only a sent value of 0 counts; an edit that does not mention "aktif" passes. The default
        // mark is taken from the current card, not from the opened one.
        if (simdiki.bayrak("varsayilan") && aktif && aktif->toInt() == 0)
            throw KuralHatasi("Varsayılan depo pasife alınamaz.");
        // An unchanged name is let through, so the other fields of a warehouse with movements can
        // still be saved together with its name.
        if (adVerildi && ad != simdiki.metin("ad") && co_await k.bagliVar("stok_hareketleri", "depo_id", id))
            throw KuralHatasi("Hareketi olan deponun adı değiştirilemez.");
        co_await k.guncelle("depolar", id, degerler);
        co_return id;
    });
}

Gorev<> DepoServisi::sil(Satir depo)
{
    co_await yazici.islem("Depo silindi: " + depo.metin("ad"), [id = depo.metin("id")](IslemKurucu &k) -> Gorev<> {
        const Satir simdiki = co_await canliDepo(k, id);
        if (simdiki.bayrak("varsayilan"))
            throw KuralHatasi("Varsayılan depo silinemez; önce başka bir depoyu varsayılan yapın.");
        // Movements point to the warehouse by its id, so a card in use has to stay; making it
        // passive is the way out.
        if (co_await k.bagliVar("stok_hareketleri", "depo_id", id))
            throw KuralHatasi("Hareketi olan depo silinemez; pasife alabilirsiniz.");
        co_await k.sil("depolar", id);
    });
}

Gorev<> DepoServisi::varsayilanYap(Satir depo)
{
    const QString ozet = "Varsayılan depo: " + depo.metin("ad");
    co_await yazici.islem(ozet, [id = depo.metin("id")](IslemKurucu &k) -> Gorev<> {
        const Satir simdiki = co_await canliDepo(k, id);
        if (!simdiki.bayrak("aktif"))
            throw KuralHatasi("Pasif depo varsayılan yapılamaz.");
        const Satirlar oncekiler = co_await k.veritabani.oku(
            "SELECT id FROM depolar WHERE sirket_id = ? AND varsayilan = 1 AND silindi = 0", {k.sirketId()});
        // Clears each earlier default, should there be more than one, and passes over the chosen
        // card. With the update below in the same write, the company ends up with this one as its
        // default.
        for (const Satir &onceki : oncekiler)
            if (onceki.metin("id") != id)
                co_await k.guncelle("depolar", onceki.metin("id"), {{"varsayilan", 0}});
        co_await k.guncelle("depolar", id, {{"varsayilan", 1}});
    });
}

// ---------------------------------------------------------------- transfers
static void kalemleriDenetle(const QList<TransferSatiri> &kalemler)
{
    // Expects lines that transfer has already rid of missing and non-positive quantities. Hence an
    // empty list means that nothing was entered, and miktar can be read below without a test.
    if (kalemler.isEmpty())
        throw KuralHatasi("En az bir kaleme miktar girilmelidir.");
    if (kalemler.size() > DepoServisi::enCokKalem)
        throw KuralHatasi(u"Bir transferde en çok %1 kalem olabilir."_s.arg(DepoServisi::enCokKalem));
    QSet<QString> idler;
    for (const TransferSatiri &kalem : kalemler)
        idler << kalem.stok.metin("id");
    // A set drops repeats: the stocks A, B, A make three lines but two ids, so the transfer is
    // refused.
    if (idler.size() < kalemler.size())
        throw KuralHatasi("Aynı stok iki kez eklenmiş.");
    // A quantity must equal itself at three decimals: 1.250 passes, 1.2345 does not.
    for (const TransferSatiri &kalem : kalemler)
        if (kalem.miktar->y(3) != *kalem.miktar)
            throw KuralHatasi(kalem.stok.metin("ad") + ": miktar en çok 3 ondalık içerebilir.");
}

// The two movements of each line, out of the source and into the target; `ortak` is what they all share. Refuses a card
// that has gone meanwhile.
static QList<Alanlar> transferHareketleri(VtDosyasi &d, const QString &sirketId, const QList<TransferSatiri> &kalemler,
                                          const QString &kaynakId, const QString &hedefId, const Alanlar &ortak)
{
    QStringList idler;
    for (const TransferSatiri &kalem : kalemler)
        idler << kalem.stok.metin("id");
    // Kept by id, so the order in which the query returns the cards does not matter and the
    // movements follow the order of the lines.
    QHash<QString, Satir> stoklar;
    for (const Satir &stok : stokSorgusu(d, sirketId, {.idler = idler}))
        stoklar.insert(stok.metin("id"), stok);

    QList<Alanlar> hareketler;
    for (const TransferSatiri &kalem : kalemler) {
        const auto stok = stoklar.constFind(kalem.stok.metin("id"));
        if (stok == stoklar.constEnd() || stok->bayrak("silindi"))
            throw KuralHatasi(kalem.stok.metin("ad") + ": stok bulunamadı; bu arada silinmiş olabilir.");
        const Ondalik fiyat = ond((*stok)["alis1"]);
        // Both movements carry the same positive quantity, price and amount; only the warehouse
        // and "yon" differ. Three pieces at 12.50 give two rows of 37.50, with -1 at the source
        // and 1 at the target. The price is the card's current "alis1", not the one that the
        // caller saw.
        for (const int yon : {-1, 1}) {
            Alanlar hareket = ortak;
            hareket << Alanlar{{"stok_id", (*stok)["id"]},
                               {"islem_turu", "transfer"},
                               {"miktar", kalem.miktar->m(4)},
                               {"birim_fiyat", fiyat.m(6)},
                               {"tutar", (*kalem.miktar * fiyat).m(2)},
                               {"maliyete_ekle", 0},
                               {"kaynak_tur", "transfer"},
                               {"depo_id", yon < 0 ? kaynakId : hedefId},
                               {"yon", yon}};
            hareketler << hareket;
        }
    }
    return hareketler;
}

Gorev<QString> DepoServisi::transfer(QString aciklama, QString hedefId, QString kaynakId,
                                     QList<TransferSatiri> satirlar, QDate tarih)
{
    if (kaynakId == hedefId)
        throw KuralHatasi("Kaynak ve hedef depo aynı olamaz.");
    // Lines left blank or at zero are dropped before the checks, so quantities of 3, blank and 0
    // make a transfer of one line.
    satirlar.removeIf([](const TransferSatiri &s) { return !s.miktar || !s.miktar->pozitif(); });
    kalemleriDenetle(satirlar);
    // Done ahead of the write, whereas the number itself is taken inside it.
    co_await numara.hazirla("transfer_irsaliyesi");

    // The summary names the number, which is given back when the write fails.
    co_return co_await veritabani.yazimda([=, this]() -> Gorev<QString> {
        const QString evrakNo = co_await numara.sonraki("transfer_irsaliyesi");
        const QString ozet = u"Depo transferi %1: %2 kalem"_s.arg(evrakNo, QString::number(satirlar.size()));
        const QString bagId = YerelYazici::yeniId();
        // Joins the chosen day to the present time of day: mid(10) cuts off the ten characters of
        // the date at the front of simdiStr. All movements of the transfer share this value, the
        // number and the bag_id.
        const Alanlar ortak{{"tarih", Bicim::sunucuTarih(tarih) + simdiStr().mid(10)},
                            {"evrak_no", evrakNo},
                            {"aciklama", aciklama},
                            {"bag_id", bagId}};
        co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<> {
            // Out of a deleted one goods still get, which another device had put there.
            const auto kaynak = co_await k.veritabani.satirOku("depolar", kaynakId);
            // A deleted source skips the checks for being live and active, while the target goes
            // through both every time. A source that is not found at all is not taken for deleted,
            // so canliDepo still refuses it.
            const bool silinmis = kaynak && kaynak->bayrak("silindi");
            for (const QString &depoId : silinmis ? QStringList{hedefId} : QStringList{kaynakId, hedefId}) {
                const Satir depo = co_await canliDepo(k, depoId);
                if (!depo.bayrak("aktif"))
                    throw KuralHatasi(depo.metin("ad") + ": pasif depo transferde kullanılamaz.");
            }
            // The stock cards are read inside the write, so a card deleted since the form was
            // opened stops the transfer before the first movement is added.
            const QList<Alanlar> hareketler = co_await k.veritabani.isle([=, sirket = k.sirketId()](VtDosyasi &d) {
                return transferHareketleri(d, sirket, satirlar, kaynakId, hedefId, ortak);
            });
            for (const Alanlar &hareket : hareketler)
                co_await k.ekle("stok_hareketleri", hareket);
        });
        co_return bagId;
    });
}

Gorev<> DepoServisi::transferSil(Satir transfer)
{
    const QString ozet = "Depo transferi silindi: " + transfer.metin("evrak_no");
    co_await yazici.islem(ozet, [bagId = transfer.metin("bag_id")](IslemKurucu &k) -> Gorev<> {
        // Takes both sides of every line, so neither warehouse keeps half of a transfer. The test
        // on kaynak_tur leaves out movements of another origin, and an empty result means that the
        // transfer is already gone.
        const Satirlar hareketler = co_await k.veritabani.oku(
            "SELECT id FROM stok_hareketleri WHERE bag_id = ? AND kaynak_tur = 'transfer' AND silindi = 0", {bagId});
        if (hareketler.isEmpty())
            throw KuralHatasi("Transfer bulunamadı; bu arada silinmiş olabilir.");
        for (const Satir &hareket : hareketler)
            co_await k.sil("stok_hareketleri", hareket.metin("id"));
    });
}
