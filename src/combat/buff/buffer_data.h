#pragma once

#include <cstdint>
#include <vector>

#include "combat/data/combat_data_tools.h"
#include "platform/data/ordered_map.h"

enum class BuffRemoveMode : int32_t { NONE, DELETE_ON_DEATH };

// The rule of a buff that creates a third one when its creature has a certain other buff, the condition.
struct BufferCreateData {
  // Whose place the created buff takes. For other numbers all three stay.
  enum RemoveMode : int32_t { ReplaceBoth = 1, ReplaceCondition, ReplaceNewOne };
  // How long it lasts: the condition's `delayTime`, the rest of the condition's time in whole seconds, both
  // together, the time of the new buff, or that and the exact rest.
  enum TimeMode : int32_t { Delay = 1, RestInSeconds, DelayAndRest, OfNewOne, RestAndNewOne };

  int32_t bufferID = 0;
  int32_t createRemoveMode = ReplaceBoth;
  int32_t createTimeMode = Delay;
};

// A row of the table of buffs. Times are in milliseconds. An absent list is an empty one.
struct BufferData {
  using Ids = std::vector<int32_t>;
  using Effects = std::vector<BufferEffectData>;
  using CreateRules = platform::OrderedMap<int32_t, BufferCreateData>;  // by the condition

  // Raises for an id that the table lacks, and for a malformed cell.
  explicit BufferData(int32_t bufferID);

  int32_t buffID;
  int32_t totalTime = 0;
  int32_t delayTime = 0;  // between two runs of `updateEffect`; 0 is a second
  bool showInClient = false;
  int32_t showPriority = 0;
  BuffRemoveMode removeMode = BuffRemoveMode::NONE;
  int32_t replaceType = 0;
  int32_t group = 0;             // a creature has only one buff of each group; 0 is none
  int32_t groupLevel = 0;        // the higher one stays, and of equal ones the later
  int32_t special_hitfx_id = 0;  // played when its creature is hit; 0 is none
  bool clientUIShow = false;     // the player sees it on the screen
  bool needRecord = false;       // the client also adds it to creatures who are far away
  int32_t show_word = 0;

  Ids excludeBuffsGroup, excludeBuffs;  // a creature that has one of these can't get it
  Ids replaceBuffsGroup, replaceBuffs;  // these end when it comes
  Ids conditionBuffs, createBuffs, createRemoveModes, createTimeModes;
  Ids conditionBuffsGroup, createBuffsGroup, createRemoveModesGroup, createTimeModesGroup;
  CreateRules conditionBuffsMap, conditionBuffsGroupMap;  // made of the two lines above

  Effects startEffect, endEffect, updateEffect;
  std::vector<BufferTimeEffectData> timeEffect;
  // Nobody runs these.
  int32_t eventCondition1 = 0, eventCondition2 = 0, eventCondition3 = 0;
  Effects eventEffect1, eventEffect2, eventEffect3;

  std::vector<SkillEventData> skillEvents;
  Ids buffVisualFXs;  // play as long as it lasts
};
