#include "core/debit_credit.h"

#include <QRegularExpression>
#include <QSet>
#include <algorithm>

namespace core {

namespace {

QString plainLetters(QStringView text) {
    QString letters = text.toString().normalized(QString::NormalizationForm_D).toUpper();
    letters.removeIf([](QChar c) { return c.isMark() || c.category() == QChar::Other_Format; });
    return letters;
}

// Also "DEBITS", "DÉBITO", "DEBITEUR", "DEBITAMT".
bool beginsWithOneOf(const QString& word, std::initializer_list<const char*> beginnings) {
    return std::ranges::any_of(
        beginnings, [&](const char* one) { return word.startsWith(QLatin1String(one)); });
}

Side sideOfWord(const QString& word) {
    static const QSet<QString> debits = {"DR",   "DB",   "DEB",    "DEBE",
                                         "SOLL", "DARE", "DEUDOR", "DEVEDOR"};
    static const QSet<QString> credits = {"CR",    "CRED",  "HABER",    "HABEN",
                                          "AVERE", "AVOIR", "ACREEDOR", "CREDOR"};
    if (debits.contains(word) || beginsWithOneOf(word, {"DEBIT", "DEBET"})) return Side::Debit;
    if (credits.contains(word) || beginsWithOneOf(word, {"CREDIT", "KREDIT"})) return Side::Credit;
    return Side::None;
}

}  // namespace

Side markedSide(QStringView text) {
    static const QRegularExpression form(R"(\A\s*\(?\s*(\p{L}+)\s*\.?\s*\)?\s*\z)");
    if (text.size() > 20) return Side::None;
    const QString word = form.match(plainLetters(text)).captured(1);
    // "Soll" and "Haben", "Debe" and "Haber"
    if (word == u"D" || word == u"S") return Side::Debit;
    if (word == u"C" || word == u"H") return Side::Credit;
    return sideOfWord(word);
}

Side namedSide(const QString& text) {
    static const QRegularExpression word(R"(\p{L}+)"), inParentheses(R"(\([^)]*\)?)");
    const QString letters = plainLetters(text);
    bool isDebit = false, isCredit = false;
    for (const QRegularExpressionMatch& found : word.globalMatch(letters)) {
        const Side side = sideOfWord(found.captured());
        isDebit |= side == Side::Debit;
        isCredit |= side == Side::Credit;
    }
    if (isDebit && isCredit && letters.contains(inParentheses))
        return namedSide(QString(letters).remove(inParentheses));
    return isDebit == isCredit ? Side::None : isDebit ? Side::Debit : Side::Credit;
}

}  // namespace core
