# How the project's own code is built. Files are found by their place: a new source needs no entry.

set(own_warnings -Wall -Wextra -Wpedantic -Wshadow -Wno-unused-parameter
    -Wno-overloaded-virtual
    -Wformat-nonliteral # texts from outside go through the formatters of framework/translation.h
    -Werror)
set(address_checkers -fsanitize=address,undefined -fno-sanitize-recover=undefined
    -fno-omit-frame-pointer)
set(thread_checker -fsanitize=thread)

function(own_code target checkers)
  target_include_directories(${target} PUBLIC ${PROJECT_SOURCE_DIR})
  target_compile_options(${target} PRIVATE ${own_warnings})
  if(CHECKED)
    target_compile_options(${target} PRIVATE ${${checkers}})
    target_link_options(${target} PUBLIC ${${checkers}})
  endif()
endfunction()

# house_library(FOLDER DEPENDENCY...): all sources below FOLDER, named after its last part. A checked
# build has a second flavour, NAME_threads, for the tests that run under the thread checker.
function(house_library folder)
  get_filename_component(name ${folder} NAME)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/${folder}/*.cpp)
  list(FILTER sources EXCLUDE REGEX "main\\.cpp$")
  if(NOT sources)
    add_library(${name} INTERFACE)
    target_link_libraries(${name} INTERFACE ${ARGN})
    add_library(${name}_threads ALIAS ${name})
    return()
  endif()
  add_library(${name} STATIC ${sources})
  own_code(${name} address_checkers)
  target_link_libraries(${name} PUBLIC ${ARGN})
  if(CHECKED)
    add_library(${name}_threads STATIC EXCLUDE_FROM_ALL ${sources})
    own_code(${name}_threads thread_checker)
    foreach(dependency ${ARGN})
      if(TARGET ${dependency}_threads)
        set(dependency ${dependency}_threads)
      endif()
      target_link_libraries(${name}_threads PUBLIC ${dependency})
    endforeach()
  endif()
endfunction()
