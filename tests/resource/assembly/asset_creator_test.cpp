/*
 * Tests how described assets are made, shared and let go. Each test starts with a list of items,
 * some of them JSON texts named "_shadow", and asks for an asset by name, which makes the creator
 * build a material, a controller or an assembled template from the text. What was asked for has to
 * be released again. Several tests count the living objects afterwards, and for that instances
 * must first be destroyed and a step run.
 */
#include "resource/assembly/asset_creator.h"

#include "platform/animation/animator.h"
#include "platform/core/device.h"
#include "platform/render/mesh_renderer.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "resource/assembly/described_assets_test.h"
#include "resource/assembly/prefab_bridge.h"
#include "resource/pool/asset_status.h"

namespace test {
namespace {
using namespace platform;
using Texts = std::vector<std::string>;

using AssetCreators = DescribedAssetsTest;
using Item = DescribedAssetsTest::Item;

TEST_F(AssetCreators, MakeMaterialsOfDescriptions) {
  // A row holds a kind, a name and then the values. For TexEnv these are the texture, two numbers
  // of offset and two of scale, so "0.1", "0.2", "3", "4" give the offset (0.1, 0.2) and the scale
  // (3, 4). The unknown kind "Later" and the empty row at the end must be passed over without harm
  // to the rest.
  StartWith({{"Grass.u", "cube texture", "{}"},
             {"Rock.u", "mesh", "{}"},
             {"Stone_shadow.u",
              "text",
              R"({"type": "material", "shader": "Shader$Glass.u", "propertyList": [
                 ["Float", "_Gloss", "0.5"], ["Range", "_Cut", "-2"], ["Color", "_Color", "1", "0.5", "0", "1"],
                 ["Vector", "_Wind", "1", "2", "3", "4"], ["TexEnv", "_MainTex", "Grass.u", "0.1", "0.2", "3", "4"],
                 ["TexEnv", "_Bumps", "Rock.u", "0", "0", "1", "1"], ["Keywords", "", "WET"],
                 ["Keywords", "", "FOG", "RAIN"], ["RQ", "2450"], ["Later", "_X", "1"], []]})",
              {"Grass.u", "Rock.u"}}});
  const Ref<Material> stone = Get("Stone_shadow.u").As<Material>();
  ASSERT_TRUE(stone);
  // The name is that of the item without "_shadow.u".
  EXPECT_EQ(stone->name, "Stone");
  EXPECT_EQ(stone->shader->name, "Glass");
  EXPECT_EQ(stone->GetFloat("_Gloss"), 0.5f);
  EXPECT_EQ(stone->GetFloat("_Cut"), -2);
  EXPECT_EQ(stone->GetColor("_Color"), (Color{1, 0.5f, 0, 1}));
  EXPECT_EQ(stone->GetVector("_Wind"), (Vector4{1, 2, 3, 4}));
  EXPECT_EQ(stone->GetTexture("_MainTex")->name, "Grass");
  EXPECT_EQ(stone->GetTextureOffset("_MainTex"), (Vector2{0.1f, 0.2f}));
  EXPECT_EQ(stone->GetTextureScale("_MainTex"), (Vector2{3, 4}));
  // Rock.u is loaded but is a mesh, so the property gets no texture.
  EXPECT_FALSE(stone->GetTexture("_Bumps"));
  // A later Keywords row replaces the earlier one, so WET is off again.
  EXPECT_EQ(stone->keywords.ListOn(), (Texts{"FOG", "RAIN"}));
  EXPECT_EQ(stone->GetRenderQueue(), 2450);
  EXPECT_EQ(Get("Stone_shadow.u"), stone);  // it is made once
}

