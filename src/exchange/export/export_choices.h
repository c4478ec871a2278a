// What a person chooses in the export wizard.
#pragma once

#include <QStringList>

#include "core/numbered.h"

namespace exchange {

enum class ExportType { Xls = 1, Csv, Txt, ProSeriesDbf, ProSeriesTxt };  // in the order of step 1

QStringList exportCaptions();

struct ExportChoices {
    // As the wizard begins for the selected client: all of his accounts, into the data folder.
    static ExportChoices proposed();

    ExportType lnExportType = ExportType::Xls;
    QString lcExportFolder = {};
    QString lcFilename = {};  // without folder and extension

    bool llAllFields = true;
    core::Numbered<bool, 3> llBT = {{true, false, false}};

    int lnGroup = 1, lnBook = 1;  // for ProSeries

    struct Bound {
        QString ACNO = {}, ACNA = {};
        bool isPicked = false;
    };
    Bound first = {}, last = {};

    // Whoever picks no bound means all accounts, also those that a colleague has added meanwhile.
    void followChart();

    static bool isForProSeries(ExportType type) { return type >= ExportType::ProSeriesDbf; }
    bool isForProSeries() const { return isForProSeries(lnExportType); }
    static QString proposedName(ExportType type);  // for lcFilename
    QString path() const;

    // Numbers compare without their blanks and whatever their letter case, and only as far as the bound
    // reaches, or as far as the shorter of the two does.
    enum class Reach { OfBound, OfShorter };
    bool holds(const QString& ACNO, Reach reach) const;
};

}  // namespace exchange
