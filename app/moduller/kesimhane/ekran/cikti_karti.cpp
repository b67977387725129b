/*
 * Shows the outputs of a cutting, a cooling or another operation as editable rows, with the loss
 * below them. Edits go straight into the draft by row index and emit `degisti`; the figures follow
 * when `hesapla` runs, which takes the costs from the draft, updates the loss and emits
 * `hesaplandi`, to which the rows listen. After a line is added or removed, satirSayisiDegisti has
 * to bring the list in step, as rows are built from the draft by index. In a cooling the rows are
 * fixed: stock, kind and factor are plain text and just the weight can be typed.
 */
#include "cikti_karti.h"

#include "kesimhane_rengi.h"
#include "moduller/stok/ekran/stok_sec.h"
#include "ortak/bilesenler/cip.h"
#include "ortak/bilesenler/kalem_listesi.h"
#include "ortak/bilesenler/kartlar.h"

static constexpr int enCokSatir = 14; // in view; more of them scroll

static QString oranMetni(const std::optional<Ondalik> &oran)
{
    return oran ? "%" + Bicim::miktar(*oran) : QString("—");
}

static std::optional<Ondalik> girdiPayi(const Ondalik &kg, const Ondalik &girdi) // in percent
{
    // Without a positive input there is no share, which also avoids dividing by zero; oranMetni
    // shows that as a dash. 50 kg of 200 kg give 25.
    return girdi.pozitif() ? std::optional((kg * 100).bol(girdi).y(1)) : std::nullopt;
}

static const char *fireAdi(const IslemTaslagi &t)
{
    return t.kesim() ? "Kesim firesi" : t.soguma() ? "Soğuma firesi" : "İşleme firesi";
}

// What is lost stands in the columns of what is left, as the last row of the card.
class FireGostergesi : public QWidget {
public:
    explicit FireGostergesi(bool mobil) : mobil(mobil)
    {
        ad = new Yazi({}, yaziTipi(13, QFont::Bold));
        aciklama = new Yazi("(otomatik = girdi − çıktılar)", yaziTipi(12));
        setLayout(mobil ? pay(sutun({ad, aciklama}, 2), 16, 10, 0, 10)
                        : pay(satir({ad, aciklama, esnek()}, 6), 21, 0, 0, 0));
    }
    void ver(const IslemTaslagi &t, const KalemSutunlari &sutunlar, bool katli)
    {
        // A negative loss means that the outputs weigh more than the input: 100 kg in and 103 kg
        // out give -3, and the name becomes a warning about 3 kg. `fazla` has to be set before
        // `renk` is asked, which reads it.
        const Ondalik kg = t.fireKg();
        fazla = kg.negatif();
        ad->setText(fazla ? "Çıktılar girdiden " + Bicim::tutar(kg.mutlak(), 3) + " kg fazla!" : QString(fireAdi(t)));
        ad->renkVer(renk());
        aciklama->renkVer(renk());
        aciklama->setHidden(fazla);
        const QString oran = t.girdiKg.pozitif() ? oranMetni(girdiPayi(kg, t.girdiKg)) : QString();
        const QString kilo = Bicim::tutar(kg, 3) + " kg";
        const int birim = qRound(QFontMetricsF(tip).horizontalAdvance(" kg")); // hangs over: the figures line up
        // Fixed distances serve the phone and the folded form. Otherwise 2 and 4 are the places of
        // Kilo and Beklenen / Gerçek in `sutunlar()`, and have to follow when columns are moved
        // there.
        if (mobil || katli)
            sayilar = {{kilo, 82}, {oran, 16}};
        else
            sayilar = {{kilo, rakamSonu(sutunlar, 2) + 1 - birim}, {oran, rakamSonu(sutunlar, 4) + 1}};
        setFixedHeight(mobil && !fazla ? 56 : 42);
        // The figures are painted, not labels, so a screen reader learns the weight from this
        // name.
        setAccessibleName(ad->text() + ' ' + kilo);
        update();
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        // The top edge lies 12 above the widget, more than the radius of 9, so just the lower
        // corners look round.
        yuvarlak(p, QRectF(rect()).adjusted(1, -12, -1, -1), 9, fazla ? R::c(0xFEF2F2) : R::c(0xFFF4E6));
        p.setFont(tip);
        p.setPen(renk());
        for (const auto &[metin, sag] : std::as_const(sayilar))
            p.drawText(rect().adjusted(0, 0, -sag, 0), Qt::AlignVCenter | Qt::AlignRight, metin);
    }

private:
    QColor renk() const { return fazla ? R::hata : R::c(0x8A3A06); }

