#pragma once

#include <string>

#include "platform/render/asset.h"

namespace platform {
struct AvatarDescription {
  std::string name;
};

// Says to which skeletons a model's clips fit. So far it only has a name.
class Avatar final : public Asset {
 public:
  static Ref<Avatar> FromDescription(const AvatarDescription& description) {
    return Store(std::unique_ptr<Avatar>(new Avatar(description.name)));
  }

 private:
  explicit Avatar(std::string_view name) : Asset(name) {}
};
}  // namespace platform
