/*
 * Saves, loads, converts, archives and deletes trade documents, together with the stock, account,
 * cash and bank rows that follow from them. kaydet checks the draft and runs yaz inside a write
 * operation; that one tests the stored state, completes the draft, lets belgeHali work out the
 * rows that should exist and hands them to birlikteYaz. An edited draft carries in `yuklenen` the
 * state it was opened with, which reveals changes made meanwhile and keeps old choices valid. A
 * conversion only prepares a draft; nothing of it is stored before kaydet receives it.
 */
#include "fatura_servisi.h"

#include "abonelik_faturasi.h"
#include "belge_durumu.h"
#include "belge_kayitlari.h"
#include "belge_oku.h"
#include "cekirdek/senkron/birlikte_yaz.h"
#include "cekirdek/senkron/taslak_numara.h"
#include "fatura_denetimi.h"
#include "fatura_turleri.h"
#include "kaynak_belgeler.h"
#include "moduller/cari/cari_islem.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/ebelge/gonderim_kilidi.h"
#include "moduller/stok/stoklar.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

static const QString belgeYok = "Belge bulunamadı; bu arada silinmiş olabilir.";

FaturaServisi::FaturaServisi(Kap &kap) : Servis(kap)
{
    senkronSaglayici(kap).birlestiriciler["belgeler"] = &devamEdileniBirlestir;
}

// ---------------------------------------------------------------- what the stored state allows
static void yoldaOlmamali(VtDosyasi &d, const Satir &belge)
{
    if (GonderimKilidi::var(d, belge))
        throw KuralHatasi("Bu belge e-belge olarak gönderiliyor; sonucu belli olana kadar değiştirilemez.");
}

// Refuses an edit that the stored document no longer allows. It runs within the write operation
// since the answers depend on rows that may have changed after the draft was opened. A missing or
// deleted document has to be ruled out first, as everything below reads its row.
static void degistirilebilir(VtDosyasi &d, const FaturaTaslagi &t)
{
    const auto belge = d.satirOku("belgeler", t.id);
    if (!belge || belge->bayrak("silindi"))
        throw KuralHatasi(belgeYok);
    if (belge->bayrak("iptal"))
        throw KuralHatasi("İptal edilmiş fatura düzenlenemez.");
    if (ebelgesiGitti(*belge))
        throw KuralHatasi("E-belgesi gönderilmiş fatura düzenlenemez.");
    yoldaOlmamali(d, *belge);
    if (belgeKapali(d, *belge))
        throw KuralHatasi("Kapatılmış veya teslim işlenmiş belge düzenlenemez.");
    if (belge->bayrak("faturalandi"))
        throw KuralHatasi("Faturalanmış irsaliye düzenlenemez; önce faturayı silin.");
    // Compares what is stored now with what the draft was loaded from. Without this, saving would
    // silently overwrite an edit that came in between.
    if (!taslakOku(d, t.id)->ayniIcerik(*t.yuklenen))
        throw KuralHatasi("Bu belge siz düzenlerken değiştirildi. Belgeyi yeniden açıp düzeltmenizi tekrarlayın.");
}

