/*
 * Reads the differences of a reskinned build from the cfg when the manager is made, and spreads
 * them. Colours and sprite names go to IOSVestSetting, while the scales and the colour filter stay
 * here. The filter is put on later, each time the event of a loaded main camera comes.
 */
#include "resource/reskin/vest_manager.h"

#include "engine/core/utilities/geometry_util.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/system_config.h"
#include "platform/scene/scene_object.h"
#include "resource/reskin/vest_post_effect.h"

using namespace platform;

namespace {
struct CfgNames : foundation::Names<CfgNames> {
  const std::string VestSetting = Text(124);
};
}  // namespace

VestManager::VestManager() {
  EventDispatcher::AddEventListener<&VestManager::OnRefreshMainCamera>(
      CameraEvents::Instance().ON_MAIN_CAMERA_LOADED, this);
  const std::string& key = CfgNames::Instance().VestSetting;
  const std::string value = SystemConfig::GetValueInCfg(key);
  // Without an entry in the cfg, ForIOSVest and the other settings keep their defaults.
  if (value.empty()) return;
  try {
    // The whole text is read before anything is applied, so a fault in its last member leaves no
    // half-changed build behind.
    Apply(VestSetting::Read(value));
  } catch (const Error& error) {
    LoggerHelper::Error(foundation::WithoutStack("This is no reskinned build, for its {0} is damaged: {1}"),
                        key, error.what());
  }
}

void VestManager::Apply(const VestSetting& setting) {
  IOSVestSetting& assets = IOSVestSetting::Instance();
  // A missing main colour or sprite list leaves the default in place, whereas the shader map is
  // replaced even by an empty one.
  if (setting.colorMain) assets.VestColorDefault = *setting.colorMain;
  assets.VestColorMap = setting.colorShader;
  if (setting.singleSprite) assets.SingleSpriteNames = *setting.singleSprite;
  actorScaleSetting = setting.actorScale;
  vestPostEffectSetting = setting.postEffect;
  // IOSVestSetting passes materials and terrains over until this is set.
  assets.ForIOSVest = true;
}

Vector3 VestManager::GetScale(std::string_view entityType) {
  const Vector3* scale = GetInstance().actorScaleSetting.Find(entityType);
  // A type without an entry gets the factor one on each axis, so callers can multiply without a
  // check.
  return scale ? *scale : Vector3::One;
}

void VestManager::OnRefreshMainCamera() {
  const Ref<Transform> camera = GeometryUtil::GetCameraTransform();
  // A camera that already carries the filter is left alone, so a repeated event doesn't stack a
  // second one on it.
  if (!vestPostEffectSetting || !camera || camera->GetOwner().Get<VestPostEffect>()) return;
  camera->GetOwner().Add<VestPostEffect>()->ResetMaterialProperties(*vestPostEffectSetting);
}
