// Windows that stand by themselves, not on the desk, and are waited for as questions are.
#pragma once

class QDialog;
class QWidget;

namespace classes {

QWidget* windowInFront();  // the parent of such a window

// Answers whether it was accepted. What its handlers throw comes out here.
bool waitFor(QDialog& window);

// For whoever would go on after a screen or window has closed: it may be the system that has closed it,
// because it ends the program. Throws core::Abandoned then.
void abandonIfEnded();

}  // namespace classes
