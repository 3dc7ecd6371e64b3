#pragma once

class DataStore;
class DataWindow;

/// Shows the pages of a report as they print, as large as fits the width. The report has to live as long as they are shown.
void f_vista_previa(DataWindow &dw, const DataStore &informe);
