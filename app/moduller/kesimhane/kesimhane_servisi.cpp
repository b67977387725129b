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

static const QString islemYok = u"İşlem bulunamadı; bu arada silinmiş olabilir."_s;

static QVariant metinYaDaYok(const QString &metin) { return metin.isEmpty() ? QVariant() : QVariant(metin); }

static void kural(bool tamam, const QString &mesaj)
{
    if (!tamam)
        throw KuralHatasi(mesaj);
}

// ---------------------------------------------------------------- batches
static QFuture<Satir> canliParti(IslemKurucu &k, const QString &id)
{
    return k.canli(u"kesim_partileri"_s, id, u"Parti bulunamadı; bu arada silinmiş olabilir."_s);
}

Gorev<QString> KesimhaneServisi::partiKaydet(Alanlar alanlar, QString id)
{
    for (const char16_t *alan : {u"kg", u"alis_tutar", u"ek_maliyet"})
        kural(!ond(alanlar.deger(alan)).negatif(), u"Kilo ve tutarlar negatif olamaz."_s);
    if (id.isEmpty())
        co_await numara.hazirla(u"kesim_partisi"_s);
    co_return co_await yazici.islem(QString(), [=, this](IslemKurucu &k) -> Gorev<QString> {
        if (!id.isEmpty()) {
            co_await canliParti(k, id);
            co_await k.guncelle(u"kesim_partileri"_s, id, alanlar);
            k.ozetVer(u"Parti güncellendi"_s);
            co_return id;
        }
        Alanlar yeni = alanlar;
        const QString no = co_await numara.sonraki(u"kesim_partisi"_s);
        yeni.koy(u"parti_no"_s, no);
        k.ozetVer(u"Parti eklendi: "_s + no);
        co_return co_await k.ekle(u"kesim_partileri"_s, yeni);
    });
}

Gorev<> KesimhaneServisi::partiSil(Satir parti)
{
    const QString ozet = u"Parti silindi: "_s + parti.metin("parti_no");
    co_await yazici.islem(ozet, [id = parti.metin("id")](IslemKurucu &k) -> Gorev<> {
        co_await canliParti(k, id);
        kural(!co_await k.bagliVar(u"kesim_islemleri"_s, u"parti_id"_s, id),
              u"İşlemi olan parti silinemez; önce işlemleri silin."_s);
        co_await k.sil(u"kesim_partileri"_s, id);
    });
}

