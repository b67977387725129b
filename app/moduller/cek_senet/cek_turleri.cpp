#include "cek_turleri.h"

using namespace Qt::StringLiterals;

const QList<std::pair<QString, QString>> cekTurAdlari{{u"musteri_cek"_s, u"Müşteri Çeki"_s},
                                                      {u"musteri_senet"_s, u"Müşteri Senedi"_s},
                                                      {u"firma_cek"_s, u"Firma Çeki"_s},
                                                      {u"firma_senet"_s, u"Firma Senedi"_s}};

const QList<std::pair<QString, QString>> cekIslemAdlari{{u"musteri_cek"_s, u"Çek Tahsilat"_s},
                                                        {u"musteri_senet"_s, u"Senet Tahsilat"_s},
                                                        {u"firma_cek"_s, u"Çek Tediye"_s},
                                                        {u"firma_senet"_s, u"Senet Tediye"_s}};

const QList<std::pair<QString, QString>> cekDurumAdlari{{u"portfoy"_s, u"Portföyde"_s},
                                                        {u"takasta"_s, u"Takasta"_s},
                                                        {u"tahsil_edildi"_s, u"Tahsil Edildi"_s},
                                                        {u"ciro_edildi"_s, u"Ciro Edildi"_s},
                                                        {u"odenmedi"_s, u"Ödenmedi (Karşılıksız)"_s},
                                                        {u"cariye_verildi"_s, u"Cariye Verildi"_s},
                                                        {u"bankadan_odendi"_s, u"Bankadan Ödendi"_s},
                                                        {u"kasadan_odendi"_s, u"Kasadan Ödendi"_s},
                                                        {u"iade_alindi"_s, u"İade Alındı"_s}};

bool cekMusteri(const QString &tur) { return tur.startsWith("musteri"_L1); }
bool cekMi(const QString &tur) { return tur.endsWith("cek"_L1); }
QString cekIlkDurum(const QString &tur) { return cekMusteri(tur) ? u"portfoy"_s : u"cariye_verildi"_s; }

QStringList cekHedefDurumlar(const QString &tur, const QString &durum)
{
    QStringList hedefler =
        cekMusteri(tur) ? QStringList{u"portfoy"_s, u"takasta"_s, u"tahsil_edildi"_s, u"ciro_edildi"_s, u"odenmedi"_s}
                        : QStringList{u"bankadan_odendi"_s, u"kasadan_odendi"_s, u"iade_alindi"_s};
    hedefler.removeOne(durum);
    return hedefler;
}

CekEtkisi cekEtki(const QString &tur, const QString &durum, CekYeri yer)
{
    if (cekMusteri(tur)) {
        if (durum == "tahsil_edildi"_L1)
            return yer == CekYeri::banka ? CekEtkisi{.banka = 1} : CekEtkisi{.kasa = 1};
        if (durum == "ciro_edildi"_L1)
            return {.hedefCari = -1};
        if (durum == "odenmedi"_L1)
            return {.cari = -1};
        return {};
    }
    if (durum == "cariye_verildi"_L1)
        return {.cari = -1};
    if (durum == "bankadan_odendi"_L1)
        return {.banka = -1};
    if (durum == "kasadan_odendi"_L1)
        return {.kasa = -1};
    if (durum == "iade_alindi"_L1)
        return {.cari = 1};
    return {};
}
