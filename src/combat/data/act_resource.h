#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct SkillEventData;

// Which assets characters and their skills need, by the paths under which the client loads them. Effects are
// those for the player's quality.
struct ACTResource {
  using Paths = std::vector<std::string>;

  // What all events of a skill need. An event that fails is logged, and the others follow.
  static Paths GetSkillResourcePaths(int32_t skillID);
  // What a look needs: the defaults of that class, and what the text names in their place.
  static Paths GetEquipResourcePaths(int32_t vocation, std::string_view equipInfo);

  // Adds what one event of a skill needs. For most kinds that is nothing.
  static void GetEventResources(const SkillEventData& eventData, Paths& pathList);
  // What one effect needs: a single path, or none.
  static Paths GetVisualFXResourcePaths(int32_t visualFXID);
  // Adds a path of the action data. An empty one is passed over.
  static void AddACTPathToPathList(std::string_view path, Paths& pathList);
};
