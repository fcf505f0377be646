#pragma once

#include <zip.h>

#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <span>
#include <string_view>

// For the sources of the zip reader and writer only.
namespace platform::detail {
template <auto Release> struct Releaser {
  void operator()(auto* handle) const { Release(handle); }
};
using ZipHandle = std::unique_ptr<zip_t, Releaser<zip_discard>>;
using SourceHandle = std::unique_ptr<zip_source_t, Releaser<zip_source_free>>;

class ZipError {
 public:
  ZipError() { zip_error_init(&error); }
  ~ZipError() { zip_error_fini(&error); }
  ZipError(const ZipError&) = delete;
  ZipError& operator=(const ZipError&) = delete;

  zip_error_t* Get() { return &error; }

 private:
  zip_error_t error;
};

// Gives the library its bytes, so that it never opens a file itself. It must outlive its handles.
class ZipSource {
 public:
  // Gives its count of bytes, as `File::ReadAt` does.
  using Reader = std::function<size_t(uint64_t position, std::span<char> buffer)>;

  ZipSource(uint64_t size, Reader read) : size(size), read(std::move(read)) {}
  // The bytes must outlive the source.
  explicit ZipSource(std::string_view bytes);

  SourceHandle MakeHandle();
  uint64_t Size() const { return size; }
  // No exception may fly through the library. If a read has raised one, it goes on from here.
  void RaiseReadFailure();

 private:
  static zip_int64_t Serve(void* source, void* data, zip_uint64_t length, zip_source_cmd_t command);
  zip_int64_t Answer(zip_source_cmd_t command, void* data, uint64_t length);
  zip_int64_t Describe(zip_stat_t& status) const;

  const uint64_t size;
  const Reader read;
  uint64_t position = 0;
  ZipError error;
  std::exception_ptr readFailure;
};
}  // namespace platform::detail
