# How everything here is compiled: strictly, and quickly where the machine has the tools for it.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_POSITION_INDEPENDENT_CODE ON)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_AUTOMOC ON)
# No library waits for those that it uses: only programs do.
set(CMAKE_OPTIMIZE_DEPENDENCIES ON)
set(CMAKE_AUTOGEN_ORIGIN_DEPENDS OFF)

if(NOT CMAKE_BUILD_TYPE)
  set(CMAKE_BUILD_TYPE Debug CACHE STRING "" FORCE)
endif()

if(MSVC)
  add_compile_options(/W4 /WX /permissive- /utf-8)
else()
  add_compile_options(-Wall -Wextra -Wpedantic -Werror)
  add_compile_definitions($<$<CONFIG:Debug>:_GLIBCXX_ASSERTIONS>)
  if(CMAKE_CXX_COMPILER_ID STREQUAL "GNU")
    # While optimizing, GCC 12 finds faults in its own std::vector that are none.
    add_compile_options($<$<NOT:$<CONFIG:Debug>>:-Wno-array-bounds>)
    add_compile_options($<$<NOT:$<CONFIG:Debug>>:-Wno-stringop-overflow>)
    add_compile_options($<$<NOT:$<CONFIG:Debug>>:-Wno-restrict>)
  endif()
endif()

set(ZRV_SANITIZERS "" CACHE STRING "Sanitizers for everything, such as address,undefined")
if(ZRV_SANITIZERS)
  add_compile_options(-fsanitize=${ZRV_SANITIZERS} -fno-sanitize-recover=all -fno-omit-frame-pointer)
  add_link_options(-fsanitize=${ZRV_SANITIZERS})
  # Without it no leak has a name, and those that are known of Qt count as ours.
  find_program(ZRV_SYMBOLIZER NAMES llvm-symbolizer-16 llvm-symbolizer REQUIRED)
endif()

option(ZRV_FUZZER "Compile for clang's libFuzzer" OFF)
if(ZRV_FUZZER)
  add_compile_options(-fsanitize=fuzzer-no-link)
endif()

find_program(CCACHE ccache)
if(CCACHE AND NOT CMAKE_CXX_COMPILER_LAUNCHER)
  # Paths count from the source folder, so that a clone elsewhere finds what GCC compiled here. Clang's
  # precompiled headers know their folder, and with them all that it compiles.
  set(CMAKE_CXX_COMPILER_LAUNCHER
      ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_INODECACHE=1
      CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
  if(CMAKE_CXX_COMPILER_ID STREQUAL "GNU")
    add_compile_options(-fpch-preprocess)
  else()
    add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
  endif()
endif()

# GNU's linker takes ten seconds for each large test.
if(CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
  add_link_options(-fuse-ld=lld)
endif()
