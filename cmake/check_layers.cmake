cmake_minimum_required(VERSION 3.25)

# Dependencies go one way: no folder includes a header of one that stands below it in the list of the
# main CMakeLists.txt. FOLDERS has them from the last to the first.
foreach(folder ${FOLDERS})
  file(GLOB_RECURSE files src/${folder}/*.cpp src/${folder}/*.h)
  foreach(file ${files})
    file(STRINGS ${file} includes REGEX "^#include \"")
    foreach(include ${includes})
      if(include MATCHES "\"([a-z_]+)/" AND CMAKE_MATCH_1 IN_LIST below)
        message(SEND_ERROR "${file}: ${folder} must not use ${CMAKE_MATCH_1}")
      endif()
    endforeach()
  endforeach()
  list(APPEND below ${folder})
endforeach()
