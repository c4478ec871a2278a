// The tables of ATB, with the fields that tests fill in front.
#pragma once

#include <QByteArray>

inline QByteArray withAtbGroups(QByteArray fields, char last) {
    for (char letter = 'A'; letter <= last; ++letter)
        fields += QByteArray(", GRP") + letter + " C(6)";
    return fields;
}

inline const QByteArray AtbChartFields = withAtbGroups(
    "ACCTDEPT C(30), ACCTDESC C(50), ACCTCAT C(9), ENDBAL N(15,2), BEGFTJE N(15,2), "
    "BEGSTJE N(15,2), BEGOTHER N(15,2), ACCTNO C(25), WPREF C(12)",
    'Q');
inline const QByteArray AtbPriorFields =
    "DATE D, ACCTNO C(20), PRIORBAL N(15,2), PBFTJE N(15,2), PBSTJE N(15,2), PBOTHER N(15,2)";
inline const QByteArray AtbDosFields = withAtbGroups(
    "ACCT C(10), ACCTDESC C(40), ACCTCAT C(3), BEGIN_AJE N(15,2), BEGIN_FTJE N(15,2), "
    "BEGIN_OJE N(15,2), TOTADJ N(15,2), DEPT C(3), WPREF C(6)",
    'J');
inline const QByteArray OldAtbDosFields =
    "ACCTNO C(10), ACCTDESC C(40), ACCTCAT C(3), BEGINBAL N(15,2), TOTADJ N(15,2)";
