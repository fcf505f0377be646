#pragma once

#include "platform/math/rect.h"
#include "platform/ui/graphic.h"

namespace platform {
// Shows a part of any texture, as of one into which a camera draws. Without one it is a plain colour.
class RawImage : public Graphic {
 public:
  Ref<Texture> GetTexture() const override { return texture; }
  void SetTexture(Ref<Texture> value);

  // The part that shows, as fractions of the texture.
  Rect GetWindow() const { return window; }
  void SetWindow(Rect value) { ChangeLook(window, value); }

 protected:
  Geometry MakeShape() const override;

 private:
  Ref<Texture> texture;
  Rect window{0, 0, 1, 1};
};
}  // namespace platform
