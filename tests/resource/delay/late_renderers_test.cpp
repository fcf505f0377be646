/*
 * Follows renderers whose materials come late, from the hidden look they start with to the
 * materials and pictures they end with. Most tests build the same camp with StartCamp, take an
 * instance from the pool, turn the camera to choose what is seen and compare looks, loads and
 * waiting components. Between these steps they disturb the process: they destroy objects early,
 * clear the pool, switch late loading off or change materials as a script would. The last tests
 * cover several renderers on one object and the rules for single slots.
 */
#include <fmt/ranges.h>

#include "platform/render/material.h"
#include "platform/render/mesh_renderer.h"
#include "platform/render/particle_renderer.h"
#include "platform/scene/description.h"
#include "platform/scene/scene_object.h"
#include "resource/assembly/asset_assembler.h"
#include "resource/assembly/asset_creator.h"
#include "resource/delay/delayed_config.h"
#include "resource/delay/delayed_renderer_assembler.h"
#include "resource/delay/late_assets_test.h"
#include "resource/loader/bundle_table.h"
#include "resource/pool/asset_status.h"

namespace test {
namespace {
using namespace platform;

class LateRenderers : public LateAssetsTest {
 protected:
  // A scene with a tent and a lamp in the north and a tree in the south, and their materials.
  void StartCamp(const std::string& members = "", const std::string& asset = Camp) {
    std::vector<Item> items = Canvas();
    for (const Item& item : Painted("Bark")) items.push_back(item);
    // A positive z lies north, where the camera looks at angle 0. The tent at 5 and the awning at
    // 6 are thus seen together, and the tree at -5 after a turn by 180.
    const auto part = [](const char* name, int z) {
      return fmt::format(
          R"({{"name": "{}", "placement": {{"position": [0, 0, {}]}}, "components": [{{"type": "MeshRenderer"}}]}})",
          name, z);
    };
    // The order of the children matters: the settings below address them as 1, 2 and 3, and the
    // tests as GetChild(0) to GetChild(2).
    items.push_back({"Camp.prefab.u", "template",
                     fmt::format(R"({{"children": [{}, {}, {}]}})", part("Tent", 5), part("Awning", 6),
                                 part("Tree", -5))});
    // The members go in front of the first key, so a text that is not empty must end in a comma.
    items.push_back({"Camp_shadow.u",
                     "text",
                     "{" + members + R"("type": "prefab", "prefab": "Camp.prefab.u",
        "settings": {"1": [["Renderer", "MeshRenderer", "Canvas_shadow.u"]],
                     "2": [["Renderer", "MeshRenderer", "Canvas_shadow.u"]],
                     "3": [["Renderer", "MeshRenderer", "Bark_shadow.u"]]}})",
                     {"Canvas.png.u", "Canvas_shadow.u", "Bark.png.u", "Bark_shadow.u", "Camp.prefab.u"},
                     asset});
    StartWith(items);
    // Starts the count after the shaders, so that the tests count the loads of the camp alone.
    CountLoads();
  }

  static Texts Looks(Ref<SceneObject> camp) {
    Texts looks;
    for (const Ref<MeshRenderer>& renderer : camp->GetAllInChildren<MeshRenderer>())
      looks.push_back(Look(*renderer));
    return looks;
  }
};

// Both lists are in the order of the children: tent, awning, tree.
const std::vector<std::string> Hidden(3, "hidden"), Whole{"Canvas Canvas", "Canvas Canvas", "Bark Bark"};

