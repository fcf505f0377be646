/*
 * Shows a dressed character in a part of a panel, driven by script calls on `hero`. Run sends a
 * call off and Finish lets the loading end, so a test decides whether calls overlap. Look reads
 * back from the scene who is there and what they wear. Clothes are written as
 * "slot:ID,particle,flow", joined by semicolons; in these tests slot 1 is cloth, 11 weapon, 21
 * wing, 31 head and 71 effect.
 */
#include "ui/models/actor_model_component.h"

#include <fmt/ranges.h>

#include <set>

#include "act/actor/pooled_characters_test.h"
#include "platform/controls/panel_test.h"
#include "platform/render/particle_renderer.h"
#include "platform/scene/scene.h"
#include "support/near.h"
#include "support/script_test.h"

namespace {
using namespace platform;
using test::IsNear, test::Lines;
using testing::IsEmpty;

// A panel with a part for a character, `hero` to scripts. It is the root of the draw order.
struct CharacterPanel : PanelIn<act::PooledCharactersTest> {
  CharacterPanel() {
    canvas->GetOwner().Add<SortOrderedRenderAgent>();
    canvas->GetOwner().SetLayer(Layers::NumberOf("UI"), true);
    SortOrderedRenderAgent::Shared().refreshByPanels = false;
    test::ScriptTest::RunMain("");
    AddPart();
  }

  void AddPart() {
    SceneObject& part = *SceneObject::Create("part", panel);
    // The canvas got its layer before this part was there, so the part has to be given it
    // separately.
    part.SetLayer(panel.GetLayer());
    UiRect::Of(part).SetPivot({0, 0});
    UiRect::Of(part).SetSize({100, 200});
    hero = part.Add<ActorModelComponent>();
    LuaDriver::Instance()->GetState().Globals().Set("hero", hero);
    LuaDriver::Instance()->GetState().Globals().Set("panel", Ref(panel));
  }
  static void Run(std::string_view line) { LuaDriver::Instance()->DoString(line); }
  static void RunAndWait(std::string_view line) {
    Run(line);
    Finish();
  }

  // The records of the characters that there are, and what they wear: cloth, weapon, head, wing and effect.
  static std::string Look() {
    std::string look;
    // With nobody there the text is empty, and a character left over by mistake would show as a
    // second record.
    for (const Ref<ACTActor>& actor : Scenes::FindAll<ACTActor>()) {
      const ACTEquipController& worn = *actor->equipController;
      look += fmt::format("{}:", actor->actorData->ID);
      for (const ACTEquip* part : std::initializer_list<const ACTEquip*>{
               &worn.equipCloth, &worn.equipWeapon, &worn.equipHead, &worn.equipWing, &worn.equipEffect})
        look += fmt::format(" {}", part->GetChoice().equipID);
    }
    return look;
  }
  static ACTActor& Actor() { return *Scenes::FindAll<ACTActor>().at(0); }

