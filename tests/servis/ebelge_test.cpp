/*
 * Drives the e-document endpoints of the trial service over HTTP, then reads its tables to see
 * what sending, cancelling and importing left behind. Each test starts with its own service,
 * client and account, and belge() writes documents straight into the tables. Sending does not
 * finish at once: the tests poll ebelge/bekleyen until the status is basarili, and only then
 * cancel.
 */
#include "istemci.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

struct ServisEbelge : testing::Test {
    // A document of one line that has posted its debt.
    QString belge(const QString &tur, const QString &no, const QString &kaynakSatir = {})
    {
        const QString id = servis.ekle(u"belgeler"_s, {{"tur", tur},
                                                       {"belge_no", no},
                                                       {"tarih", "2024-03-05"},
                                                       {"cari_id", cari},
                                                       {"cari_unvan", "Örnek"},
                                                       {"cari_vergi_no", "1234567890"},
                                                       {"genel_toplam", "120.00"}});
        QJsonObject satir{{"belge_id", id},         {"sira", 1},
                          {"satir_tipi", "manuel"}, {"ad", "Kalem"},
                          {"birim", "Adet"},        {"miktar", "1.0000"},
                          {"girilen_fiyat", "100"}, {"net_fiyat", "100"},
                          {"ara_tutar", "100.00"},  {"kdv_orani", "20.00"},
                          {"kdv_tutar", "20.00"},   {"toplam", "120.00"}};
        // The link to the line this one was made from ties an invoice to its dispatch note or
        // order.
        if (!kaynakSatir.isEmpty())
            satir["kaynak_satir_id"] = kaynakSatir;
        servis.ekle(u"belge_satirlari"_s, satir);
        // The debt is posted for each tur, orders included; only those ending in irsaliyesi are
        // entered as irsaliye.
        servis.ekle(u"cari_hareketleri"_s, {{"cari_id", cari},
                                            {"tarih", "2024-03-05"},
                                            {"vade", "2024-03-05"},
                                            {"islem_turu", tur.endsWith("irsaliyesi"_L1) ? "irsaliye" : "fatura"},
                                            {"borc", "120.00"},
                                            {"kaynak_tur", "belge"},
                                            {"kaynak_id", id}});
        return id;
    }
    QString durum(const QString &id)
    {
        return servis.oku("SELECT ebelge_durum FROM belgeler WHERE id = ?", {id})[0][0].toString();
    }
    QString borc()
    {
        // Deleted postings do not count, and an account without postings gives 0 instead of NULL.
        return servis
            .oku("SELECT COALESCE(SUM(borc), 0) FROM cari_hareketleri WHERE silindi = 0 AND cari_id = ?", {cari})[0][0]
            .toString();
    }
    // The content does not matter, but it must not be empty, or iste() would send a GET.
    const QJsonObject gonder(const QString &yol) { return istemci.iste(yol, {{"veri", 1}}); }

    // The order of declaration matters: the service needs the directory, the client needs the
    // service, and cari is inserted through the running service.
    QTemporaryDir klasor;
    DenemeServisi servis{klasor.path()};
    Istemci istemci{servis};
    const QString cari = servis.ekle(u"cariler"_s, {{"kod", "X1"}, {"unvan", "Örnek"}, {"vergi_no", "1234567890"}});
};

} // namespace

TEST_F(ServisEbelge, anInvoiceGoesOnceAndItsCancellationFreesTheDispatchNote)
{
    const QString irsaliye = belge(u"satis_irsaliyesi"_s, u"SI2024000000901"_s);
    const QString satir = servis.oku("SELECT id FROM belge_satirlari WHERE belge_id = ?", {irsaliye})[0][0].toString();
    // The invoice takes over the debt, so the dispatch note's own posting is deleted first. With
    // both in place the account would owe 240.
    servis.sil(u"cari_hareketleri"_s,
               servis.oku("SELECT id FROM cari_hareketleri WHERE kaynak_id = ?", {irsaliye})[0][0].toString());
    const QString fatura = belge(u"satis_faturasi"_s, u"SF2024000000901"_s, satir);
    servis.guncelle(u"belgeler"_s, irsaliye, {{"faturalandi", 1}, {"fatura_id", fatura}});

    // The delay keeps the document in gonderiliyor long enough for the status check and the
    // refused second attempt.
    servis.ebelgeSeyri(300ms);
    EXPECT_EQ(gonder("ebelge/gonder/" + fatura)["ebelge"]["tur"], "earsiv");
    EXPECT_EQ(durum(fatura), u"gonderiliyor"_s);
    EXPECT_EQ(Istemci::hataKodu(gonder("ebelge/gonder/" + fatura)), u"EBELGE_VAR"_s);
    // The comma operator throws the answer away: each round makes the request and then judges by
    // the status in the table.
    EXPECT_TRUE(olunca([&] { return istemci.iste("ebelge/bekleyen"), durum(fatura) == "basarili"_L1; }));

    const QJsonArray bulunan = istemci.iste("ebelge/belgeler?belge_id=" + fatura)["data"].toArray();
    // A single record shows that the refused second attempt left nothing behind.
    ASSERT_EQ(bulunan.size(), 1);
    EXPECT_EQ(bulunan[0]["tutar"], "120.00");
    gonder("ebelge/belgeler/" + bulunan[0]["id"].toString() + "/iptal");
    EXPECT_EQ(durum(fatura), u"iptal"_s);
    // The note can be invoiced again. Its deleted debt must return as the invoice's goes: one
    // without the other would leave 240 or 0.
    EXPECT_EQ(servis.oku("SELECT faturalandi FROM belgeler WHERE id = ?", {irsaliye})[0][0].toInt(), 0);
    EXPECT_EQ(borc(), u"120"_s); // the dispatch note's again
}

