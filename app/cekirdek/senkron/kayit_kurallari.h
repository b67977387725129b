// What holds for synced records on the device and for whoever receives its changes.
#pragma once

#include <QSet>
#include <QString>

namespace kayit {

// Kept by the writer itself, and never part of a change.
inline const QSet<QString> ortakSutunlar{
    QStringLiteral("id"),        QStringLiteral("sirket_id"), QStringLiteral("surum"),
    QStringLiteral("cihaz_id"),  QStringLiteral("olusturan"), QStringLiteral("senkron_sira"),
    QStringLiteral("olusturma"), QStringLiteral("silindi"),   QStringLiteral("guncelleme")};

// Subject to the locked period by their own date, or by that of their document.
inline const QSet<QString> tarihliTablolar{
    QStringLiteral("belgeler"),          QStringLiteral("cari_hareketleri"),     QStringLiteral("kasa_hareketleri"),
    QStringLiteral("banka_hareketleri"), QStringLiteral("stok_hareketleri"),     QStringLiteral("cek_senetler"),
    QStringLiteral("masraf_fisleri"),    QStringLiteral("cek_senet_bordrolari"), QStringLiteral("personel_hareketleri"),
    QStringLiteral("kesim_islemleri")};
inline const QSet<QString> belgeCocuklari{QStringLiteral("belge_satirlari"), QStringLiteral("belge_kdv")};

// A document's state goes on changing after its period was closed.
inline const QSet<QString> durumAlanlari{
    QStringLiteral("faturalandi"),  QStringLiteral("fatura_id"),     QStringLiteral("durum_kod"),
    QStringLiteral("durum"),        QStringLiteral("teslim_miktar"), QStringLiteral("iptal_miktar"),
    QStringLiteral("ebelge_durum"), QStringLiteral("ebelge_ettn"),   QStringLiteral("ebelge_no")};

} // namespace kayit
