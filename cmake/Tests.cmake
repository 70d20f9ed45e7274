# corvane_test(NAME SOURCES ... [LIBS ...] [THREADS] [DISPLAY] [TIMEOUT seconds] [PARTS number])
#
# One test program. THREADS: it uses several threads, so it runs under the thread sanitizer (and
# can't link Qt); all others run under the address and undefined-behaviour sanitizers. DISPLAY: it
# gets an X display of its own with a window manager, so that such tests run side by side. PARTS: it runs
# as that many processes at once, each with its share of the tests. What the desktop around them has set,
# such as a language or a session bus, reaches none of them.
function(corvane_test name)
  cmake_parse_arguments(TEST "THREADS;DISPLAY" "TIMEOUT;PARTS" "SOURCES;LIBS" ${ARGN})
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
  set(runner ${CMAKE_SOURCE_DIR}/tests/support/without_display)
  if(TEST_DISPLAY)
    set(runner ${CMAKE_SOURCE_DIR}/tests/support/with_display)
  endif()
  if(NOT TEST_TIMEOUT)
    set(TEST_TIMEOUT 120)
  endif()
  if(NOT TEST_PARTS)
    set(TEST_PARTS 1)
  endif()
  foreach(part RANGE 1 ${TEST_PARTS})
    set(test ${name})
    if(part GREATER 1)
      set(test ${name}_${part})
    endif()
    math(EXPR index "${part} - 1")
    add_test(NAME ${test} COMMAND ${runner} $<TARGET_FILE:${name}>)
    # The longest ones first.
    set_tests_properties(${test} PROPERTIES TIMEOUT ${TEST_TIMEOUT} COST ${TEST_PARTS} ENVIRONMENT
      "GTEST_TOTAL_SHARDS=${TEST_PARTS};GTEST_SHARD_INDEX=${index};LSAN_OPTIONS=suppressions=${CMAKE_SOURCE_DIR}/tests/support/leaks_of_others.txt:print_suppressions=0")
  endforeach()
endfunction()
