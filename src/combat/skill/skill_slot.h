#pragma once

#include <cstdint>

// Scripts, servers and tables give all of these as plain numbers. The buttons on the screen have numbers of
// their own, each a `SkillButton`.

// A slot of a creature's skills, from 1 on: what a button or a script casts.
enum class SkillSlot : int32_t { Own = 0 };  // `Own` is the one that the skill's record names

// Where a skill lies: in a slot, or in that slot for one direction of the stick.
enum class SkillPlace : int32_t { Own = 0 };

constexpr SkillPlace PlaceOf(SkillSlot slot, int32_t stickZone = 0) {
  constexpr int32_t PlacesOfZone = 256;
  return SkillPlace{stickZone * PlacesOfZone | static_cast<int32_t>(slot)};
}

// The buff under which a skill takes its place from the usual one.
enum class SkillVariant : int32_t { Usual = 0 };
