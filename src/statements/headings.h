// The words at the head and foot of the statements.
#pragma once

#include <QString>

namespace statements {

inline const QString UsualFooter = "See accompanying notes and accountants' report.";

// Of the selected client.
QString companyInCapitals();
// This year's end written out, or what the client calls a prior year (1 to 10).
QString yearEndText(int year);
QString yearEndInCapitals(int year);  // a label stays as it is

}  // namespace statements
