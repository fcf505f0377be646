/*
 * Plays the server's announcements to the entity registry and reads the notes that the entities'
 * hooks leave. Arrive and Leave queue and cancel arrivals, Step lets a frame pass and turns a
 * waiting arrival into an entity, and TakeNotes returns the hooks called since the last time. On
 * replaces a hook, which lets the tests destroy an entity or throw in the middle of its arrival.
 * Types with a pool add a second path, on which an entity that left comes back by OnReuse.
 */
#include "engine/core/entity/entity_arrivals.h"

#include <functional>

#include "engine/core/entity/registry_test.h"

namespace {
using namespace platform;
using test::Actor, test::Lines, test::Raises;

struct Arrivals : test::RegistryTest {
  std::string StepAndTakeNotes() {
    Step();
    return TakeNotes();
  }
};

// Entity 2 leaves while it waits and costs no frame, so the second step already brings 3. That one
// also gets OnEnterSpace, because the scene has been entered by then.
TEST_F(Arrivals, BecomeEntitiesOneAFrameUnlessTheyLeaveBefore) {
  Arrive(1, "Monster", {{"name", "rat"}, {"level", uint16_t{2}}, {"cur_hp", int32_t{7}}});
  Arrive(2, "Monster");
  Arrive(3, "Monster");
  Leave(2);
  EXPECT_EQ(StepAndTakeNotes(),
            "1 OnInit, 1 level 2, 1 SetAttrs return {name='rat',level=2,cur_hp=7,}, "
            "1 SetPosition (0, 0, 0), 1 SetRotation, 1 OnEnterWorld, ");
  EXPECT_FALSE(registry.HasEntity(3));
  registry.OnEnterScene();
  TakeNotes();
  EXPECT_EQ(StepAndTakeNotes(),
            "3 OnInit, 3 SetAttrs return {}, 3 SetPosition (0, 0, 0), 3 SetRotation, 3 OnEnterWorld, "
            "3 OnEnterSpace, ");

  // News of an entity that is already there updates it and does not run OnInit again. Its x counts
  // hundredths, 12345 for 123.45, and its angle counts steps of two degrees, 45 for 90.
  const auto move = Tell<CellAttachedInfo>(1, "Monster", {{"level", uint16_t{3}}});
  move->x = 12345;
  move->eulerAnglesY = 45;
  EventDispatcher::TriggerEvent(RPCEvents::Instance().AOINewEntity, move);
  EXPECT_EQ(StepAndTakeNotes(),
            "1 level 3, 1 SetAttrs return {level=3,}, 1 SetRotation, 1 Teleport (123.45, 0, 0), ");
  EXPECT_EQ(registry.GetEntity(1)->rotation, Quaternion::AngleAxis(90, Vector3::Up));
}

TEST_F(Arrivals, BringWhatWasToldOfThemMeanwhile) {
  const RPCEvents& events = RPCEvents::Instance();
  const auto tellAttributes = [&](Attributes attributes) {
    EventDispatcher::TriggerEvent(events.OtherAttriSync, Tell<AttachedInfo>(1, "Monster", attributes).get());
  };
  const auto tellPlace = [&](const std::string& event, int32_t x, int32_t y, uint8_t angle) {
    const auto place = Tell<CellAttachedInfo>(1, "Monster");
    std::tie(place->x, place->y, place->eulerAnglesY) = std::tuple(x, y, angle);
    EventDispatcher::TriggerEvent(event, place.get());
  };
  // What is told while the arrival waits is merged into it. cur_hp keeps its place and takes the
  // new 0, and name is added at the end. The teleport changes x to 3, but y stays at the 2 of the
  // position before it, and so does the angle.
  Arrive(1, "Monster", {{"level", uint16_t{2}}, {"cur_hp", int32_t{7}}});
  EXPECT_EQ(registry.GetEntityDef(1)->Name, "Monster") << "or its attributes could not be read";
  tellAttributes({{"name", "rat"}, {"cur_hp", int32_t{0}}});
  tellPlace(events.OtherEntityPosSync, 100, 200, 45);
  tellPlace(events.OtherEntityPosTeleport, 300, 400, 0);
  EXPECT_EQ(StepAndTakeNotes(),
            "1 OnInit, 1 level 2, 1 SetAttrs return {level=2,cur_hp=0,name='rat',}, "
            "1 SetPosition (3, 2, 0), 1 SetRotation, 1 OnEnterWorld, ");
  EXPECT_EQ(registry.GetEntity(1)->rotation, Quaternion::AngleAxis(90, Vector3::Up));

  // Whoever is there and was announced anew hears of it twice.
  Arrive(1, "Monster", {{"level", uint16_t{2}}});
  tellAttributes({{"level", uint16_t{3}}});
  EXPECT_EQ(TakeNotes(), "1 SetAttr level=3, 1 level 3, ");
  // The waiting arrival took the 3 as well. With its first level it would set the entity back to
  // 2.
  EXPECT_THAT(StepAndTakeNotes(), testing::StartsWith("1 level 3, "));
}

// An entity defined as GameMgr and one without a definition are both passed over without any hook.
TEST_F(Arrivals, PassOverWhoLivesOnTheServersAlone) {
  const auto manager = Tell<CellAttachedInfo>(1, "Monster");
  manager->entity = std::make_shared<EntityDef>();
  manager->entity->Name = "GameMgr";
  EventDispatcher::TriggerEvent(RPCEvents::Instance().AOINewEntity, manager);
  const auto unknown = Tell<CellAttachedInfo>(2, "Monster");
  unknown->entity = nullptr;
  EventDispatcher::TriggerEvent(RPCEvents::Instance().AOINewEntity, unknown);
  Step(0.1, 3);
  EXPECT_EQ(TakeNotes(), "");
}

TEST_F(Arrivals, WithoutAClassOfTheirOwnGetNoAttributes) {
  Arrive(1, "NPC", {{"name", "Ann"}, {"level", uint16_t{2}}});
  EXPECT_EQ(StepAndTakeNotes(), "1 OnInit, 1 SetPosition (0, 0, 0), 1 SetRotation, 1 OnEnterWorld, ");
}

// A pool belongs to a type and a value of its tag, here owner_id, and a type cannot have a second
// tag. The pet of owner 7 therefore does not serve owner 8, who gets a new one, but comes back for
// the next arrival with owner 7. It then gets OnReuse in place of OnInit and does not enter the
// world again.
TEST_F(Arrivals, ComeBackFromThePoolOfTheirTag) {
  registry.AddEntityTypePool("Pet", "owner_id");
  EXPECT_THAT([&] { registry.AddEntityTypePool("Pet", "level"); }, Raises("Pet"));
  Arrive(1, "Pet", {{"owner_id", uint32_t{7}}});
  Step();
  const Ref<Entity> pet = registry.GetEntity(1);
  TakeNotes();
  // The id is gone after this hook, so the registry must not rely on it to finish the release.
  On("OnRelease", [](Actor& self) { self.id = 0; });  // as a script can
  Leave(1);
  EXPECT_EQ(TakeNotes(), "1 OnRelease, ");
  Actor::GetStage().acts.clear();

  Arrive(2, "Pet", {{"owner_id", uint32_t{8}}});
  EXPECT_THAT(StepAndTakeNotes(), testing::StartsWith("2 OnInit"));
  Arrive(3, "Pet", {{"owner_id", uint32_t{7}}});
  EXPECT_EQ(StepAndTakeNotes(),
            "3 OnReuse, 3 SetAttrs return {owner_id=7,}, 3 SetPosition (0, 0, 0), 3 SetRotation, ");
  EXPECT_EQ(registry.GetEntity(3), pet.Get());

  Leave(3);
  TakeNotes();
  // Only now does the pet leave the world, and the reference to it becomes empty.
  registry.ClearEntityPool();
  EXPECT_EQ(TakeNotes(), "3 OnLeaveWorld, ");
  EXPECT_FALSE(pet);
}

// With owner 7 the pet comes from its pool and goes back there, but the hook clears that, too.
TEST_F(Arrivals, EndWithTheHookThatDestroysThem) {
  registry.AddEntityTypePool("Pet", "owner_id");
  registry.OnEnterScene();
  const std::pair<std::string, uint32_t> cases[] = {
      {"level", 0},   {"SetAttrs", 0}, {"SetRotation", 0}, {"OnEnterWorld", 0},
      {"OnReuse", 7}, {"level", 7},    {"SetAttrs", 7},    {"SetRotation", 7}};
  for (const auto& [hook, owner] : cases) {
    // Puts a pet into the pool of owner 7, so that the second arrival is a reuse. With owner 0 the
    // second arrival begins as new.
    Arrive(1, "Pet", {{"owner_id", owner}});
    Step();
    Leave(1);
    On(hook, [&](Actor& self) {
      registry.DestroyEntity(self.id);
      registry.ClearEntityPool();
    });
    TakeNotes();
    Arrive(2, "Pet", {{"level", uint16_t{1}}, {"owner_id", owner}});
    const std::string notes = StepAndTakeNotes();
    // Cuts the notes behind the hook that destroyed the entity. Only the notes of its end may
    // follow, so none of the later steps of the arrival has run.
    EXPECT_EQ(notes.substr(notes.find(", ", notes.find(hook))),
              owner ? ", 2 OnRelease, 2 OnLeaveWorld, " : ", 2 OnLeaveWorld, ")
        << notes;
    Actor::GetStage().acts.clear();
  }
}

TEST_F(Arrivals, StayWhileTheirReleaseFails) {
  registry.AddEntityTypePool("Pet", "owner_id");
  Arrive(1, "Pet", {{"owner_id", uint32_t{7}}});
  Step();
  On("OnRelease", [](Actor&) { throw Error("not yet"); });
  // The entity stays registered when its release throws, so the same call can be made again.
  EXPECT_THAT([&] { registry.DestroyEntity(1); }, Raises("not yet"));
  EXPECT_TRUE(registry.HasEntity(1));
  On("OnRelease", [](Actor&) {});
  registry.DestroyEntity(1);
  EXPECT_FALSE(registry.HasEntity(1));
}

TEST_F(Arrivals, AllGoTogetherAlsoWhereOneFails) {
  constexpr uint32_t First = EntityMgr::ClientEntityIDMax;
  registry.AddEntityTypePool("Pet", "owner_id");
  for (const auto end : {&EntityMgr::DestroyAllOtherEntities, &EntityMgr::DestroyAllOtherServerEntities}) {
    for (const uint32_t id : {First, First + 1}) Arrive(id, "Pet", {{"owner_id", uint32_t{7}}});
    Step(FrameSeconds, 2);
    // Throws only for the id First and then has set that id to 0. The second "no release" below
    // therefore shows that the id was put back after the first failure.
    On("OnRelease", [](Actor& self) {
      if (self.id != First) return;
      self.id = 0;
      throw Error("no release");
    });
    On("OnLeaveWorld", [](Actor&) { throw Error("no leave"); });
    EXPECT_THAT([&] { registry.DestroyEntity(First); }, Raises("no release"));

    std::invoke(end, registry);
    registry.ClearEntityPool();
    EXPECT_THAT(registry.GetEntityIDs().items, testing::IsEmpty());
    // The first pet fails at its release and at leaving. The second one is released into the pool
    // and fails at leaving when the pool is cleared.
    EXPECT_THAT(TakeLog(), Lines("no release", "no leave", "no leave"));
    Actor::GetStage().acts.clear();
  }
}

// Neither the world nor the pool keeps them, and the next one begins as new.
TEST_F(Arrivals, EndForGoodWithTheHookThatFails) {
  registry.AddEntityTypePool("Pet", "owner_id");
  const auto arrive = [&](uint32_t id) {
    Arrive(id, "Pet", {{"level", uint16_t{1}}, {"owner_id", uint32_t{7}}});
    return StepAndTakeNotes();
  };
  const std::pair<std::string, bool> cases[] = {
      {"level", false}, {"SetAttrs", false}, {"OnReuse", true}, {"level", true}, {"SetAttrs", true}};
  for (const auto& [hook, isReused] : cases) {
    SCOPED_TRACE(fmt::format("{} {}", hook, isReused));
    // Leaves a pet in the pool, so that the failing arrival takes the path of a reuse.
    if (isReused) {
      arrive(1);
      Leave(1);
    }
    On(hook, [](Actor&) { throw Error("no such model"); });
    EXPECT_THAT(arrive(2), testing::EndsWith("2 OnLeaveWorld, "));
    EXPECT_FALSE(registry.HasEntity(2));
    EXPECT_THAT(TakeLog(), Lines("no such model"));
    Actor::GetStage().acts.clear();

    // The same owner gets OnInit and not OnReuse, so the failed entity did not go into the pool.
    EXPECT_THAT(arrive(3),
                testing::AllOf(testing::StartsWith("3 OnInit"), testing::EndsWith("3 OnEnterWorld, ")));
    Leave(3);
    // Empties the pool, or the next case would begin with a reused pet.
    registry.ClearEntityPool();
    TakeNotes();
  }
}

// An entity that left before it had entered, and came from a pool, would never enter the world.
TEST_F(Arrivals, EndForGoodBeforeTheyHaveEntered) {
  registry.AddEntityTypePool("Pet", "owner_id");
  On("SetAttrs", [&](Actor& self) { registry.DestroyEntity(self.id); });
  Arrive(1, "Pet", {{"owner_id", uint32_t{7}}});
  EXPECT_THAT(StepAndTakeNotes(), testing::EndsWith("1 OnLeaveWorld, "));
}

TEST_F(Arrivals, AFailureEndsOneAndTheNextFollows) {
  registry.AddEntityTypePool("Monster", "cur_hp");
  Arrive(1, "Monster", {{"cur_hp", int32_t{5}}});
  Arrive(2, "Monster");
  // The failed arrival uses up this frame, and entity 2, which has no tag, follows in the next.
  Step();
  EXPECT_THAT(TakeLog(), Lines("Monster is pooled by cur_hp"));
  Step();
  EXPECT_THAT(registry.GetEntityIDs().items, testing::ElementsAre(2));
}
}  // namespace
