#include "ui/register_types.h"

#include "platform/script/binding.h"
#include "ui/tween/tween_absolute_position.h"
#include "ui/tween/tween_button_enlarge.h"
#include "ui/tween/tween_position_3d.h"
#include "ui/widgets/locater.h"
#include "ui/widgets/lua_ui_component.h"
#include "ui/widgets/particle_scaler.h"
#include "ui/widgets/ui_resize.h"
#include "ui/widgets/video_tween_alpha.h"
#include "ui/widgets/x_button_hit_area.h"

namespace {
void RegisterTweensAndResize(platform::TypeRegistry& types) {
  types.Add<TweenAbsolutePosition, platform::VectorTween>("TweenAbsolutePosition");
  types.Add<TweenPosition3D, platform::VectorTween>("TweenPosition3D");
  types.Add<TweenButtonEnlarge, platform::Component>("TweenButtonEnlarge")
      .Saved("button", &TweenButtonEnlarge::button);
  types.Add<VideoTweenAlpha, platform::Component>("VideoTweenAlpha");
  types.Add<UIResize, platform::Component>("UIResize").Saved("uiRoot", &UIResize::uiRoot);
}
}  // namespace

void ui::RegisterWidgetTypes(platform::TypeRegistry& types) {
  types.Add<Locater, platform::Component>("Locater")
      .Property("X", &Locater::GetX, &Locater::SetX)
      .Property("Y", &Locater::GetY, &Locater::SetY)
      .Property("Position", &Locater::GetPosition, &Locater::SetPosition)
      .Property("Width", &Locater::GetWidth)
      .Property("Height", &Locater::GetHeight);
  types.Add<ParticleScaler, platform::Component>("ParticleScaler");
  types.Add<XButtonHitArea, platform::Graphic>("XButtonHitArea")
      .Method("SetAllDirty", &XButtonHitArea::SetAllDirty)
      .Method("SetLayoutDirty", &XButtonHitArea::SetLayoutDirty)
      .Method("SetVerticesDirty", &XButtonHitArea::SetVerticesDirty)
      .Method("SetMaterialDirty", &XButtonHitArea::SetMaterialDirty);
  RegisterTweensAndResize(types);

  types.Add<LuaUIComponent, LuaBehaviour>("LuaUIComponent")
      .Property("Visible", &LuaUIComponent::IsVisible, &LuaUIComponent::SetVisible)
      .Method("AddClick", &LuaUIComponent::AddClick)
      .Method("RemoveClick", &LuaUIComponent::RemoveClick)
      .Method("ClearClick", &LuaUIComponent::ClearClick);
  RegisterControlWidgets(types);
  RegisterPointerWidgets(types);
  RegisterLists(types);
}
