// A test register at the service, and a basket to sell with it.
#pragma once

#include "cihaz.h"
#include "deneme.h"
#include "moduller/fatura/fatura_taslagi.h"
#include "moduller/yazar_kasa/yazar_kasa_takibi.h"
#include "moduller/yazar_kasa/yazar_kasa_taslagi.h"

// Nobody waits as long as a cashier does.
inline void aceleEt()
{
    YazarKasaTakibi::yoklamaArasi = std::chrono::milliseconds(20);
    YazarKasaTakibi::cevapsizAra = std::chrono::milliseconds(40);
}

inline QJsonObject yazarKasaKur(Cihaz &c) // tested, with all VAT rates mapped
{
    const QString pos = bekle(c.vt().oku("SELECT id FROM banka_poslari WHERE silindi = 0 ORDER BY id"))[0].metin("id");
    bekle(c.api().post("yazar-kasa/cihazlar",
                       QJsonObject{{"saglayici", "sanal"}, {"ad", "Kasa 1"}, {"pos_id", pos}, {"aktif", true}}));
    const auto cihaz = [&] { return bekle(c.api().get("yazar-kasa/cihazlar"))["cihazlar"][0].toObject(); };
    const QString yol = "yazar-kasa/cihazlar/" + cihaz()["id"].toString();
    bekle(c.api().post(yol + "/test"));
    bekle(c.api().put(yol + "/kdv", {{"esleme", QJsonObject{{"0", 5}, {"1", 1}, {"10", 2}, {"20", 4}}}}));
    return cihaz();
}

// Goods for 360,00 with VAT: three of them at 100, and a service of 60.
inline FaturaTaslagi sepet(Cihaz &c)
{
    const auto ilk = [&](const char *sql) { return bekle(c.vt().oku(sql)).first(); };
    FaturaTaslagi t("satis_fisi");
    t.cari = ilk("SELECT * FROM cariler WHERE silindi = 0 AND aktif = 1 ORDER BY kod");
    const Satir stok = ilk("SELECT * FROM stoklar WHERE silindi = 0 AND aktif = 1 ORDER BY kod");
    FaturaSatiri mal("stok", stok.metin("ad"));
    mal.stokId = stok.metin("id");
    mal.kod = stok.metin("kod");
    mal.miktar = 3;
    mal.fiyat = 100;
    mal.kdvDahil = true;
    FaturaSatiri paket("manuel", "Hediye paketi");
    paket.fiyat = 50;
    t.satirlar = {mal, paket};
    return t;
}

inline QJsonObject satisIstegi(Cihaz &c, const QJsonObject &yazarKasa)
{
    const QString kasa = bekle(c.vt().oku("SELECT id FROM kasalar WHERE silindi = 0 ORDER BY id"))[0].metin("id");
    return yazarKasaIstegi(yazarKasa, sepet(c), {.nakit = 160, .kart = 200, .kasaId = kasa});
}

// What the books say of a document: its total, its lines, the account, the stock, the cash box and the bank.
template <class Oku> QStringList belgeDefteri(Oku oku, const QString &belgeId)
{
    QStringList sonuc;
    for (const char *sql : {
             "SELECT tur, odenecek FROM belgeler WHERE id = ?",
             "SELECT ad, miktar, toplam FROM belge_satirlari WHERE belge_id = ? ORDER BY sira",
             "SELECT islem_turu, borc, alacak FROM cari_hareketleri WHERE kaynak_id = ? ORDER BY borc DESC, alacak",
             "SELECT yon, miktar FROM stok_hareketleri WHERE kaynak_id = ?",
             "SELECT giris FROM kasa_hareketleri WHERE kaynak_id = ?",
             "SELECT borc FROM banka_hareketleri WHERE kaynak_id = ?",
         })
        for (const Satir &s : oku(QByteArray(sql).replace(" = ?", " = ? AND silindi = 0"), QVariantList{belgeId})) {
            QStringList hucreler;
            for (const QVariant &h : s.hepsi())
                hucreler << h.toString();
            sonuc << hucreler.join(' ');
        }
    return sonuc;
}
