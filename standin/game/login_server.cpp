/*
 * Answers a client's check of its definitions and its login, and after a successful login sends a
 * second message with the game server's place and a token for it. A check and a login are judged
 * apart: neither leaves anything behind that the other reads. A planned result takes the place of
 * the server's own for one answer.
 */
#include "standin/game/login_server.h"

#include <utility>

#include "standin/game/bytes.h"
#include "standin/game/message_ids.h"

namespace standin {
namespace {
// Both enums travel as they are, and 0 has to stay the success.
enum CheckResult : uint8_t { Equal, Different };
enum LoginResult : uint8_t { LoggedIn, WrongLogin };

// Empties the plan as it reads it, so the answer after this one is the server's own again.
uint8_t TakeResult(std::optional<uint8_t>& planned, uint8_t own) {
  return std::exchange(planned, std::nullopt).value_or(own);
}
}  // namespace

LoginServer::LoginServer(std::string digest, uint16_t gamePort, MakeToken makeToken)
    : digest(std::move(digest)), gamePort(gamePort), makeToken(std::move(makeToken)) {}

void LoginServer::Handle(Connection& from, const ClientMessage& message) {
  const platform::List& texts = message.arguments;
  if (message.id == to_server::Check) {
    const bool isSame = texts[0] == platform::Value(digest);
    const uint8_t result = TakeResult(nextCheckResult, isSame ? Equal : Different);
    return from.Send(ByteWriter().Number(to_client::CheckAnswer, 2).Number(result, 1).bytes);
  }

  const uint8_t result = TakeResult(nextLoginResult, JudgeLogin(texts));
  from.Send(ByteWriter().Number(to_client::LoginAnswer, 2).Number(result, 1).bytes);
  // A planned result counts here as well: with a planned 0, even a wrong login is handed over. The
  // token is made only after this line, so a failed login leaves none waiting.
  if (result != LoggedIn) return;
  ByteWriter handOver;
  handOver.Number(to_client::HandOver, 2).Counted("127.0.0.1").Number(gamePort, 2).Counted(makeToken());
  from.Send(handOver.bytes);
}

// A client may put all into one text, and then that is the name of an account without a password.
uint8_t LoginServer::JudgeLogin(const platform::List& texts) const {
  const std::string name = texts.empty() ? "" : texts[0].As<std::string>();
  const std::string password = texts.size() > 1 ? texts[1].As<std::string>() : "";
  // Without accounts the password isn't looked at, and just an empty name fails.
  if (accounts.empty()) return name.empty() ? WrongLogin : LoggedIn;
  const auto account = accounts.find(name);
  return account != accounts.end() && account->second == password ? LoggedIn : WrongLogin;
}
}  // namespace standin
