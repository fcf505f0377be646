#include "platform/script/binding.h"
#include "ui/models/model_container.h"
#include "ui/register_types.h"

void ui::RegisterModels(platform::TypeRegistry& types) {
  types.Add<ModelDragComponent, platform::Component>("ModelDragComponent")
      .Field("dragable", &ModelDragComponent::dragable)
      .Property("raycastTarget", &ModelDragComponent::TakesHits, &ModelDragComponent::SetTakesHits)
      .Method("SetModel", &ModelDragComponent::SetModel)
      .Method("Clear", [](ModelDragComponent& component) { component.SetModel(nullptr); });
}
