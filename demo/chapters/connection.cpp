// The network alone, without a boot: a client logs in at the stand-in servers, loses the line and comes back.
// What happens in the game is told by content/server_scripts/connection.lua.

#include <fmt/ranges.h>

#include <algorithm>
#include <deque>
#include <ranges>

#include "demo/chapters.h"
#include "demo/entity_listener.h"
#include "demo/tour.h"
#include "foundation/system/system_config.h"
#include "foundation/text/text_utils.h"
#include "foundation/time/timer_heap.h"
#include "net/messages/login_results.h"
#include "net/proxy/net_socket_manager.h"
#include "net/proxy/server_proxy.h"
#include "net/transport/tcp_client_worker.h"
#include "standin/game/game_servers.h"
#include "standin/game/message_ids.h"

namespace demo {
namespace {
using namespace platform;
using Calls = std::vector<std::string>;

constexpr int32_t CallIntervalMs = 8000;

// How the listener's notes are told, or not at all. All others are calls of the server.
struct Sentence {
  const std::string RPCEvents::*event;
  std::string_view beginning;
};
constexpr Sentence Sentences[] = {
    {&RPCEvents::EntityAttached, "The player is now"},
    {&RPCEvents::EntityCellAttached, "The player enters the world:"},
    {&RPCEvents::AOINewEntity, "In view:"},
    {&RPCEvents::AOIDelEntity, "Gone:"},
    {&RPCEvents::AvatarAttriSync, "The player has"},
    {&RPCEvents::OtherAttriSync, "Changed:"},
    {&RPCEvents::OtherEntityPosSync, "Moved:"},
    {&RPCEvents::OtherEntityPosTeleport, "Teleported:"},
    {&RPCEvents::NetStatusEventClose, "The client has closed the connection."},
    {&RPCEvents::NetStatusEventBegin, "The client tries to reconnect."},
    {&RPCEvents::NetStatusEventEnd, ""},
    {&RPCEvents::ReConnectFailed, "The attempt has failed."},
    {&RPCEvents::ReConnectRejected, "The server doesn't take it back."},
    {&RPCEvents::ReConnectSucceeded, "The client is back in the game."},
};

class Session final : public Object {
 public:
  explicit Session(Tour& tour) : tour(tour), servers(tour.ContentFolder()) {
    const RPCEvents& events = RPCEvents::Instance();
    EventDispatcher::AddEventListener<&Session::OnCheck>(events.CheckDef, this);
    EventDispatcher::AddEventListener<&Session::OnHandOver>(events.BaseLogin, this);
    EventDispatcher::AddEventListener<&Session::OnReloginAnswer>(events.ReConnectResp, this);
    NetSocketManager::CallFunction.Set(Action<std::string_view>::Of<&Session::OnScriptCall>(this));
    SceneObject::Create("connection")->Add<ConnectionPump>();
    servers.RunFile("connection");
  }

  void LogIn() {
    ServerProxy& proxy = ServerProxy::Instance();
    proxy.Connect("127.0.0.1", servers.LoginPort(), nullptr);
    WatchUntil("the login server", ServerProxy::Connected);
    tour.Tell("The login server is asked whether it has the same definitions.");
    proxy.CheckDefMD5(DefParser::Instance().DefContentMD5().value());
    WatchUntil("the same definitions at the server", [&] { return hasSameDefinitions; });

    tour.Tell("It has. Ann logs in.");
    proxy.Login("ann", "swordfish", "");
    WatchFor({"PlayerAccount"});
  }

  void EnterTheWorld() {
    Call("choose_avatar", 7, 0);
    WatchFor({"name:Ann", "max_hp:300", "name:Wolf", "name:Guard", "(12, 0, 20)", "cur_hp:35", "cur_hp:280",
              "(11, 0, 18)", RPCEvents::Instance().AOIDelEntity});
  }

  void LoseTheLine() {
    tour.Tell("From now on a watchdog closes a line after {} s of silence, and the client reconnects.",
              TCPClientWorker::CLOSE_TIMEOUT() / 1000);
    ServerProxy::Instance().enableTimeout(true);
    NetSocketManager::GetInstance().IsEnableReconnect(true);
    NetSocketManager::GetInstance().silentReConnect = true;

    const uint32_t counting = TimerHeap::AddTimer(0, CallIntervalMs, Action<>::Of<&Session::Count>(this));
    const RPCEvents& events = RPCEvents::Instance();
    WatchFor({events.NetStatusEventClose});
    tour.ExpectLine("[closeTimeout]");
    tour.Tell("That was the watchdog.");
    WatchFor({events.ReConnectFailed, events.ReConnectSucceeded});
    TimerHeap::DelTimer(counting);
  }

