/*
 * Checks what scripts can hide on the screen through LuaFacade: people, monsters, pets, players,
 * equipment and effects. Fill puts a named crowd into who, a script changes the settings,
 * ListHidden reads the scene back as one string, and Empty sends the crowd away. Comparing the
 * whole string also catches what was hidden or shown by mistake. The settings outlive the crowd,
 * so a second Fill shows how they treat newcomers. Further cases mix them with death, mounts and
 * scripts that destroy creatures meanwhile.
 */
#include "world/player/hide_setting.h"

#include <fmt/ranges.h>

#include <map>

#include "act/actor/act_actor.h"
#include "combat/move/ride_manager.h"
#include "combat/state/state_manager.h"
#include "engine/core/constants/entity_config.h"
#include "graphics/effects/flow_flash_effect.h"
#include "world/player/players_test.h"

namespace world {
namespace {
using namespace platform;

// The player and another one, each with pet and treasure, and a copy that the client has made. Around them
// are monsters and people, of whom someone is far away.
class HideSettings : public PlayersTest {
 protected:
  static constexpr int32_t Boss = 1004, ClothWithFlow = 110;

  // The braces are evaluated from left to right, so ann arrives before the copy is made. The limit
  // on players relies on that: with room for one, ann stays and the copy is hidden.
  void Fill() {
    const Attributes guard = {{"vocation", uint16_t{1}}};
    who = {{"me", Enter()},
           {"ann", Arrive("Avatar", guard)},
           {"copy", Make("Avatar")},
           {"wolf", Arrive("Monster")},
           {"boss", Arrive("Monster")},
           {"smith", Arrive("NPC")},
           {"peri", Arrive("Peri")},
           {"someone", Arrive("NPC")}};
    who["copy"]->vocation = 1;
    who["wolf"]->SetMonsterId(Wolf);
    who["boss"]->SetMonsterId(Boss);
    Registry().SetCurrentEntity(Ref<Entity>(who["me"]));
    // Belongings join who before the loop below, which therefore gives them models as well.
    AddBelongings("me", "my");
    AddBelongings("ann", "ann's");
    for (const auto& [name, creature] : who) {
      creature->isLoadImmediately = true;
      creature->SetActor(ModelOf(name));
    }
    Finish();
    for (const char* name : {"me", "ann", "copy"})
      who[name]->actor->equipController->AddEquip(ClothWithFlow, 0, 1);
    Finish();
  }

  void Empty() {
    for (const auto& [name, creature] : who) Leave(creature);
    who.clear();
    Finish();
  }

  // What the player doesn't see, in alphabetical order.
  std::string ListHidden() const {
    // The order comes from the map's keys and, within one creature, from the order of the notes,
    // so expected strings must follow both. With ann's wing and the whole of my pet hidden it
    // gives "ann.wing my pet".
    std::vector<std::string> hidden;
    for (const auto& [name, creature] : who) {
      const auto note = [&](bool isHidden, const char* what) {
        if (isHidden) hidden.push_back(name + what);
      };
      const ACTActor& model = *creature->actor;
      const ACTEquipController& wears = *model.equipController;
      const auto flow = model.GetOwner().GetInChildren<FlowFlashEffect>();
      note(model.GetOwner().GetLayer() == ACTLayerUtils::Instance().TransparentFX, "");
      note(flow && !flow->IsEffectOn(), ".flow");
      note(model.isHideFX, ".fx");
      note(!wears.equipGuard.IsShown(), ".guard");
      note(!wears.equipManteau.IsShown(), ".manteau");
      note(!wears.GetSkinnedMeshRenderers().front()->IsEnabled(), ".skin");
      note(!wears.equipWing.IsShown(), ".wing");
    }
    return fmt::format("{}", fmt::join(hidden, " "));
  }

  std::map<std::string, Ref<EntityCreature>> who;

