/*
 * Splits the work between the table, which holds the order of the rows, and reads that run on a
 * database of their own. `okumaHazirla` copies the state of the table into a function, whose lists
 * come back through `yayinla` or `geldi` to `goster`; that one fetches the rows in view with `oku`
 * and only then puts the list in the place of `okunan`. Texts and cells are taken from the cache
 * by `satir`, which notes what is missing for `gorunenleriOku`. Two counters tie it together:
 * `soru` tells whether a list still answers what is asked, `surum` how old a list, a cached row or
 * a noted write is.
 */
#include "uzun_tablo.h"

#include "bildirim.h"
#include "ortak/disa_aktar/xlsx.h"
#include "ortak/sorgu.h"
#include "tablo_aktarimi.h"

#include <span>

static constexpr size_t ilkParca = 100; // rows that are shown before the list is complete
static constexpr int ekran = 64;        // more than fit on one
static constexpr size_t aktarimParcasi = 2000;
static constexpr int yazmaArasi = 250; // ms

// `satirNo` is made from `tanim`, not from the moved `liste`, so `tanim` has to stay declared
// before it. "stok_hareketleri h" gives "h.rowid", and a table without a short name gives its own
// name.
UzunTablo::UzunTablo(KabukTuru kabuk, Baglanti &baglanti, UzunListe liste, QList<Sutun<Satir>> sutunlar_,
                     int enAzGenislik)
    : TabloGorunumu(kabuk, enAzGenislik)
    , baglanti(baglanti)
    , tanim(std::move(liste))
    , satirNo(tanim.tablo.split(' ').last() + ".rowid")
    , tanimlar(std::move(sutunlar_))
{
    for (const auto &t : tanimlar)
        sutunlar << Bicim{t.baslik,  t.genislik,     t.esneklik,     t.saga,
                          t.sayisal, t.gizlenebilir, bool(t.toplam), !t.sqlSira.isEmpty()};
    bosVer(new QWidget); // nothing is said before it is known
    eksikVar.setSingleShot(true);
    connect(&eksikVar, &QTimer::timeout, this, [this] { (void)gorunenleriOku(); });
    aramaGecikmesi.setSingleShot(true);
    aramaGecikmesi.setInterval(yazmaArasi);
    connect(&aramaGecikmesi, &QTimer::timeout, this, &UzunTablo::yenidenOku);
    // A write is noted with the number of the latest read that had begun, since that read may have
    // missed it. `dokunulanlar` later compares this with the list shown.
    connect(&baglanti, &Baglanti::degisti, this, [this](const Degisenler &d) {
        for (qint64 no : d.satirlar.value(QString::fromUtf8(tanim.tablo.split(' ').first())))
            dokunulan[no] = surum;
        const QByteArray okunanlar = tanim.baglar + ' ' + tanim.toplamlar + ' ';
        // A change in a joined or summed table can alter rows whose own numbers aren't reported,
        // so it counts as a change of everything. Names are compared with a space on either side,
        // so that "stoklar" isn't found within a longer name.
        const bool kartlara = std::ranges::any_of(tanim.izlenen, [&](const QString &tablo) {
            return d.satirlar.contains(tablo) && okunanlar.contains(' ' + tablo.toUtf8() + ' ');
        });
        // Beyond 10000 noted rows the single numbers are given up, which bounds the memory; the
        // next read is then a whole one.
        if (d.toplu || kartlara || dokunulan.size() > 10000) {
            dokunulan.clear();
            hepsineDokunulan = surum;
        }
    });
}

// ---------------------------------------------------------------- what is asked for
void UzunTablo::suz(UzunSuzgec yeni)
{
    // The same filter again costs nothing once reading has begun. The very first one has to pass
    // even if it equals the empty default, as it creates `izlenen`.
    if (izlenen && yeni == suzgec)
        return;
    suzgec = std::move(yeni);
    if (izlenen)
        return yenidenOku();
    ++soru;
    izlenen = std::make_unique<Izlenen<Liste>>(baglanti, tanim.izlenen, [this] { return okumaHazirla(); });
    connect(izlenen.get(), &DegerTemeli::degisti, this, &UzunTablo::geldi);
}

