#include "ui/widgets/x_ui_line.h"

#include <cmath>

#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "platform/math/scalar.h"
#include "platform/ui/ui_rect.h"

using namespace platform;

namespace {
struct LineNames : foundation::Names<LineNames> {
  const std::string Image_Line = Text(20235);
};
}  // namespace

void XUILine::ConnectByTwoVertice(float x1, float y1, float x2, float y2) {
  SetLineWidth(Distance(Vector2{x1, y1}, Vector2{x2, y2}));
  SetRotation(CalulateXYAnagle(x1, y1, x2, y2));
  UiRect::Of(GetOwner()).SetAnchoredPosition({x1, y1});
}

void XUILine::SetLineWidth(float length) {
  const std::string& name = LineNames::Instance().Image_Line;
  const Ref<SceneObject> image = GetChild(name);
  if (!image) return LoggerHelper::Error(foundation::WithoutStack("{0} has no child {1}"), Describe(), name);
  UiRect& rect = UiRect::Of(*image);
  rect.SetSize({length, rect.GetRect().Size().y});
}

void XUILine::SetRotation(float degrees) { GetTransform().SetEulerAngles({0, 0, degrees}); }

float XUILine::CalulateXYAnagle(float x1, float y1, float x2, float y2) {
  const double x = x2 - x1, y = y2 - y1;
  if (x == 0 && y == 0) return 90;
  const auto angle = static_cast<float>(std::atan2(y, x) * DegreesPerRadian);
  return angle < 180 ? angle : -180;
}
