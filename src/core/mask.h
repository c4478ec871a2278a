// The shape of short texts, above all of a client's account numbers: 9 stands for a digit, A for a letter
// and X for any character. All others are separators, and themselves.
//
// Typing gives a number its separators, "1000-" for 1000 under 9999-99, and older releases store it so and
// compare it exactly. What came from other programs stands in their files as it came. So two numbers that
// differ only in separators of the mask are one; what stands where the mask has an X is none of these.
#pragma once

#include <QStringList>
#include <optional>

namespace core {

class Mask {
   public:
    Mask() = default;  // any text, which stays as it is
    explicit Mask(const QString& mask);

    const QString& text() const { return mask_; }
    bool hasSeparators() const { return !separators_.isEmpty(); }
    int room() const { return int(mask_.size() - separators_.size()); }  // without separators
    bool isSeparator(QChar c) const { return separators_.contains(c); }
    QChar separatorAt(qsizetype place) const;  // null: another character stands there, or none

    // Puts a character behind a text that has this shape, and the separators that come first. False: there is
    // no place for it, and the text stays as it was.
    bool append(QString& text, QChar c) const;
    // With all separators behind a short text, as it is stored.
    QString completed(const QString& text) const;
    // What typing makes of a text. Nothing when a character of it has no place.
    std::optional<QString> typed(const QString& text) const;
    // The same, also where the mask has no separators.
    std::optional<QString> shaped(const QString& text) const;

    // Without separators, for comparing.
    QString bare(const QString& text) const;
    // In all the ways in which it can stand, with separators and without, the typed one first. As the
    // beginning of another text it has none at its end.
    enum class As { Whole, Beginning };
    QStringList spellings(const QString& text, As as = As::Whole) const;

   private:
    bool isSeparatorAt(qsizetype place) const { return !separatorAt(place).isNull(); }
    bool takes(QChar kind, QChar c) const;
    QString withoutEnd(const QString& text) const;

    QString mask_, separators_;
};

}  // namespace core
