#include "shell/fileselected.h"

#include <QEvent>
#include <QGridLayout>
#include <QPainter>

#include "classes/controls.h"
#include "classes/look.h"
#include "core/amount_text.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/configuration/settings.h"
#include "core/dates.h"
#include "core/documents.h"
#include "shell/start_up.h"

namespace shell {

namespace look = classes::look;

namespace {

constexpr char OutOfBalance[] = "Amounts in red indicate the trial balance is OUT OF BALANCE!";

// In the size that the user has chosen for all screens.
int sized(double measure) { return qRound(measure * core::settings().gnDefSS / 100); }

constexpr int SheetWidth = 720;
constexpr int SheetMargin = 20;  // beside it, where the desk has room for that
constexpr int Inset = 32;        // from its edges to what stands on it

const QColor Quiet(0x62, 0x6e, 0x7a);  // captions
const QColor Rule(0xdf, 0xe4, 0xea);

void colour(QWidget& widget, const QColor& ink) {
    QPalette colours = widget.palette();
    colours.setColor(QPalette::WindowText, ink);
    widget.setPalette(colours);
}

// Of so many points more than the program's font.
QLabel* panelText(const QString& name, int larger = 1, bool isBold = false) {
    auto* label = new classes::a_label({});
    label->setObjectName(name);
    QFont font = label->font();
    font.setPointSizeF((look::FontSize + larger) * core::settings().gnDefSS / 100.0);
    font.setBold(isBold);
    label->setFont(font);
    return label;
}

QLabel* panelCaption(const QString& text, int larger = 1) {
    QLabel* label = panelText({}, larger);
    label->setText(text);
    colour(*label, Quiet);
    return label;
}

// However long its text is, it makes the sheet no wider.
QLabel* wrapping(QLabel* label) {
    label->setWordWrap(true);
    QSizePolicy policy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    policy.setHeightForWidth(true);
    label->setSizePolicy(policy);
    return label;
}

QWidget* panelRule() {
    auto* line = new QWidget;  // a frame's line can fall between the pixels of an enlarged display
    line->setFixedHeight(1);
    line->setPalette(QPalette(Rule, Rule));
    line->setAutoFillBackground(true);
    return line;
}

// White, with a blue band along its top.
class Sheet : public QWidget {
   public:
    using QWidget::QWidget;

   protected:
    void paintEvent(QPaintEvent*) override {
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        const QRectF edge = QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5);
        painter.setPen(palette().color(QPalette::Mid));
        painter.setBrush(Qt::white);
        painter.drawRoundedRect(edge, 6, 6);
        painter.setClipRect(0, 0, width(), 5);
        painter.setPen(look::Blue);
        painter.setBrush(look::Blue);
        painter.drawRoundedRect(edge, 6, 6);
    }
};

// A path that is too long loses its middle, not the name at its end.
class PathLabel : public classes::a_label {
   public:
    explicit PathLabel(const char* name, const QFont& font) : a_label({}, name) {
        setFont(font);
        setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    }

   protected:
    void paintEvent(QPaintEvent*) override {
        QPainter(this).drawText(rect(), Qt::AlignVCenter,
                                fontMetrics().elidedText(text(), Qt::ElideMiddle, width()));
    }
};

}  // namespace

FILESELECTED::FILESELECTED(QWidget* parent) : QWidget(parent), sheet_(new Sheet(this)) {
    setObjectName("FILESELECTED");
    sheet_->setObjectName("sheet");
    auto* parts = new QVBoxLayout(sheet_);
    parts->setSizeConstraint(QLayout::SetNoConstraint);
    const int inset = sized(Inset);
    parts->setContentsMargins(inset, inset, inset, inset / 2);
    parts->setSpacing(inset / 2);
    parts->addLayout(heading());
    for (QLayout* part : {books(), facts(), version()}) {
        parts->addWidget(panelRule());
        parts->addLayout(part);
    }
    update_file_info();
    update_version_info();
}

