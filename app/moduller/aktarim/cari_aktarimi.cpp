// Accounts and their opening balances from a file.
#include "aktarim_servisi.h"

#include "ortak/kimlik.h"
#include "temel/bicim.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

// Each of these is the key in a row and the column name in cariler at once; cariAlanlari uses it
// for both.
static const QString unvan = "unvan";
static const QString vergiNo = "vergi_no";

// ---------------------------------------------------------------- reading the file
Ondalik AktarimServisi::cariBakiye(AktarimSatiri &satir)
{
    // An unreadable amount adds an error and counts as zero. The row itself is changed, so a
    // second call on the same row adds the same error again.
    const auto oku = [&](const QString &alan, const QString &etiket) {
        const QString metin = satir.deger(alan);
        const auto sayi = aktarilanSayi(metin);
        if (!sayi && !metin.isEmpty())
            satir.hatalar << u"%1 sayı değil: \"%2\""_s.arg(etiket, metin);
        return sayi.value_or(Ondalik());
    };
    // One filled cell of the pair is enough for "bakiye" to be ignored. "200" and "500" give -300,
    // a credit balance, and "1500,00" beside a blank gives 1500.
    if (satir.deger("borc").isEmpty() && satir.deger("alacak").isEmpty())
        return oku("bakiye", "Bakiye");
    const Ondalik borc = oku("borc", "Borç");
    return borc - oku("alacak", "Alacak");
}

// Some programs cut a name or an address in two: "Adı" and "Soyadı", "Adres 1" and "Adres 2".
static void devaminiOku(AktarimOzeti &ozet, const Tablo &tablo, const QString &alan)
{
    if (!ozet.sutunVar(alan))
        return;
    // The title in the file decides where the rest is looked for: "Adres 1" and "Adres" both lead
    // to "adres2", and "Adı" leads to "soyadi" or "soyad".
    QString baslik = sade(tablo[0][ozet.sutunlar[alan]].metin);
    if (baslik.endsWith(u'1'))
        baslik.chop(1);
    const qsizetype devam =
        sutunBul(tablo, baslik == "adi" ? QStringList{"soyadi", "soyad"} : QStringList{baslik + u'2'});
    // simplified() also removes the space that is left over when the second part is blank or the
    // row ends before it.
    for (AktarimSatiri &s : ozet.satirlar)
        if (devam >= 0)
            s.degerler[alan] = (s.deger(alan) + u' ' + tablo[s.satirNo - 1].value(devam).metin).simplified();
}

// Some programs write balances without a sign, and beside or behind them "B" or "A" for debit and credit.
static void yonleriOku(AktarimOzeti &ozet, const Tablo &tablo)
{
    static const QStringList basliklar{"ba",         "borcalacak", "bakiyeba",    "bakiyeturu",
                                       "bakiyetipi", "bakiyeyonu", "bakiyedurumu"};
    static const QStringList borc{"b", "borc", "borclu"};
    static const QStringList alacak{"a", "alacak", "alacakli"};
    static const QRegularExpression sondaki("\\s*\\(?([AB])\\)?\\z"); // "1.250,00 (A)"
    const qsizetype sutun = sutunBul(tablo, basliklar);
    if (!ozet.sutunVar("bakiye"))
        return;
    for (AktarimSatiri &s : ozet.satirlar) {
        QString &metin = s.degerler["bakiye"];
        const auto yon = sondaki.match(metin);
        // The mark is cut off even if the row is skipped below, as "1.250,00 (A)" could not be
        // read as an amount later. Without a match the length is 0 and the text stays.
        metin.chop(yon.capturedLength());
        const Ondalik bakiye = aktarilanSayi(metin).value_or(Ondalik());
        // Left as they are: balances that are zero or unreadable, rows where the debit or credit
        // column is filled, and rows with no mark in a file without a direction column, where the
        // sign alone counts.
        if (bakiye.sifir() || !s.deger("borc").isEmpty() || !s.deger("alacak").isEmpty() ||
            (sutun < 0 && !yon.hasMatch()))
            continue;
        // A mark behind the amount wins over the column beside it.
        const QString yazilan = yon.hasMatch() ? yon.captured(1) : tablo[s.satirNo - 1].value(sutun).metin.trimmed();
        // Credit becomes negative whatever sign was written: "500" and "-500" with "A" both give
        // -500. Debit with a minus contradicts itself and is an error, like a blank or unknown
        // mark.
        if (alacak.contains(sade(yazilan)))
            s.degerler.insert("bakiye", (-bakiye.mutlak()).metin());
        else if (!borc.contains(sade(yazilan)) || bakiye.negatif())
            s.hatalar << "Bakiye borç mu alacak mı, belli değil" +
                             (yazilan.isEmpty() ? QString() : u": \"%1\""_s.arg(yazilan));
    }
}