void UzunTablo::tekrarOku()
{
    // Makes `dokunulanlar` answer "unknown", so that the older rows are read again too, though no
    // write was reported for them.
    hepsineDokunulan = surum;
    if (izlenen)
        izlenen->yenile();
}

void UzunTablo::aramaKutusuVer(AramaKutusu *kutu)
{
    kutu->listeVer(this);
    connect(kutu, &QLineEdit::textChanged, this, [this](const QString &metin) {
        aranan = metin;
        aramaGecikmesi.start();
    });
    connect(kutu, &QLineEdit::returnPressed, this, [this] {
        // Enter searches at once while the pause after typing is still running. Otherwise it opens
        // the selected row, but only if the list shown answers the present question; a row left
        // from the previous search must not open.
        if (aramaGecikmesi.isActive())
            yenidenOku();
        else if (seciliSatir >= 0 && okunan->soru == soru)
            emit acildi();
    });
}

void UzunTablo::yenidenOku()
{
    aramaGecikmesi.stop();
    // The number rises before the new read is prepared, which is how `okumaHazirla` recognises a
    // new question. The flag set by `vazgec` belongs to the old read alone, as each preparation
    // makes another.
    ++soru;
    vazgec();
    if (izlenen)
        izlenen->bastan();
}

void UzunTablo::duraklat(bool d)
{
    if (izlenen)
        izlenen->duraklat(d);
}

QByteArray UzunTablo::yenidenEskiye() const
{
    QByteArrayList sira;
    // The row number comes last and settles ties, so that the order is the same in every query:
    // {"h.tarih", "h.olusturma"} gives "h.tarih DESC, h.olusturma DESC, h.rowid DESC". Running
    // sums and the split into first and older rows rest on that.
    for (const QByteArray &s : (suzgec.sira.isEmpty() ? tanim.sira : suzgec.sira) + QByteArrayList{satirNo})
        sira << s + " DESC";
    return sira.join(", ");
}

QByteArray UzunTablo::siralama() const
{
    // A chosen column only goes in front; rows that are equal in it keep the usual order among
    // themselves.
    const QByteArray sutun = siraSutunu < 0 ? QByteArray() : tanimlar[siraSutunu].sqlSira + (artan ? ", " : " DESC, ");
    return " ORDER BY " + sutun +
           (tanim.eskilerOnce ? (tanim.sira + QByteArrayList{satirNo}).join(", ") : yenidenEskiye());
}

UzunTablo::Sorgular UzunTablo::sorgular(const Kosullar &kapsam) const
{
    const QByteArray kaynak = tanim.tablo + ' ' + tanim.baglar;
    Kosullar gorunen = suzgec.gorunen;
    if (!aranan.isEmpty()) {
        QByteArrayList yerler;
        for (const ArananKart &k : tanim.arananKartlar)
            yerler << k.sutun + " IN (SELECT id FROM " + k.tablo + " WHERE eslesir(?, " + k.metinler + "))";
        yerler << "eslesir(?, " + tanim.aranan + ')';
        // The typed text is bound once for each place searched: one card and the table's own texts
        // make two question marks and two values.
        gorunen.ekle('(' + yerler.join(" OR ") + ')', QVariantList(yerler.size(), aranan));
    }

    const QByteArray kosul = " WHERE " + kapsam.sql + " AND " + gorunen.sql;
    // The values follow the question marks, those of `kapsam` before those of `gorunen`. `sinirla`
    // relies on this when it replaces a value by its position.
    Sorgular s{.satirlar = "SELECT " + satirNo + " FROM " + kaynak + kosul + siralama(),
               .degerler = kapsam.degerler + gorunen.degerler};
    const QByteArray toplanan = " FROM " + tanim.tablo + kosul; // joined tables would make them slow
    if (!tanim.toplamlar.isEmpty())
        s.toplamlar = "SELECT " + tanim.toplamlar + toplanan;
    if (!tanim.dagilim.first.isEmpty())
        s.dagilim = "SELECT " + tanim.dagilim.first + toplanan + ' ' + tanim.dagilim.second;
    if (suzgec.yuruyen.isEmpty())
        return s;

    // From the sum of all rows back to the oldest one, so that the newest are there at once. That is also the order in
    // which they come, as long as no column is sorted by.
    s.satirlar = "SELECT " + satirNo + ", ? - sonrasi AS yuruyen FROM (SELECT " + satirNo + " AS yuruyen_no, SUM(" +
                 suzgec.yuruyen + ") OVER (ORDER BY " + yenidenEskiye() + " ROWS UNBOUNDED PRECEDING) - (" +
                 suzgec.yuruyen + ") AS sonrasi FROM " + tanim.tablo + " WHERE " + kapsam.sql + ") CROSS JOIN " +
                 kaynak + " WHERE " + satirNo + " = yuruyen_no AND " + gorunen.sql + (siraSutunu < 0 ? "" : siralama());
    // The second sum uses the filter without the searched text, so typing in the search box
    // doesn't change what is carried over.
    s.yuruyen = "SELECT SUM(" + suzgec.yuruyen + "), SUM(CASE WHEN " + suzgec.gorunen.sql + " THEN 0 ELSE " +
                suzgec.yuruyen + " END) FROM " + tanim.tablo + " WHERE " + kapsam.sql;
    // Here `gorunen` comes first, as its question marks stand in the SELECT part. The last value
    // is therefore the last one of `kapsam`, which `sinirla` replaces.
    s.yuruyenDegerleri = suzgec.gorunen.degerler + kapsam.degerler;
    return s;
}

