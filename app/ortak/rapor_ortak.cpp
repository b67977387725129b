/*
 * Works out a report's percentages and their text: 1 of 8 gives %12,5.
 */
#include "rapor_ortak.h"

#include "temel/bicim.h"

std::optional<Ondalik> yuzde(const Ondalik &pay, const Ondalik &butun)
{
    return butun.sifir() ? std::nullopt : std::optional((pay * 100).bol(butun).y(1));
}

QString yuzdeMetni(const std::optional<Ondalik> &oran) { return oran ? u'%' + Bicim::miktar(*oran) : "—"; }
