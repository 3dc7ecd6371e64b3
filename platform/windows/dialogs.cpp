/*
 * Runs the modal dialogs, and looks after the waiting cursor and the pointer's position. Message
 * boxes and choosers first announce themselves to noDialogWhileSaving(); after a real dialog has
 * closed, goOnOpening() follows. Where a tester is set, it can answer for a message box, and it
 * answers for the file and folder choosers in place of the user. MessageBox does its layout in the
 * constructor and then waits for a button, whose number from 1 becomes the result. The file and
 * folder choosers share the folder in which they begin.
 */
#include "windows/dialogs.h"
#include "system/files.h"
#include "windows/controls.h"
#include "windows/keypace.h"
#include "windows/toolkit/events.h"
#include "windows/toolkit/keys.h"
#include "windows/toolkit/sizes.h"
#include "windows/toolkit/tester.h"
#include "windows/toolkit/windows.h"
#include <QApplication>
#include <QColorDialog>
#include <QDir>
#include <QFileDialog>
#include <QLabel>
#include <QPainter>
#include <QRegularExpression>
#include <QScrollArea>
#include <QScrollBar>

using Events = Toolkit::Events;
using Keys = Toolkit::Keys;
using Sizes = Toolkit::Sizes;
using Windows = Toolkit::Windows;

// captionsOf() reads these for each box, so a change holds from the next box on. The letter after
// "&" is the one that MessageBox::key() looks for.
ButtonTexts buttonTexts;

namespace {

/// A white sign on a coloured disc, sharp at any size.
QPixmap signOf(Icon icon, int size, qreal ratio) {
    struct Sign { const char *text; QColor colour; };
    // The order has to be that of Icon, whose value is the index: Stop is 3 and gives the "×".
    const Sign signs[] = {{"", {}}, {"i", {36, 105, 186}}, {"!", {214, 138, 0}}, {"×", {190, 40, 40}}, {"?", {36, 105, 186}}};
    const Sign &sign = signs[int(icon)];
    // The pixmap is made in device pixels but painted in logical ones: size 40 at a ratio of 1.5
    // has 60 pixels a side, and the disc still goes from 0 to 40. The ratio has to be set before
    // the painter begins.
    QPixmap picture(QSize(size, size) * ratio);
    picture.setDevicePixelRatio(ratio);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setBrush(sign.colour);
    painter.setPen(Qt::NoPen);
    painter.drawEllipse(0, 0, size, size);
    painter.setPen(Qt::white);
    painter.setFont(font("Arial", size * 0.7, 700));
    painter.drawText(QRect(0, 0, size, size), Qt::AlignCenter, QString::fromUtf8(sign.text));
    return picture;
}

// Measures text and captions first, since the size of the window follows from them. A button
// leaves with its number at once; a letter key waits for the timer, because it may be the
// beginning of a scanned code.
class MessageBox : public Window {
public:
    MessageBox(const QString &title, const QString &text, Icon icon, const QStringList &captions, int preset) {
        const int gap = Toolkit::scaled(16);
        const int high = Toolkit::scaled(44);
        area = new QScrollArea(inside());        // scrolls a text higher than the screen, so that the buttons stay in sight
        area->setFrameShape(QFrame::NoFrame);
        area->setFocusPolicy(Qt::NoFocus);
        area->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
        const QString shown = QString(text).replace(" €", "\u00A0€");            // the sign stays with its amount
        auto *words = new QLabel(shown);
        words->setWordWrap(true);
        words->setTextFormat(Qt::PlainText);
        words->setFont(font("Arial", Toolkit::scaled(15)));
        // Text wraps at a scaled width of 460; the height of 10000 is just room to measure in. The
        // font has to be set by now, or the measure would be that of another one.
        QSize room = words->fontMetrics().boundingRect(QRect(0, 0, Toolkit::scaled(460), 10000), Qt::TextWordWrap, shown).size();
        // The four gaps are those in the window's height further down: one above the text, two
        // between text and buttons, one below.
        const int most = Sizes::room().height() - Toolkit::scaled(64) - 4 * gap - high;          // height that the screen leaves for it
        const bool scrolls = room.height() > most;

        int left = gap;
        if (icon != Icon::None) {
            int size = Toolkit::scaled(40);
            auto *sign = new QLabel(inside());
            sign->setPixmap(signOf(icon, size, sign->devicePixelRatioF()));
            sign->setGeometry(gap, gap, size, size);
            left += size + gap;
            // A short text gets the height of the sign, so that its vertical centring puts it
            // beside the sign's middle.
            room.setHeight(std::max(room.height(), size));
        }
        int across = Toolkit::scaled(116);
        for (const QString &caption : captions) across = std::max(across, words->fontMetrics().horizontalAdvance(caption) + 2 * gap);
        // Buttons are equally wide, with half a gap between them and none after the last.
        // Unscaled, three of 116 take 3 * (116 + 8) - 8 = 364.
        int buttonsWidth = int(captions.size()) * (across + gap / 2) - gap / 2;
        // The bar's width is added to the window and taken off the label again, so that it doesn't
        // cover the ends of the lines.
        const int bar = scrolls ? area->verticalScrollBar()->sizeHint().width() : 0;
        int width = std::max(left + room.width() + 2 + bar, gap + buttonsWidth) + gap;
        int height = gap + std::min(room.height(), most) + 2 * gap + high + gap;
        area->setGeometry(left, gap, width - left - gap, std::min(room.height(), most));
        words->setFixedSize(area->width() - bar, room.height());
        words->setAlignment(Qt::AlignVCenter | Qt::AlignLeft);
        area->setWidget(words);

        for (int n = 1; n <= captions.size(); ++n) {
            auto *button = buttons.emplace_back(new CommandButton(*this, {.tab = n})).get();
            button->setText(captions[n - 1]);
            button->setDefault(n == preset);
            // The last button answers Esc, which is why captionsOf() puts the refusing one at the
            // end. A single button is the one for Esc, too.
            button->setCancel(n == captions.size());
            button->clicked = [this, n] { leave(n); };
            QWidget *widget = Toolkit::widget(*button);
            widget->setFont(words->font());
            // The row ends one gap from the right edge: with the 364 from above, the first button
            // begins at width - 380, the next ones at width - 256 and width - 132.
            widget->setGeometry(width - gap - buttonsWidth + (n - 1) * (across + gap / 2), height - gap - high, across, high);
        }
        change({.kind = Kind::Response, .centred = true});
        setTitle(title);
        Sizes::setClientSize(*this, {width, height});
        // A preset out of range still finds a button for the focus: 0 takes the first, 9 the last.
        buttons[size_t(std::clamp(preset, 1, int(captions.size())) - 1)]->setFocus();
    }

