// Random deeds between the frames and from inside the callbacks. Whatever happens, each character belongs to
// one creature or waits in the pool, and in the end all of them come home.

#include <cmath>

#include "act/actor/actor_shake.h"
#include "act/actor/animation_event.h"
#include "act/actor/pooled_characters_test.h"
#include "act/effects/act_visual_fx_manager.h"
#include "act/system/act_event_listener.h"
#include "act/system/act_system_adapter.h"
#include "act/system/act_system_driver.h"
#include "combat/death/actor_death_controller.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/constants/physics_layer_define.h"
#include "platform/physics/box_collider.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "support/chance.h"
#include "world/entity/entity_creature.h"

namespace combat {
namespace {
using namespace platform;
using test::Below, test::OneIn;

// Whole metres from -4 to 4 on x and z, and 0, 2 or 4 in height. The wall at z = 3 and the trigger
// at the origin lie within that range.
Vector3 AnyPlace() { return {Below(9) - 4.0f, Below(3) * 2.0f, Below(9) - 4.0f}; }

// Nobody can sit on most of them, nor on who sits on him.
bool IsExpected(std::string_view line) {
  // Check fails on a log line that has none of these pieces in it. "on purpose" is the text that
  // React throws.
  return test::HasOneOf(line, {"没有ride_slot挂载点", "cannot hang below itself", "is being destroyed",
                               "on purpose", "slotName:"});
}

// Lets six creatures take, swap and lose models from one pool. ChangeSomething picks a deed, deeds
// can set off callbacks, and those call React, which may begin another deed in the middle of the
// first. So a method here has to put creature.actor and `bodies` in order before it calls what may
// call back. After a frame's deeds, Check compares the creatures, the bodies and the pool.
class RandomCharacters : public act::PooledCharactersTest {
 protected:
  RandomCharacters();
  void Play();

 private:
  using Creature = EntityCreature;

  static std::unique_ptr<Creature> MakeCreature();
  Creature& AnyCreature() { return *creatures[Below(creatures.size())]; }
  // One call in three starts a further deed, which may come back here, and one in twenty throws,
  // so that the caller is cut off halfway. Once isOver is set nothing more happens, and the last
  // deaths can run to their end.
  void React() {
    if (isOver) return;
    if (OneIn(3)) ChangeSomething();
    if (OneIn(20)) throw Error("on purpose");
  }
  template <class... Args> Action<Args...> Hear(Creature& creature, const Ref<ACTActor>& model);

  void Ask(Creature& creature);
  void Welcome(Creature& creature, Ref<ACTActor> model);
  void Leave(Creature& creature);
  void Release(Creature& creature);
  void ChangeSomething();
  void ChangeBody(ACTActor& actor);
  void PlaySomething(const Ref<ACTActor>& actor);
  void ChangeScene();

  SceneObject& Holder() const { return *Scenes::Find(a10001::GetString(11119))->FindChild("ActorPool"); }
  bool IsIdle(const ACTActor& actor) const { return actor.GetOwner().GetParent() == hidden; }
  void Check();

