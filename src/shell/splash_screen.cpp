#include "shell/splash_screen.h"

#include <QApplication>
#include <QFile>
#include <QLabel>
#include <QScreen>
#include <QTimer>
#include <QVBoxLayout>

#include "classes/look.h"
#include "core/clock.h"
#include "core/configuration/installation.h"
#include "platform/folders.h"
#include "tables/file.h"

namespace shell {

namespace {

constexpr QSize PictureSize(600, 250);
const QColor Grey(0x56, 0x62, 0x6d);

QLabel* makeLine(const char* name, const QString& text, int points, const QColor& ink) {
    auto* line = new QLabel(text);
    line->setObjectName(name);
    line->setTextFormat(Qt::PlainText);
    QFont font = line->font();
    font.setPointSize(points);
    line->setFont(font);
    QPalette colours = line->palette();
    colours.setColor(QPalette::WindowText, ink);
    line->setPalette(colours);
    return line;
}

// Plain blue where there is no picture.
QLabel* makePicture(const QString& file) {
    auto* picture = new QLabel;
    picture->setObjectName("imgSplash");
    picture->setFixedHeight(PictureSize.height());
    picture->setMinimumWidth(PictureSize.width());  // a long name makes the window wider
    picture->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    picture->setBackgroundRole(QPalette::Link);
    picture->setAutoFillBackground(true);
    picture->setScaledContents(true);
    picture->setPixmap(QPixmap(file));
    return picture;
}

}  // namespace

QString SPLASH_SCREEN::makersNotice() { return core::installationSetting("Maker/Notice"); }

SPLASH_SCREEN::SPLASH_SCREEN(const QString& name, const QString& version,
                             const QString& pictureFile, const QString& notice,
                             const QString& description)
    // Not of the kind Qt::SplashScreen, to which window managers give no keys.
    : QFrame(nullptr, Qt::Window | Qt::FramelessWindowHint | Qt::WindowStaysOnTopHint) {
    setObjectName("SPLASH_SCREEN");
    setWindowTitle(name);
    setAttribute(Qt::WA_QuitOnClose, false);
    setWindowModality(Qt::ApplicationModal);
    setFrameStyle(QFrame::Box | QFrame::Plain);
    QPalette colours = palette();
    colours.setColor(QPalette::Window, Qt::white);
    colours.setColor(QPalette::WindowText, colours.color(QPalette::Dark));  // the frame
    setPalette(colours);

    QLabel* lblName = makeLine("lblName", name, 30, classes::look::Blue.darker(135));
    lblName->setFont(classes::look::bold(lblName->font()));
    QLabel* lblVersion = makeLine("lblVersion", version, 12, Grey);
    lblVersion->setContentsMargins(
        0, 0, 0, lblName->fontMetrics().descent() - lblVersion->fontMetrics().descent());
    QLabel* lblNotice = makeLine("lblNotice", notice, 9, Grey);
    lblNotice->setWordWrap(true);

    auto* texts = new QGridLayout;
    texts->setContentsMargins(32, 22, 32, 20);
    texts->setVerticalSpacing(2);
    texts->addWidget(lblName, 0, 0);
    texts->addWidget(lblVersion, 0, 1, Qt::AlignRight | Qt::AlignBottom);
    texts->addWidget(makeLine("lblDescription", description, 10, Grey), 1, 0, 1, 2);
    texts->addWidget(lblNotice, 2, 0, 1, 2);

    auto* all = new QVBoxLayout(this);
    all->setContentsMargins({});
    all->setSpacing(0);
    all->setSizeConstraint(QLayout::SetFixedSize);
    all->addWidget(makePicture(pictureFile));
    all->addLayout(texts);
}

void SPLASH_SCREEN::wait(std::optional<std::chrono::milliseconds> time) {
    needsKey_ = !time;
    if (time) QTimer::singleShot(*time, Qt::PreciseTimer, this, &QWidget::close);
    layout()->activate();
    move(screen()->geometry().center() - rect().center());
    show();
    activateWindow();
    qApp->installEventFilter(this);
    loop_.exec();
    qApp->removeEventFilter(this);
}

bool SPLASH_SCREEN::eventFilter(QObject*, QEvent* event) {
    const QEvent::Type type = event->type();
    if (type == QEvent::ShortcutOverride) {
        event->accept();  // it comes again as an ordinary key
        return true;
    }
    if (type != QEvent::KeyPress && type != QEvent::MouseButtonPress) return false;
    if (type == QEvent::KeyPress || !needsKey_) close();
    return true;
}

QString splashPicture() {
    const int day = core::today().dayOfWeek();
    const QString name = QLocale::c().dayName(day) + (day % 2 == 0 ? "2" : "1") + ".JPG";
    const QString ofTheDay = tables::actualPath(platform::programFolder() + name);
    return QFile::exists(ofTheDay) ? ofTheDay
                                   : tables::actualPath(platform::programFolder() + "Splash.JPG");
}

void SHOW_SPLASH_SCREEN(const QString& lcParameter1, const QString& name, const QString& version) {
    SPLASH_SCREEN splash(name, "Version " + version, splashPicture());
    if (lcParameter1 == "HOLD")
        splash.wait({});
    else
        splash.wait(std::chrono::seconds(3));
}

}  // namespace shell
