#pragma once

#include <chrono>
#include <condition_variable>
#include <cstdint>
#include <functional>
#include <list>
#include <mutex>
#include <vector>

namespace platform {
// Runs `work` on the main thread early in the next frame, first in, first out. Any thread may call this.
void Post(std::function<void()> work);

// All that reaches the main thread between two frames. Any thread may send.
class Mailbox {
 public:
  // In the order of delivery. New scenes have a step of their own.
  enum class Kind { HostMessage, Answer, Work, FollowUp, NewScene };

  static Mailbox& Instance();

  // Letters of one kind are delivered in the order of their numbers.
  uint64_t TakeNumber();
  void Send(Kind kind, uint64_t number, std::function<void()> letter);
  void Send(Kind kind, std::function<void()> letter) { Send(kind, TakeNumber(), std::move(letter)); }

  // Work that is under way elsewhere counts itself in and out, so that `Settle` can wait for it.
  void BeginErrand();
  void EndErrand();
  // While such a condition holds, `Settle` waits for one errand less. It is asked under the mailbox's lock.
  using Excuse = std::list<std::function<bool()>>::const_iterator;
  Excuse AddExcuse(std::function<bool()> holds);
  void RemoveExcuse(Excuse excuse);
  // Waits, the clocks standing, until all errands have sent what they have. Raises when patience ends first.
  void Settle(std::chrono::milliseconds patience = std::chrono::seconds(10));

  // A frame takes what was sent before it began, and runs that a little later: all kinds up to `last`.
  void Collect();
  void Deliver(Kind last);

 private:
  struct Letter {
    Kind kind;
    uint64_t number;
    std::function<void()> open;
  };

  std::mutex mutex;
  std::condition_variable settled;
  std::vector<Letter> waiting;
  std::vector<Letter> delivering;  // main thread only
  uint64_t numbers = 0;
  int errands = 0;
  std::list<std::function<bool()>> excuses;
};
}  // namespace platform
