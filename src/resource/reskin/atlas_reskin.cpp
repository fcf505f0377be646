#include "resource/reskin/atlas_reskin.h"

#include "foundation/text/a10001.h"
#include "foundation/text/text_utils.h"
#include "platform/core/engine_log.h"
#include "platform/core/waits.h"
#include "platform/net/web_request.h"
#include "platform/render/sprite.h"
#include "resource/loader/shipped_url.h"
#include "resource/reskin/ios_vest_setting.h"
#include "resource/reskin/sockpuppet_loader.h"

using namespace platform;
using foundation::LowerCased;

namespace {
struct ReskinFolders : foundation::Names<ReskinFolders> {
  const std::string SingleSprites = Text(110033);
};

constexpr std::string_view PictureSuffix = ".png";

std::string UrlOfSingle(std::string_view sprite) {
  const std::string name = LowerCased(sprite).append(PictureSuffix);
  return ShippedUrl(SockpuppetLoader::Instance().GetSingleSpriteName(name),
                    ReskinFolders::Instance().SingleSprites);
}

bool IsSingle(std::string_view sprite, std::string_view physicalPath) {
  const std::string* atlas = IOSVestSetting::Instance().SingleSpriteNames.Find(sprite);
  return atlas && *atlas == physicalPath;
}

// Null if there is no such picture.
Routine<Ref<Texture>> FetchPicture(std::string url) {
  const auto request = WebRequest::Get(url);
  if (!co_await Done(request)) co_return nullptr;
  if (!request->GetError().empty()) co_return nullptr;
  co_return request->GetTexture();
}

// Null if the picture is too small.
Ref<Sprite> CutAgain(const Sprite& sprite, Ref<Texture> picture, Vector2 corner) {
  SpriteCut cut = sprite.cut;
  cut.rect.x = corner.x;
  cut.rect.y = corner.y;
  Ref<Sprite> other;
  RunLogged([&] { return "the picture for sprite " + sprite.name; },
            [&] {
              other = Sprite::Create(picture, cut);
              other->name = sprite.name;
            });
  return other;
}

// Null if there is no picture for this sprite alone.
Routine<Ref<Sprite>> FetchSingle(Ref<Sprite> sprite) {
  std::string url;
  RunLogged("the picture for a sprite", [&] { url = UrlOfSingle(sprite->name); });
  if (url.empty()) co_return nullptr;
  const Ref<Texture> picture = co_await FetchPicture(url);
  if (!picture) co_return nullptr;
  const Ref<Sprite> single = CutAgain(*sprite, picture, {});
  if (single) {
    single->hideFlags = IOSVestSetting::HiddenInInspector;
  } else {
    DestroyNow(picture);
  }
  co_return single;
}

// The new form of a sprite, or of an alpha texture, which the new atlas needs no more. Null for all else.
Ref<Object> ShownBy(Ref<Texture> atlas, Ref<Object> object) {
  if (const Ref<Sprite> sprite = object.As<Sprite>()) return CutAgain(*sprite, atlas, sprite->cut.rect.Min());
  const Ref<Texture> texture = object.As<Texture>();
  if (!texture || texture->kind != TextureKind::Flat || !texture->name.ends_with("_alpha")) return nullptr;
  const Ref<Texture> opaque = Texture::Create(1, 1);
  opaque->name = texture->name;
  return opaque;
}
}  // namespace

bool IsReskinnedAtlas(std::string_view physicalPath) {
  return IOSVestSetting::Instance().ForIOSVest &&
         (physicalPath.starts_with("GUI$") || physicalPath.starts_with("Atlas$"));
}

Routine<ReskinnedAtlas> ReskinAtlas(std::string physicalPath, ReskinnedAtlas::Objects objects) {
  ReskinnedAtlas result;
  const std::string atlasUrl = ShippedUrl(LowerCased(physicalPath).append(PictureSuffix));
  const Ref<Texture> atlas = co_await FetchPicture(atlasUrl);
  if (atlas) result.leftOver.push_back(atlas);

  for (const Ref<Object>& object : objects) {
    const Ref<Sprite> sprite = object.As<Sprite>();
    Ref<Object> other;
    if (atlas) {
      other = ShownBy(atlas, object);
    } else if (sprite && IsSingle(sprite->name, physicalPath)) {
      const Ref<Sprite> single = co_await FetchSingle(sprite);
      if (single) result.leftOver.push_back(single->texture);
      other = single;
    }
    if (other) result.leftOver.push_back(object);
    result.objects.push_back(other ? other : object);
  }
  co_return result;
}
