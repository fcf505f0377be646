#include "combat/death/deaths_test.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/constants/physics_layer_define.h"
#include "support/near.h"
#include "support/tables.h"
#include "world/entity/game_object_pool_manager.h"

namespace combat {
namespace {
using namespace platform;
using Type = ActorDeathController::DisappearType;
using testing::ElementsAre, testing::IsEmpty;

class ActorDeaths : public DeathsTest {
 protected:
  static constexpr float Never = -1;

  struct Road {
    float sunk, gone;  // seconds after the frame in which the waits begin
    bool operator==(const Road&) const = default;
  };
  static Road Follow(Ref<ACTActor> body) {
    Road road{Never, Never};
    Step();
    for (float now = Tick; now <= 20; now += Tick) {
      Step();
      if (!IsThere(body)) return {road.sunk, now};
      if (road.sunk == Never && body->actorController->IsSinking()) road.sunk = now;
    }
    return road;
  }
  friend void PrintTo(const Road& road, std::ostream* out) {
    *out << fmt::format("sunk after {} s, gone after {} s", road.sunk, road.gone);
  }

  static void SetTimes(std::string_view times, std::string_view specialMonsters) {
    test::AddRows("global_params", {fmt::format("<id>1306</id><value>{}</value>", times),
                                    fmt::format("<id>1307</id><value>{}</value>", specialMonsters)});
  }

