#include "exchange/import_wizard/file_accounts_import_instr.h"

#include "classes/controls/labels.h"
#include "exchange/import_wizard/file_accounts_import.h"
#include "platform/folders.h"
#include "tables/cursor.h"

namespace exchange {

using namespace classes;

FILE_ACCOUNTS_IMPORT_INSTR::FILE_ACCOUNTS_IMPORT_INSTR(ImportType type)
    : a_form("FILE_ACCOUNTS_IMPORT_INSTR", ImportCaption),
      cmdClose(new a_commandbutton("cmdClose", "&Close")) {
    hasCloseBox = false;
    setMinimumSize(ImportStepSize);

    const tables::Table table(platform::programFolder() + "IMPORT_INSTRUCTIONS.DBF",
                              {.readOnly = true});
    tables::Cursor row(table);
    row.setFilter(tables::isEqual(table.field("OPTGRP"), tables::valueOf(int(type))));
    const bool isFound = row.first();
    const QString APP = isFound ? row.text(table.field("APP")).trimmed() : QString();
    const QString INSTRUCT =  // with room between its steps
        isFound ? row.text(table.field("INSTRUCT")).replace("\n", "\n\n") : QString();
    INSTRUCTIONS.add(APP, INSTRUCT);

    auto* edtInstructions = new a_editbox("edtInstructions");
    edtInstructions->setText(INSTRUCT);
    edtInstructions->setReadOnly(true);
    edtInstructions->setFocusPolicy(Qt::ClickFocus);

    auto* cmdPrint = new a_commandbutton("cmdPrint", "&Print");
    auto* cmdPrintToFile = new a_commandbutton("cmdPrintToFile", "Print to &File");
    connect(cmdPrint, &QPushButton::clicked, this, [this] { print(printing::Output::Printer); });
    connect(cmdPrintToFile, &QPushButton::clicked, this, [this] { print(printing::Output::File); });
    connect(cmdClose, &QPushButton::clicked, this, &a_form::release);

    auto* parts = new QVBoxLayout(this);
    parts->addWidget(makeHeading(APP + " Import Instructions", "lblTitle"));
    parts->addWidget(edtInstructions, 1);
    parts->addLayout(new Buttons({cmdPrint, cmdPrintToFile, cmdClose}));
}

void FILE_ACCOUNTS_IMPORT_INSTR::print(printing::Output output) {
    printing::ReportRun run(output, {});
    run.file = {.lcFilename = "ZRV_IMPORT_INSTRUCTIONS",
                .lcPTF_Folder = printing::clientFolder(),
                .lcFile = {}};
    run.REPORT_FORM("INSTRUCT", INSTRUCTIONS);
    run.finish();
    cmdClose->setFocus();
}

}  // namespace exchange
