#pragma once

#include <cstdint>
#include <vector>

#include "combat/data/combat_data_tools.h"
#include "platform/data/ordered_map.h"

enum class BuffRemoveMode : int32_t { NONE, DELETE_ON_DEATH };

// Which buff comes into being when somebody gets one that has this rule, and has another already.
struct BufferCreateData {
  int32_t bufferID = 0;
  int32_t createRemoveMode = 1;  // 1: it takes the place of both, 2: of the other, 3: of the new one
  int32_t createTimeMode = 1;    // how long it lasts: `BufferManager` knows
};

// A row of the table of buffs. Times are in milliseconds. An absent list is an empty one.
struct BufferData {
  using Ids = std::vector<int32_t>;
  using Effects = std::vector<BufferEffectData>;
  using CreateRules = platform::OrderedMap<int32_t, BufferCreateData>;  // by the buff that is there

  // Raises for an id that the table lacks, and for a malformed cell.
  explicit BufferData(int32_t bufferID);

  int32_t buffID;
  int32_t totalTime = 0;
  int32_t delayTime = 0;  // between two runs of `updateEffect`; 0 is a second
  bool showInClient = false;
  int32_t showPriority = 0;
  BuffRemoveMode removeMode = BuffRemoveMode::NONE;
  int32_t replaceType = 0;
  int32_t group = 0;  // of which there is one at a time, by its level; 0 is none
  int32_t groupLevel = 0;
  int32_t special_hitfx_id = 0;  // played when its creature is hit; 0 is none
  bool clientUIShow = false;     // the player sees it on the screen
  bool needRecord = false;       // it also counts for those who are far away
  int32_t show_word = 0;

  Ids excludeBuffsGroup, excludeBuffs;  // with one of these it can't come
  Ids replaceBuffsGroup, replaceBuffs;  // and these end
  Ids conditionBuffs, createBuffs, createRemoveModes, createTimeModes;
  Ids conditionBuffsGroup, createBuffsGroup, createRemoveModesGroup, createTimeModesGroup;
  CreateRules conditionBuffsMap, conditionBuffsGroupMap;  // made of the two lines above

  Effects startEffect, endEffect, updateEffect;
  std::vector<BufferTimeEffectData> timeEffect;
  // What nobody runs.
  int32_t eventCondition1 = 0, eventCondition2 = 0, eventCondition3 = 0;
  Effects eventEffect1, eventEffect2, eventEffect3;

  std::vector<SkillEventData> skillEvents;
  Ids buffVisualFXs;  // as long as it lasts
};
