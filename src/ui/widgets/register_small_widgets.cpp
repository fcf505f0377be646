#include "platform/script/binding.h"
#include "ui/register_types.h"
#include "ui/widgets/locater.h"
#include "ui/widgets/particle_scaler.h"
#include "ui/widgets/resizer.h"
#include "ui/widgets/rotator.h"
#include "ui/widgets/ui_resize.h"
#include "ui/widgets/video_tween_alpha.h"
#include "ui/widgets/vorn_toggle.h"
#include "ui/widgets/x_button_hit_area.h"
#include "ui/widgets/x_cutout_adapter.h"
#include "ui/widgets/x_invisible_button.h"
#include "ui/widgets/x_logo_image.h"
#include "ui/widgets/x_simple_rotation.h"

void ui::RegisterSmallWidgets(platform::TypeRegistry& types) {
  types.Add<Locater, platform::Component>("Locater")
      .Property("X", &Locater::GetX, &Locater::SetX)
      .Property("Y", &Locater::GetY, &Locater::SetY)
      .Property("Position", &Locater::GetPosition, &Locater::SetPosition)
      .Property("Width", &Locater::GetWidth)
      .Property("Height", &Locater::GetHeight);
  types.Add<ParticleScaler, platform::Component>("ParticleScaler");
  types.Add<Resizer, platform::Component>("Resizer")
      .Property("OriginalSize", &Resizer::GetOriginalSize)
      .Property("Size", &Resizer::GetSize, &Resizer::SetSize)
      .Property("Width", &Resizer::GetWidth, &Resizer::SetWidth)
      .Property("Height", &Resizer::GetHeight, &Resizer::SetHeight)
      .Property("ScaleX", &Resizer::GetScaleX, &Resizer::SetScaleX)
      .Property("ScaleY", &Resizer::GetScaleY, &Resizer::SetScaleY);
  types.Add<Rotator, platform::Component>("Rotator")
      .Property("angleZ", &Rotator::GetAngleZ, &Rotator::SetAngleZ)
      .Field("foo", &Rotator::foo);
  types.Add<UIResize, platform::Component>("UIResize").Saved("uiRoot", &UIResize::uiRoot);
  types.Add<VideoTweenAlpha, platform::Component>("VideoTweenAlpha");
  types.Add<VornToggle, platform::Component>("VornToggle")
      .Saved("text", &VornToggle::text)
      .Saved("txtColorOn", &VornToggle::txtColorOn)
      .Saved("txtColorOff", &VornToggle::txtColorOff)
      .Saved("txtSizeOn", &VornToggle::txtSizeOn)
      .Saved("txtSizeOff", &VornToggle::txtSizeOff)
      .Handler("OnToggle", &VornToggle::OnToggle);
  types.Add<XButtonHitArea, platform::Graphic>("XButtonHitArea")
      .Method("SetAllDirty", &XButtonHitArea::SetAllDirty)
      .Method("SetLayoutDirty", &XButtonHitArea::SetLayoutDirty)
      .Method("SetVerticesDirty", &XButtonHitArea::SetVerticesDirty)
      .Method("SetMaterialDirty", &XButtonHitArea::SetMaterialDirty);
  types.Add<XCutoutAdapter, platform::Component>("XCutoutAdapter");
  types.Add<XInvisibleButton, platform::Button>("XInvisibleButton");
  types.Add<XLogoImage, platform::Component>("XLogoImage").Method("SetImage", &XLogoImage::SetImage);
  types.Add<XSimpleRotation, platform::Component>("XSimpleRotation")
      .Field("IsTweening", &XSimpleRotation::isTweening)
      // Scripts also give a function, for an end that never comes.
      .Method("SetFromToRotation",
              [](XSimpleRotation& rotation, platform::Vector3 from, platform::Vector3 to, float seconds,
                 const platform::LuaFunctionRef&) { rotation.SetFromToRotation(from, to, seconds); });
}
