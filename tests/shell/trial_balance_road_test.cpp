// A day at the Visual Trial Balance of the sample client, in the real windows, by keyboard alone.
#include "at_keyboard.h"
#include "classes/lists/a_grid.h"

namespace {

struct TrialBalanceRoad : AtKeyboard {
    void standsOn(const QString& cells, Place place = Place::current()) {
        expects(
            [] {
                const QModelIndex current = front().findChild<classes::a_grid*>()->currentIndex();
                QStringList row;
                for (int column = 0; current.siblingAtColumn(column).isValid(); ++column)
                    row << current.siblingAtColumn(column).data().toString();
                return row.join('|');
            },
            cells, place);
    }
    void opensTheGrid() { types("{Alt+A}v"); }
    void hasSavedFilter(bool isSaved) {
        then([=, this] { EXPECT_EQ(QFile::exists(user.path("ZRVDATA/ABC.VTB")), isSaved); });
    }
};

TEST_F(TrialBalanceRoad, AnAccountIsAdjustedUnderAFilterThatIsKept) {
    spends([&] {
        reads("txtNIBS1", "7,000.00"), reads("txtNIBS2", "6,500.00");
        opensTheGrid();
        isIn("ABC Custom Wheels, Inc. - 12/31/24");
        reads("txtEB", "7,000.00");
        looksAt("visual trial balance");
        types("{Alt+Y}{Down}{Down}{Alt+R}{Down}{Alt+F}\t{Down}");
        reads("lblTotals", "Totals"), reads("txtEB", "26,000.00");
        standsOn("1056|");

        // The new entry gets the reference of the first one.
        types("{Alt+J}");
        isIn("Journal Entries");
        types("AJE001\rMore depreciation\r\r\r\r\r\r250.25\r6003\r\r{Alt+S}{Alt+B}");
        standsOn("1056|Accumulated Depreciation||-10,000.00|-10,000.00|-4,250.25|-14,250.25");
        reads("txtJE", "-4,250.25"), reads("txtEB", "25,749.75");
        looksAt("back from the new entry");

        types("{Alt+D}");
        reads("txtTotal", "-4,250.25");
        types("{Down}");
        looksAt("which adjustment");
        types("{Alt+E}");
        reads("txtDesc", "More depreciation"), reads("cmdEdit", "&Save");
        types("{Alt+C}{Alt+B}");
        standsOn("1056|");
        types("{Alt+Q}");
        hasSavedFilter(true);

        opensTheGrid();
        isTold("restored to your saved filter");
        looksAt("filter restored");
        types("\r{Down}");
        standsOn("1056|");
        types("{Alt+F}{Alt+E}");
        reads("txtACNO", "1056");
        types("{Alt+C}{Alt+B}");
        isTold("restored to your saved filter");
        types("\r{Alt+F}{Alt+Q}");
        hasSavedFilter(false);
        reads("txtNIBS1", "6,749.75");
    });
}

TEST_F(TrialBalanceRoad, AnotherTypeChangesTheProfitInTheStatusPanel) {
    spends([&] {
        types("{Alt+A}t");
        isIn("Assign Account Types");
        types("{Alt+K}rent{Alt+F}\t{Down} {Alt+T}{Down}{Alt+A}");
        standsOn("6009|Rent|Assets - Current");
        looksAt("rent is an asset");
        types("{Alt+D}");
        reads("txtNIBS1", "13,000.00"), reads("txtNIIS1", "13,000.00");

        // After each message the cursor is where she goes on.
        types("{Alt+A}g{Alt+N}cash{Alt+S}");
        isTold("already been entered");
        types("\rbank{Alt+S}{Alt+A}");
        isTold("mark all the accounts");
        types("y{Alt+A}{F4}c\r");
        reads("txtCode", "CASH");
        standsOn("1001|Cash in Bank|Assets - Current|BANK");
        types("{Esc}");
    });
}

}  // namespace
