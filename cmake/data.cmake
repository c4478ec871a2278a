# What ships with the program is kept as text in data/ and made into the real thing by the build.

# Every data/NAME.table.txt becomes the table NAME, with its memo file and index, beside the program.
function(zrv_data_tables)
  add_executable(make_table src/tools/make_table.cpp)
  target_link_libraries(make_table PRIVATE core)

  file(GLOB texts CONFIGURE_DEPENDS data/*.table.txt)
  set(made "")
  foreach(text ${texts})
    get_filename_component(name ${text} NAME)
    string(REPLACE ".table.txt" "" name ${name})
    add_custom_command(OUTPUT ${ZRV_PROGRAM_FOLDER}/${name}
      COMMAND make_table ${text} ${ZRV_PROGRAM_FOLDER}/${name}
      DEPENDS make_table ${text}
      COMMENT "Making the table ${name}" VERBATIM)
    list(APPEND made ${ZRV_PROGRAM_FOLDER}/${name})
  endforeach()
  configure_file(data/ZRV_SETTINGS.INI ${ZRV_PROGRAM_FOLDER}/ZRV_SETTINGS.INI COPYONLY)
  add_custom_target(data_tables ALL DEPENDS ${made})
  add_dependencies(ZRV data_tables)

  # The pages that are opened in the browser lie there as they are.
  file(GLOB pages CONFIGURE_DEPENDS data/*.HTM data/*.HTML)
  foreach(page ${pages})
    configure_file(${page} ${ZRV_PROGRAM_FOLDER} COPYONLY)
  endforeach()
  # The tutorial is asked for under two names.
  configure_file(data/ZRV_TUTORIAL.HTM ${ZRV_PROGRAM_FOLDER}/zrv_tutorial_nv.htm COPYONLY)
  file(GLOB page_parts CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/data data/help/*)
  foreach(part ${page_parts})
    configure_file(data/${part} ${ZRV_PROGRAM_FOLDER}/${part} COPYONLY)
  endforeach()
  install(FILES ${ZRV_PROGRAM_FOLDER}/zrv_tutorial_nv.htm DESTINATION .)
  install(DIRECTORY data/help DESTINATION .)

  install(FILES data/ZRV_SETTINGS.INI ${pages} DESTINATION .)
  # A table goes with its memo file and its index.
  set(patterns ${made})
  list(TRANSFORM patterns REPLACE "\\.(DBF|dbf)$" ".")
  list(TRANSFORM patterns APPEND *)
  install(CODE "set(patterns [[${patterns}]])
    file(GLOB tables \${patterns})
    file(INSTALL \${tables} DESTINATION \"\${CMAKE_INSTALL_PREFIX}\")")
endfunction()