static void cariDenetle(AktarimSatiri &s)
{
    if (const QString no = s.deger(vergiNo); !no.isEmpty() && !Kimlik::vknGecerli(no) && !Kimlik::tcknGecerli(no))
        s.hatalar << "Vergi/TC no geçersiz: " + no;
    static const QRegularExpression epostaDeseni("\\A[^@\\s]+@[^@\\s]+\\.[^@\\s]+\\z");
    if (const QString eposta = s.deger("eposta"); !eposta.isEmpty() && !epostaDeseni.match(eposta).hasMatch())
        s.hatalar << "E-posta geçersiz";
    for (const auto &[alan, etiket] : {std::pair("risk_limiti", "Risk limiti"), {"vade_gun", "Vade"}})
        if (const QString metin = s.deger(alan); !metin.isEmpty() && !aktarilanSayi(metin))
            s.hatalar << QString(etiket) + " sayı değil";
    // A date in a spreadsheet is a number as well, and would put every invoice off for a century.
    constexpr int onYil = 3650;
    // As a spreadsheet number 1 January 2024 is 45292, far above the limit. Exactly 3650 still
    // passes.
    if (const auto vade = aktarilanSayi(s.deger("vade_gun")); vade && *vade > onYil)
        s.hatalar << "Vade gün sayısı olmalı, dosyada tarih var";
    // Called for the errors that it adds; the sum is not used here.
    AktarimServisi::cariBakiye(s);
}

static AktarimOzeti cariOzeti(VtDosyasi &d, const QString &sirketId, const Tablo &dosya)
{
    // From here on tablo is used and not dosya, because the column and row indices in ozet belong
    // to the table with its titles moved up.
    const Tablo tablo = basliktanItibaren(dosya, cariAktarimAlanlari());
    AktarimOzeti ozet = satirlariOku(tablo, cariAktarimAlanlari());
    // Has to come before the check for an empty name and before the matching, which compares whole
    // names.
    devaminiOku(ozet, tablo, unvan);
    devaminiOku(ozet, tablo, "adres");
    for (AktarimSatiri &s : ozet.satirlar) {
        if (s.deger(unvan).isEmpty())
            s.hatalar << "Ünvan boş";
        // Only digits stay, so "123 456 78 90" finds the card with 1234567890. find() keeps the
        // key from being added where the file has no such column.
        if (const auto no = s.degerler.find(vergiNo); no != s.degerler.end())
            no->removeIf([](QChar c) { return c < u'0' || c > u'9'; });
    }
    yonleriOku(ozet, tablo);

    // COALESCE gives 0 for an empty table, so there is a number to read in that case too.
    ozet.sonKayit = (*d.tek("SELECT COALESCE(MAX(rowid), 0) FROM cariler"))[0].toLongLong();
    QList<KayitliKart> kartlar;
    d.gez("SELECT id, kod, unvan, ad, soyad, vergi_no, tc_kimlik_no FROM cariler WHERE sirket_id = ? AND silindi = 0",
          {sirketId}, [&](const Satir &c) {
              // Required fields of the file went through simplified() as well. Without it here, a
              // double space in the books would hide a namesake.
              KayitliKart kart{c.metin("id"), c.metin("kod"), cariAdi(c).simplified()};
              for (const char *no : {"vergi_no", "tc_kimlik_no"})
                  if (const QString metin = c.metin(no); !metin.isEmpty())
                      kart.kimlikNolar << metin;
              kartlar << kart;
          });
    kartlariEsle(ozet.satirlar, kartlar, unvan, vergiNo);
    for (AktarimSatiri &s : ozet.satirlar)
        cariDenetle(s);
    // oku takes its row by value, so errors from this further call of cariBakiye end up in a copy
    // and are not listed twice.
    degisenleriBul(d, ozet, kartlar,
                   {.tablo = "cari_hareketleri",
                    .kart = "cari_id",
                    .tutar = "(borc - alacak)",
                    .acilis = "islem_turu = 'acilis'",
                    .adAlani = unvan,
                    .oku = [](AktarimSatiri s) { return std::optional(AktarimServisi::cariBakiye(s).y(2)); },
                    .yazi = bakiyeMetni});
    return ozet;
}

