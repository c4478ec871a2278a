cmake_minimum_required(VERSION 3.25)

function(must_not_use folder others)
  file(GLOB_RECURSE files src/${folder}/*.cpp src/${folder}/*.h)
  foreach(file ${files})
    file(STRINGS ${file} includes REGEX "^#include \"")
    foreach(include ${includes})
      if(include MATCHES "\"([a-z_]+)/" AND CMAKE_MATCH_1 IN_LIST others)
        message(SEND_ERROR "${file}: ${folder} must not use ${CMAKE_MATCH_1}")
      endif()
    endforeach()
  endforeach()
endfunction()

# Dependencies go one way: no folder includes a header of one that stands below it in the list of the
# main CMakeLists.txt. FOLDERS has them from the last to the first.
set(below updater)
foreach(folder ${FOLDERS})
  must_not_use(${folder} "${below}")
  list(APPEND below ${folder})
endforeach()

# Screens hear of the cursor from the desk (Desk::cursorMoved), which tells nothing to one that is closing.
file(GLOB_RECURSE files src/*.cpp src/*.h)
list(FILTER files EXCLUDE REGEX "/classes/desk\\.cpp$")
foreach(file ${files})
  file(STRINGS ${file} listening REGEX "QApplication::focusChanged")
  if(listening)
    message(SEND_ERROR "${file}: listen to Desk::cursorMoved")
  endif()
endforeach()

list(REMOVE_ITEM FOLDERS ${FOLDERS_OF_UPDATER})
must_not_use(updater "${FOLDERS}")
