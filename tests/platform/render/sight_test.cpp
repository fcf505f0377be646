/*
 * Checks when renderers come into view and leave it, and who is told. A Witness or a Watcher
 * beside a renderer tells a short word in its hook, and StepAndTake runs one frame and returns the
 * words in their order. A test changes something between two frames and compares what was told.
 * Other tests look at the bounds that decide about sight, for plain meshes, skins and particles,
 * and at the memory that the bookkeeping takes.
 */
#include <cmath>

#include "platform/render/camera.h"
#include "platform/render/mesh_renderer.h"
#include "platform/render/particle_renderer.h"
#include "platform/render/render_texture.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "platform/scene/cube.h"
#include "platform/scene/teller.h"
#include "support/allocations.h"
#include "support/near.h"

namespace platform {
namespace {
using test::IsNear;

// Tells "name+" when a renderer beside it comes into view, and "name-" when one leaves it.
struct Witness : Component {
  void OnBecameVisible() override { Hear("+"); }
  void OnBecameInvisible() override { Hear("-"); }

  std::function<void()> once;
  bool isQuiet = false;

 private:
  void Hear(const char* sign) {
    if (!isQuiet) test::SceneTest::Tell(GetOwner().GetName() + sign);
    // The action is taken out before it runs, so it runs a single time even if it throws or causes
    // another hook.
    if (const auto action = std::exchange(once, {})) action();
  }
};

// Tells "name!" in each frame in which a camera sees a renderer beside it.
struct Watcher : Component {
  void OnSeen() override { test::SceneTest::Tell(GetOwner().GetName() + "!"); }
};

// The camera looks forward from the origin. At a distance of 1 it sees 0.577 up and down, and 1.026 to the
// sides.
struct Sights : test::SceneTest {
  // A cube of a metre on each side.
  static Ref<Witness> Put(std::string_view name, Vector3 place = {0, 0, 5}) {
    const Ref<SceneObject> cube = CreateCube(name);
    cube->GetTransform().SetPosition(place);
    return cube->Add<Witness>();
  }
  static Ref<Camera> AddCamera() { return SceneObject::Create("camera")->Add<Camera>(); }
};

TEST_F(Sights, FollowEachChangeOnceAFrame) {
  // Static, so that the cases below can call it without a capture, which a plain function pointer
  // doesn't allow.
  static const auto moveTo = [](Renderer& cube, Vector3 place) { cube.GetTransform().SetPosition(place); };
  const struct {
    const char* name;
    void (*change)(Camera& camera, Renderer& cube);
    bool isSeen;
  } cases[] = {
      {"nothing", [](Camera&, Renderer&) {}, true},
      {"an edge on the right",
       [](Camera&, Renderer& cube) {
         // The far side of the cube decides, since the view widens with distance. At 5.5 it
         // reaches 5.5 * 1.026 = 5.64 to the side. The cube begins at 6.1 - 0.5 = 5.6, which is
         // inside, but in the next case at 5.7, which is outside.
         moveTo(cube, {6.1f, 0, 5});
       },
       true},
      {"farther right",
       [](Camera&, Renderer& cube) {
         moveTo(cube, {6.2f, 0, 5});
       },
       false},
      {"an edge below",
       [](Camera&, Renderer& cube) {
         // The view reaches 5.5 * 0.577 = 3.17 down at the far side. The top of the cube lies at
         // -3.1 here, and at -3.2 in the next case.
         moveTo(cube, {0, -3.6f, 5});
       },
       true},
      {"farther down",
       [](Camera&, Renderer& cube) {
         moveTo(cube, {0, -3.7f, 5});
       },
       false},
      {"behind",
       [](Camera&, Renderer& cube) {
         moveTo(cube, {0, 0, -5});
       },
       false},
      {"beyond",
       [](Camera&, Renderer& cube) {
         moveTo(cube, {0, 0, 1001});
       },
       false},
      {"nowhere",
       [](Camera&, Renderer& cube) {
         // A place that isn't a number must count as out of view, though each comparison with it
         // is false.
         moveTo(cube, {NAN, 0, 5});
       },
       false},
      {"large",
       [](Camera&, Renderer& cube) {
         // The centre is behind the camera, but a length of 12 brings the front to -5 + 6 = 1.
         cube.GetTransform().SetLocalPlacement({{0, 0, -5}, {}, {1, 1, 12}});
       },
       true},
      {"turned camera",
       [](Camera& camera, Renderer&) {
         camera.GetTransform().SetForward({1, 0, 0});
       },
       false},
      {"parent",
       [](Camera&, Renderer& cube) {
         const Ref<SceneObject> parent = SceneObject::Create("parent");
         cube.GetOwner().SetParent(parent, Keep::Local);
         // The cube's own local place doesn't change, so the move has to be noticed through its
         // parent.
         parent->GetTransform().SetPosition({0, 9, 0});
       },
       false},
      {"another layer",
       [](Camera& camera, Renderer& cube) {
         cube.GetOwner().SetLayer(3);
         camera.layers = ~Layers::Bit(3);
       },
       false},
      {"moved while nobody saw its layer",
       [](Camera& camera, Renderer& cube) {
         camera.layers = 0;
         moveTo(cube, {0, 9, 5});
         // In this frame the cube leaves the view, and its word waits until the next StepAndTake.
         // When the layers return, the new place must count, not the one from before.
         Step();
         camera.layers = Layers::All;
       },
       false},
      {"disabled renderer", [](Camera&, Renderer& cube) { cube.SetEnabled(false); }, false},
      {"inactive object", [](Camera&, Renderer& cube) { cube.GetOwner().SetActive(false); }, false},
      {"destroyed renderer", [](Camera&, Renderer& cube) { Destroy(cube); }, false},
      {"disabled camera", [](Camera& camera, Renderer&) { camera.SetEnabled(false); }, false},
      {"destroyed camera", [](Camera& camera, Renderer&) { Destroy(camera); }, false},
      {"camera without an angle", [](Camera& camera, Renderer&) { camera.fieldOfView = 0; }, false},
      {"orthographic",
       [](Camera& camera, Renderer& cube) {
         camera.isOrthographic = true;
         // The cube begins at 5.4 - 0.5 = 4.9, where the view with an angle would have ended at
         // 3.17.
         moveTo(cube, {0, 5.4f, 5});
       },
       true},
      {"a second camera, with a target",
       [](Camera& camera, Renderer&) {
         SceneObject::Create("mirror")->Add<Camera>()->target = RenderTexture::Create(1, 1);
         camera.SetEnabled(false);
       },
       true},
  };
  for (const auto& [name, change, isSeen] : cases) {
    SCOPED_TRACE(name);
    const Ref<Camera> camera = AddCamera();
    const Ref<Renderer> cube = Put("cube")->GetOwner().Get<Renderer>();
    EXPECT_FALSE(cube->IsVisible());
    EXPECT_EQ(StepAndTake(), "cube+");
    change(*camera, *cube);
    EXPECT_EQ(StepAndTake(), isSeen ? "" : "cube-");
    // The reference is empty once the renderer is destroyed, so it is tested before it is used.
    EXPECT_EQ(cube && cube->IsVisible(), isSeen);
    if (!isSeen) Destroy(cube);  // nobody misses it
    EXPECT_EQ(StepAndTake(), "");
    // Each case needs an empty scene, or the cameras and cubes of earlier cases would be seen and
    // heard as well.
    for (const Ref<SceneObject>& root : Scenes::Active().GetRoots()) DestroyNow(root);
  }
}

// The whole story of five frames, which hooks change as they go.
TEST_F(Sights, AreToldOnceWhateverTheHooksDo) {
  AddCamera();
  const Ref<Witness> a = Put("a"), b = Put("b"), c = Put("c"), d = Put("d");
  const Ref<Witness> second = a->GetOwner().Add<Witness>();
  d->GetOwner().Add<MeshRenderer>();
  a->once = [&] {
    EXPECT_TRUE(d->GetOwner().Get<Renderer>()->IsVisible());  // all is known before the first hook
    DestroyNow(a->GetOwner().Get<Renderer>());
    Destroy(b->GetOwner());
    c->GetOwner().SetActive(false);
    Put("new");
    throw Error("on purpose");
  };
  // Two witnesses beside one renderer tell "a+" twice, and two renderers beside one witness do the
  // same for d. The hook of a has destroyed b, which is no longer told, while c is merely inactive
  // and still is. The lost renderer of a is told in this frame, but the change to c and the new
  // cube have to wait for the next one. The error ends neither the frame nor the other hooks.
  EXPECT_EQ(StepAndTake(), "a+ a+ c+ d+ d+ a- a-");
  EXPECT_THAT(TakeLog(), test::Lines("on purpose"));

  second->SetEnabled(false);
  c->once = [&] { c->GetOwner().SetActive(true); };
  EXPECT_EQ(StepAndTake(), "c- new+");
  Destroy(d->GetOwner().Get<Renderer>());
  // One of the two renderers of d is gone, and the hook in the last frame has made c active again.
  EXPECT_EQ(StepAndTake(), "d- c+");
  a->GetOwner().Add<MeshRenderer>();
  // Both witnesses are told, although the second is disabled.
  EXPECT_EQ(StepAndTake(), "a+ a+");
}

TEST_F(Sights, AreToldInEachFrameToWhoWatches) {
  AddCamera();
  const Ref<SceneObject> cube = Put("cube")->GetOwner();
  cube->Add<MeshRenderer>();  // a second one
  const Ref<Watcher> watcher = cube->Add<Watcher>();
  Put("other");
  // OnSeen comes after the news of the frame, and once for the object, however many of its
  // renderers are seen.
  EXPECT_EQ(StepAndTake(), "cube+ cube+ other+ cube!");
  EXPECT_EQ(StepAndTake(), "cube!");
  watcher->SetEnabled(false);
  EXPECT_EQ(StepAndTake(), "");
  watcher->SetEnabled(true);
  EXPECT_EQ(StepAndTake(), "cube!");
  cube->SetLayer(3);
  Camera::Running().front()->layers = Layers::Bit(0);
  EXPECT_EQ(StepAndTake(), "cube- cube-");
}

TEST_F(Sights, ReachAroundWhatIsDrawn) {
  const Ref<SceneObject> parent = SceneObject::Create("parent"), object = SceneObject::Create("box", parent);
  parent->GetTransform().SetPosition({10, 0, 0});
  const Ref<MeshRenderer> renderer = object->Add<MeshRenderer>();
  // The box around these points has its centre at 1, 2, 3 and reaches as far to each side.
  renderer->mesh = Mesh::Create("box", {{{{0, 0, 0}, {}, {}}, {{2, 4, 0}, {}, {}}, {{1, 1, 6}, {}, {}}}, {}});
  const Ref<SkinnedMeshRenderer> boneless = object->Add<SkinnedMeshRenderer>();
  boneless->mesh = renderer->mesh;
  const float slant = std::sqrt(0.5f);
  const struct {
    const char* name;
    Placement placement;
    Box bounds;
  } cases[] = {
      {"moved", {{0, 0, 5}, {}}, {{11, 2, 8}, {1, 2, 3}}},
      {"turned", {{}, Quaternion::FromEuler({0, 90, 0})}, {{13, 2, -1}, {3, 2, 1}}},
      {"aslant",
       {{}, Quaternion::FromEuler({0, 45, 0})},
       {{10 + 4 * slant, 2, 2 * slant}, {4 * slant, 2, 4 * slant}}},
      {"scaled", {{}, {}, {2, 1, 0}}, {{12, 2, 0}, {2, 2, 0}}},
      {"mirrored", {{}, {}, {-1, 1, 1}}, {{9, 2, 3}, {1, 2, 3}}},
  };
  for (const auto& [name, placement, bounds] : cases) {
    object->GetTransform().SetLocalPlacement(placement);
    EXPECT_THAT(renderer->GetBounds().center, IsNear(bounds.center)) << name;
    EXPECT_THAT(renderer->GetBounds().extents, IsNear(bounds.extents)) << name;
    EXPECT_EQ(boneless->GetBounds(), renderer->GetBounds()) << name;
  }
}

TEST_F(Sights, FollowMeshesAndBones) {
  AddCamera();
  const Ref<SceneObject> figure = Put("figure", {6, 0, 5})->GetOwner(), arm = SceneObject::Create("arm");
  const Ref<MeshRenderer> cube = figure->Get<MeshRenderer>();
  const Ref<Mesh> mesh = cube->mesh;
  StepAndTake();
  // The whole cube was in view by its left edge. The single point lies at x = 6, and at a distance
  // of 5 the view ends at 5.13.
  cube->mesh = Mesh::Create("speck", {{{}}, {}});  // its place lies outside
  EXPECT_EQ(StepAndTake(), "figure-");
  cube->mesh = mesh;
  EXPECT_EQ(StepAndTake(), "figure+");
  DestroyNow(mesh);
  EXPECT_EQ(StepAndTake(), "figure-");

  const Ref<SkinnedMeshRenderer> skin = figure->Add<SkinnedMeshRenderer>();
  skin->mesh = Mesh::Create("bones", {{}, {}, {0}});
  // With no vertices, the bounds shrink to the place of the object.
  EXPECT_EQ(skin->GetBounds(), (Box{{6, 0, 5}, {}}));
  const Vertex hand{{1, 0, 0}, {}, {}};
  // The numbers say where the vertices of each bone end: the first bone has none, and the second
  // and third have one each.
  skin->mesh = Mesh::Create("skin", {{hand, hand}, {}, {0, 1, 2}});
  skin->bones = {nullptr, arm->GetTransform()};
  arm->GetTransform().SetLocalPlacement({{20, 0, 5}, Quaternion::FromEuler({0, 0, 90})});
  // The third bone isn't in the list, so its vertex follows the object to 6 + 1 = 7. The arm turns
  // its own vertex from x to y and carries it to 20, 1, 5. The box holds both.
  EXPECT_THAT(skin->GetBounds().Min(), IsNear({7, 0, 5}));
  EXPECT_THAT(skin->GetBounds().Max(), IsNear({20, 1, 5}));
  EXPECT_EQ(StepAndTake(), "");
  arm->GetTransform().SetPosition({0, 0, 5});
  EXPECT_EQ(StepAndTake(), "figure+");

  const auto wave = [&] {
    for (const float x : {0, 20, 0, 20}) {
      arm->GetTransform().SetPosition({x, 0, 5});
      figure->GetTransform().Move({0.1f, 0, 0});
      Step();
    }
  };
  // A word that is told would need memory of its own and spoil the count. The first wave lets the
  // lists grow to their size, so that the second shows what an ordinary frame takes.
  figure->Get<Witness>()->isQuiet = true;
  wave();
  EXPECT_EQ(test::CountAllocations(wave), 0);
}

TEST_F(Sights, FollowParticlesThatClingToASkin) {
  AddCamera();
  const Ref<SkinnedMeshRenderer> skin = SceneObject::Create("body")->Add<SkinnedMeshRenderer>();
  const Vertex low{}, right{{1, 0, 0}, {}, {}}, high{{0, 1, 0}, {}, {}};
  skin->mesh = Mesh::Create("skin", {{low, right, high}, {{0, 1, 2}}, {3}});
  const Ref<SceneObject> sparks = SceneObject::Create("sparks");
  sparks->Add<Witness>();
  // Far behind the camera, so it is the skin that brings the sparks into view.
  sparks->GetTransform().SetPosition({0, 0, -99});
  const Ref<ParticleRenderer> thrown = sparks->Add<ParticleRenderer>();
  thrown->loops = true;
  thrown->shape = EmissionShape::SkinnedMesh;
  thrown->source = skin;

  skin->GetTransform().SetPosition({0, 0, 5});
  EXPECT_EQ(StepAndTake(), "sparks+");
  skin->GetTransform().SetPosition({0, 20, 5});
  EXPECT_EQ(StepAndTake(), "sparks-");
  // The skin remains too high to be seen, but the faster particles can now reach the view from
  // there.
  thrown->speed = 20;  // so far they fly from the skin
  EXPECT_EQ(StepAndTake(), "sparks+");
}

TEST_F(Sights, ForgetWhatHasGone) {
  const auto comeAndGo = [] {
    for (int i = 0; i < 500; ++i) {
      DestroyNow(Ref(Put("guest")->GetOwner()));
      Step();
    }
  };
  // A list that kept as little as 24 bytes for each of the 500 guests would need 12,000 in one
  // piece.
  EXPECT_LT(test::LargestAllocation(comeAndGo), 10'000);
}
}  // namespace
}  // namespace platform
