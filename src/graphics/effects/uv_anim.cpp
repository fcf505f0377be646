/*
 * Adds to the offset each frame, even while there is no material, and hands the sum to the
 * material.
 */
#include "graphics/effects/uv_anim.h"

#include "foundation/text/a10001.h"
#include "platform/core/clock.h"

using namespace platform;

namespace {
struct ScrolledProperty : foundation::Names<ScrolledProperty> {
  const std::string _MainTex = Text(670);
};

constexpr float LongestWay = 64;  // textures to the right, after which it begins anew
}  // namespace

void UVAnim::OnFrame() {
  dir += Direction * (speed * Clock::Delta());
  if (const Ref<Material> material = GetMaterial())
    material->SetTextureOffset(ScrolledProperty::Instance()._MainTex, dir);
  // Beginning anew shows from the next frame on, since the offset of this one is already handed
  // over.
  if (dir.x > LongestWay) dir = {};
}
