#pragma once

namespace classes {

// `changed` runs once more, after it has failed and its control went back to what it held. Whoever has replaced
// nothing by then leaves the marks and texts that a person has made in a list.
bool isGoingBack();

}  // namespace classes
