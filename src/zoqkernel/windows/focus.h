#pragma once
class SingleLineEdit;

// How a box of the shop shows that it has the focus: all its text is selected, so that typing replaces it, on the colour of setting 39.

void showFocus(SingleLineEdit &caja);
void hideFocus(SingleLineEdit &caja);
