/*
 * Keeps one table with a row for each kind of document and answers questions about kinds from it.
 * Each question looks its row up through tanim(), and the broader ones are put together from the
 * narrower: satisTuru() from ciroTuru() and satisYonu(), senaryoluTur() from satisTuru() and
 * fisTuru(). An unknown code gets a stand-by row instead of an error, so callers need no check of
 * their own.
 */
#include "fatura_turleri.h"

namespace {
enum Cins { olagan, fis, masraf, mustahsil };

struct TurTanimi {
    QString kod;
    QString ad;
    BelgeGrubu grup = BelgeGrubu::fatura;
    bool satisYonu = false;
    QStringList hedefler = {};
    QString yetki = {}; // the part of its rights before the action
    Cins cins = olagan;
};
} // namespace

static const QList<TurTanimi> &turTanimlari()
{
    // The order of the rows is the order of belgeTurleri() and of the lists made from it. A row
    // that leaves out its last value is of the ordinary sort.
    static const QList<TurTanimi> hepsi{
        {"satis_faturasi", "Satış Faturası", BelgeGrubu::fatura, true, {}, "fatura.satis"},
        {"alis_faturasi", "Alış Faturası", BelgeGrubu::fatura, false, {}, "fatura.alis"},
        {"masraf_faturasi", "Masraf Faturası", BelgeGrubu::fatura, false, {}, "fatura.masraf", masraf},
        {"satis_fisi", "Satış Fişi", BelgeGrubu::fatura, true, {}, "fatura.fis", fis},
        {"mustahsil_makbuzu", "Müstahsil Makbuzu", BelgeGrubu::fatura, false, {}, "fatura.alis", mustahsil},
        {"satis_irsaliyesi", "Satış İrsaliyesi", BelgeGrubu::irsaliye, true, {"satis_faturasi"}, "irsaliye"},
        {"alis_irsaliyesi", "Alış İrsaliyesi", BelgeGrubu::irsaliye, false, {"alis_faturasi"}, "irsaliye"},
        {"alinan_siparis",
         "Alınan Sipariş",
         BelgeGrubu::siparis,
         true,
         {"satis_irsaliyesi", "satis_faturasi"},
         "siparis"},
        {"verilen_siparis",
         "Verilen Sipariş",
         BelgeGrubu::siparis,
         false,
         {"alis_irsaliyesi", "alis_faturasi"},
         "siparis"},
        {"verilen_teklif", "Verilen Teklif", BelgeGrubu::teklif, true, {"alinan_siparis"}, "teklif"},
        {"alinan_teklif", "Alınan Teklif", BelgeGrubu::teklif, false, {"verilen_siparis"}, "teklif"},
        {"servis_fisi", "Servis Fişi", BelgeGrubu::servis, true, {"satis_faturasi"}, "servis"},
    };
    return hepsi;
}

static const TurTanimi &tanim(const QString &tur)
{
    // The group stays at its default, invoice, and the empty code is what tells this row from a
    // real one. Its rights are those of a slip.
    static const TurTanimi bilinmeyen{.kod = {}, .ad = {}, .yetki = "fatura.fis"};
    const auto bulunan = std::ranges::find(turTanimlari(), tur, &TurTanimi::kod);
    // Both results are static, so callers may hold references into the row.
    return bulunan == turTanimlari().end() ? bilinmeyen : *bulunan;
}

QStringList belgeTurleri()
{
    QStringList kodlar;
    for (const TurTanimi &t : turTanimlari())
        kodlar << t.kod;
    return kodlar;
}

BelgeGrubu BelgeGrubu::turden(const QString &tur) { return tanim(tur).grup; }

QString BelgeGrubu::baslik() const
{
    static const QString basliklar[] = {"Fatura", "İrsaliye", "Sipariş", "Teklif", "Servis"};
    // Indexed by the value of the enum: the titles must stand in the order of Grup, and a new
    // group needs one here.
    return basliklar[grup];
}

QStringList BelgeGrubu::turler() const
{
    QStringList sonuc = belgeTurleri();
    sonuc.removeIf([this](const QString &tur) { return turden(tur) != grup; });
    return sonuc;
}

QString faturaTurAdi(const QString &tur)
{
    const QString &ad = tanim(tur).ad;
    return ad.isEmpty() ? tur : ad;
}

bool satisYonu(const QString &tur) { return tanim(tur).satisYonu; }
// Relies on the order of Grup: orders, quotations and service slips come after invoices and
// dispatch notes. A group added in between would change the answer.
bool hareketsizTur(const QString &tur) { return tanim(tur).grup >= BelgeGrubu::siparis; }
bool irsaliyeTuru(const QString &tur) { return tanim(tur).grup == BelgeGrubu::irsaliye; }
// An unknown code also falls into the invoice group; the test for an empty code keeps it out here,
// and so out of satisTuru(), kdvliTur() and what builds on them.
bool ciroTuru(const QString &tur) { return !tanim(tur).kod.isEmpty() && tanim(tur).grup == BelgeGrubu::fatura; }
bool satisTuru(const QString &tur) { return ciroTuru(tur) && satisYonu(tur); }
bool fisTuru(const QString &tur) { return tanim(tur).cins == fis; }
bool senaryoluTur(const QString &tur) { return satisTuru(tur) && !fisTuru(tur); }
bool masrafTuru(const QString &tur) { return tanim(tur).cins == masraf; }
bool mustahsilTuru(const QString &tur) { return tanim(tur).cins == mustahsil; }
bool kdvliTur(const QString &tur) { return ciroTuru(tur) && !mustahsilTuru(tur); }
// Leaves the purchase and the expense invoice.
bool tedarikciNoluTur(const QString &tur) { return kdvliTur(tur) && !satisYonu(tur); }
QStringList donusumHedefleri(const QString &tur) { return tanim(tur).hedefler; }

// What is sold comes first, as in the conditions of the indexes: SQLite uses one only for a list that says the same.
QByteArray turListesi(bool (*soru)(const QString &tur))
{
    QStringList turler = belgeTurleri();
    turler.removeIf([soru](const QString &tur) { return !soru(tur); });
    // Stable, so that both halves keep the order of the table: kdvliTur gives ('satis_faturasi',
    // 'satis_fisi', 'alis_faturasi', 'masraf_faturasi').
    std::ranges::stable_partition(turler, satisYonu);
    // When no kind matches, this gives (''), which is still valid SQL.
    return "('" + turler.join("', '").toUtf8() + "')";
}

QString durumAlani(const QString &tur)
{
    switch (BelgeGrubu::turden(tur)) {
    case BelgeGrubu::siparis:
        return "siparis";
    case BelgeGrubu::teklif:
        return "teklif";
    case BelgeGrubu::servis:
        return "servis";
    default:
        return {};
    }
}

FaturaYetkileri faturaYetkileri(const QString &tur)
{
    const QString &y = tanim(tur).yetki;
    const QString olustur = y + ".olustur";
    if (y == "fatura.fis") // a right to create them is all that there is
        return {olustur, olustur, olustur, olustur};
    // Viewing has a right of its own; whoever may create them may also change and delete them.
    if (y == "fatura.masraf")
        return {y + ".goruntule", olustur, olustur, olustur};
    return {y + ".goruntule", olustur, y + ".duzenle", y + ".sil"};
}
