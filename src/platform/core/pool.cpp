#include "platform/core/pool.h"

#include <asio/post.hpp>
#include <asio/thread_pool.hpp>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "platform/core/engine_log.h"
#include "platform/core/singleton.h"

namespace platform {
namespace {
constexpr size_t ThreadCount = 8;  // most jobs wait for the disk

thread_local bool isPoolThread = false;

class Threads {
 public:
  ~Threads() {
    threads.stop();
    spares.clear();
  }

  void Add(std::function<void()> work, std::function<void()> after) {
    CountJobs(+1);
    mailbox.BeginErrand();
    const uint64_t number = mailbox.TakeNumber();
    asio::post(threads, [this, number, work = std::move(work), after = std::move(after)]() mutable {
      isPoolThread = true;
      // `work` and `after` are given away, so that their captures are gone from here before anybody hears of
      // the end.
      RunLogged("pool job", std::exchange(work, nullptr));
      if (after) mailbox.Send(Mailbox::Kind::FollowUp, number, std::exchange(after, nullptr));
      mailbox.EndErrand();
      CountJobs(-1);
    });
  }

  // There are as many spare threads as jobs were ever blocked at once.
  void BeginBlock() {
    const std::lock_guard lock(mutex);
    if (blocked == spares.size()) spares.emplace_back([this] { threads.attach(); });
    ++blocked;
  }

  void EndBlock() {
    const std::lock_guard lock(mutex);
    --blocked;
  }

  void Drain() {
    std::unique_lock lock(mutex);
    drained.wait(lock, [&] { return jobs == 0; });
  }

 private:
  void CountJobs(int change) {
    const std::lock_guard lock(mutex);
    jobs += change;
    if (jobs == 0) drained.notify_all();
  }

  Mailbox& mailbox = Mailbox::Instance();
  std::mutex mutex;
  std::condition_variable drained;
  int jobs = 0;
  size_t blocked = 0;
  std::vector<std::jthread> spares;
  asio::thread_pool threads{ThreadCount};  // the last member, so that it is joined first
};
}  // namespace

void Pool::Run(std::function<void()> work, std::function<void()> after) {
  Singleton<Threads>().Add(std::move(work), std::move(after));
}

void Pool::Drain() {
  if (Threads* threads = SingletonIfMade<Threads>()) threads->Drain();
}

BlockingCall::BlockingCall(std::function<bool()> isHeldBack) {
  // A job is an errand already.
  isPoolThread ? Singleton<Threads>().BeginBlock() : Mailbox::Instance().BeginErrand();
  excuse = Mailbox::Instance().AddExcuse(std::move(isHeldBack));
}

BlockingCall::~BlockingCall() {
  Mailbox::Instance().RemoveExcuse(excuse);
  isPoolThread ? Singleton<Threads>().EndBlock() : Mailbox::Instance().EndErrand();
}
}  // namespace platform
