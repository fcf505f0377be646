/*
 * Checks the loggers of the game and of the driver, and the writer that puts their lines into one
 * file per day. A line goes to the log delegate, to the engine log and to the file, and what the
 * engine log receives comes back as a line tagged SYS. Many tests are about keeping that circle
 * from running on without end. The fixture fixes the wall clock, so time stamps and file names are
 * known in advance. Tests that depend on how lines are written run once for Android and once for
 * iPhone.
 */
#include <thread>

#include "foundation/log/day_file.h"
#include "foundation/log/driver_logger.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/system_config.h"
#include "foundation/text/text_utils.h"
#include "platform/core/clock.h"
#include "platform/core/pool.h"
#include "platform/core/singleton.h"
#include "platform/files/files.h"
#include "support/allocations.h"
#include "support/file_probe.h"
#include "support/game_test.h"

namespace foundation {
namespace {
using namespace platform;
using namespace std::chrono;
using test::Lines;
using testing::AllOf, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::StartsWith;

constexpr int IPhone = 8, Android = 11;

// Open shows that the caller's type and method get into the text; Fail gives the stack trace a
// frame to look for.
struct Shop {
  static void Open() { LoggerHelper::Info("open {0}", true); }
  [[gnu::noinline]] static void Fail() {
    LoggerHelper::Error("closed");
    asm("");  // keeps this frame on the stack
  }
};

class LogTest : public test::GameTest {
 protected:
  LogTest() { SetTheClock(); }

  void RestartOn(int platform) {
    client.options.platform = platform;
    // Old log files are removed as part of the restart, so each platform begins with an empty
    // folder. The clock has to be set again afterwards.
    Restart([&] { std::filesystem::remove_all(LogFolder()); });
    SetTheClock();
  }
  // This is 21:05:06.007 UTC on March 4, and 8 hours later it is 05:05:06.007 on March 5. A stamp
  // or file name made from UTC would show the wrong day.
  static void SetTheClock() { WallClock::Set(sys_days(2031y / 3 / 4) + 21h + 5min + 6007ms, 8h); }

  // The tagged texts from now on, but for those that come back from the engine log.
  void Listen() {
    LoggerHelper::Instance().SetLogDelegate(Logger::LogDelegate::Unowned([this](std::string_view text) {
      if (!text.starts_with(" [SYS_")) heard.emplace_back(text);
    }));
  }

  // Reads what is on the disk at this moment; WrittenText first has the waiting lines written.
  std::string FileText(std::string_view prefix = "log") const {
    return Files::Read(fmt::format("{}/{}_20310305.txt", LogFolder(), prefix)).value_or("no file");
  }
  std::string WrittenText(std::string_view prefix = "log") const {
    LoggerHelper::WriteWaiting();
    return FileText(prefix);
  }

