// The year on the server's clock, by its last answer; this computer's as long as there was none.
#pragma once

int sunucuYili();
