/*
 * Joins the network, both servers and the scripts, and leads each frame to the server whose port
 * it came to. Frames arrive while the network settles: they are decoded, answered, told to the
 * scripts and kept until `TakeReceived`. `Exchange` sets the order of a turn, and the public class
 * only passes its calls on to the site.
 */
#include "standin/game/game_servers.h"

#include <fstream>
#include <iterator>
#include <utility>

#include "foundation/text/a10001.h"
#include "standin/game/game_server.h"
#include "standin/game/login_server.h"
#include "standin/game/network.h"
#include "standin/game/script.h"
#include "standin/game/script_functions.h"

namespace standin {
namespace {
constexpr int32_t DefinitionFolder = 11277;  // in the text table
}  // namespace

class GameServers::Site {
 public:
  explicit Site(std::string folder)
      : contentFolder(std::move(folder)),
        definitions(fmt::format("{}/files/{}", contentFolder, a10001::GetString(DefinitionFolder))) {}

  // Scripts wake only between two settlings, so that no accident of the line decides what they have heard.
  void Exchange() {
    // The first settling brings what clients have sent. `KeepAlive` follows the scripts, as what
    // they send may have broken the silence already, and the second settling delivers all of it.
    network.Settle();
    script.Wake();
    game.KeepAlive();
    network.Settle();
  }

  void RunFile(std::string_view name) {
    const std::string path = fmt::format("server_scripts/{}.lua", name);
    std::ifstream file(fmt::format("{}/{}", contentFolder, path), std::ios::binary);
    if (!file) throw platform::Error("there is no {}", path);
    // The "@" tells Lua that the chunk's name is a file, so errors show this path, which leaves
    // out the content folder.
    script.Run(std::string(std::istreambuf_iterator(file), {}), "@" + path);
  }

  // The order of these members counts. The login server needs the definitions' digest and the game
  // port's number, and the script gets all the others. Callbacks may name members that are built
  // later, since they run only once frames arrive.
  const std::string contentFolder;
  const Definitions definitions;
  std::vector<ClientMessage> received;
  Network network{[this](const auto& from, const Frame& frame) { Handle(from, frame); }};
  GameServer game{definitions, [this](auto event, const auto& arguments) { script.Raise(event, arguments); }};
  LoginServer login{definitions.Digest(), network.gamePort.Number(), [this] { return game.MakeToken(); }};
  Script script{ListFunctions({definitions, login, game, network})};

 private:
  void Handle(const std::shared_ptr<Connection>& from, const Frame& frame) {
    ClientMessage message = Decode(frame, game.GetScene().PlayerType());
    message.connection = from->Number();
    const bool isLogin = message.id == to_server::Login;
    const bool isToLogin = network.IsToLogin(*from);
    // Checks and logins belong to the login port and the rest to the game port: an entry at the
    // login port makes the sides differ and raises.
    if (isToLogin != (isLogin || message.id == to_server::Check))
      throw ProtocolError("{} went to the wrong server", message.name);

    if (isToLogin) {
      login.Handle(*from, message);
      // Scripts hear of a login after its answer has been given, and of a check not at all. The
      // game server raises its events itself.
      if (isLogin) script.Raise(message.name, message.arguments);
    } else {
      game.Handle(from, message);
    }
    // Kept last, because the game server writes the message's number into it. A message that
    // raises isn't kept.
    received.push_back(std::move(message));
  }
};

GameServers::GameServers(std::string contentFolder)
    : site(std::make_unique<Site>(std::move(contentFolder))) {}

// Defined here, where `Site` is complete, as `unique_ptr` needs that to delete it.
GameServers::~GameServers() = default;

uint16_t GameServers::LoginPort() const { return site->network.loginPort.Number(); }

// Empty lines in front of it make a script's lines those of its C++ source.
void GameServers::Run(std::string_view script, std::source_location place) {
  const std::string_view file = place.file_name();
  site->script.Run(std::string(place.line() - 1, '\n').append(script),
                   fmt::format("={}", file.substr(file.rfind('/') + 1)));
}

void GameServers::RunFile(std::string_view name) { site->RunFile(name); }
void GameServers::Exchange() { site->Exchange(); }
std::vector<ClientMessage> GameServers::TakeReceived() { return std::exchange(site->received, {}); }
}  // namespace standin
