/*
 * Casts skills as the wolf and as the player and reads when each cast ends, what it calls and what
 * it asks of the server. A skill from the fixture removes the buff of its own number when it ends
 * or is broken, and that buff says the number, so Watch shows an end behind the bar of its tick.
 * Many tests run under both judges and expect the same ends, but requests only under the server.
 * An end uses the buff up, so a skill must be defined again, or its buff added again, to be heard
 * once more.
 */
#include "combat/skill/skill_runner.h"

#include "act/actor/act_actor.h"
#include "combat/skill/casts_test.h"
#include "engine/core/update/update_register.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/core/clock.h"
#include "proto/messages/spell_messages.h"
#include "support/allocations.h"

namespace combat {
namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;

class Casts : public CastsTest {
 protected:
  Casts() {
    for (int32_t id = 1; id < 9; ++id) Define(id, fmt::format("<end_effect>Say({})</end_effect>", id));
  }

  // A skill that takes so many milliseconds, and ends the buff with its own number.
  void DefineSkill(int32_t id, int32_t time, std::string_view cells = "") const {
    CastsTest::DefineSkill(id, fmt::format("<action_cut_time>{}</action_cut_time>"
                                           "<cd>0,0</cd><del_buffs_on_break>{}</del_buffs_on_break>{}",
                                           time, id, cells));
    // These buffs have no time of their own, so they go when a skill removes them, whichever of
    // the two casts it.
    for (const Ref<EntityCreature>& caster : {wolf, Ref<EntityCreature>(player)})
      caster->AddBuffer(id, BufferManager::WithoutEnd);
  }

