/*
 * Lists tasks in a table that reads the database itself, with a choice of which tasks to show and
 * a switch for finished ones. The constructor builds the controls and the table, and suz() turns
 * their state into conditions. It runs once at the end of the constructor and again when a
 * control, the session or the day changes. The actions open the task form or write through the
 * service, and take their rights from the current session.
 */
#include "gorevler_ekrani.h"

#include "gorev_formu.h"
#include "gorev_gorunumu.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/gorev/gorevler.h"
#include "ortak/bugun.h"
#include "ortak/sirket.h"

static std::pair<QString, RozetTuru> durumRozeti(const Satir &g)
{
    const QString durum = g.metin("durum");
    // The order matters: a finished task gets the success colour before lateness is looked at.
    const RozetTuru tur = durum == "bitti" ? RozetTuru::basari : gecikti(g) ? RozetTuru::hata : RozetTuru::uyari;
    return {gorevAdi(gorevDurumlari, durum), tur};
}

static QList<Sutun<Satir>> listeSutunlari(bool mobil)
{
    // The column's sort expression says the same in SQL, where a null or empty name counts as
    // 'Herkes'. Change both together, or unassigned tasks are sorted by something other than what
    // is shown.
    const auto atanan = [](const Satir &g) {
        const QString ad = g.metin("atanan_ad");
        return ad.isEmpty() ? "Herkes" : ad;
    };
    // A task that doesn't repeat gets an empty cell and no lookup.
    const auto tekrar = [](const Satir &g) {
        const QString tekrar = g.metin("tekrar");
        return tekrar.isEmpty() ? QString() : gorevAdi(gorevTekrarlari, tekrar);
    };
    auto son = metinSutunu("Son Tarih", [](const Satir &g) { return sonTarihMetni(g["son_tarih"]); },
                           {.genislik = 160, .sayisal = true, .sqlSira = "g.son_tarih"});
    // Takes a copy of the text function, because this one is stored in the same column and goes
    // with it into the list, beyond the life of the local variable.
    son.hucre = [metin = son.metin](const Satir &g) {
        return Hucre{.metin = metin(g), .renk = gecikti(g) ? R::hata : R::metin};
    };
    // Sorted by their keys, the labels stand in the order of the alphabet as well.
    QList<Sutun<Satir>> sutunlar{
        son,
        sarili(metinSutunu("Görev", "baslik", {.esneklik = 3, .sqlSira = "g.baslik COLLATE TURKCE"})),
        sarili(metinSutunu("Cari", cariMetni, {.esneklik = 2, .sqlSira = "c.kod COLLATE TURKCE"})),
        metinSutunu("Atanan", atanan,
                    {.genislik = 140, .sqlSira = "COALESCE(NULLIF(g.atanan_ad, ''), 'Herkes') COLLATE TURKCE"}),
        rozetSutunu("Öncelik", gorevOnceligi, {.genislik = 100, .sqlSira = "g.oncelik"}),
        rozetSutunu("Durum", durumRozeti, {.genislik = 130, .sqlSira = "g.durum"}),
        metinSutunu("Tekrar", tekrar, {.genislik = 100, .sqlSira = "g.tekrar"}),
    };
    // Relies on the date being first and the task second in the list above.
    if (mobil)
        sutunlar.move(1, 0); // what is to be done heads the card
    return sutunlar;
}

GorevlerEkrani::GorevlerEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    auto *ara = new AramaKutusu("Başlık, cari, kişi…", 240);
    // Starts with the user's own tasks. The keys are compared in suz(), where "tumu" has no branch
    // and so adds no condition.
    hangileri = new FiltreSecimi<>(
        {{"benim", "Bana ait"}, {"tumu", "Tüm görevler"}, {"bugun", "Bugün"}, {"geciken", "Gecikenler"}}, 150, "benim");
    bitenler = new FiltreDugmesi("Bitenleri göster");
    // The left join keeps tasks without an account. Accounts are watched as well, because their
    // names are shown and searched here.
    tablo = new UzunTablo(kabuk, veritabaniSaglayici(kap),
                          {.tablo = "gorevler g",
                           .baglar = "LEFT JOIN cariler c ON c.id = g.cari_id",
                           .alanlar = gorevSutunlari,
                           .sira = gorevSirasi,
                           .eskilerOnce = true,
                           .aranan = "g.baslik, g.aciklama, g.atanan_ad",
                           .arananKartlar = {{"g.cari_id", "cariler", "kod || ' · ' || " + cariAdiSql("cariler")}},
                           .izlenen = {"gorevler", "cariler"},
                           .bos = {.baslik = "Görev yok", .ikon = "gorev"},
                           .bosEylem = [this]() -> QWidget * {
                               // Without the right to create, the empty list offers no button.
                               if (!yetkiVar(kap, "gorev.olustur"))
                                   return nullptr;
                               auto *yeni = new AracDugmesi("Yeni Görev", "arti", DugmeTuru::birincil);
                               connect(yeni, &QAbstractButton::clicked, this, &GorevlerEkrani::yeniGorev);
                               return yeni;
                           }},
                          listeSutunlari(kabuk == KabukTuru::Mobil), 980);
    tablo->birimVer("görev");
    tablo->aramaKutusuVer(ara);
    setLayout(listeSayfasi(
        this, {.baslik = "Görevlerim", .altBaslik = "Görevler › Liste", .ikon = "gorev", .renk = gorevModulRengi},
        {ara, hangileri, bitenler}, tablo, eylemler()));

    connect(hangileri, &SecimTemeli::degisti, this, &GorevlerEkrani::suz);
    connect(bitenler, &QAbstractButton::toggled, this, &GorevlerEkrani::suz);
    // The conditions contain the company and the user's id, so another session needs new ones.
    connect(&oturumSaglayici(kap), &DegerTemeli::degisti, this, &GorevlerEkrani::suz);
    connect(&bugunSaglayici(kap), &DegerTemeli::degisti, this, [this] {
        // This puts the new date into the "bugun" filter. The other filters give the same
        // conditions as the day before, so the rows are also read again to renew their colours.
        suz();
        tablo->tekrarOku(); // more of them may be late
    });
    // Gives the table its first conditions. It must come after the controls and the table have
    // been made, since suz() reads them all.
    suz();
}

