#include "ui/image/own_image.h"

#include "foundation/log/logger_helper.h"

using namespace platform;

Ref<Image> ui::FindOwnImage(Component& component, std::string_view nameInLog) {
  return FindImageOn(component.GetOwner(), component.GetOwner().GetName(), component, nameInLog);
}

Ref<Image> ui::FindImageOn(Ref<SceneObject> object, std::string_view objectName, Component& component,
                           std::string_view nameInLog) {
  const Ref<Image> image = object ? object->Get<Image>() : nullptr;
  if (image) return image;
  LoggerHelper::Error(foundation::WithoutStack("{0} can not find a Image in {1}"), nameInLog, objectName);
  component.SetEnabled(false);
  return nullptr;
}
