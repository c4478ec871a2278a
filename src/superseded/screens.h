// Earlier versions of the account and cash screens. No menu opens them, only the support console does.
// They write the same files as the current ones and are made of the same parts; nothing outside this
// folder knows of them.
#pragma once

namespace superseded {

void nameScreens();  // makes those of this folder known by their names

}  // namespace superseded
