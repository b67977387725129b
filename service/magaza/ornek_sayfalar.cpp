/*
 * Supplies the sample texts for a shop's fixed pages, each a title and a body with light Markdown.
 * The names in braces are plain text here and nothing in this function fills them in, so the user
 * of the list has to replace them. The list is built anew at each call.
 */
#include "ornek_sayfalar.h"

using namespace Qt::StringLiterals;

QList<servis::magaza::OrnekSayfa> servis::magaza::ornekSayfalar()
{
    // The bodies are raw strings: line breaks and indentation belong to the text, so indenting
    // them like code would change the pages. The names in use are firma, adres, telefon, eposta
    // and site. Only the last page sets the two flags, both to false; the others keep the defaults
    // of OrnekSayfa.
    return {
        {u"Hakkımızda"_s, uR"(**{firma}**, mahallenin bakkalı olarak açıldı; bugün aynı özenle evlere ve iş yerlerine servis yapıyor.

## Neye dikkat ederiz?

- Ürünleri üreticisinden alır, son tüketim tarihini teslimattan önce kontrol ederiz.
- Soğuk ürünler soğuk, kırılacaklar sağlam gelir.
- Beğenmediğinizi geri alırız.

Bize {adres} adresinde uğrayabilir, {telefon} numarasından ulaşabilirsiniz.)"_s},
        {u"Gizlilik Politikası"_s, uR"({firma}, {site} üzerinden verdiğiniz bilgileri yalnız siparişinizi hazırlamak ve teslim etmek için kullanır.

## Hangi bilgileri saklarız?

- Adınız, telefonunuz, e-posta ve teslimat adresiniz
- Siparişleriniz ve faturalarınız

Kart bilgileriniz bize ulaşmaz; ödeme kuruluşunda kalır. Bilgilerinizin silinmesi için {eposta} adresine yazabilirsiniz.)"_s},
        {u"KVKK Aydınlatma Metni"_s, uR"(6698 sayılı Kişisel Verilerin Korunması Kanunu uyarınca veri sorumlusu {firma}, {adres}.

## İşleme amacı

Kişisel verileriniz sözleşmenin kurulması ve yerine getirilmesi, fatura düzenlenmesi ve yasal yükümlülükler için işlenir.

## Haklarınız

Kanunun 11. maddesindeki haklarınızı kullanmak için {eposta} adresine başvurabilirsiniz.)"_s},
        {u"Mesafeli Satış Sözleşmesi"_s, uR"(## 1. Taraflar

**Satıcı:** {firma}, {adres}, {telefon}, {eposta}

**Alıcı:** Siparişi veren müşteri

## 2. Konu

Alıcının {site} üzerinden sipariş verdiği ürünlerin satışı ve teslimi.

## 3. Cayma hakkı

Alıcı, teslimden itibaren 14 gün içinde gerekçe göstermeden cayabilir. Çabuk bozulan ve ambalajı açılmış gıda ürünlerinde cayma hakkı yoktur.)"_s},
        {u"Teslimat ve İade"_s, uR"(Saat 14.00'e kadar verilen siparişler aynı gün kargoya verilir.

- Hasarlı gelen ürünü kargo görevlisine tutanakla geri verin.
- İade için {telefon} numarasını arayın; kargo ücreti bizden.)"_s},
        {u"Bayramda Çalışma Saatleri"_s, uR"(Arife günü 13.00'te kapanıyoruz. Bayramın üçüncü günü siparişleriniz yola çıkar.)"_s, false,
         false},
    };
}
