#include "sdk/android/android_utils.h"

#include <utility>

#include "foundation/text/number_text.h"
#include "platform/core/singleton.h"

using namespace platform;

Ref<AndroidUtils> AndroidUtils::Instance() { return Singleton<Ref<AndroidUtils>>(); }

AndroidUtils::AndroidUtils(std::string_view driver) : utils(HostObject::Create(HostClass)) {
  utils.Call("Init", driver);
  Singleton<Ref<AndroidUtils>>() = this;
}

void AndroidUtils::GetBatteryValue(Action<int32_t> take) {
  utils.Call("GetBatteryValue");
  onGetValue = std::move(take);
}

void AndroidUtils::OnGetBatteryValue(std::string_view batterValue) {
  if (!onGetValue) return;
  const auto value = foundation::ParseNumber<int32_t>(batterValue);
  std::exchange(onGetValue, {})(value);
}
