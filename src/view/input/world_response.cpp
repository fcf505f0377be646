#include "view/input/world_response.h"

#include <cmath>
#include <utility>

#include "act/actor/actor_select_trigger.h"
#include "engine/core/constants/physics_layer_define.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/input/mouse.h"
#include "platform/scene/scene_object.h"
#include "view/camera/camera_manager.h"
#include "view/input/game_ray_utils.h"
#include "view/input/player_operate_log.h"
#include "view/input/screen_util.h"

using namespace platform;

namespace {
constexpr int32_t Reach = 100;  // metres
constexpr float SwipeSeconds = 0.5f;
constexpr float SwipePixels = 30;
constexpr float DoubleTapSeconds = 0.4f;
constexpr float DoubleTapPixels = 100;

Vector3 OnScreen(Vector2 pixel) { return {pixel.x, pixel.y, 0}; }
}  // namespace

void WorldResponse::BeginSwipe() {
  if (CameraManager::GetInstance().IsSlideActive())
    swipeBegin = {Mouse::Instance().GetPosition(), EnginePropUtils::Now()};
}

bool WorldResponse::EndSwipe() {
  if (!CameraManager::GetInstance().IsSlideActive()) return false;
  const Vector2 end = Mouse::Instance().GetPosition();
  const auto [x, y] = end - swipeBegin.position;
  const bool isSwipe = EnginePropUtils::Now() - swipeBegin.time < SwipeSeconds &&
                       std::abs(y) > 2 * std::abs(x) && std::abs(y) > SwipePixels &&
                       ScreenUtil::CanSlide(swipeBegin.position);
  if (isSwipe) {
    const TouchEvents& names = TouchEvents::Instance();
    EventDispatcher::TriggerEvent(y > 0 ? names.ON_SLIDE_UP : names.ON_SLIDE_DOWN, OnScreen(end));
  } else {
    PlayerOperateLog::GetInstance().Click(end);
  }
  return isSwipe;
}

void WorldResponse::TapScreen(Vector2 pixel) {
  EventDispatcher::TriggerEvent(TouchEvents::Instance().ON_TOUCH_SCREEN, OnScreen(pixel));
}

bool WorldResponse::TapCharacter() {
  const PhysicsLayerDefine& layers = PhysicsLayerDefine::Instance();
  const LayerMask pickable =
      Layers::MaskOfAll({layers.Avatar, layers.Monster, layers.Trigger, layers.TransparentFX});
  const std::optional<Hit> hit = GameRayUtils::MouseRaycastFromCamera(Reach, pickable);
  if (!hit) return false;
  if (const auto trigger = hit->collider->GetOwner().Get<ActorSelectTrigger>()) trigger->OnMouseButtonUp();
  return true;
}

void WorldResponse::TapGround(Vector2 pixel) {
  const LayerMask ground = Layers::MaskOf(PhysicsLayerDefine::Instance().Terrain);
  if (const std::optional<Hit> hit = GameRayUtils::TouchRaycastFromCamera(pixel, Reach, ground))
    EventDispatcher::TriggerEvent(TouchEvents::Instance().ON_TOUCH_TERRAIN, hit->point);
}

void WorldResponse::TapNothing(Vector2 pixel) {
  EventDispatcher::TriggerEvent(TouchEvents::Instance().ON_TOUCH_BLANK_SPACE);
  const Moment tap{pixel, EnginePropUtils::Now()};
  const Moment last = std::exchange(lastTap, tap);
  if (last.time == 0 || tap.time - last.time > DoubleTapSeconds ||
      Distance(pixel, last.position) >= DoubleTapPixels) {
    return;
  }
  lastTap = {};
  EventDispatcher::TriggerEvent(TouchEvents::Instance().ON_DOUBLE_TOUCH_BLANK_SPACE);
  if (view::IsCameraFree()) ui.Toggle();
}