TEST_F(LateRenderers, GetTheirMaterialsWhenACameraTurnsToThem) {
  for (const std::string members : {"", R"("assembleOnInst": true, )"}) {
    Restart();
    StartCamp(members);
    // To the east there is nothing, so no part of the camp is in view.
    Turn(90);
    const Ref<SceneObject> camp = GetInstance(Camp);
    // Six bundles belong to the camp. The two descriptions of materials, the template and its own
    // description make four.
    EXPECT_EQ(CountLoads(), 4);  // all but the pictures
    Pass();
    EXPECT_EQ(Looks(camp), Hidden);
    EXPECT_EQ(CountLoads(), 0);
    // What nobody sees does not count as waiting, so thirty frames cost no load.
    EXPECT_EQ(DelayedRendererAssembler::CountWaiting(), 0);

    Turn(0);
    Step();
    // A single step without the check of Pass: the tent and the awning have asked for their
    // materials and do not have them yet.
    EXPECT_EQ(DelayedRendererAssembler::CountWaiting(), 2);
    Pass();
    EXPECT_EQ(Looks(camp), (Texts{"Canvas Canvas", "Canvas Canvas", "hidden"}));
    EXPECT_EQ(camp->GetChild(0)->Get<Renderer>()->GetSharedMaterial(),
              camp->GetChild(1)->Get<Renderer>()->GetSharedMaterial());
    // Two renderers with the same description share one material, and its picture is loaded once.
    EXPECT_EQ(CountLoads(), 1);
    EXPECT_EQ(DelayedRendererAssembler::CountWaiting(), 0);

    Turn(180);
    Pass();
    EXPECT_EQ(Looks(camp), Whole);
    EXPECT_EQ(CountLoads(), 1);

    const Ref<SceneObject> copy = SceneObject::Copy(*camp);
    // A copy of a finished camp is whole before a frame has run. The three late components are
    // copied along but have nothing left to wait for.
    EXPECT_EQ(Looks(copy), Whole);
    Pass();
    EXPECT_EQ(Looks(copy), Whole);
    EXPECT_EQ(DelayedRendererAssembler::CountWaiting(), 0);
    EXPECT_EQ(copy->GetAllInChildren<DelayedRendererAssembler>().size(), 3);
  }
}

TEST_F(LateRenderers, AreWholeTenFramesAfterTheirLastLoad) {
  StartCamp();
  const Ref<SceneObject> camp = GetInstance(Camp);
  // The turn comes after the instance is made: the tree needs it, while the look compared below
  // includes the tent and the awning in the north as well.
  Turn(180);
  int frames = 0;
  while (!AssetStatus::IsLoadedAsset("Bark.png.u")) Pass(1);
  // Counting starts when the picture of the tree is loaded. The limit of 100 ends the loop if the
  // camp does not become whole, and the check below then fails.
  for (; Looks(camp) != Whole && frames < 100; ++frames) Pass(1);
  EXPECT_LE(frames, 10);
}

// Whoever wants a template whole finds it so, though somebody else has it late.
TEST_F(LateRenderers, AreWholeAtOnceForWhoeverWantsThemSo) {
  for (const std::string members : {"", R"("assembleOnInst": true, )"}) {
    Restart();
    StartCamp(members);
    Turn(90);
    const Ref<SceneObject> late = GetInstance(Camp);
    DelayedConfig::Instance().SetCanDelayLoading(false);
    Ref<SceneObject> camp;
    // The callback fills "camp" by reference while the pool works, so it can be read after Finish
    // and not before.
    const auto take = [&](const std::vector<Ref<SceneObject>>& objects) { camp = objects[0]; };
    Pool().GetGameObjectsWithDelay({Camp}, ObjectPool::GameObjectsAction::Unowned(take), false, true);
    Finish();
    EXPECT_EQ(Looks(camp), Whole);
    // Neither a tag nor a late component may remain on an object that was asked for whole.
    EXPECT_EQ(camp->GetChild(0)->tag, "");
    EXPECT_EQ(camp->GetAllInChildren<DelayedRendererAssembler>(true).size(), 0);
    // The instance made earlier from the same template is not completed along with it. It still
    // waits for the camera, and it gets its materials afterwards although late loading is now off.
    EXPECT_EQ(Looks(late), Hidden);
    Turn(0);
    Pass();
    EXPECT_EQ(Look(late->GetChild(0)), "Canvas Canvas");
  }
}

// Parts of others are taken from a template that is made late, whatever its path. Its textures may be missing
// even if late loading is off by now.
TEST_F(LateRenderers, AreWholeAtOnceBeyondScenes) {
  const std::string path = "Scenery/Camp.prefab";
  StartCamp("", path);
  Pool().PreloadAsset({path}, {});
  Finish();
  DelayedConfig::Instance().SetCanDelayLoading(false);
  const Ref<SceneObject> model = Pool().GetAssemblyObject("Camp_shadow.u").As<SceneObject>();
  // The template was assembled while late loading was on, so it carries three late components, one
  // for each renderer.
  EXPECT_EQ(model->GetAllInChildren<DelayedRendererAssembler>(true).size(), 3);
  EXPECT_EQ(Looks(GetInstance(path)), Whole);
  // Asking for a whole instance has finished the template itself, not just the instance taken from
  // it.
  EXPECT_EQ(model->GetAllInChildren<DelayedRendererAssembler>(true).size(), 0);
}

