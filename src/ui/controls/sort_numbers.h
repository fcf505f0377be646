#pragma once

#include <cstdint>
#include <vector>

#include "platform/render/renderer.h"
#include "platform/ui/canvas.h"

namespace ui {
// Draws a canvas at that order or, where there is none, these renderers.
void SetSortingOrder(int32_t order, platform::Ref<platform::Canvas> canvas,
                     const std::vector<platform::Ref<platform::Renderer>>& renderers);

// Numbers agents of one class from 0 on. Each has an `order`, and gives it to its `canvas` or, without one,
// to all renderers in its tree.
template <class Agent> class SortNumbers {
 public:
  // Puts the agents on active objects of a tree behind those that are here.
  void Add(const platform::SceneObject& tree) { tree.GetAllInChildren(agents); }

  // Numbers them in their order, and forgets them.
  void GiveOut(bool withInactive = false) {
    int32_t next = 0;
    for (const platform::Ref<Agent>& agent : agents) {
      if (!agent) continue;  // a canvas has told of its change
      agent->order = next++;
      renderers.clear();
      if (!agent->canvas) agent->GetOwner().GetAllInChildren(renderers, withInactive);
      SetSortingOrder(agent->order, agent->canvas, renderers);
    }
    agents.clear();
  }

 private:
  // Kept for their memory.
  std::vector<platform::Ref<Agent>> agents;
  std::vector<platform::Ref<platform::Renderer>> renderers;
};
}  // namespace ui
