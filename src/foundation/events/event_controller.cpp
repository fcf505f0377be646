#include "foundation/events/event_controller.h"

#include <cstdint>
#include <list>

#include "foundation/events/event_exception.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "platform/core/main_thread.h"

namespace {
constexpr int32_t MismatchTextId = 11222;
}

void EventController::Cleanup() {
  std::list<Visit> dropped;  // no listener dies before the router is whole again
  for (auto entry = router.begin(); entry != router.end();) {
    GameEventBase& channel = *(entry++)->second;
    if (permanentNames.contains(channel.name)) continue;
    dropped.emplace_back(*this, channel);
    Unlist(channel);
  }
}

void EventController::RaiseMismatch() { throw EventException(a10001::GetString(MismatchTextId)); }

void EventController::LogCurrentException() {
  try {
    throw;
  } catch (const std::exception& error) {
    LoggerHelper::Except(error);
  } catch (...) {
    LoggerHelper::Except(platform::Error("an event listener raised an unknown exception"));
  }
}

GameEventBase* EventController::Find(std::string_view name) const {
  const auto found = router.find(name);
  return found == router.end() ? nullptr : found->second.get();
}

GameEventBase* EventController::FindLiving(std::string_view name) {
  // No other thread may ask whether a target lives.
  if (GameEventBase* channel = Find(name); channel && platform::IsMainThread()) {
    const Visit visit(*this, *channel);
    channel->mayHoldGone = true;
  }
  return Find(name);
}

GameEventBase* EventController::Enter(std::unique_ptr<GameEventBase> channel) {
  const std::string_view name = channel->name;
  return router.emplace(name, std::move(channel)).first->second.get();
}

void EventController::Unlist(GameEventBase& channel) {
  channel.unlisted = std::move(router.extract(channel.name).mapped());
}

void EventController::Leave(GameEventBase& channel) {
  if (!channel.unlisted && channel.mayHoldGone && channel.visits == 1) channel.DropGone();
  if (!channel.unlisted && channel.listeners.empty()) Unlist(channel);
  if (--channel.visits > 0 || !channel.unlisted) return;

  // A channel that `Cleanup` dropped still has its listeners, and is freed with them.
  std::unique_ptr<GameEventBase> owner = std::move(channel.unlisted);
  if (channel.listeners.empty()) channel.Release(std::move(owner));
}
