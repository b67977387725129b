#include "kaydetme_onayi.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/banka/ekran/ikinci_hareket.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/cari/taksit_odemesi.h"
#include "moduller/doviz/ekran/doviz_alanlari.h"
#include "moduller/fatura/belge_oku.h"
#include "moduller/fatura/fatura_servisi.h"
#include "moduller/fatura/fatura_turleri.h"
#include "ortak/bilesenler/form.h"
#include "ortak/sorgu.h"
#include "ortak/yazilan.h"

namespace {
struct Soru {
    QString baslik;
    QString metin;
};
} // namespace

// The tax of a purchase would be missing from its month, and a customer would be reminded of a debt from the day on
// which it is made.
static QString yilSorusu(const FaturaTaslagi &t)
{
    const bool soruldu = !t.yeni() && t.tarih == t.yuklenen->tarih && t.vade == t.yuklenen->vade;
    const qint64 gun = t.vade.isValid() ? t.tarih.daysTo(t.vade) : 0;
    const bool vadesiTuhaf = gun < -60 || gun > 2 * 365; // some days before: agreed from the delivery on
    if (soruldu || (!yiliSupheli(t.tarih) && !vadesiTuhaf))
        return {};
    return "Belge tarihi " + Bicim::tarih(t.tarih) + (vadesiTuhaf ? ", vadesi " + Bicim::tarih(t.vade) : QString()) +
           ". Böyle kaydedilsin mi?";
}

static bool kodlu(const FaturaSatiri &s) { return !s.tevkifatKodu.isEmpty() || !s.istisnaKodu.isEmpty(); }

// Of many sizes and colours, one is forgotten. But goods may stand beside a service with withholding.
static bool koduUnutulmus(const FaturaTaslagi &t, const FaturaSatiri &s)
{
    if (kodlu(s))
        return false;
    if (!s.kdv)
        return t.senaryo != "TEVKIFAT"; // an exemption is always named
    return std::ranges::none_of(t.satirlar, kodlu) || std::ranges::any_of(t.satirlar, [&](const FaturaSatiri &k) {
               return kodlu(k) && (k.tip == "stok") == (s.tip == "stok");
           });
}

// Once it has gone out as an e-document, neither a code nor the VAT can be changed any more.
static std::optional<Soru> kodSorusu(const FaturaTaslagi &t)
{
    if (!t.yeni() && t.senaryo == t.yuklenen->senaryo && t.satirlar == t.yuklenen->satirlar)
        return {};
    for (int i = 0; i < t.satirlar.size(); ++i)
        if (const FaturaSatiri &s = t.satirlar[i]; !s.istisnaKodu.isEmpty() && s.kdv > 0)
            return Soru{"İstisnalı satırda KDV var",
                        QString("%1. satırda istisna kodu %2 seçili, ama KDV'si %%3: müşteriden KDV istenir.")
                            .arg(QString::number(i + 1), s.istisnaKodu, QString::number(s.kdv))};
    if (t.senaryo == "SATIS")
        return {};
    QStringList kodsuzlar;
    for (int i = 0; i < t.satirlar.size(); ++i)
        if (koduUnutulmus(t, t.satirlar[i]))
            kodsuzlar << QString::number(i + 1);
    if (kodsuzlar.isEmpty())
        return {};
    const bool tevkifat = t.senaryo == "TEVKIFAT";
    return Soru{tevkifat ? "Tevkifat kodu seçilmedi" : "İstisna kodu seçilmedi",
                QString("%1. satırda %2 kodu yok: KDV'si varsa müşteriden tamamı istenir.")
                    .arg(kodsuzlar.join(", "), tevkifat ? "tevkifat" : "istisna")};
}

