#include <fmt/ranges.h>

#include "act/actor/act_actor.h"
#include "act/equip/model_equip_tools.h"
#include "act/system/act_system_driver.h"
#include "combat/death/actor_death_controller.h"
#include "combat/managers/creature_manager_object_pool.h"
#include "combat/move/move_manager.h"
#include "combat/state/state_manager.h"
#include "engine/core/constants/entity_config.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "support/allocations.h"
#include "support/near.h"
#include "world/entity/creatures_test.h"
#include "world/entity/entity_player.h"
#include "world/player/player_setting_manager.h"

namespace world {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

class CreatureLives : public CreaturesTest {
 protected:
  static constexpr uint32_t Tag = 7;

  // Tells all about a creature that fights look at.
  static std::string Describe(const EntityCreature& it) {
    const StateManager& states = *it.stateManager;
    std::string forbidden;
    for (size_t action = 0; action < ACTION_IDX_LEN; ++action)
      forbidden += states.CanDO(static_cast<CharacterAction>(action)) ? '.' : 'x';
    const MoveManager& moves = *it.moveManager;
    const Transform& body = it.actor->GetBody();
    return fmt::format(
        "hp {}/{}, level {}, speed {}, vocation {}, camp {}, mp {}, target {}, boards {}, lives {}\n"
        "states {:x} {}, armour {}, crashes {}, collidable {}, shown {} {} on layer {}\n"
        "size {} {}, type {}, spirit {}, treasure {}, moved by {} {} {} {}, buffs {}, watched {}, fights {}\n"
        "scale {}, pose {} {}, gravity {}, dies {} {}, heard by {}",
        it.cur_hp(), it.max_hp, it.level(), it.speed, it.vocation, it.realCamp(), it.cur_mp, it.target_id(),
        it.showEntityList.items.size(), it.isAlive(), states.currentState(), forbidden, it.superArmorLevel,
        it.checkCrashWall, it.collidable(), it.CanDisplay() && it.actorVisible(), it.actor->IsVisible(),
        it.actor->GetLayer(), it.hitRadius, it.hitHeight, it.monsterType, it.peri_eid, it.fabao_eid,
        it.delegateEid(), it.isClientControlServerEntity, static_cast<int>(moves.accordingMode()),
        static_cast<int>(moves.defaultAccordingMode), it.isInit, it.IsTriggerPlaySkillEvent(1),
        it.fight_idle_state(), body.GetLocalScale().x, it.actor->inSafeArea, it.actor->actorState->IsReady,
        it.actor->actorController->gravity, bool(it.actorDeathController()), it.clearTarget(),
        it.OnDeathEvent.Count());
  }

