// Documents behind a link that opens for everybody: the one in the books as it stands, or a file that was uploaded.
#include "cekirdek/senkron/yerel_yazici.h"
#include "moduller/fatura/fatura_turleri.h"
#include "servis.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;
using namespace servis;

// The space is not in the base64 alphabet, so the text of an uploaded file can't start with this
// mark and be taken for a document.
static const QString belgeIsareti = u"belge "_s; // before its id; anything else that is shared is a file in base64

// Draws a fresh id at each call, so sharing one document twice gives two links that both lead to
// it.
static Cevap paylas(const Cagri &c, const QString &ne)
{
    const QString id = YerelYazici::yeniId();
    c.defter->vt.ayarYaz("paylasim:"_L1 + id, ne);
    return QJsonObject{{"adres", QString(c.istek.kok + "paylasim/"_L1 + id)}};
}

static Cevap belgePaylas(Servis &, const Cagri &c)
{
    const QString id = c.veri["belge_id"].toString();
    // A document that is deleted or unknown in these books gets a null address instead of an
    // error.
    const auto belge = c.defter->vt.tek("SELECT 1 FROM belgeler WHERE id = ? AND silindi = 0", {id});
    return belge ? paylas(c, belgeIsareti + id) : QJsonObject{{"adres", QJsonValue()}};
}

static Cevap pdfPaylas(Servis &, const Cagri &c)
{
    const QByteArray &govde = c.istek.govde;
    // A multipart body opens with its boundary line, and the same line after a line break ends a
    // part: a body that begins with --abc gives CR LF --abc here.
    const QByteArray sinir = "\r\n" + govde.left(govde.indexOf("\r\n"));
    const qsizetype alan = govde.indexOf("name=\"pdf\"");
    // The headers of the part end at the first empty line; the 4 steps over its two line breaks to
    // the first byte of the file.
    const qsizetype bas = govde.indexOf("\r\n\r\n", alan) + 4;
    const QByteArray pdf = govde.mid(bas, govde.indexOf(sinir, bas) - bas);
    // A missing field is noticed as late as here, because the slice above can be taken with any
    // positions and then just doesn't hold a PDF.
    if (alan < 0 || !pdf.startsWith("%PDF") || c.istek.sorgu.queryItemValue(u"ad"_s).isEmpty())
        throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"PDF dosyası veya adı eksik."_s);
    // Settings hold text, so the bytes are kept as base64 and ac() decodes them.
    return paylas(c, QString::fromLatin1(pdf.toBase64()));
}

// Reads the document at the moment the link is opened, so later changes in the books show on the
// page. An uploaded file stays as it was sent.
static QByteArray belgeSayfasi(Defter &defter, const QString &id)
{
    const Satir belge = defter.vt.satirOku(u"belgeler"_s, id).value_or(Satir());
    const QString baslik = faturaTurAdi(belge.metin("tur")) + u' ' + belge.metin("belge_no");
    QString govde;
    for (const Satir &s : defter.vt.oku(
             "SELECT ad, miktar, birim FROM belge_satirlari WHERE belge_id = ? AND silindi = 0 ORDER BY sira", {id}))
        govde += u"<li>%1: %2 %3</li>"_s.arg(s.metin("ad").toHtmlEscaped(), Bicim::miktar(s["miktar"]),
                                             s.metin("birim").toHtmlEscaped());
    // One arg() call fills all the places in a single pass, so a %2 typed into a product name
    // stays text. %1 is used twice, for the title and the heading.
    return u"<!doctype html><meta charset=utf-8><title>%1</title><h1>%1</h1><ul>%2</ul><p>%3 TL</p>"_s
        .arg(baslik.toHtmlEscaped(), govde, Bicim::tutar(belge["genel_toplam"]))
        .toUtf8();
}

static Cevap ac(Servis &servis, const Cagri &c)
{
    // The link doesn't tell whose books it belongs to, so each of them is asked for the id until
    // one knows it.
    for (const auto &defter : servis.defterler) {
        const QString ne = defter->vt.ayarOku("paylasim:"_L1 + c.parca);
        if (ne.startsWith(belgeIsareti))
            return {belgeSayfasi(*defter, ne.mid(belgeIsareti.size())), "text/html; charset=utf-8"};
        if (!ne.isEmpty())
            return {QByteArray::fromBase64(ne.toLatin1()), "application/pdf"};
    }
    throw ServisHatasi(404, u"BULUNAMADI"_s, u"Bu bağlantı geçersiz."_s);
}

QList<Uc> servis::paylasimUclari()
{
    return {
        {"POST", u"belge-paylas"_s, Uc::sirkete, belgePaylas},
        {"POST", u"belge-paylas/pdf"_s, Uc::sirkete, pdfPaylas},
        {"GET", u"paylasim/*"_s, Uc::herkese, ac},
    };
}
