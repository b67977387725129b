/*
 * Fills the screen registry with the routes of the trade documents: a list and a "/yeni" action
 * for each single kind, a report for each group of kinds, and one route for the editor. Lists and
 * reports are the same widget, told apart by whether a kind is given. Each factory builds its
 * widget only when it is called, with the context handed to it then.
 */
#include "fatura_ekranlari.h"

#include "belge_islemleri.h"
#include "fatura_editoru.h"
#include "fatura_listesi_ekrani.h"

void faturaEkranlariniKaydet(EkranKaydi &kayit)
{
    struct Liste {
        QString yol;
        QString tur;
        QString baslik;
    };
    const QList<Liste> listeler{
        {"/fatura/satis", "satis_faturasi", "Satış Faturaları"},
        {"/fatura/alis", "alis_faturasi", "Alış Faturaları"},
        {"/fatura/masraf", "masraf_faturasi", "Masraf Faturaları"},
        {"/fatura/mustahsil", "mustahsil_makbuzu", "Müstahsil Makbuzları"},
        {"/fatura/fis", "satis_fisi", "Satış Fişleri"},
        {"/irsaliye/satis", "satis_irsaliyesi", "Satış İrsaliyeleri"},
        {"/irsaliye/alis", "alis_irsaliyesi", "Alış İrsaliyeleri"},
        {"/siparis/alinan", "alinan_siparis", "Alınan Siparişler"},
        {"/siparis/verilen", "verilen_siparis", "Verilen Siparişler"},
        {"/teklif/verilen", "verilen_teklif", "Verilen Teklifler"},
        {"/teklif/alinan", "alinan_teklif", "Alınan Teklifler"},
        {"/servis", "servis_fisi", "Servis Fişleri"},
    };
    for (const Liste &l : listeler) {
        // The entry is captured by value, since the table of lists is gone once this function
        // returns while the factory lives on in the registry.
        kayit.ekran(l.yol, [l](const EkranBaglami &b, const Parametreler &) {
            return new FaturaListesiEkrani(b, BelgeGrubu::turden(l.tur), l.tur, l.baslik);
        });
        // For the last entry this gives "/servis/yeni", which starts a new servis_fisi.
        kayit.eylem(l.yol + "/yeni", [l](QWidget *kimden, const EkranBaglami &) { yeniFatura(kimden, l.tur); });
    }
    for (const auto &[grup, yol] : {std::pair(BelgeGrubu::fatura, "/fatura/rapor"),
                                    {BelgeGrubu::irsaliye, "/irsaliye/rapor"},
                                    {BelgeGrubu::siparis, "/siparis/rapor"},
                                    {BelgeGrubu::teklif, "/teklif/rapor"},
                                    {BelgeGrubu::servis, "/servis/rapor"}})
        kayit.ekran(yol, [grup](const EkranBaglami &b, const Parametreler &) {
            // The empty kind is what turns the list into a report over the whole group.
            return new FaturaListesiEkrani(b, grup, {}, BelgeGrubu(grup).baslik() + " Raporu");
        });
    kayit.ekran("/fatura/belge", [](const EkranBaglami &b, const Parametreler &p) { return new FaturaEditoru(b, p); });
}
