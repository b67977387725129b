// For writes that build on what others do at the same time, such as a count that two people fill on two devices: their
// changes come in first and are joined here. Otherwise the service would refuse the second one.
#pragma once

#include "senkron_motoru.h"

// Waits for a whole pass, but no longer than a few seconds, and not at all without a network. True when there was one.
Gorev<bool> tazele(SenkronMotoru &motor);
