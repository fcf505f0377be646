#include "hud/markers/x_map_path_point.h"

#include <cmath>
#include <utility>

#include "combat/move/move_manager.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "platform/math/scalar.h"
#include "ui/widgets/hide_position.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace {
constexpr float DotDistance = 10;  // units of the map
constexpr size_t MostDots = 2000;  // they cross a panel fifteen times, so a way with more is a mistake

struct MapNames : foundation::Names<MapNames> {
  const std::string Image_pathPoint = Text(20228);
};

Ref<MoveManager> MovesOfPlayer() {
  const Ref<EntityCreature> player = VornWorld::Player().As<EntityCreature>();
  return player ? player->moveManager : nullptr;
}
}  // namespace

void XMapPathPoint::SetBasicPara(float upX, float upY, float downX, float downY, int32_t canvasWidth,
                                 int32_t canvasHeight) {
  const Vector2 newScale{static_cast<float>(canvasWidth) / (upX - downX),
                         static_cast<float>(canvasHeight) / (upY - downY)};
  if (!std::isnormal(newScale.x) || !std::isnormal(newScale.y)) {
    return LoggerHelper::Error(
        foundation::WithoutStack("{0}: a map of {1} x {2} from ({3}, {4}) to ({5}, {6}) has no size"),
        Describe(), canvasWidth, canvasHeight, downX, downY, upX, upY);
  }
  corner = {downX, downY};
  scale = newScale;
}

void XMapPathPoint::FindPath(int32_t x, int32_t y) {
  const Ref<MoveManager> moves = MovesOfPlayer();
  if (moves && scale != Vector2()) {
    const Vector2 goal = corner + Vector2{static_cast<float>(x) / scale.x, static_cast<float>(y) / scale.y};
    moves->Move({goal.x, 0, goal.y}, MoveManager::OwnSpeed);
  }
  ShowPath();
}

void XMapPathPoint::ShowPath() {
  RemoveAllPathPoint();
  const Ref<MoveManager> moves = MovesOfPlayer();
  if (!moves) return;
  // A script may ask in every frame.
  moves->MoveEndCallBack.Remove<&XMapPathPoint::OnMoveEnded>(this);
  moves->MoveEndCallBack.Add<&XMapPathPoint::OnMoveEnded>(this);
  ShowPaths(moves->GetPath());
  isOfWalk = true;
}

// A skill or another walk takes the place of this one without a word, and drops all who listen to it.
void XMapPathPoint::OnFrame() {
  if (!isOfWalk) return;
  const Ref<MoveManager> moves = MovesOfPlayer();
  const auto listener = MoveManager::MoveEnd::Of<&XMapPathPoint::OnMoveEnded>(this);
  if (!moves || !moves->MoveEndCallBack.Has(listener)) RemoveAllPathPoint();
}

// A stretch that ends too near to the one before it has no dots, and counts for the next. The first is
// measured from the corner of the map.
void XMapPathPoint::ShowPaths(const std::vector<float>& way) {
  const std::string& name = MapNames::Instance().Image_pathPoint;
  const Ref<SceneObject> pattern = GetChild(name);
  if (!pattern)
    return LoggerHelper::Error(foundation::WithoutStack("{0} has no child {1}"), Describe(), name);

  const auto pointAt = [&](size_t place) {
    return Scale(Vector2{way[place], way[place + 1]} - corner, scale);
  };
  float margin = 0;
  Vector2 last;
  for (size_t place = 0; place + 3 < way.size() && shown.size() < MostDots; place += 2) {
    const Vector2 end = pointAt(place + 2);
    const float distance = Distance(end, last);
    if (distance + margin < DotDistance) {
      margin += distance;
      continue;
    }
    margin = AddDots(pattern, pointAt(place), end, margin);
    last = end;
  }
}

float XMapPathPoint::AddDots(const Ref<SceneObject>& pattern, Vector2 from, Vector2 to, float margin) {
  const float length = Distance(from, to);
  const Vector2 direction = Unit(to - from);
  const float angle = ToDegrees(std::atan2(direction.y, direction.x));
  float place = margin;
  do {
    const Ref<SceneObject> dot = TakeDot(pattern);
    const Vector2 point = from + direction * place;
    dot->GetTransform().SetLocalPosition({point.x, point.y, 0});
    dot->GetTransform().SetLocalEulerAngles({0, 0, angle});
    shown.push_back(dot);
    place += DotDistance;
  } while (place <= length - margin && shown.size() < MostDots);

  const float rest = length - DotDistance * std::trunc((length - margin) / DotDistance);
  return rest > DotDistance ? rest - DotDistance : rest;
}

Ref<SceneObject> XMapPathPoint::TakeDot(const Ref<SceneObject>& pattern) {
  while (!spare.empty()) {
    const Ref<SceneObject> dot = spare.back();
    spare.pop_back();
    if (dot) return dot;
  }
  return SceneObject::Copy(*pattern, GetOwner());
}

void XMapPathPoint::RemoveAllPathPoint() {
  isOfWalk = false;
  for (const Ref<SceneObject>& dot : std::exchange(shown, {})) {
    if (!dot) continue;
    dot->GetTransform().SetLocalPosition(ui::HidePosition);
    spare.push_back(dot);
  }
}