// Until the whole order is read again, the old one goes on after the last row that both have with the same sum.
static bool surdur(SatirNolari &ilk, const SatirNolari &onceki)
{
    // Looks from the end of the new first rows for one that stands among the first 200 old ones
    // with the same number and sum. If one row was added on top, the new 100th is the old 99th,
    // and the old list goes on from its 100th. A changed sum doesn't match, so an outdated tail
    // isn't attached to it.
    const auto son = onceki.begin() + std::min<qsizetype>(onceki.size(), 2 * ilkParca);
    for (auto satir = ilk.rbegin(); satir != ilk.rend(); ++satir) {
        const auto yer = std::find_if(onceki.begin(), son, [&](const auto &s) { return s == *satir; });
        if (yer != son) {
            // The insertion invalidates the iterators of the loop, so it has to be left right
            // after it.
            ilk.insert(ilk.end(), yer + 1, onceki.end());
            return true;
        }
    }
    return false;
}

// Sums of the same columns. Amounts are hundredths of whole numbers: what lies behind comes from adding them.
static Satir birlestir(const Satir &a, const Satir &b, int isaret)
{
    if (a.bos())
        return a;
    QVariantList degerler;
    // Rounding removes the remainders of binary fractions: 0.3 - 0.1 is 0.19999999999999998 and
    // becomes 0.2. Whole numbers stay whole, and an empty sum counts as 0.
    for (int i = 0; i < a.hepsi().size(); ++i)
        if (a[i].typeId() == QMetaType::Double || b[i].typeId() == QMetaType::Double)
            degerler << std::round((a[i].toDouble() + isaret * b[i].toDouble()) * 100) / 100;
        else
            degerler << a[i].toLongLong() + isaret * b[i].toLongLong();
    return {std::make_shared<const QStringList>(a.sutunlar()), degerler};
}

// The rows that were written since the present list was read; none when they aren't known.
std::optional<QSet<qint64>> UzunTablo::dokunulanlar()
{
    // With list 5 shown, a write noted during read 4 is already in it and is dropped; one noted
    // with 5 may have come after that read began and stays.
    dokunulan.removeIf([&](const auto &satir) { return satir.value() < okunan->surum; });
    if (hepsineDokunulan >= okunan->surum)
        return {};
    return QSet<qint64>(dokunulan.keyBegin(), dokunulan.keyEnd());
}

// Runs one read on copies of the table's state, without touching the table itself. `ilkler` can't
// be used before `sinirla` has put in the limit, since until then a null stands in its place.
struct UzunTablo::Okuyan {
    VtDosyasi &d;
    QByteArray tablo;
    QByteArray satirNo;
    QByteArray ilkSira;
    Sorgular tumu;
    Sorgular ilkler; // the same for the rows that have at least `sinir` in `ilkSira`
    qsizetype sinirYeri;
    int surum;
    int soru;

    std::array<qint64, 2> yuruyen(const Sorgular &s) const
    {
        return s.yuruyen.isEmpty() ? std::array<qint64, 2>() : d.sayilar(s.yuruyen, s.yuruyenDegerleri).front();
    }

