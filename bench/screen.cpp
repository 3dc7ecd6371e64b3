/*
 * Measures how quickly a list of 100,000 articles paints, first standing still and then scrolling.
 * The list is built from text, with colour expressions that have to be evaluated while painting,
 * in a window that exists just for this benchmark.
 */
#include "articles.h"
#include "measure.h"
#include "windows/datawindow.h"
#include "windows/program.h"
#include "windows/toolkit.h"
#include "windows/window.h"
#include <QAbstractScrollArea>
#include <QScrollBar>

/// Twelve columns, each with an expression for its colour; forty rows of them are in sight.
static QString list() {
    QString text = "datawindow(processing=1)\ntable(retrieve=\"SELECT * FROM articulos\")\n"
                   "header(height=80) detail(height=76 color=\"if(mod(getrow(), 2) = 0, 16777215, 16250871)\")\n";
    for (const char *column : {"art_ref", "art_desc", "famart_pk", "art_precio", "art_pvp", "art_pvp2", "art_margen", "art_dto",
                               "art_stock_actual", "art_codbar", "art_orden", "art_etiqueta"})
        text += QString("column(name=%1 label=\"%1\" width=420 color=\"if(art_stock_actual < 10, 255, 0)\")\n").arg(column);
    return text;
}

class w_articles : public Window {
public:
    w_articles() { change({.width = 5200, .height = 3600}); }
    DataWindow dw_1 {*this, {.at = {0, 0, 5180, 42 * 76 + 20}}};
};
// Registers the window under the name by which main opens it.
static const Opens<w_articles> opens {"w_articles"};

int main(int argc, char **argv) {
    // Has to be set before Program creates the application, as Qt reads it then.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    Program program(argc, argv, "bench");
    createArticles();
    auto &window = static_cast<w_articles &>(*show("w_articles"));
    window.dw_1.create(list());
    window.dw_1.retrieve();
    yield();                                     // until it has appeared
    auto &view = *static_cast<QAbstractScrollArea *>(Toolkit::widget(window.dw_1));
    // repaint draws at once, whereas update would merely ask for a later paint.
    within("paint 40 rows of 12 columns out of 100,000 rows", 4, [&] { view.viewport()->repaint(); });

    double slowest = 0;                          // a frame lasts a sixtieth of a second
    for (int frame = 0; frame < 600; ++frame)
        slowest = std::max(slowest, milliseconds([&] {
            view.verticalScrollBar()->setValue(frame * 3000);
            view.viewport()->repaint();
        }));
    report("slowest of 600 frames while 100,000 rows scroll", slowest, 1000 / 60., "ms");
}
