// A few choices that are all seen at once. Options are numbered from 1; 0 is none.
#pragma once

#include <QAbstractButton>
#include <QButtonGroup>
#include <QGroupBox>

#include "classes/controls/input.h"

namespace classes {

class a_optiongroup : public QGroupBox, public Input {
    Q_OBJECT

   public:
    // Without a caption there is no frame either.
    a_optiongroup(const char* name, const QStringList& options, const QString& caption = {},
                  Qt::Orientation direction = Qt::Vertical);

    int chosen() const { return std::max(0, options_.checkedId()); }
    void choose(int option);
    QAbstractButton* option(int number) const { return options_.button(number); }
    void setOptionEnabled(int number, bool enabled) { option(number)->setEnabled(enabled); }

    tables::Value entry() const override { return tables::valueOf(chosen()); }
    void setEntry(const tables::Value& value) override;

   protected:
    void paintEvent(QPaintEvent* event) override;

   private:
    QButtonGroup options_;
    int before_ = 0;
};

}  // namespace classes
