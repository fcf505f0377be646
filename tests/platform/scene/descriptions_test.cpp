/*
 * Checks how JSON text becomes a template of objects, and how templates are copied, opened as
 * scenes or loaded by name from a folder. Text goes through MakeTemplate into a model that stays
 * silent; SceneObject::Copy then makes living objects whose inner references lead into their own
 * tree. The fixture registers the types that the texts name, and one routine checks a model and
 * its copy against the same expectations. Hooks are read back as a story of words, problems as
 * lines of the log. Later tests feed in unknown, damaged and mutated text, then files with unfit
 * names or content.
 */
#include "platform/animation/animator.h"
#include "platform/animation/legacy_animation.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/math/curve.h"
#include "platform/physics/mesh_collider.h"
#include "platform/render/particle_renderer.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "platform/render/terrain.h"
#include "platform/scene/built_in.h"
#include "platform/scene/description.h"
#include "platform/scene/teller.h"
#include "platform/script/binding.h"
#include "support/mutator.h"
#include "support/near.h"

namespace platform {
namespace {
using test::IsNear, test::Lines, test::Raises, test::Teller, testing::ElementsAre;

struct Link {
  Ref<Transform> to;
  float length = 1;
};

struct Door : Teller {
  Ref<SceneObject> frame;
  Ref<Door> twin;
  std::vector<Link> links;
  std::map<int, Ref<SceneObject>> keys;
  Curve swing;
  int opened = 0;
  Event<> knocked;
};

// References are written as paths, here counted from Gate, and the type of the field decides what
// is taken at the end of the path: twin takes the Door on Inner, links the Transform of Post, keys
// the object Post itself.
constexpr std::string_view Gate = R"({
  "name": "Gate", "tag": "wood", "layer": 3, "static": true,
  "placement": {"position": [1, 2, 3], "angles": [0, -5, 0]},
  "components": [{"type": "Door", "fields": {
    "name": "outer", "frame": "", "twin": "Post/Inner", "links": [{"to": "Post", "length": 2}], "keys": {"7": "Post"},
    "swing": {"keys": [[0, 5, 0, 0]], "after": "Loop"}}}],
  "children": [{"name": "Post", "placement": {"scale": {"x": 2, "y": 2, "z": 2}}, "children": [
    {"name": "Inner", "components": [{"type": "Door", "fields": {"name": "inner", "enabled": false}}]},
    {"name": "Latch", "active": false}]}]})";

struct Descriptions : test::SceneTest {
  Descriptions() {
    TypeRegistry& types = TypeRegistry::Instance();
    types.Add<Link>("Link").Field("to", &Link::to).Field("length", &Link::length);
    // On a component, Saved marks what text may set and what a copy takes over. A plain Field such
    // as opened gets neither: text that sets it is logged, and a copy starts with the default.
    types.Add<Door, Component>("Door")
        .Saved("name", &Door::name)
        .Saved("frame", &Door::frame)
        .Saved("twin", &Door::twin)
        .Saved("links", &Door::links)
        .Saved("keys", &Door::keys)
        .Saved("swing", &Door::swing)
        .Field("opened", &Door::opened);
  }

  // Compares references with objects of the tree it is given, so a copy that still led into its
  // model would fail here.
  static void ExpectTheGate(const SceneObject& gate) {
    const Ref<SceneObject> post = gate.FindChild("Post");
    const Door& door = *gate.Get<Door>();
    EXPECT_EQ(std::tuple(gate.tag, gate.GetLayer(), gate.isStatic, gate.GetTreeSize()),
              std::tuple("wood", 3, true, 4));
    // The text says -5, which is read back as -5 + 360 = 355.
    EXPECT_EQ(gate.GetTransform().GetLocalEulerAngles().y, 355);
    EXPECT_EQ(post->GetTransform().GetLocalScale().z, 2);
    EXPECT_FALSE(post->FindChild("Latch")->IsActive());
    EXPECT_EQ(door.frame.Get(), &gate);
    EXPECT_EQ(door.twin, post->GetInChildren<Door>());
    EXPECT_FALSE(door.twin->IsEnabled());
    EXPECT_EQ(std::tuple(door.links.at(0).to, door.links.at(0).length),
              std::tuple(Ref(post->GetTransform()), 2));
    EXPECT_EQ(door.keys.at(7), post);
    // A single key of value 5 makes the curve constant, so 9, far beyond the key, gives 5 under
    // Loop too.
    EXPECT_EQ(std::tuple(door.swing.Evaluate(9), door.swing.after), std::tuple(5, CurveWrap::Loop));
  }
};

