// The File Listing: the usual way to a client file, and the place where the list and the files in it
// are looked after.
#pragma once

#include "classes/a_form.h"
#include "classes/controls/a_pathbox.h"
#include "classes/lists/a_grid.h"
#include "classes/lists/shown_rows.h"
#include "classes/toolbars.h"
#include "clientfiles/listing/file_list_table.h"
#include "clientfiles/listing/list_layout.h"

namespace clientfiles {

void filelist();  // the command: shows the screen, then selects what was chosen there

class FILELIST : public classes::a_form, public classes::FileListing {
   public:
    explicit FILELIST(FileListTable& list);
    ~FILELIST() override;  // saves its layout

    QString lcFileSelected;  // the stem that is to be selected; empty: none
    bool llShowClientInfoScreen = true;

    void select() override;
    void add() override;
    void remove() override;
    void newFile() override;
    void refresh_list() override;
    void print_list() override;
    void FL_COPYFILE() override;
    void FL_DELETEFILE() override;
    void renameFile() override;
    void saveAs() override;
    void cancel() override { release(); }

   private:
    void placeControls();
    QLayout* topLine();
    QLayout* bottomLine();
    void connectGrid();
    void shown() override;

    void readAtFirst();
    // Reads the list again. The first of these files that is in it is highlighted, else its first row.
    void redraw(const QStringList& stems);
    // That file is highlighted, or the same one. When a colleague has removed it, none is, since the next command is
    // meant for it.
    void redrawHere(const QString& preferred = {});
    // When the person has removed it himself: the next one, or the last.
    void redrawWithout();
    QStringList stemsFromHere() const;
    ListedFile current() const;
    ListedFile currentOnDisk();
    void showCurrent();
    void set_sortby(int lnNewSortBy);
    bool keyPressed(int column, const QKeyEvent& key);

    bool hasFiles(const QString& doWhat) const;  // says so when it hasn't
    bool hasCurrent(const QString& doWhat) const;
    bool isThere(const QString& lcDoWhat);
    void addFolder(const QString& folder, bool withSubfolders);
    void removeFolder(const QString& folder);
    void refreshFully(FileListTable::Folders folders);

    void changeQuickRefresh();
    void restoreDefaults();
    void findMyFiles();

    FileListTable& list_;
    tables::RowList rows_;
    ListLayout layout_ = ListLayout::load();
    int sortby = 1;
    bool restore_defaults = false;
    bool isArranged_ = false;  // the grid has got its layout

    classes::ShownRows model_;
    classes::a_grid* const grdFiles;
    classes::a_combobox* const cboSortBy;
    classes::a_checkbox* const chkQuickRefresh;
    classes::a_pathbox *const txtFileName, *const txtFolder;
};

}  // namespace clientfiles
