#include "act/actor/act_actor.h"
#include "combat/target/targets_test.h"
#include "net/codec/value_codecs.h"
#include "net/definitions/entity_def.h"
#include "net/messages/pluto.h"
#include "support/ground.h"

namespace combat {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

class SafeAreas : public TargetsTest {
 protected:
  SafeAreas() {
    Run(R"(
      function hooks.__setattr__(_, name, value) if name == 'inSafeArea' then Record(name, value) end end
      function news.CONTROL_UI(isShown, part) Record('interface', isShown, part) end)");
    const auto definition = std::make_shared<EntityDef>();
    definition->Base.Add({1, "set_fight_idle_state_req", {&VInt32::Instance()}});
    Pluto::CurrentEntity() = definition;
  }

  void Come(bool isSafe) {
    test::DrawGround(isSafe ? "origin 0 0\n+" : "origin 0 0\n.");
    Step();
  }
};

TEST_F(SafeAreas, AreToldOnceAndEndTheFight) {
  const Ref<EntityCreature> wolf = Meet("Monster", 5);
  player->SetTargetId(wolf->id);
  TakeCalls();
  TakeMessages();
  Come(true);
  EXPECT_THAT(TakeCalls(), ElementsAre("RefreshTargetId(0)", "inSafeArea(true)", "interface(false, 2)"));
  EXPECT_THAT(TakeMessages(), testing::EndsWith("1|set_fight_idle_state_req|0\n"));
  EXPECT_TRUE(player->actor->inSafeArea);
  EXPECT_FALSE(lock->CanBeTarget(*wolf, false));
  Step();
  EXPECT_THAT(TakeCalls(), IsEmpty());

  Come(false);
  EXPECT_THAT(TakeCalls(), ElementsAre("inSafeArea(false)", "interface(true, 2)"));
  EXPECT_THAT(TakeMessages(), testing::EndsWith("1|set_fight_idle_state_req|1\n"));
  EXPECT_FALSE(player->actor->inSafeArea);
  EXPECT_TRUE(lock->CanBeTarget(*wolf, false));
}

TEST_F(SafeAreas, AreToldOnceToScriptsThatFail) {
  Run(R"(
    function hooks.RefreshTargetId() error('no target') end
    function hooks.__setattr__(_, name) if name == 'inSafeArea' then error('no attribute') end end
    function news.CONTROL_UI() error('no interface') end)");
  EXPECT_THAT([&] { player->SetTargetId(Meet("Monster", 5)->id); }, test::Raises("no target"));
  Come(true);
  EXPECT_THAT(TakeProblems(), test::Lines("no target", "no attribute", "no interface"));
  Step();
  EXPECT_THAT(TakeProblems(), IsEmpty());
}

TEST_F(SafeAreas, AreToldToANewModel) {
  Come(true);
  TakeCalls();
  player->ForgetActor();
  Dress(player, Guard);
  EXPECT_TRUE(player->actor->inSafeArea);
  EXPECT_THAT(TakeCalls(), testing::IsSupersetOf({"inSafeArea(true)", "interface(false, 2)"}));
}
}  // namespace
}  // namespace combat
