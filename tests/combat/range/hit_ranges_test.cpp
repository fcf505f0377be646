/*
 * Checks the coloured ranges that a search for targets draws in the editor, and that their shape
 * agrees with where the search finds somebody. Look runs a search for the sake of what it draws,
 * and MeshOf then looks for the result in the scene. The first range of a kind has to load, which
 * Finish awaits; one whose time is up waits in a pool and comes back at once. The tests of the
 * shapes call BaseRange::Draw directly and measure the mesh itself.
 */
#include "combat/range/hit_ranges.h"

#include "combat/range/draw_range_tools.h"
#include "combat/target/targets_test.h"
#include "platform/assets/bundle.h"
#include "platform/assets/bundle_writer.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/scene.h"
#include "resource/pool/asset_status.h"
#include "support/near.h"

namespace combat {
namespace {
using namespace platform;
using Numbers = EntityFilter::Numbers;

// Null before the range has loaded, and also while it waits in the pool, though its object lives
// on there.
Ref<MeshRenderer> MeshOf(std::string_view range) {
  const Ref<SceneObject> mesh = Scenes::Find(fmt::format("{}/Mesh", range));
  return mesh ? mesh->Get<MeshRenderer>() : nullptr;
}

// Somebody at (10, 0, 5) who looks to the east looks for others.
class HitRangesInTheEditor : public test::SampleContentTest {
 protected:
  HitRangesInTheEditor() { Begin(RuntimePlatform::WindowsEditor); }

