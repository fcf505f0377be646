#include "platform/core/worker.h"

#include <atomic>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "platform/core/engine_log.h"
#include "platform/core/singleton.h"

namespace platform {
class Worker::Thread {
 public:
  explicit Thread(std::function<void()> wake) : wake(std::move(wake)) {}

  void Start(std::function<void(std::stop_token)> work) {
    thread = std::thread([this, work = std::move(work)] {
      current = this;
      RunLogged("worker", [&] { work(stop.get_token()); });
    });
  }

  void Stop() {
    if (stop.request_stop() && wake) RunLogged("waking a worker", wake);
    if (current == this) return;
    std::call_once(joining, [&] { thread.join(); });
    joined = true;
  }
  bool IsJoined() const { return joined; }

 private:
  static inline thread_local const Thread* current = nullptr;

  const std::function<void()> wake;
  std::stop_source stop;
  std::once_flag joining;
  std::atomic<bool> joined = false;
  std::thread thread;
};

// Holds every thread until it is joined.
struct Worker::Crew {
  std::mutex mutex;
  std::vector<std::shared_ptr<Thread>> threads;

  std::shared_ptr<Thread> TakeYoungest() {
    const std::lock_guard lock(mutex);
    if (threads.empty()) return nullptr;
    const std::shared_ptr<Thread> youngest = std::move(threads.back());
    threads.pop_back();
    return youngest;
  }
};

Worker::Worker(std::function<void(std::stop_token)> work, std::function<void()> wake)
    : thread(std::make_shared<Thread>(std::move(wake))) {
  Crew& crew = Singleton<Crew>();
  const std::lock_guard lock(crew.mutex);
  std::erase_if(crew.threads, [](const auto& known) { return known->IsJoined(); });
  std::shared_ptr<Thread> started = thread;  // the work may stop this worker at once
  started->Start(std::move(work));
  crew.threads.push_back(std::move(started));
}

Worker::~Worker() { Stop(); }

void Worker::Stop() { thread->Stop(); }

void Worker::StopAll() {
  Crew* crew = SingletonIfMade<Crew>();
  if (!crew) return;
  while (const std::shared_ptr<Thread> thread = crew->TakeYoungest()) thread->Stop();
}
}  // namespace platform
