# The second program, UPDATER.EXE on every system, and the maker's tool for its packages. Its folder
# stands beside the house: it uses the three lowest rooms, and none uses it.
set(ZRV_FOLDERS_OF_UPDATER core platform tables)

# After zrv_pictures(classes), of whose pictures it has a few.
function(zrv_updater)
  set(ZRV_FOLDERS ${ZRV_FOLDERS_OF_UPDATER})
  zrv_folder(updater Qt6::Widgets Qt6::PrintSupport)  # the latter for the precompiled headers alone
  set(pictures zrv ae_quit ae_save ae_add ae_edit fl_save_as ae_print pv_first ae_prior ae_next pv_last
      ae_cut ae_copy ae_paste ae_undo)
  list(TRANSFORM pictures REPLACE ".+" "${CMAKE_BINARY_DIR}/pictures/\\0-32.png")
  qt_add_resources(updater updater_pictures PREFIX /updater BASE ${CMAKE_BINARY_DIR}/pictures
                   FILES ${pictures})

  zrv_program(updater_program src/updater/main.cpp)
  set_target_properties(updater_program PROPERTIES OUTPUT_NAME UPDATER SUFFIX .EXE)
  add_dependencies(ZRV updater_program)

  add_executable(make_release src/tools/make_release.cpp)
  target_link_libraries(make_release PRIVATE updater)
endfunction()

# cmake --install FOLDER_OF_THE_BUILD --prefix PROGRAM_FOLDER. What ships beside the programs is named
# where it is made.
function(zrv_install_programs)
  install(TARGETS ZRV updater_program RUNTIME_DEPENDENCY_SET libraries RUNTIME DESTINATION .)
  if(NOT WIN32)
    return()  # libraries and plug-ins are the system's
  endif()
  foreach(plugin QWindowsIntegrationPlugin:platforms QJpegPlugin:imageformats)
    string(REPLACE ":" ";" plugin ${plugin})
    list(GET plugin 0 target)
    list(GET plugin 1 folder)
    install(IMPORTED_RUNTIME_ARTIFACTS Qt6::${target} RUNTIME_DEPENDENCY_SET libraries
            LIBRARY DESTINATION ${folder})
  endforeach()
  get_filename_component(compiler_folder ${CMAKE_CXX_COMPILER} DIRECTORY)
  install(RUNTIME_DEPENDENCY_SET libraries DESTINATION .
          DIRECTORIES $<TARGET_FILE_DIR:Qt6::Core> ${compiler_folder}
          PRE_EXCLUDE_REGEXES "^(api|ext)-ms-" POST_EXCLUDE_REGEXES "[/\\][Ss]ystem32[/\\]")
endfunction()
