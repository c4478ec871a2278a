#include "classes/messages/progress.h"

#include <QApplication>
#include <QCloseEvent>
#include <QGridLayout>
#include <QLabel>
#include <QPointer>
#include <QProgressBar>
#include <QScreen>
#include <cmath>

#include "classes/look.h"
#include "core/asking.h"

namespace classes {

namespace {

class ProgressWindow : public QFrame {
   public:
    ProgressWindow()
        : QFrame(QApplication::activeWindow(), Qt::Tool | Qt::FramelessWindowHint |
                                                   Qt::WindowStaysOnTopHint |
                                                   Qt::WindowDoesNotAcceptFocus) {
        setObjectName("ProgBar");
        setAttribute(Qt::WA_ShowWithoutActivating);
        setFrameStyle(QFrame::Panel | QFrame::Raised);
        setLineWidth(2);
        QFont small = font();
        small.setFamilies(QStringList("MS Sans Serif") + small.families());
        small.setPointSize(8);
        setFont(small);

        message_->setObjectName("lblMessage");
        message_->setTextFormat(Qt::PlainText);
        message_->setFont(look::bold(small));
        track_->setTextVisible(false);
        track_->setMinimumWidth(320);
        auto* lines = new QGridLayout(this);
        lines->setSizeConstraint(QLayout::SetFixedSize);
        lines->addWidget(message_, 0, 1, Qt::AlignHCenter);
        lines->addWidget(new QLabel("0"), 1, 0);
        lines->addWidget(track_, 1, 1);
        lines->addWidget(new QLabel("100%"), 1, 2);
    }

    void draw(int percent, const QString& message) {
        message_->setText(QString("%1 %2 %").arg(message, QString::number(percent)));
        track_->setValue(std::clamp(percent, 0, 100));
        layout()->activate();
        move(screen()->availableGeometry().center() - rect().center());
        show();
        // No key, click or request to end gets into the middle of the work.
        QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents |
                                        QEventLoop::ExcludeSocketNotifiers);
        repaint();
    }

   protected:
    void closeEvent(QCloseEvent* event) override { event->setAccepted(!event->spontaneous()); }

   private:
    QLabel* const message_ = new QLabel;
    QProgressBar* const track_ = new QProgressBar;
};

QPointer<ProgressWindow> theProgressWindow;

}  // namespace

bool ProgBar(bool ll_IsActive, double ln_Percent_Done, const QString& lc_Message) {
    if (!ll_IsActive || std::fmod(ln_Percent_Done, 5) > 1) return true;
    if (!theProgressWindow) theProgressWindow = new ProgressWindow;
    theProgressWindow->draw(qRound(ln_Percent_Done), lc_Message);
    return true;
}

bool ProgBar() {
    delete theProgressWindow;
    return true;
}

bool UpdWorking_1(const QString& lcLabel) {
    for (const QWidget* window : QApplication::allWidgets()) {
        if (window->objectName() != "working_1") continue;
        if (auto* label = window->findChild<QLabel*>("lblWorking_1")) {
            label->setText(lcLabel);
            label->repaint();
        }
    }
    return true;
}

bool UpdWorking_1(const QString& lcLabel, int& lnWorkingRec) {
    return UpdWorking_1(lcLabel + ' ' + QString::number(++lnWorkingRec));
}

bool Progress(double lnPercent, const QString& lcMessage) {
    core::asking().notice(lcMessage + " - " + QString::number(qRound(lnPercent)) + " % completed.");
    return true;
}

bool Progress() {
    core::asking().clearNotice();
    return true;
}

void progress::updateProgress(int ta, int tb, double tc) {
    core::asking().notice(QString("PRESS F12 TO CANCEL... Page #: %1 Report #: %2 (%3%)")
                              .arg(tb)
                              .arg(ta)
                              .arg(qRound(tc)));
}

}  // namespace classes
