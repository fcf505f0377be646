#include "ui/image/x_image_scale_filling.h"

#include "platform/scene/transform.h"
#include "ui/image/own_image.h"

using namespace platform;

Ref<Image> XImageScaleFilling::FindImage() { return ui::FindOwnImage(*this, "XImageFilling"); }

void XImageScaleFilling::Show(float /*value*/, float fill) {
  GetTransform().SetLocalScale(isHorizontal ? Vector3(fill, 1, 1) : Vector3(1, fill, 1));
}