    const bool mobil;
    Yazi *ad;
    Yazi *aciklama;
    bool fazla = false;
    const QFont tip = rakamTipi(13, QFont::Bold);
    QList<std::pair<QString, int>> sayilar; // with their distance from the right
};

// ---------------------------------------------------------------- the card
CiktiKarti::CiktiKarti(Kap &kap, KabukTuru kabuk, bool katli, IslemTaslagi &taslak, StokAdi stokAdi)
    : kap(kap)
    , mobil(kabuk == KabukTuru::Mobil)
    , katli(katli)
    , t(taslak)
    , stokAdi(std::move(stokAdi))
    , maliyetler(t.maliyetler())
{
    YaziDugmesi *ekle = nullptr;
    if (!t.soguma()) {
        ekle = new YaziDugmesi("Satır ekle");
        ipucuVer(ekle, "F3");
        connect(ekle, &QAbstractButton::clicked, this, &CiktiKarti::satirEkle);
    }
    ustSatir = mobil ? cizgi(R::inceAyirac) : new KalemBasligi(sutunlar(), katli);
    liste = new KalemListesi({.satirBoyu = satirBoyu(), .gorunen = 1, .kaldir = [this](int i) { kaldir(i); }},
                             [this](int i) { return mobil ? telefonSatiri(i) : satirKur(i); });
    fire = new FireGostergesi(mobil);
    setLayout(sutun({new Kart(
        {.baslik = t.soguma() ? "Soğuk tartım" : "Çıktılar", .renk = kesimhaneRengi, .eylem = ekle, .icBosluk = 0},
        sutun({pay(sutun({ustSatir, liste}), 1, 0, 1, 0), fire}))}));
    // Uses `ustSatir`, `liste` and `fire` without testing them, so it comes after they are made.
    yenile();
}

KalemSutunlari CiktiKarti::sutunlar() const
{
    // The order counts: satirKur fills the cells in it, stokSectir puts the focus on column 2, and
    // FireGostergesi lines up with columns 2 and 4.
    return {{.baslik = "Stok", .ustte = true},
            {.baslik = "Tür", .genislik = t.soguma() ? 124 : 108, .ustte = true},
            {"Kilo", 92, KalemSutunu::sayi},
            {"Katsayı", 82, KalemSutunu::sayi},
            {"Beklenen / Gerçek %", 152, KalemSutunu::sonuc},
            {"Maliyet", 104, KalemSutunu::sonuc},
            {"kg maliyeti", 100, KalemSutunu::sonuc},
            {.baslik = {}, .genislik = 28, .ustte = true}};
}

int CiktiKarti::satirBoyu() const { return mobil ? 165 : katli ? katliSatirBoyu : 45; }

void CiktiKarti::satirSayisiDegisti(int ilkDegisen)
{
    const int sayi = int(t.ciktilar.size());
    // On the desktop at most 14 rows are in view: 20 rows of 45 make a height of 630. On the phone
    // the upper bound is beyond the count, so the list grows with it; the + 1 keeps the bounds in
    // order when there is no row.
    liste->setFixedHeight(std::clamp(sayi, 1, mobil ? sayi + 1 : enCokSatir) * satirBoyu());
    const int cubuk = !mobil && sayi > enCokSatir ? liste->verticalScrollBar()->sizeHint().width() : 0;
    ustSatir->setContentsMargins(0, 0, cubuk, 0);            // the headings stand above their columns
    // Between one row and two the first one gains or loses its delete button, so up to two rows
    // the list is redone from 0.
    liste->satirSayisiVer(sayi, sayi <= 2 ? 0 : ilkDegisen); // the only line can't be taken away
}

void CiktiKarti::yenile()
{
    satirSayisiDegisti(0);
    hesapla();
}

