/*
 * Fills a new shop with blog posts, coupons and customer reviews, so that its screens have
 * something to show from the start. The three functions are independent of each other: each builds
 * its list anew from fixed values and touches neither a database nor shared state. Days are given
 * relative to today rather than as dates, so the samples look equally fresh whenever they are put
 * in. The caller turns these offsets into dates and matches the product names with stock cards.
 */
#include "ornek_yazilar.h"

using namespace Qt::StringLiterals;
using namespace servis;

// The values follow the field order of OrnekYazi, so a field put in the middle of that struct
// shifts them. A day of 6 lies ahead and has 0 reads, while -4 and -19 are past and have some. The
// last post sets aktif to false and has neither summary nor pictures.
QList<magaza::OrnekYazi> magaza::ornekYazilar()
{
    return {
        {u"Bayram sofrası için on günlük plan"_s, u"Ne zaman alınır, ne zaman pişer: telaşsız bir bayram."_s,
         u"Bayram alışverişi son güne kalmasın diye listeyi on güne böldük.\n\n## İlk hafta\n- Bakliyat, şeker, çay\n"
         "- Zeytinyağı ve salça\n\n## Son üç gün\n- Et ve sakatat\n- Süt ürünleri\n\nSiparişinizi **iki gün önceden** "
         "verin; {telefon} numarasından da yazdırabilirsiniz."_s,
         6, 0, {u"kebap"_s, u"domates"_s}},
        {u"Zeytinyağı alırken etikette ne aranır?"_s,
         u"Asit oranı, hasat yılı ve soğuk sıkım: üç satırda zeytinyağı."_s,
         u"Etiketin arkası ön yüzünden daha çok şey anlatır.\n\n## Hasat yılı\nZeytinyağı eskidikçe kokusunu yitirir. "
         u"Son "
         "hasadı arayın.\n\n## Asit oranı\n- **0,8 altı** sızma\n- **2,0 altı** birinci\n\nSorularınız için {eposta}."_s,
         -4, 212, {u"zeytin"_s, u"ekmek"_s}},
        {u"Kahvaltılık peynir nasıl saklanır?"_s, u"Beyaz peynir, kaşar ve tulum için üç ayrı yol."_s,
         u"Beyaz peynir kendi suyunda, kaşar yağlı kâğıtta durur. Tulum ise hava ister.\n\n- Beyaz peynir: 10 gün\n"
         "- Kaşar: 3 hafta\n- Tulum: 2 hafta"_s,
         -19, 1348, {u"peynir"_s, u"yumurta"_s, u"domates"_s}},
        {u"Kasaptan ne istemeli: kavurmalık, kuşbaşı, kıyma"_s, u""_s,
         u"Kavurmalık için but, kıyma için kol ve döş karışık iyi sonuç verir."_s, -33, 0, {}, false},
    };
}

// Between them the coupons show different states: EYLUL10 has 143 of 1000 uses and 21 days left,
// YAZ25 has used 200 of 200 and ended 12 days ago, and PERSONEL is switched off. KARGOBIZDEN takes
// 0 percent off and gives free shipping instead.
QList<magaza::OrnekKupon> magaza::ornekKuponlar()
{
    return {
        {.kod = u"HOSGELDIN"_s,
         .aciklama = u"İlk sipariş"_s,
         .tur = u"tutar"_s,
         .deger = u"50"_s,
         .enAz = u"500"_s,
         .kullanilan = 87},
        {.kod = u"EYLUL10"_s,
         .aciklama = u"Bülten okurları"_s,
         .tur = u"yuzde"_s,
         .deger = u"10"_s,
         .sinir = 1000,
         .kullanilan = 143,
         .bitis = 21},
        {.kod = u"KARGOBIZDEN"_s,
         .tur = u"yuzde"_s,
         .deger = u"0"_s,
         .enAz = u"1250"_s,
         .kullanilan = 31,
         .ucretsizKargo = true},
        {.kod = u"YAZ25"_s,
         .aciklama = u"Mangal haftası"_s,
         .tur = u"yuzde"_s,
         .deger = u"12.5"_s,
         .sinir = 200,
         .kullanilan = 200,
         .bitis = -12},
        {.kod = u"PERSONEL"_s, .tur = u"yuzde"_s, .deger = u"20"_s, .kullanilan = 9, .aktif = false},
    };
}

// Newest first. The reviews of days 0, 1 and 3 are set to unapproved, and the older ones keep the
// default of approved.
QList<magaza::OrnekYorum> magaza::ornekYorumlar()
{
    return {
        {.urun = u"Sızma Zeytinyağı"_s,
         .ad = u"Selin Kara"_s,
         .puan = 5,
         .metin = u"Kokusu şişeyi açar açmaz geliyor. Üçüncü siparişim, hep aynı."_s,
         .gun = 0,
         .onayli = false},
        {.urun = u"Çiçek Balı"_s,
         .ad = u"Onur I."_s,
         .puan = 3,
         .metin =
             u"Tadı güzel ama kavanozun kapağı gevşek gelmişti, kolinin içi yapış yapıştı. Bir dahaki sefere kapağı "
             "bantlar mısınız?"_s,
         .gun = 1,
         .onayli = false},
        {.urun = u"Beyaz Peynir"_s,
         .ad = u"Ebru Deniz"_s,
         .puan = 4,
         .metin = u"Tuzu tam kararında."_s,
         .gun = 3,
         .onayli = false},
        {.urun = u"Türk Kahvesi"_s,
         .ad = u"Işıl T."_s,
         .puan = 5,
         .metin = u"Taze çekilmiş, köpüğü bol."_s,
         .gun = 9,
         .yanit = u"Afiyet olsun! Her salı kavuruyoruz."_s},
        {.urun = u"Sucuk"_s,
         .ad = u"Kerem Aydın"_s,
         .puan = 2,
         .metin = u"Biraz fazla yağlı geldi bana."_s,
         .gun = 15,
         .yanit = u"Geri bildiriminiz için teşekkürler, az yağlı çeşidimizi öneririz."_s},
        {.urun = u"Siyah Çay"_s, .ad = u"Derya A."_s, .puan = 5, .metin = u"Demi güzel, kargo hızlı."_s, .gun = 28},
    };
}
