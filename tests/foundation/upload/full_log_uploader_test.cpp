#include "foundation/upload/full_log_uploader.h"

#include "foundation/log/driver_logger.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/system_config.h"
#include "platform/core/clock.h"
#include "platform/data/utf8.h"
#include "platform/files/files.h"
#include "support/file_probe.h"
#include "support/http_test.h"

namespace {
using namespace platform;
using namespace std::chrono;

using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;

struct Fragment {
  std::string file;
  std::string content;
};

// Finds the field by its leading '&', so it must be present and must not be the first in the form.
// Only percent codes are decoded, for example "%41" to 'A'; a '+' stays as it is.
std::string ReadField(std::string_view form, std::string_view name) {
  const size_t start = form.find(fmt::format("&{}=", name)) + name.size() + 2;
  std::string_view encoded = form.substr(start);
  encoded = encoded.substr(0, encoded.find('&'));
  std::string text;
  for (size_t i = 0; i < encoded.size(); ++i) {
    const bool isEncoded = encoded[i] == '%';
    text += isEncoded ? static_cast<char>(std::stoi(std::string(encoded.substr(i + 1, 2)), nullptr, 16))
                      : encoded[i];
    // Skips the two hex digits just read, on top of the loop's own step.
    if (isEncoded) i += 2;
  }
  return text;
}

class FullLogs : public test::HttpTest {
 protected:
  // Counted in characters, not bytes, as the test of the cut shows.
  static constexpr size_t FragmentLength = 102'400;

  FullLogs() {
    server.Put("/logs", "thanks");
    Prepare(4);
    Files::MakeFolders(LogFolder());
  }

  // After each start, as start-up and scripts do it.
  void Prepare(int dayOfMarch) {
    // Day 4 is 1 March plus three days, at midnight with no offset from UTC. The dates in the file
    // names are judged against this clock.
    WallClock::Set(sys_days(2031y / 3 / 1) + days(dayOfMarch - 1), 0h);
    SystemConfig::Instance().CfgNodeData.Set("FullLogUploadUrl", Url("/logs"));
    // The blank after the comma is not part of the name: "ann" must match.
    SystemConfig::Instance().CfgNodeData.Set("FullLogUploadTargets", "bob, ann");
    FullLogUploader::GetInstance().Account = "ann";
  }
  void WriteLog(std::string_view name, std::string_view text) const {
    Files::Write(fmt::format("{}/{}.txt", LogFolder(), name), text);
  }

