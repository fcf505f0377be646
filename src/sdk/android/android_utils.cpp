#include "sdk/android/android_utils.h"

#include <utility>

#include "foundation/text/number_text.h"
#include "platform/core/singleton.h"

using namespace platform;

Ref<AndroidUtils> AndroidUtils::Instance() { return Singleton<Ref<AndroidUtils>>(); }

AndroidUtils::AndroidUtils(std::string_view driver) : m_utils(HostObject::Create(HostClass)) {
  m_utils.Call("Init", driver);
  Singleton<Ref<AndroidUtils>>() = this;
}

void AndroidUtils::GetBatteryValue(Action<int32_t> onGetValue) {
  m_utils.Call("GetBatteryValue");
  m_onGetValue = std::move(onGetValue);
}

void AndroidUtils::OnGetBatteryValue(std::string_view batterValue) {
  if (!m_onGetValue) return;
  const auto value = foundation::ParseNumber<int32_t>(batterValue);
  std::exchange(m_onGetValue, {})(value);
}
