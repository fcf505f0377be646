#include "platform/script/binding.h"
#include "ui/image/irregular_area.h"
#include "ui/image/not_rendering_image_wrapper.h"
#include "ui/image/pentagon_image.h"
#include "ui/image/uv_scale_image.h"
#include "ui/register_types.h"

void ui::RegisterShapes(platform::TypeRegistry& types) {
  types.Add<PentagonImage, ImageWrapper>("PentagonImage");
  types.AddEnum<UVScaleDirection>(
      "UVScaleDirection", {{"Backward", UVScaleDirection::Backward}, {"Forward", UVScaleDirection::Forward}});
  types.Add<UVScaleImage, ImageWrapper>("UVScaleImage")
      .Saved("_direction", &UVScaleImage::GetDirection, &UVScaleImage::SetDirection);
  types.Add<IrregularArea, platform::Graphic>("IrregularArea");
  types.Add<NotRenderingImageWrapper, ImageWrapper>("NotRenderingImageWrapper");
}
