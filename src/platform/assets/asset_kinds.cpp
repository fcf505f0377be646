/*
 * Turns stored blobs into live objects through one table, which maps the kind name in a bundle to
 * the function that makes such an object. `Bundle` looks up the kinds while it opens, keeps a
 * pointer to each row and calls the maker at first need. A maker may give null for a record that
 * does not fit, which `Bundle::Load` reports as damage. The functions at the end treat assets and
 * templates alike, going from a transform to the object that owns it.
 */
#include "platform/assets/asset_kinds.h"

#include "platform/animation/animator_controller.h"
#include "platform/animation/avatar.h"
#include "platform/assets/text_asset.h"
#include "platform/data/json.h"
#include "platform/media/audio_clip.h"
#include "platform/render/font.h"
#include "platform/render/material.h"
#include "platform/render/mesh.h"
#include "platform/render/sprite.h"
#include "platform/scene/description.h"
#include "platform/text/sprite_asset.h"
#include "platform/types/conversion.h"

namespace platform {
namespace {
Ref<Object> MakeText(const StoredAsset& text) { return TextAsset::Create(std::string(text.blob.view)); }

// The blob is not read. The empty name is replaced by the `Rename` in `Bundle::Load`.
Ref<Object> MakeFont(const StoredAsset&) { return Font::Create(""); }

Ref<Object> MakePicture(const StoredAsset& picture) { return Texture::FromImage(picture.blob); }

Ref<Object> MakeTree(const StoredAsset& tree) { return MakeTemplate(tree.blob.view, tree.name); }

Ref<Object> MakeTransform(const StoredAsset& tree) {
  return MakeTemplate(tree.blob.view, tree.name)->GetTransform();
}

// Both types are deduced from `make`, so the parameter of `FromDescription` decides which record
// the JSON has to fit.
template <class T, class Description>
Ref<Object> Describe(std::string_view blob, Ref<T> (*make)(const Description&)) {
  const std::optional<Description> description = FromValue<Description>(ParseJson(blob));
  return description ? make(*description) : nullptr;
}

// Makes an asset whose blob is the record by which descriptions write it in place.
template <class T> Ref<Object> MakeDescribed(const StoredAsset& described) {
  return Describe(described.blob.view, &T::FromDescription);
}

// The record names its texture instead of holding it, so making the sprite may first load that
// texture from the same bundle.
Ref<Object> MakeSharedSprite(const StoredAsset& sprite) {
  const auto description = FromValue<SharedSpriteDescription>(ParseJson(sprite.blob.view));
  return description ? Sprite::Create(sprite.findTexture(description->texture), description->cut) : nullptr;
}

Ref<Object> MakeSpriteAsset(const StoredAsset& asset) {
  const auto stored = FromValue<StoredSpriteAsset>(ParseJson(asset.blob.view));
  return stored ? SpriteAsset::Cut(asset.findTexture(stored->texSource), stored->listSpriteInfor) : nullptr;
}

// Bundles store these names, so changing one makes `Named` raise for bundles already written.
// "texture" is also compared literally in `Bundle::Load`; a "cube texture" is therefore not found
// as the texture of a sprite.
constexpr AssetKind Kinds[] = {
    {"text", MakeText},
    {"texture", MakePicture},
    {"template", MakeTree},
    {"transform", MakeTransform},
    {"mesh", MakeDescribed<Mesh>},
    {"material", MakeDescribed<Material>},
    {"cube texture", MakeDescribed<Texture>},
    {"sprite", MakeDescribed<Sprite>},
    {"shared sprite", MakeSharedSprite},
    {"sprite asset", MakeSpriteAsset},
    {"clip", MakeDescribed<AnimationClip>},
    {"controller", MakeDescribed<AnimatorController>},
    {"avatar", MakeDescribed<Avatar>},
    {"shader", MakeDescribed<Shader>},
    {"sound", MakeDescribed<AudioClip>},
    {"font", MakeFont},
    {"scene", nullptr},
};
}  // namespace

const AssetKind& AssetKind::Named(std::string_view name) {
  for (const AssetKind& kind : Kinds) {
    // The reference is to a row of the static table, so a bundle can keep its address.
    if (kind.name == name) return kind;
  }
  throw Error("{:?} is no kind of asset", name);
}

namespace {
// Null for an asset.
Ref<SceneObject> TemplateOf(Ref<Object> stored) {
  const Ref<Transform> transform = stored.As<Transform>();
  return transform ? Ref(transform->GetOwner()) : stored.As<SceneObject>();
}
}  // namespace

std::string NameOf(Ref<Object> stored) {
  const Ref<Asset> asset = stored.As<Asset>();
  return asset ? asset->name : TemplateOf(stored)->GetName();
}

void Rename(Ref<Object> stored, std::string_view name) {
  if (const Ref<Asset> asset = stored.As<Asset>()) {
    asset->name = name;
  } else {
    TemplateOf(stored)->SetName(name);
  }
}

void DestroyStored(Ref<Object> stored) {
  // For an asset the second call gets null, for a template or a transform the first.
  DestroyNow(stored.As<Asset>());
  DestroyNow(TemplateOf(stored));
}
}  // namespace platform
