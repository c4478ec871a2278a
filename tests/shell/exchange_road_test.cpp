// The sample client's figures go out of the program and come in again, and are consolidated: in the real
// windows, by keyboard alone.
#include <gmock/gmock.h>

#include <QFileDialog>

#include "at_keyboard.h"
#include "core/accounts.h"
#include "core/client/client_files.h"
#include "core/client/selection.h"
#include "core/configuration/settings.h"
#include "core/ledger/balances.h"
#include "exchange/consolidation/consolidation_list.h"

namespace {

struct ExchangeRoad : AtKeyboard {
    void picksFile(const QString& path) {
        then([=, this] {
            ASSERT_TRUE(qobject_cast<QFileDialog*>(&front()));
            types(path + "\r");
        });
    }
    static QString data() { return core::settings().gcDataDir; }
};

struct Kind {
    const char* extension;
    int exportDown, importDown;  // from the first option
};

struct OutAndIn : ExchangeRoad, testing::WithParamInterface<Kind> {};

}  // namespace

TEST_P(OutAndIn, TheSamplesBalancesArriveInAnEmptyClient) {
    const Kind kind = GetParam();
    const QString extension = kind.extension;
    spends([&] {
        types("{Alt+A}e");
        isIn("Export Chart of Accounts Wizard");
        types(QString("{Down}").repeated(kind.exportDown));
        tabsTo("txtFilename");
        types("OUT");
        looksAt("export, step 1");
        types("{Alt+N}");
        tabsTo("chkLimitedFields");
        types(" ");
        looksAt("export, step 2");
        types("{Alt+E}");
        isTold("Range of accounts:  1001 to 9002");
        types("\r");
        isTold("OUT." + extension);
        types("\r");

        then([&] { core::SELECT_FILE(user.makeClient("EMPTY"), false); });
        types("{Alt+A}i");
        isIn("Import Chart of Accounts Wizard");
        types(QString("{Down}").repeated(kind.importDown));
        looksAt("import, step 1");
        types("{Alt+N}");
        tabsTo("cmdImportFile");
        types(" ");
        picksFile(data() + "OUT." + extension);
        isTold("Click the DEFINE LAYOUT button");
        types("\r{Alt+L}");
        if (extension == "TXT") types("1\t\t21\t\t61\t");
        looksAt("layout");
        types("{Alt+O}{Alt+I}");
        isTold("OK to proceed with importing?");
        looksAt("confirmation");
        types("\r");
        isTold(
            "There were 15 account balances imported.  Of this, there were 15 NEW accounts added "
            "to your file.");
        looksAt("summary");
        types("\r");
        isTold("view a report");
        types("\r");
        isIn("IMPORT - NEW ACCOUNTS ADDED");
        looksAt("new accounts");
        types("{Esc}");
        if (extension == "XLS") isTold("another year?"), types("{Alt+N}");
        isTold("review them carefully");
        types("\r");
        looksAt("afterwards");
    });

    const tables::Table COA = core::openMember(data() + "EMPTY", core::Member::COA);
    const tables::Field& EB1 = COA.field("EB1");
    EXPECT_EQ(core::findAccount(COA, "1001").value().money(EB1).toString(), "29000.00");
    EXPECT_EQ(core::findAccount(COA, "4001").value().money(EB1).toString(), "-50000.00");
    EXPECT_TRUE(core::netIncome(COA, EB1).balanceSheet.isZero());  // none has a type
}

INSTANTIATE_TEST_SUITE_P(Exchange, OutAndIn,
                         testing::Values(Kind{"XLS", 0, 4}, Kind{"CSV", 1, 3}, Kind{"TXT", 2, 5}),
                         [](const auto& info) { return info.param.extension; });

TEST_F(ExchangeRoad, TheConsolidatedFileIsSelected) {
    spends([&] {
        then([] {
            core::copyClientFile(data() + "ABC", data() + "COPY");
            exchange::ConsolidationList(data() + "ABC").setTarget({{}, data()});
        });
        types("{Alt+A}{Up}\r");
        isIn("Consolidate Charts of Account");
        types("BOTH{Alt+A}");
        picksFile(data() + "COPY.B1");
        looksAt("consolidation");
        types("{Alt+O}");
        isTold("Consolidation successful!");
        types("\r");
        isIn("Client Information");
        types("{Esc}");
        looksAt("consolidated");
        then([] {
            QStringList panel;
            for (const QLabel* label : shell::MainWindow::main().findChildren<QLabel*>())
                panel += label->text();
            EXPECT_THAT(panel.join('|').toStdString(),
                        testing::ContainsRegex("Consolidated.*14,000.00.*13,000.00"));
        });
    });
    EXPECT_EQ(QFileInfo(core::selectedClient().gcFileSelected).fileName(), "BOTH");
}
