/*
 * Begins the actions on a document from any widget: opening its page, converting it, changing its
 * state, archiving and deleting it. Opening and converting only build a route and store nothing.
 * The other actions are coroutines that take their row or id by value, ask the user and then hand
 * the write to the invoice service through yaz(). The widget may be closed during a wait, so they
 * keep it in a QPointer and test that before they go on. belgeSil() leads into arsivlemeyiSor()
 * when a document can't be deleted.
 */
#include "belge_islemleri.h"

#include "moduller/cari/taksit_odemesi.h"
#include "moduller/fatura/abonelik_faturasi.h"
#include "moduller/fatura/belge_durumu.h"
#include "moduller/fatura/belge_oku.h"
#include "moduller/fatura/fatura_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/gezinme.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/donem.h"
#include "ortak/sirket.h"

QColor belgeRengi(const QString &tur)
{
    switch (BelgeGrubu::turden(tur)) {
    case BelgeGrubu::fatura:
        return R::c(0xEC4899);
    case BelgeGrubu::irsaliye:
        return R::c(0x6366F1);
    default:
        return R::c(0x8B5CF6);
    }
}

QString belgeIkonu(const QString &tur)
{
    // The group is the index, so the names must stand in the order of the values of BelgeGrubu,
    // and a new group needs its name here.
    static const QString ikonlar[] = {"fatura", "irsaliye", "siparis", "teklif", "servis"};
    return ikonlar[BelgeGrubu::turden(tur)];
}

Deger<Satirlar> &durumTanimlariSaglayici(Kap &kap)
{
    // The states of all groups come in one list; belgeDurumuDegistir() picks its own by `alan`.
    return kap.tek<durumTanimlariSaglayici>([&] {
        return sirketSorgusu(kap,
                             "SELECT * FROM durum_tanimlari WHERE silindi = 0 AND sirket_id = ? ORDER BY alan, kod",
                             {"durum_tanimlari"});
    });
}

// ---------------------------------------------------------------- opening one
void yeniFatura(QWidget *kimden, const QString &tur)
{
    rotaAc(kimden, "/fatura/belge?tur=" + tur, "Yeni " + faturaTurAdi(tur));
}

// With `id` the route means a stored document. yeniFatura() leaves it out, and belgeDonustur()
// gives `kaynak` instead.
QString belgeRotasi(const QString &tur, const QString &id) { return "/fatura/belge?tur=" + tur + "&id=" + id; }

void faturaAc(QWidget *kimden, const Satir &belge)
{
    const QString tur = belge.metin("tur");
    rotaAc(kimden, belgeRotasi(tur, belge.metin("id")), faturaTurAdi(tur) + ' ' + belge.metin("belge_no"));
}

QString donusumAdi(const QString &hedef)
{
    // Any target besides a dispatch note or an order is worded as an invoice.
    switch (BelgeGrubu::turden(hedef)) {
    case BelgeGrubu::irsaliye:
        return "İrsaliyeye Dönüştür";
    case BelgeGrubu::siparis:
        return "Siparişe Aktar";
    default:
        return "Faturaya Dönüştür";
    }
}

void belgeDonustur(QWidget *kimden, Kap &kap, const Satir &belge, const QString &hedef)
{
    const QString ad = faturaTurAdi(hedef);
    // What counts is the right to create the target kind, not one to the source.
    if (yetkiIste(kimden, kap, faturaYetkileri(hedef).olustur, ad + " oluşturma yetkiniz yok."))
        rotaAc(kimden, "/fatura/belge?tur=" + hedef + "&kaynak=" + belge.metin("id"),
               ad + ": " + belge.metin("belge_no"));
}

// ---------------------------------------------------------------- changing one
Gorev<> belgeDurumuDegistir(QWidget *kimden, Kap &kap, Satir belge)
{
    const QString tur = belge.metin("tur");
    const QPointer<QWidget> ekran = kimden;
    // The states may still have to be loaded. If the screen is closed meanwhile, `kimden` dangles,
    // hence the test before the form is opened on it.
    Satirlar durumlar = co_await durumTanimlariSaglayici(kap).ilk();
    if (!ekran)
        co_return;
    // Without this the box would also offer the states of other groups.
    durumlar.removeIf([alan = durumAlani(tur)](const Satir &d) { return d.metin("alan") != alan; });
    Secenekler<int> secenekler;
    for (const Satir &d : std::as_const(durumlar))
        secenekler.append({int(d.sayi("kod")), d.metin("ad")});
    // -1 stands for a document without a state, so that the choice of code 0 is still seen as a
    // change.
    const int simdiki = belge["durum_kod"].isNull() ? -1 : int(belge.sayi("durum_kod"));

    auto *durum = new SecimAlani<int>("Durum", secenekler, {.deger = simdiki});
    const FormBicimi bicim{.baslik = "Durum — " + faturaTurAdi(tur) + ' ' + belge.metin("belge_no"),
                           .ikon = "yenile",
                           .renk = belgeRengi(tur),
                           .genislik = 460}; // of the longest title
    // The lambda copies the row's id and the old state, because it runs later, when the form is
    // confirmed; only the service is held by reference.
    co_await formAc(kimden, bicim, sutun({durum}),
                    [=, &servis = faturaServisiSaglayici(kap), id = belge.metin("id")]() -> Gorev<bool> {
                        // An unchanged choice counts as done, without a write or a message.
                        if (durum->deger() == simdiki)
                            co_return true;
                        co_return co_await yaz(
                            durum, [&servis, id, kod = durum->deger()] { return servis.durumDegistir(id, kod); },
                            "Durum güncellendi.");
                    });
}

