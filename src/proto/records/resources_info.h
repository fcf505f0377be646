/*
 * These records hold an index of packed resources, where each entry is found by a text key.
 * ResourcesInfo is the root, and its maps lead to asset paths, to the dependences of prefabs and
 * other assets, and to textures with their sprites. The numbers in PROTO_FIELD tell the members of
 * a record apart, so stored data depends on them as well as on the types.
 */
#pragma once

#include "proto/codec/record.h"

namespace platform {
struct Type;
}

PROTO_ENUM(FatObjectType, UIPrefab = 1, CharacterPrefab = 2, SceneObjectPrefab = 3, MaterialAsset = 4,
           AnimatorAsset = 5, RuntimeAnimationControllerAsset = 6);

// The names of assets of one class.
struct AssetGroup {
  PROTO_RECORD(AssetGroup);
  PROTO_FIELD(1, const platform::Type*, AssetType);  // a class of the type registry
  PROTO_FIELD(2, std::vector<std::string>, Objects);
};

// An asset, with those that it depends on.
struct FatObject {
  PROTO_RECORD(FatObject);
  PROTO_FIELD(1, FatObjectType, ObjectType);  // 0, which is no member, until one is set
  PROTO_FIELD(2, std::vector<AssetGroup>, Dependences);
};

struct VornUIRect {
  PROTO_RECORD(VornUIRect);
  PROTO_FIELD(1, float, x);
  PROTO_FIELD(2, float, y);
  // Height is numbered before width, so a list of values in member order reads x, y, height,
  // width.
  PROTO_FIELD(3, float, height);
  PROTO_FIELD(4, float, width);
};

struct VornUIBorder {
  PROTO_RECORD(VornUIBorder);
  PROTO_FIELD(1, float, x);
  PROTO_FIELD(2, float, y);
  PROTO_FIELD(3, float, z);
  PROTO_FIELD(4, float, w);
};

struct VornUIPivot {
  PROTO_RECORD(VornUIPivot);
  PROTO_FIELD(1, float, x);
  PROTO_FIELD(2, float, y);
};

struct VornSpriteInfo {
  PROTO_RECORD(VornSpriteInfo);
  PROTO_FIELD(1, std::optional<VornUIRect>, rect);
  PROTO_FIELD(2, std::optional<VornUIBorder>, border);
  PROTO_FIELD(3, std::optional<VornUIPivot>, pivot);
  PROTO_FIELD(4, proto::NullableText, name);
};

struct VornTextureInfo {
  PROTO_RECORD(VornTextureInfo);
  PROTO_FIELD(1, proto::NullableText, name);
  PROTO_FIELD(2, uint32_t, extrude);
  PROTO_FIELD(3, int32_t, meshType);
  PROTO_FIELD(4, float, pixelsToUnits);
  // The value is optional, so a sprite's key can be there without its info.
  PROTO_FIELD(5, proto::TextMap<std::optional<VornSpriteInfo>>, sprites);
};

// The index of packed resources, all by name.
struct ResourcesInfo {
  PROTO_RECORD(ResourcesInfo);
  PROTO_FIELD(1, proto::TextMap<proto::NullableText>, AssetName2Path);
  PROTO_FIELD(2, proto::TextMap<std::optional<FatObject>>, FatObjects);
  // Plain lists of names, without the grouping by class that FatObject::Dependences has.
  PROTO_FIELD(3, proto::TextMap<std::vector<std::string>>, FatObjectPrebuiltDependences);
  PROTO_FIELD(4, proto::TextMap<std::optional<VornTextureInfo>>, VornTextureInfos);
};
