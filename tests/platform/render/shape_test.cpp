/*
 * Checks how the content builder turns the text of shapes into meshes, bones and renderers. Build
 * parses a description, lets the builder look up in the assets whatever a "like" names, and
 * returns the result as JSON text. One test makes a template of that text and inspects its bones
 * and renderers, and the other compares the text itself. The palette has to be set first, since
 * the shapes name their colour.
 */
#include "tools/content_builder/shape.h"

#include "foundation/text/json_text.h"
#include "platform/data/json.h"
#include "platform/render/mesh_renderer.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "platform/scene/description.h"
#include "support/near.h"
#include "support/world_test.h"

namespace platform {
namespace {
using test::IsNear;
using testing::ElementsAre;

// Shapes as the builder of the content makes them, among a few assets.
struct Shapes : test::WorldTest {
  Shapes() { builder::UsePalette(R"({"red": "#FF0000"})"); }

  std::string Build(const char* description) const {
    // Called by the builder with the path of an asset, which must be an entry of the map below.
    const auto nodes = [this](std::string_view path) -> const Map& {
      return *assets.Find(path)->GetIf<Map>();
    };
    return foundation::JsonText(builder::WithMeshes(ParseJson(description).As<Map>(), nodes));
  }

  const Map assets = ParseJson(R"({
    "People/body": {"shape": ["hip at 0 1 0", "arm_left on hip at -1 0.5 0 turn 10 20 30",
                              "hand_left on arm_left at 0.1 -1 0 ball 1 1 1 red"]},
    "Rock": {"name": "Rock", "layer": 3, "shape": ["ball 1 1 1 red"], "children": [{"name": "Top", "like": "Pin"}]},
    "Pin": {"name": "Pin", "placement": {"position": [0, 1, 0]}, "components": [
      {"type": "BoxCollider"}, {"type": "MeshRenderer", "fields": {"sharedMaterials": ["Gold"]}}],
      "shape": ["cone 1 1 1 red"]}
  })")
                         .As<Map>();
};

TEST_F(Shapes, ShareTheirBones) {
  const Ref<SceneObject> man = MakeTemplate(Build(R"({"children": [
    {"name": "body", "shape": ["like People/body", "on hip ball 1 1 1 red"]},
    {"name": "cloak", "shape": ["like People/body", "pin_left on hand_left at 0 0 1", "on arm_left ball 1 1 1 red"]},
    {"name": "bag", "shape": ["strap on hip"]},
    {"name": "stone", "shape": ["ball 1 1 1 red"]}]})"));

  struct Bone {
    const char* path;
    Vector3 position, angles;
  };
  // The shapes write the left side only, and the builder adds the right one as its mirror image.
  // The x of a position changes its sign, so -1 becomes 1, and so do the angles about y and z: 20
  // and 30 become 340 and 330. The name pin_left on hand_left likewise yields a pin_right on
  // hand_right.
  for (const auto& [path, position, angles] : std::initializer_list<Bone>{
           {"hip", {0, 1, 0}, {}},
           {"hip/arm_left", {-1, 0.5f, 0}, {10, 20, 30}},
           {"hip/arm_right", {1, 0.5f, 0}, {10, 340, 330}},
           {"hip/arm_right/hand_right", {-0.1f, -1, 0}, {}},
           {"hip/arm_right/hand_right/pin_right", {0, 0, 1}, {}},
           {"hip/strap", {}, {}},
       }) {
    SCOPED_TRACE(path);
    const Ref<SceneObject> bone = man->FindChild(path);
    ASSERT_TRUE(bone);
    EXPECT_THAT(bone->GetTransform().GetLocalPosition(), IsNear(position));
    EXPECT_THAT(bone->GetTransform().GetLocalEulerAngles(), IsNear(angles));
  }

  // Each renderer has the bones that its solids follow.
  const auto bonesOf = [&](const char* name) {
    const Ref<SkinnedMeshRenderer> renderer = man->FindChild(name)->Get<SkinnedMeshRenderer>();
    EXPECT_EQ(renderer->rootBone, renderer->bones.front());
    std::vector<std::string> names;
    for (const Ref<Transform>& bone : renderer->bones) names.push_back(bone->GetOwner().GetName());
    return names;
  };
  // A bone counts for a renderer only if a solid hangs on it. The body adds a ball on the hip to
  // the two hands it is like, and its arms carry none, so they are missing here.
  EXPECT_THAT(bonesOf("body"), ElementsAre("hip", "hand_left", "hand_right"));
  EXPECT_THAT(bonesOf("cloak"), ElementsAre("arm_left", "arm_right", "hand_left", "hand_right"));
  // The bag adds a bone but no solid, so there is nothing to draw. The stone has a solid but no
  // bone, and gets a plain renderer.
  EXPECT_FALSE(man->FindChild("bag")->Get<Renderer>());
  EXPECT_TRUE(man->FindChild("stone")->Get<MeshRenderer>());
}

TEST_F(Shapes, OfNodesThatAreLikeATemplateAreShared) {
  // The materials of a node that names none itself.
  const std::string plain = R"("sharedMaterials":[{"shader":"Model"}])";
  const std::string top =
      R"({"name":"Top","placement":{"position":[0,1,0]},"components":[{"type":"BoxCollider"},)"
      R"({"type":"MeshRenderer","fields":{"sharedMaterials":["Gold"],"mesh":"Pin"}}]})";
  // What a node says itself replaces the whole entry of its template: a list of components drops
  // the BoxCollider, and an empty shape drops the mesh. Children are added to those of the
  // template instead. The mesh keeps the name of the template, so that nodes share it. In the last
  // case the layer 4 passes down to Top, which has none of its own, but not to Moss, which has 5.
  const std::pair<const char*, std::string> cases[] = {
      {R"({"like": "Pin", "name": "Top"})", top},
      {R"({"like": "Pin", "components": [{"type": "MeshRenderer", "fields": {"sharedMaterials": ["Tin"]}}]})",
       R"({"name":"Pin","placement":{"position":[0,1,0]},"components":[)"
       R"({"type":"MeshRenderer","fields":{"sharedMaterials":["Tin"],"mesh":"Pin"}}]})"},
      {R"({"like": "Pin", "shape": [], "components": [], "placement": {}})",
       R"({"name":"Pin","placement":{},"components":[]})"},
      {R"({"like": "Rock", "layer": 4, "children": [{"name": "Moss", "layer": 5}]})",
       R"({"name":"Rock","layer":4,"children":[)" + top.substr(0, top.size() - 1) +
           R"(,"layer":4},{"name":"Moss","layer":5}],"components":[)"
           R"({"type":"MeshRenderer","fields":{"mesh":"Rock",)" +
           plain + "}}]}"},
  };
  // The texts are compared as they are, so the order of the keys counts too.
  for (const auto& [description, built] : cases) EXPECT_EQ(Build(description), built);
}
}  // namespace
}  // namespace platform
