# Build settings for the project's own code. Sources are found by their folder, so a new source
# needs no entry here.

set(own_warnings -Wall -Wextra -Wpedantic -Wshadow -Wno-unused-parameter
    -Wno-overloaded-virtual
    -Wformat-nonliteral # texts from outside go through the formatters of framework/translation.h
    -Werror)
set(address_checkers -fsanitize=address,undefined -fno-sanitize-recover=undefined
    -fno-omit-frame-pointer)
set(thread_checker -fsanitize=thread)

# The game's library is linked completely: no code refers to the tables of dialogs or to the functions
# that records have only in the game, so the linker would leave them out.
function(own_code target checkers)
  set_target_properties(${target} PROPERTIES LINK_LIBRARY_OVERRIDE_Classes WHOLE_ARCHIVE)
  target_include_directories(${target} PUBLIC ${PROJECT_SOURCE_DIR})
  target_compile_options(${target} PRIVATE ${own_warnings})
  if(CHECKED)
    target_compile_options(${target} PRIVATE ${${checkers}})
    target_link_options(${target} PUBLIC ${${checkers}})
    if(checkers STREQUAL "address_checkers")
      # The checkers add millions of addresses to a program. With a fixed base address the linker
      # computes them once; otherwise each start of each test would.
      target_link_options(${target} PUBLIC -no-pie)
    endif()
  endif()
endfunction()

# Reading the standard headers would take most of the time of each compilation. Sources still include
# what they use: to check that, build once with -DCMAKE_DISABLE_PRECOMPILE_HEADERS=ON.
function(precompile_standard_headers target)
  target_precompile_headers(${target} PRIVATE <algorithm> <array> <atomic> <chrono> <cmath> <cstdint>
    <cstdio> <cstdlib> <cstring> <deque> <filesystem> <functional> <map> <memory> <mutex> <optional>
    <set> <span> <string> <string_view> <tuple> <unordered_map> <utility> <vector> ${ARGN})
  # Without the time of its making, the compiler cache finds objects of other clones.
  target_compile_options(${target} PRIVATE "SHELL:-Xclang -fno-pch-timestamp")
endfunction()

# house_library(NAME FROM FOLDER|SOURCE... USES LIBRARY...): all sources below the folders, except those
# of earlier libraries. A checked build also has NAME_threads, with the thread checker. It is only built
# if a test program links it.
function(house_library name)
  cmake_parse_arguments(PARSE_ARGV 1 house "" "" "FROM;USES")
  set(sources "")
  foreach(place ${house_FROM})
    if(place MATCHES "cpp$")
      list(APPEND sources ${PROJECT_SOURCE_DIR}/${place})
    else()
      file(GLOB_RECURSE found CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/${place}/*.cpp)
      list(APPEND sources ${found})
    endif()
  endforeach()
  list(FILTER sources EXCLUDE REGEX "main\\.cpp$")
  get_property(taken GLOBAL PROPERTY house_sources)
  list(REMOVE_ITEM sources ${taken} "")
  set_property(GLOBAL APPEND PROPERTY house_sources ${sources})

  add_library(${name} STATIC ${sources})
  own_code(${name} address_checkers)
  precompile_standard_headers(${name})
  target_link_libraries(${name} PUBLIC ${house_USES})
  if(CHECKED)
    add_library(${name}_threads STATIC EXCLUDE_FROM_ALL ${sources})
    own_code(${name}_threads thread_checker)
    precompile_standard_headers(${name}_threads)
    foreach(library ${house_USES})
      if(TARGET ${library}_threads)
        set(library ${library}_threads)
      endif()
      target_link_libraries(${name}_threads PUBLIC ${library})
    endforeach()
  endif()
endfunction()