QLayout* FILESELECTED::heading() {
    auto* yearEnd = new QHBoxLayout;
    yearEnd->setSpacing(look::Gap);
    yearEnd->addWidget(panelCaption("Year End:", 3));
    yearEnd->addWidget(txtYr_End = panelText("txtYr_End", 3), 1);

    auto* lines = new QVBoxLayout;
    lines->setSpacing(look::LineGap);
    lines->addWidget(lblClient = wrapping(panelText("lblClient", 10, true)));
    lines->addLayout(yearEnd);
    return lines;
}

QLayout* FILESELECTED::books() {
    auto* grid = new QGridLayout;
    grid->setHorizontalSpacing(2 * look::Gap);
    grid->setVerticalSpacing(10);
    grid->setColumnStretch(1, 1);
    grid->addWidget(panelCaption("Books (Net Income / Loss)"), 0, 0, 1, 2);
    grid->addWidget(panelCaption("Balance Sheet"), 0, 2, Qt::AlignRight);
    grid->addWidget(panelCaption("Income Statement"), 0, 3, Qt::AlignRight);
    for (int book = 1; book <= books_.count; ++book) {
        const auto add = [&](int column, const QString& name, int larger, bool isBold) {
            QLabel* label = panelText(name.arg(book), larger, isBold);
            grid->addWidget(label, book, column);
            return label;
        };
        BookLine& line = books_[book];
        line = {add(0, "txtBT%1", 1, true), wrapping(add(1, "txtBT%1D", 1, false)),
                add(2, "txtNIBS%1", 3, false), add(3, "txtNIIS%1", 3, false)};
        colour(*line.txtBT, look::Blue);
        line.txtBT->setMinimumWidth(line.txtBT->fontMetrics().horizontalAdvance("OTHER"));
        for (QLabel* amount : {line.txtNIBS, line.txtNIIS}) {
            amount->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
            amount->setMinimumWidth(amount->fontMetrics().horizontalAdvance("-999,999,999,999.99"));
        }
    }

    lblOutOfBalance = panelText("lblOutOfBalance", 1, true);
    lblOutOfBalance->setText(OutOfBalance);
    lblOutOfBalance->setAlignment(Qt::AlignCenter);
    lblOutOfBalance->setMargin(look::Gap);
    lblOutOfBalance->setPalette(QPalette(Qt::white, QColor(0xfc, 0xee, 0xee)));
    lblOutOfBalance->setAutoFillBackground(true);
    colour(*lblOutOfBalance, look::Red);
    grid->addWidget(lblOutOfBalance, books_.count + 1, 0, 1, 4);
    return grid;
}

QLayout* FILESELECTED::facts() {
    txtNoAccounts = panelText("txtNoAccounts");
    txtFolder = new PathLabel("txtFolder", txtNoAccounts->font());
    txtFolder->installEventFilter(this);

    auto* grid = new QGridLayout;
    grid->setHorizontalSpacing(2 * look::Gap);
    grid->setVerticalSpacing(look::Gap);
    grid->setColumnStretch(1, 1);
    int row = 0;
    const auto add = [&](const char* caption, QLabel* value) {
        grid->addWidget(panelCaption(caption), row, 0);
        grid->addWidget(value, row++, 1);
    };
    add("File Name:", txtFolder);
    add("Accounts:", txtNoAccounts);
    add("Last Modified:", txtLastModified = panelText("txtLastModified"));
    add("Last Backup:", txtLast_BU = panelText("txtLast_BU"));
    return grid;
}

QLayout* FILESELECTED::version() {
    auto* line = new QHBoxLayout;
    line->setSpacing(look::SmallGap);
    line->addWidget(lblVersion = panelText("lblVersion", 0), 1);
    line->addWidget(panelCaption("Last Updated:", 0));
    line->addWidget(txtLastUpdated = panelText("txtLastUpdated", 0));
    colour(*lblVersion, Quiet);
    colour(*txtLastUpdated, Quiet);
    return line;
}

