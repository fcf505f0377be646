#pragma once

#include "platform/controls/selectable.h"
#include "platform/ui/graphic.h"

namespace platform {
class ToggleGroup;

// A box that a click switches on and off.
class Toggle : public Selectable, public ClickHandler {
 public:
  bool IsOn() const { return isOn; }
  // A change raises the event inside the call. If this switches the toggle on, the others of its group are
  // off by then.
  void SetOn(bool on);

  // A toggle that is on when it joins a group in which another one is on goes off.
  Ref<ToggleGroup> GetGroup() const { return group; }
  void SetGroup(Ref<ToggleGroup> value);

  // Shows only while the toggle is on.
  Ref<Graphic> GetMark() const { return mark; }
  void SetMark(Ref<Graphic> value);
  bool fadesMark = true;

  StateLook GetLook(const Graphic& shown) override;

  Event<bool> valueChanged;

 protected:
  // A click on the one that its group keeps on raises the event, too.
  void OnClicked(const Pointer& pointer) override;

 private:
  bool IsKeptOn() const;

  bool isOn = false;
  Ref<ToggleGroup> group;
  Ref<Graphic> mark;
  Fade markFade;
};
}  // namespace platform
