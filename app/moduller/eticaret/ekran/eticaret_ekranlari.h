/*
 * Declares the registration alone, so its callers need no screen headers.
 */
#pragma once

class EkranKaydi;
void eticaretEkranlariniKaydet(EkranKaydi &kayit);
