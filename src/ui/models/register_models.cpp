#include "platform/script/binding.h"
#include "ui/models/equip_model_component.h"
#include "ui/register_types.h"

void ui::RegisterModels(platform::TypeRegistry& types) {
  types.Add<PathModelComponent, XContainer>("PathModelComponent")
      .Property("DragComponent", &PathModelComponent::GetDragComponent)
      .Method("SetDragable", &PathModelComponent::SetDragable)
      .Method("LoadModel", &PathModelComponent::LoadModel, PathModelComponent::Shown())
      .Method("ClearModelGameObject", &PathModelComponent::ClearModelGameObject)
      .Method("SetStartSetting", &PathModelComponent::SetStartSetting)
      .Method("PlayFx", &PathModelComponent::PlayFx);
  types.Add<EquipModelComponent, PathModelComponent>("EquipModelComponent")
      .Method("LoadEquipModel", &EquipModelComponent::LoadEquipModel)
      .Method("SetSelfRotate", &EquipModelComponent::SetSelfRotate)
      .Method("Show", &EquipModelComponent::Show)
      .Method("Hide", &EquipModelComponent::Hide);
}