    std::shared_ptr<Okunan> oku(const Sorgular &s, std::array<qint64, 2> yuruyen, const QByteArray &kac = {}) const
    {
        const QVariantList kapanis = s.yuruyen.isEmpty() ? QVariantList() : QVariantList{yuruyen[0]};
        return std::make_shared<Okunan>(Okunan{.surum = surum,
                                               .soru = soru,
                                               .satirlar = d.sayilar(s.satirlar + kac, kapanis + s.degerler),
                                               .kapanis = yuruyen[0],
                                               .devir = yuruyen[1]});
    }

    Toplanan topla(const Sorgular &s) const
    {
        return {s.toplamlar.isEmpty() ? Satir() : *d.tek(s.toplamlar, s.degerler),
                s.dagilim.isEmpty() ? Satirlar() : d.oku(s.dagilim, s.degerler)};
    }

    void sinirla(const QVariant &sinir)
    {
        // The limit is bound in two lists of values: at the end of the `kapsam` part here, and at
        // the very end for the running sums.
        ilkler.degerler[sinirYeri] = sinir;
        if (!ilkler.yuruyen.isEmpty())
            ilkler.yuruyenDegerleri.last() = sinir;
    }

    // Splits a complete list into first and older rows and works out what the older ones
    // contribute by taking the sums of the first ones from those of all. Gives nothing for an
    // empty list.
    std::optional<Eskiler> ayir(const Okunan &liste)
    {
        if (liste.satirlar.empty())
            return {};
        // The 100th row sets the limit, or the last one if there are fewer. Rows that share its
        // value all belong to the first ones: if 20 more have the same date, `yer` becomes 120.
        const qint64 sonIlk = liste.satirlar[std::min(liste.satirlar.size(), ilkParca) - 1][0];
        const QVariant sinir =
            (*d.tek("SELECT " + ilkSira + " FROM " + tablo + " WHERE " + satirNo + " = ?", {sonIlk}))[0];
        // A comparison with null holds for no row, so such a list can't be split and is read whole
        // each time.
        if (sinir.isNull())
            return {};
        sinirla(sinir);
        const auto ilkToplam = yuruyen(ilkler);
        return Eskiler{.sinir = sinir,
                       .enBuyukNo = (*d.tek("SELECT MAX(" + satirNo + ") FROM " + tablo))[0].toLongLong(),
                       .yer = oku(ilkler, ilkToplam)->satirlar.size(),
                       .toplamlar = birlestir(liste.toplanan.toplamlar, topla(ilkler).toplamlar, -1),
                       .kapanis = liste.kapanis - ilkToplam[0],
                       .devir = liste.devir - ilkToplam[1]};
    }

    // Whether none of the rows that were written is, or was, among the older ones.
    bool eskilerDuruyor(const Okunan &onceki, const QSet<qint64> &dokunulan) const
    {
        QSet<qint64> oncekiIlkler;
        for (size_t i = 0; i < onceki.eskiler->yer; ++i)
            oncekiIlkler.insert(onceki.satirlar[i][0]);
        QByteArrayList nolar;
        for (qint64 no : dokunulan) {
            // A number up to `enBuyukNo` may belong to a row that existed at the split. Unless it
            // stood among the first ones it may have been an older row, or one the filter hid, and
            // then everything is read again. Higher numbers came later and are judged by the query
            // below.
            if (no <= onceki.eskiler->enBuyukNo && !oncekiIlkler.contains(no))
                return false;
            nolar << QByteArray::number(no);
        }
        // One that came among the first while these were being read may still stand among the others.
        const auto eskiler = std::span(onceki.satirlar).subspan(onceki.eskiler->yer);
        if (std::ranges::any_of(eskiler, [&](const auto &satir) { return dokunulan.contains(satir[0]); }))
            return false;
        // Looks for a written row that now lies below the limit, for instance because its date was
        // moved back. IS NOT TRUE also catches a null there. A deleted row isn't found, which is
        // right for one of the first: it just drops out when they are read.
        return !d.tek("SELECT 1 FROM json_each(?) CROSS JOIN " + tablo + " WHERE " + satirNo + " = value AND (" +
                          ilkSira + " >= ?) IS NOT TRUE",
                      {'[' + nolar.join(',') + ']', onceki.eskiler->sinir});
    }

