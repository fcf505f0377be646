/*
 * Gives characters a first life, hands them to the pool, takes them out again and compares them
 * with new ones. The comparison works on text: the `Describe` functions turn objects, fields and
 * animator into lines, and `Without` finds the lines that one side lacks. Clothes are compared
 * through `LookAt` instead, and the last test counts callbacks and live effects. Each test also
 * checks that the pool returned the very same character, since a newly loaded one would pass
 * without proving anything.
 */
#include <algorithm>

#include "act/actor/actor_shake.h"
#include "act/actor/animation_event.h"
#include "act/effects/act_visual_fx_manager.h"
#include "act/equip/equip_test.h"
#include "act/skill/act_do_skill.h"
#include "act/system/act_system_driver.h"
#include "combat/death/actor_death_controller.h"
#include "combat/event/actor_act_handler.h"
#include "platform/media/audio_source.h"
#include "platform/render/camera.h"
#include "resource/pool/animator_proxy.h"
#include "resource/pool/asset_auto_releaser.h"
#include "support/near.h"
#include "world/entity/entity_creature.h"

// Characters that come out of their pool are compared with new ones.
namespace act {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

using Description = std::vector<std::string>;

std::string Text(Vector3 v) {
  // Rounds to thousandths, so that tiny differences of arithmetic don't count. Adding 0.0f turns a
  // negative zero into a positive one: -0.0004 is rounded to -0, which would be printed as "-0"
  // and differ from "0".
  const auto round = [](float value) { return std::round(value * 1000) / 1000 + 0.0f; };
  return fmt::format("({}, {}, {})", round(v.x), round(v.y), round(v.z));
}

// Describes the model and all below it. Left out are audio sources, which are made when they are needed, and
// the releasers that loaded objects have.
void Describe(const SceneObject& object, const std::string& path, Description& lines) {
  const Transform& transform = object.GetTransform();
  lines.push_back(fmt::format("{} is {} on layer {} at {}, turned by {}, as large as {}", path,
                              object.IsActive() ? "shown" : "hidden", object.GetLayer(),
                              Text(transform.GetLocalPosition()), Text(transform.GetLocalEulerAngles()),
                              Text(transform.GetLocalScale())));
  // The list also holds the components of the children. Those are skipped by the check of the
  // owner, because the recursion below describes them under their own path.
  for (const Ref<Component>& component : object.GetAllInChildren<Component>(true)) {
    const bool mayBeNew = component.As<AudioSource>() || component.As<AssetAutoReleaser>();
    if (&component->GetOwner() != &object || mayBeNew) continue;
    // The first word is enough to name the component. If there is no space, `find` returns npos
    // and `substr` keeps the whole text.
    const std::string words = component->Describe();
    lines.push_back(fmt::format("{} has {} {}", path, component->IsEnabled() ? "a running" : "an idle",
                                words.substr(0, words.find(' '))));
  }
  // Children with the same name share a path, so their lines differ by content alone.
  for (const Ref<SceneObject>& child : object.GetChildren())
    Describe(*child, path + '/' + child->GetName(), lines);
}

void DescribeAnimator(const Animator& animator, Description& lines) {
  lines.push_back(fmt::format("animator {} {} {}", animator.speed, animator.appliesRootMotion,
                              animator.GetController().Id()));
  // Name and time agree only if both animators have played the same states for equally long. A
  // state that goes on from the last life is therefore found here.
  for (int layer = 0; layer < animator.GetLayerCount(); ++layer)
    lines.push_back(
        fmt::format("state {}, {:.3f}", animator.GetStateName(layer), animator.GetCurrentState(layer).time));
  for (const AnimatorParameter& parameter : animator.GetParameters())
    lines.push_back(fmt::format("{} = {:.3f}", parameter.name, animator.GetFloat(parameter.name)));
}

Description Describe(const ACTActor& actor) {
  Description lines;
  Describe(actor.GetOwner(), "it", lines);
  const ACTDataState& state = *actor.actorState;
  const ACTActorController& body = *actor.actorController;
  // Everything becomes a double, so that one table can hold it: flags count as 0 or 1, and
  // references just tell whether they are set. State that has no line here or in the other
  // descriptions can survive the pool without failing a test, so new fields of a character belong
  // in this table.
  const std::pair<std::string_view, double> values[] = {
      {"owner", bool(actor.owner)},
      {"ride", actor.rideId},
      {"rider", actor.rideOwnerId},
      {"fly", actor.isFly},
      {"order", actor.fxSortingOrder},
      {"hides effects", actor.isHideFX},
      {"safe", actor.inSafeArea},
      {"smoke", actor.IsUseFootSmoke},
      {"foot sounds", actor.isUseFootSound},
      {"steps", actor.footStep->canUse},
      {"listener", bool(actor.onTriggerEnterCall)},
      {"visible", actor.IsVisible()},
      {"visible layer", actor.VisiableLayer},
      {"on vehicle", actor.IsFlyingOnVehicle()},
      {"flying ride", actor.IsFlyingOnRide()},
      {"modifies layer", actor.ModifiesLayer()},
      {"ground", state.GetOnGround()},
      {"air", state.GetOnAir()},
      {"floating", state.InAir},
      {"ready", state.IsReady},
      {"damaged", state.Damaged},
      {"may turn", state.CanTurn},
      {"may move", state.CanMove},
      {"own speed", state.SpeedMlp},
      {"skill", bool(actor.action)},
      {"riding", state.OnRiding},
      {"ride type", state.RideType},
      {"hit air", state.OnHitAir},
      {"forward", state.forwardMovingSpeedTransition},
      {"right", state.rightMovingSpeedTransition},
      {"lean", state.MovingSpeedTransition},
      {"speed", Length(body.GetHorizontalSpeed())},
      {"fall", body.verticalSpeed},
      {"static", body.isStatic},
      {"gravity", body.gravity},
      {"by its capsule", body.usePlayerController},
      {"needs room", body.needFixHeight},
      {"sinking", body.IsSinking()},
      {"radius", body.GetRadius()},
      {"height", body.GetHeight()},
      {"packed", actor.equipController->IsPackedUp()},
      {"skins", double(actor.equipController->GetSkinnedMeshRenderers().size())},
  };
  // The name keeps equal values of different fields apart: "fly: 0" can't stand in for "ride: 0".
  for (const auto& [name, value] : values) lines.push_back(fmt::format("{}: {}", name, value));
  // Skins have no number or name here, so several enabled ones give the same line. How many there
  // are is told by the value "skins" above.
  for (const Ref<SkinnedMeshRenderer>& skin : actor.equipController->GetSkinnedMeshRenderers())
    lines.push_back(fmt::format("skin {}", skin->IsEnabled()));
  DescribeAnimator(*actor.animationController->GetAnimator(), lines);
  return lines;
}

// The lines that only the first description has.
Description Without(Description lines, const Description& others) {
  // Order and repetition don't matter: {a, a, b} without {a} leaves {b}, and {a} without {a, a}
  // leaves nothing.
  std::erase_if(lines, [&](const std::string& line) { return std::ranges::count(others, line) > 0; });
  return lines;
}

class ReusedCharacters : public EquipTest {
 protected:
  // Lets the reused character and a new one live for some frames, and compares them.
  void ExpectAsNew(const Ref<ACTActor>& old) {
    // The character must be idle in the pool when this is called, or `Take` can't return it.
    const int32_t record = old->actorData->ID;
    // Both exist before the first step, so they pass through the same frames and their animations
    // can be compared.
    const Ref<ACTActor> fresh = MakeFresh(record), reused = Take(record);
    EXPECT_EQ(reused, old);
    // Compares after one frame and again after five in all, because some leftovers, such as a
    // delayed action, show up late.
    for (const int frames : {1, 4}) {
      Step(FrameSeconds, frames);
      const Description isSo = Describe(*reused), shouldBe = Describe(*fresh);
      // A changed value appears in both checks. A leftover component or child appears in the first
      // alone, and one that got lost appears in the second alone.
      EXPECT_THAT(Without(isSo, shouldBe), IsEmpty());
      EXPECT_THAT(Without(shouldBe, isSo), IsEmpty());
    }
    // The reused character returns to the pool for the next life of the caller's table. The new
    // one doesn't belong there and is destroyed, which the step completes.
    GiveBack(reused);
    Destroy(Ref(fresh->GetOwner()));
    Step();
  }
};

TEST_F(ReusedCharacters, AreAsNewWhateverTheirLastLifeWas) {
  // These two serve as partners in several lives below. They are made without the pool, so `Take`
  // can't hand them out as the character under test. They have to survive when their partner is
  // given back, because later lives use them again.
  const Ref<ACTActor> horse = MakeFresh(Horse), rider = MakeFresh(Toad);
  const std::pair<std::string_view, std::function<void(ACTActor&)>> lives[] = {
      {"none", [](ACTActor&) {}},
      {"hidden", [](ACTActor& who) { who.SetVisible(false); }},
      {"switched off", [](ACTActor& who) { who.GetOwner().SetActive(false); }},
      {"with a part that is switched off",
       [](ACTActor& who) { who.GetOwner().GetChildren().front()->SetActive(false); }},
      {"turned and grown",
       [](ACTActor& who) {
         who.TurnTo({0, 90, 0});
         who.GetBody().SetLocalScale({2, 2, 2});
       }},
      {"with other settings",
       [&](ACTActor& who) {
         who.owner = *horse;
         who.isFly = who.isHideFX = who.inSafeArea = who.footStep->canUse = true;
         who.IsUseFootSmoke = who.isUseFootSound = false;
         who.fxSortingOrder = who.VisiableLayer = 7;
         // The listener does nothing. It is there so that "listener" would read 1 instead of 0 if
         // the pool kept it.
         who.onTriggerEnterCall = Action<Ref<Collider>>::Unowned([](Ref<Collider>) {});
       }},
      {"steered by the player",
       [](ACTActor& who) {
         who.actorController->usePlayerController = who.actorController->needFixHeight = true;
         who.actorController->gravity = 0;
         who.equipController->PackUpWeapon(true);
       }},
      {"shown in a panel", [](ACTActor& who) { who.SetLayer("UI", true); }},
      {"with another capsule",
       [](ACTActor& who) {
         who.actorController->SetRadius(3);
         who.actorController->SetBoxHeight(7);
         who.actorController->SetControllerEnabled(false);
       }},
      {"running",
       [](ACTActor& who) {
         who.actorController->Move({3, 0, 4});
         who.actorController->SetSlowRate(1);
       }},
      {"in the air", [](ACTActor& who) { who.actorController->Jump(10, 1); }},
      {"sinking", [](ACTActor& who) { who.actorController->Sink(); }},
      {"standing in the air",
       [](ACTActor& who) {
         // Both the height and the flag have to be undone: the first shows in the line of the
         // model, the second in "static".
         who.SetPosition({0, 9, 0});
         who.actorController->isStatic = true;
       }},
      {"ready", [](ACTActor& who) { who.animationController->IdleToReady(); }},
      {"floating", [](ACTActor& who) { who.actorState->InAir = true; }},
      {"dead", [](ACTActor& who) { who.animationController->Die(); }},
      {"paused", [](ACTActor& who) { who.animationController->PauseTo(100); }},
      {"without its animator",
       [](ACTActor& who) {
         who.animationController->SetApplyRootMotion(true);
         who.animationController->GetAnimator()->SetEnabled(false);
       }},
      {"with another controller",
       [](ACTActor& who) {
         who.GetOwner().Get<AnimatorProxy>()->SetController("Controllers/Horse.controller");
         // Waits for the controller, so that the character is given back with the wrong one
         // already in place. The case of a request that is given back without such a wait is in
         // `TellNobodyOfTheirLastLife`.
         Finish();
       }},
      {"without its skin", [](ACTActor& who) { who.SetSkinVisibleDelay(100); }},
      {"hidden", [](ACTActor& who) { who.SetHideSkin(true); }},
      {"undressed", [](ACTActor& who) { who.equipController->SkinVisible(false); }},
      {"with changed slots",
       [](ACTActor& who) {
         who.boneController->SetWeaponSlotVisible(false);
         who.boneController->ResetBillboard(9);
         who.TurnTo({0, 90, 0});
         who.boneController->ResetSlots();
       }},
      {"on a vehicle", [](ACTActor& who) { who.SetFlyingOnVehicle(true); }},
      {"on a flying mount",
       [&](ACTActor& who) {
         // The mount is the shared horse, which stays in the world when its rider goes to the
         // pool. The rider has to come off it, or "ride", "riding" and its place would differ from
         // those of a new character.
         who.rideController->Mount(horse);
         who.rideController->Fly(true);
       }},
      {"with a rider",
       [&](ACTActor& who) {
         // For the guard this life does nothing; the horse is given back with somebody in its
         // seat.
         if (who.actorData->ID == Horse) rider->rideController->Mount(who);
       }},
      {"with somebody who follows it",
       [&](ACTActor& who) {
         // The rider now hangs below the model of the character. If it stayed there, the
         // description would get lines for a whole further character under the path of this one.
         rider->GetOwner().SetParent(who.GetOwner(), Keep::Local);
         rider->GetBody().SetLocalPosition({});
       }},
      {"in the midst of a skill, with images behind it",
       [](ACTActor& who) {
         // The skill is put together by hand from three events that leave traces in different
         // places: the state and root motion, the vertical and forward speed, and the images.
         const auto skill = std::make_shared<ACTDataSkill>();
         const auto change = skill->StateChangeList.emplace_back(std::make_shared<ACTEventStateChange>());
         change->CanMove = change->IsReady = change->ApplyRootMotion = true;
         const auto dash = skill->AnimationFXList.emplace_back(std::make_shared<ACTEventAnimationFX>());
         dash->PushForce = dash->UpVelocity = 5;
         const auto images = skill->GhostShadowList.emplace_back(std::make_shared<ACTEventGhostShadow>());
         // Far longer than the three frames of a life, so that the images are still there when the
         // character is given back.
         images->Duration = images->FadeTime = 100;
         ACTDoSkill::Play(who, skill);
       }},
      {"with guests",
       [](ACTActor& who) {
         // Others add such components to a character while they use it. A new one lacks them, so
         // each that stays would give a line of its own.
         SceneObject& model = who.GetOwner();
         model.Add<AnimationEvent>();
         model.Add<ActorACTHandler>();
         model.Add<ActorDeathController>();
       }},
  };
  // The same two characters pass through all lives, as `ExpectAsNew` gives them back at its end.
  // The name in the trace tells which life a failure belongs to.
  for (const auto& [name, live] : lives) {
    SCOPED_TRACE(name);
    for (const int32_t record : {Guard, Horse}) {
      const Ref<ACTActor> actor = Take(record);
      live(*actor);
      // Lets the life take effect, so that the pool gets a character in the middle of things and
      // not one with mere requests.
      Step(FrameSeconds, 3);
      GiveBack(actor);
      ExpectAsNew(actor);
    }
  }
}

TEST_F(ReusedCharacters, AreAsNewAfterADeathOnTheirMount) {
  const Ref<ACTActor> rider = Take(Guard), horse = Take(Horse);
  EntityCreature creature;
  creature.actor = rider;
  const Ref<ActorDeathController> death = rider->GetOwner().Add<ActorDeathController>();
  death->SetEntityInfo(&creature);
  rider->rideController->Mount(horse);
  Step(FrameSeconds, 5);
  death->OnDeath();
  // The end of the death clears `creature.actor`. The limit of 200 steps turns a death that
  // doesn't end into a failure below instead of an endless loop.
  for (int i = 0; i < 200 && creature.actor; ++i) Step();
  // The reference to the controller becomes empty too, because the component has been removed from
  // the character.
  EXPECT_FALSE(creature.actor || death);
  EXPECT_EQ(horse->rideOwnerId, 0);
  EXPECT_TRUE(horse->IsVisible() && horse->IsRunning());
  // Nobody called `GiveBack` for the rider: its death did that. Calling it here as well would give
  // the same character back twice.
  ExpectAsNew(rider);

  // Now the other way round: the mount goes to the pool while somebody sits on it. That rider has
  // to stay in the world, on foot, at the place to which the mount had carried it.
  const Ref<ACTActor> next = Take(Guard);
  next->rideController->Mount(horse);
  horse->SetPosition({5, 0, 5});
  GiveBack(horse);
  EXPECT_TRUE(next->IsRunning() && !next->IsRiding());
  EXPECT_THAT(next->GetPosition(), test::IsNear({5, 0, 5}));
  ExpectAsNew(horse);
}

// Reused characters keep their clothes, but not their guard. Apart from that they must look like new ones,
// also in what they put on next.
TEST_F(ReusedCharacters, WearClothesAsNewOnesDo) {
  const std::pair<std::string_view, std::function<void(ACTActor&, ACTEquipController&)>> lives[] = {
      {"plain", [](ACTActor&, ACTEquipController&) {}},
      {"with its own switches",
       [](ACTActor&, ACTEquipController& all) {
         all.SetWingShow(false);
         all.SetManteauShow(false);
         all.SetGuardShow(false);
         all.SetEquipFlowShow(false);
         all.canEquipFxShow = false;
       }},
      {"with drawn weapons", [](ACTActor&, ACTEquipController& all) { all.PackUpWeapon(false); }},
      {"lit up", [](ACTActor&, ACTEquipController& all) { all.HighLight(100, 3); }},
      {"in another material",
       [](ACTActor& who, ACTEquipController&) {
         ACTEventChangeMaterial change;
         change.MaterialID = 1;
         who.materialAnimationController->PlayMaterialAnimation(change);
       }},
      {"of the best quality", [](ACTActor&, ACTEquipController& all) { all.equipCloth.isMaterialHQ = true; }},
      {"with defaults", [](ACTActor&, ACTEquipController& all) { all.equipCloth.defaultEquipID = 301; }},
      {"with a guard of its own",
       [](ACTActor&, ACTEquipController& all) {
         all.equipGuard.SetGuardFollowDis(9);
         all.equipGuard.SetGuardFollowFrame(0);
       }},
  };
  // Puts on one of the two items of each place. `flowID` gets the result of the comparison, so it
  // is 1 for item 103 of the first set and 0 for all others.
  const auto dress = [](ACTActor& who, bool isFirst) {
    for (const Place& place : Places)
      place.part(*who.equipController)
          .PutOn({.equipID = isFirst ? place.first : place.second, .flowID = isFirst && place.first == 103});
    Finish();
  };
  for (const auto& [name, live] : lives) {
    SCOPED_TRACE(name);
    const Ref<ACTActor> old = Take(Guard), fresh = Load(Guard);
    // Both wear the same first set, but just the old one goes through the life. Differences after
    // that come from the life or from the pool.
    for (const Ref<ACTActor>& actor : {old, fresh}) dress(*actor, true);
    live(*old, *old->equipController);
    Finish();
    GiveBack(old);
    EXPECT_EQ(Take(Guard), old);
    // The pool takes the guard from a reused character, so the new one has to lose its own before
    // the two can look alike.
    fresh->equipController->equipGuard.TakeOff();
    EXPECT_EQ(LookAt(*old), LookAt(*fresh));

    for (const Ref<ACTActor>& actor : {old, fresh}) {
      dress(*actor, false);
      // Replaces a known cloth by an unknown one. A `defaultEquipID` of 301 left from the life
      // "with defaults" would step in here and change both the look and the log.
      actor->equipController->equipCloth.PutOn({.equipID = 9999});
      // The guard follows its character, so this move makes its distance and pace visible. The
      // life "with a guard of its own" changed both, and `placeOfGuard` would reveal it.
      actor->SetPosition({9, 0, 0});
    }
    Finish();
    EXPECT_EQ(LookAt(*old), LookAt(*fresh));
    const auto placeOfGuard = [](ACTActor& who) {
      return who.equipController->equipGuard.GetObjects().front()->GetTransform().GetPosition();
    };
    EXPECT_EQ(placeOfGuard(*old), placeOfGuard(*fresh));
    EXPECT_EQ(TakeLog().size(), 4u) << "nobody knows that cloth, and there is no default";
    // The old character isn't given back, since it would bring its clothes into the next round.
    for (const Ref<ACTActor>& actor : {old, fresh}) DestroyNow(Ref(actor->GetOwner()));
  }
}

// Each listener, callback and effect of the first life could still act in the second.
TEST_F(ReusedCharacters, TellNobodyOfTheirLastLife) {
  std::vector<std::string_view> calls;
  const auto note = [&](std::string_view who) {
    // `who` is captured by value, because the parameter is gone when the callback runs. `calls` is
    // captured by reference and outlives the callbacks of this test.
    return Action<>::Unowned([&, who] { calls.push_back(who); });
  };
  const auto noteFlag = [&](std::string_view who) {
    return Action<bool>::Unowned([&, who](bool) { calls.push_back(who); });
  };
  const Ref<ACTActor> wolf = Take(Wolf);
  wolf->actorState->OnGroundChange.Add(noteFlag("ground"));
  wolf->actorState->OnAirChange.Add(noteFlag("air"));
  // No `Finish` follows before the wolf is given back, so whatever is still under way then must
  // not report to its old listener.
  wolf->GetOwner().Get<AnimatorProxy>()->SetController("Controllers/Horse.controller", note("controller"));
  for (int i = 0; i < 3; ++i) wolf->animationController->PlayAction(46, note("action"));
  // The wolf is in the air when it is given back, with a landing still to come.
  wolf->actorController->Jump(10, 0);
  wolf->equipController->equipCloth.onLoadEquipFinished = note("clothes");
  wolf->equipController->AddEquip(110, 0, 0);

  const Ref<SceneObject> eye = SceneObject::Create("eye");
  eye->Add<Camera>()->isMain = true;
  ACTVisualFXManager& effects = ACTVisualFXManager::GetInstance();
  const auto landing = std::make_shared<ACTEventTriggerVisualFX>();
  landing->TriggerFXType = ACTTriggerFXType::OnGround;
  // Would play at the next landing, and the wolf lands again in its second life.
  wolf->fxController->SetTriggerVisualFX(landing);
  effects.PlayACTVisualFX(1, wolf, 100);
  EXPECT_EQ(effects.CountLive(), 1);

  // Calls made until now were rightful, as the first life was still going on.
  calls.clear();
  GiveBack(wolf);
  // The wolf's movement may still do this in the same frame.
  for (const bool on : {true, false}) wolf->actorState->SetOnGround(on);
  EXPECT_EQ(Take(Wolf), wolf);
  Finish();
  // This jump leaves the ground and comes back to it, so listeners for both changes and the old
  // landing effect would all have had their occasion.
  wolf->actorController->Jump(3, 0);
  Step(FrameSeconds, 10);
  EXPECT_TRUE(wolf->actorState->GetOnGround());
  // Covers two effects: the one with the duration of 100, which must have ended with the first
  // life, and the one for landing, which must not have started.
  EXPECT_EQ(effects.CountLive(), 0);
  EXPECT_THAT(calls, IsEmpty());

  // New effects play.
  const auto takeOff = std::make_shared<ACTEventTriggerVisualFX>();
  takeOff->TriggerFXType = ACTTriggerFXType::OnAir;
  for (const auto& effect : {landing, takeOff}) wolf->fxController->SetTriggerVisualFX(effect);
  wolf->actorController->Jump(6, 0);
  Step(FrameSeconds, 10);
  // One from the take-off and one from the landing. It shows that the pool cleared the old effects
  // without disabling the controller that plays them.
  EXPECT_EQ(effects.CountLive(), 2);
}
}  // namespace
}  // namespace act
