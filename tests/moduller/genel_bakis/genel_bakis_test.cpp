/*
 * Saves invoices through the invoice service of a running program and checks that the opening
 * screen follows, reading cards, warnings and overdue entries by accessible name or label text.
 * Drafts come from taslak(), are adjusted where a test needs it and go through kaydet(). The
 * screen catches up by itself, so most expectations poll with olunca() instead of looking once.
 * Figures add up within a test, so the order of its invoices matters. Other tests look at the
 * screen before its data is read and move the current day on; the last checks period starts
 * without a window.
 */
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/genel_bakis/kontrol_uyarilari.h"
#include "moduller/genel_bakis/pano.h"
#include "moduller/genel_bakis/stok_ozeti.h"
#include "moduller/isyeri.h"
#include "moduller/stok/recete_servisi.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/ekran_kaydi.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/bugun.h"
#include "sirket.h"

namespace {
class GenelBakis : public Isyeri {
protected:
    // One line of the same goods for the same account, not yet saved, so a caller can still add
    // payments or a due date. The price is before tax: 3 at 100 later shows as 360,00, which is
    // 20% more than 300.
    FaturaTaslagi taslak(const QString &tur, Ondalik miktar, Ondalik fiyat, QDate gun = QDate::currentDate())
    {
        FaturaTaslagi t(tur);
        t.cari = cari;
        t.tarih = gun;
        FaturaSatiri s("stok", stok.metin("ad"));
        s.stokId = stok.metin("id");
        s.miktar = miktar;
        s.fiyat = fiyat;
        t.satirlar << s;
        return t;
    }
    // Waits for the service, so the invoice is stored before the test goes on.
    void kaydet(const FaturaTaslagi &t) { bekle(faturaServisiSaglayici(cihaz.kap()).kaydet(t)); }

    // The figure of a card, as it is read out.
    bool kartta(const QString &baslik, const QString &deger) const
    {
        const auto var = [&] {
            return std::ranges::any_of(pencere->findChildren<OzetKarti *>(), [&](auto *k) {
                return k->isVisible() && k->accessibleName() == baslik + ": " + deger;
            });
        };
        return olunca(var);
    }
    bool denir(const QString &metin) const // sooner or later, as part of a text
    {
        return olunca([&] {
            return std::ranges::any_of(pencere->findChildren<QWidget *>(), [&](const QWidget *w) {
                const auto *yazi = qobject_cast<const QLabel *>(w);
                return w->isVisible() && (yazi ? yazi->text() : w->accessibleName()).contains(metin);
            });
        });
    }
    // Three steps left reach the first of four segments from wherever the choice stood; the steps
    // to the right then count from there.
    void donem(int dilim)
    {
        for (auto *d : pencere->findChildren<DilimliSecim *>())
            if (d->isVisible())
                d->setFocus();
        for (int i = 0; i < 3; ++i)
            tusla(Qt::Key_Left);
        for (int i = 0; i < dilim; ++i)
            tusla(Qt::Key_Right);
    }

    // Sorted by code, so each test works with the same goods. Taking [0] needs at least one active
    // row, here and for the account below.
    const Satir stok = bekle(cihaz.vt().oku("SELECT * FROM stoklar WHERE silindi = 0 AND aktif = 1 ORDER BY kod"))[0];
    const Satir cari = bekle(cihaz.vt().oku("SELECT * FROM cariler WHERE silindi = 0 AND aktif = 1 LIMIT 1"))[0];
};
} // namespace

