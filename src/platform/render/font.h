#pragma once

#include "platform/render/asset.h"

namespace platform {
// A font keeps no glyphs: all fonts measure and look alike.
class Font final : public Asset {
 public:
  static Ref<Font> Create(std::string_view name) { return Store(std::unique_ptr<Font>(new Font(name))); }

 private:
  explicit Font(std::string_view name) : Asset(name) {}
};
}  // namespace platform