 private:
  // Links are set both ways: owner_id on the belongings, pet_eid and fabao_eid on the owner. The
  // owner must be in who already, since operator[] would otherwise add an empty Ref.
  void AddBelongings(const char* owner, const char* whose) {
    const Ref<EntityCreature> pet = Arrive("Pet"), fabao = Arrive("Fabao");
    pet->owner_id = fabao->owner_id = who[owner]->id;
    who[owner]->pet_eid = pet->id;
    who[owner]->fabao_eid = fabao->id;
    who[fmt::format("{} pet", whose)] = pet;
    who[fmt::format("{} fabao", whose)] = fabao;
  }
  // The one called someone keeps the default model, which is why hiding people lists peri and
  // smith but not him.
  static int32_t ModelOf(const std::string& name) {
    if (name == "someone") return EntityCreature::default_model_id;
    return name == "me" || name == "ann" || name == "copy" ? Guard : Wolf;
  }
};

TEST_F(HideSettings, HoldForAllWhoAreThereAndForThoseWhoComeLater) {
  // The field hidden is what the crowd present during the calls loses, laterHidden what a crowd
  // loses that comes afterwards. For SetHideMonster(1, 0) and then (1, 1) they differ: the second
  // call leaves the boss as the first one hid it, giving "boss wolf", while newcomers meet just
  // the last setting, giving "wolf".
  const struct {
    const char* calls;
    const char* hidden;
    const char* laterHidden = nullptr;  // if those who come later differ
  } cases[] = {
      {"f.SetHideNpc(1)", "peri smith"},
      {"f.SetHidePet(1)", "ann's pet my pet"},
      {"f.SetHideMonster(1, 0)", "boss wolf"},
      {"f.SetHideMonster(1, 1)", "wolf"},
      {"f.SetHidePlayer(1)", "me.skin me.wing my fabao my pet"},
      {"f.SetHideMyManteau(1)", "me.manteau"},
      {"f.SetHideMyFabao(1)", "my fabao"},
      {"f.SetHideMyWing(1)", "me.wing"},
      {"f.SetHideMyGuard(1)", "me.guard"},
      {"f.SetHideOtherPlayer(1)", "ann ann's fabao ann's pet"},
      {"f.SetHideOtherPet(1)", "ann's pet"},
      {"f.SetHideOtherFabao(1)", "ann's fabao"},
      {"f.SetHideOtherWing(1)", "ann.wing", "ann.wing copy.wing"},
      {"f.SetHideOtherGuard(1)", "ann.guard", "ann.guard copy.guard"},
      {"f.SetHideOtherSkillFx(1)", "ann.fx ann's fabao.fx ann's pet.fx",
       "ann.fx ann's fabao.fx ann's pet.fx copy.fx"},
      {"f.SetHideOtherFlow(1)", "ann.flow copy.flow"},
      {"f.SetHideAllPeopelWing(1)", "ann.wing me.wing", "ann.wing copy.wing me.wing"},
      {"f.SetHideAllPeopelGuard(1)", "ann.guard me.guard", "ann.guard copy.guard me.guard"},

      // Any other mode keeps some as they are, and shows the others.
      {"f.SetHideNpc(1) f.SetHideNpc(2)", ""},
      {"f.SetHidePet(1) f.SetHidePet(2)", ""},
      {"f.SetHideMyWing(1) f.SetHideMyWing(-1)", ""},
      {"f.SetHideMonster(1, 0) f.SetHideMonster(2, 0)", "boss wolf"},
      {"f.SetHideOtherWing(1) f.SetHideOtherWing(2)", "ann.wing", "ann.wing copy.wing"},
      {"f.SetHideOtherPlayer(1) f.SetHideOtherPlayer(2)", "ann ann's fabao ann's pet"},
      {"f.SetHideOtherPlayer(2)", ""},

      // Everybody's switch holds over the single ones, and switches them.
      {"f.SetHideAllPeopelGuard(1) f.SetHideOtherGuard(0) f.SetHideMyGuard(0)", "ann.guard me.guard",
       "ann.guard copy.guard me.guard"},
      {"f.SetHideOtherWing(1) f.SetHideMyWing(1) f.SetHideAllPeopelWing(0)", ""},

      // Whatever is hidden for two reasons is shown when both are gone.
      {"f.SetHideOtherPlayer(1) f.SetHideOtherPet(1) f.SetHideOtherPet(0)", "ann ann's fabao ann's pet"},
      {"f.SetHideOtherFabao(1) f.SetHideOtherPlayer(1) f.SetHideOtherPlayer(0)", "ann's fabao"},
      {"f.SetHidePet(1) f.SetHideOtherPlayer(1) f.SetHideOtherPlayer(0)", "ann's pet my pet"},
      {"f.SetHideMyWing(1) f.SetHidePlayer(1) f.SetHidePlayer(0)", "me.wing"},
      {"f.SetHideMyFabao(1) f.SetHidePlayer(1) f.SetHidePlayer(0)", "my fabao"},

      // Bosses are left as they are, until all monsters are shown.
      {"f.SetHideMonster(1, 0) f.SetHideMonster(1, 1)", "boss wolf", "wolf"},
      {"f.SetHideMonster(1, 0) f.SetHideMonster(1, 1) f.SetHideMonster(0, 1)", ""},
      {"f.SetHideMonster(1, 0) f.SetHideMonster(2, 1)", "boss wolf"},
      {"f.SetHideMonster(1, 1) f.SetHideMonster(0, 1)", ""},

      // Whoever came first is shown first, even while other players are hidden.
      {"f.SetMaxScreenPlayerCount(1)", "copy", ""},
      {"f.SetMaxScreenPlayerCount(0)", "ann ann's fabao ann's pet copy", "ann ann's fabao ann's pet"},
      {"f.SetMaxScreenPlayerCount(0) f.SetMaxScreenPlayerCount(2)", ""},
      {"f.SetHideOtherPlayer(1) f.SetMaxScreenPlayerCount(2)", "ann's fabao ann's pet",
       "ann ann's fabao ann's pet"},
      {"f.SetHideOtherPlayer(1) f.SetMaxScreenPlayerCount(2) f.SetHideOtherPlayer(1)",
       "ann's fabao ann's pet", "ann ann's fabao ann's pet"},
      {"f.SetHideOtherPlayer(1) f.SetMaxScreenPlayerCount(2) f.SetHideOtherPlayer(2)",
       "ann ann's fabao ann's pet"},
  };
  for (const auto& [calls, hidden, laterHidden] : cases) {
    SCOPED_TRACE(calls);
    // One instance serves all cases, so it is reset here, but not before the second Fill, which
    // has to find what the calls left.
    PlayerSettingManager::GetInstance() = {};
    Fill();
    EXPECT_EQ(ListHidden(), "");
    Run(fmt::format("local f = LuaFacade {}", calls));
    EXPECT_EQ(ListHidden(), hidden);
    Empty();
    Fill();
    EXPECT_EQ(ListHidden(), laterHidden ? laterHidden : hidden);
    Empty();
  }
}

TEST_F(HideSettings, TakeEffectsOffEquipmentAtTheLowestQuality) {
  const auto countBare = [this] {
    return std::ranges::count_if(
        who, [](const auto& entry) { return !entry.second->actor->equipController->canEquipFxShow; });
  };
  Fill();
  // Fill makes twelve creatures, eight by name and four belongings, so this is 11. It has to be
  // counted after Fill, as who is empty before.
  const auto everybody = std::ssize(who) - 1;  // but for the spirit
  // The first pair spells out its type, from which the bare braces take theirs. Quality 2 comes
  // first, to be undone by 7, and again at the end, so that the crowd of the second Fill arrives
  // under it.
  for (const auto& [quality, bare] : {std::pair(2, everybody), {7, 0}, {0, 0}, {2, everybody}}) {
    Run(fmt::format("LuaFacade.SetGameQuality({})", quality));
    EXPECT_EQ(countBare(), bare) << quality;
  }
  EXPECT_TRUE(who["peri"]->actor->equipController->canEquipFxShow);
  Empty();
  Fill();
  EXPECT_EQ(countBare(), everybody);
}

// Only the player does.
TEST_F(HideSettings, HideNoMonstersWhereNobodyKnowsTheBosses) {
  const Ref<EntityCreature> wolf = Arrive("Monster");
  Dress(wolf, Wolf);
  // No player has entered, so bosses can't be told from other monsters, and the two calls about
  // the player have nobody to act on.
  Run("LuaFacade.SetHideMonster(1, 1) LuaFacade.SetHidePlayer(1) LuaFacade.SetHideMyWing(1)");
  EXPECT_TRUE(wolf->actor->IsVisible());
}

// People stand there as such until the player comes near.
TEST_F(HideSettings, LeaveDefaultModelsAlone) {
  const Ref<EntityCreature> someone = Arrive("NPC");
  Run("LuaFacade.SetHideNpc(1)");
  Dress(someone, EntityCreature::default_model_id);
  EXPECT_TRUE(someone->actor->IsVisible());
}

TEST_F(HideSettings, LetDeadPetsRest) {
  constexpr double PetStaysSeconds = 1;
  Fill();
  const auto setDead = [this](bool isDead) {
    for (const char* pet : {"my pet", "ann's pet"})
      who[pet]->stateManager->SetState(CreatureStateId::Death, isDead);
  };
  setDead(true);
  Step(PetStaysSeconds);
  Run("LuaFacade.SetHidePet(0) LuaFacade.SetMaxScreenPlayerCount(20)");
  EXPECT_EQ(ListHidden(), "ann's pet my pet");
  // This changes while both are dead and has to hold once they live again: mine appears then, and
  // ann's stays hidden.
  Run("LuaFacade.SetHideOtherPet(1)");
  setDead(false);
  EXPECT_TRUE(who["my pet"]->actor->IsVisible());
  EXPECT_FALSE(who["ann's pet"]->actor->IsVisible());
}

TEST_F(HideSettings, LeaveThePetWithAPlayerWhomAScriptHides) {
  Fill();
  who["me"]->SetActorVisible(false);
  // A new model is a moment when the pet could reappear, although its owner is still hidden by the
  // script.
  Dress(who["me"], Archer);
  EXPECT_FALSE(who["my pet"]->actor->IsVisible());
}

// The client may be attached to somebody else.
TEST_F(HideSettings, OfHisPiecesConcernWhomTheClientIsAttachedTo) {
  Fill();
  // Without a current entity the calls for wing and guard find nobody. The wing is still listed
  // because SetHidePlayer takes it too, so the missing "me.guard" is what proves it.
  Registry().SetCurrentEntity(nullptr);
  Run("LuaFacade.SetHideMyWing(1) LuaFacade.SetHideMyGuard(1) LuaFacade.SetHidePlayer(1)");
  EXPECT_EQ(ListHidden(), "me.skin me.wing my fabao my pet");
}

// A model that was hidden loads when it is shown, and that may run any script.
TEST_F(HideSettings, HoldAlthoughScriptsEndWhoIsShown) {
  constexpr uint32_t Tag = 1;
  GiveBack(Take(Guard));  // the first one needs no time
  std::vector<Ref<EntityCreature>> others;
  for (int i = 0; i < 3; ++i) {
    others.push_back(Arrive("Avatar", {{"vocation", uint16_t{1}}}, Tag));
    others.back()->SetActorVisible(false);
    others.back()->isLoadImmediately = true;
    others.back()->actorID = Guard;
  }
  // The hook replaces hooks with an empty table, so it runs once. It destroys the creature being
  // shown and others[1], then sets the limit again from within the outer call.
  Run(
      fmt::format("function hooks.OnActorLoaded(it) LuaFacade.DestroyEntity(it.id) "
                  "LuaFacade.DestroyEntity({}) hooks = {{}} LuaFacade.SetMaxScreenPlayerCount(2) end",
                  others[1]->id));
  // others[0] is shown first and its model loads at once. The hook then ends others[0] and
  // others[1], and the new limit of 2 leaves room for others[2], although the outer call began
  // with three.
  Run("LuaFacade.SetMaxScreenPlayerCount(1)");
  Finish();
  EXPECT_FALSE(others[0]->isInWorld || others[1]->isInWorld);
  EXPECT_TRUE(others[2]->actor && others[2]->actor->IsVisible());
}

TEST_F(HideSettings, ShowMountsThatCameHidden) {
  Fill();
  // Setting a limit shows ann again although other players are still switched off, as in the table
  // above. Her mount thus comes while that switch is on, and switching it off must reach the mount
  // too.
  Run("LuaFacade.SetHideOtherPlayer(1) LuaFacade.SetMaxScreenPlayerCount(20)");
  who["ann"]->SetRide(Horse, -1);
  Finish();
  Run("LuaFacade.SetHideOtherPlayer(0)");
  EXPECT_TRUE(who["ann"]->rideManager->ride()->IsVisible());
}

TEST_F(HideSettings, BringMountsThatWereLost) {
  Fill();
  const char* const riders[] = {"me", "ann"};
  for (const char* name : riders) who[name]->SetRide(Horse, -1);
  // This has to fall between SetRide and Finish, while the horses are still on their way, so that
  // they don't arrive.
  pool.BeforeLoadScene();
  Finish();
  for (const char* name : riders) EXPECT_FALSE(who[name]->IsRidingValid()) << name;
  // Both calls hide, yet they must fetch the missing mounts, and ann's has to come hidden like
  // herself.
  Run("LuaFacade.SetHidePlayer(1) LuaFacade.SetHideOtherPlayer(1)");
  Finish();
  for (const char* name : riders) EXPECT_TRUE(who[name]->IsRidingValid()) << name;
  EXPECT_FALSE(who["ann"]->rideManager->ride()->IsVisible());
}
}  // namespace
}  // namespace world
