// The older pick list in two columns. It adds no account, its search box takes every key, and Enter
// there compares with the letter case.
#pragma once

#include <array>

#include "classes/lists/lookup.h"

namespace superseded {

// What is to be shown. Fields are named, never computed.
struct LookupCall {
    struct Column {
        QByteArray lcLUF;  // what Enter compares; the first column's is handed back
        int lnLUFL;        // the longest text that can be searched
        QString lcGH;      // its header
        QByteArray lcGC;   // what it shows
        QByteArray lcLUI;  // what it is sorted by
    };
    QString lcCap;
    std::array<Column, 2> columns;
    QString lcDV1;     // it opens on the first row that begins so
    QByteArray lcDV2;  // the second field that is handed back

    static LookupCall forAccounts(const QString& lcDV1 = {});
};

class transactions_lookup_acno_je_v3 : public classes::LOOKUP {
    Q_OBJECT

   public:
    transactions_lookup_acno_je_v3(const tables::Table& LU_DATA, const LookupCall& call);

    std::optional<Account> chosen() const;

   private:
    QString textIn(tables::RecordNumber number, const QByteArray& field) const;
    void selectIfItBegins(const QString& sought);
    bool eventFilter(QObject* searchBox, QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

    const tables::Table LU_DATA;
    const LookupCall call_;
};

}  // namespace superseded
