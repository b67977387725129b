/*
 * Writes the rows of one sample company and runs its year. The constructor makes the tables and
 * opens one transaction; the areas then write rows through ekle and register events, yiliYaz moves
 * `an` from day to day and calls them, and bitir commits and builds the indexes. Ids come from
 * `an` and a seeded generator, document numbers from counters, so the order of calls decides what
 * is written.
 */
#include "ornek.h"

#include "../numara_serileri.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;
using namespace servis;

static const QString kullaniciId = u"0192a000-0000-7000-8000-000000000001"_s;

// The schema without its company indexes: those are made when all rows are there.
static void tablolariKur(VtDosyasi &vt)
{
    vt.komut("PRAGMA journal_mode = OFF; PRAGMA synchronous = OFF; PRAGMA cache_size = -65536");
    for (const TabloTanimi &t : sema::tablolar())
        vt.komut(t.kur());
    vt.komut("PRAGMA user_version = " + QByteArray::number(sema::surum));
    vt.degisenler.toplu = true; // nobody watches
}

// Lays the id out as a UUID of version 7: 48 bits of milliseconds first, so that ids sort by time,
// then 24 bits of `ilk` and 48 of `son`.
static QString hamId(quint64 an, quint64 ilk, quint64 son)
{
    return QString::asprintf("%08x-%04x-7%03x-8%03x-%012llx", uint(an >> 16), uint(an & 0xffff), uint(ilk & 0xfff),
                             uint(ilk >> 12 & 0xfff), son & 0xffffffffffff);
}

