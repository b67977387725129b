/*
 * Keeps batches, the operations done on them (slaughter, cooling, cutting) and the cutting
 * templates, and tells which stock cards count as meat. A stored operation is one row in
 * kesim_islemleri with its outputs in kesim_ciktilari and its movements in stok_hareketleri.
 * taslakYap turns these rows into a draft, islemHali turns a draft back into rows, and birlikteYaz
 * gets the wanted rows beside the old ones. islemKaydet first checks what the draft alone can
 * show; yaz then checks, within the write, what may have changed in the meantime. Anything that
 * breaks a rule stops the save through kural or KuralHatasi with a message for the user.
 */
#include "kesimhane_servisi.h"

#include "cekirdek/senkron/birlikte_yaz.h"
#include "moduller/depo/depo_servisi.h"
#include "moduller/stok/stok_servisi.h"
#include "ortak/silinenler.h"
#include "sablon.h"
#include "temel/bicim.h"

#include <QJsonArray>
#include <QJsonDocument>

using namespace Qt::StringLiterals;

static const QString islemYok = "İşlem bulunamadı; bu arada silinmiş olabilir.";

// An optional id that is empty becomes an invalid QVariant, so a link that was not chosen is not
// mistaken for a link to the id "".
static QVariant metinYaDaYok(const QString &metin) { return metin.isEmpty() ? QVariant() : QVariant(metin); }

// ---------------------------------------------------------------- batches
static QFuture<Satir> canliParti(IslemKurucu &k, const QString &id)
{
    return k.canli("kesim_partileri", id, "Parti bulunamadı; bu arada silinmiş olabilir.");
}

// An empty id adds a batch, any other id updates that one; either way the id of the batch comes
// back.
Gorev<QString> KesimhaneServisi::partiKaydet(Alanlar alanlar, QString id)
{
    for (const char16_t *alan : {u"kg", u"alis_tutar", u"ek_maliyet"})
        kural(!ond(alanlar.deger(alan)).negatif(), "Kilo ve tutarlar negatif olamaz.");
    // The number is prepared before the write starts and taken inside it by numara.sonraki. An
    // update takes no new number, so it skips this.
    if (id.isEmpty())
        co_await numara.hazirla("kesim_partisi");
    // The summary starts empty, since the number that belongs in it is known only inside; ozetVer
    // fills it in there.
    co_return co_await yazici.islem(QString(), [=, this](IslemKurucu &k) -> Gorev<QString> {
        if (!id.isEmpty()) {
            co_await canliParti(k, id);
            co_await k.guncelle("kesim_partileri", id, alanlar);
            k.ozetVer("Parti güncellendi");
            co_return id;
        }
        // The lambda is not mutable, so its captured fields are const; the number goes into a
        // copy.
        Alanlar yeni = alanlar;
        const QString no = co_await numara.sonraki("kesim_partisi");
        yeni.koy("parti_no", no);
        k.ozetVer("Parti eklendi: " + no);
        co_return co_await k.ekle("kesim_partileri", yeni);
    });
}

Gorev<> KesimhaneServisi::partiSil(Satir parti)
{
    const QString ozet = "Parti silindi: " + parti.metin("parti_no");
    co_await yazici.islem(ozet, [id = parti.metin("id")](IslemKurucu &k) -> Gorev<> {
        co_await canliParti(k, id);
        // Operations point to their batch by parti_id, so a batch in use has to stay. The check
        // runs in the same write as the deletion and not before it.
        kural(!co_await k.bagliVar("kesim_islemleri", "parti_id", id),
              "İşlemi olan parti silinemez; önce işlemleri silin.");
        co_await k.sil("kesim_partileri", id);
    });
}

Gorev<Satirlar> KesimhaneServisi::alisBelgeleri(QString cariId)
{
    // The 50 newest purchases from this supplier, leaving out deleted and cancelled ones.
    // Documents of the same day are ordered by id, so the list does not change between two reads.
    co_return co_await veritabani.kisaOkuma([=](VtDosyasi &d) {
        return d.oku("SELECT id, tur, belge_no, tarih, matrah, miktar_toplam FROM belgeler WHERE cari_id = ?"
                     " AND silindi = 0 AND iptal = 0 AND tur IN ('mustahsil_makbuzu', 'alis_faturasi')"
                     " ORDER BY tarih DESC, id DESC" +
                         Sorgu::ilk(50),
                     {cariId});
    });
}

