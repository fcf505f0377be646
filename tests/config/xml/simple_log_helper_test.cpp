/*
 * Checks what SimpleLogHelper writes to its file and to the console. The decoder tests reach it
 * through XMLDataDecoder's s_logHelper, and one test drives a helper of its own. The file holds
 * one session, from BeginSaveLog to EndSaveLog, while the console also gets lines logged outside
 * of one.
 */
#include "config/xml/simple_log_helper.h"

#include <algorithm>

#include "config/xml/xml_data_decoder.h"
#include "platform/core/clock.h"
#include "platform/files/files.h"
#include "support/file_probe.h"
#include "support/tables.h"
#include "support/world_test.h"

namespace test {
namespace {
using namespace std::chrono;
using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;

class DecoderLog : public WorldTest {
 protected:
  static void Decode(RowTexts rows) {
    XMLDataDecoder::DecodeXMLData("video", TableXml(rows), config::GetTable("video"));
  }
  std::string Saved() const {
    return platform::Files::Read((DataFolder() / "XMLDataDecoderLog.txt").string()).value();
  }
};

TEST_F(DecoderLog, TheFileHoldsTheLastDecodeAlone) {
  // 23:05 on March 9 with an offset of 8 hours is 07:05 on March 10, the local time in the begin
  // line.
  platform::WallClock::Set(sys_days(2024y / March / 9) + 23h + 5min, 8h);
  const std::string begin = "---------------【video】 Begin2024-03-10 07:05\n";
  const std::string end = "----------------【video】 End\n";
  const std::string emptyRow = "【Log video】 Empty row in row NO.1 of ";
  const std::string repeatedId = "【Error video】Key 1 already exist";

  Decode({"", "<id>1</id>", "<id>1</id>"});
  EXPECT_EQ(Saved(), begin + emptyRow + "\n" + repeatedId + "\n" + end);
  EXPECT_THAT(TakeInfo(), ElementsAre(emptyRow, repeatedId));

  Decode({"<id>1</id>"});
  // The session has ended, so this line reaches the console but not the file.
  XMLDataDecoder::Instance().s_logHelper->Log("late");
  EXPECT_EQ(Saved(), begin + end);
  EXPECT_THAT(TakeInfo(), ElementsAre("【Log video】late"));
}

// Lines are counted for each kind apart, and the count outlasts a session. After Limit - 1 lines,
// three more print one line and one notice, then nothing. The file still gets them all, plus its
// begin and end lines.
TEST_F(DecoderLog, TheConsoleGetsOnlySoManyLinesOfEachKindAboutOneTable) {
  constexpr int Limit = SimpleLogHelper::ConsoleLimit;
  SimpleLogHelper log;
  for (const auto write : {&SimpleLogHelper::Log, &SimpleLogHelper::LogError}) {
    const auto printedOf = [&](std::string_view name, int lineCount) {
      log.BeginSaveLog(name);
      for (int line = 0; line < lineCount; ++line) (log.*write)("x");
      log.EndSaveLog();
      EXPECT_EQ(std::ranges::count(Saved(), '\n'), lineCount + 2);
      return TakeInfo();
    };
    EXPECT_THAT(printedOf("a", Limit - 1), SizeIs(Limit - 1));
    EXPECT_THAT(printedOf("a", 3),
                Lines("a】x", "【Log a】错误超过10000条！ 在RivAzerara/xml2dll_log.txt查看全部报错"));
    // A session of another table that logs nothing does not reset the count of a.
    EXPECT_THAT(printedOf("b", 0), IsEmpty());
    EXPECT_THAT(printedOf("a", 1), IsEmpty());
  }

  // Once b has logged a line, a is counted from the start again and its y is printed.
  log.BeginSaveLog("b");
  log.Log("x");
  log.BeginSaveLog("a");
  log.Log("y");
  EXPECT_THAT(TakeInfo(), ElementsAre("【Log b】x", "【Log a】y"));
}

TEST_F(DecoderLog, AFileThatFailsCostsAWarningAndNoTable) {
  // Opening it, and writing each of its three lines.
  for (const size_t operation : {1, 2, 3, 4}) {
    {
      FileProbe probe;
      probe.Arm(FileFault::DiskStaysFull, operation);
      // One empty row makes exactly three lines: begin, the empty row and end.
      Decode({""});
    }
    EXPECT_THAT(TakeLog(), Lines("XMLDataDecoderLog.txt"));
    const FileProbe probe;
    XMLDataDecoder::Instance().s_logHelper->Log("late");
    EXPECT_THAT(probe.Operations(), IsEmpty()) << operation;
  }
}
}  // namespace
}  // namespace test
