#include "support/client.h"

#include <QDir>

#include "core/client/client_files.h"
#include "core/ledger/repost.h"
#include "folders.h"
#include "platform/folders.h"
#include "support/answers.h"
#include "support/files.h"
#include "tables/unit.h"

using core::Member;

NewUser::NewUser() {
    tables::setTableRules(&rules_);
    core::settings() = core::Settings();
    core::selectedClient() = core::SelectedClient();
    platform::setProgramFolder(SHIPPED_DATA);
    qputenv("USERPROFILE", folder.path().toUtf8());
    qputenv("ALLUSERSPROFILE", path("all users").toUtf8());

    const auto make = [this](const char* name) {
        QDir(folder.path()).mkpath(name);
        return platform::withSeparator(path(name));
    };
    core::Settings& settings = core::settings();
    settings.gcSysFiles = make("system");
    settings.gcTempDir = make("system/TEMP");
    settings.gcDataDir = make("ZRVDATA");
    settings.gcBU_Dest = make("ZRVDATA/BACKUPS");
    settings.gcArcDir = make("ZRVDATA/ARCHIVES");
}

NewUser::~NewUser() {
    qunsetenv("USERPROFILE");
    qunsetenv("ALLUSERSPROFILE");
    platform::setProgramFolder({});
    tables::setTableRules(nullptr);
}

QString NewUser::makeClient(const QString& name, const QString& company) {
    const QString stem = core::settings().gcDataDir + name;
    {
        Answers unheard;
        const Quickly quickly;
        core::Make_ZRV_Files(stem);
    }

    const tables::Table profile = core::openMember(stem, Member::COPRO);
    tables::Record record = profile.newRecord();
    const auto set = [&](QByteArrayView field, const auto& value) {
        record.set(profile.field(field), value);
    };
    set("COMPANY", company);
    set("SETUP", QDate(2025, 1, 2));
    set("YR_END", QDate(2025, 12, 31));
    set("ACLEN", 4);
    set("ACPIC", "9999");
    set("NO_BOOKS", 2);
    set("BT1", "TX");
    set("BT2", "BK");
    set("BT1D", "INCOME TAXES");
    set("BT2D", "FINANCIAL STATEMENTS");
    set("ENTITY", "C");
    tables::append(profile, record);
    return stem;
}

void selectClient(const QString& stem) {
    core::selectedClient().gcFileSelected = stem;
    core::selectedClient().glFileSelected = true;
    core::COPRO2MEM(core::profileOf(stem));
}

QString companyOf(const QString& stem) {
    const tables::Record profile = core::profileOf(stem);
    return profile.text(profile.layout().field("COMPANY"));
}

void setNumberOfBooks(const QString& stem, int NO_BOOKS) {
    const tables::Table COPRO = core::openMember(stem, Member::COPRO);
    tables::Unit::run(COPRO, [&](tables::Unit& unit) {
        core::postToNewBooks(unit, stem, NO_BOOKS);
        unit.put(COPRO, 1, COPRO.field("NO_BOOKS"), tables::valueOf(NO_BOOKS));
    });
}