TEST_F(Descriptions, MakeATemplateThatNeverLivesButItsCopiesDo) {
  const Ref<SceneObject> model = MakeTemplate(Gate);
  ExpectTheGate(*model);
  EXPECT_EQ(StepAndTake(), "");

  const Ref<SceneObject> copy = SceneObject::Copy(*model);
  // inner is disabled in the text, so it gets its creation hook but no "on".
  EXPECT_EQ(TakeStory(), "outer+ outer.on inner+");
  EXPECT_EQ(Scenes::Find("Gate(Clone)"), copy);
  // With the model gone, the second check passes only if the copy needs nothing from it.
  DestroyNow(model);
  ExpectTheGate(*copy);
}

TEST_F(Descriptions, ACopyTakesOnlySavedFieldsAndKeepsReferencesThatLeadOutside) {
  // This class has no entry in the registry. Its copy must still be an Unregistered and take over
  // the saved fields of Door, its registered base.
  struct Unregistered : Door {};
  const Ref<SceneObject> outside = SceneObject::Create("outside");
  const Ref<Unregistered> door = Make<Unregistered>("door");
  door->frame = outside;
  door->opened = 3;
  door->knocked.Add(Delegate<void()>::Unowned([] { Tell("heard"); }));
  TakeStory();

  // The object is copied below itself. The tree size of 2 at the end shows that the new copy was
  // not copied again into itself.
  const Ref<Unregistered> copy = SceneObject::Copy(door->GetOwner(), door->GetOwner())->Get<Unregistered>();
  // knocked is not saved, so the copy has no listener and "heard" stays out of the story.
  copy->knocked.Raise();
  EXPECT_EQ(TakeStory(), "door+ door.on");
  EXPECT_EQ(std::tuple(copy->frame, copy->opened), std::tuple(outside, 0));
  EXPECT_EQ(door->GetOwner().GetTreeSize(), 2);
}

TEST_F(Descriptions, ACopyHasItsParentAndItsPlaceBeforeItsFirstHook) {
  struct Witness : Component {
    void OnCreated() override { seen = GetTransform().GetPosition(); }
    Vector3 seen;
  };
  const Ref<SceneObject> model = MakeTemplate(Gate), parent = SceneObject::Create("parent");
  model->Add<Witness>();
  parent->GetTransform().SetLocalPlacement({{10, 0, 0}, {}, {2, 2, 2}});
  // Keep::Local reads the model's place inside the parent: 10 + 2 * 1 = 12, 2 * 2 = 4, 2 * 3 = 6.
  // Keep::World holds (1, 2, 3) whatever the parent is. The witness looks in OnCreated, so a copy
  // placed after its hooks would be caught.
  EXPECT_THAT(SceneObject::Copy(*model, parent, Keep::Local)->Get<Witness>()->seen, IsNear({12, 4, 6}));
  EXPECT_THAT(SceneObject::Copy(*model, parent, Keep::World)->Get<Witness>()->seen, IsNear({1, 2, 3}));
}