// An invoice often has one sum in place of the lines that it was made from, which then stands for all of them: else they
// would be invoiced once more, and what was delivered be owed twice. The goods of an order are still to be delivered.
static void butunuSurdur(VtDosyasi &d, FaturaTaslagi &t)
{
    // One line that names its source is enough to leave all links as they are.
    if (std::ranges::any_of(t.satirlar, [](const FaturaSatiri &s) { return !s.kaynakSatirId.isEmpty(); }))
        return;
    // For a conversion the first SELECT finds the lines of the source document. For an edit the
    // second finds the lines that the stored version came from, so the link survives when all
    // lines are replaced by a single sum.
    const auto kaynak = d.tek("SELECT s.id, b.tur FROM belge_satirlari s CROSS JOIN belgeler b ON b.id = s.belge_id"
                              " WHERE s.id IN (SELECT id FROM belge_satirlari WHERE belge_id = ? AND silindi = 0 UNION"
                              " SELECT kaynak_satir_id FROM belge_satirlari WHERE belge_id = ? AND silindi = 0)"
                              " ORDER BY s.sira LIMIT 1",
                              {t.kaynak, t.id});
    if (!kaynak || BelgeGrubu::turden(kaynak->metin("tur")) == BelgeGrubu::siparis)
        return;
    const bool irsaliye = irsaliyeTuru(kaynak->metin("tur")); // whose goods have moved, and no others
    const auto olur = [irsaliye](const FaturaSatiri &s) { return !irsaliye || s.tip != "stok"; };
    // If three delivered lines became one service line of 5000, that line gets the id of the first
    // of them. When a dispatch note is the source and there are only stock lines, no link is set.
    if (const auto satir = std::ranges::find_if(t.satirlar, olur); satir != t.satirlar.end())
        satir->kaynakSatirId = kaynak->metin("id");
}

// What the service has refused of the source stands here alone. Its copy may have been continued or cancelled, which
// nobody would notice before there are two invoices.
static void kaynakKabulEdilmisOlmali(VtDosyasi &d, const QString &kaynakId)
{
    // Looks for a refused package that holds the document itself or one of its lines. Deleted
    // lines count as well, since the query does not leave them out.
    if (d.tek("SELECT 1 FROM giden_kutusu g JOIN bekleyen_kayitlar b ON b.paket_id = g.paket_id WHERE g.durum = 'hata'"
              " AND (b.kayit_id = ?1 OR b.kayit_id IN (SELECT id FROM belge_satirlari WHERE belge_id = ?1)) LIMIT 1",
              {kaynakId}))
        throw KuralHatasi("Kaynak belgenin bu cihazdaki son değişikliğini sunucu kabul etmedi. Önce Ayarlar › Senkron "
                          "Durumu'nda ondan vazgeçin ya da yeniden deneyin.");
}

static void silinebilir(VtDosyasi &d, const Satir &belge)
{
    // A null text means that nothing stands in the way; any other text is the message for the
    // user.
    if (const QString neden = silinemezNedeni(belge); !neden.isNull())
        throw KuralHatasi(neden);
    yoldaOlmamali(d, belge);
    if (belge.bayrak("faturalandi"))
        throw KuralHatasi("Faturalanmış irsaliye silinemez; önce faturayı silin.");
    if (belgeKapali(d, belge))
        throw KuralHatasi("Kapatılmış veya teslim işlenmiş belge silinemez.");
}

// Takes the status marked as default, else the one with the lowest code, and 1 if the company has
// defined none for this field.
static int varsayilanDurum(VtDosyasi &d, const QString &sirketId, const QString &alan)
{
    const auto durum = d.tek("SELECT kod FROM durum_tanimlari WHERE sirket_id = ? AND alan = ? AND silindi = 0"
                             " ORDER BY varsayilan DESC, kod LIMIT 1",
                             {sirketId, alan});
    return durum ? (*durum)[0].toInt() : 1;
}

// Every line that moves goods gets its warehouse; the others have none. What a line has had before stays valid.
static void depolariBul(VtDosyasi &d, const QString &sirketId, FaturaTaslagi &t)
{
    for (qsizetype i = 0; i < t.satirlar.size(); ++i) {
        FaturaSatiri &s = t.satirlar[i];
        // belgeHali posts a stock movement for each line that has a warehouse. Clearing it here is
        // therefore what keeps goods of a dispatch note from leaving the stock a second time.
        if (s.tip != "stok" || s.irsaliyeden || hareketsizTur(t.tur)) {
            s.depoId.clear();
            continue;
        }
        // A line that equals one of the loaded state may keep a stock card or warehouse that has
        // been deleted since. Any other line has to name existing ones.
        const bool eski = !t.yeni() && t.yuklenen->satirlar.contains(s);
        const auto stok = d.satirOku("stoklar", s.stokId);
        if (!eski && (!stok || stok->bayrak("silindi")))
            throw KuralHatasi(u"%1. satır: stok kartı bulunamadı; bu arada silinmiş olabilir."_s.arg(i + 1));
        // The warehouse of the line comes first, then that of the document, then the default one
        // for the stock card.
        if (s.depoId.isEmpty())
            s.depoId = t.depoId.isEmpty() ? varsayilanDepo(d, sirketId, stok.value_or(Satir())) : t.depoId;
        const auto depo = d.satirOku("depolar", s.depoId);
        if (s.depoId.isEmpty() || (!eski && (!depo || depo->bayrak("silindi"))))
            throw KuralHatasi("Stok satırı olan faturada depo seçilmelidir.");
    }
}

