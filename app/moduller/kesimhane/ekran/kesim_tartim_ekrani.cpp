/*
 * Lets the user weigh the meat left in one warehouse and posts the differences as a stock count.
 * Two reads must meet before anything is listed: the ids that count as meat, from etleriBul, and
 * the warehouses, from depolariVer. Both end in stoklariOku, which opens the stock list, and
 * listele then fills the table from it. Typed weights live in kilolar under the stock id, apart
 * from the rows, so that a refreshed list does not lose them. isle posts them after a
 * confirmation, and ozetle keeps the button and the footer in step throughout.
 */
#include "kesim_tartim_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "cekirdek/senkron/tazele.h"
#include "kesimhane_rengi.h"
#include "moduller/depo/depolar.h"
#include "moduller/kesimhane/kesimhane_servisi.h"
#include "moduller/kesimhane/tartim.h"
#include "moduller/stok/sayim/sayim_servisi.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/sayfa.h"

QList<Sutun<Satir>> KesimTartimEkrani::sutunlari() const
{
    // Captures the shared pointer itself and not this, so the column functions held by the table
    // keep the weights alive on their own.
    const auto kilo = [kilolar = kilolar](const Satir &stok) { return kilolar->deger(stok.metin("id")); };
    const auto fark = [=](const Satir &stok) { return tartimFarki(stok, kilo(stok)); };
    auto tartilanSutunu = tutarSutunu("Tartılan kg", kilo, {.genislik = 160, .ondalik = 3});
    // Replaces the cell function but takes over the column's own text function, so the number
    // format stays the one tutarSutunu made. The girdi mark is what sets this column apart as the
    // one typed into.
    tartilanSutunu.hucre = [metin = tartilanSutunu.metin](const Satir &stok) {
        return Hucre{.metin = metin(stok), .girdi = true};
    };
    auto farkSutunu = tutarSutunu("Fark", fark, {.genislik = 120, .ondalik = 3});
    farkSutunu.hucre = [=, metin = farkSutunu.metin](const Satir &stok) {
        // A row without a weight has no difference; it is taken as zero here and so gets the same
        // colour as a surplus. Only a negative difference is shown in the error colour.
        return Hucre{.metin = metin(stok),
                     .agirlik = QFont::Bold,
                     .renk = fark(stok).value_or(Ondalik()).negatif() ? R::hata : R::yesil};
    };
    return {
        metinSutunu("Kod", "kod", {.genislik = 100, .sayisal = true}),
        metinSutunu("Stok", "ad", {.esneklik = 3}),
        tutarSutunu("Sistemdeki kg", sistemdekiKg, {.genislik = 140, .ondalik = 3}),
        tartilanSutunu,
        farkSutunu,
        tutarSutunu("Fire TL (ort. maliyetle)", [=](const Satir &stok) { return tartimFiresi(stok, kilo(stok)); },
                    {.genislik = 190}),
    };
}

KesimTartimEkrani::KesimTartimEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    isleDugmesi = new AracDugmesi("Farkları İşle", "kaydet", DugmeTuru::birincil);
    depo = new FiltreSecimi<>({}, 200);
    depo->setAccessibleName("Depo");
    auto *aciklama = new Yazi("Elde kalan etleri tartıp girin. Boş bırakılan stok değişmez. Fark, sayım firesi (eksik) "
                              "veya fazlası olarak işlenir; kalan stok sonraki döneme devreder.",
                              yaziTipi(12.5), R::ikincil);
    kutu = new TutarKutusu("Tartılan kg", {.ondalik = 3});
    tablo = new VeriTablosu<Satir>(kabuk, sutunlari(), 900);
    tablo->girdiVer(kutu);
    tablo->ilkSatirlariVer({});

    setFocusProxy(tablo);
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Dönem Sonu Tartım",
                          .altBaslik = "Et Entegre › Dönem Sonu Tartım",
                          .ikon = "kesimhane",
                          .renk = kesimhaneRengi},
                         {isleDugmesi}),
        new AracSatiri(kabuk, {depo}),
        pay(sutun({aciklama->sarili()}), kabuk == KabukTuru::Mobil ? 14 : 18, 0, 18, 10),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    connect(isleDugmesi, &QAbstractButton::clicked, this, [this] { (void)isle(); });
    connect(depo, &SecimTemeli::degisti, this, &KesimTartimEkrani::stoklariOku);
    // textEdited is emitted for the user's typing and not when the text is set by code, so loading
    // another row's weight into the box is not taken for an entry.
    connect(kutu, &QLineEdit::textEdited, this, &KesimTartimEkrani::yazildi);
    connect(tablo, &TabloGorunumu::secimDegisti, this, &KesimTartimEkrani::satiraGec);
    depolarSaglayici(kap).izle(this, [this](const Satirlar &depolar) { depolariVer(depolar); });
    etAyariSaglayici(kap).izle(this, [this](const EtAyari &) { listele(); });
    ozetle();
    (void)etleriBul();
}

