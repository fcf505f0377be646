/*
 * Steps a small world and compares what trigger hooks report with what should have been heard.
 * Ears on the objects append a line to a shared log, and a test takes the log after a step, which
 * also empties it. Tables cover pairs of forms and ways to part and meet again. Two random tests
 * compare the result with a slower reckoning of their own: nearest points found by turns, and a
 * check of all pairs of balls. The last test counts allocations and uses a silent component
 * instead of an ear.
 */
#include <set>

#include "platform/core/random.h"
#include "platform/physics/capsule_collider.h"
#include "platform/physics/ignored_layer_pairs.h"
#include "platform/physics/things.h"
#include "platform/physics/touching.h"
#include "platform/scene/scene.h"
#include "support/allocations.h"
#include "support/rounds.h"
#include "support/world_test.h"

namespace platform {
namespace {
using testing::ElementsAre, testing::IsEmpty, testing::UnorderedElementsAre;

// All ears share this log, so the order of its lines is the order in which the hooks ran, across
// objects.
std::vector<std::string> heard;

// Writes down what it hears: "gate + walker", and when that has left, "gate - walker".
class Ear : public Component {
 public:
  // Runs after the line is written and the collider is noted, so it may destroy either side
  // without losing the record.
  std::function<void(Collider& other)> onEnter;
  // Holds duplicates on purpose: an ear hears for all colliders of its object, so an owner with
  // two colliders can enter the same other collider twice.
  std::multiset<uint64_t> inside;

 private:
  void OnTriggerEnter(Collider& other) override {
    heard.push_back(GetOwner().GetName() + " + " + other.GetOwner().GetName());
    inside.insert(Ref(other).Id());
    if (onEnter) onEnter(other);
  }
  void OnTriggerExit(Ref<Collider> other) override {
    heard.push_back(GetOwner().GetName() + " - " + (other ? other->GetOwner().GetName() : "gone"));
    // The id is looked up even when the collider is gone, so a reference must keep its id after
    // its object has been destroyed.
    const auto known = inside.find(other.Id());
    // A failed assertion returns from the hook here, before an end iterator could reach erase.
    ASSERT_NE(known, inside.end()) << heard.back();
    // Erasing by iterator takes out a single entry; erasing by id would drop the duplicates too.
    inside.erase(known);
  }
};

class Triggers : public test::WorldTest {
 protected:
  // The log outlives the fixture, so lines from tests that only call Step() must not reach the
  // next test.
  ~Triggers() override { heard.clear(); }

