/*
 * Turns each write into a change of the local row and a matching item in a `Paket`, which is put
 * into the outbox at the end. A write begins with a fresh package that holds the session's
 * context; the jobs on the database then share it through a pointer, check the locked period,
 * write the row and add their items. The package has to be queued after those jobs, since it is
 * their items that get sent. Errors of rule, lock or session are thrown, which ends the job or
 * call that found them.
 */
#include "yerel_yazici.h"

#include "giden_kutusu.h"
#include "kayit_kurallari.h"
#include "temel/bicim.h"
#include "turev_kimlik.h"

#include <QRandomGenerator>
#include <QUuid>

using namespace Qt::StringLiterals;
using namespace kayit;

// ---------------------------------------------------------------- locked period
QString donemKilidi(VtDosyasi &d, const QString &sirketId)
{
    const auto s =
        d.tek("SELECT deger FROM ayarlar WHERE sirket_id = ? AND anahtar = 'donem_kilit_tarihi'", {sirketId});
    const QString deger = s ? (*s)[0].toString() : QString();
    // Only the date part counts: "2024-03-31T00:00:00" gives "2024-03-31". A shorter value means
    // that there is no lock.
    return deger.size() < 10 ? QString() : deger.left(10);
}

// Read once for each package and kept in it, also when there is no lock, so that all its items are
// judged by the same date.
static QString kilitTarihi(VtDosyasi &d, Paket &paket)
{
    if (!paket.kilitTarihi)
        paket.kilitTarihi = donemKilidi(d, paket.baglam.sirketId);
    return *paket.kilitTarihi;
}

// `alan` gives the record's value of a column. Empty when the record has no date.
static QString kayitTarihi(VtDosyasi &d, const QString &tablo, const std::function<QString(const QString &)> &alan)
{
    QString tarih;
    // A child row has no date of its own to go by and takes that of its document. If that is not
    // found, the row counts as undated and so as not locked.
    if (belgeCocuklari.contains(tablo)) {
        if (const auto belge = d.tek("SELECT tarih FROM belgeler WHERE id = ?", {alan("belge_id")}))
            tarih = (*belge)[0].toString();
    } else {
        tarih = alan("tarih");
    }
    return tarih.size() < 10 ? QString() : tarih.left(10);
}

// Both the old and the new state are looked at, so a record can be moved neither out of the locked
// period nor into it. With a lock at 2024-03-31, a change from 2024-04-02 to 2024-03-30 is locked,
// and so is the reverse.
static bool kilitli(VtDosyasi &d, Paket &paket, const QString &tablo, const Satir *onceki, const Alanlar *sonraki)
{
    if (!tarihliTablolar.contains(tablo) && !belgeCocuklari.contains(tablo))
        return false;
    const QString kilit = kilitTarihi(d, paket);
    if (kilit.isEmpty())
        return false;
    const auto icinde = [&](const std::function<QString(const QString &)> &alan) {
        const QString tarih = kayitTarihi(d, tablo, alan);
        // Dates written year first compare correctly as text. The lock day itself belongs to the
        // locked period.
        return !tarih.isEmpty() && tarih <= kilit;
    };
    const auto eskiAlan = [&](const QString &ad) { return onceki->metin(ad); };
    // A change that leaves the date or the document alone does not name it, so the value then
    // comes from the old row.
    const auto yeniAlan = [&](const QString &ad) {
        const QVariant *yeni = sonraki->bul(ad);
        return yeni ? yeni->toString() : onceki ? onceki->metin(ad) : QString();
    };
    return (onceki && icinde(eskiAlan)) || (sonraki && icinde(yeniAlan));
}

static void kilitDenetle(VtDosyasi &d, Paket &paket, const QString &tablo, const QString &fiil, const Satir *onceki,
                         const Alanlar *sonraki)
{
    if (!kilitli(d, paket, tablo, onceki, sonraki))
        return;
    const QString kilit = kilitTarihi(d, paket);
    // The pieces of "2024-03-31" are put together as 31.03.2024.
    throw DonemKilitliHatasi(
        u"%1.%2.%3 ve öncesi kilitli (dönem kilidi): bu tarihli kayıt %4. Kilidi yönetici Ayarlar › Dönem Kilidi'nden "
        "değiştirebilir."_s.arg(kilit.mid(8, 2), kilit.mid(5, 2), kilit.left(4), fiil));
}

// ---------------------------------------------------------------- change items
static Alanlar gonderilecek(const Alanlar &alanlar)
{
    Alanlar sonuc;
    for (const auto &alan : alanlar)
        if (!ortakSutunlar.contains(alan.first))
            sonuc << alan;
    return sonuc;
}

// What is misspelt must not count as saved.
static const TabloTanimi &tanim(const QString &tablo, const Alanlar &alanlar)
{
    const TabloTanimi *t = sema::tablo(tablo);
    if (!t)
        throw VeritabaniHatasi("no such table: " + tablo.toStdString());
    for (const auto &alan : alanlar)
        if (t->sira(alan.first) < 0 && !ortakSutunlar.contains(alan.first))
            throw VeritabaniHatasi("no such column: " + (tablo + u'.' + alan.first).toStdString());
    return *t;
}

