#include "classes/controls/a_topics.h"

#include <QHash>
#include <QStyledItemDelegate>

#include "classes/lists/marked_row.h"
#include "core/asking.h"
#include "core/configuration/installation.h"
#include "core/configuration/settings.h"
#include "tables/cursor.h"

namespace classes {

namespace {

constexpr int Page = Qt::UserRole;

// Topics stand as far apart as the rows of a list.
class Roomy : public QStyledItemDelegate {
   public:
    using QStyledItemDelegate::QStyledItemDelegate;
    QSize sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const override {
        return QStyledItemDelegate::sizeHint(option, index) +
               QSize(0, option.fontMetrics.height() / 2);
    }
};

}  // namespace

a_topics::a_topics(const char* name, a_pageframe& pages, QLabel& heading)
    : a_tree(name), pages_(pages), heading_(heading) {
    setItemDelegate(new Roomy(this));
    keepCurrentRowMarked(*this);
    pages.hideTabs();
    connect(this, &QTreeWidget::currentItemChanged, this, [this](QTreeWidgetItem* item) {
        if (item) choose(*item);
    });
}

QSize a_topics::sizeHint() const { return {fontMetrics().averageCharWidth() * 34, 260}; }

void a_topics::fill(const tables::Table& topics, const QString& topic) {
    const tables::Field &key = topics.field("KEY"), &parent = topics.field("PARENT"),
                        &text = topics.field("TEXT"), &expanded = topics.field("EXPANDED"),
                        &selected = topics.field("SELECTED"), &page = topics.field("PAGE");
    QTreeWidgetItem* current = nullptr;
    {
        const QSignalBlocker notYet(this);
        clear();
        struct Topic {
            QTreeWidgetItem* item;
            bool isExpanded;
        };
        QHash<QString, Topic> known;
        for (tables::Cursor row(topics); row.next();) {
            const tables::Record& record = row.record();
            auto* item = new QTreeWidgetItem({record.text(text).trimmed()});
            item->setData(0, Page, int(record.integer(page)));
            const Topic above = known.value(record.text(parent).trimmed());
            if (above.item) {
                above.item->addChild(item);
                above.item->setExpanded(above.isExpanded);
            } else {
                addTopLevelItem(item);
            }
            known.insert(record.text(key).trimmed(), {item, record.flag(expanded)});
            if (topic.isEmpty() ? record.flag(selected) : item->text(0) == topic) current = item;
        }
    }
    if (current) setCurrentItem(current);
}

void a_topics::showTopic(const QString& topic) {
    for (QTreeWidgetItem* item : findItems(topic, Qt::MatchExactly | Qt::MatchRecursive))
        return setCurrentItem(item);
}

void a_topics::showPage(int page) {
    for (QTreeWidgetItemIterator item(this); *item; ++item)
        if ((*item)->data(0, Page).toInt() == page) return setCurrentItem(*item);
}

void a_topics::choose(QTreeWidgetItem& item) {
    const QTreeWidgetItem& shown = !item.parent() && item.childCount() ? *item.child(0) : item;
    heading_.setText(shown.text(0));
    const int page = shown.data(0, Page).toInt();
    if (page >= 1 && page <= pages_.count()) return pages_.setActivePage(page);
    core::asking().tell(
        "INVALID PAGE",
        core::settings().glDevelopment
            ? QString("Invalid page number in configuration tree.  The page numbers in the tree "
                      "table do not match the number of pages on the form.")
            : QString("Invalid page number in configuration tree.  Write down this message and "
                      "contact Halvik (%1) to correct this problem.")
                  .arg(core::installationSetting("Maker/Telephone")),
        core::Icon::None);
}

}  // namespace classes