    /// Presses buttons by their letters without Alt, unless a scanner sends them. Arrows lead from one button to the next, or through the
    /// text.
    long key(Key key, Modifiers) override {
        if (key == Key::Left || key == Key::Right) {
            key == Key::Left ? previousField() : nextField();
            return 1;
        }
        if (key == Key::PageUp || key == Key::PageDown || key == Key::Up || key == Key::Down) {
            QScrollBar &bar = *area->verticalScrollBar();
            const int step = key == Key::PageUp || key == Key::PageDown ? bar.pageStep() : 3 * bar.singleStep();
            bar.setValue(bar.value() + (key == Key::PageUp || key == Key::Up ? -step : step));
            return 1;
        }
        // Has to be asked before lastCharacter takes the time of this key, or each key would seem
        // to follow itself.
        const bool scanned = struckWithin(Keys::Finger, lastCharacter);
        // Key::None counts as a character, so that one without a key of its own also withdraws a
        // letter struck just before. Other keys get 0 and go on their usual way.
        const bool character = key == Key::None || (key >= Key::D0 && key < Key::F1) || key >= Key::Plus;
        if (!character) return 0;
        lastCharacter = struckAt();
        auto named = std::find_if(buttons.begin(), buttons.end(), [&](const auto &button) {
            // The mnemonic of "&Sí" is Alt+S; key() drops the Alt, so that the plain S matches.
            const QKeySequence mark = QKeySequence::mnemonic(button->text());
            return !mark.isEmpty() && mark[0].key() == int(key);
        });
        // S alone remembers its button, and the timer presses it. If another character follows
        // within Keys::Finger, the button is forgotten and the timer finds nothing to press.
        meant = scanned || named == buttons.end() ? nullptr : named->get();
        // Keys::Finger is in milliseconds, the timer takes seconds. Each character starts the wait
        // anew.
        startTimer(Keys::Finger / 1000.);
        return 1;
    }
    void timer() override {
        // One press for one letter: the timer ends before the script runs, which closes the box.
        stopTimer();
        if (meant) meant->clicked();
    }

private:
    QScrollArea *area = nullptr;
    CommandButton *meant = nullptr;              // button of a letter that may still be the first of a scanned code
    qint64 lastCharacter = -Keys::Finger;
    std::vector<std::unique_ptr<CommandButton>> buttons;
};

QStringList captionsOf(Buttons buttons) {
    const ButtonTexts &t = buttonTexts;
    switch (buttons) {
        case Buttons::OkCancel: return {t.ok, t.cancel};
        case Buttons::YesNo: return {t.yes, t.no};
        case Buttons::YesNoCancel: return {t.yes, t.no, t.cancel};
        default: return {t.ok};
    }
}

} // namespace

int message(const QString &title, const QString &text, Icon icon, Buttons buttons, int preset) {
    Windows::noDialogWhileSaving(text);
    // The pair CR LF is tried before a lone CR, so that it becomes one line break, not two.
    QString lines = QString(text).replace(QRegularExpression("\r\n|\r"), "\n");
    // A tester without an answer lets the real box appear; choose() takes the same silence for a
    // cancel.
    if (Toolkit::tester)
        if (auto answer = Toolkit::tester->message(title, lines)) {
            ++Events::answers;
            return *answer;
        }
    QStringList captions = captionsOf(buttons);
    Window &box = Windows::open("message", [&] { return new MessageBox(title, lines, icon, captions, preset); }, {});
    Reply reply = Windows::waitFor(box);
    Windows::goOnOpening();
    // A box closed without a button leaves an empty reply, which counts as the last button: 3 for
    // YesNoCancel, 1 for Ok.
    return reply ? int(reply.number()) : int(captions.size());
}

