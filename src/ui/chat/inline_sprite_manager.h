#pragma once

#include <string>

#include "ui/chat/sprite_graphic.h"

// Lies on a text and draws the emoji for which that leaves room: <quad name=smile size=20 width=1 />. A name
// that the sprite asset lacks leaves its room empty.
class InlineSpriteManager final : public SpriteGraphic {
 public:
  std::string spriteAssetKey;  // empty once the asset is found

 protected:
  void OnEnabled() override;
  platform::Geometry MakeShape() const override;
};
