#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>

#include "platform/core/mailbox.h"

namespace platform {
// Something asked of a service, to be answered in a later frame on the main thread. Answers that are ready
// in the same frame come in the order of asking; a slow one holds back nobody.
class Request : public std::enable_shared_from_this<Request> {
 public:
  // `abort` ends the work under way, on the thread that cancels. Once the world shuts down, a new request is
  // cancelled from the start: look before beginning the work.
  static std::shared_ptr<Request> Open(std::function<void()> abort = {});

  // The service hands in its answer, from any thread. Only the first counts. `kind` says when it runs.
  void HandIn(std::function<void()> answer = {}, Mailbox::Kind kind = Mailbox::Kind::Answer);
  // `Mailbox::Settle` does not wait for it: a test keeps its answer back, or its work is waited for in its
  // place. From any thread.
  void HoldBack() { EndErrand(); }
  // From any thread. The request gives no answer and is never done.
  void Cancel();
  // Cancels the requests that are open, and all that this world will open.
  static void CancelAll();

  // True from the moment its answer runs.
  bool IsDone() const { return state == State::Done; }
  bool IsCancelled() const { return state == State::Cancelled; }

 private:
  enum class State { Open, HandedIn, Done, Cancelled };

  explicit Request(std::function<void()> abort);
  bool Change(State from, State to) { return state.compare_exchange_strong(from, to); }
  void EndErrand();
  void Close();

  std::function<void()> abort;  // dropped at the end, since it may hold what holds the request
  const uint64_t number;
  std::atomic<State> state = State::Open;
  std::atomic<bool> isErrand = true;
};
}  // namespace platform
