#include "demo/chapters.h"
#include "demo/game.h"
#include "demo/hero.h"
#include "demo/sample.h"
#include "act/actor/act_actor.h"

namespace demo {
namespace {
using namespace platform;
}  // namespace

void PlaySettings(Tour& tour) {
  tour.ShowOnly({"first package"});
  Phone phone(tour);
  phone.Start();
  {
    Game game(phone, "settings");
    game.Boot();
    game.WatchForPlayer("PlayerAvatar");
    game.WatchUntil("the models", [] { return bool(Player().actor); });
    game.WatchUntil("others", After(4));
    tour.TakePicture("a");
    LookFrom(tour, {18, 0, 0}, 11);
    tour.TakePicture("b");
  }
  tour.Stop();
  Tour::Expect("no object left", Object::Count() == 0);
}
}  // namespace demo
