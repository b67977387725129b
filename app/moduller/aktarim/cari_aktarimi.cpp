// Accounts and their opening balances from a file.
#include "aktarim_servisi.h"

#include "ortak/kimlik.h"
#include "temel/bicim.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

static const QString unvan = u"unvan"_s;
static const QString vergiNo = u"vergi_no"_s;
static const QStringList bakiyeSutunlari{u"borc"_s, u"alacak"_s, u"bakiye"_s};

// ---------------------------------------------------------------- reading the file
Ondalik AktarimServisi::cariBakiye(AktarimSatiri &satir)
{
    const auto oku = [&](const QString &alan, const QString &etiket) {
        const QString metin = satir.deger(alan);
        const auto sayi = aktarilanSayi(metin);
        if (!sayi && !metin.isEmpty())
            satir.hatalar << u"%1 sayı değil: \"%2\""_s.arg(etiket, metin);
        return sayi.value_or(Ondalik());
    };
    if (satir.deger(u"borc"_s).isEmpty() && satir.deger(u"alacak"_s).isEmpty())
        return oku(u"bakiye"_s, u"Bakiye"_s);
    const Ondalik borc = oku(u"borc"_s, u"Borç"_s);
    return borc - oku(u"alacak"_s, u"Alacak"_s);
}

// Some programs write balances without a sign, and beside them "B" or "A" for debit and credit.
static void yonleriOku(AktarimOzeti &ozet, const Tablo &tablo)
{
    static const QStringList basliklar{u"ba"_s,         u"borcalacak"_s, u"bakiyeba"_s,    u"bakiyeturu"_s,
                                       u"bakiyetipi"_s, u"bakiyeyonu"_s, u"bakiyedurumu"_s};
    static const QStringList borc{u"b"_s, u"borc"_s, u"borclu"_s};
    static const QStringList alacak{u"a"_s, u"alacak"_s, u"alacakli"_s};
    const qsizetype sutun = sutunBul(tablo, basliklar);
    if (sutun < 0 || !ozet.sutunVar(u"bakiye"_s))
        return;
    for (AktarimSatiri &s : ozet.satirlar) {
        const Ondalik bakiye = aktarilanSayi(s.deger(u"bakiye"_s)).value_or(Ondalik());
        if (bakiye.sifir() || !s.deger(u"borc"_s).isEmpty() || !s.deger(u"alacak"_s).isEmpty())
            continue;
        const QString yazilan = tablo[s.satirNo - 1].value(sutun).metin.trimmed();
        if (alacak.contains(sade(yazilan)))
            s.degerler.insert(u"bakiye"_s, (-bakiye.mutlak()).metin());
        else if (!borc.contains(sade(yazilan)) || bakiye.negatif())
            s.hatalar << u"Bakiye borç mu alacak mı, belli değil"_s +
                             (yazilan.isEmpty() ? QString() : u": \"%1\""_s.arg(yazilan));
    }
}

static void cariDenetle(AktarimSatiri &s)
{
    if (const QString no = s.deger(vergiNo); !no.isEmpty() && !Kimlik::vknGecerli(no) && !Kimlik::tcknGecerli(no))
        s.hatalar << u"Vergi/TC no geçersiz: "_s + no;
    static const QRegularExpression epostaDeseni(u"\\A[^@\\s]+@[^@\\s]+\\.[^@\\s]+\\z"_s);
    if (const QString eposta = s.deger(u"eposta"_s); !eposta.isEmpty() && !epostaDeseni.match(eposta).hasMatch())
        s.hatalar << u"E-posta geçersiz"_s;
    for (const auto &[alan, etiket] : {std::pair(u"risk_limiti"_s, u"Risk limiti"_s), {u"vade_gun"_s, u"Vade"_s}})
        if (const QString metin = s.deger(alan); !metin.isEmpty() && !aktarilanSayi(metin))
            s.hatalar << etiket + u" sayı değil"_s;
    AktarimServisi::cariBakiye(s);
}