// ---------------------------------------------------------------- what there is to weigh
void KesimTartimEkrani::depolariVer(const Satirlar &depolar)
{
    // The old choice is noted before the options are replaced, since replacing them may drop it.
    // The stocks are read again if the warehouse differs, or if no list has been opened yet even
    // though the choice is the same.
    const QString onceki = depo->deger();
    depo->SecimKutusu<QString>::setSecenekler(secenekHaritasi(depolar, [](const Satir &d) { return d.metin("ad"); }));
    if (!depo->secili()) // none was chosen yet, or it is gone
        depo->setDeger(varsayilanDepo(kap, {}));
    if (depo->deger() != onceki || !stoklar)
        stoklariOku();
}

Gorev<> KesimTartimEkrani::etleriBul()
{
    try {
        const QSet<QString> idler = co_await kesimhaneServisiSaglayici(kap).etStoklari();
        const QStringList liste = idler.values();
        const Satirlar adlar =
            co_await veritabaniSaglayici(kap).kisaOkuma([=](VtDosyasi &d) { return tartilacakAdlar(d, liste); });
        // Set only once both reads have succeeded. If either throws, etler stays empty,
        // stoklariOku keeps returning early, and the error notice put up below is not overwritten
        // by listele.
        etler = liste;
        tablo->ilkSatirlariVer(adlar);
        stoklariOku();
    } catch (const std::exception &) {
        tablo->bosVer(new BosDurum({"Liste okunamadı", hataMetni(std::current_exception()), "uyari"}));
        tablo->satirlariVer({});
    }
}

void KesimTartimEkrani::stoklariOku()
{
    // Called from both starting reads, so whichever finishes last gets past this check and opens
    // the list. A change of warehouse comes through here too.
    if (!etler || !depolarSaglayici(kap).yuklendi())
        return;
    const QString depoId = depo->deger();
    stoklar = tartilacaklarSaglayici(kap, *etler, depoId.isEmpty() ? QString() : depoId);
    listeyiBekle(tablo, *stoklar);
    stoklar->izle(this, [this](const Satirlar &) { listele(); });
    // The new list has usually not loaded at this point, so this turns the post button off until
    // listele runs with the new warehouse's figures.
    ozetle();
}

// A part without a stock of its own is only weighed while something is left on its card.
void KesimTartimEkrani::listele()
{
    // The settings can arrive before the stock list does; the list's own watcher calls this again
    // once it has loaded.
    if (!stoklar || !stoklar->yuklendi())
        return;
    // Until the settings are loaded the defaults stand in for them. Their arrival runs this method
    // again, so the filter below is then applied with the real ones.
    const EtAyari ayar = etAyariSaglayici(kap).yuklendi() ? etAyariSaglayici(kap).deger() : EtAyari();
    Satirlar liste = stoklar->deger();
    liste.removeIf([&](const Satir &s) { return ayar.bagliParca(s.metin("id")) && stokMiktar(s).sifir(); });
    tablo->bosVer(
        new BosDurum({.baslik = "Et stoğu yok",
                      .aciklama = "Kesim / parçalama veya müstahsil makbuzunda geçen stoklar burada listelenir.",
                      .ikon = "kesimhane"}));
    tablo->satirlariVer(liste);
    ozetle();
}

// ---------------------------------------------------------------- weights
void KesimTartimEkrani::satiraGec()
{
    const auto stok = tablo->secili();
    const QString id = stok ? stok->metin("id") : QString();
    // A refresh of the list can report the same row again. Returning here keeps the half-typed
    // text in the box from being replaced by the stored weight.
    if (std::exchange(yazilan, id) == id)
        return;
    // Must come before the box is given its new description: the text and the description still
    // belong to the row being left, and the warning names both.
    if (kutu->okunmuyor())
        bildir(this, '"' + kutu->text() + "\" bir kilo değil; " + kutu->accessibleDescription() + " tartılmadı.",
               RozetTuru::uyari);
    kutu->setAccessibleDescription(stok ? stok->metin("ad") : QString());
    kutu->setDeger(kilolar->deger(id));
    kutu->selectAll();
}

