#include "foundation/upload/log_uploader.h"

#include <functional>
#include <thread>

#include "foundation/crypto/secrets.h"
#include "foundation/log/driver_logger.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/time/timer_drivers.h"
#include "foundation/upload/error_queue.h"
#include "platform/core/clock.h"
#include "platform/scene/scene_object.h"
#include "standin/http/upload_endpoints.h"
#include "support/http_test.h"

namespace {
using namespace platform;
using namespace std::chrono;

using testing::AllOf, testing::Each, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not,
    testing::SizeIs;

class ErrorUpload : public test::HttpTest {
 protected:
  ErrorUpload() {
    // The uploader needs a live component here: with a null one it sends nothing, as the test of
    // the hindrances shows.
    uploader.DriverInstance = foundation::DriverHost::GetObject().Get<Component>();
    uploader.UploadLogUrl = Url(Endpoints::ErrorPath);
    foundation::UploadLoggedErrors();
    Step(0);  // starts the clock of the timers
  }

  // What arrives in so much time, with the echoes there before.
  std::vector<std::string> TakeReports(double seconds) {
    // Lines wait to be written on another thread; they are flushed first, so that the time that
    // follows is spent on sending alone.
    LoggerHelper::WriteWaiting();
    Run(seconds);
    std::vector<std::string> reports;
    for (standin::ReportedError& error : endpoints.TakeErrors()) reports.push_back(std::move(error.bug));
    return reports;
  }

  // Echoes come at any time, from a pool thread.
  void LeaveOutEchoes() { uploader.SetWhiteList({"[SYS_"}); }

