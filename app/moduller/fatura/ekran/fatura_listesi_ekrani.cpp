#include "fatura_listesi_ekrani.h"

#include "belge_islemleri.h"
#include "cekirdek/saglayicilar.h"
#include "moduller/fatura/belge_durumu.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/sirket.h"

// ---------------------------------------------------------------- columns
static std::pair<QString, RozetTuru> belgeDurumu(const Satir &b)
{
    static const QHash<qint64, RozetTuru> turler{{2, RozetTuru::bilgi},
                                                 {3, RozetTuru::basari},
                                                 {4, RozetTuru::basari},
                                                 {5, RozetTuru::hata},
                                                 {6, RozetTuru::hata}};
    return {b.metin("durum_ad"), turler.value(b.sayi("durum_kod"), RozetTuru::uyari)};
}

static std::pair<QString, RozetTuru> faturalanma(const Satir &b)
{
    return b.bayrak("faturalandi") ? std::pair(QString("Faturalandı"), RozetTuru::basari)
                                   : std::pair(QString("Faturalanmadı"), RozetTuru::uyari);
}

static Sutun<Satir> numaraSutunu()
{
    auto no = metinSutunu("Belge No", "belge_no", {.genislik = 176, .sayisal = true, .sqlSira = "b.belge_no"});
    no.hucre = [](const Satir &b) {
        Hucre h{.metin = b.metin("belge_no")};
        if (!b.sayi("senkron_sira"))
            h.rozetler.append({"Gönderilmedi", RozetTuru::uyari});
        if (b.bayrak("iptal"))
            h.rozetler.append({"İptal", RozetTuru::hata});
        if (b.bayrak("arsiv"))
            h.rozetler.append({"Arşiv", RozetTuru::notr});
        return h;
    };
    return no;
}

static Sutun<Satir> paraSutunu(const char *baslik, const QByteArray &sutun, int genislik)
{
    return tutarSutunu(
        baslik, [ad = QLatin1String(sutun.constData())](const Satir &b) { return b.var(ad) ? b[ad] : QVariant(); },
        {.genislik = genislik, .toplamli = true, .sqlSira = "CAST(b." + sutun + " AS REAL)"});
}

static QList<Sutun<Satir>> belgeSutunlari(const QString &tur)
{
    const auto cari = [](const Satir &b) { return b.metin("cari_kod") + " · " + b.metin("cari_unvan"); };
    const auto doviz = [](const Satir &b) {
        const QString kod = b.metin("doviz_kod");
        return kod.isEmpty() ? "" : Bicim::tutar(ond(b["doviz_genel_toplam"])) + ' ' + kod;
    };
    const auto tarih = [](const char *baslik, const char *sutun) {
        return tarihSutunu(baslik, sutun, {.genislik = 100, .sqlSira = QByteArray("b.") + sutun});
    };
    const BelgeGrubu grup = BelgeGrubu::turden(tur);
    QList<Sutun<Satir>> s{
        tarih("Tarih", "tarih"),
        numaraSutunu(),
        metinSutunu("Cari", cari, {.esneklik = 3, .sqlSira = "b.cari_unvan COLLATE TURKCE"}),
    };
    if (grup == BelgeGrubu::fatura)
        s << tarih("Vade", "vade");
    if (grup == BelgeGrubu::servis)
        s << metinSutunu("Cihaz", "cihaz", {.esneklik = 2});
    if (grup == BelgeGrubu::siparis || grup == BelgeGrubu::servis)
        s << tarih("Teslim", "teslim_tarihi");
    if (grup == BelgeGrubu::teklif)
        s << tarih("Geçerlilik", "gecerlilik_tarihi");
    s << paraSutunu("Matrah", "matrah", 116);
    if (tur != "mustahsil_makbuzu")
        s << paraSutunu("KDV", "kdv_toplam", 106);
    s << paraSutunu("Genel Toplam", "genel_toplam", 124);
    if (tur == "mustahsil_makbuzu")
        s << paraSutunu("Stopaj", "stopaj_tutar", 110) << paraSutunu("SGK", "sgk_tutar", 110)
          << paraSutunu("Üreticiye Ödenecek", "odenecek", 150);
    else
        s << metinSutunu("Döviz", doviz, {.genislik = 104});
    if (grup == BelgeGrubu::irsaliye)
        s << rozetSutunu("Durum", faturalanma, {.genislik = 130, .sqlSira = "b.faturalandi"});
    else if (!durumAlani(tur).isEmpty())
        s << rozetSutunu("Durum", belgeDurumu, {.genislik = 124, .sqlSira = "b.durum_kod"});
    return s;
}

