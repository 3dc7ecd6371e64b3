#pragma once
#include "windows/datawindow.h"

/// Ancestor of the shop's lists and forms.
class uvo_dw_padre : public DataWindow {
public:
    using DataWindow::DataWindow;
};
