/*
 * Runs a dropdown whose open list is built anew by each `Show` and destroyed by `Hide`. `Show`
 * puts a cover with its own canvas below the root canvas, then a clear button that closes it, then
 * a copy of `list` with one item for each option. A changed toggle goes through `SetValue`, which
 * updates the caption before it tells the listeners, and then hides the list. Outside a template,
 * `value` is kept within the options, because the caption uses it as an index.
 */
#include "platform/controls/dropdown.h"

#include <algorithm>

#include "platform/controls/button.h"
#include "platform/controls/toggle.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_raycaster.h"

namespace platform {
namespace {
constexpr int32_t TopOrder = 30'000;  // above all that layouts and scripts use

void ShowOption(const DropdownOption& option, Ref<Label> label, Ref<Image> image) {
  if (label) label->SetText(option.text);
  if (!image) return;
  image->SetSprite(option.image);
  // Without a picture the image is switched off, so that it does not show as an empty box.
  image->SetEnabled(bool(option.image));
}

Ref<Canvas> FindRoot(const Component& control) {
  // Climbs from canvas to canvas, each time starting above the one just found. Null if the control
  // lies below none.
  Ref<Canvas> canvas = Canvas::Over(control.GetOwner());
  while (canvas && !canvas->IsRoot()) canvas = Canvas::Over(canvas->GetOwner().GetParent());
  return canvas;
}

SceneObject& AddCover(std::string_view name, SceneObject& parent) {
  SceneObject& object = *SceneObject::Create(name, parent);
  UiRect::Of(object).FillParent();
  return object;
}

// The rectangle stays as it is to the eye, whatever the new parent's size.
void MoveBelow(SceneObject& parent, SceneObject& object) {
  UiRect& rect = UiRect::Of(object);
  // Size and position are read first, because the new parent and the new anchors can change both.
  const Vector2 size = rect.GetRect().Size();
  const Vector3 position = object.GetTransform().GetPosition();
  object.SetParent(parent, Keep::World);
  // With both anchors in one point, the size delta is the size itself and no longer depends on the
  // parent.
  rect.SetAnchorMin({0.5f, 0.5f});
  rect.SetAnchorMax({0.5f, 0.5f});
  rect.SetSizeDelta(size);
  object.GetTransform().SetPosition(position);
}

bool IsInside(const SceneObject& object, const SceneObject& frame) {
  const Rect room = UiRect::On(frame)->GetRect();
  return std::ranges::all_of(UiRect::On(object)->GetWorldCorners(), [&](Vector3 corner) {
    // The frame's rectangle is in its own space, so the corners are brought there before they are
    // compared.
    const Vector3 point = frame.GetTransform().PointToLocal(corner);
    return room.Contains({point.x, point.y});
  });
}

// What would hang out of the frame goes to the other side of the control, if there is room.
void KeepInside(SceneObject& open, const SceneObject& control, const SceneObject& frame) {
  if (IsInside(open, frame)) return;
  const auto middleOf = [](const SceneObject& object) {
    const std::array corners = UiRect::On(object)->GetWorldCorners();
    // Corners 0 and 2 lie opposite each other, so half their sum is the middle.
    return (corners[0] + corners[2]) / 2;
  };
  Transform& transform = open.GetTransform();
  const Vector3 up = transform.GetUp(), hanging = transform.GetPosition();
  // Mirrors the list at the middle of the control. If its middle is 100 below, the dot product is
  // -100 and the list moves up by 200, to 100 above.
  transform.SetPosition(hanging - up * 2 * Dot(middleOf(open) - middleOf(control), up));
  // The other side has no room either, so it hangs as before.
  if (!IsInside(open, frame)) transform.SetPosition(hanging);
}

// The object that has in `copy` the place of this one in `original`. Null if it lies outside.
Ref<SceneObject> FindTwin(Ref<SceneObject> object, const SceneObject& original, SceneObject& copy) {
  // Climbs to `original`, then comes back down in `copy` by child numbers: the second child of the
  // first child there gives the second child of the first child here. This needs both trees to
  // have their children in the same order.
  if (!object) return nullptr;
  if (object.Get() == &original) return copy;
  const Ref<SceneObject> parent = object->GetParent(), twin = FindTwin(parent, original, copy);
  if (!twin) return nullptr;
  const std::vector<Ref<SceneObject>> siblings = parent->GetChildren();
  return twin->GetChild(static_cast<int>(std::ranges::find(siblings, object) - siblings.begin()));
}

template <class Part> Ref<Part> FindTwin(Ref<Part> part, const SceneObject& original, SceneObject& copy) {
  const Ref<SceneObject> twin = part ? FindTwin(Ref(part->GetOwner()), original, copy) : nullptr;
  return twin ? twin->Get<Part>() : nullptr;
}
}  // namespace

void Dropdown::SetOptions(std::vector<DropdownOption> all) {
  options = std::move(all);
  if (GetOwner().IsTemplate()) return;  // its fields come in any order
  Hide();
  // Limits the old value to the new options: 4 becomes 2 when there are three, and the listeners
  // are told.
  SetValue(value);
  // Needed as well, since `SetValue` does nothing for an equal number, whose text may be new.
  ShowCaption();
}

void Dropdown::SetValue(int32_t number) {
  // A template keeps the number unchecked, as its options may not be there yet: a 2 would become 0
  // against an empty list. `FinishCopy` limits it in the copy.
  const int32_t next = GetOwner().IsTemplate() ? number : Limit(number);
  if (std::exchange(value, next) == next || GetOwner().IsTemplate()) return;
  ShowCaption();
  Tell(valueChanged, next);
}

void Dropdown::Show() {
  const Ref<Canvas> root = FindRoot(*this);
  if (openList || options.empty() || !root) return;
  if (!list || !list->GetInChildren<Toggle>(true)) throw Error("{} has no list with a toggle", Describe());

  SceneObject& top = AddCover("Dropdown List", root->GetOwner());
  // Set before the rest is built, so that `Hide` can remove the cover even if a later step raises.
  openList = top;
  top.SetLayer(GetOwner().GetLayer());
  const Ref<Canvas> canvas = top.Add<Canvas>();
  canvas->sortingOrder = TopOrder;
  canvas->SetOverridesSorting(true);
  top.Add<CanvasRaycaster>();

  // Covers everything and is clear, so a tap beside the list lands on it and closes the list.
  SceneObject& rest = AddCover("Blocker", top);
  rest.Add<Image>()->SetColor(Color::Clear);
  rest.Add<Button>()->clicked.Add<&Dropdown::Hide>(this);

  // Copied next to the original first, where it gets the original's size and place; `MoveBelow`
  // then keeps these.
  const Ref<SceneObject> copy = SceneObject::Copy(*list, list->GetParent());
  MoveBelow(top, *copy);
  FillList(*copy);
  // Follows `FillList`, which settles the height that has to fit. The copy is made active last,
  // when it is complete.
  KeepInside(*copy, GetOwner(), top);
  copy->SetActive(true);
}

void Dropdown::Hide() { Destroy(std::exchange(openList, nullptr)); }

void Dropdown::OnEnabled() {
  Selectable::OnEnabled();
  ShowCaption();
}

void Dropdown::OnDisabled() {
  Selectable::OnDisabled();
  // The open list lies below the root canvas, not below this control, so it would not vanish with
  // it.
  Hide();
}

void Dropdown::OnClicked(const Pointer& pointer) {
  if (Answers(pointer) && !pointer.isDragging) Show();
}

void Dropdown::FinishCopy(const Component& /*source*/) { value = Limit(value); }

int32_t Dropdown::Limit(int32_t number) const {
  // Without options the upper bound would be -1; the inner maximum makes it 0, so the range stays
  // valid and the value is 0.
  return std::clamp(number, 0, std::max(static_cast<int32_t>(options.size()) - 1, 0));
}

void Dropdown::ShowCaption() const {
  const bool isEmpty = options.empty();
  ShowOption(isEmpty ? DropdownOption() : options[value], caption, captionImage);
}

// The items hang from the upper edge of what holds them, which grows with them. A list with room for more
// shrinks.
void Dropdown::FillList(SceneObject& open) {
  SceneObject& first = open.GetInChildren<Toggle>(true)->GetOwner();
  SceneObject& holder = *first.GetParent();
  UiRect &rect = UiRect::Of(first), &room = UiRect::Of(holder);
  // Height and place are measured before the anchors change, since they describe the item as it
  // was laid out.
  const float height = rect.GetRect().height;
  // The distance from the upper edge of the holder. With the edge at 50 and the item at 40 it is
  // -10, and items 20 high go to -10, -30 and -50.
  const float place = first.GetTransform().GetLocalPosition().y - room.GetRect().Max().y;
  rect.SetAnchorMin({rect.GetAnchorMin().x, 1});
  rect.SetAnchorMax({rect.GetAnchorMax().x, 1});
  rect.SetSizeDelta({rect.GetSizeDelta().x, height});
  const float x = rect.GetAnchoredPosition().x;

  const auto count = static_cast<int32_t>(options.size());
  for (int32_t number = 0; number < count; ++number) {
    SceneObject& item = number == 0 ? first : *SceneObject::Copy(first, holder);
    UiRect::Of(item).SetAnchoredPosition({x, place - height * static_cast<float>(number)});
    FillItem(item, number);
  }
  // The first item has its room already, so three options of 20 add 40. `Show` makes sure that
  // there is at least one.
  const float growth = height * static_cast<float>(count - 1);
  room.SetSizeDelta(room.GetSizeDelta() + Vector2{0, growth});
  // The items lie directly in the list, so there is no frame between them to shrink.
  if (&holder == &open) return;
  // If the frame around the holder is 150 high and the holder 60, the whole list loses 90.
  const float spare = UiRect::Of(*holder.GetParent()).GetRect().height - room.GetRect().height;
  UiRect& whole = UiRect::Of(open);
  if (spare > 0) whole.SetSizeDelta(whole.GetSizeDelta() - Vector2{0, spare});
}

void Dropdown::FillItem(SceneObject& item, int32_t number) {
  // The label and the image are parts of the original list, so their places are looked up from its
  // toggle, not from the item's.
  const SceneObject& original = list->GetInChildren<Toggle>(true)->GetOwner();
  ShowOption(options[number], FindTwin(itemLabel, original, item), FindTwin(itemImage, original, item));
  const Ref<Toggle> toggle = item.Get<Toggle>();
  toggle->SetGroup(nullptr);  // whatever happens to one is the player's choice
  // Set before the listener is added, or filling the list would already count as a choice.
  toggle->SetOn(number == value);
  // Turning off the chosen item also arrives here: the value stays as it is and the list closes.
  toggle->valueChanged.Add(Delegate<void(bool)>::Of(this, [this, number](bool) {
    if (IsInteractable()) SetValue(number);
    Hide();
  }));
}
}  // namespace platform
