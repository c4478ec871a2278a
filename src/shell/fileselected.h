// The status panel: which client is selected, and whether his books are in balance. It lies on the
// bare desk, which it fills, and shows all that on a sheet in its middle.
#pragma once

#include <QWidget>

#include "core/numbered.h"
#include "shell/file_info.h"

class QLabel;
class QLayout;

namespace shell {

class FILESELECTED : public QWidget {
    Q_OBJECT

   public:
    explicit FILESELECTED(QWidget* parent = nullptr);

    // Reads the selected client again, and names him in the caption of the window that the panel lies
    // in. One that cannot be reached stays selected; the panel says so, and nothing is asked.
    void update_file_info();
    void update_version_info();
    void center_form();

   signals:
    void updated();  // by update_file_info

   protected:
    void resizeEvent(QResizeEvent*) override { center_form(); }
    bool eventFilter(QObject* receiver, QEvent* event) override;

   private:
    struct BookLine {
        QLabel *txtBT, *txtBTD, *txtNIBS, *txtNIIS;
    };
    QLayout* heading();
    QLayout* books();
    QLayout* facts();
    QLayout* version();

    void showNothingBut(const QString& heading);
    void showClient(const FileInfo& info);
    void showBooks(const std::vector<FileInfo::Book>& books);

    QWidget* const sheet_;
    QLabel *lblClient, *txtYr_End, *lblOutOfBalance;
    core::Numbered<BookLine, 3> books_;
    QLabel *txtFolder, *txtNoAccounts, *txtLastModified, *txtLast_BU;
    QLabel *lblVersion, *txtLastUpdated;
};

}  // namespace shell
