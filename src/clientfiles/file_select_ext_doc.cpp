#include "clientfiles/file_select_ext_doc.h"

#include <QButtonGroup>
#include <QRadioButton>

#include "classes/controls.h"
#include "classes/controls/a_pathbox.h"
#include "classes/fields.h"
#include "classes/look.h"
#include "core/documents.h"

namespace clientfiles {

using namespace classes;

FILE_SELECT_EXT_DOC::FILE_SELECT_EXT_DOC(QWidget* screen, const QString& accountDocument,
                                         const QString& clientDocument)
    : QDialog(screen) {
    setObjectName("FILE_SELECT_EXT_DOC");
    setWindowTitle("Open External Document");
    setAttribute(Qt::WA_DeleteOnClose);
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(new a_label(
        "There is both a CLIENT document and an ACCOUNT document that has been selected. "));
    lines->addWidget(new a_label("Select the document file you would like to open."));

    const QStringList documents = {accountDocument.trimmed(), clientDocument.trimmed()};
    const QStringList captions = {"&Account Document",
                                  "C&lient Document (See Client Information Screen)"};
    auto* options = new QButtonGroup(this);
    for (int n = 0; n < documents.size(); ++n) {
        auto* option = new QRadioButton(captions[n]);
        option->setObjectName(QString("opgDocument_%1").arg(n + 1));
        option->setChecked(n == 0);
        options->addButton(option, n);
        auto* path = new a_pathbox(n == 0 ? "txtAccountDoc" : "txtClientDoc");
        path->setText(documents[n]);
        lines->addSpacing(look::Gap);
        lines->addWidget(option);
        lines->addWidget(path);
    }

    auto* cmdOpen = new a_commandbutton("cmdOpen", "&Open");
    cmdOpen->setDefault(true);
    lines->addLayout(new Buttons({cmdOpen, cancelButton(this, [this] { close(); })}));
    connect(cmdOpen, &QPushButton::clicked, this,
            [=] { core::openDocument(documents[options->checkedId()]); });
}

}  // namespace clientfiles
