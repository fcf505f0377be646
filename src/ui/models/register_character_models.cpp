#include "platform/script/binding.h"
#include "ui/models/actor_model_component.h"
#include "ui/register_types.h"

void ui::RegisterCharacterModels(platform::TypeRegistry& types) {
  types.Add<ActModelComponent, XContainer>("ActModelComponent")
      .Property("dragComponent", &ActModelComponent::GetDragComponent)
      .Method("SetDragable", &ActModelComponent::SetDragable)
      .Method("ClearModelGameObject", &ActModelComponent::ClearModelGameObject)
      .Method("SetStartSetting", &ActModelComponent::SetStartSetting)
      .Method("PlayFx", &ActModelComponent::PlayFx);
  types.Add<ActorModelComponent, ActModelComponent>("ActorModelComponent")
      .Method("LoadModel", &ActorModelComponent::LoadModel)
      .Method("LoadAvatarModel", &ActorModelComponent::LoadAvatarModel)
      .Method("LoadNpcModel", &ActorModelComponent::LoadNpcModel)
      .Method("Hide", &ActorModelComponent::Hide)
      .Method("Show", &ActorModelComponent::Show)
      .Method("HideFx", &ActorModelComponent::HideFx)
      .Method("ShowFx", &ActorModelComponent::ShowFx)
      .Method("HideParticle", &ActorModelComponent::HideParticle)
      .Method("ShowParticle", &ActorModelComponent::ShowParticle)
      .Method("SetNoAction", [](ActorModelComponent& part, bool isSo) { part.noAction = isSo; })
      .Method("SetNoWing", [](ActorModelComponent& part, bool isSo) { part.noWing = isSo; });
}