// The owner's morning: what was bought and sold stands there at once, whoever did it.
TEST_F(GenelBakis, theMorningOfTheOwner)
{
    EXPECT_TRUE(denir(", Selin Akar"));
    // Without a sale there is no cost to divide by, so a dash stands there and not a zero.
    EXPECT_TRUE(kartta("Kâr Oranı", "—"));
    kaydet(taslak("alis_faturasi", 10, 80));
    FaturaTaslagi satis = taslak("satis_faturasi", 3, 100);
    const Satir kasa = bekle(cihaz.vt().oku("SELECT id FROM kasalar WHERE silindi = 0 AND doviz_kod = 'TRY'"))[0];
    // 160 of the 360 is paid in cash, so 200 stays open on the account.
    satis.odemeler = {{.yer = {"nakit", kasa.metin("id")}, .tutar = 160}};
    kaydet(satis);
    EXPECT_TRUE(kartta("Satış", "360,00"));
    EXPECT_TRUE(kartta("Alış", "960,00"));
    EXPECT_TRUE(kartta("Tahsilat", "160,00"));
    // Measured against cost, not sales: 300 less 3 × 80 leaves 60, and 60 / 240 is 25%. Tax stays
    // out of it.
    EXPECT_TRUE(kartta("Kâr Oranı", "%25,0"));
    EXPECT_TRUE(kartta("Kâr Tutarı", "60,00"));
    // Buyer and supplier are the same account, so both sides are netted: 960 owed less the open
    // 200.
    EXPECT_TRUE(kartta("Borçlarımız", "760,00"));
    EXPECT_TRUE(kartta("Kasa Toplamı", "160,00"));

    // Dated ahead: in no period yet, though the goods have gone.
    kaydet(taslak("satis_faturasi", 1, 500, QDate::currentDate().addDays(1)));
    // 10 bought less 3 and 1 sold leaves 6, at a cost of 80 each.
    EXPECT_TRUE(kartta("Envanter Tutarı", "480,00"));
    EXPECT_TRUE(kartta("Kâr Tutarı", "60,00"));
    EXPECT_TRUE(kartta("Satış", "360,00"));

    // Sold before this year: in no period, but in the chart, and overdue.
    FaturaTaslagi eski = taslak("satis_faturasi", 1, 1000, QDate(QDate::currentDate().year() - 1, 12, 1));
    eski.vade = eski.tarih;
    kaydet(eski);
    // The account has changed sides: 600 for the sale dated ahead and 1200 for this one, less the
    // 760 owed.
    EXPECT_TRUE(kartta("Alacaklarımız", "1.040,00"));
    EXPECT_TRUE(olunca([&] {
        for (auto *d : pencere->findChildren<QAbstractButton *>())
            if (d->isVisible() && d->accessibleName().contains("vade 01.12."))
                return true;
        return false;
    }));
    // The widest period still leaves out both last year's sale and tomorrow's.
    donem(3);
    EXPECT_TRUE(kartta("Satış", "360,00"));
}

TEST_F(GenelBakis, whatHasNotBeenReadYetDoesNotLookLikeNothing)
{
    // Built straight from the registry and looked at without a wait, so the figures are still on
    // their way.
    const std::unique_ptr<Ekran> ekran(
        ekranKaydiSaglayici(cihaz.kap()).olustur({cihaz.kap(), KabukTuru::Masaustu, "/"}));
    QStringList kartlar;
    for (const OzetKarti *k : ekran->findChildren<OzetKarti *>())
        kartlar << k->accessibleName();
    EXPECT_TRUE(kartlar.contains("Satış: …")) << kartlar.join('\n').toStdString();
    EXPECT_TRUE(kartlar.contains("Envanter Tutarı: …"));
    // A text saying there are no invoices would be a claim about data not read yet.
    const auto yazilar = ekran->findChildren<QLabel *>();
    EXPECT_TRUE(std::ranges::none_of(yazilar, [](auto *y) { return y->text().contains("faturası yok"); }));
}

