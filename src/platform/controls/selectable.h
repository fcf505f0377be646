#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/controls/fade.h"
#include "platform/controls/transition.h"
#include "platform/core/event.h"
#include "platform/data/value.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/graphic.h"
#include "platform/ui/pointer.h"

namespace platform {
// A listener that a description can name: a message to an object, with what the event tells.
struct SavedListener {
  Ref<SceneObject> target;
  std::string method;
};

// What a control makes of a graphic.
struct StateLook {
  Color tint = Color::White;
  Ref<Sprite> sprite;  // null leaves that of the image
};

// The base of all controls that a player can press or choose. It is locked, pressed, pointed at or normal,
// and shows that as its transition says. A class that overrides one of its calls makes that call, too.
class Selectable : public Component, public PressHandler, public HoverHandler {
 public:
  // Whether it answers: neither it nor a group above it is switched off.
  bool IsInteractable() const { return interactable && CanvasGroup::LetAnswer(GetOwner()); }

  // The graphic that shows the state: by default that of its own object.
  Ref<Graphic> GetGraphic() const { return graphic ? graphic : GetOwner().Get<Graphic>(); }
  void SetGraphic(Ref<Graphic> value);
  // Only pictures ask. Colours fade in real time.
  virtual StateLook GetLook(const Graphic& shown);

  bool interactable = true;
  // A change to or from the mode `Animation` counts from when the control is enabled or touched.
  Transition transition;
  // They hear of the control's event before its other listeners. Copies take only these along.
  std::vector<SavedListener> savedListeners;

 protected:
  Selectable() = default;

  void OnEnabled() override { FollowState(); }
  void OnDisabled() override { presser = hoverer = std::nullopt; }
  // A press on it is none on what lies around it.
  void OnPressed(const Pointer& pointer) override { Note(pointer, presser, true); }
  void OnReleased(const Pointer& pointer) override { Note(pointer, presser, false); }
  void OnEntered(const Pointer& pointer) override { Note(pointer, hoverer, true); }
  void OnLeft(const Pointer& pointer) override { Note(pointer, hoverer, false); }

  // Of several fingers that press it, the first leads.
  bool IsLedBy(const Pointer& pointer) const { return presser == pointer.id; }
  // Whether the control itself answers that press, click or drag.
  bool Answers(const Pointer& pointer) const { return pointer.IsPrimary() && IsInteractable(); }

  // Pictures of that graphic ask for the look from now on. Those of the control's own object always do.
  void ShowBy(Graphic& shown) { shown.AddControl(*this); }

  // Tells the saved listeners, and then those of the event. A template tells nobody.
  template <class... Args> void Tell(const Event<Args...>& event, const Args&... args) const {
    if (GetOwner().IsTemplate()) return;
    // Both lists as they are now, since a listener may change them or destroy the control.
    const std::vector<SavedListener> presentListeners = savedListeners;
    const Event<Args...> presentEvent = event;
    for (const auto& [target, method] : presentListeners) {
      if (target) target->Call(method, {Value(args)...});
    }
    presentEvent.Raise(args...);
  }

 private:
  // The first of all pointers that do the same to it, by its id.
  using Leader = std::optional<int32_t>;
  void Note(const Pointer& pointer, Leader& leader, bool isThere);
  template <class Look> const Look& Choose(const StateLooks<Look>& looks) const;
  void FollowState();
  Routine<> SendTriggers();

  Ref<Graphic> graphic;
  Leader presser;
  Leader hoverer;
  Fade fade;
  std::string lastTrigger;
  RoutineHandle triggers;
};
}  // namespace platform
