// During a full refresh: is this file of the data folder, "ABC.B1", to be listed?
#pragma once

#include "clientfiles/listing/refresh_question.h"

namespace clientfiles {

struct FILELIST_ASK2ADD : RefreshQuestion {
    FILELIST_ASK2ADD(Ask& lnAsk2Add, const QString& lcZRVFile);
    bool llOk2Add() const { return isAgreed(); }
};

}  // namespace clientfiles
