# The protobuf library's own code for records.proto: what our codec is checked and timed against.
add_library(reference_records STATIC ${CMAKE_CURRENT_LIST_DIR}/records.proto)
protobuf_generate(TARGET reference_records APPEND_PATH)
target_include_directories(reference_records SYSTEM PUBLIC ${CMAKE_CURRENT_BINARY_DIR})
target_link_libraries(reference_records PUBLIC protobuf::libprotobuf)

# Not our code: no warnings, and as a fair baseline no assertions. Nobody times a build with sanitizers.
target_compile_options(reference_records PRIVATE -w -g0 -DNDEBUG)
if(SANITIZE)
  target_compile_options(reference_records PRIVATE -O0 -fno-sanitize=all)
endif()