// Without its comma 2,0 is 20, and the next receipts begin with the same rates.
static std::optional<Soru> kesintiSorusu(const FaturaTaslagi &t)
{
    const auto [stopaj, sgk] = t.kesintiler;
    const bool soruldu = !t.yeni() && stopaj == t.yuklenen->kesintiler.stopaj && sgk == t.yuklenen->kesintiler.sgk;
    if (!t.mustahsil() || soruldu || std::max(stopaj, sgk) < 10)
        return {};
    const BelgeToplami toplam = t.toplam();
    return Soru{"Kesinti oranı yanlış yazılmış olabilir",
                QString("Stopaj %%1, SGK kesintisi %%2: üreticiye %3 TL yerine %4 TL yazılır. Yeni makbuzlar da bu "
                        "oranlarla başlar.\n\nBöyle kaydedilsin mi?")
                    .arg(Bicim::miktar(stopaj), Bicim::miktar(sgk), Bicim::tutar(toplam.genelToplam),
                         Bicim::tutar(toplam.odenecek))};
}

// "Tahsil Edilecek" was pressed, or the currency changed. In lira, a payment of an expense was taken out by itself.
static std::optional<Soru> silinenOdemeSorusu(const FaturaTaslagi &t)
{
    if (t.yeni() || !t.odemeler.isEmpty() || t.yuklenen->odemeler.isEmpty() || (masrafTuru(t.tur) && !t.dovizli()))
        return {};
    return Soru{
        "Belgenin ödemesi silinecek",
        QString("Belgeyle girilen %1 TL ödeme kasadan veya bankadan da silinir; belge, ödenmemiş olarak %2 hesabına "
                "yazılır.\n\nÖdendiyse vazgeçip belgeyi kaydetmeden kapatın. Böyle kaydedilsin mi?")
            .arg(Bicim::tutar(t.yuklenen->odenen()), cariAdi(t.cari))};
}

// What was paid with the document stays as it is when its lines change. Who paid all of it has mostly paid the rest as
// well, and a retail customer is never seen again.
static std::optional<Soru> odemeSorusu(const FaturaTaslagi &t)
{
    const auto acik = [](const FaturaTaslagi &belge) { return belge.toplam().odenecek - belge.odenen(); };
    if (t.yeni() || t.odemeler.isEmpty() || t.odemeler != t.yuklenen->odemeler || !acik(*t.yuklenen).sifir() ||
        !acik(t).pozitif())
        return {};
    return Soru{"Ödeme eski tutarda kaldı",
                QString("Belge bütünüyle ödenmişti; şimdi %1 TL açık kalıyor ve %2 hesabına yazılıyor.\n\nFark da %3 "
                        "günü ödendiyse vazgeçip ödemenin tutarını düzeltin, sonra ödendiyse kaydedip ayrıca girin. "
                        "Böyle kaydedilsin mi?")
                    .arg(Bicim::tutar(acik(t)), cariAdi(t.cari), Bicim::tarih(t.tarih))};
}

// The day's report of the till knows its sales by this text.
static std::optional<Soru> gunSonuSorusu(const FaturaTaslagi &t)
{
    if (t.yeni() || t.yuklenen->aciklama != "Hızlı Satış" || t.aciklama == t.yuklenen->aciklama)
        return {};
    return Soru{"Satış gün sonu raporundan çıkar",
                "Rapor, açıklaması \"Hızlı Satış\" olan belgeleri toplar. Başka açıklamayla " +
                    Bicim::tutar(t.toplam().odenecek) + " TL kasada fazla görünür."};
}

static std::optional<Soru> mukerrerSorusu(const FaturaTaslagi &t, const Satir &onceki)
{
    if (onceki.bos())
        return {};
    const QString no = t.ebelgeNo.trimmed().toUpper();
    return Soru{"Bu fatura daha önce girilmiş olabilir",
                QString("%1 firmasının %2faturası %3 tarihinde %4 TL olarak zaten kayıtlı (%5).\n\nAynı "
                        "faturayı ikinci kez girerseniz borç ve stok iki kez yazılır. Yine de kaydedilsin mi?")
                    .arg(cariAdi(t.cari), no.isEmpty() ? no : no + " numaralı ", Bicim::tarih(onceki["tarih"]),
                         Bicim::tutar(ond(onceki["genel_toplam"])), onceki.metin("belge_no"))};
}

