#include "para_hareketi.h"

#include "kasa_servisi.h"

void paraTutariDenetle(const Ondalik &tutar)
{
    if (!tutar.pozitif() || tutar.y(2) != tutar)
        throw KuralHatasi("Tutar sıfırdan büyük olmalı ve en çok 2 ondalık içermelidir.");
}

Gorev<> tlYeriDenetle(IslemKurucu &k, QString kasaId, QString hesapId)
{
    if (!kasaId.isEmpty() && (co_await canliKasa(k, kasaId)).metin("doviz_kod") != "TRY")
        throw KuralHatasi("TL işlem döviz kasasına yazılamaz.");
    const QString hesapYok = "Banka hesabı bulunamadı; bu arada silinmiş olabilir.";
    if (!hesapId.isEmpty() && (co_await k.canli("banka_hesaplari", hesapId, hesapYok)).metin("doviz_kod") != "TRY")
        throw KuralHatasi("TL işlem döviz hesabına yazılamaz.");
}

QFuture<QList<TabloHali>> islemHali(IslemKurucu &k, const QString &id, const QByteArray &kaynakTur)
{
    const QByteArray kosul = kaynakTur.isEmpty() ? "bag_id = ?" : "kaynak_id = ? AND kaynak_tur = '" + kaynakTur + '\'';
    return k.veritabani.isle([=](VtDosyasi &d) {
        QList<TabloHali> haller;
        for (const QString &tablo : {"cari_hareketleri", "kasa_hareketleri", "banka_hareketleri"})
            haller << TabloHali{
                .tablo = tablo,
                .eskiler = d.oku("SELECT * FROM " + tablo.toUtf8() + " WHERE " + kosul + " AND silindi = 0", {id})};
        return haller;
    });
}

Gorev<> paraHareketiSil(IslemKurucu &k, QString tablo, QString id, QString baskasinin)
{
    const Satir h = co_await k.canli(tablo, id, "Hareket bulunamadı; bu arada silinmiş olabilir.");
    if (h.metin("kaynak_tur") != "manuel" && h.metin("kaynak_tur") != "transfer")
        throw KuralHatasi(baskasinin);
    if (const QString bagId = h.metin("bag_id"); !bagId.isEmpty())
        co_await birlikteYaz(k, co_await islemHali(k, bagId));
    else
        co_await butunSil(k, tablo, id);
}
