#include "shell/help/pages.h"

#include <QRegularExpression>

#include "classes/messages/page_window.h"
#include "core/asking.h"
#include "core/configuration/installation.h"
#include "core/files.h"
#include "platform/desktop.h"
#include "platform/folders.h"

namespace shell {

namespace {

void openOrTell(const QString& target) {
    if (!platform::isOpened(platform::GO_URL(target)))
        core::asking().tell(
            "UNABLE TO OPEN!",
            "The following is missing, or no program was found that opens it:\n\n" + target);
}

}  // namespace

void html_call_form(int key) {
    static const struct {
        const char *file, *called;
    } pages[] = {{"ZRV_NEW.HTM", "What's New"},
                 {"ZRV_TUTORIAL.HTM", "Zorvane"},
                 {"ZRV_FAQS.HTM", "Zorvane Frequently Asked Questions"}};
    if (key < 1 || key > 3) return;
    const auto& [file, called] = pages[key - 1];
    if (core::exists(platform::programFolder() + file)) return openShippedPage(file);
    core::asking().tell("FILE NOT FOUND!",
                        QString("The %1 file ( %2 ) was not found!").arg(called, file));
}

void openShippedPage(const QString& file) {
    const QString page = platform::programFolder() + file;
    core::exists(page) ? classes::openPage(page) : openOrTell(page);
}

QString makers(const QString& setting) { return core::installationSetting("Maker/" + setting); }

QString makersPage(const QString& page) {
    const QString site = makers("Website");
    return site + (site.endsWith('/') ? "" : "/") + page;
}

void openAddress(const QString& address) {
    static const QRegularExpression host(R"(\A[\w-]+(\.[\w-]+)+(/|\z))");
    static const QRegularExpression allowed(R"(\A(https?://|mailto:)[^\s"]+\z)",
                                            QRegularExpression::CaseInsensitiveOption);
    const QString whole = address.contains(host) ? "https://" + address : address;
    if (whole.contains(allowed)) return openOrTell(whole);
    core::asking().tell("UNABLE TO OPEN!",
                        "The following is no address of a web page or a mailbox:\n\n" + address);
}

}  // namespace shell
