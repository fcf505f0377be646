#include "resource/loader/shipped_url.h"

#include "platform/core/device.h"
#include "platform/files/folders.h"
#include "support/assets_test.h"

namespace {
using namespace platform;
using ShippedUrls = test::AssetsTest;

TEST_F(ShippedUrls, DependOnSystemAndMode) {
  struct Case {
    RuntimePlatform system;
    bool isReleaseMode;
    std::string_view scheme;
    bool isPackaged;
  };
  const Case cases[] = {
      {RuntimePlatform::Android, false, "package://", true},
      {RuntimePlatform::IPhone, false, "file://", true},
      {RuntimePlatform::WindowsPlayer, true, "file://", true},
      {RuntimePlatform::WindowsPlayer, false, "file://", false},
  };
  for (const auto& [system, isReleaseMode, scheme, isPackaged] : cases) {
    client.options.platform = static_cast<int32_t>(system);
    Restart();
    Start({}, {});
    Pool().isReleaseMode = isReleaseMode;
    const std::string folder =
        isPackaged ? Folders::Instance().package : (DataFolder() / "RuntimeResource").string();
    EXPECT_EQ(ShippedUrl("a.u"), fmt::format("{}{}/Resources/a.u", scheme, folder));
    EXPECT_EQ(ShippedUrl("a.png", "Icons"), fmt::format("{}{}/Resources/Icons/a.png", scheme, folder));
  }
  EXPECT_THAT([] { ShippedUrl("../a.u"); }, test::Raises("plain file name"));
}
}  // namespace