  static std::pair<size_t, size_t> CountWhatLives() {
    Registry().ClearEntityPool();
    ActorDeathController::DestroyAllDeadBody();
    CreatureManagerObjectPool::ClearAllData();
    GameObjectPoolManager::GetInstance().Clear();
    Step(61, 3);  // assets that nobody uses end only once a minute
    LuaDriver::Instance()->LuaGC();
    FreeRetired();
    return {Object::Count(), ACTSystemDriver::actorManager().actors().size()};
  }
};

TEST_F(CreatureLives, BeginAnewFromTheirPool) {
  Run("function hooks.OnEnterWorld(it) it.canRelease = true it.monsterId = 1001 it:SetActor(1001) end");
  const Attributes attributes = {{"cur_hp", int64_t{50}}, {"max_hp", int64_t{80}}, {"level", uint16_t{3}}};
  Registry().OnEnterScene();
  const Ref<EntityCreature> wolf = Arrive("Monster", attributes, Tag);
  Finish();
  const Ref<EntityCreature> spirit = Arrive("Peri");
  const Ref<MoveManager> moves = wolf->moveManager;

  const Attributes changes = {
      {"speed", 7.0f},   {"vocation", uint16_t{1}},  {"cur_mp", int16_t{7}},           {"target_id", 7u},
      {"fabao_eid", 7u}, {"faction_id", uint8_t{7}}, {"fight_idle_state", uint8_t{1}}, {"delegateEid", 7u}};
  for (const auto& [name, value] : changes) Set(wolf, name, value);
  wolf->peri_eid = spirit->id;
  wolf->superArmorLevel = 2;
  wolf->checkCrashWall = true;
  wolf->TriggerPlaySkillEvent(true, 0);
  wolf->scale.Init(2);
  wolf->scale.AddFactor(3);
  wolf->SetActorVisible(false);
  wolf->SetSelectTrigger();
  wolf->stateManager->AccumulateState(2, 1);
  wolf->moveManager->SetAccordingMode(AccordingMode::AccordingLine);
  wolf->OnDeathEvent.Add(Action<>::Unowned([] {}));
  Set(wolf, "cur_hp", int64_t{0});
  Leave(wolf);
  EXPECT_FALSE(spirit) << "it ends with its creature";
  TakeCalls();

  const Ref<EntityCreature> reused = Arrive("Monster", attributes, Tag);
  EXPECT_EQ(reused, wolf);
  EXPECT_EQ(reused->moveManager, moves) << "it has kept its managers";
  EXPECT_THAT(TakeCalls(),
              ElementsAre(fmt::format("__reuse__({})", wolf->id), "OnRelive()", "OnEnterSpace()"));
  Finish();
  EXPECT_THAT(TakeCalls(), ElementsAre("OnActorLoaded()"));
  const Ref<EntityCreature> fresh = Arrive("Monster", attributes, Tag);
  Finish();
  EXPECT_EQ(Describe(*reused), Describe(*fresh));
  Set(reused, "state_cell", 1u << 2);
  EXPECT_FALSE(reused->CanMove()) << "its managers hear of its attributes";
  EventDispatcher::TriggerEvent(TouchEvents::Instance().ON_TOUCH_ENTITY, reused->id);
  EXPECT_THAT(TakeCalls(), testing::Not(testing::Contains("OnTouchEntity()")));
}

TEST_F(CreatureLives, FromThePoolWearWhatTheirClassDoes) {
  Run("function hooks.OnEnterWorld(it) it.canRelease = true it:SetActor(1) end");
  for (const char* facade : {"", "21:901,0,0"}) {
    const Attributes attributes = {{"facade", facade}, {"vocation", uint16_t{1}}};
    const auto wear = [&](uint32_t tag) {
      const Ref<EntityCreature> ann = Arrive("Avatar", attributes, tag);
      Finish();
      std::vector<int32_t> worn;
      for (const EquipSlot& slot : EquipSlots)
        worn.push_back(ann->actor->equipController->FindPart(slot.kind)->GetChoice().equipID);
      Leave(ann);
      return worn;
    };
    wear(Tag);
    EXPECT_EQ(wear(Tag), wear(0));
  }
}

// Its attributes and its place come after `OnReuse`.
TEST_F(CreatureLives, FromThePoolPutAModelThatIsThereAtOnceInItsPlace) {
  Run(R"(function hooks.OnEnterWorld(it)
           it.canRelease, it.isLoadImmediately = true, true
           it:SetActor(1)
         end)");
  Registry().OnEnterScene();
  const Attributes attributes = {{"vocation", uint16_t{1}}};
  const Ref<EntityCreature> smith = Arrive("NPC", attributes, Tag);
  Finish();
  Leave(smith);
  Run("function hooks.OnActorLoaded(it) Record('place', it.position.x, it.vocation) end");
  TakeCalls();
  Arrive("NPC", attributes, Tag);
  EXPECT_EQ(smith->actor->GetPosition().x, 2);
  EXPECT_THAT(TakeCalls(), testing::Contains("place(2, 1)"));
}

// An NPC that lives through all that its script can hear of, twice.
class LivesOfScripts : public CreatureLives {
 protected:
  LivesOfScripts() {
    Run(R"(function Enter(it)
             it.canRelease, it.isLoadImmediately, it.hasActorDeathController = true, true, true
             it:SetActor(1)
           end)");
    Registry().OnEnterScene();
  }

  void Live(uint32_t tag) {
    for (int life = 0; life < 2; ++life) {
      smith = Arrive("NPC", {{"vocation", uint16_t{1}}, {"state_cell", 1u}}, tag);
      Then([] {});
      ThenSet("state_cell", 0u);
      ThenSet("cur_hp", int64_t{5});
      ThenSet("cur_hp", int64_t{0});
      ThenSet("state_cell", 1u << CreatureStateId::Ghost | 1u << CreatureStateId::Transform);
      Then([this] { smith->SetInAttackState(true); });
      Then([this] {
        smith->SetSelectTrigger();
        EventDispatcher::TriggerEvent(TouchEvents::Instance().ON_TOUCH_ENTITY, smith->id);
      });
      Then([] { Registry().OnLeaveScene(); });
      Registry().OnEnterScene();
      Then([this] { Leave(smith); });
    }
  }

