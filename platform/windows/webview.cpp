#include "windows/controls.h"
#include "windows/look.h"
#include "windows/toolkit.h"
#include <QCoreApplication>
#include <QLibrary>
#include <QOpenGLContext>
#include <QPainter>
#include <QUrl>
#include <unistd.h>

// The toolkit sets this up at the start of programs with web pages. Here it is done when the first page is shown, so that nobody else pays
// for it.
Q_GUI_EXPORT void qt_gl_set_global_share_context(QOpenGLContext *context);
Q_GUI_EXPORT QOpenGLContext *qt_gl_global_share_context();

/// A web page; null where the engine isn't installed, and where it would end the program: without graphics, or run by the system's
/// administrator.
static QWidget *newPage(QWidget *parent) {
    if (geteuid() == 0 && !qEnvironmentVariableIsSet("QTWEBENGINE_DISABLE_SANDBOX")) return nullptr;
    if (!qt_gl_global_share_context()) {
        auto context = std::make_unique<QOpenGLContext>();
        if (!context->create()) return nullptr;
        qt_gl_set_global_share_context(context.release());
    }
    const QString module = QCoreApplication::applicationDirPath() + "/../lib/libplatform-web";
    auto *make = reinterpret_cast<QWidget *(*)(QWidget *)>(QLibrary::resolve(module, "newWebPage"));
    return make ? make(parent) : nullptr;
}

namespace {

/// A widget that becomes a web page when it is first seen.
class Web : public Drawn {
public:
    QString address;

    void go() {
        if (!isVisible() || address.isEmpty()) return;
        if (!page && (page = newPage(this))) {
            page->resize(size());
            page->show();
        }
        if (page) page->setProperty("url", QUrl::fromUserInput(address));
        update();
    }
protected:
    void showEvent(QShowEvent *) override { if (!page) go(); }
    void resizeEvent(QResizeEvent *) override { if (page) page->resize(size()); }
    void draw(QPainter &painter, const QRect &room) override {
        painter.fillRect(room, palette().color(QPalette::Base));
        if (!page && !address.isEmpty()) drawCaption(painter, room, property("text").toString(), Qt::AlignCenter);
    }
private:
    QWidget *page = nullptr;
};

} // namespace

WebView::WebView(Container &host, const Face &face) : Control(host, new Web) { change(face); }
void WebView::load(const QString &address) {
    auto *web = static_cast<Web *>(widget);
    web->address = address;
    web->go();
}