void FILESELECTED::update_file_info() {
    const core::SelectedClient& client = core::selectedClient();
    const QString stem = client.glFileSelected ? client.gcFileSelected : QString();
    txtFolder->setText(stem);
    txtFolder->setToolTip(stem);
    try {
        if (client.glFileSelected)
            showClient(readFileInfo(stem));
        else
            showNothingBut("No Client File Selected");
    } catch (const tables::TableError&) {
        showNothingBut("Client File Cannot Be Reached");
        colour(*lblClient, look::Red);
    }
    center_form();
    emit updated();
}

void FILESELECTED::showNothingBut(const QString& heading) {
    window()->setWindowTitle(programCaption());
    lblClient->setText(heading);
    colour(*lblClient, Quiet);
    for (QLabel* value : {txtYr_End, txtNoAccounts, txtLastModified, txtLast_BU})
        value->clear();
    showBooks({});
}

void FILESELECTED::showClient(const FileInfo& info) {
    const QString yearEnd = core::SayDate(info.yearEnd, 1);
    const QDate lastBackup = core::selectedClient().gdLast_BU;
    window()->setWindowTitle("ZORVANE  - " + info.company + " - " + yearEnd);
    lblClient->setText(info.company);
    colour(*lblClient, palette().color(QPalette::Active, QPalette::WindowText));
    txtYr_End->setText(yearEnd);
    txtNoAccounts->setText(core::numberText(tables::Decimal(info.accounts, 0)));
    txtLastModified->setText(core::SayDate(info.lastModified, 2));
    txtLast_BU->setText(lastBackup.isValid() ? core::SayDate(lastBackup, 2) : "None");
    showBooks(info.books);
}

void FILESELECTED::showBooks(const std::vector<FileInfo::Book>& books) {
    bool areInBalance = true;
    QString warning = OutOfBalance;
    for (int n = 1; n <= books_.count; ++n) {
        const BookLine& line = books_[n];
        const bool isKept = n <= int(books.size());
        const FileInfo::Book book = isKept ? books[std::size_t(n - 1)] : FileInfo::Book();
        const auto show = [&](QLabel* label, const QString& text) {
            label->setText(isKept ? text : QString());
            label->setVisible(isKept || n == 1);
        };
        show(line.txtBT, book.type);
        show(line.txtBTD, book.description);
        show(line.txtNIBS, book.unreadable ? "?" : core::amountText(book.income.balanceSheet));
        show(line.txtNIIS, book.unreadable ? "?" : core::amountText(book.income.incomeStatement));
        if (book.unreadable)
            warning = "The balance of account " + *book.unreadable + " can NOT be read!";
        const bool isInBalance = !book.unreadable && book.income.isInBalance();
        for (QLabel* amount : {line.txtNIBS, line.txtNIIS})
            colour(*amount, isInBalance ? QColor(Qt::black) : look::Red);
        areInBalance &= isInBalance;
    }
    lblOutOfBalance->setText(warning);
    lblOutOfBalance->setVisible(!areInBalance);
}

void FILESELECTED::update_version_info() {
    const core::Settings& program = core::settings();
    lblVersion->setText(program.gc_AppDesc + " Version " + program.gc_VerNum);
    txtLastUpdated->setText(core::SayDate(program.gc_VerDate, 2));
}

// On a small desk the sheet gets narrower first; what has no room even then is its right and lower end.
void FILESELECTED::center_form() {
    QLayout& parts = *sheet_->layout();
    parts.activate();
    const int wanted = sized(SheetWidth);
    const int room = width() < wanted + 2 * SheetMargin ? width() : wanted;
    const int wide = std::max(room, parts.totalMinimumSize().width());
    const int high = parts.totalHeightForWidth(wide);
    sheet_->setGeometry(std::max(0, (width() - wide) / 2), std::max(0, (height() - high) / 2), wide,
                        high);
}

bool FILESELECTED::eventFilter(QObject* receiver, QEvent* event) {
    if (event->type() != QEvent::MouseButtonDblClick || txtFolder->text().isEmpty())
        return QWidget::eventFilter(receiver, event);
    core::showLocation(core::memberPath(txtFolder->text(), core::Member::COPRO));
    return true;
}

}  // namespace shell
