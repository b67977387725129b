/*
 * Fills in a stock count as a draft, or shows an applied one without letting it change. Scanned
 * codes, typed codes and picked goods all end in ekle(), which raises the line of that stock by
 * one or appends a new line, while amounts typed into a line go through sayildi(). The lines live
 * in satirlar and the list widget asks for its rows by index, so a change in their number or order
 * has to be passed on with satirlarDegisti(). Saving first lets the reader finish, then writes a
 * snapshot against acilan, and after a refusal merges in the lines somebody else saved.
 */
#include "sayim_formu.h"

#include "cekirdek/saglayicilar.h"
#include "cekirdek/senkron/tazele.h"
#include "moduller/depo/depolar.h"
#include "moduller/stok/ekran/stok_okuyucu.h"
#include "moduller/stok/ekran/stok_sec.h"
#include "moduller/stok/sayim/sayim_servisi.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/barkod_okuyucu.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kabuk_turu.h"
#include "ortak/bilesenler/kalem_listesi.h"
#include "ortak/yazilan.h"
#include "temel/bicim.h"

namespace {

// The window holds the lines itself, in satirlar; the row widgets are built from them and write
// back by index. The form's base knows nothing of these lines, hence the overrides below.
class SayimFormu : public FormPenceresi<QString> {
public:
    SayimFormu(Kap &kap, const Satir &sayim, bool dar);

private:
    void depolariDoldur(const Satirlar &depolar);
    QLayout *satirYap(int i);
    QWidget *sayilanAlani(int i);
    void satirlarDegisti(int ilkDegisen);
    void satirKaldir(int i);
    void sayildi(int i, const QString &sayilan);
    void barkoduOkut();
    Gorev<> stokEkle();
    bool ekle(const Satir &stok);
    int satirBul(const QString &stokId) const; // behind the last one when there is none

    // The base can only judge its fields, so a removed or recounted line has to be reported
    // through satirDegisti, or closing would not count it as unsaved.
    bool kaydedilmemis() const override { return satirDegisti || FormTemeli::kaydedilmemis(); }
    bool dogrula() override;
    bool kalemleriDogrula() override { return true; }
    Gorev<std::optional<QString>> kaydet() override;
    Gorev<> digerleriniAl();
    void keyPressEvent(QKeyEvent *e) override;

    Kap &kap;
    Satir acilan; // as it was opened, empty for a new count
    // Fixed when the form opens. It decides whether there is a reader at all and whether a line
    // gets an input box or plain text.
    const bool islendi;
    const bool dar;
    QList<SayimSatiri> satirlar;
    bool satirDegisti = false;

    MetinAlani *ad;
    SecimAlani<> *depo;
    MetinAlani *barkod;
    StokOkuyucu *okuyucu = nullptr; // none for an applied count
    KalemListesi *kalemler;
    Yazi *sayac;
};

} // namespace

