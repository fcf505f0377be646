// Random changes of the scene from inside all calls. Every component must still live a correct life.

#include <set>

#include "platform/assets/bundle.h"
#include "platform/assets/bundle_writer.h"
#include "platform/core/clock.h"
#include "platform/core/waits.h"
#include "platform/physics/physics.h"
#include "platform/physics/sphere_collider.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/frame.h"
#include "platform/scene/scene.h"
#include "platform/script/binding.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_raycaster.h"
#include "platform/ui/draw_order.h"
#include "platform/ui/image.h"
#include "platform/ui/layout/grid_group.h"
#include "platform/ui/layout/layout_element.h"
#include "platform/ui/layout/line_group.h"
#include "support/chance.h"
#include "support/near.h"
#include "support/world_test.h"

namespace platform {
namespace {
using test::Below, test::OneIn;

// Declared ahead because Life calls it from its hooks, while its body needs the tables of changes,
// which in turn need Life.
void ChangeSomething();

// Records its own course in flags and compares them, in each call it gets, with what may be true
// at that moment. Most calls go through Check, which may then change the scene or throw, so the
// caller has to cope with both.
class Life : public Component {
 public:
  // The flags created and ended must agree: both are set after a full life, and neither is in a
  // component that was never created, such as one in a template.
  ~Life() override {
    EXPECT_TRUE(!running && created == ended) << "freed without its last calls";
    EXPECT_EQ(&GetTransform().GetOwner(), &GetOwner()) << "freed after its object";
  }

  Routine<> Work(int steps) {
    // Declared before the loop, so that it goes after the other locals, also when the coroutine is
    // destroyed while it waits.
    const Guard guard{*this};
    while (steps-- > 0) {
      co_await NextFrame();
      // Asks for an active object but not for an enabled component.
      Check(IsAlive() && GetOwner().IsActiveInTree() && !ended, "routine");
      if (OneIn(3)) co_await EndOfFrame();
      // The count is already lowered here, so the nesting ends: Work(5) may wait for Work(2) in
      // its first round, and that one for Work(0), which returns without a frame.
      if (OneIn(9)) co_await Work(steps / 2);
      if (OneIn(9)) co_await Start(Work(steps / 2));
    }
  }
  void OnMessage() { Check(IsAlive(), "message"); }

  Ref<SceneObject> partner;

 private:
  // The locals of a routine may use its component to the last, and change the scene as they go.
  struct Guard {
    // The write to the component needs it to be still there when the routine's locals go.
    // ChangeSomething is called directly and not through Check, because Check may throw, and an
    // exception that leaves a destructor ends the program.
    ~Guard() {
      ++life.routinesFreed;
      if (OneIn(8)) ChangeSomething();
    }
    Life& life;
  };

  // The caller's condition is worked out before this body runs, so the flags are already set when
  // a change calls back into the same component. The throw comes last, to end some hooks with an
  // error after they have done their work.
  void Check(bool isRight, const char* call) {
    EXPECT_TRUE(isRight && !GetOwner().IsTemplate()) << call;
    if (OneIn(5)) ChangeSomething();
    if (OneIn(60)) throw Error("on purpose");
  }
  bool IsWhole() const { return IsAlive() && GetOwner().IsAlive(); }