TEST_F(AssetCreators, TellOfADamagedDescriptionOnce) {
  // Some damage still leaves a usable asset, such as a material whose shader or texture is
  // missing; isMade marks those. In the "Color" row the kind and the name count as texts too, so
  // six are needed for four numbers, and the row with one number has three.
  const struct {
    std::string description;
    std::string problem;
    bool isMade = false;
  } cases[] = {
      {R"({"type": "material", "shader": "Shader$None.u", "propertyList": [["RQ", "7"]]})",
       "can't not find shader:Shader$None.u", true},
      {R"({"type": "material", "shader": "Shader$Glass.u", "propertyList": [["Float", "_Gloss", "much"]]})",
       "much"},
      {R"({"type": "material", "shader": "Shader$Glass.u", "propertyList": [["Color", "_Color", "1"]]})",
       R"("Color" needs 6 texts, and has 3)"},
      {R"({"type": "material", "shader": "Shader$Glass.u", "propertyList": [
           ["TexEnv", "_MainTex", "Thing_shadow.u", "0", "0", "1", "1"]]})",
       "ActiveObject not found!! physicalPath: Thing_shadow.u", true},
      {R"({"type": "material", "shader": "Shader$Glass.u"})", R"(no proper "propertyList")"},
      {R"({"type": "controller", "controller": "", "clipKeys": [["walk"]]})", "a clip has a name and a path"},
      {R"({"type": "prefab", "prefab": "Default-Diffuse", "settings": {}})",
       "CreateGameObject ERROR :Default-Diffuse"},
      {R"({"type": "material")", "damaged"},
      {"[]", "a description is an object"},
  };
  for (const auto& [description, problem, isMade] : cases) {
    // The start is fresh for every case, as all of them use the same name and a result is
    // remembered, a failed one too.
    Restart();
    StartWith({{"Thing_shadow.u", "text", description}});
    EXPECT_EQ(Get("Thing_shadow.u") != nullptr, isMade) << description;
    EXPECT_THAT(TakeLog(), Lines(problem)) << description;
    // The second request must give the same answer without another line in the log.
    EXPECT_EQ(Get("Thing_shadow.u") != nullptr, isMade) << description;
    EXPECT_THAT(TakeLog(), testing::IsEmpty()) << description;

    // The name stands twice because it was requested twice.
    Release({"Thing_shadow.u", "Thing_shadow.u"});
    // From here one more request and its release must leave the number of objects as it was, even
    // if the making fails halfway.
    const size_t before = Object::Count();
    Get("Thing_shadow.u");
    Release({"Thing_shadow.u"});
    EXPECT_EQ(Object::Count(), before) << description;
    // The third request may log again after the release, and that must not reach the next case.
    TakeLog();
  }
}

TEST_F(AssetCreators, KeepOnePrototypeForEachShader) {
  StartWith({{"Fog.u", "shader", "{}"}});
  const Ref<Material> diffuse = Pool().GetAssemblyObject("Default-Diffuse").As<Material>();
  EXPECT_EQ(diffuse->name, "Default-Diffuse");
  EXPECT_EQ(diffuse->shader->name, "Diffuse");
  EXPECT_EQ(Pool().GetAssemblyObject("Default-Diffuse"), diffuse);
  const Ref<Material> particle = Pool().GetAssemblyObject("Default-Particle").As<Material>();
  EXPECT_EQ(particle->name, "Default-Particle");
  EXPECT_EQ(particle->GetTexture("_MainTex")->name, "Default-Particle");

  Step();
  const size_t before = Object::Count();
  // The prototype for this shader exists already and the name is given twice, yet no object may be
  // added.
  AssetCreator::Instance().PrepareMaterials({"Shader$Diffuse.u", "Shader$Diffuse.u"});
  Step();
  EXPECT_EQ(Object::Count(), before);

  // While Fog.u is loaded the new material uses it. After the release the same call falls back to
  // the shader of the diffuse prototype and logs that Fog.u was not found.
  const auto shaderOfFog = [] { return AssetCreator::Instance().CreateMaterial("Mist", "Fog.u")->shader; };
  EXPECT_EQ(shaderOfFog(), Get("Fog.u"));
  Release({"Fog.u"});
  EXPECT_EQ(shaderOfFog(), diffuse->shader);
  EXPECT_THAT(TakeLog(), Lines("can't not find shader:Fog.u"));
}

