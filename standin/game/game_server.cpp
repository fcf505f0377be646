/*
 * Keeps one client's game in a session that outlives its connection. An entry with a token starts
 * a new session and an empty scene, while a relogin moves the present session to another
 * connection and brings the client up to date. What the scene tells goes through `Send` into the
 * session, and what the playing client says is numbered there and passed to the listener.
 */
#include "standin/game/game_server.h"

#include <utility>

#include "foundation/crypto/md5_utils.h"
#include "platform/core/clock.h"
#include "platform/core/engine_log.h"

namespace standin {
namespace {
using platform::List, platform::RunningClock;
using std::chrono::milliseconds;

// These numbers travel in the answer, so their order matters.
enum ReloginResult : uint8_t { Success, UnknownKey, OtherDefinitions };
constexpr std::chrono::seconds LongestSilence(10);
constexpr std::chrono::sys_days FirstMoment(std::chrono::year(2030) / 1 / 1);
}  // namespace

// The scene's callback holds `this`, so the server must stay where it was built. The lead is the
// first moment less the running clock, so `GetTime` begins at that moment however long the process
// has run.
GameServer::GameServer(const Definitions& definitions, Listener listener)
    : definitions(definitions),
      listener(std::move(listener)),
      scene(definitions, [this](const std::string& body) { Send(body); }),
      clockLead(FirstMoment.time_since_epoch() - RunningClock::Now()) {}

std::string GameServer::MakeToken() { return *tokens.insert(MakeSecret()).first; }

// A text that is the same in each run, but unlike all others in that run.
std::string GameServer::MakeSecret() { return MD5Utils::CreateMD5(fmt::format("secret {}", ++secretCount)); }

void GameServer::Handle(const std::shared_ptr<Connection>& from, ClientMessage& message) {
  if (IsPlaying(*from)) {
    // Numbered before anything is dropped, so a repeated entry or relogin counts too.
    message.number = session->TakeNumber();
    if (message.id == to_server::Entry || message.id == to_server::Relogin) return;  // sent once more
    const bool isMove = message.name == "move";
    return listener(message.name, isMove ? scene.Hear(message.id, message.arguments) : message.arguments);
  }
  if (message.id == to_server::Entry) return Enter(from, message);
  if (message.id == to_server::Relogin) return Relogin(from, message.arguments);
  // Once the refused connection is gone, `lock` gives null, which no sender equals.
  if (from != refused.lock()) throw ProtocolError("{} came before an entry", message.name);
}

void GameServer::Enter(const std::shared_ptr<Connection>& from, ClientMessage& message) {
  // Erasing tests the token and uses it up in one step, even if the definitions then turn out to
  // be others.
  const bool hasToken = tokens.erase(message.arguments[0].As<std::string>()) > 0;
  if (!hasToken || message.arguments[1] != platform::Value(definitions.Digest())) {
    const std::string_view fault = hasToken ? "its definitions are others" : "it has no valid token";
    platform::EngineLog::Warning(fmt::format("the stand-in game server refuses a client: {}", fault));
    return from->Close();
  }
  // This replaces a former session, whose connection no longer counts as playing. The number is
  // taken from the new session, and the listener comes last, when scripts can already attach a
  // player.
  session.emplace(from, MakeSecret());
  scene.Clear();
  message.number = session->TakeNumber();
  listener(message.name, {});
}

void GameServer::Relogin(const std::shared_ptr<Connection>& from, const List& arguments) {
  // A planned answer serves once, and `JudgeRelogin` isn't asked then. Where it has no count, the
  // session's next number is used, or 0 without a session.
  const auto planned = std::exchange(nextReloginAnswer, std::nullopt);
  const uint8_t result = planned ? planned->result : JudgeRelogin(arguments);
  const uint32_t next = session ? session->NextNumber() : 0;
  const uint32_t count = planned ? planned->count.value_or(next) : next;
  const std::string answer =
      ByteWriter().Number(to_client::ReloginAnswer, 2).Number(result, 1).Number(count, 4).bytes;
  // Without a session there is nothing to move, so even a planned success ends with the answer. It
  // goes straight to `from`, because `Send` would reach the session's connection.
  if (result != Success || !session) {
    refused = from;
    return from->Send(answer);
  }

  // The session moves first, so that all that follows reaches the new connection. The answer
  // leads, then comes the present state, and then the replay from the number that the client has
  // given.
  session->MoveTo(from);
  session->SetNextNumber(count);
  Send(answer);
  scene.Announce();
  session->Replay(arguments[0].As<uint32_t>());
  listener("relogin", {});
}

// The arguments are the client's count, its key and its digest. The key is judged first: without a
// session, or with another key, the digest isn't looked at.
uint8_t GameServer::JudgeRelogin(const List& arguments) const {
  if (!session || arguments[1] != platform::Value(session->Key())) return UnknownKey;
  return arguments[2] == platform::Value(definitions.Digest()) ? Success : OtherDefinitions;
}

void GameServer::KeepAlive() {
  // There is no player type before a player is attached, and then nothing is sent. The message
  // names no attribute, so it changes nothing.
  if (scene.PlayerType() && RunningClock::Now() - lastSent >= LongestSilence)
    Send(ByteWriter().Number(to_client::OwnAttributes, 2).bytes);
}

void GameServer::Send(const std::string& body) {
  GetSession().Send(body);
  lastSent = RunningClock::Now();
}

uint32_t GameServer::Attach(std::string_view type, const Scene::Values& values, uint32_t dbid) {
  // The key goes out with the player, and `JudgeRelogin` later compares it with what the client
  // brings.
  return scene.Attach(GetSession().Key(), type, values, dbid);
}

void GameServer::TellOfSecondLogin() { Send(ByteWriter().Number(to_client::SecondLogin, 2).bytes); }

int64_t GameServer::GetTime() const {
  return std::chrono::floor<milliseconds>(RunningClock::Now() + clockLead).count();
}

// With the running clock at 5 s, a time of 60000 gives a lead of 55 s, and two seconds later
// `GetTime` tells 62000.
void GameServer::SetTime(int64_t time) { clockLead = milliseconds(time) - RunningClock::Now(); }

Session& GameServer::GetSession() {
  if (!session) throw platform::Error("no client has entered the game");
  return *session;
}
}  // namespace standin
