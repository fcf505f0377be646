/*
 * Turns the moves, presses and scrolls of one pointer into calls to the handlers on the objects
 * under it. MoveTo sets what lies under the pointer, and Press, Release and Scroll rely on it, so
 * it has to come first in a frame. Press picks the objects that get the later release and drag
 * calls, even when the pointer has moved off them by then.
 */
#include "platform/ui/contact.h"

#include <utility>

#include "platform/controls/selectable.h"
#include "platform/ui/canvas.h"
#include "platform/ui/graphic.h"
#include "platform/ui/handlers.h"
#include "platform/ui/pointers.h"

namespace platform {
void Contact::MoveTo(Vector2 position, Ref<Graphic> graphic) {
  // While something may be dragged, the movement adds up until Drag has passed it on; otherwise it
  // is that of this move alone.
  if (!dragged) pointer.movement = {};
  pointer.movement += position - pointer.position;
  pointer.position = position;
  isOverUi = bool(graphic);
  under = graphic ? &graphic->GetOwner() : nullptr;

  if (pointer.IsPrimary()) Hover(Handlers::FindUpward<HoverHandler>(under));
  Drag();
}

void Contact::Hover(Ref<SceneObject> next) {
  if (next == entered) return;
  // The new state is in place before any handler runs, so one that looks here again doesn't find
  // the old object.
  const Ref<SceneObject> left = std::exchange(entered, next);
  Handlers::Call(left, &HoverHandler::OnLeft, pointer);
  Handlers::Call(next, &HoverHandler::OnEntered, pointer);
}

// A drag begins some way from the press, and the way up to there belongs to its first step.
void Contact::Drag() {
  // With a threshold of 10 and three moves of 4 in a line, the first two stop below at distances 4
  // and 8. The third, at 12, begins the drag, and OnDragged gets a movement of 12.
  if (!Handlers::Has<DragHandler>(dragged) || pointer.movement == Vector2()) return;
  if (!pointer.isDragging) {
    if (Distance(pointer.position, pointer.pressPosition) < Pointers::Instance().dragThreshold) return;
    pointer.isDragging = true;
    Handlers::Call(dragged, &DragHandler::OnDragBegan, pointer);
  }
  Handlers::Call(dragged, &DragHandler::OnDragged, pointer);
  pointer.movement = {};
}

void Contact::Press() {
  isDown = true;
  pointer.movement = {};
  pointer.pressPosition = pointer.position;
  const Ref<Canvas> canvas = Canvas::Over(under);
  pointer.pressCamera = canvas ? canvas->GetCameraInForce() : nullptr;
  const Ref<Selectable> control = under ? under->GetRunningInParents<Selectable>() : nullptr;
  // A press beside all controls, or on one that isn't interactable, takes the selection away.
  Pointers::Instance().Select(control && control->IsInteractable() ? &control->GetOwner() : nullptr);

  pressed = Handlers::FindUpward<PressHandler>(under);
  // An object that only handles clicks is remembered too, since Release compares the click handler
  // with what was pressed.
  if (!pressed) pressed = Handlers::FindUpward<ClickHandler>(under);
  dragged = Handlers::FindUpward<DragHandler>(under);
  Handlers::Call(pressed, &PressHandler::OnPressed, pointer);
  Handlers::Call(dragged, &DragHandler::OnDragPrepared, pointer);
}

void Contact::Release(bool isCanceled) {
  isDown = false;
  Handlers::Call(pressed, &PressHandler::OnReleased, pointer);
  // If a child handles the press and its parent the click, the two differ and no click follows. If
  // both are null they are equal, but then Call does nothing.
  const bool isClick = !isCanceled && Handlers::FindUpward<ClickHandler>(under) == pressed;
  if (isClick) Handlers::Call(pressed, &ClickHandler::OnClicked, pointer);
  if (pointer.isDragging) Handlers::Call(dragged, &DragHandler::OnDragEnded, pointer);
  pointer.isDragging = false;
  pressed = dragged = nullptr;
}

void Contact::Scroll(Vector2 notches) {
  pointer.scroll = notches;
  Handlers::Call(Handlers::FindUpward<ScrollHandler>(under), &ScrollHandler::OnScrolled, pointer);
  pointer.scroll = {};
}

void Contact::Leave(bool isCanceled) {
  if (isDown) Release(isCanceled);
  Hover(nullptr);
  hasLeft = true;
}
}  // namespace platform
