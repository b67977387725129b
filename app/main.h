// The one thing that the host program calls.
#pragma once

extern "C" __attribute__((visibility("default"))) int zelmoraCalistir(int sayi, char **degerler);
