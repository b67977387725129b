/*
 * Turns a plain text table into the JSON menu of the program. The text is read line by line: a
 * line with # opens a group, and the lines after it are collected as its entries until the next
 * such line or the end. A group is handed over only when it is complete, which is also when the
 * icon filter is applied. The order of groups and entries is that of the text, so moving a line
 * moves it in the menu.
 */
#include "menu.h"

#include <QJsonObject>

using namespace Qt::StringLiterals;

// A group: colour, icon, name. Its entries: route, the title of its screen, and after a bar the key that stands beside
// it.
static constexpr char menuMetni[] = R"(
#0B6BC2 genel_bakis Genel Bakış
/ Genel Bakış
#0EA5E9 cari Cari
/cari Cari Listesi
/cari/yeni Yeni Cari|F2
/cari/tahsilat/yeni Yeni Tahsilat
/cari/tediye/yeni Yeni Tediye
/cari/hareket Tahsilat / Tediye
/cari/virman Virman
/cari/ekstre Cari Ekstresi
/cari/rapor Cari Bakiyeleri
/cari/hatirlatma Vadesi Geçenler
/gorev/not Görüşme Notları
/gorev/not/yeni Yeni Görüşme Notu
#F2711C stok Stok ve Depo
/stok Stok Listesi
/stok/yeni Yeni Stok Kartı|F2
/stok/hizmet Hizmetler
/stok/model Varyantlı Ürünler
/stok/hareket Stok Hareketleri
/stok/sayim Stok Sayımı
/stok/rapor Envanter
/stok/fiyat-gor Fiyat Gör
/stok/etiket Etiket Bas
/depo Depolar
/depo/transfer Depo Transferleri
/depo/transfer/yeni Yeni Depo Transferi
#EC4899 fatura Faturalar
/fatura/satis Satış Faturaları
/fatura/satis/yeni Yeni Satış Faturası|F2
/fatura/alis Alış Faturaları
/fatura/alis/yeni Yeni Alış Faturası
/fatura/masraf Masraf Faturaları
/fatura/masraf/yeni Yeni Masraf Faturası
/fatura/fis Satış Fişleri
/fatura/fis/yeni Yeni Satış Fişi
/fatura/mustahsil Müstahsil Makbuzları
/fatura/mustahsil/yeni Yeni Müstahsil Makbuzu
/fatura/rapor Fatura Raporu
/fatura/belge Belge Düzenleyici
#6366F1 irsaliye İrsaliyeler
/irsaliye/satis Satış İrsaliyeleri
/irsaliye/satis/yeni Yeni Satış İrsaliyesi
/irsaliye/alis Alış İrsaliyeleri
/irsaliye/alis/yeni Yeni Alış İrsaliyesi
/irsaliye/rapor İrsaliye Raporu
#8B5CF6 siparis Sipariş ve Teklif
/siparis/alinan Alınan Siparişler
/siparis/alinan/yeni Yeni Alınan Sipariş
/siparis/verilen Verilen Siparişler
/siparis/verilen/yeni Yeni Verilen Sipariş
/siparis/rapor Sipariş Raporu
/teklif/verilen Verilen Teklifler
/teklif/verilen/yeni Yeni Verilen Teklif
/teklif/alinan Alınan Teklifler
/teklif/alinan/yeni Yeni Alınan Teklif
/teklif/rapor Teklif Raporu
#475569 servis Teknik Servis
/servis Servis Fişleri
/servis/yeni Yeni Servis Fişi
/servis/rapor Servis Raporu
#DB2777 e_donusum E-Dönüşüm
/edonusum/giden Giden E-Faturalar
/edonusum/gelen Gelen E-Faturalar
/edonusum/eirsaliye/giden Giden E-İrsaliyeler
/edonusum/eirsaliye/gelen Gelen E-İrsaliyeler
/edonusum/emustahsil E-Müstahsil Makbuzları
/edonusum/esmm E-Serbest Meslek Makbuzları
/edonusum/eski-belgeler Eski Belgeleri Taşı
/edonusum/ayarlar E-Dönüşüm Ayarları
#CA8A04 kasa Kasa
/kasa Kasalar
/kasa/hareket Gelir / Gider
/kasa/hareket/yeni Yeni Gelir veya Gider
/kasa/transfer Kasa Transferleri
/kasa/rapor Kasa Raporu
#2563EB banka Banka
/banka Banka Hesapları
/banka/hareket Banka Hareketleri
/banka/hareket/yeni Yeni Banka Hareketi
/banka/transfer Banka Transferleri
/banka/rapor Banka Raporu
/banka/ekstre Ekstre Aktar
/banka/pos POS Tanımları
/banka/kredi-karti Kredi Kartları
#9333EA cek_senet Çek / Senet
/cek-senet Çek / Senet
/cek-senet/musteri_cek/yeni Yeni Müşteri Çeki
/cek-senet/firma_cek/yeni Yeni Firma Çeki
/cek-senet/bordro Bordrolar
/cek-senet/rapor Çek / Senet Raporu
#0D9488 taksit Taksit / Abonelik
/taksit Taksit Planları
/taksit/yeni Yeni Taksit Planı|F2
/taksit/vade Vadesi Gelen Taksitler
/taksit/abonelik Abonelikler
#B45309 doviz Döviz
/doviz Döviz Kurları
/doviz/bakiye Döviz Bakiyeleri ve Kur Farkı
#DC2626 masraf Masraflar
/masraf Masraf Fişleri
/masraf/yeni Yeni Masraf Fişi|F2
/masraf/tur Masraf Türleri
/masraf/tekrar Tekrarlayan Masraflar
/masraf/rapor Masraf Raporu
#4F46E5 personel Personel
/personel Personeller
/personel/hareket Personel Hareketleri
/personel/tahakkuk Toplu Maaş Tahakkuku
/personel/izin İzinler
#65A30D gorev Görevler
/gorev Görevlerim
/gorev/yeni Yeni Görev|F2
/gorev/pano Görev Panosu
#EA580C hizli_satis Hızlı Satış
/hizli-satis Hızlı Satış
/hizli-satis/z-raporu Gün Sonu (Z) Raporu
/yazar-kasa/islemler Yazar Kasa Fişleri
/yazar-kasa/cihazlar Yazar Kasa Cihazları
#BE123C restoran Restoran
/restoran Masalar
/restoran/mutfak Mutfak Ekranı
/restoran/paket Paket Servis
/restoran/receteler Reçeteler
/restoran/qr-menu QR Menü
/restoran/raporlar Restoran Raporları
/restoran/tanimlar Salon ve Masa Tanımları
#991B1B kesimhane Et Entegre
/kesimhane/partiler Partiler
/kesimhane/islemler Et Entegre İşlemleri
/kesimhane/islem Yeni Kesim İşlemi
/kesimhane/tartim Dönem Sonu Tartım
/kesimhane/sablonlar Parçalama Şablonları
/kesimhane/raporlar Et Entegre Raporları
#C026D3 eticaret E-Ticaret
/eticaret/siparisler Siparişler
/eticaret/urunler Ürünler
/eticaret/uyeler Üyeler
/eticaret/gruplar Müşteri Grupları
/eticaret/kuponlar Kuponlar
/eticaret/odeme-bildirimleri Ödeme Bildirimleri
/eticaret/yorumlar Ürün Yorumları
/eticaret/banner Banner / Slider
/eticaret/sayfalar Sabit Sayfalar
/eticaret/blog Blog Yönetimi
/eticaret/ayarlar Mağaza Genel Ayarlar
#F59E0B pazaryeri Pazaryerleri
/pazaryeri/siparisler Pazaryeri Siparişleri
/pazaryeri/urunler Ürün Eşleme
/pazaryeri/magazalar Mağazalar
/kargo/gonderiler Kargo Gönderileri
#1D4ED8 raporlar Raporlar
/rapor/finans Finansal Panel
/rapor/satis-analizi Satış Analizi
/rapor/stok-kar Stok Kâr Raporu
/rapor/yaslandirma Yaşlandırma
/rapor/kdv KDV Raporu
/rapor/karsilastirma Dönem Karşılaştırma
/rapor/hareketsiz Satmayan Ürün ve Kaybedilen Müşteri
/rapor/islem-gecmisi İşlem Geçmişi
#0284C7 takvim Araç Takibi
/ozel/arac_bakim Araç Bakımları
#64748B ayarlar Ayarlar
/ayarlar/sirket Şirket Bilgileri
/ayarlar/tanimlar Tanımlar
/ayarlar/seriler Belge Serileri
/ayarlar/yazdirma Yazdırma Şablonları
/ayarlar/kullanicilar Kullanıcılar
/ayarlar/cihazlar Cihazlar
/ayarlar/donem-kilidi Dönem Kilidi
/ayarlar/senkron Senkron Durumu
/ayarlar/bulut-yedek Bulut Yedekleme
/ayarlar/aktarim Veri Aktarımı
/ayarlar/gunluk İşlem Günlüğü
/ayarlar/api API Uygulamaları
/ayarlar/destek Destek
)";

