#include "platform/files/file.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <utility>

#include "platform/files/system_call.h"

namespace platform {
using detail::Change, detail::Checked, detail::CheckedUnlessMissing, detail::SystemPath;

namespace {
constexpr mode_t Permissions = 0666;  // the process's mask narrows them

// The system may move fewer bytes than it was asked to. `move` is told how many are done, and goes on there.
template <class Move> size_t MoveBytes(const FileOperation& operation, size_t count, Move move) {
  size_t done = 0;
  while (done < count) {
    const ssize_t moved = Checked(operation, [&] { return move(done); });
    if (moved == 0) break;
    done += moved;
  }
  return done;
}

template <class Move> void WriteBytes(std::string_view path, size_t count, Move move) {
  if (count == 0) return;
  const FileOperation change{"write", path};
  FileGate::Pass(change);
  if (MoveBytes(change, count, move) < count) throw FileError(change, ENOSPC);
}

struct stat StatusOf(int descriptor, std::string_view path) {
  struct stat status;
  Checked({"look at", path}, [&] { return fstat(descriptor, &status); });
  return status;
}
}  // namespace

std::optional<File> File::OpenToRead(std::string_view path) {
  std::string name = SystemPath(path);
  // A pipe without a writer would block the call for ever. On a plain file the flag has no effect.
  const int descriptor = CheckedUnlessMissing(
      {"open", path}, [&] { return open(name.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK); });
  if (descriptor < 0) return std::nullopt;
  return File(std::move(name), descriptor);
}

File File::OpenToWrite(std::string_view path, Mode mode) {
  std::string name = SystemPath(path);
  const bool appends = mode == Mode::Append;
  const auto openWith = [&](int flags) {
    return open(name.c_str(), O_RDWR | O_CLOEXEC | (appends ? O_APPEND : 0) | flags, Permissions);
  };

  // To open a file that is there, and keep its bytes, is no change of the disk.
  const bool keeps = mode != Mode::Overwrite;
  int descriptor = keeps ? CheckedUnlessMissing({"open", path}, [&] { return openWith(0); }) : -1;
  if (descriptor < 0)
    descriptor = Change({"create", path}, [&] { return openWith(O_CREAT | (keeps ? 0 : O_TRUNC)); });
  return File(std::move(name), descriptor, appends);
}

File::File(std::string path, int descriptor, bool appends)
    : path(std::move(path)), descriptor(descriptor), appends(appends) {}

File::File(File&& other) noexcept
    : File(std::move(other.path), std::exchange(other.descriptor, -1), other.appends) {}

File& File::operator=(File other) noexcept {
  std::swap(path, other.path);
  std::swap(descriptor, other.descriptor);
  std::swap(appends, other.appends);
  return *this;
}

File::~File() {
  if (descriptor >= 0) close(descriptor);
}

size_t File::Read(std::span<char> buffer) {
  return MoveBytes({"read", path}, buffer.size(),
                   [&](size_t done) { return read(descriptor, buffer.data() + done, buffer.size() - done); });
}

void File::Write(std::string_view bytes) {
  WriteBytes(path, bytes.size(),
             [&](size_t done) { return write(descriptor, bytes.data() + done, bytes.size() - done); });
}

size_t File::ReadAt(uint64_t position, std::span<char> buffer) const {
  return MoveBytes({"read", path}, buffer.size(), [&](size_t done) {
    return pread(descriptor, buffer.data() + done, buffer.size() - done, position + done);
  });
}

void File::WriteAt(uint64_t position, std::string_view bytes) {
  if (appends)
    throw FileError({"write at a position of", path}, ESPIPE);  // the system would append in silence
  WriteBytes(path, bytes.size(), [&](size_t done) {
    return pwrite(descriptor, bytes.data() + done, bytes.size() - done, position + done);
  });
}

uint64_t File::Size() const { return StatusOf(descriptor, path).st_size; }

void File::Truncate(uint64_t size) {
  Change({"truncate", path}, [&] { return ftruncate(descriptor, size); });
}

bool File::TryClaim() {
  if (flock(descriptor, LOCK_EX | LOCK_NB) < 0) {
    if (const int code = errno; code != EWOULDBLOCK) throw FileError({"lock", path}, code);
    return false;
  }
  struct stat named;
  return CheckedUnlessMissing({"look at", path}, [&] { return stat(path.c_str(), &named); }) == 0 &&
         named.st_ino == StatusOf(descriptor, path).st_ino;
}

void File::Sync() {
  Checked({"write", path}, [&] { return fdatasync(descriptor); });
}
}  // namespace platform
