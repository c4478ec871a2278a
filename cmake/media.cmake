# The splash picture, the three sounds and the help page, beside the program.
function(zrv_media)
  add_executable(make_media src/tools/make_media.cpp)
  target_link_libraries(make_media PRIVATE platform)

  set(made Splash.JPG exclamation.wav criticalstop.wav error.wav ZRV.HTM)
  list(TRANSFORM made PREPEND ${ZRV_PROGRAM_FOLDER}/)
  set(data ${CMAKE_SOURCE_DIR}/data)
  add_custom_command(OUTPUT ${made}
    COMMAND ${RSVG_CONVERT} -w 1200 -h 500 ${data}/Splash.svg -o Splash.png
    COMMAND make_media Splash.png ${ZRV_PROGRAM_FOLDER}
    COMMAND ${CMAKE_COMMAND} -E copy ${data}/ZRV.HTM ${ZRV_PROGRAM_FOLDER}
    DEPENDS make_media ${data}/Splash.svg ${data}/ZRV.HTM
    COMMENT "Making the splash picture, the sounds and the help page" VERBATIM)
  add_custom_target(media ALL DEPENDS ${made})
  add_dependencies(ZRV media)
endfunction()