// The goods of a dispatch note have moved with it, and no more than those.
static void irsaliyeMiktarlariniDenetle(VtDosyasi &d, const FaturaTaslagi &t)
{
    for (qsizetype i = 0; i < t.satirlar.size(); ++i) {
        const FaturaSatiri &s = t.satirlar[i];
        // A line whose key and quantity are unchanged is not measured again, so an old invoice can
        // still be saved after the dispatch note has changed.
        const auto ayni = [&](const FaturaSatiri &e) { return e.anahtar == s.anahtar && e.miktar == s.miktar; };
        if (s.tip != "stok" || !s.irsaliyeden || (!t.yeni() && std::ranges::any_of(t.yuklenen->satirlar, ayni)))
            continue;
        const auto kaynak = d.satirOku("belge_satirlari", s.kaynakSatirId);
        // With 10 on the dispatch note, 8 passes and 12 is refused. If the source line cannot be
        // found there is nothing to compare with, and the line passes.
        if (kaynak && s.miktar > ond((*kaynak)["miktar"]))
            throw KuralHatasi(u"%1. satır: irsaliyedeki miktar %2. Fazlasını ayrı bir satır olarak ekleyin."_s.arg(
                QString::number(i + 1), Bicim::miktar((*kaynak)["miktar"])));
    }
}

// What is paid goes where somebody sees it. A place that the document has had before stays valid.
static void odemeYerleriniDenetle(VtDosyasi &d, const FaturaTaslagi &t)
{
    for (const FaturaOdemesi &o : t.odemeler) {
        const OdemeTuru &tur = odemeTuru(o.yer.tur);
        // Only the place is compared with the loaded payments, not the amount, which may change
        // while the old place stays valid. Kinds without a table have no record to look up.
        if (tur.tablo.isEmpty() || (!t.yeni() && std::ranges::find(t.yuklenen->odemeler, o.yer, &FaturaOdemesi::yer) !=
                                                     t.yuklenen->odemeler.end()))
            continue;
        const auto kayit = d.satirOku(tur.tablo, o.yer.id);
        if (!kayit || kayit->bayrak("silindi"))
            throw KuralHatasi(u"Ödemede seçilen %1 bulunamadı; bu arada silinmiş olabilir."_s.arg(tur.yerAdi));
    }
}

// ---------------------------------------------------------------- what a document consists of
static Satir satirYap(const Alanlar &alanlar)
{
    // Names and values are filled in step, so that the same index fits both. This gives code that
    // expects a stored row one that has not been written yet.
    QStringList adlar;
    QVariantList degerler;
    for (const auto &[ad, deger] : alanlar) {
        adlar << ad;
        degerler << deger;
    }
    return {std::make_shared<const QStringList>(adlar), degerler};
}

// Has an entry for each line, also for those without a source, whose id is then empty.
// kaynaklariIsle gets one such list for the state before and one for the state after.
static QList<DevamSatiri> devamlar(const FaturaTaslagi &t)
{
    QList<DevamSatiri> sonuc;
    for (const FaturaSatiri &s : t.satirlar)
        sonuc.append({s.kaynakSatirId, s.miktar});
    return sonuc;
}