// One sum in place of the goods points to a line of the dispatch note as well, and is none of them.
static bool devami(const FaturaSatiri &s, const FaturaSatiri &irsaliyedeki)
{
    return s.kaynakSatirId == irsaliyedeki.kaynakSatirId && s.tip == irsaliyedeki.tip;
}

static QStringList irsaliyedeKalanlar(const FaturaTaslagi &t, const QList<FaturaSatiri> &faturadakiler)
{
    QStringList sonuc;
    for (const FaturaSatiri &i : t.irsaliyedekiler) {
        Ondalik kalan = i.miktar;
        for (const FaturaSatiri &s : faturadakiler)
            if (devami(s, i))
                kalan -= s.miktar;
        if (kalan.pozitif())
            sonuc << QString("%1 %2 %3").arg(Bicim::miktar(kalan), i.birim, i.ad);
    }
    return sonuc;
}

// The invoice takes the place of the whole dispatch note: nobody would owe what it leaves out. With none of its lines
// it does so only as one sum, which stands for all of them.
static std::optional<Soru> eksikSorusu(const FaturaTaslagi &t)
{
    QStringList kalanlar = irsaliyedeKalanlar(t, t.satirlar);
    if (kalanlar.isEmpty() || (!t.yeni() && kalanlar == irsaliyedeKalanlar(t, t.yuklenen->satirlar)))
        return {};
    const bool hicbiri = std::ranges::none_of(t.satirlar, [&](const FaturaSatiri &s) {
        return std::ranges::any_of(t.irsaliyedekiler, [&](const FaturaSatiri &i) { return devami(s, i); });
    });
    if (hicbiri && std::ranges::any_of(t.satirlar, [](const FaturaSatiri &s) { return s.tip != "stok"; }))
        return {};
    if (hicbiri)
        return Soru{"İrsaliyedeki mal faturada yok",
                    "İrsaliye faturalanmamış kalır: stok ve cari hesapta hem onun hem bu faturanın malı sayılır.\n\n"
                    "Başka mal teslim edildiyse önce irsaliyeyi düzeltin. Böyle kaydedilsin mi?"};
    constexpr int sigan = 8;
    if (const qsizetype fazla = kalanlar.size() - sigan; fazla > 0)
        kalanlar = kalanlar.first(sigan) << QString("… ve %1 kalem daha").arg(fazla);
    return Soru{"İrsaliyedeki malın hepsi faturada yok",
                "Faturada olmayan:\n" + kalanlar.join('\n') +
                    "\n\nİrsaliye bütünüyle faturalanmış olur: bunların tutarı cari hesaptan düşer, stok ve "
                    "raporlar ise irsaliyedeki gibi kalır. Mal geri verildiyse vazgeçip önce irsaliyeyi düzeltin; "
                    "e-irsaliyesi gönderildiyse malı stoğa ayrıca işleyin. Böyle kaydedilsin mi?"};
}

// An order and a repair are closed by the first document that is made from them: nobody is asked for the rest later.
static std::optional<Soru> kapananSorusu(const FaturaTaslagi &t)
{
    if (!t.yeni() || !t.kaynakHali)
        return {};
    const BelgeGrubu grup = BelgeGrubu::turden(t.kaynakHali->tur);
    if ((grup != BelgeGrubu::siparis && grup != BelgeGrubu::servis) ||
        std::ranges::all_of(t.satirlar, [](const FaturaSatiri &s) { return s.kaynakSatirId.isEmpty(); })) // in one sum
        return {};
    const auto mal = [](const FaturaSatiri &s) { return s.stokId + s.hizmetId + (s.tip == "manuel" ? s.ad : ""); };
    QHash<QString, Ondalik> gelenler;
    for (const FaturaSatiri &s : t.satirlar)
        gelenler[mal(s)] += s.miktar;
    QStringList kalanlar;
    for (const FaturaSatiri &k : t.kaynakHali->satirlar) {
        const Ondalik gelen = std::min(gelenler.value(mal(k)), k.miktar);
        gelenler[mal(k)] -= gelen;
        if ((k.miktar - gelen) * 20 > k.miktar) // meat is never cut to the gram
            kalanlar << QString("%1 %2 %3").arg(Bicim::miktar(k.miktar - gelen), k.birim, k.ad);
    }
    if (kalanlar.isEmpty())
        return {};
    const QString ad = faturaTurAdi(t.kaynakHali->tur);
    return Soru{ad + " kapanıyor", "Bu belgede olmayan:\n" + kalanlar.join('\n') + "\n\n" + ad +
                                       " tamamlanmış sayılır; kalan için yenisini girin. Böyle kaydedilsin mi?"};
}

