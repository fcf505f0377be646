/*
 * Tests late components that a template carries from the start: terrain layers, renderer
 * materials, meshes, lightmap indices and animation clips. The usual path is to fill the pool,
 * copy a small template made by MakeThing, run frames with Pass and compare the object before and
 * after. The camera's angle decides who is in view, and the log and the number of bundle loads
 * show what happened on the way.
 */
#include <fmt/ranges.h>

#include "platform/animation/animator.h"
#include "platform/render/mesh_renderer.h"
#include "platform/render/terrain.h"
#include "platform/scene/description.h"
#include "resource/assembly/asset_creator.h"
#include "resource/assembly/lightmap_uv_assembler.h"
#include "resource/delay/delayed_config.h"
#include "resource/delay/delayed_lightmap_uv_assembler.h"
#include "resource/delay/late_assets_test.h"
#include "resource/pool/asset_status.h"

namespace test {
namespace {
using namespace platform;

// A template that carries late components itself.
class LateComponents : public LateAssetsTest {
 protected:
  // A component, and a late one with its tokens.
  static Ref<SceneObject> MakeThing(const std::string& name, const std::string& component,
                                    const std::string& late, const Texts& tokens) {
    // The doubled braces are literal ones for the formatter, and the tokens are printed as a
    // quoted list in square brackets, which serves as the JSON array. The thing is a copy, so its
    // late component has been through copying as well.
    return SceneObject::Copy(*MakeTemplate(fmt::format(
        R"({{"name": "{}", "components": [{{"type": "{}"}}, {{"type": "{}", "fields": {{"tokens": {}}}}}]}})",
        name, component, late, tokens)));
  }
};

TEST_F(LateComponents, PaintATerrainOnceItsGroundsAreThere) {
  const std::string terrain = R"("components": [{"type": "Terrain"}])";
  // The keys "1" and "2" of the settings stand for the first and the second child. The second,
  // "Bare", has no terrain, and its setting accounts for the one line in the log.
  StartWith({{"Grass.png.u", "cube texture", "{}"},
             {"Bumps.png.u", "cube texture", "{}"},
             {"Camp.prefab.u", "template",
              R"({"children": [{"tag": "Water", )" + terrain + R"(}, {"name": "Bare"}]})"},
             {"Camp_shadow.u",
              "text",
              R"({"type": "prefab", "prefab": "Camp.prefab.u", "settings": {
                 "1": [["Terrain", "Grass.png.u;2,2;0,0;0,0;Bumps.png.u", ";1,1;0,0;0,0;"]],
                 "2": [["Terrain", ";1,1;0,0;0,0"]]}})",
              {"Grass.png.u", "Bumps.png.u", "Camp.prefab.u"},
              Camp}});
  const Ref<SceneObject> camp = GetInstance(Camp);
  EXPECT_EQ(camp->GetChild(0)->tag, "Water");
  Pass();
  const std::vector<TerrainLayer>& layers = camp->GetChild(0)->Get<Terrain>()->layers;
  // Both grounds make a layer, even the second one, whose texture is left blank. In the first,
  // "2,2" is the tile size and the last part is the normal map.
  ASSERT_EQ(layers.size(), 2);
  EXPECT_EQ(layers[0].tileSize.x, 2);
  EXPECT_TRUE(layers[0].texture && layers[0].normalMap && !layers[1].texture);
  EXPECT_THAT(TakeLog(), Lines("terrain != null"));
}

TEST_F(LateComponents, HideARendererThatOnlyContentLeavesToThem) {
  StartWith(Canvas());
  // The description has to be in the pool already, because the thing is made directly and not
  // through an asset that would bring it along.
  Pool().PreloadAsset({"Canvas_shadow.u"}, {});
  Finish();
  const Ref<SceneObject> tent =
      MakeThing("Tent", "MeshRenderer", "DelayedRendererAssembler", {"MeshRenderer", "Canvas_shadow.u"});
  // No frame has run yet: the copy must be hidden from the start, though the template gives its
  // renderer no material.
  EXPECT_EQ(Look(tent), "hidden");
  tent->GetTransform().SetPosition({0, 0, 5});
  Pass();
  EXPECT_EQ(Look(tent), "Canvas Canvas");
}

