/*
 * Checks the meshes of cubes, terrains and shapes written as text, the sharing of a mesh among
 * copies, and the refusal of damaged mesh records. Most of it rests on BoundsOf, which walks over
 * the triangles of a figure, checks that each faces outwards and gathers the bounds in the world.
 * Shapes pass through the content builder and a template before they are measured, as content
 * does.
 */
#include <limits>

#include "foundation/text/json_text.h"
#include "platform/data/json.h"
#include "platform/picture/pictures.h"
#include "platform/render/mesh_renderer.h"
#include "platform/render/terrain.h"
#include "platform/scene/built_in.h"
#include "platform/scene/cube.h"
#include "platform/scene/description.h"
#include "support/near.h"
#include "support/world_test.h"
#include "tools/content_builder/shape.h"

namespace platform {
namespace {
using foundation::JsonText, test::IsNear, test::Raises;

using Meshes = test::WorldTest;

struct Bounds {
  Vector3 low, high;
};

// The bounds of what one sees now, whose sides must all look outwards.
Bounds BoundsOf(const Figure& figure) {
  // Low starts above and high below every possible place, so the first corner replaces both.
  // Vertices that no triangle uses do not count.
  constexpr float Far = std::numeric_limits<float>::max();
  Bounds bounds{Vector3::One * Far, Vector3::One * -Far};
  const auto& [geometry, toWorld] = figure;
  for (const auto& [a, b, c] : geometry->triangles) {
    const auto& all = geometry->vertices;
    // The order of the corners decides to which side this points. A triangle wound the wrong way
    // gives a negative product with its normals and fails. The limit of 0.85 lets the normals of
    // rounded shapes lean by up to about 31 degrees. Both are compared before the figure is placed
    // in the world.
    const Vector3 out = Cross(all[b].position - all[a].position, all[c].position - all[a].position);
    for (const Vertex& corner : {all[a], all[b], all[c]}) {
      EXPECT_GT(Dot(corner.normal, Unit(out)), 0.85f);
      const auto [x, y, z] = toWorld.TransformPoint(corner.position);
      bounds.low = {std::min(bounds.low.x, x), std::min(bounds.low.y, y), std::min(bounds.low.z, z)};
      bounds.high = {std::max(bounds.high.x, x), std::max(bounds.high.y, y), std::max(bounds.high.z, z)};
    }
  }
  return bounds;
}

TEST_F(Meshes, OfShapesCubesAndTerrainsHaveTheirBounds) {
  const auto expect = [](const Figure& figure, const Bounds& wanted) {
    const Bounds bounds = BoundsOf(figure);
    EXPECT_THAT(bounds.low, IsNear(wanted.low));
    EXPECT_THAT(bounds.high, IsNear(wanted.high));
  };
  expect(CreateCube("cube")->Get<Renderer>()->GetFigure(), {{-0.5f, -0.5f, -0.5f}, {0.5f, 0.5f, 0.5f}});
  const auto land = SceneObject::Create("land")->Add<Terrain>();
  // The size is halved to each side of the middle, giving 5 and 10. The top of 4 is the hill's 3
  // plus the 1 by which the land is lifted.
  land->SetSize({10, 20});
  land->SetHills({{2, 5, 6, 3}});
  land->GetTransform().SetPosition({0, 1, 0});
  expect(land->GetFigure(), {{-5, 1, -10}, {5, 4, 10}});

  // Boxes and cones stand on their place, or hang from it if their height is negative, while a
  // ball lies around its place. In the case of the single arm_left, the box of height 3 is turned
  // over to reach from -2 to -5 along x, and its mirror image reaches from 2 to 5, hence the
  // bounds of -5 and 5.
  const std::pair<const char*, Bounds> cases[] = {
      {R"("box 2 3 4 red")", {{-1, 0, -2}, {1, 3, 2}}},
      {R"("box 2 -3 4 0.5 red")", {{-1, -3, -2}, {1, 0, 2}}},
      {R"("ball 2 3 4 red")", {{-1, -1.5f, -2}, {1, 1.5f, 2}}},
      {R"("ball 0.1 0.1 0.1 red")", {{-0.05f, -0.05f, -0.05f}, {0.05f, 0.05f, 0.05f}}},
      {R"("cone 6 1 6 red")", {{-3, 0, -3}, {3, 1, 3}}},
      {R"("cone 2 -3 4 2 red")", {{-2, -3, -4}, {2, 0, 4}}},
      {R"("lathe 1 0.5 2 1 0.5 3 red")", {{-2, 0.5f, -2}, {2, 3, 2}}},
      {R"("at 5 6 7 turn 90 box 2 3 4 red")", {{4, 4, 7}, {6, 8, 10}}},
      {R"("red box 2 3 4 turn 0 90 0")", {{-2, 0, -1}, {2, 3, 1}}},
      // The mirror image comes by itself.
      {R"("arm_left at -2 1 0 turn 0 0 90 box 1 3 1 red")", {{-5, 0.5f, -0.5f}, {5, 1.5f, 0.5f}}},
      {R"("arm_left at -2 1 0", "on arm_left at -1 0 5 turn 0 45 0 cone 2 -1 2 1 red")",
       {{-4, 0, 4}, {4, 1, 6}}},
  };
  Pictures::Instance().areWanted = true;
  builder::UsePalette(R"({"red": "#FF0000"})");
  for (const auto& [lines, bounds] : cases) {
    SCOPED_TRACE(lines);
    // The shape goes the whole way: it is parsed, given its meshes by the builder, written as text
    // and read again for the template.
    const Ref<SceneObject> model = MakeTemplate(
        JsonText(builder::WithMeshes(ParseJson(fmt::format(R"({{"shape": [{}]}})", lines)).As<Map>())));
    const Figure figure = model->Get<Renderer>()->GetFigure();
    EXPECT_EQ(figure.geometry->vertices.front().color, (Color{1, 0, 0}));
    expect(figure, bounds);
  }
}

TEST_F(Meshes, AreSharedByTheCopiesOfATemplate) {
  const Ref<SceneObject> lantern = BuiltIn::Template("lantern");
  const Ref<Mesh> mesh = lantern->Get<MeshRenderer>()->mesh;
  EXPECT_TRUE(mesh);
  // The references are compared, not the contents: a copy must point to the same mesh and not hold
  // an equal one.
  EXPECT_EQ(SceneObject::Copy(*lantern)->Get<MeshRenderer>()->mesh, mesh);
  EXPECT_EQ(lantern->FindChild("Flame")->Get<MeshRenderer>()->GetSharedMaterial()->shader->name, "Glow");
}

TEST_F(Meshes, OfDamagedRecordsRaise) {
  // A corner takes seven numbers, the last of which picks a colour from the list. With one colour
  // in the list only 0 is valid, so 1 and -1 raise below.
  const std::string corner = "0 0 0 0 100 0 0 ", corners = corner + corner + corner;
  // The sound record has to pass first, so that the cases below fail by their damage alone.
  EXPECT_EQ(Mesh::FromDescription({"", {Color::White}, corners, "0 1 2"})->geometry->triangles.size(), 1u);
  struct Damaged {
    std::string vertices, triangles;
    std::vector<uint32_t> boneEnds = {};
  };
  // With three corners the triangles may name 0 to 2, in whole groups of three; 99999999999 would
  // not even fit into 32 bits. The bone ends 1, 2 stop before the third corner, and 99, 3 run past
  // the last one and back.
  const Damaged cases[] = {
      {corners + "0 0", "0 1 2"}, {"0 0 0 0 100 0 1", ""},
      {"0 0 0 0 100 0 -1", ""},   {"0.5 0 0 0 100 0 0", ""},
      {corners, "0 1"},           {corners, "0 1 3"},
      {corners, "0 1 -1"},        {corners, "0 1 99999999999"},
      {corners, "0 1 2", {1, 2}}, {corners, "0 1 2", {99, 3}},
  };
  for (const auto& [vertices, triangles, boneEnds] : cases) {
    EXPECT_THAT(
        [&] {
          Mesh::FromDescription({"", {Color::White}, vertices, triangles, boneEnds});
        },
        Raises("mesh"))
        << vertices << "; " << triangles;
  }
}
}  // namespace
}  // namespace platform
