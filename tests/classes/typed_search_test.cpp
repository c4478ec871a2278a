#include "classes/lists/typed_search.h"

#include <gtest/gtest.h>

namespace classes {

TEST(TypedSearch, TakesLettersAsCapitalsAndNothingThatMovesTheCursor) {
    TypedSearch search;
    search.field_length = 3;
    using Then = TypedSearch::Then;
    const struct {
        int key;
        const char* typed;
        Then then;
        const char* text;
    } keys[] = {
        {Qt::Key_A, "a", Then::Search, "A"},         {Qt::Key_Left, "", Then::Nothing, "A"},
        {Qt::Key_Tab, "\t", Then::Nothing, "A"},     {Qt::Key_Space, " ", Then::Search, "A "},
        {Qt::Key_1, "1", Then::Search, "A 1"},       {Qt::Key_B, "b", Then::Search, "A 1"},
        {Qt::Key_Return, "\r", Then::Choose, "A 1"}, {Qt::Key_Backspace, "\b", Then::Search, "A "},
        {Qt::Key_Delete, "\x7f", Then::Search, "A"}, {Qt::Key_Home, "", Then::Nothing, "A"},
        {Qt::Key_Backspace, "\b", Then::Search, ""}, {Qt::Key_Backspace, "\b", Then::Search, ""},
        {Qt::Key_F5, "", Then::Nothing, ""},         {Qt::Key_Escape, "\x1b", Then::Cancel, ""},
    };
    for (const auto& key : keys) {
        const QKeyEvent event(QEvent::KeyPress, key.key, Qt::NoModifier, key.typed);
        EXPECT_EQ(search.press(event), key.then) << key.key;
        EXPECT_EQ(search.text(), key.text) << key.key;
    }
}

}  // namespace classes
