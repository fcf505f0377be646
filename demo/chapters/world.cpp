// A new phone boots to the main script, and the sample scripts play a player's first minutes. What happens in
// the game is told by content/server_scripts/world.lua.

#include <fmt/ranges.h>

#include <chrono>

#include "demo/chapters.h"
#include "demo/game.h"
#include "engine/core/entity/entity_mgr.h"
#include "platform/core/clock.h"
#include "platform/host/host.h"

namespace demo {
namespace {
using namespace platform;

void Boot(Game& game) {
  using Milliseconds = std::chrono::duration<double, std::milli>;
  const auto start = std::chrono::steady_clock::now();
  game.Boot();
  const Milliseconds work = std::chrono::steady_clock::now() - start;
  game.tour.Tell(
      "The package is installed, and the main script has run: {:.0f} ms of work, {:.2f} s with all waits.",
      work.count(), Clock::RealTime());
}

void LogIn(Game& game) {
  game.WatchFor({"This is a Headless phone", "Welcome, ann", "The server's time is", "Ann enters the world"});
  game.tour.ExpectLine("send loginPluto end");
}

void MeetOthers(Game& game) {
  game.WatchFor({"Ann lights a fire", "The fire burns", "Wolf comes out", "Guard greets", "Wolf has 35",
                 "You have 280", "9007199254740993 points", "Guard is out of sight", "serves again",
                 "The fire has burnt down"});
}

void Pause(Game& game) {
  Host::Pause();
  game.WatchFor({"The client pauses"});
  Host::Resume();
  game.WatchFor({"The client goes on"});
}

void LoseTheLine(Game& game) {
  game.tour.Tell("The line is cut. The watchdog needs a while to notice.");
  game.servers.Run("line.cut()");
  game.WatchFor({"[closeTimeout]", "The line is lost"});
  Tour::Expect("the player alone", EntityMgr::Instance().GetEntityIDs().items.size() == 1);
  game.tour.Tell("All others have left with the line.");
}
}  // namespace

void PlayWorld(Tour& tour) {
  tour.ShowOnly({"first package"});
  Phone phone(tour);
  phone.Start();
  {
    Game game(phone, "world");
    Boot(game);
    LogIn(game);
    MeetOthers(game);
    Pause(game);
    LoseTheLine(game);
  }
  tour.Stop();
  tour.ExpectLine("Good night");
  Tour::Expect("no object left", Object::Count() == 0);
  tour.Tell("The client has ended, and no object is left. Not built yet: {}.",
            fmt::join(tour.ReadAllBehind("not built yet: "), ", "));
}
}  // namespace demo