TEST_F(GenelBakis, aDoubleInvoiceAndAnEmptyShelfAreSaid)
{
    FaturaTaslagi alis = taslak("alis_faturasi", 1, 80);
    alis.ebelgeNo = "abc1";
    kaydet(alis);
    const QString ikinci = bekle(cihaz.vt().oku("SELECT id FROM belgeler WHERE tur = 'alis_faturasi'"))[0].metin("id");
    // Written past the invoice service. The copy differs in type and in the case and spaces of the
    // number, ' ABC1 ' against 'abc1', and must still count as the same invoice.
    bekle(cihaz.vt().isle([&](VtDosyasi &d) { // as it comes from another device
        d.yaz("INSERT INTO belgeler (id, sirket_id, tur, belge_no, tarih, cari_id, cari_unvan, ebelge_no, genel_toplam)"
              " SELECT 'x', sirket_id, 'masraf_faturasi', 'M1', tarih, cari_id, cari_unvan, ' ABC1 ', genel_toplam"
              " FROM belgeler WHERE id = ?",
              {ikinci}, "belgeler");
    }));
    ASSERT_TRUE(denir("1 alış faturası iki kez girilmiş olabilir."));
    pencere->bas("Göster");
    // Being found is not enough: a button squeezed below its size hint would be there but hardly
    // readable.
    ASSERT_TRUE(olunca([&] { // and has its place
        const auto *gizle = pencere->dugme("Mükerrer değil, gizle");
        return gizle && gizle->rect().contains(QRect({}, gizle->sizeHint()));
    }));
    pencere->bas("Mükerrer değil, gizle");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Kalmadı."); }));
    pencere->bas("Kapat");
    // The next warning has a "Göster" too, so the dialog must be gone before that name is pressed
    // again.
    EXPECT_TRUE(olunca([&] { return !pencere->dugme("Mükerrer değil, gizle"); }));
    EXPECT_EQ(mukerrerAlislarSaglayici(cihaz.kap()).deger().size(), 0);

    // 1 bought and 3 sold puts the shelf at minus 2.
    kaydet(taslak("satis_faturasi", 3, 100));
    EXPECT_TRUE(denir("1 ürünün stoğu eksiye düştü."));
    pencere->bas("Göster");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Sayım Yap"); }));
    EXPECT_TRUE(denir(stok.metin("kod")));
    pencere->bas("Sayım Yap");
    EXPECT_TRUE(olunca([&] { return pencere->yaziyor("Stok Sayımı"); }));
}

// Nobody buys a set or a dish: what it is made of leaves the shelf.
TEST_F(GenelBakis, whatIsPutTogetherFromOtherGoodsIsMissingOnNoShelf)
{
    kaydet(taslak("satis_faturasi", 3, 100));
    EXPECT_TRUE(denir("1 ürünün stoğu eksiye düştü."));
    const QString parca =
        bekle(cihaz.vt().oku("SELECT id FROM stoklar WHERE silindi = 0 AND id <> ? LIMIT 1", {stok["id"]}))[0].metin(
            "id");
    bekle(receteServisiSaglayici(cihaz.kap()).kaydet(stok, {{parca, 2}}));
    // No "Göster" is left, so neither the set nor its part is reported as short.
    EXPECT_TRUE(olunca([&] { return !pencere->dugme("Göster"); }));
}

// The program stays open overnight: yesterday's takings are not today's, and what was due is late.
TEST_F(GenelBakis, aNewDayBeginsByItself)
{
    FaturaTaslagi satis = taslak("satis_faturasi", 1, 100);
    satis.vade = satis.tarih;
    kaydet(satis);
    donem(0);
    EXPECT_TRUE(kartta("Satış", "120,00"));
    const auto yarin = [&](const QString &metin) {
        return olunca([&] {
            // Set again on each look, because the program's own check of the clock may put the
            // real day back in between.
            bugunSaglayici(cihaz.kap()).koy(QDate::currentDate().addDays(1)); // until the clock is looked at again
            return std::ranges::any_of(pencere->findChildren<QWidget *>(), [&](const QWidget *w) {
                return w->isVisible() && w->accessibleName().endsWith(metin);
            });
        });
    };
    EXPECT_TRUE(yarin("Satış: 0,00"));
    // Due on the day of sale, so one day later the whole 120 is one day late.
    EXPECT_TRUE(yarin("120,00 1 gün"));
}

TEST(PanoDonemi, beginsOnMondaysAndFirstDays)
{
    // The week reaches back over the new year: the Monday before Sunday 3 January 2027 is 28
    // December 2026. A Monday, as below, is its own beginning.
    EXPECT_EQ(donemBasi(PanoDonemi::hafta, {2027, 1, 3}), QDate(2026, 12, 28)); // a Sunday
    EXPECT_EQ(donemBasi(PanoDonemi::hafta, {2027, 1, 4}), QDate(2027, 1, 4));
    EXPECT_EQ(donemBasi(PanoDonemi::yil, {2027, 2, 28}), QDate(2027, 1, 1));
}
