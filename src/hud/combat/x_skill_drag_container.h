#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string_view>

#include "platform/scene/component.h"
#include "platform/ui/pointer.h"

// A dial with the buttons of eight skills, of which five are in sight: those of the first or the second page.
// A finger turns it. Let go after a part of a turn, the dial runs on to the other page; after less it springs
// back. `LuaGameState` tells the scripts whether a finger drags it.
class XSkillDragContainer final : public platform::Component, public platform::DragHandler {
 public:
  using Pointer = platform::Pointer;

  static constexpr int SkillCount = 8;
  static constexpr int AnchorCount = 12;

  // Shows that page, 1 or 2, with the dial at rest.
  void SetPage(int32_t number);

  // A wheel that isn't dragable keeps its buttons where they are. What it misses it makes up for afterwards.
  bool IsDragable() const { return dragable; }
  void SetDragable(bool on);

  // The finger that began last turns the dial.
  void OnDragBegan(const Pointer& pointer) override;
  void OnDragged(const Pointer& pointer) override;
  void OnDragEnded(const Pointer& pointer) override;

 private:
  void OnCreated() override;
  void OnFrame() override;
  // Nobody tells a hidden wheel that its finger has gone.
  void OnDisabled() override { EndDrag(); }

  std::optional<platform::Vector2> PlaceOf(const Pointer& pointer) const;
  void EndDrag();
  void TurnTo(float angle);
  void LayOut();
  void PlaceButton(int skill) const;

  platform::Ref<platform::SceneObject> area;  // in its units the finger's way is measured
  platform::Ref<platform::Transform> dial;    // null if any child was missing: then the wheel does nothing
  std::array<platform::Ref<platform::SceneObject>, SkillCount> buttons;
  std::array<platform::Ref<platform::SceneObject>, AnchorCount> anchors;
  std::array<platform::Ref<platform::SceneObject>, 2> pageMarks;

  int32_t page = 1;
  bool dragable = true;

  std::optional<int32_t> finger;           // that drags the dial
  std::optional<platform::Vector2> place;  // where it was

  // After a drag the dial runs from one angle to another, both counted from rest.
  bool isSettling = false;
  float settleStart = 0;
  float settleGoal = 0;
  float settleSeconds = 0;  // since the drag ended
};
