#pragma once

#include <cstdint>
#include <string>

#include "foundation/text/a10001.h"
#include "platform/core/error.h"
#include "platform/core/event.h"
#include "platform/scene/scene_object.h"
#include "ui/widgets/lua_ui_component.h"

namespace ui {
// An event of a control, and the id of the text that names the script's method for it. The method gets what
// the event tells.
template <auto Event, int32_t MethodNameId> struct Heard {
  static constexpr auto event = Event;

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
    (Subscribe<Events>((*control).*Events::event), ...);
    LuaUIComponent::OnCreated();
  }
  void OnDestroyed() override {
    if (control) (Unsubscribe<Events>((*control).*Events::event), ...);
    LuaUIComponent::OnDestroyed();
  }

 private:
  template <class Row, class... Args> void Subscribe(platform::Event<Args...>& event) {
    event.template Add<&ControlWidget::template Tell<Row, Args...>>(this);
  }
  template <class Row, class... Args> void Unsubscribe(platform::Event<Args...>& event) {
    event.template Remove<&ControlWidget::template Tell<Row, Args...>>(this);
  }
  template <class Row, class... Args> void Tell(Args... args) {
    platform::RunLogged([this] { return Describe(); },
                        [&] { CallFunction(Row::Names::Instance().method, args...); });
  }

  platform::Ref<Control> control;
};
}  // namespace ui
