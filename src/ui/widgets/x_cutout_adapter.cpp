#include "ui/widgets/x_cutout_adapter.h"

#include "foundation/system/engine_prop_utils.h"
#include "platform/ui/ui_rect.h"
#include "sdk/platform_sdk_mgr.h"

using namespace platform;

namespace {
float CutoutWidth() {
  constexpr float Usual = 60;
  const Ref<PlatformSdkMgr> sdk = PlatformSdkMgr::Instance();
  const bool isKnown = EnginePropUtils::Instance().Platform == RuntimePlatform::Android && sdk;
  return isKnown ? static_cast<float>(sdk->GetCutoutScreen()) : Usual;
}
}  // namespace

void XCutoutAdapter::OnEnabled() {
  UiRect& rect = UiRect::Of(GetOwner());
  const float edge = rect.GetPivot().x;
  const Vector2 place = rect.GetAnchoredPosition();
  const bool isAtEdge =
      (edge == 0 || edge == 1) && rect.GetAnchorMin().x == edge && rect.GetAnchorMax().x == edge;
  if (isAtEdge && place.x == 0)
    rect.SetAnchoredPosition({edge == 0 ? CutoutWidth() : -CutoutWidth(), place.y});
}
