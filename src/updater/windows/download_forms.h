// The windows of a download. None of them can be closed, or takes a key.
#pragma once

#include "updater/windows/updater_base.h"

namespace updater {

class DownloadWindow : public xfrm {
   public:
    virtual void showBytes(qint64 lnBytes) = 0;

   protected:
    DownloadWindow(QWidget* parent, qint64 lnFileSize);
    double partOfFile(qint64 bytes) const { return double(bytes) / double(lnFileSize); }
    void drawBar(qint64 bytes);

    const qint64 lnFileSize;
    xshp* const shpOutline;
    xshp* const shpBar;
    xtxt* const txtBytes;
    xtxt* const txtFileSize;
};

class PROGRESS2 : public DownloadWindow {
   public:
    PROGRESS2(QWidget* parent, qint64 fileSize);
    void showBytes(qint64 lnBytes) override;

   private:
    xtxt* const txtPercent;
};

// That of the older routine. Its bar is one step behind.
class Progress : public DownloadWindow {
   public:
    Progress(QWidget* parent, qint64 fileSize);
    void showBytes(qint64 lnBytes) override;

   private:
    qint64 bytesBefore_ = 0;
};

struct CONNECT : xfrm {
    explicit CONNECT(QWidget* parent);
};

}  // namespace updater
