#include "hud/markers/pos_pointing_arrow.h"

#include <algorithm>
#include <array>

#include "config/lookups/global_params_helper.h"
#include "engine/core/utilities/geometry_util.h"
#include "engine/core/utilities/screen_utils.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "foundation/text/format.h"
#include "foundation/text/number_text.h"
#include "platform/ui/ui_rect.h"

using namespace platform;

namespace {
constexpr float SecondsBetweenLooks = 1;
constexpr float BeyondAnyScreen = 10000;  // pixels

struct ArrowNames : foundation::Names<ArrowNames> {
  const std::string Image_arrow = Text(20088);
  const std::string Text_distance = Text(20089);
};
}  // namespace

void PosPointingArrow::OnCreated() {
  const ArrowNames& names = ArrowNames::Instance();
  distanceText = GetOwner().RequireChild(names.Text_distance).Require<TextMeshWrapper>();
  image = GetOwner().RequireChild(names.Image_arrow);
  UiRect::Of(*image).SetPivot({0.5f, 0});
  const std::string_view metres =
      global_params_helper::GetGlobalParam(GlobalParamId::pointing_arrow_distance);
  farthest = foundation::TryParseNumber<float>(metres).value_or(0);
}

void PosPointingArrow::Follow(const Camera& camera, Vector3 worldPoint) {
  if (!image || !distanceText) return;
  LookAtDistance(worldPoint);
  if (isTooFar) return Park();
  const Vector3 pixel = camera.WorldToScreen(worldPoint);
  const Rect field = GetField();
  pixel.z > 0 && field.Contains({pixel.x, pixel.y}) ? MoveTo(pixel) : MoveToEdge(field, worldPoint);
}

void PosPointingArrow::LookAtDistance(Vector3 goal) {
  secondsSinceLook += EnginePropUtils::Instance().deltaTime;
  if (secondsSinceLook <= SecondsBetweenLooks) return;
  secondsSinceLook = 0;
  const Ref<Entity> player = VornWorld::Player();
  if (!player) return;
  const float distance = Distance(player->position, goal);
  isTooFar = !(distance <= farthest);  // as is a goal that is no place at all
  if (isTooFar) return;
  // The goal lies below the point, so for a player who stands higher this could fall below 0.
  distanceText->SetText(foundation::Format("{0:0}M", std::max(distance - additiveHeight, 0.0f)));
}

Rect PosPointingArrow::GetField() const {
  const float scale = ScreenUtil::screenScale();
  const Vector2 imageSize = UiRect::Of(*image).GetRect().Size() * scale;
  const float textHeight = UiRect::Of(distanceText->GetOwner()).GetRect().height * scale;
  const Vector2 screen = ScreenUtils::GetSize();
  return {imageSize.x / 2, 0, screen.x - imageSize.x, screen.y - imageSize.y - textHeight};
}

// To where the way from the middle of the screen to the goal leaves the field. Without such a way, as for a
// goal right behind the camera, it stays where it is.
void PosPointingArrow::MoveToEdge(const Rect& field, Vector3 goal) {
  const Vector2 middle = ScreenUtils::GetSize() / 2;
  const Vector2 end = middle + GeometryUtil::GetTargetVector(goal) * BeyondAnyScreen;
  const float right = field.x + field.width, top = field.y + field.height;
  const std::array<Vector2, 5> corners = {
      {{field.x, field.y}, {right, field.y}, {right, top}, {field.x, top}, {field.x, field.y}}};
  for (size_t i = 1; i < corners.size(); ++i) {
    if (const auto crossing = GeometryUtil::TryGetIntersection(middle, end, corners[i - 1], corners[i]))
      return MoveTo({crossing->x, crossing->y, 0});
  }
}