static CariIslem odemeIslemi(const FaturaTaslagi &t, const FaturaOdemesi &o)
{
    return {.tahsilat = satisYonu(t.tur),
            .cariId = t.cari.metin("id"),
            .yer = o.yer,
            .tarih = t.tarih,
            .evrakNo = t.belgeNo,
            .aciklama = satisYonu(t.tur)    ? "Peşin tahsilat"
                        : masrafTuru(t.tur) ? "Masraf ödemesi"
                                            : "Fatura ödemesi",
            .tutar = o.tutar};
}

// All rows of the document as they should be.
static Gorev<QList<TabloHali>> belgeHali(IslemKurucu &k, FaturaTaslagi t, BelgeDefteri eski,
                                         std::optional<int> durumKod)
{
    // Nothing is written here. Each TabloHali starts from the old rows of its table, and `ekle`
    // receives a new row together with the old one that it continues, or an empty row if there is
    // none.
    const BelgeToplami toplam = t.toplam();
    Alanlar baslik = belgeKayitlari::baslik(t, toplam);
    baslik.append({"belge_no", t.belgeNo});
    if (durumKod)
        baslik.append({"durum_kod", *durumKod});
    // Id and creation time go only into this copy in memory. The fields to be written stay without
    // them, as the id is passed beside them.
    Alanlar kimlikli = baslik;
    kimlikli.append({"id", t.id});
    if (eski.belge.bos())
        kimlikli.append({"olusturma", Bicim::isoAn(QDateTime::currentDateTime())});
    const Satir belge = satirYap(kimlikli);
    // The ids of dependent rows are derived from the stored document when there is one, and from
    // the new row otherwise.
    const Satir kaynak = eski.belge.bos() ? belge : eski.belge;

    TabloHali belgeler{.tablo = "belgeler", .olmasiGerekenler = {{t.id, baslik}}};
    if (!eski.belge.bos())
        belgeler.eskiler = {eski.belge};
    TabloHali satirlar{"belge_satirlari", eski.satirlar};
    TabloHali stok{"stok_hareketleri", eski.stok};
    TabloHali cari{"cari_hareketleri", eski.cari};
    TabloHali kasa{"kasa_hareketleri", eski.kasa};
    TabloHali banka{"banka_hareketleri", eski.banka};
    // One id for each line is enough even if none of them continues an old row.
    for (TabloHali *tablo : {&satirlar, &stok})
        tablo->yeniIdler = co_await k.turevIdler(tablo->tablo, kaynak, int(t.satirlar.size()));

    const QString simdi = simdiStr().mid(11);
    for (qsizetype i = 0; i < t.satirlar.size(); ++i) {
        const FaturaSatiri &s = t.satirlar[i];
        const QString satirId =
            satirlar.ekle(satirlar.eski("id", s.anahtar), belgeKayitlari::satir(t, s, int(i) + 1, t.id));
        // An empty warehouse is the sign from depolariBul that this line moves no goods.
        if (s.depoId.isEmpty())
            continue;
        const Satir hareket = stok.eski("kaynak_satir_id", satirId);
        // The first eleven characters are the date and its separator; what remains is the time of
        // day.
        const QString saat = hareket.bos() ? simdi : hareket.metin("tarih").mid(11); // it moved when it moved
        stok.ekle(hareket, belgeKayitlari::stokHareketi(t, s, satirId, t.id, saat));
    }
    if (!hareketsizTur(t.tur)) {
        // One id more than there are payments, because the document's own posting to the account
        // needs one too.
        for (TabloHali *tablo : {&cari, &kasa, &banka})
            tablo->yeniIdler = co_await k.turevIdler(tablo->tablo, kaynak, int(t.odemeler.size()) + 1);
        const auto kendi = std::ranges::find_if(eski.cari, belgeninKendiHareketi);
        cari.ekle(kendi == eski.cari.end() ? Satir() : *kendi,
                  belgeKayitlari::cariHareketi(belge, toplam.dovizOdenecek));
        for (const FaturaOdemesi &o : t.odemeler) {
            // All rows of a payment share this link. A new payment takes it from the ids for
            // account movements, and a later edit finds its account, cash and bank rows again by
            // it.
            const QString bagId = o.bagId.isEmpty() ? cari.yeniIdler.first() : o.bagId;
            const Satir eskiBanka = banka.eski("bag_id", bagId);
            HareketKaynagi odeme{.bagId = bagId, .tur = "belge", .id = t.id, .oncekiBanka = eskiBanka};
            if (masrafTuru(t.tur))
                odeme.kasaIslemi = "masraf_odeme";
            const CariIslem islem = odemeIslemi(t, o);
            const IslemSatirlari s =
                co_await k.veritabani.isle([=](VtDosyasi &d) { return islemSatirlari(d, islem, odeme); });
            cari.ekle(cari.eski("bag_id", bagId), s.cari);
            // A payment touches just the tables that its place needs. If it has moved from cash to
            // bank, no new row is added for the old cash row, which is then left among `eski`
            // without a successor.
            if (!s.kasa.isEmpty())
                kasa.ekle(kasa.eski("bag_id", bagId), s.kasa);
            if (!s.banka.isEmpty())
                banka.ekle(eskiBanka, s.banka);
        }
    }
    co_return QList<TabloHali>{belgeler, satirlar, stok, cari, kasa, banka};
}

