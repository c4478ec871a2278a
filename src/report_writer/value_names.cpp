// The names of all values that layouts read. A layout that reads a new one adds it here.
#include <QSet>
#include <stdexcept>

#include "report_writer/layout.h"

namespace report_writer {

namespace {

constexpr char PlainNames[] =
    "isAccountSummary "
    "lcAcctInfo lcCurrYear lcCurrentPeriod lcDateTime lcDepartment lcEmail lcErrorMsg lcErrorMsg2 "
    "lcFaxNumber lcGroupDesc lcInfo lcName lcPhoneNumber lcPriorYear lcProc lcRT_BOOK "
    "lcRT_COMPANY lcRT_CRITERIA lcRT_MEMO lcRT_SORTED lcRT_STARTPATH lcRT_STATEMENT lcRT_TITLE "
    "lcRT_YEAR_END lcRptMemo lcRptSpecs lcRptTitle lcSortby "
    "llAcType llAcctCt llAllDepts llAssignMsg llExtraLine llGrouped llGrpByAcType llGrpByDept "
    "llGrpTotals llInclDist llIncludeCY llMonthSub llNotes llPriorYear llPriorYr llRJustify "
    "llShade llShowOutofBal llSubtotals llTotals llZeroBal "
    "lnCOGS lnCashBOY lnChgInCash lnEXPENSES lnErrorNo lnInclBalances lnLineNo lnNI_Rounded "
    "lnNetIncome lnOTHER lnREVENUES lnRT_PAGENUMBER lnRT_PAGESCHS lnRT_PAGESTMT lnSalesBal "
    "lnSalesDChg lnSalesMB lnSalesPChg lnSort lnTAXES lnTotalPct lnYears";

// With the number of a column or of a year in the place of the #, or with none.
constexpr char NumberedNames[] = "lcBalDesc# lcBook# lcYear# lcYr# lnPY#Diff lnPY#IS lnPY#Inc";

QSet<QByteArray> valueNames() {
    QSet<QByteArray> names;
    for (const QByteArray& name : QByteArray(PlainNames).toUpper().split(' '))
        names += name;
    for (const QByteArray& name : QByteArray(NumberedNames).toUpper().split(' '))
        for (int n = -1; n <= 11; ++n)
            names += QByteArray(name).replace('#', n < 0 ? QByteArray() : QByteArray::number(n));
    return names;
}

}  // namespace

QByteArray Values::keyOf(QByteArrayView name) {
    static const QSet<QByteArray> known = valueNames();
    QByteArray key = name.toByteArray().toUpper();
    if (!known.contains(key))
        throw std::logic_error("No layout has a value " + name.toByteArray().toStdString());
    return key;
}

}  // namespace report_writer
