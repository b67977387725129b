// The tax-number lookup and the reminders of overdue debts.
#include "servis.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;
using namespace servis;

// ---------------------------------------------------------------- tax numbers
static Cevap vergiSorgu(Servis &, const Cagri &c)
{
    const QString no = c.parca;
    // A company's tax number has ten digits and a person's identity number eleven. Only the length
    // is checked, which also makes sure that there is a last character to read below.
    const bool vkn = no.size() == 10;
    if (!vkn && no.size() != 11)
        throw ServisHatasi(400, u"GECERSIZ_NUMARA"_s, u"Numara 10 veya 11 haneli olmalı."_s);

    // The last digit decides, so the same number gets the same answer each time: one ending in 7
    // is registered, one ending in 8 isn't.
    const bool mukellef = no.back().digitValue() % 2;
    QJsonObject yanit{{"kimlik", no}, {"tur", vkn ? "vkn" : "tckn"}, {"mukellef", mukellef}};
    if (mukellef)
        yanit["etiketler"] = QJsonArray{u"urn:mail:defaultpk@zelmora.test"_s};
    // One query looks in both columns, so a number is found whichever of the two it was entered
    // as.
    const auto bilinen =
        c.defter->vt.tek("SELECT * FROM cariler WHERE silindi = 0 AND ? IN (vergi_no, tc_kimlik_no)", {no});
    // A customer in the books goes before the made-up company. An unknown number of eleven digits
    // gets neither, and its answer has no "rehber" at all.
    if (bilinen) {
        for (const char *ad : {"unvan", "vergi_dairesi", "il", "ilce", "adres", "ad", "soyad"})
            yanit[QLatin1String(ad)] = bilinen->metin(ad);
        yanit["rehber"] = true;
    } else if (vkn) {
        yanit["unvan"] = u"Örnek %1 Ticaret Limited Şirketi"_s.arg(no.right(4));
        yanit["vergi_dairesi"] = u"Kadıköy"_s;
        yanit["il"] = u"İstanbul"_s;
        yanit["ilce"] = u"Kadıköy"_s;
        yanit["adres"] = u"Örnek Caddesi No: %1"_s.arg(no.right(2));
        yanit["rehber"] = true;
    }
    return yanit;
}

// ---------------------------------------------------------------- reminders
static const QString ayarAnahtari = u"hatirlatma_ayarlari"_s;

static QJsonObject ayarlar(Defter &defter)
{
    // Settings that were not saved yet, or can't be read, give an empty object.
    return QJsonDocument::fromJson(defter.vt.ayarOku(ayarAnahtari).toUtf8()).object();
}

// What a customer owes past its due date: payments count for the oldest debts first.
static QJsonObject geciken(Defter &defter, const Satir &cari, const QDate &bugun)
{
    // The balance arrives in hundredths as a whole number: 12345 is 123.45.
    const Ondalik acik = Ondalik::basamakli(cari.sayi("bakiye_k"), 2);
    Ondalik kalan = acik;
    Ondalik toplam;
    QJsonArray kalemler;
    int enEski = 0;
    // Runs from the newest due date back and hands the open balance out on the way, which leaves
    // the oldest debts as the paid ones. With debts of 100 and then 200, and 150 paid, 150 is
    // open: the newer debt takes all of it, the loop ends, and the older one counts as settled.
    for (const Satir &h :
         defter.vt.oku("SELECT evrak_no, vade, borc FROM cari_hareketleri WHERE cari_id = ? AND silindi = 0"
                       " AND borc <> '0.00' ORDER BY vade DESC, olusturma DESC",
                       {cari["id"]})) {
        if (!kalan.pozitif())
            break;
        const Ondalik pay = std::min(kalan, ond(h["borc"]));
        kalan -= pay;
        const int gun = int(QDate::fromString(h.metin("vade"), Qt::ISODate).daysTo(bugun));
        // A debt due today or later isn't overdue, but it has already used up its share of the
        // balance above. Skipping it any earlier would push that share onto older debts.
        if (gun <= 0)
            continue;
        toplam += pay;
        enEski = std::max(enEski, gun);
        // Put in front because the loop runs backwards; the list then starts with the oldest debt.
        kalemler.prepend(QJsonObject{
            {"evrak_no", h.metin("evrak_no")}, {"vade", h.metin("vade")}, {"gun", gun}, {"kalan", pay.m(2)}});
    }
    // The empty object tells hatirlatma to leave this customer out: the balance is open, but none
    // of it is overdue.
    if (kalemler.isEmpty())
        return {};

    const QString unvan =
        cari.metin("unvan").isEmpty() ? cari.metin("ad") + u' ' + cari.metin("soyad") : cari.metin("unvan");
    const QString son = defter.vt.ayarOku("hatirlatma:"_L1 + cari.metin("id"));
    return {{"cari_id", cari.metin("id")},
            {"kod", cari.metin("kod")},
            {"unvan", unvan},
            {"eposta", cari.metin("eposta")},
            {"cep", cari.metin("cep")},
            {"geciken", toplam.m(2)},
            {"acik", acik.m(2)},
            {"en_eski_gun", enEski},
            {"kalemler", kalemler},
            {"son_hatirlatma", son.isNull() ? QJsonValue() : QJsonValue(son)},
            {"mesaj", u"Sayın %1, vadesi geçmiş %2 TL borcunuz bulunmaktadır."_s.arg(unvan, Bicim::tutar(toplam))}};
}

