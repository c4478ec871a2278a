// Places controls as every screen has them: captions end where their fields begin, fields stand below
// each other, buttons stand at the lower right.
//
//     auto* fields = new Fields(this);
//     fields->add("&Name", txtName = new a_textbox("txtName", 40));
//     fields->add("&Account", {txtACNO, cmdLookup, txtACNA});
//     fields->nextColumn();
#pragma once

#include <QBoxLayout>
#include <QGridLayout>

class QWidget;

namespace classes {

class Fields : public QHBoxLayout {
   public:
    explicit Fields(QWidget* parent = nullptr);

    // '&' stands before the letter that leads to the field.
    void add(const QString& caption, QWidget* field);
    void add(const QString& caption, std::initializer_list<QWidget*> besideEachOther);
    // Without a caption: below the fields, or from the captions on.
    void add(QWidget* field);
    void addWide(QWidget* part);
    void nextColumn();

   private:
    void addCaption(const QString& caption, QWidget* field);

    QGridLayout* column_ = nullptr;  // of fields and their captions
    int row_ = 0;
};

// Buttons side by side, at the right. Those of a dialog are made by a_form::dialogButtons.
class Buttons : public QHBoxLayout {
   public:
    explicit Buttons(std::initializer_list<QWidget*> buttons);
};

}  // namespace classes