// In a narrower window the table scrolls, so that accounts can still be told from each other.
static int enAzGenislik(const QList<Sutun<Satir>> &sutunlar)
{
    int toplam = 48; // where columns are chosen
    for (const Sutun<Satir> &s : sutunlar)
        toplam += s.genislik ? s.genislik : s.esneklik * 54;
    return std::max(1040, toplam);
}

static QByteArray toplamlar()
{
    QByteArrayList sonuc;
    for (const QByteArray sutun : {"matrah", "kdv_toplam", "genel_toplam", "stopaj_tutar", "sgk_tutar", "odenecek"})
        sonuc << "SUM(" + Sorgu::kurus("b." + sutun) + ") / 100 AS " + sutun;
    return sonuc.join(", ");
}

// ---------------------------------------------------------------- screen
FaturaListesiEkrani::FaturaListesiEkrani(const EkranBaglami &baglam, const QString &tur, const QString &baslik)
    : Ekran(baglam)
    , tur(tur)
{
    auto *ara = new AramaKutusu("Belge no, cari, açıklama…", 280);
    doviz = new FiltreSecimi<>({{"", "TL + döviz"}, {"tl", "Sadece TL"}, {"doviz", "Sadece dövizli"}}, 140);
    gorunum = new FiltreSecimi<>(
        {{"aktif", "Aktif belgeler"}, {"arsiv", "Arşivlenenler"}, {"iptal", "İptal edilenler"}, {"tumu", "Tümü"}}, 160,
        "aktif");
    ilk = new TarihAlani("Başlangıç");
    son = new TarihAlani("Bitiş");
    for (TarihAlani *alan : {ilk, son}) {
        alan->setFixedWidth(140);
        alan->girdi()->setFixedHeight(34); // as the filters beside it
    }

    tablo =
        new UzunTablo(kabuk, veritabaniSaglayici(kap),
                      {.tablo = "belgeler b",
                       .baglar = "LEFT JOIN cariler c ON c.id = b.cari_id",
                       .alanlar = "b.*, c.kod AS cari_kod,"
                                  " CASE WHEN json_valid(b.ek_bilgi) THEN b.ek_bilgi ->> '$.cihaz' END AS cihaz,"
                                  " (SELECT d.ad FROM durum_tanimlari d WHERE d.sirket_id = b.sirket_id AND d.alan"
                                  " = '" +
                                  durumAlani(tur).toUtf8() + "' AND d.kod = b.durum_kod AND d.silindi = 0) AS durum_ad",
                       .sira = {"b.tarih", "b.belge_no"},
                       .aranan = "b.belge_no, c.kod, b.cari_unvan, b.aciklama",
                       .toplamlar = toplamlar(),
                       .izlenen = {"belgeler", "cariler", "durum_tanimlari"},
                       .bos = {.baslik = "Belge yok", .ikon = "fatura"}},
                      belgeSutunlari(tur), enAzGenislik(belgeSutunlari(tur)));
    tablo->birimVer("belge");
    tablo->aktarimVer(kap, baslik);
    tablo->aramaKutusuVer(ara);

    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = baslik,
                          .altBaslik = BelgeGrubu::turden(tur).baslik() + " › " + baslik,
                          .ikon = belgeIkonu(tur),
                          .renk = belgeRengi(tur)},
                         eylemler()),
        new AracSatiri(kabuk, {new AlanCercevesi("Ara", ara), new AlanCercevesi("Para Birimi", doviz),
                               new AlanCercevesi("Göster", gorunum), ilk, son}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    for (SecimTemeli *suzgec : {doviz, gorunum})
        connect(suzgec, &SecimTemeli::degisti, this, &FaturaListesiEkrani::suz);
    for (AlanCercevesi *alan : {ilk, son})
        connect(alan, &AlanCercevesi::degisti, this, &FaturaListesiEkrani::suz);
    sirketSaglayici(kap).izle(this, [this](const QString &) { suz(); });
}

