#include "core/configuration/settings.h"

namespace core {

Settings::Settings() {
    for (int n = 1; n <= gcLastFile.count; ++n)
        gcLastFile[n] = QString("%1.").arg(n);
    for (int n = 1; n <= gcGPrompt.count; ++n)
        gcGPrompt[n] = QString("Group %1").arg(n);
    for (int n = 1; n <= gcPYPrompt.count; ++n)
        gcPYPrompt[n] = QString("Prior Year %1").arg(n);

    gaQRpts[1] = {"DO APP_MENU WITH 305", "Chart of Accounts"};
    gaQRpts[2] = {"DO APP_MENU WITH 310", "Beginning / Prior Year Balances"};
    gaQRpts[3] = {"DO APP_MENU WITH 330", "General Ledger"};
    gaQRpts[4] = {"DO APP_MENU WITH 335", "Working Trial Balance"};
    gaQRpts[5] = {"DO APP_MENU WITH 340", "Adjusted Trial Balance"};
    gaQRpts[6] = {"DO APP_MENU WITH 345", "Grouped Trial Balance"};
    gaQRpts[7] = {"DO APP_MENU WITH 351", "Proforma Financial Statements"};
    gaQRpts[8] = {"DO APP_MENU WITH 365", "Journal Entries"};
}

Settings& settings() {
    static Settings inForce;
    return inForce;
}

}  // namespace core
