/*
 * Plays a list of sprites on an atlas that it hangs on its owner. Play waits for the atlas table,
 * AskForAtlas then gets the atlas of the first sprite from the pool, and TakeAtlas hands the names
 * to a proxy on it. Whether it plays is kept here as well, so SetAnimation also counts before
 * there is a proxy.
 */
#include "ui/atlas/sprite_player.h"

#include <utility>

#include "resource/pool/object_pool.h"
#include "ui/atlas/game_sprite_animation_utils.h"

using namespace platform;

void SpritePlayer::Play(std::vector<std::string> names) {
  // The names are stored first, because WhenLoaded may call AskForAtlas at once, and that reads
  // them.
  spriteNameList = std::move(names);
  GameAtlasUtils::WhenLoaded(Action<>::Of<&SpritePlayer::AskForAtlas>(this));
}

void SpritePlayer::SetAnimation(bool on) {
  isAnimation = on;
  if (proxy) proxy->isAnimation = on;
}

void SpritePlayer::AskForAtlas() {
  const auto* first = GameAtlasUtils::GetSpriteParams(spriteNameList.front());
  if (!first) return;
  ObjectPool& pool = ObjectPool::Instance();
  pool.GetGameObject(pool.GetResMapping(first->atlas),
                     ObjectPool::GameObjectAction::Of<&SpritePlayer::TakeAtlas>(this));
}

// Without a sprite the image would be a white area.
void SpritePlayer::TakeAtlas(Ref<SceneObject> atlas) {
  if (!atlas) return;
  ImageWrapper& image = ui::HangAtlas(*atlas, GetOwner());
  image.takesHits = false;
  atlas->GetTransform().SetLocalScale(Vector3::One);
  Color color = image.GetColor();
  color.a = 1;
  image.SetColor(color);
  proxy = GameSpriteAnimationUtils::GetSpritesProxy<XIconAnimProxy>(
      *atlas, spriteNameList, {UiRect::Of(GetOwner()).GetRect().Size()});
  proxy->isAnimation = isAnimation;
  atlas->SetActive(proxy->HasSprites());
  if (proxy->HasSprites()) proxy->ShowNext();
}
