#include "platform/scene/frame.h"
#include "platform/text/label.h"
#include "platform/types/type_registry.h"
#include "platform/ui/image.h"
#include "support/comparison.h"
#include "ui/lists/lua_ui_list.h"
#include "ui/widget_world.h"

namespace {
using namespace platform;

constexpr double FrameSeconds = 1 / 30.0;
constexpr float RowHeight = 50;

// A window that shows eight rows of a list.
struct ListWorld : bench::WidgetWorld {
  ListWorld() {
    UiRect::Of(*window).SetSize({300, 8 * RowHeight});
    UiRect::Of(*row).SetSize({300, RowHeight});
    row->Add<Image>();
    SceneObject& content = *SceneObject::Create("Container_content", row);
    content.Add<Label>()->SetText("a coin");
    SceneObject::Create("Coin", content)->Add<Image>();
    row->SetActive(false);
    Frame::Step(FrameSeconds);
  }

  LuaUIList& AddList() const {
    const Type& type = TypeRegistry::Instance().Get(typeid(LuaUIList));
    LuaUIList& list = *LuaBehaviour::AddLuaBehaviour(*content, type, "Goods").As<LuaUIList>();
    list.SetDirection(LuaUIListDirection::LeftToRight, 1, -1);
    return list;
  }

  const Ref<SceneObject> content = SceneObject::Create("content", window);
  const Ref<SceneObject> row = SceneObject::Create("item", content);
};

constexpr int32_t Filled = 200;

void FillList(benchmark::State& state) {
  const ListWorld world;
  LuaUIList& list = world.AddList();
  for (auto _ : state) {
    list.SetLength(Filled, 0);
    state.PauseTiming();
    list.RemoveAll();
    Frame::Step(FrameSeconds);
    state.ResumeTiming();
  }
}

void CopyRows(benchmark::State& state) {
  const ListWorld world;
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
    Frame::Step(FrameSeconds);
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
  const ListWorld world;
  world.AddList().SetLength(Resting, 0);
  for (int i = 0; i < 3; ++i) Frame::Step(FrameSeconds);
  for (auto _ : state) Frame::Step(FrameSeconds);
}

void ReadRectangles(benchmark::State& state) {
  const ListWorld world;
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