// The goods of a dispatch note would move, and be owed, a second time.
static std::optional<Soru> irsaliyeSorusu(const FaturaTaslagi &t, const QStringList &irsaliyeler)
{
    if (irsaliyeler.isEmpty())
        return {};
    const bool tek = irsaliyeler.size() == 1;
    const bool donusmez = fisTuru(t.tur) || mustahsilTuru(t.tur);
    const QString yol = donusmez ? (tek ? "önce irsaliyeyi silin" : "önce irsaliyeleri silin")
                        : tek    ? "faturayı irsaliyeden, \"Faturaya Dönüştür\" ile kesin"
                                 : "irsaliyeleri tek tek \"Faturaya Dönüştür\" ile faturalayın ya da önce silin";
    return Soru{"Bu malın irsaliyesi var",
                QString("%1 numaralı %2 miktarda var ve henüz faturalanmadı.\n\nO mal içinse stok ve borç iki kez "
                        "yazılır: %3. Yine de kaydedilsin mi?")
                    .arg(irsaliyeler.join(", "),
                         tek ? "irsaliyede aynı mal aynı" : "irsaliyelerde aynı mal toplam yaklaşık bu", yol)};
}

// Who has bought on a receipt often wants an invoice for it later, and no receipt becomes one.
static std::optional<Soru> fisSorusu(VtDosyasi &d, const FaturaTaslagi &t)
{
    if (!t.yeni() || t.tur != "satis_faturasi" || !t.kaynak.isEmpty() || perakendeCari(d, t.cari.metin("id")))
        return {};
    const BelgeToplami toplam = t.toplam();
    const QByteArray ayni =
        " WHERE cari_id = ?1 AND genel_toplam = ?3 AND miktar_toplam = ?4 AND silindi = 0 AND iptal = 0";
    const auto fis = d.tek(
        "SELECT belge_no, tarih FROM belgeler f" + ayni +
            " AND +tur = 'satis_fisi' AND tarih >= ?2 AND NOT EXISTS (SELECT 1 FROM belgeler" + ayni +
            " AND +tur = 'satis_faturasi' AND olusturma > f.olusturma)" // answered for
            " ORDER BY tarih DESC LIMIT 1",
        {t.cari["id"], Bicim::sunucuTarih(t.tarih.addMonths(-1)), toplam.genelToplam.m(2), toplam.miktarToplam.m(4)});
    if (!fis)
        return {};
    return Soru{"Bu satışın fişi var",
                QString("%1 carisine %2 günü aynı tutarda satış fişi kesilmiş: %3.\n\nO satışın faturasıysa önce fişi "
                        "silin, yoksa stok ve borç iki kez yazılır. Yine de kaydedilsin mi?")
                    .arg(cariAdi(t.cari), Bicim::tarih((*fis)["tarih"]), fis->metin("belge_no"))};
}

