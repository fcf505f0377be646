#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/not_built.h"

// Which assets characters and their skills need.
struct ACTResource {
  static std::vector<std::string> GetSkillResourcePaths(int32_t /*skillID*/) {
    throw platform::NotBuilt("ACTResource.GetSkillResourcePaths");
  }
  static std::vector<std::string> GetEquipResourcePaths(int32_t /*vocation*/,
                                                        std::string_view /*equipInfo*/) {
    throw platform::NotBuilt("ACTResource.GetEquipResourcePaths");
  }
};
