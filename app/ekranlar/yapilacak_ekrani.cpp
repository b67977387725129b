/*
 * Builds a placeholder page for its route, with the phase of the plan that faz gives for it. The
 * session watcher hands the user's menu to goster, which rebuilds the whole page each time,
 * because the title, icon and colour depend on that menu.
 */
#include "yapilacak_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "kabuk/sekme_yoneticisi.h"
#include "ortak/bilesenler/sayfa.h"

using namespace Qt::StringLiterals;

int YapilacakEkrani::faz(const QString &rota)
{
    static const std::pair<QString, int> fazlar[] = {
        {"/edonusum", 5},    {"/banka", 6},     {"/cek-senet", 6}, {"/depo", 6},  {"/irsaliye", 6},
        {"/siparis", 6},     {"/teklif", 6},    {"/servis", 6},    {"/doviz", 6}, {"/raporlar", 7},
        {"/hizli-satis", 7}, {"/pazaryeri", 8}, {"/eticaret", 8},  {"/kargo", 8},
    };
    // The slash keeps similar names apart: "/banka/hesap" gives 6, but "/bankalar" matches nothing
    // and gives 3.
    for (const auto &[yol, faz] : fazlar)
        if (rota == yol || rota.startsWith(yol + u'/'))
            return faz;
    return 3;
}

YapilacakEkrani::YapilacakEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    oturumSaglayici(kap).izle(
        this, [this](const OturumDurumu &d) { goster(d.bilgi ? d.bilgi->menu() : QList<MenuGrubu>()); });
}

void YapilacakEkrani::goster(const QList<MenuGrubu> &menu)
{
    QString baslik; // what opened it has named it where the user's menu lacks it
    // The name of the open tab is only the fallback; a menu entry with this route replaces it
    // below.
    for (const Sekme &s : sekmeSaglayici(kap).deger().sekmeler)
        if (s.rota == rota)
            baslik = s.ad;
    QString altBaslik;
    QString ikon;
    QString renk;
    for (const MenuGrubu &g : menu) {
        const auto ogeler = g.ogeler();
        const auto oge =
            std::find_if(ogeler.begin(), ogeler.end(), [&](const MenuOgesi &o) { return o.rota() == rota; });
        if (oge == ogeler.end())
            continue;
        baslik = oge->ad();
        altBaslik = g.grup() + " › " + oge->ad();
        ikon = g.ikon();
        renk = g.renk();
        break;
    }
    if (ikon.isEmpty())
        ikon = "belge";

    // setLayout does nothing while a layout is still installed, so the old one goes first.
    // Deleting a layout leaves its widgets alive, so the direct children are deleted separately.
    delete layout();
    qDeleteAll(findChildren<QWidget *>(QString(), Qt::FindDirectChildrenOnly));
    setLayout(sutun({
        new SayfaBasligi(*this, {.baslik = baslik, .altBaslik = altBaslik, .ikon = ikon, .renk = R::hex(renk)}),
        esnek(new BosDurum({.baslik = u"Bu ekran Faz %1'te eklenecek"_s.arg(faz(rota)),
                            .aciklama = "Modül paketinizde açık ve yetkiniz var; ekran ve iş kuralları geliştirme "
                                        "planına göre ilgili fazda bu sekmede açılacak.",
                            .ikon = ikon})),
    }));
}
