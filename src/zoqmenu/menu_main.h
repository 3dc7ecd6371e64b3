#pragma once
#include "windows/menu.h"
#include <memory>

struct Command;

/// The menu with all commands of the program, made from the table in menu_main.cpp.
class menu_main : public Menu {
public:
    menu_main();
    /// Shows what the user may do here: by the permissions of his profile, the settings, and whether this is the central warehouse.
    void f_permisos();
    bool f_ofrece(const QString &ventana, long usuario) const;   ///< whether the menu has a command for a window that this user may open
private:
    std::vector<std::pair<const Command &, std::unique_ptr<MenuItem>>> items_;
};
