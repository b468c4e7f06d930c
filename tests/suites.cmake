# CTest runs this script for each test ${program}, and creates one test for each of its suites. With
# one process for each test case, most of the time would be spent on starting.
get_filename_component(name ${program} NAME)
if(NOT EXISTS ${program})
  add_test(${name} ${program}) # fails, and says what is missing
  return()
endif()

set(list ${program}.list)
if(NOT EXISTS ${list} OR ${program} IS_NEWER_THAN ${list})
  execute_process(COMMAND ${program} --gtest_list_tests OUTPUT_FILE ${list}
    COMMAND_ERROR_IS_FATAL ANY)
endif()
file(STRINGS ${list} suites REGEX "^[^ ]+\\.( |$)")
foreach(suite ${suites})
  string(REGEX REPLACE "\\. .*|\\.$" "" suite ${suite})
  add_test(${name}.${suite} ${program} --gtest_filter=${suite}.*)
  set_tests_properties(${name}.${suite} PROPERTIES TIMEOUT 600 WORKING_DIRECTORY ${folder})
  if(suite STREQUAL RecommendedPower)
    # The longest test begins first; CTest knows the others' times only after their first run.
    set_tests_properties(${name}.${suite} PROPERTIES COST 1000)
  endif()
endforeach()
