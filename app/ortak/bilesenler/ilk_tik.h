// The first click into a text box selects all that stands there, to be typed anew, also when the keyboard had come
// there by itself: 10 typed before a 1 is 101. The next click gets between its letters and figures.
#pragma once

class QLineEdit;

void ilkTiktaSec(QLineEdit *kutu);