Gorev<Satirlar> KesimhaneServisi::alisBelgeleri(QString cariId)
{
    co_return co_await veritabani.kisaOkuma([=](VtDosyasi &d) {
        return d.oku("SELECT id, tur, belge_no, tarih, matrah, miktar_toplam FROM belgeler WHERE cari_id = ?"
                     " AND silindi = 0 AND iptal = 0 AND tur IN ('mustahsil_makbuzu', 'alis_faturasi')"
                     " ORDER BY tarih DESC, id DESC LIMIT 50",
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
    const auto islem = d.satirOku(u"kesim_islemleri"_s, id);
    if (!islem)
        return {};
    return {*islem, d.oku("SELECT * FROM kesim_ciktilari WHERE islem_id = ? AND silindi = 0 ORDER BY sira, id", {id}),
            d.oku("SELECT * FROM stok_hareketleri WHERE kaynak_id = ? AND kaynak_tur = 'kesim' AND silindi = 0"
                  " ORDER BY rowid",
                  {id})};
}

static IslemDefteri canliDefter(VtDosyasi &d, const QString &id)
{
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
    if (const QDateTime tarih = Bicim::tarihCoz(i["tarih"]); tarih.isValid())
        t.tarih = tarih;
    t.depoId = i.metin("depo_id");
    t.girdiStokId = i.metin("girdi_stok_id");
    t.girdiKg = ond(i["girdi_kg"]);
    t.girdiMaliyet = ond(i["girdi_maliyet"]);
    t.sablonId = i.metin("sablon_id");
    t.aciklama = i.metin("aciklama");
    for (const Satir &c : defter.ciktilar)
        if (c.metin("tur") != "fire"_L1)
            t.ciktilar << CiktiTaslagi{.id = c.metin("id"),
                                       .stokId = c.metin("stok_id"),
                                       .tur = c.metin("tur"),
                                       .kg = ond(c["kg"]),
                                       .katsayi = ond(c["katsayi"])};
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
    kural(t.girdiKg.pozitif() && t.girdiKg == t.girdiKg.y(3),
          u"Girdi kilosu sıfırdan büyük ve en çok 3 ondalık olmalıdır."_s);
    kural(!t.depoId.isEmpty(), u"Depo seçilmelidir."_s);
    kural(!t.kesim() || !t.partiId.isEmpty(), u"Kesim için parti seçilmelidir."_s);
    kural(t.kesim() || !t.girdiStokId.isEmpty(), u"Girdi stoğu (karkas / parça) seçilmelidir."_s);
    kural(!t.ciktilar.isEmpty(), u"En az bir çıktı (karkas / parça) girilmelidir."_s);
    for (const CiktiTaslagi &c : t.ciktilar)
        kural(!c.stokId.isEmpty(), u"Her çıktı satırında stok seçilmelidir."_s);
    for (const CiktiTaslagi &c : t.ciktilar)
        kural(c.kg == c.kg.y(3) && !c.katsayi.negatif(),
              u"Çıktı kilosu en çok 3 ondalık, katsayı negatif olmamalıdır."_s);
    kural(!t.soguma() || (t.ciktilar.size() == 1 && t.ciktilar[0].stokId == t.girdiStokId),
          u"Soğumada tek çıktı olur: aynı stok, soğuk kilo."_s);
}

// A linked part has no stock of its own: what is cut belongs on its main card.
static void bagliParcaDenetle(VtDosyasi &d, const IslemTaslagi &t, const EtAyari &ayar)
{
    for (const CiktiTaslagi &c : t.ciktilar) {
        if (!ayar.bagliParca(c.stokId))
            continue;
        const auto stok = d.satirOku(u"stoklar"_s, c.stokId);
        const QString ad = stok ? stok->metin("ad") : QString();
        throw KuralHatasi(
            u"\"%1\" tek et stoğuna bağlı; çıktı olarak ana et kartını seçin (Partiler › Satış Yöntemi)."_s.arg(
                ad.isEmpty() ? u"Parça"_s : ad));
    }
}

static void dagilimiDenetle(const IslemTaslagi &t)
{
    kural(!t.fireKg().negatif(),
          u"Çıktıların toplam kilosu girdi kilosunu aşıyor (%1 kg fazla)."_s.arg(t.fireKg().mutlak().metin()));
    kural(!t.girdiMaliyet.pozitif() ||
              std::ranges::any_of(t.ciktilar, [](const CiktiTaslagi &c) { return c.katsayi.pozitif(); }),
          u"Maliyet dağıtılacak çıktı yok (katsayıları kontrol edin)."_s);
}

// ---------------------------------------------------------------- what an operation writes
// Its rows as they should be. Those that go on keep their ids; new ones get those that another device would give them.
static Gorev<QList<TabloHali>> islemHali(IslemKurucu &k, IslemTaslagi t, IslemDefteri eski)
{
    TabloHali islemler{.tablo = u"kesim_islemleri"_s,
                       .olmasiGerekenler = {{t.id,
                                             {{u"islem_no"_s, t.islemNo},
                                              {u"parti_id"_s, metinYaDaYok(t.partiId)},
                                              {u"tarih"_s, t.an()},
                                              {u"tur"_s, t.tur},
                                              {u"depo_id"_s, t.depoId},
                                              {u"girdi_stok_id"_s, metinYaDaYok(t.girdiStokId)},
                                              {u"girdi_kg"_s, t.girdiKg.m(3)},
                                              {u"girdi_maliyet"_s, t.girdiMaliyet.m(2)},
                                              {u"sablon_id"_s, metinYaDaYok(t.sablonId)},
                                              {u"aciklama"_s, t.aciklama}}}}};
    if (!eski.islem.bos())
        islemler.eskiler = {eski.islem};
    TabloHali ciktilar{.tablo = u"kesim_ciktilari"_s, .eskiler = eski.ciktilar};
    TabloHali hareketler{.tablo = u"stok_hareketleri"_s, .eskiler = eski.hareketler};

    const Satir kaynak = eski.islem.bos() ? Satir{{u"id"_s, t.id}, {u"olusturma"_s, QVariant()}} : eski.islem;
    const int enCok = int(t.ciktilar.size()) + 1;
    QStringList ciktiIdleri = co_await k.turevIdler(ciktilar.tablo, kaynak, enCok);
    QStringList hareketIdleri = co_await k.turevIdler(hareketler.tablo, kaynak, enCok);
    const auto ciktiId = [&](const auto &kosul) {
        const auto c = std::ranges::find_if(eski.ciktilar, kosul);
        return c == eski.ciktilar.end() ? ciktiIdleri.takeFirst() : c->metin("id");
    };
    const auto hareketEkle = [&](const QString &stokId, const Ondalik &kg, const Ondalik &maliyet,
                                 const QString &cikti) {
        const bool girdi = cikti.isEmpty();
        const auto h =
            std::ranges::find(eski.hareketler, cikti, [](const Satir &s) { return s.metin("kaynak_satir_id"); });
        hareketler.olmasiGerekenler.append(
            {h == eski.hareketler.end() ? hareketIdleri.takeFirst() : h->metin("id"),
             {{u"stok_id"_s, stokId},
              {u"depo_id"_s, t.depoId},
              {u"tarih"_s, t.an()},
              {u"yon"_s, girdi ? -1 : 1},
              {u"islem_turu"_s, u"kesim"_s},
              {u"miktar"_s, kg.m(4)},
              {u"birim_fiyat"_s, maliyet.bol(kg).m(6)},
              {u"tutar"_s, maliyet.m(2)},
              {u"maliyete_ekle"_s, int(!girdi)},
              {u"evrak_no"_s, t.islemNo},
              {u"aciklama"_s, kesimTurAdi(t.tur) + (girdi ? u" girdisi"_s : u" çıktısı"_s)},
              {u"kaynak_tur"_s, u"kesim"_s},
              {u"kaynak_id"_s, t.id},
              {u"kaynak_satir_id"_s, metinYaDaYok(cikti)}}});
    };
    const auto ciktiEkle = [&](const QString &id, const QString &stokId, const QString &tur, const Ondalik &kg,
                               const Ondalik &katsayi, const Ondalik &maliyet) {
        ciktilar.olmasiGerekenler.append({id,
                                          {{u"islem_id"_s, t.id},
                                           {u"sira"_s, int(ciktilar.olmasiGerekenler.size()) + 1},
                                           {u"stok_id"_s, metinYaDaYok(stokId)},
                                           {u"tur"_s, tur},
                                           {u"kg"_s, kg.m(3)},
                                           {u"katsayi"_s, katsayi.m(3)},
                                           {u"maliyet"_s, maliyet.m(2)}}});
    };

    if (!t.girdiStokId.isEmpty())
        hareketEkle(t.girdiStokId, t.girdiKg, t.girdiMaliyet, {});
    const QList<Ondalik> maliyetler = t.maliyetler();
    for (qsizetype i = 0; i < t.ciktilar.size(); ++i) {
        const CiktiTaslagi &c = t.ciktilar[i];
        const QString id =
            ciktiId([&](const Satir &s) { return s.metin("id") == c.id && s.metin("tur") != "fire"_L1; });
        ciktiEkle(id, c.stokId, c.tur, c.kg, c.katsayi, maliyetler[i]);
        hareketEkle(c.stokId, c.kg, maliyetler[i], id);
    }
    if (t.fireKg().pozitif())
        ciktiEkle(ciktiId([](const Satir &s) { return s.metin("tur") == "fire"_L1; }), {}, u"fire"_s, t.fireKg(), {},
                  {});
    co_return QList<TabloHali>{islemler, ciktilar, hareketler};
}

// ---------------------------------------------------------------- saving
Gorev<QString> KesimhaneServisi::islemKaydet(IslemTaslagi taslak)
{
    taslak.ciktilar = taslak.sayilanlar();
    taslak.aciklama = taslak.aciklama.trimmed();
    taslak.girdiMaliyet = taslak.girdiMaliyet.y(2);
    girilenleriDenetle(taslak);
    if (taslak.yeni()) {
        const EtAyari ayar = co_await etAyari();
        co_await veritabani.kisaOkuma([=](VtDosyasi &d) { bagliParcaDenetle(d, taslak, ayar); });
    }
    dagilimiDenetle(taslak);
    if (taslak.yeni())
        co_await numara.hazirla(u"kesim_islemi"_s);
    co_return co_await yazici.islem(QString(),
                                    [=, this](IslemKurucu &k) -> Gorev<QString> { co_return co_await yaz(k, taslak); });
}

// What is chosen anew must still be there. What a saved operation has had before stays valid.
static Gorev<> secilenleriDenetle(IslemKurucu &k, IslemTaslagi t)
{
    const IslemTaslagi onceki = t.yeni() ? IslemTaslagi() : *t.yuklenen;
    if (t.depoId != onceki.depoId)
        co_await canliDepo(k, t.depoId);
    if (!t.partiId.isEmpty() && t.partiId != onceki.partiId)
        co_await canliParti(k, t.partiId);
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
        t.id = YerelYazici::yeniId();
        t.islemNo = co_await numara.sonraki(u"kesim_islemi"_s);
    } else {
        eski = co_await k.veritabani.isle([id = t.id](VtDosyasi &d) { return canliDefter(d, id); });
        kural(taslakYap(eski).ayniIcerik(*t.yuklenen),
              u"Bu işlem siz düzenlerken değiştirildi. İşlemi yeniden açıp düzeltmenizi tekrarlayın."_s);
        t.islemNo = eski.islem.metin("islem_no");
    }
    co_await secilenleriDenetle(k, t);
    co_await birlikteYaz(k, co_await islemHali(k, t, eski));
    k.ozetVer(u"%1 %2: %3 · %4 kg"_s.arg(kesimTurAdi(t.tur), yeni ? u"kaydedildi"_s : u"güncellendi"_s, t.islemNo,
                                         t.girdiKg.m(3)));
    co_return t.id;
}

Gorev<> KesimhaneServisi::islemSil(QString id)
{
    co_await yazici.islem(QString(), [=](IslemKurucu &k) -> Gorev<> {
        const IslemDefteri eski = co_await k.veritabani.isle([id](VtDosyasi &d) { return canliDefter(d, id); });
        co_await birlikteYaz(k, {{u"kesim_ciktilari"_s, eski.ciktilar},
                                 {u"stok_hareketleri"_s, eski.hareketler},
                                 {u"kesim_islemleri"_s, {eski.islem}}});
        k.ozetVer(u"Et Entegre işlemi silindi: "_s + eski.islem.metin("islem_no"));
    });
}

// ---------------------------------------------------------------- templates
Gorev<QString> KesimhaneServisi::sablonKaydet(Alanlar alanlar, QString id)
{
    const bool yeni = id.isEmpty();
    const QString ad = alanlar.deger(u"ad").toString().trimmed();
    if (yeni || alanlar.bul(u"ad")) {
        kural(!ad.isEmpty(), u"Şablon adı boş olamaz."_s);
        alanlar.koy(u"ad"_s, ad);
    }
    if (yeni || alanlar.bul(u"satirlar"))
        kural(!QJsonDocument::fromJson(alanlar.deger(u"satirlar").toString().toUtf8()).array().isEmpty(),
              u"Şablonda en az bir satır olmalıdır."_s);
    co_return co_await yazici.islem(QString(), [=](IslemKurucu &k) -> Gorev<QString> {
        if (yeni) {
            k.ozetVer(u"Parçalama şablonu eklendi: "_s + ad);
            co_return co_await k.ekle(u"kesim_sablonlari"_s, alanlar);
        }
        const Satir simdiki =
            co_await k.canli(u"kesim_sablonlari"_s, id, u"Şablon bulunamadı; bu arada silinmiş olabilir."_s);
        co_await k.guncelle(u"kesim_sablonlari"_s, id, alanlar);
        k.ozetVer(u"Parçalama şablonu güncellendi: "_s + (ad.isEmpty() ? simdiki.metin("ad") : ad));
        co_return id;
    });
}

Gorev<> KesimhaneServisi::sablonSil(QString id)
{
    co_await yazici.islem(u"Parçalama şablonu silindi"_s,
                          [id](IslemKurucu &k) -> Gorev<> { co_await k.sil(u"kesim_sablonlari"_s, id); });
}

// ---------------------------------------------------------------- meat
static QSet<QString> kesimStoklari(VtDosyasi &d, const QString &sirketId, const EtAyari &ayar)
{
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
    for (const Satir &sablon :
         d.oku("SELECT satirlar FROM kesim_sablonlari WHERE silindi = 0 AND sirket_id = ?", {sirketId}))
        for (const SablonSatiri &s : sablonSatirlari(sablon[0].toString()))
            idler << s.stokId;
    if (ayar.tek)
        for (const QString &anaKart : ayar.baglar)
            idler << anaKart;
    idler.remove(QString());
    return idler;
}

static QSet<QString> ciftcidenAlinanlar(VtDosyasi &d, const QString &sirketId)
{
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
    return kesimStoklari(d, sirketId, ayar) + ciftcidenAlinanlar(d, sirketId);
}

Gorev<QSet<QString>> KesimhaneServisi::etStoklari()
{
    const EtAyari et = co_await etAyari();
    const QString sirket = sirketId.deger();
    // Side by side: somebody waits for a list of them.
    const auto alinanlar = veritabani.okumaIsi([=](VtDosyasi &d) { return ciftcidenAlinanlar(d, sirket); });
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
    co_return (co_await girdiFiyati(taslak)).tutar(taslak.girdiKg);
}

// One device can delete a batch while another one slaughters it: it stays in view as long as an operation names it.
static QByteArray partiSorgusu(const QByteArray &kosul = {})
{
    return "SELECT p.id, " + silinenAdi("p", "parti_no") +
           ", p.*, c.kod AS cari_kod, c.unvan, c.ad, c.soyad, COALESCE(i.sayi, 0) AS islem_sayisi"
           " FROM kesim_partileri p LEFT JOIN cariler c ON c.id = p.cari_id LEFT JOIN (SELECT parti_id,"
           " COUNT(*) AS sayi FROM kesim_islemleri WHERE silindi = 0 GROUP BY parti_id) i ON i.parti_id = p.id"
           " WHERE (p.silindi = 0 OR i.sayi > 0) AND +p.sirket_id = ?1" +
           kosul + " ORDER BY p.tarih DESC, p.parti_no DESC";
}

Deger<Satirlar> &partilerSaglayici(Kap &kap)
{
    return kap.tek<partilerSaglayici>(
        [&] { return sirketSorgusu(kap, partiSorgusu(), {"kesim_partileri", "kesim_islemleri", "cariler"}); });
}

Gorev<Satirlar> KesimhaneServisi::ilkPartiler()
{
    co_return co_await veritabani.okumaIsi([sirket = sirketId.deger()](VtDosyasi &d) {
        return d.oku(partiSorgusu(" AND p.rowid IN (SELECT rowid FROM kesim_partileri WHERE silindi = 0"
                                  " AND +sirket_id = ?1 ORDER BY tarih DESC, parti_no DESC LIMIT 100)"),
                     {sirket});
    });
}

Deger<Satirlar> &kesimSablonlariSaglayici(Kap &kap)
{
    return kap.tek<kesimSablonlariSaglayici>([&] {
        return sirketSorgusu(kap,
                             "SELECT k.*, s.ad AS girdi_ad FROM kesim_sablonlari k"
                             " LEFT JOIN stoklar s ON s.id = k.girdi_stok_id AND s.silindi = 0"
                             " WHERE k.silindi = 0 AND k.sirket_id = ? ORDER BY k.ad COLLATE TURKCE, k.id",
                             {"kesim_sablonlari", "stoklar"});
    });
}
