#include "platform/script/binding.h"
#include "ui/register_types.h"
#include "ui/widgets/control_widgets.h"
#include "ui/widgets/lua_ui_link_text_mesh.h"

namespace {
void SetToggleVisible(ToggleGroupWrapper& group, int32_t index, bool state) {
  if (const platform::Ref<ToggleWrapper> toggle = group.GetToggle(index)) toggle->SetVisible(state);
}
void SetRepeatClick(ToggleGroupWrapper& group, bool state) { group.canRepeatClick = state; }
}  // namespace

void ui::RegisterControlWidgets(platform::TypeRegistry& types) {
  types.Add<LuaUIInputField, LuaUIComponent>("LuaUIInputField");
  types.Add<LuaUIInputFieldMesh, LuaUIComponent>("LuaUIInputFieldMesh");
  types.Add<LuaUILinkTextMesh, LuaUIComponent>("LuaUILinkTextMesh")
      .Method("OnPointerClick", &LuaUILinkTextMesh::OnClicked)
      .Method("OnPointerDown", &LuaUILinkTextMesh::OnPressed);
  types.Add<LuaUIToggle, LuaUIComponent>("LuaUIToggle")
      .Part(&LuaUIToggle::GetControl)
      .Method("SetIsOn", &ToggleWrapper::SetOn);
  types.Add<LuaUIToggleGroup, LuaUIComponent>("LuaUIToggleGroup")
      .Part(&LuaUIToggleGroup::GetControl)
      .Method("SetSelectIndex", &ToggleGroupWrapper::SetSelectIndex)
      .Method("SetToggleVisible", &SetToggleVisible)
      .Method("SetRepeatClick", &SetRepeatClick);
  types.Add<LuaUISlider, LuaUIComponent>("LuaUISlider")
      .Part(&LuaUISlider::GetControl)
      .Method("SetValue", &SliderWrapper::SetValue)
      .Method("GetValue", &SliderWrapper::GetValue)
      .Method("SetMinValue", &SliderWrapper::SetMinValue)
      .Method("SetMaxValue", &SliderWrapper::SetMaxValue)
      .Method("SetEnabled", &SliderWrapper::SetEnabled);
}
