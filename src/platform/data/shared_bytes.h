#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>

namespace platform {
// A file in memory, or a part of one. It stays as long as somebody holds it, and nobody copies it.
struct SharedBytes {
  SharedBytes() = default;
  SharedBytes(std::string bytes) : SharedBytes(std::make_shared<const std::string>(std::move(bytes))) {}
  SharedBytes(std::shared_ptr<const std::string> file) : file(std::move(file)), view(*this->file) {}
  SharedBytes(std::shared_ptr<const std::string> file, std::string_view part)
      : file(std::move(file)), view(part) {}

  std::shared_ptr<const std::string> file;
  std::string_view view;  // in the file
};
}  // namespace platform
