#include "platform/animation/bone_names.h"

#include <functional>
#include <map>
#include <string>

#include "platform/core/singleton.h"

namespace platform {
namespace {
struct Numbers : std::map<std::string, int32_t, std::less<>> {};
}  // namespace

int32_t BoneNames::NumberOf(std::string_view name) {
  auto& numbers = Singleton<Numbers>();
  return numbers.emplace(name, static_cast<int32_t>(numbers.size())).first->second;
}

int32_t BoneNames::Find(std::string_view name) {
  const auto& numbers = Singleton<Numbers>();
  const auto found = numbers.find(name);
  return found == numbers.end() ? Unknown : found->second;
}
}  // namespace platform
