#pragma once

#include <cstddef>
#include <optional>

#include "platform/picture/pass.h"
#include "platform/render/texture.h"

namespace platform {
// Only stored: pictures always keep colours above 1.
enum class RenderFormat { Default, Bytes, HalfFloats };

// What cameras draw into. It keeps the record, and is painted when a picture shows it. At first it is clear.
class RenderTexture final : public Texture {
 public:
  // Raises unless both sides are above 0.
  static Ref<RenderTexture> Create(int width, int height, int depthBits = 0,
                                   RenderFormat format = RenderFormat::Default);

  // One for a short while: as new, though it may have been given back before.
  static Ref<RenderTexture> TakeTemporary(int width, int height, int depthBits = 0,
                                          RenderFormat format = RenderFormat::Default);
  // Raises unless it was taken.
  static void GiveBack(Ref<RenderTexture> temporary);
  // How many are out.
  static size_t CountTemporaries();

  // Over what is there, unless the pass clears all of it. Other render textures count as they are when it is
  // painted, so who is about to change one of those paints it first, with `GetPixels`.
  void Draw(Pass pass);
  const Pixels& GetPixels() override;

  const int depthBits;
  const RenderFormat format;

 private:
  RenderTexture(int width, int height, int depthBits, RenderFormat format);

  void Reset();

  std::optional<Pass> pass;  // what was drawn last
  bool isPainted = true;
};
}  // namespace platform