// ---------------------------------------------------------------- saving
Gorev<QString> FaturaServisi::kaydet(FaturaTaslagi taslak)
{
    // Has to come first because it changes the draft, and the changed one is what gets checked and
    // written.
    taslak.turuneUydur();
    // Checked here as well as in yaz, so that a plain mistake is reported before a number is
    // prepared or an operation begins.
    faturaDenetle(taslak);
    if (taslak.yeni())
        co_await numara.hazirla(taslak.tur);
    co_return co_await yazici.islem(QString(),
                                    [=, this](IslemKurucu &k) -> Gorev<QString> { co_return co_await yaz(k, taslak); });
}

// Runs inside the write operation and returns the document's id. The order matters: the stored
// state is tested first, then account and source are read afresh, then id and number are fixed,
// and only then can the rows be built, since they contain all of these.
Gorev<QString> FaturaServisi::yaz(IslemKurucu &k, FaturaTaslagi t)
{
    const bool yeni = t.yeni();
    const BelgeDefteri eski = co_await k.veritabani.isle([t](VtDosyasi &d) {
        if (!t.yeni())
            degistirilebilir(d, t);
        return t.id.isEmpty() ? BelgeDefteri() : belgeDefteri(d, t.id);
    });
    // A new draft may bring its id along. If there are rows under that id, an earlier attempt has
    // already succeeded, and a second pass must not post the document again.
    if (yeni && !eski.belge.bos())
        co_return t.id; // posted before, whatever has become of it
    // The draft holds the account as it was when someone chose it; the rules and the rows below
    // need its present state.
    t.cari = co_await canliCari(k, t.cari.metin("id"));
    faturaDenetle(t); // another device may have made the account passive

    if (yeni && !t.kaynak.isEmpty()) {
        const Satir kaynak = co_await k.canli("belgeler", t.kaynak, belgeYok);
        co_await k.veritabani.isle([t](VtDosyasi &d) {
            kaynakKabulEdilmisOlmali(d, t.kaynak);
            kaynakAyni(d, t);
        });
        if (t.id.isEmpty()) // two devices that convert the same document make the same one
            t.id = (co_await k.turevIdler("belgeler", kaynak, 1)).first();
    }
    if (t.id.isEmpty())
        t.id = YerelYazici::yeniId();
    // An edited document keeps its stored number, whatever the draft says.
    t.belgeNo = yeni ? co_await numara.sonraki(t.tur) : eski.belge.metin("belge_no");

    std::optional<int> durumKod = yeni ? t.durumKod : std::nullopt;
    // The lambda works on its own copies, so the completed draft and the status have to be handed
    // back as a pair.
    std::tie(t, durumKod) =
        co_await k.veritabani.isle([t, yeni, durumKod, sirket = k.sirketId()](VtDosyasi &d) mutable {
            butunuSurdur(d, t);
            depolariBul(d, sirket, t);
            irsaliyeMiktarlariniDenetle(d, t);
            odemeYerleriniDenetle(d, t);
            // Only a new document gets a status here. For an edit it stays without a value and
            // belgeHali leaves the column out, so a status that was set meanwhile is not
            // overwritten.
            if (const QString alan = durumAlani(t.tur); yeni && !durumKod && !alan.isEmpty())
                durumKod = varsayilanDurum(d, sirket, alan);
            return std::pair(t, durumKod);
        });

    const QList<TabloHali> haller = co_await belgeHali(k, t, eski, durumKod);
    // If birlikteYaz returns false, the source documents stay untouched and no summary is given.
    if (!co_await birlikteYaz(k, haller))
        co_return t.id;
    // The sources need both states: when a line that took 10 now takes 8, the first list says 10
    // and the second 8. A new document took nothing before.
    co_await kaynaklariIsle(k, t.id, yeni ? QList<DevamSatiri>() : devamlar(*t.yuklenen), devamlar(t));
    k.ozetVer(u"%1 %2: %3 · %4 · %5"_s.arg(faturaTurAdi(t.tur), yeni ? "kesildi" : "güncellendi", t.belgeNo,
                                           cariAdi(t.cari), t.toplam().genelToplam.m(2)));
    co_return t.id;
}

