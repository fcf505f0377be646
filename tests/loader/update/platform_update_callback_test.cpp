#include "loader/update/platform_update_callback.h"

#include "foundation/system/system_config.h"
#include "loader/update/version_manager.h"
#include "loader/version/version_test.h"
#include "platform/core/application.h"
#include "platform/host/host.h"

namespace {
using namespace platform;
using PlatformUpdateCallbackTest = test::VersionTest;

TEST_F(PlatformUpdateCallbackTest, HearsWhatTheHostsUpdaterAnswers) {
  enum Effect { None, GoesOn, Quits };
  struct Case {
    const char* message;
    const char* words;
    Effect effect;
  };
  const Case cases[] = {
      {"OnNotNewVersion", "result", GoesOn},   {"OnNotSDCard", "resp", None},
      {"OnCancelNormalUpdate", "resp", Quits}, {"OnCheckVersionFailure", "resp", None},
      {"OnForceUpdateLoading", "resp", None},  {"OnNormalUpdateLoading", "resp", None},
      {"OnNetWorkError", "resp", None},        {"OnUpdateException", "resp", None},
      {"OnCancelForceUpdate", "resp", Quits},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.message);
    Start();
    SystemConfig& config = SystemConfig::Instance();
    config.IsOnlyUsePlatformCtrUpdate = config.IsUsePlatformUpdate = config.IsUpdateBigApk = true;
    EXPECT_FALSE(Check());
    TakeInfo();

    Host::SendMessage("Driver", c.message, "a=1");
    Run(1);
    EXPECT_THAT(TakeInfo(),
                testing::Contains(testing::HasSubstr(fmt::format("[{}] {}:a=1", c.message, c.words))));
    EXPECT_EQ(continuations, c.effect == GoesOn);
    EXPECT_EQ(Application::Asked().quit, c.effect == Quits);
  }
}
}  // namespace