    Liste yalnizIlkler(const Okunan &onceki)
    {
        const Eskiler &eskiler = *onceki.eskiler;
        sinirla(eskiler.sinir);
        const auto ilkToplam = yuruyen(ilkler);
        // Running sums start at the oldest row, so new rows on top leave those of the older ones
        // as they are. If the older ones come to 1000 and the first now to 250, the closing sum is
        // 1250 and the first rows count back from there.
        const auto liste = oku(ilkler, {eskiler.kapanis + ilkToplam[0], eskiler.devir + ilkToplam[1]});
        liste->toplanan.toplamlar = birlestir(eskiler.toplamlar, topla(ilkler).toplamlar, 1);
        liste->eskiler = eskiler;
        // The number of first rows changes with each save, while the limit, `enBuyukNo` and the
        // older sums stay those of the split. The position has to be taken before the older rows
        // are appended.
        liste->eskiler->yer = liste->satirlar.size();
        liste->satirlar.insert(liste->satirlar.end(), onceki.satirlar.begin() + qsizetype(eskiler.yer),
                               onceki.satirlar.end());
        return liste;
    }
};

// Reads the order of all rows. Where an index gives the first ones at once, they are shown before the rest is known.
// After that a save costs what it has written, as long as it stays among the first rows.
Izlenen<UzunTablo::Liste>::Okuma UzunTablo::okumaHazirla()
{
    // A new flag for each read: the old one stays set, so that a list which the previous read had
    // already sent off is still thrown away.
    vazgecildi = std::make_shared<std::atomic_bool>(false);
    if (aramaGecikmesi.isActive()) { // this read, for a change of the data, already looks for what was typed
        aramaGecikmesi.stop();
        ++soru;
    }
    const bool yeniSoru = std::exchange(okunanSoru, soru) != soru;
    // Whether a first part is read ahead. In the usual order that is done for a new question, or
    // whenever nothing is searched; with a chosen column only for a new question without running
    // sums.
    const bool ilkOnce = siraSutunu < 0 ? yeniSoru || aranan.isEmpty() : yeniSoru && suzgec.yuruyen.isEmpty();
    // The split needs the first rows to be exactly those from a limit upwards, hence newest first
    // and no chosen column. The parts of `dagilim` can't be put together by `birlestir`, so lists
    // with them are read whole.
    const bool ayrilir = siraSutunu < 0 && !tanim.eskilerOnce && tanim.dagilim.first.isEmpty();
    const bool surer = okunan->soru == soru; // what is shown answers it already
    const auto yazilan = surer && okunan->eskiler ? dokunulanlar() : std::nullopt;
    const QByteArray ilkSira = (suzgec.sira.isEmpty() ? tanim.sira : suzgec.sira).first();
    Kosullar yeniler = suzgec.kapsam;
    // The null only keeps the place for the limit, which is known once the list has been read.
    // Being added last, it has the position `sinirYeri`.
    yeniler.ekle(ilkSira + " >= ?", {QVariant()});

    return [=, tablo = QPointer(this), kaynak = tanim.tablo, satirNo = satirNo, tumu = sorgular(suzgec.kapsam),
            ilkler = sorgular(yeniler), sinirYeri = yeniler.degerler.size() - 1, surum = ++surum, soru = soru,
            onceki = okunan, birakildi = vazgecildi](VtDosyasi &d) -> Liste {
        const auto yayinla = [&](const Liste &liste) {
            // The list is handed to the thread of the application, and only there is it checked
            // whether the table still exists and still wants it.
            QMetaObject::invokeMethod(qApp, [tablo, birakildi, liste] {
                if (tablo && !*birakildi)
                    (void)tablo->goster(liste);
            });
        };
        Okuyan o{d, kaynak, satirNo, ilkSira, tumu, ilkler, sinirYeri, surum, soru};
        return d.vazgecilebilir(*birakildi, [&]() -> Liste {
            // Ends the transaction on every way out, also when the read is given up or fails.
            // Nothing is written in it, so rolling back loses nothing.
            const auto bitis = qScopeGuard([&d] { d.geriAl(); });
            d.komut("BEGIN"); // whatever is saved meanwhile: all parts are of the same books
            if (yazilan && o.eskilerDuruyor(*onceki, *yazilan))
                return o.yalnizIlkler(*onceki);

            const auto yuruyen = o.yuruyen(tumu);
            auto liste = o.oku(tumu, yuruyen, ilkOnce ? Sorgu::ilk(ilkParca) : QByteArray());
            // Fewer than 100 rows mean that the first part is already the whole list, and only the
            // sums are missing.
            if (!ilkOnce || liste->satirlar.size() < ilkParca) {
                liste->toplanan = o.topla(tumu);
            } else {
                // For a question already answered, the first rows are only shown early if the old
                // list can be continued after them. Otherwise a complete list would shrink to 100
                // rows for a moment.
                liste->tam = surer && onceki->tam && surdur(liste->satirlar, onceki->satirlar);
                liste->toplanan = surer ? onceki->toplanan : Toplanan();
                if (yeniSoru || liste->tam)
                    yayinla(liste);
                const Toplanan toplanan = o.topla(tumu);
                if (yeniSoru && !toplanan.toplamlar.bos()) { // the sums are there before all rows are in order
                    // The list published before may be in use in the other thread by now, so the
                    // sums go into a copy.
                    liste = std::make_shared<Okunan>(*liste);
                    liste->toplanan = toplanan;
                    yayinla(liste);
                }
                liste = o.oku(tumu, yuruyen);
                liste->toplanan = toplanan;
            }
            if (ayrilir)
                liste->eskiler = o.ayir(*liste);
            return liste;
        });
    };
}

