#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "platform/render/mesh.h"
#include "platform/scene/component.h"

// Meshes by name, for content that keeps them apart from their models.
class FakeFBX final : public platform::Component {
 public:
  // Null if there is none. Of two meshes with one key the later counts.
  platform::Ref<platform::Mesh> GetMesh(std::string_view key) const {
    for (size_t i = std::min(keys.size(), meshes.size()); i-- > 0;) {
      if (keys[i] == key) return meshes[i];
    }
    return nullptr;
  }

  std::vector<std::string> keys;
  std::vector<platform::Ref<platform::Mesh>> meshes;
};
