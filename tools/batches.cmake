# compile_in_batches(TARGET [SIZE n]): compiles the target's files a few at a time.
#
# Files in a folder include the same headers, so compiling several of them costs little more than one. A batch contains
# files from only one folder: a file's own names can only clash with those of its neighbours, and a new file affects no
# other folder. Files with their own options or definitions are compiled alone, so set those before the call.
#
# CMake's own unity files aren't used: they contain absolute paths, so that checkouts couldn't share a cache.
function(compile_in_batches target)
  cmake_parse_arguments(batch "" SIZE "" ${ARGN})
  if(NOT batch_SIZE)
    set(batch_SIZE 6)
  endif()
  if(NOT UNITY)
    return()
  endif()

  set(batch_folder ${CMAKE_BINARY_DIR}/batches)
  get_filename_component(real_build ${CMAKE_BINARY_DIR} REALPATH)       # "build" may be a link to another disk
  get_target_property(sources ${target} SOURCES)
  foreach(source ${sources})
    get_source_file_property(definitions ${source} COMPILE_DEFINITIONS)
    get_source_file_property(options ${source} COMPILE_OPTIONS)
    if(definitions OR options)
      list(APPEND units ${source})
      continue()
    endif()
    get_filename_component(folder ${source} DIRECTORY)
    file(RELATIVE_PATH folder ${CMAKE_SOURCE_DIR} ${folder})
    string(MAKE_C_IDENTIFIER ${folder} folder)
    list(LENGTH files_of_${folder} count)
    list(APPEND files_of_${folder} ${source})
    math(EXPR number "${count} / ${batch_SIZE}")
    file(RELATIVE_PATH member ${real_build}/batches ${source})
    string(APPEND text_of_${folder}_${number} "#include \"${member}\"\n")
    list(APPEND batches ${folder}_${number})
  endforeach()

  list(REMOVE_DUPLICATES batches)
  foreach(batch ${batches})
    file(CONFIGURE OUTPUT ${batch_folder}/${batch}.cpp CONTENT "${text_of_${batch}}")   # written only when it changes
    list(APPEND units ${batch_folder}/${batch}.cpp)
  endforeach()
  set_target_properties(${target} PROPERTIES SOURCES "${units}")
  target_compile_options(${target} PRIVATE -Wno-subobject-linkage)      # g++ treats the files of a batch as headers
endfunction()
