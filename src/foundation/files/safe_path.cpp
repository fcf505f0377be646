#include "foundation/files/safe_path.h"

#include <algorithm>

#include "foundation/text/text_utils.h"
#include "platform/core/error.h"

namespace foundation {
namespace {
[[noreturn]] void Refuse(std::string_view name, std::string_view reason) {
  throw platform::Error("the name {:?} {}", name, reason);
}

// "C:" begins a path on the desktop.
bool IsAbsolute(std::string_view path) {
  const char lowerFirst = path.front() | 0x20;
  return path.front() == '/' || (lowerFirst >= 'a' && lowerFirst <= 'z' && path.substr(1, 1) == ":");
}
}  // namespace

std::string SafePath::Join(std::string_view folder, std::string_view name) {
  const std::string path = ReplaceAll(name, "\\", "/");
  if (path.empty()) Refuse(name, "is empty");
  if (path.find('\0') != path.npos) Refuse(name, "holds a zero byte");
  if (IsAbsolute(path)) Refuse(name, "is absolute");
  if (std::ranges::count(Split(path, '/'), "..")) Refuse(name, "holds a \"..\" step");
  return fmt::format("{}{}{}", folder, folder.empty() || folder.ends_with('/') ? "" : "/", path);
}

std::string SafePath::JoinName(std::string_view folder, std::string_view name) {
  if (name == "." || name.find_first_of("/\\") != name.npos) Refuse(name, "is no plain file name");
  return Join(folder, name);
}
}  // namespace foundation
