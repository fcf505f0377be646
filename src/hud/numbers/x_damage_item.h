#pragma once

#include "hud/numbers/x_image_float.h"

// One sprite of a number.
class XDamageItem final : public platform::Component {
 public:
  // False once a script has taken its image or its float away.
  bool IsWhole() const { return image && imageFloat; }
  // Shows it in its own size.
  void SetSprite(platform::Ref<platform::Sprite> sprite);
  float GetWidth() const { return size.x; }

  // Floats from that place, which lies at the fraction `pivot` of its width: below 0 and above 1 beside it.
  void Show(platform::Vector3 place, float pivot, const hud::FloatPath& path) const;
  bool IsShown() const { return imageFloat && imageFloat->isFloat; }
  void Hide() const;

 private:
  void OnCreated() override;

  platform::Ref<platform::Image> image;
  platform::Ref<XImageFloat> imageFloat;
  platform::Vector2 size;
};
