/*
 * Drives the date box and the calendar with simulated keys and clicks and compares what they
 * report. The window's callbacks turn events into texts in sucesos; happened() hands these over
 * and empties the log, so a check covers what came since the previous one. The calendar uo_1 sits
 * in the window itself, while a box opens its own in a window named w_calendario, reached through
 * popup(). Several tests loop over cases on one window, where a case starts from the state the
 * last one left.
 */
#include "shop.h"
#include "values/dates.h"
#include "windows/program.h"
#include "zoqkernel/dates/uo_em_calendario.h"
#include "zoqkernel/dates/uo_mask_fecha.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/windows/w_raiz.h"

// Date boxes and their calendar, as users of a list's filter meet them.

namespace {

class w_fechas : public w_raiz {
public:
    w_fechas() {
        change({.width = 3000, .height = 1800});
        for (uo_mask_fecha *caja : {&em_desde, &em_hasta}) {
            caja->date_error = [this](const QString &texto) { sucesos << "error " + texto; };
            caja->rango_date = [this](QDate fecha, long error) {
                sucesos << QString("rango %1 %2").arg(fecha.toString("dd/MM/yyyy")).arg(error);
            };
            caja->nueva_fecha = [this](QDate antes, QDate ahora) {
                sucesos << "nueva " + antes.toString("dd/MM/yyyy") + ">" + ahora.toString("dd/MM/yyyy");
            };
        }
        cb_2.clicked = [this] { sucesos << "debajo"; };
        uo_1.cambio_fecha = [this](QDate fecha) { sucesos << "elegida " + fecha.toString("dd/MM/yyyy"); };
    }
    uo_mask_fecha    em_desde {*this, {.at = {100, 100, 402, 92}, .size = -10, .tab = 10}};
    uo_mask_fecha    em_hasta {*this, {.at = {600, 100, 402, 92}, .size = -10, .tab = 20}};
    CommandButton    cb_1     {*this, {.at = {1100, 100, 402, 92}, .text = "&Listar", .tab = 30}};
    // Lies right below em_desde, where its calendar opens, so a click that falls through a closing
    // calendar shows up as "debajo".
    CommandButton    cb_2     {*this, {.at = {100, 200, 1400, 1350}, .text = "&Debajo"}};
    uo_em_calendario uo_1     {*this, {.at = {1500, 250}}};
    QStringList sucesos;
    // Returns 1 for F2 and 0 for other keys; the log entry lets a test see that the key reached
    // the window.
    long key(Key tecla, Modifiers) override {
        if (tecla == Key::F2) sucesos << "filtrar";
        return tecla == Key::F2;
    }
};
const Opens<w_fechas> opens {"w_fechas"};

struct Dates : testing::Test {
    w_fechas &w = start<w_fechas>();

