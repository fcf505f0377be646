#include "ui/widgets/lua_ui_pointable.h"

#include "ui/widgets/pointer_methods.h"

using namespace platform;
using ui::PointerMethods;

void LuaUIPointable::OnPressed(const Pointer& pointer) {
  CallFunction(PointerMethods::Instance().pressed, pointer);
}

void LuaUIPointable::OnReleased(const Pointer& pointer) {
  CallFunction(PointerMethods::Instance().released, pointer);
}

void LuaUIPointable::SimulateClick() {
  CallFunction(PointerMethods::Instance().pressed);
  CallFunction(PointerMethods::Instance().released);
}