TEST_F(AssetCreators, TakeABuiltInShaderFirstInTheEditor) {
  for (const RuntimePlatform system : {RuntimePlatform::Android, RuntimePlatform::WindowsEditor}) {
    // The platform is set before the restart, so that the new start runs with it.
    client.options.platform = static_cast<int32_t>(system);
    Restart();
    StartWith({});
    // Compares identity, not names: only in the editor must the result be the very shader that
    // Shader::Find returns.
    const bool isBuiltIn = AssetCreator::GetShader("Shader$Model.u") == Shader::Find("Model");
    EXPECT_EQ(isBuiltIn, system == RuntimePlatform::WindowsEditor);
  }
}

TEST_F(AssetCreators, MakeControllersOfDescriptions) {
  StartWith(
      {{"Moves.u", "controller", R"({"clips": [{"name": "idle"}, {"name": "walk"}, {"name": "run"}]})"},
       {"Stroll.u", "clip", "{}"},
       {"Hero_shadow.u",
        "text",
        R"({"type": "controller", "controller": "Moves.u", "clipKeys": [["walk", "Stroll.u"], ["run", "Race.u"]]})",
        {"Moves.u", "Stroll.u"}}});
  // Each pair in "clipKeys" replaces the clip of that name. "idle" has no pair and keeps its own
  // clip, "walk" becomes Stroll, and "run" ends up without a clip because Race.u is missing,
  // rather than keeping the old one.
  const Ref<AnimatorController> hero = Get("Hero_shadow.u").As<AnimatorController>();
  ASSERT_TRUE(hero);
  EXPECT_THAT(TakeLog(), Lines("ActiveObject not found!! physicalPath: Race.u"));
  EXPECT_EQ(hero->GetClip("idle")->name, "idle");
  EXPECT_EQ(hero->GetClip("walk")->name, "Stroll");
  EXPECT_FALSE(hero->GetClip("run"));
}

// The meshes in the tree, in its order.
Texts MeshesIn(Ref<SceneObject> object) {
  Texts names;
  for (const Ref<MeshRenderer>& renderer : object->GetAllInChildren<MeshRenderer>(true))
    names.push_back(renderer->mesh ? renderer->mesh->name : "none");
  return names;
}

// A stripped tent of four parts, and its description.
std::vector<Item> Tent(const std::string& members) {
  // The settings number the objects parent first, and finish one branch before the next: the root
  // is 0, its first child 1, the child of that one 2, and the root's second child 3. The members
  // given by the caller are put in front of the others, so they must end with a comma.
  const std::string part = R"("components": [{"type": "MeshRenderer"}])";
  return {
      {"Root.u", "mesh", "{}"},
      {"A.u", "mesh", "{}"},
      {"A1.u", "mesh", "{}"},
      {"B.u", "mesh", "{}"},
      {"Tent.u", "template",
       "{" + part + R"(, "children": [{)" + part + R"(, "children": [{)" + part + "}]}, {" + part + "}]}"},
      {"Tent_shadow.u",
       "text",
       "{" + members + R"("type": "prefab", "prefab": "Tent.u", "settings": {
              "0": [["MeshFilter", "Root.u", ""]], "1": [["MeshFilter", "A.u", ""]],
              "2": [["MeshFilter", "A1.u", ""]], "3": [["MeshFilter", "B.u", ""]]}})",
       {"Root.u", "A.u", "A1.u", "B.u", "Tent.u"}}};
}
// The same order as the numbers, so a mesh set on the wrong object shows.
const Texts TentMeshes{"Root", "A", "A1", "B"};

TEST_F(AssetCreators, AssembleATemplateByTheNumbersOfItsObjects) {
  StartWith(Tent(""));
  const Ref<Object> tent = Get("Tent_shadow.u");
  EXPECT_EQ(MeshesIn(tent.As<SceneObject>()), TentMeshes);
  // The template itself was assembled, not a copy of it. This request also takes a second hold on
  // it.
  EXPECT_EQ(Get("Tent.u"), tent);

  Release({"Tent_shadow.u"});
  // The request for Tent.u still holds the object. Once that is released too, the object is
  // destroyed and the reference reads as null, since it does not keep the object alive.
  EXPECT_TRUE(tent);
  Release({"Tent.u"});
  EXPECT_FALSE(tent);
}