TEST_F(LateRenderers, KeepTheirTexturesThroughAClearing) {
  StartCamp();
  Turn(180);
  const Ref<SceneObject> first = GetInstance(Camp);
  Pass();
  Destroy(first);
  // Looks away from the tree before the second camp is made, so that the clearing falls into a
  // time when nothing in view needs the picture.
  Turn(90);
  Step();
  Pool().PreloadAsset({Camp}, {});  // which holds the descriptions, but not the textures
  Pool().DeleteZeroReferencedAsset();
  const Ref<SceneObject> second = GetInstance(Camp);
  Turn(180);
  Pass();
  // Material and picture must both be there again. A material that had lost its texture would read
  // "Bark" alone.
  EXPECT_EQ(Look(second->GetChild(2)), "Bark Bark");
}

TEST_F(LateRenderers, LeaveNothingBehindHoweverEarlyTheyGo) {
  StartCamp();
  Pool().PreloadAsset({Camp}, {});
  Finish();
  // Takes a late material directly, without a renderer: the material exists at once and its
  // picture is still to come.
  const Ref<DelayedMaterial> late = AssetCreator::Instance().CreateDelayedMaterial("Canvas_shadow.u");
  const Ref<Material> canvas = late->GetMaterial();
  EXPECT_TRUE(canvas && late->IsWaiting());
  Pool().OnBeforeEnterScene();
  Pool().DeleteZeroReferencedAsset();
  // Both references must be empty: leaving the scene and clearing the pool deletes the late
  // material and the one it made, even while it waits.
  EXPECT_FALSE(late || canvas);
  std::vector<size_t> counts;
  // The number of frames before the camp is destroyed, to catch the loading at different stages.
  // The second 0 shows that a repeated round leaves the same count, before the others are compared
  // with it.
  for (const int frames : {0, 0, 1, 2, 3, 30}) {
    const Ref<SceneObject> camp = GetInstance(Camp);
    for (int frame = 0; frame < frames; ++frame) Step();
    Destroy(camp);
    Step();
    Release({});
    // Lets loads that are still under way arrive, so that the clearing after it can remove what
    // they brought.
    Pass();
    Release({});
    counts.push_back(Object::Count());
  }
  // Each round must end with as many objects as the first. A single object left behind in one
  // round would show here.
  EXPECT_EQ(counts, std::vector(counts.size(), counts[0]));
}

TEST_F(LateRenderers, KeepWhatTheGameGivesThemMeanwhile) {
  StartCamp();
  const Ref<SceneObject> camp = GetInstance(Camp);
  const Ref<MeshRenderer> tent = camp->GetChild(0)->Get<MeshRenderer>();
  const Ref<MeshRenderer> awning = camp->GetChild(1)->Get<MeshRenderer>();
  // These are the materials that hide the tent. They are kept to be given back further down.
  const std::vector<Ref<Material>> found = tent->GetSharedMaterials();
  tent->SetSharedMaterial(Material::Create(Shader::Find("Model")));
  // This gives the awning a material of its own in place of the shared one. It is still one that
  // hides, so the late material must replace it, whereas the new one on the tent stays.
  awning->GetOwnMaterial();
  Pass();
  EXPECT_EQ(Look(*tent), "Model");
  EXPECT_EQ(Look(*awning), "Canvas Canvas");
  EXPECT_EQ(DelayedRendererAssembler::CountWaiting(), 0);
  // With the hiding materials back in place the tent is unfinished again, and the late component
  // completes it.
  tent->SetSharedMaterials(found);
  Pass();
  EXPECT_EQ(Look(*tent), "Canvas Canvas");
}

