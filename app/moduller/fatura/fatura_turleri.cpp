#include "fatura_turleri.h"

#include <QHash>

QString faturaTurAdi(const QString &tur)
{
    static const QHash<QString, QString> adlar{
        {"satis_faturasi", "Satış Faturası"},       {"alis_faturasi", "Alış Faturası"},
        {"masraf_faturasi", "Masraf Faturası"},     {"satis_fisi", "Satış Fişi"},
        {"mustahsil_makbuzu", "Müstahsil Makbuzu"}, {"satis_irsaliyesi", "Satış İrsaliyesi"},
        {"alis_irsaliyesi", "Alış İrsaliyesi"},     {"alinan_siparis", "Alınan Sipariş"},
        {"verilen_siparis", "Verilen Sipariş"},     {"verilen_teklif", "Verilen Teklif"},
        {"alinan_teklif", "Alınan Teklif"},         {"servis_fisi", "Servis Fişi"},
    };
    return adlar.value(tur, tur);
}
