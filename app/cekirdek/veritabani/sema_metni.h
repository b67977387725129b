// The tables of the local database: a table's name, then its columns as they stand in the file, then the
// key where it spans several columns. The first four never leave the device; the others are kept in step with the
// server, in ascending order of their names. A new column is nullable or has a default, and raises sema::surum.
#pragma once

// Holds the schema as plain text, from which `sema::tablolar` builds the table definitions at run
// time; the CREATE TABLE statements, the company indexes and the added columns are all derived
// from it. What a line means follows from its indentation and its place. The order of the columns
// gives the positions that the definitions use for keys and lookups. The speed indexes, the list
// of owners and the balances in sema.cpp name these tables and columns in their own text, so a
// rename here has to be made there as well.
inline constexpr char semaMetni[] = R"(
yerel_ayarlar
    anahtar TEXT NOT NULL PRIMARY KEY
    deger TEXT NOT NULL
giden_kutusu
    sira INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT
    paket_id TEXT NOT NULL
    islemler TEXT NOT NULL
    ozet TEXT NOT NULL DEFAULT ''
    durum TEXT NOT NULL DEFAULT 'bekliyor'
    hata TEXT
    deneme INTEGER NOT NULL DEFAULT 0
    olusturma TEXT NOT NULL
bekleyen_kayitlar
    tablo TEXT NOT NULL
    kayit_id TEXT NOT NULL
    paket_id TEXT NOT NULL
    PRIMARY KEY(tablo, kayit_id, paket_id)
yerel_numara_bloklari
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    belge_tur TEXT NOT NULL
    anahtar TEXT NOT NULL
    onek TEXT NOT NULL
    hane INTEGER NOT NULL
    baslangic INTEGER NOT NULL
    bitis INTEGER NOT NULL
    son_kullanilan INTEGER
abonelikler
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    cari_id TEXT NOT NULL
    ad TEXT NOT NULL
    hizmet_id TEXT
    tutar TEXT NOT NULL
    kdv_orani TEXT NOT NULL DEFAULT '20.00'
    periyot TEXT NOT NULL DEFAULT 'aylik'
    baslangic TEXT NOT NULL
    bitis TEXT
    gun INTEGER NOT NULL DEFAULT 1
    son_donem TEXT
    aktif INTEGER NOT NULL DEFAULT 1
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
ayarlar
    sirket_id TEXT NOT NULL
    anahtar TEXT NOT NULL
    deger TEXT NOT NULL
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    PRIMARY KEY(sirket_id, anahtar)
banka_hareketleri
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    hesap_id TEXT
    kredi_karti_id TEXT
    pos_id TEXT
    tarih TEXT NOT NULL
    valor TEXT NOT NULL
    islem_turu TEXT NOT NULL
    evrak_no TEXT NOT NULL DEFAULT ''
    aciklama TEXT NOT NULL DEFAULT ''
    borc TEXT NOT NULL DEFAULT '0.00'
    alacak TEXT NOT NULL DEFAULT '0.00'
    doviz_kod TEXT
    doviz_kuru TEXT
    cari_id TEXT
    kaynak_tur TEXT NOT NULL DEFAULT 'manuel'
    kaynak_id TEXT
    bag_id TEXT
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturan TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
banka_hesaplari
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    banka_adi TEXT NOT NULL
    sube TEXT NOT NULL DEFAULT ''
    tanim TEXT NOT NULL
    hesap_no TEXT NOT NULL DEFAULT ''
    iban TEXT NOT NULL DEFAULT ''
    doviz_kod TEXT NOT NULL DEFAULT 'TRY'
    vadeli INTEGER NOT NULL DEFAULT 0
    muhasebe_kodu TEXT NOT NULL DEFAULT ''
    acilis TEXT
    kapanis TEXT
    aktif INTEGER NOT NULL DEFAULT 1
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
banka_poslari
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    hesap_id TEXT NOT NULL
    tanim TEXT NOT NULL
    komisyon_orani TEXT NOT NULL DEFAULT '0.000'
    vade_gun INTEGER NOT NULL DEFAULT 0
    taksit INTEGER NOT NULL DEFAULT 1
    aktif INTEGER NOT NULL DEFAULT 1
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    silindi INTEGER NOT NULL DEFAULT 0
belge_iliskileri
    kaynak_belge_id TEXT NOT NULL
    hedef_belge_id TEXT NOT NULL
    tur TEXT NOT NULL
    senkron_sira INTEGER NOT NULL DEFAULT 0
    PRIMARY KEY(kaynak_belge_id, hedef_belge_id)
