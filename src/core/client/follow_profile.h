// The selected client's profile is taken over when he is selected, and colleagues can change it after that.
#pragma once

namespace core {

// Takes it over again when it has changed since this last looked: another year end, more books, other captions.
// Asks and says nothing where it cannot be read now.
void followProfile();

// For open screens, which count on all else: only the year end and the names of the prior years, when a colleague
// has moved the year. The figures are then those of another year. Answers whether he has.
bool followYearEnd();

}  // namespace core