    // Searches the visible buttons by their label and gives null if none matches, which is how a
    // test sees that a month has no such day.
    static CommandButton *day(uo_em_calendario &calendar, int number) {
        for (Control *control : calendar.controls)
            if (control->visible() && control->text() == QString::number(number)) return dynamic_cast<CommandButton *>(control);
        return nullptr;
    }
    // Looks the window up afresh on each call, so don't keep the reference past a key or click
    // that closes the calendar. With none open it throws instead of returning null.
    static uo_em_calendario &popup() {
        if (Window *window = opened("w_calendario")) return dynamic_cast<uo_em_calendario &>(*window->controls.at(0));
        throw Fault("no calendar is open");
    }
    QStringList happened() { return std::exchange(w.sucesos, {}); }
};

TEST_F(Dates, TheCalendarMovesByKeysAndKeepsToRealDays) {
    // Ctrl turns a sideways step into a month and Shift+Ctrl into a year, while Ctrl+Up still goes
    // back seven days. A day the target month lacks becomes its last one: 31 January 2024 plus a
    // month is 29 February, and 29 February 2024 plus a year is 28 February 2025.
    const struct { QDate from; Key key; Modifiers with; QDate to; } cases[] = {
        {{2024, 12, 31}, Key::Right, Modifiers::None, {2025, 1, 1}}, {{2024, 3, 1}, Key::Left, Modifiers::Shift, {2024, 2, 29}},
        {{2007, 2, 28}, Key::Down, Modifiers::None, {2007, 3, 7}}, {{2024, 3, 5}, Key::Up, Modifiers::Ctrl, {2024, 2, 27}},
        {{2024, 1, 31}, Key::Right, Modifiers::Ctrl, {2024, 2, 29}}, {{2025, 1, 15}, Key::Left, Modifiers::Ctrl, {2024, 12, 15}},
        {{2024, 2, 29}, Key::Right, Modifiers::ShiftCtrl, {2025, 2, 28}}, {{2024, 2, 29}, Key::Left, Modifiers::ShiftCtrl, {2023, 2, 28}},
    };
    for (const auto &c : cases) {
        w.uo_1.uof_inicializa(c.from);
        press(c.key, c.with);
        EXPECT_EQ(w.uo_1.date(), c.to) << c.from.toString().toStdString();
        EXPECT_TRUE(day(w.uo_1, c.to.day())->hasFocus());
    }
    press(Key::Enter);
    press(Key::Esc);
    // Moving about reports nothing. Enter reports the date the last case ended on, and Esc an
    // invalid date, which adds no text after "elegida ".
    EXPECT_EQ(happened(), QStringList({"elegida 28/02/2023", "elegida "}));
}

TEST_F(Dates, TheCalendarShowsTheDaysOfItsMonthUnderTheirWeekdays) {
    // Columns count from Monday as 0, and the last row is (column + days - 1) / 7: March 2020
    // starts on a Sunday, so (6 + 31 - 1) / 7 gives 5.
    const struct { QDate month; int days, column, lastRow; } cases[] = {
        {{2021, 2, 9}, 28, 0, 3}, {{2020, 3, 1}, 31, 6, 5}, {{2024, 2, 1}, 29, 3, 4}};
    for (const auto &c : cases) {
        w.uo_1.uof_inicializa(c.month);
        CommandButton &first = *day(w.uo_1, 1), &second = *day(w.uo_1, 2), &last = *day(w.uo_1, c.days);
        EXPECT_FALSE(day(w.uo_1, c.days + 1));
        EXPECT_EQ((first.x() - w.uo_1.p_prior.x()) / first.width(), c.column);
        EXPECT_EQ((last.y() - first.y()) / first.height(), c.lastRow);
        EXPECT_EQ(second.y() > first.y(), c.column == 6);
    }
}

TEST_F(Dates, TheCalendarColoursWeekendsAndHolidays) {
    w.uo_1.festivo = [](QDate day) {
        if (day == QDate(2026, 1, 6)) return 1;
        return day == QDate(2026, 1, 7) || day == QDate(2026, 1, 11) ? 2 : 0;
    };
    w.uo_1.uof_inicializa(QDate(2026, 1, 8));
    // The 8th is the chosen day. The 11th is a Sunday that festivo answers with 2, yet it gets the
    // 255 of a weekend and not the 16711680 of the 7th.
    const struct { int day, colour; } cases[] = {{5, 0}, {6, 255}, {7, 16711680}, {8, 16777215}, {10, 255}, {11, 255}};
    for (const auto &c : cases) EXPECT_EQ(day(w.uo_1, c.day)->color(), c.colour) << c.day;
    click(*day(w.uo_1, 6));
    EXPECT_EQ(day(w.uo_1, 6)->color(), 65535);
    EXPECT_EQ(day(w.uo_1, 8)->color(), 0);
}

TEST_F(Dates, TheCalendarOfABoxShowsTheShopsHolidays) {
    // All three are weekdays, so they must show 0 once the holidays are turned off.
    sqlca.exec("INSERT INTO festivos (fecha, parcial) VALUES ('2026-01-06', 1), ('2026-01-07', 2), ('2025-12-31', 2)");
    w.em_desde.setDate(QDate(2026, 1, 8));
    for (const bool shown : {true, false}) {
        w.em_desde.ib_mostrar_fiestas = shown;
        click(w.em_desde);
        EXPECT_EQ(day(popup(), 6)->color(), shown ? 255 : 0);
        EXPECT_EQ(day(popup(), 7)->color(), shown ? 16711680 : 0);
        click(popup().p_prior);
        EXPECT_EQ(day(popup(), 31)->color(), shown ? 16711680 : 0) << "of the year before";
        press(Key::Esc);
    }
}

TEST_F(Dates, ABoxTakesDatesAndTellsOfThem) {
    w.em_desde.uof_setrango(QDate(2020, 1, 1), QDate(2029, 12, 31));
    // A refused text stays in the box and keeps the focus, but date() is invalid. The last good
    // date is remembered meanwhile, so 31/12/2029 is reported as following 01/02/2026. The range
    // includes its ends; the code is -2 below it and 2 above.
    const struct { const char *typed, *shown, *event; QDate read; bool stays; } cases[] = {
        {"010226\t", "01/02/2026", "nueva >01/02/2026", {2026, 2, 1}, false},
        {"01/02/2026\t", "01/02/2026", "", {2026, 2, 1}, false},
        {"31022026", "31/02/2026", "error 31/02/2026", {}, true},
        {"31122019", "31/12/2019", "rango 31/12/2019 -2", {}, true},
        {"1/1/2030", "01/01/2030", "rango 01/01/2030 2", {}, true},
        {"31/12/29\t", "31/12/2029", "nueva 01/02/2026>31/12/2029", {2029, 12, 31}, false},
        {"\b\t", "00/00/0000", "nueva 31/12/2029>", {}, false},
    };
    for (const auto &c : cases) {
        w.em_desde.setFocus();
        w.em_desde.selectText(1, 10);
        keys(c.typed);
        EXPECT_EQ(w.em_desde.text(), c.shown);
        EXPECT_EQ(happened().join("; "), c.event) << c.typed;
        EXPECT_EQ(w.em_desde.date(), c.read) << c.typed;
        EXPECT_EQ(w.em_desde.hasFocus(), c.stays) << c.typed;
    }
}

TEST_F(Dates, NothingIsListedForWhatIsNoDate) {
    // The default button answers Enter as well, so the line break and the click below are two ways
    // to list, and both must be held back.
    w.cb_1.setDefault(true);
    w.cb_1.clicked = [this] { w.sucesos << "lista"; };
    for (const char *half : {"0502\n", "31022026\n"}) {
        w.em_desde.setFocus();
        w.em_desde.selectText(1, 10);
        keys(half);
        click(w.cb_1);
        EXPECT_FALSE(happened().contains("lista")) << half;
        EXPECT_EQ(w.em_desde.color(), 255) << half;
    }
    click(w.cb_2);                               // to empty the boxes, say
    EXPECT_TRUE(happened().contains("debajo"));
    w.em_desde.selectText(1, 10);
    keys("5/2/26\n");
    // An exact match: Enter lists at once, with no "nueva" for the typed date up to this point.
    EXPECT_EQ(happened().join("; "), "lista");
    click(w.cb_1);
    EXPECT_TRUE(happened().contains("lista"));
}

TEST_F(Dates, WhatIsTypedAfterAnImpossibleOneReplacesIt) {
    w.em_desde.setFocus();
    // Nothing here selects the text between rounds, so the box has to make the next digits start
    // afresh after a refusal.
    for (const char *impossible : {"31022026", "4102026\t", "31022026\n"}) {     // the second one lacks its first zero
        keys(impossible);
        EXPECT_TRUE(w.em_desde.hasFocus()) << impossible;
        EXPECT_FALSE(w.em_desde.date().isValid()) << impossible;
    }
    keys("04102026");
    EXPECT_EQ(w.em_desde.date(), QDate(2026, 10, 4));
    EXPECT_TRUE(w.em_hasta.hasFocus());
}

TEST_F(Dates, KeysSetTodayAndEmptyTheBox) {
    w.em_desde.setFocus();
    press(Key::Enter, Modifiers::Ctrl);
    EXPECT_EQ(w.em_desde.date(), nvotime->f_today());
    press(Key::Esc);
    EXPECT_EQ(w.em_desde.text(), "00/00/0000");
    press(Key::Enter, Modifiers::ShiftCtrl);
    EXPECT_TRUE(popup().date() == nvotime->f_today());
}

TEST_F(Dates, WindowsSetDates) {
    w.em_desde.uof_ultimo_mes();
    EXPECT_EQ(w.em_desde.date(), lastOfMonth(nvotime->f_today()));
    w.em_desde.uof_primero_mes();
    EXPECT_EQ(w.em_desde.date(), firstOfMonth(nvotime->f_today()));
    w.em_desde.setDate(QDate(2024, 2, 29));
    // The three setters above change the date silently, unlike uof_setfecha() below.
    EXPECT_TRUE(happened().isEmpty());
    w.em_desde.uof_setrango({}, QDate(2024, 12, 31));
    for (QDate date : {QDate(2024, 12, 31), QDate(2025, 1, 1)}) w.em_desde.uof_setfecha(date);
    // The second date is beyond the range: it is reported with 2 and, unlike a typed one, doesn't
    // replace what the box shows.
    EXPECT_EQ(w.em_desde.text(), "31/12/2024");
    EXPECT_EQ(happened(), QStringList({"nueva 29/02/2024>31/12/2024", "rango 01/01/2025 2"}));
}

TEST_F(Dates, TheCalendarOfABoxWritesTheChosenDay) {
    w.em_desde.setDate(QDate(2024, 2, 29));
    click(w.em_desde);
    // From 29/02/2024 the two arrows lead to 29/03/2024 and then 29/03/2025, so picking 17 gives
    // 17/03/2025.
    click(popup().p_next);
    click(popup().p_next_year);
    click(*day(popup(), 17));
    EXPECT_FALSE(opened("w_calendario"));
    EXPECT_EQ(w.em_desde.text(), "17/03/2025");
    EXPECT_TRUE(w.em_desde.hasFocus());
    press(Key::Tab);
    EXPECT_EQ(happened(), QStringList("nueva 29/02/2024>17/03/2025"));

    click(w.em_desde);
    doubleClick(*day(popup(), 20));
    press(Key::Tab);
    EXPECT_EQ(happened(), QStringList("nueva 17/03/2025>20/03/2025")) << "the second click isn't meant for the button under the calendar";

    click(w.em_desde);
    tap(*day(popup(), 19), 3);
    press(Key::Tab);
    EXPECT_EQ(happened(), QStringList("nueva 20/03/2025>19/03/2025")) << "nor is an impatient finger";

    click(w.em_desde);
    click(popup().ir_a_hoy);
    EXPECT_EQ(w.em_desde.date(), nvotime->f_today());
}

TEST_F(Dates, TheCalendarOfABoxGoesWithoutChangingIt) {
    w.em_desde.setDate(QDate(2024, 2, 29));
    // The click has to stay last, since the check after the loop expects the focus on cb_1.
    const std::function<void()> ways[] = {[] { press(Key::Esc); }, [] { press(Key::Tab); }, [&] { click(w.cb_1); }};
    for (const auto &leave : ways) {
        click(w.em_desde);
        // Moves the calendar off the box's date; otherwise a date written by mistake would go
        // unnoticed.
        press(Key::Right);
        leave();
        EXPECT_FALSE(opened("w_calendario"));
        EXPECT_EQ(w.em_desde.date(), QDate(2024, 2, 29));
    }
    EXPECT_TRUE(w.cb_1.hasFocus());
    EXPECT_TRUE(happened().isEmpty());
}

TEST_F(Dates, WhoTypesADateIntoTheOpenCalendarTypesItIntoTheBox) {
    w.em_desde.setDate(QDate(2024, 2, 29));
    click(w.em_desde);
    keys("01022026");
    EXPECT_EQ(w.em_desde.date(), QDate(2026, 2, 1));
    EXPECT_TRUE(w.em_hasta.hasFocus()) << "a full box leads on to the next";
}

TEST_F(Dates, AKeyOfTheWindowWorksWhileTheCalendarIsOpen) {
    click(w.em_desde);
    press(Key::F2);
    EXPECT_FALSE(opened("w_calendario"));
    EXPECT_EQ(happened(), QStringList("filtrar"));
}

TEST_F(Dates, TheCalendarStaysOnTheScreen) {
    w.leave();
    for (QSize screen : {QSize(1024, 768), QSize(1920, 1080)}) {
        screenSize(screen.width(), screen.height());
        auto &window = start<w_fechas>();
        const double scale = screen.height() / 768.;
        // The last three corners leave 200 pixels to the right, 100 below, or both, too little for
        // a calendar of at least 314 by 338, so it has to find room elsewhere.
        for (QPoint corner : {QPoint(0, 0), QPoint(0, screen.height() - 100), QPoint(screen.width() - 200, 0),
                              QPoint(screen.width() - 200, screen.height() - 100)}) {
            window.move(unitsAcross(corner.x()), unitsDown(corner.y()));
            click(window.em_desde);
            Window &calendar = *opened("w_calendario");
            // Only the position is read from the window. The size is worked out from 314 by 338
            // pixels on a screen 768 high: at 1080 the scale is 1.40625, which gives 442 by 475.
            const QRect place(QPoint(pixelsAcross(calendar.x()), pixelsDown(calendar.y())), QSizeF(314 * scale, 338 * scale).toSize());
            const QRect box(QPoint(pixelsAcross(window.em_desde.screenX()), pixelsDown(window.em_desde.screenY())),
                            QSizeF(88 * scale, 23 * scale).toSize());
            EXPECT_TRUE(QRect({}, screen).contains(place)) << corner.x() << ", " << corner.y();
            // Takes a pixel off each side, so that touching the box or a rounding difference
            // passes but covering it doesn't.
            EXPECT_FALSE(place.adjusted(1, 1, -1, -1).intersects(box)) << corner.x() << ", " << corner.y();
            calendar.leave();
        }
        window.leave();
    }
}

} // namespace
