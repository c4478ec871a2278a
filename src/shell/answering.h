// The windows of core::Asking, with what the main window has of them.
#pragma once

#include "classes/messages/windows.h"

namespace shell {

class MainWindow;

class Answering : public classes::Windows {
   public:
    explicit Answering(MainWindow& window);

    bool FILE_ASK2UPDATE(const QString& stem) override;
    void FILE_CLIENT_INFORMATION() override;
    bool FILE_ARCHIVE_TEMP_MSG() override;
    void showStatusPanel(bool visible) override;
    void updateStatusPanel() override;

   private:
    MainWindow& window_;
};

}  // namespace shell