 private:
  // Does nothing once the creature has ended.
  void Then(const auto& change) {
    if (smith && smith->isInWorld) change();
    Finish();
  }
  void ThenSet(std::string_view name, const Value& value) {
    Then([&] { Set(smith, name, value); });
  }

  Ref<EntityCreature> smith;
};

TEST_F(LivesOfScripts, MayEndInEachCall) {
  std::vector<std::string> hooks = {"__setattrstable__",  "OnEnterWorld",  "OnEnterSpace", "OnActorLoaded",
                                    "OnControllerLoaded", "OnDeath",       "OnRelive",     "OnTouchEntity",
                                    "__setattr__",        "__setattr64__", "OnLeaveSpace", "__desctor__",
                                    "OnLeaveWorld"};
  const auto liveUntil = [this](const std::string& hook, uint32_t tag) {
    constexpr std::string_view EndOnce = R"(
      hooks = {{OnEnterWorld = Enter}}
      local former = hooks.{0}
      function hooks.{0}(it)
        hooks.{0} = former
        if former then former(it) end
        LuaFacade.DestroyEntity(it.id)
        Record('ended')
      end)";
    Run(fmt::format(EndOnce, hook));
    Live(tag);
  };
  liveUntil("OnEnterWorld", 0);
  liveUntil("OnRelive", Tag);
  const auto before = CountWhatLives();
  TakeCalls();
  for (const uint32_t tag : {0u, Tag}) {
    for (const std::string& hook : hooks) {
      SCOPED_TRACE(fmt::format("{} with tag {}", hook, tag));
      liveUntil(hook, tag);
      EXPECT_EQ(CountWhatLives(), before);
      EXPECT_THAT(TakeProblems(), IsEmpty());
      EXPECT_THAT(TakeCalls(), testing::Contains("ended()"));
    }
    hooks.insert(hooks.end(), {"__reuse__", "__release__"});
  }
}

TEST_F(CreatureLives, EndWholeAlthoughAScriptFails) {
  const Ref<EntityCreature> wolf = Arrive("Monster");
  Dress(wolf, Wolf);
  const Ref<ACTActor> model = wolf->actor;
  const Ref<MoveManager> moves = wolf->moveManager;
  Run("function hooks.__desctor__() error('on purpose') end");
  Leave(wolf);
  EXPECT_THAT(TakeProblems(), test::Lines("on purpose"));
  Step();
  EXPECT_FALSE(model);
  EXPECT_EQ(Arrive("Monster")->moveManager, moves);
}

TEST_F(CreatureLives, BeginInTheStatesThatTheServerTells) {
  const Ref<EntityCreature> body = Arrive("Monster", {{"state_cell", 1u}});
  EXPECT_FALSE(body->isAlive() || body->CanMove());
  EXPECT_THAT(TakeCalls(), ElementsAre("OnEnterWorld()", "OnDeath()"));
  EXPECT_TRUE(Arrive("Monster", {{"cur_hp", int64_t{0}}})->isAlive()) << "it has none";

  Run("function hooks.OnEnterWorld(it) it.visible = false end");
  EXPECT_FALSE(Arrive("Monster")->CanDisplay()) << "without states its script decides";
}

TEST_F(CreatureLives, FromThePoolMayBeginDead) {
  Run("function hooks.__setattrstable__() Record('attributes') end");
  Arrive("Monster", {}, Tag);
  for (const int64_t hp : {5, -5}) {
    Registry().DestroyAllOtherServerEntities();
    TakeCalls();
    EXPECT_FALSE(Arrive("Monster", {{"cur_hp", hp}, {"state_cell", 1u}}, Tag)->isAlive());
    EXPECT_THAT(TakeCalls(),
                ElementsAre(testing::StartsWith("__reuse__"), "OnRelive()", "attributes()", "OnDeath()"));
  }
}

TEST_F(CreatureLives, KeepTheirManagersWhenTheyEnterOnceMore) {
  const Ref<EntityCreature> wolf = Arrive("Monster");
  const Ref<MoveManager> moves = wolf->moveManager;
  Registry().CreateEntity(wolf->id, "Monster", {});
  EXPECT_EQ(wolf->moveManager, moves);
  EXPECT_NE(Arrive("Monster")->moveManager, moves);
}

