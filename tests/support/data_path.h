#pragma once

#include <string>

#include "platform/files/folders.h"

namespace test {
inline std::string DataPath(const std::string& name) {
  return platform::Folders::Instance().data + '/' + name;
}
}  // namespace test