  static constexpr SkillSlot First{1};
};

TEST_F(Casts, BreakOthersIfTheyTakeTime) {
  for (const Judge judge : {Client, Server}) {
    Set(judge);
    DefineSkill(1, 1000);
    DefineSkill(2, 0);
    DefineSkill(3, 1000);
    TakeSaid();
    Cast(wolf, 1);
    // Skill 2 takes 0 ms, so it ends within the first tick and leaves skill 1 running. Skill 3
    // takes 1000 ms and breaks skill 1 before any time passes.
    Cast(wolf, 2);
    EXPECT_EQ(Watch(1), "|2") << judge;
    Cast(wolf, 3);
    EXPECT_EQ(TakeSaid(), "1") << "at once";
    // A tick is 250 ms, so 1000 ms are over at the fourth bar, and the fifth tick shows that
    // nothing is said twice.
    EXPECT_EQ(Watch(5), "||||3|");
    Cast(wolf, 3);
    // The cast before has used up buff 3. With a new one the break is heard in the first tick
    // instead of the fourth.
    wolf->AddBuffer(3, BufferManager::WithoutEnd);
    wolf->BreakCurSkill();
    EXPECT_EQ(Watch(2), "|3|");
  }
}

TEST_F(Casts, DoNothingMoreIfTheyAreBrokenAsTheyBegin) {
  DefineSkill(1, 1000, "<add_buffs_on_cast>8:0,100</add_buffs_on_cast>");
  // The script runs in the middle of the cast and breaks the skill that is just starting. The
  // break takes buff 1 away, and the cast must then stop before it adds buff 8, so the player ends
  // up with no buff.
  Run("function CSCALL_REFRESH_LAST_CAST_SPELL() VornWorld.Player:BreakCurSkill() end");
  Set(Client);
  Cast(player, 1);
  EXPECT_EQ(Of(player), "");
}

TEST_F(Casts, TakeAsLongAsTheirOwnModifiersSay) {
  CastsTest::DefineSkill(7,
                         "<adjust_spell>1,3</adjust_spell><adjust_type>2</adjust_type>"
                         "<action_cut_time>500</action_cut_time>");
  for (const Judge judge : {Client, Server}) {
    Set(judge);
    DefineSkill(1, 250);
    DefineSkill(2, 250);
    DefineSkill(3, 0);
    TakeSaid();
    wolf->skillManager->AddAdjustSkillID(7);
    Cast(wolf, 1);
    // Modifier 7 adds 500 ms to skills 1 and 3, so skill 1 ends after 250 + 500 = 750 ms, at the
    // third tick.
    EXPECT_EQ(Watch(4), "|||1|") << judge;
    Cast(wolf, 2);
    Cast(wolf, 3);
    // Skill 3 now lasts 500 ms, but whether it breaks others depends on the 0 in its own row. So
    // skill 2 still ends by itself at 250 ms.
    EXPECT_EQ(Watch(3), "|2|3|") << "one that takes no time by itself breaks nobody";
    wolf->skillManager->RemoveAdjustSkillID(7);
  }
}

// `calls` are what the press tells, then the button let go half a second later, and the cast of what lies
// there by then.
TEST_F(Casts, EndWhenTheirButtonIsLetGo) {
  constexpr std::string_view Charges = "<is_storage_require>1</is_storage_require>",
                             IsAimed = "<special_search_type>1</special_search_type>",
                             NotOnGround = "<special_search_type>99</special_search_type>";
  const struct {
    std::string_view cells, calls;
    int tellsServer;
  } cases[] = {
      {Charges, "cast(1) then() cast(2)", 1},
      {IsAimed, "cast(1) then() CONTROL_UI(false, 1) cast(2)", 0},
      {NotOnGround, "cast(1) then()", 0},
      {"", "cast(1) then()", 0},
  };
  SkillManager& skills = *player->skillManager;
  for (const auto& [cells, calls, tellsServer] : cases) {
    for (const Judge judge : {Client, Server}) {
      Set(judge);
      DefineSkill(1, 2000, fmt::format("<pos>1</pos>{}", cells));
      DefineSkill(2, 0, "<pos>1</pos>");
      skills.SetLearnedSkillList({1});
      TakeCalls();
      TakeRequests();
      skills.PlaySkillByPos(First);
      Step(Tick, 2);
      // Another skill takes the place while skill 1 runs, so the calls tell apart what the release
      // ends and what it casts next.
      skills.SetLearnedSkillList({2});
      skills.ReleaseSkillByPos(First);
      // A second release must change nothing: cast(2) and the request to break are still expected
      // once.
      skills.ReleaseSkillByPos(First);
      // This mark parts the release from the tick after it. As cast(2) stands behind the mark, the
      // new cast waits for that tick.
      Run("Record('then')");
      Step(Tick);
      EXPECT_EQ(fmt::format("{}", fmt::join(TakeCalls(), " ")), calls) << judge;
      EXPECT_EQ(std::ranges::count(TakeRequests(), "break_spell_req|1"), judge == Server ? tellsServer : 0);
      // Twelve ticks in all make 3000 ms, so a skill of 2000 ms that the release did not end is
      // over before the next case.
      Step(Tick, 9);
    }
  }
}

// The button is pressed again while its skill charges.
TEST_F(Casts, OfTheSameSkillFollowEachOther) {
  DefineSkill(1, 1000, "<is_storage_require>1</is_storage_require>");
  player->skillManager->SetLearnedSkillList({1});
  for (const Judge judge : {Client, Server}) {
    Set(judge);
    Cast(player, 1);
    TakeCalls();
    TakeRequests();
    Cast(player, 1);
    EXPECT_THAT(TakeCalls(), ElementsAre("cast(1)"));
    EXPECT_THAT(TakeRequests(), SizeIs(judge == Server ? 1 : 0)) << "what follows the first is the second";
    // With nothing learned the button has no skill left to cast, so the second cast runs its full
    // 1000 ms. Its buff is added only now, so what is heard below is the end of the second cast
    // and not of the first.
    player->skillManager->SetLearnedSkillList({});
    player->AddBuffer(1, BufferManager::WithoutEnd);
    TakeSaid();
    EXPECT_EQ(Watch(5), "||||1|") << "and nobody breaks that";
    EXPECT_THAT(TakeCalls(), IsEmpty());
    player->skillManager->SetLearnedSkillList({1});
  }
}

TEST_F(Casts, FailAlone) {
  DefineSkill(1, 1000, "<add_buffs_on_cast>8:0,100</add_buffs_on_cast>");
  DefineSkill(2, 1000);
  CastsTest::DefineSkill(7,
                         "<adjust_spell>1</adjust_spell><adjust_type>4</adjust_type>"
                         "<add_buffs_on_cast>8:0,100</add_buffs_on_cast>");
  Set(Client);
  TakeSaid();
  player->skillManager->AddAdjustSkillID(7);
  Cast(player, 1);
  Cast(wolf, 2);
  // The modifier that fails is logged once, and both casts go on and end after their 1000 ms.
  EXPECT_THAT(TakeProblems(), Lines("skill 1: a modifier of all values has no key 1"));
  EXPECT_EQ(Watch(5), "||||1 2|");
}

TEST_F(Casts, TakeWhatIsMissingInAListAsZeros) {
  CastsTest::DefineSkill(1, "<cd>500</cd><add_buffs_on_cast>8:0</add_buffs_on_cast><actions>10011</actions>");
  Set(Client);
  for (int i = 0; i < 2; ++i) {
    EXPECT_TRUE(Cast(wolf, 1));
    EXPECT_EQ(Present(), "8");
    // The row gives only the first value of its cooldowns. The common one counts as 0 and so ends
    // at this very moment.
    EXPECT_EQ(wolf->skillManager->GetCommonCD(), EnginePropUtils::Now());
    Step(1);
  }
  EXPECT_THAT(TakeProblems(), Lines("skill 1: a list of its row is too short")) << "once for both";
}

TEST_F(Casts, OfAnUnknownSkillDisturbNobody) {
  PbSpellOtherCastSpellResp unknown;
  unknown.spell_id = 77;
  for (const Judge judge : {Server, Client}) {
    Set(judge);
    DefineSkill(1, 1000);
    TakeSaid();
    Cast(wolf, 1);
    // Each judge gets the unknown skill by another way, and both ways must log it and leave the
    // running skill 1 alone.
    if (judge == Server) wolf->skillManager->PlaySkillByServer(unknown);
    if (judge == Client) wolf->skillManager->PlaySkillBySkillPlayer(77);
    EXPECT_THAT(TakeProblems(), Lines("SkillData Key Error:77"));
    EXPECT_EQ(Watch(5), "||||1|") << judge;
  }
}

TEST_F(Casts, AllocateNothingIfNothingHappens) {
  DefineSkill(1, 1000);
  const auto& updates = UpdateRegister::GetInstance().updateDelegates();
  for (const Judge judge : {Client, Server}) {
    Set(judge);
    Cast(wolf, 1);
    // Raising this one delegate runs only the runner of the current judge, so allocations of other
    // updates do not count.
    const UpdateDelegateBase& runner =
        **updates.Find(judge == Client ? "SkillSubjectManager,Update" : "SkillSubjectManagerServer.Update");
    const auto cast = [&] {
      // Three frames of 0.5 s exceed the 1000 ms of the skill, so each cast is over before the
      // next one.
      for (int i = 0; i < 50; ++i) {
        Cast(wolf, 1);
        for (int frame = 0; frame < 3; ++frame) {
          Clock::Advance(0.5);
          runner.onUpdate.RaiseUnguarded();
        }
      }
    };
    // The first run lets containers and pools grow to their size, and only the second is counted.
    cast();
    EXPECT_EQ(test::CountAllocations(cast), 0u) << judge;
  }
}

TEST_F(Casts, AskTheServer) {
  enum : int32_t { Plain = 1, OfBeast, OfWings };
  for (const int32_t skill : {Plain, OfBeast, OfWings}) DefineSkill(skill, 0);
  test::AddRows("wings_value", {"<id>3</id>"});
  Dress(player, Guard);
  Set(Server);
  player->SetTargetId(wolf->id);
  // Requests hold centimetres cut towards zero, so -1.239 m becomes -123. The angle is halved and
  // cut as well, so 359.8 degrees become 179.
  player->position = {-1.239f, 0.5f, 7};
  player->actor->GetTransform().SetEulerAngles({0, 359.8f, 0});
  wolf->isClientControlServerEntity = true;
  wolf->SetTargetId(player->id);
  // Skill 3 has a row in wings_value, and in its case it is the beast's skill too: the request for
  // wings wins. The same skill cast by the wolf goes out as the cast of another creature, with the
  // wolf's id in front.
  const struct {
    Ref<EntityCreature> caster;
    int32_t skill, beastsSkill;
    std::string request;
  } cases[] = {
      {player, Plain, OfBeast, fmt::format("cast_spell_to_req|1|-123|50|700|0|179|0|1|{}", wolf->id)},
      {player, OfBeast, OfBeast, "eudemon_spell_req|2|-123|50|700|0|179|0|1"},
      {player, OfWings, OfWings, "fly_action_req|3|-123|50|700|0|179|0|1"},
      {wolf, OfWings, OfWings,
       fmt::format("other_cast_spell_to_req|{}|3|200|0|0|0|0|0|0|{}", wolf->id, PlayerId)},
  };
  TakeRequests();
  for (const auto& [caster, skill, beastsSkill, request] : cases) {
    player->eudemonSkillId = beastsSkill;
    Cast(caster, skill);
    EXPECT_THAT(TakeRequests(), ElementsAre(request));
  }
}

TEST_F(Casts, OfWhichTheServerTellsAskItForNothing) {
  Set(Server);
  for (const std::string_view cells : {"", "<is_storage_require>1</is_storage_require>"}) {
    DefineSkill(1, 1000, cells);
    TakeSaid();
    player->skillManager->SetLearnedSkillList({1});
    // The cast comes from the server, so neither its start nor its end may send a request, not
    // even for a skill that charges.
    player->skillManager->PlaySkillByServer({.spell_id = 1});
    EXPECT_EQ(Watch(5), "||||1|") << "one sees it";
    EXPECT_THAT(TakeRequests(), IsEmpty()) << cells;
  }
}
}  // namespace
}  // namespace combat
