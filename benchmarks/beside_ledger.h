// Work on the full client beside that of the program `ledger` on the same accounts and lines.
//
//     {"general ledger", 0.5, books.report("RPT_GENERAL_LEDGER"), books.ledger({"register"}),
//      [=] { return totalIn(books.ours()) == totalIn(books.theirs()); }}
#pragma once

#include <QStringList>
#include <memory>

#include "compare.h"

class QMainWindow;
class Typist;

namespace bench {

// The window with the desk on which all screens are opened; it lives while somebody holds it.
std::shared_ptr<QMainWindow> mainWindow();
// One after the other, from the uppermost; then `done` runs.
void closeScreens(Typist& typist, std::function<void()> done);

// Copies are cheap, and share the files.
class BesideLedger {
   public:
    // Makes a full client of its own from `sample`, with a tenth of the lines when it is to be quick, and
    // a journal of his book 1. There an account is called by its number, and a transaction has its
    // reference as code and the tag cash or journal; beginning balances are virtual, and of 2023/12/31.
    BesideLedger(const QString& sample, bool quick);

    QString stem;

    Work ledger(const QStringList& arguments) const;  // its output goes into a file
    QByteArray theirs() const;                        // of the last run

    // Selects the client and opens the screen of that name, with the clock running. `steps` tells the
    // typist what to do there, startClock and stopClock included. Screens that are left open get closed.
    Work atScreen(const char* screen, std::function<void(Typist&)> steps) const;
    // Types these keys in the screen; they choose a report's options, or lead to its screen. What counts
    // is the time from its button to the finished text file.
    Work report(const char* screen, const QString& keys = {}, const char* type = "PLAIN") const;
    QByteArray ours() const;  // the file of the last run

   private:
    void writeJournal() const;

    std::shared_ptr<QMainWindow> window_;
};

}  // namespace bench
