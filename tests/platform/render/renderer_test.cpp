/*
 * Checks who owns the materials of a renderer and how long they live, and which meshes a static
 * batch takes in. Most tests start from AddRenderer, ask for own materials, which replace the
 * shared ones in their slots, and then compare the slots or the number of living objects.
 * Destruction takes effect with the next Step, so the tests step before they look.
 */
#include "platform/render/mesh_renderer.h"
#include "platform/render/static_batch.h"
#include "platform/scene/description.h"
#include "platform/script/lua_test.h"

namespace platform {
namespace {
using testing::ElementsAre, testing::IsEmpty;

struct Renderers : test::LuaTest {
  Ref<Renderer> AddRenderer(Ref<SceneObject> object) const {
    const Ref<Renderer> renderer = object->Add<MeshRenderer>();
    // The same material lies in the first and the last slot, with an empty one between, so a test
    // can tell whether a change touched one slot or each slot with that material.
    renderer->SetSharedMaterials({shared, nullptr, shared});
    return renderer;
  }

  const Ref<Material> shared = Material::Create(Shader::Find("Model"));
};

TEST_F(Renderers, AnOwnMaterialIsCopiedOnceAndCanBePutBack) {
  const Ref<Renderer> renderer = AddRenderer(SceneObject::Create("ring"));
  const Ref<Material> own = renderer->GetOwnMaterial();
  own->SetFloat("_HighLight", 0);
  EXPECT_EQ(shared->GetFloat("_HighLight"), 1);
  // The copy takes the place of the shared material in the first slot alone.
  EXPECT_THAT(renderer->GetSharedMaterials(), ElementsAre(own, nullptr, shared));

  renderer->SetSharedMaterial(shared);
  // Putting the shared material back ends the use of the first copy, and the next request makes a
  // new one.
  EXPECT_THAT(renderer->GetOwnMaterial(), testing::AllOf(testing::Ne(own), testing::Ne(shared)));
  // A copy that the renderer made earlier is still known as its own, so it comes back as it is,
  // while the last slot gets its first copy here.
  renderer->SetSharedMaterial(own);
  EXPECT_THAT(renderer->GetOwnMaterials(), ElementsAre(own, nullptr, testing::Ne(shared)));

  renderer->SetSharedMaterials({});
  EXPECT_FALSE(renderer->GetOwnMaterial());
}

TEST_F(Renderers, OwnMaterialsGoWithTheRendererWhereverItLived) {
  const Ref<SceneObject> asleep = SceneObject::Create("asleep");
  asleep->SetActive(false);
  SceneObject::Create("first")->Add<MeshRenderer>();  // with it comes what watches them all
  for (const auto& object : {SceneObject::Create("awake"), asleep, SceneObject::CreateTemplate("model")}) {
    // Counted after the object exists but before its renderer does. To reach this number again,
    // the renderer must take with it the copies of both slots, and also the first one, which
    // SetSharedMaterial has just pushed out of its slot.
    const size_t objects = Object::Count();
    const Ref<Renderer> renderer = AddRenderer(object);
    renderer->GetOwnMaterials();
    renderer->SetSharedMaterial(shared);
    Destroy(renderer);
    Step();
    EXPECT_EQ(Object::Count(), objects) << object->GetName();
    EXPECT_TRUE(shared);
  }
}

TEST_F(Renderers, ACopiedObjectSharesWhatIsSharedAndOutlivesTheSource) {
  const Ref<SceneObject> source = SceneObject::Create("ring");
  const Ref<Renderer> renderer = AddRenderer(source);
  renderer->GetOwnMaterial()->SetFloat("_HighLight", 0.5f);
  renderer->propertyBlock.SetFloat("_Thickness", 2);
  renderer->sortingOrder = 7;

  const Ref<Renderer> copy = SceneObject::Copy(*source)->Get<Renderer>();
  Destroy(source);
  Step();
  // The changed value has to survive although the renderer that made this material is gone.
  EXPECT_EQ(copy->GetSharedMaterial()->GetFloat("_HighLight"), 0.5f);
  EXPECT_EQ(copy->GetSharedMaterials()[2], shared);
  EXPECT_EQ(copy->sortingOrder, 7);
  EXPECT_THAT(copy->propertyBlock.ListStored(), IsEmpty());
}

TEST_F(Renderers, ServeDescriptionsAndScripts) {
  SceneObject::Copy(*MakeTemplate(
      R"({"name": "ring", "components": [{"type": "MeshRenderer", "fields": {"castsShadows": false}}]})"));
  lua->BindAll();
  Expect({{R"lua(local renderer = SceneObject.Find('ring(Clone)'):Get('Renderer')
                 local shared = Material.Create(Shader.Find('Model'))
                 renderer.sharedMaterial = shared
                 renderer.ownMaterial:SetColor('_Color', {a = 0.5})
                 return renderer.castsShadows, renderer.ownMaterials[1]:GetColor('_Color').a,
                        shared:GetColor('_Color').a)lua",
           "false 0.5 1"}});
}

TEST_F(Renderers, JoinOneStaticBatch) {
  const Ref<SceneObject> town = SceneObject::Create("town"), house = SceneObject::Create("house", town);
  const auto addMesh = [](Ref<SceneObject> object) {
    const Ref<MeshRenderer> renderer = object->Add<MeshRenderer>();
    renderer->mesh = Mesh::Create("mesh", {});
    return renderer;
  };
  const Ref<MeshRenderer> wall = addMesh(house);
  addMesh(house);
  addMesh(SceneObject::Create("hidden", town))->GetOwner().SetActive(false);
  house->Add<MeshRenderer>();  // without a mesh
  EXPECT_EQ(CombineStaticMeshes(*house), 2);
  // The two meshes of the house are already in its batch, the hidden one is inactive, and the last
  // renderer has no mesh, so nothing is left for the town.
  EXPECT_EQ(CombineStaticMeshes(*town), 0);
  EXPECT_EQ(wall->staticBatch, house->GetInstanceId());
  EXPECT_EQ(SceneObject::Copy(*house)->Get<MeshRenderer>()->staticBatch, 0);
}
}  // namespace
}  // namespace platform