// ---------------------------------------------------------------- an operation as it is stored
namespace {
struct IslemDefteri { // everything that an operation owns, live rows alone
    Satir islem;      // also a deleted one; empty when there never was any
    Satirlar ciktilar;
    Satirlar hareketler;
};
} // namespace

static IslemDefteri islemDefteri(VtDosyasi &d, const QString &id)
{
    // An unknown id gives an empty ledger and no error; canliDefter turns that into a message.
    const auto islem = d.satirOku("kesim_islemleri", id);
    if (!islem)
        return {};
    // Movements are matched by kaynak_tur as well as kaynak_id, because the table also has a kind
    // for the source. The outputs include the "fire" row, which is needed when the old rows are
    // replaced or deleted.
    return {*islem, d.oku("SELECT * FROM kesim_ciktilari WHERE islem_id = ? AND silindi = 0 ORDER BY sira, id", {id}),
            d.oku("SELECT * FROM stok_hareketleri WHERE kaynak_id = ? AND kaynak_tur = 'kesim' AND silindi = 0"
                  " ORDER BY rowid",
                  {id})};
}

static IslemDefteri canliDefter(VtDosyasi &d, const QString &id)
{
    // An operation that never existed and one that was deleted end in the same message, so callers
    // can rely on a filled islem row.
    IslemDefteri defter = islemDefteri(d, id);
    kural(!defter.islem.bos() && !defter.islem.bayrak("silindi"), islemYok);
    return defter;
}

static IslemTaslagi taslakYap(const IslemDefteri &defter)
{
    const Satir &i = defter.islem;
    IslemTaslagi t(i.metin("tur"));
    t.id = i.metin("id");
    t.islemNo = i.metin("islem_no");
    t.partiId = i.metin("parti_id");
    // A date that can't be read leaves the one that the draft was constructed with.
    if (const QDateTime tarih = Bicim::tarihCoz(i["tarih"]); tarih.isValid())
        t.tarih = tarih;
    t.depoId = i.metin("depo_id");
    t.girdiStokId = i.metin("girdi_stok_id");
    t.girdiKg = ond(i["girdi_kg"]);
    t.girdiMaliyet = ond(i["girdi_maliyet"]);
    t.sablonId = i.metin("sablon_id");
    t.aciklama = i.metin("aciklama");
    // The "fire" row is left out, since the draft works its loss out from the weights and
    // islemHali writes that row again. Taken in as an output, it would be counted as meat and have
    // no card.
    for (const Satir &c : defter.ciktilar)
        if (c.metin("tur") != "fire")
            t.ciktilar << CiktiTaslagi{.id = c.metin("id"),
                                       .stokId = c.metin("stok_id"),
                                       .tur = c.metin("tur"),
                                       .kg = ond(c["kg"]),
                                       .katsayi = ond(c["katsayi"])};
    // A snapshot of what was loaded, which yaz later compares with the stored rows. It is copied
    // before the pointer is set, so it does not carry a snapshot of its own.
    t.yuklenen = std::make_shared<const IslemTaslagi>(t);
    return t;
}

Gorev<IslemTaslagi> KesimhaneServisi::yukle(QString id)
{
    co_return co_await veritabani.okumaIsi([id](VtDosyasi &d) { return taslakYap(canliDefter(d, id)); });
}

// ---------------------------------------------------------------- what may be saved
static void girilenleriDenetle(const IslemTaslagi &t)
{
    // Weights with more than three decimals are refused, not rounded: 12.345 passes, 12.3456 does
    // not. The column takes three, so what was checked is also what gets stored.
    kural(t.girdiKg.pozitif() && t.girdiKg == t.girdiKg.y(3),
          "Girdi kilosu sıfırdan büyük ve en çok 3 ondalık olmalıdır.");
    kural(!t.depoId.isEmpty(), "Depo seçilmelidir.");
    // A slaughter starts from a batch and may do without an input card; the other kinds start from
    // a card and may do without a batch.
    kural(!t.kesim() || !t.partiId.isEmpty(), "Kesim için parti seçilmelidir.");
    kural(t.kesim() || !t.girdiStokId.isEmpty(), "Girdi stoğu (karkas / parça) seçilmelidir.");
    kural(!t.ciktilar.isEmpty(), "En az bir çıktı (karkas / parça) girilmelidir.");
    for (const CiktiTaslagi &c : t.ciktilar)
        kural(!c.stokId.isEmpty(), "Her çıktı satırında stok seçilmelidir.");
    for (const CiktiTaslagi &c : t.ciktilar)
        kural(c.kg == c.kg.y(3) && !c.katsayi.negatif(), "Çıktı kilosu en çok 3 ondalık, katsayı negatif olmamalıdır.");
    // In cooling, the meat stays on its card and only loses weight: 200 kg in and 196 kg out leave
    // 4 kg as loss.
    kural(!t.soguma() || (t.ciktilar.size() == 1 && t.ciktilar[0].stokId == t.girdiStokId),
          "Soğumada tek çıktı olur: aynı stok, soğuk kilo.");
}

