#include "personel_servisi.h"

#include "cekirdek/senkron/butun_sil.h"
#include "cekirdek/senkron/turev_kimlik.h"
#include "moduller/kasa/para_hareketi.h"
#include "ortak/degisen_alanlar.h"
#include "temel/bicim.h"
#include "temel/metin.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

static const QString kartlar = u"personeller"_s;
static const QString hareketler = u"personel_hareketleri"_s;
static const QString izinler = u"personel_izinleri"_s;
static const QString sifir = u"0.00"_s;
static const QString tahakkuk = u"tahakkuk"_s;
static const QString personelYok = u"Personel bulunamadı; bu arada silinmiş olabilir."_s;

const QList<std::pair<QString, QString>> hareketTuruEtiketleri{
    {tahakkuk, u"Maaş tahakkuku"_s}, {u"prim"_s, u"Prim"_s},          {u"kesinti"_s, u"Kesinti"_s},
    {u"avans"_s, u"Avans"_s},        {u"odeme"_s, u"Maaş ödemesi"_s},
};
const QList<std::pair<QString, QString>> izinTuruEtiketleri{
    {u"yillik"_s, u"Yıllık izin"_s},
    {u"ucretsiz"_s, u"Ücretsiz izin"_s},
    {u"rapor"_s, u"Rapor"_s},
    {u"mazeret"_s, u"Mazeret izni"_s},
};

bool alacakTuru(const QString &tur) { return tur == tahakkuk || tur == "prim"_L1; }
bool paraCikar(const QString &tur) { return tur == "avans"_L1 || tur == "odeme"_L1; }

// ---------------------------------------------------------------- cards
Gorev<QString> PersonelServisi::kartKaydet(Alanlar degerler, Satir acilan)
{
    const QString id = acilan.metin("id");
    const QString ad = sonHali(acilan, degerler, u"ad_soyad").toString().trimmed();
    if (ad.isEmpty())
        throw KuralHatasi(u"Ad soyad zorunludur."_s);
    if (ond(degerler.deger(u"net_maas")).negatif())
        throw KuralHatasi(u"Net maaş negatif olamaz."_s);
    if (const QVariant *girilen = degerler.bul(u"iban")) {
        static const QRegularExpression bosluk(u"\\s"_s, QRegularExpression::UseUnicodePropertiesOption);
        static const QRegularExpression gecerli(u"\\A(TR[0-9]{24})?\\z"_s);
        const QString iban = girilen->toString().remove(bosluk).toUpper();
        if (!gecerli.match(iban).hasMatch())
            throw KuralHatasi(u"IBAN TR ile başlayan 26 karakter olmalıdır."_s);
        degerler.koy(u"iban"_s, iban);
    }

    const QString ozet = (id.isEmpty() ? u"Yeni personel: "_s : u"Personel güncellendi: "_s) + ad;
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        if (id.isEmpty())
            co_return co_await k.ekle(kartlar, degerler);
        co_await k.canli(kartlar, id, personelYok);
        co_await k.guncelle(kartlar, id, degerler);
        co_return id;
    });
}

Gorev<> PersonelServisi::kartSil(Satir personel)
{
    co_await yazici.islem(
        u"Personel silindi: "_s + personel.metin("ad_soyad"), [id = personel.metin("id")](IslemKurucu &k) -> Gorev<> {
            if (co_await k.bagliVar(hareketler, u"personel_id"_s, id))
                throw KuralHatasi(u"Hareketi olan personel silinemez; işten çıkış tarihi girip pasife alın."_s);
            co_await k.sil(kartlar, id);
        });
}

// ---------------------------------------------------------------- what a person is owed and paid
static void hareketDenetle(const PersonelHareketi &h)
{
    if (!h.tutar.y(2).pozitif())
        throw KuralHatasi(u"Tutar sıfırdan büyük olmalıdır."_s);
    if (paraCikar(h.tur) && h.kasaId.isEmpty() == h.bankaHesapId.isEmpty())
        throw KuralHatasi(u"Kasa veya banka hesabından biri seçilmelidir."_s);
    static const QRegularExpression ay(u"\\A[0-9]{4}-[0-9]{2}\\z"_s);
    if (h.tur == tahakkuk && !ay.match(h.donem).hasMatch())
        throw KuralHatasi(u"Dönem seçilmelidir."_s);
}

static Alanlar paraHareketi(const PersonelHareketi &h)
{
    const QString tutar = h.tutar.m(2);
    if (!h.kasaId.isEmpty())
        return {{u"kasa_id"_s, h.kasaId}, {u"giris"_s, sifir}, {u"cikis"_s, tutar}};
    return {{u"hesap_id"_s, h.bankaHesapId},
            {u"valor"_s, Bicim::sunucuTarih(h.tarih)},
            {u"borc"_s, sifir},
            {u"alacak"_s, tutar}};
}

