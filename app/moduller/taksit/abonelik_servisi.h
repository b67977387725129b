// The rules of subscriptions: services that a customer is billed for every month or every year. Nothing else writes
// them, but that an invoice which is deleted opens its period again (FaturaServisi::sil).
//
// Each period is billed once, however often and on however many devices it is tried: a subscription remembers the last
// one (`son_donem`, such as "2027-01"), and the id of an invoice follows from subscription and period.
#pragma once

#include "cekirdek/servis.h"
#include "moduller/fatura/fatura_servisi.h"

// Those of the rows that are to be billed on that day, in their order.
Satirlar bekleyenAbonelikler(const Satirlar &abonelikler, QDate gun);

class AbonelikServisi : public Servis {
public:
    explicit AbonelikServisi(Kap &kap) : Servis(kap), faturalar(faturaServisiSaglayici(kap)) {}

    // A new one, or the changes of an existing one: of that only the fields that the user changed since it was opened,
    // so that what another device has changed meanwhile stays. Gives the id.
    Gorev<QString> abonelikKaydet(Alanlar degerler, Satir acilan = {});
    Gorev<> abonelikSil(Satir abonelik); // its invoices stay

    // Bills them one after the other, each with a sales invoice of that day, and gives the number of invoices. What is
    // no longer due, and whose account is passive or deleted, is left out. `ilerledi` hears how many are dealt with.
    // The first failure ends the run; its message says where it stopped and how many invoices there are by then.
    Gorev<int> faturalariKes(Satirlar abonelikler, QDate gun, std::function<void(int)> ilerledi = {});

private:
    Gorev<bool> faturaKes(Satir abonelik, QDate gun, int oturumNo); // false when it was left out

    FaturaServisi &faturalar;
};

inline AbonelikServisi &abonelikServisiSaglayici(Kap &kap) { return servis<AbonelikServisi>(kap); }
