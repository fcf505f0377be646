#include "foundation/upload/log_uploader.h"

#include "foundation/system/driver_host.h"
#include "platform/scene/scene_object.h"
#include "support/game_test.h"

namespace {
using LogUploaders = test::GameTest;

TEST_F(LogUploaders, OfferAReportOnlyWhenNothingSpeaksAgainstIt) {
  LogUploader ready;
  ready.UploadLogUrl = "http://errors.invalid/";
  ready.DriverInstance = foundation::DriverHost::GetObject().Get<platform::Component>();

  std::vector<LogUploader> hindered(4, ready);
  hindered[0].NeedUploadLog = false;
  hindered[1].UploadLogUrl.clear();
  hindered[2].DriverInstance = nullptr;
  hindered[3].WhiteList = {"other", "known"};
  for (const LogUploader& uploader : hindered) uploader.UploadBug("a known fault");
  EXPECT_THAT(TakeLog(), testing::IsEmpty());

  ready.UploadBug("a known fault");
  EXPECT_THAT(TakeLog(), test::Lines("not built yet: LogUploader"));
}
}  // namespace