SayimFormu::SayimFormu(Kap &kap, const Satir &sayim, bool dar)
    : FormPenceresi({.baslik = sayimIslendi(sayim) ? "Sayım (işlendi)" : "Sayım Taslağı",
                     .ikon = "stok",
                     .renk = R::turuncu,
                     .genislik = 820,
                     .boy = 760,
                     .kaydetMetni = sayimIslendi(sayim) ? "" : "Taslağı Kaydet"})
    , kap(kap)
    , acilan(sayim)
    , islendi(sayimIslendi(sayim))
    , dar(dar)
    , satirlar(sayimSatirlari(sayim.metin("satirlar")))
{
    // Only a new count gets this name with today's date; an opened one keeps its own, even if that
    // is empty.
    const QString yeniAd = "Sayım " + Bicim::tarih(QDate::currentDate());
    ad = new MetinAlani("Sayım Adı",
                        {.deger = sayim.bos() ? yeniAd : sayim.metin("ad"), .zorunlu = true, .uzunluk = 60});
    depo = new SecimAlani<>("Depo", {}, {.deger = sayim.metin("depo_id"), .zorunlu = true});
    barkod = new MetinAlani("Barkod okut / kod", {.yerTutucu = "Barkodu okutun, Enter"});
    auto *stokEkleDugmesi = new AracDugmesi("Stok Ekle", "arti");
    auto *okutma = satir({stokEkleDugmesi}, 12);
    // An applied count gets neither reader nor scanner and okuyucu stays null, so the ways that
    // lead to it are closed as well: the code field is hidden and keyPressEvent() leaves early.
    if (!islendi) {
        // The reader hands each stock it finds to ekle() and learns from the result whether it was
        // counted; false means the list is full.
        okuyucu = new StokOkuyucu(kap, "Sayılmayan", [this](const Satir &stok) { return ekle(stok); });
        okutma->addWidget(okuyucu, 1000);
        okutma->addStretch(1);
        connect(new BarkodOkuyucu(this), &BarkodOkuyucu::okundu, this, [this](const QString &kod) {
            barkod->setFocus(); // what is typed next is not meant for the line that had the cursor
            okuyucu->okut(kod);
        });
    }
    kalemler = new KalemListesi({.satirBoyu = dar ? 90 : 52,
                                 .bosMetni = "Henüz kalem yok. Barkod okutun veya Stok Ekle'ye basın.",
                                 .gorunen = dar ? 2 : 4,
                                 .kaldir = [this](int i) { satirKaldir(i); }},
                                [this](int i) { return satirYap(i); });
    sayac = new Yazi({}, yaziTipi(12), R::ikincil);

    govdeVer(sutun(
        {
            new AlanIzgarasi(3, {islendi ? ciftAlan(ad) : ad, depo, barkod}),
            okutma,
            esnek(sutun({cizgi(), esnek(kalemler), cizgi()})),
            sayac,
        },
        12));
    for (QWidget *w : std::initializer_list<QWidget *>{barkod, stokEkleDugmesi})
        w->setVisible(!islendi);
    for (QWidget *w : std::initializer_list<QWidget *>{ad, depo})
        w->setEnabled(!islendi);
    // The code field is hidden for an applied count and could not take the focus, so the list gets
    // it.
    ilkOdakVer(islendi ? static_cast<QWidget *>(kalemler) : barkod);

    connect(barkod->girdi(), &QLineEdit::returnPressed, this, &SayimFormu::barkoduOkut);
    connect(stokEkleDugmesi, &QAbstractButton::clicked, this, [this] { (void)stokEkle(); });
    depolarSaglayici(kap).izle(this, [this](const Satirlar &depolar) { depolariDoldur(depolar); });
    // The lines of an opened draft are already in satirlar, but the list and the counter learn of
    // them only here.
    satirlarDegisti(0);
}

void SayimFormu::depolariDoldur(const Satirlar &depolar)
{
    // The choices are replaced whenever the warehouses arrive. The default is filled in only while
    // nothing is chosen, so a later change of the list does not overwrite the user's choice.
    depo->setSecenekler(secenekHaritasi(depolar, [](const Satir &d) { return d.metin("ad"); }));
    if (depo->deger().isEmpty())
        depo->setDeger(varsayilanDepo(kap, {}));
}

// ---------------------------------------------------------------- lines
static QString sayilanEtiketi(const SayimSatiri &s) { return "Sayılan (" + s.birim + ')'; }

// An empty field means that there is none left. What is no amount is kept, so that the save names the line.
static QString sayilanMetni(const TutarKutusu *kutu)
{
    const QString yazilan = kutu->text().trimmed();
    // A readable amount is stored in its plain form, blanks alone become "0", and anything else,
    // such as "abc", is stored as typed.
    return kutu->deger() ? kutu->deger()->metin() : yazilan.isEmpty() ? "0" : yazilan;
}

// Builds the widgets of one line. The handlers keep i by value, so a row is right only as long as
// its line keeps its place; satirKaldir() therefore reports all lines from the removed one on as
// changed.
QLayout *SayimFormu::satirYap(int i)
{
    const SayimSatiri &s = satirlar[i];
    auto *no = new Yazi(QString::number(i + 1), rakamTipi(12), R::ipucu);
    no->setFixedWidth(28);
    const QString stokAdi = QStringList{s.kod, s.ad}.join(" · ");
    // The painter keeps its own copy of the text, because s refers into satirlar and would dangle
    // once that list grows or shrinks.
    auto *stok = new Cizim({0, 36}, [stokAdi](QPainter &p, const QRectF &r) {
        p.setFont(yaziTipi(13));
        p.setPen(R::metin);
        ikiSatirYaz(p, r, stokAdi, Qt::AlignVCenter);
    });
    ipucuVer(stok, stokAdi);
    auto *etiket = new Yazi(sayilanEtiketi(s), yaziTipi(12), R::ikincil);
    QWidget *sayilan = sayilanAlani(i);
    auto *kaldir = new IkonDugmesi("sil", "Satırı kaldır", 30, 16);
    // Without a focus policy a click on the button does not take the cursor out of the field where
    // the user is typing.
    kaldir->setFocusPolicy(Qt::NoFocus);
    ipucuVer(kaldir, "Satırı kaldır (" + QKeySequence("Ctrl+Del").toString(QKeySequence::NativeText) + ')');
    if (islendi)
        kaldir->hide();
    connect(kaldir, &QAbstractButton::clicked, this, [this, i] { satirKaldir(i); });
    // A wide window has room for one row. A narrow one puts the name on top and the number, amount
    // and button below it, which is why the list was given taller rows.
    if (!dar)
        return satir({no, esnek(stok), etiket, sayilan, kaldir}, 10);
    return pay(sutun({stok, satir({no, esnek(), etiket, sayilan, kaldir}, 8)}, 2), 0, 6, 0, 8);
}

