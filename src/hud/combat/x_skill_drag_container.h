#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string_view>

#include "platform/scene/component.h"
#include "platform/ui/pointer.h"

// A dial with the buttons of eight skills, of which five are in sight: those of the first or of the second page.
// A finger turns it. If it lets go after a part of a turn, the dial runs on to the other page, and springs back
// after less. `LuaGameState` tells the scripts whether a finger drags it.
class XSkillDragContainer final : public platform::Component, public platform::DragHandler {
 public:
  using Pointer = platform::Pointer;

  // Shows that page, 1 or 2, with the dial at rest.
  void SetPage(int32_t number);

  // A dial that is not dragable stands still, whatever becomes of finger and page, and catches up later.
  bool IsDragable() const { return dragable; }
  void SetDragable(bool on);

  // The finger that began last turns the dial.
  void OnDragBegan(const Pointer& pointer) override;
  void OnDragged(const Pointer& pointer) override;
  void OnDragEnded(const Pointer& pointer) override;

 private:
  static constexpr int SkillCount = 8;
  static constexpr int AnchorCount = 12;

  // The child, or an error that names it.
  platform::Ref<platform::SceneObject> Find(std::string_view path) const;
  void OnCreated() override;
  void OnFrame() override;
  // Nobody tells a hidden wheel that its finger has gone.
  void OnDisabled() override { EndDrag(); }

  std::optional<platform::Vector2> PlaceOf(const Pointer& pointer) const;
  void EndDrag();
  void TurnTo(float angle);
  void LayOut();
  void PlaceButton(int skill) const;

  platform::Ref<platform::SceneObject> area;  // in whose units the finger's way is measured
  platform::Ref<platform::Transform> dial;    // null if the layout lacks anything: then the wheel does nothing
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