  Ref<ActorModelComponent> hero;
};

// Whether the calls come in one frame or wait for each other, the end is the same.
TEST_F(CharacterPanel, ShowsTheNewestWish) {
  // Vocation 1 wears 101, 103 and 102 where the call names nothing, and an ID of -1 leaves the
  // slot empty. LoadModel brings a character bare, unless the same one is there already: then it
  // keeps its clothes, such as 110. LoadNpcModel fills no slot by itself and doesn't put on effect
  // 701. SetNoWing takes off wing 901 and keeps 902 from coming.
  const struct {
    const char* name;
    std::vector<const char*> calls;
    const char* look;
  } cases[] = {
      {"a vocation as it begins", {"hero:LoadAvatarModel(1, '', false)"}, "1: 101 103 102 0 0"},
      {"no weapon", {"hero:LoadAvatarModel(1, '11:-1,0,0', false)"}, "1: 101 0 102 0 0"},
      {"a slow character, and then a known one",
       {"hero:LoadModel(1001)", "hero:LoadAvatarModel(1, '21:901,0,0;71:701,0,0', false)"},
       "1: 101 103 102 901 701"},
      {"to and fro", {"hero:LoadModel(1)", "hero:LoadModel(1002)", "hero:LoadModel(1)"}, "1: 0 0 0 0 0"},
      {"other clothes",
       {"hero:LoadAvatarModel(1, '1:110,0,0;21:901,0,0', false)", "hero:LoadAvatarModel(1, '', false)"},
       "1: 101 103 102 0 0"},
      {"the same character as it is",
       {"hero:LoadAvatarModel(1, '1:110,0,0', false)", "hero:LoadModel(1)"},
       "1: 110 103 102 0 0"},
      {"a person without cloth, whose hat can't flow",
       {"hero:LoadAvatarModel(1, '71:701,0,0', false)",
        "hero:LoadNpcModel(1, '11:104,0,0;31:302,0,1;71:701,0,0', true, 0)"},
       "1: 0 104 302 0 0"},
      {"no wings",
       {"hero:LoadAvatarModel(1, '21:901,0,0', false)", "hero:SetNoWing(true)",
        "hero:LoadAvatarModel(1, '21:902,0,0', false)"},
       "1: 101 103 102 0 0"},
      {"nobody", {"hero:LoadAvatarModel(1, '', false)", "hero:ClearModelGameObject()"}, ""},
      {"somebody again",
       {"hero:LoadModel(1)", "hero:ClearModelGameObject()", "hero:LoadModel(1)"},
       "1: 0 0 0 0 0"},
      {"no part any more", {"hero:LoadModel(1003)", "panel:FindChild('part'):Destroy()"}, ""},
  };
  for (const auto& [name, calls, look] : cases) {
    // At once, a call meets the loading of the one before and must outdate it; one by one, it
    // meets a finished character.
    for (const auto run : {&Run, &RunAndWait}) {
      SCOPED_TRACE(fmt::format("{}, {}", name, run == &Run ? "at once" : "one by one"));
      for (const char* call : calls) run(call);
      Finish();
      EXPECT_EQ(Look(), look);
      // One case destroys the part itself, so `hero` can be empty here. The new part keeps a case
      // from dressing the next.
      if (hero) DestroyNow(Ref(hero->GetOwner()));
      AddPart();
    }
  }
}

// Whichever piece comes last: it is drawn over the panel, as all else of the character.
TEST_F(CharacterPanel, DrawsEachPieceWithThePanel) {
  const int interface = Layers::NumberOf("UI");
  RunAndWait("hero:LoadAvatarModel(1, '', false)");
  // The character stays the same, so a new piece arrives when order and layer have long been given
  // out and must still get both.
  for (const char* piece : {"11:103,1,0", "1:110,1,0", "21:901,0,0", "71:701,0,0", "31:302,0,0"}) {
    SCOPED_TRACE(piece);
    RunAndWait(fmt::format("hero:LoadAvatarModel(1, '{}', false)", piece));
    const std::vector<Ref<Renderer>> renderers = Actor().GetOwner().GetAllInChildren<Renderer>();
    const int32_t order = Actor().GetOwner().Get<SortOrderedRenderAgent>()->order;
    EXPECT_GT(order, 0);
    for (const Ref<Renderer>& renderer : renderers) {
      const SceneObject& object = renderer->GetOwner();
      EXPECT_EQ(renderer->sortingOrder, order) << object.GetName();
      EXPECT_EQ(object.GetLayer(), interface) << object.GetName();
      // Particles need a ParticleScaler beside their renderer, and other renderers must have none.
      EXPECT_EQ(bool(object.Get<ParticleRenderer>()), bool(object.Get("ParticleScaler"))) << object.GetName();
    }
  }
}

TEST_F(CharacterPanel, WearsNormalQualityAndNoDyes) {
  // The further values 7, 8 and 9 of the cloth are dropped, so its tint stays empty. The second
  // and third value of the weapon arrive as particleID and flowID.
  RunAndWait("hero:LoadAvatarModel(1, '1:110,1,0,7,8,9;11:103,1,1;21:901,0,0', false)");
  const ACTEquipController& worn = *Actor().equipController;
  for (const ACTEquip* part :
       std::initializer_list<const ACTEquip*>{&worn.equipCloth, &worn.equipWeapon, &worn.equipWing}) {
    EXPECT_TRUE(part->GetChoice().isNormalQuality);
    EXPECT_EQ(part->GetChoice().tints.r, "");
  }
  EXPECT_EQ(worn.equipWeapon.GetChoice().particleID, 1);
  EXPECT_EQ(worn.equipWeapon.GetChoice().flowID, 1);
  EXPECT_TRUE(worn.equipCloth.isMaterialHQ);
}

TEST_F(CharacterPanel, FitsTheCharacterIntoItsPart) {
  RunAndWait("hero:LoadAvatarModel(1, '', false)");
  const Transform& body = Actor().GetBody();
  // The visible height is the character's own times the scale of its body, and it has to fill the
  // 200 of the part. The place is half the width, 100 / 2 = 50.
  const auto height = [&] { return Actor().actorController->GetHeight() * body.GetLocalScale().y; };
  EXPECT_FLOAT_EQ(height(), 200);
  EXPECT_THAT(body.GetLocalPosition(), IsNear(Vector3{50, 0, 0}));
  EXPECT_THAT(body.GetForward(), IsNear(Vector3::Forward * -1));

  // The place is added to the usual one, 50 + 5 = 55, but the turn replaces it: 90 degrees about y
  // bring Forward to Right, and on top of the usual half turn they would give the left.
  Run("hero:SetStartSetting({x = 5, y = 6, z = 7}, {x = 0, y = 90, z = 0}, 0.5)");
  EXPECT_FLOAT_EQ(height(), 100);
  Step(5);
  EXPECT_THAT(body.GetLocalPosition(), IsNear(Vector3{55, 6, 7}));
  EXPECT_THAT(body.GetForward(), IsNear(Vector3::Right));

  // The setting stays with the part, so the next character is half as high as well.
  Run("hero:LoadModel(1001)");
  Finish();
  EXPECT_FLOAT_EQ(Actor().actorController->GetHeight() * Actor().GetBody().GetLocalScale().y, 100);
}

TEST_F(CharacterPanel, LetsFingersThroughUnlessTheyTurnTheCharacter) {
  RunAndWait("hero:LoadModel(1)");
  // Returns by how many degrees the move has turned the character, without a sign.
  const auto turnTo = [&](float place) {
    const Quaternion before = Actor().GetBody().GetRotation();
    MoveTo(hero->GetOwner(), {place, 0.5f});
    return Angle(before, Actor().GetBody().GetRotation());
  };
  Press(hero->GetOwner(), {0.1f, 0.5f});
  turnTo(0.3f);  // begins the drag
  // From 0.3 to 0.9 of a part 100 wide are 60 units, and a unit turns by one degree.
  EXPECT_NEAR(turnTo(0.9f), 60, 0.1f);
  // The way from 0.9 to 0.4 goes unheeded. Once turning is on again it counts from 0.4, so that
  // 0.5 gives 10 degrees and not 40.
  Run("hero:SetDragable(false)");
  EXPECT_EQ(turnTo(0.4f), 0);
  EXPECT_FALSE(hero->GetDragComponent()->TakesHits());
  Run("hero:SetDragable(true)");
  EXPECT_TRUE(hero->GetDragComponent()->TakesHits());
  EXPECT_NEAR(turnTo(0.5f), 10, 0.1f) << "not by the way before";
}

TEST_F(CharacterPanel, StandsAsItIsTold) {
  // A true as the third argument puts the weapon on the back in LoadAvatarModel, but into the hand
  // in LoadNpcModel. SetNoAction wins over the false of the call after it; its case is the last,
  // since all of them share one `hero`.
  const struct {
    const char* call;
    bool hasWeaponOnBack, isSafe;
  } cases[] = {
      {"hero:LoadAvatarModel(1, '', false)", false, false},
      {"hero:LoadAvatarModel(1, '', true)", true, false},
      {"hero:LoadNpcModel(1, '11:103,0,0', true, 1)", false, false},
      {"hero:LoadNpcModel(1, '11:103,0,0', false, 1)", true, false},
      {"hero:SetNoAction(true) hero:LoadAvatarModel(1, '', false)", true, true},
  };
  const Ref<Object> ofPanels = Get("Controllers/GuardUI.controller");
  for (const auto& [call, hasWeaponOnBack, isSafe] : cases) {
    SCOPED_TRACE(call);
    RunAndWait(call);
    EXPECT_EQ(Actor().equipController->IsPackedUp(), hasWeaponOnBack);
    EXPECT_EQ(Actor().inSafeArea, isSafe);
    EXPECT_EQ(Actor().animationController->GetAnimator()->GetController(), ofPanels);
  }
}

// What can't be shown costs a line, and is not asked for again. The part stays usable.
TEST_F(CharacterPanel, SurvivesWhatCannotBeShown) {
  // The cases share one part and build on each other. The second wish for 99999 is silent because
  // the first has failed. A cloth that doesn't exist gives way to 101, and vocation 0 leaves the
  // former character standing. Of a text that is partly wrong the rest still counts: 110 is worn,
  // and the weapon is 0.
  const struct {
    const char* call;
    testing::Matcher<const std::vector<std::string>&> lines;
    const char* look;
  } cases[] = {
      {"hero:LoadModel(99999)", Lines("actorID = 99999", "CreateActor error in ModelComponent 99999"), ""},
      {"hero:LoadModel(99999) hero:HideParticle()", IsEmpty(), ""},
      {"hero:LoadAvatarModel(99, '', false)", Lines("actorID = 0", "CreateActor error in ModelComponent 0"),
       ""},
      {"hero:LoadAvatarModel(1, '1:9999,0,0', false)", Lines("equipID Error (装备模型ID不存在)：9999"),
       "1: 101 103 102 0 0"},
      {"hero:LoadAvatarModel(0, '', false)", Lines("LoadAvatarModel Error vocation == Vocation.None"),
       "1: 101 103 102 0 0"},
      {"hero:LoadNpcModel(1, '1:110,0,0;11:sword', true, 0)", Lines("equipInfoStr:1:110,0,0;11:sword"),
       "1: 110 0 0 0 0"},
      {"hero:LoadNpcModel(3, '1:301,0,0', true, 99)", Lines("role_data has no row 99"), "3: 301 0 0 0 0"},
  };
  for (const auto& [call, lines, look] : cases) {
    SCOPED_TRACE(call);
    RunAndWait(call);
    EXPECT_THAT(TakeLog(), lines);
    EXPECT_EQ(Look(), look);
  }
}

// The layers of `Kind` on the character. The camera of the panels sees only "UI".
template <class Kind> std::string LayersOf(const ACTActor& actor) {
  // A single name in the result means that there is such a renderer and that no other layer is in
  // use among them.
  std::set<std::string_view> names;
  for (const Ref<Kind>& renderer : actor.GetOwner().GetAllInChildren<Kind>())
    names.insert(Layers::NameOf(renderer->GetOwner().GetLayer()));
  return fmt::format("{}", fmt::join(names, " "));
}

TEST_F(CharacterPanel, HidesWhatComesAfterThePanelWasClosed) {
  // Run doesn't wait, so the panel is closed while the character is still loading. What arrives
  // later has to go to the hidden layer by itself, and come back when the panel opens.
  Run("hero:LoadAvatarModel(1, '21:901,0,0', false) LuaFacade.SetCanvasesState(panel, false)");
  Finish();
  EXPECT_EQ(LayersOf<Renderer>(Actor()), "TransparentFX");
  Run("LuaFacade.SetCanvasesState(panel, true)");
  EXPECT_EQ(LayersOf<Renderer>(Actor()), "UI");
}

TEST_F(CharacterPanel, HidesParticlesAlone) {
  RunAndWait("hero:LoadAvatarModel(1, '11:103,1,0', false)");
  // Hiding moves the particles to another layer and leaves the skins where they are. It holds for
  // this character until ShowParticle, so the wing that comes later must follow it.
  Run("hero:HideParticle()");
  EXPECT_EQ(LayersOf<ParticleRenderer>(Actor()), "Bloom");
  EXPECT_EQ(LayersOf<SkinnedMeshRenderer>(Actor()), "UI");
  RunAndWait("hero:LoadAvatarModel(1, '11:103,1,0;21:901,1,0', false)");
  EXPECT_EQ(LayersOf<ParticleRenderer>(Actor()), "Bloom") << "also those of a new piece";
  Run("hero:ShowParticle()");
  EXPECT_EQ(LayersOf<ParticleRenderer>(Actor()), "UI");

  // The wish to hide ends with the character that ClearModelGameObject removes.
  RunAndWait("hero:HideParticle() hero:ClearModelGameObject() hero:LoadAvatarModel(1, '11:103,1,0', false)");
  EXPECT_EQ(LayersOf<ParticleRenderer>(Actor()), "UI") << "it is another character";
}
}  // namespace
