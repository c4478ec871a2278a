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

// "DEBITS", "DÉBITO", "DEBITEUR", "YTDDEBIT"
bool hasOneOf(const QString& word, std::initializer_list<const char*> parts) {
    return std::ranges::any_of(
        parts, [&](const char* part) { return word.contains(QLatin1String(part)); });
}

AmountSide sideOfWord(const QString& word) {
    static const QSet<QString> debits = {"DR",   "DB",   "DEB",    "DEBE",
                                         "SOLL", "DARE", "DEUDOR", "DEVEDOR"};
    static const QSet<QString> credits = {"CR",    "CRED",  "HABER",    "HABEN",
                                          "AVERE", "AVOIR", "ACREEDOR", "CREDOR"};
    if (debits.contains(word) || hasOneOf(word, {"DEBIT", "DEBET"})) return AmountSide::Debit;
    if (credits.contains(word) || hasOneOf(word, {"CREDIT", "KREDIT"})) return AmountSide::Credit;
    return AmountSide::None;
}

}  // namespace

AmountSide markedSide(QStringView text) {
    static const QRegularExpression form(R"(\A\s*\(?\s*(\p{L}+)\s*\.?\s*\)?\s*\z)");
    if (text.size() > 20) return AmountSide::None;
    const QString word = form.match(plainLetters(text)).captured(1);
    // "Soll" and "Haben", "Debe" and "Haber"
    if (word == u"D" || word == u"S") return AmountSide::Debit;
    if (word == u"C" || word == u"H") return AmountSide::Credit;
    return sideOfWord(word);
}

AmountSide namedSide(const QString& text) {
    static const QRegularExpression word(R"(\p{L}+)"), inParentheses(R"(\([^)]*\)?)");
    const QString letters = plainLetters(text);
    bool isDebit = false, isCredit = false;
    for (const QRegularExpressionMatch& found : word.globalMatch(letters)) {
        const AmountSide side = sideOfWord(found.captured());
        isDebit |= side == AmountSide::Debit;
        isCredit |= side == AmountSide::Credit;
    }
    if (isDebit && isCredit && letters.contains(inParentheses))
        return namedSide(QString(letters).remove(inParentheses));
    return isDebit == isCredit ? AmountSide::None
           : isDebit           ? AmountSide::Debit
                               : AmountSide::Credit;
}

}  // namespace core
