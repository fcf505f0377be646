#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "platform/core/delegate.h"

namespace platform {
// What a call does while nothing is set: raise an error that names the hook, or give the default result.
enum class WhenUnset { Raise, StaySilent };

class HookBase {
 public:
  HookBase(const HookBase&) = delete;
  HookBase& operator=(const HookBase&) = delete;

  // The names of all hooks of the program that are unset now, sorted.
  static std::vector<std::string_view> ListUnset();

  virtual bool IsSet() const = 0;
  virtual void Reset() = 0;

 protected:
  HookBase(std::string_view name, WhenUnset whenUnset);
  ~HookBase();

  static void ResetAllWithTheWorld();
  void MeetUnset() const;

 private:
  const std::string_view name;
  const WhenUnset whenUnset;
};

template <class Signature> class Hook;

// One callback by which a low room reaches a higher one. The low room declares it, start-up sets it, and the
// end of the world unsets it.
//   static inline Hook<Entity*(uint32_t id)> GetEntity{"Pluto.GetEntity"};
template <class Result, class... Args> class Hook<Result(Args...)> final : public HookBase {
 public:
  using Callback = Delegate<Result(Args...)>;

  explicit Hook(std::string_view name, WhenUnset whenUnset = WhenUnset::Raise) : HookBase(name, whenUnset) {}

  void Set(Callback newCallback) {
    ResetAllWithTheWorld();
    callback = std::move(newCallback);
  }
  // A free function.
  template <auto Function> void Set() { Set(Callback::template Of<Function>()); }
  void Reset() override { callback = nullptr; }
  bool IsSet() const override { return callback != Callback(); }

  // A callback whose target is gone counts as set, and does nothing.
  Result operator()(Args... args) const {
    if (!IsSet()) MeetUnset();
    return callback(std::forward<Args>(args)...);
  }

 private:
  Callback callback;
};
}  // namespace platform