  static std::vector<std::string> StepAndListen() {
    Step();
    // Hands over the lines and leaves the log empty, so lines already taken are not seen again
    // after the next step.
    return std::exchange(heard, {});
  }
};

Ref<SceneObject> Create(std::string_view name, Vector3 place = {}, Quaternion turn = {}) {
  const Ref<SceneObject> object = SceneObject::Create(name);
  object->GetTransform().SetLocalPlacement({place, turn});
  object->Add<Ear>();
  return object;
}
Ref<SceneObject> CreateBall(std::string_view name, Vector3 place = {}, bool isTrigger = false) {
  const Ref<SceneObject> object = Create(name, place);
  object->Add<SphereCollider>()->SetTrigger(isTrigger);
  return object;
}

// These lambdas capture nothing, so they convert to plain function pointers and can stand in a
// table of cases.
constexpr void (*Box)(SceneObject&) = [](SceneObject& object) { object.Add<BoxCollider>(); };
constexpr void (*Ball)(SceneObject&) = [](SceneObject& object) { object.Add<SphereCollider>(); };
constexpr void (*Post)(SceneObject&) = [](SceneObject& object) {
  object.Add<CapsuleCollider>()->SetHeight(4);
};
constexpr void (*Wall)(SceneObject&) = [](SceneObject& object) {
  Geometry pane = Pane();
  pane.triangles.push_back({1, 1, 1});  // without an area
  object.Add<MeshCollider>()->SetMesh(Mesh::Create("pane", pane));
};
constexpr void (*Ground)(SceneObject&) = [](SceneObject& object) {
  const auto terrain = object.Add<Terrain>();
  terrain->SetSize({20, 20});
  object.Add<TerrainCollider>()->SetTerrain(terrain);
};

// The second comes nearer to the first along the way from `side` until they touch, `distance` away from it.
TEST_F(Triggers, NoticeAnyTwoFormsThatJustTouch) {
  const Quaternion level,
      aside = Quaternion::FromEuler({0, 45, 0}), rolled = Quaternion::FromEuler({0, 0, 45}),
      lying = Quaternion::FromEuler({90, 0, 0}), across = Quaternion::FromEuler({0, 90, 0});
  const Vector3 right = Vector3::Right, up = Vector3::Up;
  // Some of the distances: the ball at an edge is 0.8 up, 0.3 above the box's top, so it touches
  // when sqrt(0.5² - 0.3²) = 0.4 beside the edge, 0.5 + 0.4 = 0.9 in all. A box turned by 45
  // degrees reaches sqrt(0.5) = 0.7071, which with a post's radius of 0.5 gives 1.2071, and with
  // the pane's edge at x = 2 gives 2.7071. A post of height 4 reaches 2 from its middle, caps
  // included, so its end meets another's side at 2.5.
  const struct {
    const char* what;
    void (*first)(SceneObject&);
    Quaternion turn;
    void (*second)(SceneObject&);
    Quaternion otherTurn;
    Vector3 start, way;
    float distance;
  } cases[] = {
      {"balls", Ball, level, Ball, level, {}, right, 1},
      {"posts that cross", Post, level, Post, lying, {}, right, 1},
      {"posts end to side", Post, level, Post, lying, {0, 1, 0}, Vector3::Forward, 2.5f},
      {"ball at an edge", Box, level, Ball, level, {0, 0.8f, 0}, right, 0.9f},
      {"post at an edge", Box, aside, Post, level, {}, right, 1.2071068f},
      {"boxes side by side", Box, level, Box, level, {0, 0.9f, 0}, right, 1},
      {"boxes edge to edge", Box, aside, Box, rolled, {}, right, 1.4142136f},
      {"box and mesh", Wall, level, Box, aside, {0, 1, 0}, right, 2.7071068f},
      {"post and mesh", Wall, level, Post, lying, {0, 1, 0}, right, 2.5f},
      {"meshes", Wall, level, Wall, across, {0, 1, 1}, right, 2},
      {"meshes in one plane", Wall, rolled, Wall, rolled, {0, 0.5f, 0}, right, 2.3284271f},
      {"ground and ball", Ground, level, Ball, level, {1, 0, 2}, up, 0.5f},
      {"ground and box", Ground, level, Box, rolled, {1, 0, 2}, up, 0.7071068f},
  };
  for (const auto& [what, first, turn, second, otherTurn, start, way, distance] : cases) {
    SCOPED_TRACE(what);
    constexpr float Little = 0.001f;
    // The second object starts 50 units off, so the first step finds no contact.
    const Ref<SceneObject> one = Create("one", {}, turn),
                           other = Create("other", start + way * 50, otherTurn);
    first(*one);
    second(*other);
    other->Get<Collider>()->SetTrigger(true);
    EXPECT_THAT(StepAndListen(), IsEmpty());
    // Start and way are captured by name because lambdas could not capture structured bindings
    // before C++20.
    const auto place = [&, start = start, way = way](float gap) {
      other->GetTransform().SetPosition(start + way * gap);
      return StepAndListen();
    };
    EXPECT_THAT(place(distance + Little), IsEmpty());
    // The object created first is told first, which is why the order is checked and not just the
    // contents.
    EXPECT_THAT(place(distance - Little), ElementsAre("one + other", "other + one"));
    // Coming deeper into a contact that already exists is no news.
    EXPECT_THAT(place(distance / 2), IsEmpty());
    // Now the first object moves instead. For the balls the second stands at 0.5, so moving the
    // first to -0.501 makes a gap of 1.001, just too wide, and -0.499 below makes it 0.999.
    one->GetTransform().SetPosition(way * (-distance / 2 - Little));
    EXPECT_THAT(StepAndListen(), ElementsAre("one - other", "other - one"));
    one->GetTransform().SetPosition(way * (-distance / 2 + Little));
    EXPECT_THAT(StepAndListen(), ElementsAre("one + other", "other + one"));
    DestroyNow(one);
    DestroyNow(other);
    // Takes whatever the removal of both objects causes to be said, so that the next case starts
    // with an empty log.
    StepAndListen();
  }
}

// Nearest points found by turns come as near as two convex bodies are.
TEST_F(Triggers, TellAnyTwoConvexBodiesApart) {
  // A fixed seed repeats the same bodies in the same order, so a failing round number can be found
  // again.
  Random random(7);
  const auto point = [&](float most) {
    return Vector3{random.Float(-most, most), random.Float(-most, most), random.Float(-most, most)};
  };
  const auto makeMatrix = [&](float reach) {
    // The scale lies between 0.2 and 2.2 on x and y and between -2.2 and -0.2 on z: it mirrors but
    // never flattens a body.
    return Matrix::Compose(point(reach), Quaternion::FromEuler(point(180)),
                           point(1) + Vector3{1.2f, 1.2f, -1.2f});
  };
  // The search by turns needs convex bodies, and a single triangle is one.
  const Ref<Mesh> triangle = Mesh::Create("triangle", {Pane().vertices, {{0, 1, 3}}});
  const auto makeSolid = [&] {
    const Form forms[] = {BallForm{point(1), random.Float(0, 1)},
                          PostForm{point(1), random.Float(0, 1), random.Float(0, 4)},
                          BoxForm{point(1), point(3)}, MeshForm{triangle}};
    // Int leaves out its upper bound, so this picks index 0 to 3. Multiplying two matrices with
    // uneven scales and turns can shear a form, as a turned child under a stretched parent would
    // be.
    return *MakeSolid(forms[random.Int(0, 4)], makeMatrix(1) * makeMatrix(1));
  };
  const auto nearest = [](const Solid& solid, const Vector3d& to) {
    return *std::visit([&](const auto& one) { return one.FindTouched(to, 1000); }, solid);
  };
  int touching = 0;
  const int rounds = test::Rounds("TOUCH_ROUNDS", 1000);
  for (int round = 0; round < rounds; ++round) {
    const Solid one = makeSolid(), other = makeSolid();
    const bool areTouching = AreTouching(one, other);
    EXPECT_EQ(AreTouching(other, one), areTouching) << round;
    // The tolerance works against the answer under test. Bodies said to touch need only come
    // within 0.01, because the search can close in slowly; bodies said to be apart must stay more
    // than 1e-9 away.
    const double little = areTouching ? 0.01 : 1e-9;
    Vector3d place = nearest(one, {}), otherPlace = nearest(other, place);
    // A wrong "touching" uses up the million turns and fails below; a wrong "apart" can be caught
    // when the points meet within the 1000 turns.
    for (int turns = areTouching ? 1'000'000 : 1000; turns > 0; --turns) {
      if (Length(place - otherPlace) <= little) break;
      place = nearest(one, otherPlace);
      otherPlace = nearest(other, place);
    }
    EXPECT_EQ(Length(place - otherPlace) <= little, areTouching) << round;
    touching += areTouching;
  }
  // Guards against random bodies that nearly all touch or nearly all miss, which would test one
  // answer only: of 1000 rounds, more than 200 and fewer than 800 must touch.
  EXPECT_TRUE(touching > rounds / 5 && touching < rounds * 4 / 5) << touching;
}

TEST_F(Triggers, NoticeWhoComesAndGoesHoweverItHappens) {
  using Change = void (*)(SceneObject & gate, SceneObject & walker);
  // The gate reaches 1 from its middle and the walker's radius is 0.5, so they touch up to a
  // distance of 1.5.
  constexpr Vector3 Edge{1.2f, 0, 0};  // of the gate
  const struct {
    const char* what;
    // The two changes must undo each other, because the cases share one gate and one walker and
    // run one after another.
    Change leave, comeBack;
  } cases[] = {
      {"he walks",
       [](SceneObject&, SceneObject& walker) {
         // 1.6 is just beyond the 1.5 at which they still touch.
         walker.GetTransform().SetPosition({1.6f, 0, 0});
       },
       [](SceneObject&, SceneObject& walker) { walker.GetTransform().SetPosition(Edge); }},
      {"the gate moves",
       [](SceneObject& gate, SceneObject&) {
         // The gate now ends at x = 0, while the walker begins at 1.2 - 0.5 = 0.7.
         gate.GetTransform().SetPosition({-1, 0, 0});
       },
       [](SceneObject& gate, SceneObject&) { gate.GetTransform().SetPosition({}); }},
      {"a body is off", [](SceneObject&, SceneObject& walker) { walker.Get<Collider>()->SetEnabled(false); },
       [](SceneObject&, SceneObject& walker) { walker.Get<Collider>()->SetEnabled(true); }},
      {"he is inactive", [](SceneObject&, SceneObject& walker) { walker.SetActive(false); },
       [](SceneObject&, SceneObject& walker) { walker.SetActive(true); }},
      {"another size",
       [](SceneObject& gate, SceneObject&) {
         // The smaller gate ends at 0.5, short of the walker's 0.7.
         gate.Get<BoxCollider>()->SetSize({1, 1, 1});
       },
       [](SceneObject& gate, SceneObject&) {
         gate.Get<BoxCollider>()->SetSize({2, 2, 2});
       }},
      {"another layer", [](SceneObject&, SceneObject& walker) { walker.SetLayer(9); },
       [](SceneObject&, SceneObject& walker) { walker.SetLayer(0); }},
      {"ignored layers", [](SceneObject&, SceneObject&) { IgnoredLayerPairs::Set(0, 0, true); },
       [](SceneObject&, SceneObject&) { IgnoredLayerPairs::Set(0, 0, false); }},
      {"no trigger", [](SceneObject& gate, SceneObject&) { gate.Get<Collider>()->SetTrigger(false); },
       [](SceneObject& gate, SceneObject&) { gate.Get<Collider>()->SetTrigger(true); }},
      {"he belongs to the gate",
       [](SceneObject& gate, SceneObject& walker) { walker.SetParent(gate, Keep::World); },
       [](SceneObject&, SceneObject& walker) { walker.SetParent(nullptr, Keep::World); }},
  };
  // Needed by the case of another layer: without this pair, moving the walker to layer 9 would not
  // end the contact.
  IgnoredLayerPairs::Set(0, 9, true);
  const Ref<SceneObject> gate = Create("gate");
  const auto box = gate->Add<BoxCollider>();
  box->SetSize({2, 2, 2});
  box->SetTrigger(true);
  const Ref<SceneObject> walker = CreateBall("walker", Edge);
  gate->Get<Ear>()->SetEnabled(false);  // a disabled ear hears all the same
  EXPECT_THAT(StepAndListen(), ElementsAre("gate + walker", "walker + gate"));
  for (const auto& [what, leave, comeBack] : cases) {
    SCOPED_TRACE(what);
    leave(*gate, *walker);
    // Leaving and coming back between two steps cancels out, since only the state at the step is
    // compared with the one before.
    comeBack(*gate, *walker);
    EXPECT_THAT(StepAndListen(), IsEmpty());  // the walker was never away
    leave(*gate, *walker);
    // A change does not call hooks by itself; they wait for the step.
    EXPECT_THAT(heard, IsEmpty());
    EXPECT_THAT(StepAndListen(), ElementsAre("gate - walker", "walker - gate"));
    EXPECT_THAT(StepAndListen(), IsEmpty());
    comeBack(*gate, *walker);
    EXPECT_THAT(StepAndListen(), ElementsAre("gate + walker", "walker + gate"));
    EXPECT_THAT(StepAndListen(), IsEmpty());
  }
  Destroy(walker->Get<Collider>());
  // The gate gets an empty reference for the destroyed collider. The walker's object and ear live
  // on, so he hears about the gate, whose collider still exists.
  EXPECT_THAT(StepAndListen(), ElementsAre("gate - gone", "walker - gate"));
  walker->Add<SphereCollider>();
  StepAndListen();
  Destroy(walker);
  // This time the walker's ear went with him, so just the gate is left to hear.
  EXPECT_THAT(StepAndListen(), ElementsAre("gate - gone"));
}

TEST_F(Triggers, PassOverWhatBelongsTogetherAndScenery) {
  // Bodies that overlap without a trigger among them stay silent, also when one has two colliders.
  CreateBall("body")->Add<SphereCollider>();
  CreateBall("body");

  const Ref<SceneObject> owner = CreateBall("owner", {10, 0, 0}), hand = Create("hand"),
                         weapon = CreateBall("weapon", {}, true), shield = CreateBall("shield", {}, true);
  weapon->Add<SphereCollider>();
  // Keeping the local placement moves hand, weapon and shield from the origin, where the bodies
  // are, to the owner at x = 10 before the first step.
  hand->SetParent(owner, Keep::Local);
  weapon->SetParent(hand, Keep::Local);
  shield->SetParent(owner, Keep::Local);

  const Ref<SceneObject> area = CreateBall("area", {20, 0, 0}, true), rock = CreateBall("rock", {20, 0, 0});
  // Two static objects are not reported to each other, though the area is a trigger in the same
  // place as the rock.
  area->isStatic = rock->isStatic = true;
  // The weapon has two colliders, so it meets the shield twice and both sides speak twice. Neither
  // is above the other in the hierarchy, so they count as strangers, while the owner overlaps both
  // and is passed over as their ancestor.
  EXPECT_THAT(StepAndListen(), UnorderedElementsAre("weapon + shield", "shield + weapon", "weapon + shield",
                                                    "shield + weapon"));
  // Moving the owner carries the whole family along, so the contacts hold and nothing is said.
  owner->GetTransform().SetPosition({11, 0, 0});
  EXPECT_THAT(StepAndListen(), IsEmpty());
  CreateBall("walker", {20, 0, 0});
  // One moving partner is enough for the static area to notice. The rock stays silent because
  // neither it nor the walker is a trigger.
  EXPECT_THAT(StepAndListen(), ElementsAre("area + walker", "walker + area"));
}

TEST_F(Triggers, KnowAllBeforeTheFirstHookRuns) {
  const Ref<SceneObject> trap = CreateBall("trap", {}, true), next = CreateBall("next", {}, true),
                         far = CreateBall("far", {9, 0, 0}, true);
  // Keeps the three triggers from hearing each other, as trap and next lie in the same place; a
  // thief on layer 0 is still heard.
  IgnoredLayerPairs::Set(1, 1, true);
  for (const Ref<SceneObject>& one : {trap, next, far}) one->SetLayer(1);
  EXPECT_THAT(StepAndListen(), IsEmpty());

  // An object that is destroyed in between is no news for the others, now or later.
  trap->Get<Ear>()->onEnter = [](Collider& other) { Destroy(other.GetOwner()); };
  CreateBall("thief");
  // The thief touches next as well, but the trap's hook destroys him first, so neither his ear nor
  // next is told.
  EXPECT_THAT(StepAndListen(), ElementsAre("trap + thief"));
  // Next never heard him come, so it does not hear him go either.
  EXPECT_THAT(StepAndListen(), ElementsAre("trap - gone"));

  // What is moved, switched off or added shows in the next frame.
  trap->Get<Ear>()->onEnter = [&](Collider& other) {
    other.GetTransform().SetPosition({9, 0, 0});
    trap->SetActive(false);
    CreateBall("guard", {9, 0, 0});
  };
  CreateBall("thief");
  // The contacts were gathered before the hooks ran, so all four lines appear although the first
  // hook moves the thief away and switches the trap off.
  EXPECT_THAT(StepAndListen(), ElementsAre("trap + thief", "thief + trap", "next + thief", "thief + next"));
  // Partings are told before meetings, and the inactive trap still hears its own. Thief and guard
  // overlap at x = 9 without a word, since neither is a trigger.
  EXPECT_THAT(StepAndListen(), ElementsAre("trap - thief", "thief - trap", "next - thief", "thief - next",
                                           "far + thief", "thief + far", "far + guard", "guard + far"));

  // An object that ends itself is still felt.
  const Ref<SceneObject> arrow = CreateBall("arrow", {20, 0, 0}, true);
  arrow->Get<Ear>()->onEnter = [&](Collider&) { DestroyNow(arrow); };
  // This second ear would write another line, but the first one's hook has ended the arrow by
  // then.
  arrow->Add<Ear>();
  CreateBall("target", {20, 0, 0});
  EXPECT_THAT(StepAndListen(), ElementsAre("arrow + target", "target + arrow"));
  EXPECT_THAT(StepAndListen(), ElementsAre("target - gone"));
}

TEST_F(Triggers, AgreeWithATestOfAllPairs) {
  Random random(11);
  // Twenty balls in a flat square of 6 by 6 meet and part often.
  const auto anywhere = [&] { return Vector3{random.Float(0, 6), random.Float(0, 6), 0}; };
  std::vector<Ref<SceneObject>> balls(20);
  IgnoredLayerPairs::Set(0, 1, true);
  for (int frame = 0; frame < test::Rounds("TRIGGER_FRAMES", 1000); ++frame) {
    for (int change = random.Int(0, 6); change > 0; --change) {
      Ref<SceneObject>& ball = balls[random.Int(0, 20)];
      // An empty slot gets a new ball when it is drawn, so destroyed balls are replaced over time.
      if (!ball) ball = CreateBall("ball", anywhere(), random.Int(0, 2) == 0);
      const Ref<SphereCollider> collider = ball->Get<SphereCollider>();
      switch (random.Int(0, 8)) {
        case 0: Destroy(ball); break;
        case 1: collider->SetEnabled(random.Int(0, 2)); break;
        case 2: collider->SetTrigger(random.Int(0, 2)); break;
        case 3: collider->SetRadius(random.Float(0, 2)); break;
        case 4: ball->SetLayer(random.Int(0, 3)); break;
        // Covers 5, 6 and 7, so a move is drawn three times in eight.
        default: ball->GetTransform().SetPosition(anywhere());
      }
    }
    // Several changes may have hit one ball by now; a single step has to settle them all.
    Step();
    for (const Ref<SceneObject>& one : balls) {
      if (!one) continue;
      const Ref<SphereCollider> collider = one->Get<SphereCollider>();
      // Worked out from scratch for this frame, while the ear's own set has grown from enters and
      // exits since the ball was made. A lost or doubled report therefore stays visible in later
      // frames.
      std::multiset<uint64_t> touched;
      for (const Ref<SceneObject>& another : balls) {
        const Ref<SphereCollider> other = another ? another->Get<SphereCollider>() : nullptr;
        if (!other || other == collider || !other->IsRunning() || !collider->IsRunning()) continue;
        if (!other->IsTrigger() && !collider->IsTrigger()) continue;
        // Layers go from 0 to 2, so a sum of 1 means just the ignored pair of 0 and 1.
        if (one->GetLayer() + another->GetLayer() == 1) continue;
        const float gap = Length(one->GetTransform().GetPosition() - another->GetTransform().GetPosition());
        // Balls that touch exactly count as touching.
        if (gap <= collider->GetRadius() + other->GetRadius()) touched.insert(other.Id());
      }
      ASSERT_EQ(one->Get<Ear>()->inside, touched) << "frame " << frame;
    }
  }
}

// Counts without writing anything down, because an ear's strings would themselves allocate.
class Counter : public Component {
 public:
  int count = 0;

