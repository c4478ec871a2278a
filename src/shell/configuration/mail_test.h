#pragma once

#include "core/configuration/mail_profiles.h"

namespace shell {

// Sends a message to the maker, as reports are sent, and tells which of the four ways has worked.
void testMailProfile(const core::MailProfile& profile);

}  // namespace shell
