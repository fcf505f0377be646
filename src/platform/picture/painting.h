#pragma once

#include <memory>
#include <vector>

#include "platform/picture/pass.h"

namespace platform {
// What a render texture shows: the record of how it was drawn, until somebody looks.
class Painting final : public Still {
 public:
  // What a texture shows, if that is a painting and not yet painted; else null.
  static const Painting* Of(const std::shared_ptr<Still>& still);

  Painting(int width, int height, std::shared_ptr<Still> before)
      : width(width), height(height), before(std::move(before)) {}

  ~Painting() override;

  const Pixels& GetPixels() override;

  // Over what is there.
  void Add(Pass pass) { passes.push_back(std::move(pass)); }
  const std::vector<Pass>& GetPasses() const { return passes; }
  const std::shared_ptr<Still>& GetBefore() const { return before; }

  const int width;
  const int height;

 private:
  std::shared_ptr<Still> before;  // what lay there first; null if that cannot be seen
  std::vector<Pass> passes;       // both go when it is painted
  Pixels pixels;
};
}  // namespace platform
