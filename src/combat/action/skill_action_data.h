#pragma once

#include <cstdint>
#include <set>
#include <vector>

#include "combat/data/skill_event_data.h"
#include "platform/data/ordered_map.h"

// Where an action strikes. `Auto` is at its target if it has one, else at its caster, and `Custom` the point
// that the player has picked.
enum class OriginType : int32_t { Self, Target, Auto, Custom };
// At which moment that place is settled.
enum class RegionJudgeTime : int32_t { OnSkillActive = 1, OnActionActive, OnActionJudge, OnFixTime };
// How an action moves its caster, or those whom it hits.
enum class MovementType : int32_t {
  None,
  AccordingSelf,
  AccordingTarget,
  AccordingAuto,
  AccordingJudgePoint,
  AccordingJudgeTarget,
  AccordingTargetProjection,
  AccordingBackInTime,
};
enum class EarlyWarningType : int32_t { None, All, Self };  // who sees where an action will strike
enum class SpawnType : int32_t { None, ThrowObject, Monster, Trap };

// A row of the table of skill actions: what a skill does at one moment. Times are in milliseconds, lengths in
// centimetres, chances in ten-thousandths. An absent list is an empty one.
//
// A row can also be a modifier: then its values change those of other actions.
struct SkillActionData {
  using Ids = std::vector<int32_t>;
  using Floats = std::vector<float>;
  template <class T> using IntMap = platform::OrderedMap<int32_t, T>;

  // What stands where in the entry of a buff. Any third value sends the target off.
  enum InBuff : size_t { Chance, Duration, SendsOff };

  // An id that the table lacks is logged, and gives a record without anything. Raises for a malformed cell.
  explicit SkillActionData(int32_t actionID);
  int32_t GetId() const { return actionID; }
  bool IsKnown() const { return actionID != 0; }

  int32_t actionID = 0;
  std::vector<SkillEventData> skillEvents;
  int32_t noJudgeSpellId = 0;  // not 0: the server may begin the action while its skill doesn't run
  bool needRecord = false;     // the action also counts for those who are far away

  // ---- Where it strikes, and when ----

  int32_t faceAdjust = 0;  // degrees by which the caster turns
  int32_t originType = 0;  // an `OriginType`
  Ids originAdjust;
  int32_t attackRegionType = 0;  // a `TargetRangeType`
  Ids attackRegionArg;
  int32_t regionJudgeTime = 0;  // a `RegionJudgeTime`, or with a minus the time since the beginning
  int32_t fireDelayTime = 0;    // until the blow; below 0 the speed at which that travels
  EarlyWarningType earlyWarningType = EarlyWarningType::None;

  // ---- Whom ----

  Ids targetType;
  Ids targetFilterOrders;
  IntMap<Ids> targetFilterArgs;
  int32_t targetMaxCount = 0;

  // ---- What that does ----

  int32_t dmg_type = 0;                        // 1: of the body, else of magic
  int32_t dmg_property = 0;                    // the element of the blow
  Floats dmgRateLvlFactors, dmgAddLvlFactors;  // by the level of the skill
  IntMap<int32_t> dmgRateTargetTypeFactors;
  int32_t dmgSpecialType = 0;
  Floats dmgSpecialArg;
  Ids endureDmgLvlFactors;

  int32_t selfMovType = 0, targetMovType = 0;  // a `MovementType`
  Floats selfMovArg, targetMovArg;

  IntMap<Floats> addBuffSelf, addBuffTarget;
  IntMap<int32_t> delBuffSelf, delBuffTarget;  // the chances
  IntMap<Floats> targetMovPreBuff;
  int32_t superArmorDestroyLevel = 0;
  IntMap<Floats> targetBehitBuff, targetSuperArmorBehitBuff;  // if his armour breaks, and if it holds

  IntMap<float> fireAction;   // further actions, and their chances, from 0 to 1
  IntMap<int32_t> spawnType;  // by `SpawnType`: the row of its table

  // ---- As a modifier ----

  std::set<int32_t> adjustActionSet;  // of these actions
  int32_t adjustType = 0;             // an `AdjustType`
  int32_t adjustPriority = 0;

  // What the table doesn't tell.
  Floats dmgTypesRate, dmgTypesAdd;
  float dmgProficientFactor = 0;
};