Gorev<Satir> FaturaServisi::mukerrerBul(FaturaTaslagi t)
{
    // Trimmed and in capitals, as the query does with the stored numbers, so that spaces and case
    // do not hide a duplicate.
    const QString no = t.ebelgeNo.trimmed().toUpper();
    if (!t.tedarikciNoVar() || no.isEmpty() || t.cari.bos())
        co_return Satir();
    // A supplier who is a customer as well may have an account for each. One that is known by his tax number alone may
    // stand there without it.
    const Satirlar bulunan = co_await veritabani.oku(
        "SELECT belge_no, tarih, genel_toplam FROM belgeler WHERE cari_id IN (SELECT id FROM cariler WHERE id = ?1"
        " OR (?2 <> '' AND ?2 IN (vergi_no, tc_kimlik_no)) OR (?1 IS NULL AND vergi_no = '' AND tc_kimlik_no = ''))"
        " AND silindi = 0 AND +tur IN " +
            turListesi(tedarikciNoluTur) +
            " AND UPPER(TRIM(ebelge_no)) = ?3 AND id IS NOT ?4 UNION ALL SELECT fis_no, tarih, tutar"
            " FROM masraf_fisleri WHERE tarih = ?5 AND belge_no = ?3 COLLATE NOCASE AND silindi = 0 LIMIT 1",
        {t.cari["id"], t.cari[t.cari.metin("vergi_no").isEmpty() ? "tc_kimlik_no" : "vergi_no"], no, t.id,
         t.yeni() ? Bicim::sunucuTarih(t.tarih) : QString()});
    co_return bulunan.value(0);
}

// ---------------------------------------------------------------- reading back
// The lines of a document as they stand in one that is made from it.
static QList<FaturaSatiri> devamSatirlari(const FaturaTaslagi &kaynak)
{
    QList<FaturaSatiri> sonuc = kaynak.satirlar;
    for (FaturaSatiri &s : sonuc) {
        // The exchange does two things at once: the old key becomes the link to the source, and
        // the copy gets a new key. Without the latter, two documents would have lines with the
        // same key.
        s.kaynakSatirId = std::exchange(s.anahtar, YerelYazici::yeniId());
        s.irsaliyeden = irsaliyeTuru(kaynak.tur);
        // Exemption and withholding do not carry over to the new document, so the payable amount
        // starts without a withheld part.
        s.istisnaKodu.clear();
        s.tevkifatKodu.clear();
        s.tevkifatOrani = {};
    }
    return sonuc;
}