  // Returns the requests since the last call, including those the server answered with an error,
  // so a file that is tried again appears once for each try.
  std::vector<Fragment> TakeFragments(double seconds) {
    Run(seconds);
    std::vector<Fragment> fragments;
    for (const standin::RecordedRequest& request : server.TakeRequests())
      fragments.push_back({ReadField(request.body, "FileName"), ReadField(request.body, "Content")});
    return fragments;
  }
  std::vector<std::string> TakeFiles(double seconds = 20) {
    std::vector<std::string> files;
    for (Fragment& fragment : TakeFragments(seconds)) files.push_back(std::move(fragment.file));
    return files;
  }
};

TEST_F(FullLogs, AreSentOnceEachWithTheLatestDayFirst) {
  for (const char* name : {"driver_20310303", "log_20310302", "log_20310303"}) WriteLog(name, "text");
  WriteLog("log_20310301", "");
  FullLogUploader::GetInstance().CheckUpload();
  EXPECT_THAT(TakeFiles(1), ElementsAre("log_20310303"));
  // A second check while files are still waiting must not queue them again.
  FullLogUploader::GetInstance().CheckUpload();
  // All game logs come before the driver log, even those of an earlier day, and the empty log of 1
  // March is left out.
  EXPECT_THAT(TakeFiles(), ElementsAre("log_20310302", "driver_20310303"));

  Restart();
  Prepare(5);
  DriverLogger::Info("a line");
  FullLogUploader::GetInstance().CheckUpload();
  // The test never writes this file itself; it is the log of the run before, which ended on 4
  // March. What was already sent does not come again.
  EXPECT_THAT(TakeFiles(), ElementsAre("log_20310304"));
  WallClock::Set(sys_days(2031y / 3 / 6), 0h);
  FullLogUploader::GetInstance().CheckUpload();
  EXPECT_THAT(TakeFiles(), IsEmpty()) << "the files that this run still writes";
}

TEST_F(FullLogs, AreSentOnceWhileTheDiskIsFull) {
  WriteLog("log_20310303", "text");
  test::FileProbe probe;
  probe.Arm(test::FileFault::DiskStaysFull);
  FullLogUploader::GetInstance().CheckUpload();
  EXPECT_THAT(TakeFiles(), SizeIs(1));
  // With a full disk no note of the upload can be stored, so the running uploader has to remember
  // it by itself.
  FullLogUploader::GetInstance().CheckUpload();
  EXPECT_THAT(TakeFiles(), IsEmpty());
  TakeLog();
}

TEST_F(FullLogs, AreCutBetweenCharacters) {
  constexpr size_t FrameLength = 312;
  std::string log;
  // Each round adds four characters in ten bytes. From 312, the length of the start and end lines
  // with their breaks, 51'122 rounds reach exactly 204'800, which is two full fragments.
  for (size_t length = FrameLength; length < 2 * FragmentLength; length += 4) log += "a中é😀";
  WriteLog("log_20310303", log);
  FullLogUploader::GetInstance().CheckUpload();
  const std::vector<Fragment> fragments = TakeFragments(5);
  ASSERT_THAT(fragments, SizeIs(3));
  std::string joined;
  for (const Fragment& fragment : fragments) {
    EXPECT_TRUE(platform::IsUtf8(fragment.content));
    joined += fragment.content;
  }
  // A text that fills its last fragment exactly is followed by an empty one.
  EXPECT_EQ(fragments.back().content, "");
  const std::string line(75, '=');
  EXPECT_EQ(joined, fmt::format("{0}Start{0}\n{1}\n{0}=End={0}", line, log));
}

TEST_F(FullLogs, AreGivenUpAfterFiveFailuresAndSentByTheNextRun) {
  SystemConfig::Instance().CfgNodeData.Set("FullLogUploadCount", "3");
  WriteLog("log_20310303", "text");
  server.SetFault("/logs", {.status = 503});
  FullLogUploader::GetInstance().CheckUpload();
  EXPECT_THAT(TakeFiles(), SizeIs(5));
  server.ClearFault("/logs");
  // After the fifth failure this run leaves the file alone, even though the server works again.
  EXPECT_THAT(TakeFiles(), IsEmpty());
  EXPECT_THAT(TakeLog(),
              test::Lines("upload log error: log_20310303 0", "", "", "", "",
                          "upload file error: log_20310303", "upload file error", "upload file error"));

  Restart();
  Prepare(4);
  server.SetFault("/logs", {.status = 503});
  FullLogUploader::GetInstance().CheckUpload();
  // Two failures are below the limit, so the same run tries on and the third request succeeds.
  EXPECT_THAT(TakeFiles(2), SizeIs(2));
  server.ClearFault("/logs");
  EXPECT_THAT(TakeFiles(), SizeIs(1));
  TakeLog();
}

TEST_F(FullLogs, AreSentOnlyWhereTheCfgAsksForThem) {
  WriteLog("log_20310303", "text");
  const std::pair<const char*, const char*> hindrances[] = {{"FullLogUploadUrl", ""},
                                                            {"FullLogUploadTargets", ""},
                                                            {"FullLogUploadTargets", "annie"},
                                                            {"FullLogUploadCount", "0"}};
  for (const auto& [key, value] : hindrances) {
    // A fresh start for each row, so that one hindrance alone is at work. The log file stays
    // unsent and is there for the next row.
    Restart();
    Prepare(4);
    SystemConfig::Instance().CfgNodeData.Set(key, value);
    FullLogUploader::GetInstance().CheckUpload();
    EXPECT_THAT(TakeFiles(3), IsEmpty()) << key;
  }
}
}  // namespace
