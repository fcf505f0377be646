#pragma once

#include <cstdint>
#include <vector>

#include "combat/data/skill_event_data.h"
#include "combat/skill/skill_slot.h"
#include "platform/data/ordered_map.h"

// Whom a cast is for. With any other number it searches somebody.
enum class SearchType : int32_t { CastersTarget };
// Whether it searches anew for each action.
enum class SearchRepeat : int32_t { Never, ForAnybody, ForSomebodyNew };
// When the caster turns to his target.
enum class FaceLock : int32_t { Never, AtFirst, ForEachAction };
// What the player aims while he holds the button. A circle lies on the ground.
enum class AimType : int32_t { None, Circle, NotOnGround = 99 };

// A row of the table of skills. Times are in milliseconds, lengths in centimetres, chances in
// ten-thousandths. An absent list is an empty one.
//
// A row can also be a modifier: then its values change those of other skills.
struct SkillData {
  using Ids = std::vector<int32_t>;
  template <class T> using IntMap = platform::OrderedMap<int32_t, T>;

  // What stands where in the lists `cd` and `useTimes`, and in those of `addBuffsOnCast`.
  enum InCd : size_t { OwnCd, CommonCd, IsFreeOfCommonCd };
  enum InUseTimes : size_t { ChargeCount, ChargeMs };
  enum InBuffOnCast : size_t { BuffDelay, BuffDuration };

  // An id that the table lacks is logged, and gives a record that is not `IsKnown`. Raises for a malformed
  // cell.
  explicit SkillData(int32_t skillID);
  bool IsKnown() const { return skillID != 0; }
  int32_t GetId() const { return skillID; }

  int32_t skillID = 0;
  int32_t group = 0;
  int32_t level = 0;
  int32_t iconId = 0;
  int32_t aiRange = 0;      // from how far away whoever thinks for a creature casts the skill
  bool needRecord = false;  // one sees others cast the skill from any distance

  // ---- Where it lies ----

  SkillSlot pos = SkillSlot::Own;
  int32_t dir = 0;
  int32_t showType = 0;         // 0: the usual skill of its place, else the buff under which it takes that
  int32_t showPirority = 0;     // of several such skills the highest wins
  int32_t is_stick_change = 0;  // 1: the stick chooses another skill, out of the list
  Ids stick_change_list;

  // ---- Whether it can be cast ----

  Ids cd;                      // its own cooldown, the common one, and above 0 if that doesn't hold it up
  Ids useTimes;                // how many charges it has, and the time that each takes
  int32_t energyCostType = 0;  // 1: it needs energy
  int32_t energyCost = 0;
  int32_t spellZone = 0;  // 4: also for casters who may only recover

  // ---- Whom it is for ----

  int32_t searchType = 1;  // a `SearchType`
  int32_t searchRegionType = 0;
  Ids searchRegionArg, originAdjust;
  Ids searchTargetType;
  Ids targetFilterOrders;
  IntMap<Ids> targetFilterArgs;
  int32_t searchTargetRepeat = 0;  // a `SearchRepeat`
  int32_t specialSearchType = 0;   // an `AimType`
  Ids specialSearchArg;
  int32_t accordingStick = 0;  // not 0: the caster turns where the stick points
  int32_t faceLockMode = 0;    // a `FaceLock`
  int32_t faceAlways = 0;      // so long the caster stays turned to his target
  int32_t faceTgt = 0;         // 1: he looks up and down, too

  // ---- What happens ----

  float actionCutTime = 0;       // how long a cast takes. Above 0 it breaks the caster's other casts
  int32_t isStorageRequire = 0;  // 1: a cast charges until the button is let go
  Ids skillActions;
  std::vector<float> skillActionProbs;  // an action without one is certain
  std::vector<float> skillActionActiveTimes;
  IntMap<Ids> addBuffsOnCast;  // for the caster: after how long, and for how long
  Ids delBuffsOnBreak;         // which he loses at any end of the cast
  std::vector<SkillEventData> skillEvents;

  // ---- As a modifier ----

  Ids adjustSPGroup, adjustSpell;  // of the skills in these groups, and of these skills
  int32_t adjustType = 0;          // an `AdjustType`
  int32_t adjustPriority = 0;

  // No table tells these, and nobody asks for them.
  int32_t isSingingRequire = 0;
  int32_t singingTime = 0;
  int32_t followingSpell = 0;
};
