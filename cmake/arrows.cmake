# Which folders may include which others. Each build checks this, and stops at an include that points
# upwards.

# The code that the game shares with the servers and the asset makers. The message handlers are in
# the same folder as the message records, but belong to the game.
set(shared "Classes/(att|rules)/|Classes/netpkt/(Forward|goods_details|net_[a-z]+|packet_ids|scramble_tables|wire|[a-z]+_records)[.]|Classes/netpkt/(purchase|requests)[.]h")

# Connections, packs and updates work without the rest of the game.
set(transfers "Classes/(files|net|update)/|Classes/netpkt/send_packet[.]")

# Each row has a pattern for files and a pattern for the project files that they may include. The
# first matching row is used.
set(arrows
  "framework/"  "framework/"
  "engine/"     "framework/|engine/"
  "${shared}"   "framework/|${shared}"
  "server/"     "framework/|${shared}|server/"
  "tools/"      "framework/|${shared}|server/|tools/"
  "${transfers}" "framework/|engine/|${shared}|${transfers}"
  "Classes/(map|subject|unit)/" "framework/|engine/|Classes/[a-z]" # all of the game but its UI
  "Classes/"    "framework/|engine/|Classes/"
  "jni/"        "framework/|engine/|Classes/|jni/"
  "host/"       "framework/|engine/|Classes/|jni/|host/")

set(upwards "")
foreach(folder framework engine Classes jni host server tools)
  file(GLOB_RECURSE files RELATIVE ${CMAKE_SOURCE_DIR} ${folder}/*.h ${folder}/*.inl ${folder}/*.cpp)
  foreach(file ${files})
    set(rows ${arrows})
    while(rows)
      list(POP_FRONT rows from to)
      if(file MATCHES "^(${from})")
        break()
      endif()
    endwhile()
    file(STRINGS ${file} includes REGEX "^#include \"")
    list(FILTER includes EXCLUDE REGEX "^#include \"(${to})")
    foreach(include ${includes})
      string(APPEND upwards "\n  ${file}: ${include}")
    endforeach()
  endforeach()
endforeach()
if(upwards)
  message(FATAL_ERROR "These includes are not allowed, see cmake/arrows.cmake:${upwards}")
endif()
