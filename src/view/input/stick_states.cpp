#include "view/input/stick_states.h"

#include <cmath>

#include "act/actor/act_actor.h"
#include "config/lookups/global_params_helper.h"
#include "engine/core/constants/physics_layer_define.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/text/number_text.h"
#include "platform/math/scalar.h"
#include "view/camera/camera_manager.h"
#include "view/input/game_ray_utils.h"
#include "view/input/steered_player.h"

using namespace platform;

namespace {
constexpr int32_t GroundSight = 1000;  // metres

// Degrees clockwise from forward.
float AngleOf(Vector2 direction) {
  const float angle = ToDegrees(std::atan(direction.x / direction.y));
  return direction.y < 0 ? angle + 180 : direction.x < 0 ? angle + 360 : angle;
}

// The zones in front and behind reach so far to either side.
int32_t ZoneOf(float angle, float halfWidth) {
  using enum ControlStickState::Zone;
  if (angle <= halfWidth || angle >= 360 - halfWidth) return Forward;
  return angle <= 180 - halfWidth ? Right : angle <= 180 + halfWidth ? Back : Left;
}
}  // namespace

Vector3 StickState::GetMoveDirection() const {
  const Ref<Transform> camera = CameraManager::GetInstance().CameraTransform();
  if (!camera) return {};
  const Ref<ACTActor> player = ACTActor::Of(SteeredPlayer::ThePlayer().Get());
  const float rise = player && player->isFly ? 1 : 0;
  const auto flatten = [rise](Vector3 axis) { return Unit(Vector3{axis.x, axis.y * rise, axis.z}); };
  return Unit(flatten(camera->GetRight()) * direction.x + flatten(camera->GetForward()) * direction.y);
}

Vector3 ControlStickState::GetMoveDirectionByMouse() {
  const LayerMask ground = Layers::MaskOf(PhysicsLayerDefine::Instance().Terrain);
  const std::optional<Hit> hit = GameRayUtils::MouseRaycastFromCamera(GroundSight, ground);
  return hit ? hit->point : Vector3();
}

int32_t ControlStickState::GetDirectionZone() const {
  constexpr float QuarterTurn = 90;
  return strength == 0 ? Nowhere : ZoneOf(AngleOf(direction), QuarterTurn / 2);
}

int32_t ControlStickState::GetSkillDirectionZone() const {
  const Ref<ACTActor> player = ACTActor::Of(SteeredPlayer::ThePlayer().Get());
  const Ref<ACTActor> target = ACTActor::Of(VornWorld::GetEntity(SteeredPlayer::Settings().GetTargetId()));
  if (strength == 0 || !player || !target) return Nowhere;
  const Camera& camera = *CameraManager::GetInstance().Camera();
  const Vector3 way =
      camera.WorldToScreen(target->GetPosition()) - camera.WorldToScreen(player->GetPosition());
  const float turn = Angle(Vector2{way.x, way.y}, direction);
  const bool isToTheLeft = way.y * direction.x < way.x * direction.y;
  const auto halfWidth = foundation::ParseNumber<int32_t>(
      global_params_helper::GetGlobalParam(GlobalParamId::stick_front_angle));
  return ZoneOf(isToTheLeft ? 360 - turn : turn, static_cast<float>(halfWidth));
}