belge_kdv
    belge_id TEXT NOT NULL
    kdv_orani TEXT NOT NULL
    matrah TEXT NOT NULL
    kdv_tutar TEXT NOT NULL
    tevkifat_tutar TEXT NOT NULL DEFAULT '0.00'
    senkron_sira INTEGER NOT NULL DEFAULT 0
    PRIMARY KEY(belge_id, kdv_orani)
belge_satirlari
    id TEXT NOT NULL PRIMARY KEY
    belge_id TEXT NOT NULL
    sira INTEGER NOT NULL
    satir_tipi TEXT NOT NULL
    stok_id TEXT
    hizmet_id TEXT
    kod TEXT NOT NULL DEFAULT ''
    ad TEXT NOT NULL
    birim TEXT NOT NULL
    depo_id TEXT
    miktar TEXT NOT NULL
    teslim_miktar TEXT NOT NULL DEFAULT '0.0000'
    iptal_miktar TEXT NOT NULL DEFAULT '0.0000'
    fiyat_turu TEXT NOT NULL DEFAULT 'haric'
    girilen_fiyat TEXT NOT NULL
    net_fiyat TEXT NOT NULL
    iskonto_orani TEXT NOT NULL DEFAULT '0.0000'
    iskonto_tutar TEXT NOT NULL DEFAULT '0.00'
    ara_tutar TEXT NOT NULL
    kdv_orani TEXT NOT NULL
    kdv_tutar TEXT NOT NULL
    otv_orani TEXT NOT NULL DEFAULT '0.0000'
    otv_tutar TEXT NOT NULL DEFAULT '0.00'
    toplam TEXT NOT NULL
    doviz_girilen_fiyat TEXT
    doviz_ara_tutar TEXT
    doviz_kdv_tutar TEXT
    doviz_toplam TEXT
    istisna_kodu TEXT NOT NULL DEFAULT ''
    tevkifat_kodu TEXT NOT NULL DEFAULT ''
    tevkifat_orani TEXT NOT NULL DEFAULT '0.0000'
    kaynak_satir_id TEXT
    aciklama TEXT NOT NULL DEFAULT ''
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    silindi INTEGER NOT NULL DEFAULT 0
belge_serileri
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    belge_tur TEXT NOT NULL
    onek TEXT NOT NULL
    yil_ekle INTEGER NOT NULL DEFAULT 1
    hane INTEGER NOT NULL DEFAULT 9
    varsayilan INTEGER NOT NULL DEFAULT 1
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    silindi INTEGER NOT NULL DEFAULT 0
belgeler
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    tur TEXT NOT NULL
    belge_no TEXT NOT NULL
    tarih TEXT NOT NULL
    vade TEXT
    teslim_tarihi TEXT
    gecerlilik_tarihi TEXT
    cari_id TEXT
    cari_unvan TEXT NOT NULL DEFAULT ''
    cari_vergi_dairesi TEXT NOT NULL DEFAULT ''
    cari_vergi_no TEXT NOT NULL DEFAULT ''
    cari_adres TEXT NOT NULL DEFAULT ''
    cari_il TEXT NOT NULL DEFAULT ''
    cari_ilce TEXT NOT NULL DEFAULT ''
    depo_id TEXT
    hedef_depo_id TEXT
    senaryo TEXT NOT NULL DEFAULT 'SATIS'
    doviz_kod TEXT
    doviz_alis TEXT
    doviz_satis TEXT
    ara_toplam TEXT NOT NULL DEFAULT '0.00'
    iskonto_toplam TEXT NOT NULL DEFAULT '0.00'
    matrah TEXT NOT NULL DEFAULT '0.00'
    kdv_toplam TEXT NOT NULL DEFAULT '0.00'
    otv_toplam TEXT NOT NULL DEFAULT '0.00'
    tevkifat_toplam TEXT NOT NULL DEFAULT '0.00'
    yuvarlama TEXT NOT NULL DEFAULT '0.00'
    genel_toplam TEXT NOT NULL DEFAULT '0.00'
    odenecek TEXT NOT NULL DEFAULT '0.00'
    doviz_genel_toplam TEXT
    miktar_toplam TEXT NOT NULL DEFAULT '0.0000'
    durum_kod INTEGER
    faturalandi INTEGER NOT NULL DEFAULT 0
    fatura_id TEXT
    iptal INTEGER NOT NULL DEFAULT 0
    arsiv INTEGER NOT NULL DEFAULT 0
    ebelge_durum TEXT
    ebelge_ettn TEXT
    ebelge_no TEXT
    aciklama TEXT NOT NULL DEFAULT ''
    ek_bilgi TEXT
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturan TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
    stopaj_orani TEXT NOT NULL DEFAULT '0.00'
    stopaj_tutar TEXT NOT NULL DEFAULT '0.00'
    sgk_orani TEXT NOT NULL DEFAULT '0.00'
    sgk_tutar TEXT NOT NULL DEFAULT '0.00'
