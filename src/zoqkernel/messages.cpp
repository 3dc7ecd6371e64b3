#include "zoqkernel/messages.h"
#include "windows/dialogs.h"
#include "zoqmultileng/nvo_multileng.h"

static int show(Icon icon, Buttons buttons, long text, const QStringList &values, long title) {
    return message(idioma->getitem(title), idioma->f_get_item(text, values), icon, buttons);
}

void showWarning(long text, const QStringList &values, long title) { show(Icon::Exclamation, Buttons::Ok, text, values, title); }
void showError(long text, const QStringList &values, long title) { show(Icon::Stop, Buttons::Ok, text, values, title); }
void showNotice(long text, const QStringList &values, long title) { show(Icon::Information, Buttons::Ok, text, values, title); }
void showNotSaved(long why) { message(idioma->getitem(10076), idioma->getitem(176) + '\n' + idioma->getitem(why), Icon::Stop); }
bool confirmed(long text, const QStringList &values, long title) { return show(Icon::Question, Buttons::YesNo, text, values, title) == 1; }

bool savedOrGivenUp(const std::function<bool()> &save, long text) {
    const int answer = show(Icon::Question, Buttons::YesNoCancel, text, {}, 10076);
    return answer == 2 || (answer == 1 && save());
}
