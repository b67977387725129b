#include "yapilacak_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "kabuk/sekme_yoneticisi.h"
#include "ortak/bilesenler/sayfa.h"

using namespace Qt::StringLiterals;

int YapilacakEkrani::faz(const QString &rota)
{
    static const std::pair<QLatin1String, int> fazlar[] = {
        {"/edonusum"_L1, 5},    {"/banka"_L1, 6},     {"/cek-senet"_L1, 6}, {"/depo"_L1, 6},  {"/irsaliye"_L1, 6},
        {"/siparis"_L1, 6},     {"/teklif"_L1, 6},    {"/servis"_L1, 6},    {"/doviz"_L1, 6}, {"/raporlar"_L1, 7},
        {"/hizli-satis"_L1, 7}, {"/pazaryeri"_L1, 8}, {"/eticaret"_L1, 8},  {"/kargo"_L1, 8},
    };
    for (const auto &[yol, faz] : fazlar)
        if (rota == yol || rota.startsWith(yol + '/'_L1))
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
        altBaslik = g.grup() + u" › "_s + oge->ad();
        ikon = g.ikon();
        renk = g.renk();
        break;
    }
    if (ikon.isEmpty())
        ikon = u"belge"_s;

    delete layout();
    qDeleteAll(findChildren<QWidget *>(QString(), Qt::FindDirectChildrenOnly));
    setLayout(sutun({
        new SayfaBasligi(*this, {.baslik = baslik, .altBaslik = altBaslik, .ikon = ikon, .renk = R::hex(renk)}),
        esnek(new BosDurum({.baslik = u"Bu ekran Faz %1'te eklenecek"_s.arg(faz(rota)),
                            .aciklama = u"Modül paketinizde açık ve yetkiniz var; ekran ve iş kuralları geliştirme "
                                        "planına göre ilgili fazda bu sekmede açılacak."_s,
                            .ikon = ikon})),
    }));
}
