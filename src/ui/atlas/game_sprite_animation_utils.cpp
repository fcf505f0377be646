#include "ui/atlas/game_sprite_animation_utils.h"

#include <utility>

#include "ui/atlas/game_atlas_utils.h"
#include "ui/atlas/sprite_player.h"

using namespace platform;

Ref<SceneObject> GameSpriteAnimationUtils::AddAnimation(SceneObject& parent,
                                                        std::vector<std::string> spriteNameList, float width,
                                                        float height) {
  if (spriteNameList.empty()) throw Error("an animation needs a sprite");
  if (spriteNameList.front().empty()) return nullptr;
  GameAtlasUtils::Init();
  const Ref<SceneObject> holder = SceneObject::Create(HOLDER_NAME, parent);
  UiRect& rect = UiRect::Of(*holder);
  rect.SetAnchorMin({0, 1});
  rect.SetAnchorMax({0, 1});
  rect.SetPivot({0, 1});
  rect.SetSizeDelta({width, height});
  holder->GetTransform().SetLocalPosition(Vector3::Zero);
  holder->Add<SpritePlayer>()->spriteNameList = std::move(spriteNameList);
  return holder;
}

void GameSpriteAnimationUtils::SetSpritePlayerAnimation(const SceneObject& holder, bool animation) {
  if (const Ref<SpritePlayer> player = holder.Get<SpritePlayer>()) player->isAnimation = animation;
}