// ---------------------------------------------------------------- what is shown
void UzunTablo::geldi()
{
    if (izlenen->hata())
        okunamadi();
    else
        (void)goster(izlenen->deger());
}

// A row that is selected or in view, in another list.
int UzunTablo::yerBul(const Okunan &liste, int eskiYer) const
{
    // Without a selected row the pending one is looked for; 0 stands for none.
    const qint64 no = eskiYer >= 0 ? okunan->satirlar[eskiYer][0] : bekleyenSecim;
    if (!no)
        return -1;
    const auto yer = std::find_if(liste.satirlar.begin(), liste.satirlar.end(), [no](auto &s) { return s[0] == no; });
    return yer == liste.satirlar.end() ? -1 : int(yer - liste.satirlar.begin());
}

// Takes the place of the present list once the rows that will be in view are there.
Gorev<> UzunTablo::goster(Liste yeni)
{
    // Noted before the waiting starts, so that of several lists on their way only the latest gets
    // past the check below.
    sonGelen = yeni;
    const auto ilkYer = [&] {
        // At the top the list stays at the top, so that new rows come into view. Further down the
        // first row in view is followed, or its position kept if it has gone.
        if (yeni->soru != okunan->soru || !ilkSatir())
            return 0;
        const int yer = yerBul(*yeni, ilkSatir());
        return yer < 0 ? ilkSatir() : yer;
    };
    try {
        co_await oku(yeni, ilkYer(), {yerBul(*yeni, seciliSatir)});
    } catch (const std::exception &) {
        co_return okunamadi();
    }
    if (sonGelen != yeni)
        co_return;
    // Both places are worked out again, since someone may have scrolled or selected another row
    // during the wait. It has to be done before `okunan` changes, as `yerBul` takes the old
    // numbers from there.
    const int ilk = ilkYer();
    const int secilen = yerBul(*yeni, seciliSatir);
    secimGosterilir |= yeni->soru != okunan->soru;
    // If the selected row isn't among the first rows, its number is kept until the complete list
    // comes.
    if (seciliSatir >= 0)
        bekleyenSecim = okunan->satirlar[seciliSatir][0];
    kaydedilenAranir &= secilen < 0;
    // Only a complete list for the present question proves that a row isn't there. Then a saved
    // record that is still being looked for is reported as hidden, and the search for it ends.
    if (yeni->tam && yeni->soru == soru) {
        if (std::exchange(kaydedilenAranir, false))
            gizlendiginiBildir();
        bekleyenSecim = 0;
    }
    okunan = yeni;
    if (yeni->satirlar.empty())
        bosVer(new BosDurum(tanim.bos, tanim.bosEylem ? tanim.bosEylem() : nullptr));
    yenile(secilen, secimGosterilir);
    ilkSatirVer(ilk);
    if (secimGosterilir)
        seciliyiGoster();
    secimGosterilir &= secilen < 0 && !yeni->tam;
    emit listelendi();
}

