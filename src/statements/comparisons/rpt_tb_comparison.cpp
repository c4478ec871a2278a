#include "statements/comparisons/rpt_tb_comparison.h"

#include "core/client/selected_client.h"
#include "statements/comparisons/comparison_rows.h"

namespace statements {

using namespace classes;

RPT_TB_COMPARISON::RPT_TB_COMPARISON(const QString& caption)
    : ReportScreen("RPT_TB_COMPARISON", caption, "_Trial_Balance_Comparison_Report"),
      first_{new a_books("cboBook1"), new a_period("cboPeriod1")},
      second_{new a_books("cboBook2"), new a_period("cboPeriod2")} {
    fields->add(new a_label(
        "The following two trial balances will be printed with differences.  Adjusted balances "
        "will be printed."));
    fields->add("", {makeSide("Trial Balance #1", first_), makeSide("Trial Balance #2", second_)});
    addMemo();
    chkAcctType = addBox("chkAcctType", "&Group by Account Type?", true);
    addLandscape();
}

QWidget* RPT_TB_COMPARISON::makeSide(const QString& caption, const Side& side) {
    side.cboBook->setId(core::selectedClient().gnDefBook);
    if (side.cboBook->id() == 0) side.cboBook->setId(1);
    auto* frame = new QGroupBox(caption);
    frame->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    for (QWidget* list : std::initializer_list<QWidget*>{side.cboBook, side.cboPeriod})
        list->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    auto* lists = new Fields(frame);
    lists->add("&Book", side.cboBook);
    lists->add("&Year", side.cboPeriod);
    return frame;
}

void RPT_TB_COMPARISON::gen_report(printing::ReportRun& run) {
    const auto describe = [&](const QByteArray& number, const Side& side) {
        const TrialBalance chosen{side.cboBook->id(), side.cboPeriod->id() - 1};
        run.values.set("lcBook" + number, QString::number(chosen.book));
        run.values.set("lcBalDesc" + number,
                       chosen.year == 0 ? QString("Current Year") : side.cboPeriod->currentText());
        return chosen;
    };
    setHeadings(run, "TRIAL BALANCE COMPARISON REPORT");
    run.values.set("llGrpByAcType", chkAcctType->isChecked());
    run.REPORT_FORM(layout("trial_balance_comparison_report"),
                    twoTrialBalances(core::selectedClient().gcFileSelected, describe("1", first_),
                                     describe("2", second_), chkAcctType->isChecked()));
}

}  // namespace statements
