#include "platform/picture/painting.h"

#include <algorithm>
#include <utility>

#include "platform/core/singleton.h"

namespace platform {
namespace {
// The pixels of paintings that have ended, for new ones. To get as much memory from the system takes a third
// of the time of a picture with effects.
struct Leftovers {
  static constexpr size_t Most = 32;  // more than one picture needs

  Pixels TakeClear(int width, int height) {
    const auto fits = [&](const Pixels& old) { return old.width == width && old.height == height; };
    const auto found = std::ranges::find_if(all, fits);
    if (found == all.end()) return Pixels(width, height);
    Pixels pixels = std::move(*found);
    all.erase(found);
    std::ranges::fill(pixels.all, Color::Clear);
    return pixels;
  }
  void Keep(Pixels pixels) {
    if (all.size() == Most) all.erase(all.begin());
    all.push_back(std::move(pixels));
  }

  std::vector<Pixels> all;
};
}  // namespace

const Painting* Painting::Of(const std::shared_ptr<Still>& still) {
  const auto* painting = dynamic_cast<const Painting*>(still.get());
  return painting && !painting->passes.empty() ? painting : nullptr;
}

Painting::~Painting() {
  if (!pixels.all.empty()) Singleton<Leftovers>().Keep(std::move(pixels));
}

const Pixels& Painting::GetPixels() {
  if (passes.empty()) return pixels;
  const std::vector<Pass> record = std::exchange(passes, {});
  Pixels ground = Singleton<Leftovers>().TakeClear(width, height);
  if (const std::shared_ptr<Still> below = std::exchange(before, nullptr)) {
    const Pixels& old = below->GetPixels();
    if (old.width == width && old.height == height) ground = old;
  }
  pixels = Paint(record, std::move(ground));
  return pixels;
}
}  // namespace platform
