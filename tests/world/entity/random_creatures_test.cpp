// Random deeds between the frames and from inside the scripts' functions. Whatever happens, each model and
// each manager belongs to one creature or waits in its pool. All who live stand in the next scene, and in the
// end nothing is left.

#include <set>

#include "act/actor/act_actor.h"
#include "act/system/act_system_driver.h"
#include "combat/death/actor_death_controller.h"
#include "combat/move/move_manager.h"
#include "combat/state/state_manager.h"
#include "support/chance.h"
#include "world/entity/creatures_test.h"
#include "world/player/player_setting_manager.h"

namespace world {
namespace {
using namespace platform;
using test::Below, test::OneIn;

constexpr const char* WildScript = R"(
  local models, states = {1, 1, 3, 1001, 1002, 1003, 2410, 4001, 12345}, {0, 0, 1, 10, 23, 26}
  local function one(list) return list[math.random(#list)] end
  local function yes() return math.random(2) == 1 end
  local function any()
    return VornWorld.GetEntity(VornWorld.EntityIDs[math.random(0, VornWorld.Entities.Count - 1)])
  end
  local function place() return {x = math.random(9), y = math.random(0, 3), z = math.random(9)} end
  local react
  local function goOn(creature) if creature then react(creature.entity) end end
  local deeds = {
    function(it) LuaFacade.DestroyEntity(it.id) end,
    function(it) it:SetActor(one(models)) end,
    function(it) it:SetActor(one(models)) end,
    function(it) it:CreateActor() end,
    function(it) it:CheckDestroyActor() end,
    function(it) it.canRelease, it.isLoadImmediately, it.hasActorDeathController = yes(), yes(), yes() end,
    function(it) if it.isInWorld then it:AddState(one(states)) end end,
    function(it) if it.isInWorld then it:RemoveState(one(states)) end end,
    function(it) it.actorVisible = yes() end,
    function(it) it:SetSelectTrigger() end,
    function(it) it:Teleport({x = math.random(9), y = 0, z = math.random(9)}) end,
    function(it) it:ResetCityState() end,
    function(it) it.owner_id, it.fabao_eid, it.pet_eid = any().id, any().id, any().id end,
    function(it) it.peri_eid = any().id end,
    function(it) it:SetRide(one(models), 1) end,
    function(it) if it.isInWorld then it:Move(place(), math.random(-2, 9), goOn, 0) end end,
    function(it) if it.isInWorld then it:MoveByLine(place(), math.random(-1, 9), goOn, 0, yes()) end end,
    function(it) if it.isInWorld then it:MoveByDirection(any().id, math.random(-5, 5), 1, yes()) end end,
    function(it) if it.isInWorld then it:MoveByPathFly(math.random(99), goOn, 0) end end,
    function(it) if it.isInWorld then it:StopMove() end end,
    function(it) error('on purpose') end,
  }
  function react(it)
    if isWild and math.random(4) == 1 then one(deeds)(yes() and it or any()) end
  end
  setmetatable(hooks, {__index = function() return react end}))";

bool IsExpected(std::string_view line) {
  return test::HasOneOf(line,
                        {"on purpose", "12345", "ride_slot", "cannot hang below itself", "CurrentEntity"});
}

class RandomCreatures : public CreaturesTest {
 protected:
  RandomCreatures() {
    Run(WildScript);
    Registry().OnEnterScene();
  }
  void Play(int seed);

 private:
  void ChangeScene();
  void ChangeSomething();
  void Check();
  void CheckNextScene();
};

void RandomCreatures::ChangeScene() {
  Registry().OnLeaveScene();
  pool.BeforeLoadScene();
  Registry().OnEnterScene();
}

void RandomCreatures::ChangeSomething() {
  constexpr const char* Types[] = {"Monster", "Monster",          "NPC",         "Avatar", "Pet", "Fabao",
                                   "Peri",    "CreateRoleAvatar", "PlayerAvatar"};
  const std::vector<Ref<Entity>> all = Registry().GetEntitys().GetAll();
  if (all.size() < 3 || OneIn(3)) {
    const Attributes attributes = {{"vocation", uint16_t{1}}, {"state_cell", OneIn(3) ? 1u : 0u}};
    Arrive(Types[Below(std::size(Types))], attributes, OneIn(2) ? 7 : 0);
    return;
  }
  const Ref<EntityCreature> it = all[Below(all.size())].As<EntityCreature>();
  switch (Below(6)) {
    case 0: return Leave(it);
    case 1: return Set(it, "cur_hp", int64_t{Below(2)});
    case 2: return Set(it, "state_cell", 1u << Below(27));
    case 3:
      if (it->actor) DestroyNow(it->controlActor()->GetOwner());
      return;
    case 4:
      if (!OneIn(5)) return;
      return ChangeScene();
    default: return it->SetActor(OneIn(2) ? Wolf : Guard);
  }
}

void RandomCreatures::Check() {
  std::set<uint64_t> owned;
  for (const Ref<Entity>& entity : Registry().GetEntitys().GetAll()) {
    const Ref<EntityCreature> it = entity.As<EntityCreature>();
    EXPECT_EQ(it->moveManager->owner, it);
    EXPECT_TRUE(owned.insert(it->moveManager.Id()).second) << "two have it";
    if (!it->actor) continue;
    EXPECT_TRUE(owned.insert(it->actor.Id()).second) << "two have it";
    EXPECT_EQ(it->actor->owner, Ref<Object>(*it));
  }
  for (const auto& [id, actor] : ACTSystemDriver::actorManager().actors()) {
    if (!actor->GetOwner().IsActiveInTree() || owned.contains(actor.Id())) continue;
    const Ref<ACTActor> rider = actor->GetRideOwner();
    const bool isBody = actor->GetOwner().Get<ActorDeathController>() && !actor->owner;
    EXPECT_TRUE(isBody || (rider && owned.contains(rider.Id())))
        << "nobody has " << actor->GetOwner().GetName();
  }
  for (const std::string& line : TakeProblems()) EXPECT_TRUE(IsExpected(line)) << line;
}

void RandomCreatures::CheckNextScene() {
  constexpr int32_t NoModel = 0, UnknownModel = 12345;
  ChangeScene();
  Finish();
  Step(FrameSeconds, 70);
  for (const Ref<Entity>& entity : Registry().GetEntitys().GetAll()) {
    const Ref<EntityCreature> it = entity.As<EntityCreature>();
    if (!it->isAlive() || it->actorID == NoModel || it->actorID == UnknownModel) continue;
    const bool hasItsModel = it->actor && it->actor->actorData->ID == it->actorID;
    const bool lies = hasItsModel && it->actor->animationController->IsInState("die");
    const bool rests = hasItsModel && !it->actor->IsEnabled();  // as NPCs do once the player has left
    EXPECT_TRUE(hasItsModel && (rests || !lies)) << it->entityType << " with model " << it->actorID;
  }
  TakeProblems();
}

void RandomCreatures::Play(int seed) {
  Random::Engine().Seed(seed);
  Run(fmt::format("math.randomseed({}) isWild = true", seed));
  for (int frame = 0; frame < 200 && !HasFailure(); ++frame) {
    RunLogged("a deed", [this] { ChangeSomething(); });
    Settle();
    Step();
    Check();
    TakeCalls();
  }
  Run("isWild = false");
  CheckNextScene();
  Registry().DestroyAllEntities();
  Registry().ClearEntityPool();
  Step(1, 20);
  pool.Clear();
  Step();
  EXPECT_TRUE(ACTSystemDriver::actorManager().actors().empty());
  PlayerSettingManager::GetInstance().maxScreenMonsterCount = 2;
  EXPECT_FALSE(Arrive("Monster")->crowd.isHideMonster()) << "somebody who has gone still counts";
  PlayerSettingManager::GetInstance() = {};
}

TEST_F(RandomCreatures, OwnWhatIsTheirs) {
  test::PlaySeeds("CREATURE_ROUNDS", 10, [this](int seed) { Play(seed); });
}
}  // namespace
}  // namespace world
