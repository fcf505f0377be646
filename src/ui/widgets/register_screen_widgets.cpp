#include "platform/script/binding.h"
#include "ui/register_types.h"
#include "ui/widgets/dynamic_anchor.h"
#include "ui/widgets/x_resource_download_progress.h"
#include "ui/widgets/x_ui_camera.h"
#include "ui/widgets/x_ui_line.h"

void ui::RegisterScreenWidgets(platform::TypeRegistry& types) {
  types.Add<DynamicAnchor, platform::Component>("DynamicAnchor");
  types.Add<XUICamera, platform::Component>("XUICamera");
  types.Add<XResourceDownloadProgress, XContainer>("XResourceDownloadProgress");
  types.Add<XUILine, XContainer>("XUILine")
      .Method("ConnectByTwoVertice", &XUILine::ConnectByTwoVertice)
      .Method("SetLineWidth", &XUILine::SetLineWidth)
      .Method("SetRotation", &XUILine::SetRotation)
      .Method("CalulateXYAnagle", [](const XUILine&, float x1, float y1, float x2, float y2) {
        return XUILine::CalulateXYAnagle(x1, y1, x2, y2);
      });
}
