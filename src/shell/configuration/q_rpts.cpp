#include "shell/configuration/q_rpts.h"

#include <QCommonStyle>
#include <QKeyEvent>

#include "classes/controls/a_tree.h"
#include "classes/controls/labels.h"
#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "classes/lists/marked_row.h"
#include "classes/look.h"
#include "core/asking.h"
#include "shell/menu.h"
#include "shell/options.h"

namespace shell {

using namespace classes;
using core::asking;
using core::Icon;

namespace {

constexpr int MostFavorites = decltype(core::Settings::gaQRpts)::count;
constexpr int CommandRole = Qt::UserRole;

QByteArray favoriteField(int slot, const char* which) {
    return "R" + QByteArray::number(slot) + which;
}

// The Reports menu. A double click or Enter takes a report.
class ReportTree : public a_tree {
   public:
    explicit ReportTree(std::function<void(const QTreeWidgetItem&)> take)
        : a_tree("oleTree"), take_(std::move(take)) {
        keepCurrentRowMarked(*this);
        for (const MenuItem& pad : mainMenu())
            if (pad.caption() == "Reports") addNode(*invisibleRootItem(), pad);
    }

   protected:
    // With the + sign of which the screen speaks.
    void drawBranches(QPainter* painter, const QRect& place,
                      const QModelIndex& node) const override {
        if (!model()->hasChildren(node)) return;
        QStyleOption sign;
        sign.initFrom(this);
        sign.rect = place;
        sign.state =
            QStyle::State_Children | (isExpanded(node) ? QStyle::State_Open : QStyle::State_None);
        QCommonStyle().drawPrimitive(QStyle::PE_IndicatorBranch, &sign, painter);
    }
    void mousePressEvent(QMouseEvent* event) override {
        if (QTreeWidgetItem* node = itemAt(event->position().toPoint())) clickedLast_ = node;
        QTreeWidget::mousePressEvent(event);
    }
    void mouseDoubleClickEvent(QMouseEvent* event) override {
        const QTreeWidgetItem* node = std::exchange(clickedLast_, nullptr);
        isReport(node) ? take_(*node) : QTreeWidget::mouseDoubleClickEvent(event);
    }
    void keyPressEvent(QKeyEvent* event) override {
        QTreeWidgetItem* node = currentItem();
        if (!node || (event->key() != Qt::Key_Return && event->key() != Qt::Key_Enter))
            return QTreeWidget::keyPressEvent(event);
        isReport(node) ? take_(*node) : node->setExpanded(!node->isExpanded());
    }

   private:
    static bool isReport(const QTreeWidgetItem* node) { return node && node->childCount() == 0; }
    static void addNode(QTreeWidgetItem& parent, const MenuItem& item) {
        auto* node = new QTreeWidgetItem(&parent, {item.caption()});
        node->setData(0, CommandRole, optionCommand(item.code));
        for (const MenuItem& bar : item.bars)
            if (!bar.isSeparator()) addNode(*node, bar);
    }