// A linked part has no stock of its own: what is cut belongs on its main card.
static void bagliParcaDenetle(VtDosyasi &d, const IslemTaslagi &t, const EtAyari &ayar)
{
    for (const CiktiTaslagi &c : t.ciktilar) {
        if (!ayar.bagliParca(c.stokId))
            continue;
        // The card is read only for its name in the message; "Parça" takes its place if there is
        // no row or no name.
        const auto stok = d.satirOku("stoklar", c.stokId);
        const QString ad = stok ? stok->metin("ad") : QString();
        throw KuralHatasi(
            u"\"%1\" tek et stoğuna bağlı; çıktı olarak ana et kartını seçin (Partiler › Satış Yöntemi)."_s.arg(
                ad.isEmpty() ? "Parça" : ad));
    }
}

static void dagilimiDenetle(const IslemTaslagi &t)
{
    // The loss is what the outputs leave of the input. With 100 kg in, outputs of 98 kg leave 2;
    // outputs of 105 kg give -5, and the message says 5 kg too much.
    kural(!t.fireKg().negatif(),
          u"Çıktıların toplam kilosu girdi kilosunu aşıyor (%1 kg fazla)."_s.arg(t.fireKg().mutlak().metin()));
    // The cost is shared out by coefficient, so at least one must be above zero to carry it.
    // Single outputs may have zero, and without a cost all of them may.
    kural(!t.girdiMaliyet.pozitif() ||
              std::ranges::any_of(t.ciktilar, [](const CiktiTaslagi &c) { return c.katsayi.pozitif(); }),
          "Maliyet dağıtılacak çıktı yok (katsayıları kontrol edin).");
}

