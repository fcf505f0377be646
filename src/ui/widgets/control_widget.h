#pragma once

#include <cstdint>
#include <string>
#include <type_traits>

#include "foundation/text/a10001.h"
#include "platform/core/error.h"
#include "platform/core/event.h"
#include "platform/scene/scene_object.h"
#include "ui/controls/pieces/guard.h"
#include "ui/controls/pieces/x_component_event.h"
#include "ui/widgets/lua_ui_component.h"

namespace ui {
// An event of a control, and the id of the text that names the script's method for it. The method gets what
// the event tells; an `XComponentEvent` tells first who raises it, and this the method doesn't get. If the
// event lies on a part of the control, `Part` is the control's getter for that, which gives a `Ref`.
template <auto Event, int32_t MethodNameId, auto Part = nullptr> struct Heard {
  // Null if the part is missing.
  template <class Control> static auto* FindEvent(Control& control) {
    if constexpr (std::is_null_pointer_v<decltype(Part)>) {
      return &(control.*Event);
    } else {
      const auto part = (control.*Part)();
      return part ? &((*part).*Event) : nullptr;
    }
  }

  struct Names : foundation::Names<Names> {
    const std::string method = Names::Text(MethodNameId);
  };
};

// The base of the widgets that tell their script what happens to a control. Such a class is a row:
//   class LuaUIDoor final : public ui::ControlWidget<Door, ui::Heard<&Door::opened, 20300>> {};
template <class Control, class... Events> class ControlWidget : public LuaUIComponent {
 public:
  // The one on the widget's object, which gets one if it has none. Raises before the widget is first active,
  // and once the control is gone.
  Control& GetControl() const {
    if (!control) throw platform::Error("{} has no control, as it was never active or lost it", Describe());
    return *control;
  }

 protected:
  // The script may use the control as soon as it hears "Awake".
  void OnCreated() override {
    control = GetOwner().template GetOrAdd<Control>();
    (Subscribe<Events>(Events::FindEvent(*control)), ...);
    LuaUIComponent::OnCreated();
  }
  void OnDestroyed() override {
    if (control) (Unsubscribe<Events>(Events::FindEvent(*control)), ...);
    LuaUIComponent::OnDestroyed();
  }

 private:
  template <class Row, class... Args> void Subscribe(platform::Event<Args...>* event) {
    if (event) event->template Add<&ControlWidget::template Tell<Row, Args...>>(this);
  }
  template <class Row, class... Args> void Unsubscribe(platform::Event<Args...>* event) {
    if (event) event->template Remove<&ControlWidget::template Tell<Row, Args...>>(this);
  }
  template <class Row, class Sender, class... Args> void Subscribe(XComponentEvent<Sender, Args...>* event) {
    if (event) event->template AddListener<&ControlWidget::template TellOf<Row, Sender, Args...>>(this);
  }
  template <class Row, class Sender, class... Args>
  void Unsubscribe(XComponentEvent<Sender, Args...>* event) {
    if (event) event->template RemoveListener<&ControlWidget::template TellOf<Row, Sender, Args...>>(this);
  }

  template <class Row, class Sender, class... Args> void TellOf(Sender /*sender*/, Args... args) {
    Tell<Row>(args...);
  }
  template <class Row, class... Args> void Tell(Args... args) {
    Guard(*this, [&] { CallFunction(Row::Names::Instance().method, args...); });
  }

  platform::Ref<Control> control;
};
}  // namespace ui
