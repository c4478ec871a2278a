// What a person types to choose an entry of a drop-down list. The same letters always choose the same one, however
// long he takes for them: what follows a pause begins a new word only where no entry goes on so.
#pragma once

#include <QString>
#include <optional>
#include <vector>

class QComboBox;

namespace classes {

class TypedChoice {
   public:
    explicit TypedChoice(const QComboBox& list) : list_(&list) {}

    // The entry that fits when the key at hand adds this: the one that stood there before as long as it does, or else the
    // first. The same letter again leads from one to the next. What fits none changes nothing.
    int add(const QString& typed, int current);
    int removeLast();
    bool isEmpty() const { return states_.empty(); }
    // A blank belongs to it, and does not open the list.
    bool takesBlank() const;
    // No longer pause was before the key at hand.
    bool goesOn(int pause) const;
    void pause() { latest_.reset(); }
    void end() { states_.clear(); }  // another choice does that
    // The box shows another entry, so somebody else has chosen since.
    void endUnlessAt(int current);
    QString refused() const;  // since the last pause

   private:
    struct Start {
        qsizetype place;  // in the text
        int entry;        // that stood there before
    };
    struct State {
        QString text;
        std::vector<Start> starts;  // of the word; a pause may have begun another one
        int entry;
        bool isRefused;
    };

    int entryFor(const QString& word, int before) const;

    const QComboBox* list_;
    std::vector<State> states_;  // after each key
    std::optional<quint64> latest_;
};

}  // namespace classes
