#include "exchange/converters/atb.h"

#include <QFileInfo>

#include "accounts/group_codes.h"
#include "core/files.h"
#include "core/progress_note.h"
#include "exchange/converters/account_types.h"
#include "exchange/converters/atb_priors.h"
#include "exchange/readers/foreign_table.h"

namespace exchange {

using core::asking;
using tables::Field;
using tables::Record;

namespace {

constexpr int LongestNumber = 20;
constexpr char Analyzing[] = " ONE MOMENT WHILE THE ATB FILE IS ANALYZED ... ";
constexpr ClosingSteps AtbClosing = {.summary = ClosingSteps::Summary::Atb,
                                     .lengthCheck = ClosingSteps::LengthCheck::Last,
                                     .layout = "import_chart_of_accounts_new_ATB"};

QByteArray groupField(int group) { return QByteArray("GRP") + char('A' + group - 1); }

bool wantsDepartments() {
    return asking().agree(
        "IMPORT DEPARTMENT NUMBERS?",
        "It appears that department numbers have been entered in this ATB data file.\n\nDo you "
        "want to import the account numbers AND department numbers into the account number field?");
}

// What the charts of both versions have.
struct AtbChart {
    explicit AtbChart(const QString& path) : table(path) {}

    ImportRow account(const Record& record, const QString& ACNO) const {
        ImportRow row{.place = int(record.number()) - 1,
                      .ACNO = ACNO,
                      .ACNA = record.text(ACCTDESC),
                      .byBook = core::Numbered<tables::Money, 3>(),
                      .type = types[import_atb_acct_types(record.text(ACCTCAT))]};
        for (int set = 1; set <= groupOfSet.count; ++set)
            if (const Field* group = groupOfSet[set])
                row.codes.push_back({accounts::groupOf(set), record.text(*group).trimmed()});
        return row;
    }

    bool hasAny(const std::function<bool(const Record&)>& holds) const {
        bool isFound = false;
        table.each([&](const Record& record) { isFound = isFound || holds(record); });
        return isFound;
    }

    const ForeignTable table;
    const Field &ACCTDESC = table.field("ACCTDESC"), &ACCTCAT = table.field("ACCTCAT");
    const AccountTypes types;
    core::Numbered<const Field*, accounts::GroupSets> groupOfSet = {};
};

struct WindowsChart : AtbChart {
    explicit WindowsChart(const QString& path) : AtbChart(path) {
        for (int group = 1; group <= AtbGroups; ++group)
            groups[group] = &table.field(groupField(group));
    }

