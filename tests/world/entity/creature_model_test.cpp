/*
 * Tests how a creature comes by its model, and what follows when that model is late, replaced, or
 * lost to a scene change, a death or the pool. The usual path is to announce a creature with
 * Arrive, ask for a model with SetActor, let the loads end with Finish (Dress does both), and then
 * look at the scene, the actor, the script's calls or the log. Settings, the shared player and the
 * registry outlive a single creature, so table-driven tests end a case with Leave before the next
 * one begins. Problems that a test expects must be taken from the log, since the fixture's
 * destructor fails on leftovers.
 */
#include <algorithm>
#include <functional>

#include "act/actor/act_actor.h"
#include "act/system/act_system_driver.h"
#include "audio/audio_manager.h"
#include "combat/death/actor_death_controller.h"
#include "combat/move/move_manager.h"
#include "combat/state/creature_state_id.h"
#include "config/lookups/global_params_helper.h"
#include "foundation/text/a10001.h"
#include "platform/media/audio_listener.h"
#include "platform/media/audio_source.h"
#include "platform/scene/scene.h"
#include "world/entity/creatures_test.h"
#include "world/entity/entity_player.h"
#include "world/player/player_setting_manager.h"

namespace world {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

class CreatureModels : public CreaturesTest {
 protected:
  // The records of all models in the scene.
  static std::vector<int32_t> Standing() {
    // Inactive actors are skipped, so a model that is merely kept for later doesn't count as
    // standing. Duplicates stay in the list: a creature that wrongly kept two wolves would give
    // {Wolf, Wolf} and fail against {Wolf}.
    std::vector<int32_t> standing;
    for (const auto& [id, actor] : ACTSystemDriver::actorManager().actors())
      if (actor->GetOwner().IsActiveInTree()) standing.push_back(actor->actorData->ID);
    // The cases compare whole vectors, so the order in which the manager holds its actors must not
    // matter.
    std::ranges::sort(standing);
    return standing;
  }
  // Needs a creature that has its model, as the actor is dereferenced without a check.
  static SceneObject& BodyOf(const Ref<EntityCreature>& creature) { return creature->actor->GetOwner(); }
  // A body counts as persistent if it lives in another scene than the active one, because
  // unloading the active scene then doesn't destroy it.
  static bool Persists(const Ref<EntityCreature>& creature) {
    return BodyOf(creature).GetScene() != Scenes::Active();
  }
};

// Plays each case twice, first with loads that wait and then with immediate ones, and expects the
// same models to stand in the end. What differs is the number of loads the script hears of, which
// is checked in the first round alone.
TEST_F(CreatureModels, AreTheLastOnesWantedWhateverComesFirst) {
  const struct {
    std::string_view what;
    std::function<void(const Ref<EntityCreature>&)> play;
    std::vector<int32_t> standing;
    int loads;  // if it waits for its turn
  } cases[] = {
      {"another wish",
       [](auto it) {
         // The wolf is still waiting when the toad is wanted, so its load is dropped without a
         // word to the script: one call, not two.
         it->SetActor(Wolf);
         it->SetActor(Toad);
       },
       {Toad},
       1},
      {"there and back",
       [](auto it) {
         // The last wish equals the first, yet the toad between them must neither appear nor cause
         // a second load.
         for (const int32_t model : {Wolf, Toad, Wolf}) it->SetActor(model);
       },
       {Wolf},
       1},
      {"two requests for the same",
       [](auto it) {
         it->SetActor(Wolf);
         it->CreateActor();
       },
       {Wolf},
       1},
      {"a second one for whoever has it",
       [](auto it) {
         // The first load is the one in Dress, the second comes from CreateActor. Only one wolf
         // may remain, so the new model has to replace the old one.
         Dress(it, Wolf);
         it->CreateActor();
       },
       {Wolf},
       2},
      {"a field that scripts write",
       [](auto it) {
         // Waiting is forced in both rounds, so that the write to actorID comes before the wolf
         // does. The wolf no longer fits the ID when it arrives and is turned away, and as a plain
         // write asks for nothing, no toad comes either.
         it->isLoadImmediately = false;
         it->SetActor(Wolf);
         it->actorID = Toad;
       },
       {},
       0},
      {"the end of the creature",
       [](auto it) {
         it->SetActor(Wolf);
         Leave(it);
       },
       {},
       0},
      {"a scene change",
       [this](auto it) {
         // The wish is made between two scenes, and the pool is told of the coming load while it
         // is pending. It must survive that and be fulfilled in the next scene.
         Registry().OnLeaveScene();
         it->SetActor(Wolf);
         pool.BeforeLoadScene();
         Registry().OnEnterScene();
       },
       {Wolf},
       1},
      {"a scene that takes the model along",
       [](auto it) {
         Dress(it, Wolf);
         // Destroying the body directly imitates a scene that unloads it without telling the
         // creature. Entering the next scene must notice the loss and load again, hence two loads.
         DestroyNow(BodyOf(it));
         Registry().OnEnterScene();
       },
       {Wolf},
       2},
      {"one that takes a body along",
       [](auto it) {
         Dress(it, Wolf);
         // Sets the dead state, so that the lost model is a corpse. A dead creature gets its model
         // back as well.
         Set(it, "state_cell", 1u);
         DestroyNow(BodyOf(it));
         Registry().OnEnterScene();
       },
       {Wolf},
       2},
      {"a new life, after its body has vanished",
       [](auto it) {
         // With a death controller the body is one that DestroyAllDeadBody removes. Clearing the
         // state then revives a creature without a model, and that has to load a new one.
         it->hasActorDeathController = true;
         Dress(it, Wolf);
         Set(it, "state_cell", 1u);
         ActorDeathController::DestroyAllDeadBody();
         Set(it, "state_cell", 0u);
       },
       {Wolf},
       2},
      {"a script that wants another",
       [](auto it) {
         // The hook removes itself before it asks for 1002, the toad; otherwise the toad's own
         // arrival would call it again. The script hears of the wolf and then of the toad, which
         // makes two loads.
         Run("function hooks.OnActorLoaded(it) hooks.OnActorLoaded = nil it:SetActor(1002) end");
         it->SetActor(Wolf);
       },
       {Toad},
       2},
  };
  // The cases start inside a scene. The one that leaves it enters again, so the next finds the
  // same state.
  Registry().OnEnterScene();
  for (const bool immediately : {false, true}) {
    for (const auto& [what, play, standing, loads] : cases) {
      SCOPED_TRACE(fmt::format("{}{}", what, immediately ? ", at once" : ""));
      const Ref<EntityCreature> it = Arrive("Monster");
      it->isLoadImmediately = immediately;
      it->canRelease = true;
      // Forgets what the arrival caused, so the count below covers the case alone, including loads
      // inside its Dress.
      TakeCalls();
      play(it);
      Finish();
      EXPECT_EQ(Standing(), standing);
      const auto heard = std::ranges::count(TakeCalls(), "OnActorLoaded()");
      // With immediate loading a first wish may be fulfilled before the second is made, so the
      // number of calls isn't fixed there.
      EXPECT_TRUE(immediately || heard == loads) << "its script has heard of " << heard;
      // One case has already ended its creature, so the handle is tested first.
      if (it) Leave(it);
      EXPECT_THAT(Standing(), IsEmpty());
    }
  }
}

// Other creatures may stand without a model while one loads, but the player must not disappear.
// The first check therefore comes before Finish, while the archer is still pending.
TEST_F(CreatureModels, OfThePlayerStayUntilTheNextIsThere) {
  const Ref<EntityCreature> player = Arrive("PlayerAvatar", {{"vocation", uint16_t{1}}});
  Dress(player, Guard);
  player->SetActor(Archer);
  EXPECT_THAT(Standing(), ElementsAre(Guard));
  Finish();
  EXPECT_THAT(Standing(), ElementsAre(Archer));

  // The same with a scene change in the middle: the pending guard must replace the archer, with no
  // second body left over.
  player->SetActor(Guard);
  pool.BeforeLoadScene();
  Registry().OnEnterScene();
  Finish();
  EXPECT_THAT(Standing(), ElementsAre(Guard)) << "in the next scene";
}

// An avatar without a class would have no animations.
TEST_F(CreatureModels, OfThoseFromThePoolComeAfterTheirAttributes) {
  // A tag other than 0 makes Arrive add a model_id, by which avatars are pooled. The same tag
  // below is what brings the same object back.
  constexpr uint32_t Tag = 7;
  const Attributes attributes = {{"vocation", uint16_t{1}}};
  // Asks for a model in the middle of the reuse. If the vocation were set after this hook, the
  // model would be fitted out without its class.
  Run("function hooks.__reuse__(it) it:SetActor(1) end");
  const Ref<EntityCreature> hero = Arrive("Avatar", attributes, Tag);
  // Immediate loading makes the model arrive within the hook, where a wrong order shows; a load
  // that waits would hide it.
  hero->isLoadImmediately = hero->canRelease = true;
  Dress(hero, Guard);
  // Forgets the model of the first life, so that the one seen at the end is owed to the hook's
  // wish.
  hero->actorID = 0;
  Leave(hero);
  EXPECT_EQ(Arrive("Avatar", attributes, Tag), hero);
  Finish();
  EXPECT_TRUE(hero->actor);
}

TEST_F(CreatureModels, ThatNobodyKnowsAreToldOnce) {
  const Ref<EntityCreature> wolf = Arrive("Monster");
  wolf->isLoadImmediately = true;
  Dress(wolf, 12345);
  Registry().OnEnterScene();
  Finish();
  EXPECT_FALSE(wolf->actor);
  // The model was wanted twice, by Dress and by entering the scene, but the log holds the two
  // lines of a single failure. The failure must not block a known model afterwards.
  EXPECT_THAT(TakeProblems(), test::Lines("actorID = 12345", "CreateActor error by 12345"));
  Dress(wolf, Wolf);
  EXPECT_TRUE(wolf->actor);
}

TEST_F(CreatureModels, BeginAsTheirKindNeeds) {
  using enum AccordingMode;
  const float usual = global_params_helper::defaultGravity();
  EntityPlayer player;
  // The ID is what ties a creature to the player: an owner_id of 5 makes it the player's own,
  // while 0 leaves it without that owner.
  player.id = 5;
  EntityPlayer::Shared().Player = player;
  const struct {
    const char* type;
    bool isPlayers;
    AccordingMode mode;
    float gravity;
    bool persists;
    // The defaults fit most kinds, so a row names a layer or a disabled animator only where its
    // kind differs.
    const char* layer = "Default";
    bool isAnimated = true;
  } cases[] = {
      {"Monster", false, AccordingEntity, usual, false},
      {"Dummy", false, AccordingActor, usual, false},
      {"UIShowEntity", false, AccordingActor, 0, true, "UI"},
      {"Pet", true, AccordingActor, usual, true},
      {"Pet", false, AccordingActor, usual, false},
      {"Peri", true, AccordingActor, usual, true},
      {"Peri", false, AccordingEntity, usual, false},
      {"Fabao", false, AccordingActor, usual, false},
      {"Trap", false, AccordingActor, 0, false},
      {"ThrowObject", false, AccordingActor, 0, false, "Default", false},
      {"SkillShowAvatar", false, AccordingActor, usual, true},
      {"CreateRoleAvatar", false, AccordingActor, usual, false},
  };
  // For a Pet the owner decides whether the body persists, and for a Peri the movement mode as
  // well, so these two appear with both owners.
  for (const auto& [type, isPlayers, mode, gravity, persists, layer, isAnimated] : cases) {
    SCOPED_TRACE(fmt::format("{}{}", type, isPlayers ? " of the player" : ""));
    const Ref<EntityCreature> it = Arrive(type, {{"vocation", uint16_t{1}}});
    it->owner_id = isPlayers ? player.id : 0;
    Dress(it, Guard);
    EXPECT_EQ(it->moveManager->accordingMode(), mode);
    EXPECT_EQ(it->actor->actorController->gravity, gravity);
    EXPECT_EQ(Persists(it), persists);
    EXPECT_EQ(it->actor->GetLayer(), layer);
    EXPECT_EQ(it->actor->animationController->GetAnimator()->IsEnabled(), isAnimated);
    EXPECT_EQ(BodyOf(it).GetName(), fmt::format("{} - {}", type, it->id));
    Leave(it);
  }
}

TEST_F(CreatureModels, AreShownAsThePlayerWants) {
  using Settings = PlayerSettingManager;
  constexpr int32_t Boss = 1004;
  EntityPlayer player;
  player.id = 5;
  player.showBossBloodType = {3};
  EntityPlayer::Shared().Player = player;
  const Attributes guard = {{"vocation", uint16_t{1}}};
  const Ref<EntityCreature> ann = Arrive("Avatar", guard), hidden = Arrive("Avatar");
  // This avatar is hidden by itself, with no setting involved. Its pet and its treasure must be
  // hidden too, even in the rows that switch nothing on.
  hidden->crowd.SetIsHideEntity(true);
  const struct {
    const char* type;
    uint32_t owner;
    // Pointers to the flags that a row switches on. With hideMonster and notHideBoss together the
    // wolf is hidden but the boss is shown, while hideMonster alone hides both.
    std::vector<bool Settings::*> settings;
    bool isShown;
    int32_t monster = Wolf;
  } cases[] = {
      {"Monster", 0, {}, true},
      {"Monster", 0, {&Settings::hideMonster}, false},
      {"Monster", 0, {&Settings::hideMonster, &Settings::notHideBoss}, false},
      {"Monster", 0, {&Settings::hideMonster, &Settings::notHideBoss}, true, Boss},
      {"Monster", 0, {&Settings::hideMonster}, false, Boss},
      {"NPC", 0, {&Settings::hideNpc}, false},
      {"Peri", 0, {&Settings::hideNpc}, false},
      {"Pet", ann->id, {&Settings::hideMonster}, true},
      {"Pet", ann->id, {&Settings::hideOtherPet}, false},
      {"Pet", ann->id, {&Settings::hideOtherPlayer}, false},
      {"Pet", ann->id, {&Settings::hidePet}, false},
      {"Pet", hidden->id, {}, false},
      {"Pet", player.id, {&Settings::hideOtherPet, &Settings::hideOtherPlayer}, true},
      {"Pet", player.id, {&Settings::hidePet}, false},
      {"Fabao", ann->id, {&Settings::hideMyFabao}, true},
      {"Fabao", ann->id, {&Settings::hideOtherFabao}, false},
      {"Fabao", ann->id, {&Settings::hideOtherPlayer}, false},
      {"Fabao", hidden->id, {}, false},
      {"Fabao", player.id, {&Settings::hideOtherFabao, &Settings::hideOtherPlayer}, true},
      {"Fabao", player.id, {&Settings::hideMyFabao}, false},
      {"Avatar", 0, {&Settings::hideOtherPet}, true},
      {"Avatar", 0, {&Settings::hideOtherPlayer}, false},
  };
  for (size_t i = 0; i < std::size(cases); ++i) {
    const auto& [type, owner, settings, isShown, monster] = cases[i];
    SCOPED_TRACE(fmt::format("case {}, {}", i, type));
    // Starts from the default settings, or the flags of earlier rows would add up.
    Settings::GetInstance() = {};
    for (const auto setting : settings) Settings::GetInstance().*setting = true;
    const Ref<EntityCreature> it = Arrive(type, guard);
    it->owner_id = owner;
    // The type is a C string, so it is compared as a view; two bare pointers would compare
    // addresses.
    if (type == std::string_view("Monster")) it->SetMonsterId(monster);
    Dress(it, Guard);
    EXPECT_EQ(it->actor->IsVisible(), isShown);
    Leave(it);
  }

  // A hidden pet stays hidden when its owner's model comes.
  Settings::GetInstance() = {};
  // Owner and pet must know each other's ID here: the pet finds its owner by owner_id, and the
  // owner reaches its pet by pet_eid.
  Settings::GetInstance().hideOtherPet = true;
  const Ref<EntityCreature> pet = Arrive("Pet");
  pet->owner_id = ann->id;
  ann->pet_eid = pet->id;
  Dress(pet, Wolf);
  Dress(ann, Guard);
  EXPECT_FALSE(pet->actor->IsVisible());
  // The pet isn't touched after this change. It becomes visible because Ann's next model arrives
  // and passes her pet's visibility on.
  Settings::GetInstance().hideOtherPet = false;
  Dress(ann, Archer);
  EXPECT_TRUE(pet->actor->IsVisible());
}

TEST_F(CreatureModels, GetTheAnimationsOfTheirClassAndPlace) {
  const std::string custom = "Controllers/Wolf.controller";
  const struct {
    const char* type;
    uint16_t vocation;
    // Runs before the model is wanted, because the controller is chosen when the model arrives.
    std::function<void(EntityCreature&)> prepare;
    std::string controller;
    bool isHeard;
  } cases[] = {
      {"Avatar", 1, [](auto&) {}, "Controllers/GuardCombat.controller", false},
      {"Avatar", 1, [&](auto& it) { it.customControllerPath = custom; }, custom, false},
      {"NPC", 0, [](auto&) {}, "", false},
      {"NPC", 1, [](auto&) {}, "Controllers/GuardUI.controller", true},
      {"NPC", 1, [](auto& it) { it.inCity = false; }, "Controllers/GuardCombat.controller", true},
      {"CreateRoleAvatar", 1, [](auto&) {}, "Controllers/GuardCreate.controller", true},
      {"CreateRoleAvatar", 1, [](auto& it) { it.createRoleType = 1; }, "Controllers/GuardUI.controller",
       false},
      {"SkillShowAvatar", 1, [](auto&) {}, "", false},
  };
  // A guard without a creature shows which controller the model has by itself. Rows without a path
  // expect exactly that one to be left in place.
  const Ref<ACTActor> bare = Take(Guard);
  const Ref<AnimatorController> own = bare->animationController->GetAnimator()->GetController();
  for (const auto& [type, vocation, prepare, controller, isHeard] : cases) {
    SCOPED_TRACE(fmt::format("{} {} {}", type, vocation, controller));
    const Ref<EntityCreature> it = Arrive(type, {{"vocation", vocation}});
    prepare(*it);
    TakeCalls();
    Dress(it, Guard);
    const Ref<Object> expected = controller.empty() ? own : Get(controller);
    EXPECT_EQ(Ref<Object>(it->actor->animationController->GetAnimator()->GetController()), expected);
    // The flag counts as 0 or 1, so a script that is told twice fails as well.
    EXPECT_EQ(std::ranges::count(TakeCalls(), "OnControllerLoaded()"), isHeard);
    Leave(it);
  }
}

TEST_F(CreatureModels, WearTheirTreasures) {
  const Ref<EntityCreature> ann = Arrive("Avatar", {{"vocation", uint16_t{1}}});
  // Links both sides before the model comes, as the treasure needs its owner's body and the owner
  // must find the treasure again when her own model changes.
  const auto bring = [&] {
    const Ref<EntityCreature> fabao = Arrive("Fabao");
    fabao->owner_id = ann->id;
    ann->fabao_eid = fabao->id;
    Dress(fabao, Toad);
    return fabao;
  };
  const auto isWorn = [&](const Ref<EntityCreature>& fabao) {
    return BodyOf(fabao).GetParent() == Ref(BodyOf(ann)) &&
           BodyOf(fabao).GetTransform().GetLocalPosition() == Vector3::Zero;
  };
  // Ann has no model yet, so the treasure stands free until hers arrives.
  const Ref<EntityCreature> first = bring();
  EXPECT_FALSE(BodyOf(first).GetParent());
  first->SetRide(Horse, 1);
  Finish();
  // The second model shows that the treasure moves over to the new body instead of going away with
  // the old one. Being worn also ends its ride.
  for (const int32_t model : {Guard, Archer}) {
    Dress(ann, model);
    EXPECT_TRUE(isWorn(first) && !first->IsRidingValid()) << "by model " << model;
  }
  DestroyNow(BodyOf(ann));  // a change of scene takes both models along
  Registry().OnEnterScene();
  Finish();
  EXPECT_TRUE(isWorn(first));
  Leave(first);
  // The other order: this treasure arrives when its owner already has a body.
  const Ref<EntityCreature> second = bring();
  EXPECT_TRUE(isWorn(second));
  // The treasure hangs below Ann's body in the scene, so it must be detached before that body
  // goes. The step leaves time for a delayed destruction to show.
  Leave(ann);
  Step();
  EXPECT_TRUE(second->actor) << "it is no part of the model";
}

TEST_F(CreatureModels, AreNobodysEarsInTheEnd) {
  const Ref<EntityCreature> hero = Arrive("CreateRoleAvatar", {{"vocation", uint16_t{1}}});
  hero->canRelease = true;
  Dress(hero, Guard);
  // Held separately, because the creature gives its model up when it leaves. A listener left on it
  // would go on hearing for whoever gets the model next.
  const Ref<ACTActor> model = hero->actor;
  EXPECT_EQ(AudioListener::GetLive(), model->GetOwner().Get<AudioListener>());
  Leave(hero);
  EXPECT_FALSE(model->GetOwner().Get<AudioListener>());
}

TEST_F(CreatureModels, FallSilentWithAllElse) {
  const Ref<EntityCreature> wolf = Arrive("Monster");
  Dress(wolf, Wolf);
  Arrive("Monster");  // has no model
  wolf->actor->soundController->PlayClip(nullptr, 0.5f);
  const Ref<AudioSource> mouth = wolf->actor->GetOwner().Get<AudioSource>();
  AudioManager::Instance().TempCloseVolume(true);
  EXPECT_EQ(mouth->GetVolume(), 0);
  AudioManager::Instance().ResetTempVolume(true);
  EXPECT_EQ(mouth->GetVolume(), ACTSystemDriver::GetInstance()->soundVolume);
}

TEST_F(CreatureModels, LieThereIfTheirCreaturesHaveDiedBefore) {
  // state_cell is a set of bits: 1 is death, and a ghost has the bit at its state's position. A
  // dead ghost therefore carries both and stands upright.
  constexpr uint32_t Dead = 1, Ghost = 1u << CreatureStateId::Ghost;
  const struct {
    uint32_t states;
    bool vanishes, lies;
  } cases[] = {{0, true, false}, {Dead, false, true}, {Dead, true, true}, {Dead | Ghost, false, false}};
  for (const auto& [states, vanishes, lies] : cases) {
    SCOPED_TRACE(fmt::format("states {}, vanishes {}", states, vanishes));
    // The state comes with the announcement, so death precedes the model and no change of state
    // can trigger the fall later.
    const Ref<EntityCreature> guard = Arrive("Avatar", {{"vocation", uint16_t{1}}, {"state_cell", states}});
    guard->hasActorDeathController = vanishes;
    Dress(guard, Guard);
    Step(0.1, 20);
    EXPECT_EQ(guard->actor->animationController->IsInState("die"), lies);
    Step(1, 20);
    // The body goes only if it lies there and has a death controller. The living guard of the
    // first row has the controller too, but false && true keeps its model.
    EXPECT_EQ(!guard->actor, lies && vanishes);
    Leave(guard);
  }
}

// Fights find creatures by their models.
TEST_F(CreatureModels, AreNobodysWhileTheyLieThere) {
  const Ref<EntityCreature> wolf = Arrive("Monster", {}, 7);
  wolf->hasActorDeathController = wolf->canRelease = true;  // a body stays for a while
  Dress(wolf, Wolf);
  const Ref<ACTActor> body = wolf->actor;
  Set(wolf, "state_cell", 1u);
  // The creature goes back to its pool while its corpse remains. The next arrival with tag 7 is
  // the same object, so a corpse that still named its owner would lead hits to the new creature.
  Leave(wolf);
  EXPECT_EQ(Arrive("Monster", {}, 7), wolf);
  EXPECT_TRUE(body->GetOwner().IsActiveInTree());
  EXPECT_FALSE(body->GetActorOwner());
}

TEST_F(CreatureModels, OfUnknownMonstersCostOneLine) {
  const Ref<EntityCreature> wolf = Arrive("Monster");
  wolf->SetMonsterId(12345);
  // Takes the one expected line, which the destructor would otherwise report. The known ID after
  // it shows that the creature can still be set up.
  EXPECT_THAT(TakeProblems(), test::Lines("12345"));
  wolf->SetMonsterId(Wolf);
  EXPECT_FLOAT_EQ(wolf->hitRadius, 0.6f);
}
}  // namespace
}  // namespace world