Gorev<bool> arsivlemeyiSor(QWidget *kimden, Kap &kap, Satir belge)
{
    const QString tur = belge.metin("tur");
    const bool satis = satisYonu(tur);
    const QString liste = satis ? "satışlar" : "alışlar";
    // The capital İ is replaced before toLower(), which would turn it into an i with a separate
    // combining dot. The text quotes the reason from silinemezNedeni(), so this is meant for a
    // document that has one.
    const QString soru =
        "Bu " + faturaTurAdi(tur).replace("İ", "i").toLower() +
        " kaydı aşağıdaki sebep(ler)den ötürü silinemiyor. Silinemeyen kayıtları arşivleyerek kullanımdan "
        "kaldırabilir, arşivlenmiş kayıtlara ileride referans amaçlı erişebilirsiniz.\n\n•  " +
        silinemezNedeni(belge) + "\n\nArşivleme işleminin sonucunda:\n•  Fatura artık " + liste +
        " listesinde görünmeyecek (listede \"Arşivlenenler\" seçilerek görülebilir).\n•  " +
        (satis ? "Müşteri" : "Tedarikçi") + " bakiyesi ve bu faturaya karşılık yapılan " +
        (satis ? "tahsilatlar" : "ödemeler") + " etkilenmeyecek.\n•  Fatura, " + liste +
        " raporuna etki etmeye devam edecek.\n•  Fatura üzerinde yazdırma, iptal ve iade işlemleri yapılamayacak.";
    const QPointer<QWidget> ekran = kimden;
    // False when the user declines and also when the screen was closed during the question; after
    // that the result of the write decides.
    if (!co_await onayIste(kimden, "Kayıt silinemiyor, arşivlemek ister misiniz?", "Arşivle", soru) || !ekran)
        co_return false;
    co_return co_await yaz(
        kimden, [&servis = faturaServisiSaglayici(kap), id = belge.metin("id")] { return servis.arsivle(id); },
        belge.metin("belge_no") + " arşivlendi.");
}

// What the deletion takes along, leaves, or opens again.
static QString kalanlar(VtDosyasi &d, const Satir &belge)
{
    // Each sentence is added only if it applies, so the text may stay empty. It needs the database
    // file and therefore runs inside the read job of belgeSil().
    QString metin;
    // The draft has the payments that the document posted itself, while sonradanOdenen() sums
    // those that a collection posted for it, so no amount is named twice.
    if (const auto taslak = taslakOku(d, belge.metin("id")); taslak && taslak->odenen().pozitif())
        metin += " Belgeyle girilen " + Bicim::tutar(taslak->odenen()) + " TL ödeme de silinir.";
    if (const Ondalik kalan = sonradanOdenen(d, belge.metin("id"), belge.metin("cari_id")); kalan.pozitif())
        metin += " Sonradan girilen " + Bicim::tutar(kalan) + " TL ödeme kalır; gerekmiyorsa onu da silin.";
    if (acikTaksitiVar(d, "belge_id", belge.metin("id")))
        metin += " Taksit planı kalır; gerekmiyorsa onu da silin.";
    // The period can be invoiced again only if the last one of the subscription is the current
    // one. For an older one the user is told to write the invoice by hand.
    if (const Satir abonelik = faturalananAbonelik(d, belge); !abonelik.bos())
        metin += abonelik.metin("son_donem") == donem(QDate::currentDate())
                     ? " Aboneliğin bu dönemi yeniden faturalanabilir."
                     : " Aboneliğin geçmiş dönemi yeniden faturalanmaz; gerekiyorsa faturasını elle kesin.";
    return metin;
}

Gorev<bool> belgeSil(QWidget *kimden, Kap &kap, QString id)
{
    const QPointer<QWidget> ekran = kimden;
    // Read anew by its id, so that the checks below go by the stored state and not by what a list
    // still shows.
    const auto belge = co_await veritabaniSaglayici(kap).satirOku("belgeler", id);
    if (!ekran || !belge)
        co_return false;
    const QString tur = faturaTurAdi(belge->metin("tur"));
    // Asked before the branch for archiving, so whoever archives from here needs the right to
    // delete too.
    if (!yetkiIste(kimden, kap, faturaYetkileri(belge->metin("tur")).sil))
        co_return false;
    // A null reason means that it can be deleted. Otherwise the offer is to archive it, except
    // when it is archived already: then there is only a notice, and the answer is false because
    // nothing left the lists.
    if (!silinemezNedeni(*belge).isNull()) {
        if (!belge->bayrak("arsiv"))
            co_return co_await arsivlemeyiSor(kimden, kap, *belge);
        bildir(kimden, "Bu kayıt zaten arşivde.", RozetTuru::bilgi);
        co_return false;
    }
    // The consequences are read before the question is shown, which is one more wait: the screen
    // is tested after it and again after the answer.
    const QString soru =
        belge->metin("belge_no") + " numaralı belge ve cari/stok hareketleri silinsin mi?" +
        co_await veritabaniSaglayici(kap).kisaOkuma([belge = *belge](VtDosyasi &d) { return kalanlar(d, belge); });
    if (!ekran || !co_await onayIste(kimden, tur + " sil", "Sil", soru, true) || !ekran)
        co_return false;
    co_return co_await yaz(
        kimden, [&servis = faturaServisiSaglayici(kap), id] { return servis.sil(id); }, tur + " silindi.");
}
