# The splash picture, the three sounds and the documents on group codes, beside the program.
function(zrv_media)
  add_executable(make_media src/tools/make_media.cpp)
  target_link_libraries(make_media PRIVATE platform)

  set(made Splash.JPG exclamation.wav criticalstop.wav error.wav)
  list(TRANSFORM made PREPEND ${ZRV_PROGRAM_FOLDER}/)
  set(data ${CMAKE_SOURCE_DIR}/data)
  add_custom_command(OUTPUT ${made}
    COMMAND ${RSVG_CONVERT} -w 1200 -h 500 ${data}/Splash.svg -o Splash.png
    COMMAND make_media Splash.png ${ZRV_PROGRAM_FOLDER}
    DEPENDS make_media ${data}/Splash.svg
    COMMENT "Making the splash picture and the sounds" VERBATIM)

  add_executable(make_documents src/tools/make_documents.cpp)
  target_link_libraries(make_documents PRIVATE Qt6::Gui)
  set(documents ZRV_GROUPCODES.PDF zrv_groupcodes.doc)
  list(TRANSFORM documents PREPEND ${ZRV_PROGRAM_FOLDER}/)
  add_custom_command(OUTPUT ${documents}
    COMMAND make_documents ${data}/ZRV_GROUP_CODES.HTM ${documents}
    DEPENDS make_documents ${data}/ZRV_GROUP_CODES.HTM
    COMMENT "Making the documents on group codes" VERBATIM)

  add_custom_target(media ALL DEPENDS ${made} ${documents})
  add_dependencies(ZRV media)
  install(FILES ${made} ${documents} DESTINATION .)
endfunction()
