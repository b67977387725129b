// What holds for synced records on the device and for whoever receives its changes.
#pragma once

#include <QHash>
#include <QSet>
#include <QStringList>
#include <QVariant>

namespace kayit {

// Kept by the writer itself, and never part of a change.
inline const QSet<QString> ortakSutunlar{
    QStringLiteral("id"),        QStringLiteral("sirket_id"), QStringLiteral("surum"),
    QStringLiteral("cihaz_id"),  QStringLiteral("olusturan"), QStringLiteral("senkron_sira"),
    QStringLiteral("olusturma"), QStringLiteral("silindi"),   QStringLiteral("guncelleme")};

// Equal texts are equal values; true is stored as 1 and nothing counts as an empty text.
inline bool ayniDeger(const QVariant &a, const QVariant &b)
{
    const auto metin = [](const QVariant &deger) {
        return deger.typeId() == QMetaType::Bool ? QString::number(deger.toInt()) : deger.toString();
    };
    return metin(a) == metin(b);
}

// Says since when something is done, not what: two who have done the same agree.
inline const QString tamamlanmaAni = QStringLiteral("tamamlanma");

// Subject to the locked period by their own date, or by that of their document.
inline const QSet<QString> tarihliTablolar{
    QStringLiteral("belgeler"),          QStringLiteral("cari_hareketleri"),     QStringLiteral("kasa_hareketleri"),
    QStringLiteral("banka_hareketleri"), QStringLiteral("stok_hareketleri"),     QStringLiteral("cek_senetler"),
    QStringLiteral("masraf_fisleri"),    QStringLiteral("cek_senet_bordrolari"), QStringLiteral("personel_hareketleri"),
    QStringLiteral("kesim_islemleri")};
inline const QSet<QString> belgeCocuklari{QStringLiteral("belge_satirlari"), QStringLiteral("belge_kdv")};

// Set at the counter while the workshop writes what it has done: no part of the rest of the row.
inline bool kendiBasina(const Satir &kayit, const QString &sutun)
{
    return sutun == QLatin1String("durum_kod") && kayit.metin("tur") == QLatin1String("servis_fisi");
}

// A document's state goes on changing after its period was closed.
inline const QSet<QString> durumAlanlari{
    QStringLiteral("faturalandi"),  QStringLiteral("fatura_id"),     QStringLiteral("durum_kod"),
    QStringLiteral("durum"),        QStringLiteral("teslim_miktar"), QStringLiteral("iptal_miktar"),
    QStringLiteral("ebelge_durum"), QStringLiteral("ebelge_ettn"),   QStringLiteral("ebelge_no")};

// Whose money a record is about or which goods, and where they are. With another value it is another posting, however
// equal the amounts.
inline const QStringList yerAlanlari{
    QStringLiteral("cari_id"),        QStringLiteral("kasa_id"),        QStringLiteral("hesap_id"),
    QStringLiteral("banka_hesap_id"), QStringLiteral("kredi_karti_id"), QStringLiteral("pos_id"),
    QStringLiteral("islem_turu"),     QStringLiteral("stok_id"),        QStringLiteral("girdi_stok_id"),
    QStringLiteral("depo_id"),        QStringLiteral("durum")};

// The amounts of documents and their lines, of movements of money and of meat operations, by table.
inline const QHash<QString, QStringList> tutarAlanlari{
    {QStringLiteral("belgeler"),
     {QStringLiteral("genel_toplam"), QStringLiteral("odenecek"), QStringLiteral("doviz_genel_toplam")}},
    {QStringLiteral("belge_satirlari"), {QStringLiteral("miktar")}},
    {QStringLiteral("cari_hareketleri"),
     {QStringLiteral("borc"), QStringLiteral("alacak"), QStringLiteral("doviz_borc"), QStringLiteral("doviz_alacak")}},
    {QStringLiteral("kasa_hareketleri"),
     {QStringLiteral("giris"), QStringLiteral("cikis"), QStringLiteral("doviz_tutar")}},
    {QStringLiteral("banka_hareketleri"), {QStringLiteral("borc"), QStringLiteral("alacak")}},
    {QStringLiteral("cek_senetler"), {QStringLiteral("tutar"), QStringLiteral("doviz_tutar")}},
    {QStringLiteral("masraf_fisleri"), {QStringLiteral("tutar")}},
    {QStringLiteral("personel_hareketleri"), {QStringLiteral("borc"), QStringLiteral("alacak")}},
    {QStringLiteral("kesim_islemleri"), {QStringLiteral("girdi_kg"), QStringLiteral("girdi_maliyet")}},
    {QStringLiteral("kesim_ciktilari"), {QStringLiteral("kg"), QStringLiteral("maliyet")}}};

} // namespace kayit
