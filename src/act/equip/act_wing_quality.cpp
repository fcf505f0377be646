#include "act/equip/act_wing_quality.h"

#include "act/system/act_system_driver.h"
#include "foundation/text/a10001.h"

using namespace platform;

namespace {
struct WingQualityConfig : foundation::Names<WingQualityConfig> {
  const std::string NAME_FX_WING = Text(246);                       // "Fx_Wing"
  const std::string LEVELS[3] = {Text(245), Text(244), Text(243)};  // "Fx_Low", "Fx_Middle", "Fx_High"
};

// A detail that is named for no level has the level of the one before it.
void ShowDetails(const SceneObject& node) {
  const auto& levels = WingQualityConfig::Instance().LEVELS;
  const int quality = ACTSystemDriver::GetInstance()->CurVisualQuality;
  int level = 0;
  for (const Ref<SceneObject>& detail : node.GetChildren()) {
    if (!detail) continue;
    const auto* named = std::ranges::find(levels, detail->GetName());
    if (named != std::end(levels)) level = static_cast<int>(named - levels);
    detail->SetActive(level <= quality);
  }
}
}  // namespace

void ACTWingQuality::UpdateWingQuality(const SceneObject& wing) {
  if (wing.GetName() == WingQualityConfig::Instance().NAME_FX_WING) return ShowDetails(wing);
  for (const Ref<SceneObject>& child : wing.GetChildren()) {
    if (child) UpdateWingQuality(*child);
  }
}
