/*
 * Declares the registration call with EkranKaydi only forward-declared, keeping includes light.
 */
#pragma once

class EkranKaydi;
void ozelEkranlariKaydet(EkranKaydi &kayit);
