# A folder below src/ is a library, and finds its sources by itself, also in its sub-folders.

set(ZRV_FOLDERS "")

# Files for another system than the one we build for.
function(zrv_leave_out_other_systems list)
  if(WIN32)
    list(FILTER ${list} EXCLUDE REGEX "_posix\\.cpp$")
  else()
    list(FILTER ${list} EXCLUDE REGEX "_windows\\.cpp$")
  endif()
  set(${list} ${${list}} PARENT_SCOPE)
endfunction()

# Headers that nearly every file needs, compiled once.
add_library(often_used STATIC cmake/often_used.cpp)
target_link_libraries(often_used PRIVATE Qt6::Core)
target_precompile_headers(often_used PRIVATE cmake/often_used.h)
add_library(often_used_in_windows STATIC cmake/often_used.cpp)
target_link_libraries(often_used_in_windows PRIVATE Qt6::Widgets Qt6::PrintSupport)
target_precompile_headers(often_used_in_windows PRIVATE cmake/often_used_in_windows.h)

# In a unity build the files of one sub-folder are compiled as one, and share their file-local names.
# Those for one system stay apart: its headers bring macros that would reach into the others.
function(zrv_unity_by_folder target)
  set_target_properties(${target} PROPERTIES UNITY_BUILD_MODE GROUP)
  get_target_property(sources ${target} SOURCES)
  list(FILTER sources EXCLUDE REGEX "_(posix|windows)\\.cpp$")
  foreach(source ${sources})
    string(REGEX MATCH "([^/]+)/[^/]+$" ignored ${source})
    set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${CMAKE_MATCH_1})
  endforeach()
endfunction()

# zrv_folder(name [libraries from outside...])
function(zrv_folder name)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS src/${name}/*.cpp src/${name}/*.h)
  list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
  zrv_leave_out_other_systems(sources)
  add_library(${name} STATIC ${sources})
  zrv_unity_by_folder(${name})
  target_include_directories(${name} PUBLIC src)
  target_link_libraries(${name} PUBLIC ${ZRV_FOLDERS} ${ARGN})
  if(TARGET classes)
    target_precompile_headers(${name} REUSE_FROM often_used_in_windows)
  else()
    target_precompile_headers(${name} REUSE_FROM often_used)
  endif()
  set(ZRV_FOLDERS ${name} ${ZRV_FOLDERS} PARENT_SCOPE)
endfunction()

# zrv_program(name main-source [libraries from outside...])
set(ZRV_PROGRAM_FOLDER ${CMAKE_BINARY_DIR} CACHE PATH "Where the finished programs are put")
function(zrv_program name main)
  add_executable(${name} ${main})
  target_link_libraries(${name} PRIVATE ${ZRV_FOLDERS} ${ARGN})
  set_target_properties(${name} PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${ZRV_PROGRAM_FOLDER})
  zrv_windows_program(${name})
endfunction()

# zrv_loads_late(source library-file): see src/platform/late_library.h. Windows, and libraries that are
# linked into the program, do without.
function(zrv_loads_late source library)
  file(REAL_PATH "${library}" file)
  if(file MATCHES "([^/]+\\.so\\.[0-9]+)[.0-9]*$")
    set_property(SOURCE ${source} APPEND PROPERTY COMPILE_DEFINITIONS LATE_LIBRARY="${CMAKE_MATCH_1}")
  endif()
endfunction()