birimler
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    ad TEXT NOT NULL
    unece_kod TEXT NOT NULL DEFAULT 'C62'
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
cari_hareketleri
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    cari_id TEXT NOT NULL
    tarih TEXT NOT NULL
    vade TEXT NOT NULL
    islem_turu TEXT NOT NULL
    evrak_no TEXT NOT NULL DEFAULT ''
    aciklama TEXT NOT NULL DEFAULT ''
    borc TEXT NOT NULL DEFAULT '0.00'
    alacak TEXT NOT NULL DEFAULT '0.00'
    doviz_kod TEXT
    doviz_kuru TEXT
    doviz_borc TEXT NOT NULL DEFAULT '0.00'
    doviz_alacak TEXT NOT NULL DEFAULT '0.00'
    kasa_id TEXT
    banka_hesap_id TEXT
    pos_id TEXT
    kredi_karti_id TEXT
    valor TEXT
    kaynak_tur TEXT NOT NULL DEFAULT 'manuel'
    kaynak_id TEXT
    bag_id TEXT
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturan TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
cari_notlari
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    cari_id TEXT NOT NULL
    tarih TEXT NOT NULL
    tur TEXT NOT NULL DEFAULT 'telefon'
    not_metni TEXT NOT NULL
    kullanici_ad TEXT NOT NULL DEFAULT ''
    olusturan TEXT
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
cariler
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    kod TEXT NOT NULL
    unvan TEXT NOT NULL DEFAULT ''
    ad TEXT NOT NULL DEFAULT ''
    soyad TEXT NOT NULL DEFAULT ''
    grup_id TEXT
    ara_grup_id TEXT
    alt_grup_id TEXT
    vergi_dairesi TEXT NOT NULL DEFAULT ''
    vergi_no TEXT NOT NULL DEFAULT ''
    tc_kimlik_no TEXT NOT NULL DEFAULT ''
    tel1 TEXT NOT NULL DEFAULT ''
    tel2 TEXT NOT NULL DEFAULT ''
    cep TEXT NOT NULL DEFAULT ''
    faks TEXT NOT NULL DEFAULT ''
    eposta TEXT NOT NULL DEFAULT ''
    adres TEXT NOT NULL DEFAULT ''
    ulke TEXT NOT NULL DEFAULT 'Türkiye'
    il TEXT NOT NULL DEFAULT ''
    ilce TEXT NOT NULL DEFAULT ''
    doviz_kullan INTEGER NOT NULL DEFAULT 0
    doviz_kod TEXT
    risk_limiti TEXT
    vade_gun INTEGER
    fiyat_no INTEGER NOT NULL DEFAULT 1
    iban TEXT NOT NULL DEFAULT ''
    efatura_mukellefi INTEGER
    efatura_etiket TEXT NOT NULL DEFAULT ''
    notlar TEXT
    aktif INTEGER NOT NULL DEFAULT 1
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturan TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
cek_senet_bordrolari
    id TEXT NOT NULL PRIMARY KEY
    cek_senet_id TEXT NOT NULL
    bordro_no TEXT NOT NULL
    tarih TEXT NOT NULL
    onceki_durum TEXT
    yeni_durum TEXT NOT NULL
    aciklama TEXT NOT NULL DEFAULT ''
    hedef_cari_id TEXT
    kasa_id TEXT
    banka_hesap_id TEXT
    bag_id TEXT NOT NULL
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    silindi INTEGER NOT NULL DEFAULT 0
cek_senetler
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    tur TEXT NOT NULL
    durum TEXT NOT NULL
    evrak_no TEXT NOT NULL
    islem_kodu TEXT NOT NULL
    cari_id TEXT NOT NULL
    tarih TEXT NOT NULL
    vade TEXT NOT NULL
    tutar TEXT NOT NULL
    doviz_kod TEXT
    doviz_tutar TEXT
    banka TEXT NOT NULL DEFAULT ''
    sube TEXT NOT NULL DEFAULT ''
    hesap_no TEXT NOT NULL DEFAULT ''
    kesideci TEXT NOT NULL DEFAULT ''
    borclu TEXT NOT NULL DEFAULT ''
    odeme_yeri TEXT NOT NULL DEFAULT ''
    aciklama TEXT NOT NULL DEFAULT ''
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturan TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
depolar
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    ad TEXT NOT NULL
    yetkili TEXT NOT NULL DEFAULT ''
    telefon TEXT NOT NULL DEFAULT ''
    adres TEXT NOT NULL DEFAULT ''
    sube TEXT NOT NULL DEFAULT ''
    varsayilan INTEGER NOT NULL DEFAULT 0
    aktif INTEGER NOT NULL DEFAULT 1
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
dosyalar
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    ad TEXT NOT NULL
    mime TEXT NOT NULL
    boyut INTEGER NOT NULL
    yol TEXT NOT NULL
    ilgili_tablo TEXT
    ilgili_id TEXT
    olusturma TEXT
    silindi INTEGER NOT NULL DEFAULT 0
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
doviz_kurlari
    tarih TEXT NOT NULL
    kod TEXT NOT NULL
    alis TEXT NOT NULL
    satis TEXT NOT NULL
    kaynak TEXT NOT NULL DEFAULT 'tcmb'
    senkron_sira INTEGER NOT NULL DEFAULT 0
    PRIMARY KEY(tarih, kod)
