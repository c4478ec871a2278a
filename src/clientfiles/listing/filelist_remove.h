// Asks what is to be removed from the File Listing: the highlighted file, or those of a folder.
#pragma once

#include "clientfiles/listing/file_list_table.h"
#include "clientfiles/listing/list_dialog.h"

namespace clientfiles {

class FILELIST_REMOVE : public FileOrFolderDialog {
   public:
    enum Option { File = 1, Folder };
    FILELIST_REMOVE(const FileListTable& list, const QString& highlighted);

   private:
    void optionChanged() override;
    void choose() override;
    void tellNothingChosen() override;

    const FileListTable& list_;
    const QString highlighted_;  // its stem
};

}  // namespace clientfiles
