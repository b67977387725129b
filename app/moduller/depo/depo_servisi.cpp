#include "depo_servisi.h"

#include "moduller/stok/stoklar.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

QFuture<Satir> canliDepo(IslemKurucu &k, const QString &id)
{
    return k.canli(u"depolar"_s, id, u"Depo bulunamadı; bu arada silinmiş olabilir."_s);
}

// ---------------------------------------------------------------- cards
Gorev<QString> DepoServisi::kaydet(Alanlar degerler, Satir acilan)
{
    const QString id = acilan.metin("id");
    const bool adVerildi = id.isEmpty() || degerler.bul(u"ad");
    const QString ad = adVerildi ? degerler.deger(u"ad").toString().trimmed() : acilan.metin("ad");
    if (ad.isEmpty())
        throw KuralHatasi(u"Depo adı zorunludur."_s);
    if (adVerildi)
        degerler.koy(u"ad"_s, ad);
    if (id.isEmpty())
        degerler.koy(u"varsayilan"_s, 0);

    const QString ozet = (id.isEmpty() ? u"Yeni depo: "_s : u"Depo güncellendi: "_s) + ad;
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        if (adVerildi && co_await k.baskasindaVar(u"depolar"_s, u"ad"_s, ad, id))
            throw KuralHatasi(u"Bu adda bir depo zaten var."_s);
        if (id.isEmpty())
            co_return co_await k.ekle(u"depolar"_s, degerler);
        const Satir simdiki = co_await canliDepo(k, id);
        const QVariant *aktif = degerler.bul(u"aktif");
        if (simdiki.bayrak("varsayilan") && aktif && aktif->toInt() == 0)
            throw KuralHatasi(u"Varsayılan depo pasife alınamaz."_s);
        if (adVerildi && ad != simdiki.metin("ad") && co_await k.bagliVar(u"stok_hareketleri"_s, u"depo_id"_s, id))
            throw KuralHatasi(u"Hareketi olan deponun adı değiştirilemez."_s);
        co_await k.guncelle(u"depolar"_s, id, degerler);
        co_return id;
    });
}

Gorev<> DepoServisi::sil(Satir depo)
{
    co_await yazici.islem(u"Depo silindi: "_s + depo.metin("ad"), [id = depo.metin("id")](IslemKurucu &k) -> Gorev<> {
        const Satir simdiki = co_await canliDepo(k, id);
        if (simdiki.bayrak("varsayilan"))
            throw KuralHatasi(u"Varsayılan depo silinemez; önce başka bir depoyu varsayılan yapın."_s);
        if (co_await k.bagliVar(u"stok_hareketleri"_s, u"depo_id"_s, id))
            throw KuralHatasi(u"Hareketi olan depo silinemez; pasife alabilirsiniz."_s);
        co_await k.sil(u"depolar"_s, id);
    });
}

Gorev<> DepoServisi::varsayilanYap(Satir depo)
{
    const QString ozet = u"Varsayılan depo: "_s + depo.metin("ad");
    co_await yazici.islem(ozet, [id = depo.metin("id")](IslemKurucu &k) -> Gorev<> {
        const Satir simdiki = co_await canliDepo(k, id);
        if (!simdiki.bayrak("aktif"))
            throw KuralHatasi(u"Pasif depo varsayılan yapılamaz."_s);
        const Satirlar oncekiler = co_await k.veritabani.oku(
            "SELECT id FROM depolar WHERE sirket_id = ? AND varsayilan = 1 AND silindi = 0", {k.sirketId()});
        for (const Satir &onceki : oncekiler)
            if (onceki.metin("id") != id)
                co_await k.guncelle(u"depolar"_s, onceki.metin("id"), {{u"varsayilan"_s, 0}});
        co_await k.guncelle(u"depolar"_s, id, {{u"varsayilan"_s, 1}});
    });
}

// ---------------------------------------------------------------- transfers
static void kalemleriDenetle(const QList<TransferSatiri> &kalemler)
{
    if (kalemler.isEmpty())
        throw KuralHatasi(u"En az bir kaleme miktar girilmelidir."_s);
    if (kalemler.size() > DepoServisi::enCokKalem)
        throw KuralHatasi(u"Bir transferde en çok %1 kalem olabilir."_s.arg(DepoServisi::enCokKalem));
    QSet<QString> idler;
    for (const TransferSatiri &kalem : kalemler)
        idler << kalem.stok.metin("id");
    if (idler.size() < kalemler.size())
        throw KuralHatasi(u"Aynı stok iki kez eklenmiş."_s);
    for (const TransferSatiri &kalem : kalemler)
        if (kalem.miktar->y(3) != *kalem.miktar)
            throw KuralHatasi(kalem.stok.metin("ad") + u": miktar en çok 3 ondalık içerebilir."_s);
}

