// The functions of libcurl that mail and FTP use; see late_library.h.
#pragma once

#include <curl/curl.h>

#include "platform/late_library.h"

namespace platform {

LOADED_LATE(curl_easy_cleanup);
LOADED_LATE(curl_easy_init);
LOADED_LATE(curl_easy_perform);
LOADED_LATE(curl_easy_setopt);
LOADED_LATE(curl_easy_strerror);
LOADED_LATE(curl_global_init);
LOADED_LATE(curl_mime_addpart);
LOADED_LATE(curl_mime_data_cb);
LOADED_LATE(curl_mime_encoder);
LOADED_LATE(curl_mime_free);
LOADED_LATE(curl_mime_headers);
LOADED_LATE(curl_mime_init);
LOADED_LATE(curl_mime_type);
LOADED_LATE(curl_slist_append);
LOADED_LATE(curl_slist_free_all);

}  // namespace platform