static Cevap hatirlatma(Servis &, const Cagri &c)
{
    const QDate bugun = QDate::currentDate();
    QJsonArray gecikenler;
    // Each amount is rounded to whole hundredths before the sum, so no fractions add up. Customers
    // who owe nothing or are in credit drop out here.
    for (const Satir &cari : c.defter->vt.oku(
             "SELECT c.*, SUM(CAST(ROUND(h.borc * 100) AS INTEGER) - CAST(ROUND(h.alacak * 100) AS INTEGER)) AS "
             "bakiye_k"
             " FROM cariler c JOIN cari_hareketleri h ON h.cari_id = c.id AND h.silindi = 0 WHERE c.silindi = 0"
             " GROUP BY c.id HAVING bakiye_k > 0 ORDER BY bakiye_k DESC"))
        if (const QJsonObject satir = geciken(*c.defter, cari, bugun); !satir.isEmpty())
            gecikenler << satir;
    return QJsonObject{{"gecikenler", gecikenler}, {"ayarlar", ayarlar(*c.defter)}};
}

static Cevap hatirlatmaGonder(Servis &, const Cagri &c)
{
    const QString kanal = c.veri["kanal"].toString();
    // Any channel other than "eposta" is treated as the mobile phone. The column is one of these
    // two names and not text from the request.
    const QString sutun = kanal == "eposta"_L1 ? u"eposta"_s : u"cep"_s;
    QJsonArray sonuclar;
    for (const QJsonValue &id : c.veri["cari_idler"].toArray()) {
        const auto cari = c.defter->vt.satirOku(u"cariler"_s, id.toString());
        QJsonObject sonuc{{"cari_id", id}};
        if (cari && !cari->metin(sutun).isEmpty()) {
            // The time is all that is recorded; geciken shows it as the last reminder. A customer
            // without an address gets an error of its own, and the rest of the list goes on.
            c.defter->vt.ayarYaz("hatirlatma:"_L1 + id.toString(), Bicim::isoAn(QDateTime::currentDateTime()));
            sonuc["durum"] = "gonderildi";
        } else {
            sonuc["durum"] = "hata";
            sonuc["hata"] = kanal == "eposta"_L1 ? u"Carinin e-posta adresi yok."_s : u"Carinin cep telefonu yok."_s;
        }
        sonuclar << sonuc;
    }
    return QJsonObject{{"sonuclar", sonuclar}};
}

static Cevap hatirlatmaAyarlari(Servis &, const Cagri &c)
{
    QJsonObject yeni = c.veri;
    const bool sifreVerildi = yeni.contains("netgsm_sifre"_L1);
    yeni.remove("netgsm_sifre"_L1); // nothing is sent from here, so it is not kept
    // Remembers that a password was given, now or earlier, since later requests may leave it out.
    // It is read before the write below replaces the old settings as a whole; other fields missing
    // from the request are gone afterwards.
    yeni["netgsm_sifre_var"] = sifreVerildi || ayarlar(*c.defter)["netgsm_sifre_var"].toBool();
    c.defter->vt.ayarYaz(ayarAnahtari, QString::fromUtf8(Cevap(yeni).json));
    return QJsonObject{{"ayarlar", ayarlar(*c.defter)}};
}

QList<Uc> servis::cariUclari()
{
    return {
        {"GET", u"cariler/vergi-sorgu/*"_s, Uc::sirkete, vergiSorgu},
        {"GET", u"hatirlatma"_s, Uc::sirkete, hatirlatma},
        {"POST", u"hatirlatma/gonder"_s, Uc::sirkete, hatirlatmaGonder},
        {"POST", u"hatirlatma/ayarlar"_s, Uc::sirkete, hatirlatmaAyarlari},
    };
}
