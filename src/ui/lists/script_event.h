#pragma once

#include "platform/core/object.h"
#include "ui/controls/pieces/x_component_event.h"

namespace ui {
// The event of a widget that scripts may hear, too: `list.onItemClicked:AddListener(f)`.
template <class... Args>
class ScriptEvent final : public platform::Object, public XComponentEvent<Args...> {};
}  // namespace ui
