#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "standin/game/client_message.h"
#include "standin/game/scene.h"
#include "standin/game/session.h"

namespace standin {
// Lets one client in at a time, and keeps its game while its connections come and go.
class GameServer {
 public:
  struct ReloginAnswer {
    uint8_t result;                 // 0 is a success
    std::optional<uint32_t> count;  // in place of the true one
  };
  // Hears of an entry, a relogin, a move and a call, by its name.
  using Listener = std::function<void(std::string_view event, const platform::List& arguments)>;

  GameServer(const Definitions& definitions, Listener listener);

  // A token, which lets a client in once.
  std::string MakeToken();
  // Numbers the message and answers it.
  void Handle(const std::shared_ptr<Connection>& from, ClientMessage& message);
  // To be called every frame. It breaks a silence that has lasted too long.
  void KeepAlive();

  // Raises if no client has entered. While it is away, what it counts waits for it.
  void Send(const std::string& body);
  uint32_t Attach(std::string_view type, const Scene::Values& values, uint32_t dbid);
  void TellOfSecondLogin();
  Scene& GetScene() { return scene; }
  bool IsPlaying(const Connection& connection) const { return session && session->IsOn(connection); }

  // The time of day, in milliseconds. It begins at the same moment in each run, and moves with the client's
  // running clock.
  int64_t GetTime() const;
  void SetTime(int64_t time);

  // The next answer to a relogin, whatever the server finds.
  std::optional<ReloginAnswer> nextReloginAnswer;

 private:
  void Enter(const std::shared_ptr<Connection>& from, ClientMessage& message);
  void Relogin(const std::shared_ptr<Connection>& from, const platform::List& arguments);
  uint8_t JudgeRelogin(const platform::List& arguments) const;
  Session& GetSession();
  std::string MakeSecret();

  const Definitions& definitions;
  const Listener listener;
  Scene scene;
  std::optional<Session> session;
  std::set<std::string> tokens;
  std::weak_ptr<Connection> refused;  // the last one whose relogin failed. What it says is ignored
  int secretCount = 0;
  std::chrono::microseconds lastSent{};
  std::chrono::microseconds clockLead;
};
}  // namespace standin
