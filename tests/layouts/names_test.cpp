// Each name over rows that have the fields of its report and no others, all filled to their width.
#include "printed_layout.h"
#include "report_writer/paging.h"

namespace {

using tables::RowList;

struct Kin {
    QString names;       // with blanks between them
    QByteArray columns;  // an A stands for the type of amounts
};

const QByteArray Account = "ACNO C(20), ACNA C(40), ";
const QByteArray Sectioned = Account + "ACCOUNT_TYPE C(2), DEPARTMENT C(2), WPREF C(10), ";
const QByteArray Spread =
    "PK N(5), ACTYPE C(35), MEMOBAL A, TB A, JE A, REFNO C(15), ATB A, nCount N(1), ";
const QByteArray Sides = "BS_DEBITS A, BS_CREDITS A, IS_DEBITS A, IS_CREDITS A";
const QByteArray Lead = Account + "WPREF C(10), NOTES C(240), ";
const QByteArray Entry = Account + "HTNO C(5), REFNO C(15), DESC C(60), DATE D, JCODE C(2), AMT A";

const Kin All[] = {
    {"adjusted_trial_balance2 adjusted_trial_balance3 adjusted_trial_balance5 "
     "adjusted_trial_balance6",
     Sectioned + Spread +
         "M_A A, M_L A, M_Q A, M_R A, M_E A, U_A A, U_L A, U_Q A, U_R A, U_E A, "
         "A_A A, A_L A, A_Q A, A_R A, A_E A"},
    {"adjusted_trial_balance4_l",
     Sectioned + Spread + Sides + ", NI_MEMOBAL A, NI_TB A, NI_JE A, NI_BS A, NI_IS A"},
    {"adjusted_trial_balance", Sectioned + "MEMOBAL A, DEBITS A, CREDITS A, " + Sides},
    {"working_trial_balance", Sectioned + "TB A, JE A, ATB A"},
    {"lead_schedules lead_sch_1page", Lead + "ACTYPE C(35), MEMOBAL A, ATB A"},
    {"lead_schedules_grp lead_sch_grp_1page", Lead + "GROUP_CODE C(25), MEMOBAL A, ATB A"},
    {"lead_schedules_je lead_sch_1page_je lead_schedules_grp_je lead_sch_grp_1page_je",
     Lead + Spread + "GROUP_CODE C(25)"},
    {"grouped_trial_balance_primary grouped_trial_balance_primary_by_group "
     "grouped_trial_balance_secondary grouped_trial_balance_comparative",
     Account + "ACCOUNT_TYPE C(2), BALANCE A, GCODE C(25), SCODE C(25), GAMT A, SAMT A, GAMT_M A, "
               "SAMT_M A"},
    {"cash_receipts_listing cash_disb_listing cash_disb_payee",
     Account + "HTNO_A C(5), REFNO C(15), DATE D, PAYEE C(40), AMT_A A, DESC_A C(40), AMT_B A, "
               "DESC_B C(40), HEADER L, POSTED_TO C(17)"},
    {"general_ledger",
     Account + "AMT A, DATE D, JCODE C(2), REFNO C(15), PAYEE C(40), DESC C(60), RECTYPE C(1)"},
    {"journal_entries", Entry + ", POST L, NOTES C(250), STATUS L"},
    {"journal_entries_summary", Entry},
    {"ZRV_FILES_FILENAME ZRV_FILES_MODIFIED ZRV_FILES_FOLDER",
     "FNAME C(50), FPATH C(100), LASTMOD T"},
    {"TABLE_MASTER_TABLES_LISTING TABLE_MASTER_FIELDS TABLE_MASTER_INDEXES",
     "TNAME C(40), RECSIZE N(13), LAST_MOD D, TTYPE C(1), TDESC C(200), FNAME C(15), FTYPE C(1), "
     "FLEN N(3), FDEC N(2), INAME C(15), ITYPE C(15), IKEY C(100), IORDER C(10)"},
    {"ZipRpt", "filename C(70), uncfs N(8), date D, time C(8)"},
    {"Journal_Entries_Not_Posted", "refno C(15), desc C(60), problem C(80)"},
    {"import_chart_of_accounts_new", Account + "BB A"},
    {"import_chart_of_accounts_new_ATB import_chart_of_accounts_with_types_new",
     Account + "ACTYPE C(35), BB A"},
    {"cash_flow_missing_sections", Account + "ACTYPE C(35), CASHFLOW C(1)"},
    {"income_statement_compilation_proforma_consistency", Account + "ACTYPE C(35), GCODE C(25)"},
    {"BAD_ATYPES", Account + "ACTYPE C(35)"},
    {"error_report2",
     "USERNAME C(35), COMPANY C(40), PHONE C(20), FAX C(20), EMAIL C(40), COMMENTS C(500), ERRNUM "
     "N(8), "
     "ERRMSG C(254), SYNTAX C(254), PROCEDURE C(254), LINENO N(8), OS C(254), VERDESC C(50), "
     "VERNUM C(10), VERDATE D, RTDIR C(254), PDIR C(254)"},
    {"error_report_developer Error_Report", "errorfield C(10)"},
    {"SYSTEM_INFORMATION", "CAPTION C(24), VALUE C(254)"},
    {"INSTRUCT", "APP C(40), INSTRUCT C(900)"},
};

tables::Value widest(const RowList::Column& column, bool isCredit) {
    const QString words = "Accumulated Depreciation of Warehouse Equipment ";
    const QString digits = QString("9876543210").repeated(2).left(column.width);
    if (column.name == "CASHFLOW") return {};
    if (column.name == "RECTYPE") return QString("B");
    if (column.name == "SCODE") return words.mid(isCredit ? 0 : 12, column.width);
    if (column.name == "ACCOUNT_TYPE") return QString(isCredit ? "BS" : "IS");
    if (column.name == "ACNO" || column.name == "REFNO") return digits;
    if (column.decimals > 0)
        return tables::Decimal(isCredit ? -9999999999999999 : 9999999999999999, 2);
    if (column.type == 'N') return tables::Decimal(digits.toLongLong(), 0);
    if (column.type == 'D') return QDate(2012, 12, 31);
    if (column.type == 'T') return QDateTime(QDate(2012, 12, 31), QTime(22, 58));
    if (column.type == 'L') return column.name == "HEADER";
    return words.repeated(20).left(column.width);
}

RowList widestRows(const QByteArray& columns) {
    RowList rows(QByteArray(columns + ",").replace(" A,", " N(17,2),").chopped(1));
    for (const bool isCredit : {true, false}) {
        RowList::Row& row = rows.add();
        for (const RowList::Column& column : rows.columns())
            if (const tables::Value value = widest(column, isCredit); !tables::isMissing(value))
                row.set(column.name, value);
    }
    return rows;
}

void expectRoomForFigures(const report_writer::Paging& paging) {
    const report_writer::Measures& measures = paging.measures;
    for (const report_writer::PrintedLine& line : paging.report.lines)
        for (const report_writer::PrintedCell& cell : line.cells) {
            if (!cell.figure()) continue;
            EXPECT_LE(measures.typeOf(line.style).widthOf(cell.text()),
                      measures.edges[cell.column + 1] - measures.edges[cell.column]);
        }
}

struct Names : PrintedLayout {};

TEST_F(Names, AreFoundInAnyCaseAndPrintTheirWidestRowsUprightAndAcross) {
    for (const char* option : {"llInclDist", "llMonthSub", "llPriorYear", "llAssignMsg"})
        values.set(option, true);
    values.set("lcBalDesc", "Current Year");
    for (const Kin& kin : All)
        for (const QString& name : kin.names.split(' '))
            for (const QString& asked :
                 {name, name.endsWith("_l") ? name.toUpper() : name.toUpper() + "_L"}) {
                SCOPED_TRACE(asked.toStdString());
                ASSERT_TRUE(layouts::layoutNamed(asked, values));
                const report_writer::Pages pages = pagesOf(asked, widestRows(kin.columns));
                EXPECT_EQ(pages.report().landscape, asked.endsWith("_l", Qt::CaseInsensitive));
                EXPECT_FALSE(pages.report().lines.empty());
                expectRoomForFigures(pages.paging());
            }
    EXPECT_FALSE(layouts::layoutNamed("adjusted_trial_balance7", values));
}

TEST_F(Names, OfValuesThatNoLayoutReadsAreRefused) {
    values.set("LLZEROBAL", true);
    EXPECT_TRUE(values.flag("llZeroBal"));
    EXPECT_THROW(values.set("llZeroBals", true), std::logic_error);
    EXPECT_THROW(values.flag("llZeroBals"), std::logic_error);
}

}  // namespace
