#include "belgeler.h"

using namespace Qt::StringLiterals;
using namespace servis;

struct Tur {
    const char *kod;
    const char *ad;
    Yon malYonu; // of the goods
    bool stok;   // moves goods
    bool cari;   // posts to the account
    const char *durumAlani;
};

static constexpr Tur turler[] = {
    {"satis_faturasi", "Satış Faturası", cikan, true, true, nullptr},
    {"alis_faturasi", "Alış Faturası", giren, true, true, nullptr},
    {"masraf_faturasi", "Masraf Faturası", giren, false, true, nullptr},
    {"satis_fisi", "Satış Fişi", cikan, true, true, nullptr},
    {"mustahsil_makbuzu", "Müstahsil Makbuzu", giren, true, true, nullptr},
    {"satis_irsaliyesi", "Satış İrsaliyesi", cikan, true, true, nullptr},
    {"alis_irsaliyesi", "Alış İrsaliyesi", giren, true, true, nullptr},
    {"alinan_siparis", "Alınan Sipariş", cikan, false, false, "siparis"},
    {"verilen_siparis", "Verilen Sipariş", giren, false, false, "siparis"},
    {"verilen_teklif", "Verilen Teklif", cikan, false, false, "teklif"},
    {"alinan_teklif", "Alınan Teklif", giren, false, false, "teklif"},
    {"servis_fisi", "Servis Fişi", cikan, false, false, "servis"},
};

static const Tur &turu(const QString &kod)
{
    return *std::ranges::find_if(turler, [&](const Tur &t) { return kod == QLatin1String(t.kod); });
}

static qint64 bol(qint64 sayi, qint64 bolen) // halves away from zero; both positive
{
    return (sayi + bolen / 2) / bolen;
}

struct Hesap {
    qint64 ara; // before the discount
    qint64 matrah;
    qint64 kdv;
    qint64 dovizMatrah = 0;
    qint64 dovizKdv = 0;
};