// Bundles that nobody counts go with the first object that gives them back, long before the next clearing.
TEST_F(LateRenderers, HaveTheirTexturesAgainWhenTheyComeBackAtOnce) {
  constexpr MemoryWord Uncounted(4);
  StartCamp();
  for (const char* path : {"Bark.png.u", "Bark_shadow.u"})
    BundleTable::Instance().Find(path)->memory = Uncounted;
  Turn(180);
  // The second visit is the one that matters: the tree must get its material and picture anew
  // after the first camp has been destroyed.
  for (int visit = 0; visit < 2; ++visit) {
    const Ref<SceneObject> camp = GetInstance(Camp);
    Pass();
    EXPECT_EQ(Look(camp->GetChild(2)), "Bark Bark") << visit;
    Destroy(camp);
    Step();
  }
}

// Scripts can destroy any material that they find on a renderer.
TEST_F(LateRenderers, ComeThoughAScriptDestroysWhatHidesThem) {
  StartCamp();
  const Ref<SceneObject> camp = GetInstance(Camp);
  // An empty place left by a destroyed material is still filled, while the live material given to
  // the awning below counts as the game's choice and stays.
  DestroyNow(camp->GetChild(0)->Get<Renderer>()->GetSharedMaterial());
  camp->GetChild(1)->Get<Renderer>()->SetSharedMaterial(Material::Create(Shader::Find("Model")));
  Pass();
  EXPECT_EQ(Look(camp->GetChild(0)), "Canvas Canvas");
  EXPECT_EQ(Look(camp->GetChild(1)), "Model");
}

// Each renderer has one late component, however often the object is assembled.
TEST_F(LateRenderers, WaitByThemselvesOnOneObject) {
  std::vector<Item> items = Canvas();
  for (const Item& item : Painted("Sparks")) items.push_back(item);
  StartWith(items);
  Pool().PreloadAsset({"Canvas_shadow.u", "Sparks_shadow.u"}, {});
  Finish();
  const Ref<SceneObject> model = MakeTemplate(
      R"({"tag": "Delayed", "components": [{"type": "MeshRenderer"}, {"type": "ParticleRenderer"}]})");
  const auto assemble = [&](const char* renderer, const char* material) {
    AssetAssembler::Parse(*model, "Renderer", Texts{renderer, material});
  };
  // The template itself is not looked at: each call makes a fresh copy, puts it in front of the
  // camera and gives it thirty frames.
  const auto lookOfCopy = [&] {
    const Ref<SceneObject> copy = SceneObject::Copy(*model);
    copy->GetTransform().SetPosition({0, 0, 5});
    Pass();
    return Look(*copy->Get<MeshRenderer>()) + " and " + Look(*copy->Get<ParticleRenderer>());
  };
  // The second round repeats the same assignments and must reuse the late components, so there are
  // two afterwards and not four.
  for (int round = 0; round < 2; ++round) {
    assemble("MeshRenderer", "Canvas_shadow.u");
    assemble("ParticleRenderer", "Sparks_shadow.u");
  }
  EXPECT_EQ(model->GetAllInChildren<DelayedRendererAssembler>(true).size(), 2);
  EXPECT_EQ(lookOfCopy(), "Canvas Canvas and Sparks Sparks");
  // A material that does not come late ends the waiting of this renderer. The particle renderer
  // beside it keeps its own late component.
  assemble("MeshRenderer", "Default-Diffuse");
  EXPECT_EQ(lookOfCopy(), "Default-Diffuse and Sparks Sparks");
  // Ending the delay must not bring back the earlier description: the last material assigned
  // stays.
  DelayedConfig::EndDelay(*model);
  EXPECT_EQ(Look(*model->Get<MeshRenderer>()), "Default-Diffuse");
}

