/*
 * Checks the event log that is sent as part of a request's path: a fixed head about the device and
 * sender, followed by the event's own pairs, all as JSON. SetAddress builds the address, UploadLog
 * sends, and TakePaths waits for the requests and returns their paths as the server decoded them.
 * Two small functions take the place of the hooks that supply the SDK ids and the active time.
 */
#include "foundation/upload/upload_log_mgr.h"

#include "foundation/system/system_config.h"
#include "foundation/upload/hooks.h"
#include "platform/core/device.h"
#include "support/http_test.h"

namespace {
using namespace platform;

using testing::AllOf, testing::Contains, testing::ElementsAre, testing::EndsWith, testing::HasSubstr,
    testing::IsEmpty, testing::SizeIs, testing::StartsWith;

std::optional<foundation::SdkIds> ReadSdkIds() { return foundation::SdkIds{"u", "c", "g", "a"}; }
std::string ReadActiveTime() { return "17"; }

class OperationsLog : public test::HttpTest {
 protected:
  // The manager fills "{0}" with the server's name in UpdateUrl, so a changed format takes effect
  // only after that call.
  static void SetAddress(std::string_view format) {
    SystemConfig::Instance().UploadYunYingLogUrl = format;
    UploadLogMgr::GetInstance().UpdateUrl("s1");
  }

  // The server's address and its own text, as it reads them.
  std::vector<std::string> TakePaths() {
    Finish();
    std::vector<std::string> paths;
    for (standin::RecordedRequest& request : server.TakeRequests()) paths.push_back(std::move(request.path));
    return paths;
  }
};

TEST_F(OperationsLog, TellsWhatIsKnownOfTheSender) {
  const struct {
    RuntimePlatform platform;
    bool hasSdk;
    const char* head;
  } cases[] = {
      {RuntimePlatform::Android, true,
       "ip=192.0.2.10;device_name=Headless phone;os_name=Android OS 9 ;os_version=Android OS 9 / API-28;"
       "device_id=0123456789abcdef0123456789abcdef;user_id=u;channel_id=c;game_id=g;app_id=a;network=3G/4G;"
       "log_version=1.0;platform=2;sdk_channel=c;"},
      {RuntimePlatform::IPhone, false,
       "ip=192.0.2.10;device_name=Headless phone;os_name=Android OS 9 ;os_version=Android OS 9 / API-28;"
       "device_id=0123456789abcdef0123456789abcdef;user_id=unknow;channel_id=unknow;game_id=unknow;"
       "app_id=unknow;network=3G/4G;log_version=1.0;platform=1;sdk_channel=unknow;"},
      {RuntimePlatform::WindowsPlayer, true,
       "ip=192.0.2.10;device_name=Headless phone;os_name=Android OS 9 ;os_version=1.0.0;device_id=unknow;"
       "user_id=unknow;channel_id=unknow;game_id=unknow;app_id=unknow;network=3G/4G;log_version=1.0;"
       "platform=3;sdk_channel=unknow;"}};
  for (const auto& [platform, hasSdk, head] : cases) {
    client.options.platform = static_cast<int32_t>(platform);
    // The platform is among the client's start options, so it has to be set before the restart and
    // the device changed after it.
    Restart();
    Device& device = Device::Instance();
    // An interface without an address comes first and must be passed over in favour of the one
    // with 192.0.2.10.
    device.interfaces.insert(device.interfaces.begin(), NetworkInterface{"lo", {}, {}});
    device.reachability = Reachability::Carrier;
    // On WindowsPlayer the ids stay "unknow" although the hook is set.
    if (hasSdk) foundation::GetSdkIds.Set<&ReadSdkIds>();

    std::string text;
    for (const auto& [key, value] : UploadLogMgr::GetInstance().logHead())
      text += fmt::format("{}={};", key, value);
    EXPECT_EQ(text, head);
  }
}

TEST_F(OperationsLog, ReachesTheServerLetterForLetter) {
  SetAddress(Url("/a b/{0}/"));
  foundation::GetActiveTime.Set<&ReadActiveTime>();
  const UploadLogMgr& log = UploadLogMgr::GetInstance();
  // Keys and values alternate. Unless '%' is encoded, "%41" would reach the server as 'A'. The
  // given "network" replaces the value of the head in its place, and "activate_game_time" gets the
  // hook's 17 instead of "x".
  log.UploadLog({"a&b#c?", "100%41+ \"\\\n中", "activate_game_time", "x", "network", "none"});
  EXPECT_THAT(TakePaths(),
              ElementsAre(AllOf(StartsWith(R"(/a b/s1/0|{"ip":"192.0.2.10","device_name")"),
                                HasSubstr(R"("network":"none","log_version")"),
                                EndsWith(R"(,"a&b#c?":"100%41+ \"\\\n\u4E2D","activate_game_time":"17"})"))));
  log.UploadLog({"event", "next"});
  // The replaced "network" held for one event only; the head itself is unchanged.
  EXPECT_THAT(TakePaths(), ElementsAre(HasSubstr(R"("network":"WIFI")")));
}

TEST_F(OperationsLog, GoesOnWithoutEventsThatCannotBeSent) {
  const UploadLogMgr& log = UploadLogMgr::GetInstance();
  // The brace is never closed, so no address can be formed and the event is dropped with a log
  // line instead of an exception.
  SetAddress(Url("/{0"));
  log.UploadLog({"event", "lost"});
  EXPECT_THAT(TakePaths(), IsEmpty());
  EXPECT_THAT(TakeLog(), test::Lines("no event is uploaded"));

  SetAddress(Url("/"));
  log.UploadLog({"event", "refused"});
  EXPECT_THAT(TakePaths(), SizeIs(1));
  // The refusal is logged when the answer is handled, which takes another frame.
  Step();
  EXPECT_THAT(TakeInfo(), Contains(HasSubstr("UploadLogMgr UploadLog statusCode:NotFound")));
}
}  // namespace
