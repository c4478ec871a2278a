#include "exchange/converters/account_types.h"

#include <QMap>
#include <QRegularExpression>
#include <span>

namespace exchange {

namespace {

struct TypeLine {
    QStringList codes;
    int ACTNO;
};

int typeBegunBy(const QString& text, std::span<const TypeLine> lines) {
    for (const TypeLine& line : lines)
        for (const QString& code : line.codes)
            if (text.startsWith(code)) return line.ACTNO;
    return 0;
}

}  // namespace

core::AccountType AccountTypes::operator[](int ACTNO) const {
    const auto found = std::ranges::find(types_, ACTNO, &core::AccountType::ACTNO);
    return found == types_.end() ? core::AccountType{} : *found;
}

int import_atb_acct_types(const QString& category) {
    static const TypeLine lines[] = {{{"CE", "AR", "ABD", "OCA"}, 10},
                                     {{"INV"}, 20},
                                     {{"PPE"}, 30},
                                     {{"ONA"}, 40},
                                     {{"AP", "OCL"}, 50},
                                     {{"NCL", "LT"}, 60},
                                     {{"OEQ"}, 90},
                                     {{"RE"}, 110},
                                     {{"NS"}, 130},
                                     {{"OR"}, 140},
                                     {{"COS"}, 150},
                                     {{"AD", "BD", "OC", "OOE", "INT"}, 170},
                                     {{"IT"}, 190},
                                     {{"ONE"}, 180}};
    const QString code = category.trimmed();
    for (const auto& [codes, ACTNO] : lines)
        if (codes.size() == 1 ? code.startsWith(codes.front()) : codes.contains(code)) return ACTNO;
    return 0;
}

int import_quickbooks_types_map(const QString& lcType) {
    static const TypeLine lines[] = {
        {{"BANK", "ACCOUNTS RECEIVABLE", "OTHER CURRENT ASSET"}, 10},
        {{"FIXED ASSET"}, 30},
        {{"OTHER ASSET"}, 40},
        {{"ACCOUNTS PAYABLE", "CREDIT CARD", "OTHER CURRENT LIABILITY"}, 50},
        {{"LONG TERM LIABILITY"}, 60},
        {{"EQUITY"}, 90},
        {{"INCOME"}, 130},
        {{"OTHER INCOME"}, 140},
        {{"COST OF GOODS SOLD"}, 150},
        {{"EXPENSE"}, 170},
        {{"OTHER EXPENSE"}, 180}};
    return typeBegunBy(lcType.trimmed().toUpper(), lines);
}

int get_account_type(const QString& peachtreeType) {
    static const QRegularExpression digits("^[0-9]{1,2}"), betweenLetters("[^A-Z]+");
    static const QMap<int, int> codes = {
        {0, 10},  {1, 10},  {2, 20},  {4, 10},   {5, 30},  {6, 30},   {8, 40},   {10, 50},
        {12, 50}, {14, 60}, {16, 90}, {18, 110}, {19, 80}, {21, 130}, {23, 150}, {24, 170}};
    static const TypeLine names[] = {
        {{"CASH", "ACCOUNTSRECEIVABLE", "RECEIVABLESRETAINAGE", "OTHERCURRENTASSETS"}, 10},
        {{"INVENTORY"}, 20},
        {{"FIXEDASSETS", "ACCUMULATEDDEPRECIATION"}, 30},
        {{"OTHERASSETS"}, 40},
        {{"ACCOUNTSPAYABLE", "OTHERCURRENTLIABILITIES"}, 50},
        {{"LONGTERMLIABILITIES"}, 60},
        {{"EQUITYGETSCLOSED"}, 80},
        {{"EQUITYDOESNTCLOSE"}, 90},
        {{"EQUITYRETAINEDEARNINGS", "RETAINEDEARNINGS"}, 110},
        {{"INCOME"}, 130},
        {{"COSTOFSALES"}, 150},
        {{"EXPENSES"}, 170}};
    const QString type = peachtreeType.trimmed().toUpper();
    if (type.isEmpty()) return codes.value(0);
    if (const auto code = digits.match(type); code.hasMatch())
        return codes.value(code.captured().toInt());
    const QString name = QString(type).remove(betweenLetters);
    for (const TypeLine& line : names)
        if (line.codes.contains(name) || line.codes.contains(name + 'S')) return line.ACTNO;
    return 0;
}

int typeOfLetter(const QString& text) {
    static const TypeLine lines[] = {
        {{"Equity", "EQUITY"}, 0}, {{"A"}, 10}, {{"L"}, 50}, {{"R"}, 130}, {{"E"}, 170}};
    return typeBegunBy(text, lines);
}

int goSystemType(const QString& code) {
    static const TypeLine lines[] = {{{"ACA", "ACC", "ACO"}, 10},
                                     {{"ACI"}, 20},
                                     {{"ANA", "AND", "ANL", "ANN"}, 30},
                                     {{"A"}, 40},
                                     {{"LC"}, 50},
                                     {{"LNL"}, 60},
                                     {{"L"}, 70},
                                     {{"CA"}, 100},
                                     {{"CR", "CP"}, 110},
                                     {{"C"}, 90},
                                     {{"RC", "RS"}, 130},
                                     {{"R"}, 140},
                                     {{"EC", "EDC", "ERC"}, 160},
                                     {{"EI", "EP"}, 180},
                                     {{"E"}, 170}};
    return typeBegunBy(code, lines);
}

}  // namespace exchange
