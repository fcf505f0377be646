/*
 * Checks the text that the message log leaves in its file for the day, and the byte totals kept
 * for calls. Lines come in through Send, Receive, ReceiveByte and WriteMsg, and DoRecord has to
 * run before the file is read. The clock is fixed, so the file name and the time before each line
 * are known.
 */
#include <algorithm>
#include <thread>

#include "net/log/communication_statistics.h"
#include "net/log/rpc_msg_log_manager.h"
#include "platform/core/clock.h"
#include "platform/files/files.h"
#include "support/data_path.h"
#include "support/file_probe.h"
#include "support/game_test.h"
#include "support/hex.h"

namespace {
using namespace platform;
using namespace std::chrono;
using test::DataPath, test::FromHex, test::Lines;

constexpr int IPhone = 8, MacEditor = 0;

class MessageLogTest : public test::GameTest {
 protected:
  MessageLogTest() { SetTheClock(); }

  // 7042 ms are 7 s and 42 ms, so the lines begin with 140307042: 14 h, 03 min, 07 s, 042 ms.
  static void SetTheClock() { WallClock::Set(sys_days(2031y / 3 / 4) + 14h + 3min + 7042ms, 0h); }
  static std::string FileText() {
    // The words tell a missing file from an empty one, which gives an empty text.
    return Files::Read(DataPath("RuntimeResource/log2/log_20310304.txt")).value_or("no file");
  }
};
using MessageLogThreadsTest = MessageLogTest;

TEST_F(MessageLogTest, HasOneLineForEachMessage) {
  using enum MSGIDType;
  RPCMsgLogManager::Send(BASEAPP_CLIENT_RPCALL, {7, "move", 3});
  RPCMsgLogManager::Receive(MSGID_CLIENT_RPC_RESP, {});
  RPCMsgLogManager::WriteMsg("so far");
  // Of messages 00 02 and 00 25 only the id is logged, and their contents stay out of the file;
  // the others are logged whole.
  for (const auto* body : {"00 05 AB", "00", "00 02 61 62", "00 25 61"}) {
    RPCMsgLogManager::ReceiveByte(FromHex(body));
  }
  RPCMsgLogManager::DoRecord();
  // The second call finds nothing new and must not write the lines again.
  RPCMsgLogManager::DoRecord();

  EXPECT_EQ(FileText(),
            "140307042 SEND BASEAPP_CLIENT_RPCALL 7|move|3\n"
            "140307042 RECV MSGID_CLIENT_RPC_RESP \n"
            "140307042 RECV MSG so far\n"
            "140307042 RECV BYTE 00 05 ab \n"
            "140307042 RECV BYTE 00 \n"
            "140307042 RECV BYTE 00 02 \n"
            "140307042 RECV BYTE 00 25 \n");
}

TEST_F(MessageLogTest, KeepsItsFileForTheRunAndTheDay) {
  EXPECT_FALSE(RPCMsgLogManager::IsRecord());
  EXPECT_EQ(FileText(), "");

  RPCMsgLogManager::WriteMsg("before midnight");
  RPCMsgLogManager::DoRecord();
  Restart();
  SetTheClock();
  // The line is stamped when it is written and not when it is recorded. It goes to the file of the
  // 4th although the clock shows the 5th by then, and behind the line from before the restart.
  RPCMsgLogManager::WriteMsg("and after");
  WallClock::Set(sys_days(2031y / 3 / 5), 0h);
  RPCMsgLogManager::DoRecord();
  EXPECT_EQ(FileText(), "140307042 RECV MSG before midnight\n140307042 RECV MSG and after\n");
}

TEST_F(MessageLogTest, OutlivesAFullDisk) {
  RPCMsgLogManager::IsRecord();  // opens the file
  const auto record = [](std::string_view text) {
    RPCMsgLogManager::WriteMsg(text);
    RPCMsgLogManager::DoRecord();
  };
  // The second round shows that a new failure is reported again after a line got through. The lost
  // lines are dropped and do not turn up once the disk has room.
  for (int time = 0; time < 2; ++time) {
    {
      test::FileProbe probe(LogFolder());
      probe.Arm(test::FileFault::DiskStaysFull);
      for (int frame = 0; frame < 3; ++frame) record("lost");
    }
    EXPECT_THAT(TakeLog(), Lines("log2")) << "once, and not in each frame";
    record("kept");
  }
  EXPECT_EQ(FileText(), "140307042 RECV MSG kept\n140307042 RECV MSG kept\n");
}

TEST_F(MessageLogTest, DoesWithoutAFileThatCannotBeMade) {
  Files::MakeFolders(DataPath("RuntimeResource"));
  // A file with the folder's name keeps the folder from being made. That costs the line and one
  // log entry, but nothing is thrown.
  Files::Write(DataPath("RuntimeResource/log2"), "in the way");
  RPCMsgLogManager::WriteMsg("lost");
  RPCMsgLogManager::DoRecord();
  EXPECT_THAT(TakeLog(), Lines("log2"));
}

TEST_F(MessageLogThreadsTest, TakesLinesFromAnyThread) {
  constexpr int LineCount = 500;
  const auto write = [] {
    for (int i = 0; i < LineCount; ++i) RPCMsgLogManager::WriteMsg("line");
  };
  std::thread other(write);
  for (int i = 0; i < LineCount; ++i) {
    RPCMsgLogManager::WriteMsg("line");
    RPCMsgLogManager::DoRecord();
  }
  other.join();
  // The other thread may have added lines after the last DoRecord of the loop, so one more is
  // needed after the join. 1000 line ends mean that none was lost or doubled.
  RPCMsgLogManager::DoRecord();
  EXPECT_EQ(std::ranges::count(FileText(), '\n'), 2 * LineCount);
}

TEST_F(MessageLogTest, CountsTheBytesOfCallsInTheEditorOnly) {
  using Totals = CommunicationStatistics::Totals;
  for (const auto& [platform, totals] : {std::pair(IPhone, Totals()), {MacEditor, {{"Move", 24}}}}) {
    client.options.platform = platform;
    Restart();
    // Only the lengths count: 10 + 14 gives the 24 bytes expected in the editor.
    for (const size_t length : {10, 14}) {
      CommunicationStatistics::RecordRpcCallStatistics("Move", std::string(length, 0));
    }
    EXPECT_EQ(CommunicationStatistics::Instance().rpcCallStatistics, totals) << platform;
    EXPECT_EQ(CommunicationStatistics::Instance().rpcRespStatistics, Totals()) << platform;
  }
}
}  // namespace