Gorev<> UzunTablo::kaydedileniBul(QString id)
{
    const Satirlar satir =
        co_await baglanti.oku("SELECT rowid AS no FROM " + tanim.tablo.split(' ').first() + " WHERE id = ?", {id});
    if (satir.isEmpty())
        co_return;
    // The selection is cleared first; otherwise `goster` would overwrite the pending number with
    // the row selected before.
    satirSec(-1);
    bekleyenSecim = satir.first().sayi("no");
    kaydedilenAranir = true;
    yenidenOku();
}

void UzunTablo::okunamadi()
{
    // Called from a catch block it takes the exception being handled, otherwise the error of the
    // watched read.
    const QString neden = hataMetni(std::current_exception() ? std::current_exception() : izlenen->hata());
    // Replacing `sonGelen` as well stops a `goster` that is still waiting. The empty list has the
    // question number 0, so the next read doesn't build on it.
    sonGelen = okunan = std::make_shared<Okunan>();
    bosVer(new BosDurum({"Liste okunamadı", neden, "uyari"}));
    yenile(-1);
}

// ---------------------------------------------------------------- rows
QByteArray UzunTablo::satirSorgusu() const
{
    return "SELECT " + satirNo + " AS satir_no, value AS yuruyen, " + tanim.alanlar + " FROM json_each(?) CROSS JOIN " +
           tanim.tablo + ' ' + tanim.baglar + " WHERE " + satirNo + " = key";
}

static QByteArray istek(std::span<const SatirNolari::value_type> satirlar)
{
    // Makes an object of row numbers and running sums, such as {"17":3500,"16":3000}, which
    // `satirSorgusu` takes apart again as key and value. One bound text thus serves any number of
    // rows.
    QByteArrayList hepsi;
    for (const auto &[no, yuruyen] : satirlar)
        hepsi << '"' + QByteArray::number(no) + "\":" + QByteArray::number(yuruyen);
    return '{' + hepsi.join(',') + '}';
}

// Reads what is missing or outdated around the first row in view, and some others. A row that has gone stays empty.
Gorev<> UzunTablo::oku(Liste kaynak, int ilk, QSet<int> digerleri)
{
    SatirNolari istenen;
    const auto iste = [&](int i) {
        const Kayit *k = kayitlar.object(kaynak->satirlar[i][0]);
        // A row cached for another list is read again, as its content or its running sum may have
        // changed.
        if (!k || k->surum != kaynak->surum)
            istenen.push_back(kaynak->satirlar[i]);
    };
    // One screen ahead and two from the first row on: for row 500 these are rows 436 to 627, for
    // row 10 rows 0 to 137.
    const int bas = std::max(0, ilk - ekran);
    const int son = std::min(int(kaynak->satirlar.size()), ilk + 2 * ekran);
    for (int i = bas; i < son; ++i)
        iste(i);
    for (int i : digerleri)
        if (i >= 0 && i < int(kaynak->satirlar.size()) && (i < bas || i >= son))
            iste(i);
    if (istenen.empty())
        co_return;
    const Satirlar satirlar = co_await baglanti.kisaOkuma(
        [sql = satirSorgusu(), nolar = istek(istenen)](VtDosyasi &d) { return d.oku(sql, {nolar}); });
    // Each requested row first gets an empty entry, and those found replace it. Without these a
    // row deleted meanwhile would count as missing for ever and be asked for again and again.
    for (const auto &[no, yuruyen] : istenen)
        kayitlar.insert(no, new Kayit{kaynak->surum, {}});
    for (const Satir &s : satirlar)
        kayitlar.insert(s.sayi("satir_no"), new Kayit{kaynak->surum, s});
}

Gorev<> UzunTablo::gorunenleriOku()
{
    // Only one such read runs at a time. The set of missing rows is emptied only by the one that
    // goes ahead.
    if (std::exchange(okuyor, true))
        co_return; // whatever is still missing then is asked for again
    try {
        co_await oku(okunan, ilkSatir(), std::exchange(eksikler, {}));
        okuyor = false;
        yenile(seciliSatir);
    } catch (const std::exception &) {
        okuyor = false;
        okunamadi();
    }
}