    const std::function<void(const QTreeWidgetItem&)> take_;
    const QTreeWidgetItem* clickedLast_ = nullptr;
};

}  // namespace

Q_RPTS::Q_RPTS(core::PendingConfiguration& pending)
    : a_form("Q_RPTS", "Favorite Reports"),
      pending_(pending),
      lstQ_Rpts(new a_listbox("lstQ_Rpts")) {
    for (int slot = 1; slot <= MostFavorites; ++slot)
        if (const QString command = pending.text(favoriteField(slot, "_CODE")); !command.isEmpty())
            favorites_.append({command, pending.text(favoriteField(slot, "_TIPS"))});
    update_cursor(-1);

    auto* oleTree = new ReportTree([this](const QTreeWidgetItem& report) { add(report); });
    oleTree->setMinimumSize(fontMetrics().averageCharWidth() * 48, fontMetrics().height() * 22);
    auto* grid = new QGridLayout;
    grid->setSpacing(look::Gap);
    grid->addWidget(new a_label("Available Reports"), 0, 0);
    grid->addWidget(new a_label("Favorite Reports"), 0, 1);
    grid->addWidget(oleTree, 1, 0);
    grid->addWidget(lstQ_Rpts, 1, 1);
    grid->addLayout(listButtons(), 1, 2);
    auto* lines = new QVBoxLayout(this);
    lines->addLayout(grid);
    lines->addWidget(
        makeHint("Double-click a report in the tree to add it to the list of favorite reports"));
    lines->addWidget(makeHint("Click the + sign to display the reports included in a group."));
}

QLayout* Q_RPTS::listButtons() {
    auto* buttons = new QVBoxLayout;
    buttons->setSpacing(look::LineGap);
    const auto add = [&](const char* name, const char* caption, const char* tip,
                         const std::function<void()>& press) {
        buttons->addWidget(withTip(tip, makeButton(name, caption, press)));
    };
    add("cmdMoveUp", "Move &Up", "Move the selected item up in the list",
        [this] { move(Towards::Up, By::One); });
    add("cmdMoveDown", "Move &Down", "Move the selected item down in the list",
        [this] { move(Towards::Down, By::One); });
    add("cmdMakeFirst", "Make &First", "Move the selected item to the top of the list",
        [this] { move(Towards::Up, By::All); });
    add("cmdMakeLast", "Make &Last", "Move the selected item to the bottom of the list",
        [this] { move(Towards::Down, By::All); });
    buttons->addSpacing(look::Gap);
    add("cmdDelete", "&Delete", "Delete the selected item from the list", [this] { remove(); });
    add("cmdDeleteAll", "Delete &All", "Delete all of the items from the list",
        [this] { removeAll(); });
    add("cmdSort", "&Sort", "Sort the list of Favorite Reports in alphabetical order",
        [this] { sort(); });
    buttons->addStretch();
    add("cmdQuit", "&Quit", "", [this] { release(); });
    return buttons;
}

void Q_RPTS::update_cursor(int row) {
    QStringList captions;
    for (const Favorite& favorite : favorites_)
        captions += favorite.caption;
    lstQ_Rpts->setTexts(captions);
    lstQ_Rpts->setCurrentRow(row);
}

void Q_RPTS::keepList(int row) {
    for (int slot = 1; slot <= MostFavorites; ++slot) {
        const Favorite favorite = favorites_.value(slot - 1);
        pending_.set(favoriteField(slot, "_CODE"), favorite.command);
        pending_.set(favoriteField(slot, "_TIPS"), favorite.caption);
    }
    update_cursor(row);
}

void Q_RPTS::add(const QTreeWidgetItem& report) {
    const QString caption = report.text(0);
    if (favorites_.size() == MostFavorites)
        return asking().tell(
            "UNABLE TO ADD REPORT",
            "You have already set the maximum of 15 favorite reports.  Delete a report "
            "from the list before adding a new one.",
            Icon::Stop);
    if (!lstQ_Rpts->findItems(caption, Qt::MatchFixedString).isEmpty())
        return asking().tell(
            "UNABLE TO ADD REPORT",
            caption + " is already in the list of favorite reports.  Choose a different report.",
            Icon::Stop);
    favorites_.append({report.data(0, CommandRole).toString(), caption});
    keepList(int(favorites_.size()) - 1);
}

void Q_RPTS::move(Towards direction, By steps) {
    const int row = lstQ_Rpts->currentRow();
    const bool isUp = direction == Towards::Up;
    const int end = isUp ? 0 : int(favorites_.size()) - 1;
    if (row < 0)
        return asking().tell("NO REPORT SELECTED",
                             "No report is selected.  Add an item or select an item to be moved.",
                             Icon::Stop);
    if (row == end)
        return asking().tell(
            "UNABLE TO MOVE",
            isUp ? "The selected item is already first in the list.  Select another item to move."
                 : "The selected item is already last in the list.  Select another item to move.",
            Icon::Stop);
    const int place = steps == By::All ? end : row + (isUp ? -1 : 1);
    favorites_.move(row, place);
    keepList(place);
}

void Q_RPTS::remove() {
    if (lstQ_Rpts->currentRow() < 0)
        return asking().tell("NO REPORT SELECTED",
                             "No report is selected.  Add an item or select an item to be deleted.",
                             Icon::Stop);
    favorites_.removeAt(lstQ_Rpts->currentRow());
    keepList(-1);
}

void Q_RPTS::removeAll() {
    if (!asking().agree("CONFIRM DELETE ALL",
                        "Are you sure you want to delete all of the reports from the list?"))
        return;
    favorites_.clear();
    keepList(-1);
}

void Q_RPTS::sort() {
    if (!asking().agree(
            "CONFIRM SORT",
            "Are you sure you want to sort the favorite reports list in alphabetical order?"))
        return;
    std::ranges::stable_sort(favorites_, {},
                             [](const Favorite& one) { return one.caption.toUpper(); });
    keepList(0);
}

}  // namespace shell