static QList<FaturaSatiri> irsaliyedekiler(VtDosyasi &d, const FaturaTaslagi &t)
{
    // Goes from the document's lines back to the documents they came from and returns the lines of
    // the dispatch notes among them, including those that the invoice itself no longer has.
    QList<FaturaSatiri> sonuc;
    for (const Satir &s : d.oku("SELECT DISTINCT k.belge_id FROM belge_satirlari s JOIN belge_satirlari k"
                                " ON k.id = s.kaynak_satir_id WHERE s.belge_id = ? AND s.silindi = 0",
                                {t.id})) {
        const auto kaynak = taslakOku(d, s[0].toString());
        if (!kaynak || !irsaliyeTuru(kaynak->tur))
            continue;
        QList<FaturaSatiri> satirlar = devamSatirlari(*kaynak);
        const Ondalik kur = t.kur().value_or(1);
        // The price is taken in lira and divided by the rate of this document: 3000 TL at a rate
        // of 30 becomes 100. A document in lira counts with a rate of 1, and a rate that is not
        // positive leaves the prices as they are.
        if (kaynak->dovizKod != t.dovizKod && kur.pozitif())
            for (FaturaSatiri &satir : satirlar)
                satir.fiyat = kaynak->hesap(satir).fiyat.bol(kur).y(4);
        sonuc << satirlar;
    }
    return sonuc;
}

Gorev<FaturaTaslagi> FaturaServisi::yukle(QString id)
{
    const auto taslak = co_await veritabani.okumaIsi([id](VtDosyasi &d) {
        // Asked before reading the draft, so that a deleted document gets a message of its own and
        // is not reported as missing.
        if (const auto belge = d.satirOku("belgeler", id); belge && belge->bayrak("silindi"))
            throw KuralHatasi("Bu belge silinmiş.");
        auto t = taslakOku(d, id);
        if (t)
            t->irsaliyedekiler = irsaliyedekiler(d, *t);
        return t;
    });
    if (!taslak)
        throw KuralHatasi("Fatura bulunamadı.");
    co_return *taslak;
}

Gorev<bool> FaturaServisi::kapali(QString id)
{
    co_return co_await veritabani.okumaIsi([id](VtDosyasi &d) {
        const auto belge = d.satirOku("belgeler", id);
        // A document that does not exist counts as not closed.
        return belge && belgeKapali(d, *belge);
    });
}

// Prepares a draft of another kind from a stored document. What rules out the conversion is tested
// here at once, before anybody starts to fill in the draft; yaz looks at the source again, because
// time passes until it is saved.
Gorev<FaturaTaslagi> FaturaServisi::donusumTaslagi(QString kaynakId, QString hedefTur)
{
    const FaturaTaslagi kaynak = co_await yukle(kaynakId);
    if (!donusumHedefleri(kaynak.tur).contains(hedefTur))
        throw KuralHatasi(u"Bu belge %1 türüne dönüştürülemez."_s.arg(faturaTurAdi(hedefTur)));
    const bool irsaliye = irsaliyeTuru(kaynak.tur);
    if (irsaliye && kaynak.faturalandi)
        throw KuralHatasi("Bu irsaliye zaten faturalanmış.");
    if (co_await kapali(kaynakId))
        throw KuralHatasi("Bu belge kapatılmış veya teslim edilmiş; tekrar dönüştürülemez.");

    FaturaTaslagi t(hedefTur);
    t.kaynak = kaynakId;
    // The source as it was read now travels with the draft, for kaynakAyni to use at the time of
    // saving.
    t.kaynakHali = kaynak.yuklenen;
    t.cari = kaynak.cari;
    t.depoId = kaynak.depoId;
    t.dovizKod = kaynak.dovizKod;
    t.dovizAlis = kaynak.dovizAlis;
    t.dovizSatis = kaynak.dovizSatis;
    t.aciklama = faturaTurAdi(kaynak.tur);
    if (!taslakNumara(kaynak.belgeNo))
        t.aciklama += u' ' + kaynak.belgeNo;
    t.satirlar = devamSatirlari(kaynak);
    if (irsaliye)
        t.irsaliyedekiler = t.satirlar;
    co_return t;
}

