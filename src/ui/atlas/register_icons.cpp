/*
 * Makes the icon components and their methods known to scripts by name. XIcon is added before the
 * two animated kinds that name it as parent. Most methods are bound directly, and lambdas stand
 * where the script's call has another form than the C++ method, or has no effect.
 */
#include "platform/script/binding.h"
#include "ui/atlas/vuzid_object_complex_icon.h"
#include "ui/atlas/x_icon_anim.h"
#include "ui/image/x_image_flow_light.h"
#include "ui/register_types.h"

void ui::RegisterIcons(platform::TypeRegistry& types) {
  using platform::Component;
  // ModifyMesh and Refresh can be called, but do nothing.
  types.Add<XImageFlowLight, Component>("XImageFlowLight")
      .Method("SetSpeed", &XImageFlowLight::SetSpeed)
      .Method("ModifyMesh", [](XImageFlowLight&, platform::Ref<platform::Mesh>) {})
      .Method("Refresh", [](XImageFlowLight&) {})
      .EndFlag("IsDestroy");

  types.Add<XIcon, Component>("XIcon")
      .Method("Init", &XIcon::Init)
      .Method("Reset", &XIcon::Reset)
      .Method("SetBlur", &XIcon::SetBlur)
      .Method("AutoSize", &XIcon::AutoSize)
      .Method("FlowLight", &XIcon::FlowLight)
      .Method("GetSize", &XIcon::GetSize)
      .Method("SetResetCallBack", &XIcon::SetResetCallBack)
      .Method("SetSprite", &XIcon::SetSprite)
      .Method("GetImageWrapper", &XIcon::GetImageWrapper);
  // The last bool that SetSprites takes from a script is dropped, as the C++ method has no use for
  // it. playAnimation and speed have no getter, so scripts can set them but not read them.
  types.Add<XIconAnim, XIcon>("XIconAnim")
      .Method(
          "SetSprites",
          [](XIconAnim& icon, const std::vector<std::string>& names, platform::Color color,
             bool raycastTarget, bool) { icon.SetSprites(names, color, raycastTarget); },
          false)
      .Method("SetIsAnimation", &XIconAnim::SetIsAnimation)
      .Property("playAnimation", nullptr, &XIconAnim::SetPlayAnimation)
      .Property("speed", nullptr, &XIconAnim::SetSpeed);
  types.Add<XIconAnimOnce, XIcon>("XIconAnimOnce")
      .Method("SetIgnoreTimeScale", &XIconAnimOnce::SetIgnoreTimeScale)
      .Method("SetSprites", &XIconAnimOnce::SetSprites);
  types.Add<VUzidObjectComplexIcon, Component>("VUzidObjectComplexIcon")
      .Method("AddComplexIcon", &VUzidObjectComplexIcon::AddComplexIcon)
      .Method("StartPlay", &VUzidObjectComplexIcon::StartPlay);
}
