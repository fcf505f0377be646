#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "platform/scene/component.h"

namespace platform {
// Who gets the calls of a frame, and in which order. The lists change only between those calls, so a hook may
// do as it likes.
class Turns {
 public:
  static Turns& Instance();

  // To be told when a component begins to run, stops, or is destroyed.
  void NoteChange(Component& component);

  // At the beginning of a frame: those that began to run take part from now on.
  void Admit();
  void CallFirstFrames();
  void CallFrames() { CallAll<&Component::OnFrame>(Turn::Frame); }
  void CallLateFrames() { CallAll<&Component::OnLateFrame>(Turn::LateFrame); }
  // To be called before the memory of a component goes.
  void DropLeavers();

 private:
  struct Entry {
    int order;
    int32_t instanceId;
    Component* component;
    auto operator<=>(const Entry&) const = default;
  };

  template <Component::LifeCall Method> void CallAll(Turn turn) {
    for (const Entry& entry : lists[static_cast<size_t>(turn)]) {
      Component& component = *entry.component;
      if (component.IsRunning() && !component.awaitsFirstFrame) component.Call(Method);
    }
  }
  static bool Belongs(const Component& component, size_t turn);

  std::array<std::vector<Entry>, TurnCount> lists;
  std::vector<Ref<Component>> newcomers;
  std::vector<Entry> arriving, merged;  // kept for their memory
  bool hasLeavers = false;
};
}  // namespace platform
