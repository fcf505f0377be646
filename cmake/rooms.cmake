# The kinds of target. Each takes all sources in and below the folder that declares it, but for those of folders
# that declare one of their own.

# A library with nothing but a precompiled header. Sources take that of the target in `precompiled`, and its
# optimisation, whatever their own flags say.
function(precompile name)
  file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/${name}.cpp CONTENT "")
  add_library(${name} OBJECT ${CMAKE_BINARY_DIR}/${name}.cpp)
  target_precompile_headers(${name} PRIVATE ${ARGN})
endfunction()
precompile(standard_library ${CMAKE_CURRENT_LIST_DIR}/standard_library.h)
set(precompiled standard_library)

# Gives the compiler one source for each eight of a folder, which includes them by their path in the project, so that
# every checkout hits the same cache. Two stay apart: a main program, since tests link what lies beside it, and the
# counting of allocations, which only programs that ask for it shall have.
function(join_folders list)
  set(apart "/(main|allocations)\\.cpp$")
  set(joined ${${list}})
  list(FILTER joined INCLUDE REGEX ${apart})
  list(FILTER ${list} EXCLUDE REGEX ${apart})
  foreach(source ${${list}})
    cmake_path(RELATIVE_PATH source BASE_DIRECTORY ${CMAKE_SOURCE_DIR})
    cmake_path(GET source PARENT_PATH folder)
    list(APPEND in_${folder} ${source})
    list(LENGTH in_${folder} count)
    math(EXPR part "(${count} + 7) / 8")
    list(APPEND parts ${folder}/${part})
    string(APPEND includes_${folder}/${part} "#include \"${source}\"\n")
  endforeach()
  list(REMOVE_DUPLICATES parts)
  foreach(part ${parts})
    set(source ${CMAKE_BINARY_DIR}/joined/${part}.cpp)
    file(CONFIGURE OUTPUT ${source} CONTENT "${includes_${part}}" @ONLY)
    set_source_files_properties(${source} PROPERTIES INCLUDE_DIRECTORIES ${CMAKE_SOURCE_DIR})
    list(APPEND joined ${source})
  endforeach()
  set(${list} ${joined} PARENT_SCOPE)
endfunction()

# Further arguments are sources that the target leaves to others.
function(take_sources target folder)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
  list(REMOVE_ITEM sources ${ARGN})
  file(GLOB others CONFIGURE_DEPENDS ${folder}/*/CMakeLists.txt)
  foreach(other ${others})
    cmake_path(GET other PARENT_PATH other)
    file(GLOB_RECURSE theirs ${other}/*.cpp)
    list(REMOVE_ITEM sources ${theirs})
  endforeach()
  if(JOIN_FOLDERS)
    join_folders(sources)
  endif()
  target_sources(${target} PRIVATE ${sources})
  target_precompile_headers(${target} REUSE_FROM ${precompiled})
endfunction()

# A room of src/. USES: what its headers show to others. HIDES: what only its sources include.
function(add_room name)
  cmake_parse_arguments(PARSE_ARGV 1 room "" "" "USES;HIDES")
  add_library(${name} STATIC)
  take_sources(${name} ${CMAKE_CURRENT_SOURCE_DIR})
  target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${name} PUBLIC ${room_USES} PRIVATE ${room_HIDES})
endfunction()

# A program in bin/, with the libraries behind it.
function(add_program name)
  add_executable(${name})
  take_sources(${name} ${CMAKE_CURRENT_SOURCE_DIR})
  target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR})
  target_link_libraries(${name} PRIVATE ${ARGN})
endfunction()
