#include "ui/widgets/model_turning.h"

#include "foundation/text/a10001.h"
#include "platform/scene/scene_object.h"
#include "ui/widgets/x_button_hit_area.h"

using namespace platform;

namespace {
constexpr float DegreesPerPixel = -720.0f / 500;

struct ModelTurningNames : foundation::Names<ModelTurningNames> {
  const std::string TouchArea = Text(20131);
};
}  // namespace

bool ui::OpenTouchArea(const SceneObject& widget) {
  const Ref<SceneObject> area = widget.FindChild(ModelTurningNames::Instance().TouchArea);
  if (area) area->GetOrAdd<XButtonHitArea>();
  return bool(area);
}

void ui::TurnModel(Ref<Transform> model, const Pointer& pointer) {
  if (model) model->Rotate({0, pointer.movement.x * DegreesPerPixel, 0});
}
