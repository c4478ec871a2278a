// Where users find help.
#pragma once

namespace core::maker {

constexpr const char* Telephone = "(800) 555-0100";

}  // namespace core::maker
