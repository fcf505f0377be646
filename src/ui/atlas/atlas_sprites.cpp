/*
 * Finds the sprites of an animation, hangs their atlas on an object, and places its image so that
 * a sprite without its clear rim still sits right in its frame. The image gives the template for
 * the sprite keys, and the table of GameAtlasUtils gives atlas, place and size.
 */
#include "ui/atlas/atlas_sprites.h"

#include <map>
#include <optional>

#include "foundation/log/logger_helper.h"

using namespace platform;

namespace ui {
namespace {
using SpriteParams = GameAtlasUtils::SpriteParams;

// The weak pointers let a list go with its last user. Its names stay as a key, and the next search
// for them fills the entry again. The image is not part of the key.
struct SharedSprites {
  std::map<std::vector<std::string>, std::weak_ptr<const std::vector<AtlasSprite>>> byNames;
};

std::optional<AtlasSprite> FindFrame(const std::string& name, const std::string& atlas,
                                     const ImageWrapper& image) {
  const SpriteParams* params = GameAtlasUtils::GetSpriteParams(name);
  if (!params) return std::nullopt;
  if (params->atlas != atlas) {
    LoggerHelper::Error(foundation::WithoutStack("Sprite [{0}] lies in {1}, and not in {2}"), name,
                        params->atlas, atlas);
    return std::nullopt;
  }
  const Ref<Sprite> sprite = GameAtlasUtils::GetSprite(name, image.spriteKeyTemplate);
  return sprite ? std::optional(AtlasSprite{sprite, params}) : std::nullopt;
}

// The list must have a name, as the first one decides which atlas counts. If that is unknown, the
// result is empty.
std::vector<AtlasSprite> FindFrames(const std::vector<std::string>& names, const ImageWrapper& image) {
  std::vector<AtlasSprite> sprites;
  const SpriteParams* first = GameAtlasUtils::GetSpriteParams(names.front());
  if (!first) return sprites;
  std::map<std::string, std::optional<AtlasSprite>> found;  // a name may come again and again
  for (const std::string& name : names) {
    // For a, a, b there are two look-ups but three sprites, and a name that fails is looked up
    // only once.
    const auto [place, isNew] = found.try_emplace(name);
    if (isNew) place->second = FindFrame(name, first->atlas, image);
    if (place->second) sprites.push_back(*place->second);
  }
  return sprites;
}
}  // namespace

ImageWrapper& HangAtlas(SceneObject& atlas, SceneObject& owner) {
  constexpr Vector2 UpperLeft{0, 1};
  atlas.SetParent(owner, Keep::Local);
  auto& image = atlas.Require<ImageWrapper>();
  UiRect& rect = image.GetUiRect();
  rect.SetAnchorMin(UpperLeft);
  rect.SetAnchorMax(UpperLeft);
  rect.SetPivot(UpperLeft);
  atlas.GetTransform().SetLocalPosition(Vector3::Zero);
  atlas.SetActive(true);
  return image;
}

void FrameArea::Place(const ImageWrapper& image, const SpriteParams& sprite) const {
  // In an area of 100 by 100, a frame of 200 by 200 gives a scale of 0.5. A sprite at (20, 40) of
  // size 80 by 60 then goes to (10, -20) with size 40 by 30. The y is subtracted because place
  // counts downwards. ReadSprite refuses frames without a size, so table rows never divide by zero
  // here.
  const Vector2 scale{size.x / sprite.frame.x, size.y / sprite.frame.y};
  const Vector2 place = Scale(scale, sprite.place);
  UiRect& rect = image.GetUiRect();
  rect.SetAnchoredPosition({corner.x + place.x, corner.y - place.y});
  rect.SetSizeDelta(Scale(scale, sprite.size));
}

AtlasSprites FindSprites(const std::vector<std::string>& names, const ImageWrapper& image) {
  auto& shared = Singleton<SharedSprites>().byNames[names];
  AtlasSprites sprites = shared.lock();
  if (!sprites) shared = sprites = std::make_shared<const std::vector<AtlasSprite>>(FindFrames(names, image));
  return sprites;
}
}  // namespace ui
