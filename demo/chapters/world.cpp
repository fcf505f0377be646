// A new phone boots to the main script, and the sample scripts play a player's first minutes. What happens in
// the game is told by content/server_scripts/world.lua.

#include <chrono>

#include "demo/chapters.h"
#include "demo/game.h"
#include "engine/core/entity/entity_mgr.h"
#include "lua/driver/lua_behaviour.h"
#include "platform/core/clock.h"
#include "platform/host/host.h"
#include "platform/scene/scene.h"
#include "world/entity/entity_lua_base.h"

namespace demo {
namespace {
using namespace platform;

// Two clocks are told: steady_clock measures only the call of Boot(), while Clock::RealTime()
// gives the platform's time so far, with the waits in it.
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
  game.WatchForPlayer("PlayerAccount");
  game.WatchForPlayer("PlayerAvatar");
}

size_t CountScriptedComponents() { return Scenes::FindAll<LuaBehaviour>().size(); }

// Takes the last entity in the list as the youngest. There must be at least one, and it must have
// a Lua table, or the cast throws. The pointer serves only for comparison.
const void* TableOfYoungest() {
  const uint32_t id = EntityMgr::Instance().GetEntityIDs().items.back();
  return dynamic_cast<const EntityLuaBase&>(*EntityMgr::Instance().GetEntity(id)).luaEntity().Identity();
}

// The monster's table is remembered, everyone leaves, and a monster comes again. The same address
// then shows that the table was kept and reused, not made anew.
void MeetOthers(Game& game) {
  game.WatchForOthers({"Monster"});
  // Must be read before the NPC arrives, which would then be the youngest.
  const void* const table = TableOfYoungest();
  game.WatchForOthers({"Monster", "NPC"});
  game.WatchUntil("a component that a script animates", [] { return CountScriptedComponents() == 1; });
  game.WatchForOthers({});
  game.WatchForOthers({"Monster"});
  Tour::Expect("the table from the pool", TableOfYoungest() == table);
  game.WatchUntil("the end of the component", [] { return CountScriptedComponents() == 0; });
}

// A step follows each change, so the pause is seen for a frame before the resume. The client is
// left running.
void Pause(Game& game) {
  for (const auto change : {Host::Pause, Host::Resume}) {
    change();
    game.tour.Step();
  }
}

void LoseTheLine(Game& game) {
  game.tour.Tell("The line is cut. The watchdog needs a while to notice.");
  game.servers.Run("line.cut()");
  // An empty list waits until no others are left, which happens only once the cut has been
  // noticed.
  game.WatchForOthers({});
  game.tour.Tell("All others have left with the line.");
  game.tour.Step(2);  // the scripts hear of it
}
}  // namespace

void PlayWorld(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  Phone phone(tour);
  phone.Start();
  {
    Game game(phone, "world");
    game.tellsLogin = true;
    Boot(game);
    LogIn(game);
    MeetOthers(game);
    Pause(game);
    LoseTheLine(game);
  }
  tour.Stop();
  Tour::Expect("no object left", Object::Count() == 0);
  tour.Tell("The client has ended, and no object is left.");
}
}  // namespace demo
