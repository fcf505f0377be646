#include "ui/image/own_image.h"

#include "foundation/log/logger_helper.h"

using namespace platform;

Ref<Image> ui::FindOwnImage(Component& component, std::string_view nameInLog) {
  const Ref<Image> image = component.GetOwner().Get<Image>();
  if (image) return image;
  LoggerHelper::Error(foundation::WithoutStack("{0} can not find a Image in {1}"), nameInLog,
                      component.GetOwner().GetName());
  component.SetEnabled(false);
  return nullptr;
}