Gorev<AktarimOzeti> AktarimServisi::cariHazirla(Tablo tablo)
{
    // The table is captured by copy, so the work does not depend on the parameter of this call.
    return hazirla([=](VtDosyasi &d, const QString &sirketId) { return cariOzeti(d, sirketId, tablo); });
}

// ---------------------------------------------------------------- writing
// An update never empties a field, and never changes the code.
static Alanlar cariAlanlari(const AktarimSatiri &s)
{
    Alanlar alanlar{{unvan, s.deger(unvan)}};
    if (s.mevcutId.isNull())
        alanlar += Alanlar{{"kod", s.kod()}, {"ulke", "Türkiye"}, {"aktif", 1}};
    // cariDenetle has marked invalid numbers as errors, so the length tells the kind: 10 digits go
    // to vergi_no, others to tc_kimlik_no.
    if (const QString no = s.deger(vergiNo); !no.isEmpty())
        alanlar.append({no.size() == 10 ? vergiNo : "tc_kimlik_no", no});
    for (const QString &alan : {"vergi_dairesi", "tel1", "cep", "eposta", "adres", "il", "ilce", "iban"})
        if (const QString metin = s.deger(alan); !metin.isEmpty())
            alanlar.append({alan, metin});
    // A written 0 is a value and is stored; a blank leaves the old limit in place.
    if (const auto limit = aktarilanSayi(s.deger("risk_limiti")))
        alanlar.append({"risk_limiti", limit->m(2)});
    if (const auto vade = aktarilanSayi(s.deger("vade_gun")))
        alanlar.append({"vade_gun", vade->tamSayi()});
    return alanlar;
}

Gorev<> AktarimServisi::cariYaz(IslemKurucu &k, AktarimSatiri satir, QDate acilis)
{
    const Satir eski = satir.mevcutId.isNull() ? Satir() : co_await canliCari(k, satir.mevcutId);
    const QString cariId = co_await cariler.kartKaydet(cariAlanlari(satir), eski);
    // A list of telephone numbers says nothing of balances.
    if (std::ranges::none_of(acilisAlanlari, [&](const QString &alan) { return satir.degerler.contains(alan); }))
        co_return;

    // Reached as soon as the file has one opening column, even if this row's cell is blank. For an
    // existing account acilisiKaldir then runs first, and a zero balance adds no new entry after
    // it.
    const QString tablo = "cari_hareketleri";
    QString id; // of a new account's, any
    if (!eski.bos())
        id = co_await acilisiKaldir(k, tablo, "cari_id", eski);
    const Ondalik bakiye = cariBakiye(satir).y(2);
    if (bakiye.sifir())
        co_return;
    const QString gun = Bicim::sunucuTarih(acilis);
    const QString sifir = "0.00";
    // The sign picks the column and the amount goes in without it: a balance of -300 has 0.00 in
    // borc and 300 in alacak.
    const QString tutar = bakiye.mutlak().m(2);
    co_await k.ekle(tablo,
                    {{"cari_id", cariId},
                     {"tarih", gun},
                     {"vade", gun},
                     {"islem_turu", "acilis"},
                     {"evrak_no", "DEVIR"},
                     {"aciklama", "Açılış bakiyesi (Excel aktarımı)"},
                     {"borc", bakiye.pozitif() ? tutar : sifir},
                     {"alacak", bakiye.pozitif() ? sifir : tutar},
                     {"doviz_borc", sifir},
                     {"doviz_alacak", sifir},
                     {"kaynak_tur", "manuel"}},
                    id);
}

Gorev<int> AktarimServisi::cariAktar(std::shared_ptr<AktarimOzeti> ozet, QDate acilis, Ilerleme ilerle)
{
    // The lambda only starts cariYaz and is no coroutine itself. cariYaz takes the row and the
    // date by value, so they stay valid while it is suspended.
    co_return co_await aktar(
        ozet, {"cari", "cariler", "cari_kod", unvan, cariAdi},
        [=, this](IslemKurucu &k, AktarimSatiri satir) { return cariYaz(k, satir, acilis); }, ilerle);
}
