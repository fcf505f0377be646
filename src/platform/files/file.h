#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace platform {
// An open file. Others may open, change, rename or delete it meanwhile. Nothing is buffered: what was written
// survives a stop of the process. Failures raise a `FileError`.
class File {
 public:
  enum class Mode {
    Update,     // keeps what is there and begins at its start
    Overwrite,  // empties it first
    Append,     // every write goes to the end, so there is no `WriteAt`
  };

  // None if the file is missing.
  static std::optional<File> OpenToRead(std::string_view path);
  // Makes the file if it is missing, but not its folder. It can be read, too.
  static File OpenToWrite(std::string_view path, Mode mode);

  File(File&& other) noexcept;
  File& operator=(File other) noexcept;
  ~File();

  // `Read` and `Write` go on where the last of them ended. A read gives its count of bytes, which falls short
  // of the buffer only at the end of the file.
  size_t Read(std::span<char> buffer);
  void Write(std::string_view bytes);

  // Several threads may call these at once. They leave the position of `Read` and `Write` alone.
  size_t ReadAt(uint64_t position, std::span<char> buffer) const;
  void WriteAt(uint64_t position, std::string_view bytes);
  uint64_t Size() const;
  // Cuts the file, or fills it up with zeros.
  void Truncate(uint64_t size);
  // Waits until the bytes would survive a loss of power.
  void Sync();

  const std::string& Path() const { return path; }

 private:
  friend class Replacement;

  File(std::string path, int descriptor, bool appends = false);

  // True if no other open file holds the claim and the path still leads to this one. Closing gives it up.
  bool TryClaim();

  std::string path;
  int descriptor;
  bool appends;
};
}  // namespace platform
