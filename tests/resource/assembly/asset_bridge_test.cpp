/*
 * Tests when the bridge components do their work and how they fail. A Witness component notes, at
 * its own creation, which meshes and proxies its tree already has, so its notes tell whether a
 * bridge ran earlier. That is tried for a copied object, for one assembled from a description in
 * the pool, and for a loaded scene. The other tests cover bad entries, bad descriptions and the
 * lookup of meshes by key.
 */
#include "resource/assembly/asset_bridge.h"

#include "platform/assets/text_asset.h"
#include "platform/data/json.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/description.h"
#include "platform/scene/scene.h"
#include "platform/script/binding.h"
#include "resource/assembly/fake_fbx.h"
#include "resource/assembly/prefab_bridge.h"
#include "resource/loader/active_objects.h"
#include "resource/pool/animator_proxy.h"
#include "resource/pool/object_pool.h"
#include "support/game_test.h"

namespace test {
namespace {
using namespace platform;
using Texts = std::vector<std::string>;

// The object must have a MeshRenderer; only the mesh in it may be missing.
std::string MeshOf(const SceneObject& object) {
  const Ref<Mesh> mesh = object.Get<MeshRenderer>()->mesh;
  return mesh ? mesh->name : "none";
}

// Notes what its tree has when it is made.
class Witness final : public Component {
 public:
  Texts seen;

 private:
  // Each renderer of the tree gives one text, "Rock+proxy" if both entries of RockBridge are done
  // and "none" if neither is. The notes are taken once, so work done later does not show.
  void OnCreated() override {
    for (const Ref<MeshRenderer>& renderer : GetOwner().GetAllInChildren<MeshRenderer>())
      seen.push_back(MeshOf(renderer->GetOwner()) +
                     (renderer->GetOwner().Get<AnimatorProxy>() ? "+proxy" : ""));
  }
};

class AssetBridges : public GameTest {
 protected:
  AssetBridges() {
    // The type has to be registered before a description in JSON can name it.
    TypeRegistry::Instance().Add<Witness, Component>("Witness");
    ActiveObjects::Instance().Add("Rock", Mesh::Create("Rock", {}));
  }

  // A tree whose root and child each have a witness, a renderer, and what is given.
  static Ref<SceneObject> MakeTree(const std::string& first, const std::string& last) {
    // What is given first stands before the Witness, and what is given last stands after all
    // others, so a test chooses the bridge's place. The given text brings its own comma.
    const std::string components = R"("components": [)" + first +
                                   R"({"type": "Witness"}, {"type": "Animator"}, {"type": "MeshRenderer"})" +
                                   last + "]";
    return MakeTemplate("{" + components + R"(, "children": [{"name": "Child", )" + components + "}]}");
  }
};

// The empty tokens of the second entry set no controller and no avatar; the entry is there for the
// AnimatorProxy it adds.
const std::string RockBridge = R"({"type": "AssetBridge", "fields": {"entries": [
    {"asset": "MeshFilter", "tokens": ["Rock", ""]}, {"asset": "AnimatorController", "tokens": ["", ""]}]}})";

TEST_F(AssetBridges, WorkBeforeAnyOtherComponentIsCalled) {
  const Texts All{"Rock+proxy", "Rock+proxy"};

  // The bridge is the last component here, and still the Witness before it must see everything
  // done, in the child too.
  const Ref<SceneObject> copy = SceneObject::Copy(*MakeTree("", "," + RockBridge));
  EXPECT_EQ(copy->Get<Witness>()->seen, All);

  // This tree has no bridge of its own. Its settings come from the description, where "0" is the
  // root and "1" the child.
  const Ref<SceneObject> described = MakeTree("", "");
  ActiveObjects::Instance().Add("Tent", described);
  ActiveObjects::Instance().Add(
      "Tent_shadow", TextAsset::Create(R"({"type": "prefab", "prefab": "Tent", "assembleOnInst": true,
      "settings": {
      "0": [["MeshFilter", "Rock", ""], ["AnimatorController", "", ""]],
      "1": [["MeshFilter", "Rock", ""], ["AnimatorController", "", ""]]}})"));
  const Ref<Object> model = ObjectPool::Instance().GetAssemblyObject("Tent_shadow");
  // With "assembleOnInst" the copy has to assemble itself, so the Witness of the copy is asked.
  EXPECT_EQ(SceneObject::Copy(*model.As<SceneObject>())->Get<Witness>()->seen, All);

  // In a scene that was loaded it holds for the bridge's own object, if the bridge comes first there.
  const Ref<SceneObject> layout = SceneObject::CreateTemplate("");
  MakeTree(RockBridge + ",", "")->SetParent(layout, Keep::Local);
  const Ref<Scene> scene = Scenes::Open("camp", *layout);
  // The root's bridge has run before the root's Witness, but the child's has not, hence "none" for
  // the child. The child's own Witness then sees its mesh.
  EXPECT_EQ(scene->GetRoots()[0]->Get<Witness>()->seen, (Texts{"Rock+proxy", "none"}));
  EXPECT_EQ(scene->GetRoots()[0]->GetChild(0)->Get<Witness>()->seen, Texts{"Rock+proxy"});
}

