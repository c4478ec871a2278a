#include "shell/quick_access.h"

#include <QGuiApplication>
#include <QKeyEvent>
#include <QLayout>
#include <QMainWindow>
#include <QPointer>
#include <QScreen>
#include <QStyledItemDelegate>

#include "classes/controls/a_tree.h"
#include "classes/controls/buttons.h"
#include "classes/look.h"
#include "classes/pictures.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "core/client/selection.h"
#include "core/configuration/configuration.h"
#include "core/configuration/settings.h"

namespace shell {

using core::settings;

namespace {

enum Opening { AsSaved = 1, OnTheRight, OnTheLeft, NotAtAll };  // gnQAOpen
enum Position { Floating = -1, Top, Left, Right, Bottom };      // gnQADock
constexpr Qt::DockWidgetArea DockAreas[] = {Qt::TopDockWidgetArea, Qt::LeftDockWidgetArea,
                                            Qt::RightDockWidgetArea, Qt::BottomDockWidgetArea};
constexpr QSize DesignedSize(300, 400);
constexpr int LeastRoom = 20;  // above the lower link, for anything to be shown
constexpr int LeastUseful = 120;

constexpr int KeyRole = Qt::UserRole, LaunchRole = Qt::UserRole + 1;

QVariant keyOf(const QTreeWidgetItem* node) { return node ? node->data(0, KeyRole) : QVariant(); }

// Entries have some air between them, and groups some more.
struct RoomyRows : QStyledItemDelegate {
    using QStyledItemDelegate::QStyledItemDelegate;
    QSize sizeHint(const QStyleOptionViewItem& option, const QModelIndex& row) const override {
        return {0, option.fontMetrics.height() + (row.parent().isValid() ? 8 : 16)};
    }
};

class LaunchTree : public classes::a_tree {
   public:
    LaunchTree() : a_tree("oleTree") {
        setRootIsDecorated(false);
        setIndentation(34);
        setFrameShape(NoFrame);
        setItemDelegate(new RoomyRows(this));
        const auto showArrow = [](QTreeWidgetItem* group) {
            group->setIcon(0, classes::picture(group->isExpanded() ? "openarrow" : "closedarrow"));
        };
        connect(this, &QTreeWidget::itemExpanded, showArrow);
        connect(this, &QTreeWidget::itemCollapsed, showArrow);
    }

    std::function<void(QTreeWidgetItem*)> entered;  // the Enter key on it