    const Field &ACCTNO = table.field("ACCTNO"), &ACCTDEPT = table.field("ACCTDEPT"),
                &WPREF = table.field("WPREF");
    const core::Numbered<const Field*, 4> sources = {
        {&table.field("ENDBAL"), &table.field("BEGFTJE"), &table.field("BEGSTJE"),
         &table.field("BEGOTHER")}};
    core::Numbered<const Field*, AtbGroups> groups = {};
};

void refuseLongNumbers(int longest) {
    const int ACLEN = core::selectedClient().gnACLEN;
    if (longest <= ACLEN || ACLEN >= LongestNumber) return;
    stopImport(
        "CHANGE ACCOUNT LENGTH IN COMPANY INFORMATION!",
        QString("The account length set in your COMMPANY INFORMATION ( %1 ) is LESS than the ")
                .arg(ACLEN) +
            (longest <= LongestNumber
                 ? QString(
                       "account length of some of the accounts in the import file ( %1).\n\nYou "
                       "should change the account length in your company information BEFORE "
                       "importing.")
                       .arg(longest)
                 : "MAXIMUM of 20 characters and some of the accounts in the import file are "
                   "larger than the current setting.\n\nYou should change the account length in "
                   "your company information to 20 characteres BEFORE importing."),
        AfterImport::End);
}

bool wantsLeftTrimmed(int longest, const QString& shown, const QString& ACCTDEPT) {
    return asking().agree(
        "TRIM ACCOUNT NUMBERS FROM THE LEFT SIDE?",
        QString("The length of the account numbers in your IMPORT file (%1) are longer than the "
                "account length specified in your ZRV file (%2.  The account numbers will need to "
                "be trimmed from either the RIGHT SIDE or the LEFT SIDE of the account numbers "
                "BEFORE they are imported.\n\nDo you want to TRIM from the LEFT side of the "
                "account numbers?\n\nIf you respond NO, then the account numbers will be trimmed "
                "from the RIGHT side.\n\nAccount number in import file:  %3\nAccount number if "
                "trimmed from LEFT:  %4\nAccount number if trimmed from RIGHT:  %5")
            .arg(QString::number(longest), QString::number(LongestNumber), shown,
                 ACCTDEPT.trimmed().right(LongestNumber), ACCTDEPT.left(LongestNumber)));
}

// Notes which groups are used, and asks about the numbers. True: long ones lose their left side.
bool analyze(const WindowsChart& chart, AtbMapping& mapping) {
    const core::ProgressNote note(Analyzing);
    std::optional<Record> first;
    int longest = 0;
    chart.table.each([&](const Record& record) {
        if (!first) first = record;
        if (longest <= LongestNumber)
            longest = std::max(longest, int(record.text(chart.ACCTDEPT).size()));
        for (int group = 1; group <= AtbGroups; ++group)
            mapping.llG[group] |= !record.stored(*chart.groups[group]).empty();
    });
    if (!first) return false;

    const QString ACCTNO = first->text(chart.ACCTNO), ACCTDEPT = first->text(chart.ACCTDEPT);
    const bool showsDepartment =
        QString(ACCTDEPT).remove('-').size() > ACCTNO.size() && wantsDepartments();
    refuseLongNumbers(longest);
    return longest > LongestNumber &&
           wantsLeftTrimmed(longest, showsDepartment ? ACCTDEPT : ACCTNO, ACCTDEPT);
}

// Empty when there is none, or the person does not want it.
QString wantedPriorsOf(QString path) {
    const qsizetype name = path.size() - QFileInfo(path).fileName().size();
    const qsizetype extension = path.indexOf(".cht", name, Qt::CaseInsensitive);
    if (extension < 0) return {};
    path.replace(extension, 4, path[extension + 1].isUpper() ? ".PRI" : ".pri");
    const bool isWanted =
        core::exists(path) &&
        asking().agree("PRIOR YEAR BALANCE FILE FOUND",
                       "A prior year balance file was found.  Would you like to import the prior "
                       "year balances along with these accounts?\n\nNOTE:  This will overwrite "
                       "previously entered prior year balances if the account already exists.");
    return isWanted ? path : QString();
}

QString dosChartOf(const QString& file) {
    const QString path = core::folderOf(file) + "C" + QFileInfo(file).fileName().mid(1);
    if (!core::exists(path))
        stopImport("IMPORT FILE NOT FOUND!", "The chart of accounts file " + path +
                                                 " was NOT found!  Unable to proceed with import.");
    return path;
}

// The newer layout has departments, a balance for each kind of book, and all of the optional fields.
struct DosChart : AtbChart {
    explicit DosChart(const QString& path) : AtbChart(path) {
        for (int set = 1; set <= groupOfSet.count; ++set)
            groupOfSet[set] = optional(groupField(set));
        const core::SelectedClient& client = core::selectedClient();
        for (int book = 1; book <= client.gnNO_BOOKS; ++book)
            balances.push_back(&table.field(!DEPT                       ? "BEGINBAL"
                                            : client.gcBT[book] == "TX" ? "BEGIN_AJE"
                                            : client.gcBT[book] == "BK" ? "BEGIN_FTJE"
                                                                        : "BEGIN_OJE"));
    }

