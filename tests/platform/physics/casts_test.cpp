/*
 * Checks the ray casts, ball sweeps and overlaps of Physics, first against distances worked out by
 * hand and then against each other. A test puts up colliders, sends a ray or a ball along them,
 * mostly through Forward() or Down(), and compares distance, point, normal and order. Further
 * tests change an object or its form between two casts and expect the next cast to see it without
 * a step of the world. The last ones try senseless input, random scenes and the count of
 * allocations.
 */
#include <limits>

#include "platform/core/random.h"
#include "platform/physics/character_capsule.h"
#include "platform/physics/physics.h"
#include "platform/physics/things.h"
#include "platform/scene/description.h"
#include "platform/scene/scene.h"
#include "platform/scene/scene_object.h"
#include "support/allocations.h"
#include "support/near.h"
#include "support/rounds.h"
#include "support/world_test.h"

namespace platform {
namespace {
using test::IsNear;
using testing::ElementsAre, testing::IsEmpty;
using Casts = test::WorldTest;

constexpr float Nan = std::numeric_limits<float>::quiet_NaN(),
                Infinity = std::numeric_limits<float>::infinity();
constexpr float Radius = 0.5f;  // of the balls
constexpr float Far = 100;

// Starts at z = -10, so a hit at distance d lies at z = d - 10: the front of a unit box, at -0.5,
// is 9.5 away.
Ray Forward(float x, float y) { return {{x, y, -10}, Vector3::Forward}; }
// Starts at a height of 10, so a hit at distance d has the height 10 - d: ground at 1 is 9 away.
Ray Down(float x, float z) { return {{x, 10, z}, -Vector3::Up}; }

TEST_F(Casts, StopWhereTheyTouchEachKindOfCollider) {
  const Quaternion aside = Quaternion::FromEuler({0, 45, 0}), lying = Quaternion::FromEuler({0, 0, 90});
  // A ball takes the largest scale by amount, so radius 1 under {1, -2, 3} grows to 3 and is met
  // at 10 - 3 = 7. The mirrored box has its centre at 1 * -2 = -2 and reaches from x = -3 to -1,
  // so the ray at -2.9 still meets it.
  const Placement wide{{}, {}, {2, 1, 1}}, mirrored{{}, {}, {-2, 1, 3}}, uneven{{0, 5, 0}, {}, {1, -2, 3}};
  // A turned child under an unevenly scaled parent gets sheared. The pane then runs along z = -x /
  // 2, so the ray at x = 1 meets it at 9.5. Its normal is divided by the scale, not multiplied:
  // (-1, 0, -1) becomes (-0.5, 0, -1), which has the unit form (-0.447, 0, -0.894).
  const auto sheared = AddMesh({{}, aside}, Pane());
  sheared->GetOwner().SetParent(CreateAt(wide), Keep::Local);
  // The ray at x = 0.5 meets the turned box 0.5 behind its corner at z = -1.41421, so at 9.08579.
  // The ball touches the same side earlier by 0.5 / cos 45 = 0.70711, at 8.37868.
  const Vector3 ahead = -Vector3::Forward, slanted = Unit(Vector3{1, 0, -1});
  // The normal of the triangle between (0, 3, 0), (2, 1.5, 0) and (2, 0.62132, 2).
  const Vector3 slope{0.566055f, 0.754740f, 0.331587f};

  // Stands for no hit. The shorter cast below may be given Infinity - 0.01, which is still
  // Infinity, so such a ray has to miss at any length.
  constexpr float None = Infinity;
  // Where a ray passes an edge by 0.3, the ball touches it sqrt(0.25 - 0.09) = 0.4 before its
  // centre is level with it: 9.5 - 0.4 = 9.1 for the box, 9.6 for the mesh. At the end of a post
  // the radii add up: the ray is 0.3 above the centre of the round end, so the ball stops at 10 -
  // sqrt(1 - 0.09) = 9.04606. A post lower than its own width is a ball: height 0.5 with radius 1
  // is met as a ball of radius 1.
  const struct {
    const char* what;
    Ref<Collider> collider;
    Ray ray;
    float ofRay;
    Vector3 normal;
    float ofBall;
  } cases[] = {
      {"box", AddBox({}, {2, 4, 6}, {0, 1, 0}), Forward(0, 2.9f), 7, ahead, 6.5f},
      {"turned box", AddBox({{}, aside}, {2, 2, 2}), Forward(0.5f, 0), 9.08579f, slanted, 8.37868f},
      {"mirrored box", AddBox(mirrored, -Vector3::One, {1, 0, 0}), Forward(-2.9f, 0), 8.5f, ahead, 8},
      {"edge of a box", AddBox({}), Forward(0.8f, 0), None, {}, 9.1f},
      {"corner of a box", AddBox({}), Forward(0.8f, 0.8f), None, {}, 9.2354249f},
      {"ball on an uneven object", AddBall(uneven, 1), Forward(0, 5), 7, ahead, 6.5f},
      {"end of a post", AddPost({}, 0.5f, 4), Forward(0, 1.8f), 9.6f, {0, 0.6f, -0.8f}, 9.0460608f},
      {"lying post", AddPost({{}, lying, {1, 2, 2}}, 0.5f, 4), Forward(2.9f, 0), 9, ahead, 8.5f},
      {"post of its ends", AddPost({}, 1, 0.5f), Forward(0, 0.6f), 9.2f, {0, 0.6f, -0.8f}, 8.6252273f},
      {"wide character", CreateAt(wide)->Add<CharacterCapsule>(), Forward(0, 0), 9, ahead, 8.5f},
      {"mesh", AddMesh({}, Pane()), Forward(1, 1), 10, ahead, 9.5f},
      {"mesh from behind", AddMesh({}, Pane()), {{1, 1, 10}, ahead}, 10, -ahead, 9.5f},
      {"edge of a mesh", AddMesh({}, Pane()), Forward(-0.3f, 1), None, {}, 9.6f},
      {"sheared mesh", sheared, Forward(1, 1), 9.5f, {-0.4472136f, 0, -0.8944272f}, 8.9409830f},
      {"flat ground", AddGround(At(0, 1, 0), {}), Down(9, 9), 9, Vector3::Up, 8.5f},
      {"slope", AddGround({}, {{0, 0, 8, 3}}, 200), Down(1, 0.5f), 7.96967f, slope, 7.30719f},
  };
  std::vector<Ref<Collider>> found;
  for (const auto& [what, collider, ray, ofRay, normal, ofBall] : cases) {
    SCOPED_TRACE(what);
    constexpr int Layer = 30;  // where it is alone
    // Nearly all the things stand around the origin at once, so each in turn gets the layer that
    // the casts ask for, and goes back to 0 afterwards.
    collider->GetOwner().SetLayer(Layer);
    const auto expect = [&](const std::optional<Hit>& hit, float distance, float radius) {
      ASSERT_EQ(hit.has_value(), distance != None);
      if (!hit) return;
      EXPECT_EQ(hit->collider, collider);
      EXPECT_NEAR(hit->distance, distance, 1e-4f);
      // At the hit the ball's centre is one radius off the surface along the normal, which ties
      // point, normal and distance together. For a ray the radius is 0 and the point itself must
      // lie on the ray.
      EXPECT_THAT(hit->point + hit->normal * radius, IsNear(ray.origin + ray.direction * distance));
    };
    const std::optional<Hit> hit = Physics::CastRay(ray, Far, Layers::Bit(Layer));
    expect(hit, ofRay, 0);
    EXPECT_THAT(hit ? hit->normal : Vector3(), IsNear(normal));
    expect(Physics::CastSphere(ray, Radius, Far, Layers::Bit(Layer)), ofBall, Radius);
    expect(Physics::CastRay(ray, ofRay - 0.01f, Layers::Bit(Layer)), None, 0);
    expect(Physics::CastSphere(ray, Radius, ofBall - 0.01f, Layers::Bit(Layer)), None, Radius);

    // Where the ball stops, 0.01 more radius has to overlap the collider and 0.01 less must not,
    // so sweeps and overlaps agree on the surface.
    const Vector3 stop = ray.origin + ray.direction * ofBall;
    Physics::FindInSphere(found, stop, Radius + 0.01f, Layers::Bit(Layer));
    EXPECT_THAT(found, ElementsAre(collider));
    Physics::FindInSphere(found, stop, Radius - 0.01f, Layers::Bit(Layer));
    EXPECT_THAT(found, IsEmpty());
    collider->GetOwner().SetLayer(0);
  }
}

TEST_F(Casts, TellTheTriangleAndItsTextureOnlyOnMeshes) {
  AddMesh({{0, 0, 1}, {}, {2, 2, 1}}, Pane());
  const std::optional<Hit> hit = Physics::CastRay(Forward(3, 2), Infinity);
  // Faces count from 0. The object is stretched by 2, so the hit at (3, 2) is (1.5, 1) in the
  // mesh's own measures, inside the second triangle.
  EXPECT_EQ(hit->face, 1);
  EXPECT_THAT(hit->texturePoint, IsNear<Vector2>({0.75f, 0.25f}));

  // A ball finds an edge without any area, and this one at z = 0 comes before the first mesh at z
  // = 1.
  AddMesh({}, {Pane().vertices, {{1, 2, 2}}});  // no more than an edge
  EXPECT_EQ(Physics::CastSphere(Forward(1, 2), Radius, Far)->texturePoint, Vector2(0, 0.5f));

  AddBox({});
  AddGround(At(0, -1, 0), {{0, 0, 4, 1}});
  for (const Ray& ray : {Forward(0.1f, 0.1f), Down(1, 5)}) {
    const std::optional<Hit> other = Physics::CastRay(ray, Far);
    EXPECT_EQ(std::pair(other->face, other->texturePoint), std::pair(-1, Vector2()));
  }
}

TEST_F(Casts, PassOverWhatHoldsTheOriginOrTouchesTheStartingBall) {
  // Along the ray from the origin, pane is at 0.4, wall and twin reach from 5 to 7 and ball begins
  // at 8. around reaches from -2 to 2 and so holds the origin.
  const Ref<Collider> around = AddBox({}, {4, 4, 4}), wall = AddBox(At(0, 0, 6), {4, 4, 2}),
                      ball = AddBall(At(0, 0, 9), 1), twin = AddBox(At(0, 0, 6), {4, 4, 2}),
                      pane = AddMesh(At(-1, -1, 0.4f), Pane());
  // These casts and overlaps find a trigger like any other collider.
  wall->SetTrigger(true);
  const Ray ray{{}, Vector3::Forward};
  const auto list = [](const std::vector<Hit>& hits) {
    std::vector<std::pair<Ref<Collider>, float>> found;
    for (const Hit& hit : hits) found.emplace_back(hit.collider, hit.distance);
    return found;
  };
  using std::pair;
  // The list starts with three stale entries, which the cast has to clear away. wall and twin tie
  // at 5 and come in the order they were made.
  std::vector<Hit> hits(3);
  Physics::CastRayThrough(hits, ray, Far);
  EXPECT_THAT(list(hits), ElementsAre(pair(pane, 0.4f), pair(wall, 5.f), pair(twin, 5.f), pair(ball, 8.f)));
  // The sweep that lists everything does name what the starting ball touches, at distance 0:
  // around, and pane, whose 0.4 is within the radius. It would meet ball at 8 - 0.5 = 7.5, beyond
  // the length of 5.
  Physics::CastSphereThrough(hits, ray, Radius, 5);
  EXPECT_THAT(list(hits),
              ElementsAre(pair(around, 0.f), pair(pane, 0.f), pair(wall, 4.5f), pair(twin, 4.5f)));
  EXPECT_EQ(Physics::CastRay(ray, Far)->collider, pane);
  // The sweep for a single hit passes over around and pane and takes wall, the first made of the
  // two at 4.5.
  EXPECT_EQ(Physics::CastSphere(ray, Radius, Far)->collider, wall);

  std::vector<Ref<Collider>> found(3);
  // Reaches from z = 7 to 8 and just touches the back of wall and twin and the front of ball, so
  // touching counts as overlap.
  Physics::FindInSphere(found, {0, 0, 7.5f}, 0.5f);
  EXPECT_THAT(found, ElementsAre(wall, ball, twin));
  // Radius 0 asks about a point. Boxes are solid, so around is found although its sides are far
  // off.
  Physics::FindInSphere(found, {0, 0, 0.9f}, 0);
  EXPECT_THAT(found, ElementsAre(around));

  // Along a wall that it touches, and down from the ground that it stands on.
  EXPECT_FALSE(Physics::CastSphere({{2.5f, 0, 5}, Vector3::Forward}, Radius, Far));
  AddGround(At(0, -5, 0), {});
  EXPECT_FALSE(Physics::CastRay({{5, -5, 5}, -Vector3::Up}, Far));
}

TEST_F(Casts, TellWhereABallTouchesWhatItStartsAt) {
  AddBox({}, {4, 4, 4});
  AddBall({}, 3);
  AddBall(At(0, 1, 0), 0.7f);
  AddBox(At(0, 0.3f, 0), {0.4f, 0.1f, 0.4f});
  AddMesh(At(-1, -1, 0.4f), Pane());
  std::vector<Hit> hits;
  // The first two things hold the ball's centre and give that centre, here (0, 0, 0), with a
  // normal against the ray. The ball above ends at 1 - 0.7 = 0.3 and the small box at 0.3 - 0.05 =
  // 0.25; their normals point down, from the thing towards the swept ball.
  Physics::CastSphereThrough(hits, {{}, Vector3::Forward}, Radius, 1);
  std::vector<std::pair<Vector3, Vector3>> touched;
  for (const Hit& hit : hits) touched.emplace_back(hit.point, hit.normal);
  using std::pair;
  const Vector3 down = -Vector3::Up, back = -Vector3::Forward;
  EXPECT_THAT(touched,
              ElementsAre(pair(Vector3(), back), pair(Vector3(), back), pair(Vector3(0, 0.3f, 0), down),
                          pair(Vector3(0, 0.25f, 0), down), pair(Vector3(0, 0, 0.4f), back)));
}

TEST_F(Casts, MeetTheGroundAtItsHeight) {
  const Ref<Terrain> terrain = AddGround({}, {{1, 1, 8, 3}, {-2, 3, 5, -2}})->GetTerrain();
  Random random(5);
  for (int i = 0; i < 1000; ++i) {
    // Odd passes go down exactly at the x of a vertex, where triangles join and rounding could let
    // a ray slip between them.
    const float seam = terrain->GetGround()->vertices[random.Int(5, 95)].position.x;
    const float x = i % 2 ? seam : random.Float(-9, 9), z = random.Float(-9, 9);
    const std::optional<Hit> hit = Physics::CastRay(Down(x, z), Far);
    ASSERT_TRUE(hit);
    EXPECT_NEAR(hit->point.y, terrain->HeightAt(x, z), 1e-4f) << x << ", " << z;
  }
}

// 0 if it hits nothing.
float DistanceOf(const Ray& ray) {
  const std::optional<Hit> hit = Physics::CastRay(ray, Far);
  return hit ? hit->distance : 0;
}

TEST_F(Casts, SeeEachChangeOfAnObjectInTheSameCall) {
  const Ref<SceneObject> parent = CreateAt({}), model = SceneObject::CreateTemplate("model");
  model->Add<BoxCollider>();
  const Ray ray = Forward(0, 0);
  // The template has a box at the origin as well, but casts must not see templates.
  EXPECT_EQ(DistanceOf(ray), 0);
  const Ref<BoxCollider> box = AddBox({});
  SceneObject& object = box->GetOwner();
  EXPECT_EQ(DistanceOf(ray), 9.5f);

  object.GetTransform().SetPosition({0, 0, 3});
  EXPECT_EQ(DistanceOf(ray), 12.5f);
  // Keep::World leaves the box at z = 3. From then on the parent carries it along, so 12.5 becomes
  // 13.5 and 14.5.
  object.SetParent(parent, Keep::World);
  for (const float z : {1, 2}) {
    parent->GetTransform().SetPosition({0, 0, z});
    EXPECT_EQ(DistanceOf(ray), 12.5f + z);
  }

  box->SetEnabled(false);
  EXPECT_EQ(DistanceOf(ray), 0);
  // The parent moves while the box is off. Once on again, the box has to be met at its new place,
  // 12.5, and not at the 14.5 of the last hit.
  parent->GetTransform().SetPosition({});
  EXPECT_EQ(DistanceOf(ray), 0);
  box->SetEnabled(true);
  EXPECT_EQ(DistanceOf(ray), 12.5f);
  parent->SetActive(false);
  EXPECT_EQ(DistanceOf(ray), 0);
  parent->SetActive(true);
  EXPECT_EQ(DistanceOf(ray), 12.5f);

  // A cast without a mask leaves this layer out but sees an ordinary one such as 5.
  object.SetLayer(Layers::NumberOf(Layers::IgnoredByCasts));
  EXPECT_EQ(DistanceOf(ray), 0);
  object.SetLayer(5);
  EXPECT_EQ(DistanceOf(ray), 12.5f);
  Destroy(box);
  EXPECT_EQ(DistanceOf(ray), 0);
}

TEST_F(Casts, SeeEachChangeOfAFormInTheSameCall) {
  // The things stand at least 10 apart along x, so that each ray meets only its own.
  const Ref<BoxCollider> box = AddBox({});
  const Ref<CapsuleCollider> post = AddPost(At(10, 0, 0), 0.5f, 2);
  const Ref<SphereCollider> ball = AddBall(At(20, 0, 0), 0.5f);
  const Ref<MeshCollider> pane = AddMesh(At(30, 0, 0), Pane());
  const Ref<Terrain> terrain = AddGround(At(90, 0, 0), {})->GetTerrain();
  EXPECT_EQ(DistanceOf(Forward(0, 0)), 9.5f);

  // A depth of 3 puts the front at -1.5; the centre at 1 then brings it back to -0.5.
  box->SetSize({1, 1, 3});
  EXPECT_EQ(DistanceOf(Forward(0, 0)), 8.5f);
  box->SetCenter({0, 0, 1});
  EXPECT_EQ(DistanceOf(Forward(0, 0)), 9.5f);

  // The post used to end at y = 1, below the ray. With height 6 and radius 0.5 its straight part
  // reaches up to 3 - 0.5 = 2.5, and with radius 1 to 3 - 1 = 2, which is why the next rays go at
  // 2.
  post->SetHeight(6);
  EXPECT_EQ(DistanceOf(Forward(10, 2.5f)), 9.5f);
  post->SetRadius(1);
  EXPECT_EQ(DistanceOf(Forward(10, 2)), 9);
  post->SetCenter({0, 0, 1});
  EXPECT_EQ(DistanceOf(Forward(10, 2)), 10);

  ball->SetRadius(2);
  EXPECT_EQ(DistanceOf(Forward(20, 0)), 8);
  ball->SetCenter({0, 0, 1});
  EXPECT_EQ(DistanceOf(Forward(20, 0)), 9);

  EXPECT_EQ(DistanceOf(Forward(31, 1)), 10);
  // The collider remains but has lost its mesh, so nothing is hit until it gets a new one.
  DestroyNow(*pane->GetMesh());
  EXPECT_EQ(DistanceOf(Forward(31, 1)), 0);
  pane->SetMesh(Mesh::Create("pane", Pane()));
  EXPECT_EQ(DistanceOf(Forward(31, 1)), 10);

  EXPECT_EQ(DistanceOf(Down(95, 5)), 10);
  // Hills are placed in the terrain's own measures: (5, 5) is (95, 5) in the world for a terrain
  // at x = 90.
  terrain->SetHills({{5, 5, 8, 3}});
  EXPECT_EQ(DistanceOf(Down(95, 5)), 7);
  // With a width of 60 about its middle the ground reaches x = 120 and z = 30, so (115, 25) lies
  // on it.
  terrain->SetSize({60, 60});
  EXPECT_EQ(DistanceOf(Down(115, 25)), 10);
  Destroy(terrain);
  EXPECT_EQ(DistanceOf(Down(95, 5)), 0);
}

TEST_F(Casts, FollowTheTerrainOfACopy) {
  // The collider names its terrain by the object "Land". In a copy this must lead to the copy's
  // own Terrain, or the hill set below would not show in the cast.
  const Ref<SceneObject> model = MakeTemplate(R"({"children": [{"name": "Land", "components": [
      {"type": "Terrain", "fields": {"size": {"x": 20, "y": 20}}},
      {"type": "TerrainCollider", "fields": {"terrain": "Land"}}]}]})");
  const Ref<SceneObject> copy = SceneObject::Copy(*model);
  EXPECT_EQ(DistanceOf(Down(1, 1)), 10);
  copy->GetInChildren<Terrain>()->SetHills({{0, 0, 8, 3}});
  EXPECT_EQ(DistanceOf(Down(0, 0)), 7);
}

