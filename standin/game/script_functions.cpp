#include "standin/game/script_functions.h"

#include <algorithm>

#include "platform/core/clock.h"
#include "platform/script/binding.h"
#include "standin/game/game_server.h"
#include "standin/game/login_server.h"
#include "standin/game/network.h"

namespace standin {
namespace {
using platform::Error, platform::Rows, platform::Type;

constexpr std::string_view Events[] = {"login", "entry", "relogin", "move"};

std::unique_ptr<Type> MakeTable(std::string_view name) {
  auto table = std::make_unique<Type>();
  table->scriptName = name;
  table->kind = Type::Kind::Record;
  return table;
}

template <class T, class Result, class... Args> auto MethodOf(T& object, Result (T::*method)(Args...)) {
  return [&object, method](Args... arguments) { return (object.*method)(arguments...); };
}

// Entities are named by their ids.
std::unique_ptr<Type> SceneFunctions(const Stage& stage) {
  auto table = MakeTable("scene");
  GameServer& game = stage.game;
  Scene& scene = game.GetScene();
  const auto checkEvent = [&definitions = stage.definitions](std::string_view name) {
    if (std::ranges::find(Events, name) == std::end(Events) && !definitions.HasServerCall(name))
      throw Error("no client makes a call {}", name);
  };
  Rows<Script>(*table)
      .Method("now", [] { return platform::RunningClock::Now().count(); })
      .Method("check_event", checkEvent)
      .Method("attach", MethodOf(game, &GameServer::Attach), Scene::Values(), uint32_t{1})
      .Method("attach_cell", MethodOf(scene, &Scene::AttachCell), Scene::Values(), Scene::Parts())
      .Method("call", MethodOf(scene, &Scene::Call))
      .Method("spawn", MethodOf(scene, &Scene::Spawn), Scene::Values(), Scene::Parts())
      .Method("spawn_all", MethodOf(scene, &Scene::SpawnAll))
      .Method("despawn", MethodOf(scene, &Scene::Despawn))
      .Method("set", MethodOf(scene, &Scene::Set))
      .Method("move", MethodOf(scene, &Scene::Move))
      .Method("teleport", MethodOf(scene, &Scene::Teleport))
      .Method("pull", MethodOf(scene, &Scene::Pull));
  return table;
}

std::unique_ptr<Type> ServerFunctions(const Stage& stage) {
  auto table = MakeTable("server");
  LoginServer& login = stage.login;
  GameServer& game = stage.game;
  const auto answer = [&](std::string_view question, uint8_t result, std::optional<uint32_t> count) {
    if (question == "check") {
      login.nextCheckResult = result;
    } else if (question == "login") {
      login.nextLoginResult = result;
    } else if (question == "relogin") {
      game.nextReloginAnswer = {result, count};
    } else {
      throw Error("a server answers a check, a login or a relogin, but no {}", question);
    }
  };
  Rows<Script>(*table)
      .Method("accounts", [&](const std::map<std::string, std::string>& all) { login.accounts = all; })
      .Method("answer", answer)
      .Method("second_login", MethodOf(game, &GameServer::TellOfSecondLogin))
      .Method("time", [&] { return game.GetTime(); })
      .Method("set_time", MethodOf(game, &GameServer::SetTime))
      .Method("listen", MethodOf(stage.network, &Network::Listen));
  return table;
}

// All act on the youngest connection, to whichever server it leads.
std::unique_ptr<Type> LineFunctions(const Stage& stage) {
  auto table = MakeTable("line");
  GameServer& game = stage.game;
  Network& network = stage.network;
  const auto sendBody = [&](const std::string& body) {
    Connection& line = network.Newest();
    if (game.IsPlaying(line)) return game.Send(body);
    line.Send(body);
  };
  using Count = std::optional<size_t>;
  Rows<Script>(*table)
      .Method("send", [&](std::string_view bytes) { network.Newest().SendRaw(bytes); })
      .Method("send_body", sendBody)
      .Method("deliver_byte_by_byte", [&] { network.Newest().DeliverByteByByte(); })
      .Method("cut", [&](Count afterCount) { network.Newest().Cut(afterCount); })
      .Method("stop_reading", [&](Count afterCount) { network.Newest().StopReading(afterCount.value_or(0)); })
      .Method("fall_silent", [&] { network.Newest().FallSilent(); });
  return table;
}
}  // namespace

Script::Functions ListFunctions(const Stage& stage) {
  Script::Functions functions;
  functions.push_back(SceneFunctions(stage));
  functions.push_back(ServerFunctions(stage));
  functions.push_back(LineFunctions(stage));
  return functions;
}
}  // namespace standin
