#include "platform/script/binding.h"
#include "ui/register_types.h"
#include "ui/widgets/locater.h"
#include "ui/widgets/particle_scaler.h"
#include "ui/widgets/ui_resize.h"
#include "ui/widgets/video_tween_alpha.h"
#include "ui/widgets/x_button_hit_area.h"
#include "ui/widgets/x_logo_image.h"

void ui::RegisterSmallWidgets(platform::TypeRegistry& types) {
  types.Add<Locater, platform::Component>("Locater")
      .Property("X", &Locater::GetX, &Locater::SetX)
      .Property("Y", &Locater::GetY, &Locater::SetY)
      .Property("Position", &Locater::GetPosition, &Locater::SetPosition)
      .Property("Width", &Locater::GetWidth)
      .Property("Height", &Locater::GetHeight);
  types.Add<ParticleScaler, platform::Component>("ParticleScaler");
  types.Add<UIResize, platform::Component>("UIResize").Saved("uiRoot", &UIResize::uiRoot);
  types.Add<VideoTweenAlpha, platform::Component>("VideoTweenAlpha");
  types.Add<XButtonHitArea, platform::Graphic>("XButtonHitArea")
      .Method("SetAllDirty", &XButtonHitArea::SetAllDirty)
      .Method("SetLayoutDirty", &XButtonHitArea::SetLayoutDirty)
      .Method("SetVerticesDirty", &XButtonHitArea::SetVerticesDirty)
      .Method("SetMaterialDirty", &XButtonHitArea::SetMaterialDirty);
  types.Add<XLogoImage, platform::Component>("XLogoImage").Method("SetImage", &XLogoImage::SetImage);
}
