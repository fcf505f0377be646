// The line breaks in the middle of a count, and the client comes back. What happens in the game is told by
// content/server_scripts/connection.lua.

#include "demo/chapters.h"
#include "demo/count.h"
#include "demo/game.h"
#include "net/transport/tcp_client_worker.h"
#include "platform/scene/scene.h"

namespace demo {
namespace {
constexpr int32_t CountIntervalMs = 8000;

void EnterTheWorld(Game& game) {
  game.Boot();
  game.WatchForOthers({"Monster", "NPC"});
}

void WaitForTheWatchdog(Game& game) {
  game.tour.Tell("The client counts aloud. Its watchdog closes a line after {} s of silence.",
                 TCPClientWorker::CLOSE_TIMEOUT() / 1000);
  game.WatchForOthers({});
  game.tour.Tell("That was the watchdog. All others have left with the line, and a panel tells why.");
  game.WatchUntil("its pictures", After(0.5));
  game.tour.TakePicture("lost");
}

void ComeBack(Game& game, const Count& count) {
  game.WatchUntil("an attempt that fails", [&] { return count.hasFailed; });
  game.WatchForOthers({"NPC"});
  game.tour.Tell("The guard is there again. The wolf has gone meanwhile.");
  game.WatchUntil("the end of the panel", [] { return !platform::Scenes::Find("Panel_LostLine(Clone)"); });
}
}  // namespace

void PlayConnection(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  Phone phone(tour);
  phone.Start();
  Game game(phone, "connection");
  game.tellsLogin = true;
  EnterTheWorld(game);
  Count count(game);
  count.Begin(CountIntervalMs);
  WaitForTheWatchdog(game);
  ComeBack(game, count);
  count.End();
}
}  // namespace demo