dovizler
    kod TEXT NOT NULL PRIMARY KEY
    ad TEXT NOT NULL
    sembol TEXT NOT NULL
    aktif INTEGER NOT NULL DEFAULT 1
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    silindi INTEGER NOT NULL DEFAULT 0
durum_tanimlari
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    alan TEXT NOT NULL
    kod INTEGER NOT NULL
    ad TEXT NOT NULL
    varsayilan INTEGER NOT NULL DEFAULT 0
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    silindi INTEGER NOT NULL DEFAULT 0
gorevler
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    baslik TEXT NOT NULL
    aciklama TEXT NOT NULL DEFAULT ''
    cari_id TEXT
    atanan_id TEXT
    atanan_ad TEXT NOT NULL DEFAULT ''
    son_tarih TEXT
    oncelik TEXT NOT NULL DEFAULT 'normal'
    durum TEXT NOT NULL DEFAULT 'yapilacak'
    tekrar TEXT NOT NULL DEFAULT ''
    tamamlanma TEXT
    olusturan TEXT
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
gruplar
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    modul TEXT NOT NULL
    seviye INTEGER NOT NULL
    ust_id TEXT
    ad TEXT NOT NULL
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
hizmetler
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    kod TEXT NOT NULL DEFAULT ''
    ad TEXT NOT NULL
    birim TEXT NOT NULL DEFAULT 'Adet'
    fiyat TEXT NOT NULL DEFAULT '0.000000'
    kdv_orani TEXT NOT NULL DEFAULT '20.00'
    tur TEXT NOT NULL DEFAULT 'satis'
    aktif INTEGER NOT NULL DEFAULT 1
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    silindi INTEGER NOT NULL DEFAULT 0
kasa_hareketleri
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    kasa_id TEXT NOT NULL
    tarih TEXT NOT NULL
    islem_turu TEXT NOT NULL
    evrak_no TEXT NOT NULL DEFAULT ''
    aciklama TEXT NOT NULL DEFAULT ''
    giris TEXT NOT NULL DEFAULT '0.00'
    cikis TEXT NOT NULL DEFAULT '0.00'
    doviz_kod TEXT
    doviz_kuru TEXT
    doviz_tutar TEXT NOT NULL DEFAULT '0.00'
    cari_id TEXT
    kategori TEXT NOT NULL DEFAULT ''
    kaynak_tur TEXT NOT NULL DEFAULT 'manuel'
    kaynak_id TEXT
    bag_id TEXT
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturan TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
kasalar
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    ad TEXT NOT NULL
    doviz_kod TEXT NOT NULL DEFAULT 'TRY'
    muhasebe_kodu TEXT NOT NULL DEFAULT ''
    ozel_kod TEXT NOT NULL DEFAULT ''
    yetkili TEXT NOT NULL DEFAULT ''
    sube TEXT NOT NULL DEFAULT ''
    aciklama TEXT NOT NULL DEFAULT ''
    aktif INTEGER NOT NULL DEFAULT 1
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
kesim_ciktilari
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    islem_id TEXT NOT NULL
    sira INTEGER NOT NULL DEFAULT 1
    stok_id TEXT
    tur TEXT NOT NULL DEFAULT 'urun'
    kg TEXT NOT NULL DEFAULT '0.000'
    katsayi TEXT NOT NULL DEFAULT '1.000'
    maliyet TEXT NOT NULL DEFAULT '0.00'
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturan TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
kesim_islemleri
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    islem_no TEXT NOT NULL
    parti_id TEXT
    tarih TEXT NOT NULL
    tur TEXT NOT NULL
    depo_id TEXT NOT NULL
    girdi_stok_id TEXT
    girdi_kg TEXT NOT NULL DEFAULT '0.000'
    girdi_maliyet TEXT NOT NULL DEFAULT '0.00'
    sablon_id TEXT
    aciklama TEXT NOT NULL DEFAULT ''
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturan TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
kesim_partileri
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    parti_no TEXT NOT NULL
    tarih TEXT NOT NULL
    cari_id TEXT
    tur TEXT NOT NULL DEFAULT 'canli'
    hayvan_turu TEXT NOT NULL DEFAULT ''
    adet INTEGER NOT NULL DEFAULT 0
    kupe_nolar TEXT NOT NULL DEFAULT ''
    kg TEXT NOT NULL DEFAULT '0.000'
    alis_tutar TEXT NOT NULL DEFAULT '0.00'
    ek_maliyet TEXT NOT NULL DEFAULT '0.00'
    alis_belge_id TEXT
    durum TEXT NOT NULL DEFAULT 'acik'
    aciklama TEXT NOT NULL DEFAULT ''
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturan TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
kesim_sablonlari
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    ad TEXT NOT NULL
    tur TEXT NOT NULL DEFAULT 'parcalama'
    girdi_stok_id TEXT
    satirlar TEXT NOT NULL
    aktif INTEGER NOT NULL DEFAULT 1
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturan TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
konumlar
    id TEXT NOT NULL PRIMARY KEY
    tur TEXT NOT NULL
    ust_id TEXT
    ad TEXT NOT NULL
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    silindi INTEGER NOT NULL DEFAULT 0
kredi_kartlari
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    banka_adi TEXT NOT NULL
    tanim TEXT NOT NULL
    kart_no_son4 TEXT NOT NULL DEFAULT ''
    hesap_kesim_gunu INTEGER NOT NULL DEFAULT 0
    son_odeme_gunu INTEGER NOT NULL DEFAULT 0
    doviz_kod TEXT NOT NULL DEFAULT 'TRY'
    limit_tutar TEXT
    aktif INTEGER NOT NULL DEFAULT 1
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    silindi INTEGER NOT NULL DEFAULT 0
kullanici_kisayollari
    id TEXT NOT NULL PRIMARY KEY
    kullanici_id TEXT NOT NULL
    ad TEXT NOT NULL
    hedef TEXT NOT NULL
    sira INTEGER NOT NULL DEFAULT 0
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    silindi INTEGER NOT NULL DEFAULT 0
masraf_fisleri
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    fis_no TEXT NOT NULL
    tarih TEXT NOT NULL
    masraf_turu_id TEXT NOT NULL
    aciklama TEXT NOT NULL DEFAULT ''
    belge_no TEXT NOT NULL DEFAULT ''
    kdv_dahil INTEGER NOT NULL DEFAULT 1
    kdv_orani TEXT NOT NULL DEFAULT '0.00'
    matrah TEXT NOT NULL
    kdv_tutar TEXT NOT NULL DEFAULT '0.00'
    tutar TEXT NOT NULL
    odeme_turu TEXT NOT NULL
    kasa_id TEXT
    banka_hesap_id TEXT
    kredi_karti_id TEXT
    cari_id TEXT
    dosya_id TEXT
    sablon_id TEXT
    bag_id TEXT NOT NULL
    olusturan TEXT
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
masraf_sablonlari
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    ad TEXT NOT NULL
    masraf_turu_id TEXT NOT NULL
    tutar TEXT NOT NULL
    kdv_orani TEXT NOT NULL DEFAULT '0.00'
    odeme_turu TEXT NOT NULL
    kasa_id TEXT
    banka_hesap_id TEXT
    kredi_karti_id TEXT
    cari_id TEXT
    gun INTEGER NOT NULL DEFAULT 1
    son_donem TEXT
    aktif INTEGER NOT NULL DEFAULT 1
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
masraf_turleri
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    ad TEXT NOT NULL
    kdv_orani TEXT NOT NULL DEFAULT '20.00'
    odeme_turu TEXT NOT NULL DEFAULT 'kasa'
    aktif INTEGER NOT NULL DEFAULT 1
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
ozel_kayitlar
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    ekran_kod TEXT NOT NULL
    veri TEXT NOT NULL
    tanim_surum INTEGER NOT NULL DEFAULT 1
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturan TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
personel_hareketleri
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    personel_id TEXT NOT NULL
    tarih TEXT NOT NULL
    tur TEXT NOT NULL
    donem TEXT NOT NULL DEFAULT ''
    aciklama TEXT NOT NULL DEFAULT ''
    borc TEXT NOT NULL DEFAULT '0.00'
    alacak TEXT NOT NULL DEFAULT '0.00'
    kasa_id TEXT
    banka_hesap_id TEXT
    bag_id TEXT
    olusturan TEXT
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
personel_izinleri
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    personel_id TEXT NOT NULL
    baslangic TEXT NOT NULL
    bitis TEXT NOT NULL
    gun TEXT NOT NULL
    tur TEXT NOT NULL DEFAULT 'yillik'
    aciklama TEXT NOT NULL DEFAULT ''
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
personeller
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    ad_soyad TEXT NOT NULL
    tc_kimlik_no TEXT NOT NULL DEFAULT ''
    telefon TEXT NOT NULL DEFAULT ''
    eposta TEXT NOT NULL DEFAULT ''
    gorev TEXT NOT NULL DEFAULT ''
    giris_tarihi TEXT
    cikis_tarihi TEXT
    net_maas TEXT NOT NULL DEFAULT '0.00'
    iban TEXT NOT NULL DEFAULT ''
    yillik_izin_hakki TEXT NOT NULL DEFAULT '14.0'
    notlar TEXT NOT NULL DEFAULT ''
    aktif INTEGER NOT NULL DEFAULT 1
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
sayim_taslaklari
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    depo_id TEXT NOT NULL
    ad TEXT NOT NULL
    satirlar TEXT NOT NULL
    durum TEXT NOT NULL DEFAULT 'taslak'
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
sirketler
    id TEXT NOT NULL PRIMARY KEY
    kod TEXT NOT NULL
    ad TEXT NOT NULL
    unvan TEXT NOT NULL DEFAULT ''
    vergi_dairesi TEXT NOT NULL DEFAULT ''
    vergi_no TEXT NOT NULL DEFAULT ''
    adres TEXT NOT NULL DEFAULT ''
    il TEXT NOT NULL DEFAULT ''
    ilce TEXT NOT NULL DEFAULT ''
    telefon TEXT NOT NULL DEFAULT ''
    eposta TEXT NOT NULL DEFAULT ''
    logo_dosya_id TEXT
    aktif INTEGER NOT NULL DEFAULT 1
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
stok_barkodlari
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    stok_id TEXT NOT NULL
    barkod TEXT NOT NULL
    birim TEXT
    carpan TEXT NOT NULL DEFAULT '1.000000'
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    silindi INTEGER NOT NULL DEFAULT 0
stok_fiyatlari
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    stok_id TEXT NOT NULL
    tur TEXT NOT NULL
    fiyat_no INTEGER NOT NULL DEFAULT 1
    doviz_kod TEXT NOT NULL DEFAULT 'TRY'
    fiyat TEXT NOT NULL
    kdv_dahil INTEGER NOT NULL DEFAULT 0
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    silindi INTEGER NOT NULL DEFAULT 0
stok_gorselleri
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    stok_id TEXT NOT NULL
    veri TEXT NOT NULL
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
stok_hareketleri
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    stok_id TEXT NOT NULL
    depo_id TEXT NOT NULL
    tarih TEXT NOT NULL
    yon INTEGER NOT NULL
    islem_turu TEXT NOT NULL
    miktar TEXT NOT NULL
    birim_fiyat TEXT NOT NULL DEFAULT '0.000000'
    tutar TEXT NOT NULL DEFAULT '0.00'
    maliyete_ekle INTEGER NOT NULL DEFAULT 0
    doviz_kod TEXT
    doviz_kuru TEXT
    doviz_fiyat TEXT
    evrak_no TEXT NOT NULL DEFAULT ''
    aciklama TEXT NOT NULL DEFAULT ''
    ozel_kod TEXT NOT NULL DEFAULT ''
    cari_id TEXT
    kaynak_tur TEXT NOT NULL DEFAULT 'manuel'
    kaynak_id TEXT
    kaynak_satir_id TEXT
    bag_id TEXT
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturan TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
stok_modelleri
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    kod TEXT NOT NULL
    ad TEXT NOT NULL
    ozellikler TEXT NOT NULL
    aciklama TEXT
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
stok_receteleri
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    stok_id TEXT NOT NULL
    hammadde_id TEXT NOT NULL
    miktar TEXT NOT NULL
    sira INTEGER NOT NULL DEFAULT 0
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturan TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
stoklar
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    kod TEXT NOT NULL
    ad TEXT NOT NULL
    grup_id TEXT
    ara_grup_id TEXT
    alt_grup_id TEXT
    birim TEXT NOT NULL
    birim2 TEXT
    birim2_carpan TEXT
    kdv_orani TEXT NOT NULL DEFAULT '20.00'
    doviz_kullan INTEGER NOT NULL DEFAULT 0
    doviz_kod TEXT
    varsayilan_depo_id TEXT
    resim_dosya_id TEXT
    kritik_seviye TEXT
    webde_gorunsun INTEGER NOT NULL DEFAULT 0
    aktif INTEGER NOT NULL DEFAULT 1
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturan TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
    model_id TEXT
    varyant TEXT
