// Takes back an e-document at the tax authority, through the service, which then cancels the document itself too.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QJsonObject>

// `ebelge` is a record of the service's list. Asks first. True when it can have changed: it is cancelled, or no answer
// came and nobody knows. Whoever shows the record then reads it again.
Gorev<bool> ebelgeIptalEt(QWidget *baglam, Kap &kap, QJsonObject ebelge);

// Looks up what was sent of a document, any row with `id` and `tur`, and cancels that.
Gorev<> faturayiIptalEt(QWidget *baglam, Kap &kap, Satir belge);
