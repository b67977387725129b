#include "okunacaklar.h"

#include <QJsonArray>
#include <QJsonDocument>

static const QString ayar = "okunacaklar"; // setting of the device: a JSON array of texts

static void yaz(VtDosyasi &d, const QStringList &metinler)
{
    const QJsonDocument dizi(QJsonArray::fromStringList(metinler));
    d.ayarYaz(ayar, metinler.isEmpty() ? QString() : QString::fromUtf8(dizi.toJson(QJsonDocument::Compact)));
}

void okunacaklar::ekle(VtDosyasi &d, const QString &metin) { yaz(d, oku(d) << metin); }

QStringList okunacaklar::oku(VtDosyasi &d)
{
    return QJsonDocument::fromJson(d.ayarOku(ayar).toUtf8()).toVariant().toStringList();
}

void okunacaklar::okundu(VtDosyasi &d, const QStringList &metinler)
{
    QStringList kalanlar = oku(d); // more may have come in meanwhile
    for (const QString &metin : metinler)
        kalanlar.removeOne(metin);
    yaz(d, kalanlar);
}
