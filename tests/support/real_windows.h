// The program's own message boxes, choosers and notices, without its screens and status panel.
#pragma once

#include "classes/messages/windows.h"

struct RealWindows : classes::Windows {
    using Windows::Windows;
    bool FILE_ASK2UPDATE(const QString&) override { return false; }
    void FILE_CLIENT_INFORMATION() override {}
    bool FILE_ARCHIVE_TEMP_MSG() override { return false; }
    void showStatusPanel(bool) override {}
    void updateStatusPanel() override {}
};
