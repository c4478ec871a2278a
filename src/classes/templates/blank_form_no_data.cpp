#include "classes/templates/blank_form_no_data.h"

#include "classes/fields.h"
#include "core/asking.h"
#include "core/clock.h"

namespace classes {

blank_form_no_data::blank_form_no_data() : a_form("blank_form_no_data", "Dates") {
    allow_resize = false;
    auto* lines = new QVBoxLayout(this);
    auto* fields = new Fields;
    lines->addLayout(fields);
    fields->add("&From", cntFrom = new a_cntdatepicker("cntFrom"));
    fields->add("&To", cntTo = new a_cntdatepicker("cntTo"));
    cntFrom->setDate(core::today().addDays(1 - core::today().day()));
    cntTo->setDate(core::today());

    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    lines->addLayout(dialogButtons({cmdOK}));
    connect(cmdOK, &QPushButton::clicked, this, &blank_form_no_data::ok);
}

void blank_form_no_data::ok() {
    if (to() < from()) {
        core::asking().tell("INVALID DATES!", "The last date is before the first one!");
        cntTo->setFocus();
        return;
    }
    llOk2Continue = true;
    release();
}

}  // namespace classes