QWidget *SayimFormu::sayilanAlani(int i)
{
    const SayimSatiri &s = satirlar[i];
    // Empty when the stored text is no amount. The plain text of an applied count then shows it as
    // it stands.
    const std::optional<Ondalik> deger = Bicim::ondalikCoz(s.sayilan);
    const QString etiket = sayilanEtiketi(s);
    if (islendi) {
        auto *yazi = new Yazi(deger ? Bicim::tutar(*deger, 3) : s.sayilan, rakamTipi(13, QFont::DemiBold));
        yazi->setAccessibleName(etiket + ' ' + yazi->text());
        yazi->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
        yazi->setFixedWidth(120);
        return yazi;
    }
    auto *kutu = new TutarKutusu(etiket, {.deger = deger, .ondalik = 3, .fiyat = taneyle(s.birim)});
    kutu->setAccessibleDescription(s.ad);
    kutu->setFixedWidth(120);
    // textEdited fires for the user's typing but not for setText(), so building or refreshing a
    // row does not stamp a new time on the line.
    connect(kutu, &QLineEdit::textEdited, this, [this, kutu, i] { sayildi(i, sayilanMetni(kutu)); });
    return kutu;
}

void SayimFormu::satirlarDegisti(int ilkDegisen)
{
    // ilkDegisen is the first index whose row no longer fits its line; the rows before it are
    // untouched. A changed amount alone goes through yenile() instead.
    kalemler->satirSayisiVer(int(satirlar.size()), ilkDegisen);
    sayac->setText(QString("%1 / %2 kalem").arg(satirlar.size()).arg(SayimServisi::enCokSatir));
}

void SayimFormu::satirKaldir(int i)
{
    // The later lines move up by one: with five lines, removing index 2 makes the old 3 the new 2,
    // so everything from 2 on must be drawn again.
    satirlar.removeAt(i);
    satirDegisti = true;
    satirlarDegisti(i);
}

void SayimFormu::sayildi(int i, const QString &sayilan)
{
    // Does not redraw the row, since the text usually comes from the very box the user is typing
    // in.
    satirlar[i].sayilan = sayilan;
    satirlar[i].zaman = simdiStr(); // the shop sells on while the form stands open
    satirDegisti = true;
}

// Counts one more of it.
bool SayimFormu::ekle(const Satir &stok)
{
    // The index is either that of the line with this stock or the size of the list, which is also
    // where an appended line will stand. The rest of the method works with i in both cases.
    const int i = satirBul(stok.metin("id"));
    if (i < satirlar.size()) {
        QString &sayilan = satirlar[i].sayilan; // `zaman` stays that of its first piece
        // What cannot be read counts as zero: "2.5" becomes 3.5, while "abc" becomes 1.
        sayilan = (Bicim::ondalikCoz(sayilan).value_or(Ondalik()) + Ondalik(1)).metin();
        kalemler->yenile(i);
    } else if (i < SayimServisi::enCokSatir) {
        // The limit applies to new lines only; a stock already in a full list can still be counted
        // up. sayildi() needs the line to exist, so it comes after the append.
        satirlar << SayimSatiri{stok.metin("id"), stok.metin("kod"), stok.metin("ad"), stok.metin("birim")};
        sayildi(i, "1");
        satirlarDegisti(i);
    } else {
        bildir(this, QString("Sayımda en çok %1 kalem olabilir.").arg(SayimServisi::enCokSatir), RozetTuru::uyari);
        return false;
    }
    satirDegisti = true;
    kalemler->goster(i);
    return true;
}

int SayimFormu::satirBul(const QString &stokId) const
{
    const auto yer =
        std::find_if(satirlar.begin(), satirlar.end(), [&](const SayimSatiri &s) { return s.stokId == stokId; });
    return int(yer - satirlar.begin());
}

Gorev<> SayimFormu::stokEkle()
{
    const auto stok = co_await stokSec(this, kap);
    if (!stok)
        co_return;
    // Looked up after the picker has closed, because scans may have added or raised lines while it
    // was open.
    const int i = satirBul(stok->metin("id"));
    // Must be asked before ekle(), after which the stock is in the list either way.
    const bool sayilmisti = i < satirlar.size();
    if (!ekle(*stok))
        co_return;
    kalemler->odaklan(i);
    if (sayilmisti)
        zatenSatirda(this, satirlar[i].ad, i, ond(satirlar[i].sayilan));
}