 private:
  void OnTriggerEnter(Collider&) override { ++count; }
};

TEST_F(Triggers, AllocateNothingForACrowdOnTheMove) {
  constexpr int Row = 10;
  const Ref<Counter> counter = SceneObject::Create("hall")->Add<Counter>();
  counter->GetOwner().Add<BoxCollider>()->SetTrigger(true);
  std::vector<Ref<SceneObject>> walkers;
  for (int i = 0; i < Row * Row; ++i) {
    // A grid with 2 units between neighbours: i = 23 stands at x = 6, z = 4.
    const Vector3 place{i % Row * 2.f, 0, static_cast<float>(i / Row * 2)};
    const Ref<SceneObject> area = SceneObject::Create("area"), walker = SceneObject::Create("walker");
    area->GetTransform().SetPosition(place);
    area->Add<BoxCollider>()->SetTrigger(true);
    walker->GetTransform().SetPosition(place);
    walker->Add<CapsuleCollider>();
    walkers.push_back(walker);
  }
  const auto walk = [&] {
    // Three units out and three back, so a round ends where it began and the next one repeats the
    // same contacts.
    for (const float way : {1, 1, 1, -1, -1, -1}) {
      for (const Ref<SceneObject>& walker : walkers) walker->GetTransform().Move({way, 0, 0});
      Step();
    }
  };
  // The first round lets storage grow to the size the crowd needs; the second, identical one is
  // measured.
  walk();
  const int count = counter->count;
  EXPECT_EQ(test::CountAllocations(walk), 0u);
  // Shows that contacts did begin in the measured round, without which zero allocations would
  // prove nothing.
  EXPECT_GT(counter->count, count);
}
}  // namespace
}  // namespace platform
