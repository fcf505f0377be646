/*
 * Gathers records of messages in a queue and later writes them to a file as lines of text. The
 * adding functions stamp each record with the local time and push it under a mutex. `DoRecord`
 * takes the whole queue at once, formats it outside the lock and writes it as one block. All of
 * this state sits in a single `Recorder`.
 */
#include "net/log/rpc_msg_log_manager.h"

#include <fmt/core.h>

#include <atomic>
#include <iterator>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "foundation/log/logger_helper.h"
#include "foundation/text/packing.h"
#include "net/log/msg_log_manager.h"
#include "platform/core/clock.h"
#include "platform/core/singleton.h"
#include "platform/files/file_error.h"

using namespace platform;

namespace {
struct EtyRPCMsgLog {
  bool IsSend = false;
  // Owns nothing, so it must point at text that outlives the queue, as the literals here and the
  // names in the table of message types do.
  std::string_view Kind;  // the name of the message's id, or what else stands in `Msg`
  std::string Msg;
  // Taken when the record is made, so a line shows when the message was added, not when it was
  // written.
  WallClock::Local Now = WallClock::LocalNow();
};

std::string LineOf(const EtyRPCMsgLog& record) {
  using namespace std::chrono;
  // Taking away the midnight of the same day leaves the time of day: 09:05:07 begins the line as
  // 090507.
  const hh_mm_ss time(record.Now - floor<days>(record.Now));
  return fmt::format("{:02}{:02}{:02}{:03} {} {} {}\n", time.hours().count(), time.minutes().count(),
                     time.seconds().count(), time.subseconds().count(), record.IsSend ? "SEND" : "RECV",
                     record.Kind, record.Msg);
}

// Made when somebody first asks for `IsRecord`, and with it the file.
struct Recorder {
  static Recorder& Instance() { return Singleton<Recorder>(); }

  void Add(EtyRPCMsgLog record) {
    const std::lock_guard lock(mutex);
    queue.push_back(std::move(record));
  }
  std::vector<EtyRPCMsgLog> TakeAll() {
    const std::lock_guard lock(mutex);
    // The lock lasts only for the swap, so other threads need not wait while the lines are
    // formatted and written.
    return std::exchange(queue, {});
  }
  // A disk stays full for many frames, which is worth one line.
  void Write(std::string_view lines) try {
    if (lines.empty()) return;
    file.Log(lines);
    isFailing = false;
  } catch (const FileError& error) {
    // `exchange` sets the flag and gives its old value: of three failures in a row only the first
    // finds false and is logged. The next success clears the flag.
    if (!std::exchange(isFailing, true)) LoggerHelper::Except(error);
  }

  // Atomic because any thread may ask for it without taking the mutex.
  std::atomic<bool> isRecord = false;
  MsgLogManager file{"/log2"};

 private:
  bool isFailing = false;
  std::mutex mutex;  // of the queue
  std::vector<EtyRPCMsgLog> queue;
};

void AddMessage(bool isSend, MSGIDType id, RPCMsgLogManager::Values values) {
  Recorder::Instance().Add(
      {.IsSend = isSend, .Kind = net::MessageType::Of(id).name, .Msg = CommonUtils::PackArray(values, '|')});
}
}  // namespace

bool RPCMsgLogManager::IsRecord() { return Recorder::Instance().isRecord; }
void RPCMsgLogManager::SetRecord(bool on) { Recorder::Instance().isRecord = on; }

void RPCMsgLogManager::Send(MSGIDType id, Values values) { AddMessage(true, id, values); }
void RPCMsgLogManager::Receive(MSGIDType id, Values values) { AddMessage(false, id, values); }

void RPCMsgLogManager::ReceiveByte(std::string_view body) {
  // The secret is cut off before the bytes become text, so it never enters the queue.
  Recorder::Instance().Add({.Kind = "BYTE", .Msg = GetByteString(net::MessageType::WithoutSecret(body))});
}

void RPCMsgLogManager::WriteMsg(std::string_view text) {
  Recorder::Instance().Add({.Kind = "MSG", .Msg = std::string(text)});
}

std::string RPCMsgLogManager::GetByteString(std::string_view bytes) {
  std::string text;
  for (const unsigned char byte : bytes) fmt::format_to(std::back_inserter(text), "{:02x} ", byte);
  return text;
}

void RPCMsgLogManager::DoRecord() {
  std::string lines;
  for (const EtyRPCMsgLog& record : Recorder::Instance().TakeAll()) lines += LineOf(record);
  Recorder::Instance().Write(lines);
}

// Later records are still queued and taken by `DoRecord`, but the closed log drops their lines.
void RPCMsgLogManager::Release() { Recorder::Instance().file.Release(); }