// ---------------------------------------------------------------- what an operation writes
// Its rows as they should be.
static Gorev<QList<TabloHali>> islemHali(IslemKurucu &k, IslemTaslagi t, IslemDefteri eski)
{
    TabloHali islemler{.tablo = "kesim_islemleri",
                       .olmasiGerekenler = {{t.id,
                                             {{"islem_no", t.islemNo},
                                              {"parti_id", metinYaDaYok(t.partiId)},
                                              {"tarih", t.an()},
                                              {"tur", t.tur},
                                              {"depo_id", t.depoId},
                                              {"girdi_stok_id", metinYaDaYok(t.girdiStokId)},
                                              {"girdi_kg", t.girdiKg.m(3)},
                                              {"girdi_maliyet", t.girdiMaliyet.m(2)},
                                              {"sablon_id", metinYaDaYok(t.sablonId)},
                                              {"aciklama", t.aciklama}}}}};
    if (!eski.islem.bos())
        islemler.eskiler = {eski.islem};
    TabloHali ciktilar{.tablo = "kesim_ciktilari", .eskiler = eski.ciktilar};
    TabloHali hareketler{.tablo = "stok_hareketleri", .eskiler = eski.hareketler};

    // Ids of the child rows are derived from the operation's row. A new operation has none stored
    // yet, so a row with just its id and an empty creation time serves instead.
    const Satir kaynak = eski.islem.bos() ? Satir{{"id", t.id}, {"olusturma", QVariant()}} : eski.islem;
    // One id more than there are outputs is enough for both tables: outputs plus the loss row in
    // one, outputs plus the input movement in the other. Three outputs ask for four ids each.
    for (TabloHali *tablo : {&ciktilar, &hareketler})
        tablo->yeniIdler = co_await k.turevIdler(tablo->tablo, kaynak, int(t.ciktilar.size()) + 1);
    // Without an output id this is the input: it leaves the depot (yon -1) and adds nothing to the
    // cost; outputs come in with 1 and do. The same id finds the old movement of that output. The
    // unit price is cost by weight: 250 for 10 kg gives 25.
    const auto hareketEkle = [&](const QString &stokId, const Ondalik &kg, const Ondalik &maliyet,
                                 const QString &cikti) {
        const bool girdi = cikti.isEmpty();
        hareketler.ekle(hareketler.eski("kaynak_satir_id", cikti),
                        {{"stok_id", stokId},
                         {"depo_id", t.depoId},
                         {"tarih", t.an()},
                         {"yon", girdi ? -1 : 1},
                         {"islem_turu", "kesim"},
                         {"miktar", kg.m(4)},
                         {"birim_fiyat", maliyet.bol(kg).m(6)},
                         {"tutar", maliyet.m(2)},
                         {"maliyete_ekle", int(!girdi)},
                         {"evrak_no", t.islemNo},
                         {"aciklama", kesimTurAdi(t.tur) + (girdi ? " girdisi" : " çıktısı")},
                         {"kaynak_tur", "kesim"},
                         {"kaynak_id", t.id},
                         {"kaynak_satir_id", metinYaDaYok(cikti)}});
    };
    // The row number is the count of rows so far plus one, so the first output gets 1. The id that
    // comes back links the movement to its output, which is why the output has to be added first.
    const auto ciktiEkle = [&](const Satir &eskisi, const QString &stokId, const QString &tur, const Ondalik &kg,
                               const Ondalik &katsayi, const Ondalik &maliyet) {
        return ciktilar.ekle(eskisi, {{"islem_id", t.id},
                                      {"sira", int(ciktilar.olmasiGerekenler.size()) + 1},
                                      {"stok_id", metinYaDaYok(stokId)},
                                      {"tur", tur},
                                      {"kg", kg.m(3)},
                                      {"katsayi", katsayi.m(3)},
                                      {"maliyet", maliyet.m(2)}});
    };

    if (!t.girdiStokId.isEmpty())
        hareketEkle(t.girdiStokId, t.girdiKg, t.girdiMaliyet, {});
    // Costs and outputs share their index, so the two lists must keep the same order and length.
    const QList<Ondalik> maliyetler = t.maliyetler();
    for (qsizetype i = 0; i < t.ciktilar.size(); ++i) {
        const CiktiTaslagi &c = t.ciktilar[i];
        const QString id = ciktiEkle(ciktilar.eski("id", c.id), c.stokId, c.tur, c.kg, c.katsayi, maliyetler[i]);
        hareketEkle(c.stokId, c.kg, maliyetler[i], id);
    }
    // The loss has no card and no cost and makes no stock movement. The draft does not know its
    // id, so the old row is found by its kind. When nothing is lost no row is wanted, and an old
    // one is left without a counterpart, as the rows are in islemSil.
    if (t.fireKg().pozitif())
        ciktiEkle(ciktilar.eski("tur", "fire"), {}, "fire", t.fireKg(), {}, {});
    co_return QList<TabloHali>{islemler, ciktilar, hareketler};
}

// ---------------------------------------------------------------- saving
Gorev<QString> KesimhaneServisi::islemKaydet(IslemTaslagi taslak)
{
    // Lines, note and cost are brought to their final form before any check, so the checks judge
    // the same values that yaz stores.
    taslak.ciktilar = taslak.sayilanlar();
    taslak.aciklama = taslak.aciklama.trimmed();
    // The cost column takes two decimals. Rounding before the cost is shared out keeps the shares
    // and the stored total on the same amount.
    taslak.girdiMaliyet = taslak.girdiMaliyet.y(2);
    girilenleriDenetle(taslak);
    // Only a new operation is asked. One that was saved before its card was linked to a main card
    // can still be opened and corrected.
    if (taslak.yeni()) {
        const EtAyari ayar = co_await etAyari();
        co_await veritabani.kisaOkuma([=](VtDosyasi &d) { bagliParcaDenetle(d, taslak, ayar); });
    }
    dagilimiDenetle(taslak);
    // Comes after the checks, so a refused draft does not get as far as preparing a number.
    if (taslak.yeni())
        co_await numara.hazirla("kesim_islemi");
    co_return co_await yazici.islem(QString(),
                                    [=, this](IslemKurucu &k) -> Gorev<QString> { co_return co_await yaz(k, taslak); });
}