TEST_F(LateComponents, PutAMeshInPlaceWhenSomebodySeesIt) {
  StartWith({{"Rock.u", "mesh", "{}"}});
  Get("Rock.u");
  // The rock will stand at z = 5, in the north, so a camera that looks south does not see it, and
  // thirty frames must leave the mesh out.
  Turn(180);
  const Ref<SceneObject> rock =
      MakeThing("Rock", "MeshRenderer", "DelayedMeshFilterAssembler", {"Rock.u", ""});
  rock->GetTransform().SetPosition({0, 0, 5});
  Pass();
  EXPECT_FALSE(rock->Get<MeshRenderer>()->mesh);
  Turn(0);
  Pass();
  EXPECT_EQ(rock->Get<MeshRenderer>()->mesh, Get("Rock.u"));
}

TEST_F(LateComponents, PlaceLightMapsOnceTheSceneHasThem) {
  StartWith({});
  LightmapUVAssembler::Instance().LightmapIndex = {{"first", 0}, {"second", 1}};
  auto& lightmaps = DelayedLightmapUVAssembler::Shared();
  const auto make = [](const char* component, const char* kind) {
    // Six tokens: the kind of component, the name of the lightmap and the four numbers of its
    // scale and offset. "second" has index 1 in the table above.
    return MakeThing(kind, component, "DelayedLightmapUVAssembler", {kind, "second", "1", "2", "3", "4"});
  };
  const auto show = [&] {
    // The flag is set before the event is raised. The event reaches those who wait now; a thing
    // made afterwards finds the flag, as "later" does below, which gets its index without another
    // event.
    lightmaps.LoadLightmapFinished = true;
    lightmaps.LoadLightmapFinishedEvent.Raise();
  };
  const auto indexOf = [](const Ref<SceneObject>& object) {
    const Ref<Terrain> terrain = object->Get<Terrain>();
    return terrain ? terrain->lightmapIndex : object->Get<Renderer>()->lightmapIndex;
  };
  const std::string index = "LightmapIndex: first:0;second:1";
  const Ref<SceneObject> ground = make("Terrain", "terrain"), wall = make("MeshRenderer", "render"),
                         unseen = make("MeshRenderer", "render"), gone = make("Terrain", "terrain");
  wall->GetTransform().SetPosition({0, 0, 5});
  unseen->GetTransform().SetPosition({0, 0, -5});
  Pass();
  EXPECT_EQ(std::tuple(indexOf(ground), indexOf(wall), indexOf(unseen)), std::tuple(-1, -1, -1));
  // It goes while it still waits for the event, so raising the event must cope with a listener
  // that is gone.
  Destroy(gone);
  Step();
  show();
  // The event serves the terrain and the wall in view at once. The renderer at z = -5 is behind
  // the camera and keeps -1 until the camera turns.
  EXPECT_EQ(std::tuple(indexOf(ground), indexOf(wall), indexOf(unseen)), std::tuple(1, 1, -1));
  EXPECT_EQ(wall->Get<Renderer>()->lightmapScaleOffset, (Vector4{1, 2, 3, 4}));
  Turn(180);
  Pass();
  EXPECT_EQ(indexOf(unseen), 1);

  const Ref<SceneObject> later = make("Terrain", "terrain");
  Pass();
  EXPECT_EQ(indexOf(later), 1);
  // An index that was given once is not given again: the value set by hand must outlast a second
  // event.
  later->Get<Terrain>()->lightmapIndex = 7;
  show();
  EXPECT_EQ(indexOf(later), 7);
  EXPECT_THAT(TakeLog(), Lines(index, index));

  // One token in place of six costs a line with the count found, and the event raised afterwards
  // adds nothing to the log.
  MakeThing("Bad", "MeshRenderer", "DelayedLightmapUVAssembler", {"render"});
  Pass();
  show();
  EXPECT_THAT(TakeLog(), Lines("LightmapUV tokens.Length not equals 6, value: 1"));
}

