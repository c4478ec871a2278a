// Both an account and its client have a supporting document: which one is to be opened? The window
// blocks nothing. It stays until it is closed, or the screen is that it belongs to.
//
//     (new FILE_SELECT_EXT_DOC(this, accountDocument, clientDocument))->show();
#pragma once

#include <QDialog>

namespace clientfiles {

class FILE_SELECT_EXT_DOC : public QDialog {
    Q_OBJECT

   public:
    FILE_SELECT_EXT_DOC(QWidget* screen, const QString& accountDocument,
                        const QString& clientDocument);
};

}  // namespace clientfiles
