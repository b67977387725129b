#include "yazici_sayfasi.h"

#include "cekirdek/hatalar.h"
#include "temel/bicim.h"

#include <QPrinter>
#include <QPrinterInfo>

static QSizeF mm(const QPageSize &kagit) { return kagit.size(QPageSize::Millimeter); }

// The nearest in width, and of those the shortest that holds it all, or else the longest.
static QPageSize seritKagidi(const QList<QPageSize> &kagitlar, QSizeF gereken)
{
    return *std::ranges::min_element(kagitlar, {}, [=](const QPageSize &k) {
        const bool kisa = mm(k).height() < gereken.height();
        return std::tuple(qRound(qAbs(mm(k).width() - gereken.width())), kisa, mm(k).height() * (kisa ? -1 : 1));
    });
}

static QPageSize kendiKagidi(const QList<QPageSize> &kagitlar, QSizeF gereken)
{
    for (const QPageSize &k : kagitlar)
        if (const QSizeF fark = mm(k) - gereken; qAbs(fark.width()) < 1 && qAbs(fark.height()) < 1)
            return k;
    throw MesajliHata(QString("Yazıcı %1 × %2 mm kâğıt tanımıyor. Belgeye başka bir kâğıt seçin veya bu kâğıdı"
                              " yazıcının ayarlarında tanımlayın.")
                          .arg(qRound(gereken.width()))
                          .arg(qRound(gereken.height())));
}

void sayfayiVer(QPrinter &yazici, const BaskiBelgesi &belge)
{
    // All at once, as a layout, it would be refused where only its size or its margins are unknown.
    const auto ver = [&](const QPageSize &kagit) {
        yazici.setPageSize(kagit);
        yazici.setPageOrientation(belge.sayfa.orientation());
        QPageLayout sayfa = yazici.pageLayout();
        sayfa.setUnits(QPageLayout::Point);
        QMarginsF kenar = belge.sayfa.margins(QPageLayout::Point);
        // What stands for the roll may be the part of it that can be printed on, or far wider.
        if (const double fazla = sayfa.fullRect().width() - belge.sayfa.fullRect(QPageLayout::Point).width();
            belge.uzat)
            kenar += fazla < 0 ? QMarginsF(fazla / 2, 0, fazla / 2, 0) : QMarginsF(0, 0, fazla, 0);
        yazici.setPageMargins(kenar | sayfa.minimumMargins(), QPageLayout::Point);
    };
    const QPageSize istenen = belge.sayfa.pageSize();
    const QPrinterInfo bilgi(yazici);
    const QList<QPageSize> kagitlar = bilgi.supportsCustomPageSizes() ? QList<QPageSize>() : bilgi.supportedPageSizes();
    if (!kagitlar.isEmpty()) {
        ver(belge.uzat ? seritKagidi(kagitlar, mm(istenen)) : kendiKagidi(kagitlar, mm(istenen)));
        return;
    }
    ver(istenen);
    if (!belge.uzat)
        return;
    QSizeF boyut = belge.uzat(yazici.pageLayout()).pageSize().size(QPageSize::Point);
    if (const double enUzun = bilgi.maximumPhysicalPageSize().size(QPageSize::Point).height(); enUzun > 0)
        boyut.setHeight(std::min(boyut.height(), enUzun));
    ver(QPageSize(boyut, QPageSize::Point, {}, QPageSize::ExactMatch));
}
