// What the scripts are told of the player's fights.

#include "combat/action/actions_test.h"
#include "combat/data/attack_type.h"
#include "platform/scene/transform.h"
#include "proto/messages/damage_messages.h"
#include "proto/messages/spell_messages.h"

namespace combat {
namespace {
using namespace platform;

// Checks what the Lua scripts are told while the player strikes, is struck, casts or dies. The
// constructor installs a recorder for four messages, which adds each one's name and arguments to
// the list told and then calls the global answer if a test has defined it, so a test can act from
// inside a message. TakeTold empties that list, so each expectation covers just what came since
// the last one. Strike delivers a blow by either way of judging.
class ToldFights : public ActionsTest {
 protected:
  static constexpr int32_t Blow = 7;

  ToldFights() {
    Run(R"(
      told = {}
      for _, name in ipairs{'AUTO_FIGHT', 'BREAK_TELEPORT_SING', 'BREAK_COLLECT_SING', 'RIDE_HIDE'} do
        news[name] = function(...)
          told[#told + 1] = table.concat({name, ...}, ' ')
          if answer then answer(EntityPlayer.Player) end
        end
      end
      function TakeTold()
        local all = table.concat(told, ', ')
        told = {}
        return all
      end)");
    DefineBlow(Blow, "<no_judge_spell_id>1</no_judge_spell_id>");
  }

  static std::string TakeTold() { return Ask("TakeTold()"); }

  // A client-judged blow is only begun, and its outcome is left to the code under test. For the
  // server's way both steps are played by hand: the action starts, then its judgement brings 100
  // damage. So kind has no effect with Client.
  void Strike(Judge judge, const Ref<EntityCreature>& striker, const Ref<EntityCreature>& victim,
              uint32_t kind = DamageMode::Hit) const {
    Set(judge);
    striker->skillManager->SetDramaSkill(false);
    if (judge == Client) return Begin(striker, Blow, victim);
    striker->skillManager->ActiveSkillActionByServer({.action_id = Blow});
    striker->skillManager->JudgeSkillActionByServer(
        {.action_id = Blow, .damages = {{.target_id = victim->id, .damage = 100, .events = kind}}});
  }
};

// From the saddle, 1.5 m up, the blow would miss.
TEST_F(ToldFights, ARiderDismountsBeforeHisCastBegins) {
  constexpr int32_t Lunge = 2;
  DefineBlow(Blow, "<attack_region_arg>200</attack_region_arg>");
  DefineSkill(Lunge, "<cd>0,60000</cd><actions>7</actions><action_active_time>0</action_active_time>");
  Put(wolf, {0, 0, 1.9f});
  Run("function answer(player) player:SetRide(0, 1) end");
  const auto mount = [this] {
    player->SetRide(Horse, 1);
    Finish();
    ASSERT_GT(player->GetTransform()->GetPosition().y, 1);
  };
  mount();
  EXPECT_TRUE(Cast(player, Lunge));
  EXPECT_EQ(TakeTold(), "RIDE_HIDE");
  Step();
  EXPECT_EQ(wolf->cur_hp(), 900);

  mount();
  // Lunge's cooldown of 60000 is still running, so the cast is refused before RIDE_HIDE is sent
  // and he stays in the saddle.
  EXPECT_FALSE(Cast(player, Lunge)) << "it must cool down";
  EXPECT_EQ(TakeTold(), "");
  EXPECT_TRUE(player->IsRiding());
}

TEST_F(ToldFights, BlowsAndDeathBreakWhatHeStandsStillFor) {
  Run("EntityPlayer.Player.isTeleportSing, EntityPlayer.Player.isCollectSing = true, true");
  for (const Judge judge : {Client, Server}) {
    Strike(judge, wolf, player);
    EXPECT_EQ(TakeTold(), "BREAK_TELEPORT_SING, BREAK_COLLECT_SING");
  }
  Strike(Server, wolf, player, DamageMode::Treat);
  EXPECT_EQ(TakeTold(), "") << "that heals him";
  // The blows before this pause sent no AUTO_FIGHT, whereas the two after it both do.
  Step(11);
  Strike(Server, wolf, player);
  EXPECT_EQ(TakeTold(), "BREAK_TELEPORT_SING, BREAK_COLLECT_SING, AUTO_FIGHT 2");
  player->isCollectSing = false;
  Strike(Server, wolf, player);
  EXPECT_EQ(TakeTold(), "BREAK_TELEPORT_SING, AUTO_FIGHT 2");
  Run("EntityPlayer.Player.isTeleportSing, EntityPlayer.Player.isCollectSing = false, true");
  player->SetCurHp(0);
  EXPECT_EQ(TakeTold(), "BREAK_COLLECT_SING");
}

TEST_F(ToldFights, OnlyThoseWithPlayersKeepHimOnHisMap) {
  const Ref<EntityCreature> enemy = Arrive("Avatar", {{"vocation", uint16_t{1}}});
  Dress(enemy, Guard);
  const struct {
    Ref<EntityCreature> striker, victim;
    bool canExit;
  } cases[] = {{wolf, player, true}, {player, wolf, true}, {enemy, player, false}, {player, enemy, false}};
  for (const auto& [striker, victim, canExit] : cases) {
    // The pause is long enough for the fight of the case before to stop holding him, as the next
    // line checks.
    Step(60);
    EXPECT_TRUE(player->CanExitMap());
    Strike(Server, striker, victim);
    Step();
    EXPECT_EQ(player->CanExitMap(), canExit) << striker->entityType << victim->entityType;
  }
}

TEST_F(ToldFights, HeGetsATargetWhenHeStrikes) {
  for (const Judge judge : {Client, Server}) {
    player->SetTargetId(0);
    Strike(judge, player, wolf);
    EXPECT_EQ(player->target_id(), wolf->id);
  }
  player->SetTargetId(0);
  // The hook destroys the wolf from within the strike that makes it the target, so the rest of the
  // strike must cope with a victim that is gone.
  Run("function hooks.RefreshTargetId(_, target) LuaFacade.DestroyEntity(target) end");
  Strike(Server, player, wolf);
  EXPECT_FALSE(wolf);
}

// A blow lands and a cast begins, whatever the scripts make of them.
TEST_F(ToldFights, GoOnWhenAScriptFails) {
  Run(R"(
    EntityPlayer.Player.isCollectSing = true
    function answer() error('on purpose') end
    function hooks.__setattr__(_, name) if name == 'inAttackState' then error('on purpose') end end
    function hooks.RefreshTargetId() error('on purpose') end)");
  Strike(Client, wolf, player);
  EXPECT_EQ(player->cur_hp(), 900);
  Strike(Client, player, wolf);
  EXPECT_EQ(wolf->cur_hp(), 900);
  DefineSkill(Skill, "<cd>0,0</cd>");
  EXPECT_TRUE(Cast(player, Skill));
  // The errors are reported, yet both blows have cost hit points and the cast was accepted.
  EXPECT_THAT(TakeProblems(), test::Lines("on purpose", "on purpose", "on purpose"));
}
}  // namespace
}  // namespace combat
