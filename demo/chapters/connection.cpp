// The line breaks in the middle of a count, and the client comes back. What happens in the game is told by
// content/server_scripts/connection.lua.

#include "demo/chapters.h"
#include "demo/game.h"
#include "engine/core/entity/entity_mgr.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/text/packing.h"
#include "foundation/time/timer_heap.h"
#include "net/proxy/net_socket_manager.h"
#include "net/transport/tcp_client_worker.h"

namespace demo {
namespace {
using namespace platform;

constexpr int32_t CountIntervalMs = 8000;

void EnterTheWorld(Game& game) {
  game.Boot();
  game.WatchForOthers({"Monster", "NPC"});
}

// Counts aloud, and notes what it hears of the line and of the server's answers.
class Count final : public Object {
 public:
  explicit Count(Game& game) : game(game), tour(game.tour) {
    const RPCEvents& events = RPCEvents::Instance();
    EventDispatcher::AddEventListener<&Count::OnAnswer>(events.RPCResp, this);
    EventDispatcher::AddEventListener<&Count::OnAttempt>(events.NetStatusEventBegin, this);
    EventDispatcher::AddEventListener<&Count::OnFailure>(events.ReConnectFailed, this);
    EventDispatcher::AddEventListener<&Count::OnReloginAnswer>(events.ReConnectResp, this);
  }

  void LoseTheLine() {
    tour.Tell("The client counts aloud. Its watchdog closes a line after {} s of silence.",
              TCPClientWorker::CLOSE_TIMEOUT() / 1000);
    NetSocketManager::GetInstance().silentReConnect = true;  // else the scripts would ask the player
    timer = TimerHeap::AddTimer(0, CountIntervalMs, Action<>::Of<&Count::Next>(this));
    game.WatchForOthers({});
    tour.Tell("That was the watchdog. All others have left with the line.");
  }

  void ComeBack() {
    game.WatchUntil("an attempt that fails", [this] { return hasFailed; });
    game.WatchForOthers({"NPC"});
    tour.Tell("The guard is there again. The wolf has gone meanwhile.");
  }

  void Compare() {
    TimerHeap::DelTimer(timer);
    Next();
    game.WatchUntil("an answer to each call", [this] { return answers.size() >= calls.size(); });
    std::erase_if(game.read, [](const std::string& call) { return !call.starts_with("count_req"); });
    Tour::Expect("each call once and in order", game.read == calls);
    Tour::Expect("each answer once and in order", answers == expectedAnswers);
    tour.Tell("All {} calls have arrived, each once and in order, and so have their answers.", calls.size());
  }

 private:
  void Next() {
    const auto number = static_cast<uint32_t>(calls.size() + 1);
    calls.push_back(fmt::format("count_req({})", number));
    expectedAnswers.push_back(fmt::format("count_resp({})", number));
    tour.Tell("The client calls {}", calls.back());
    EntityMgr::Instance().CurrentEntity()->RpcCall("count_req", {number});
  }

  void OnAnswer(std::string_view method, const List& arguments) {
    answers.push_back(fmt::format("{}({})", method, CommonUtils::PackList(arguments)));
  }
  void OnAttempt() { tour.Tell("The client tries to reconnect."); }
  void OnFailure() {
    hasFailed = true;
    tour.Tell("The attempt has failed.");
  }
  void OnReloginAnswer(int32_t, uint32_t next) {
    tour.Tell("The server has counted {} messages. It gets all that followed, up to the relogin.", next - 1);
  }

  Game& game;
  Tour& tour;
  uint32_t timer = 0;
  bool hasFailed = false;
  std::vector<std::string> calls, answers, expectedAnswers;
};
}  // namespace

void PlayConnection(Tour& tour) {
  tour.ShowOnly({"first package"});
  Phone phone(tour);
  phone.Start();
  Game game(phone, "connection");
  game.tellsLogin = true;
  EnterTheWorld(game);
  Count count(game);
  count.LoseTheLine();
  count.ComeBack();
  count.Compare();
}
}  // namespace demo