static Hesap hesapla(const OrnekSatir &s, qint64 kur)
{
    const auto tutar = [&](qint64 fiyat) { return bol(fiyat * s.miktar, 1000); };
    if (!kur) {
        const qint64 ara = tutar(s.fiyat);
        const qint64 matrah = bol(ara * (100 - s.iskonto), 100);
        return {ara, matrah, bol(matrah * s.kdv, 100)};
    }
    const qint64 dovizMatrah = tutar(bol(s.fiyat * 10'000, kur));
    const qint64 dovizKdv = bol(dovizMatrah * s.kdv, 100);
    const qint64 matrah = bol(dovizMatrah * kur, 10'000);
    return {matrah, matrah, bol(dovizKdv * kur, 10'000), dovizMatrah, dovizKdv};
}

void servis::belgeYaz(Ornek &o, OrnekBelge &b)
{
    const Tur &tur = turu(b.tur);
    const bool irsaliye = b.tur.endsWith("irsaliyesi"_L1);
    const bool irsaliyeden = b.kaynakTur.endsWith("irsaliyesi"_L1);
    const bool ciftci = b.tur == "mustahsil_makbuzu"_L1;
    const QString islemTuru = irsaliye ? u"irsaliye"_s : u"fatura"_s;
    const qint64 kur = b.cari->doviz.isEmpty() ? 0 : o.kur(b.cari->doviz);
    const QString doviz = kur ? b.cari->doviz : QString();
    if (b.id.isEmpty())
        b.id = o.yeniId();
    b.no = o.numara(tur.kod);
    const Sahip sahip{u"belge"_s, b.id, b.no, QString::fromUtf8(tur.ad)};

    Hesap toplam{};
    qint64 miktar = 0;
    QMap<int, std::pair<qint64, qint64>> kdvler; // base and tax by rate
    for (qsizetype i = 0; i < b.satirlar.size(); ++i) {
        OrnekSatir &s = b.satirlar[i];
        if (ciftci)
            s.kdv = 0;
        const Hesap h = hesapla(s, kur);
        const auto doviz6 = [&](qint64 sent) { return kur ? QVariant(Ornek::tl(sent)) : QVariant(); };
        Alanlar alanlar{{u"belge_id"_s, b.id},
                        {u"sira"_s, int(i) + 1},
                        {u"satir_tipi"_s, s.stok ? u"stok"_s : u"hizmet"_s},
                        {s.stok ? u"stok_id"_s : u"hizmet_id"_s, s.stok ? s.stok->id : s.hizmet->id},
                        {u"kod"_s, s.stok ? s.stok->kod : s.hizmet->kod},
                        {u"ad"_s, s.stok ? s.stok->ad : s.hizmet->ad},
                        {u"birim"_s, s.stok ? s.stok->birim : u"Adet"_s},
                        {u"miktar"_s, Ornek::miktar(s.miktar)},
                        {u"teslim_miktar"_s, Ornek::miktar(b.donustu && b.tur.endsWith("siparis"_L1) ? s.miktar : 0)},
                        {u"girilen_fiyat"_s, Ornek::fiyat(s.fiyat)},
                        {u"net_fiyat"_s, Ornek::birimFiyat(h.matrah, s.miktar)},
                        {u"iskonto_orani"_s, Ornek::oran(s.iskonto) + "00"_L1},
                        {u"iskonto_tutar"_s, Ornek::tl(h.ara - h.matrah)},
                        {u"ara_tutar"_s, Ornek::tl(h.matrah)},
                        {u"kdv_orani"_s, Ornek::oran(s.kdv)},
                        {u"kdv_tutar"_s, Ornek::tl(h.kdv)},
                        {u"toplam"_s, Ornek::tl(h.matrah + h.kdv)},
                        {u"doviz_ara_tutar"_s, doviz6(h.dovizMatrah)},
                        {u"doviz_kdv_tutar"_s, doviz6(h.dovizKdv)},
                        {u"doviz_toplam"_s, doviz6(h.dovizMatrah + h.dovizKdv)}};
        if (kur)
            alanlar.append({u"doviz_girilen_fiyat"_s, Ornek::fiyat(bol(s.fiyat * 10'000, kur))});
        if (!s.kaynak.isEmpty())
            alanlar.append({u"kaynak_satir_id"_s, s.kaynak});
        if (tur.stok && s.stok && !irsaliyeden)
            alanlar.append({u"depo_id"_s, o.depolar.first()});
        s.kaynak = o.ekle(u"belge_satirlari"_s, alanlar);

        if (tur.stok && s.stok && !irsaliyeden) {
            Alanlar ek{{u"cari_id"_s, b.cari->id},
                       {u"kaynak_satir_id"_s, s.kaynak},
                       {u"maliyete_ekle"_s, int(tur.malYonu == giren)}};
            if (kur)
                ek += Alanlar{{u"doviz_kod"_s, doviz},
                              {u"doviz_kuru"_s, Ornek::kurMetni(kur)},
                              {u"doviz_fiyat"_s, Ornek::fiyat(bol(s.fiyat * 10'000, kur))}};
            stokHareketi(o, *s.stok, o.depolar.first(), tur.malYonu, s.miktar, h.matrah, islemTuru, sahip, ek);
        }
        toplam.ara += h.ara;
        toplam.matrah += h.matrah;
        toplam.kdv += h.kdv;
        toplam.dovizMatrah += h.dovizMatrah + h.dovizKdv;
        miktar += s.miktar;
        kdvler[s.kdv].first += h.matrah;
        kdvler[s.kdv].second += h.kdv;
    }
    for (auto k = kdvler.cbegin(); k != kdvler.cend(); ++k)
        o.ekle(u"belge_kdv"_s, {{u"belge_id"_s, b.id},
                                {u"kdv_orani"_s, Ornek::oran(k.key())},
                                {u"matrah"_s, Ornek::tl(k->first)},
                                {u"kdv_tutar"_s, Ornek::tl(k->second)}});

    const qint64 kesinti = ciftci ? bol(toplam.matrah, 100) : 0; // one per cent of income tax, one of social security
    b.odenecek = toplam.matrah + toplam.kdv - 2 * kesinti;
    const QString vade = Ornek::gunMetni(o.an.date().addDays(b.cari->vadeGun));
    Alanlar baslik{{u"id"_s, b.id},
                   {u"tur"_s, b.tur},
                   {u"belge_no"_s, b.no},
                   {u"tarih"_s, o.gun()},
                   {u"vade"_s, vade},
                   {u"cari_id"_s, b.cari->id},
                   {u"cari_unvan"_s, b.cari->unvan},
                   {u"cari_vergi_dairesi"_s, b.cari->vergiDairesi},
                   {u"cari_vergi_no"_s, b.cari->vergiNo},
                   {u"cari_adres"_s, b.cari->adres},
                   {u"cari_il"_s, b.cari->il},
                   {u"cari_ilce"_s, b.cari->ilce},
                   {u"depo_id"_s, o.depolar.first()},
                   {u"ara_toplam"_s, Ornek::tl(toplam.ara)},
                   {u"iskonto_toplam"_s, Ornek::tl(toplam.ara - toplam.matrah)},
                   {u"matrah"_s, Ornek::tl(toplam.matrah)},
                   {u"kdv_toplam"_s, Ornek::tl(toplam.kdv)},
                   {u"genel_toplam"_s, Ornek::tl(toplam.matrah + toplam.kdv)},
                   {u"odenecek"_s, Ornek::tl(b.odenecek)},
                   {u"miktar_toplam"_s, Ornek::miktar(miktar)},
                   {u"aciklama"_s, b.aciklama}};
    if (kur)
        baslik += Alanlar{{u"doviz_kod"_s, doviz},
                          {u"doviz_alis"_s, Ornek::kurMetni(kur - 350)},
                          {u"doviz_satis"_s, Ornek::kurMetni(kur)},
                          {u"doviz_genel_toplam"_s, Ornek::tl(toplam.dovizMatrah)}};
    if (ciftci)
        baslik += Alanlar{{u"stopaj_orani"_s, u"1.00"_s},
                          {u"stopaj_tutar"_s, Ornek::tl(kesinti)},
                          {u"sgk_orani"_s, u"1.00"_s},
                          {u"sgk_tutar"_s, Ornek::tl(kesinti)}};
    if (tur.durumAlani)
        baslik.append({u"durum_kod"_s, !b.donustu ? 1 : b.tur == "servis_fisi"_L1 ? 4 : 3}); // delivered, or completed
    if (!b.faturaId.isEmpty())
        baslik += Alanlar{{u"faturalandi"_s, 1}, {u"fatura_id"_s, b.faturaId}};
    if (b.tur == "satis_faturasi"_L1 && o.an.date().daysTo(o.ayar.gun) > 7) // the newest can still be changed
        baslik += Alanlar{{u"ebelge_durum"_s, u"basarili"_s},
                          {u"ebelge_ettn"_s, o.yeniId()},
                          {u"ebelge_no"_s, u"AKR"_s + b.no.mid(2)}};
    baslik += b.ek;
    o.ekle(u"belgeler"_s, baslik);

    if (!b.kaynak.isEmpty())
        o.ekle(u"belge_iliskileri"_s,
               {{u"kaynak_belge_id"_s, b.kaynak}, {u"hedef_belge_id"_s, b.id}, {u"tur"_s, u"donusum"_s}});
    if (tur.cari) { // the invoice's own row takes the place of the dispatch note's
        const Alanlar ek{{u"vade"_s, vade}, {u"silindi"_s, int(irsaliye && !b.faturaId.isEmpty())}};
        cariHareketi(o, *b.cari, {-tur.malYonu * b.odenecek, doviz, kur, -tur.malYonu * toplam.dovizMatrah}, islemTuru,
                     sahip, ek);
    }
}

void servis::pesinOde(Ornek &o, const OrnekBelge &b, const QString &sekil, const QString &kasa)
{
    const Yon yon = turu(b.tur).malYonu == cikan ? giren : cikan;
    odeme(o, *b.cari, yon, {b.odenecek}, sekil, kasa,
          {u"belge"_s, b.id, b.no, yon == giren ? u"Peşin tahsilat"_s : u"Fatura ödemesi"_s});
}

OrnekBelge servis::donustur(const OrnekBelge &kaynak, const QString &tur)
{
    return {.tur = tur,
            .cari = kaynak.cari,
            .satirlar = kaynak.satirlar,
            .id = kaynak.faturaId,
            .aciklama = QString::fromUtf8(turu(kaynak.tur).ad) + u' ' + kaynak.no,
            .kaynak = kaynak.id,
            .kaynakTur = kaynak.tur};
}
