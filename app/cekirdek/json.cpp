#include "json.h"

#include <QJsonDocument>
#include <QJsonObject>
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

std::optional<Alanlar> json::uyeler(const QByteArray &metin)
{
    if (!QJsonDocument::fromJson(metin).isObject())
        return std::nullopt;

    // The text is valid, so commas between the outer braces part the members. Each is then read as an object of one.
    Alanlar sonuc;
    int derinlik = 0;
    bool dizgide = false;
    qsizetype bas = 0;
    for (qsizetype i = 0; i < metin.size(); ++i) {
        const char c = metin[i];
        if (dizgide) {
            if (c == '\\')
                ++i;
            else
                dizgide = c != '"';
            continue;
        }
        dizgide = c == '"';
        if ((c == '{' || c == '[') && ++derinlik == 1)
            bas = i + 1;
        const bool kapandi = c == '}' || c == ']';
        if ((c == ',' && derinlik == 1) || (kapandi && --derinlik == 0)) {
            const QJsonObject uye = QJsonDocument::fromJson('{' + metin.mid(bas, i - bas) + '}').object();
            for (auto u = uye.begin(); u != uye.end(); ++u)
                sonuc.koy(u.key(), u.value().toVariant());
            bas = i + 1;
        }
    }
    return sonuc;
}

bool json::bayrak(const QJsonValue &deger) { return deger.toBool() || deger.toInt() == 1 || deger.toString() == "1"; }
