// A report of thousands of pages takes many seconds. Whoever waits for it is told here how far it is.
//
//     const Progress progress([&](int page, int pages) { ... });
//     file.add(Pages(layout, rows));
#pragma once

#include <functional>

namespace report_writer {

class Progress {
   public:
    // Called very often: with the page that comes out now and how many there are, or with 0 where nothing is
    // counted.
    using Told = std::function<void(int page, int pages)>;
    explicit Progress(Told told);
    ~Progress();
    Progress(const Progress&) = delete;

    // For those who do the work; costs next to nothing.
    static void note(int page = 0, int pages = 0) {
        if (innermost_) innermost_->told_(page, pages);
    }

   private:
    static Progress* innermost_;
    const Told told_;
    Progress* const outer_;
};

}  // namespace report_writer