QList<Eylem<Satir>> GorevlerEkrani::eylemler()
{
    GorevServisi &servis = gorevServisiSaglayici(kap);
    // Gives the reason against a change, or an empty string if it is allowed. It asks for the
    // right on each call, so a new session counts without building the actions again.
    const auto degismez = [this] {
        return gorevDegistirebilir(kap) ? QString() : QString("Görev düzenleme yetkiniz yok.");
    };
    // The pending result of the form goes to the table, as with a new task.
    auto duzenle = duzenleEylemi([this](const Satir &g) { (void)tablo->kaydedileniSec(gorevFormuAc(this, kap, g)); });
    duzenle.simdiDegil = degismez;
    // "Bitti" has two separate bars: engel looks at the row and refuses a finished one, while
    // simdiDegil looks only at the user's rights.
    return {
        yeniEylemi("Yeni Görev", [this] { yeniGorev(); }, gizleyen("gorev.olustur", "Görev oluşturma yetkiniz yok.")),
        duzenle,
        {.ad = "Bitti",
         .ikon = "tamam",
         .kayitla =
             yazarak<Satir>(this, [&servis](const Satir &g) { return servis.durum(g, "bitti"); }, "Görev tamamlandı."),
         .engel = [](const Satir &g) { return g.metin("durum") == "bitti" ? QString("Bu görev bitmiş.") : QString(); },
         .simdiDegil = degismez},
        {.ad = "Sil", // at once, and so without a key
         .ikon = "sil",
         .tur = DugmeTuru::tehlikeli,
         .yetki = gizleyen("gorev.sil", "Görev silme yetkiniz yok."),
         .kayitla = yazarak<Satir>(this, [&servis](const Satir &g) { return servis.sil(g); }, "Görev silindi.")},
    };
}

// Shared by the action and the button of the empty list.
void GorevlerEkrani::yeniGorev() { (void)tablo->kaydedileniSec(gorevFormuAc(this, kap)); }

void GorevlerEkrani::suz()
{
    const OturumDurumu &oturum = oturumSaglayici(kap).deger();
    UzunSuzgec suzgec;
    // These hold whatever the user picks: no deleted rows, and only the session's company. The
    // plus keeps SQLite from using an index for the company term, without changing its value.
    suzgec.kapsam.ekle("g.silindi = 0").ekle("+g.sirket_id = ?", {oturum.sirketId});
    // A reference into suzgec, so what is added below goes along in the last call.
    Kosullar &gorunen = suzgec.gorunen;
    // This joins with the choice below: "bugun" shows today's finished tasks only while the switch
    // is on.
    if (!bitenler->isChecked())
        gorunen.ekle("g.durum <> 'bitti'");
    // "benim" takes in unassigned tasks: user 7 sees those with the id 7 and those with none.
    // Without user data an empty id is compared. Tasks without a due date drop out of "bugun" and
    // "geciken", as a comparison with null is never true in SQL. "geciken" leaves out finished
    // tasks by itself, so the switch makes no difference there, and it compares with the local
    // time, so a task due at 14:30 appears from 14:30:01 on.
    if (hangileri->deger() == "benim")
        gorunen.ekle("(g.atanan_id IS NULL OR g.atanan_id = ?)",
                     {oturum.bilgi ? oturum.bilgi->kullaniciId() : QString()});
    else if (hangileri->deger() == "bugun")
        gorunen.ekle("DATE(g.son_tarih) = ?", {Bicim::sunucuTarih(bugunSaglayici(kap).deger())});
    else if (hangileri->deger() == "geciken") // as `gecikti` says
        gorunen.ekle("g.durum <> 'bitti' AND DATETIME(g.son_tarih) < DATETIME('now', 'localtime')");
    tablo->suz(suzgec);
}