static QVariant metinYaDaYok(const QString &metin) { return metin.isNull() ? QVariant() : QVariant(metin); }

// A given id is looked up first, and a deleted row with that id counts as existing too. An id made
// here skips that check.
QFuture<QString> IslemKurucu::ekle(const QString &tablo, const Alanlar &alanlar, const QString &verilenId)
{
    const QString id = verilenId.isEmpty() ? YerelYazici::yeniId() : verilenId;
    return veritabani.isle([tablo, alanlar, id, verildi = !verilenId.isEmpty(), paket = paket](VtDosyasi &d) {
        const TabloTanimi &t = tanim(tablo, alanlar);
        if (verildi && d.satirOku(tablo, id))
            throw KuralHatasi("Bu kayıt zaten var; başka bir yerde işlenmiş olabilir.");

        Alanlar satir = alanlar;
        // Tables differ in which bookkeeping columns they have; one that the table lacks is passed
        // over.
        const auto koy = [&](const QString &ad, const QVariant &deger) {
            if (t.sira(ad) >= 0)
                satir.koy(ad, deger);
        };
        koy("id", id);
        koy("surum", 1);
        koy("senkron_sira", 0);
        koy("silindi", 0);
        koy("sirket_id", paket->baglam.sirketId);
        koy("cihaz_id", metinYaDaYok(paket->baglam.cihazId));
        koy("olusturan", metinYaDaYok(paket->baglam.kullaniciId));
        koy("olusturma", Bicim::isoAn(QDateTime::currentDateTime()));

        // This has to come before the row is written, as it throws for a locked date.
        kilitDenetle(d, *paket, tablo, "eklenemez", nullptr, &satir);
        d.satirYaz(tablo, satir);
        // The item starts from version 0, as there was no row before, and carries the caller's
        // fields without the bookkeeping columns set above.
        gidenKutusu::ekle(*paket, tablo, "ekle", id, 0, {{"alanlar", gonderilecek(alanlar)}});
        return id;
    });
}

QFuture<void> IslemKurucu::guncelle(const QString &tablo, const QString &id, const Alanlar &alanlar,
                                    Gonderilen gonderilen)
{
    return veritabani.isle([tablo, alanlar, id, gonderilen, paket = paket](VtDosyasi &d) {
        tanim(tablo, alanlar);
        const auto eski = d.satirOku(tablo, id);
        if (!eski)
            throw KuralHatasi(u"Kayıt bulunamadı: %1/%2"_s.arg(tablo, id));

        Alanlar onceki;
        Alanlar yeni;
        bool yalnizDurum = true;
        for (const auto &[ad, deger] : alanlar) {
            // Fields that already have the given value are dropped, so that the item names only
            // real changes.
            if (ortakSutunlar.contains(ad) || ayniDeger((*eski)[ad], deger))
                continue;
            onceki.append({ad, (*eski)[ad]});
            yeni.append({ad, deger});
            yalnizDurum &= durumAlanlari.contains(ad);
        }
        // Changes to status fields alone are allowed in a locked period. The flag also stays true
        // when nothing differs, so such a call does not fail on the lock.
        if (!yalnizDurum)
            kilitDenetle(d, *paket, tablo, "değiştirilemez", &*eski, &yeni);
        // The rest of a locked record stays as it is, and the service refuses even to be told of it: rightly of one
        // that it has never had, since what builds on that must not stand without it.
        const bool butun = gonderilen == Gonderilen::ButunSatir &&
                           (!eski->sayi(u"senkron_sira") || !kilitli(d, *paket, tablo, &*eski, &yeni));
        if (yeni.isEmpty() && !butun)
            return;

        // The item carries the version that the change was based on: a row at version 4 is stored
        // as 5 and sent with 4.
        const qint64 surum = eski->sayi(u"surum");
        Alanlar yazilacak = yeni;
        yazilacak.append({"surum", surum + 1});
        d.satirGuncelle(tablo, id, yazilacak);
        // The unchanged fields join the item with the same value before and after. The local row
        // was written above and does not get them again.
        if (butun) {
            for (const QString &ad : eski->sutunlar()) {
                if (ortakSutunlar.contains(ad) || yeni.bul(ad) || kendiBasina(*eski, ad))
                    continue;
                onceki.append({ad, (*eski)[ad]});
                yeni.append({ad, (*eski)[ad]});
            }
        }
        gidenKutusu::ekle(*paket, tablo, "guncelle", id, surum, {{"onceki", onceki}, {"alanlar", yeni}});
    });
}

// Deleting a record that does not exist does nothing, whereas changing one throws.
QFuture<void> IslemKurucu::sil(const QString &tablo, const QString &id)
{
    return veritabani.isle([tablo, id, paket = paket](VtDosyasi &d) {
        const auto eski = d.satirOku(tablo, id);
        if (!eski)
            return;
        kilitDenetle(d, *paket, tablo, "silinemez", &*eski, nullptr);
        gidenKutusu::sil(d, *paket, tablo, *eski);
    });
}