// A controller with three clips, two of which have others in their place.
class LateClips : public LateComponents {
 protected:
  // Of the controller's four clips the description replaces idle, walk and run; jump has no key
  // and keeps its own clip.
  void StartMoves() {
    StartWith({{"Moves.u", "controller",
                R"({"clips": [{"name": "idle"}, {"name": "walk"}, {"name": "run"}, {"name": "jump"}]})"},
               {"Stroll.u", "clip", "{}"},
               {"Race.u", "clip", "{}"},
               {"Rest.u", "clip", "{}"},
               {"Moves_shadow.u",
                "text",
                R"({"type": "controller", "controller": "Moves.u", "clipKeys": [
                   ["idle", "Rest.u"], ["walk", "Stroll.u"], ["run", "Race.u"]]})",
                {"Moves.u"}}});
    Pool().PreloadAsset({"Moves_shadow.u"}, {});
    Finish();
    // Sets the count to zero, so that the tests count from here, without the controller and its
    // description.
    CountLoads();
  }
  static Ref<SceneObject> MakeHero(const std::string& name) {
    return MakeThing(name, "Animator", "DelayedAnimatorControllerAssembler", {"Moves_shadow.u"});
  }
  // The clips behind the four names.
  static std::string Clips(const Ref<SceneObject>& hero) {
    std::string clips;
    const Ref<AnimatorController> controller = hero->Get<Animator>()->GetController();
    for (const char* name : {"idle", "walk", "run", "jump"}) {
      const Ref<AnimationClip> clip = controller->GetClip(name);
      // A space follows each name, the last one too, and the expected strings end in it.
      clips += (clip ? clip->name : "none") + ' ';
    }
    return clips;
  }
};

TEST_F(LateClips, ComeWhenTheyPlayAndTheFirstStandsIn) {
  StartMoves();
  const Ref<SceneObject> hero = MakeHero("Hero"), other = MakeHero("Other");
  Pass();
  // Rest, the clip of the first key, stands in for walk and run as well until they play.
  EXPECT_EQ(Clips(hero), "Rest Rest Rest jump ");
  EXPECT_EQ(other->Get<Animator>()->GetController(), hero->Get<Animator>()->GetController());
  hero->Get<Animator>()->Play("run");
  Pass();
  EXPECT_EQ(Clips(hero), "Rest Rest Race jump ");
  // Rest and Race, one load apiece: both heroes share one controller, so the second costs nothing,
  // and Stroll has not been asked for.
  EXPECT_EQ(CountLoads(), 2);
}

TEST_F(LateClips, ComeAllAtOnceForAFaceAndOnDemand) {
  for (const std::string_view reason : {"it is a face", "new ones load all", "all load all"}) {
    SCOPED_TRACE(reason);
    Restart();
    StartMoves();
    const Ref<SceneObject> head = MakeHero("head");
    // The name is changed after the copy was made and before the first frame, and it still has its
    // effect.
    if (reason == "it is a face") head->SetName("face");
    if (reason == "all load all") Pass();
    // In one case this comes before the controller has been set up, in the other after a Pass,
    // when Rest already stands in. Either way three loads must follow: Rest, Stroll and Race.
    if (reason != "it is a face") AssetCreator::Instance().FullAllDelayControllers();
    Pass();
    EXPECT_EQ(Clips(head), "Rest Stroll Race jump ");
    EXPECT_EQ(CountLoads(), 3);
  }
}

TEST_F(LateClips, AreIgnoredOnceTheirControllerIsReleased) {
  StartMoves();
  const Ref<DelayedAnimatorController> late =
      AssetCreator::Instance().CreateDelayAnimatorController("Moves_shadow.u");
  const Ref<AnimatorController> controller = late->controller;
  // Asks for a clip and drops the controller before a frame has run, so that the request may still
  // be under way at the clearing.
  late->PlayClip("walk");
  DelayedAnimatorController::Shared().LoadAllWhenInit = true;
  Pool().OnBeforeEnterScene();
  Pool().DeleteZeroReferencedAsset();
  // The references turn empty once their objects are deleted, and the wish to load everything at
  // the start does not outlast the change of scene.
  EXPECT_FALSE(late || controller || DelayedAnimatorController::Shared().LoadAllWhenInit);
  Pass();
  EXPECT_EQ(CountLoads(), 1);
}

TEST_F(LateClips, OfADamagedDescriptionCostOneLine) {
  // The key for run lacks its clip. The name "face" asks for the clips at once, yet the damage is
  // told in one line and the animator is left without a controller.
  StartWith({{"Moves_shadow.u", "text",
              R"({"type": "controller", "controller": "", "clipKeys": [["walk", "Walk.u"], ["run"]]})"}});
  Pool().PreloadAsset({"Moves_shadow.u"}, {});
  Finish();
  const Ref<SceneObject> face = MakeHero("face");
  face->SetName("face");
  Pass();
  EXPECT_FALSE(face->Get<Animator>()->GetController());
  EXPECT_THAT(TakeLog(), Lines("Moves_shadow.u is damaged"));
}
}  // namespace
}  // namespace test