AktarimOzeti AktarimServisi::cariOzeti(VtDosyasi &d, const QString &sirketId, const Tablo &dosya)
{
    const Tablo tablo = basliktanItibaren(dosya, cariAktarimAlanlari());
    AktarimOzeti ozet = satirlariOku(tablo, cariAktarimAlanlari());
    for (AktarimSatiri &s : ozet.satirlar) {
        if (s.deger(unvan).isEmpty())
            s.hatalar << u"Ünvan boş"_s;
        if (const auto no = s.degerler.find(vergiNo); no != s.degerler.end())
            no->removeIf([](QChar c) { return c < u'0' || c > u'9'; });
    }
    yonleriOku(ozet, tablo);

    ozet.sonKayit = (*d.tek("SELECT COALESCE(MAX(rowid), 0) FROM cariler"))[0].toLongLong();
    QList<KayitliKart> kartlar;
    d.gez("SELECT id, kod, unvan, ad, soyad, vergi_no, tc_kimlik_no FROM cariler WHERE sirket_id = ? AND silindi = 0",
          {sirketId}, [&](const Satir &c) {
              KayitliKart kart{c.metin("id"), c.metin("kod"), cariAdi(c).simplified()};
              for (const char *no : {"vergi_no", "tc_kimlik_no"})
                  if (const QString metin = c.metin(no); !metin.isEmpty())
                      kart.kimlikNolar << metin;
              kartlar << kart;
          });
    kartlariEsle(ozet.satirlar, kartlar, unvan, vergiNo);
    for (AktarimSatiri &s : ozet.satirlar)
        cariDenetle(s);
    return ozet;
}

// ---------------------------------------------------------------- writing
// An update never empties a field, and never changes the code.
static Alanlar cariAlanlari(const AktarimSatiri &s)
{
    Alanlar alanlar{{unvan, s.deger(unvan)}};
    if (s.mevcutId.isNull())
        alanlar += Alanlar{{u"kod"_s, s.kod()}, {u"ulke"_s, u"Türkiye"_s}, {u"aktif"_s, 1}};
    if (const QString no = s.deger(vergiNo); !no.isEmpty())
        alanlar.append({no.size() == 10 ? vergiNo : u"tc_kimlik_no"_s, no});
    for (const QString &alan :
         {u"vergi_dairesi"_s, u"tel1"_s, u"cep"_s, u"eposta"_s, u"adres"_s, u"il"_s, u"ilce"_s, u"iban"_s})
        if (const QString metin = s.deger(alan); !metin.isEmpty())
            alanlar.append({alan, metin});
    if (const auto limit = aktarilanSayi(s.deger(u"risk_limiti"_s)))
        alanlar.append({u"risk_limiti"_s, limit->m(2)});
    if (const auto vade = aktarilanSayi(s.deger(u"vade_gun"_s)))
        alanlar.append({u"vade_gun"_s, vade->tamSayi()});
    return alanlar;
}

Gorev<> AktarimServisi::cariYaz(IslemKurucu &k, AktarimSatiri satir, QDate acilis, bool bakiyeli)
{
    const Satir eski = satir.mevcutId.isNull() ? Satir() : co_await canliCari(k, satir.mevcutId);
    const QString cariId = co_await cariler.kartKaydet(cariAlanlari(satir), eski);
    if (!bakiyeli)
        co_return;

    const QString tablo = u"cari_hareketleri"_s;
    QString id; // of a new account's, any
    if (!eski.bos())
        id = co_await acilisiKaldir(k, tablo, u"cari_id"_s, eski);
    const Ondalik bakiye = cariBakiye(satir).y(2);
    if (bakiye.sifir())
        co_return;
    const QString gun = Bicim::sunucuTarih(acilis);
    const QString sifir = u"0.00"_s;
    const QString tutar = bakiye.mutlak().m(2);
    co_await k.ekle(tablo,
                    {{u"cari_id"_s, cariId},
                     {u"tarih"_s, gun},
                     {u"vade"_s, gun},
                     {u"islem_turu"_s, u"acilis"_s},
                     {u"evrak_no"_s, u"DEVIR"_s},
                     {u"aciklama"_s, u"Açılış bakiyesi (Excel aktarımı)"_s},
                     {u"borc"_s, bakiye.pozitif() ? tutar : sifir},
                     {u"alacak"_s, bakiye.pozitif() ? sifir : tutar},
                     {u"doviz_borc"_s, sifir},
                     {u"doviz_alacak"_s, sifir},
                     {u"kaynak_tur"_s, u"manuel"_s}},
                    id);
}

Gorev<int> AktarimServisi::cariAktar(std::shared_ptr<AktarimOzeti> ozet, QDate acilis, Ilerleme ilerle)
{
    // A list of telephone numbers says nothing of balances.
    const bool bakiyeli =
        std::ranges::any_of(bakiyeSutunlari, [&](const QString &sutun) { return ozet->sutunVar(sutun); });
    co_return co_await aktar(
        ozet, {u"cari"_s, u"cariler"_s, u"cari_kod"_s, unvan, cariAdi},
        [=, this](IslemKurucu &k, AktarimSatiri satir) { return cariYaz(k, satir, acilis, bakiyeli); }, ilerle);
}
