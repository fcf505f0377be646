/*
 * Checks what the scripts are told about the player's skill buttons. PlayerSkillManager maps
 * buttons to slots for the ground, the air and flight, and the player's SkillManager fills the
 * slots with learned skills. Once InitSkillButtons has been called, a change in either is reported
 * as an icon or a cooldown if the button shows something new. The last cases let scripts answer
 * such a report by changing skills or destroying the player in the middle of it.
 */
#include "world/player/player_skill_manager.h"

#include "act/actor/act_actor.h"
#include "combat/buff/buffer_manager.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/skill/skill_manager.h"
#include "combat/state/state_manager.h"
#include "proto/codec/data_serializer.h"
#include "proto/messages/damage_messages.h"
#include "support/tables.h"
#include "world/player/players_test.h"

namespace world {
namespace {
using namespace platform;
using testing::ElementsAre;

// Two buttons, on the ground and in flight. What the scripts hear of them has times in tenths of a second.
class SkillButtons : public PlayersTest {
 protected:
  SkillButtons() {
    // Skills 2 and 3 share a position and an icon. Skill 3 is tied to buff 501 by show_type and
    // takes the button while the buff lasts.
    test::SetRows("spell", {"<id>1</id><pos>1</pos><icon>201</icon><cd>1000</cd>",
                            "<id>2</id><pos>2</pos><icon>202</icon><cd>3000</cd><group>7</group>",
                            "<id>3</id><pos>2</pos><icon>202</icon><cd>4000</cd><show_type>501</show_type>"
                            "<show_priority>1</show_priority>",
                            "<id>4</id><pos>3</pos><icon>204</icon><use_times>3,2000</use_times>"});
    test::SetRows("buff", {"<id>501</id>"});
    CombatLogicObjectPool::ClearAllData();
    // Rounding goes to the nearest tenth, so 1000 ms left are heard as 10 and -500 as -5.
    Run(R"(
      local function tenths(ms) return math.floor(ms / 100 + 0.5) end
      function news.CHANGE_SKILL_ICON(...) Record('icon', ...) end
      function news.CHANGE_SKILL_CD(button, left, cd, round)
        Record('wait', button, tenths(left), cd, round)
        if onWait then onWait() end
      end)");
    PlayerSkillManager& buttons = PlayerSkillManager::GetInstance();
    buttons.ground = {{SkillButton{1}, SkillSlot{1}}, {SkillButton{2}, SkillSlot{2}}};
    buttons.fly = {{SkillButton{1}, SkillSlot{3}}};
    skills().SetLearnedSkillList({1, 2, 3, 4});
  }

  SkillManager& skills() const { return *player->skillManager; }

