#include "shell/tools/make_table_master.h"

#include <QDir>

#include "core/asking.h"
#include "core/replace_question.h"
#include "core/trouble.h"
#include "printing/report_run.h"
#include "shell/tools/master_rows.h"
#include "tables/query.h"

namespace shell {

using core::asking;
using tables::RowList;

namespace {

constexpr char MasterName[] = "TABLE_MASTER.DBF";

void tellTerminated(const QString& why) { asking().tell("PROGRAM TERMINATED!", why); }

// Configurations first.
QStringList sampleTablesIn(const QDir& folder) {
    QStringList names =
        folder.entryList({"*.CFG"}, QDir::Files) + folder.entryList({"*.DBF"}, QDir::Files);
    names.removeIf([](const QString& name) { return name.toUpper() == MasterName; });
    return names;
}

void processSamples(const QDir& folder, const QStringList& samples) {
    const bool isOneByOne =
        asking().agree("PROCESS SELECTED FILES?", "Process ONLY files selected?");
    const QString master = folder.filePath(MasterName);
    completeMaster(master);
    for (const QString& name : samples) {
        const bool isData = name.endsWith(".DBF", Qt::CaseInsensitive);
        if (isData && isOneByOne &&
            !asking().agree("PROCESS THIS FILE?", "Process:  " + name + '?'))
            continue;
        try {
            CHECK_TABLE(master, folder.filePath(name));
            if (isData) CHECK_INDEX(master, folder.filePath(name));
        } catch (const tables::TableError& error) {
            core::tellTrouble(error);  // one file that is no table keeps none of the others out
        }
    }
}

// In the order of its tag.
RowList rowsOfMaster(const QString& path) {
    const tables::Table TM(path, {.readOnly = true});
    const auto order = [IORDER = TM.findField("IORDER")](const tables::Record& row) {
        return IORDER ? row.text(*IORDER) : QString();
    };
    return tables::select(
               TM, {"TNAME, RTYPE, TTYPE, RECSIZE, LAST_MOD, TDESC, FNAME, FTYPE, FLEN, FDEC, "
                    "INAME, ITYPE, IKEY",
                    {"IORDER C(10)", order}})
        .sort("TNAME, RTYPE");
}

QString askForProject(const QString& otherwise) {
    const QFileInfoList projects = QDir::current().entryInfoList({"*.sln", "*.pro"}, QDir::Files);
    const QString proposed = projects.isEmpty() ? otherwise : projects.first().completeBaseName();
    const QString typed =
        asking().askText({"PROJECT?", "Enter Project Name", proposed}).value_or("").trimmed();
    return typed.isEmpty() ? otherwise : typed;
}

void PRINT_TABLES(const RowList& rows) {
    const QString project = askForProject(rows[0].text("TNAME")), file = project + "_TABLES.PDF";
    const bool isToFile =
        asking().agree("PRINT TO PDF?", "Do you want to print the file structures to PDF?");
    if (isToFile && !printing::isFileName(file))
        return printing::tellNotWritten(file, "No file can have this name.");
    const QString path = QDir::toNativeSeparators(QDir::current().filePath(file));
    if (isToFile && !core::mayReplace(path)) return;

    printing::ReportRun run(isToFile ? printing::Output::File : printing::Output::Preview, {});
    run.values.set("lcRT_COMPANY", project);
    run.lcPVCaption = project;
    run.file.lcFilename = project + "_TABLES";
    run.file.lcFile = path;
    run.file.llPTF_Open_After_Printing = true;
    const std::pair<QString, const char*> parts[] = {{"", "TABLE_MASTER_TABLES_LISTING"},
                                                     {"F", "TABLE_MASTER_FIELDS"},
                                                     {"I", "TABLE_MASTER_INDEXES"}};
    for (const auto& part : parts) {
        const RowList some =
            rows.where([&](const RowList::Row& row) { return row.text("RTYPE") == part.first; });
        if (!some.isEmpty()) run.REPORT_FORM(part.second, some);
    }
    if (run.finish() && isToFile)
        asking().tell("PDF FILE CREATED!", file + " was created in the application folder!");
}

}  // namespace

void make_table_master() {
    const QString chosen = asking().chooseFolder(
        {.title = "Select TABLES folder", .prompt = "Folder containing CFG/Data tables?"});
    if (chosen.isEmpty()) return tellTerminated("Data folder not selected.  Program terminated!");
    const QDir folder(chosen);
    const QString master = folder.filePath(MasterName);
    if (!core::exists(master)) {
        if (!asking().agree("CREATE TABLE MASTER DBF?", "OK to create TABLE_MASTER.DBF file?"))
            return tellTerminated(
                "You elected to NOT create TABLE MASTER file.  Program terminated!");
        createMaster(master);
    }
    const QStringList samples = sampleTablesIn(folder);
    if (samples.isEmpty())
        return tellTerminated("There were NO tables found to add to TABLE MASTER.");
    if (asking().agree("PROCESS FILES?",
                       QString("There were %1 file(s) that were found.\n\nOK TO PROCESS FILES?")
                           .arg(samples.size())))
        processSamples(folder, samples);

    const RowList rows = rowsOfMaster(master);
    if (!rows.isEmpty() &&
        asking().agree("PRINT TABLES?", "Do you wish to print table listings and structures?"))
        PRINT_TABLES(rows);
}

}  // namespace shell