TEST_F(ServisEbelge, aCancelledSaleGivesItsRawMaterialsBackAndOpensNoOrderThatWasCalledOff)
{
    const QString siparis = belge(u"alinan_siparis"_s, u"AS2024000000901"_s);
    const QString satir = servis.oku("SELECT id FROM belge_satirlari WHERE belge_id = ?", {siparis})[0][0].toString();
    const QString fatura = belge(u"satis_faturasi"_s, u"SF2024000000901"_s, satir);
    // This movement names the document but no line, so a cancellation that looked only for the
    // document's lines would miss it.
    servis.ekle(u"stok_hareketleri"_s, {{"stok_id", servis.oku("SELECT stok_id FROM stok_receteleri")[0][0].toString()},
                                        {"depo_id", servis.oku("SELECT id FROM depolar")[0][0].toString()},
                                        {"tarih", "2024-03-05 10:00:00"},
                                        {"yon", -1},
                                        {"islem_turu", "fatura"},
                                        {"miktar", "2.0000"},
                                        {"kaynak_tur", "belge"},
                                        {"kaynak_id", fatura}});
    // The order's state is set after the invoice was made from it. Cancelling that invoice must
    // leave the 5 as it is.
    servis.guncelle(u"belgeler"_s, siparis, {{"durum_kod", 5}});
    const auto cikanlar = [&] {
        return servis.oku("SELECT 1 FROM stok_hareketleri WHERE kaynak_id = ? AND silindi = 0", {fatura}).size();
    };
    // The test wrote one movement itself, so a count above 1 means the service added others for
    // the invoice. The cancellation has to take back both kinds.
    EXPECT_GT(cikanlar(), 1);

    servis.ebelgeSeyri(0ms);
    gonder("ebelge/gonder/" + fatura);
    EXPECT_TRUE(olunca([&] { return istemci.iste("ebelge/bekleyen"), durum(fatura) == "basarili"_L1; }));
    gonder("ebelge/belgeler/" + istemci.iste("ebelge/belgeler?belge_id=" + fatura)["data"][0]["id"].toString() +
           "/iptal");
    EXPECT_EQ(cikanlar(), 0);
    EXPECT_EQ(servis.oku("SELECT durum_kod FROM belgeler WHERE id = ?", {siparis})[0][0].toInt(), 5);
}

TEST_F(ServisEbelge, whoGivesNoNumberGetsAnInvoiceToo)
{
    servis.guncelle(u"cariler"_s, cari, {{"vergi_no", ""}});
    const QString fatura = belge(u"satis_faturasi"_s, u"SF2024000000901"_s);
    EXPECT_EQ(gonder("ebelge/gonder/" + fatura)["ebelge"]["tur"], "earsiv");
    // The document itself carries 1234567890, yet the number now missing from the account decides:
    // eleven ones are sent in its place.
    EXPECT_EQ(servis.oku("SELECT karsi_vkn FROM servis_ebelgeler WHERE belge_id = ?", {fatura})[0][0], "11111111111");
    // For an account marked as efatura_mukellefi the filler number is not accepted. A second
    // document is needed because the first has already been sent.
    servis.guncelle(u"cariler"_s, cari, {{"efatura_mukellefi", 1}});
    const QString efatura = belge(u"satis_faturasi"_s, u"SF2024000000902"_s);
    EXPECT_EQ(Istemci::hataKodu(gonder("ebelge/gonder/" + efatura)), u"ALICI_EKSIK"_s);
}

TEST_F(ServisEbelge, anIncomingInvoiceEntersTheBooksOnce)
{
    const int onceki = istemci.iste("ebelge/bekleyen")["sayi"].toInt();
    servis.ebelgeGelsin({{"karsi_vkn", "1234567890"}});
    // A waiting invoice is not counted until gelen/cek has fetched it.
    EXPECT_EQ(istemci.iste("ebelge/bekleyen")["sayi"].toInt(), onceki);
    // The service may hold other incoming invoices too, so the test asks for at least one and
    // finds its own by the sender's number.
    EXPECT_GE(gonder(u"ebelge/gelen/cek"_s)["yeni"].toInt(), 1);
    const QString id = istemci.iste("ebelge/belgeler?yon=gelen&tur=efatura&ara=1234567890")["data"][0]["id"].toString();
    const int simdiki = istemci.iste("ebelge/bekleyen")["sayi"].toInt();
    // The sender's number matches the fixture's account, so no new one is opened and the credit
    // checked below lands there.
    EXPECT_EQ(gonder("ebelge/belgeler/" + id + "/ice-aktar")["yeni_cari"], false);
    EXPECT_EQ(Istemci::hataKodu(gonder("ebelge/belgeler/" + id + "/ice-aktar")), u"AKTARILAMAZ"_s);
    // Two attempts lower the count by just one, since the second was refused.
    EXPECT_EQ(istemci.iste("ebelge/bekleyen")["sayi"].toInt(), simdiki - 1);
    EXPECT_EQ(servis.oku("SELECT alacak FROM cari_hareketleri WHERE cari_id = ?", {cari})[0][0].toString(),
              u"3525.00"_s);
}