  void OnCreated() override { Check(!std::exchange(created, true) && IsWhole(), "created"); }
  // The exchange stands first, so the flag is set even if a later part fails. It returns the old
  // value: a second enabling without a disabling between them finds true and fails.
  void OnEnabled() override {
    Check(!std::exchange(running, true) && created && !ended && IsEnabled(), "enabled");
  }
  // Nothing sets started back, so a life that is disabled and enabled again must not get a second
  // first frame.
  void OnFirstFrame() override { Check(!std::exchange(started, true) && running, "first frame"); }
  void OnFrame() override {
    // Holds the frame of the last call: with 7 stored and frame 8 running, 7 < 8 passes and 8 is
    // stored, so a second call in that frame compares 8 < 8 and fails.
    const bool isNewFrame = std::exchange(lastFrame, Clock::FrameCount()) < Clock::FrameCount();
    Check(isNewFrame && running && started && IsWhole() && IsEnabled() && GetOwner().IsActiveInTree(),
          "frame");
  }
  void OnLateFrame() override { Check(running && started && IsWhole(), "late frame"); }
  // From here to OnResized the checks ask neither for running nor for IsAlive, so these calls may
  // reach a disabled component, or one marked for destruction until its OnDestroyed.
  void OnPause(bool) override { Check(created && !ended, "pause"); }
  void OnQuit() override { Check(created && !ended, "quit"); }
  void OnParentChanging() override { Check(created && !ended, "parent changing"); }
  void OnParentChanged() override { Check(created && !ended, "parent changed"); }
  void OnResized() override { Check(created && !ended, "resized"); }
  void OnBecameVisible() override { Check(created && IsWhole(), "visible"); }
  void OnBecameInvisible() override { Check(created && IsWhole(), "invisible"); }
  // The insert fails for an Id that is already there, so two enters without an exit between them
  // are an error. Ids are kept because they can be compared without reaching the other collider.
  void OnTriggerEnter(Collider& other) override {
    Check(touched.insert(Ref(other).Id()).second && created && IsWhole(), "trigger enter");
  }
  void OnTriggerExit(Ref<Collider> other) override {
    touched.erase(other.Id());  // a component that came later has missed the beginning
    Check(created && IsWhole(), "trigger exit");
  }
  void OnDisabled() override { Check(std::exchange(running, false) && IsWhole(), "disabled"); }
  // Wants running to be off, so OnDisabled must come before it. Both the component and its object
  // must still count as alive in this last call.
  void OnDestroyed() override {
    Check(!std::exchange(ended, true) && created && !running && IsWhole(), "destroyed");
  }

