#include "classes/a_grid.h"

#include <QHeaderView>
#include <QKeyEvent>
#include <QPainter>

namespace classes {

namespace {

// Draws the caption of one column in bold.
class Header : public QHeaderView {
   public:
    explicit Header(QWidget* parent) : QHeaderView(Qt::Horizontal, parent) {
        setSectionsClickable(true);
        setStretchLastSection(true);
        setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter);
        setHighlightSections(false);
    }
    int bold = -1;

   protected:
    void paintSection(QPainter* painter, const QRect& place, int section) const override;
};

void Header::paintSection(QPainter* painter, const QRect& place, int section) const {
    painter->save();
    QFont font = painter->font();
    font.setBold(section == bold);
    painter->setFont(font);
    QHeaderView::paintSection(painter, place, section);
    painter->restore();
}

}  // namespace

a_grid::a_grid(const char* name) {
    setObjectName(name);
    setHorizontalHeader(new Header(this));
    verticalHeader()->hide();
    setSelectionBehavior(SelectRows);
    setSelectionMode(SingleSelection);
    setEditTriggers(NoEditTriggers);
    setTabKeyNavigation(false);
    setWordWrap(false);
    setAlternatingRowColors(true);
    setVerticalScrollMode(ScrollPerItem);
    setHorizontalScrollMode(ScrollPerPixel);

    QPalette colours = palette();
    for (auto role : {QPalette::Highlight, QPalette::HighlightedText})
        colours.setColor(QPalette::Inactive, role, colours.color(QPalette::Active, role));
    setPalette(colours);

    connect(horizontalHeader(), &QHeaderView::sectionClicked, this, &a_grid::headerClicked);
    connect(this, &QTableView::doubleClicked, this,
            [this](const QModelIndex& index) { emit rowChosen(index.row()); });
}

void a_grid::setModel(QAbstractItemModel* model) {
    QTableView::setModel(model);
    connect(selectionModel(), &QItemSelectionModel::currentRowChanged, this,
            [this](const QModelIndex& index) { emit rowChanged(index.row()); });
}

void a_grid::showSorted(int column) {
    static_cast<Header*>(horizontalHeader())->bold = column;
    horizontalHeader()->viewport()->update();
}

void a_grid::goToRow(int row) {
    if (!model() || row < 0 || row >= model()->rowCount()) return;
    setCurrentIndex(model()->index(row, std::max(0, currentIndex().column())));
    scrollTo(currentIndex());
}

void a_grid::keyPressEvent(QKeyEvent* event) {
    if ((event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter) && currentRow() >= 0)
        emit rowChosen(currentRow());
    else
        QTableView::keyPressEvent(event);
}

}  // namespace classes