TEST_F(Casts, WithoutSenseHitNothing) {
  const int64_t casts = Physics::CountCasts();
  AddBox(At(Nan, 0, 0));
  AddBox(At(0, 0, Infinity));
  // One scale of 0 is enough to take a collider out, even where the other two are good.
  AddBall({{}, {}, {1, 0, 1}}, 1);
  AddBox({}, {Nan, 1, 1});
  AddBox({}, {Infinity, 1, 1});
  AddBall({}, Nan);
  AddBall(At(0.1f, 0.1f, 0), -1);
  AddPost({{}, {}, {Infinity, 1, 1}}, 1, 2);
  AddPost({}, 1, Nan);
  CreateAt({})->Add<MeshCollider>();
  CreateAt({})->Add<TerrainCollider>();
  AddMesh({}, {});
  AddMesh({}, {Pane().vertices, {{0, 1, 4}}});
  AddMesh({}, Pane(Nan));
  AddGround({}, {{0, 0, 1, Nan}});
  AddGround({}, {})->GetTerrain()->SetSize({0, 5});
  // Keeps the roots made so far, so that the good box below stands alone once they are gone.
  const std::vector<Ref<SceneObject>> nothing = Scenes::Active().GetRoots();
  EXPECT_FALSE(Physics::CastRay(Forward(0.1f, 0.1f), Far));
  EXPECT_FALSE(Physics::CastRay(Down(0.1f, 0.1f), Far));
  for (const Ref<SceneObject>& one : nothing) DestroyNow(one);

  AddBox({});
  const Ray good = Forward(0, 0);
  for (const Ray& ray : {Ray{good.origin, {}}, Ray{good.origin, {0, 0, Nan}},
                         Ray{{0, Nan, -10}, good.direction}, Ray{{0, 0, -Infinity}, good.direction}})
    EXPECT_FALSE(Physics::CastSphere(ray, Radius, Far));
  // The box's front is at 9.5, so 9.4 has good sense but falls short, while the other three
  // lengths are refused.
  for (const float length : {0.0f, -1.0f, Nan, 9.4f}) EXPECT_FALSE(Physics::CastRay(good, length)) << length;
  for (const float radius : {-1.0f, Nan, Infinity})
    EXPECT_FALSE(Physics::CastSphere(good, radius, Far)) << radius;
  for (const float length : {9.5f, Infinity}) EXPECT_TRUE(Physics::CastRay(good, length)) << length;
  // Refused input is not counted. The 5 are the two casts at the senseless things, the one with
  // length 9.4 and the two with 9.5 and Infinity.
  EXPECT_EQ(Physics::CountCasts() - casts, 5);
}

