// The sets of group codes that ship with the program: one for the transfer to Brevant, and the lines of
// the common tax returns. Both functions throw TableError when their table is missing.
#pragma once

#include "accounts/group_codes.h"

namespace accounts {

struct ReadyMadeSet {
    int NUM;
    QString PROMPT;  // proposed as the name of the client's set
    QString FORM;    // what it is meant for

    QString caption() const { return PROMPT + " - " + FORM; }
};
std::vector<ReadyMadeSet> readyMadeSets();  // by their numbers

// Its codes and sub-group codes, in the order of the form.
std::vector<GroupCode> readyMadeCodes(int NUM);

}  // namespace accounts