// Of salaries that were taken back. Another device may have owed the same month meanwhile, under the id of one of them:
// that goes along, or, when it is of another amount, whoever comes second is refused. So no month stands twice.
static Gorev<> geriAlinanlariSil(IslemKurucu &k, Satir personel, QString donem, QString yeniId)
{
    for (int deneme = 0;; ++deneme) {
        const QString eski = turevKimlik(personel, hareketler, donem, deneme);
        if (eski == yeniId)
            co_return;
        try {
            co_await butunSil(k, hareketler, eski);
        } catch (const DonemKilitliHatasi &) { // no device can post there any more
        }
    }
}

// Writes the movement and what it pays, and gives its id. The summary of the write is that of a single one.
static Gorev<QString> hareketYaz(IslemKurucu &k, PersonelHareketi h, Satir personel)
{
    const bool odenir = paraCikar(h.tur);
    const auto varsa = [](bool var, const QString &deger) { return var ? QVariant(deger) : QVariant(); };
    const QString id = h.tur == tahakkuk ? co_await k.turevId(hareketler, personel, h.donem) : YerelYazici::yeniId();
    if (h.tur == tahakkuk)
        co_await geriAlinanlariSil(k, personel, h.donem, id);
    const QVariant bagId = varsa(odenir, YerelYazici::yeniId());
    const QString tarih = Bicim::sunucuTarih(h.tarih);
    const QString tutar = h.tutar.m(2);
    const QString ozet = gorunenAd(hareketTuruEtiketleri, h.tur) + u": "_s + personel.metin("ad_soyad") +
                         (h.donem.isEmpty() ? QString() : u" (%1)"_s.arg(h.donem));
    co_await k.ekle(hareketler,
                    {{u"personel_id"_s, h.personelId},
                     {u"tarih"_s, tarih},
                     {u"tur"_s, h.tur},
                     {u"donem"_s, h.tur == tahakkuk ? h.donem : u""_s},
                     {u"aciklama"_s, h.aciklama.isEmpty() ? ozet : h.aciklama},
                     {u"borc"_s, alacakTuru(h.tur) ? sifir : tutar},
                     {u"alacak"_s, alacakTuru(h.tur) ? tutar : sifir},
                     {u"kasa_id"_s, varsa(odenir && !h.kasaId.isEmpty(), h.kasaId)},
                     {u"banka_hesap_id"_s, varsa(odenir && !h.bankaHesapId.isEmpty(), h.bankaHesapId)},
                     {u"bag_id"_s, bagId}},
                    id);
    if (odenir) {
        Alanlar para = paraHareketi(h);
        para += Alanlar{{u"tarih"_s, tarih},   {u"islem_turu"_s, u"personel"_s},
                        {u"aciklama"_s, ozet}, {u"kaynak_tur"_s, u"personel"_s},
                        {u"kaynak_id"_s, id},  {u"bag_id"_s, bagId}};
        co_await k.ekle(h.kasaId.isEmpty() ? u"banka_hareketleri"_s : u"kasa_hareketleri"_s, para);
    }
    k.ozetVer(ozet + u" · "_s + tutar + u" TL"_s);
    co_return id;
}

// Also one that another device has deleted without knowing of a movement: what stands open is still settled.
static Gorev<Satir> hareketGoren(IslemKurucu &k, QString id)
{
    if (co_await k.bagliVar(hareketler, u"personel_id"_s, id))
        if (const auto personel = co_await k.veritabani.satirOku(kartlar, id))
            co_return *personel;
    co_return co_await k.canli(kartlar, id, personelYok);
}

Gorev<QString> PersonelServisi::hareket(PersonelHareketi h)
{
    hareketDenetle(h);
    co_return co_await yazici.islem(QString(), [h](IslemKurucu &k) -> Gorev<QString> {
        const Satir personel = co_await hareketGoren(k, h.personelId);
        if (paraCikar(h.tur))
            co_await tlYeriDenetle(k, h.kasaId, h.bankaHesapId);
        const bool var = h.tur == tahakkuk && co_await k.veritabani.isle([h](VtDosyasi &d) {
            return d
                .tek("SELECT 1 FROM personel_hareketleri WHERE personel_id = ? AND tur = 'tahakkuk' AND donem = ?"
                     " AND silindi = 0",
                     {h.personelId, h.donem})
                .has_value();
        });
        if (var)
            throw KuralHatasi(u"Bu personele %1 dönemi maaşı zaten tahakkuk ettirilmiş."_s.arg(h.donem));
        co_return co_await hareketYaz(k, h, personel);
    });
}

