// What the two questions of a full refresh have in common: Yes or No for one file, or for all the rest.
#pragma once

#include <QVBoxLayout>
#include <array>

#include "classes/a_form.h"

namespace clientfiles {

enum class Ask { Each = 1, All = 3, None = 4 };  // lasts for one refresh

// Closing it is No for this file.
class RefreshQuestion : public classes::a_form {
   public:
    bool isAgreed() const { return isAgreed_; }

   protected:
    // Has released itself when `ask` holds the answer already.
    RefreshQuestion(const char* name, const QString& caption, Ask& ask);

    struct Answer {
        QString caption;
        QString toolTip = {};
    };
    QVBoxLayout* addFile(const QString& label, const QString& path);
    void addButtons(const std::array<Answer, 4>& yesNoAllNone);

   private:
    Ask& ask_;
    bool isAgreed_;
};

}  // namespace clientfiles