TEST_F(Descriptions, CopiesOfAModelShareItsAssetsAndHaveBonesOfTheirOwn) {
  // Assets are written in place as maps, bones as paths. A copy shares the former and has the
  // latter redirected to its own children.
  const Ref<SceneObject> model = MakeTemplate(R"({
    "components": [
      {"type": "Animator", "fields": {"controller": {"name": "beast"}, "avatar": {"name": "biped"}}},
      {"type": "LegacyAnimation", "fields": {"clips": [{"name": "sway"}], "defaultClip": {"name": "nod"}}},
      {"type": "SkinnedMeshRenderer", "fields": {
        "mesh": {"name": "skin"}, "rootBone": "Hip", "bones": ["Hip/Knee", "Hip"]}},
      {"type": "ParticleRenderer", "fields": {"meshes": [{"name": "spark"}]}},
      {"type": "MeshCollider", "fields": {"mesh": {"name": "body"}, "isTrigger": true}},
      {"type": "Terrain", "fields": {
        "layers": [{"texture": {"width": 4}, "tileSize": [2, 3]}], "material": {"shader": "Model"}}}],
    "children": [{"name": "Hip", "children": [{"name": "Knee"}]}]})");
  const Ref<SceneObject> copy = SceneObject::Copy(*model);

  const Ref<SkinnedMeshRenderer> skin = copy->Get<SkinnedMeshRenderer>();
  const Ref<Transform> hip = copy->FindChild("Hip")->GetTransform(),
                       knee = copy->FindChild("Hip/Knee")->GetTransform();
  EXPECT_EQ(skin->rootBone, hip);
  EXPECT_THAT(skin->bones, ElementsAre(knee, hip));

  const Terrain& ground = *copy->Get<Terrain>();
  EXPECT_EQ(std::pair(ground.layers.at(0).texture->width, ground.layers.at(0).tileSize),
            std::pair(4, Vector2(2, 3)));
  EXPECT_TRUE(copy->Get<MeshCollider>()->IsTrigger());
  const std::pair<Ref<Asset>, const char*> shared[] = {
      {copy->Get<Animator>()->GetController(), "beast"},
      {copy->Get<Animator>()->avatar, "biped"},
      {copy->Get<LegacyAnimation>()->clips.at(0), "sway"},
      {copy->Get<LegacyAnimation>()->defaultClip, "nod"},
      {skin->mesh, "skin"},
      {copy->Get<ParticleRenderer>()->meshes.at(0), "spark"},
      {copy->Get<MeshCollider>()->GetMesh(), "body"},
      {ground.material, "Model"},
  };
  for (const auto& [asset, name] : shared) EXPECT_EQ(asset->name, name);

  // The assets made from the text end with the template, and the references that the copy holds do
  // not keep them alive. Whoever uses such a copy has to keep its template.
  DestroyNow(model);
  Step();
  for (const auto& [asset, name] : shared) EXPECT_FALSE(asset) << name << " ends with the template";
}

TEST_F(Descriptions, AParentHasItsTurnBeforeItsChildrenWhereverTheyStandInTheText) {
  // The object of a lists its children ahead of its components, yet a must get its hooks before b.
  // The outermost map stands for the scene and not for an object, so the Door on it has no place
  // and is logged.
  Scenes::Open("yard", *MakeTemplate(R"({"components": [{"type": "Door"}], "children": [{
    "children": [{"components": [{"type": "Door", "fields": {"name": "b"}}]}],
    "components": [{"type": "Door", "fields": {"name": "a"}}]}]})"));
  EXPECT_THAT(StepAndTake(), testing::StartsWith("a+ a.on b+ b.on a.first b.first"));
  EXPECT_THAT(TakeLog(), Lines("scene yard: components on no object"));
}

TEST_F(Descriptions, WhatIsUnknownOrDoesNotFitIsLoggedAndLeftOut) {
  const Ref<SceneObject> model =
      MakeTemplate(R"({"colour": 1, "components": [{"type": "Ghost", "fields": {"a": 1}},
    {"type": "Door", "fields": {"opened": 1, "twin": "Nowhere", "links": [{"size": 1}], "name": "kept"}}]})",
                   "gate");
  // Each misfit costs no more than its own member, and name, the last one in the text, is still
  // read. A single link with an unknown member refuses the whole list, which is why that message
  // names the list type.
  EXPECT_THAT(TakeLog(), Lines("gate: unknown member \"colour\"; left out", "unknown type \"Ghost\"",
                               "Door has no saved field \"opened\"", "there is no Door at \"Nowhere\"",
                               "links expects list of Link, got list"));
  EXPECT_EQ(model->Get<Door>()->name, "kept");
}

