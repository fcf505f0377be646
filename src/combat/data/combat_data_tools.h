#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "combat/data/skill_event_data.h"
#include "config/lookups/data_parse_helper.h"

// One command that a buff runs, such as "SetState(1)". Its arguments are as written.
struct BufferEffectData {
  std::string effectName;
  std::vector<std::string> effectValue;
};

struct BufferTimeEffectData : BufferEffectData {
  float exeTime = 0;  // seconds after the buff has begun
};

// Reads the texts of the combat tables. Absent and empty ones give nothing, and malformed ones raise. Lists
// and maps are read as in all other tables.
class CombatDataTools : public data_parse_helper {
 public:
  // "3001,1,250;3001,2,-1,3,1500": skill, event, milliseconds, and as you like `extend` and `duration`.
  static std::vector<SkillEventData> ParseSkillEvents(const Cell& text);
  // "SetState(1);AddBuff(2001,500)". There is no ";" at the end.
  static std::vector<BufferEffectData> ParseBufferEffect(const Cell& text);
  // "500:SetState(1)", in milliseconds.
  static std::vector<BufferTimeEffectData> ParseBufferTimeEffect(const Cell& text);

  static constexpr bool ParseIntBoolean(int32_t value) { return value != 0; }
};
