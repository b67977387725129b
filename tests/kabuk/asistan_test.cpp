/*
 * Drives the assistant's panel through the window as a user would, with a question typed and sent,
 * and then compares the panel's texts, the tabs and the stored AsistanDurumu. The fixture signs in
 * and opens the panel, so its tests begin with the panel open. Faults set on servis slow, hold or
 * stop the answers. The MiniMarkdown tests need no window and read the QTextDocument that
 * miniMarkdown fills.
 */
#include "program.h"

#include "kabuk/asistan/asistan_yoneticisi.h"
#include "kabuk/asistan/mini_markdown.h"
#include "ortak/asistan_taslak.h"
#include "ortak/bilesenler/disari.h"

using namespace Qt::StringLiterals;

namespace {
class Asistan : public Program {
protected:
    Asistan()
    {
        girisYap();
        EXPECT_TRUE(olunca([this] { return pencere.dugme(u"Zelmora Asistan"_s); }));
        pencere.bas(u"Zelmora Asistan"_s);
    }
    const AsistanDurumu &durum() const { return asistan.deger(); }
    void sor(const QString &soru)
    {
        yazdir(soru);
        tusla(Qt::Key_Return);
        // bekliyor is already true once Return is handled, as aLateAnswerReachesNobody checks, so
        // this cannot pass before the question is asked.
        EXPECT_TRUE(olunca([this] { return !durum().bekliyor; }));
    }

    AsistanYoneticisi &asistan = asistanSaglayici(kap);
};
} // namespace

TEST_F(Asistan, anAnswerOpensItsScreenAndTheTalkGoesOn)
{
    sor(u"Stok nerede?"_s);
    EXPECT_EQ(sekmeler(), QStringList({"Genel Bakış", "*Stok Listesi"}));
    EXPECT_EQ(durum().mesajlar.last().metin, "Aradığınız **Stok Listesi** ekranında.");
    sor(u"Peki ya hava?"_s);
    EXPECT_TRUE(pencere.yaziyor(u"Bu ay kalan soru hakkı: 42"_s));
    EXPECT_TRUE(olunca([&] { return pencere.dugme(u"Destek talebi aç"_s); }));
    pencere.bas(u"Destek talebi aç"_s);
    pencere.bas(u"Gönder"_s); // in the question above the panel
    EXPECT_TRUE(olunca([&] {
        return pencere.yaziyor(u"Destek talebiniz açıldı. Yanıtı Ayarlar › Destek ekranından takip edebilirsiniz."_s);
    }));
}

TEST_F(Asistan, thePanelTakesTheKeyboardAndGivesItBack)
{
    pencere.bas(u"Kapat"_s);
    pencere.resize(420, 860); // from now on there are two shells
    EXPECT_TRUE(olunca([&] { return pencere.dugme(u"Zelmora Asistan"_s); }));
    pencere.resize(1440, 900);
    const auto defter = defterAc(u"yarım"_s);
    pencere.bas(u"Zelmora Asistan"_s);
    sor(u"Peki ya hava?"_s);
    // One question and one answer; a second shell that sent it too would make more.
    EXPECT_EQ(durum().mesajlar.size(), 2);
    pencere.bas(u"Kapat"_s);
    EXPECT_EQ(QApplication::focusWidget(), &defter->yazi);
}

TEST_F(Asistan, anAnswerTakesTheKeyboardFromNoForm)
{
    servis.kusurVer(u"asistan"_s, Kusur::yavas);
    // Not by sor(), which would wait for the answer before the other form is opened.
    yazdir(u"Stok nerede?"_s);
    tusla(Qt::Key_Return);
    const auto defter = defterAc(u"a"_s); // goes on elsewhere meanwhile
    EXPECT_TRUE(olunca([this] { return !durum().bekliyor; }));
    // Gives an opening of the screen that is merely queued the chance to happen before the tabs
    // are compared.
    QCoreApplication::processEvents();
    EXPECT_EQ(sekmeler(), QStringList({"Genel Bakış", "*Defter"}));
    yazdir(u"b"_s);
    EXPECT_EQ(defter->yazi.text(), "ab");
    EXPECT_TRUE(pencere.dugme(u"Stok Listesi"_s)); // the answer still offers it
}

