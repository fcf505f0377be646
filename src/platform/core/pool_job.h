#pragma once

#include <atomic>
#include <exception>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <variant>

#include "platform/core/engine_log.h"
#include "platform/core/pool.h"
#include "platform/core/routine.h"

namespace platform {
// Work on the pool whose result, or exception, a routine awaits. The work starts at once, and may outlive the
// routine: it must own all that it captures. An exception that nobody awaited is logged.
//
//   PoolJob digest([path] { return Md5(path); });  // named first: g++ 12 mishandles lambdas in a `co_await`
//   const std::string text = co_await digest;
template <class T> class PoolJob final : public Wait {
 public:
  template <class Work> explicit PoolJob(Work work) {
    // The work borrows the outcome and the follow-up keeps it, so that it is freed on the main thread.
    Pool::Run([outcome = outcome.get(), work = std::move(work)]() mutable { outcome->Fill(work); },
              [outcome = outcome] { outcome->hasArrived = true; });
  }

  const PoolJob& operator co_await() const& { return *this; }
  void operator co_await() && = delete;

  // Blocks until the work has ended, which the routine hears of later.
  void Join() const { outcome->hasEnded.wait(false); }

  bool IsOver(const Moment&) const override { return outcome->hasArrived; }
  T await_resume() const {
    if (outcome->failure) std::rethrow_exception(std::exchange(outcome->failure, nullptr));
    if constexpr (!std::is_void_v<T>) return std::move(outcome->result).value();
  }

 private:
  struct Outcome {
    ~Outcome() {
      if (failure) RunLogged("pool job", [&] { std::rethrow_exception(failure); });
    }

    template <class Work> void Fill(Work& work) {
      try {
        if constexpr (std::is_void_v<T>) {
          work();
        } else {
          result.emplace(work());
        }
      } catch (...) {
        failure = std::current_exception();
      }
      hasEnded = true;
      hasEnded.notify_all();
    }

    std::optional<std::conditional_t<std::is_void_v<T>, std::monostate, T>> result;
    std::exception_ptr failure;
    std::atomic<bool> hasEnded = false;
    bool hasArrived = false;
  };

  std::shared_ptr<Outcome> outcome = std::make_shared<Outcome>();
};

template <class Work> PoolJob(Work) -> PoolJob<std::invoke_result_t<Work&>>;
}  // namespace platform
