#pragma once

#include <utility>

#include "platform/ui/alignment.h"
#include "platform/ui/layout/layout.h"

namespace platform {
// The base of what keeps its members in order: the active children that have a rectangle and don't ignore
// layouts.
class LayoutGroup : public LayoutController, public LayoutSource {
 public:
  // What stays free at the left, bottom, right and top.
  Vector4 GetPadding() const { return padding; }
  void SetPadding(Vector4 value) { Change(padding, value); }

  // Where the members lie if they don't fill the group, or don't fit in.
  Alignment GetChildAlignment() const { return childAlignment; }
  void SetChildAlignment(Alignment value) { Change(childAlignment, value); }

  // Whether the sizes that its members want bear on the group.
  virtual bool AsksChildren() const = 0;

 protected:
  template <class T> void Change(T& field, T value) {
    if (std::exchange(field, value) != value) Layout::Mark(GetOwner());
  }

  // Shows all members to `visit`, in the order of the tree.
  template <class Visitor> void VisitMembers(const Visitor& visit) const {
    for (int i = 0; i < GetOwner().GetChildCount(); ++i) {
      const Ref<SceneObject> child = GetOwner().GetChild(i);
      UiRect* const rect = UiRect::On(*child);
      if (rect && Layout::TakesPart(*child)) visit(*rect);
    }
  }

  float GetPaddingAlong(LayoutAxis axis) const;
  // The room for the members.
  float GetRoom(LayoutAxis axis) const;
  // Where something begins that takes so much of the room: its distance from the left or upper edge.
  float GetStart(LayoutAxis axis, float length) const;

 private:
  Vector4 padding;
  Alignment childAlignment = Alignment::TopLeft;
};
}  // namespace platform
