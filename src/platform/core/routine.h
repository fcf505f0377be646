#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <optional>
#include <type_traits>
#include <utility>

#include "platform/core/error.h"

namespace platform {
class Wait;

// When a wait began.
struct Moment {
  static Moment Now();

  double gameTime = 0;
  double realTime = 0;
  int64_t frame = 0;
  int64_t frameEnds = 0;
};

namespace detail {
// Where a started routine goes on, and when. The routine and all that it awaits share one continuation.
// Routines only say what is next and suspend; the scheduler resumes, so a stop takes hold at any `co_await`
// and no stack grows.
struct Continuation {
  std::coroutine_handle<> next;
  const Wait* wait = nullptr;  // lies in the suspended frame
  Moment since = {};
};

struct PromiseBase {
  struct BackToCaller : std::suspend_always {
    template <class Promise> void await_suspend(std::coroutine_handle<Promise> ended) noexcept {
      *ended.promise().continuation = {ended.promise().caller};
    }
  };

  std::suspend_always initial_suspend() noexcept { return {}; }
  BackToCaller final_suspend() noexcept { return {}; }
  void unhandled_exception() { failure = std::current_exception(); }
  void RethrowFailure() const {
    if (failure) std::rethrow_exception(failure);
  }

  Continuation* continuation = nullptr;
  std::coroutine_handle<> caller;
  std::exception_ptr failure;
};

template <class T> struct Promise : PromiseBase {
  void return_value(T value) { result = std::move(value); }
  T TakeResult() {
    RethrowFailure();
    return *std::move(result);
  }
  std::optional<T> result;
};

template <> struct Promise<void> : PromiseBase {
  void return_void() {}
  void TakeResult() { RethrowFailure(); }
};
}  // namespace detail

// A job over several frames, written as a coroutine. It does nothing until it is started or awaited.
//
//   Routine<> Door::Close(float delay) {
//     co_await Seconds(delay);
//     const int angle = co_await Swing();  // a Routine<int>; its exception would arrive here
//   }
//
// Take parameters by value, and never make a lambda with captures a coroutine: the caller's stack is gone.
//
// g++ 12 frees some temporaries of a `co_await` statement twice, without a warning. Give a name first to a
// lambda that captures by value and to an aggregate in braces, and never await inside `?:`. A routine that
// awaits in the condition of an `if` or a loop needs a local variable, or it does nothing or crashes.
template <class T = void> class [[nodiscard]] Routine {
 public:
  struct promise_type : detail::Promise<T> {
    Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
  };

  Routine(Routine&& other) noexcept : frame(std::exchange(other.frame, nullptr)) {}
  ~Routine() {
    if (frame) frame.destroy();
  }

  // The awaited routine runs as a part of the one that awaits it, and is stopped with it.
  bool await_ready() const { return false; }
  template <class Promise> void await_suspend(std::coroutine_handle<Promise> caller) {
    Begin(*caller.promise().continuation);
    frame.promise().caller = caller;
  }
  T await_resume() { return frame.promise().TakeResult(); }

 private:
  friend class RunningRoutine;
  using Frame = std::coroutine_handle<promise_type>;

  explicit Routine(Frame frame) : frame(frame) {}

  void Begin(detail::Continuation& continuation) {
    if (!frame || frame.promise().continuation) throw Error("a routine can run only once");
    frame.promise().continuation = &continuation;
    continuation = {frame};
  }

  Frame frame;
};

// The base of all else that a routine can await. One that is over already lets it go on at once. A wait
// begins at its `co_await`, so one can be kept and awaited again.
class Wait {
 public:
  virtual bool IsOver(const Moment& since) const = 0;
  // Most waits are looked at once a frame, in the routines' turn. A prompt one also at the end of the frame,
  // and again whenever another routine has moved.
  virtual bool IsPrompt() const { return false; }

  bool await_ready() const { return false; }
  template <class Promise> void await_suspend(std::coroutine_handle<Promise> waiter) const {
    *waiter.promise().continuation = {waiter, this, Moment::Now()};
  }
  void await_resume() const {}

 protected:
  ~Wait() = default;
};
}  // namespace platform