// Empty until it is read, which asking for it brings about.
const Satir &UzunTablo::satir(int i) const
{
    static const Satir bos;
    const Kayit *k = kayitlar.object(okunan->satirlar[i][0]);
    // An outdated row is still returned while its new content is on the way, so the text doesn't
    // flicker. The timer fires once for all rows asked for in one go. The reference points into
    // the cache and holds only until something is inserted there.
    if (!k || k->surum != okunan->surum) {
        eksikler.insert(i);
        eksikVar.start(0);
    }
    return k ? k->satir : bos;
}

std::optional<Satir> UzunTablo::secili() const
{
    // A row that is selected but not read yet counts as none; asking for it here already brings it
    // about.
    if (seciliSatir < 0 || satir(seciliSatir).bos())
        return {};
    return satir(seciliSatir);
}

QString UzunTablo::metin(int i, int s) const
{
    const Satir &kayit = satir(i);
    return kayit.bos() ? QString() : tanimlar[s].metin(kayit);
}

std::optional<Hucre> UzunTablo::hucre(int i, int s) const
{
    const Satir &kayit = satir(i);
    return kayit.bos() || !tanimlar[s].hucre ? std::nullopt : std::optional(tanimlar[s].hucre(kayit));
}

QString UzunTablo::toplam(int s) const
{
    return toplamlar().bos() || !tanimlar[s].toplam ? QString() : tanimlar[s].toplam({&toplamlar()});
}

QString UzunTablo::sayiMetni() const { return ::Bicim::sayi(satirSayisi()) + (okunan->tam ? "" : "+"); }

// ---------------------------------------------------------------- export
Gorev<RaporVerisi> UzunTablo::aktarimVerisi(bool excel)
{
    // An early part must not be exported, so this waits for a complete list. The copy of the
    // pointer then keeps that list unchanged, even if newer ones arrive during the export.
    while (!sonGelen->tam)
        co_await QtFuture::connect(izlenen.get(), &DegerTemeli::degisti);
    const Liste kaynak = sonGelen;
    if (excel)
        xlsxSiniri(qsizetype(kaynak->satirlar.size())); // before all of them are read in vain
    if (excel && excelYapan) {
        std::vector<qint64> nolar;
        nolar.reserve(kaynak->satirlar.size());
        for (const auto &satir : kaynak->satirlar)
            nolar.push_back(satir[0]);
        co_return co_await excelYapan(std::move(nolar));
    }
    const auto aktarilan = aktarilanSutunlar(tanimlar, gorunenSutunlar(), excel);
    RaporVerisi veri;
    veri.sutunlar = aktarimBasliklari(aktarilan);
    // 4500 rows are read as 2000, 2000 and 500, so that their full content is never fetched in a
    // single read.
    for (size_t bas = 0; bas < kaynak->satirlar.size(); bas += aktarimParcasi)
        veri.satirlar += co_await baglanti.okumaIsi([=, sql = satirSorgusu()](VtDosyasi &d) {
            const auto parca =
                std::span(kaynak->satirlar).subspan(bas).first(std::min(aktarimParcasi, kaynak->satirlar.size() - bas));
            // The rows are put back into the order of the list by their numbers; one deleted since
            // the list was read is left out.
            QHash<qint64, Satir> kayitlar;
            for (const Satir &s : d.oku(sql, {istek(parca)}))
                kayitlar.insert(s.sayi("satir_no"), s);
            QList<QList<RaporHucresi>> satirlar;
            for (const auto &[no, yuruyen] : parca)
                if (const auto s = kayitlar.constFind(no); s != kayitlar.constEnd())
                    satirlar << aktarimSatiri(aktarilan, [&](const auto &sutun) { return sutun.metin(*s); }, &*s);
            return satirlar;
        });
    // The sums come from the same list as the rows, not from what is shown by now.
    if (!kaynak->toplanan.toplamlar.bos())
        veri.toplam = aktarimSatiri(aktarilan, [&](const auto &sutun) {
            return sutun.toplam ? sutun.toplam({&kaynak->toplanan.toplamlar}) : QString();
        });
    co_return veri;
}
