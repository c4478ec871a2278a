// How often files are opened or read meanwhile. On a network share each time can be felt.
#pragma once

#include <functional>

#include "tables/storage/on_read.h"

inline int readsDuring(const std::function<void()>& work) {
    int reads = 0;
    tables::onRead = [&reads](const QString&) { ++reads; };
    work();
    tables::onRead = nullptr;
    return reads;
}