    const Field* optional(QByteArrayView name) const {
        return DEPT ? &table.field(name) : table.findText(name);
    }

    const Field* const DEPT = table.findText("DEPT");
    const Field &number = table.field(DEPT ? "ACCT" : "ACCTNO"), &TOTADJ = table.field("TOTADJ");
    const Field* const WPREF = optional("WPREF");
    std::vector<const Field*> balances;  // of the client's books
};

}  // namespace

Conversion import_atb(const ImportChoices& choices, const MapAtb& map) {
    WindowsChart chart(choices.lcImportFile);
    AtbMapping mapping;
    const bool isLeftTrimmed = analyze(chart, mapping);
    const bool llOK2Continue = map(mapping);
    const QString priorsPath = wantedPriorsOf(choices.lcImportFile);
    if (!llOK2Continue) throw ImportStopped();

    const core::ProgressNote note(Analyzing);
    std::optional<AtbPriors> priors;
    if (!priorsPath.isEmpty()) priors.emplace(priorsPath);
    for (int set = 1; set <= chart.groupOfSet.count; ++set)
        chart.groupOfSet[set] = chart.groups[mapping.lnG_ATB2ZRV[set]];

    Conversion conversion{.rules = {.writesZeroIntoExisting = true,
                                    .counted = WritingRules::Counted::NewOrWritten,
                                    .hasPriorYearTable = true},
                          .closing = AtbClosing};
    chart.table.each([&](const Record& record) {
        const QString whole = record.text(chart.ACCTDEPT).trimmed();
        ImportRow row = chart.account(
            record,
            (isLeftTrimmed ? whole.right(LongestNumber) : whole.left(LongestNumber)).trimmed());
        core::Numbered<std::vector<tables::Money>, 4> earlier;
        if (priors) earlier = priors->balancesOf(row.ACNO);
        for (int book = choices.llBook.count; book >= 1; --book) {  // BB is left with the first one
            if (!choices.llBook[book]) continue;
            const int source = mapping.lnBK_ATB2ZRV[book];
            row.BB = (*row.byBook)[book] = amountOf(record, *chart.sources[source]);
            row.earlier[book] = earlier[source];
            if (mapping.llWPREF[book]) row.WPREF[book] = record.text(chart.WPREF);
        }
        conversion.rows.push_back(std::move(row));
    });
    return conversion;
}

Conversion import_atb_dos(const QString& file) {
    const core::ProgressNote note(Analyzing);
    const DosChart chart(dosChartOf(file));
    const auto hasDepartment = [&](const Record& row) { return !row.stored(*chart.DEPT).empty(); };
    const auto isAdjusted = [&](const Record& row) {
        return !amountOf(row, chart.TOTADJ).isZero();
    };
    const bool withDepartments = chart.DEPT && chart.hasAny(hasDepartment) && wantsDepartments();
    const bool withAdjustments =
        chart.hasAny(isAdjusted) &&
        asking().agree(
            "IMPORTED ADJUSTED BALANCES?",
            "It appears that ADJUSTMENTS were entered in ATB.  Do you want to import the "
            "Adjusted Balance?");

    Conversion conversion{.rules = {.replacesAll = true}, .closing = AtbClosing};
    chart.table.each([&](const Record& record) {
        const QString department = withDepartments ? record.text(*chart.DEPT).trimmed() : "";
        ImportRow row = chart.account(record, department + record.text(chart.number).trimmed());
        const tables::Money adjustments =
            withAdjustments ? amountOf(record, chart.TOTADJ) : tables::Money();
        for (int book = 1; book <= std::ssize(chart.balances); ++book) {
            (*row.byBook)[book] = amountOf(record, *chart.balances[book - 1]) + adjustments;
            if (chart.WPREF) row.WPREF[book] = record.text(*chart.WPREF);
        }
        row.BB = row.balance(1);
        conversion.rows.push_back(std::move(row));
    });
    return conversion;
}

}  // namespace exchange
