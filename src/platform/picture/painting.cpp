#include "platform/picture/painting.h"

#include <utility>

namespace platform {
const Painting* Painting::Of(const std::shared_ptr<Still>& still) {
  const auto* painting = dynamic_cast<const Painting*>(still.get());
  return painting && !painting->passes.empty() ? painting : nullptr;
}

const Pixels& Painting::GetPixels() {
  if (passes.empty()) return pixels;
  const std::vector<Pass> record = std::exchange(passes, {});
  Pixels ground(width, height);
  if (const std::shared_ptr<Still> below = std::exchange(before, nullptr)) {
    const Pixels& old = below->GetPixels();
    if (old.width == width && old.height == height) ground = old;
  }
  pixels = Paint(record, std::move(ground));
  return pixels;
}
}  // namespace platform
