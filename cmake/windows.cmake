# What a program file needs on Windows: an icon, a manifest, and no console window beside it.

# zrv_windows_program(target), after zrv_pictures(classes). Elsewhere the icon is made only when the
# target `icon` is asked for.
function(zrv_windows_program name)
  set(icon ${CMAKE_BINARY_DIR}/ZRV.ico)
  set(manifest ${CMAKE_SOURCE_DIR}/cmake/program.manifest)
  set(resources ${CMAKE_BINARY_DIR}/program.rc)
  if(NOT TARGET icon)
    add_executable(make_icon EXCLUDE_FROM_ALL src/tools/make_icon.cpp)
    target_link_libraries(make_icon PRIVATE Qt6::Core)
    set(pictures 16 32 48 64)
    list(TRANSFORM pictures REPLACE ".+" "${CMAKE_BINARY_DIR}/pictures/zrv-\\0.png")
    add_custom_command(OUTPUT ${icon} COMMAND make_icon ${icon} ${pictures}
                       DEPENDS make_icon classes COMMENT "Making the program's icon" VERBATIM)
    add_custom_target(icon DEPENDS ${icon})
    file(CONFIGURE OUTPUT ${resources} CONTENT "IDI_ICON1 ICON \"${icon}\"\n1 24 \"${manifest}\"\n")
  endif()
  if(NOT WIN32)
    return()
  endif()
  set_target_properties(${name} PROPERTIES WIN32_EXECUTABLE ON)
  target_sources(${name} PRIVATE ${resources})
  set_source_files_properties(${resources} PROPERTIES OBJECT_DEPENDS "${icon};${manifest}")
  add_dependencies(${name} icon)
  if(MSVC)
    target_link_options(${name} PRIVATE /MANIFEST:NO)  # it would add a second one
  endif()
endfunction()