  std::set<uint64_t> touched;
  int64_t lastFrame = 0;
  int routinesFreed = 0;
  bool created = false, running = false, started = false, ended = false;
};

struct EarlyLife : Life {
  static constexpr int kFrameOrder = -1;
  static constexpr int kLateOrder = 1;
};

// Entries turn null when their objects die, and the same object may stand here twice.
std::vector<Ref<SceneObject>> objects;
std::vector<std::shared_ptr<Loading<Scene>>> loadings;

// Gives a living object, if need be a new one: after 20 draws of dead entries, or with an empty
// list, it adds one. The result refers to the object and not to the list entry, so it stays valid
// when the list grows.
SceneObject& AnyObject() {
  for (int tries = 0; tries < 20 && !objects.empty(); ++tries) {
    if (const Ref<SceneObject> object = objects[Below(objects.size())]) return *object;
  }
  return *objects.emplace_back(SceneObject::Create("object"));
}

Scene& AnyScene() {
  const std::vector<Ref<Scene>> scenes = Scenes::All();
  // With no scene in the list there is no index to draw, so the active one is asked for.
  return scenes.empty() ? Scenes::Active() : *scenes[Below(scenes.size())];
}

// A stale cache would give another place than the way down from the root.
void CheckPlace(SceneObject& object) {
  // Adding up local positions is enough only as long as no change turns or scales an object. A
  // child at (0, 2, 0) below a root at (0, 1, 0) must stand at (0, 3, 0).
  Vector3 place;
  Ref<SceneObject> top = object;
  for (Ref<SceneObject> above = object; above; above = above->GetParent()) {
    place += above->GetTransform().GetLocalPosition();
    top = above;
  }
  // The walk stops at a dead parent, since its Ref counts as null, and the sum then lacks whatever
  // lies above.
  if (top.Get() != &object.GetRoot()) return;  // a dying tree below a dead one
  EXPECT_THAT(object.GetTransform().GetPosition(), test::IsNear(place));
}

// Casts find a ball just where it is, and only while it runs.
void CheckBall(const Ref<SphereCollider>& ball) {
  std::vector<Ref<Collider>> found;
  Physics::FindInSphere(found, ball->GetTransform().GetPosition(), 0);
  // Compares a count with a bool, so a running ball must be found exactly once: a ball reported
  // twice fails as well.
  EXPECT_EQ(std::ranges::count(found, ball), ball->IsRunning());
}

// A finger meets the topmost of all images there, although no canvas looks through its tree for that.
void CheckHit(Vector3 place) {
  // Goes through all images and keeps the greatest DrawOrder, as a slow but simple answer to
  // compare with the raycaster. The x and y of the place serve as a screen point, and without a
  // hit both must give null.
  std::optional<DrawOrder> top;
  for (const Ref<Image>& image : Scenes::FindAll<Image>()) {
    const Ref<UiRect> rect = image->GetOwner().Get<UiRect>();
    if (!rect || !image->IsDrawn()) continue;
    const std::optional<Vector2> point = rect->ScreenToLocal({place.x, place.y});
    if (!point || !rect->GetRect().Contains(*point)) continue;
    const DrawOrder order(*image);
    if (!top || *top < order) top = order;
  }
  EXPECT_EQ(CanvasRaycaster::FindGraphic({place.x, place.y}), top ? &top->GetGraphic() : nullptr);
}

// ChangeSomething picks an entry by index, each with the same chance. Hooks may run inside an
// entry and add to the list of objects themselves, which is harmless to push_back because its
// argument is complete before it starts.
constexpr void (*ObjectChanges[])(SceneObject&) = {
    [](SceneObject& object) { objects.push_back(SceneObject::Create("child", object)); },
    [](SceneObject&) {
      objects.push_back(OneIn(9) ? SceneObject::CreateTemplate("model") : SceneObject::Create("root"));
    },
    [](SceneObject& object) {
      // Keeps growth in check, since a copy may land inside its own original: a tree of 7 can
      // become 14, but is then not copied again.
      if (object.GetTreeSize() < 8)
        objects.push_back(SceneObject::Copy(object, OneIn(2) ? &AnyObject() : nullptr));
    },
    [](SceneObject& object) { OneIn(3) ? DestroyNow(object) : Destroy(object); },
    [](SceneObject& object) { object.SetActive(!OneIn(3)); },
    [](SceneObject& object) {
      // The new parent may be the object itself or one below it. That is refused with a logged
      // line which IsExpected lets pass.
      object.SetParent(OneIn(4) ? nullptr : &AnyObject(), OneIn(2) ? Keep::World : Keep::Local);
    },
    [](SceneObject& object) { object.Persist(); },
    [](SceneObject& object) { object.Add<Life>(); },
    [](SceneObject& object) { object.Add<EarlyLife>(); },
    [](SceneObject& object) { OneIn(2) ? object.Call("OnMessage") : object.CallLater("OnMessage", 0.1f); },
    [](SceneObject& object) { object.GetTransform().Move(Vector3::Up); },
    [](SceneObject& object) {
      const Ref<UiRect> rect = object.Get<UiRect>();
      // Add returns a value, and the cast to void lets the lambda keep the signature of the table.
      if (!rect) return void(object.Add<UiRect>());
      if (OneIn(2)) return rect->SetAnchorMin({0, 0});
      const bool isFree = !object.Get<Canvas>() && !object.Get<Image>() && !object.Get<LayoutGroup>();
      if (isFree && OneIn(3)) return Destroy(rect);  // the others need it
      rect->SetSizeDelta(rect->GetSizeDelta() + Vector2{2, 2});
    },
    [](SceneObject& object) {
      const Ref<MeshRenderer> renderer = object.Get<MeshRenderer>();
      if (!renderer) return void(object.Add<MeshRenderer>());
      OneIn(3) ? Destroy(renderer) : renderer->SetEnabled(OneIn(2));
    },
    [](SceneObject& object) {
      const Ref<SphereCollider> ball = object.Get<SphereCollider>();
      if (!ball) return object.Add<SphereCollider>()->SetTrigger(OneIn(3));
      // Half of the calls check the ball, a sixth destroy it and a third switch it.
      OneIn(2) ? CheckBall(ball) : OneIn(3) ? Destroy(ball) : ball->SetEnabled(OneIn(2));
    },
    [](SceneObject& object) {
      const Ref<Image> image = object.Get<Image>();
      if (!image) return void(object.Add<Image>());
      OneIn(3) ? Destroy(image) : image->SetEnabled(OneIn(2));
    },
    [](SceneObject& object) {
      const Ref<Canvas> canvas = object.Get<Canvas>();
      if (canvas) return canvas->SetEnabled(OneIn(2));
      object.Add<CanvasRaycaster>();
      object.Add<Canvas>();
    },
    [](SceneObject& object) {
      // Asks for the base class, so either kind of group is found and no second one is added
      // beside it.
      const Ref<LayoutGroup> group = object.Get<LayoutGroup>();
      if (group) return OneIn(3) ? Destroy(group) : group->SetEnabled(OneIn(2));
      OneIn(3) ? void(object.Add<GridGroup>()) : void(object.Add<VerticalGroup>());
    },
    [](SceneObject& object) {
      const Ref<LayoutElement> element = object.GetOrAdd<LayoutElement>();
      OneIn(4) ? element->SetIgnoresLayout(OneIn(2)) : element->SetFlexibleSize(Vector2{1, 1} * Below(9));
    },
    [](SceneObject& object) { Layout::Rebuild(object); },
    [](SceneObject& object) { CheckPlace(object); },
    [](SceneObject&) {
      // Dropping the handle of a load that is still under way calls the load off, so this also
      // tests loads that are given up.
      if (OneIn(3)) loadings.clear();
      loadings.push_back(Scenes::Load("yard", OneIn(20) ? SceneLoad::Single : SceneLoad::Additive));
    },
    [](SceneObject& object) {
      // Brings objects made by a loaded scene into the list. Until such a scene has come, the
      // given object is entered once more.
      const Ref<SceneObject> loaded = Scenes::Find("loaded");
      objects.push_back(loaded ? loaded : object);
    },
    [](SceneObject& object) { object.MoveToScene(AnyScene()); },
    [](SceneObject&) { OneIn(4) ? Scenes::Unload(AnyScene()) : Scenes::SetActive(AnyScene()); },
};

constexpr void (*LifeChanges[])(Life&) = {
    [](Life& life) { life.SetEnabled(OneIn(2)); },
    [](Life& life) { OneIn(3) ? DestroyNow(life) : Destroy(life); },
    [](Life& life) { life.Start(life.Work(5)); },
    [](Life& life) { OneIn(4) ? life.StopAllRoutines() : void(life.partner = AnyObject()); },
};

// Hooks that run inside a change call this again, and the depth stops that: depths 0 to 4 go on,
// so at most five changes are nested.
void ChangeSomething() {
  static int depth = 0;  // of changes inside changes
  if (depth > 4) return;
  ++depth;
  // Errors thrown by hooks or by refused changes must end here, in the log, or the depth would not
  // be lowered again.
  RunLogged("change", [] {
    SceneObject& object = AnyObject();
    const Ref<Life> life = object.Get<Life>();
    if (life && OneIn(3)) return LifeChanges[Below(std::size(LifeChanges))](*life);
    ObjectChanges[Below(std::size(ObjectChanges))](object);
  });
  --depth;
}

// Some of the changes are impossible, and must be refused.
bool IsExpected(std::string_view line) {
  // Looks for parts of a line only. Any logged line without one of these parts fails the seed.
  return test::HasOneOf(line, {"on purpose", "below itself", "template", "being destroyed", "no handler",
                               "cannot start a routine", "parent already"});
}

// The name "loaded" is the one that an entry of ObjectChanges searches for. The partner is saved
// as a path to an object of the same scene.
constexpr std::string_view Yard = R"({"children": [
  {"name": "loaded", "components": [{"type": "Life", "fields": {"partner": "loaded/child"}}],
   "children": [{"name": "child", "components": [{"type": "Life"}]},
                {"name": "eye", "components": [
                  {"type": "Camera", "fields": {"isOrthographic": true, "nearPlane": -1}}]}]}]})";

