#pragma once

#include "ui/widgets/lua_ui_component.h"

// A panel, or a part of one, that only has a script's table.
class LuaUIPanel final : public LuaUIComponent {};
