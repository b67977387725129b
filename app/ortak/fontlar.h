// The fonts that ship with the program: Inter for texts, JetBrains Mono for figures.
#pragma once

void fontlariKur(); // from then on they are found by their family names; further calls do nothing
