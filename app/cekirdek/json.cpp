#include "json.h"

#include <QLocale>

#include <cmath>
#include <stdexcept>

void json::metinYaz(QByteArray &cikti, QStringView metin)
{
    static constexpr char onalti[] = "0123456789abcdef";
    cikti += '"';
    const QByteArray utf8 = metin.toUtf8();
    for (const char c : utf8) {
        switch (c) {
        case '"':
            cikti += "\\\"";
            break;
        case '\\':
            cikti += "\\\\";
            break;
        case '\n':
            cikti += "\\n";
            break;
        case '\r':
            cikti += "\\r";
            break;
        case '\t':
            cikti += "\\t";
            break;
        default:
            if (uchar(c) < 0x20) {
                cikti += "\\u00";
                cikti += onalti[uchar(c) >> 4];
                cikti += onalti[uchar(c) & 15];
            } else {
                cikti += c;
            }
        }
    }
    cikti += '"';
}

void json::degerYaz(QByteArray &cikti, const QVariant &deger)
{
    if (deger.isNull()) {
        cikti += "null";
        return;
    }
    switch (deger.typeId()) {
    case QMetaType::Bool:
        cikti += deger.toBool() ? "true" : "false";
        return;
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong:
    case QMetaType::ULongLong:
        cikti += QByteArray::number(deger.toLongLong());
        return;
    case QMetaType::Double:
        if (!std::isfinite(deger.toDouble()))
            throw std::invalid_argument("a number without a JSON form");
        cikti += QByteArray::number(deger.toDouble(), 'g', QLocale::FloatingPointShortest);
        return;
    case QMetaType::QString:
        metinYaz(cikti, deger.toString());
        return;
    default:
        throw std::invalid_argument("a value without a JSON form");
    }
}

QByteArray json::nesne(const Alanlar &alanlar)
{
    QByteArray sonuc = "{";
    for (const auto &[ad, deger] : alanlar) {
        if (sonuc.size() > 1)
            sonuc += ',';
        metinYaz(sonuc, ad);
        sonuc += ':';
        degerYaz(sonuc, deger);
    }
    return sonuc + '}';
}
