#include "hud/models/player_model_component.h"

#include "world/entity/entity_player.h"
#include "world/player/player_skill_preview_manager.h"

using namespace platform;

void PlayerModelComponent::SetStartSetting(Vector3 position, Vector3 euler, float scale) {
  const Ref<EntityCreature> copy = EntityPlayer::Shared().ShowPlayer;
  if (!copy || !copy->actor) return;
  PlayerSkillPreviewManager::GetInstance().ResetSkillShowAvater();
  SceneObject& character = copy->actor->GetOwner();
  Present(character, PlaceCharacter({position, euler, scale}, character));
}
