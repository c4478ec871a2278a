#include "classes/controls/group_list.h"

#include "classes/messages/page_window.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "core/files.h"
#include "platform/folders.h"

namespace classes {

GroupList::GroupList(int chosen) : a_combobox("cboGroups") {
    for (const QString& label : core::selectedClient().gcGPrompt)
        add(label, count() + 1);
    setCurrentIndex(std::max(0, findData(chosen)));
}

AccountTypeList::AccountTypeList() : a_combobox("cboACType"), types_(core::accountTypes()) {
    for (const core::AccountType& type : types_)
        add(type.ACTYPE.trimmed());
}

std::optional<core::AccountType> AccountTypeList::type() const {
    if (currentIndex() < 0) return {};
    return types_[std::size_t(currentIndex())];
}

GroupCodesLink::GroupCodesLink() : a_hyperlink("lnkGroupCodes", "How to use Group Codes?") {
    setFocusPolicy(Qt::NoFocus);  // Enter leads on from a code, not into the help
    connect(this, &QPushButton::clicked, this, showGroupCodesHelp);
}

void showGroupCodesHelp() { showShippedPage("ZRV_GROUP_CODES.HTM"); }

void showShippedPage(const QString& name) {
    const QString page = platform::programFolder() + name;
    if (core::exists(page))
        openPage(page);
    else
        core::asking().tell("FILE " + name + " NOT FOUND!",
                            "The file " + name + " can not be found!  Unable to display file.");
}

}  // namespace classes