void CiktiKarti::adlariYenile()
{
    QStringList yeniler;
    for (const CiktiTaslagi &c : std::as_const(t.ciktilar))
        yeniler << stokAdi(c.stokId);
    // `exchange` stores the new names and gives back the old ones. Rows are rebuilt just when a
    // name differs, since that replaces the box someone may be typing in.
    if (std::exchange(adlar, yeniler) != yeniler)
        for (int i = 0; i < t.ciktilar.size(); ++i)
            liste->yenile(i);
}

void CiktiKarti::hesapla()
{
    maliyetler = t.maliyetler();
    fire->ver(t, sutunlar(), katli);
    emit hesaplandi();
}

void CiktiKarti::satirEkle()
{
    if (t.soguma())
        return;
    const int yer = int(t.ciktilar.size());
    t.ciktilar << CiktiTaslagi();
    satirSayisiDegisti(yer);
    liste->odaklan(yer);
    emit degisti();
}

void CiktiKarti::kaldir(int i)
{
    if (t.soguma() || t.ciktilar.size() < 2)
        return;
    t.ciktilar.removeAt(i);
    // The rows from `i` on have moved up by one, and their handlers hold the old index.
    satirSayisiDegisti(i);
    emit degisti();
}

Gorev<> CiktiKarti::stokSectir(int i)
{
    const auto stok = co_await stokSec(this, kap);
    // Lines may have been removed while the picker was open, so `i` is tested again.
    if (!stok || i >= t.ciktilar.size())
        co_return;
    t.ciktilar[i].stokId = stok->metin("id");
    // Emitted before the row is rebuilt, so that it shows what a listener changes in the draft.
    // The focus comes after, since rebuilding replaces the boxes.
    emit stokSecildi(*stok);
    liste->yenile(i);
    liste->odakla({i, 2}); // its weight
    emit degisti();
}

// ---------------------------------------------------------------- one line
QWidget *CiktiKarti::stokHucresi(int i)
{
    const QString id = t.ciktilar[i].stokId;
    const QString ad = id.isEmpty() ? QString() : stokAdi(id);
    if (t.soguma())
        return hucreYazisi(ad.isEmpty() ? "—" : ad, false, QFont::DemiBold);
    auto *secici = new HucreSecici(ad, "Stok seçin…");
    connect(secici, &QAbstractButton::clicked, this, [this, i] { (void)stokSectir(i); });
    return secici;
}

QWidget *CiktiKarti::turHucresi(int i)
{
    if (t.soguma())
        return hucreYazisi("Soğuk karkas");
    auto *tur = new HucreSecimi<QString>(ciktiTurleri, t.ciktilar[i].tur);
    tur->setAccessibleName("Tür");
    connect(tur, &SecimTemeli::degisti, this, [=, this] {
        t.ciktilar[i].tur = tur->deger();
        emit degisti();
    });
    return tur;
}

QWidget *CiktiKarti::silHucresi(int i)
{
    if (t.soguma() || t.ciktilar.size() < 2)
        return new QWidget;
    auto *sil = qobject_cast<QAbstractButton *>(satirSil());
    connect(sil, &QAbstractButton::clicked, this, [this, i] { kaldir(i); });
    return sil;
}

TutarKutusu *CiktiKarti::kutu(int i, const QString &ad, Ondalik CiktiTaslagi::*alan)
{
    const Ondalik deger = t.ciktilar[i].*alan;
    const bool bos = alan == &CiktiTaslagi::kg && deger.sifir(); // nothing to delete before typing
    auto *k = new TutarKutusu(ad, {.deger = bos ? std::nullopt : std::optional(deger), .ondalik = 3});
    connect(k, &QLineEdit::textEdited, this, [=, this] {
        t.ciktilar[i].*alan = k->deger().value_or(Ondalik());
        emit degisti();
    });
    return k;
}

// What the line's weight makes of it. It follows the others too, since they share one cost.
struct CiktiKarti::Hucreler {
    Yazi *beklenen;
    Yazi *gercek;
    Yazi *maliyet;
    Yazi *kgMaliyeti;