// --- Choosers

static int choose(QFileDialog &dialog, QString &path) {
    Windows::noDialogWhileSaving(dialog.windowTitle());
    if (Toolkit::tester) {
        auto file = Toolkit::tester->file(dialog.windowTitle());
        if (file) path = storedPath(*file);
        return file ? 1 : 0;
    }
    dialog.setOption(QFileDialog::DontUseNativeDialog);
    int result = 0;
    Events::ask([&] { result = dialog.exec(); });
    // After a cancel the caller's path keeps its old value.
    if (result && !dialog.selectedFiles().isEmpty()) path = storedPath(dialog.selectedFiles().first());
    Windows::goOnOpening();
    return result ? 1 : 0;
}

// The top-level widget of the active window becomes the dialog's parent; without an active window
// the dialog has none.
static QWidget *under() { return Windows::active() ? Toolkit::widget(*Windows::active())->window() : nullptr; }

/// Folder in which the next chooser begins. It isn't the shop's own, where the database lies.
static QString lastFolder = QDir::homePath();

static int chooseFile(QFileDialog::AcceptMode mode, const QString &title, QString &path, QString &name, const QString &extension,
                      const QString &filters, const QString &folder) {
    QFileDialog dialog(under(), title, folder.isEmpty() ? lastFolder : diskPath(folder));
    dialog.setOption(QFileDialog::ReadOnly);     // the chooser renames and deletes nothing
    dialog.setAcceptMode(mode);
    dialog.setFileMode(mode == QFileDialog::AcceptOpen ? QFileDialog::ExistingFile : QFileDialog::AnyFile);
    dialog.setDefaultSuffix(extension);
    // Names and patterns alternate, and a last name without a pattern is dropped. "Pictures
    // (*.png),*.png;*.jpg" gives "Pictures (*.png *.jpg)"; "*.*" becomes "*", which also lets
    // names without a dot through.
    QStringList pairs = filters.split(',', Qt::SkipEmptyParts), shown;
    for (qsizetype i = 0; i + 1 < pairs.size(); i += 2)          // most names say their pattern themselves
        shown << QString("%1 (%2)").arg(pairs[i].section('(', 0, 0).trimmed(),
                                        pairs[i + 1].trimmed().replace(';', ' ').replace("*.*", "*"));
    if (!shown.isEmpty()) dialog.setNameFilters(shown);
    if (!path.isEmpty()) dialog.selectFile(diskPath(path));
    int result = choose(dialog, path);
    if (result != 1) return result;
    // A folder that the caller prescribes doesn't change where the next chooser begins.
    if (folder.isEmpty()) lastFolder = QFileInfo(diskPath(path)).path();         // of a typed path, too
    // Without a "\" lastIndexOf() gives -1, and the whole path is the name.
    name = path.mid(path.lastIndexOf('\\') + 1);
    return result;
}

int chooseFileToOpen(const QString &title, QString &path, QString &name, const QString &extension, const QString &filters,
                     const QString &folder) {
    return chooseFile(QFileDialog::AcceptOpen, title, path, name, extension, filters, folder);
}
int chooseFileToSave(const QString &title, QString &path, QString &name, const QString &extension, const QString &filters,
                     const QString &folder) {
    return chooseFile(QFileDialog::AcceptSave, title, path, name, extension, filters, folder);
}
int chooseFolder(const QString &title, QString &folder) {
    QFileDialog dialog(under(), title, folder.isEmpty() ? lastFolder : diskPath(folder));
    dialog.setFileMode(QFileDialog::Directory);
    dialog.setOption(QFileDialog::ShowDirsOnly);
    return choose(dialog, folder);
}
int chooseColour(int &colour) {
    Windows::noDialogWhileSaving("a colour");
    // The "::" is needed because the parameter hides the function of the same name.
    QColorDialog dialog(::colour(colour), under());
    dialog.setOption(QColorDialog::DontUseNativeDialog);
    int result = 0;
    Events::ask([&] { result = dialog.exec(); });
    QColor chosen = dialog.selectedColor();
    // Red is the lowest byte: red 255, green 128 and blue 0 give 255 + 32768 = 33023.
    if (result) colour = chosen.red() + 256 * chosen.green() + 65536 * chosen.blue();
    Windows::goOnOpening();
    return result ? 1 : 0;
}

// --- Pointer

void hourglass(bool on) {
    static bool shown = false;
    // Qt stacks override cursors. Letting through just the changes keeps at most one from here on
    // the stack, so a single hourglass(false) ends several calls with true.
    if (std::exchange(shown, on) == on) return;
    if (on) QApplication::setOverrideCursor(Qt::WaitCursor); else QApplication::restoreOverrideCursor();
}

static QPoint pointer(const Control &from) {
    return Toolkit::scale(from).units(Toolkit::widget(from)->mapFromGlobal(QCursor::pos()));
}
int pointerX(const Control &from) { return pointer(from).x(); }
int pointerY(const Control &from) { return pointer(from).y(); }