  const Ref<EntityPlayer> player = Enter();
};

TEST_F(SkillButtons, ShowSkillsAndCooldowns) {
  EXPECT_THAT(TakeCalls(), testing::Not(testing::Contains(testing::HasSubstr("icon")))) << "nobody has asked";
  Run("EntityPlayer.Player:InitSkillButtons()");
  EXPECT_THAT(TakeCalls(), ElementsAre("icon(1, 201)", "icon(2, 202)"));

  // Each case goes on from the state that the one before has left. When skill 3 gives way to skill
  // 2, both have 1000 ms left, yet that is told because the full time changes from 4000 to 3000.
  // For skill 4 the full time is its 3 charges times 2000, which gives 6000.
  const struct {
    const char* what;
    std::function<void()> change;
    std::vector<std::string> heard;
  } cases[] = {
      {"nothing new", [&] { skills().OnSlotsChange(); }, {}},
      {"the common cooldown, but for the plain attack",
       [&] { skills().SetCommonCD(500); },
       {"wait(2, -5, 3000, 0)"}},
      {"its own", [&] { skills().SetCD(1, 1000); }, {"wait(1, 10, 1000, 0)"}},
      {"another skill with the same icon", [&] { player->AddBuffer(501, BufferManager::WithoutEnd); }, {}},
      {"a cooldown that is over",
       [&] {
         Step(1.5);
         skills().OnSlotsChange();
       },
       {"wait(1, 0, 1000, 0)", "wait(2, 0, 4000, 0)"}},
      {"another skill that waits as long",
       [&] {
         skills().SetCD(3, 1000);
         skills().SetCD(2, 1000);
         player->bufferManager->RemoveBuffer(501);
       },
       {"wait(2, 10, 4000, 0)", "wait(2, 10, 3000, 0)"}},
      {"no cooldowns any more", [&] { skills().ClearAllCD(); }, {"wait(2, 0, 3000, 0)"}},
      {"flight, with a skill that has charges",
       [&] {
         player->stateManager->SetState(CreatureStateId::Fly, true);
         skills().OnSlotsChange();
       },
       {"icon(1, 204)", "wait(1, 0, 6000, 2000)"}},
      {"no skills any more", [&] { skills().SetLearnedSkillDict({}); }, {"icon(1, 0)"}},
      {"still none", [&] { skills().OnSlotsChange(); }, {}},
  };
  for (const auto& [what, change, heard] : cases) {
    change();
    EXPECT_EQ(TakeCalls(), heard) << what;
  }
}

TEST_F(SkillButtons, FollowHimFromTheGroundIntoTheAir) {
  PlayerSkillManager::GetInstance().air = {{SkillButton{1}, SkillSlot{2}}};
  Run("EntityPlayer.Player:InitSkillButtons()");
  // The actorState belongs to the model, so he needs one before SetOnAir.
  Dress(player, Guard);
  TakeCalls();
  const auto icon = [&] {
    const std::vector<std::string> calls = TakeCalls();
    return calls.empty() ? "" : calls.front();
  };
  player->actor->actorState->SetOnAir(true);
  EXPECT_EQ(icon(), "icon(1, 202)");
  // Gliding uses the buttons for flight and goes before being in the air, so slot 3 gives 204.
  // When it ends, slot 2 is back with 202.
  player->stateManager->SetState(CreatureStateId::Glide, true);
  EXPECT_EQ(icon(), "icon(1, 204)");
  player->stateManager->SetState(CreatureStateId::Glide, false);
  EXPECT_EQ(icon(), "icon(1, 202)");
  player->actor->actorState->SetOnAir(false);
  EXPECT_EQ(icon(), "icon(1, 201)");
}

TEST_F(SkillButtons, AreShownAnewWhenHeComesBack) {
  Run("EntityPlayer.Player:InitSkillButtons()");
  Leave(player);
  TakeCalls();
  // The former player asked for the buttons, and the new one gets them without another
  // InitSkillButtons.
  Enter()->skillManager->SetLearnedSkillList({1, 2});
  EXPECT_THAT(TakeCalls(), testing::IsSupersetOf({"icon(1, 201)", "icon(2, 202)"}));
}

TEST_F(SkillButtons, FollowWhatTheServerChanges) {
  enum : uint32_t { Group, Skill, Nothing };
  Run("EntityPlayer.Player:InitSkillButtons()");
  TakeCalls();
  // The enumerators are the numbers sent as type. Skill 1 gains 700 ms, group 7 gives skill 2 its
  // 400, Nothing changes nothing, and -200 leaves skill 1 with 500, hence 7, 4 and 5 tenths.
  const PbCdChangeSpells changes{.cd_change_spells = {{.type = Skill, .spell_id = 1, .change_cd = 700},
                                                      {.type = Group, .spell_id = 7, .change_cd = 400},
                                                      {.type = Nothing, .spell_id = 1, .change_cd = 700},
                                                      {.type = Skill, .spell_id = 1, .change_cd = -200}}};
  Call("SpellCdChangeResp", ToBytes(DataSerializer::Write(changes)));
  EXPECT_THAT(TakeCalls(), ElementsAre("wait(1, 7, 1000, 0)", "wait(2, 4, 3000, 0)", "wait(1, 5, 1000, 0)"));
}

TEST_F(SkillButtons, ShowWhatScriptsChangeMeanwhile) {
  skills().SetCD(1, 1000);
  // Reports for buttons 1 and 2 set the cooldown of skill 1 to 2000 and then 4000 while the
  // buttons are still being reported, so the last wait must say 40 and not 10.
  Run("function news.CHANGE_SKILL_ICON(button) EntityPlayer.Player:SetSkillCD(1, button * 2000) end");
  Run("EntityPlayer.Player:InitSkillButtons()");
  EXPECT_EQ(TakeCalls().back(), "wait(1, 40, 1000, 0)");
  // Here the skills go while an icon is being reported, and the wait that comes last must be that
  // of an empty button.
  Run("function news.CHANGE_SKILL_ICON() EntityPlayer.Player:SetLearnedSkillDict({}) end");
  skills().SetLearnedSkillDict({{4, SkillPlace{1}}});
  EXPECT_EQ(TakeCalls().back(), "wait(1, 0, 0, 0)");
}

TEST_F(SkillButtons, MayEndThePlayer) {
  Run("EntityPlayer.Player:InitSkillButtons()");
  Run("function onWait() LuaFacade.DestroyEntity(EntityPlayer.Player.id) end");
  // The first wait destroys the player whose SkillManager is still at work, so SetCommonCD has to
  // come to its end without him.
  skills().SetCommonCD(500);
  EXPECT_FALSE(player);
}
}  // namespace
}  // namespace world
