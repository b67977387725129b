/*
 * Defines the types and states of papers, which changes are possible and what each state posts.
 * `cekHedefDurumlar` decides where a paper may go, `cekEtki` gives the signs of the resulting
 * postings, and both choose their branch by `cekMusteri`. The functions keep no state, so the same
 * type and state give the same answer when a posting is made and when it is taken back.
 */
#include "cek_turleri.h"

const QList<std::pair<QString, QString>> cekTurAdlari{{"musteri_cek", "Müşteri Çeki"},
                                                      {"musteri_senet", "Müşteri Senedi"},
                                                      {"firma_cek", "Firma Çeki"},
                                                      {"firma_senet", "Firma Senedi"}};

const QList<std::pair<QString, QString>> cekIslemAdlari{{"musteri_cek", "Çek Tahsilat"},
                                                        {"musteri_senet", "Senet Tahsilat"},
                                                        {"firma_cek", "Çek Tediye"},
                                                        {"firma_senet", "Senet Tediye"}};

const QList<std::pair<QString, QString>> cekDurumAdlari{{"portfoy", "Portföyde"},
                                                        {"takasta", "Takasta"},
                                                        {"tahsil_edildi", "Tahsil Edildi"},
                                                        {"ciro_edildi", "Ciro Edildi"},
                                                        {"odenmedi", "Ödenmedi (Karşılıksız)"},
                                                        {"cariye_verildi", "Cariye Verildi"},
                                                        {"bankadan_odendi", "Bankadan Ödendi"},
                                                        {"kasadan_odendi", "Kasadan Ödendi"},
                                                        {"iade_alindi", "İade Alındı"}};

// The two ends of the key carry the meaning: `musteri_senet` is a customer's and no cheque. A new
// type has to keep to this pattern.
bool cekMusteri(const QString &tur) { return tur.startsWith("musteri"); }
bool cekMi(const QString &tur) { return tur.endsWith("cek"); }
QString cekIlkDurum(const QString &tur) { return cekMusteri(tur) ? "portfoy" : "cariye_verildi"; }

QStringList cekHedefDurumlar(const QString &tur, const QString &durum)
{
    // A customer's paper can return to `portfoy`, but `cariye_verildi` is no target: the firm's
    // own paper never goes back to its first state.
    QStringList hedefler = cekMusteri(tur)
                               ? QStringList{"portfoy", "takasta", "tahsil_edildi", "ciro_edildi", "odenmedi"}
                               : QStringList{"bankadan_odendi", "kasadan_odendi", "iade_alindi"};
    hedefler.removeOne(durum);
    return hedefler;
}

// A positive sign credits an account or brings money in, a negative one does the opposite. `yer`
// counts for `tahsil_edildi` only.
CekEtkisi cekEtki(const QString &tur, const QString &durum, CekYeri yer)
{
    if (cekMusteri(tur)) {
        if (durum == "tahsil_edildi")
            return yer == CekYeri::banka ? CekEtkisi{.banka = 1} : CekEtkisi{.kasa = 1};
        if (durum == "ciro_edildi")
            return {.hedefCari = -1};
        if (durum == "odenmedi")
            return {.cari = -1};
        // `portfoy` and `takasta` end here: the money hasn't moved yet.
        return {};
    }
    if (durum == "cariye_verildi")
        return {.cari = -1};
    if (durum == "bankadan_odendi")
        return {.banka = -1};
    if (durum == "kasadan_odendi")
        return {.kasa = -1};
    // Evens out the entry: 500.00 debited when the paper was given, 500.00 credited when it comes
    // back.
    if (durum == "iade_alindi")
        return {.cari = 1};
    return {};
}