// What is chosen anew must still be there. What a saved operation has had before stays valid.
static Gorev<> secilenleriDenetle(IslemKurucu &k, IslemTaslagi t)
{
    // A new draft is compared with an empty one, so whatever it names counts as newly chosen.
    const IslemTaslagi onceki = t.yeni() ? IslemTaslagi() : *t.yuklenen;
    if (t.depoId != onceki.depoId)
        co_await canliDepo(k, t.depoId);
    if (!t.partiId.isEmpty() && t.partiId != onceki.partiId)
        co_await canliParti(k, t.partiId);
    // The empty id counts as known, so a slaughter without an input card is not looked up. Cards
    // may also change places: if A went in and B came out before, and now B and C come out, only C
    // is checked.
    QSet<QString> eskiler{QString(), onceki.girdiStokId};
    for (const CiktiTaslagi &c : onceki.ciktilar)
        eskiler << c.stokId;
    QStringList yeniler{t.girdiStokId};
    for (const CiktiTaslagi &c : t.ciktilar)
        yeniler << c.stokId;
    for (const QString &id : std::as_const(yeniler))
        if (!eskiler.contains(id))
            co_await canliStok(k, id);
}

Gorev<QString> KesimhaneServisi::yaz(IslemKurucu &k, IslemTaslagi t)
{
    const bool yeni = t.yeni();
    IslemDefteri eski;
    if (yeni) {
        // The id is made here and not by the insert, because outputs and movements have to name
        // their operation before anything is written.
        t.id = YerelYazici::yeniId();
        t.islemNo = co_await numara.sonraki("kesim_islemi");
    } else {
        // The rows are read again inside the write and compared with the snapshot from loading. If
        // another user or device has changed the operation since, saving stops here and does not
        // overwrite that change.
        eski = co_await k.veritabani.isle([id = t.id](VtDosyasi &d) { return canliDefter(d, id); });
        kural(taslakYap(eski).ayniIcerik(*t.yuklenen),
              "Bu işlem siz düzenlerken değiştirildi. Bu sayfayı kapatıp işlemi yeniden açın.");
        // The number is taken from the stored row, so an edit can't change it.
        t.islemNo = eski.islem.metin("islem_no");
    }
    co_await secilenleriDenetle(k, t);
    co_await birlikteYaz(k, co_await islemHali(k, t, eski));
    k.ozetVer(
        u"%1 %2: %3 · %4 kg"_s.arg(kesimTurAdi(t.tur), yeni ? "kaydedildi" : "güncellendi", t.islemNo, t.girdiKg.m(3)));
    co_return t.id;
}

Gorev<> KesimhaneServisi::islemSil(QString id)
{
    co_await yazici.islem(QString(), [=](IslemKurucu &k) -> Gorev<> {
        // Outputs, loss row and movements are read inside the write, so the rows that go are those
        // that exist now, not those that were on the screen.
        const IslemDefteri eski = co_await k.veritabani.isle([id](VtDosyasi &d) { return canliDefter(d, id); });
        // Old rows without any wanted ones: that is how birlikteYaz is told to delete them. All
        // three tables go together, or stock would keep movements of an operation that is gone.
        co_await birlikteYaz(k, {{"kesim_ciktilari", eski.ciktilar},
                                 {"stok_hareketleri", eski.hareketler},
                                 {"kesim_islemleri", {eski.islem}}});
        k.ozetVer("Et Entegre işlemi silindi: " + eski.islem.metin("islem_no"));
    });
}