Gorev<> PersonelServisi::hareketSil(Satir hareket)
{
    co_await yazici.islem(u"Personel hareketi silindi"_s, [id = hareket.metin("id")](IslemKurucu &k) -> Gorev<> {
        co_await k.canli(hareketler, id, u"Hareket bulunamadı; bu arada silinmiş olabilir."_s);
        for (const QString &tablo : {u"kasa_hareketleri"_s, u"banka_hareketleri"_s}) {
            const Satirlar odemeler = co_await k.veritabani.isle([=](VtDosyasi &d) {
                return d.oku("SELECT id FROM " + tablo.toUtf8() +
                                 " WHERE kaynak_id = ? AND kaynak_tur = 'personel' AND silindi = 0",
                             {id});
            });
            for (const Satir &odeme : odemeler)
                co_await k.sil(tablo, odeme.metin("id"));
        }
        co_await butunSil(k, hareketler, id); // another device may have posted the month with another amount
    });
}

// Those who worked in that month, for a salary, and haven't been given it yet.
static QFuture<Satirlar> maasBekleyenler(IslemKurucu &k, const QString &donem)
{
    return k.veritabani.isle([donem, sirket = k.sirketId()](VtDosyasi &d) {
        return d.oku("SELECT * FROM personeller WHERE sirket_id = ?1 AND silindi = 0 AND aktif = 1"
                     " AND ROUND(net_maas * 100) > 0 AND substr(COALESCE(giris_tarihi, ''), 1, 7) <= ?2"
                     " AND (COALESCE(cikis_tarihi, '') = '' OR substr(cikis_tarihi, 1, 7) >= ?2)"
                     " AND id NOT IN (SELECT personel_id FROM personel_hareketleri WHERE sirket_id = ?1"
                     " AND tur = 'tahakkuk' AND donem = ?2 AND silindi = 0)",
                     {sirket, donem});
    });
}

Gorev<int> PersonelServisi::topluTahakkuk(QString donem, QDate tarih)
{
    co_return co_await yazici.islem(QString(), [=](IslemKurucu &k) -> Gorev<int> {
        const Satirlar bekleyenler = co_await maasBekleyenler(k, donem);
        if (bekleyenler.isEmpty())
            throw KuralHatasi(
                donem + u" dönemi için tahakkuk edilecek personel yok (hepsi işlenmiş veya maaş tanımlı değil)."_s);
        k.ozetVer(u"Toplu maaş tahakkuku %1: %2 personel"_s.arg(donem).arg(bekleyenler.size()));
        for (const Satir &personel : bekleyenler) {
            const PersonelHareketi maas{.personelId = personel.metin("id"),
                                        .tarih = tarih,
                                        .tur = tahakkuk,
                                        .tutar = ond(personel["net_maas"]),
                                        .donem = donem};
            try {
                hareketDenetle(maas);
            } catch (const KuralHatasi &h) { // all wait for this one, so it is named
                throw KuralHatasi(u"%1 için maaş tahakkuk ettirilemedi: %2"_s.arg(personel.metin("ad_soyad"), h.mesaj));
            }
            co_await hareketYaz(k, maas, personel);
        }
        co_return int(bekleyenler.size());
    });
}

// ---------------------------------------------------------------- leave
int isGunleri(QDate ilk, QDate son)
{
    const qint64 gun = ilk.daysTo(son) + 1;
    qint64 sayi = gun / 7 * 5;
    for (int i = 0; i < gun % 7; ++i)
        sayi += ilk.addDays(i).dayOfWeek() <= Qt::Friday;
    return int(sayi);
}

Gorev<QString> PersonelServisi::izinKaydet(Alanlar degerler, Satir acilan)
{
    const QString id = acilan.metin("id");
    // Both days and their number make sense only together: all as the user saw them, or none.
    const QStringList gunler{u"baslangic"_s, u"bitis"_s, u"gun"_s};
    const bool gunDegisti = std::ranges::any_of(gunler, [&](const QString &ad) { return degerler.bul(ad); });
    if (gunDegisti)
        for (const QString &ad : gunler)
            degerler.koy(ad, sonHali(acilan, degerler, ad));
    if (degerler.deger(u"bitis").toString() < degerler.deger(u"baslangic").toString())
        throw KuralHatasi(u"İzin bitişi başlangıçtan önce olamaz."_s);
    if (ond(degerler.deger(u"gun")).negatif())
        throw KuralHatasi(u"İzin günü negatif olamaz."_s);

    co_return co_await yazici.islem(
        id.isEmpty() ? u"İzin kaydı"_s : u"İzin güncellendi"_s, [=](IslemKurucu &k) -> Gorev<QString> {
            if (id.isEmpty())
                co_return co_await k.ekle(izinler, degerler);
            co_await k.canli(izinler, id, u"İzin bulunamadı; bu arada silinmiş olabilir."_s);
            co_await k.guncelle(izinler, id, degerler, gunDegisti ? Gonderilen::ButunSatir : Gonderilen::Degisenler);
            co_return id;
        });
}

Gorev<> PersonelServisi::izinSil(Satir izin)
{
    co_await yazici.islem(u"İzin silindi"_s,
                          [id = izin.metin("id")](IslemKurucu &k) -> Gorev<> { co_await k.sil(izinler, id); });
}
