/*
 * Declares the function that registers the task module's screens and actions.
 */
#pragma once

class EkranKaydi;
void gorevEkranlariniKaydet(EkranKaydi &kayit);
