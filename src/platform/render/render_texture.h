#pragma once

#include <cstddef>
#include <vector>

#include "platform/picture/pass.h"
#include "platform/render/texture.h"

namespace platform {
// Only stored: pictures always keep colours above 1.
enum class RenderFormat { Default, Bytes, HalfFloats };

// A texture that cameras draw into, and into which others are copied. It keeps the record of that, and is
// painted when a picture shows it. At first it is clear. Reading stops at its sides.
class RenderTexture final : public Texture {
 public:
  // Raises unless both sides are above 0.
  static Ref<RenderTexture> Create(int width, int height, int depthBits = 0,
                                   RenderFormat format = RenderFormat::Default);

  // Gives a texture for a short while. It is as new, though it may have been given back before.
  static Ref<RenderTexture> TakeTemporary(int width, int height, int depthBits = 0,
                                          RenderFormat format = RenderFormat::Default);
  // Raises unless it was taken.
  static void GiveBack(Ref<RenderTexture> temporary);
  // How many are out.
  static size_t CountTemporaries();

  // Over what is there, unless the pass clears all of it.
  void Draw(Pass pass);
  // Shows the source and nothing else, as this pass of the material's shader has it, which finds it under
  // "_MainTex". Without a material it stays as it is. While nobody wants pictures nothing is copied.
  void Copy(Texture& source, const Ref<Material>& material = nullptr, int shaderPass = 0);
  // Clear again.
  void Discard();

  const int depthBits;
  const RenderFormat format;

 private:
  RenderTexture(int width, int height, int depthBits, RenderFormat format);

  void Reset();
};

// Temporary textures that are given back with this.
class Temporaries {
 public:
  Temporaries() = default;
  ~Temporaries();
  Temporaries(const Temporaries&) = delete;

  // A side below 1 counts as 1.
  RenderTexture& Take(int width, int height, int depthBits = 0, RenderFormat format = RenderFormat::Default);

 private:
  std::vector<Ref<RenderTexture>> taken;
};
}  // namespace platform
