#pragma once

#include <string_view>
#include <vector>

#include "platform/render/material.h"
#include "platform/scene/component.h"
#include "platform/text/font_asset.h"
#include "platform/text/sprite_asset.h"

// The font set of rich texts. It is read from its template, so it has no life of its own.
class TMPAssets : public platform::Component {
 public:
  // Of those with this name the last one. Null without a name.
  platform::Ref<platform::Material> GetMaterial(std::string_view key) const;

  platform::Ref<platform::FontAsset> fontAsset;
  std::vector<platform::Ref<platform::Material>> fontMatrials;  // made for that font
  platform::Ref<platform::SpriteAsset> spriteAsset;
};
