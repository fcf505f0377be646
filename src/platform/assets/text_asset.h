#pragma once

#include <string>
#include <string_view>

#include "platform/render/asset.h"

namespace platform {
// A text, or any other bytes.
class TextAsset final : public Asset {
 public:
  static Ref<TextAsset> Create(std::string bytes);

  const std::string& GetBytes() const { return bytes; }
  // The bytes without a byte order mark.
  std::string_view GetText() const;

 private:
  explicit TextAsset(std::string bytes);

  const std::string bytes;
};
}  // namespace platform
