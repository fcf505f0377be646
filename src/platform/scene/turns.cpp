#include "platform/scene/turns.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "platform/core/singleton.h"

namespace platform {
namespace {
constexpr auto FirstFrame = static_cast<size_t>(Turn::FirstFrame);
}

Turns& Turns::Instance() { return Singleton<Turns>(); }

void Turns::NoteChange(Component& component) {
  if (std::ranges::none_of(component.componentClass->takes, std::identity())) return;
  if (component.IsRunning()) {
    newcomers.emplace_back(component);
  } else {
    hasLeavers = true;
  }
}

void Turns::Admit() {
  DropLeavers();
  for (size_t turn = 0; turn < TurnCount && !newcomers.empty(); ++turn) {
    arriving.clear();
    for (const Ref<Component>& newcomer : newcomers) {
      if (!newcomer || !Belongs(*newcomer, turn) || std::exchange(newcomer->listed[turn], true)) continue;
      arriving.push_back({newcomer->componentClass->order[turn], newcomer->instanceId, newcomer.Get()});
    }
    if (arriving.empty()) continue;
    std::ranges::sort(arriving);
    merged.clear();
    std::ranges::merge(lists[turn], arriving, std::back_inserter(merged));
    lists[turn].swap(merged);
  }
  newcomers.clear();
}

void Turns::CallFirstFrames() {
  for (const Entry& entry : lists[FirstFrame]) {
    Component& component = *entry.component;
    if (!component.IsRunning() || !std::exchange(component.awaitsFirstFrame, false)) continue;
    hasLeavers = true;
    component.Call(&Component::OnFirstFrame);
  }
}

void Turns::DropLeavers() {
  if (!std::exchange(hasLeavers, false)) return;
  for (size_t turn = 0; turn < TurnCount; ++turn) {
    std::erase_if(lists[turn], [turn](const Entry& entry) {
      entry.component->listed[turn] = Belongs(*entry.component, turn);
      return !entry.component->listed[turn];
    });
  }
}

bool Turns::Belongs(const Component& component, size_t turn) {
  return component.IsRunning() &&
         (turn == FirstFrame ? component.awaitsFirstFrame : component.componentClass->takes[turn]);
}
}  // namespace platform
