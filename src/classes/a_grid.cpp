#include "classes/a_grid.h"

#include <QHeaderView>
#include <QKeyEvent>
#include <QPainter>

namespace classes {

namespace {

QFont bold(QFont font) {
    font.setBold(true);
    return font;
}

// Draws the caption of one column in bold.
class Header : public QHeaderView {
   public:
    explicit Header(QWidget* parent) : QHeaderView(Qt::Horizontal, parent) {
        setSectionsClickable(true);
        setStretchLastSection(true);
        setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter);
        setHighlightSections(false);
    }
    int sorted = -1;

   protected:
    void paintSection(QPainter* painter, const QRect& place, int section) const override;
};

void Header::paintSection(QPainter* painter, const QRect& place, int section) const {
    painter->save();
    if (section == sorted) painter->setFont(bold(painter->font()));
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

    fitFont();

    connect(horizontalHeader(), &QHeaderView::sectionClicked, this, &a_grid::headerClicked);
    connect(this, &QTableView::doubleClicked, this,
            [this](const QModelIndex& index) { emit rowChosen(index.row()); });
}

void a_grid::setModel(QAbstractItemModel* model) {
    QTableView::setModel(model);
    const QFontMetrics header(bold(font()));
    for (int column = 0; model && column < model->columnCount(); ++column) {
        const QString caption = model->headerData(column, Qt::Horizontal).toString();
        const int characters = model->headerData(column, Qt::Horizontal, CharactersRole).toInt();
        setColumnWidth(column, 12 + std::max(header.horizontalAdvance(caption) * 11 / 10,
                                             characters * character_));
    }
    connect(selectionModel(), &QItemSelectionModel::currentRowChanged, this,
            [this](const QModelIndex& index) { emit rowChanged(index.row()); });
}

void a_grid::showSorted(int column) {
    static_cast<Header*>(horizontalHeader())->sorted = column;
    horizontalHeader()->viewport()->update();
}

void a_grid::goToRow(int row) {
    if (!model() || row < 0 || row >= model()->rowCount()) return;
    setCurrentIndex(model()->index(row, std::max(0, currentIndex().column())));
    scrollTo(currentIndex());
}

// The columns stay as wide as they were, in characters.
void a_grid::fitFont() {
    const int before = std::exchange(character_, fontMetrics().averageCharWidth());
    verticalHeader()->setDefaultSectionSize(fontMetrics().height() * 3 / 2);
    horizontalHeader()->setFont(font());
    for (int column = 0; model() && column < model()->columnCount(); ++column)
        setColumnWidth(column, columnWidth(column) * character_ / before);
}

void a_grid::changeEvent(QEvent* event) {
    QTableView::changeEvent(event);
    if (event->type() == QEvent::FontChange) fitFont();
}

QSize a_grid::sizeHint() const {
    return {character_ * 60, verticalHeader()->defaultSectionSize() * 14};
}

void a_grid::keyPressEvent(QKeyEvent* event) {
    if ((event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter) && currentRow() >= 0)
        emit rowChosen(currentRow());
    else
        QTableView::keyPressEvent(event);
}

}  // namespace classes
