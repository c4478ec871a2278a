// In the place of the system's desktop while it lives: notes what it is asked for, and opens nothing.
#pragma once

#include "platform/desktop.h"

class NotedDesktop : public platform::Desktop {
   public:
    NotedDesktop() : before_(platform::setDesktop(this)) {}
    ~NotedDesktop() override { platform::setDesktop(before_); }

    QStringList asked;  // "open FILE", "show FILE", "folder FOLDER", "start PROGRAM ARGUMENTS"
    int result = platform::Opened;
    bool hasOffice = true;

    int open(const QString& target) override { return asked += "open " + target, result; }
    void showFile(const QString& file) override { asked += "show " + file; }
    void showFolder(const QString& folder) override { asked += "folder " + folder; }
    bool start(const QString& program, const QStringList& arguments, const QString&) override {
        asked += (QStringList{"start", program} + arguments).join(' ');
        return platform::isOpened(result);
    }
    bool isInstalled(Office) override { return hasOffice; }

   private:
    platform::Desktop* const before_;
};
