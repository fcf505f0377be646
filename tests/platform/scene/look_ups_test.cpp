/*
 * Checks how objects and components are found by path, name or type, and how roots and children
 * are ordered. The fixture opens one scene with repeated names, an inactive branch and a disabled
 * component. Names are ambiguous on purpose, so each object has a tag of its own, and Tag turns a
 * result into that tag or "none". Tests that change the tree look things up again afterwards.
 */
#include "platform/scene/description.h"
#include "platform/scene/scene.h"
#include "platform/script/binding.h"
#include "support/world_test.h"

namespace platform {
namespace {
using testing::ElementsAre;

struct Lamp : Component {};
struct Torch : Lamp {};

struct LookUps : test::WorldTest {
  LookUps() {
    TypeRegistry::Instance().Add<Lamp, Component>("Lamp");
    TypeRegistry::Instance().Add<Torch, Lamp>("Torch");
    Scenes::Open("camp", *MakeTemplate(R"({"children": [
      {"name": "A", "tag": "first A", "children": [
        {"name": "B", "tag": "asleep", "active": false, "components": [{"type": "Lamp"}],
         "children": [{"name": "C", "tag": "below asleep", "components": [{"type": "Lamp"}]}]},
        {"name": "B", "tag": "awake", "children": [
          {"name": "D", "tag": "deep", "components": [{"type": "Torch", "fields": {"enabled": false}}]}]},
        {"name": "E", "tag": "shallow", "components": [{"type": "Lamp"}]}]},
      {"name": "A", "tag": "second A", "children": [{"name": "F", "tag": "cousin"}]}]})"));
  }

  static std::string Tag(Ref<SceneObject> object) { return object ? object->tag : "none"; }
  static std::string Tag(Ref<Component> component) { return component ? component->GetOwner().tag : "none"; }
  template <class T> static std::vector<std::string> Tags(const std::vector<Ref<T>>& found) {
    std::vector<std::string> tags;
    for (const Ref<T>& one : found) tags.push_back(Tag(one));
    return tags;
  }
};

TEST_F(LookUps, FindTakesActiveObjectsAndFindChildAny) {
  SceneObject::CreateTemplate("Model");
  // An active C below an inactive B is not found. A path with several names starts at a root, so
  // "B/D" fails where "A/B/D" succeeds. "/A/F" shows that a first A without F does not end the
  // search: the second A is tried.
  const std::pair<const char*, const char*> anywhere[] = {
      {"A", "first A"},  {"B", "awake"},  {"C", "none"},     {"D", "deep"},
      {"A/B/D", "deep"}, {"B/D", "none"}, {"/B", "none"},    {"/A/F", "cousin"},
      {"A/B/C", "none"}, {"", "none"},    {"Model", "none"},
  };
  for (const auto& [path, tag] : anywhere) EXPECT_EQ(Tag(Scenes::Find(path)), tag) << path;

  // FindChild starts among the direct children and takes inactive ones. It settles on the first B,
  // which has no D, and does not go on to the second.
  const std::pair<const char*, const char*> below[] = {
      {"B", "asleep"}, {"B/C", "below asleep"}, {"B/D", "none"}, {"D", "none"}, {"B/", "none"}};
  for (const auto& [path, tag] : below) EXPECT_EQ(Tag(Scenes::Find("A")->FindChild(path)), tag) << path;
}

TEST_F(LookUps, ComponentsAreFoundDepthFirstWithTheirHeirs) {
  const Ref<SceneObject> root = Scenes::Find("A");
  EXPECT_EQ(Tag(root->Get<Lamp>()), "none");
  // The Torch on D counts as a Lamp although it is disabled. It comes before the Lamp on E, which
  // lies higher but later in the tree. The lamps in the inactive branch need the argument true.
  EXPECT_EQ(Tag(root->GetInChildren<Lamp>()), "deep");
  EXPECT_EQ(Tag(root->GetInChildren("Lamp", true)), "asleep");
  EXPECT_EQ(Tag(root->GetInChildren("Unknown")), "none");
  EXPECT_THAT(Tags(root->GetAllInChildren<Lamp>()), ElementsAre("deep", "shallow"));
  EXPECT_THAT(Tags(root->GetAllInChildren("Lamp", true)),
              ElementsAre("asleep", "below asleep", "deep", "shallow"));

  root->Add<Lamp>();
  // The search upwards begins with the object itself, so D answers with its own Torch.
  EXPECT_EQ(Tag(Scenes::Find("D")->GetInParents<Lamp>()), "deep");
  EXPECT_EQ(Tag(Scenes::Find("B")->GetInParents("Lamp")), "first A");
  // Across scenes the order is that of creation: the lamp just added to the root comes last,
  // though its object stands above the others.
  EXPECT_THAT(Tags(Scenes::FindAll<Lamp>()), ElementsAre("deep", "shallow", "first A"));
  // No step is needed here: a destroyed component is out of searches at once.
  Destroy(Scenes::Find("D")->Get<Torch>());
  EXPECT_THAT(Tags(Scenes::FindAll<Lamp>()), ElementsAre("shallow", "first A"));
}

TEST_F(LookUps, ChildrenGoByAttachmentAndRootsByCreation) {
  const Ref<SceneObject> root = Scenes::Find("A");
  // Attaching a child again to the same parent moves it to the end.
  root->GetChild(0)->SetParent(root, Keep::Local);
  EXPECT_THAT(Tags(root->GetChildren()), ElementsAre("awake", "shallow", "asleep"));
  EXPECT_THROW(root->GetChild(3), Error);

  // E becomes a root last, but was created before the second A, so it stands between the two.
  Scenes::Find("E")->SetParent(nullptr, Keep::Local);
  EXPECT_THAT(Tags(Scenes::Active().GetRoots()), ElementsAre("first A", "shallow", "second A"));
  root->SetLayer(5, true);
  // Without the second argument only the root changes, so D keeps the 5. "B/D" now leads to it
  // because the awake B has become the first.
  root->SetLayer(6);
  EXPECT_EQ(root->FindChild("B/D")->GetLayer(), 5);
}

TEST_F(LookUps, APersistingTreeLeavesItsSceneAndIsStillFound) {
  // Persist on a deep child takes the whole tree from its root out of the scene. The scene it goes
  // to is not listed by Scenes::All.
  Scenes::Find("D")->Persist();
  ASSERT_THAT(Scenes::All(), ElementsAre(Ref(Scenes::Active())));
  EXPECT_THAT(Tags(Scenes::Active().GetRoots()), ElementsAre("second A"));
  EXPECT_NE(Scenes::Find("A/E")->GetScene(), Scenes::All()[0]);
}
}  // namespace
}  // namespace platform
