/*
 * Turns decimals and dates into display or storage texts and back. Amounts start from the exact
 * point text of Ondalik::m and are then regrouped with dots and a comma, so no binary fraction
 * comes in. The overloads for QVariant first read the value with ondalikCoz or tarihCoz and give
 * an empty text when that fails.
 */
#include "bicim.h"

#include <QRegularExpression>

static constexpr QChar eksi(0x2212);

// Dots between groups of three digits, from the end of the whole part.
static QString grupla(QString rakamlar)
{
    // 1234567 gets its dots at 4 and then at 1: 1.234.567. Stopping before 0 keeps 123 from
    // becoming .123.
    for (qsizetype i = rakamlar.size() - 3; i > 0; i -= 3)
        rakamlar.insert(i, u'.');
    return rakamlar;
}

QString Bicim::tutar(const Ondalik &deger, int ondalik)
{
    QString metin = deger.m(ondalik);
    const bool negatif = metin.startsWith(u'-');
    // The sign must be off before grouping, or it would count as a digit and -123 would become
    // -.123.
    if (negatif)
        metin.remove(0, 1);
    const qsizetype nokta = metin.indexOf(u'.');
    // Without a point nokta is -1, and left(-1) gives the whole text.
    QString sonuc = grupla(metin.left(nokta));
    if (nokta >= 0)
        sonuc += u',' + metin.mid(nokta + 1);
    return negatif ? eksi + sonuc : sonuc;
}

QString Bicim::tutar(const QVariant &deger, int ondalik)
{
    const auto sayi = ondalikCoz(deger);
    return sayi ? tutar(*sayi, ondalik) : QString();
}

QString Bicim::miktar(const Ondalik &deger)
{
    const QString metin = tutar(deger, 4);
    qsizetype son = metin.size();
    // With four places there is always a comma to stop at, so zeros of the whole part stay:
    // 1.200,0000 gives 1.200 and 12,5000 gives 12,5.
    while (metin[son - 1] == u'0')
        --son;
    return metin.left(metin[son - 1] == u',' ? son - 1 : son);
}

QString Bicim::miktar(const QVariant &deger)
{
    const auto sayi = ondalikCoz(deger);
    return sayi ? miktar(*sayi) : QString();
}

QString Bicim::sayi(qint64 sayi)
{
    const QString metin = QString::number(sayi);
    // Cutting the sign off the text, rather than negating the number, also works for the smallest
    // qint64.
    return sayi < 0 ? u'-' + grupla(metin.mid(1)) : grupla(metin);
}

QString Bicim::tarih(const QVariant &deger)
{
    const QDateTime an = tarihCoz(deger);
    // The day is taken as written, without a change to local time: 2024-03-05T22:30Z gives
    // 05.03.2024 everywhere.
    return an.isValid() ? an.date().toString(u"dd.MM.yyyy") : QString();
}

QString Bicim::tarihSaat(const QVariant &deger)
{
    const QDateTime an = tarihCoz(deger).toLocalTime();
    return an.isValid() ? an.toString(u"dd.MM.yyyy HH:mm") : QString();
}

QString Bicim::sunucuTarih(QDate tarih) { return tarih.toString(Qt::ISODate); }

QString Bicim::isoGun(QDate tarih) { return QString::number(tarih.year()) + tarih.toString(u"-MM-dd"); }

QString Bicim::isoAn(const QDateTime &an) { return an.toString(u"yyyy-MM-dd'T'HH:mm:ss.zzz"); }

std::optional<Ondalik> Bicim::ondalikCoz(const QVariant &deger)
{
    if (deger.isNull())
        return {};
    QString metin = deger.toString().trimmed().replace(eksi, u'-');
    // Only a comma makes dots thousands marks: 1.234,50 is read as 1234.50, but 1.234 as one and a
    // bit.
    if (metin.contains(u','))
        metin.remove(u'.').replace(u',', u'.');
    return Ondalik::coz(metin);
}

static QDateTime isoCoz(const QString &metin)
{
    static const QRegularExpression desen(
        "^([+-]?\\d{4,6})-?(\\d\\d)-?(\\d\\d)"
        "(?:[ T](\\d\\d)(?::?(\\d\\d)(?::?(\\d\\d)(?:[.,](\\d+))?)?)?( ?[zZ]| ?([+-])(\\d\\d)(?::?(\\d\\d))?)?)?$");
    const auto e = desen.match(metin);
    const auto sayi = [&](int i) { return e.capturedView(i).toInt(); };
    const QDate gun(sayi(1), sayi(2), sayi(3));
    // Groups that are absent count as 0. The fraction is filled up or cut to milliseconds: .5 is
    // 500, .123456 is 123.
    const QTime saat(sayi(4), sayi(5), sayi(6), e.captured(7).leftJustified(3, u'0', true).toInt());
    if (!e.hasMatch() || !gun.isValid() || !saat.isValid())
        return {};
    if (e.capturedView(8).isEmpty()) // on some days the clocks have skipped midnight
        return saat == QTime(0, 0) ? gun.startOfDay() : QDateTime(gun, saat);
    // Seconds ahead of UTC, taken off to get there: 14:00+03:00 has 10800 and becomes 11:00 UTC.
    // For Z all parts are empty, which gives 0.
    const int kayma = (sayi(10) * 60 + sayi(11)) * (e.capturedView(9) == u'-' ? -60 : 60);
    return QDateTime(gun, saat, Qt::UTC).addSecs(-kayma);
}

QDateTime Bicim::tarihCoz(const QVariant &deger)
{
    if (deger.typeId() == QMetaType::QDateTime)
        return deger.toDateTime();
    if (deger.typeId() == QMetaType::QDate)
        return deger.toDate().startOfDay();
    const QString metin = deger.toString().trimmed();
    static const QRegularExpression desen("^(\\d{1,2})\\.(\\d{1,2})\\.(\\d{4})$");
    if (const auto e = desen.match(metin); e.hasMatch()) {
        // Days and months beyond the calendar carry over.
        const QDate yil(e.capturedView(3).toInt(), 1, 1);
        // Counting from 1 January, 31.02.2024 goes to 1 February and then 30 days on, to 2 March.
        // Months are added first, while the day is 1, so that no short month clips it.
        return yil.addMonths(e.capturedView(2).toInt() - 1).addDays(e.capturedView(1).toInt() - 1).startOfDay();
    }
    return isoCoz(metin);
}

QString bakiyeMetni(const Ondalik &bakiye)
{
    if (bakiye.sifir())
        return Bicim::tutar(bakiye);
    // The letter takes the place of the minus sign: -5 gives 5,00 A.
    return Bicim::tutar(bakiye.mutlak()) + (bakiye.negatif() ? " A" : " B");
}

QString simdiStr() { return QDateTime::currentDateTime().toString(u"yyyy-MM-dd HH:mm:ss"); }