TEST_F(LateRenderers, FillEachSlotAsItsTokenTells) {
  // One description among the tokens hides the whole renderer until it has been seen, as in the
  // row with "Plain.u" first; the last row has none and shows its materials at once. A slot that
  // cannot be filled ends as "none" and leaves its neighbours alone. "Default-Diffuse" ends as
  // "none" beside a description, but keeps its material in the last row.
  const struct {
    Texts materials;
    std::string first, last;  // as it comes, and once somebody has seen it
    Texts log = {};
  } cases[] = {
      {{"Canvas_shadow.u", "Default-Diffuse"}, "hidden", "Canvas Canvas, none"},
      {{"Default-Particle", "Canvas_shadow.u"}, "hidden", "Default-Particle Default-Particle, Canvas Canvas"},
      {{"", "Canvas_shadow.u"}, "hidden", "none, Canvas Canvas"},
      {{"Plain.u", "Canvas_shadow.u"}, "hidden", "Plain, Canvas Canvas"},
      {{"Canvas_shadow.u", "Torn_shadow.u"}, "hidden", "Canvas Canvas, none", {"Torn_shadow.u is damaged"}},
      {{"Bad_shadow.u", "Canvas_shadow.u"}, "hidden", "none, Canvas Canvas", {"Bad_shadow.u is damaged"}},
      {{"Lost_shadow.u"}, "hidden", "none", {"Lost_shadow.u there is no such description"}},
      {{"Bare_shadow.u"}, "hidden", "Bare", {"Loading error in None.png.u"}},
      {{"Boxed_shadow.u"}, "hidden", "Boxed Box"},
      {{"Default-Diffuse", "Plain.u"}, "Default-Diffuse, Plain", "Default-Diffuse, Plain"},
  };
  for (const auto& [materials, first, last, log] : cases) {
    Restart();
    std::vector<Item> items = Canvas();
    items.push_back({"Plain.u", "material", R"({"shader": "Model"})"});
    // Damaged because it has no list of properties. The next one has a list, but with a word where
    // a number belongs.
    items.push_back({"Torn_shadow.u", "text", R"({"type": "material", "shader": "Shader$Glass.u"})"});
    items.push_back({"Bad_shadow.u", "text", R"({"type": "material", "shader": "Shader$Glass.u",
        "propertyList": [["Float", "_Gloss", "much"]]})"});
    // The description is sound, but no bundle has its picture, so the material comes without one
    // and the failed load is logged.
    items.push_back({"Bare_shadow.u", "text", R"({"type": "material", "shader": "Shader$Glass.u",
        "propertyList": [["TexEnv", "_MainTex", "None.png.u", "0", "0", "1", "1"]]})"});
    // A picture in a folder bundle: "Box$Box.u" names the folder before the sign and the entry
    // after it, as "Shader$Glass.u" does for the shaders.
    items.push_back({"Box.folder.u", "cube texture", "{}"});
    items.push_back({"Boxed_shadow.u", "text", R"({"type": "material", "shader": "Shader$Glass.u",
        "propertyList": [["TexEnv", "_MainTex", "Box$Box.u", "0", "0", "1", "1"]]})"});
    // The type of the renderer comes first, and the materials follow in the order of the slots.
    Texts tokens{"MeshRenderer"};
    tokens.insert(tokens.end(), materials.begin(), materials.end());
    // Here the template brings its tokens along in a component instead of a separate description.
    // "Lost_shadow.u" is left out of the needs, as no such item exists.
    items.push_back(
        {"Thing.u",
         "template",
         fmt::format(
             R"({{"components": [{{"type": "AssetBridge", "fields": {{"entries": [{{"asset": "Renderer", "tokens": {}}}]}}}},
                {{"type": "MeshRenderer"}}]}})",
             tokens),
         {"Canvas_shadow.u", "Plain.u", "Torn_shadow.u", "Bad_shadow.u", "Bare_shadow.u", "Boxed_shadow.u",
          "Box.folder.u"},
         Camp});
    StartWith(items);
    Turn(180);
    // The thing stands at the origin, so the camera steps back to z = -5 and first looks away from
    // it. That keeps the first look free of what seeing it would start.
    camera->GetTransform().SetPosition({0, 0, -5});
    const Ref<SceneObject> thing = GetInstance(Camp);
    const std::string what = testing::PrintToString(materials);
    EXPECT_EQ(Look(thing), first) << what;
    Turn(0);
    Pass();
    EXPECT_EQ(Look(thing), last) << what;
    EXPECT_EQ(DelayedRendererAssembler::CountWaiting(), 0) << what;
    const Texts told = TakeLog();
    // Compares the numbers of lines first, because the loop stops at the shorter list and would
    // pass over a surplus or missing line.
    EXPECT_EQ(told.size(), log.size()) << what << testing::PrintToString(told);
    for (size_t i = 0; i < std::min(told.size(), log.size()); ++i)
      EXPECT_THAT(told[i], testing::HasSubstr(log[i])) << what;
  }
}
}  // namespace
}  // namespace test
