#pragma once

#include <cstdint>
#include <vector>

#include "combat/data/skill_event_data.h"
#include "combat/skill/skill_slot.h"
#include "platform/data/ordered_map.h"

// A row of the table of skills. Times are in milliseconds, lengths in centimetres, chances in
// ten-thousandths. An absent list is an empty one.
//
// A row can also be a modifier: then its values change those of other skills.
struct SkillData {
  using Ids = std::vector<int32_t>;
  template <class T> using IntMap = platform::OrderedMap<int32_t, T>;

  // An id that the table lacks is logged, and gives a record that is not `IsKnown`. Raises for a malformed
  // cell.
  explicit SkillData(int32_t skillID);
  bool IsKnown() const { return skillID != 0; }
  int32_t GetId() const { return skillID; }

  int32_t skillID = 0;
  int32_t group = 0;
  int32_t level = 0;
  int32_t iconId = 0;
  int32_t aiRange = 0;      // from how far away whoever thinks for a creature casts it
  bool needRecord = false;  // one sees others cast it from any distance

  // ---- Where it lies ----

  SkillSlot pos = SkillSlot::Own;
  int32_t dir = 0;
  int32_t showType = 0;         // 0: the usual skill of its place, else the buff under which it takes that
  int32_t showPirority = 0;     // the highest of those wins
  int32_t is_stick_change = 0;  // 1: the stick chooses another one of the list
  Ids stick_change_list;

  // ---- Whether it can be cast ----

  Ids cd;                      // its own cooldown, the common one, and above 0 if that doesn't hold it up
  Ids useTimes;                // how many charges it has, and the time that each takes
  int32_t energyCostType = 0;  // 1: it needs energy
  int32_t energyCost = 0;
  int32_t spellZone = 0;  // 4: it can also be cast by who recovers

  // ---- Whom it is for ----

  int32_t searchType = 1;  // 0: whom the caster fights. Else it searches
  int32_t searchRegionType = 0;
  Ids searchRegionArg, originAdjust;
  Ids searchTargetType;
  Ids targetFilterOrders;
  IntMap<Ids> targetFilterArgs;
  int32_t searchTargetRepeat = 0;  // 1: again for each action, 2: for somebody new each time
  int32_t specialSearchType = 0;   // but for 0 and 99: it is aimed at the ground
  Ids specialSearchArg;
  int32_t accordingStick = 0;  // but for 0: the caster turns where the stick points
  int32_t faceLockMode = 0;    // 1: it turns to its target at first, 2: for each action, too
  int32_t faceAlways = 0;      // so long it stays turned
  int32_t faceTgt = 0;         // 1: it looks up and down, too

  // ---- What happens ----

  float actionCutTime = 0;       // how long it runs. Above 0 it breaks what else the caster casts
  int32_t isStorageRequire = 0;  // 1: it charges until the button is let go
  Ids skillActions;
  std::vector<float> skillActionProbs;  // a missing one is certain
  std::vector<float> skillActionActiveTimes;
  IntMap<Ids> addBuffsOnCast;  // for the caster: after how long, and for how long
  Ids delBuffsOnBreak;         // at the end, too
  std::vector<SkillEventData> skillEvents;

  // ---- As a modifier ----

  Ids adjustSPGroup, adjustSpell;  // of the skills in these groups, and of these skills
  int32_t adjustType = 0;          // an `AdjustType`
  int32_t adjustPriority = 0;

  // What the table doesn't tell.
  int32_t isSingingRequire = 0;
  int32_t singingTime = 0;
  int32_t followingSpell = 0;
};
