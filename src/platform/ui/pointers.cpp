/*
 * Turns the state of fingers and mouse buttons into contacts once per frame, and holds the focus.
 * A frame first drops contacts that left in an earlier one and a focus on an inactive object, then
 * follows each touch, then the mouse. A contact is found by its id or made, and is moved onto the
 * graphic below it before it is pressed, released or let go, so a press meets what lies there now.
 */
#include "platform/ui/pointers.h"

#include <algorithm>
#include <utility>

#include "platform/core/singleton.h"
#include "platform/input/mouse.h"
#include "platform/input/touches.h"
#include "platform/scene/frame.h"
#include "platform/ui/canvas_raycaster.h"
#include "platform/ui/debug_gui.h"
#include "platform/ui/graphic.h"
#include "platform/ui/handlers.h"

namespace platform {
namespace {
// What lies below the developers' buttons is out of reach.
Ref<Graphic> FindGraphic(Vector2 pixel) {
  return DebugGui::Instance().Covers(pixel) ? nullptr : CanvasRaycaster::FindGraphic(pixel);
}
}  // namespace

Pointers& Pointers::Instance() { return Singleton<Pointers>(); }

Pointers::Pointers() {
  Mouse::Instance();  // from now on it takes part in frames, and so do the fingers
  Frame::At(FrameStep::Pointers).Add<&Pointers::BeginFrame>(this);
}

bool Pointers::IsOverUi(int32_t pointerId) const {
  const auto found = std::ranges::find(contacts, pointerId, &Contact::GetId);
  // The developers' buttons count as UI too, though `FindGraphic` gives null for a pixel that they
  // cover.
  return found != contacts.end() && (found->IsOverUi() || DebugGui::Instance().Covers(found->GetPosition()));
}

void Pointers::Select(Ref<SceneObject> object) {
  if (object == selected) return;
  // The field changes before any handler runs, so a handler that asks for the focus or moves it
  // already meets the new state.
  const Ref<SceneObject> former = std::exchange(selected, object);
  Handlers::Visit<FocusHandler>(former, [](FocusHandler& handler) { handler.OnFocusLost(); });
  if (selected != object) return;  // a listener has moved it on
  Handlers::Visit<FocusHandler>(object, [](FocusHandler& handler) { handler.OnFocused(); });
}

void Pointers::BeginFrame() {
  std::erase_if(contacts, [](const Contact& contact) { return contact.HasLeft(); });
  if (selected && !selected->IsActiveInTree()) selected = nullptr;
  for (const Touch& touch : Touches::Instance().All()) Follow(touch);
  FollowMouse();
}

void Pointers::Follow(const Touch& touch) {
  Contact& finger = ContactOf(touch.fingerId, touch.position);
  finger.MoveTo(touch.position, FindGraphic(touch.position));
  // A touch that begins and ends within one frame is pressed first and leaves after that.
  if (touch.phase == TouchPhase::Began) finger.Press();
  if (touch.IsOver()) finger.Leave(touch.phase == TouchPhase::Canceled);
}

void Pointers::FollowMouse() {
  const Mouse& mouse = Mouse::Instance();
  if (mouse.IsSimulated()) {
    for (Contact& contact : contacts) {
      // Negative ids are mouse buttons. While a finger plays the mouse they are cancelled and
      // erased at once, so that the same touch doesn't act twice.
      if (contact.GetId() < 0) contact.Leave(true);
    }
    std::erase_if(contacts, [](const Contact& contact) { return contact.GetId() < 0; });
    return;
  }
  const Ref<Graphic> graphic = FindGraphic(mouse.GetPosition());
  for (size_t button = 0; button < Mouse::ButtonCount; ++button) FollowButton(button, graphic);
  // The wheel goes through the left button's contact, which the loop above has already moved to
  // this place.
  if (mouse.GetWheel() != 0) ContactOf(-1, mouse.GetPosition()).Scroll({0, mouse.GetWheel()});
}

// A button may go up and down again between two frames, or down and up.
void Pointers::FollowButton(size_t button, Ref<Graphic> graphic) {
  const Mouse& mouse = Mouse::Instance();
  Contact& contact = ContactOf(-1 - static_cast<int32_t>(button), mouse.GetPosition());
  contact.MoveTo(mouse.GetPosition(), graphic);
  // Taken before any change, as it tells the two orders apart. Down, up, down gives a release and
  // then a press; up, down, up gives a press and then a release.
  const bool wasDown = contact.IsDown();
  if (wasDown && (mouse.WentUp(button) || !mouse.IsHeld(button))) contact.Release();
  if (mouse.WentDown(button)) contact.Press();
  if (!wasDown && mouse.WentUp(button)) contact.Release();
}

Contact& Pointers::ContactOf(int32_t pointerId, Vector2 position) {
  const auto found = std::ranges::find(contacts, pointerId, &Contact::GetId);
  // Adding may move the vector's contacts in memory, so a reference from an earlier call doesn't
  // outlive it.
  return found == contacts.end() ? contacts.emplace_back(pointerId, position) : *found;
}
}  // namespace platform
