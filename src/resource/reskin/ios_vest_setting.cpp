#include "resource/reskin/ios_vest_setting.h"

#include "platform/core/not_built.h"

void IOSVestSetting::OnCreateMaterial(platform::Material&) const {
  if (ForIOSVest) throw platform::NotBuilt("IOSVestSetting.OnCreateMaterial");
}