    void goster(const IslemTaslagi &t, const QList<Ondalik> &maliyetler, int i) const
    {
        const CiktiTaslagi &c = t.ciktilar[i];
        // `value` gives a default amount when `i` is past the end: a row just added can be shown
        // before `hesapla` has made the costs for it.
        const Ondalik tutar = maliyetler.value(i);
        beklenen->setText(oranMetni(c.beklenenOran) + " /");
        gercek->setText(oranMetni(girdiPayi(c.kg, t.girdiKg)));
        maliyet->setText(Bicim::tutar(tutar));
        // 1200 for 8 kg gives 150 per kg; without weight it is a dash, as there is nothing to
        // divide by.
        kgMaliyeti->setText(c.kg.pozitif() ? Bicim::tutar(tutar.bol(c.kg)) : QString("—"));
    }
};

QLayout *CiktiKarti::satirKur(int i)
{
    const Hucreler h{.beklenen = hucreYazisi({}, true, QFont::Normal, R::ipucu),
                     .gercek = hucreYazisi({}, true),
                     .maliyet = hucreYazisi({}, true),
                     .kgMaliyeti = hucreYazisi({}, true, QFont::Bold)};
    h.beklenen->setContentsMargins(0, 2, 0, 0);
    h.gercek->setFixedWidth(60); // so that the strokes between them stand below each other
    auto *paylar = new QWidget;
    paylar->setLayout(satir({esnek(h.beklenen), h.gercek}));
    auto *satirimiz = new KalemSatiri(
        sutunlar(),
        {stokHucresi(i), turHucresi(i), kutu(i, "Kilo", &CiktiTaslagi::kg),
         t.soguma() ? hucreYazisi("1", true) : static_cast<QWidget *>(kutu(i, "Katsayı", &CiktiTaslagi::katsayi)),
         paylar, h.maliyet, h.kgMaliyeti, silHucresi(i)},
        katli);
    // The row can still hear the signal after its line has left the draft, so the index is tested.
    const auto goster = [=, this] {
        if (i < t.ciktilar.size())
            h.goster(t, maliyetler, i);
    };
    // With the row as context the connection ends when the row is destroyed, and the labels in `h`
    // aren't touched after that.
    connect(this, &CiktiKarti::hesaplandi, satirimiz, goster);
    goster();
    return satir({esnek(satirimiz)});
}

// On the phone a line is a small form: what, how much, at which cost.
QLayout *CiktiKarti::telefonSatiri(int i)
{
    const auto deger = [](QFont::Weight agirlik = QFont::Normal) { return new Yazi({}, rakamTipi(13, agirlik)); };
    const Hucreler h{.beklenen = deger(), .gercek = deger(), .maliyet = deger(), .kgMaliyeti = deger(QFont::Bold)};
    const auto sonuc = [](const QString &ad, Oge icerik, int genislik) {
        auto *etiket = new Yazi(ad, yaziTipi(11.5), R::ikincil);
        etiket->setFixedWidth(genislik); // the same in every line
        return sutun({etiket, icerik}, 1);
    };
    const auto etiketli = [](const QString &ad, QWidget *denetim) {
        return sutun({new Yazi(ad, yaziTipi(12.5, QFont::DemiBold), R::etiket), denetim}, 4);
    };
    QWidget *tur = turHucresi(i);
    // The widths of the Tür column in `sutunlar()`.
    tur->setFixedWidth(t.soguma() ? 124 : 108);
    auto *kilolar = satir({esnek(etiketli("Kilo", kutu(i, "Kilo", &CiktiTaslagi::kg)))}, 8);
    if (!t.soguma())
        kilolar->addLayout(etiketli("Katsayı", kutu(i, "Katsayı", &CiktiTaslagi::katsayi)), 1);
    auto *w = new QWidget;
    // Has to fit into the 165 that satirBoyu gives a phone row.
    w->setLayout(pay(sutun({satir({esnek(stokHucresi(i)), tur, silHucresi(i)}, 6), kilolar,
                            satir({sonuc("Beklenen / Gerçek", satir({h.beklenen, h.gercek, esnek()}, 6), 146),
                                   sonuc("Maliyet", h.maliyet, 118), sonuc("kg maliyeti", h.kgMaliyeti, 80), esnek()})},
                           8),
                     5, 10, 5, 10));
    const auto goster = [=, this] {
        if (i < t.ciktilar.size())
            h.goster(t, maliyetler, i);
    };
    connect(this, &CiktiKarti::hesaplandi, w, goster);
    goster();
    return satir({esnek(w)});
}
