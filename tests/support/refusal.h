#pragma once

#include <gtest/gtest.h>

#include "tables/error.h"

namespace tables {

// Why `work` was refused; it fails the test when nothing was.
template <class Work>
Trouble refusal(Work&& work) {
    try {
        work();
    } catch (const TableError& error) {
        return error.trouble;
    }
    ADD_FAILURE() << "nothing was refused";
    return Trouble::Failed;
}

}  // namespace tables
