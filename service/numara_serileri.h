// The numbers that the service gives: for each kind its prefix, and the column that holds it.
#pragma once

namespace servis {

struct NumaraSerisi {
    const char *belgeTur;
    const char *onek;
    bool yilli; // the year follows the prefix
    int hane;
    const char *tablo;
    const char *sutun;
    bool tek;          // no two live records share a number
    const char *ayirt; // column that tells this kind from others of its table, or none
    const char *ayirtDeger;
};

// Owners of a number stand before the ledgers that repeat it.
inline constexpr NumaraSerisi numaraSerileri[] = {
    {"satis_faturasi", "SF", true, 9, "belgeler", "belge_no", true, "tur", "satis_faturasi"},
    {"alis_faturasi", "AF", true, 9, "belgeler", "belge_no", true, "tur", "alis_faturasi"},
    {"masraf_faturasi", "MF", true, 9, "belgeler", "belge_no", true, "tur", "masraf_faturasi"},
    {"satis_fisi", "FIS", true, 9, "belgeler", "belge_no", true, "tur", "satis_fisi"},
    {"mustahsil_makbuzu", "MM", true, 9, "belgeler", "belge_no", true, "tur", "mustahsil_makbuzu"},
    {"satis_irsaliyesi", "SI", true, 9, "belgeler", "belge_no", true, "tur", "satis_irsaliyesi"},
    {"alis_irsaliyesi", "AI", true, 9, "belgeler", "belge_no", true, "tur", "alis_irsaliyesi"},
    {"alinan_siparis", "AS", true, 9, "belgeler", "belge_no", true, "tur", "alinan_siparis"},
    {"verilen_siparis", "VS", true, 9, "belgeler", "belge_no", true, "tur", "verilen_siparis"},
    {"verilen_teklif", "VT", true, 9, "belgeler", "belge_no", true, "tur", "verilen_teklif"},
    {"alinan_teklif", "AT", true, 9, "belgeler", "belge_no", true, "tur", "alinan_teklif"},
    {"servis_fisi", "SRV", true, 9, "belgeler", "belge_no", true, "tur", "servis_fisi"},
    {"servis_faturasi", "SVF", true, 9, "belgeler", "belge_no", true, "tur", "servis_faturasi"},
    {"cari_kod", "CR", false, 5, "cariler", "kod", true, nullptr, nullptr},
    {"stok_kod", "ST", false, 5, "stoklar", "kod", true, nullptr, nullptr},
    {"cek_senet", "CS", true, 6, "cek_senetler", "islem_kodu", true, nullptr, nullptr},
    {"cek_senet_bordro", "BR", true, 6, "cek_senet_bordrolari", "bordro_no", false, nullptr, nullptr},
    {"masraf_fisi", "MSF", true, 6, "masraf_fisleri", "fis_no", true, nullptr, nullptr},
    {"kesim_partisi", "KP", true, 5, "kesim_partileri", "parti_no", true, nullptr, nullptr},
    {"kesim_islemi", "KI", true, 5, "kesim_islemleri", "islem_no", true, nullptr, nullptr},
    {"cari_evrak", "CH", true, 6, "cari_hareketleri", "evrak_no", false, nullptr, nullptr},
    {"transfer_irsaliyesi", "TI", true, 6, "stok_hareketleri", "evrak_no", false, "kaynak_tur", "transfer"},
    {"stok_hareketi", "SH", true, 6, "stok_hareketleri", "evrak_no", false, nullptr, nullptr},
    {"kasa", "KS", true, 6, "kasa_hareketleri", "evrak_no", false, nullptr, nullptr},
    {"banka", "BH", true, 6, "banka_hareketleri", "evrak_no", false, nullptr, nullptr},
};

} // namespace servis