QList<Oge> FaturaListesiEkrani::eylemler()
{
    const FaturaYetkileri yetkiler = faturaYetkileri(tur);
    QList<Eylem<Satir>> hepsi{
        {.ad = "Yeni",
         .ikon = "arti",
         .tur = DugmeTuru::birincil,
         .tus = "F2",
         .yetki = gizleyen(yetkiler.olustur, faturaTurAdi(tur) + " oluşturma yetkiniz yok."),
         .yap = [this] { yeniFatura(this, tur); }},
        {.ad = "Aç",
         .ikon = "duzenle",
         .tus = "Enter",
         .kayitla = [this](const Satir &belge) { faturaAc(this, belge); }},
    };
    for (const QString &hedef : donusumHedefleri(tur))
        hepsi << Eylem<Satir>{.ad = donusumAdi(hedef),
                              .ikon = "fatura",
                              .kayitla = [this, hedef](const Satir &b) { belgeDonustur(this, kap, b, hedef); },
                              .engel = donusumEngeli};
    hepsi << Eylem<Satir>{.ad = "Durum",
                          .ikon = "yenile",
                          .yetki = {yetkiler.duzenle},
                          .kayitla = [this](const Satir &belge) { (void)belgeDurumuDegistir(this, kap, belge); },
                          .yok = durumAlani(tur).isEmpty()}
          << Eylem<Satir>{.ad = "Sil",
                          .ikon = "sil",
                          .tur = DugmeTuru::tehlikeli,
                          .tus = "Del",
                          .kayitla = [this](const Satir &b) { (void)belgeSil(this, kap, b.metin("id")); },
                          .engel =
                              [](const Satir &b) {
                                  return b.bayrak("faturalandi") ? "Faturalanmış belge silinemez; önce faturayı silin."
                                                                 : QString();
                              }};
    return eylemDugmeleri(this, tablo, hepsi);
}

void FaturaListesiEkrani::suz()
{
    UzunSuzgec suzgec;
    suzgec.kapsam.ekle("b.silindi = 0")
        .ekle("+b.sirket_id = ?", {sirketSaglayici(kap).deger()})
        .ekle("+b.tur = ?", {tur});
    Kosullar &gorunen = suzgec.gorunen;
    if (gorunum->deger() == "aktif")
        gorunen.ekle("b.arsiv = 0 AND b.iptal = 0");
    else if (gorunum->deger() == "arsiv")
        gorunen.ekle("b.arsiv = 1");
    else if (gorunum->deger() == "iptal")
        gorunen.ekle("b.iptal = 1");
    if (!doviz->deger().isEmpty())
        gorunen.ekle(doviz->deger() == "tl" ? "b.doviz_kod IS NULL" : "b.doviz_kod IS NOT NULL");
    if (ilk->deger().isValid())
        gorunen.ekle("b.tarih >= ?", {Bicim::sunucuTarih(ilk->deger())});
    if (son->deger().isValid())
        gorunen.ekle("b.tarih < ?", {Bicim::sunucuTarih(son->deger().addDays(1))});
    tablo->suz(suzgec);
}
