#include "shell/tools/xls_to_dbf.h"

#include <QDir>
#include <QRegularExpression>

#include "core/asking.h"
#include "core/dates.h"
#include "core/files.h"
#include "core/replace_question.h"
#include "printing/file_options.h"
#include "tables/file.h"
#include "tables/new_table.h"
#include "tables/structure.h"

namespace shell {

using core::asking;
using tables::Field;

namespace {

struct TemplateBlock {
    struct Line {
        QString FIELDNAME, FTYPE, FWIDTH, DFLT_VAL;
    };
    QString name;
    std::vector<Line> lines = {};
};

std::vector<TemplateBlock> blocksIn(const std::vector<QStringList>& sheet) {
    const auto cell = [&](std::size_t row, int column) {
        return row < sheet.size() ? sheet[row].value(column).trimmed() : QString();
    };
    std::vector<TemplateBlock> blocks;
    for (std::size_t row = 0; !cell(row, 0).isEmpty(); row += 2) {
        blocks.push_back({cell(row, 0)});
        for (row += 2; !cell(row, 0).isEmpty(); ++row)
            blocks.back().lines.push_back({cell(row, 0), cell(row, 1), cell(row, 2), cell(row, 3)});
    }
    return blocks;
}

[[noreturn]] void refuseBlock(const QString& why) {
    throw tables::TableError(tables::Trouble::DoesNotFit, {}, why);
}

// What a table can have of these is the business of its layout.
Field fieldOfLine(const TemplateBlock::Line& line) {
    static const QRegularExpression name(R"(\A[A-Za-z_]\w*\z)"), type(R"(\A[A-Za-z]\z)"),
        width(R"(\A(?:(\d{1,3})(?: *, *(\d{1,2}))?)?\z)");
    const QRegularExpressionMatch numbers = width.match(line.FWIDTH);
    if (!line.FIELDNAME.contains(name) || !line.FTYPE.contains(type) || !numbers.hasMatch())
        refuseBlock(line.FIELDNAME + ": this is no name, type and width of a field");
    return {.name = line.FIELDNAME.toLatin1(),
            .type = line.FTYPE.toUpper().front().toLatin1(),
            .width = numbers.captured(1).toInt(),
            .decimals = numbers.captured(2).toInt()};
}

tables::Value defaultOf(const Field& field, const QString& text) {
    const QString word = text.toUpper().remove('.');
    const QDate date =
        text.contains('/') ? core::typedDate(text) : QDate::fromString(text, Qt::ISODate);
    const QDateTime time = QDateTime::fromString(text, Qt::ISODate);
    if (field.isText() || field.isMemo()) return text;
    if (field.type == 'L') {
        if (QStringList{"T", "TRUE", "Y", "YES"}.contains(word)) return true;
        if (QStringList{"F", "FALSE", "N", "NO"}.contains(word)) return false;
    } else if (field.type == 'D') {
        if (date.isValid()) return date;
    } else if (field.type == 'T') {
        if (time.isValid() || date.isValid()) return time.isValid() ? time : date.startOfDay();
    } else if (const auto number = tables::Decimal::parse(text)) {
        return *number;
    }
    refuseBlock(field.name + ": " + text + " is no value for this field");
}

void replaceTable(const QString& path, const std::shared_ptr<const tables::Layout>& layout,
                  const std::optional<tables::Record>& defaults) {
    tables::Table old(path, {.exclusive = true});
    tables::NewTable table(path, layout);
    if (defaults) table.append(*defaults);
    const QString index = tables::actualPath(path.left(path.lastIndexOf('.')) + ".CDX");
    if (old.layout().hasStructuralIndex() && core::exists(index)) table.dropFile(index);
    table.putInPlace(std::move(old));
}

// Throws TableError with the reason why it was not made.
void makeTableOf(const TemplateBlock& block, const QDir& folder) {
    if (!printing::isFileName(block.name) || block.name.startsWith('.') || block.name.endsWith('.'))
        refuseBlock("this is no plain name of a file");
    std::vector<Field> fields;
    std::ranges::transform(block.lines, std::back_inserter(fields), fieldOfLine);
    const auto layout = std::make_shared<const tables::Layout>(fields);
    std::optional<tables::Record> defaults;
    for (const Field& field : layout->fields()) {
        const QString& text = block.lines[std::size_t(field.index)].DFLT_VAL;
        if (text.isEmpty()) continue;
        if (!defaults) defaults.emplace(layout);
        defaults->set(field, defaultOf(field, text));
    }

    const QString path =
        tables::actualPath(folder.filePath(block.name + (block.name.contains('.') ? "" : ".DBF")));
    if (core::exists(path)) {
        if (!core::mayReplace(path)) refuseBlock("the file that is there was kept");
        return replaceTable(path, layout, defaults);
    }
    tables::createTable(path, *layout);
    if (defaults) replaceTable(path, layout, defaults);
}

QString chooseTemplate() {
    const QString usual = QDir::toNativeSeparators(
        tables::actualPath(QDir::current().filePath("DATA/DATA_TEMPLATE.XLS")));
    if (core::exists(usual) && asking().agree("USE EXISTING TEMPLATE FILE?",
                                              "Use the following data template file?\n\n" + usual))
        return usual;
    const QString chosen = asking().chooseFile({.title = "Convert",
                                                .prompt = "Select DATA_TEMPLATE.XLS File:",
                                                .button = "Select XLS",
                                                .filters = {{"Spreadsheets", "*.XLS;*.xls"}}});
    if (chosen.isEmpty())
        asking().tell("PROGRAM ABORTED!", "Template file not selected.  Program aborted!");
    return chosen;
}

QString chooseTarget(QString folder) {
    if (asking().agree("CHANGE DATA FOLDER?",
                       "Data files will be created in the following folder?\n\n" + folder +
                           "\n\nDo you wish to create files in a different folder?"))
        folder = asking().chooseFolder(
            {.title = "DATA FOLDER", .prompt = "Select Data Folder", .folder = folder});
    if (folder.isEmpty())
        asking().tell("DATA FOLDER NOT SELECTED!",
                      "Since you did not select a data folder, files will not be created!");
    else if (asking().agree("CREATE FILES?", "OK to create files in the " + folder + " folder?"))
        return folder;
    return {};
}

}  // namespace

void xls_to_dbf(const ReadSheet& readSheet) {
    const QString file = chooseTemplate();
    if (file.isEmpty()) return;
    const std::vector<TemplateBlock> blocks = blocksIn(readSheet(file));
    if (blocks.empty())
        return asking().tell("PROGRAM ABORTED!", "The template file describes no table.");
    const QString folder = chooseTarget(core::folderOf(file));
    if (folder.isEmpty()) return;

    QStringList missing;
    for (const TemplateBlock& block : blocks) {
        try {
            makeTableOf(block, QDir(folder));
        } catch (const tables::TableError& error) {
            missing += block.name + "  ( " + error.detail + " )";
        }
    }
    if (missing.isEmpty())
        asking().tell("MISSION COMPLETE!", "All tables have been created!");
    else
        asking().tell("TABLES NOT CREATED!",
                      "The following tables were NOT created:\n\n" + missing.join('\n'));
}

}  // namespace shell
