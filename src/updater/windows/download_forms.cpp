#include "updater/windows/download_forms.h"

#include <QBoxLayout>

#include "core/transfer/ftp_routines.h"

namespace updater {

namespace {

constexpr int BarWidth = 384, BarHeight = 16;

xtxt* numberBox(const char* name, int width, qint64 number = 0) {
    auto* box = new xtxt(core::bytesText(number));
    box->setObjectName(name);
    box->setAlignment(Qt::AlignRight);
    box->setFixedWidth(width);
    box->setEnabled(false);
    QPalette colours = box->palette();
    colours.setColor(QPalette::Text, colours.color(QPalette::Active, QPalette::Text));
    box->setPalette(colours);
    return box;
}

xlbl* boldLabel(const QString& text) {
    auto* label = new xlbl(text);
    QFont font = label->font();
    font.setBold(true);
    label->setFont(font);
    return label;
}

// Line below line, each in the middle.
void placeLines(QWidget& window, std::initializer_list<std::initializer_list<QWidget*>> lines) {
    auto* all = new QVBoxLayout(&window);
    all->setContentsMargins(4, 10, 4, 10);
    for (const auto& parts : lines) {
        auto* line = new QHBoxLayout;
        line->addStretch();
        for (QWidget* part : parts)
            line->addWidget(part);
        line->addStretch();
        all->addLayout(line);
    }
}

constexpr Qt::WindowFlags OnlyTitled = Qt::Dialog | Qt::CustomizeWindowHint | Qt::WindowTitleHint;

}  // namespace

DownloadWindow::DownloadWindow(QWidget* parent, qint64 fileSize)
    : xfrm(parent, " "),
      lnFileSize(fileSize),
      shpOutline(new xshp),
      shpBar(new xshp(shpOutline)),
      txtBytes(numberBox("txtBytes", 105)),
      txtFileSize(numberBox("txtFileSize", 105, fileSize)) {
    Closable = false;
    setFixedSize(470, 149);
    shpOutline->setFrameStyle(QFrame::Box | QFrame::Plain);
    shpOutline->setFixedSize(BarWidth + 2, BarHeight + 2);
    shpBar->setObjectName("shpBar");
    shpBar->setBackgroundRole(QPalette::Highlight);
    shpBar->setAutoFillBackground(true);
    drawBar(0);
}

void DownloadWindow::drawBar(qint64 bytes) {
    shpBar->setGeometry(1, 1, qRound(BarWidth * std::min(partOfFile(bytes), 1.0)), BarHeight);
}

PROGRESS2::PROGRESS2(QWidget* parent, qint64 fileSize)
    : DownloadWindow(parent, fileSize), txtPercent(numberBox("txtPercent", 40)) {
    setObjectName("PROGRESS2");
    setWindowFlags(Qt::Dialog | Qt::FramelessWindowHint);
    auto* edge = new xshp(this);
    edge->setFrameStyle(QFrame::Box | QFrame::Plain);
    edge->setGeometry(rect());
    placeLines(*this,
               {{boldLabel("Download Progress")},
                {new xlbl("Bytes to download"), txtFileSize, txtBytes, txtPercent, new xlbl("%")},
                {shpOutline},
                {new xlbl("Press Alt-X to abort download.")}});
}

void PROGRESS2::showBytes(qint64 lnBytes) {
    txtBytes->setText(core::bytesText(lnBytes));
    txtPercent->setText(QString::number(qRound(100 * std::min(partOfFile(lnBytes), 1.0))));
    drawBar(lnBytes);
}

Progress::Progress(QWidget* parent, qint64 fileSize) : DownloadWindow(parent, fileSize) {
    setObjectName("Progress");
    setWindowFlags(OnlyTitled);
    placeLines(*this, {{txtBytes, new xlbl("OF"), txtFileSize, new xlbl("Bytes Downloaded")},
                       {new xlbl("0 %"), shpOutline, new xlbl("100 %")},
                       {new xlbl("Complete")},
                       {new xlbl("To ABORT the Download"), boldLabel("Press ALT - X")}});
}

void Progress::showBytes(qint64 lnBytes) {
    drawBar(std::exchange(bytesBefore_, lnBytes));
    txtBytes->setText(core::bytesText(lnBytes));
}

CONNECT::CONNECT(QWidget* parent) : xfrm(parent, "Internet Connection Required!") {
    Closable = false;
    setWindowFlags(OnlyTitled);
    setFixedSize(360, 90);
    placeLines(*this, {{boldLabel("Attempting to Connect to the Internet")},
                       {new xlbl("Please Wait . . .")}});
}

}  // namespace updater