TEST_F(AssetCreators, LetEachInstanceAssembleItself) {
  StartWith(Tent(R"("assembleOnInst": true, )"));
  // This request is not released within the rounds, which keeps the template loaded while its
  // description comes and goes.
  const Ref<SceneObject> model = Get("Tent.u").As<SceneObject>();
  for (int round = 0; round < 2; ++round) {  // the template stays, and is described anew
    const Ref<SceneObject> first = GetInstance("Tent_shadow.u");
    const Ref<SceneObject> second = GetInstance("Tent_shadow.u");
    EXPECT_EQ(MeshesIn(first), TentMeshes);
    EXPECT_EQ(MeshesIn(second), TentMeshes);
    // The instances get the meshes, and the shared template has to stay bare.
    EXPECT_EQ(MeshesIn(model), Texts(4, "none"));
    // In the second round the template is described again and must not get a second bridge.
    EXPECT_EQ(model->GetAllInChildren<PrefabBridge>(true).size(), 1);
    Destroy(first);
    Destroy(second);
    Step();
    // No name is given here: the instances were destroyed and the step has run, so the description
    // is expected to go by itself.
    Release({});
    EXPECT_FALSE(AssetStatus::IsActiveObject("Tent_shadow.u"));
  }
}

// A hat, whose mesh comes by its description, and a hero who takes mesh and avatar from it.
const std::vector<Item> Hero{
    {"Felt.u", "mesh", "{}"},
    {"Hat.u", "template", R"({"components": [{"type": "Animator", "fields": {"avatar": {"name": "Man"}}}],
        "children": [{"name": "Brim", "components": [{"type": "MeshRenderer"}]}]})"},
    {"Hat_shadow.u",
     "text",
     R"({"type": "prefab", "prefab": "Hat.u", "settings": {"1": [["MeshFilter", "Felt.u", ""]]}})",
     {"Felt.u", "Hat.u"}},
    {"Moves.u", "controller", R"({"clips": [{"name": "idle"}]})"},
    {"Moves_shadow.u",
     "text",
     R"({"type": "controller", "controller": "Moves.u", "clipKeys": []})",
     {"Moves.u"}},
    {"Skin_shadow.u", "text", R"({"type": "material", "shader": "Shader$Glass.u", "propertyList": []})"},
    {"Hero.u",
     "template",
     R"({"components": [{"type": "AssetBridge", "fields": {"entries": [
        {"asset": "AnimatorController", "tokens": ["Moves_shadow.u", "Hat_shadow.u"]},
        {"asset": "MeshFilter", "tokens": ["Hat_shadow.u", "Brim"]},
        {"asset": "Renderer", "tokens": ["MeshRenderer", "Skin_shadow.u"]}]}},
        {"type": "Animator"}, {"type": "MeshRenderer"}]})",
     {"Felt.u", "Hat.u", "Hat_shadow.u", "Moves.u", "Moves_shadow.u", "Skin_shadow.u"}}};

TEST_F(AssetCreators, TakePartsFromModelsThatNobodyCopies) {
  StartWith(Hero);
  const Ref<SceneObject> hero = GetInstance("Hero.u");
  // The hat has to be assembled before the hero takes from it: Brim is object 1 and gets Felt from
  // the description, and only then can the hero's entry find that mesh under "Brim".
  EXPECT_EQ(MeshesIn(hero), Texts{"Felt"});
  EXPECT_EQ(hero->Get<Animator>()->avatar->name, "Man");
  // The description has no clip pairs, so the clip of Moves.u remains.
  EXPECT_TRUE(hero->Get<Animator>()->GetController()->GetClip("idle"));
  EXPECT_EQ(hero->Get<MeshRenderer>()->GetSharedMaterial()->name, "Skin");
}

TEST_F(AssetCreators, LeaveNothingBehindAfterTheRelease) {
  StartWith(Hero);
  std::vector<size_t> counts;
  // One round can't show a leak, as its count has nothing to be compared with.
  for (int round = 0; round < 3; ++round) {
    Destroy(GetInstance("Hero.u"));
    Step();
    Release({});
    counts.push_back(Object::Count());
  }
  // The first round is the measure, so what it makes once and keeps is no error, but growth in a
  // later round is.
  EXPECT_EQ(counts, std::vector(3, counts[0]));
}
}  // namespace
}  // namespace test
