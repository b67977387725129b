#include "adisyon_kapatma.h"

AdisyonKapatma::AdisyonKapatma(Kap &kap) : Deger(QSet<QString>()), kap(kap) {}
Gorev<> AdisyonKapatma::kayda(AdisyonKapama, QString) { co_return; }
Gorev<AdisyonKapatma::Yanit> AdisyonKapatma::kapat(QString) { co_return Yanit(); }
Gorev<> AdisyonKapatma::gonder() { co_return; }

AdisyonKapatma &adisyonKapatmaSaglayici(Kap &kap)
{
    return kap.tek<adisyonKapatmaSaglayici>([&] { return std::make_unique<AdisyonKapatma>(kap); });
}