// Overlaps tell whether sweeps are right: up to its hit a ball touches nothing, and a little beyond it does.
TEST_F(Casts, AgreeWithOverlapsAmongAnyThings) {
  // Room for rounding on both sides of a hit.
  constexpr float Little = 0.002f;
  Random random(23);
  const auto point = [&](float most) {
    return Vector3{random.Float(-most, most), random.Float(-most, most), random.Float(-most, most)};
  };
  const auto placement = [&](float most) {
    // Each scale stays at least 0.2 away from 0, and the negative z scale mirrors. Parents get
    // such a placement too, so their children end up sheared.
    return Placement{point(most), Quaternion::FromEuler(point(180)), point(1) + Vector3{1.2f, 1.2f, -1.2f}};
  };
  std::vector<Ref<Collider>> found, colliders;
  int hits = 0;
  for (int round = 0; round < test::Rounds("CAST_ROUNDS", 30); ++round) {
    for (int i = 0; i < 4; ++i) {
      const Ref<SceneObject> parent = CreateAt(placement(1));
      colliders = {AddBox(placement(5), point(2)), AddBall(placement(5), random.Float(0, 1)),
                   AddPost(placement(5), random.Float(0, 1), random.Float(0, 4)),
                   AddMesh(placement(5), Pane())};
      for (const Ref<Collider>& collider : colliders) collider->GetOwner().SetParent(parent, Keep::Local);
    }
    for (int i = 0; i < 30; ++i) {
      const Vector3 from = point(10);
      // Aims at a point near the middle, where the things are, so that enough rays hit.
      const Ray ray{from, Unit(point(3) - from)};
      // Even passes sweep with radius 0, as a bare ray would.
      const float radius = i % 2 ? random.Float(0.01f, 1) : 0;
      Physics::FindInSphere(found, ray.origin, radius);
      // A single sweep passes over what its starting ball touches, so the comparison holds only
      // for a start in the open.
      if (!found.empty()) continue;
      const std::optional<Hit> hit = Physics::CastSphere(ray, radius, 20);
      // Looks every 0.5 along the way and stops Little before the hit; without a hit the whole
      // length of 20 has to be free.
      for (float distance = 0; distance < (hit ? hit->distance - Little : 20); distance += 0.5f) {
        Physics::FindInSphere(found, ray.origin + ray.direction * distance, radius);
        EXPECT_THAT(found, IsEmpty()) << "round " << round << ", " << i << " at " << distance;
      }
      if (!hit) continue;
      ++hits;
      const Vector3 stop = ray.origin + ray.direction * hit->distance;
      Physics::FindInSphere(found, stop, radius - Little);
      EXPECT_THAT(found, testing::Not(testing::Contains(hit->collider)));
      Physics::FindInSphere(found, stop, radius + Little);
      EXPECT_THAT(found, testing::Contains(hit->collider)) << "round " << round << ", " << i;
      EXPECT_THAT(hit->point + hit->normal * radius, IsNear(stop, Little));
    }
    for (const Ref<SceneObject>& one : Scenes::Active().GetRoots()) DestroyNow(one);
    Step();
  }
  // There are at most 30 * 30 = 900 casts in 30 rounds. This fails if so many starts are skipped
  // or miss that little has been compared.
  EXPECT_GT(hits, 100);
}

