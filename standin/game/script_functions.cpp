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

template <class T, class Result, class... Args> auto Of(T& object, Result (T::*method)(Args...)) {
  return [&object, method](Args... arguments) { return (object.*method)(arguments...); };
}

// Entities are named by their ids.
std::unique_ptr<Type> SceneFunctions(GameServer& game) {
  auto table = MakeTable("scene");
  Scene& scene = game.GetScene();
  Rows<Script>(*table)
      .Method("now", [] { return platform::RunningClock::Now().count(); })
      .Method("attach", Of(game, &GameServer::Attach), Scene::Values(), uint32_t{1})
      .Method("attach_cell", Of(scene, &Scene::AttachCell), Scene::Values(), Scene::Parts())
      .Method("call", Of(scene, &Scene::Call))
      .Method("spawn", Of(scene, &Scene::Spawn), Scene::Values(), Scene::Parts())
      .Method("spawn_all", Of(scene, &Scene::SpawnAll))
      .Method("despawn", Of(scene, &Scene::Despawn))
      .Method("set", Of(scene, &Scene::Set))
      .Method("move", Of(scene, &Scene::Move))
      .Method("teleport", Of(scene, &Scene::Teleport))
      .Method("pull", Of(scene, &Scene::Pull));
  return table;
}

std::unique_ptr<Type> ServerFunctions(const Stage& stage) {
  auto table = MakeTable("server");
  const auto checkEvent = [&definitions = stage.definitions](std::string_view name) {
    if (std::ranges::find(Events, name) == std::end(Events) && !definitions.HasServerCall(name))
      throw Error("no client makes a call {}", name);
  };
  const auto answer = [&login = stage.login, &game = stage.game](std::string_view question, uint8_t result,
                                                                 std::optional<uint32_t> count) {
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
      .Method("check_event", checkEvent)
      .Method("accounts",
              [&login = stage.login](const std::map<std::string, std::string>& accounts) {
                login.accounts = accounts;
              })
      .Method("answer", answer)
      .Method("second_login", Of(stage.game, &GameServer::TellOfSecondLogin))
      .Method("time", Of(stage.game, &GameServer::GetTime))
      .Method("set_time", Of(stage.game, &GameServer::SetTime))
      .Method("listen", Of(stage.network, &Network::Listen));
  return table;
}

// All act on the youngest connection, to whichever server it leads.
std::unique_ptr<Type> LineFunctions(const Stage& stage) {
  auto table = MakeTable("line");
  Network& network = stage.network;
  const auto sendBody = [&network, &game = stage.game](const std::string& body) {
    Connection& newest = network.Newest();
    game.IsPlaying(newest) ? game.Send(body) : newest.Send(body);
  };
  Rows<Script>(*table)
      .Method("send", [&network](std::string_view bytes) { network.Newest().SendRaw(bytes); })
      .Method("send_body", sendBody)
      .Method("cut", [&network](std::optional<size_t> afterCount) { network.Newest().Cut(afterCount); })
      .Method("stop_reading",
              [&network](std::optional<size_t> afterCount) {
                network.Newest().StopReading(afterCount.value_or(0));
              })
      .Method("deliver_byte_by_byte", [&network] { network.Newest().DeliverByteByByte(); })
      .Method("fall_silent", [&network] { network.Newest().FallSilent(); });
  return table;
}
}  // namespace

Script::Functions ListFunctions(const Stage& stage) {
  Script::Functions functions;
  functions.push_back(SceneFunctions(stage.game));
  functions.push_back(ServerFunctions(stage));
  functions.push_back(LineFunctions(stage));
  return functions;
}
}  // namespace standin