using RandomLives = test::WorldTest;

TEST_F(RandomLives, StayCorrect) {
  constexpr size_t Crowd = 120;
  // Stops after the first seed that fails. The engine is seeded from the loop's number, so a
  // failing run can be repeated by its trace.
  for (int seed = 0; seed < 100 && !HasFailure(); ++seed) {
    SCOPED_TRACE(seed);
    Random::Engine().Seed(seed);

    // Types and bundle are set up anew for each seed, as the previous round ended with a Restart.
    TypeRegistry::Instance()
        .Add<Life, Component>("Life")
        .Saved("partner", &Life::partner)
        .Handler("OnMessage", &Life::OnMessage);
    Bundle::FromBytes(BundleWriter().Add("yard", "scene", Yard).Write());
    for (int frame = 0; frame < 100; ++frame) {
      for (int change = 0; change < 10; ++change) ChangeSomething();
      if (OneIn(20)) Frame::TellPause(true);
      Step();
      // Has to follow the step, in which objects die, and precede the loop below, which uses each
      // entry without asking whether it is null.
      std::erase(objects, nullptr);
      CheckHit(AnyObject().GetTransform().GetPosition());
      for (const Ref<SceneObject>& object : objects)
        EXPECT_TRUE(object->IsTemplate() || object->GetScene()) << "it lives nowhere";
      // Destroys the oldest entries, one for each above the limit: with 123 objects i runs from
      // 120 to 122, and numbers 0 to 2 go.
      for (size_t i = Crowd; i < objects.size(); ++i) Destroy(objects[i - Crowd]);
    }
    // The list is cleared only after the count, so the Refs in it must not keep any object alive.
    Restart([] { EXPECT_EQ(Object::Count(), 0u); });
    objects.clear();
    for (const std::string& line : TakeLog()) EXPECT_TRUE(IsExpected(line)) << line;
  }
}
}  // namespace
}  // namespace platform
