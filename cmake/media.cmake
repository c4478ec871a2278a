# The splash picture and the three sounds, beside the program.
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
  add_custom_target(media ALL DEPENDS ${made})
  add_dependencies(ZRV media)
endfunction()
