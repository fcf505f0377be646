#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace platform {
// Makes a zip in memory, with the entries in the order in which they are added. It stores no real times:
// without a password, equal input gives equal bytes. A name that is added twice raises.
class ZipWriter {
 public:
  static constexpr int DefaultLevel = 6;

  // With a password the files get the format's traditional cipher. Level 0 only stores, 9 packs hardest.
  explicit ZipWriter(std::string_view password = {}, int level = DefaultLevel);
  ~ZipWriter();

  // A name that ends in '/' is a folder, and has no bytes.
  void Add(std::string_view name, std::string bytes = {});
  // The file is read during `Finish`, in pieces.
  void AddFile(std::string_view name, std::string_view path);

  // Gives the zip. Nothing may be added after it.
  std::string Finish();

 private:
  struct Archive;

  std::unique_ptr<Archive> archive;
};
}  // namespace platform
