// A new phone boots to the main script, and the sample scripts play a player's first minutes. What happens in
// the game is told by content/server_scripts/world.lua.

#include <fmt/ranges.h>

#include <chrono>
#include <map>

#include "demo/chapters.h"
#include "demo/phone.h"
#include "engine/core/entity/entity_mgr.h"
#include "foundation/text/format.h"
#include "foundation/text/text_utils.h"
#include "platform/files/files.h"
#include "platform/host/host.h"
#include "platform/script/lua_state.h"
#include "standin/game/game_servers.h"

namespace demo {
namespace {
using namespace platform;
using Words = std::initializer_list<std::string_view>;

class Game final : public Object {
 public:
  explicit Game(Phone& phone) : tour(phone.tour), phone(phone), servers(tour.ContentFolder()) {
    LuaState::PrintHook.Set(Action<std::string_view>::Of<&Game::OnPrint>(this));
    NameTheLoginServer();
    servers.RunFile("world");
  }

  void Boot() {
    const auto start = std::chrono::steady_clock::now();
    phone.Boot([this] { servers.Exchange(); });
    const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
    tour.Tell("The phone has installed its package and run the main script, in {:.0f} ms.", took.count());
  }

  void LogIn() {
    WatchFor({"This is a Headless phone", "Welcome, ann", "The server's time is", "Ann enters the world"});
    tour.ExpectLine("send loginPluto end");
  }

  void MeetOthers() {
    WatchFor({"Ann lights a fire", "The fire burns", "Wolf comes out", "Guard greets", "Wolf has 35",
              "You have 280", "9007199254740993 points", "Guard is out of sight", "serves again",
              "The fire has burnt down"});
  }

  void Pause() {
    Host::Pause();
    WatchFor({"The client pauses"});
    Host::Resume();
    WatchFor({"The client goes on"});
  }

  void LoseTheLine() {
    tour.Tell("The line is cut. The watchdog needs a while to notice.");
    servers.Run("line.cut()");
    WatchFor({"[closeTimeout]", "The line is lost"});
    Tour::Expect("the player alone", EntityMgr::Instance().GetEntityIDs().items.size() == 1);
    tour.Tell("All others have left with the line.");
  }

 private:
  // The scripts look for it in the cfg.
  void NameTheLoginServer() {
    const std::string path = "/cfg/channel.xml";
    const std::string cfg = Files::Read(tour.ContentFolder() + "/server" + path).value();
    const std::string entry =
        fmt::format("<LoginServer>127.0.0.1:{}</LoginServer></cfg>", servers.LoginPort());
    phone.server.Put(path, foundation::ReplaceAll(cfg, "</cfg>", entry));
  }

  // Until lines with these words have come, one after the other.
  void WatchFor(Words allWords) {
    for (const std::string_view words : allWords) {
      tour.StepUntil(fmt::format("the line \"{}\"", words), [&] {
        servers.Exchange();
        for (const standin::ClientMessage& message : servers.TakeReceived())
          tour.Tell("The server reads {}", message.ToString());
        TellPlaces();
        return tour.HasLine(words);
      });
      tour.ExpectLine(words);
    }
  }

  void TellPlaces() {
    for (const uint32_t id : EntityMgr::Instance().GetEntityIDs().items) {
      const Entity& entity = *EntityMgr::Instance().GetEntity(id);
      const std::string place = foundation::Format("{0}", entity.position);
      const auto known = places.try_emplace(id, "(0, 0, 0)").first;
      if (std::exchange(known->second, place) != place)
        tour.Tell("{} {} is at {}.", entity.entityType, id, place);
    }
  }

  void OnPrint(std::string_view text) { tour.Tell("  Lua: {}", text); }

  Tour& tour;
  Phone& phone;
  standin::GameServers servers;
  std::map<uint32_t, std::string> places;
};
}  // namespace

void PlayWorld(Tour& tour) {
  tour.ShowOnly({"first package"});
  Phone phone(tour);
  phone.Start();
  {
    Game game(phone);
    game.Boot();
    game.LogIn();
    game.MeetOthers();
    game.Pause();
    game.LoseTheLine();
  }
  tour.Stop();
  tour.ExpectLine("Good night");
  Tour::Expect("no object left", Object::Count() == 0);
  tour.Tell("The client has ended, and no object is left. Not built yet: {}.",
            fmt::join(tour.ReadAllBehind("not built yet: "), ", "));
}
}  // namespace demo
