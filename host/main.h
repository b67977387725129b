// What the host program does before it hands over to App.
#pragma once

void sistemiHazirla();