// Instalments, and what was collected or paid for the document later, are of the account that it had. So is the debt of
// what it is made from.
static std::optional<Soru> cariSorusu(VtDosyasi &d, const FaturaTaslagi &t)
{
    if (t.yeni() && t.kaynakHali && t.kaynakHali->cari["id"] != t.cari["id"] &&
        !perakendeCari(d, t.kaynakHali->cari.metin("id"))) // who has told his name since
        return Soru{"Cari değişti",
                    QString("%1 %2 carisine ait, bu belge ise %3 carisine yazılıyor. Böyle kaydedilsin mi?")
                        .arg(faturaTurAdi(t.kaynakHali->tur), kodluCariAdi(t.kaynakHali->cari), kodluCariAdi(t.cari))};
    if (t.yeni() || t.yuklenen->cari["id"] == t.cari["id"])
        return {};
    const Satir &onceki = t.yuklenen->cari;
    QString kalan;
    if (const Ondalik odenen = sonradanOdenen(d, t.id, onceki.metin("id")); odenen.pozitif())
        kalan += QString("\n•  Belge için girilen %1 TL ödeme: o da %2 carisine aitse \"Tahsilat / Tediye\" ekranından "
                         "silip yeniden girin.")
                     .arg(Bicim::tutar(odenen), cariAdi(t.cari));
    if (d.tek("SELECT 1 FROM taksit_planlari WHERE belge_id = ? AND cari_id = ? AND silindi = 0", {t.id, onceki["id"]}))
        kalan += "\n•  Taksit planı: tahsilat yapılmadıysa silip yeniden oluşturun.";
    if (kalan.isEmpty())
        return {};
    return Soru{"Önceki caride kalanlar var",
                QString("Belge %1 carisine geçiyor, %2 carisinde şunlar kalıyor:%3\n\nBöyle kaydedilsin mi?")
                    .arg(kodluCariAdi(t.cari), kodluCariAdi(onceki), kalan)};
}

static std::optional<Soru> planSorusu(VtDosyasi &d, const FaturaTaslagi &t)
{
    const auto kalan = [](const FaturaTaslagi &t) { return t.toplam().odenecek - t.odenen(); };
    if (t.yeni() || kalan(t) == kalan(*t.yuklenen) || !acikTaksitiVar(d, "belge_id", t.id))
        return {};
    const auto taksitler = d.tek("SELECT " + Sorgu::toplam(Sorgu::kurus("t.tutar")) +
                                     " FROM taksit_planlari p JOIN taksitler t ON t.plan_id = p.id"
                                     " WHERE p.belge_id = ? AND p.silindi = 0 AND t.silindi = 0",
                                 {t.id});
    if (Sorgu::tl((*taksitler)[0]) == kalan(t)) // the down payment, entered after the plan
        return {};
    return Soru{"Faturanın taksit planı var",
                QString("Taksitler toplam %1 TL, faturadan kalan ise %2 TL oluyor: müşteriden taksitler istenir.\n\n"
                        "Tahsilat yapılmadıysa planı silip yeniden oluşturun. Böyle kaydedilsin mi?")
                    .arg(Bicim::tutar(Sorgu::tl((*taksitler)[0])), Bicim::tutar(kalan(t)))};
}

// The invoice takes the place of this debt.
static Ondalik irsaliyeBorcu(const FaturaTaslagi &t)
{
    return t.kaynakHali && irsaliyeTuru(t.kaynakHali->tur) ? t.kaynakHali->toplam().odenecek : Ondalik();
}

// What is paid with an invoice pays no instalment of it: they would go on being asked for, though nothing is owed any
// more. A plan that names no invoice is for one of its size.
static std::optional<Soru> taksitSorusu(VtDosyasi &d, const FaturaTaslagi &t, const Ondalik &bakiye)
{
    if (!satisYonu(t.tur) || t.odenen() <= (t.yeni() ? Ondalik() : t.yuklenen->odenen()))
        return {};
    const Satir acik = *d.tek("SELECT " + Sorgu::toplam(Sorgu::kurus("t.tutar") + " - " + Sorgu::kurus("t.odenen")) +
                                  " FROM taksit_planlari p JOIN taksitler t ON t.plan_id = p.id"
                                  " WHERE p.cari_id = ? AND p.silindi = 0 AND t.silindi = 0 AND (p.belge_id = ? OR"
                                  " (COALESCE(p.belge_id, '') = '' AND " +
                                  Sorgu::kurus("p.toplam") + " <= " + Sorgu::kurus("?") + "))",
                              {t.cari["id"], t.id, t.toplam().odenecek.m(2)});
    const Ondalik taksitler = Sorgu::tl(acik[0]);
    const Ondalik oncekiBorc = t.yeni() ? irsaliyeBorcu(t) : t.yuklenen->toplam().odenecek - t.yuklenen->odenen();
    const Ondalik borc = bakiye - oncekiBorc + t.toplam().odenecek - t.odenen();
    if (taksitler <= std::max(Ondalik(), borc))
        return {};
    return Soru{"Müşterinin açık taksiti var",
                QString("%1 carisinin borcu %2 TL kalıyor, açık taksitleri ise %3 TL: belgeyle girilen ödeme taksiti "
                        "kapatmaz, yeniden istenir.\n\nTaksit ödemesiyse vazgeçip belgeyi \"Tahsil Edilecek\" "
                        "kaydedin ve parayı \"Vadesi Gelen Taksitler\" ekranından girin. Böyle kaydedilsin mi?")
                    .arg(cariAdi(t.cari), Bicim::tutar(std::max(Ondalik(), borc)), Bicim::tutar(taksitler))};
}

