/*
 * Checks how CharacterCapsule::Move takes a character through a scene: which part of the way is
 * left after it meets something, and which flags come back. Tables of small scenes with exact
 * results come first, then long walks over slopes, stairs and a hill, where many small moves have
 * to add up. A random walk in a closed room uses Physics::FindInSphere to see that the character
 * has entered nothing. Scenes are cleared away between cases, since what stays would hinder the
 * next character.
 */
#include <cmath>
#include <functional>

#include "platform/core/random.h"
#include "platform/physics/character_capsule.h"
#include "platform/physics/ignored_layer_pairs.h"
#include "platform/physics/physics.h"
#include "platform/physics/things.h"
#include "platform/scene/scene.h"
#include "support/allocations.h"
#include "support/near.h"
#include "support/rounds.h"
#include "support/world_test.h"

namespace platform {
namespace {
using test::IsNear;
using Moves = test::WorldTest;

// A move gives back these flags joined together, or 0 if nothing hindered it.
constexpr CollisionFlags Sides = CharacterCapsule::Sides, Above = CharacterCapsule::Above,
                         Below = CharacterCapsule::Below;

// A character 2 high, with a radius of 0.5.
Ref<CharacterCapsule> AddCharacter(const Placement& placement) {
  return CreateAt(placement)->Add<CharacterCapsule>();
}
Quaternion Turned(float pitch, float yaw = 0) { return Quaternion::FromEuler({pitch, yaw, 0}); }
// Thick and wide, with its upper side through `point`.
void AddSlope(Vector3 point, float degrees) {
  // A positive angle has to rise towards +z, which takes a negative pitch. The box is 2 thick, so
  // its centre lies 1 below the point along the turned up axis.
  const Quaternion rotation = Turned(-degrees);
  AddBox({point - rotation * Vector3::Up, rotation}, {20, 2, 20});
}

TEST_F(Moves, SlideAlongWhatTheyMeet) {
  const auto box = [](Vector3 center, Vector3 size) { return [=] { AddBox({center, {}}, size); }; };
  // The points are chosen where the foot touches the slope from the start. The lower ball of the
  // capsule has its centre at y = -0.5, so at 30 degrees the point is -0.5 - 0.5 * cos 30 =
  // -0.933013 high and 0.5 * sin 30 = 0.25 ahead.
  const auto slope = [](float height, float ahead, float degrees) {
    return [=] { AddSlope({0, height, ahead}, degrees); };
  };
  // The centre is 1.5 away, half the depth of 2 plus the radius, so the wall is touched at once.
  // Its normal is (0.5, 0, -0.866), and (-2, 0, 0) goes 1 deep against it; with that part taken
  // off, (-1.5, 0, -0.866) is left.
  const auto slanted = [] { AddBox({{-0.75f, 0, 1.299038f}, Turned(0, -30)}, {20, 20, 2}); };
  // The sides are at x = 1 and z = 2 and the ceiling at 1.25, which leaves 0.5, 1.5 and 0.25 to go
  // for a radius of 0.5 and a head at 1.
  const auto corner = [] {
    AddBox(At(2, 0, 0), {2, 20, 20});
    AddBox(At(0, 0, 3), {20, 20, 2});
    AddBox(At(0, 2.25f, 0), {20, 2, 20});
  };
  const auto pastCorner = [] {
    AddBox(At(1, 0, 1.5f), {2, 20, 2});
    AddBox(At(6, 0, 0), {2, 20, 20});
  };
  // The floor's upper side is at -0.8 and the foot at -1, so the character starts 0.2 deep in it
  // and must still get along to the walls.
  const auto hall = [] {
    AddBox(At(0, 0, 3), {20, 20, 2});
    AddBox(At(0, -1.8f, 0), {20, 2, 20});
    AddBox(At(3, 0, 0), {2, 20, 20});
  };
  // The inner sides are at -0.4 and 0.4, so a character 1 wide is in both walls from the start.
  // Neither may hold it back on a way that leads no deeper.
  const auto gap = [] {
    for (const float x : {-1.4f, 1.4f}) AddBox(At(x, 0, 0), {2, 20, 20});
  };
  // Two slopes of 60 degrees touch the foot from both sides. One alone lets it slide down; between
  // the two it is held, and that counts as standing.
  const auto valley = [] {
    for (const float side : {-1, 1}) AddSlope({0, -0.75f, side * 0.433013f}, side * 60);
  };
  // The house front is at z = 9.5 and stops the character at 9, after a climb of 9 * tan 40 =
  // 7.551897.
  const auto house = [] {
    AddSlope({0, -0.883022f, 0.321394f}, 40);
    AddBox(At(0, 8.5f, 10.5f), {20, 4, 2});
  };
  const auto deadEnd = [] {
    AddSlope({0, -0.933013f, 0.25f}, 30);
    AddBox(At(0, 0, 2.5f), {20, 20, 2});
  };
  const auto ground = [](float height, float size = 20) {
    return [=] { AddGround(At(0.03f, height, 0.07f), {}, size); };
  };
  // The kerb's edge at (1, -0.8) meets the lower ball when x = 0.6. Of the 1.4 left, the part
  // along the tangent (0.6, 0.8) is 0.84, which adds (0.504, 0.672) and ends at (1.104, 0.672). On
  // a gentle slope the level part of the way is kept whole and the height follows: 1 ahead at 30
  // degrees rises by tan 30 = 0.57735, and weight alone does not slide. A steep slope stops a walk
  // uphill as a wall does and lets weight slide down.
  const struct {
    const char* what;
    std::function<void()> build;
    Vector3 way, moved;
    CollisionFlags met;
  } cases[] = {
      {"nothing", [] {}, {3, 4, 5}, {3, 4, 5}, 0},
      {"a wall at 30 degrees", slanted, {-2, 0, 0}, {-1.5f, 0, -0.866025f}, Sides},
      {"along a wall that it touches", box({1.5f, 0, 0}, {2, 20, 20}), {0, 0, 5}, {0, 0, 5}, 0},
      {"past a corner, to a wall", pastCorner, {6, 0, 1}, {4.5f, 0, 0.25f}, Sides},
      {"a corner of two walls", corner, {3, 0, 3}, {0.5f, 0, 1.5f}, Sides},
      {"a corner of three sides", corner, {3, 3, 3}, {0.5f, 0.25f, 1.5f}, Sides | Above},
      {"a low ceiling", corner, {0, 3, 0}, {0, 0.25f, 0}, Above},
      {"a kerb", box({2, -1.8f, 0}, {2, 2, 20}), {2, 0, 0}, {1.104f, 0.672f, 0}, Below},
      {"a ball", [] { AddBall(At(2, 0, 0.6f), 0.5f); }, {3, 0, 0}, {1.848f, 0, -0.864f}, Sides},
      {"somebody's head", [] { AddCharacter(At(0, -3, 0)); }, {0, -5, 0}, {0, -1, 0}, Below},
      {"a mesh", [] { AddMesh(At(-1, -1, 1.5f), Pane()); }, {0.6f, 0, 3}, {0.6f, 0, 1}, Sides},
      {"a mesh, from behind", [] { AddMesh(At(-1, -1, -1.5f), Pane()); }, {0, 0, -3}, {0, 0, -1}, Sides},

      {"flat ground", ground(-1), {3, -0.5f, 1}, {3, 0, 1}, Below},
      {"much flat ground", ground(-1, 200), {40, -20, 70}, {40, 0, 70}, Below},
      {"flat ground, in a tiny step", ground(-1), {0.001f, -0.001f, 0}, {0.001f, 0, 0}, Below},
      {"up a slope", slope(-0.933013f, 0.25f, 30), {0, 0, 1}, {0, 0.577350f, 1}, Below},
      {"down a slope", slope(-0.933013f, 0.25f, 30), {0, -1, -1}, {0, -0.577350f, -1}, Below},
      {"weight on a slope", slope(-0.933013f, 0.25f, 30), {0, -1, 0}, {}, Below},
      {"weight on a steep slope", slope(-0.75f, 0.433013f, 60), {0, -1, 0}, {0, -0.75f, -0.433013f}, Sides},
      {"weight between steep slopes", valley, {0, -1, 0}, {}, Sides | Below},
      {"up a steep slope", slope(-0.75f, 0.433013f, 60), {1, -0.1f, 1}, {1, 0, 0}, Sides},
      {"a jump up a steep slope", slope(-0.75f, 0.433013f, 60), {0, 1, 1}, {0, 1, 0}, Sides},
      {"up a slope, to a house", house, {0, 0, 10}, {0, 7.551897f, 9}, Sides | Below},
      {"up a slope, to a wall", deadEnd, {0, 0, 3}, {0, 0.577350f, 1}, Sides | Below},

      {"up a slope that holds its foot", slope(-1, 0, 30), {0, 0, 1}, {0, 0.577350f, 1}, Below},
      {"down a slope that holds its foot", slope(-1, 0, 30), {0, 0, -1}, {0, 0, -1}, 0},
      {"deeper into a box", box({1.8f, 0, 0}, {4, 20, 20}), {1, 0, 1}, {0, 0, 1}, Sides},
      {"out of a box", box({1.8f, 0, 0}, {4, 20, 20}), {-3, 0, 1}, {-3, 0, 1}, 0},
      {"deeper into a ball", [] { AddBall(At(1, 0, 0), 2); }, {1, 0, 0}, {}, Sides},
      {"out of somebody", [] { AddCharacter({}); }, {2, 0, 0}, {2, 0, 0}, 0},
      {"with its foot in the floor, to a corner", hall, {3, 0, 3}, {1.5f, 0, 1.5f}, Sides},
      {"up through ground", ground(-0.2f), {1, 3, 1}, {1, 3, 1}, 0},
      {"along ground that it is deep in", ground(-0.2f), {3, 0, 1}, {3, 0, 1}, 0},
      {"through a gap that is too narrow", gap, {0, 0, 3}, {0, 0, 3}, 0},
  };
  for (const auto& [what, build, way, moved, met] : cases) {
    SCOPED_TRACE(what);
    build();
    const Ref<CharacterCapsule> character = AddCharacter({});
    EXPECT_EQ(character->Move(way), met);
    EXPECT_THAT(character->GetTransform().GetPosition(), IsNear(moved, 1e-5f));
    for (const Ref<SceneObject>& one : Scenes::Active().GetRoots()) DestroyNow(one);
  }
}

TEST_F(Moves, PassThroughWhatIsNoHindrance) {
  constexpr int Ghosts = 9;
  const Ref<CharacterCapsule> character = AddCharacter(At(0, 0, -3));
  const Ref<BoxCollider> wall = AddBox({}, {20, 20, 1});
  // Leads from z = -3 to 3, straight through the wall's place. A wall that counts stops the
  // character in front of it and gives Sides.
  const auto meet = [&] {
    character->GetTransform().SetPosition({0, 0, -3});
    return character->Move({0, 0, 6});
  };
  EXPECT_EQ(meet(), Sides);
  wall->SetTrigger(true);
  EXPECT_EQ(meet(), 0);
  wall->SetTrigger(false);
  wall->GetOwner().SetLayer(Ghosts);
  EXPECT_EQ(meet(), Sides);
  // The character is in layer 0, so this pair takes the wall out of its way although the wall is
  // still solid.
  IgnoredLayerPairs::Set(0, Ghosts, true);
  EXPECT_EQ(meet(), 0);
  IgnoredLayerPairs::Set(0, Ghosts, false);
  const Ref<SceneObject> hand = SceneObject::Create("hand", character->GetOwner());
  wall->GetOwner().SetParent(hand, Keep::World);
  EXPECT_EQ(meet(), 0);
  EXPECT_THAT(character->GetTransform().GetPosition(), IsNear({0, 0, 3}));

  wall->GetOwner().SetParent(nullptr, Keep::World);
  character->SetEnabled(false);
  // A free way gives 0 too, so the place is compared as well: a disabled capsule stays at -3
  // instead of reaching 3.
  EXPECT_EQ(meet(), 0);
  EXPECT_EQ(character->GetTransform().GetPosition(), Vector3(0, 0, -3));
  character->SetEnabled(true);
  // A way that is not finite is refused as a whole, as is any move with a height scaled to 0.
  for (const float size : {INFINITY, NAN}) EXPECT_EQ(character->Move({0, 0, size}), 0);
  character->GetTransform().SetLocalScale({1, 0, 1});
  EXPECT_EQ(meet(), 0);
  EXPECT_EQ(character->GetTransform().GetPosition(), Vector3(0, 0, -3));
}

TEST_F(Moves, TakeTheCapsuleAsItsObjectScalesAndTurnsIt) {
  AddBox(At(5, 0, 0), {2, 20, 20});
  // Turned by 90 degrees, the capsule lies along x. Its height is 2 * 1.5 = 3, so it reaches 1.5
  // ahead and stops at 4 - 1.5 = 2.5 before the wall.
  const Ref<CharacterCapsule> lying = AddCharacter({{}, Quaternion::FromEuler({0, 0, 90}), {1, 1.5f, 0.5f}});
  EXPECT_EQ(lying->Move({9, 0, 0}), Sides);
  EXPECT_THAT(lying->GetTransform().GetPosition(), IsNear({2.5f, 0, 0}));
}

TEST_F(Moves, ClimbKerbsButNothingSteep) {
  const auto slope = [](float degrees) { return [=] { AddSlope({0, -1, 2}, degrees); }; };
  const auto stairs = [](float height, float depth) {
    return [=] {
      // Step i has its top at i * height - 1 and its front at i * depth + 1, so the stairs begin
      // at the floor's height of -1.
      for (int i = 1; i <= 20; ++i) AddBox(At(0, i * height - 11, i * depth + 11), {20, 20, 20});
    };
  };
  const auto hill = [] { AddGround(At(0, -1, 5), {{0, 0, 5, 6}}); };
  // Slopes of 44 and 46 degrees enclose the limit. Steps of 0.2 by 0.35 rise at about 30 degrees
  // and those of 0.3 by 0.27 at 48. The high stairs rise at only 22 degrees on the whole, but a
  // single step of 0.4 is too much.
  const struct {
    const char* what;
    std::function<void()> build;
    bool isClimbed;
  } cases[] = {
      {"44 degrees", slope(44), true},         {"46 degrees", slope(46), false},
      {"80 degrees", slope(80), false},        {"a steep hill", hill, false},
      {"stairs", stairs(0.2f, 0.35f), true},   {"steep stairs", stairs(0.3f, 0.27f), false},
      {"high stairs", stairs(0.4f, 1), false},
  };
  for (const auto& [what, build, isClimbed] : cases) {
    SCOPED_TRACE(what);
    AddBox(At(0, -2, 0), {40, 2, 40});
    build();
    const Ref<CharacterCapsule> character = AddCharacter({});
    float highest = 0;
    // Goes 50 ahead in all, with a little weight in each move to keep the character on the ground.
    for (int i = 0; i < 5000; ++i) {
      character->Move({0, -0.002f, 0.01f});
      // The highest place counts and not the last, as one who got up may walk off the far end and
      // fall.
      highest = std::max(highest, character->GetTransform().GetPosition().y);
    }
    // The two limits leave a gap: who climbs must get above 2, and who does not may not even get
    // above 1.
    EXPECT_EQ(highest > 2, isClimbed) << highest;
    EXPECT_EQ(highest > 1, isClimbed) << highest;
    for (const Ref<SceneObject>& one : Scenes::Active().GetRoots()) DestroyNow(one);
  }
}

TEST_F(Moves, OverAHillAreSmooth) {
  const Ref<Terrain> terrain = AddGround({}, {{0, 0, 40, 6}}, 100)->GetTerrain();
  const Ref<CharacterCapsule> character = AddCharacter({});
  Transform& transform = character->GetTransform();
  // In the first pass the way itself pulls down by 0.08 each step. In the second it is level, and
  // the test sets the character on the ground.
  for (const bool isPutDown : {false, true}) {  // on the ground, after each step
    const Vector3 way{0.1f, isPutDown ? 0 : -0.08f, 0.003f};
    // A centre at height 1 puts the foot on the level ground outside the hill.
    Vector3 place{-30, 1, 3}, step{0.1f, 0, 0.003f};
    transform.SetPosition(place);
    while (place.x < 30) {
      SCOPED_TRACE(testing::PrintToString(place));
      // Under its weight the character has to stand on the ground in every step, uphill and
      // downhill, and meet no sides.
      ASSERT_TRUE(character->Move(way) == Below || isPutDown);
      Vector3 next = transform.GetPosition();
      // The height of the centre when the lowest point of the foot is right at the ground.
      const float rest = terrain->HeightAt(next.x, next.z) + 1;
      ASSERT_GT(next.y, rest - 0.01f);  // the ground is made of triangles
      // On a slope a round foot touches beside its lowest point and so stands higher, by 0.5 / cos
      // a - 0.5: about 0.05 at 25 degrees.
      ASSERT_LT(next.y, rest + 0.06f);
      if (isPutDown) next.y = rest;
      transform.SetPosition(next);
      // Compares with the step before, so a jerk, a hop or a halt fails even where the height is
      // still within its limits.
      ASSERT_THAT(next - place, IsNear(step, 0.015f));
      step = next - place;
      place = next;
    }
  }
}

TEST_F(Moves, NeverLeaveAClosedRoomOrEnterWhatStandsThere) {
  constexpr int Walker = 9;
  constexpr float Half = 4, Little = 0.001f;
  const Ref<SceneObject> room = CreateAt({});
  AddBox(At(0, 1, 2), {1, 2, 1});
  AddBox({{2, 0, 0}, Quaternion::FromEuler({20, 30, 40})}, {2, 1, 3});
  AddBall(At(-2, -3, -2), 1.5f);
  AddPost({{-2, 0, 2}, Quaternion::FromEuler({30, 0, 30})}, 0.4f, 5);
  AddMesh({{0, -3, -3}, Quaternion::FromEuler({70, 20, 0}), {2, 2, 1}}, Pane());
  // The boxes are 2 thick with centres 5 away, so their inner sides are at 4. The room's ends
  // along z are meshes without any thickness, which a long move could jump across if it looked
  // only at its end.
  for (const float side : {-Half - 1, Half + 1}) {
    AddBox(At(side, 0, 0), {2, 20, 20});
    AddBox(At(0, side, 0), {20, 2, 20});
    AddMesh({{-9, -9, side < 0 ? -Half : Half}, {}, {9, 9, 1}}, Pane());
  }
  // With all things under one parent, a single placement shifts and tilts the whole room. The
  // character is added later and stays upright.
  for (const Ref<SceneObject>& one : Scenes::Active().GetRoots()) {
    if (one != room) one->SetParent(room, Keep::Local);
  }
  // At 700 neighbouring floats are about 0.00006 apart, much coarser than near the origin.
  room->GetTransform().SetLocalPlacement({{300, 20, -700}, Quaternion::FromEuler({3, 17, 0})});
  const Ref<CharacterCapsule> character = AddCharacter({{300, 20, -700}, {}});
  character->GetOwner().SetLayer(Walker);

  Random random(7);
  std::vector<Ref<Collider>> found;
  for (int round = 0; round < test::Rounds("MOVE_ROUNDS", 300); ++round) {
    const auto part = [&] { return random.Float(-1, 1); };
    // The power spreads the size of the ways from 0.001 to about 5, from a creep to more than the
    // room's half width.
    const Vector3 way = Vector3{part(), part(), part()} * std::pow(10.0f, random.Float(-3, 0.7f));
    for (int i = 0; i < 10; ++i) {
      // Ten times the same way presses on against whatever it has met.
      character->Move(way);
      const Vector3 place = character->GetTransform().GetPosition();
      // Five balls along the capsule's axis stand for its body. They are smaller by Little, as
      // touching is allowed, and the mask keeps the character from finding itself.
      for (const float height : {-0.5f, -0.25f, 0.0f, 0.25f, 0.5f}) {
        Physics::FindInSphere(found, place + Vector3::Up * height, 0.5f - Little, ~Layers::Bit(Walker));
        ASSERT_THAT(found, testing::IsEmpty()) << "round " << round << ", " << i;
      }
      // 4 * 1.8 = 7.2 is a little more than the 6.93 from the middle of the room to a corner, so a
      // character that got out is noticed even where nothing overlaps it.
      ASSERT_THAT(place, IsNear({300, 20, -700}, Half * 1.8f));
    }
  }
}

// Where places are coarse, each step may round it into the wall.
TEST_F(Moves, AgainstAWallDoNotCreepIn) {
  const Quaternion rotation = Turned(0, 17);
  // Floats near 7000 are about 0.0005 apart, a sixth of the 0.003 that each move goes along z.
  const Vector3 start{3000, 0, -7000};
  // The wall's face is 0.5 ahead of the start, so the character touches it from the first move on.
  AddBox({start + rotation * Vector3{0, 0, 1.5f}, rotation}, {99, 9, 2});
  const Ref<CharacterCapsule> character = AddCharacter({start, {}});
  // Each move presses about 0.005 into the wall, 25 in all. The slide along it comes to about 29,
  // within the wall's half width of 49.5.
  for (int i = 0; i < 5000; ++i) character->Move({0.007f, 0, 0.003f});
  const Vector3 moved = character->GetTransform().GetPosition() - start;
  // Turned back into the wall's own measures, z is the depth into it. After 5000 moves the
  // roundings may add up to no more than 0.003.
  EXPECT_THAT((Inverse(rotation) * moved).z, testing::FloatNear(0, 0.003f));
}

TEST_F(Moves, AllocateNothingAfterWarmUp) {
  AddGround(At(0, -1, 0), {{0, 0, 4, 1}});
  AddBox(At(3, 0, 0), {1, 9, 9});
  const Ref<CharacterCapsule> character = AddCharacter(At(0, 1, 0));
  // Starts on top of the hill and ends at the wall, so one move deals with both the ground and a
  // box.
  const auto move = [&] {
    character->GetTransform().SetPosition({0, 1, 0});
    character->Move({3, -1, 1});
  };
  move();
  // The run before has let the buffers grow, and going back to the same start gives the counted
  // run the same work.
  EXPECT_EQ(test::CountAllocations(move), 0u);
}
}  // namespace
}  // namespace platform