  // The platform must be set before the restart, and the switch for drawing comes after it. A
  // second call therefore turns drawing on again, which leaves the platform as the only
  // difference.
  void Begin(RuntimePlatform platform) {
    client.options.platform = static_cast<int32_t>(platform);
    Restart();
    test::StartSampleAssets();
    Finish();
    DrawRangeTools::Instance().ShowDebugRange = true;
  }
  static void Look(TargetRangeType shape, const Numbers& sizes,
                   EntityFilterType caller = EntityFilterType::SKILL_ACTION_FILTER) {
    const Matrix place = Matrix::Compose({10, 0, 5}, Quaternion::FromEuler({0, 90, 0}), Vector3::One);
    std::vector<uint32_t> found;
    EntityFilter::GetEntitiesByRangeType(found, place, shape, sizes, {}, caller);
  }
};

TEST_F(HitRangesInTheEditor, AreSeenForASecond) {
  using enum EntityFilterType;
  constexpr Vector3 North = Vector3::Forward, East = Vector3::Right;
  constexpr Color Green{0, 1, 0, 1}, Red{1, 0, 0, 1};
  // The sphere's radius of 250 hundredths gives a scale of 5, and a rectangle 5 m long, 2 m wide
  // and 1 m high gives {2, 1, 5}. The sphere and the cylinder do not turn with the one who
  // searches. The sector keeps a scale of one, as its size lies in its mesh. The color depends on
  // the caller: green for the subject filter, red for the action filter.
  const struct {
    const char* name;
    TargetRangeType shape;
    Numbers sizes;
    EntityFilterType caller;
    Vector3 scale, forward;
    Color color;
  } cases[] = {
      {"SphereRange(Clone)",
       TargetRangeType::SphereRange,
       {250},
       SKILL_SUBJECT_FILTER,
       {5, 5, 5},
       North,
       Green},
      {"CylinderRange(Clone)",
       TargetRangeType::CylinderRange,
       {200, 300},
       SKILL_ACTION_FILTER,
       {4, 3, 4},
       North,
       Red},
      {"RectangleRange(Clone)",
       TargetRangeType::ForwardRectangleRange,
       {500, 200, 100},
       SKILL_ACTION_FILTER,
       {2, 1, 5},
       East,
       Red},
      {"SectorRange",
       TargetRangeType::SectorRange,
       {500, 90, 200},
       SKILL_SUBJECT_FILTER,
       {1, 1, 1},
       East,
       Green},
  };
  for (const auto& [name, shape, sizes, caller, scale, forward, color] : cases) {
    SCOPED_TRACE(name);
    Look(shape, sizes, caller);
    EXPECT_FALSE(MeshOf(name));
    Finish();
    const Ref<MeshRenderer> mesh = MeshOf(name);
    ASSERT_TRUE(mesh);
    const Transform& range = mesh->GetOwner().GetParent()->GetTransform();
    EXPECT_EQ(range.GetPosition(), (Vector3{10, 0, 5}));
    EXPECT_EQ(range.GetLocalScale(), scale);
    EXPECT_THAT(range.GetForward(), test::IsNear(forward));
    EXPECT_EQ(mesh->GetSharedMaterial()->GetColor("_MainColor"), color);
    // These 2.2 s pass the one second for which a range is seen, while the 0.9 s below stay within
    // it.
    Step(1.1, 2);
    EXPECT_FALSE(MeshOf(name));
    Look(shape, sizes, caller);
    EXPECT_EQ(MeshOf(name), mesh) << "the same one at once";
    Step(0.9);
    EXPECT_TRUE(MeshOf(name));
  }
}

TEST_F(HitRangesInTheEditor, AreAsManyAsOneSeesAtOnce) {
  const auto count = [] { return Scenes::FindAll<::SphereRange>().size(); };
  for (int i = 0; i < 2; ++i) {
    // Two searches in the same frame need two spheres, since the first is still in use when the
    // second is drawn. The second round must manage with two as well.
    Look(TargetRangeType::SphereRange, {100});
    Look(TargetRangeType::SphereRange, {200});
    Finish();
    EXPECT_EQ(count(), 2u);
    Step(2, 2);
    EXPECT_EQ(count(), 0u);
  }
  // Even if the pool is destroyed, the next range must be seen, and the pool must be there again
  // once that range has ended.
  Destroy(Scenes::Find("_RangePool"));
  Look(TargetRangeType::SphereRange, {100});
  Finish();
  EXPECT_EQ(count(), 1u);
  Step(2, 2);
  EXPECT_TRUE(Scenes::Find("_RangePool"));
}

TEST_F(HitRangesInTheEditor, OutliveTheScenes) {
  platform::Bundle::FromBytes(BundleWriter().Add("yard", "scene", "{}").Write());
  // A scene loaded as Single unloads the others with what they hold. The steps take no time, so
  // the range cannot run out while the scenes change.
  const auto changeScene = [] {
    const auto yard = Scenes::Load("yard", SceneLoad::Single);
    Step(0, 2);
    EXPECT_TRUE(yard->IsDone());
  };
  Look(TargetRangeType::SphereRange, {100});
  Finish();
  const Ref<MeshRenderer> mesh = MeshOf("SphereRange(Clone)");
  changeScene();
  EXPECT_TRUE(mesh);
  Step(2, 2);
  changeScene();
  EXPECT_TRUE(mesh) << "while it waits, too";
}

TEST_F(HitRangesInTheEditor, AreForThoseWhoAskForThem) {
  DrawRangeTools::Instance().ShowDebugRange = false;
  Look(TargetRangeType::SphereRange, {100});
  // Nothing has been loaded yet for a range, so drawing one would have to ask for its asset first.
  EXPECT_FALSE(AssetStatus::IsNeedLoadingAsset());
  Begin(RuntimePlatform::Android);
  Look(TargetRangeType::SphereRange, {100});
  EXPECT_FALSE(AssetStatus::IsNeedLoadingAsset());
}

using HitRanges = TargetsTest;

// Whoever stands on the ground just within a corner of what one sees is touched, and just outside nobody is.
TEST_F(HitRanges, ShowWhereSomebodyIsFound) {
  const struct {
    const char* name;
    TargetRangeType shape;
    Numbers sizes;
    void (*draw)();
  } cases[] = {
      {"CylinderRange(Clone)",
       TargetRangeType::CylinderRange,
       {200, 300},
       [] { BaseRange::Draw<::CylinderRange>({}, Color::White, 60, 2.0f, 3.0f); }},
      {"RectangleRange(Clone)",
       TargetRangeType::ForwardRectangleRange,
       {500, 200, 100},
       [] { BaseRange::Draw<::RectangleRange>({}, Color::White, 60, Vector3::Forward, 5.0f, 2.0f, 1.0f); }},
      {"SectorRange",
       TargetRangeType::SectorRange,
       {500, 90, 200},
       [] { BaseRange::Draw<::SectorRange>({}, Color::White, 60, Vector3::Forward, 5.0f, 90.0f, 2.0f); }},
  };
  const Ref<EntityCreature> wolf = Meet("Monster", 0);
  // Nearly a point, and far less than the step outwards below: for a corner 2 m from the middle,
  // 5% is 0.1 m and the 2% inwards are 0.04 m.
  wolf->hitRadius = 0.01f;
  for (const auto& [name, shape, sizes, draw] : cases) {
    SCOPED_TRACE(name);
    const auto isFound = [&](Vector3 place) {
      wolf->position = place;
      wolf->GetTransform()->SetPosition(place);
      std::vector<uint32_t> found;
      EntityFilter::GetEntitiesByRangeType(found, {}, shape, sizes, {},
                                           EntityFilterType::SKILL_ACTION_FILTER);
      return testing::Value(found, testing::Contains(wolf->id));
    };
    draw();
    Finish();
    const Figure figure = MeshOf(name)->GetFigure();
    std::vector<Vector3> corners;
    Vector3 sum;
    for (const Vertex& vertex : figure.geometry->vertices) {
      const Vector3 corner = figure.toWorld.TransformPoint(vertex.position);
      // The wolf stands on the ground, so only the vertices at that height can be compared.
      if (std::abs(corner.y) > 0.001f) continue;
      corners.push_back(corner);
      sum = sum + corner;
    }
    const Vector3 middle = sum / static_cast<float>(corners.size());
    // Otherwise the loop below could pass with hardly anything to check.
    EXPECT_GE(corners.size(), 4u);
    for (const Vector3 corner : corners) {
      // A vertex in the middle, such as the hub of a disc, has no outside to step to.
      if (Distance(corner, middle) < 0.1f) continue;
      EXPECT_TRUE(isFound(corner + (middle - corner) * 0.02f)) << testing::PrintToString(corner);
      EXPECT_FALSE(isFound(corner - (middle - corner) * 0.05f)) << testing::PrintToString(corner);
    }
  }
}

TEST_F(HitRanges, ShowASectorAnewIfItIsLargerButNotIfItIsHigher) {
  const auto draw = [](float radius, float angle, float height) {
    BaseRange::Draw<::SectorRange>({}, Color::White, 1, Vector3::Forward, radius, angle, height);
    Finish();
    const Ref<Mesh> mesh = MeshOf("SectorRange")->mesh;
    Step(2, 2);
    return mesh;
  };
  const Ref<Mesh> first = draw(5, 90, 2);
  // Another height keeps the mesh, but a larger angle or radius replaces it. The replaced mesh
  // must then be destroyed, which the last check sees by its Ref turning false.
  EXPECT_EQ(draw(5, 90, 3), first);
  // The mesh's z runs across the sector and extents are half sizes: 5 * sin 60° = 4.33, where the
  // old 90 degrees give only 3.54. With a radius of 6 it is 5.20.
  EXPECT_GT(draw(5, 120, 2)->bounds.extents.z, 4);
  EXPECT_GT(draw(6, 120, 2)->bounds.extents.z, 5);
  EXPECT_FALSE(first) << "nobody needs it";
}

using MissingHitRanges = test::AssetsTest;

// A range that cannot be loaded must leave its caller running and only write a line that names the
// prefab.
TEST_F(MissingHitRanges, CostALine) {
  Start({}, {});
  BaseRange::Draw<::SphereRange>({}, Color::White, 1, 1.0f);
  Finish();
  EXPECT_THAT(
      TakeLog(),
      testing::Contains(testing::HasSubstr("CreateRange modelName:Fx/Range/SphereRange.prefab is null")));
}
}  // namespace
}  // namespace combat
