// What a person types to find an entry in a list. It is sought as a whole, and where nothing begins so, the current entry
// stays. A pause of a second begins a new word, and so does going to another entry.
#pragma once

#include <QString>
#include <functional>

class QKeyEvent;
class QWidget;

namespace classes {

class TypedWord {
   public:
    static constexpr int Pause = 1000;  // milliseconds

    // Where what is typed now leads from the current row. `find` answers the row for a word, or -1.
    using Find = std::function<int(const QString& word)>;
    int seek(const QString& typed, int current, const Find& find);
    // In a list of texts. The same letter again leads to the next one that begins so.
    using TextOf = std::function<QString(int row)>;
    int seek(const QString& typed, int current, int rows, const TextOf& textOf);

    bool goesOn(int current) const;  // the key at hand belongs to it

   private:
    QString text_;
    quint64 latest_ = 0;  // when its last letter was typed
    int found_ = -1;
};

// The row with just this text, else the first that begins so; -1: there is none.
int rowBeginningWith(const QString& word, int rows, const TypedWord::TextOf& textOf);

// Types something, and is no command.
bool isText(const QKeyEvent& key);

// A button or a tab.
bool hasNoUseForText(const QWidget* control);
// What is typed while such a one has the cursor is sought in `list`, or in the search box above one. False: something
// else was typed, or elsewhere.
bool seekIn(QWidget* list, const QKeyEvent& typed);

}  // namespace classes