  using Endpoints = standin::UploadEndpoints;
  Endpoints endpoints{server};
  LogUploader& uploader = LogUploader::GetInstance();
};
using ErrorUploadThreads = ErrorUpload;

TEST_F(ErrorUpload, TellsWhereAndToWhomItHappened) {
  // 21:05:06.007 on 4 March in UTC is 05:05:06.007 on 5 March with the offset of 8 hours, and the
  // report gives the local time.
  WallClock::Set(WallClock::Utc(sys_days(2031y / 3 / 4) + 21h + 5min + 6007ms), 8h);
  LeaveOutEchoes();
  uploader.ServerId = "7";
  // The '&' would split the form if the uploader did not encode it.
  uploader.Account = "ann & bob";
  LoggerHelper::Error(foundation::WithoutStack("中 fault"));
  Step();
  Settle();
  const std::vector<standin::ReportedError> errors = endpoints.TakeErrors();
  ASSERT_THAT(errors, SizeIs(1));
  EXPECT_EQ(errors[0].bundleName, "com.example.vorn");
  EXPECT_EQ(errors[0].playerInfo, "server:7,account:ann & bob,avatar:,scene:,paras:");
  EXPECT_EQ(
      errors[0].bug,
      "------------------------------------------------------\nlogtime：[2031-03-05 05:05:06 007]\n"
      "platform：Android deviceinfo：device=Headless phone2031-03-05 05:05:06,007 [ERROR]: 中 fault\n\n");
  TakeLog();
}

TEST_F(ErrorUpload, SendsOneLineInEachTimeGapAndDropsWhatTheQueueCannotHold) {
  LeaveOutEchoes();
  LoggerHelper::Warning("no error");
  for (int line = 0; line < 30; ++line) LoggerHelper::Error("error {0}", line);
  EXPECT_THAT(TakeReports(0.5), ElementsAre(HasSubstr("error 0\n")));
  EXPECT_THAT(TakeReports(1), ElementsAre(HasSubstr("error 1\n")));
  const std::vector<std::string> others = TakeReports(30);
  // Error 0 left at once and the queue held the next 20, so 21 of the 30 lines arrive: two above
  // and these 19. Errors 21 to 29 were dropped.
  ASSERT_THAT(others, SizeIs(19));
  EXPECT_THAT(others.back(), HasSubstr("error 20\n"));

  // The gap is in milliseconds, so three reports fit into 0.8 s.
  uploader.UploadLogTimeGap = 200;
  for (int line = 0; line < 3; ++line) LoggerHelper::Error("later");
  EXPECT_THAT(TakeReports(0.8), SizeIs(3));
  TakeLog();
}

TEST_F(ErrorUpload, SendsTheDriversLinesAtOnceWithoutATimer) {
  // Without this driver the timer heap does not advance, so reports that relied on a timer would
  // never leave.
  Destroy(Ref<Component>(foundation::DriverHost::GetObject().Get<TimerHeapDriver>()));
  DriverLogger::Error("no cfg");
  DriverLogger::Error("no box");
  EXPECT_THAT(TakeReports(0.2), SizeIs(2));
  TakeLog();
}

TEST_F(ErrorUpload, LeavesOutWhatTheWhiteListsName) {
  using Texts = std::vector<std::string>;
  // The first list must match a whole message: "known fault" stops the line but not its echo, and
  // "known" stops neither. The second matches any part, so "known f" stops both.
  const struct {
    Texts wholeMessages;
    Texts parts;
    size_t reports;  // of the line and its echo, which has another message
  } cases[] = {{{}, {}, 2},   {{"known fault"}, {}, 1}, {{"known"}, {}, 2}, {{}, {"known f"}, 0},
               {{}, {""}, 0}, {{}, {"unknown"}, 2}};
  for (const auto& [wholeMessages, parts, reports] : cases) {
    LoggerHelper::GetLogWriter().UploadPreciseWhiteList.Set(wholeMessages);
    uploader.SetWhiteList(parts);
    LoggerHelper::Error("known fault");
    EXPECT_THAT(TakeReports(3), SizeIs(reports)) << testing::PrintToString(std::pair(wholeMessages, parts));
  }
  TakeLog();
}

TEST_F(ErrorUpload, SendsNothingWhileItIsHindered) {
  const std::function<void()> hindrances[] = {[&] { uploader.NeedUploadLog = false; },
                                              [&] { uploader.UploadLogUrl.clear(); },
                                              [&] { uploader.DriverInstance = nullptr; }};
  for (const auto& hinder : hindrances) {
    // These are copies, taken before the hindrance is applied, so that the next round starts from
    // a working uploader and meets only its own hindrance.
    const auto [isOn, url, driver] =
        std::tuple(uploader.NeedUploadLog, uploader.UploadLogUrl, uploader.DriverInstance);
    hinder();
    LoggerHelper::Error("fault");
    DriverLogger::Error("fault");
    EXPECT_THAT(TakeReports(5), IsEmpty());
    std::tie(uploader.NeedUploadLog, uploader.UploadLogUrl, uploader.DriverInstance) =
        std::tuple(isOn, url, driver);
  }
  TakeLog();
}

TEST_F(ErrorUpload, KnowsAnAddressBeforeTheCfgWhereTheSecretsNameAHost) {
  // A new uploader each time, as the fixture has already given the shared one an address.
  EXPECT_EQ(LogUploader().UploadLogUrl, "");
  foundation::Secrets::Use("errorHost = http://errors.invalid");
  EXPECT_EQ(LogUploader().UploadLogUrl, "http://errors.invalid/uploadlog/common.php");
}

// Each failure is an error, too, and so the next report.
TEST_F(ErrorUpload, GivesUpAfterFiveFailures) {
  // The order matters, as no row undoes what it set. The first takes the keys away, the second
  // puts them back, and the later ones need them to get as far as their own fault.
  const std::pair<const char*, std::function<void()>> faults[] = {
      {"no secret \"downloadKey\"", [] { foundation::Secrets::Use("none = yet"); }},
      {"(503) Service Unavailable",
       [&] {
         foundation::Secrets::Use("downloadKey = 1-secret\nresBytes = 2-secret\nindexBytes = 3-secret");
         server.SetFault(Endpoints::ErrorPath, {.status = 503});
       }},
      {"ConnectFailure", [&] { uploader.UploadLogUrl = server.DownAddress(); }},
      {"neither http nor https", [&] { uploader.UploadLogUrl = "nowhere"; }},
  };
  for (const auto& [words, setFault] : faults) {
    setFault();
    // Giving up switches the uploader off for good, so each row starts the count again and turns
    // it back on.
    uploader.ErrorCounter = 0;
    uploader.NeedUploadLog = true;
    LoggerHelper::Error("fault");
    // One logged line is enough: each failure logs an error that becomes the next report, until
    // the fifth. The reports themselves are of no interest here.
    TakeReports(20);
    EXPECT_FALSE(uploader.NeedUploadLog);

    std::vector<std::string> log = TakeLog();
    std::erase_if(log, [](const std::string& line) { return !line.starts_with("upload log error:"); });
    // The values of the keys must not appear in the log, whatever the failure.
    EXPECT_THAT(log, AllOf(SizeIs(5), Each(AllOf(HasSubstr(words), Not(HasSubstr("-secret"))))));
  }
}

TEST_F(ErrorUpload, GivesUpOnASilentServer) {
  server.HoldBack(Endpoints::ErrorPath);
  LoggerHelper::Error("fault");
  // Without an answer each try ends only when its time runs out, so five of them take far longer
  // than the 20 s that are enough for prompt failures.
  TakeReports(200);
  EXPECT_FALSE(uploader.NeedUploadLog);
  TakeLog();
}

TEST_F(ErrorUploadThreads, HearEveryThread) {
  constexpr int LinesOfAThread = 20;
  std::vector<std::jthread> threads;
  for (int thread = 0; thread < 4; ++thread) {
    threads.emplace_back([] {
      for (int line = 0; line < LinesOfAThread; ++line) {
        LoggerHelper::Error("game");
        DriverLogger::Error("driver");
      }
    });
  }
  // Frames run while the threads are still logging, so lines are queued and sent at the same time.
  Step(FrameSeconds, 20);
  // Destroying a jthread joins it, so no line is logged after this.
  threads.clear();
  TakeReports(60);
  TakeLog();
  LoggerHelper::Error("one more");
  // Arrives alone and promptly, which shows that the queue has drained and the uploader has
  // survived.
  EXPECT_THAT(TakeReports(0.5), ElementsAre(HasSubstr("one more")));
  TakeLog();
}
}  // namespace
