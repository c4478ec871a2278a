// The maker's side of an update; see docs/releases.md.
#include <QCoreApplication>
#include <QDir>
#include <QTextStream>
#include <cstdio>

#include "core/configuration/encipherment.h"
#include "core/configuration/installation.h"
#include "core/configuration/settings.h"
#include "platform/folders.h"
#include "tables/error.h"
#include "updater/package/release.h"

namespace {

constexpr char Usage[] =
    "make_release keys SECRET_KEY_FILE\n"
    "make_release package SECRET_KEY_FILE PROGRAM_FOLDER INTO_FOLDER [VERSION]\n"
    "make_release retire INTO_FOLDER [VERSION]\n"
    "make_release password PROGRAM_FOLDER     (reads a line, and prints it as a setting)\n";

// False: these words make no sense.
bool run(const QStringList& words) {
    const QString job = words.value(0), ours = core::Settings::gcVerPrefix.toLower();
    const qsizetype count = words.size(), version = job == "package" ? 4 : 2;
    const updater::UpdateNames names{ours.chopped(2), words.value(version, ours.right(2))};
    const bool namesVersion =
        (count == version || count == version + 1) && updater::isVersion(names.lcVerNo);
    if (job == "keys" && count == 2) {
        std::printf("PublicKey=\"%s\"\n", qPrintable(updater::makeKeyPair(words[1])));
    } else if (job == "package" && namesVersion) {
        updater::makeRelease(words[2], words[1], names, words[3]);
    } else if (job == "retire" && namesVersion) {
        QDir().mkpath(words[1]);
        updater::Descriptor::retired().write(QDir(words[1]).filePath(names.descriptor()));
    } else if (job == "password" && count == 2) {
        platform::setProgramFolder(words[1]);
        if (core::installationSetting("Secrets/Key").isEmpty())
            throw tables::TableError(tables::Trouble::NotFound, words[1], "it has no settings");
        std::printf("\"%s\"\n", qPrintable(core::ENCRYPTIT(QTextStream(stdin).readLine())));
    } else {
        return false;
    }
    return true;
}

}  // namespace

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    try {
        if (run(application.arguments().mid(1))) return 0;
        std::fputs(Usage, stderr);
    } catch (const tables::TableError& error) {
        std::fprintf(stderr, "%s: %s\n", qPrintable(error.file), qPrintable(error.detail));
    }
    return 1;
}
