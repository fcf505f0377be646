#include "ui/controls/sort_ordered_render_agent.h"

#include <utility>
#include <vector>

#include "ui/controls/sort_numbers.h"

using namespace platform;

namespace {
struct Reorder : ui::SortNumbers<SortOrderedRenderAgent> {
  // Those of the panels that show.
  void AddPanels() {
    if (layers.empty() && root) layers = root->GetChildren();
    for (const Ref<SceneObject>& layer : layers) {
      for (int i = 0; layer && i < layer->GetChildCount(); ++i) {
        const Ref<SceneObject> panel = layer->GetChild(i);
        if (panel->GetTransform().GetLocalScale().x != 0) Add(*panel);
      }
    }
  }

  Ref<SceneObject> root;
  std::vector<Ref<SceneObject>> layers;  // as they were at the first renumbering below this root
  bool isWanted = false;
  bool reachesInactive = false;
};
}  // namespace

void SortOrderedRenderAgent::ReorderAll() { Singleton<Reorder>().isWanted = true; }

void SortOrderedRenderAgent::ForceReorderAll() { Singleton<Reorder>().reachesInactive = true; }

void SortOrderedRenderAgent::OnCreated() {
  canvas = GetOwner().GetInChildren<Canvas>(true);
  Reorder& reorder = Singleton<Reorder>();
  if (reorder.root) return;
  reorder.root = GetOwner();
  reorder.layers.clear();
}

void SortOrderedRenderAgent::OnLateFrame() {
  Reorder& reorder = Singleton<Reorder>();
  if (!std::exchange(reorder.isWanted, false)) return;
  if (Shared().refreshByPanels) {
    reorder.AddPanels();
  } else if (reorder.root) {
    reorder.Add(*reorder.root);
  }
  reorder.GiveOut(std::exchange(reorder.reachesInactive, false));
}
