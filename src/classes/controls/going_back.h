#pragma once

#include <functional>

class QWidget;

namespace classes {

class a_form;

// None: the control lies elsewhere.
a_form* screenOf(QWidget& control);
// Runs this as a_form::tryTo does for the screen in which the control lies.
bool tryTo(QWidget& control, const std::function<void()>& work);
// And this after it has failed. What can't be read now, either, has been told already.
void goBack(const std::function<void()>& work);

// `changed` runs once more, after it has failed and its control went back to what it held. Whoever has replaced
// nothing by then leaves the marks and texts that a person has made in a list.
bool isGoingBack();

}  // namespace classes
