#include "ui/widgets/lua_ui_link_text_mesh.h"

#include "platform/scene/scene.h"

using namespace platform;

void LuaUILinkTextMesh::OnClicked(const Pointer& pointer) {
  if (pointer.isDragging) return;
  const Ref<SceneObject> eye = Scenes::Find("UICamera");
  const TextMeshWrapper& text = GetControl();
  const int32_t link = text.FindLink(pointer.position, eye ? eye->Get<Camera>() : nullptr);
  CallFunction("OnClickLink", link < 0 ? std::string() : text.GetLinks()[link].id, pointer.position);
}
