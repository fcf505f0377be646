/*
 * Holds three comparisons: an Event with ten listeners against ten std::functions, a frame with
 * 10,000 components against a loop over their methods, and a world position read at depth 8
 * against depth 1. Each function sets up its objects first and times just the calls. Those that
 * use the scene build a bench::World before their first object.
 */
#include <functional>

#include "platform/core/event.h"
#include "platform/scene/frame.h"
#include "platform/scene/scene_object.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using namespace platform;

constexpr int Listeners = 10;
constexpr int Components = 10'000;

struct Ear : Object {
  void Hear(int number) { sum += number; }
  unsigned sum = 0;
};

void RaiseEvent(benchmark::State& state) {
  Ear ears[Listeners];
  Event<int> event;
  for (Ear& ear : ears) event.Add<&Ear::Hear>(&ear);
  // Keeps the compiler from working out the listeners ahead of the loop. CallFunctions does the
  // same with its vector.
  benchmark::DoNotOptimize(event);
  for (auto _ : state) event.Raise(1);
}

void CallFunctions(benchmark::State& state) {
  Ear ears[Listeners];
  std::vector<std::function<void(int)>> functions;
  for (Ear& ear : ears) functions.emplace_back([&ear](int number) { ear.Hear(number); });
  benchmark::DoNotOptimize(functions);
  for (auto _ : state) {
    for (const auto& function : functions) function(1);
  }
}

const bench::Row EventRaise({.name = "event_raise",
                             .measured = RaiseEvent,
                             .atMost = 2,
                             .baseline = CallFunctions,
                             .baselineText = "ten std::functions in a vector"});

// Opens the two calls to the baseline.
struct Callable : Component {
  using Component::OnFrame;
  using Component::OnLateFrame;
};

// The baseline calls these through Callable pointers. Callable makes both names public, and as the
// methods are virtual the calls still land here.
struct Counter : Callable {
  void OnFrame() override { ++frames; }
  void OnLateFrame() override { ++lateFrames; }
  unsigned frames = 0, lateFrames = 0;
};

std::vector<Callable*> AddCounters() {
  std::vector<Callable*> counters;
  for (int i = 0; i < Components; ++i)
    counters.push_back(SceneObject::Create("counter")->Add<Counter>().Get());
  return counters;
}

void StepFrame(benchmark::State& state) {
  const bench::World world;
  AddCounters();
  // One step runs before the clock starts, so what a first frame does once for new components
  // isn't counted.
  Frame::Step(0.01);
  for (auto _ : state) Frame::Step(0.01);
}

void LoopOverCalls(benchmark::State& state) {
  const bench::World world;
  const std::vector<Callable*> counters = AddCounters();
  for (auto _ : state) {
    // Two loops and not one, so that each component has had its frame call before the first late
    // call.
    for (Callable* counter : counters) counter->OnFrame();
    for (Callable* counter : counters) counter->OnLateFrame();
  }
}

const bench::Row FrameSteps(
    {.name = "frame_step",
     .measured = StepFrame,
     .atMost = 3,
     .baseline = LoopOverCalls,
     .baselineText = "a loop over the per-frame and late calls of 10,000 components"});

template <int Depth> void ReadPosition(benchmark::State& state) {
  const bench::World world;
  Ref<SceneObject> object;
  // The first object gets a null parent and each later one hangs below the last. Depth must be at
  // least 1, or there is no object to read from.
  for (int level = 0; level < Depth; ++level) {
    object = SceneObject::Create("level", object);
    // Each level moves, turns and stretches, so none of them is a plain identity.
    object->GetTransform().SetLocalPlacement({{1, 2, 3}, Quaternion::FromEuler({10, 20, 30}), {1, 2, 1}});
  }
  const Transform& transform = object->GetTransform();
  for (auto _ : state) benchmark::DoNotOptimize(transform.GetPosition());
}

const bench::Row WorldPosition({.name = "world_position",
                                .measured = ReadPosition<8>,
                                .atMost = 3,
                                .baseline = ReadPosition<1>,
                                .baselineText = "the same at depth 1 in place of 8"});
}  // namespace
