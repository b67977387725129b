/*
 * Checks the rules of cash boxes directly on the service, without a window: which boxes may be
 * closed, deleted or given another currency, and what happens to their movements. Each test starts
 * from one box, "merkez", and a number block. Refusals are compared by their exact message,
 * movements as lines of text read back from the ledger.
 */
#include "moduller/kasa/kasa_servisi.h"

#include "sirket.h"

using namespace Qt::StringLiterals;

namespace {
class KasaServisiDeneme : public Sirket {
protected:
    KasaServisiDeneme()
    {
        ekle("kasalar", {{"id", "merkez"}, {"ad", "Merkez"}});
        numaraBlogu("kasa", "KS");
    }

    QStringList kasa() { return defter("kasa_hareketleri", "kasa_id, islem_turu, evrak_no, giris, cikis"); }

    // Set up before the constructor's body runs, but after the base class that owns kap.
    KasaServisi &servis = kasaServisiSaglayici(kap);
};
} // namespace

// The box was added without "aktif" and still counts as active. A leading space does not make a
// name different, but a small letter does: "merkez" is accepted beside "Merkez".
TEST_F(KasaServisiDeneme, oneActiveBoxRemains)
{
    const Satir merkez = satir("kasalar", "merkez");
    const QString sonAktif = "En az bir aktif kasa kalmalıdır.";
    EXPECT_EQ(red(servis.kartKaydet({{"aktif", 0}}, merkez)), sonAktif);
    EXPECT_EQ(red(servis.sil(merkez)), sonAktif);
    EXPECT_EQ(red(servis.kartKaydet({{"ad", " Merkez"}})), "Aynı adla ikinci kasa açılamaz.");
    const QString sube = bekle(servis.kartKaydet({{"ad", "merkez"}, {"doviz_kod", "USD"}, {"aktif", 1}}));
    // Allowed now that a second box is active; from here on that one is the last and cannot go.
    bekle(servis.kartKaydet({{"aktif", 0}}, merkez));
    EXPECT_EQ(red(servis.sil(satir("kasalar", sube))), sonAktif);
    bekle(servis.sil(merkez));

    bekle(servis.gelirGider({.kasaId = sube, .tarih = {2026, 5, 30}, .tutar = 1}));
    EXPECT_EQ(red(servis.kartKaydet({{"doviz_kod", "EUR"}}, satir("kasalar", sube))),
              "Hareketi olan kasanın para birimi değiştirilemez.");
    // This box is also the last active one, so the message shows that movements are checked before
    // that.
    EXPECT_EQ(red(servis.sil(satir("kasalar", sube))), "Hareketi olan kasa silinemez. Pasife alabilirsiniz.");
}

// Saved once unchanged and once with 6,000, the row keeps its type and its number DEVIR instead of
// becoming an ordinary movement with a KS number.
TEST_F(KasaServisiDeneme, anOpeningBalanceStaysOneWhenItIsCorrected)
{
    ekle("kasa_hareketleri", {{"id", "devir"},
                              {"kasa_id", "merkez"},
                              {"tarih", "2026-01-01"},
                              {"islem_turu", "acilis"},
                              {"evrak_no", "DEVIR"},
                              {"giris", "5000.00"}});
    const Satir acilan = satir("kasa_hareketleri", "devir");
    KasaHareketi h = kasaHareketiOku(acilan);
    bekle(servis.gelirGider(h, acilan));
    h.tutar = 6000;
    bekle(servis.gelirGider(h, acilan));
    EXPECT_EQ(kasa(), QStringList{"merkez acilis DEVIR 6000.00 0.00"});
}

TEST_F(KasaServisiDeneme, aTransferGoesAsAWhole)
{
    const QString sube = bekle(servis.kartKaydet({{"ad", "Şube"}, {"aktif", 1}}));
    // The amount is 0 as well, so the boxes are compared before it. The refusal uses up no number:
    // the next transfer is KS001.
    EXPECT_EQ(red(servis.transfer(sube, sube, {2026, 5, 30}, 0, {})), "Kaynak ve hedef kasa farklı olmalıdır.");
    bekle(servis.transfer(u"merkez"_s, sube, {2026, 5, 30}, ond(u"12.5"_s), {}));
    const QStringList iki{"merkez transfer KS001 0.00 12.50", sube + " transfer KS001 12.50 0.00"};
    EXPECT_EQ(kasa(), iki);
    // One of the two rows is handed over, and both disappear.
    bekle(servis.hareketSil(bekle(v.oku("SELECT * FROM kasa_hareketleri"))[1]));
    EXPECT_TRUE(kasa().isEmpty());

    // A movement that came from a collection cannot be deleted from the cash side.
    ekle("kasa_hareketleri", {{"id", "th"},
                              {"kasa_id", "merkez"},
                              {"tarih", "2026-01-01"},
                              {"islem_turu", "tahsilat"},
                              {"kaynak_tur", "tahsilat"},
                              {"giris", "5.00"}});
    EXPECT_TRUE(
        red(servis.hareketSil(satir("kasa_hareketleri", "th"))).startsWith("Bu hareket cari/fatura işlemine bağlı"));
}
