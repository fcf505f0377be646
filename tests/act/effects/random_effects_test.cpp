// Random deeds between the frames and from inside the callbacks. All effects must still end, each callback
// comes at most once, and every object goes back to the pool.

#include "act/effects/effects_test.h"
#include "support/chance.h"

namespace act {
namespace {
using namespace platform;
using test::Below, test::OneIn;

// Some characters lack the bone, and on dying ones no object can be hung.
bool IsExpected(std::string_view line) {
  // The first text is what MakeCallback() throws. One match is enough, and Play() fails on a log
  // line with none.
  return line.find("on purpose") != line.npos || line.find("slotName:") != line.npos ||
         line.find("is being destroyed") != line.npos;
}

struct RandomEffects : EffectsTest {
  Ref<ACTActor> AnyActor();
  template <class... Args> Action<Args...> MakeCallback();
  void PlaySomething();
  void ChangeSomething();
  void Play();

  std::vector<Ref<ACTActor>> actors = std::vector<Ref<ACTActor>>(4);
  // The number from the latest call that returned one. A bullet returns none and leaves it as it
  // was.
  uint32_t youngest = 0;
  // Set while Play() winds down, so that late callbacks and listeners start nothing new.
  bool isOver = false;
};

Ref<ACTActor> RandomEffects::AnyActor() {
  Ref<ACTActor>& actor = actors[Below(actors.size())];
  if (actor) return actor;
  actor = OneIn(2) ? MakeHero() : MakeActor("actor", {1, 0, 0});
  using Listener = ACTEventListener::VoidDelegate::Listener;
  // This runs in the middle of a destruction and may itself destroy other actors or start effects
  // on them.
  ACTEventListener::Get(actor->GetOwner()).onDestroy.Add(Listener::Unowned([this](Ref<SceneObject>) {
    if (!isOver && OneIn(2)) ChangeSomething();
  }));
  return actor;
}

template <class... Args> Action<Args...> RandomEffects::MakeCallback() {
  // The counter lives in the lambda, so two callbacks made here do not share it. A second call of
  // the same one makes it 2 and fails.
  return Action<Args...>::Unowned([this, calls = 0](Args...) mutable {
    EXPECT_EQ(++calls, 1);
    if (!isOver && OneIn(2)) ChangeSomething();
    if (OneIn(9)) throw Error("on purpose");
  });
}

void RandomEffects::PlaySomething() {
  constexpr int Locations = int(ACTVFXLocationType::SELF_LOCAL_ONLY_POS_WORLD_FACE) + 1;
  const auto priority = VisualFXPriority(Below(2));
  ACTDataVisualFX& record = MakeRecord(1, ACTVFXLocationType(Below(Locations)));
  record.Slot = "hand";
  // Gives -1, 0, 1 or 2. The cast comes first, so the subtraction is done in floats and cannot
  // wrap.
  record.Duration = static_cast<float>(Below(4)) - 1;
  record.AppearDelay = OneIn(3) ? 0.5f : 0;
  record.DisappearDelay = OneIn(3) ? 0.5f : 0;
  record.Perfabs_H_Name = OneIn(9) ? "missing" : "spark";
  const Ref<ACTActor> actor = AnyActor(), target = AnyActor();
  switch (Below(4)) {
    case 0: youngest = Manager().PlayACTVisualFX(1, actor, -1, 0, priority); return;
    case 1:
      youngest = Manager().PlayACTTracer(1, 9, actor, {}, target, MakeCallback<>(), 0, priority);
      return;
    case 2:
      return Manager().PlayACTBullet(1, {.speed = 9}, actor, {}, {1, 2, 3}, MakeCallback<Vector3>(), 0,
                                     priority);
    default: {
      ACTEventLaserVisualFX laser;
      laser.LaserList.resize(1, {.VisualFXID = 1, .startFXID = 1, .endFXID = 1});
      laser.Duration = record.Duration;
      youngest = Manager().PlayACTLaser(laser, actor, target, {}, 0, priority);
    }
  }
}

void RandomEffects::ChangeSomething() {
  // The numbers 8 to 11 have no case of their own and fall to PlaySomething(), so a third of the
  // changes start an effect.
  switch (Below(12)) {
    case 0: return Manager().ReleaseACTVisualFx();
    case 1: return Driver().ObjectPool->ClearPool();
    case 2: return DestroyNow(Ref(AnyActor()->GetOwner()));
    case 3: return Destroy(Ref(AnyActor()->GetOwner()));
    case 4: return AnyActor()->GetOwner().SetActive(OneIn(2));
    case 5: return DestroyNow(loader.made.empty() ? nullptr : loader.made[Below(loader.made.size())]);
    case 6: loader.isHeld = OneIn(2); return loader.Deliver();
    // Reaches back up to four numbers. Near the start the unsigned value wraps: 0 - 3 gives
    // 4294967293, which must do no harm either.
    case 7: return Manager().StopVisualFX(youngest - Below(5));
    default: return PlaySomething();
  }
}

void RandomEffects::Play() {
  for (int frame = 0; frame < 200; ++frame) {
    for (int change = 0; change < 3; ++change) ChangeSomething();
    Step();
  }
  // Must be set before the delivery and the steps below, whose callbacks would otherwise keep
  // adding effects.
  isOver = true;
  loader.isHeld = false;
  loader.Deliver();
  for (int i = 0; i < 3; ++i) {
    Step(10);
    Manager().ReleaseACTVisualFx();
  }
  EXPECT_EQ(Manager().CountLive(), 0);
  // With no effect live, the objects should lie in the pool. Clearing it and stepping once must
  // destroy them, which the loop below sees as empty references.
  Driver().ObjectPool->ClearPool();
  Step();
  for (const Ref<SceneObject>& object : loader.made) EXPECT_FALSE(object) << "it is still in use";
  for (const std::string& line : TakeLog()) EXPECT_TRUE(IsExpected(line)) << line;
  // The same fixture serves all seeds. The next one needs callbacks that act again and a list
  // without dead objects, while the actors are carried over.
  isOver = false;
  loader.made.clear();
}

TEST_F(RandomEffects, EndAndLeaveNothingBehind) {
  test::PlaySeeds("EFFECT_ROUNDS", 20, [this](int seed) {
    Random::Engine().Seed(seed);
    Play();
  });
}
}  // namespace
}  // namespace act
