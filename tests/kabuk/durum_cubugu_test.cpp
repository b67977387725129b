/*
 * Pairs a sync state with the one line that senkronMetni makes of it; where several fields are
 * set, the pair shows which of them wins.
 */
#include "deneme.h"
#include "kabuk/durum_cubugu.h"

using namespace Qt::StringLiterals;

TEST(DurumCubugu, theFirstThatAppliesIsSaid)
{
    const QDateTime an(QDate(2026, 3, 5), QTime(14, 5));
    // hatali = 2 is told although calisiyor is set and cevrimici is not, and a running sync hides
    // the 3 records that wait.
    const std::pair<SenkronDurumu, QString> durumlar[] = {
        {{}, u"Bağlanıyor…"_s},
        {{.calisiyor = true, .hatali = 2}, u"2 kayıt gönderilemedi · Ayrıntı"_s},
        {{.cevrimici = true, .calisiyor = true, .bekleyen = 3}, u"Senkronize ediliyor…"_s},
        {{.sonSenkron = an}, u"Çevrimdışı"_s},
        {{.bekleyen = 5, .sonHata = u"x"_s}, u"Çevrimdışı · 5 kayıt bekliyor"_s},
        {{.cevrimici = true, .sonSenkron = an}, u"Çevrimiçi · Senkron tamam 14:05"_s},
        {{.cevrimici = true, .sonSenkron = an, .sonHata = u"Sunucu hatası (500)."_s}, u"Senkron tamamlanamadı"_s},
        {{.cevrimici = true, .bekleyen = 2, .sonHata = u"x"_s}, u"Senkron tamamlanamadı · 2 kayıt bekliyor"_s},
        {{.cevrimici = true, .bekleyen = 4}, u"4 kayıt gönderiliyor"_s},
    };
    for (const auto &[durum, metin] : durumlar)
        EXPECT_EQ(DurumCubugu::senkronMetni(durum).metin, metin);
}
