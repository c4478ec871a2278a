// What a person has typed into the search box of a list. The box shows it after every key.
#pragma once

#include <QKeyEvent>
#include <QString>
#include <optional>

namespace classes {

class TypedSearch {
   public:
    enum class Then { Nothing, Search, Choose, Cancel };

    int field_length = 0;  // no text gets longer
    bool capitals = true;  // letters become capitals

    const QString& text() const { return text_; }
    void setText(const QString& text);  // what was pasted, for one
    void clear() { text_.clear(); }
    // What the key would put there; nothing where it changes no text.
    static std::optional<QString> inPlaceOfMarked(const QKeyEvent& key);
    Then press(const QKeyEvent& key);

   private:
    QString text_;
};

}  // namespace classes
