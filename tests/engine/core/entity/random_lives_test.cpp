// Random changes of the registry from inside all hooks. Every entity must still live a correct life.

#include <set>

#include "engine/core/entity/entity_property_manager.h"
#include "engine/core/entity/registry_test.h"
#include "support/chance.h"

namespace {
using namespace platform;
using test::Actor, test::Below, test::OneIn;

constexpr const char* Hooks[] = {"OnInit",         "OnEnterWorld", "OnLeaveWorld", "OnReuse",  "OnRelease",
                                 "OnEnterSpace",   "OnLeaveSpace", "SetAttr",      "SetAttrs", "SetPosition",
                                 "OnCellAttached", "SetRotation",  "Teleport",     "say_resp", "level"};
constexpr const char* Types[] = {"Monster", "Pet", "Pet", "Avatar", "PlayerAvatar", "SkillShowAvatar", "NPC"};

// An entity whose `OnInit` makes another of its id is refused.
bool IsExpected(std::string_view line) {
  return test::HasOneOf(line, {"on purpose", "belongs to another entity"});
}

class RandomEntities : public test::RegistryTest {
 protected:
  void Play();

 private:
  enum class State { Living, Pooled, Gone };

  uint32_t AnyId();
  static const char* AnyType() { return Types[Below(std::size(Types))]; }
  State& StateOf(const Entity& entity) { return states[Ref<const Entity>(entity).Id()]; }

  void Hear(std::string_view hook, Actor& self);
  void ChangeSomething();
  void Change();
  void ClearSomething();
  void TellSomething();
  void CheckRegistry();

  std::map<uint64_t, State> states;
  int depth = 0;          // of changes inside changes
  bool isEnding = false;  // in `DestroyAllEntities` those who have left stay registered until the last has
};

uint32_t RandomEntities::AnyId() {
  const std::vector<uint32_t>& ids = registry.GetEntityIDs().items;
  return ids.empty() || OneIn(2) ? EntityMgr::ClientEntityIDMax + Below(8) : ids[Below(ids.size())];
}

void RandomEntities::Hear(std::string_view hook, Actor& self) {
  State& state = StateOf(self);
  const bool leaves = hook == "OnLeaveWorld";
  EXPECT_TRUE(self.IsAlive() && (state != State::Gone || isEnding)) << hook;
  EXPECT_TRUE(leaves || (state == State::Pooled) == (hook == "OnReuse")) << hook;
  if (!leaves) state = State::Living;

  ChangeSomething();
  const bool fails = OneIn(40);
  if (leaves) state = State::Gone;
  if (hook == "OnRelease" && !fails) state = State::Pooled;
  if (fails) throw Error("on purpose");
}

void RandomEntities::ChangeSomething() {
  if (depth > 4) return;
  ++depth;
  RunLogged("change", [&] { Change(); });
  --depth;
  CheckRegistry();
}

void RandomEntities::Change() {
  const auto change = Action<>::Unowned([this] { ChangeSomething(); });
  const auto attrSet = Action<Entity&>::Unowned([this](Entity&) { ChangeSomething(); });
  if (OneIn(2)) return TellSomething();
  if (OneIn(12)) return ClearSomething();
  Entity* entity = registry.GetEntity(AnyId());
  switch (Below(9)) {
    case 0: return registry.OnEnterScene();
    case 1: return registry.OnLeaveScene();
    case 2: return void(registry.CreateClientEntity(AnyType(), attrSet));
    case 3: return EntityPropertyManager::Instance().AddEventListener(entity, "level", change);
    case 4: return entity ? registry.SetAttr(*entity, "level", uint16_t{1}) : void();
    case 5: return entity ? void(entity->cacheTag = Below(3)) : void();  // as scripts can
    case 6: return registry.DestroyEntity(AnyId());
    default: return void(registry.CreateEntity(AnyId(), AnyType(), attrSet));
  }
}

void RandomEntities::ClearSomething() {
  switch (Below(4)) {
    case 0: return registry.DestroyAllOtherEntities();
    case 1: return registry.DestroyAllOtherServerEntities();
    case 2: return registry.ClearEntityPool();
  }
  const bool before = std::exchange(isEnding, true);
  registry.DestroyAllEntities();
  isEnding = before;
}

void RandomEntities::TellSomething() {
  const RPCEvents& events = RPCEvents::Instance();
  const Attributes attributes = {{"level", uint16_t{1}}, {"owner_id", uint32_t(Below(3))}, {"cur_hp", 1}};
  const auto tell = [&]<class Record>(const std::string& event) {
    EventDispatcher::TriggerEvent(event, Tell<Record>(AnyId(), "Pet", attributes).get());
  };
  switch (Below(12)) {
    case 0: return Attach(AnyId(), "Avatar", {{"level", uint16_t{1}}, {"cur_hp", 1}});
    case 1: return tell.operator()<CellAttachedInfo>(events.EntityCellAttached);
    case 2: return tell.operator()<AttachedInfo>(events.AvatarAttriSync);
    case 3: return tell.operator()<AttachedInfo>(events.OtherAttriSync);
    case 4: return tell.operator()<CellAttachedInfo>(events.EntityPosSync);
    case 5: return tell.operator()<CellAttachedInfo>(events.OtherEntityPosTeleport);
    case 6: return EventDispatcher::TriggerEvent(events.RPCResp, "say_resp", List());
    default: return Arrive(AnyId(), "Pet", attributes);
  }
}

void RandomEntities::CheckRegistry() {
  const std::vector<uint32_t>& ids = registry.GetEntityIDs().items;
  EXPECT_EQ(std::set(ids.begin(), ids.end()).size(), ids.size());
  EXPECT_EQ(std::ssize(ids), registry.GetEntitys().Count());
  for (const uint32_t id : ids) {
    const Entity* entity = registry.GetEntity(id);
    ASSERT_TRUE(entity && entity->IsAlive() && entity->id == id);
    EXPECT_TRUE(StateOf(*entity) == State::Living || isEnding);
  }
  const Ref<Entity> player = registry.CurrentEntity();
  EXPECT_TRUE(!player || registry.GetEntity(player->id) == player.Get());
}

void RandomEntities::Play() {
  for (const char* hook : Hooks) On(hook, [this, hook](Actor& self) { Hear(hook, self); });
  for (int frame = 0; frame < 100 && !HasFailure(); ++frame) {
    for (int change = 0; change < 5; ++change) ChangeSomething();
    Step();
    TakeNotes();
    for (const std::string& line : TakeLog()) EXPECT_TRUE(IsExpected(line)) << line;
  }
  Actor::GetStage().acts.clear();
  registry.DestroyAllEntities();
  registry.ClearEntityPool();
  registry.OnLeaveScene();
  Step();
  states.clear();
}

TEST_F(RandomEntities, StayCorrect) {
  registry.AddEntityTypePool("Pet", "owner_id");
  test::PlaySeeds("ENTITY_ROUNDS", 20, [this](int seed) {
    Random::Engine().Seed(seed);
    Play();
  });
}
}  // namespace