Ornek::Ornek(const QString &dosya, const OrnekKimligi &kimlik, const OrnekAyari &ayar, int yuzde)
    : vt(dosya, false)
    , kimlik(kimlik)
    , ayar(ayar)
    , yuzde(yuzde)
    , sirketId(hamId(0x01920000'0000, ayar.tohum, kimlik.kod.toUInt()))
    , an(ayar.gun.addYears(-1), QTime(8, 30), Qt::UTC)
    , uretec(ayar.tohum + kimlik.kod.toUInt())
{
    tablolariKur(vt);
    vt.komut("BEGIN");
}

QString Ornek::yeniId()
{
    // Drawn in its own statement: C++ leaves the order in which arguments are evaluated open, and
    // two draws in one call could change places between compilers.
    const quint64 ilk = uretec();
    return hamId(quint64(an.toMSecsSinceEpoch()), ilk, uretec());
}

QString Ornek::ekle(const QString &tablo, Alanlar alanlar)
{
    const TabloTanimi *t = sema::tablo(tablo);
    QString id = alanlar.deger(u"id").toString();
    if (id.isEmpty() && t->sira(u"id"_s) >= 0) {
        id = yeniId();
        alanlar.append({u"id"_s, id});
    }
    alanlar.append({u"sirket_id"_s, sirketId});
    alanlar.append({u"senkron_sira"_s, ++sira});
    alanlar.append({u"olusturan"_s, kullaniciId});
    alanlar.append({u"olusturma"_s, Bicim::isoAn(an.addMSecs(sira % 1000))});
    vt.satirYaz(tablo, alanlar);
    return id;
}

QStringList Ornek::gruplar(const QString &modul, const QStringList &adlar)
{
    QStringList idler;
    for (const QString &ad : adlar)
        idler << ekle(u"gruplar"_s, {{u"modul"_s, modul},
                                     {u"seviye"_s, int(idler.size()) + 1},
                                     {u"ust_id"_s, idler.isEmpty() ? QVariant() : idler.last()},
                                     {u"ad"_s, ad}});
    return idler;
}

void Ornek::guncelle(const QString &tablo, const QString &id, Alanlar alanlar)
{
    alanlar.append({u"senkron_sira"_s, ++sira});
    alanlar.append({u"surum"_s, 2});
    vt.satirGuncelle(tablo, id, alanlar);
}

void Ornek::yiliYaz()
{
    for (QDate gun = an.date(); gun <= ayar.gun; gun = gun.addDays(1)) {
        // The day's list is a copy, so events may register others while it runs. One asked for on
        // the running day itself is not called, and goes with the remove below.
        QList<Olay> bugun = olaylar.values(gun) + ayliklar.values(gun.day());
        if (gun.dayOfWeek() != Qt::Sunday || gun == ayar.gun)
            bugun += gunlukler;
        an = QDateTime(gun, QTime(8, 30), Qt::UTC);
        for (const Olay &olay : std::as_const(bugun))
            olay();
        olaylar.remove(gun);
    }
}

OrnekCari &Ornek::musteri()
{
    const int n = int(musteriler.size()) - 1;
    // The product of two draws leans towards the front: with n = 100, two draws of 50 give 25,
    // thus index 26. Index 0 is never drawn, and there must be at least two customers.
    return musteriler[1 + qint64(sec(n)) * sec(n) / n];
}

OrnekCari &Ornek::enAlacakli()
{
    return *std::ranges::min_element(tedarikciler, {},
                                     [](const OrnekCari &c) { return c.doviz.isEmpty() ? c.bakiye : 0; });
}

void Ornek::bitir()
{
    vt.komut("COMMIT");
    for (const TabloTanimi &t : sema::tablolar())
        if (const QByteArray dizin = t.dizin(); !dizin.isEmpty())
            vt.komut(dizin);
}

QString Ornek::numara(const char *belgeTur)
{
    for (const NumaraSerisi &seri : numaraSerileri) {
        if (qstrcmp(seri.belgeTur, belgeTur) != 0)
            continue;
        QString anahtar = QLatin1String(seri.onek);
        if (seri.yilli)
            anahtar += QString::number(an.date().year());
        // The key holds the year for series that have one, so those start again at 1 each year.
        return anahtar + QString::number(++sayaclar[anahtar]).rightJustified(seri.hane, u'0');
    }
    throw std::logic_error(std::string("no such series: ") + belgeTur);
}

int Ornek::gunluk(int yilda)
{
    constexpr int gunler = 300 * 100;
    const int pay = yilda * yuzde;
    // With 250 a year at 100 per cent, `pay` is 25'000: none for certain, and one with a chance of
    // 25'000 in 30'000, which makes 250 over 300 working days.
    return pay / gunler + (sec(gunler) < pay % gunler);
}

qint64 Ornek::kur(QStringView doviz) const
{
    const qint64 gun = ayar.gun.addYears(-1).daysTo(an.date());
    const qint64 taban = doviz == u"GBP" ? 524'000 : doviz == u"EUR" ? 451'000 : 389'000;
    return taban + gun * 160 + (gun * 7919 % 97 - 48) * 25;
}

static QString ondalik(qint64 sayi, int basamak, int sifir)
{
    const QString metin = QString::number(std::abs(sayi)).rightJustified(basamak + 1, u'0');
    return (sayi < 0 ? u"-"_s : QString()) + metin.chopped(basamak) + u'.' + metin.right(basamak) +
           QString(sifir, u'0');
}

QString Ornek::tl(qint64 kurus) { return ondalik(kurus, 2, 0); }
QString Ornek::miktar(qint64 binde) { return ondalik(binde, 3, 1); }
QString Ornek::kg(qint64 binde) { return ondalik(binde, 3, 0); }
QString Ornek::fiyat(qint64 kurus) { return ondalik(kurus, 2, 4); }
QString Ornek::birimFiyat(qint64 kurus, qint64 binde)
{
    // Half the divisor is added to round: 10'000 kuruş over 3000 gives 33'333'333, thus
    // "33.333333". `binde` must not be zero.
    return ondalik((kurus * 10'000'000 + binde / 2) / binde, 6, 0);
}

QString Ornek::kurMetni(qint64 onBinde) { return ondalik(onBinde, 4, 2); }