// The till would hold a deposit twice, and the account would never use it. Who pays on the spot and has an old credit
// is asked once: the next time that money is the last that came. What is left of a debt that was paid in a round sum is
// no deposit, nor is what is owed for goods, but for those that were taken in part exchange today.
static std::optional<Soru> avansSorusu(VtDosyasi &d, const FaturaTaslagi &t, const Ondalik &bakiye)
{
    const bool satis = satisYonu(t.tur);
    const Ondalik irsaliyeden = irsaliyeBorcu(t);
    const Ondalik avans = (satis ? -bakiye : bakiye) + irsaliyeden;
    const Ondalik odenecek = t.toplam().odenecek;
    const Ondalik odenen = t.odenen();
    if (!t.yeni() || !odenen.pozitif() || avans * 100 < odenecek || odenecek - odenen >= std::min(avans, odenecek))
        return {};
    if (d.tek("SELECT 1 FROM belgeler WHERE cari_id = ? AND +tur = 'mustahsil_makbuzu' AND silindi = 0 LIMIT 1",
              {t.cari["id"]})) // a farmer owes for feed, and is owed for milk
        return {};
    const QByteArray yan = satis ? "alacak" : "borc";
    const QByteArray gelenler =
        " FROM cari_hareketleri WHERE cari_id = ? AND silindi = 0 AND CAST(" + yan + " AS REAL) > 0 AND ";
    const auto son =
        d.tek("SELECT kaynak_tur, islem_turu, " + yan + " AS tutar" + gelenler + "(islem_turu IN " + paraTurleri() +
                  " OR (islem_turu = 'fatura' AND tarih = ?)) ORDER BY tarih DESC, olusturma DESC LIMIT 1",
              {t.cari["id"], Bicim::sunucuTarih(t.tarih)});
    if (!son)
        return {};
    const Ondalik tutar = ond((*son)["tutar"]);
    const bool takas = son->metin("islem_turu") == "fatura";
    if (!takas && (son->metin("kaynak_tur") == "belge" || tutar > avans * 2))
        return {};
    if (tutar < avans && d.tek("SELECT 1" + gelenler + "islem_turu IN ('fatura', 'irsaliye') LIMIT 1", {t.cari["id"]}))
        return {}; // the rest of it is for goods
    const QString olan = irsaliyeden.pozitif() ? "İrsaliye için %1 TL ödenmiş görünüyor."
                         : satis               ? "Müşterinin sizden %1 TL alacağı var."
                                               : "Tedarikçiden %1 TL alacağınız var.";
    return Soru{satis ? "Müşterinin avansı var" : "Tedarikçide avansınız var",
                olan.arg(Bicim::tutar(avans)) +
                    QString(" Bu faturadan %1 TL kalıyor, ama %2 TL %3 yazılıyor.\n\n"
                            "Yeni bir ödeme değilse vazgeçip tutarını düzeltin. Böyle kaydedilsin mi?")
                        .arg(Bicim::tutar(std::max(Ondalik(), odenecek - avans)), Bicim::tutar(odenen),
                             satis ? "tahsil edildi" : "ödendi")};
}

