#include "clientfiles/information/file_client_information.h"

#include <QKeyEvent>

#include "classes/queued_options.h"
#include "clientfiles/information/allocation_list.h"
#include "clientfiles/information/file_client_information_report.h"
#include "clientfiles/information/profile_pages.h"
#include "clientfiles/listing/file_list_table.h"
#include "core/accounts.h"
#include "core/client/selected_client.h"
#include "core/client/selection.h"
#include "core/ledger/account_numbers.h"
#include "core/ledger/year_end_entries.h"
#include "core/trouble.h"

namespace clientfiles {

using namespace classes;
using core::asking;
using core::Icon;

namespace {
enum Page {
    Company = 1,
    Books = 2,
    GroupCodes = 4,
    PriorYears = 5,
    Reports = 6,
    Document = 8,
    ClosingAccounts = 9,
};
}

FILE_CLIENT_INFORMATION::FILE_CLIENT_INFORMATION(bool llOK2ChangeACLen)
    : TopicsForm("FILE_CLIENT_INFORMATION", "Client Information", "Client Information",
                 ClosingAccounts),
      allocations_(core::selectedClient().gcFileSelected),
      profile_(core::selectedClient().gcFileSelected),
      company_(page(Company), profile_, llOK2ChangeACLen) {
    fillBooksPage(page(Books), profile_);
    fillCaptionsPage(page(GroupCodes), profile_, "G", "Group Code");
    fillCaptionsPage(page(PriorYears), profile_, "PY", "Prior Year");
    fillReportsPage(page(Reports), profile_);
    fillDocumentPage(page(Document), profile_);
    auto* allocations = new AllocationList(allocations_, "ACNO");
    (new QVBoxLayout(page(ClosingAccounts)))->addWidget(allocations);

    auto* cmdPrint = new a_commandbutton("cmdPrint", "&Print");
    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    addButtons({cmdOK, cmdPrint});
    connect(cmdOK, &QPushButton::clicked, this, &FILE_CLIENT_INFORMATION::QueryUnload);
    connect(cmdPrint, &QPushButton::clicked, this, &FILE_CLIENT_INFORMATION::print);
    // The closing accounts have a Print of their own, which then gets the key.
    connect(findChild<a_pageframe*>(), &QTabWidget::currentChanged, this, [cmdPrint](int index) {
        cmdPrint->setText(index + 1 == ClosingAccounts ? "P&rint" : "&Print");
    });
    fillTopics("ZRV_CLIENT.DBF");
}

void FILE_CLIENT_INFORMATION::Activate() {
    if (isVisible() && company_.isCheckedOut()) core::tellCheckedOut(company_.checkoutNotes());
}

void FILE_CLIENT_INFORMATION::QueryUnload() {
    if (!write_buffer() || !verify_page() || !verifyYearEnd() || !verifyFormat()) return;
    if (company_.lacksDepartmentLength())
        asking().tell("DEPARTMENTS NOT SETUP",
                      "Since you did not specify the length and starting posistion for department "
                      "numbers, department options will not be available.",
                      Icon::Information);
    const QString stem = core::selectedClient().gcFileSelected;
    if (!save()) return;
    core::selectedClient().isCheckoutKnown = company_.isCheckedOut();
    readAgain(stem);  // a colleague may have changed the profile, which no quick refresh sees
    asking().updateStatusPanel();
    release();
}

bool FILE_CLIENT_INFORMATION::verify_page() {
    const ProfileEdit::Misfit misfit = profile_.misfit();
    if (!misfit.control) return true;
    goTo(*misfit.control);
    asking().tell("UNABLE TO SAVE!", misfit.why);
    return false;
}

// Reports of the year show what its dates hold.
bool FILE_CLIENT_INFORMATION::verifyYearEnd() {
    return !profile_.isChanged("YR_END") || agreesAt(company_.yearEnd(), [&](const QString& stem) {
        return core::agreeToYearEnd(stem, company_.yearEnd().date());
    });
}

// Accounts that are there have to be typed in entries.
bool FILE_CLIENT_INFORMATION::verifyFormat() {
    const core::Mask mask = company_.accountMask();
    return mask.text() == core::accountMask().text() ||
           agreesAt(company_.accountFormat(),
                    [&](const QString& stem) { return core::agreeToMisfits(stem, mask); });
}

bool FILE_CLIENT_INFORMATION::agreesAt(QWidget& control,
                                       const std::function<bool(const QString&)>& agree) {
    bool isAgreed = false;
    if (tryTo([&] { isAgreed = agree(core::selectedClient().gcFileSelected); }) && !isAgreed)
        goTo(control);
    return isAgreed;
}

bool FILE_CLIENT_INFORMATION::save() {
    using enum core::Against;
    try {
        // Whoever is asked about a busy file here and says No would lose what he has typed.
        const tables::NoQuestions quiet;
        std::optional<tables::Record> written = profile_.write(Check);
        if (!written) {
            const core::Button answer = core::askAboutTheirs(
                "CLIENT INFORMATION CHANGED!",
                "Another user has changed this client information since you began to edit it.");
            if (answer == core::Button::No) {
                queueOption(OptionCode::ClientInformation);
                release();
            }
            if (answer != core::Button::Yes) return false;
            written = profile_.write(Over);
        }
        core::COPRO2MEM(*written);
        return true;
    } catch (const tables::TableError& error) {
        if (core::isBeyondTryingAgain(error)) {
            core::tellTrouble(error);
            return false;
        }
        asking().tell("UNABLE TO SAVE!",
                      "The client information could not be saved:\n\n" + error.detail + "\n" +
                          error.file + "\n\nWhat you have entered is still there.  Try again.",
                      Icon::Stop);
        return false;
    }
}

void FILE_CLIENT_INFORMATION::print() {
    {
        const Hidden hidden(*this);
        tryTo([] { FILE_CLIENT_INFORMATION_REPORT("Client Information Report").run(); });
    }
    Activate();  // it was hidden when it came to the front
}

void FILE_CLIENT_INFORMATION::keyPressEvent(QKeyEvent* event) {
    if (event->key() != Qt::Key_Escape) return TopicsForm::keyPressEvent(event);
    if (!profile_.isChanged() ||
        asking().agree("LOSE CHANGES?",
                       "You have changed the client information.\n\nDo you wish to close this "
                       "screen and LOSE your changes?",
                       core::Button::No))
        release();
}

}  // namespace clientfiles