// ---------------------------------------------------------------- templates
Gorev<QString> KesimhaneServisi::sablonKaydet(Alanlar alanlar, QString id)
{
    // An update may bring only some of the fields. Name and lines are checked when they are among
    // them; a new template must have both.
    const bool yeni = id.isEmpty();
    const QString ad = alanlar.deger(u"ad").toString().trimmed();
    if (yeni || alanlar.bul(u"ad")) {
        kural(!ad.isEmpty(), "Şablon adı boş olamaz.");
        alanlar.koy("ad", ad);
    }
    // Text that is not valid JSON, or is JSON but no array, gives an empty array in Qt and is
    // refused here as well.
    if (yeni || alanlar.bul(u"satirlar"))
        kural(!QJsonDocument::fromJson(alanlar.deger(u"satirlar").toString().toUtf8()).array().isEmpty(),
              "Şablonda en az bir satır olmalıdır.");
    co_return co_await yazici.islem(QString(), [=](IslemKurucu &k) -> Gorev<QString> {
        if (yeni) {
            k.ozetVer("Parçalama şablonu eklendi: " + ad);
            co_return co_await k.ekle("kesim_sablonlari", alanlar);
        }
        // Read before the update, both to make sure the template is still there and to have its
        // name for the summary when the update brings none.
        const Satir simdiki =
            co_await k.canli("kesim_sablonlari", id, "Şablon bulunamadı; bu arada silinmiş olabilir.");
        co_await k.guncelle("kesim_sablonlari", id, alanlar);
        k.ozetVer("Parçalama şablonu güncellendi: " + (ad.isEmpty() ? simdiki.metin("ad") : ad));
        co_return id;
    });
}

Gorev<> KesimhaneServisi::sablonSil(QString id)
{
    // Operations keep their own outputs and coefficients, so they are not checked for links to the
    // template.
    co_await yazici.islem("Parçalama şablonu silindi",
                          [id](IslemKurucu &k) -> Gorev<> { co_await k.sil("kesim_sablonlari", id); });
}

// ---------------------------------------------------------------- meat
static QSet<QString> kesimStoklari(VtDosyasi &d, const QString &sirketId, const EtAyari &ayar)
{
    // Each step of the recursion takes the smallest stok_id above the last one. With cards A and B
    // it yields A, B and then NULL, which ends it, however many outputs they have. MIN passes over
    // the NULL of loss rows. The plus before sirket_id keeps SQLite from choosing an index by that
    // column.
    QSet<QString> idler;
    // The outputs are many and their cards few: the index leads from each card to the next.
    for (const Satir &s : d.oku("WITH RECURSIVE c(id) AS (SELECT MIN(stok_id) FROM kesim_ciktilari"
                                " WHERE silindi = 0 AND sirket_id = ?1 UNION ALL SELECT (SELECT MIN(stok_id)"
                                " FROM kesim_ciktilari WHERE silindi = 0 AND sirket_id = ?1 AND stok_id > c.id)"
                                " FROM c WHERE c.id IS NOT NULL) SELECT id FROM c"
                                " UNION SELECT girdi_stok_id FROM kesim_islemleri"
                                " WHERE silindi = 0 AND +sirket_id = ?1",
                                {sirketId}))
        idler << s[0].toString();
    // Cards named in a template count as meat even before the first operation uses them.
    for (const Satir &sablon :
         d.oku("SELECT satirlar FROM kesim_sablonlari WHERE silindi = 0 AND sirket_id = ?", {sirketId}))
        for (const SablonSatiri &s : sablonSatirlari(sablon[0].toString()))
            idler << s.stokId;
    if (ayar.tek)
        for (const QString &anaKart : ayar.baglar)
            idler << anaKart;
    // The NULL that ends the recursion and operations without an input card both arrive as an
    // empty id.
    idler.remove(QString());
    return idler;
}

static QSet<QString> ciftcidenAlinanlar(VtDosyasi &d, const QString &sirketId)
{
    // In SQLite, CROSS JOIN fixes the order of the loops: first the producer receipts, then the
    // lines of each. The planner can't turn it round and start from all document lines.
    QSet<QString> idler;
    for (const Satir &s : d.oku("SELECT DISTINCT s.stok_id FROM belgeler b CROSS JOIN belge_satirlari s"
                                " ON s.belge_id = b.id WHERE b.tur = 'mustahsil_makbuzu' AND b.silindi = 0"
                                " AND +b.sirket_id = ? AND s.silindi = 0",
                                {sirketId}))
        idler << s[0].toString();
    idler.remove(QString());
    return idler;
}

QSet<QString> etStoklari(VtDosyasi &d, const QString &sirketId, const EtAyari &ayar)
{
    // The sum of two QSets is their union, so a card that was both bought and cut appears once.
    return kesimStoklari(d, sirketId, ayar) + ciftcidenAlinanlar(d, sirketId);
}

