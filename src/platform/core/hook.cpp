#include "platform/core/hook.h"

#include <algorithm>

#include "platform/core/error.h"
#include "platform/core/singleton.h"

namespace platform {
namespace {
// Hooks are statics, so their list is made by the first of them and outlives them all.
std::vector<HookBase*>& AllHooks() {
  static std::vector<HookBase*> hooks;
  return hooks;
}

struct Resetter {
  ~Resetter() {
    for (HookBase* hook : AllHooks()) hook->Reset();
  }
};
}  // namespace

HookBase::HookBase(std::string_view name, WhenUnset whenUnset) : name(name), whenUnset(whenUnset) {
  AllHooks().push_back(this);
}

HookBase::~HookBase() { std::erase(AllHooks(), this); }

std::vector<std::string_view> HookBase::ListUnset() {
  std::vector<std::string_view> names;
  for (const HookBase* hook : AllHooks()) {
    if (!hook->IsSet()) names.push_back(hook->name);
  }
  std::ranges::sort(names);
  return names;
}

void HookBase::ResetAllWithTheWorld() { Singleton<Resetter>(); }

void HookBase::MeetUnset() const {
  if (whenUnset == WhenUnset::Raise) throw Error("nobody has set the hook {}", name);
}
}  // namespace platform
