#include "platform/controls/register_types.h"

#include "platform/controls/button.h"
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
}  // namespace

void RegisterControlTypes(TypeRegistry& types) {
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
      .Saved("interactable", &Selectable::interactable)
      .Saved("transition", &Selectable::transition);
  types.Add<Button, Selectable>("Button").Saved("savedListeners", &Button::savedListeners);
}
}  // namespace platform
