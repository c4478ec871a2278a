// During a full refresh: is this file, which is gone from another folder, to be taken off the list?
#pragma once

#include "clientfiles/listing/file_list_table.h"
#include "clientfiles/listing/refresh_question.h"

namespace clientfiles {

struct FILELIST_ASK2REMOVE : RefreshQuestion {
    FILELIST_ASK2REMOVE(Ask& lnAsk2Remove, const ListedFile& file);
    bool llOk2Remove() const { return isAgreed(); }
};

}  // namespace clientfiles