TEST_F(Casts, AllocateNothingAfterWarmUp) {
  const Ref<BoxCollider> box = AddBox({});
  AddPost(At(0, 0, 5), 1, 3);
  const Ref<Collider> pane = AddMesh(At(-1, -1, 7), Pane()), ground = AddGround(At(0, -3, 0), {{0, 0, 4, 1}});
  std::vector<Hit> hits;
  std::vector<Ref<Collider>> found;
  float place = 0;
  // Moves, resizes and switches colliders before it casts, so the work of taking in such changes
  // is measured along with the casts.
  const auto cast = [&] {
    box->SetEnabled(true);
    box->SetSize({1, 1, 2 + place});
    box->GetTransform().SetPosition({0, 0, place += 0.1f});
    for (const Ref<Collider>& surface : {pane, ground}) surface->GetTransform().Move({0, 0, 0.1f});
    Physics::CastRay(Forward(0, 0), Far);
    Physics::CastSphere(Down(0, 0), Radius, Far);
    Physics::CastSphereThrough(hits, Forward(0, 0), Radius, Far);
    Physics::FindInSphere(found, {}, 10);
    box->SetEnabled(false);
  };
  // The first run lets the lists and inner buffers grow; the counted second run has to manage with
  // them.
  cast();
  // Box, post and pane. The ground's hill reaches only y = -2, well below the ball's path.
  EXPECT_EQ(hits.size(), 3u);
  EXPECT_EQ(found.size(), 4u);
  EXPECT_EQ(test::CountAllocations(cast), 0u);
}
}  // namespace
}  // namespace platform
