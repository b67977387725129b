// Search over everything that can be opened or run from the desktop shell.
#pragma once

class MasaustuKabuk;

void komutPaletiAc(MasaustuKabuk *kabuk);