// ---------------------------------------------------------------- other changes
Gorev<> FaturaServisi::sil(QString id)
{
    co_await yazici.islem(QString(), [=](IslemKurucu &k) -> Gorev<> {
        const auto [eski, taslak] = co_await k.veritabani.isle([id](VtDosyasi &d) {
            const BelgeDefteri defter = belgeDefteri(d, id);
            // A document that is already gone ends the operation quietly, with empty values as the
            // signal for the caller below.
            if (defter.belge.bos() || defter.belge.bayrak("silindi"))
                return std::pair(BelgeDefteri(), FaturaTaslagi());
            silinebilir(d, defter.belge);
            return std::pair(defter, *taslakOku(d, id));
        });
        if (eski.belge.bos())
            co_return;
        const Satir abonelik =
            co_await k.veritabani.isle([belge = eski.belge](VtDosyasi &d) { return faturalananAbonelik(d, belge); });
        // Otherwise the subscription would go on naming a last period whose invoice no longer
        // exists.
        if (!abonelik.bos())
            co_await k.guncelle("abonelikler", abonelik.metin("id"), {{"son_donem", QVariant()}});
        // The empty second list says that nothing is taken from the sources any more. The
        // quantities come from the draft that was read before the deletion, as does the text of
        // the summary.
        co_await kaynaklariIsle(k, id, devamlar(taslak), {});
        // Each table gets its old rows and none that should remain, which is how a deletion is
        // expressed here.
        co_await birlikteYaz(k, {{"belge_satirlari", eski.satirlar},
                                 {"stok_hareketleri", eski.stok},
                                 {"cari_hareketleri", eski.cari},
                                 {"kasa_hareketleri", eski.kasa},
                                 {"banka_hareketleri", eski.banka},
                                 {"belgeler", {eski.belge}}});
        k.ozetVer(u"%1 silindi: %2"_s.arg(faturaTurAdi(taslak.tur), taslak.belgeNo));
    });
}

// An unknown id is ignored before an operation is opened. Inside it the row is read again, and a
// document that has vanished in between gives an error. The rules for edits are not asked, so a
// document that is closed or sent can be archived too.
Gorev<> FaturaServisi::arsivle(QString id, bool arsiv)
{
    if (!co_await veritabani.satirOku("belgeler", id))
        co_return;
    co_await yazici.islem(QString(), [=](IslemKurucu &k) -> Gorev<> {
        const Satir belge = co_await k.canli("belgeler", id, belgeYok);
        co_await k.guncelle("belgeler", id, {{"arsiv", int(arsiv)}});
        k.ozetVer(u"%1 %2: %3"_s.arg(faturaTurAdi(belge.metin("tur")), arsiv ? "arşivlendi" : "arşivden çıkarıldı",
                                     belge.metin("belge_no")));
    });
}

// Writes just the status and does not pass through degistirilebilir, so the status can still move
// on after the document's e-document has been sent.
Gorev<> FaturaServisi::durumDegistir(QString id, int kod)
{
    if (!co_await veritabani.satirOku("belgeler", id))
        co_return;
    co_await yazici.islem(QString(), [=](IslemKurucu &k) -> Gorev<> {
        const Satir belge = co_await k.canli("belgeler", id, belgeYok);
        co_await k.guncelle("belgeler", id, {{"durum_kod", kod}});
        k.ozetVer(u"%1 %2: durum değişti"_s.arg(faturaTurAdi(belge.metin("tur")), belge.metin("belge_no")));
    });
}
