#include "engine/core/update/update_register.h"

#include "foundation/system/driver_host.h"
#include "platform/scene/scene_object.h"
#include "support/allocations.h"
#include "support/game_test.h"

namespace {
using namespace platform;

class UpdateRegisterTest : public test::GameTest {
 protected:
  Action<> Note(char letter) {
    return Action<>::Unowned([this, letter] { calls += letter; });
  }
  std::string CallsOfAFrame() {
    calls.clear();
    Step();
    return calls;
  }

  UpdateRegister& registry = UpdateRegister::GetInstance();
  std::string calls;
  const Action<> a = Note('a'), b = Note('b'), c = Note('c');
};

TEST_F(UpdateRegisterTest, RunsAfterTimersAndBeforeComponentsAndLateCalls) {
  struct Ordinary : Component {
    void OnFrame() override { action(); }
    Action<> action;
  };
  Step(0);
  SceneObject::Create("older")->Add<Ordinary>()->action = Note('O');
  registry.RegisterLateUpdate("one", Note('L'));
  registry.RegisterUpdate("one", a);
  registry.RegisterUpdate("two", c);
  registry.RegisterUpdate("one", b);
  TimerHeap::AddTimer(0, 0, Note('T'));
  EXPECT_EQ(CallsOfAFrame(), "TabcOL");
}

TEST_F(UpdateRegisterTest, UnregisteringTakesOutTheLastEqualFunctionOfThatNameAndKind) {
  for (const Action<>& function : {a, b, a}) registry.RegisterUpdate("one", function);
  registry.RegisterLateUpdate("one", c);
  registry.UnregisterUpdate("one", c);
  registry.UnregisterUpdate("other", a);
  registry.UnregisterLateUpdate("one", a);
  registry.UnregisterLateUpdate("other", c);
  EXPECT_EQ(CallsOfAFrame(), "abac");

  registry.UnregisterUpdate("one", a);
  registry.UnregisterLateUpdate("one", c);
  EXPECT_EQ(CallsOfAFrame(), "ab");
}

TEST_F(UpdateRegisterTest, ANameKeepsItsOneComponentBelowTheDriver) {
  registry.RegisterUpdate("one", a);
  registry.UnregisterUpdate("one", a);
  EXPECT_EQ(CallsOfAFrame(), "");
  registry.RegisterUpdate("one", b);
  registry.RegisterUpdate("one", c);

  const auto object = foundation::DriverHost::GetObject().FindChild("UpdateDelegate");
  const auto components = object->GetAllInChildren<UpdateDelegateBase>();
  ASSERT_EQ(components.size(), 1u);
  EXPECT_THAT(registry.updateDelegates(), testing::ElementsAre(testing::Pair("one", components[0])));
  EXPECT_EQ(components[0]->updateName, "one");
  EXPECT_EQ(components[0]->onUpdate.Count(), 2u);
}

TEST_F(UpdateRegisterTest, AChangeFromInsideCountsFromTheNextFrame) {
  registry.RegisterUpdate("one", Action<>::Unowned([this] {
                            registry.UnregisterUpdate("one", a);
                            registry.RegisterUpdate("one", b);
                            registry.RegisterUpdate("new", c);
                          }));
  registry.RegisterUpdate("one", a);
  EXPECT_EQ(CallsOfAFrame(), "a");
  EXPECT_EQ(CallsOfAFrame(), "bcc");
}

TEST_F(UpdateRegisterTest, AFailureEndsOnlyThatNameForThatFrame) {
  bool stumbles = true;
  const auto stumble = Action<>::Unowned([&] {
    if (stumbles) throw Error("stumbled");
  });
  for (const auto& [name, function] : {std::pair("one", a), {"one", stumble}, {"one", b}, {"two", c}}) {
    registry.RegisterUpdate(name, function);
    registry.RegisterLateUpdate(name, function);
  }
  EXPECT_EQ(CallsOfAFrame(), "acac");
  EXPECT_THAT(TakeLog(), test::Lines("stumbled", "stumbled"));
  stumbles = false;
  EXPECT_EQ(CallsOfAFrame(), "abcabc");
}

TEST_F(UpdateRegisterTest, AFunctionWhoseTargetIsGoneIsDropped) {
  auto target = std::make_unique<Object>();
  registry.RegisterUpdate("one", Action<>::Unowned([&] { target.reset(); }));
  registry.RegisterUpdate("one", Action<>::Of(*target, a));
  registry.RegisterUpdate("one", b);
  EXPECT_EQ(CallsOfAFrame(), "b");
  EXPECT_EQ((*registry.updateDelegates().Find("one"))->onUpdate.Count(), 2u);
}

TEST_F(UpdateRegisterTest, UnregisteringIsHarmlessOnceTheDriverIsGone) {
  registry.RegisterUpdate("one", a);
  DestroyNow(foundation::DriverHost::GetObject());
  EXPECT_NO_THROW(registry.UnregisterUpdate("one", a));
}

TEST_F(UpdateRegisterTest, AFrameAllocatesNothing) {
  registry.RegisterUpdate("one", a);
  registry.RegisterUpdate("one", b);
  registry.RegisterLateUpdate("one", c);
  Step();
  EXPECT_EQ(test::CountAllocations([] { Step(); }), 0u);
  EXPECT_EQ(calls, "abcabc");
}
}  // namespace
