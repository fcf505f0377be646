#include "net/transport/frame_receiver.h"

#include <utility>

#include "foundation/log/logger_helper.h"
#include "net/transport/posted_events.h"
#include "platform/core/clock.h"
#include "platform/net/socket.h"

namespace net {
using platform::RunningClock;
using platform::Socket;

FrameReceiver::FrameReceiver(Socket& socket, platform::Action<> onTooLong)
    : socket(socket),
      onTooLong(std::move(onTooLong)),
      lastSign(RunningClock::TicksMs()),
      thread([this](const std::stop_token&) { Run(); }, [this] { Stop(); }) {}

void FrameReceiver::Take(ReceivedBodies& bodies) {
  bodies.Clear();
  // A caller that polls would hold the lock nearly all the time, and the thread would never get it.
  if (count == 0 && taken == 0) return;
  const std::lock_guard lock(mutex);
  // The sign is noted here, since the reader may wake late, and the watchdog look before.
  if (!HasRoom()) lastSign = RunningClock::TicksMs();
  std::swap(bodies, received);
  count = 0;
  taken = bodies.SizeOfFrames();
  changed.notify_one();
}

int32_t FrameReceiver::GetLastSign() const {
  const std::lock_guard lock(mutex);
  return HasRoom() ? lastSign : RunningClock::TicksMs();
}

void FrameReceiver::SetLastSign(int32_t ticks) {
  const std::lock_guard lock(mutex);
  lastSign = ticks;
}

void FrameReceiver::Run() {
  try {
    while (const size_t bytes = socket.Receive(cutter.GetRoom())) {
      std::unique_lock lock(mutex);
      cutter.Cut(bytes, received);
      if (count.exchange(received.Count()) < received.Count()) lastSign = RunningClock::TicksMs();
      AwaitRoom(lock);
    }
  } catch (const platform::Error& error) {
    LoggerHelper::Error("-receive() 接收包出错, reason:{0}", error.what());
    // Silent once this connection is replaced.
    PostedEvents::Post(platform::Action<>::Of(platform::Ref<const Object>(this), onTooLong));
    socket.Close();  // nobody waits any longer for this reader
  }
  isReading = false;
}

void FrameReceiver::AwaitRoom(std::unique_lock<std::mutex>& lock) {
  if (HasRoom()) return;
  const Socket::ReaderPause pause(socket);
  changed.wait(lock, [&] { return HasRoom() || isStopped; });
}

void FrameReceiver::Stop() {
  socket.Close();
  const std::lock_guard lock(mutex);
  isStopped = true;
  changed.notify_one();
}
}  // namespace net
