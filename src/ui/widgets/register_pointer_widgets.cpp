#include "platform/script/binding.h"
#include "ui/controls/sort_ordered_render_agent.h"
#include "ui/register_types.h"
#include "ui/widgets/lua_ui_panel.h"
#include "ui/widgets/lua_ui_particle.h"
#include "ui/widgets/lua_ui_pointable.h"
#include "ui/widgets/lua_ui_pointable_dragable.h"
#include "ui/widgets/lua_ui_raw_image.h"
#include "ui/widgets/lua_ui_rotate_model.h"

void ui::RegisterPointerWidgets(platform::TypeRegistry& types) {
  types.Add<LuaUIPanel, LuaUIComponent>("LuaUIPanel");
  types.Add<LuaUIPointable, LuaUIComponent>("LuaUIPointable")
      .Method("OnPointerDown", &LuaUIPointable::OnPressed)
      .Method("OnPointerUp", &LuaUIPointable::OnReleased)
      .Method("SimulateClick", &LuaUIPointable::SimulateClick);
  types.Add<LuaUIPointableDragable, LuaUIComponent>("LuaUIPointableDragable")
      .Field("onDragEvent", &LuaUIPointableDragable::onDragEvent)
      .Field("onBeginDragEvent", &LuaUIPointableDragable::onBeginDragEvent)
      .Field("onEndDragEvent", &LuaUIPointableDragable::onEndDragEvent)
      .Method("OnPointerDown", &LuaUIPointableDragable::OnPressed)
      .Method("OnPointerUp", &LuaUIPointableDragable::OnReleased)
      .Method("OnPointerClick", &LuaUIPointableDragable::OnClicked)
      .Method("OnDrag", &LuaUIPointableDragable::OnDragged)
      .Method("OnBeginDrag", &LuaUIPointableDragable::OnDragBegan)
      .Method("OnEndDrag", &LuaUIPointableDragable::OnDragEnded);

  types.Add<LuaUIRotateModel, platform::Component>("LuaUIRotateModel")
      .Saved("targetTransform", &LuaUIRotateModel::targetTransform)
      .Method("SetTragetTransform", &LuaUIRotateModel::SetTragetTransform);
  types.Add<LuaUIRawImage, platform::RawImage>("LuaUIRawImage")
      .Saved("RoleTransform", &LuaUIRawImage::RoleTransform)
      .Method("AdjustSize", &LuaUIRawImage::AdjustSize)
      .Method("SetBloom", [](LuaUIRawImage&, platform::Ref<platform::SceneObject>) {});  // scripts still ask

  types.Add<LuaUIParticle, LuaBehaviour>("LuaUIParticle")
      .Method("Play", &LuaUIParticle::Play, false, true)
      .Method("Stop", &LuaUIParticle::Stop)
      .Method("SetLifeTime", &LuaUIParticle::SetLifeTime)
      .Method("SetTimeScaleEnable", &LuaUIParticle::SetTimeScaleEnable)
      .Method("IsSortWhenEnable", &LuaUIParticle::IsSortWhenEnable)
      .Method("ForceReorderAll", [](LuaUIParticle&) { SortOrderedRenderAgent::ForceReorderAll(); })
      .Property("Position", &LuaUIParticle::GetPosition, &LuaUIParticle::SetPosition)
      .Property("Scale", &LuaUIParticle::GetScale, &LuaUIParticle::SetScale)
      .Property("Visible", &LuaUIParticle::IsVisible, &LuaUIParticle::SetVisible);
}
