#pragma once

#include <atomic>
#include <condition_variable>
#include <cstddef>
#include <cstdint>
#include <mutex>

#include "net/transport/frame_cutter.h"
#include "net/transport/received_bodies.h"
#include "platform/core/delegate.h"
#include "platform/core/object.h"
#include "platform/core/worker.h"

namespace platform {
class Socket;
}  // namespace platform

namespace net {
// Reads one connection on a thread of its own, from its making to the end of the stream. What it has received
// stays until it is taken.
class FrameReceiver : public platform::Object {
 public:
  // In bytes. While more than this waits, nothing is read.
  static constexpr size_t MostWaiting = 16 << 20;

  // A frame that is too long ends the reading, with a log line and a posted `onTooLong`.
  FrameReceiver(platform::Socket& socket, platform::Action<> onTooLong);

  // Main thread only. What was taken before counts as waiting until the next call.
  void Take(ReceivedBodies& bodies);
  size_t Count() const { return count; }
  bool IsReading() const { return isReading; }

  // The time of the last frame, in the running clock's ticks. A pause in the reading, because too much waits,
  // is no silence.
  int32_t GetLastSign() const;
  void SetLastSign(int32_t ticks);

 private:
  void Run();
  void AwaitRoom(std::unique_lock<std::mutex>& lock);
  void Stop();
  bool HasRoom() const { return received.SizeOfFrames() + taken <= MostWaiting; }

  platform::Socket& socket;
  const platform::Action<> onTooLong;
  FrameCutter cutter;  // the thread's own

  mutable std::mutex mutex;
  std::condition_variable changed;
  ReceivedBodies received;
  std::atomic<size_t> count = 0;  // of those bodies
  std::atomic<bool> isReading = true;
  size_t taken = 0;  // the size of the frames that were last taken; only the main thread changes it
  int32_t lastSign;
  bool isStopped = false;

  platform::Worker thread;  // the last member, so that it ends first
};
}  // namespace net
