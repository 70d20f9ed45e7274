# corvane_test(NAME SOURCES ... [LIBS ...] [THREADS] [DISPLAY] [TIMEOUT seconds])
#
# One test program. THREADS: it uses several threads, so it runs under the thread sanitizer (and
# can't link Qt); all others run under the address and undefined-behaviour sanitizers. DISPLAY: it
# gets an X display of its own with a window manager, so that such tests run side by side.
function(corvane_test name)
  cmake_parse_arguments(TEST "THREADS;DISPLAY" "TIMEOUT" "SOURCES;LIBS" ${ARGN})
  if(CORVANE_SANITIZER STREQUAL "thread" AND NOT TEST_THREADS)
    return()
  elseif(CORVANE_SANITIZER MATCHES "address" AND TEST_THREADS)
    return()
  endif()
  add_executable(${name} ${TEST_SOURCES})
  target_link_libraries(${name} PRIVATE ${TEST_LIBS} GTest::gmock GTest::gtest_main)
  if(TEST_THREADS)
    # The thread sanitizer has to see how the test itself synchronises.
    target_compile_options(${name} PRIVATE ${CORVANE_SANITIZER_FLAGS})
  endif()
  if(TEST_DISPLAY)
    add_test(NAME ${name} COMMAND ${CMAKE_SOURCE_DIR}/tests/support/with_display $<TARGET_FILE:${name}>)
  else()
    add_test(NAME ${name} COMMAND ${name})
  endif()
  if(NOT TEST_TIMEOUT)
    set(TEST_TIMEOUT 120)
  endif()
  set_tests_properties(${name} PROPERTIES TIMEOUT ${TEST_TIMEOUT}
    ENVIRONMENT LSAN_OPTIONS=suppressions=${CMAKE_SOURCE_DIR}/tests/support/leaks_of_others.txt:print_suppressions=0)
endfunction()
