#pragma once

#include <array>
#include <cstdint>
#include <string_view>

#include "platform/core/object.h"
#include "platform/core/singleton.h"
#include "platform/data/ordered_map.h"

enum class SkillSlot : int32_t;

// A place on the wheel of skills that the player presses, from 1 to 10.
enum class SkillButton : int32_t { Attack = 1 };

// What the scripts were last told of a button. Times are seconds.
struct PlayerSkillData {
  int32_t skillID = 0;  // 0 is none
  int32_t iconID = 0;
  double endTime = 0;  // of the cooldown, as `SkillManager::GetCDEndTime` gives it
  float curTime = 0;   // what a skill with charges has stored
};

// Passes on what the server tells of the casts around the player, and keeps the buttons of his skills true.
class PlayerSkillManager final : public platform::Object {
 public:
  static PlayerSkillManager& GetInstance() { return platform::Singleton<PlayerSkillManager>(); }

  void OnPlayerEnterWorld();
  void OnPlayerLeaveWorld();

  // The server's messages, as bytes. Those about somebody whom the player doesn't see are dropped.
  void SelfCastSpellResp(std::string_view message);
  void OtherCastSpellResp(std::string_view message);
  void SpellDamageResp(std::string_view message);
  void SpellActionResp(std::string_view message);
  void SpellActionOriginResp(std::string_view message);
  void SpellCdChangeResp(std::string_view message);

  // Which place of his skills each button shows: on the ground, in the air and in flight. The layouts stay
  // when the player leaves the world.
  using Layout = platform::OrderedMap<SkillButton, SkillSlot>;
  Layout ground, air, fly;
  // From now on the scripts hear what the buttons show.
  bool isInit = false;
  // Tells them what has changed since the last time.
  void OnPlayerSkillInfoChange();

 private:
  static constexpr size_t ButtonCount = 10;

  std::array<PlayerSkillData, ButtonCount> told;
};
