#include "platform/controls/register_types.h"

#include "platform/controls/button.h"
#include "platform/controls/dropdown.h"
#include "platform/controls/input_field.h"
#include "platform/controls/scroll_rect.h"
#include "platform/controls/scrollbar.h"
#include "platform/controls/slider.h"
#include "platform/controls/toggle.h"
#include "platform/controls/toggle_group.h"
#include "platform/script/binding.h"

namespace platform {
namespace {
// The looks of a control, one for each of its states.
template <class Look> void RegisterLooks(TypeRegistry& types, std::string_view name) {
  using Looks = StateLooks<Look>;
  types.Add<Looks>(name)
      .Field("normal", &Looks::normal)
      .Field("highlighted", &Looks::highlighted)
      .Field("pressed", &Looks::pressed)
      .Field("disabled", &Looks::disabled);
}

void RegisterSelectable(TypeRegistry& types) {
  RegisterLooks<Color>(types, "StateColors");
  RegisterLooks<Ref<Sprite>>(types, "StateSprites");
  RegisterLooks<std::string>(types, "StateTriggers");
  types.AddEnum<TransitionMode>("TransitionMode", {{"None", TransitionMode::None},
                                                   {"Colors", TransitionMode::Colors},
                                                   {"Sprites", TransitionMode::Sprites},
                                                   {"Animation", TransitionMode::Animation}});
  types.Add<Transition>("Transition")
      .Field("mode", &Transition::mode)
      .Field("colors", &Transition::colors)
      .Field("colorMultiplier", &Transition::colorMultiplier)
      .Field("fadeSeconds", &Transition::fadeSeconds)
      .Field("sprites", &Transition::sprites)
      .Field("triggers", &Transition::triggers);
  types.Add<SavedListener>("SavedListener")
      .Field("target", &SavedListener::target)
      .Field("method", &SavedListener::method);
  types.Add<Selectable, Component>("Selectable")
      .Saved("graphic", &Selectable::GetGraphic, &Selectable::SetGraphic)
      .Saved("interactable", &Selectable::interactable)
      .Saved("transition", &Selectable::transition)
      .Saved("savedListeners", &Selectable::savedListeners);
}

void RegisterToggles(TypeRegistry& types) {
  types.Add<ToggleGroup, Component>("ToggleGroup")
      .Saved("allowsNone", &ToggleGroup::allowsNone)
      .Property("isAnyOn", &ToggleGroup::IsAnyOn)
      .Method("GetToggles", &ToggleGroup::GetToggles)
      .Method("Register", &ToggleGroup::Register)
      .Method("Unregister", &ToggleGroup::Unregister)
      .Method("SetAllOff", &ToggleGroup::SetAllOff);
  // A copy joins the group last: if it is one too many, it goes off itself.
  types.Add<Toggle, Selectable>("Toggle")
      .Saved("isOn", &Toggle::IsOn, &Toggle::SetOn)
      .Saved("mark", &Toggle::GetMark, &Toggle::SetMark)
      .Saved("fadesMark", &Toggle::fadesMark)
      .Saved("group", &Toggle::GetGroup, &Toggle::SetGroup)
      .Event("ValueChanged", &Toggle::valueChanged);
}

void RegisterSliders(TypeRegistry& types) {
  types.AddEnum<SlideDirection>("SlideDirection", {{"LeftToRight", SlideDirection::LeftToRight},
                                                   {"RightToLeft", SlideDirection::RightToLeft},
                                                   {"BottomToTop", SlideDirection::BottomToTop},
                                                   {"TopToBottom", SlideDirection::TopToBottom}});
  types.Add<SlidingControl, Selectable>("SlidingControl")
      .Saved("value", &SlidingControl::GetValue, &SlidingControl::SetValue)
      .Saved("direction", &SlidingControl::GetDirection, &SlidingControl::SetDirection)
      .Saved("handle", &SlidingControl::GetHandleObject, &SlidingControl::SetHandleObject)
      .Event("ValueChanged", &SlidingControl::valueChanged);
  types.Add<Slider, SlidingControl>("Slider")
      .Saved("minValue", &Slider::GetMinValue, &Slider::SetMinValue)
      .Saved("maxValue", &Slider::GetMaxValue, &Slider::SetMaxValue)
      .Saved("wholeNumbers", &Slider::HasWholeNumbers, &Slider::SetWholeNumbers)
      .Saved("fill", &Slider::GetFill, &Slider::SetFill);
  types.Add<Scrollbar, SlidingControl>("Scrollbar")
      .Saved("size", &Scrollbar::GetSize, &Scrollbar::SetSize)
      .Saved("steps", &Scrollbar::GetSteps, &Scrollbar::SetSteps);
}

void RegisterScrollRect(TypeRegistry& types) {
  types.AddEnum<ScrollMovement>("ScrollMovement", {{"Free", ScrollMovement::Free},
                                                   {"Elastic", ScrollMovement::Elastic},
                                                   {"Clamped", ScrollMovement::Clamped}});
  types.AddEnum<ScrollbarVisibility>(
      "ScrollbarVisibility", {{"Permanent", ScrollbarVisibility::Permanent},
                              {"AutoHide", ScrollbarVisibility::AutoHide},
                              {"AutoHideAndExpandViewport", ScrollbarVisibility::AutoHideAndExpandViewport}});
  types.Add<ScrollRect, Component>("ScrollRect")
      .Saved("content", &ScrollRect::content)
      .Saved("viewport", &ScrollRect::viewport)
      .Saved("horizontal", &ScrollRect::horizontal)
      .Saved("vertical", &ScrollRect::vertical)
      .Saved("movement", &ScrollRect::movement)
      .Saved("elasticity", &ScrollRect::elasticity)
      .Saved("inertia", &ScrollRect::inertia)
      .Saved("decelerationRate", &ScrollRect::decelerationRate)
      .Saved("scrollSensitivity", &ScrollRect::scrollSensitivity)
      .Saved("horizontalScrollbar", &ScrollRect::GetHorizontalScrollbar, &ScrollRect::SetHorizontalScrollbar)
      .Saved("verticalScrollbar", &ScrollRect::GetVerticalScrollbar, &ScrollRect::SetVerticalScrollbar)
      .Saved("horizontalScrollbarVisibility", &ScrollRect::GetHorizontalScrollbarVisibility,
             &ScrollRect::SetHorizontalScrollbarVisibility)
      .Saved("verticalScrollbarVisibility", &ScrollRect::GetVerticalScrollbarVisibility,
             &ScrollRect::SetVerticalScrollbarVisibility)
      .Saved("horizontalScrollbarSpacing", &ScrollRect::GetHorizontalScrollbarSpacing,
             &ScrollRect::SetHorizontalScrollbarSpacing)
      .Saved("verticalScrollbarSpacing", &ScrollRect::GetVerticalScrollbarSpacing,
             &ScrollRect::SetVerticalScrollbarSpacing)
      .Property("normalizedPosition", &ScrollRect::GetNormalizedPosition, &ScrollRect::SetNormalizedPosition)
      .Property(
          "horizontalNormalizedPosition",
          [](const ScrollRect& rect) { return rect.GetNormalizedPosition().x; },
          &ScrollRect::SetHorizontalNormalizedPosition)
      .Property(
          "verticalNormalizedPosition", [](const ScrollRect& rect) { return rect.GetNormalizedPosition().y; },
          &ScrollRect::SetVerticalNormalizedPosition)
      .Field("velocity", &ScrollRect::velocity)
      .Event("ValueChanged", &ScrollRect::valueChanged);
}

void RegisterDropdown(TypeRegistry& types) {
  types.Add<DropdownOption>("DropdownOption")
      .Field("text", &DropdownOption::text)
      .Field("image", &DropdownOption::image);
  types.Add<Dropdown, Selectable>("Dropdown")
      .Saved("options", &Dropdown::GetOptions, &Dropdown::SetOptions)
      .Saved("value", &Dropdown::GetValue, &Dropdown::SetValue)
      .Saved("caption", &Dropdown::caption)
      .Saved("captionImage", &Dropdown::captionImage)
      .Saved("list", &Dropdown::list)
      .Saved("itemLabel", &Dropdown::itemLabel)
      .Saved("itemImage", &Dropdown::itemImage)
      .Method("Show", &Dropdown::Show)
      .Method("Hide", &Dropdown::Hide)
      .Event("ValueChanged", &Dropdown::valueChanged);
}

void RegisterInputField(TypeRegistry& types) {
  types.AddEnum<LineType>(
      "LineType",
      {{"Single", LineType::Single}, {"Submit", LineType::Submit}, {"Newline", LineType::Newline}});
  types.AddEnum<ContentType>("ContentType", {{"Standard", ContentType::Standard},
                                             {"WholeNumber", ContentType::WholeNumber},
                                             {"Decimal", ContentType::Decimal},
                                             {"LettersAndDigits", ContentType::LettersAndDigits},
                                             {"Password", ContentType::Password}});
  types.Add<InputField, Selectable>("InputField")
      .Saved("text", &InputField::GetText, &InputField::SetText)
      .Saved("label", &InputField::label)
      .Saved("placeholder", &InputField::placeholder)
      .Saved("characterLimit", &InputField::characterLimit)
      .Saved("lineType", &InputField::lineType)
      .Saved("contentType", &InputField::GetContentType, &InputField::SetContentType)
      .Saved("readOnly", &InputField::readOnly)
      .Event("ValueChanged", &InputField::valueChanged)
      .Event("EditEnded", &InputField::editEnded);
}
}  // namespace

void RegisterControlTypes(TypeRegistry& types) {
  RegisterSelectable(types);
  types.Add<Button, Selectable>("Button").Event("Clicked", &Button::clicked);
  RegisterToggles(types);
  RegisterSliders(types);
  RegisterScrollRect(types);
  RegisterDropdown(types);
  RegisterInputField(types);
}
}  // namespace platform
