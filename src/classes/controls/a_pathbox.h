// Shows a file or a folder, which is chosen and not typed. A long one has smaller type and stands whole
// in the tip. Its entry is the path as tables hold it (core/stored_paths.h).
#pragma once

#include "classes/controls/a_textbox.h"

namespace classes {

class a_pathbox : public a_textbox {
    Q_OBJECT

   public:
    explicit a_pathbox(const char* name, const QString& path = {});

    tables::Value entry() const override;
    void setEntry(const tables::Value& value) override;

   protected:
    void showEvent(QShowEvent* event) override;
    void changeEvent(QEvent* event) override;

   private:
    void fitType();

    int fullSize_;  // of the type, as the screen has set it
    bool isFitting_ = false;
};

}  // namespace classes
