#pragma once

#include <fmt/format.h>

#include "foundation/files/file_utils.h"
#include "platform/ui/image.h"
#include "platform/ui/ui_rect.h"
#include "support/boot_test.h"
#include "support/data_path.h"
#include "support/images.h"
#include "support/screens.h"

namespace test {
// A world in which the progress screens can load their pictures. A test knows each picture by its width.
class ScreenTest : public BootTest {
 protected:
  using Object = platform::Ref<platform::SceneObject>;
  static constexpr int PlaceholderWidth = 4;

  ScreenTest() { StartBare(); }

  static std::string PicturePath(std::string_view id) {
    return DataPath(fmt::format("RuntimeResource/ProgressBar/LoadingBg{}.jpg", id));
  }
  static void PutPicture(std::string_view id, int width) {
    FileUtils::SaveBytes(PicturePath(id), Png(width, 9));
  }
  static void DeliverPictures() {
    Settle();
    Step(0);
  }

  static platform::UiRect& RectOf(Object screen, std::string_view part) {
    return *screen->FindChild("Canvas")->FindChild(part)->Get<platform::UiRect>();
  }
  static platform::Image& Background(Object screen) {
    return *screen->FindChild("Canvas/Image_bg")->Get<platform::Image>();
  }
  // 0 if it shows none.
  static int PictureWidth(Object screen) { return static_cast<int>(Background(screen).GetPreferredSize().x); }
  // The width of the mask, and where the effect stands.
  static platform::Vector2 Filling(Object screen) {
    return {RectOf(screen, "Pivot/Mask").GetRect().width,
            RectOf(screen, "Pivot/Fx").GetTransform().GetLocalPosition().x};
  }
};
}  // namespace test