// The filter compares icon names, the second word of a group line, and not titles: {"cari",
// "kasa"} gives those two groups, in the order of the text and not of the list. A name that no
// group has is simply without effect.
QJsonArray servis::menu(const QStringList &ikonlar)
{
    QJsonArray gruplar;
    // grup and ogeler hold the group being read. They stay apart until bitir joins them, because
    // the entries are only known once the group's last line has passed.
    QJsonObject grup;
    QJsonArray ogeler;
    // Closes the group being read. It is called before each new group and once more after the
    // loop.
    const auto bitir = [&] {
        // The first # line calls this before any group has been read; ogeler is empty then, so
        // nothing is added. For the same reason a group without entries would not appear.
        if (!ogeler.isEmpty() && (ikonlar.isEmpty() || ikonlar.contains(grup["ikon"].toString()))) {
            grup["ogeler"] = ogeler;
            gruplar << grup;
        }
        // Cleared even when the group was filtered out, or its entries would turn up in the next
        // group.
        ogeler = {};
    };
    // The text starts with a line break and ends with one, and skipping empty parts drops the
    // blank lines that would come of it. It is decoded as UTF-8 for the Turkish letters.
    for (const QString &satir : QString::fromUtf8(menuMetni).split(u'\n', Qt::SkipEmptyParts)) {
        // The first word is the colour on a group line and the route on an entry, so neither may
        // contain a space.
        const QString ilk = satir.section(u' ', 0, 0);
        if (satir.startsWith(u'#')) {
            // Must come before grup is overwritten in the next line, as it still needs the old
            // group's icon and name.
            bitir();
            // "#F2711C stok Stok ve Depo" gives the colour "#F2711C", the icon "stok" and the name
            // "Stok ve Depo": the name is everything from the third word on and may hold spaces.
            // The assignment replaces the whole object, so the former group's entries go with it.
            grup = {{"renk", ilk}, {"ikon", satir.section(u' ', 1, 1)}, {"grup", satir.section(u' ', 2)}};
        } else {
            // The title runs from the second word to the bar. "/cari/yeni Yeni Cari|F2" gives the
            // route "/cari/yeni", the title "Yeni Cari" and the key "F2". A title can hold a
            // slash, as in "Gelir / Gider", but not a bar.
            QJsonObject oge{{"rota", ilk}, {"ad", satir.section(u' ', 1).section(u'|', 0, 0)}};
            // Entries without a bar get no kisayol at all rather than an empty one.
            if (satir.contains(u'|'))
                oge["kisayol"] = satir.section(u'|', 1);
            ogeler << oge;
        }
    }
    // No # line follows the last group, so without this call it would be missing.
    bitir();
    return gruplar;
}
