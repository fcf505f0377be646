#pragma once

#include <vector>

#include "platform/core/singleton.h"
#include "platform/ui/layout/layout_controller.h"
#include "platform/ui/ui_rect.h"

namespace platform {
// Keeps in order what lies in layout groups. Groups inside each other whose sizes depend on one another are
// one layout. A change marks its layout, and the next canvas cycle rebuilds each marked one, once: widths are
// measured from the children up and set from the top down, and then the heights. What hooks change meanwhile
// waits for the cycle after that.
class Layout {
 public:
  static Layout& Instance() { return Singleton<Layout>(); }

  // For changes that bear on the size of the object, or on what it places, and of which the layout can't
  // hear, such as those of a graphic that drops its requests. Does nothing outside of all groups.
  static void Mark(const SceneObject& object);
  // The same, but the layout of the object is right when this returns.
  static void Rebuild(const SceneObject& object);
  // Whether layouts are being rebuilt, or hooks run because of that.
  static bool IsRunning() { return Instance().isRunning; }

  // The size that the object gets in a group with enough room. It is its own where nobody has a say.
  static Vector2 GetPreferredSize(SceneObject& object);

  // For groups. Whether the one above the object places it, if there is one.
  static bool TakesPart(const SceneObject& object);
  // What all on the object say together. No part is below 0.
  static LayoutSize Measure(UiRect& rect, LayoutAxis axis);
  // Lets the object place what lies in it.
  static void LayOutInside(UiRect& rect, LayoutAxis axis);

 private:
  friend class CanvasCycle;
  friend class LayoutController;
  friend class LayoutElement;
  friend class UiRect;

  // The top of a layout that is to be rebuilt.
  struct Due {
    int depth;
    Ref<UiRect> top;
  };

  void Run();

  // The object has come into the group above it, or has left that.
  static void MarkAround(const SceneObject& object);
  static void NoteResize(UiRect& rect);

  static UiRect* FindTop(UiRect& rect);
  void AddDue(UiRect& rect);
  void RebuildDue();
  void RebuildNow(UiRect& top);
  void TellPhase(LayoutPhase phase) const;

  std::vector<Ref<UiRect>> marked;
  std::vector<Due> due;  // the uppermost last
  Ref<UiRect> current;   // the top of the layout that is being rebuilt. No hook runs meanwhile
  bool isRunning = false;
  std::vector<Ref<LayoutController>> awaiting;  // the phases of the next cycle
  std::vector<Ref<LayoutController>> called;    // in this one
};
}  // namespace platform
