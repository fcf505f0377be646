#include "platform/scene/frame.h"
#include "platform/text/label.h"
#include "platform/types/type_registry.h"
#include "platform/ui/image.h"
#include "support/comparison.h"
#include "ui/lists/lua_ui_navigation_menu.h"
#include "ui/widget_world.h"

namespace {
using namespace platform;

constexpr double FrameSeconds = 1 / 30.0;
constexpr float RowHeight = 50;
constexpr int32_t Groups = 20, RowsOfGroup = 10;

// A window that shows eight rows of a menu of 200.
struct MenuWorld : bench::WidgetWorld {
  MenuWorld() {
    UiRect::Of(*window).SetSize({300, 8 * RowHeight});
    for (const char* name : {"FirstLevelItem", "SecondLevelItem"}) {
      SceneObject& row = *SceneObject::Create(name, content);
      UiRect::Of(row).SetSize({300, RowHeight});
      row.Add<Image>();
      SceneObject::Create("Container_content", row)->Add<Label>()->SetText("a coin");
    }
    Frame::Step(FrameSeconds);
    const Type& type = TypeRegistry::Instance().Get(typeid(LuaUINavigationMenu));
    menu = LuaBehaviour::AddLuaBehaviour(*content, type, "Shop").As<LuaUINavigationMenu>();
  }

  void Fill() const { menu->SetDataList(std::vector(Groups, RowsOfGroup), 0); }

  const Ref<SceneObject> content = SceneObject::Create("content", window);
  Ref<LuaUINavigationMenu> menu;
};

// All groups are open. The last has only its head, so to open or close it just places all rows anew.
struct OpenMenuWorld : MenuWorld {
  OpenMenuWorld() {
    std::vector<int32_t> lengths(Groups, RowsOfGroup);
    lengths.push_back(1);
    menu->SetDataList(lengths, 0);
    for (int32_t group = 0; group < Groups; ++group) menu->ExpandFItems(group);
    Frame::Step(FrameSeconds);
  }
};

// Each time all rows lie elsewhere, in a menu of the same size.
int32_t MarginOf(int turn) { return turn % 2; }

void PlaceRows(benchmark::State& state) {
  const OpenMenuWorld world;
  int turn = 0;
  for (auto _ : state) {
    const int32_t margin = MarginOf(++turn);
    world.menu->SetPadding(0, 1 - margin, 0, margin);
    world.menu->ExpandFItems(Groups);
  }
}

void WritePlaces(benchmark::State& state) {
  const OpenMenuWorld world;
  std::vector<Ref<UiRect>> rows;
  for (const Ref<SceneObject>& child : world.content->GetChildren()) {
    if (child->IsActive()) rows.emplace_back(UiRect::On(*child));
  }
  int turn = 0;
  for (auto _ : state) {
    const auto x = static_cast<float>(MarginOf(++turn));
    float y = 0;
    for (const Ref<UiRect>& row : rows) {
      row->SetAnchoredPosition({x, -y});
      y += RowHeight;
    }
  }
}

const bench::Row MenuLayout({.name = "menu_layout",
                             .measured = PlaceRows,
                             .atMost = 3,
                             .baseline = WritePlaces,
                             .baselineText = "a loop over the same 200 rows that writes their places"});

void Refill(benchmark::State& state, bool reuses) {
  const MenuWorld world;
  world.menu->UseObjectPool(reuses);
  world.Fill();
  for (auto _ : state) {
    world.menu->RemoveAll();
    world.Fill();
    state.PauseTiming();
    Frame::Step(FrameSeconds);
    state.ResumeTiming();
  }
}

void RefillFromPool(benchmark::State& state) { Refill(state, true); }
void RefillAnew(benchmark::State& state) { Refill(state, false); }

const bench::Row MenuRefill({.name = "menu_refill",
                             .measured = RefillFromPool,
                             .atMost = 0.5,
                             .baseline = RefillAnew,
                             .baselineText = "the same menu without a pool"});
}  // namespace
