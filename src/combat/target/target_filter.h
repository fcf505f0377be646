#pragma once

#include <cstdint>
#include <vector>

#include "platform/data/ordered_map.h"

class EntityCreature;

// Whom of those that a skill reaches it is for, and who of them comes first. Not built yet.
class TargetFilter {
 public:
  using Ids = std::vector<uint32_t>;
  using Numbers = std::vector<int32_t>;

  // `found` is replaced by those of the candidates who are of one of these types, a `TargetType`, and can be
  // hit. The second form leaves out who can't be searched. `assignedId` is whom somebody has named, or 0.
  static void GetCreaturesByTargetType(Ids& found, const EntityCreature& caster, const Ids& candidates,
                                       const Numbers& targetTypes, uint32_t assignedId);
  static void GetCanSearchCreaturesByTargetType(Ids& found, const EntityCreature& caster,
                                                const Ids& candidates, const Numbers& targetTypes,
                                                uint32_t assignedId);

  // `found` is replaced by the first of the candidates, so many at most. The last of the rules, a
  // `TargetFilterType`, counts most.
  static void FilterTarget(Ids& found, const EntityCreature& caster, const Ids& candidates,
                           const Numbers& rules, const platform::OrderedMap<int32_t, Numbers>& arguments,
                           int32_t maxCount);
};
