#include "platform/core/mailbox.h"

#include <algorithm>
#include <utility>

#include "platform/core/engine_log.h"
#include "platform/core/singleton.h"

namespace platform {
void Post(std::function<void()> work) { Mailbox::Instance().Send(Mailbox::Kind::Work, std::move(work)); }

Mailbox& Mailbox::Instance() { return Singleton<Mailbox>(); }

uint64_t Mailbox::TakeNumber() {
  const std::lock_guard lock(mutex);
  return ++numbers;
}

void Mailbox::Send(Kind kind, uint64_t number, std::function<void()> letter) {
  const std::lock_guard lock(mutex);
  waiting.push_back({kind, number, std::move(letter)});
}

void Mailbox::BeginErrand() {
  const std::lock_guard lock(mutex);
  ++errands;
}

void Mailbox::EndErrand() {
  const std::lock_guard lock(mutex);
  if (--errands == 0) settled.notify_all();
}

Mailbox::Excuse Mailbox::AddExcuse(std::function<bool()> holds) {
  const std::lock_guard lock(mutex);
  return excuses.insert(excuses.end(), std::move(holds));
}

void Mailbox::RemoveExcuse(Excuse excuse) {
  const std::lock_guard lock(mutex);
  excuses.erase(excuse);
}

void Mailbox::Settle(std::chrono::milliseconds patience) {
  constexpr std::chrono::milliseconds LookAgain(1);  // nobody tells when an excuse begins to hold
  const auto end = std::chrono::steady_clock::now() + patience;
  std::unique_lock lock(mutex);
  while (const auto awaited = errands - std::ranges::count_if(excuses, [](auto& holds) { return holds(); })) {
    if (std::chrono::steady_clock::now() >= end)
      throw Error("{} pool jobs or requests have not answered within {} ms", awaited, patience.count());
    settled.wait_for(lock, LookAgain);
  }
}

void Mailbox::Collect() {
  const std::lock_guard lock(mutex);
  delivering.swap(waiting);
}

void Mailbox::Deliver(Kind last) {
  std::ranges::sort(delivering, {},
                    [](const Letter& letter) { return std::pair(letter.kind, letter.number); });
  constexpr const char* KindNames[] = {"host message", "answer", "posted work", "follow-up of a pool job",
                                       "new scene"};
  const auto end = std::ranges::upper_bound(delivering, last, {}, &Letter::kind);
  for (auto letter = delivering.begin(); letter != end; ++letter)
    RunLogged(KindNames[static_cast<int>(letter->kind)], letter->open);
  delivering.erase(delivering.begin(), end);
}
}  // namespace platform