Gorev<QSet<QString>> KesimhaneServisi::etStoklari()
{
    const EtAyari et = co_await etAyari();
    const QString sirket = sirketId.deger();
    // Side by side: somebody waits for a list of them.
    const auto alinanlar = veritabani.okumaIsi([=](VtDosyasi &d) { return ciftcidenAlinanlar(d, sirket); });
    // Both reads are started before either is awaited; awaiting the first one right away would put
    // them one after the other.
    const auto kesilenler = veritabani.okumaIsi([=](VtDosyasi &d) { return kesimStoklari(d, sirket, et); });
    co_return co_await kesilenler + co_await alinanlar;
}

Gorev<FifoSonucu> KesimhaneServisi::fifo(QStringList stokIdleri, QDate sonGun, QString haricIslem)
{
    co_return co_await veritabani.okumaIsi(
        [=, sirket = sirketId.deger()](VtDosyasi &d) { return fifoOku(d, sirket, stokIdleri, sonGun, haricIslem); });
}

Gorev<GirdiMaliyeti> KesimhaneServisi::girdiFiyati(IslemTaslagi taslak)
{
    co_return co_await veritabani.okumaIsi(
        [taslak, sirket = sirketId.deger()](VtDosyasi &d) { return GirdiMaliyeti(d, sirket, taslak); });
}

Gorev<Ondalik> KesimhaneServisi::girdiMaliyeti(IslemTaslagi taslak)
{
    // The price is read from the database once; the amount for the draft's weight is then asked of
    // the result.
    co_return (co_await girdiFiyati(taslak)).tutar(taslak.girdiKg);
}

// One device can delete a batch while another one slaughters it: it stays in view as long as an operation names it.
static QByteArray partiSorgusu(const QByteArray &kosul = {})
{
    // The condition is appended to the WHERE clause, so it must begin with " AND" and can use ?1
    // for the company. A batch without operations has NULL as its count, which is not above 0, so
    // once deleted it drops out; with two live operations it stays.
    return "SELECT p.id, " + silinenAdi("p", "parti_no") +
           ", p.*, c.kod AS cari_kod, c.unvan, c.ad, c.soyad, COALESCE(i.sayi, 0) AS islem_sayisi"
           " FROM kesim_partileri p LEFT JOIN cariler c ON c.id = p.cari_id LEFT JOIN (SELECT parti_id,"
           " COUNT(*) AS sayi FROM kesim_islemleri WHERE silindi = 0 GROUP BY parti_id) i ON i.parti_id = p.id"
           " WHERE (p.silindi = 0 OR i.sayi > 0) AND +p.sirket_id = ?1" +
           kosul + " ORDER BY p.tarih DESC, p.parti_no DESC";
}

Deger<Satirlar> &partilerSaglayici(Kap &kap)
{
    // The list names the three tables that the query reads; a table joined to it later belongs
    // here too.
    return kap.tek<partilerSaglayici>(
        [&] { return sirketSorgusu(kap, partiSorgusu(), {"kesim_partileri", "kesim_islemleri", "cariler"}); });
}

Gorev<Satirlar> KesimhaneServisi::ilkPartiler()
{
    co_return co_await veritabani.okumaIsi([sirket = sirketId.deger()](VtDosyasi &d) {
        // The inner query picks the 100 newest batches by rowid before the outer one sorts them.
        // It takes live ones only, so deleted batches that still have operations appear in the
        // full list but not here.
        return d.oku(partiSorgusu(" AND p.rowid IN (SELECT rowid FROM kesim_partileri WHERE silindi = 0"
                                  " AND +sirket_id = ?1 ORDER BY tarih DESC, parti_no DESC" +
                                  Sorgu::ilk(100) + ')'),
                     {sirket});
    });
}

Deger<Satirlar> &kesimSablonlariSaglayici(Kap &kap)
{
    // The test for a deleted card stands in the join and not in WHERE: the template stays in the
    // list and only girdi_ad is NULL.
    return kap.tek<kesimSablonlariSaglayici>([&] {
        return sirketSorgusu(kap,
                             "SELECT k.*, s.ad AS girdi_ad FROM kesim_sablonlari k"
                             " LEFT JOIN stoklar s ON s.id = k.girdi_stok_id AND s.silindi = 0"
                             " WHERE k.silindi = 0 AND k.sirket_id = ? ORDER BY k.ad COLLATE TURKCE, k.id",
                             {"kesim_sablonlari", "stoklar"});
    });
}