TEST_F(AssetBridges, StopAtABadEntryWithOneLine) {
  // The tokens are JSON text, and the problem is a part of the expected line. For Terrain,
  // ";1,1;0,0" has one part too few for a layer, and in ";1;0,0;0,0" the size is a single number.
  const struct {
    std::string asset;
    std::string tokens;
    std::string problem;
  } cases[] = {
      {"Asset", R"("Rock")", R"(nothing assembles "Asset")"},
      {"MeshFilter", R"("Rock")", "MeshFilter needs 2 tokens, and there are 1"},
      {"Selectable", R"("Button", "", "")", "Selectable needs 4 tokens"},
      {"ParticleSystemRenderer", R"("Rock")", "needs"},
      {"LightmapUV", R"("render", "", "1", "1", "much", "0")", "much"},
      {"Terrain", R"(";1,1;0,0")", "no layer"},
      {"Terrain", R"(";1;0,0;0,0")", "no pair"},
  };
  for (const auto& [asset, tokens, problem] : cases) {
    // A good entry follows the bad one. It would give the root its mesh, so "none" below proves
    // that the bridge stopped.
    const std::string entries = R"([{"asset": ")" + asset + R"(", "tokens": [)" + tokens +
                                R"(]}, {"asset": "MeshFilter", "tokens": ["Rock", ""]}])";
    const Ref<SceneObject> model = MakeTemplate(
        R"({"name": "Tent", "components": [{"type": "MeshRenderer"}, {"type": "Terrain"},
            {"type": "AssetBridgeEx", "fields": {"entries": )" +
        entries + R"(}}],
            "children": [{"components": [{"type": "MeshRenderer"}, )" +
        RockBridge + "]}]}");
    const Ref<SceneObject> object = SceneObject::Copy(*model);
    EXPECT_THAT(TakeLog(), Lines(problem));
    EXPECT_EQ(MeshOf(*object), "none") << asset;
    // The child's bridge is a separate one and must work in spite of the failure above it.
    EXPECT_EQ(MeshOf(*object->GetChild(0)), "Rock") << asset;
  }
}

TEST_F(AssetBridges, TellWhatIsWrongWithADescription) {
  const Ref<SceneObject> tent = MakeTemplate(R"({"name": "Tent", "components": [{"type": "PrefabBridge"}]})");
  const std::pair<const char*, const char*> cases[] = {
      {"{}", "no settings"},
      {R"({"settings": {"0": 7}})", "Tent: its settings are no lists"},
      {R"({"settings": {"0": [[]]}})", "Tent: an entry is empty"},
  };
  for (const auto& [description, problem] : cases) {
    EXPECT_THAT([&] { PrefabBridge::RecoverGameObject(*tent, ParseJson(description).As<Map>()); },
                Raises(problem));
  }
  // A PrefabBridge that was never given a description only logs a line when its object is copied,
  // and does not raise.
  SceneObject::Copy(*tent);
  EXPECT_THAT(TakeLog(), Lines("PrefabBridge:Awake:Tent"));
}

TEST_F(AssetBridges, FakeFbxFindsItsMeshesByKey) {
  // Keys and meshes belong together by position. "post" stands at 0 and 2, and the later one wins,
  // which is C. "lost" is the fourth key, but there are three meshes, so it finds none.
  const Ref<FakeFBX> meshes = MakeTemplate(R"({"components": [{"type": "FakeFBX", "fields": {
      "keys": ["post", "wall", "post", "lost"], "meshes": [{"name": "A"}, {"name": "B"}, {"name": "C"}]}}]})")
                                  ->Get<FakeFBX>();
  EXPECT_EQ(meshes->GetMesh("post")->name, "C");
  EXPECT_EQ(meshes->GetMesh("wall")->name, "B");
  EXPECT_FALSE(meshes->GetMesh("lost"));
}
}  // namespace
}  // namespace test
