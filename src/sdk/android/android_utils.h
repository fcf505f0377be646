#pragma once

#include <cstdint>
#include <string_view>

#include "platform/core/delegate.h"
#include "platform/core/object.h"
#include "platform/host/host.h"

// The host's facts of the device: memory in the host's units, load and battery.
class AndroidUtils final : public platform::Object {
 public:
  // The youngest one. Null until there is one.
  static platform::Ref<AndroidUtils> Instance();

  // The battery's answers go to the driver object.
  explicit AndroidUtils(std::string_view driver);

  static int64_t GetAvailMemory() { return Ask<int64_t>("GetAvailMemory"); }
  // Below this the device runs short of memory.
  static int64_t GetThreshold() { return Ask<int64_t>("GetThreshold"); }
  static int64_t GetTotalMemory() { return Ask<int64_t>("GetTotalMemory"); }
  static float ReadUsage() { return Ask<float>("ReadUsage"); }

  // One request waits at a time, and the next takes its place.
  void GetBatteryValue(platform::Action<int32_t> take);
  void OnGetBatteryValue(std::string_view batterValue);

 private:
  static constexpr std::string_view HostClass = "com.perusa.Utils";

  template <class T> static T Ask(std::string_view method) {
    return platform::HostObject::Class(HostClass).Call<T>(method);
  }

  platform::HostObject utils;
  platform::Action<int32_t> onGetValue;
};