QFuture<QString> IslemKurucu::turevId(const QString &tablo, const Satir &kaynak, const QString &ayrim)
{
    return veritabani.isle([=](VtDosyasi &d) { return turevIdBul(d, tablo, kaynak, ayrim); });
}

QFuture<QStringList> IslemKurucu::turevIdler(const QString &tablo, const Satir &kaynak, int adet)
{
    return veritabani.isle([=](VtDosyasi &d) {
        QStringList idler;
        // The counter serves as the attempt number, and ids that any row has, even a deleted one,
        // are skipped. If attempt 0 is taken, a request for two ids gives those of attempts 1 and
        // 2.
        for (int sira = 0; idler.size() < adet; ++sira)
            if (const QString id = turevKimlik(kaynak, tablo, {}, sira); !d.satirOku(tablo, id))
                idler << id;
        return idler;
    });
}

// A deleted record is treated like a missing one: both throw with the caller's message.
QFuture<Satir> IslemKurucu::canli(const QString &tablo, const QString &id, const QString &yoksaMesaj)
{
    return veritabani.isle([=](VtDosyasi &d) {
        const auto satir = d.satirOku(tablo, id);
        if (!satir || satir->bayrak(u"silindi"))
            throw KuralHatasi(yoksaMesaj);
        return *satir;
    });
}

QFuture<bool> IslemKurucu::bagliVar(const QString &tablo, const QString &sutun, const QString &id)
{
    return veritabani.isle([=](VtDosyasi &d) {
        // Names of tables and columns cannot be bound as parameters, so they go into the text and
        // must come from the schema; the id is bound.
        const auto bagli =
            d.tek(u"SELECT 1 FROM %1 WHERE %2 = ? AND silindi = 0 LIMIT 1"_s.arg(tablo, sutun).toUtf8(), {id});
        return bagli.has_value();
    });
}

QFuture<bool> IslemKurucu::baskasindaVar(const QString &tablo, const QString &sutun, const QString &metin,
                                         const QString &kendisi)
{
    return veritabani.isle([=, sirket = sirketId()](VtDosyasi &d) {
        // `IS NOT` leaves out the record itself and still holds when the value compared with is
        // NULL, where `<>` would match no row.
        const QString sql = "SELECT 1 FROM %1 WHERE sirket_id = ? AND %2 = ? AND silindi = 0 AND id IS NOT ? LIMIT 1";
        return d.tek(sql.arg(tablo, sutun).toUtf8(), {sirket, metin, kendisi}).has_value();
    });
}

// ---------------------------------------------------------------- the write as a whole
Paket YerelYazici::yeniPaket(const QString &ozet, std::optional<int> oturumNo) const
{
    // The context is taken once, so the whole package keeps the same company, user and device. A
    // changed session or a read-only state throws here, before there is a package to write with.
    const YaziciBaglami b = baglam();
    if (oturumNo)
        oturumDenetle(*oturumNo);
    if (!b.saltOkunurMesaji.isEmpty())
        throw SaltOkunurHatasi(b.saltOkunurMesaji);
    return {b, ozet, {}, {}};
}

void YerelYazici::oturumDenetle(int oturumNo) const
{
    if (oturumNo != baglam().oturumNo)
        throw KuralHatasi("Bu sırada oturum veya şirket değişti; işlemin kalanı yapılmadı.");
}

QFuture<void> YerelYazici::kuyrugaYaz(const std::shared_ptr<Paket> &paket)
{
    // The job holds a share of the package, which therefore lives until it has been written.
    return veritabani.isle([paket](VtDosyasi &d) { gidenKutusu::yaz(d, *paket); });
}

QString YerelYazici::yeniId()
{
    std::array<quint32, 4> b{};
    QRandomGenerator::system()->fillRange(b.data(), b.size());
    const quint64 ms = quint64(QDateTime::currentMSecsSinceEpoch());
    // A UUID version 7: 48 bits of milliseconds come first, 32 in the first field and 16 in the
    // second, so ids from a later millisecond sort later. The masks make room for the version 7
    // and the variant bits, which leaves 74 random bits to tell apart ids of the same millisecond.
    const QUuid id(uint(ms >> 16), ushort(ms), ushort((b[1] & 0x0fff) | 0x7000), uchar((b[2] & 0x3f) | 0x80),
                   uchar(b[2] >> 8), uchar(b[2] >> 16), uchar(b[2] >> 24), uchar(b[3]), uchar(b[3] >> 8),
                   uchar(b[3] >> 16), uchar(b[3] >> 24));
    return id.toString(QUuid::WithoutBraces);
}

// Explicit instantiations for the two kinds of result, none and a text such as an id.
template Gorev<> YerelYazici::yurut(QString, std::function<Gorev<>(IslemKurucu &)>, std::optional<int>);
template Gorev<QString> YerelYazici::yurut(QString, std::function<Gorev<QString>(IslemKurucu &)>, std::optional<int>);
