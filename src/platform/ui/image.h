#pragma once

#include <cstdint>

#include "platform/render/sprite.h"
#include "platform/ui/graphic.h"
#include "platform/ui/layout/layout_source.h"

namespace platform {
enum class ImageType { Simple, Sliced, Tiled, Filled };

// Shows a sprite, or without one its plain colour.
class Image : public Graphic, public LayoutSource {
 public:
  Ref<Sprite> GetSprite() const { return sprite; }
  void SetSprite(Ref<Sprite> value);

  ImageType GetType() const { return type; }
  void SetType(ImageType value) { ChangeShape(type, value); }

  // How much of a filled image shows, clamped to 0..1, and the side from which it fills: the right one if
  // that is 1, else the left one.
  float GetFillAmount() const { return fillAmount; }
  void SetFillAmount(float value);
  int32_t GetFillOrigin() const { return fillOrigin; }
  void SetFillOrigin(int32_t value) { ChangeLook(fillOrigin, value); }

  // Whether it keeps the proportions of the sprite, unless it is sliced or tiled.
  bool PreservesAspect() const { return preservesAspect; }
  void SetPreservesAspect(bool on) { ChangeLook(preservesAspect, on); }

  Ref<Texture> GetTexture() const override;

  // The pixels of the sprite; zero without one.
  Vector2 GetPreferredSize() const { return sprite ? sprite->cut.rect.Size() : Vector2(); }
  // Layouts hear of that size unless the type fits the sprite to any.
  LayoutSize MeasureLayout(LayoutAxis axis) override;
  // Gives the rectangle that size for good: its anchors come together. Does nothing without a sprite.
  void SetNativeSize();

 protected:
  // That of the state which a control shows by the image, or its own.
  Ref<Sprite> GetShownSprite() const;
  // The sprite as the type cuts it. Nothing if the rectangle is empty.
  Geometry MakeShape() const override;

 private:
  Ref<Sprite> sprite;
  ImageType type = ImageType::Simple;
  float fillAmount = 1;
  int32_t fillOrigin = 0;
  bool preservesAspect = false;
};
}  // namespace platform
