// Boxes for typing.
#pragma once

#include <QClipboard>
#include <QLineEdit>

#include "classes/controls/input.h"
#include "classes/controls/masks.h"

namespace classes {

// A box that a person fills in. On entry by a key its whole text is selected, so that typing replaces it.
class a_textbox : public QLineEdit, public Input {
    Q_OBJECT

   public:
    // A name, a description or a note has the caret where it is clicked. An amount, a date, an account, a
    // code, a reference or a path is one value, which each click selects (clicks.h).
    enum Content { FreeText, OneValue };
    // Greatest length; 0: any. What has capitals, a mask or asterisks is one value unless told otherwise.
    explicit a_textbox(const char* name, int width = 0, Content content = FreeText);

    void setContent(Content content);
    void setCapitals();  // letters become capitals as they are typed
    void setMask(const QString& mask, bool capitals = false);
    // Of the selected client, by his length and mask.
    void setAccountNumbers();
    void setAsterisks();

    // False: something is wrong, and the cursor stays. Has said so.
    std::function<bool(LeftBy)> valid;

    void setText(const QString& text);  // as it is, whether the mask allows it or not
    void put(const QString& text);      // as if the person had typed it
    // What is proposed there follows another choice: an empty box and any of the `proposals` give way to
    // `text`. What a person has typed stays.
    void propose(const QString& text, const QStringList& proposals);
    // By keys, the toolbar, the menu or the mouse's wheel.
    void paste(QClipboard::Mode from = QClipboard::Clipboard);
    bool isEmpty() const;  // or has nothing but blanks and the mask's fixed characters
    // The person has typed what stands there, even if it is the same as before. Else it was stored or proposed.
    bool isTypedIn() const { return isTypedIn_; }

    tables::Value entry() const override { return text(); }
    void setEntry(const tables::Value& value) override;
    bool leave(LeftBy by) override;
    bool takeBack() override;

   protected:
    // The text as it stands there when nobody types.
    virtual QString atRest() const;
    // False: it means nothing. Has said so.
    virtual bool isComplete() const { return true; }
    void setRoom(int width, const QString& longest);
    // What the box can not take is told, and changes nothing.
    virtual void takePasted(const QString& text);
    // What would stand there: `pasted` instead of the marked part, or where the cursor is.
    QString withPasted(const QString& pasted) const;
    void replaceBy(const QString& text);  // by what the person has pasted; can be undone
    bool hasRoomFor(QString text) const;  // the mask takes it
    // What is typed and has no room here is told when the box is left: 1000-001 is not meant to be 1000-00.
    // Until then it counts as standing where the cursor is: Backspace takes it away first, and where Delete makes
    // room behind it, it is put in. What is corrected further in front does not bring back an end that is missing.
    void refuse(const QString& typed);
    bool isBehindRefused() const;
    bool goesOnBehindRefused(const QKeyEvent& key) const;
    bool isEndRefused() const { return !refused_.isEmpty() && refusedAt_.first == 0; }
    const QString& refused() const { return refused_; }
    virtual bool tellRefused() const;  // false: nothing is lost
    bool takesOnlyItsOwn_ = false;     // letters or figures that do not fit are refused

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }
    void changeEvent(QEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;
    void inputMethodEvent(QInputMethodEvent* event) override;

   private:
    void tidy();
    bool hasLostNothing();  // or has said so, and the cursor stays
    void goOnAt(int cursor);
    std::pair<qsizetype, qsizetype> place() const;
    int room() const;
    void insertWhatFits(const QString& pasted);

    Content content_;
    TextMask* mask_ = nullptr;
    bool isAccountNumber_ = false;
    QString refused_;
    std::pair<qsizetype, qsizetype> refusedAt_;  // how much stood behind the cursor, and was marked
    bool capitals_ = false, isTypedIn_ = false;
    QString longest_;  // has room in the box
    Visit visit_;
    QString before_;         // the text when the cursor came
    tables::Value entered_;  // what the program knows of
};

// A box for amounts, percentages and other numbers. Without the cursor it shows them with separators
// and all decimals. Empty is 0. A typed point leads to the decimals, so that none of them ever becomes a
// part of the whole number, and ends that where it stands between its digits.
class a_numberbox : public a_textbox {
    Q_OBJECT

   public:
    static constexpr const char* Amount = "99,999,999,999.99";
    static constexpr const char* Total = "999,999,999,999.99";
    static constexpr const char* Percent = "999.9999";
    explicit a_numberbox(const char* name, const char* mask = Amount);

    tables::Decimal number() const { return mask_->number(text()); }
    void setNumber(const tables::Decimal& number) { setText(mask_->shown(number)); }
    tables::Money money() const;
    void setMoney(tables::Money amount) { setNumber(amount.toDecimal()); }

    tables::Value entry() const override { return number(); }
    void setEntry(const tables::Value& value) override;
    bool leave(LeftBy by) override;

   protected:
    QString atRest() const override { return mask_->shown(number()); }
    bool tellRefused() const override;
    void takePasted(const QString& pasted) override;
    void keyPressEvent(QKeyEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;  // a number is one word, with its sign

    NumberMask* const mask_;

   private:
    bool goesOnAtEnd(const QKeyEvent& key) const;
    void dropSeparators();
    void enterPoint();
    void enterSign(const QString& sign);
    void enterDigit(QKeyEvent* event);
    bool removeTypedOver(QKeyEvent* event);  // false: the key is for what is shown

    bool hasTypedPoint_ = false;
    bool isSigned_ = false;  // behind its digits: 50-
    // The digits that have just given way to others count as standing behind the cursor until that goes elsewhere:
    // 12.99 with a 5 before its cents is 12.59, and still is with one 9 deleted.
    QString typedOver_;
};

}  // namespace classes
