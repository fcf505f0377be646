#include "hud/models/player_model_component.h"
#include "hud/models/x_screen_shot.h"
#include "hud/register_types.h"
#include "platform/script/binding.h"

void hud::RegisterModels(platform::TypeRegistry& types) {
  types.Add<XScreenShot, XContainer>("XScreenShot")
      .Method("Play", &XScreenShot::Play)
      .Method("Stop", &XScreenShot::Stop);
  types.Add<PlayerModelComponent, XContainer>("PlayerModelComponent")
      .Property("dragComponent", &PlayerModelComponent::GetDragComponent)
      .Method("SetDragable", &PlayerModelComponent::SetDragable)
      .Method("SetStartSetting", &PlayerModelComponent::SetStartSetting)
      .Method("PlayFx", &PlayerModelComponent::PlayFx)
      .Method("Hide", &PlayerModelComponent::Hide)
      .Method("Show", &PlayerModelComponent::Show)
      .Method("HideFx", &PlayerModelComponent::HideFx)
      .Method("ShowFx", &PlayerModelComponent::ShowFx);
}
