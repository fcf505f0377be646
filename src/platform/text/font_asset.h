#pragma once

#include "platform/render/font.h"

namespace platform {
// The font of a rich text. Like all fonts it keeps no letters.
class FontAsset final : public Asset {
 public:
  static Ref<FontAsset> Create(std::string_view name) {
    return Store(std::unique_ptr<FontAsset>(new FontAsset(name)));
  }
  static Ref<FontAsset> FromDescription(const FontDescription& description) {
    return Create(description.name);
  }

 private:
  explicit FontAsset(std::string_view name) : Asset(name) {}
};
}  // namespace platform
