#include "transactions/cash/payee_box.h"

#include <QApplication>
#include <QKeyEvent>

#include "classes/controls/pop_up.h"

namespace transactions {

namespace {

constexpr int PayeeWidth = 40;
constexpr int MostOffers = 8;

}  // namespace

PayeeBox::PayeeBox(const char* name) : a_textbox(name, PayeeWidth) {
    connect(this, &QLineEdit::textEdited, this, &PayeeBox::offer);
}

PayeeBox::~PayeeBox() { delete lstPayees; }

// No window of its own, which would take the keys that are typed ahead, and swallow the next click.
void PayeeBox::makeList() {
    lstPayees = new QListWidget(window());
    lstPayees->setObjectName("lstPayees");
    lstPayees->setFocusPolicy(Qt::NoFocus);
    lstPayees->setUniformItemSizes(true);
    lstPayees->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    lstPayees->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    connect(lstPayees, &QListWidget::clicked, this, [this](const QModelIndex& offer) {
        pick(offer.row());
        withdraw();
    });
}

void PayeeBox::offer() {
    typed_ = text();
    const QStringList offers = payees_.offers(typed_, MostOffers);
    if (offers.isEmpty() || offers == QStringList(typed_)) return withdraw();
    if (!lstPayees) makeList();
    lstPayees->setFont(font());
    lstPayees->clear();
    lstPayees->addItems(offers);
    const QSize size(
        width(), lstPayees->sizeHintForRow(0) * int(offers.size()) + 2 * lstPayees->frameWidth());
    const QPoint place = classes::popUpPlaceAside({mapToGlobal(QPoint()), this->size()}, size,
                                                  classes::popUpRoom(*this));
    lstPayees->setGeometry({window()->mapFromGlobal(place), size});
    lstPayees->show();
    lstPayees->raise();
    qApp->installEventFilter(this);
}

void PayeeBox::pick(int row) {
    lstPayees->setCurrentRow(row);
    put(row < 0 ? typed_ : lstPayees->item(row)->text());
}

void PayeeBox::withdraw() {
    qApp->removeEventFilter(this);
    if (lstPayees) lstPayees->hide();
}

bool PayeeBox::eventFilter(QObject* receiver, QEvent* event) {
    const auto* clicked = qobject_cast<const QWidget*>(receiver);
    if (event->type() == QEvent::MouseButtonPress && clicked && clicked != this &&
        clicked != lstPayees && !(lstPayees && lstPayees->isAncestorOf(clicked)))
        withdraw();
    return a_textbox::eventFilter(receiver, event);
}

void PayeeBox::keyPressEvent(QKeyEvent* event) {
    // The offers go by themselves when a name is complete, and Esc may still be meant for them.
    if (!isOffering() && event->key() == Qt::Key_Escape && !isReadOnly()) return;
    if (!isOffering()) return a_textbox::keyPressEvent(event);
    switch (event->key()) {
        case Qt::Key_Down:
            return pick(std::min(lstPayees->currentRow() + 1, lstPayees->count() - 1));
        case Qt::Key_Up:
            return pick(std::max(lstPayees->currentRow() - 1, -1));
        case Qt::Key_Escape:
            pick(-1);
            return withdraw();
        default:
            a_textbox::keyPressEvent(event);
    }
}

void PayeeBox::focusOutEvent(QFocusEvent* event) {
    withdraw();
    a_textbox::focusOutEvent(event);
}

}  // namespace transactions