  const std::string monster = EntityConfig::Instance().ENTITY_TYPE_NAME_MONSTER;
};

TEST_F(ActorDeaths, TakeTheTimeOfTheirKind) {
  constexpr int32_t Special = 99999;
  const struct {
    std::string_view who;
    std::string entityType;
    int32_t monsterId;
    Road plain, flying;  // that one lies a second longer
    Type disappears = Type::Sink;
  } cases[] = {
      {"a monster that flies", monster, Toad, {Tick, 2}, {Tick, 3}},
      {"another monster", monster, Dummy, {11, 16}, {Never, 6}},
      {"no monster", "Avatar", 0, {11, 16}, {Never, 6}},
      {"a special one", monster, Special, {Never, Tick}, {Tick, 1}},
      {"one that doesn't sink", monster, Dummy, {Never, 11}, {Never, 11}, Type::Directly},
      {"one that goes at once", monster, Dummy, {Never, Tick}, {Never, Tick}, Type::None},
  };
  ActorDeathBase::Init();
  for (const auto& one : cases) {
    for (const bool flies : {false, true}) {
      Mortal creature(MakeModel());
      const Ref<ACTActor> body = creature.actor;
      creature.SetMonsterId(one.monsterId);
      creature.entityType = one.entityType;
      creature.death->disappearType = one.disappears;
      creature.death->flyingTime = 1;
      if (flies) creature.death->MoveByMovement({});
      creature.death->OnDeath();
      EXPECT_EQ(Follow(body), flies ? one.flying : one.plain) << one.who << (flies ? ", flying" : "");
    }
  }

  const Ref<ACTActor> nobodys = MakeModel();
  nobodys->GetOwner().Add<ActorDeathController>()->OnDeath();
  EXPECT_EQ(Follow(nobodys), Road(Tick, 3));
}

TEST_F(ActorDeaths, ReadTheirTimesWhenThePlayerEntersTheWorld) {
  const ActorDeathBase::Settings& settings = ActorDeathBase::Shared();
  const auto others = [&] { return std::pair(settings.other.sink, settings.other.destroy); };
  SetTimes("1,2,3,4.5,5,6", "8,9");
  ActorDeathBase::Init();
  EXPECT_EQ(others(), std::pair(3.0f, 4.5f));
  EXPECT_EQ(settings.monster.destroy, 2);
  EXPECT_EQ(settings.special.sink, 5);

  SetTimes("7,7,7,7,7", "10");
  ActorDeathBase::Init();
  EXPECT_EQ(others(), std::pair(3.0f, 4.5f)) << "one is missing";
  EXPECT_THAT(settings.SpecialMonsters, ElementsAre(8, 9, 10));

  SetTimes("7,7,7,7,7,soon", "11");
  EXPECT_THAT([] { ActorDeathBase::Init(); }, test::Raises("1306"));
  EXPECT_EQ(others(), std::pair(3.0f, 4.5f));
}

// A body lies for 11 s, and sinks for 5 s.
TEST_F(ActorDeaths, EndWhenTheCreatureLivesAgain) {
  for (const int frames : {0, 10, 50}) {
    Mortal creature(MakeModel());
    const Ref<ACTActor> body = creature.actor;
    creature.death->OnDeath();
    Step(frames);
    EXPECT_EQ(body->actorController->IsSinking(), frames == 50);
    creature.death->OnRelive();
    Step(100);
    EXPECT_TRUE(IsThere(body));
    EXPECT_EQ(body->GetPosition(), Vector3::Zero) << "after " << frames << " frames";
    creature.death->OnDeath();
    EXPECT_EQ(Follow(body), Road(11, 16)) << "it can die again";
  }
}

TEST_F(ActorDeaths, LeaveTheModelToTheNextCreature) {
  GameObjectPoolManager& pool = GameObjectPoolManager::GetInstance();
  Ref<ACTActor> taken;
  const auto take = Action<Ref<ACTActor>>::Unowned([&](Ref<ACTActor> actor) { taken = actor; });
  const Ref<ACTActor> model = MakeModel();
  for (const std::string_view leaves : {"before", "during", "after"}) {
    Mortal creature(model);
    if (leaves == "before") creature.Leave();
    if (creature.actor) creature.death->OnDeath();
    Step(45);
    EXPECT_EQ(IsThere(model), leaves != "before") << "a death lasts for 16 s";
    if (leaves == "during") creature.Leave();
    Step(25);
    ASSERT_FALSE(IsThere(model)) << leaves;
    EXPECT_FALSE(creature.actor || creature.death);

    pool.CreateActorGameObject(Record, take, true);
    creature.Leave();
    Step(70);
    EXPECT_EQ(taken, model);
    EXPECT_TRUE(IsThere(model)) << "the next creature has it, whoever leaves";
    EXPECT_FALSE(model->actorController->IsSinking());
    EXPECT_EQ(model->GetPosition(), Vector3::Zero);
  }

  Mortal last(model);
  last.death->OnDeath();
  last.Leave(false);
  EXPECT_TRUE(IsThere(model));
  const Ref<ACTActor> other = MakeModel();
  last.actor = other;
  Step(70);
  EXPECT_FALSE(model) << "this one was not to go to the pool";
  EXPECT_EQ(last.actor, other);
}

TEST_F(ActorDeaths, BringDownWhoHovers) {
  const Mortal creature(MakeModel({0, 3, 0}));
  creature.actor->actorController->gravity = 0;
  Step(4);
  EXPECT_EQ(creature.actor->GetPosition().y, 3);
  creature.death->OnDeath();
  Step(4);
  EXPECT_EQ(creature.actor->GetPosition().y, 0);
}

// A mount without a record cannot go to the pool.
TEST_F(ActorDeaths, LeaveTheRiderOfAMountAlone) {
  const Ref<SceneObject> model = SceneObject::Create("horse");
  SceneObject::Create("bip_ride", model);
  Mortal horse(ACTSystemDriver::actorManager().CreateActor(*model, 0));
  const Ref<ACTActor> rider = MakeModel();
  rider->rideController->Mount(horse.actor);
  horse.Leave();
  Step();
  EXPECT_FALSE(model);
  EXPECT_TRUE(IsThere(rider) && !rider->IsRiding());
}

TEST_F(ActorDeaths, AreHurriedOnceThereAreMoreThanTen) {
  std::vector<std::unique_ptr<Mortal>> creatures;
  const auto add = [&] { creatures.push_back(std::make_unique<Mortal>(MakeModel())); };
  const auto findGone = [&] {
    std::vector<size_t> gone;
    for (size_t i = 0; i < creatures.size(); ++i)
      if (!creatures[i]->actor) gone.push_back(i);
    return gone;
  };
  for (int i = 0; i < 10; ++i) add();
  for (const int i : {3, 1}) creatures[i]->death->OnDeath();
  creatures[1]->death->MoveByMovement({});
  Step(4);
  EXPECT_THAT(findGone(), IsEmpty());

  add();
  creatures[5]->death->OnDeath();
  Step();
  EXPECT_THAT(findGone(), ElementsAre(3)) << "the one that died first";
  add();
  add();
  creatures[6]->death->OnDeath();
  Step(4);
  EXPECT_THAT(findGone(), ElementsAre(1, 3, 5)) << "one counts once, though it died twice";

  creatures[7]->death->OnDeath();
  ActorDeathController::DestroyAllDeadBody();
  EXPECT_THAT(findGone(), ElementsAre(1, 3, 5, 6, 7)) << "the living stay";
}
}  // namespace
}  // namespace combat
