// The program Zelmora. It holds nothing of the program itself: it loads the library App and gives it the command line.
#include "main.h"

#include "app/main.h"

int main(int sayi, char **degerler)
{
    sistemiHazirla();
    return zelmoraCalistir(sayi, degerler);
}

#ifndef __APPLE__
void sistemiHazirla() {}
#endif
