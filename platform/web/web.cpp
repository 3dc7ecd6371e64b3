#include <QWebEngineView>

// A module of its own, so that only who looks at a page pays for its engine.

extern "C" Q_DECL_EXPORT QWidget *newWebPage(QWidget *parent) { return new QWebEngineView(parent); }