  std::vector<std::string> heard;
};
using LogThreadsTest = LogTest;

TEST_F(LogTest, TagsEachLevel) {
  Listen();
  // The expected texts show the rules. Braces without arguments stay as they are, and a wrong
  // placeholder yields a message instead of an exception. Only debug lines without a channel are
  // numbered, so the one for "net" has no index and the next one continues with 1.
  Shop::Open();
  LoggerHelper::Debug(WithoutStack("{plain}"));
  LoggerHelper::Debug(DebugChannel("net"), WithoutStack("{0}"), 0.1f);
  LoggerHelper::Debug(WithoutStack("again"));
  LoggerHelper::Warning(WithoutStack("{1}"), "slip");
  LoggerHelper::Info(WithoutStack("net"), "slip");
  LoggerHelper::Critical(WithoutStack("grave"));
  LoggerHelper::Except(std::runtime_error("cause"), "doing");
  Shop::Fail();

  EXPECT_THAT(heard,
              ElementsAre(" [INFO]: Shop.Open(): open True", " [DEBUG]: {plain} Index = 0", " [DEBUG]: 0.1",
                          " [DEBUG]: again Index = 1", " [WARNING]: \"{1}\" lacks its argument 1: slip",
                          " [INFO]: \"net\" has no place for its arguments: slip", " [CRITICAL]: grave\n",
                          " [EXCEPT]: doing\ncause",
                          testing::ContainsRegex("^ .ERROR.: closed\n  at [^\n]*Fail.*TestBody")));
  EXPECT_THAT(TakeLog(), Lines("[WARNING]", "[CRITICAL]", "[EXCEPT]", "[ERROR]"));
  EXPECT_EQ(TakeInfo().size(), 5u);
}

TEST_F(LogTest, TellsTheOuterMessageAndTheInnermostStack) {
  // Made outside the try block, so that its stack is still at hand for the comparison.
  const Error inner("inner");
  try {
    try {
      throw inner;
    } catch (...) {
      std::throw_with_nested(Error("outer"));
    }
  } catch (const std::exception& error) {
    EXPECT_EQ(Describe(error), "outer" + inner.GetStack().Text());
  }
}

TEST_F(LogTest, GatesChannelAndFilterDropLines) {
  Listen();
  LoggerHelper::Instance().CurrentLogLevels = LogLevel::DEBUG | LogLevel::ERROR;
  // Built before the count starts, so that its own allocations don't spoil the zero.
  const Error error("x");
  // A level that is switched off must cost nothing: the arguments may not even be formatted.
  EXPECT_EQ(test::CountAllocations([&] {
              LoggerHelper::Info("a text too long to lie in a small string: {0} {1}", 1.5, error.what());
              LoggerHelper::Except(error);
            }),
            0u);
  EngineLog::Warning("of the engine");

  // With a filter set, a debug line without a channel is dropped just like one of another channel.
  LoggerHelper::SetDebugFilterStr("net");
  LoggerHelper::Debug("no channel");
  LoggerHelper::Debug(DebugChannel("ui"), "other channel");
  LoggerHelper::Debug(DebugChannel("net"), "its channel");
  LoggerHelper::SetDebugFilterStr("");

  // The expression is matched against the tagged text. Errors don't match it and are still let
  // through.
  LoggerHelper::SetRegEx(R"(^ \[DEBUG.*keep)");
  LoggerHelper::Debug("drop");
  LoggerHelper::Debug("keep");
  LoggerHelper::Error("errors pass");
  // An expression that can't be parsed is reported and leaves no filter behind, so the next line
  // passes.
  LoggerHelper::SetRegEx("(");
  LoggerHelper::Debug("unfiltered");

  EXPECT_THAT(heard,
              Lines("its channel", "keep Index = 1", "errors pass", "no regular expression", "unfiltered"));
  EXPECT_THAT(WrittenText(), testing::Not(testing::ContainsRegex("drop|of the engine|other channel")));
  EXPECT_EQ(TakeLog().size(), 3u);
}

TEST_F(LogTest, WhatFailsEachSecondIsToldOnceAMinute) {
  Listen();
  // Each finished text has its own minute. Over 90 seconds both are told at second 0 and at second
  // 60, which makes four lines.
  for (int second = 0; second < 90; ++second) {
    for (const int id : {1, 2}) LoggerHelper::Info(OnceAMinute("no list {0}"), id);
    Step(1);
  }
  EXPECT_THAT(heard, Lines("list 1", "list 2", "list 1", "list 2"));
}

TEST_F(LogThreadsTest, AnEchoComesBackOnce) {
  for (const int platform : {Android, IPhone}) {
    RestartOn(platform);
    LoggerHelper::Warning(WithoutStack("own"));
    const std::string stamp = "2031-03-05 05:05:06,007";
    // On iPhone the line is in the file as soon as the call returns; on Android it waits for the
    // writer. The echo carries the whole first line with its newline, hence the empty line at the
    // end, and it is not echoed again.
    EXPECT_EQ(platform == IPhone ? FileText() : WrittenText(),
              fmt::format("{0} [WARNING]: own\n{0} [SYS_WARNING]: {0} [WARNING]: own\n\n", stamp));

    DriverLogger::Info(WithoutStack("early"));
    EngineLog::Write(LogKind::Assertion, "asserted");
    // The driver's file holds only its own line. The echo of that line goes to the game's file, as
    // does whatever the engine itself logs.
    EXPECT_EQ(WrittenText("driver"), stamp + " [INFO]: early\n");
    EXPECT_THAT(FileText(), AllOf(HasSubstr("[SYS_DEBUG]: " + stamp + " [INFO]: early"),
                                  HasSubstr("[SYS_DEBUG]: asserted\n  at ")));
    EXPECT_THAT(TakeLog(), Lines("own", "asserted"));
  }
}

TEST_F(LogThreadsTest, KeepsTheOrderOfEachThreadAndReleasesLast) {
  constexpr int ThreadCount = 4, LineCount = 200;
  for (const int platform : {Android, IPhone}) {
    RestartOn(platform);
    LoggerHelper::Instance().saveLastLogs = true;
    LoggerHelper::Instance().SetLogDelegate(Logger::LogDelegate::Unowned([](std::string_view text) {
      // A listener that logs while it is being called must neither block nor upset the order of
      // the other lines.
      if (text == " [INFO]: 0:0") LoggerHelper::Info(WithoutStack("of the listener"));
    }));
    std::vector<std::jthread> threads;
    for (int thread = 0; thread < ThreadCount; ++thread) {
      threads.emplace_back([thread] {
        for (int line = 0; line < LineCount; ++line)
          LoggerHelper::Info(WithoutStack("{0}:{1}"), thread, line);
      });
    }
    // Destroying a jthread joins it, so all lines have been handed over before the release.
    threads.clear();
    LoggerHelper::Release();

    // The newline in front lets the search find the first line too, with the same pattern as the
    // others.
    const std::string text = FileText(), lines = '\n' + text;
    for (int thread = 0; thread < ThreadCount; ++thread) {
      size_t place = 0;
      for (int line = 0; line < LineCount; ++line) {
        // Each search starts where the last one ended, so the lines of a thread must stand in
        // order while those of other threads may lie between. Once a line isn't found, place stays
        // at npos, and the one check after the loop is enough.
        place = lines.find(fmt::format("\n2031-03-05 05:05:06,007 [INFO]: {}:{}\n", thread, line), place);
      }
      EXPECT_NE(place, text.npos) << thread;
    }
    EXPECT_THAT(text, HasSubstr("of the listener"));
    EXPECT_EQ(LoggerHelper::Instance().GetLastLogs().size(), 50u);

    // After the release a line still reaches the engine log, but the file stays as it was.
    LoggerHelper::Warning("after the release");
    EXPECT_THAT(TakeLog(), Lines("after the release"));
    EXPECT_EQ(FileText(), text);
  }
}

TEST_F(LogThreadsTest, AListenerThatAnswersEveryLineComesToRest) {
  for (const int platform : {Android, IPhone}) {
    RestartOn(platform);
    // The answer is itself a line. It is not passed to the listener that is just running, or this
    // would never end.
    LoggerHelper::Instance().SetLogDelegate(
        Logger::LogDelegate::Unowned([](std::string_view) { LoggerHelper::Warning("answer"); }));
    LoggerHelper::Info("question");  // whose echo the listener doesn't hear
    EXPECT_THAT(TakeLog(), Lines("answer"));
  }
}

TEST_F(LogThreadsTest, ReleaseDoesNotWaitForLinesWithoutEnd) {
  static std::atomic<bool> isReleased;
  // The variable is static and keeps its value if the test is repeated in the same process.
  isReleased = false;
  // Each echo makes the next line.
  EngineLog::AddListener(EngineLog::Listener::Unowned([](std::string_view, const StackTrace&, LogKind) {
    if (!isReleased) LoggerHelper::Info(WithoutStack("again"));
  }));
  LoggerHelper::Info(WithoutStack("first"));
  // New lines keep coming until the flag is set, and it is set only after this call. A release
  // that waited for an empty queue would hang here.
  LoggerHelper::Release();
  isReleased = true;
  EXPECT_THAT(FileText(), HasSubstr("first"));
}

TEST_F(LogTest, ALineOfTheLastDestructorsObeysTheSwitches) {
  struct Talker {
    // Runs during the shutdown, when the logger is used for the last time. The switch for running
    // in memory must still hold then, so no file may appear.
    ~Talker() { LoggerHelper::Error("late"); }
  };
  Singleton<Talker>();
  SystemConfig::Instance().IsRunInMemory = true;
  client.ShutDown();
  EXPECT_TRUE(std::filesystem::is_empty(DataFolder()));

  const test::FileProbe probe;
  DriverLogger::Info("without a client");
  EXPECT_THAT(probe.Operations(), IsEmpty());
}

TEST_F(LogThreadsTest, AListenerWithATargetHearsWorkersInTheNextFrame) {
  Object console;
  LoggerHelper::Instance().CurrentLogLevels = LogLevel::INFO;
  // A listener bound to an object is not called on the worker's thread. Its line waits for the
  // next frame, so the list is still empty after Settle.
  LoggerHelper::Instance().SetLogDelegate(
      Logger::LogDelegate::Of(console, [&](std::string_view text) { heard.emplace_back(text); }));
  Pool::Run([] { LoggerHelper::Info("of a worker"); });
  Settle();
  EXPECT_THAT(heard, IsEmpty());
  Step();
  EXPECT_THAT(heard, Lines("of a worker"));
}

TEST_F(LogThreadsTest, AFullDiskIsReportedAndComesToRest) {
  for (const int platform : {Android, IPhone}) {
    RestartOn(platform);
    LoggerHelper::Instance();
    {
      test::FileProbe probe;
      probe.Arm(test::FileFault::DiskStaysFull);
      LoggerHelper::Info("lost");  // with its echo, two lines
      // The line and its echo each fail once. The reports are not written to the file in turn,
      // which would fail again and again.
      EXPECT_THAT(TakeLog(), Lines("Disk full", "Disk full"));
      DriverLogger::Info("has no file");
      EXPECT_THAT(TakeLog(), Lines("driver_20310305.txt: Disk full", "log_2031", "log_2031"));
    }
    // With the probe gone the same logger writes again, and nothing of the lost lines stands
    // before the new one.
    LoggerHelper::Info(WithoutStack("room again"));
    EXPECT_THAT(WrittenText(), StartsWith("2031-03-05 05:05:06,007 [INFO]: room again"));
  }
}

TEST_F(LogTest, SwitchesSilenceTheGameWriterAlone) {
  std::vector<std::string> offers;
  const auto hear =
      LogWriter::Offer::Callback::Unowned([&](auto line, LogWriter::Source source, LogLevel level) {
        offers.push_back(Format("{0}|{1}|{2}", line, source.value_or("none"), level));
      });
  LogWriter::OfferGameLine.Set(hear);
  LogWriter::OfferDriverLine.Set(hear);
  SystemConfig& config = SystemConfig::Instance();

  // The date is looked at for the first line and the result is kept: after Clear the game's logger
  // is still silent. Its errors reach neither the file nor the engine log.
  config.CfgNodeData.Set("date", "1");
  LoggerHelper::Error("for the whole run");
  config.CfgNodeData.Clear();
  LoggerHelper::Error("for the whole run");
  EXPECT_FALSE(Files::Exists(LogFolder()));

  const LogWriter second(LogWriter::Options::OfGame("/LogForSP"));
  // This switch, in contrast, is read for each line. It drops the line in memory, lets the next
  // one through and doesn't concern the driver's logger.
  config.IsRunInMemory = true;
  second.WriteLog("in memory");
  DriverLogger::Warning(WithoutStack("{0} files"), 2);
  config.IsRunInMemory = false;
  second.WriteLog("bare");
  second.Release();

  EXPECT_THAT(offers, ElementsAre(testing::EndsWith("[WARNING]: 2 files|2 files|4"), "bare|none|1"));
  EXPECT_EQ(Files::Read(DataFolder().string() + "/RuntimeResource/LogForSP/log_20310305.txt"), "bare\n");
  EXPECT_THAT(TakeLog(), Lines("2 files"));
}

TEST_F(LogTest, AFullFileSaysSoAndTakesNothingMoreOnThatDay) {
  const std::string path = LogFolder() + "/driver_20310305.txt";
  // One byte is left. A line that begins below the limit is written whole and followed by the
  // notice, so the file ends a little above its full size.
  constexpr uint64_t Used = DayFile::FullSize - 1;
  Files::MakeFolders(LogFolder());
  File::OpenToWrite(path, File::Mode::Update).Truncate(Used);  // takes no room on the disk

  for (const std::string_view line : {"the last", "too late", "after a restart"}) {
    if (line == "after a restart") Restart();
    SetTheClock();
    DriverLogger::Info(WithoutStack(line));
    LoggerHelper::WriteWaiting();
    // Longer than the two expected lines together, so anything written after the notice would be
    // read as well. The resize cuts it to the number of bytes read.
    std::string end(200, ' ');
    end.resize(File::OpenToRead(path)->ReadAt(Used, end));
    EXPECT_EQ(end,
              "2031-03-05 05:05:06,007 [INFO]: the last\n"
              "This file is full. Nothing more of this day is written.\n");
  }
}

TEST_F(LogTest, TrimsAFolderOfMoreThanAHundredFilesByTheirNames) {
  const std::string folder = DataFolder() / "RuntimeResource/driver_log_folder";
  Files::MakeFolders(folder);
  const auto fill = [&](std::string_view prefix, int count) {
    for (int i = 0; i < count; ++i) Files::Write(fmt::format("{}/{}{}.txt", folder, prefix, 2000 + i), "");
  };
  // These are exactly 100 files, which is not yet too many, so the first writer only adds its own
  // and makes 101. The second finds more than 100 and removes the ten lowest log_ names, 2000 to
  // 2009, which leaves 91. Files with other prefixes stay, even where their names sort first.
  fill("log_", 59), fill("driver_", 40), fill("a", 1);
  LogWriter(LogWriter::Options::OfGame("/driver_log_folder")).Release();
  EXPECT_EQ(Files::List(folder).size(), 101u);

  LogWriter(LogWriter::Options::OfGame("/driver_log_folder")).Release();
  const std::vector<std::string> names = Files::List(folder);
  EXPECT_EQ(names.size(), 91u);
  EXPECT_THAT(names,
              testing::IsSupersetOf({"a2000.txt", "driver_2000.txt", "log_2010.txt", "log_20310305.txt"}));
}

TEST(LoggerHelper, WritesDurations) {
  // Up to and including 1000 the number is written in milliseconds, as are negative ones. Above
  // that it is split and parts of zero are left out: 3661001 is 3600000 + 60000 + 1000 + 1.
  const std::pair<int32_t, std::string_view> cases[] = {{-5, "-5ms"},      {1000, "1000ms"},
                                                        {1001, "1s1ms"},   {61'000, "1min1s"},
                                                        {3'600'000, "1h"}, {3'661'001, "1h1min1s1ms"}};
  for (const auto& [ms, text] : cases) EXPECT_EQ(LoggerHelper::formatTime(ms), text);
}
}  // namespace
}  // namespace foundation
