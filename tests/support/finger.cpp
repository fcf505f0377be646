#include "support/finger.h"

#include "platform/input/touches.h"
#include "platform/scene/frame.h"
#include "platform/ui/ui_rect.h"

namespace test {
using namespace platform;

void Tap(Ref<SceneObject> object) {
  const std::array corners = UiRect::Of(*object).GetWorldCorners();
  const Vector3 middle = (corners[0] + corners[2]) / 2;
  Touches::Instance().Press(0, {middle.x, middle.y});
  Frame::Step(0);
  Touches::Instance().Release(0);
  Frame::Step(0);
}
}  // namespace test
