#include "ui/widgets/lua_ui_pointable_dragable.h"

#include "ui/widgets/pointer_methods.h"

using ui::PointerMethods;

void LuaUIPointableDragable::OnPressed(const Pointer& pointer) {
  CallFunction(PointerMethods::Instance().pressed, pointer);
}

void LuaUIPointableDragable::OnReleased(const Pointer& pointer) {
  CallFunction(PointerMethods::Instance().released, pointer);
}

void LuaUIPointableDragable::OnClicked(const Pointer& pointer) {
  CallFunction(PointerMethods::Instance().clicked, pointer);
}

void LuaUIPointableDragable::OnDragged(const Pointer& pointer) {
  onDragEvent(pointer);
  CallFunction(PointerMethods::Instance().dragged, pointer);
}

void LuaUIPointableDragable::OnDragBegan(const Pointer& pointer) {
  onBeginDragEvent(pointer);
  CallFunction(PointerMethods::Instance().dragBegan, pointer);
}

void LuaUIPointableDragable::OnDragEnded(const Pointer& pointer) {
  onEndDragEvent(pointer);
  CallFunction(PointerMethods::Instance().dragEnded, pointer);
}
