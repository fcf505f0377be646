#pragma once

#include <string>

#include "platform/render/asset.h"

namespace platform {
// A font as the description of an object writes it: {"name": "Body"}.
struct FontDescription {
  std::string name;
};

// A font keeps no glyphs: all fonts measure and look alike.
class Font final : public Asset {
 public:
  static Ref<Font> Create(std::string_view name) { return Store(std::unique_ptr<Font>(new Font(name))); }
  static Ref<Font> FromDescription(const FontDescription& description) { return Create(description.name); }

 private:
  explicit Font(std::string_view name) : Asset(name) {}
};
}  // namespace platform
