# How every source of the project is compiled and linked.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/bin)

set(SANITIZE "" CACHE STRING "The sanitizers to build with, as -fsanitize takes them")

# Assertions stay on in every build. Line tables are all that stack texts need.
add_compile_options(-Wall -Wextra -Werror -ffp-contract=off -g1)
add_compile_options(-fno-plt) # a call of a script is a dozen calls into its library
add_link_options(-fuse-ld=mold)
if(SANITIZE)
  add_compile_options(-O1 -fsanitize=${SANITIZE} -fno-sanitize-recover=all -fno-omit-frame-pointer)
  add_link_options(-fsanitize=${SANITIZE})
  # The sanitizers' tables hold millions of addresses. In a program with a fixed place they are ready: it starts in half
  # the time. With packed line tables, too, all programs together take half the disk.
  add_link_options(-no-pie -Wl,--compress-debug-sections=zlib)
else()
  add_compile_options(-O2)
endif()
if(SANITIZE MATCHES thread)
  add_compile_options(-Wno-tsan) # Asio has fences, which this sanitizer warns that it cannot see
endif()

# Joined sources look like headers to the compiler, and a class of theirs may well use an unnamed namespace.
option(JOIN_FOLDERS "Compile the sources of each folder as one, which takes half the time" ON)
if(JOIN_FOLDERS)
  add_compile_options(-Wno-subobject-linkage)
endif()

# With a precompiled header, ccache hits only under these settings.
add_compile_options(-fpch-preprocess)
set(CMAKE_CXX_COMPILER_LAUNCHER
    env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1
    CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ccache)
