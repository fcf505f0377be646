#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "standin/game/client_message.h"
#include "standin/game/connection.h"

namespace standin {
// Judges a client's definitions and its login, and hands it over to the game server.
class LoginServer {
 public:
  using MakeToken = std::function<std::string()>;

  LoginServer(std::string digest, uint16_t gamePort, MakeToken makeToken);

  // A check or a login.
  void Handle(Connection& from, const ClientMessage& message);

  // Passwords by names. Without any, everybody who gives a name may come.
  std::map<std::string, std::string> accounts;
  // The next answer to a check of the definitions, whatever the server finds. 0 is a success.
  std::optional<uint8_t> nextCheckResult;
  std::optional<uint8_t> nextLoginResult;

 private:
  uint8_t JudgeLogin(const platform::List& texts) const;

  const std::string digest;
  const uint16_t gamePort;
  const MakeToken makeToken;
};
}  // namespace standin
