# Each feature's folder has its dialogs and lists them in its dialogs.inl. This generates a dialogs.inl that
# includes all these lists, and a dialogs.h that includes all headers.
set(generated ${PROJECT_BINARY_DIR}/generated)

function(include_all name pattern)
  set(folder Classes/UI/Dialog)
  file(GLOB files CONFIGURE_DEPENDS RELATIVE ${PROJECT_SOURCE_DIR} ${folder}/*/${pattern})
  list(TRANSFORM files REPLACE ".+" "#include \"\\0\"")
  list(JOIN files "\n" includes)
  file(CONFIGURE OUTPUT ${generated}/${folder}/${name} CONTENT "@includes@\n" @ONLY)
endfunction()
include_all(dialogs.inl dialogs.inl)
include_all(dialogs.h *.h)
