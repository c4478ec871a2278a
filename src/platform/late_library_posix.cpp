#include <dlfcn.h>

#include <stdexcept>

#include "platform/late_library.h"

namespace platform {

void* findInLibrary(const char* library, const char* function) {
    void* const loaded = dlopen(library, RTLD_LAZY);
    void* const found = loaded ? dlsym(loaded, function) : nullptr;
    if (!found) throw std::runtime_error(dlerror());
    return found;
}

}  // namespace platform