// ---------------------------------------------------------------- codes
void SayimFormu::barkoduOkut()
{
    const QString kod = barkod->deger().trimmed();
    // Emptied before the code is handed on, so that the next scan does not attach itself to this
    // one. A blank field does nothing, which lets kaydet() call this without asking.
    barkod->setDeger({});
    if (!kod.isEmpty())
        okuyucu->okut(kod);
}

// What is typed where nothing takes it is meant for the codes, and so is Enter behind the last line.
void SayimFormu::keyPressEvent(QKeyEvent *e)
{
    const bool enter = e->key() == Qt::Key_Return || e->key() == Qt::Key_Enter;
    // Printable text other than a space, with no modifier but Shift or the keypad, so that
    // shortcuts such as Ctrl+S are passed on to the base.
    const bool yazi = !e->text().isEmpty() && e->text().front().isPrint() && !e->text().front().isSpace() &&
                      !(e->modifiers() & ~Qt::ShiftModifier & ~Qt::KeypadModifier);
    if (islendi || (!enter && !yazi))
        return FormTemeli::keyPressEvent(e);
    barkod->setFocus();
    // The key that moved the focus is sent on to the field, otherwise the first character of the
    // code would be lost. Enter only moves the cursor.
    if (!enter)
        QCoreApplication::sendEvent(barkod->girdi(), e);
}

// ---------------------------------------------------------------- saving
bool SayimFormu::dogrula()
{
    // This check only adds the notice. The base then checks the fields and gives the result.
    if (!depo->dogrula())
        bildir(this, "Depo seçin.", RozetTuru::uyari);
    return FormTemeli::dogrula();
}

Gorev<std::optional<QString>> SayimFormu::kaydet()
{
    barkoduOkut();                  // it was typed without Enter
    if (!co_await okuyucu->bitir()) // the form stays until somebody has read why
        co_return std::nullopt;
    // Everything is captured by value: scans can go on changing satirlar while the write is
    // awaited, and the service must get one consistent state.
    const auto id = co_await yaz(
        this,
        [&kap = kap, ad = ad->deger(), depo = depo->deger(), satirlar = satirlar, acilan = acilan]() -> Gorev<QString> {
            // Somebody else can have changed an opened draft, so the sync is awaited before the
            // save is tried; a new count has no counterpart to wait for.
            if (!acilan.bos())
                co_await tazele(senkronSaglayici(kap));
            co_return co_await sayimServisiSaglayici(kap).kaydet(ad, depo, satirlar, acilan);
        },
        "Sayım taslağı kaydedildi.");
    if (!id && !acilan.bos())
        co_await digerleriniAl();
    // Asked before surdur(), while the scans that came in during the write are still waiting.
    const bool surer = id && okuyucu->bekleyenVar();
    // With the saved row as acilan the next save continues this draft; a new count would otherwise
    // be saved a second time as another one.
    if (surer) // what was scanned meanwhile is counted in the same draft
        acilan = *co_await veritabaniSaglayici(kap).satirOku("sayim_taslaklari", *id);
    okuyucu->surdur();
    // Gives no id although the draft was saved, because the form has to stay open for the scans
    // that are still to be counted.
    co_return surer ? std::nullopt : id;
}

// Somebody else may fill the same draft. After a refusal his lines stand here too, and the next save decides.
Gorev<> SayimFormu::digerleriniAl()
{
    const auto simdiki = co_await veritabaniSaglayici(kap).satirOku("sayim_taslaklari", acilan.metin("id"));
    // Only the lines are compared. If they are unchanged, or the draft is gone, there is nothing
    // to merge and the user's lines stay as they are.
    if (!simdiki || simdiki->metin("satirlar") == acilan.metin("satirlar"))
        co_return; // it was refused for another reason
    // A three-way merge: the lines as opened are the common base, then come the user's and the
    // other's. It needs the old acilan, which is therefore replaced only further down.
    satirlar =
        sayimBirlestir(sayimSatirlari(acilan.metin("satirlar")), satirlar, sayimSatirlari(simdiki->metin("satirlar")))
            .satirlar;
    // Name and warehouse follow the other's draft only where the user has not changed them here.
    if (!ad->degismis())
        ad->setDeger(simdiki->metin("ad"));
    if (!depo->degismis())
        depo->setDeger(simdiki->metin("depo_id"));
    acilan = *simdiki;
    satirlarDegisti(0);
}

Gorev<std::optional<QString>> sayimFormuAc(QWidget *kimden, Kap &kap, Satir sayim)
{
    // The layout is chosen once, from the shell of the calling widget, and stays for the life of
    // the form.
    return formAc(kimden, new SayimFormu(kap, sayim, kabukTuru(kimden) == KabukTuru::Mobil));
}
