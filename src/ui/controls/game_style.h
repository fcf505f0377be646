#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "platform/core/error.h"
#include "platform/scene/component.h"

// A control that can take over the look of another one of its class.
class IGameStyleComponent {
 public:
  virtual ~IGameStyleComponent() = default;

  bool IsCustom() const { return custom; }
  const std::string& GetGameStyle() const { return gameStyle; }
  // Raises if the style is a control of another class, or lacks a part that has a look.
  virtual void SetGameStyle(const platform::Component& styleObject) = 0;

  bool custom = false;    // its look is its own
  std::string gameStyle;  // the name of the look that it was given
};

namespace ui {
// Copies what descriptions can write, by the names that they use, in this order.
void TakeLook(platform::Component& control, const platform::Component& style,
              std::initializer_list<std::string_view> fields);

// Raises if it is of another class than `control`.
template <class T> const T& AsStyleFor(const T& control, const platform::Component& styleObject) {
  if (const T* style = dynamic_cast<const T*>(&styleObject)) return *style;
  throw platform::Error("{} cannot look like {}", control.Describe(), styleObject.Describe());
}
}  // namespace ui
