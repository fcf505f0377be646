#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "net/messages/login_results.h"
#include "net/messages/pluto.h"

// How the client gets in, and back in. Each class builds the request and takes its answer. `Encode` gives the
// body as it is sent. Passwords, tokens and reconnect keys appear in no log.

// First the login server may compare the digests of the entity definitions.
class CheckDefMD5Pluto final : public Pluto {
 public:
  static std::string Encode(std::span<const std::byte> defMD5);
  void DoDecode(net::MessageReader& reader) override;
  void HandleData() override;

 private:
  DefCheckResult result{};
};

class LoginPluto final : public Pluto {
 public:
  static std::string Encode(std::string_view passport, std::string_view password, std::string_view loginArgs);
  static std::string Encode(std::span<const std::string> args);
  void DoDecode(net::MessageReader& reader) override;
  void HandleData() override;

 private:
  LoginResult result{};
};

// The login server names a game server and gives a token for it, which the client takes there.
class BaseLoginPluto final : public Pluto {
 public:
  // `defMD5` is in hexadecimal digits.
  static std::string Encode(std::string_view token, std::string_view defMD5);
  void DoDecode(net::MessageReader& reader) override;
  void HandleData() override;

 private:
  std::string ip;
  uint16_t port = 0;
  std::string token;
};

// Leads back into the game after a lost connection. Each side tells how many messages it has received, so
// that the other sends the rest again.
class ReConnectPluto final : public Pluto {
 public:
  static std::string Encode(uint32_t msgCnt, std::string_view key, std::string_view defMD5);
  void DoDecode(net::MessageReader& reader) override;
  void HandleData() override;

 private:
  uint8_t error = 0;  // 0 if the client is back in
  uint32_t msgCnt = 0;
};

// Somebody else logs in with this account.
class DefuseLoginPluto final : public Pluto {
 public:
  void DoDecode(net::MessageReader&) override {}
  void HandleData() override;
};
