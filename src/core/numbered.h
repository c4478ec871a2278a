#pragma once

#include <QtGlobal>
#include <array>

namespace core {

// Things that people and files number from 1: book 1 is books[1].
template <class T, int Count>
class Numbered {
   public:
    static constexpr int count = Count;

    T& operator[](int number) { return things[place(number)]; }
    const T& operator[](int number) const { return things[place(number)]; }

    auto begin() { return things.begin(); }
    auto end() { return things.end(); }
    auto begin() const { return things.begin(); }
    auto end() const { return things.end(); }

    friend bool operator==(const Numbered&, const Numbered&) = default;

    std::array<T, Count> things = {};  // public, so that a list in braces fills it

   private:
    static int place(int number) {
        Q_ASSERT(number >= 1 && number <= Count);
        return number - 1;
    }
};

}  // namespace core
