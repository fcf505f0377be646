#include "platform/render/mesh_renderer.h"
#include "platform/scene/description.h"
#include "platform/scene/scene.h"
#include "platform/ui/canvas.h"
#include "support/allocations.h"
#include "support/game_test.h"
#include "ui/controls/sort_order.h"
#include "ui/controls/sort_ordered_render_agent.h"

namespace {
using namespace platform;
using Agent = SortOrderedRenderAgent;

// Two layers with the panels bag, map and tip. In the bag lies a sword with a gem and a sleeping glow.
constexpr std::string_view Interface = R"({"name": "UIRoot", "components": [{"type": "@"}], "children": [
    {"name": "main", "children": [
      {"name": "bag", "components": [{"type": "@"}, {"type": "Canvas"}], "children": [
        {"name": "sword", "components": [{"type": "@"}, {"type": "MeshRenderer"}], "children": [
          {"name": "gem", "components": [{"type": "MeshRenderer"}]},
          {"name": "glow", "active": false, "components": [{"type": "MeshRenderer"}]}]}]},
      {"name": "map", "components": [{"type": "@"}], "children": [
        {"name": "sheet", "active": false, "components": [{"type": "Canvas"}]}]}]},
    {"name": "top", "children": [
      {"name": "tip", "components": [{"type": "@"}, {"type": "Canvas"}]}]}]})";

struct SortedInterface : test::GameTest {
  void Show(std::string_view agent) {
    std::string description(Interface);
    for (size_t at; (at = description.find('@')) != std::string::npos;) description.replace(at, 1, agent);
    Destroy(root);
    root = SceneObject::Copy(*MakeTemplate(description));
    root->SetName("UIRoot");
  }
  void Forget() const {
    for (const Ref<Canvas>& canvas : root->GetAllInChildren<Canvas>(true)) canvas->SetOverridesSorting(false);
    for (const Ref<Renderer>& renderer : root->GetAllInChildren<Renderer>(true)) renderer->sortingOrder = -1;
  }
  // What has been given a number since then, with that.
  std::string StepAndRead() const {
    Step();
    std::string orders;
    const auto add = [&](const SceneObject& object, int32_t order) {
      orders += fmt::format("{} {}, ", object.GetName(), order);
    };
    for (const Ref<Canvas>& canvas : root->GetAllInChildren<Canvas>(true))
      if (canvas->OverridesSorting()) add(canvas->GetOwner(), canvas->sortingOrder);
    for (const Ref<Renderer>& renderer : root->GetAllInChildren<Renderer>(true))
      if (renderer->sortingOrder != -1) add(renderer->GetOwner(), renderer->sortingOrder);
    return orders;
  }

  Ref<SceneObject> root;
};

// Each case has a root of its own.
TEST_F(SortedInterface, IsNumberedAsTheTreeStands) {
  static const auto hide = [](SceneObject& root, const char* path) {
    root.FindChild(path)->SetActive(false);
  };
  const struct {
    const char* name;
    void (*change)(SceneObject& root);
    const char* orders;
  } cases[] = {
      {"all", [](SceneObject&) {}, "bag 0, sheet 2, tip 3, sword 1, gem 1, "},
      {"a panel without width",
       [](SceneObject& root) {
         root.FindChild("main/bag")->GetTransform().SetLocalScale({0, 1, 1});
       },
       "sheet 0, tip 1, "},
      {"a hidden panel", [](SceneObject& root) { hide(root, "main/map"); }, "bag 0, tip 2, sword 1, gem 1, "},
      {"a hidden layer", [](SceneObject& root) { hide(root, "main"); }, "tip 0, "},
      {"a layer that has gone since the last time",
       [](SceneObject& root) {
         Agent::ReorderAll();
         Step();
         DestroyNow(root.FindChild("main"));
       },
       "tip 0, "},
      {"not by panels",
       [](SceneObject& root) {
         Agent::Shared().refreshByPanels = false;
         root.FindChild("main/bag")->GetTransform().SetLocalScale({0, 1, 1});
       },
       "bag 1, sheet 3, tip 4, sword 2, gem 2, "},
  };
  for (const auto& [name, change, orders] : cases) {
    Show("SortOrderedRenderAgent");
    change(*root);
    Forget();
    EXPECT_EQ(StepAndRead(), "") << name;
    Agent::ReorderAll();
    EXPECT_EQ(StepAndRead(), orders) << name;
  }
}

TEST_F(SortedInterface, ReachesWhatSleepsOnceWhenForced) {
  Show("SortOrderedRenderAgent");
  Forget();
  Agent::ForceReorderAll();
  EXPECT_EQ(StepAndRead(), "");
  Agent::ReorderAll();
  EXPECT_EQ(StepAndRead(), "bag 0, sheet 2, tip 3, sword 1, gem 1, glow 1, ");
  Forget();
  Agent::ReorderAll();
  EXPECT_EQ(StepAndRead(), "bag 0, sheet 2, tip 3, sword 1, gem 1, ");
}

TEST_F(SortedInterface, HasAnOlderOrderToo) {
  Show("SortOrder");
  Forget();
  SortOrder::RebuildAll();
  EXPECT_EQ(StepAndRead(), "bag 1, sheet 3, tip 4, sword 2, gem 2, ");
  SortOrder::ShowOrder();
  EXPECT_THAT(TakeLog(), test::Lines("bag---canvas sortOrder---1", "tip---canvas sortOrder---4"));
  for (const Ref<Canvas>& canvas : root->GetAllInChildren<Canvas>()) DestroyNow(canvas);
  SortOrder::ShowOrder();
  EXPECT_THAT(TakeLog(), test::Lines("sword---renderer sortOrder---2", "gem---renderer sortOrder---2"));
}

TEST_F(SortedInterface, IsNumberedAgainWithoutAllocations) {
  constexpr std::pair<const char*, void (*)()> Kinds[] = {{"SortOrderedRenderAgent", Agent::ReorderAll},
                                                          {"SortOrder", SortOrder::RebuildAll}};
  for (const auto& [agent, reorder] : Kinds) {
    Show(agent);
    const auto renumber = [&] {
      reorder();
      Step();
    };
    renumber();
    EXPECT_EQ(test::CountAllocations(renumber), 0) << agent;
  }
}
}  // namespace
