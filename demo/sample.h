#pragma once

#include <string_view>

#include "lua/driver/lua_driver.h"

// What the chapters use of the sample content.
namespace demo {
// Characters of the action data.
constexpr int32_t GuardRecord = 1, MageRecord = 3, WolfRecord = 1001, ArcherRecord = 1003, HorseRecord = 4001;

// Buffs.
constexpr int32_t Chilled = 1001, Lightning = 2003, Wet = 3001, Cold = 3002, Frozen = 3003, LightFeet = 4001,
                  Swift = 4002, BurningBlade = 4102, QuickHand = 4103;

// A function of the scripts.
template <class... Args> void CallScript(std::string_view function, const Args&... arguments) {
  LuaDriver::Instance()->CallFunction(function, arguments...);
}

inline void RunScript(std::string_view lines) { LuaDriver::Instance()->DoString(lines); }

// The buttons of the skills that the script's `TakeUpSkills` gives the player.
enum Skill { Slash = 1, Whirlwind, MightyBlow, Earthshaker, Lunge, IceShard, FrostSnare };

inline void Press(Skill skill) { CallScript("PressSkill", static_cast<int>(skill)); }
inline void LetGo(Skill skill) { CallScript("LetSkillGo", static_cast<int>(skill)); }
}  // namespace demo
