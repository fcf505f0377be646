/*
 * Asks the base SDK manager for its default answers from a script, with the manager put on a scene
 * object before Lua starts.
 */
#include "sdk/platform_sdk_mgr.h"

#include "platform/scene/scene_object.h"
#include "support/script_test.h"

namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

struct SdkBase : test::ScriptTest {
  SdkBase() { SceneObject::Create("sdk")->Add<PlatformSdkMgr>(); }

  // What the expressions are for a script whose `sdk` is the manager.
  std::string Ask(std::string_view expressions) {
    // Only the first question starts Lua; later ones find the driver and the global `sdk` in
    // place.
    if (!LuaDriver::Instance()) RunMain("sdk = PlatformSdkMgr.Instance");
    LuaDriver::Instance()->DoString(fmt::format("Record('', {})", expressions));
    return TakeCalls().at(0);
  }
};

TEST_F(SdkBase, AnswersWithoutAnSdk) {
  EXPECT_EQ(
      Ask("sdk:CheckPermission('x'), sdk:GetSDKInitState(), sdk:AfterUpdate(), sdk:IsDownloadFinished()"),
      "(true, 1, true, true)");
  EXPECT_EQ(Ask("sdk:GetTotalSize(), sdk:GetDeviceInfo(), sdk:GetChannelId(), sdk.PackageName, sdk.Uid"),
            "(-1, nil, 0, , nil)");
  // Counting the results tells no value from a nil.
  EXPECT_EQ(Ask("select('#', sdk:ReInitSDK())"), "(0)");
}
}  // namespace
