/*
 * Lets the import screen be registered without including its class.
 */
#pragma once

class EkranKaydi;
void aktarimEkranlariniKaydet(EkranKaydi &kayit);