// The two movements of each line, out of the source and into the target; `ortak` is what they all share. Refuses a card
// that has gone meanwhile.
static QList<Alanlar> transferHareketleri(VtDosyasi &d, const QString &sirketId, const QList<TransferSatiri> &kalemler,
                                          const QString &kaynakId, const QString &hedefId, const Alanlar &ortak)
{
    QStringList idler;
    for (const TransferSatiri &kalem : kalemler)
        idler << kalem.stok.metin("id");
    QHash<QString, Satir> stoklar;
    for (const Satir &stok : stokSorgusu(d, sirketId, {.idler = idler}))
        stoklar.insert(stok.metin("id"), stok);

    QList<Alanlar> hareketler;
    for (const TransferSatiri &kalem : kalemler) {
        const auto stok = stoklar.constFind(kalem.stok.metin("id"));
        if (stok == stoklar.constEnd())
            throw KuralHatasi(kalem.stok.metin("ad") + u": stok bulunamadı; bu arada silinmiş olabilir."_s);
        const Ondalik fiyat = ond((*stok)["alis1"]);
        for (const int yon : {-1, 1}) {
            Alanlar hareket = ortak;
            hareket << Alanlar{{u"stok_id"_s, (*stok)["id"]},
                               {u"islem_turu"_s, u"transfer"_s},
                               {u"miktar"_s, kalem.miktar->m(4)},
                               {u"birim_fiyat"_s, fiyat.m(6)},
                               {u"tutar"_s, (*kalem.miktar * fiyat).m(2)},
                               {u"maliyete_ekle"_s, 0},
                               {u"kaynak_tur"_s, u"transfer"_s},
                               {u"depo_id"_s, yon < 0 ? kaynakId : hedefId},
                               {u"yon"_s, yon}};
            hareketler << hareket;
        }
    }
    return hareketler;
}

Gorev<QString> DepoServisi::transfer(QString aciklama, QString hedefId, QString kaynakId,
                                     QList<TransferSatiri> satirlar, QDate tarih)
{
    if (kaynakId == hedefId)
        throw KuralHatasi(u"Kaynak ve hedef depo aynı olamaz."_s);
    satirlar.removeIf([](const TransferSatiri &s) { return !s.miktar || !s.miktar->pozitif(); });
    kalemleriDenetle(satirlar);
    co_await numara.hazirla(u"transfer_irsaliyesi"_s);

    // The summary names the number, which is given back when the write fails.
    co_return co_await veritabani.yazimda([=, this]() -> Gorev<QString> {
        const QString evrakNo = co_await numara.sonraki(u"transfer_irsaliyesi"_s);
        const QString ozet = u"Depo transferi %1: %2 kalem"_s.arg(evrakNo, QString::number(satirlar.size()));
        const QString bagId = YerelYazici::yeniId();
        const Alanlar ortak{{u"tarih"_s, Bicim::sunucuTarih(tarih) + simdiStr().mid(10)},
                            {u"evrak_no"_s, evrakNo},
                            {u"aciklama"_s, aciklama},
                            {u"bag_id"_s, bagId}};
        co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<> {
            for (const QString &depoId : {kaynakId, hedefId}) {
                const Satir depo = co_await canliDepo(k, depoId);
                if (!depo.bayrak("aktif"))
                    throw KuralHatasi(depo.metin("ad") + u": pasif depo transferde kullanılamaz."_s);
            }
            const QList<Alanlar> hareketler = co_await k.veritabani.isle([=, sirket = k.sirketId()](VtDosyasi &d) {
                return transferHareketleri(d, sirket, satirlar, kaynakId, hedefId, ortak);
            });
            for (const Alanlar &hareket : hareketler)
                co_await k.ekle(u"stok_hareketleri"_s, hareket);
        });
        co_return bagId;
    });
}

Gorev<> DepoServisi::transferSil(Satir transfer)
{
    const QString ozet = u"Depo transferi silindi: "_s + transfer.metin("evrak_no");
    co_await yazici.islem(ozet, [bagId = transfer.metin("bag_id")](IslemKurucu &k) -> Gorev<> {
        const Satirlar hareketler = co_await k.veritabani.oku(
            "SELECT id FROM stok_hareketleri WHERE bag_id = ? AND kaynak_tur = 'transfer' AND silindi = 0", {bagId});
        if (hareketler.isEmpty())
            throw KuralHatasi(u"Transfer bulunamadı; bu arada silinmiş olabilir."_s);
        for (const Satir &hareket : hareketler)
            co_await k.sil(u"stok_hareketleri"_s, hareket.metin("id"));
    });
}
