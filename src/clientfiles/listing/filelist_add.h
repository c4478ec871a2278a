// Asks what is to be added to the File Listing: a profile, or a folder.
#pragma once

#include "clientfiles/listing/file_list_table.h"
#include "clientfiles/listing/list_dialog.h"

namespace clientfiles {

class FILELIST_ADD : public FileOrFolderDialog {
   public:
    enum Option { File = 1, Folder, WithSubfolders };
    explicit FILELIST_ADD(const FileListTable& list);

   private:
    void optionChanged() override;
    void choose() override;
    void chooseFile();
    void tellNothingChosen() override;

    const FileListTable& list_;
};

}  // namespace clientfiles
