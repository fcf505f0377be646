#include "support/comparison.h"
#include "ui/list_world.h"

namespace {
using namespace platform;

constexpr int32_t Filled = 200;

void FillList(benchmark::State& state) {
  const bench::ListWorld world;
  LuaUIList& list = world.AddList();
  for (auto _ : state) {
    list.SetLength(Filled, 0);
    state.PauseTiming();
    list.RemoveAll();
    world.Step();
    state.ResumeTiming();
  }
}

void CopyRows(benchmark::State& state) {
  const bench::ListWorld world;
  const Type& type = TypeRegistry::Instance().Get(typeid(LuaBehaviour));
  for (auto _ : state) {
    for (int32_t i = 0; i < Filled; ++i) {
      const Ref<SceneObject> copy = SceneObject::Copy(*world.row, world.content);
      LuaBehaviour::AddLuaBehaviour(*copy, type, "Row");
      copy->SetActive(true);
    }
    state.PauseTiming();
    for (const Ref<SceneObject>& child : world.content->GetChildren()) {
      if (child != world.row) Destroy(child);
    }
    world.Step();
    state.ResumeTiming();
  }
}

const bench::Row ListFill(
    {.name = "list_fill",
     .measured = FillList,
     .atMost = 2,
     .baseline = CopyRows,
     .baselineText = "200 bare copies of the template, each with a script's component"});

constexpr int32_t Resting = 1'000;

void RestWithRows(benchmark::State& state) {
  const bench::ListWorld world;
  world.AddList().SetLength(Resting, 0);
  for (int i = 0; i < 3; ++i) world.Step();
  for (auto _ : state) world.Step();
}

void ReadRectangles(benchmark::State& state) {
  const bench::ListWorld world;
  LuaUIList& list = world.AddList();
  list.SetLength(Resting, 0);
  std::vector<const UiRect*> rectangles;
  for (const Ref<LuaUIListItem>& item : list.GetItems()) rectangles.push_back(item->GetRect().Get());
  for (auto _ : state) {
    Vector2 sum;
    for (const UiRect* rectangle : rectangles) {
      sum = sum + rectangle->GetAnchoredPosition() + rectangle->GetRect().Size();
    }
    benchmark::DoNotOptimize(sum);
  }
}

const bench::Row ListRest(
    {.name = "list_rest",
     .measured = RestWithRows,
     .atMost = 2,
     .baseline = ReadRectangles,
     .baselineText = "a loop that reads the places and sizes of the same 1,000 entries"});
}  // namespace