void KesimTartimEkrani::yazildi()
{
    const auto kilo = kutu->deger();
    // Stored under yazilan, the row the box stands on. When the box gives no value the row's
    // weight is removed, so it goes back to being not weighed, which is different from weighing 0
    // kg.
    kilolar->ver(yazilan, kilo ? std::optional(kilo->y(3)) : std::nullopt);
    ozetle();
}

QList<SayimSatiri> KesimTartimEkrani::tartilanlar() const
{
    // Goes by the rows now in the table, so a weight whose stock has dropped out of the list is
    // neither counted nor posted. The test is whether a weight is there, not whether it is above
    // zero: a typed 0 counts and sets the stock to nothing left.
    QList<SayimSatiri> sonuc;
    for (int i = 0; i < tablo->satirSayisi(); ++i) {
        const Satir &s = tablo->satir(i);
        if (const auto kilo = kilolar->deger(s.metin("id")))
            sonuc << SayimSatiri{s.metin("id"), s.metin("kod"), s.metin("ad"), s.metin("birim"), kilo->m(3)};
    }
    return sonuc;
}

void KesimTartimEkrani::ozetle()
{
    const qsizetype tartilan = tartilanlar().size();
    const bool guncel = stoklar && stoklar->yuklendi(); // else another warehouse's figures may still stand there
    // Three conditions: no posting is under way, at least one listed row has a weight, and the
    // list of the chosen warehouse has loaded.
    isleDugmesi->setEnabled(!mesgul && tartilan && guncel);
    tablo->altBilgiVer(QString("%1 stok · %2 tartım girildi").arg(tablo->satirSayisi()).arg(tartilan));
}

// ---------------------------------------------------------------- posting
Gorev<> KesimTartimEkrani::isle()
{
    if (mesgul || !tutarlariDogrula(this))
        co_return;
    // The weights and the warehouse are copied before the first wait, so what gets posted is what
    // the question was asked about, even if the user types on or picks another warehouse
    // meanwhile.
    const QList<SayimSatiri> satirlar = tartilanlar();
    if (satirlar.isEmpty())
        co_return bildir(this, "Tartılan kilo girilmedi.", RozetTuru::uyari);
    const QString depoId = depo->deger();
    if (depoId.isEmpty())
        co_return bildir(this, "Depo yok; fark işlemek için önce bir depo açın.", RozetTuru::uyari);
    // Set before the first wait, so that a second click during the refresh or the question returns
    // at the top. It also makes kaydedilmemis true for the whole run.
    mesgul = true;
    ozetle();
    const bool guncel = co_await tazele(senkronSaglayici(kap)); // the differences follow from all that has moved
    const QString soru = QString("%1 stokta sistem kilosu tartılan kiloya eşitlenecek; farklar sayım firesi / "
                                 "fazlası olarak stok hareketine yazılacak.")
                             .arg(satirlar.size());
    // Stays empty if the user declines or the write gives no result, and in that case the typed
    // weights are kept.
    std::optional<int> islenen;
    if (co_await onayIste(this, "Dönem sonu tartımı işle", "İşle", guncel ? soru : soru + eksikHareketUyarisi,
                          !guncel)) {
        const QString ad = "Dönem sonu tartım " + Bicim::tarih(QDate::currentDate());
        islenen = co_await yaz(this, [&kap = kap, ad, depoId, satirlar]() -> Gorev<int> {
            co_await tazele(senkronSaglayici(kap)); // somebody may have thought about it
            co_return co_await sayimServisiSaglayici(kap).kaydetVeIsle(ad, depoId, satirlar);
        });
    }
    mesgul = false;
    if (islenen) {
        bildir(this, QString("%1 stokta fark işlendi; kalan stok devreder.").arg(*islenen));
        // Clears a weight only if it is still the one posted. If 12.5 was posted and the user has
        // since typed 13, the 13 stays as a new entry.
        for (const SayimSatiri &s : satirlar) // what was typed meanwhile stays
            if (const auto kilo = kilolar->deger(s.stokId); kilo && kilo->m(3) == s.sayilan)
                kilolar->ver(s.stokId, std::nullopt);
        // The row under the box may just have lost its weight, so the box is loaded again to match
        // the store.
        kutu->setDeger(kilolar->deger(yazilan));
    }
    ozetle();
}