  void CompareCalls() {
    Count();
    WatchUntil("an answer to each call", [&] { return heard.size() >= answers.size(); });
    Tour::Expect("each call once and in order", read == sent);
    Tour::Expect("each answer once and in order", heard == answers);
    tour.Tell("All {} calls have arrived, each once and in order, and so have their answers.", read.size());
  }

 private:
  void Call(std::string_view subject, uint32_t argument, uint32_t answer) {
    const std::string method = fmt::format("{}_req", subject);
    sent.push_back(fmt::format("{}({})", method, argument));
    answers.push_back(fmt::format("{}_resp({})", subject, answer));
    tour.Tell("The client calls {}", sent.back());
    ServerProxy::Instance().RpcCall(method, {argument});
  }
  void Count() {
    ++count;
    Call("count", count, count);
  }

  void WatchUntil(std::string_view what, const std::function<bool()>& isSo) {
    tour.StepUntil(what, [&] {
      servers.Exchange();
      for (const std::string& note : listener.TakeNotes()) TellNote(note);
      for (const standin::ClientMessage& message : servers.TakeReceived()) TellMessage(message);
      return isSo();
    });
  }
  // Until notes with these words have come, one after the other.
  void WatchFor(std::initializer_list<std::string_view> allWords) {
    for (const std::string_view words : allWords) {
      WatchUntil(words, [&] {
        while (!news.empty()) {
          const std::string note = std::move(news.front());
          news.pop_front();
          if (note.find(words) != note.npos) return true;
        }
        return false;
      });
    }
  }

  void TellNote(const std::string& note) {
    const std::string event = note.substr(0, note.find(' '));
    const auto* sentence = std::ranges::find_if(Sentences, [&](const Sentence& candidate) {
      return RPCEvents::Instance().*candidate.event == event;
    });
    if (sentence == std::end(Sentences)) {
      heard.push_back(CommonUtils::ReplaceFirst(note, " ", ""));
      return tour.Tell("The client hears {}", heard.back());
    }
    if (!sentence->beginning.empty()) tour.Tell("{}{}", sentence->beginning, note.substr(event.size()));
    news.push_back(note);
  }

  void TellMessage(const standin::ClientMessage& message) {
    using namespace standin::to_server;
    if (IsCall(message.id)) {
      read.push_back(message.ToString());
      tour.Tell("The server reads {}", read.back());
    } else if (message.id == Relogin && message.number == 0) {  // else it is part of the replay
      tour.Tell("The client says that it has counted {} messages.", message.arguments[0].As<uint32_t>());
    }
  }

  void OnCheck(DefCheckResult result) {
    hasSameDefinitions = result == DefCheckResult::ENUM_LOGIN_CHECK_SUCCESS;
  }
  void OnHandOver(std::string_view, int32_t, std::string_view) {
    tour.Tell("The login server hands the client over to the game server.");
  }
  void OnReloginAnswer(int32_t, uint32_t next) {
    tour.Tell("The server says that it has counted {}, and gets all that followed.", next - 1);
  }
  void OnScriptCall(std::string_view function) { tour.Tell("The scripts' {} is called.", function); }

  Tour& tour;
  standin::GameServers servers;
  EntityListener listener;
  bool hasSameDefinitions = false;
  std::deque<std::string> news;
  uint32_t count = 0;
  Calls sent, read, answers, heard;
};

// From the loose files, since nothing is installed.
void LoadDefinitions() {
  SystemConfig& config = SystemConfig::Instance();
  config.IsUseFileSystem = false;
  config.RuntimeResourcePath = config.ResPath;
  DefParser::Instance().InitEntityData();
}
}  // namespace

void PlayConnection(Tour& tour) {
  tour.ShowOnly({"The server"});
  tour.StartBare();
  LoadDefinitions();
  tour.Tell("The content has the definitions of {}.",
            fmt::join(std::views::keys(DefParser::Instance().EntitysByName()), ", "));
  Session session(tour);
  session.LogIn();
  session.EnterTheWorld();
  session.LoseTheLine();
  session.CompareCalls();
}
}  // namespace demo
