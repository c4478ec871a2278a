#include "clientfiles/listing/filelist_ask2remove.h"

#include "classes/controls/a_pathbox.h"
#include "classes/fields.h"
#include "core/client/client_tables.h"
#include "core/dates.h"

namespace clientfiles {

using namespace classes;

FILELIST_ASK2REMOVE::FILELIST_ASK2REMOVE(Ask& lnAsk2Remove, const ListedFile& file)
    : RefreshQuestion("FILELIST_ASK2REMOVE", "Remove File from File Listing", lnAsk2Remove) {
    if (isReleased()) return;
    auto* fields = new Fields;
    addFile("Remove this file from the File Listing:", memberPath(file.stem(), core::Member::COPRO))
        ->addLayout(fields);
    const auto addDate = [&](const QString& caption, const char* name, QDate date) {
        auto* box = new a_textbox(name, 10);
        box->setReadOnly(true);
        box->setText(core::SayDate(date, 4));
        fields->add(caption, box);
    };
    fields->add("Company", new a_pathbox("txtCompany", file.COMPANY));
    addDate("Year-End", "txtYr_End", file.YR_END);
    addDate("Last Modified", "txtLast_Modi", file.LAST_MODI);
    addButtons({{{"Remove"}, {"Don't Remove"}, {"Remove All"}, {"Remove None"}}});
}

}  // namespace clientfiles