   protected:
    // Never a second click: the first may have launched a client and put another one in his line.
    void mouseDoubleClickEvent(QMouseEvent* event) override {
        QTreeWidgetItem* node = itemAt(event->position().toPoint());
        if (node && event->button() == Qt::LeftButton) emit itemDoubleClicked(node, 0);
    }
    void keyPressEvent(QKeyEvent* event) override {
        const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
        if (isEnter && currentItem())
            entered(currentItem());
        else
            QTreeWidget::keyPressEvent(event);
    }
};

int savedOr(int saved, int above, int below, int otherwise) {
    return saved > above && saved < below ? saved : otherwise;
}

}  // namespace

QUICK_ACCESS* QUICK_ACCESS::open(QMainWindow& window, Commands commands) {
    return settings().gnQAOpen == NotAtAll ? nullptr
                                           : new QUICK_ACCESS(window, std::move(commands));
}

QUICK_ACCESS::QUICK_ACCESS(QMainWindow& window, Commands commands)
    : QDockWidget(&window),
      window_(window),
      commands_(std::move(commands)),
      oleTree(new LaunchTree),
      lblDisplay(new classes::a_hyperlink("lblDisplay", {})),
      lblOptions(new classes::a_hyperlink("lblOptions", "More Options")) {
    setObjectName("QUICK_ACCESS");
    setFeatures(DockWidgetMovable | DockWidgetFloatable);
    toggleViewAction()->setVisible(false);       // only the configuration closes it
    setAttribute(Qt::WA_ShowWithoutActivating);  // afloat, it leaves the keys to the main window
    auto* content = new QWidget;
    content->setBackgroundRole(QPalette::Base);
    content->setAutoFillBackground(true);
    content->setMinimumWidth(100);
    for (QWidget* part : std::initializer_list<QWidget*>{oleTree, lblDisplay, lblOptions})
        part->setParent(content);
    setWidget(content);
    content->installEventFilter(this);

    connect(oleTree, &QTreeWidget::itemClicked, this, &QUICK_ACCESS::clicked);
    connect(oleTree, &QTreeWidget::itemDoubleClicked, this, [this](QTreeWidgetItem* node) {
        if (settings().gnQAClick == 2) click_launch(node);
    });
    static_cast<LaunchTree*>(oleTree)->entered = [this](QTreeWidgetItem* node) {
        node->parent() ? click_launch(node, Comes::BackToIt) : clicked(node);
    };
    connect(lblDisplay, &QPushButton::clicked, this, &QUICK_ACCESS::toggleDisplay);
    connect(this, &QDockWidget::dockLocationChanged, this, &QUICK_ACCESS::regainSize,
            Qt::QueuedConnection);  // it has its new place then
    connect(lblOptions, &QPushButton::clicked, this, [this] { later(commands_.moreOptions); });

    if (settings().gnQAOpen == AsSaved)
        placeAsSaved();
    else
        dockAt(settings().gnQAOpen == OnTheLeft ? Left : Right);
    show();
    window_.layout()->activate();  // texts are fitted to the width that it really gets
    load_treeview();
}

void QUICK_ACCESS::placeAsSaved() {
    if (settings().gnQADock < Top) return floatAsSaved();
    dockAt(settings().gnQADock <= Bottom ? settings().gnQADock : Right,
           savedOr(settings().gnQAHeight, lblOptions->sizeHint().height() + LeastRoom,
                   window_.height(), DesignedSize.height()));
}

void QUICK_ACCESS::floatAsSaved() {
    const core::Settings& saved = settings();
    const QRect displays = QGuiApplication::primaryScreen()->virtualGeometry();
    const QSize size(savedOr(saved.gnQAWidth, 0, displays.width(), DesignedSize.width()),
                     savedOr(saved.gnQAHeight, 0, displays.height(), DesignedSize.height()));
    QPoint place(saved.gnQALeft, saved.gnQATop);
    if (!displays.contains(place))
        place = window_.geometry().topLeft() +
                QPoint(std::max(0, window_.width() - size.width() - 20), 0);
    window_.addDockWidget(DockAreas[Right], this);  // where a double click takes it
    setFloating(true);
    setGeometry({place, size});
}

void QUICK_ACCESS::dockAt(int position, int height) {
    window_.addDockWidget(DockAreas[position], this);
    setFloating(false);
    if (position == Top || position == Bottom)
        window_.resizeDocks({this}, {height}, Qt::Vertical);
    else
        window_.resizeDocks(
            {this},
            {savedOr(settings().gnQAWidth, LeastUseful, window_.width(), DesignedSize.width())},
            Qt::Horizontal);
}

// At the edge to which it was dragged, it would be no larger than it must.
void QUICK_ACCESS::regainSize() {
    if (isFloating()) return;
    const int position = dockPosition();
    if (position == Top || position == Bottom) {
        if (height() < LeastUseful)
            window_.resizeDocks({this}, {std::min(DesignedSize.height(), window_.height() / 3)},
                                Qt::Vertical);
    } else if (width() < LeastUseful) {
        window_.resizeDocks({this}, {DesignedSize.width()}, Qt::Horizontal);
    }
}

int QUICK_ACCESS::dockPosition() const {
    if (isFloating()) return Floating;
    const auto* area =
        std::ranges::find(DockAreas, window_.dockWidgetArea(const_cast<QUICK_ACCESS*>(this)));
    return area == std::end(DockAreas) ? Right : int(area - DockAreas);
}

void QUICK_ACCESS::refresh_from_config() {
    const int opening = settings().gnQAOpen;
    if (opening == NotAtAll) return release();
    if (opening == OnTheRight && dockPosition() != Right) dockAt(Right);
    if (opening == OnTheLeft && dockPosition() != Left) dockAt(Left);
    load_treeview();
}

void QUICK_ACCESS::release() {
    core::Settings& saved = settings();
    saved.gnQADock = dockPosition();
    saved.gnQAHeight = height();
    saved.gnQAWidth = width();
    saved.gnQATop = geometry().top();
    saved.gnQALeft = geometry().left();
    window_.removeDockWidget(this);
    setParent(nullptr);  // whoever looks for it in the window finds none from now on
    deleteLater();
    core::putInConfiguration({{"QADOCK", tables::valueOf(saved.gnQADock)},
                              {"QAHEIGHT", tables::valueOf(saved.gnQAHeight)},
                              {"QAWIDTH", tables::valueOf(saved.gnQAWidth)},
                              {"QATOP", tables::valueOf(saved.gnQATop)},
                              {"QALEFT", tables::valueOf(saved.gnQALeft)}});
}

bool QUICK_ACCESS::eventFilter(QObject* receiver, QEvent* event) {
    if (receiver == widget() && event->type() == QEvent::Resize) layOut();
    return QDockWidget::eventFilter(receiver, event);
}

void QUICK_ACCESS::layOut() {
    constexpr int Gap = 5, Indent = 10;
    const QSize room = widget()->size();
    QFont type = font();
    type.setPointSize(height() < 450 || width() < 250 ? 8 : 9);
    widget()->setFont(type);

    const int link = lblOptions->sizeHint().height();
    for (QWidget* part : std::initializer_list<QWidget*>{oleTree, lblDisplay, lblOptions})
        part->setVisible(room.height() > link + LeastRoom);
    oleTree->setGeometry(0, 0, room.width(), std::max(0, room.height() - 2 * link - 3 * Gap));
    lblDisplay->setGeometry({{Indent, room.height() - 2 * (link + Gap)}, lblDisplay->sizeHint()});
    lblOptions->setGeometry({{Indent, room.height() - link - Gap}, lblOptions->sizeHint()});
    // No file is touched while somebody drags its edge.
    if (std::exchange(lnlastwidth, room.width()) != room.width()) fillTree();
}

std::vector<TreeRow> QUICK_ACCESS::rows() const {
    return treeRows([this](const QString& text) {
        return oleTree->fontMetrics().horizontalAdvance(text) <= oleTree->width() - 50;
    });
}

void QUICK_ACCESS::load_treeview() {
    completeRecentClients();
    fillTree();
    load_tree_dbf(rows());
}

void QUICK_ACCESS::fillTree() {
    oleTree->clear();
    QFont bold;  // all else of it is the tree's
    bold.setBold(true);
    QHash<QString, QTreeWidgetItem*> groups;
    for (const TreeRow& row : rows()) {
        const bool isGroup = row.PARENT == TreeRow::NoParent;
        auto* node = new QTreeWidgetItem(
            isGroup ? oleTree->invisibleRootItem() : groups.value(row.PARENT), {row.TEXT});
        node->setData(0, KeyRole, row.KEY);
        node->setData(0, LaunchRole, row.LAUNCH);
        if (!isGroup) continue;
        groups.insert(row.KEY, node);
        node->setFont(0, bold);
        node->setIcon(0, classes::picture(row.EXPANDED ? "openarrow" : "closedarrow"));
        node->setExpanded(row.EXPANDED);
    }
    lblDisplay->setText(settings().gnQAName == 1 ? "Show file names" : "Show company names");
    lblDisplay->adjustSize();
}

void QUICK_ACCESS::clicked(QTreeWidgetItem* node) {
    if (!node->parent())
        node->setExpanded(!node->isExpanded());
    else if (settings().gnQAClick == 1)
        click_launch(node);
}

void QUICK_ACCESS::click_launch(const QTreeWidgetItem* node, Comes cursor) {
    if (!node->parent()) return;
    const bool needsClient = keyOf(node->parent()) != TreeRow::RecentClients;
    const QString command = node->data(0, LaunchRole).toString();
    const auto run = [needsClient, command, launch = commands_.launch] {
        if (!needsClient || core::selectedClient().glFileSelected) return launch(command);
        core::asking().tell(
            "OPTION REQUIRES A FILE!",
            "This option requires you to have a file selected.\n\nTo select a file, click on the "
            "OPEN icon in the toolbar or select OPEN from the FILE menu.\n\nTo create a file, "
            "click on the NEW icon in the toolbar or select NEW from the FILE menu.",
            core::Icon::Stop);
    };
    later(run, cursor);
}

// Not within the click: a command fills the tree anew, and may release the whole pane.
void QUICK_ACCESS::later(std::function<void()> command, Comes cursor) {
    const auto run = [command = std::move(command), cursor, pane = QPointer(this)] {
        if (!pane) return;
        const bool wasFloating = pane->isFloating();
        const QRect place = pane->geometry();
        const QVariant key = keyOf(pane->oleTree->currentItem());
        command();
        if (!pane) return;
        if (wasFloating && pane->isFloating()) pane->setGeometry(place);
        if (cursor == Comes::BackToIt) pane->returnCursor(key);
    };
    QMetaObject::invokeMethod(&window_, run, Qt::QueuedConnection);
}

// But not to a recent client, since these have changed their places.
void QUICK_ACCESS::returnCursor(const QVariant& key) {
    for (QTreeWidgetItemIterator node(oleTree); *node; ++node)
        if (keyOf(*node) == key && keyOf((*node)->parent()) != TreeRow::RecentClients)
            oleTree->setCurrentItem(*node, 0, QItemSelectionModel::NoUpdate);
    oleTree->setFocus();
}

void QUICK_ACCESS::toggleDisplay() {
    const int other = settings().gnQAName == 1 ? 2 : 1;
    core::putInConfiguration({{"QANAME", tables::valueOf(other)}});
    settings().gnQAName = other;
    load_treeview();
}

}  // namespace shell