  const Ref<SceneObject> hidden = Holder();
  std::vector<std::unique_ptr<Creature>> creatures;
  std::vector<Ref<ACTActor>> bodies;  // whose creatures have left
  bool isOver = false;
};

RandomCharacters::RandomCharacters() {
  const Ref<SceneObject> eye = SceneObject::Create("eye"), wall = SceneObject::Create("wall"),
                         gate = SceneObject::Create("gate");
  // ChangeScene unloads the active scene, and these three have to outlast it.
  for (const Ref<SceneObject>& object : {eye, wall, gate}) object->Persist();
  eye->GetTransform().SetPosition({0, 0, -30});
  eye->Add<Camera>()->isMain = true;
  wall->SetLayer(PhysicsLayerDefine::Instance().LAYER_WALL);
  wall->GetTransform().SetPosition({0, 0, 3});
  wall->Add<BoxCollider>()->SetSize({3, 6, 1});
  gate->Add<BoxCollider>()->SetTrigger(true);
  ACTSystemDriver::GetInstance()->soundVolume = 0;
}

std::unique_ptr<EntityCreature> RandomCharacters::MakeCreature() {
  const EntityConfig& config = EntityConfig::Instance();
  auto creature = std::make_unique<Creature>();
  creature->SetMonsterId(OneIn(2) ? Toad : Wolf);
  creature->entityType = OneIn(3) ? config.ENTITY_TYPE_NAME_AVATAR : config.ENTITY_TYPE_NAME_MONSTER;
  return creature;
}

// Makes a callback that first checks that the model still belongs to this creature and is not in
// the pool, and then reacts. A Ref to a destroyed object counts as empty, so a model that is gone
// passes the check.
template <class... Args>
Action<Args...> RandomCharacters::Hear(Creature& creature, const Ref<ACTActor>& model) {
  return Action<Args...>::Of(Ref<const Object>(creature), [this, &creature, model](Args...) {
    EXPECT_TRUE(!model || (model->owner == Ref<Object>(creature) && !IsIdle(*model)))
        << "it is not his any more";
    React();
  });
}

void RandomCharacters::Ask(Creature& creature) {
  // Three of the seven entries are horses, so that there is often something to ride on.
  constexpr int32_t Records[] = {Guard, Wolf, Toad, Archer, Horse, Horse, Horse};
  const auto take = [this, &creature](Ref<ACTActor> model) { Welcome(creature, model); };
  pool.CreateActorGameObject(Records[Below(std::size(Records))],
                             ActorPool::Taker::Of(Ref<const Object>(creature), take), OneIn(2));
}

void RandomCharacters::Welcome(Creature& creature, Ref<ACTActor> model) {
  ASSERT_TRUE(model);
  // The creature may have a model already, since it can ask twice. The new one takes its place
  // first, and the former goes back at the end, when the new one is fully set up, because giving
  // back may lead to further deeds.
  const Ref<ACTActor> former = std::exchange(creature.actor, model);
  model->owner = creature;
  model->actorState->OnGroundChange.Add(Hear<bool>(creature, model));
  model->actorState->OnAirChange.Add(Hear<bool>(creature, model));
  model->onTriggerEnterCall = Hear<Ref<Collider>>(creature, model);
  model->footStep->canUse = true;
  SceneObject& body = model->GetOwner();
  body.Add<AnimationEvent>()->onFootEvent = Action<int32_t>::Of(model, [this, model](int32_t) {
    model->footStep->OnFootEvent();
    React();
  });
  // A model that comes from the pool again can still have its controller, and must not get a
  // second one.
  Ref<ActorDeathController> death = body.Get<ActorDeathController>();
  if (!death) death = body.Add<ActorDeathController>();
  death->SetEntityInfo(Ref<EntityCreature>(creature));
  ACTEventListener& listener = ACTEventListener::Get(body);
  // The parameter serves as a mark that this body has its listener. Without it, a body that is
  // taken again would get another one.
  if (!listener.parameter) {
    using Listener = ACTEventListener::VoidDelegate::Listener;
    listener.parameter = *hidden;
    listener.onDestroy.Add(Listener::Unowned([this](Ref<SceneObject>) { React(); }));
  }
  if (former) GiveBack(former);
  React();
}

void RandomCharacters::Leave(Creature& creature) {
  // The creature lets go and the body is listed before its end begins. A deed set off by
  // DestroyActor then finds it no longer owned, but not forgotten either.
  const Ref<ACTActor> body = std::exchange(creature.actor, nullptr);
  if (!body) return;
  bodies.push_back(body);
  body->GetOwner().Get<ActorDeathController>()->DestroyActor(!OneIn(4));
}

void RandomCharacters::Release(Creature& creature) {
  // Emptied before the return, so that a deed set off by GiveBack cannot give the same model back
  // twice.
  if (const Ref<ACTActor> model = std::exchange(creature.actor, nullptr)) GiveBack(model);
}

void RandomCharacters::ChangeScene() {
  pool.BeforeLoadScene();
  const Ref<Scene> old = Scenes::Active();
  const Ref<Scene> next = Scenes::Open("next", *SceneObject::CreateTemplate("layout"));
  Scenes::SetActive(*next);
  Scenes::Unload(old);
}

void RandomCharacters::ChangeSomething() {
  std::unique_ptr<Creature>& place = creatures[Below(creatures.size())];
  Creature& creature = *place;
  const Ref<ACTActor> actor = creature.actor;
  if (!actor) return Ask(creature);
  SceneObject& object = actor->GetOwner();
  // Twelve of the 36 numbers have a case of their own. The other 24 go to the default, where one
  // in six mounts: that makes 1/9 for mounting and 5/9 for ChangeBody. Changing the scene comes to
  // 1/36 * 1/4 = 1/144.
  switch (Below(36)) {
    case 0: return Ask(creature);
    case 1: return Release(creature);
    case 2: return Leave(creature);
    case 3: return Destroy(Ref(object));
    case 4: return DestroyNow(Ref(object));
    case 5: return pool.Clear();
    case 6:
      if (OneIn(4)) ChangeScene();
      return;
    case 7:
      if (OneIn(4)) ActorDeathController::DestroyAllDeadBody();
      return;
    // Here and in the next case the actor component goes alone; cases 3 and 4 take its whole
    // object.
    case 8: return DestroyNow(actor);
    case 9: return Destroy(actor);
    case 10: return actor->rideController->Dismount();
    case 11: {
      // The new creature takes the place first, so callbacks from Leave find it filled. The old
      // one is handed to Retire instead of being destroyed here, as deeds further up the stack may
      // still refer to it.
      std::unique_ptr<Creature> leaver = std::exchange(place, MakeCreature());
      Leave(*leaver);
      return Retire(std::move(leaver));
    }
    default: return OneIn(6) ? actor->rideController->Mount(AnyCreature().actor) : ChangeBody(*actor);
  }
}

void RandomCharacters::ChangeBody(ACTActor& actor) {
  SceneObject& object = actor.GetOwner();
  // Welcome has given the controller to the body, so a model must have been through it before it
  // comes here.
  ActorDeathController& death = *object.Get<ActorDeathController>();
  switch (Below(17)) {
    case 0: return death.OnDeath();
    case 1: return death.OnRelive();
    case 2:
      return death.MoveByMovement({.targetPosition = AnyPlace(),
                                   .baseSpeed = Below(3) * 4.0f,
                                   .accelerate = Below(3) - 1.0f,
                                   .needFix = OneIn(2),
                                   .checkCrashWall = OneIn(2)});
    case 3: return actor.SetVisible(OneIn(2));
    case 4: return object.SetActive(OneIn(2));
    case 5:
      if (const Ref<ActorShake> shake = object.Get<ActorShake>()) shake->StartShake();
      return;
    case 6:
      return ACTSystemAdapter::SetActorCityState(actor, OneIn(2), 1 + 2 * Below(2),
                                                 Action<>::Unowned([this] { React(); }));
    case 7: return actor.actorController->Jump(Below(9), Below(2));
    case 8: return actor.SetPosition(AnyPlace());
    case 9: return actor.FaceTo(AnyPlace(), OneIn(2));
    case 10: return actor.actorController->Move(AnyPlace());
    case 11: return actor.SetIsFlyingOnRide(OneIn(2), OneIn(2));
    case 12: actor.actorController->usePlayerController = OneIn(2); return;
    case 13: return PlaySomething(actor);
    default: return actor.animationController->PlayAction(Below(60), Action<>::Unowned([this] { React(); }));
  }
}

void RandomCharacters::PlaySomething(const Ref<ACTActor>& actor) {
  ACTVisualFXManager& effects = ACTVisualFXManager::GetInstance();
  const int32_t effect = 1 + Below(5);
  if (OneIn(2)) {
    effects.PlayACTVisualFX(effect, actor);
  } else {
    effects.PlayACTTracer(effect, 9, actor, {}, AnyCreature().actor, Action<>::Unowned([this] { React(); }));
  }
}

void RandomCharacters::Check() {
  // Bodies that are destroyed or home are dropped first, so the rest of the list stands for those
  // still on their way.
  std::erase_if(bodies, [this](const Ref<ACTActor>& body) { return !body || IsIdle(*body); });
  std::set<int32_t> owned;
  for (const auto& creature : creatures) {
    if (!creature->actor) continue;
    EXPECT_TRUE(owned.insert(creature->actor->ID).second) << "two have it";
    EXPECT_FALSE(IsIdle(*creature->actor)) << "it is in the pool";
    EXPECT_EQ(creature->actor->owner, Ref<Object>(*creature));
  }
  for (const auto& [id, actor] : ACTSystemDriver::actorManager().actors()) {
    const bool isIdle = IsIdle(*actor);
    const bool isBody = std::ranges::count(bodies, actor) > 0;
    EXPECT_TRUE(isIdle || isBody || owned.contains(id)) << "nobody has it";
    const bool isPart = actor->IsRiding() || actor->rideOwnerId > 0 || actor->GetOwner().Get<ActorGuest>();
    EXPECT_FALSE(isIdle && isPart) << "the pool takes it apart";
    if (const Ref<ACTActor> ride = actor->GetRide()) {
      EXPECT_EQ(ride->GetRideOwner(), actor);
      EXPECT_TRUE(actor->GetOwner().IsWithin(ride->GetOwner()));
    }
    const Ref<ACTActor> rider = actor->GetRideOwner();
    EXPECT_TRUE(!rider || rider->GetRide() == actor);
    const Vector3 place = actor->GetPosition();
    // One sum is enough: a NaN or an infinity in one coordinate makes the sum NaN or infinite.
    EXPECT_TRUE(std::isfinite(place.x + place.y + place.z));
  }
  for (const std::string& line : TakeLog()) EXPECT_TRUE(IsExpected(line)) << line;
}

void RandomCharacters::Play() {
  isOver = false;
  creatures.clear();
  for (int i = 0; i < 6; ++i) creatures.push_back(MakeCreature());
  for (int frame = 0; frame < 200 && !HasFailure(); ++frame) {
    for (int change = 0; change < 3; ++change) {
      RunLogged("a deed", [&] { ChangeSomething(); });
    }
    Settle();
    Step(OneIn(9) ? 1 : FrameSeconds);
    Check();
  }
  isOver = true;
  for (const auto& creature : creatures) Leave(*creature);
  for (const Ref<ACTActor>& body : bodies) {  // the death of one that is switched off stands still
    Ref<SceneObject> object = body ? Ref(body->GetOwner()) : nullptr;
    // Climbs from the body through its parents and stops at the pool's holder, which stays as it
    // is with the idle models below it.
    for (; object && object != hidden; object = object->GetParent()) object->SetActive(true);
  }
  Step(1, 40);
  // A model asked for earlier can arrive during these 40 seconds, after its creature has left the
  // former one. It goes straight back.
  for (const auto& creature : creatures) Release(*creature);
  Check();
  EXPECT_TRUE(bodies.empty()) << "they have not come home";
  ACTVisualFXManager::GetInstance().ReleaseACTVisualFx();
  pool.Clear();
  Step();
  EXPECT_TRUE(ACTSystemDriver::actorManager().actors().empty());
}

TEST_F(RandomCharacters, BelongToOneAndComeHome) {
  test::PlaySeeds("CHARACTER_ROUNDS", 10, [this](int seed) {
    // The seed fixes the run of chances, so a failing round can be played again.
    Random::Engine().Seed(seed);
    Play();
  });
}
}  // namespace
}  // namespace combat
