// The rules of the trade documents: saving with everything that they post, converting, deleting. Nothing else writes
// them, and every module that sells does so here.
//
// A document owns its movements (`kaynak_tur` "belge"): they change with it and never by themselves. What it continues,
// such as an order, follows from the source of its lines.
#pragma once

#include "cekirdek/servis.h"
#include "fatura_taslagi.h"

class FaturaServisi : public Servis {
public:
    explicit FaturaServisi(Kap &kap); // from then on sync asks it about documents that were invoiced here

    // Saves a new document, or the changes of a loaded one, and gives its id. What is saved already under the draft's
    // id is not posted again.
    Gorev<QString> kaydet(FaturaTaslagi taslak);

    // Another purchase from the same supplier with the same number of theirs; empty when there is none.
    Gorev<Satir> mukerrerBul(FaturaTaslagi taslak);

    Gorev<FaturaTaslagi> yukle(QString id);
    Gorev<FaturaTaslagi> donusumTaslagi(QString kaynakId, QString hedefTur); // what the document becomes, unsaved
    Gorev<bool> kapali(QString id);

    Gorev<> sil(QString id); // with everything that it posted; what it continued opens again
    Gorev<> arsivle(QString id, bool arsiv = true);
    Gorev<> durumDegistir(QString id, int kod);

private:
    Gorev<QString> yaz(IslemKurucu &k, FaturaTaslagi taslak);
};

inline FaturaServisi &faturaServisiSaglayici(Kap &kap) { return servis<FaturaServisi>(kap); }
