/*
 * Takes a request from open to done or cancelled, where compare-and-swap on its state decides
 * between racing threads. The table of open requests keeps it alive, and an errand makes the
 * mailbox wait for it; Close ends both. HandIn sends the answer under the number taken at opening,
 * and the letter checks the state again, so a cancel still counts until delivery.
 */
#include "platform/core/request.h"

#include <map>
#include <mutex>
#include <utility>

#include "platform/core/engine_log.h"
#include "platform/core/singleton.h"

namespace platform {
namespace {
struct OpenRequests {
  std::mutex mutex;
  std::map<uint64_t, std::shared_ptr<Request>> byNumber;
  bool takesMore = true;
};
}  // namespace

Request::Request(std::function<void()> abort)
    : abort(std::move(abort)), number(Mailbox::Instance().TakeNumber()) {}

std::shared_ptr<Request> Request::Open(std::function<void()> abort) {
  const std::shared_ptr<Request> request(new Request(std::move(abort)));
  // Comes before the listing, because CancelAll on another thread may close a listed request at
  // once, and the errand must be counted in before it is counted out.
  Mailbox::Instance().BeginErrand();
  OpenRequests& open = Singleton<OpenRequests>();
  std::unique_lock lock(open.mutex);
  if (open.takesMore) return open.byNumber[request->number] = request;
  // Close locks the same mutex, which is not recursive.
  lock.unlock();
  request->state = State::Cancelled;
  request->Close();
  return request;
}

void Request::HandIn(std::function<void()> answer, Mailbox::Kind kind) {
  if (!Change(State::Open, State::HandedIn)) return;
  auto letter = [self = shared_from_this(), answer = std::move(answer)] {
    if (self->Change(State::HandedIn, State::Done) && answer) answer();
  };
  // Sent before Close ends the errand, or Settle could return without this answer.
  Mailbox::Instance().Send(kind, number, std::move(letter));
  Close();
}

void Request::EndErrand() {
  // HoldBack and Close may both come here; the exchange lets just the first count out.
  if (isErrand.exchange(false)) Mailbox::Instance().EndErrand();
}

void Request::Cancel() {
  if (!Change(State::Open, State::Cancelled)) {
    // The letter is under way already: it will find the new state and skip the answer.
    Change(State::HandedIn, State::Cancelled);
    return;
  }
  if (abort) RunLogged("cancelling a request", abort);
  Close();
}

void Request::CancelAll() {
  OpenRequests& open = Singleton<OpenRequests>();
  std::unique_lock lock(open.mutex);
  open.takesMore = false;
  // A copy, since each Cancel locks the mutex and removes its request from the table.
  const auto requests = open.byNumber;
  lock.unlock();
  for (const auto& [number, request] : requests) request->Cancel();
}

void Request::Close() {
  OpenRequests& open = Singleton<OpenRequests>();
  std::unique_lock lock(open.mutex);
  const auto self = open.byNumber.extract(number);  // this may be the last share
  lock.unlock();
  // Locals end in reverse order, so the captures of `abort` go before `self`, and both go outside
  // the lock.
  const auto dropped = std::exchange(abort, nullptr);
  EndErrand();
}
}  // namespace platform
