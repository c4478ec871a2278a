// The Quick Access pane: the client's details, favourite reports and recent clients, one click away.
// It is docked at an edge of the main window or floats, and remembers where it was.
#pragma once

#include <QDockWidget>
#include <functional>

#include "shell/quick_access_tree.h"

class QMainWindow;
class QPushButton;
class QTreeWidget;
class QTreeWidgetItem;

namespace shell {

class QUICK_ACCESS : public QDockWidget {
    Q_OBJECT

   public:
    // Both come back when the command has ended. The pane may be released in the meantime.
    struct Commands {
        std::function<void(const QString& optionCommand)> launch;
        std::function<void()> moreOptions;
    };
    // Makes it and puts it where gnQAOpen says; nothing when that says "not at all".
    static QUICK_ACCESS* open(QMainWindow& window, Commands commands);

    void load_treeview();
    void refresh_from_config();  // after the configuration was stored; may release it
    void release();              // saves its place and size, and deletes it soon

   protected:
    bool eventFilter(QObject* receiver, QEvent* event) override;

   private:
    QUICK_ACCESS(QMainWindow& window, Commands commands);

    void placeAsSaved();
    void floatAsSaved();
    void dockAt(int position, int height = 0);
    int dockPosition() const;
    void layOut();
    void regainSize();

    void fillTree();
    std::vector<TreeRow> rows() const;
    void clicked(QTreeWidgetItem* node);
    // By keys, one report is often followed by the next.
    enum class Comes { Anywhere, BackToIt };
    void click_launch(const QTreeWidgetItem* node, Comes cursor = Comes::Anywhere);
    void toggleDisplay();
    void later(std::function<void()> command, Comes cursor = Comes::Anywhere);
    void returnCursor(const QVariant& key);

    QMainWindow& window_;
    const Commands commands_;
    QTreeWidget* const oleTree;
    QPushButton* const lblDisplay;
    QPushButton* const lblOptions;
    int lnlastwidth = 0;
};

}  // namespace shell
