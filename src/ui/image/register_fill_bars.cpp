#include "platform/script/binding.h"
#include "ui/image/x_image_changer.h"
#include "ui/image/x_image_filling.h"
#include "ui/image/x_image_follow.h"
#include "ui/image/x_image_scale_filling.h"
#include "ui/image/x_image_scaling.h"
#include "ui/image/x_image_upgrade_filling.h"
#include "ui/register_types.h"

namespace {
// With what scripts find on every bar.
template <class Bar> platform::Rows<Bar> AddBar(platform::TypeRegistry& types, std::string_view name) {
  return types.Add<Bar, platform::Component>(name)
      .Method("SetValue", &Bar::SetValue)
      .Method("SetValueDirectly", &Bar::SetValueDirectly)
      .Property("Damping", nullptr, &Bar::SetDamping)
      .Property("FillingAmount", &Bar::GetFillingAmount)
      .Property("IsFilling", &Bar::IsFilling);
}
}  // namespace

void ui::RegisterFillBars(platform::TypeRegistry& types) {
  AddBar<XImageFilling>(types, "XImageFilling")
      .Method("SetIsResetToZero", &XImageFilling::SetIsResetToZero)
      .Method("SetCanFillReduce", &XImageFilling::SetCanFillReduce)
      .Property("isRight", &XImageFilling::IsRight);
  AddBar<XImageScaleFilling>(types, "XImageScaleFilling")
      .Method("SetIsResetToZero", &XImageScaleFilling::SetIsResetToZero)
      .Method("SetHorizontal", &XImageScaleFilling::SetHorizontal);
  AddBar<XImageUpgradeFilling>(types, "XImageUpgradeFilling");

  types.Add<XImageScaling, platform::Component>("XImageScaling").Method("SetValue", &XImageScaling::SetValue);
  types.Add<XImageFollow, platform::Component>("XImageFollow")
      .Method("Init", &XImageFollow::Init)
      .Method("SetValue", &XImageFollow::SetValue);
  types.Add<XImageChanger, platform::Component>("XImageChanger")
      .Method("ChangeImage", &XImageChanger::ChangeImage)
      .Method("ChangeImageByGO", &XImageChanger::ChangeImageByGO);
}
