// Libraries for mail, archives and PDF files bring thirty others along, and loading them all takes a
// good part of the program's start. So each is loaded when the first of its functions is called.
//
// A source file for which CMakeLists.txt says zrv_loads_late names the functions that it uses, inside
// its own namespace, and calls them as ever:
//
//     LOADED_LATE(curl_easy_init);
//
// One that it does not name works too, but has the library loaded at the start again.
#pragma once

#ifdef LATE_LIBRARY
#define LOADED_LATE(name) \
    constexpr platform::LateFunction<decltype(::name)> name { LATE_LIBRARY, #name }
#else
#define LOADED_LATE(name) using ::name
#endif

namespace platform {

// Throws std::runtime_error where the installation lacks it. The library stays loaded.
void* findInLibrary(const char* library, const char* function);

template <class Function>
struct LateFunction {
    const char* library;
    const char* name;

    operator Function*() const { return reinterpret_cast<Function*>(findInLibrary(library, name)); }
};

}  // namespace platform
