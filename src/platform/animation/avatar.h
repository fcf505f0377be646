#pragma once

#include <string>

#include "platform/render/asset.h"

namespace platform {
struct AvatarDescription {
  std::string name;
};

// Names the skeletons to which a model's clips fit. Nothing checks that.
class Avatar final : public Asset {
 public:
  static Ref<Avatar> FromDescription(const AvatarDescription& description) {
    return Store(std::unique_ptr<Avatar>(new Avatar(description.name)));
  }

 private:
  explicit Avatar(std::string_view name) : Asset(name) {}
};
}  // namespace platform
