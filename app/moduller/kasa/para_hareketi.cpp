#include "para_hareketi.h"

#include "cekirdek/senkron/butun_sil.h"
#include "kasa_servisi.h"

using namespace Qt::StringLiterals;

void paraTutariDenetle(const Ondalik &tutar)
{
    if (!tutar.pozitif() || tutar.y(2) != tutar)
        throw KuralHatasi(u"Tutar sıfırdan büyük olmalı ve en çok 2 ondalık içermelidir."_s);
}

Gorev<> tlYeriDenetle(IslemKurucu &k, QString kasaId, QString hesapId)
{
    if (!kasaId.isEmpty() && (co_await canliKasa(k, kasaId)).metin("doviz_kod") != "TRY"_L1)
        throw KuralHatasi(u"TL işlem döviz kasasına yazılamaz."_s);
    const QString hesapYok = u"Banka hesabı bulunamadı; bu arada silinmiş olabilir."_s;
    if (!hesapId.isEmpty() &&
        (co_await k.canli(u"banka_hesaplari"_s, hesapId, hesapYok)).metin("doviz_kod") != "TRY"_L1)
        throw KuralHatasi(u"TL işlem döviz hesabına yazılamaz."_s);
}

QFuture<QList<TabloHali>> islemHali(IslemKurucu &k, const QString &bagId)
{
    return k.veritabani.isle([bagId](VtDosyasi &d) {
        QList<TabloHali> haller;
        for (const QString &tablo : {u"cari_hareketleri"_s, u"kasa_hareketleri"_s, u"banka_hareketleri"_s})
            haller << TabloHali{
                .tablo = tablo,
                .eskiler = d.oku("SELECT * FROM " + tablo.toUtf8() + " WHERE bag_id = ? AND silindi = 0", {bagId})};
        return haller;
    });
}

Gorev<> paraHareketiSil(IslemKurucu &k, QString tablo, QString id, QString baskasinin)
{
    const Satir h = co_await k.canli(tablo, id, u"Hareket bulunamadı; bu arada silinmiş olabilir."_s);
    if (h.metin("kaynak_tur") != "manuel"_L1 && h.metin("kaynak_tur") != "transfer"_L1)
        throw KuralHatasi(baskasinin);
    if (const QString bagId = h.metin("bag_id"); !bagId.isEmpty())
        co_await birlikteYaz(k, co_await islemHali(k, bagId));
    else
        co_await butunSil(k, tablo, id);
}
