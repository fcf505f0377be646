/*
 * Stretches the chosen window of a texture over the whole rectangle, and marks everything dirty
 * only for a different texture.
 */
#include "platform/ui/raw_image.h"

#include <utility>

#include "platform/ui/quad.h"

namespace platform {
void RawImage::SetTexture(Ref<Texture> value) {
  if (std::exchange(texture, value) != value) SetAllDirty();
}

Geometry RawImage::MakeShape() const { return MakeQuad(GetUiRect().GetRect(), window, GetColor()); }
}  // namespace platform
