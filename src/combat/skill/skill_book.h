#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "combat/skill/skill_slot.h"
#include "platform/data/ordered_map.h"

struct SkillData;

// The skills that a creature knows. Several can lie at one place: the usual one, and others that take it
// while the creature has their buff.
class SkillBook {
 public:
  using Skill = std::shared_ptr<const SkillData>;
  using PlacesBySkill = platform::OrderedMap<int32_t, SkillPlace>;
  using SkillsByPlace = platform::OrderedMap<SkillPlace, int32_t>;
  using Buffs = std::vector<int32_t>;  // those of the creature, the oldest first

  // Replaces all that the creature knew. A skill whose row is missing or malformed is left out, and logged.
  void Learn(const PlacesBySkill& learned, const Buffs& buffs);
  const std::vector<Skill>& Skills() const { return skills; }

  bool Has(SkillPlace place) const { return places.Contains(place); }
  // The skill that lies there under these buffs, while the stick points to that zone. 0 if there is no usual
  // one.
  int32_t SkillAt(SkillPlace place, const Buffs& buffs, int32_t stickZone = 0) const;

  // What each place shows, whatever the stick does, under the buffs that `ShowUnder` was told last.
  const SkillsByPlace& Shown() const { return shown; }
  void ShowUnder(const Buffs& buffs);
  bool DependsOn(int32_t buff) const;

 private:
  using Variants = platform::OrderedMap<SkillVariant, Skill>;

  void Add(const Skill& skill, SkillPlace place);

  std::vector<Skill> skills;
  platform::OrderedMap<SkillPlace, Variants> places;
  SkillsByPlace shown;
};
