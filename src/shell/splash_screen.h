// The window that greets the user at the start. It needs nothing that the start sets up later.
#pragma once

#include <QEventLoop>
#include <QFrame>
#include <chrono>
#include <optional>

#include "core/configuration/settings.h"

namespace shell {

class SPLASH_SCREEN : public QFrame {
    Q_OBJECT

   public:
    static QString makersNotice();

    explicit SPLASH_SCREEN(const QString& name = "Sample Application",
                           const QString& version = "Version " + core::Settings::gc_VerNum,
                           const QString& pictureFile = {}, const QString& notice = makersNotice(),
                           const QString& description = {});

    // Shows it until the time is over, a key is pressed or the mouse clicked; without a time only a key
    // counts. That key or click does nothing else. Closing it ends the wait too.
    void wait(std::optional<std::chrono::milliseconds> time);

   protected:
    bool eventFilter(QObject* receiver, QEvent* event) override;
    void closeEvent(QCloseEvent*) override { loop_.quit(); }

   private:
    QEventLoop loop_;
    bool needsKey_ = false;
};

QString splashPicture();  // that of today's weekday where there is one, else Splash.JPG

// For three seconds; with "HOLD" until a key is pressed.
void SHOW_SPLASH_SCREEN(const QString& lcParameter1 = {},
                        const QString& name = core::Settings::gc_AppDesc,
                        const QString& version = core::Settings::gc_VerNum);

}  // namespace shell
