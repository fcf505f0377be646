#include "ui/atlas/sprite_player.h"

#include <map>

#include "foundation/log/logger_helper.h"
#include "resource/mapping/resource_mapping_manager.h"
#include "resource/pool/object_pool.h"
#include "ui/atlas/game_atlas_utils.h"

using namespace platform;

void SpritePlayer::OnFrame() {
  if (!isAtlasAsked && !spriteNameList.empty() && GameAtlasUtils::IsLoaded()) AskForAtlas();
  if (!isAnimation || pictures.empty() || !image) return;
  Show(pictures[spriteIndex]);
  spriteIndex = (spriteIndex + 1) % pictures.size();
}

void SpritePlayer::AskForAtlas() {
  isAtlasAsked = true;
  const auto* first = GameAtlasUtils::GetSpriteParams(spriteNameList.front());
  if (!first) return;
  ObjectPool::Instance().GetGameObject(ResourceMappingManager::GetResMapping(first->atlas),
                                       ObjectPool::GameObjectAction::Of<&SpritePlayer::TakeAtlas>(this));
}

// Without a sprite the image would be a white area.
void SpritePlayer::TakeAtlas(Ref<SceneObject> atlas) {
  if (!atlas) return;
  atlas->SetParent(GetOwner(), Keep::Local);
  image = atlas->Require<ImageWrapper>();
  FindPictures();
  atlas->SetActive(!pictures.empty());
  if (pictures.empty()) return;
  atlas->GetTransform().SetLocalPosition(Vector3::Zero);
  atlas->GetTransform().SetLocalScale(Vector3::One);
  image->GetUiRect().FillParent();
  image->takesHits = false;
  Color color = image->GetColor();
  color.a = 1;
  image->SetColor(color);
  Show(pictures.front());
}

void SpritePlayer::FindPictures() {
  const std::string& atlas = GameAtlasUtils::GetSpriteParams(spriteNameList.front())->atlas;
  std::map<std::string, std::optional<Picture>> found;  // a name may come again and again
  for (const std::string& spriteName : spriteNameList) {
    const auto [place, isNew] = found.try_emplace(spriteName);
    if (isNew) place->second = FindPicture(spriteName, atlas);
    if (place->second) pictures.push_back(*place->second);
  }
}

std::optional<SpritePlayer::Picture> SpritePlayer::FindPicture(const std::string& spriteName,
                                                               std::string_view atlas) const {
  const auto* params = GameAtlasUtils::GetSpriteParams(spriteName);
  if (!params) return std::nullopt;
  if (params->atlas != atlas) {
    LoggerHelper::Error(foundation::WithoutStack("Sprite [{0}] lies in {1}, and not in {2}"), spriteName,
                        params->atlas, atlas);
    return std::nullopt;
  }
  const std::string& key = GameAtlasUtils::GetSpriteKeyByName(spriteName, image->spriteKeyTemplate);
  const Ref<Sprite> sprite = ObjectPool::Instance().GetAssemblyObject(key).As<Sprite>();
  if (!sprite) return std::nullopt;
  const auto& [path, place, size, frame] = *params;
  const float left = place.x / frame.x, top = 1 - place.y / frame.y;
  return Picture{sprite, {left, top - size.y / frame.y}, {left + size.x / frame.x, top}};
}

void SpritePlayer::Show(const Picture& picture) const {
  UiRect& rect = image->GetUiRect();
  rect.SetAnchorMin(picture.lowerLeft);
  rect.SetAnchorMax(picture.upperRight);
  image->SetSprite(picture.sprite);
}
