// The sample client, and the year on which the figures of reports and statements were worked out by hand.
// Both want a NewUser; they give him a configuration, and answer the stem of the client, who is selected.
#pragma once

#include <QString>

QString selectSampleClient();

// The sample client with six more entries, posted to both books unless said.
//     12/30/2024  receipt 116          1,251.15  4001 1,200.65, 4051 50.50
//                 disbursement 2032    3,400.40  2051 3,000.00, 6005 400.40
//                 disbursement 2033      310.30  6014; book 2 alone
//     12/31/2024  AJE003                 120.45  6014 to 2001
//                 AJE004                 800.10  6008 to 2001; book 2 alone
//                 AJE005                 999.99  1003 to 4001; not posted
// Its profit is 7,730.30 in book 1 and 6,119.90 in book 2.
QString selectWorkedYear();