TEST_F(Asistan, aDocumentBecomesADraftThatIsTakenOnce)
{
    const QString dosya = klasor.filePath(u"fatura.pdf"_s);
    QFile f(dosya);
    ASSERT_TRUE(f.open(QFile::WriteOnly));
    f.write("%PDF");
    f.close();
    QString anahtar;
    // Takes over the route to learn the key the draft was left under.
    ekranKaydiSaglayici(kap).ekran(u"/fatura/belge"_s, [&](const EkranBaglami &b, const Parametreler &p) {
        EXPECT_EQ(p[u"tur"_s], "alis_faturasi");
        anahtar = p[u"taslak"_s];
        return new DefterEkrani(b);
    });
    disDunya.dosyaSec = [=](QPointer<QWidget>, DosyaIstegi) -> Gorev<QString> { co_return dosya; };
    pencere.bas(u"Fatura / fiş fotoğrafı ya da PDF yükle → alış faturası taslağı"_s);
    EXPECT_TRUE(olunca([&] { return !anahtar.isEmpty(); }));
    EXPECT_EQ(asistanTaslakSaglayici(kap).al(anahtar)->value(u"tedarikci_no"_s).toString(), "ABC2024000000017");
    EXPECT_FALSE(asistanTaslakSaglayici(kap).al(anahtar));
}

TEST_F(Asistan, aLateAnswerReachesNobody)
{
    servis.kusurVer(u"asistan"_s, Kusur::bekletir);
    yazdir(u"Stok nerede?"_s);
    tusla(Qt::Key_Return);
    EXPECT_TRUE(durum().bekliyor);
    // The request must have arrived before the sign-out, or there would be no late answer.
    ASSERT_TRUE(olunca([this] { return servis.bekletilen(); }));
    bekle(cihaz.oturum().cikisYap());
    girisYap();
    EXPECT_TRUE(durum().mesajlar.isEmpty());
    cihaz.yanitlariAl(servis);
    // The whole state is compared, so a leftover flag would fail as well as a message.
    EXPECT_EQ(durum(), AsistanDurumu());
    EXPECT_EQ(sekmeler(), QStringList("*Genel Bakış"));
}

TEST_F(Asistan, withoutANetworkItSaysSo)
{
    servis.dur();
    sor(u"Stok nerede?"_s);
    EXPECT_TRUE(durum().mesajlar.last().hata);
    EXPECT_EQ(durum().mesajlar.last().metin, "Asistan için internet bağlantısı gerekli.");
}

TEST(MiniMarkdown, keepsWhatItDoesNotKnow)
{
    // An unclosed ** stays as typed, and so do HTML tags; \r\n becomes one line break.
    const std::pair<const char *, const char *> metinler[] = {
        {"## Başlık\r\nSatır", "Başlık\nSatır"},
        {"- **Elma** ve **armut", "•\tElma ve **armut"},
        {"3) üç", "3)\tüç"},
        {"<b>x</b> & y", "<b>x</b> & y"},
    };
    for (const auto &[metin, beklenen] : metinler) {
        QTextDocument d;
        miniMarkdown(d, QString::fromUtf8(metin), Qt::black);
        EXPECT_EQ(d.toPlainText(), beklenen);
    }
}

TEST(MiniMarkdown, drawsTables)
{
    QTextDocument d;
    // The row with a third cell sets the width for all: three columns, though the header has two.
    // The line of dashes makes no row.
    miniMarkdown(d, u"| Ürün | Tutar |\n|---|:---|\n| Elma | 1.250,00 TL | x |\n|"_s, Qt::black);
    auto *t = qobject_cast<QTextTable *>(d.rootFrame()->childFrames().value(0));
    ASSERT_TRUE(t);
    EXPECT_EQ(t->rows(), 3); // the lone bar is a row too
    EXPECT_EQ(t->columns(), 3);
    auto hucre = [&](int i, int j) { return t->cellAt(i, j).firstCursorPosition().block(); };
    EXPECT_EQ(hucre(1, 1).text(), "1.250,00 TL");
    // The dashes mark this column as left with :---, and the header obeys; the amount below is set
    // right all the same.
    EXPECT_TRUE(hucre(1, 1).blockFormat().alignment() & Qt::AlignRight);
    EXPECT_TRUE(hucre(0, 1).blockFormat().alignment() & Qt::AlignLeft);
}