taksit_planlari
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    cari_id TEXT NOT NULL
    belge_id TEXT
    tarih TEXT NOT NULL
    toplam TEXT NOT NULL
    pesinat TEXT NOT NULL DEFAULT '0.00'
    taksit_sayisi INTEGER NOT NULL
    aciklama TEXT NOT NULL DEFAULT ''
    olusturan TEXT
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
taksitler
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    plan_id TEXT NOT NULL
    sira INTEGER NOT NULL
    vade TEXT NOT NULL
    tutar TEXT NOT NULL
    odenen TEXT NOT NULL DEFAULT '0.00'
    odeme_tarihi TEXT
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
yazdirma_sablonlari
    id TEXT NOT NULL PRIMARY KEY
    sirket_id TEXT NOT NULL
    belge_tur TEXT NOT NULL
    ad TEXT NOT NULL
    kagit TEXT NOT NULL DEFAULT 'A4'
    ayarlar TEXT NOT NULL
    varsayilan INTEGER NOT NULL DEFAULT 0
    surum INTEGER NOT NULL DEFAULT 1
    senkron_sira INTEGER NOT NULL DEFAULT 0
    cihaz_id TEXT
    olusturma TEXT
    guncelleme TEXT
    silindi INTEGER NOT NULL DEFAULT 0
)";
