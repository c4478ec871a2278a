#include "exchange/wizards.h"

#include <QGridLayout>

#include "classes/look.h"
#include "core/client/selected_client.h"
#include "core/files.h"

namespace exchange {

using namespace classes;

namespace {

// Its access key leads to its first part, also where Tab passes that by.
class Section : public QGroupBox {
   public:
    Section(const QString& title, QWidget* first) : QGroupBox(title), first_(first) {}

   protected:
    bool event(QEvent* event) override {
        if (event->type() != QEvent::Shortcut) return QGroupBox::event(event);
        first_->setFocus(Qt::ShortcutFocusReason);
        return true;
    }

   private:
    QWidget* const first_;
};

}  // namespace

WizardStep::Look stepLook(const char* name, const QString& caption, const QString& heading) {
    return {name, caption, heading, {}, WizardStep::Buttons::Previous};
}

QWidget* besideEachOther(std::initializer_list<QWidget*> parts) {
    auto* container = new a_container("");
    auto* line = new QHBoxLayout(container);
    line->setContentsMargins(RoomToRound);
    for (QWidget* part : parts)
        line->addWidget(part, part == *parts.begin() ? 1 : 0);
    return container;
}

QGroupBox* section(const QString& title, std::initializer_list<QWidget*> parts) {
    auto* frame = new Section(title, *parts.begin());
    auto* lines = new QVBoxLayout(frame);
    for (QWidget* part : parts)
        lines->addWidget(part, 0, part->inherits("QPushButton") ? Qt::AlignLeft : Qt::Alignment());
    lines->addStretch();
    return frame;
}

QWidget* inColumns(const QStringList& headings, const std::vector<std::vector<QWidget*>>& rows) {
    auto* container = new a_container("");
    auto* grid = new QGridLayout(container);
    grid->setContentsMargins(RoomToRound);
    grid->setHorizontalSpacing(2 * look::Gap);
    for (int column = 0; column < headings.size(); ++column) {
        auto* heading = new a_label(headings[column]);
        heading->setFont(look::bold(heading->font()));
        grid->addWidget(heading, 0, column);
    }
    int line = headings.isEmpty() ? 0 : 1;
    for (const std::vector<QWidget*>& row : rows) {
        for (int column = 0; column < std::ssize(row); ++column)
            if (row[column]) grid->addWidget(row[column], line, column, Qt::AlignLeft);
        ++line;
    }
    return container;
}

BookChoice bookChoice(const QString& title, const QByteArray& boxName, const char* buttonName) {
    BookChoice choice{new QGroupBox(title), {}};
    auto* grid = new QGridLayout(choice.frame);
    auto* all = new a_commandbutton(buttonName, "Select &All");
    for (int n = 1; n <= choice.boxes.count; ++n) {
        const bool isKept = n <= core::selectedClient().gnNO_BOOKS;
        auto* box = choice.boxes[n] =
            new a_checkbox(boxName + QByteArray::number(n),
                           isKept ? bookCaption(n).replace("&", "&&") : QString("Book %1").arg(n));
        box->setEnabled(isKept);
        grid->addWidget(box, n - 1, 0);
        QObject::connect(all, &QPushButton::clicked, box, [=] { box->setEntry(isKept); });
    }
    grid->addWidget(all, 0, 1, 2, 1, Qt::AlignRight | Qt::AlignTop);
    return choice;
}

bool acceptsFileName(a_textbox& box) {
    if (core::FNAME_OK(box.text())) return true;
    core::asking().tell("FILENAME CONTAINS INVALID CHARACTERS!",
                        "The new filename you entered contains one or more of the following "
                        "invalid characters: \n\n\\ / : * ? \" < > | .",
                        core::Icon::Stop);
    box.setFocus();
    return false;
}

QString bookCaption(int book) {
    const core::SelectedClient& client = core::selectedClient();
    return client.gcBT[book] + " - " + client.gcBTD[book].trimmed();
}

}  // namespace exchange
