// Posts the lines of a bank statement. The same line is posted once, however often the file is read and on whichever
// device: its rows have ids that follow from the bank account and the line.
#pragma once

#include "ekstre_oku.h"
#include "moduller/banka/banka_servisi.h"
#include "moduller/cari/cari_servisi.h"

namespace banka {

enum class EkstreIslem { cari, masraf, faiz, diger, atla };
EkstreIslem islemOner(const BankaEkstresiSatiri &satir, const QString &cariId);

enum class Mevcut {
    yok,
    olabilir, // as much was moved that day, with other words; or the bank writes it in one sum, or later
    cek,      // a cheque or note of that amount is open: it is credited already, and its own screen posts the money
    masraf,   // an expense that comes every month waits for its voucher, which posts the money
    var
};

struct Eslesme {
    Mevcut mevcut = Mevcut::yok;
    QString kayit = {}; // what the books have of it, for the eye
};

class EkstreServisi : public Servis {
public:
    explicit EkstreServisi(Kap &kap);

    // Which lines are on the account already, whoever has written them there.
    Gorev<QList<Eslesme>> mevcutlar(QString hesapId, QList<BankaEkstresiSatiri> satirlar);

    // The day of the account's opening balance, invalid without one.
    Gorev<QDate> acilisGunu(QString hesapId);

    // Fetches the numbers for so many lines, so that none of them waits for the service.
    Gorev<> numaralariAl(int cariler, int digerleri);

    // False when it is on the account already: another device may have posted it meanwhile. A run of many lines passes
    // the session that it began in.
    Gorev<bool> kaydet(QString hesapId, BankaEkstresiSatiri satir, EkstreIslem islem, QString cariId = {},
                       std::optional<int> oturumNo = {});

private:
    CariServisi &cariler;
    BankaServisi &banka;
};

inline EkstreServisi &ekstreServisiSaglayici(Kap &kap) { return servis<EkstreServisi>(kap); }

} // namespace banka