TEST_F(CreatureLives, AreHiddenWhereThereAreTooMany) {
  PlayerSettingManager& settings = PlayerSettingManager::GetInstance();
  settings.maxScreenMonsterCount = 3;
  settings.maxScreenPlayerCount = 2;
  const auto isHidden = [](const Ref<EntityCreature>& one) {
    return one->crowd.isHideEntity() || one->crowd.isHideMonster();
  };
  // A monster counts itself, a player only the others.
  for (const char* type : {"Monster", "Avatar"}) {
    SCOPED_TRACE(type);
    const Ref<EntityCreature> own = Make(type);
    const bool isPlayer = type == std::string_view("Avatar");
    if (isPlayer) Arrive(type);
    const Ref<EntityCreature> shown = Arrive(type, {}, isPlayer ? 0 : Tag), hidden = Arrive(type);
    EXPECT_FALSE(isHidden(own) || isHidden(shown));
    EXPECT_TRUE(isHidden(hidden));
    shown->crowd.Judge();
    EXPECT_FALSE(isHidden(shown)) << "it isn't too many by itself";
    Leave(hidden);
    EXPECT_TRUE(isHidden(Arrive(type))) << "the hidden don't count";
    Leave(shown);
    EXPECT_FALSE(isHidden(Arrive(type)));
    EXPECT_TRUE(isHidden(Arrive(type)));
    EXPECT_EQ(isHidden(Make(type)), !isPlayer);
    if (isPlayer) continue;
    own->crowd.SetIsHideMonster(true);
    EXPECT_FALSE(isHidden(Arrive(type))) << "a script has hidden another one";
    EXPECT_TRUE(isHidden(Arrive(type, {}, Tag))) << "one from the pool is judged as any other";
  }
  const Ref<EntityCreature> wolf = Arrive("Monster");
  wolf->SetActor(Wolf);
  EXPECT_TRUE(wolf->IsDefaultModel());

  const Ref<EntityCreature> toad = Arrive("Monster", {}, Tag);
  toad->SetActor(Toad);
  for (const int32_t limit : {100, 1, 100}) {
    Leave(toad);
    settings.maxScreenMonsterCount = limit;
    EXPECT_EQ(Arrive("Monster", {}, Tag), toad);
    EXPECT_EQ(toad->actorID, limit == 1 ? EntityCreature::default_model_id : Toad)
        << "its last life doesn't count";
  }
  pool.BeforeLoadScene();
}

TEST_F(CreatureLives, MoveTheirModelsAndTheirSpirits) {
  const Ref<EntityCreature> wolf = Arrive("Monster"), spirit = Arrive("Peri");
  wolf->SetFace({0, 45, 0});
  EXPECT_EQ(wolf->face(), Vector3::Zero) << "without a model";
  Dress(wolf, Wolf);
  EXPECT_THAT(wolf->face(), test::IsNear(Vector3(0, 45, 0)));
  wolf->peri_eid = spirit->id;

  const Vector3 place{3, 4, 5};
  wolf->SetPosition(place);
  EXPECT_NE(wolf->actor->GetPosition(), place) << "who moves the model, its manager tells";
  wolf->TeleportClient(place);
  EXPECT_EQ(wolf->actor->GetPosition(), place);
  EXPECT_NE(spirit->position, place);
  wolf->Teleport(place);
  EXPECT_EQ(spirit->position, place);
}

TEST_F(CreatureLives, TakeNumbersWithoutAllocating) {
  const Ref<EntityCreature> wolf = Arrive("Monster");
  Dress(wolf, Wolf);
  const Attributes numbers = {{"speed", 4.5f},         {"cur_hp", int64_t{80}},
                              {"target_id", 7u},       {"level", uint16_t{3}},
                              {"state_cell", 1u << 1}, {"fight_idle_state", uint8_t{1}}};
  const auto set = [&] {
    for (const auto& [name, value] : numbers) Registry().SetAttr(*wolf, name, value);
  };
  set();
  EXPECT_EQ(test::CountAllocations(set), 0u);
}

TEST_F(CreatureLives, BeginAndEndWithoutComplaint) {
  EntityPlayer::Shared().battleServerMode = false;
  for (const char* type : {"Monster", "NPC", "CreateRoleAvatar", "PlayerAvatar"}) {
    const Ref<EntityCreature> it = Arrive(type, {{"vocation", uint16_t{1}}, {"buff_client", "1001:0"}});
    Dress(it, Guard);
    Set(it, "delegateEid", it->id);
    Set(it, "state_cell", 1u);
    Leave(it);
  }
}
}  // namespace
}  // namespace world
