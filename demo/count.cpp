/*
 * Sends numbered calls on a timer and checks at the end that calls and answers match one for one.
 * Next() writes down a call and the answer it expects before it sends, OnAnswer() collects what
 * comes back, and End() stops the timer and compares the lists. The other listeners only tell how
 * a reconnection goes, though a failed attempt also leaves its mark in hasFailed.
 */
#include "demo/count.h"

#include "engine/core/entity/entity_mgr.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/text/packing.h"
#include "foundation/time/timer_heap.h"

namespace demo {
using namespace platform;

Count::Count(Game& game) : game(game) {
  const RPCEvents& events = RPCEvents::Instance();
  EventDispatcher::AddEventListener<&Count::OnAnswer>(events.RPCResp, this);
  EventDispatcher::AddEventListener<&Count::OnAttempt>(events.NetStatusEventBegin, this);
  EventDispatcher::AddEventListener<&Count::OnFailure>(events.ReConnectFailed, this);
  EventDispatcher::AddEventListener<&Count::OnReloginAnswer>(events.ReConnectResp, this);
}

void Count::Begin(int32_t intervalMs) {
  timer = TimerHeap::AddTimer(0, intervalMs, Action<>::Of<&Count::Next>(this));
}

void Count::End() {
  TimerHeap::DelTimer(timer);
  // This last call does not depend on the timer, so there is at least one call to compare even if
  // the timer has not fired.
  Next();
  // A surplus answer ends the wait as well; the comparison of the lists then finds it.
  game.WatchUntil("an answer to each call", [this] { return answers.size() >= calls.size(); });
  // Drops the other messages from game.read for good, so whoever needs them must look before
  // End().
  std::erase_if(game.read, [](const std::string& call) { return !call.starts_with("count_req"); });
  Tour::Expect("each call once and in order", game.read == calls);
  Tour::Expect("each answer once and in order", answers == expectedAnswers);
  game.TellTalk(fmt::format("All {} calls have arrived, each once and in order, and so have their answers.",
                            calls.size()));
}

void Count::Next() {
  const auto number = static_cast<uint32_t>(calls.size() + 1);
  calls.push_back(fmt::format("count_req({})", number));
  expectedAnswers.push_back(fmt::format("count_resp({})", number));
  game.TellTalk(fmt::format("The client calls {}", calls.back()));
  EntityMgr::Instance().CurrentEntity()->RpcCall("count_req", {number});
}

void Count::OnAnswer(std::string_view method, const List& arguments) {
  if (method == "count_resp")
    answers.push_back(fmt::format("{}({})", method, CommonUtils::PackList(arguments)));
}

void Count::OnFailure() {
  hasFailed = true;
  game.TellTalk("The attempt has failed.");
}

void Count::OnReloginAnswer(int32_t, uint32_t next) {
  // With next = 8 the text says 7.
  game.TellTalk(fmt::format(
      "The server has counted {} messages. It gets all that followed, up to the relogin.", next - 1));
}
}  // namespace demo
