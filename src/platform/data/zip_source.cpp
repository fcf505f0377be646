#include "platform/data/zip_source.h"

#include <algorithm>
#include <ctime>
#include <new>
#include <utility>

namespace platform::detail {
namespace {
// A zip stores local time, so this gives the same bytes in every zone. It must come from the source: the
// cipher's check byte is made of it, and does not follow a time that is set on the entry.
time_t TimeOfAllEntries() {
  std::tm noon{};
  noon.tm_year = 2000 - 1900;
  noon.tm_mday = 1;
  noon.tm_hour = 12;
  noon.tm_isdst = -1;
  return std::mktime(&noon);
}
}  // namespace

ZipSource::ZipSource(std::string_view bytes)
    : ZipSource(bytes.size(), [bytes](uint64_t position, std::span<char> buffer) {
        return bytes.copy(buffer.data(), buffer.size(), position);
      }) {}

SourceHandle ZipSource::MakeHandle() {
  SourceHandle handle(zip_source_function_create(Serve, this, nullptr));
  if (!handle) throw std::bad_alloc();
  return handle;
}

void ZipSource::RaiseReadFailure() {
  if (readFailure) std::rethrow_exception(std::exchange(readFailure, nullptr));
}

zip_int64_t ZipSource::Serve(void* source, void* data, zip_uint64_t length, zip_source_cmd_t command) {
  ZipSource& self = *static_cast<ZipSource*>(source);
  try {
    return self.Answer(command, data, length);
  } catch (...) {
    self.readFailure = std::current_exception();
    zip_error_set(self.error.Get(), ZIP_ER_READ, 0);
    return -1;
  }
}

zip_int64_t ZipSource::Answer(zip_source_cmd_t command, void* data, uint64_t length) {
  switch (command) {
    case ZIP_SOURCE_SUPPORTS: return ZIP_SOURCE_SUPPORTS_SEEKABLE;
    case ZIP_SOURCE_OPEN: position = 0; return 0;
    case ZIP_SOURCE_READ: {
      const size_t count = read(position, {static_cast<char*>(data), std::min(length, size - position)});
      position += count;
      return count;
    }
    case ZIP_SOURCE_SEEK: {
      const zip_int64_t target = zip_source_seek_compute_offset(position, size, data, length, error.Get());
      if (target < 0) return -1;
      position = target;
      return 0;
    }
    case ZIP_SOURCE_TELL: return position;
    case ZIP_SOURCE_STAT: return Describe(*static_cast<zip_stat_t*>(data));
    case ZIP_SOURCE_ERROR: return zip_error_to_data(error.Get(), data, length);
    default:  // closing and freeing
      return 0;
  }
}

zip_int64_t ZipSource::Describe(zip_stat_t& status) const {
  status.size = size;
  status.mtime = TimeOfAllEntries();
  status.valid |= ZIP_STAT_SIZE | ZIP_STAT_MTIME;
  return sizeof status;
}
}  // namespace platform::detail
