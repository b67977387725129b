/*
 * Opens the form that collects an instalment and hands the result to TaksitServisi. While the form
 * is open, a read looks for signs that the money was already entered or the debt already settled,
 * and shows what it finds as a warning that does not block saving. On saving, the bank check comes
 * first and the write second. The row given by the caller is kept as it was, since the service
 * compares it with the stored one.
 */
#include "taksit_tahsilat_formu.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/banka/ekran/ikinci_hareket.h"
#include "moduller/banka/ekran/tl_yeri_alanlari.h"
#include "moduller/taksit/taksit_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/sorgu.h"
#include "taksit_gorunumu.h"

// Money that came with a bank's statement, or was entered as any other, pays no instalment, and is there already. The
// down payment belongs there.
static std::optional<Satir> islenmisBul(VtDosyasi &d, const Satir &taksit)
{
    const QByteArray alacak = Sorgu::kurus("h.alacak");
    // Looks back one month for the newest collection of exactly the amount still left that is tied
    // to no instalment. One equal to the down payment counts only if dated after the plan: with
    // 200 down on 10 May, 200 collected that day is passed over, but 200 on 11 May is reported.
    // The values must keep the order of the question marks: plan, date, amount.
    return d.tek("SELECT h.tarih, h.evrak_no FROM taksit_planlari p JOIN cari_hareketleri h ON h.cari_id = p.cari_id"
                 " WHERE p.id = ? AND h.kaynak_tur = 'tahsilat' AND h.silindi = 0 AND h.tarih >= ? AND " +
                     alacak + " = " + Sorgu::kurus("?") + " AND (h.tarih > p.tarih OR " + alacak + " <> " +
                     Sorgu::kurus("p.pesinat") +
                     ") AND NOT EXISTS (SELECT 1 FROM taksitler t WHERE t.id = h.kaynak_id)"
                     " ORDER BY h.tarih DESC LIMIT 1",
                 {taksit["plan_id"], Bicim::sunucuTarih(QDate::currentDate().addMonths(-1)), kalan(taksit).m(2)});
}

static QString tahsilatUyarisi(VtDosyasi &d, const Satir &taksit)
{
    // The matching collection is the stronger sign, so it is reported first and the balance is
    // then not looked at.
    if (const auto islenmis = islenmisBul(d, taksit))
        return QString("Bu carinin taksite bağlı olmayan %1 ₺ tahsilatı var: %2, %3. Aynı ödemeyse önce onu "
                       "\"Tahsilat / Tediye\" ekranından silin, yoksa para iki kez sayılır.")
            .arg(Bicim::tutar(kalan(taksit)), Bicim::tarih((*islenmis)["tarih"]), islenmis->metin("evrak_no"));
    // Without an invoice nobody knows what is owed. Many a plan is older than its own.
    const auto borc = d.tek("SELECT " + Sorgu::toplam(Sorgu::kurus("h.borc") + " - " + Sorgu::kurus("h.alacak")) +
                                " FROM taksit_planlari p JOIN cari_hareketleri h ON h.cari_id = p.cari_id"
                                " WHERE p.id = ? AND h.silindi = 0 GROUP BY p.id HAVING p.belge_id > ''"
                                " OR MAX(h.islem_turu = 'fatura' AND h.tarih >= p.tarih AND " +
                                Sorgu::kurus("h.borc") + " >= " + Sorgu::kurus("p.toplam") + ")",
                            {taksit["plan_id"]});
    // No row means that the plan names no invoice and that no invoice movement since its date
    // covers its total, so the balance proves nothing. A balance that covers the rest needs no
    // warning either. With 500 left and a balance of 300 the text below appears.
    if (!borc || Sorgu::tl((*borc)[0]) >= kalan(taksit))
        return {};
    // An account in credit has a negative balance, which is shown as zero debt.
    return QString("Bu carinin borcu %1 ₺: taksit başka yoldan ödenmiş olabilir (virman, iade). Borcundan fazlası "
                   "avans olarak kalır.")
        .arg(Bicim::tutar(std::max(Ondalik(), Sorgu::tl((*borc)[0]))));
}

// The row is taken by value because the coroutine goes on after its caller has moved on.
static Gorev<> uyariGoster(QPointer<Yazi> uyari, Kap &kap, Satir taksit)
{
    const QString metin =
        co_await veritabaniSaglayici(kap).kisaOkuma([taksit](VtDosyasi &d) { return tahsilatUyarisi(d, taksit); });
    // The form may be closed before the read ends; the QPointer is null by then and the text is
    // dropped.
    if (uyari && !metin.isEmpty()) {
        uyari->setText(metin);
        uyari->show();
    }
}

Gorev<bool> tahsilatFormuAc(QWidget *kimden, Kap &kap, Satir taksit)
{
    // Comes before the fields are built, so a refusal leaves nothing to clean up.
    if (!yetkiIste(kimden, kap, "cari.tahsilat.olustur"))
        co_return false;
    // Starts with all that is left; a smaller amount collects the instalment in part.
    auto *tutar = new TutarAlani("Tutar (TL)", {.deger = kalan(taksit), .zorunlu = true});
    auto *tarih = new TarihAlani("Tarih", {.deger = QDate::currentDate(), .zorunlu = true, .islemGunu = true});
    auto *yer = new SecimAlani<>("Tahsil yeri", {{"kasa", "Kasa"}, {"banka", "Banka (dekont)"}}, {.deger = "kasa"});
    auto *kasa = tlKasaAlani(kap);
    auto *banka = tlHesapAlani(kap);
    auto *uyari = (new Yazi({}, yaziTipi(13), R::c(0x9A3412)))->sarili();
    auto *govde = new AlanIzgarasi(2, {genisAlan(uyari), tutar, tarih, yer, kasa, banka});
    uyari->hide();
    // Matches the starting choice "kasa", since the handler below runs only once the choice
    // changes.
    banka->hide();
    QObject::connect(yer, &AlanCercevesi::degisti, yer, [=] {
        const bool nakit = yer->deger() == "kasa";
        kasa->setVisible(nakit);
        banka->setVisible(!nakit);
    });
    (void)uyariGoster(uyari, kap, taksit);

    co_return co_await formAc(
        kimden,
        {.baslik = "Taksit Tahsilatı — " + taksit.metin("sira") + ". taksit",
         .ikon = "kasa",
         .renk = taksitRengi,
         .genislik = 480},
        govde, [=, &kap]() -> Gorev<bool> {
            // Both fields keep their values while hidden, so the choice decides which one is read.
            const TaksitTahsilati tahsilat{.yer = yer->deger() == "kasa" ? ParaYeri{"nakit", kasa->deger()}
                                                                         : ParaYeri{"dekont", banka->deger()},
                                           .tarih = tarih->deger(),
                                           .tutar = *tutar->deger()};
            // A no ends the attempt here, before anything is written.
            if (!co_await bankadaYokYaDaOnaylandi(tutar, kap, tahsilat.yer, tahsilat.tarih, tahsilat.tutar,
                                                  taksit.metin("cari_id")))
                co_return false;
            // taksit is still the row as the user saw it. Reading it afresh here would defeat the
            // check in tahsilEt for collections made meanwhile.
            co_return co_await yaz(
                tutar, [=, &servis = taksitServisiSaglayici(kap)] { return servis.tahsilEt(taksit, tahsilat); },
                "Taksit tahsil edildi.");
        });
}