TEST_F(Descriptions, ADamagedOneRaisesOneLineAndLeavesNothing) {
  // The brackets are balanced, so this text is refused for its depth and not for being cut off.
  // Reading 100,000 levels by recursion could exhaust the stack.
  std::string deep;
  for (int level = 0; level < 100'000; ++level) deep += R"({"children":[)";
  for (int level = 0; level < 100'000; ++level) deep += "]}";
  // In the case with layer 40 the first child is good and the second fails, so objects that were
  // already made must be taken back as well.
  const std::pair<std::string, const char*> cases[] = {
      {"", "gate: no JSON"},
      {R"({"name": "cut)", "gate: no JSON"},
      {deep, "gate: JSON nested deeper than 256"},
      {"[]", "an object must be map, not list"},
      {R"({"children": [{}, {"layer": 40}]})", "cannot go to layer 40"},
      {R"({"placement": {"position": [1, 2]}})", "position must be Vector3, not list"},
      {R"({"components": [{}]})", "the type of a component must be text, not nothing"},
  };
  // Made before the count, so that whatever the first creation sets up for good is not mistaken
  // for a leftover.
  SceneObject::Create("first use");
  const size_t objects = Object::Count();
  // Before C++20 a lambda cannot capture a structured binding by plain name, hence the capture
  // with an initializer.
  for (const auto& [json, words] : cases)
    EXPECT_THAT([&json = json] { MakeTemplate(json, "gate"); }, Raises(words));
  Step();
  EXPECT_EQ(Object::Count(), objects);
}

TEST_F(Descriptions, MutatedOnesAreReadOrRefused) {
  test::Mutator mutator(1);
  EngineLog::SetEnabled(false);
  for (int round = 0; round < test::MutationRounds(); ++round) {
    // Both outcomes are accepted: text that can still be read is copied and destroyed, other text
    // must raise Error. An exception of another type fails the test.
    try {
      const Ref<SceneObject> model = MakeTemplate(mutator.Mutate(std::string(Gate)));
      // The copy waits for the Step below while the model ends at once, so the copy's last calls
      // run without its model.
      Destroy(SceneObject::Copy(*model));
      DestroyNow(model);
    } catch (const Error&) {
    }
    Step();
  }
  EXPECT_THAT(Scenes::FindAll<Component>(), ElementsAre());
}

TEST_F(Descriptions, BuiltInResourcesAreFoundByNameInsideTheirFolderOnly) {
  Folders::Instance().application = DataFolder();
  Files::MakeFolders((DataFolder() / "resources/doors").string());
  Files::Write((DataFolder() / "resources/doors/gate.template").string(), Gate);
  // The length of 3 keeps the zero byte; without it the string would end after "a".
  Files::Write((DataFolder() / "resources/bytes.text").string(), std::string("a\0b", 3));
  Files::Write((DataFolder() / "resources/bell.sound").string(), R"({"length": 2})");
  Files::Write((DataFolder() / "resources/mute.sound").string(), "[]");
  Files::Write((DataFolder() / "resources/still.sound").string(), "{}");
  Files::Write((DataFolder() / "secret.text").string(), "secret");

  EXPECT_EQ(BuiltIn::Text("bytes"), std::string("a\0b", 3));
  EXPECT_EQ(BuiltIn::Text("../secret"), std::nullopt);
  // Each kind of resource adds its own ending to the name, so gate.template is not found as a
  // text, nor bytes.text as a template or a sound.
  EXPECT_EQ(BuiltIn::Text("doors/gate"), std::nullopt);
  // The name has 19 characters and a zero byte. With an ending added and then read as a C string,
  // it would stop at that byte and lead to the template file.
  EXPECT_EQ(BuiltIn::Text(std::string("doors/gate.template\0", 20)), std::nullopt);
  EXPECT_FALSE(BuiltIn::Template("bytes"));
  EXPECT_THROW(BuiltIn::OpenScene("missing"), Error);
  EXPECT_FALSE(BuiltIn::Sound("bytes"));

  EXPECT_EQ(BuiltIn::Sound("bell")->length, 2);
  EXPECT_EQ(BuiltIn::Sound("bell")->name, "bell");
  EXPECT_EQ(BuiltIn::Sound("bell"), BuiltIn::Sound("bell"));
  EXPECT_THAT([] { BuiltIn::Sound("mute"); }, test::Raises("mute: it is no sound"));
  EXPECT_THAT([] { BuiltIn::Sound("still"); }, test::Raises("still: a sound needs a length"));

  // A loaded template is kept under its name, so the edit shows in later copies. Once it is
  // destroyed, the next request reads the file again and finds "wood".
  BuiltIn::Template("doors/gate")->tag = "edited";
  EXPECT_EQ(SceneObject::Copy(*BuiltIn::Template("doors/gate"))->tag, "edited");
  DestroyNow(BuiltIn::Template("doors/gate"));
  EXPECT_EQ(BuiltIn::Template("doors/gate")->tag, "wood");
}
}  // namespace
}  // namespace platform