static std::optional<Soru> bankaSorusu(VtDosyasi &d, const FaturaTaslagi &t)
{
    for (const FaturaOdemesi &o : t.odemeler)
        if (t.yeni() || !t.yuklenen->odemeler.contains(o))
            if (const QString soru =
                    bankadakiSorusu(d, o.yer, t.tarih, satisYonu(t.tur) ? o.tutar : -o.tutar, t.cari.metin("id"));
                !soru.isEmpty())
                return Soru{bankadakiBasligi, soru};
    return {};
}

// An expense invoice shows as paid only what was entered on it: not what its supplier has got since by itself, or with
// a bank's statement.
static std::optional<Soru> ikinciOdemeSorusu(VtDosyasi &d, const FaturaTaslagi &t)
{
    const Ondalik eklenen = t.yeni() ? Ondalik() : t.odenen() - t.yuklenen->odenen();
    if (!masrafTuru(t.tur) || !eklenen.pozitif())
        return {};
    const auto onceki =
        d.tek("SELECT evrak_no, tarih FROM cari_hareketleri WHERE cari_id = ? AND tarih >= ? AND silindi = 0"
              " AND kaynak_tur = 'tahsilat' AND " +
                  Sorgu::kurus("borc") + " = " + Sorgu::kurus("?") + " LIMIT 1",
              {t.cari["id"], Bicim::sunucuTarih(t.tarih), eklenen.m(2)});
    if (!onceki)
        return {};
    return Soru{
        "Bu ödeme girilmiş olabilir",
        QString("%1 carisine %2 günü %3 TL ödenmiş (%4).\n\nAynı ödemeyse vazgeçip buradaki satırını kaldırın: "
                "para iki kez sayılır. Yine de kaydedilsin mi?")
            .arg(cariAdi(t.cari), Bicim::tarih((*onceki)["tarih"]), Bicim::tutar(eklenen), onceki->metin("evrak_no"))};
}

static Gorev<QList<Soru>> sorular(Kap &kap, FaturaTaslagi t)
{
    const Satir ayniNolu = co_await faturaServisiSaglayici(kap).mukerrerBul(t);
    const Ondalik bakiye = cariBakiye(cariBul(kap, t.cari.metin("id")));
    co_return co_await veritabaniSaglayici(kap).okumaIsi([=](VtDosyasi &d) mutable {
        if (!kaynakAyni(d, t))
            t.irsaliyedekiler.clear(); // nothing of it is missing any more
        QList<Soru> sonuc;
        for (const auto &soru :
             {kodSorusu(t), kesintiSorusu(t), silinenOdemeSorusu(t), odemeSorusu(t), gunSonuSorusu(t),
              mukerrerSorusu(t, ayniNolu.bos() ? numarasizIkizi(d, t) : ayniNolu), eksikSorusu(t), kapananSorusu(t),
              irsaliyeSorusu(t, ayniMalinIrsaliyeleri(d, t)), fisSorusu(d, t), cariSorusu(d, t), planSorusu(d, t),
              taksitSorusu(d, t, bakiye), avansSorusu(d, t, bakiye), ikinciOdemeSorusu(d, t), bankaSorusu(d, t)})
            if (soru)
                sonuc << *soru;
        return sonuc;
    });
}

Gorev<bool> kaydetmeOnayi(QWidget *kimden, Kap &kap, FaturaTaslagi t)
{
    const QPointer<QWidget> ekran = kimden;
    if (const QString yil = yilSorusu(t); !yil.isEmpty() && !co_await yilSor(kimden, t.tarih, yil))
        co_return false;
    const bool kurYeni = t.yeni() || t.dovizSatis != t.yuklenen->dovizSatis;
    if (ekran && kurYeni && !co_await kurOnaylandi(kimden, kap, t.dovizKod, t.tarih, t.dovizSatis))
        co_return false;
    if (!ekran)
        co_return false;
    const auto sorulacaklar = co_await yaz(kimden, [&kap, t] { return sorular(kap, t); });
    if (!sorulacaklar)
        co_return false;
    for (const Soru &soru : *sorulacaklar)
        if (!ekran || !co_await onayIste(kimden, soru.baslik, "Yine de kaydet", soru.metin, true))
            co_return false;
    co_return true;
}
