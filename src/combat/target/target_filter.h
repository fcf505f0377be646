#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "platform/data/ordered_map.h"

class EntityCreature;

// Whom a skill is for, as seen from its caster.
enum class TargetType : int32_t {
  None,  // nobody, whatever else there is
  Enemy,
  Friend,
  MySelf,
  Assign,  // whom somebody has named
  Caller,  // who left that trap, or threw that thing
};

// A rule that tells which target comes first. Its arguments stand in brackets.
enum class TargetFilterType : int32_t {
  MinAngle,  // the one for whom the caster turns least
  Closest,
  HaveBuffer,     // only those who have the buff [id]
  RangeAndAngle,  // the nearest, but first of those within [centimetres * degrees, degrees]
  Random,
  Farthest,
  EntityType,  // nobody for an empty list, else everybody
};

// Chooses the targets of a skill from those whom it reaches. `found` is replaced, and is another list than
// `candidates`.
class TargetFilter {
 public:
  using Ids = std::vector<uint32_t>;
  using Numbers = std::vector<int32_t>;
  using Arguments = platform::OrderedMap<int32_t, Numbers>;

  // The candidates who can be hit and are of one of these types, a `TargetType`. The second form also leaves
  // out those who can't be searched. `assignedId` is whom somebody has named, or 0.
  static void GetCreaturesByTargetType(Ids& found, const EntityCreature& caster, const Ids& candidates,
                                       const Numbers& targetTypes, uint32_t assignedId);
  static void GetCanSearchCreaturesByTargetType(Ids& found, const EntityCreature& caster,
                                                const Ids& candidates, const Numbers& targetTypes,
                                                uint32_t assignedId);

  // The first of the candidates, `maxCount` at most. The last of the rules, a `TargetFilterType`, counts
  // most. A rule that lacks its arguments does nothing.
  static void FilterTarget(Ids& found, const EntityCreature& caster, const Ids& candidates,
                           const Numbers& rules, const Arguments& arguments, int32_t maxCount);

  // Logs which rules lack their arguments. Each record that has rules asks once, when it is read.
  static void CheckRules(std::string_view record, int32_t id, const Numbers& rules,
                         const Arguments& arguments);

  // Leaves out those who hold up a shield against the attacker. They get the buffs of the shield, whose
  // scripts may end anybody.
  static void FilterTargetWithShieldAgainst(Ids& targets, const EntityCreature& attacker);
};
