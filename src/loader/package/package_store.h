#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "platform/files/file.h"

namespace loader {
// Where the bytes of an open package lie.
class PackageStore {
 public:
  virtual ~PackageStore() = default;

  virtual uint64_t Size() const = 0;
  // Raises unless all these bytes are there.
  virtual std::string Read(uint64_t position, size_t count) const = 0;
  virtual void Write(uint64_t position, std::string_view bytes) = 0;
  // Cuts the package to this size. A file then survives a loss of power.
  virtual void Finish(uint64_t size) = 0;
};

class FileStore final : public PackageStore {
 public:
  // Makes the file if it is missing.
  explicit FileStore(std::string_view path);

  uint64_t Size() const override { return file.Size(); }
  std::string Read(uint64_t position, size_t count) const override;
  void Write(uint64_t position, std::string_view bytes) override { file.WriteAt(position, bytes); }
  void Finish(uint64_t size) override;

 private:
  platform::File file;
};

class MemoryStore final : public PackageStore {
 public:
  // A write that would end beyond `maxSize` raises, and changes nothing.
  MemoryStore(std::string_view image, uint64_t maxSize) : image(image), maxSize(maxSize) {}

  uint64_t Size() const override { return image.size(); }
  std::string Read(uint64_t position, size_t count) const override;
  void Write(uint64_t position, std::string_view bytes) override;
  void Finish(uint64_t size) override { image.resize(size); }

 private:
  std::string image;
  uint64_t maxSize;
};
}  // namespace loader
