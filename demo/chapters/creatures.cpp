// A player meets another one, monsters and a guard, and each comes with a model. A monster is bound, and
// dies; its entity serves the next one. She travels and rides, and the server hears where she is.

#include "act/actor/act_actor.h"
#include "combat/state/state_manager.h"
#include "demo/chapters.h"
#include "demo/game.h"
#include "demo/sample.h"
#include "demo/stage.h"
#include "foundation/time/game_time_util.h"
#include "foundation/time/global.h"
#include "view/camera/camera_manager.h"

namespace demo {
namespace {
using namespace platform;

// Reads the actor without a check, so the caller must first have waited for the model, as
// MeetEverybody and ReplaceTheWolf do.
void TellModel(Tour& tour, const EntityCreature& creature) {
  tour.Tell("  {} {}, {}, stands at {} on the model {}.", creature.entityType, creature.id, creature.name,
            ToText(creature.actor->GetPosition()), creature.actorID);
}

void MeetEverybody(Game& game) {
  game.WatchForOthers({"Avatar", "Monster", "Monster", "NPC"});
  for (const char* name : {"Ann", "Ben", "Wolf", "Toad", "Guard"}) {
    // From afar the guard is a straw dummy.
    game.WatchUntil(fmt::format("the model of {}", name),
                    [&] { return Find(name).actor && !Find(name).IsDefaultModel(); });
    TellModel(game.tour, Find(name));
  }
}

void LookAtAll(Tour& tour, std::string_view picture) {
  CameraManager& manager = CameraManager::GetInstance();
  manager.SetMapCameraArgs(1);
  manager.ResetCameraInfo();
  tour.Step(40);
  tour.TakePicture(picture);
}

// Asks the four questions anew at each call and joins what is allowed with commas. A creature that
// may walk and be found gives "walk, be found"; one that may do nothing gives an empty text.
std::string PermissionsOf(const EntityCreature& creature) {
  const std::pair<std::string_view, bool> permissions[] = {{"walk", creature.CanActiveMove()},
                                                           {"turn", creature.CanTurn()},
                                                           {"attack", creature.CanAttack()},
                                                           {"be found", creature.CanSearch()}};
  std::string text;
  for (const auto& [what, isAllowed] : permissions) {
    if (isAllowed) text += fmt::format("{}{}", text.empty() ? "" : ", ", what);
  }
  return text;
}

void BindTheWolf(Game& game) {
  constexpr uint32_t Stunned = 1 << 1;
  const EntityCreature& wolf = Find("Wolf");
  game.servers.Run("player:set{target_id = wolf.id}");
  game.tour.Tell("The wolf may {}.", PermissionsOf(wolf));
  // The doubled braces are fmt's way to write single ones. Stunned is 1 << 1, so the server runs
  // "wolf:set{state_cell = 2}".
  game.servers.Run(fmt::format("wolf:set{{state_cell = {}}}", Stunned));
  // The change is made at the server and reaches the creature here some frames later. Without the
  // wait the next line could still tell the old permissions.
  game.WatchUntil("a stunned wolf", [&] { return !wolf.CanAttack(); });
  game.tour.Tell("Somebody stuns it. Now it may only {}.", PermissionsOf(wolf));
  game.servers.Run("wolf:set{state_cell = 0}");
  game.WatchUntil("a free wolf", [&] { return wolf.CanAttack(); });
}

void ReplaceTheWolf(Game& game) {
  // This reference is held across despawn and spawn on purpose. The wait for "Old Wolf" looks at
  // this very object, so it ends when the object has been taken into use again.
  EntityCreature& wolf = Find("Wolf");
  game.servers.Run("wolf:set{cur_hp = 0}");
  game.WatchUntil("its death", [&] { return !wolf.isAlive(); });
  game.tour.ExpectLine("Wolf is dead.");
  game.tour.Step(20);
  game.tour.TakePicture("death");

  game.servers.Run(R"(
    wolf:despawn()
    wait(1)
    spawn("Monster", {name = "Old Wolf", level = 12, cur_hp = 200, max_hp = 200, speed = 120, model_id = 1001},
          {x = 29, z = 34, ry = 160})
  )");
  // Name and model are both awaited, because the attributes can be there while the actor is still
  // missing, and TellModel needs the actor.
  game.WatchUntil("the next wolf", [&] { return wolf.name == "Old Wolf" && wolf.actor; });
  game.tour.Tell("The same object serves the next one.");
  TellModel(game.tour, wolf);
  // The wolf before had died with cur_hp 0. Life, the right to attack and the 200 points of the
  // spawn show that nothing of that state is left in the object.
  Tour::Expect("a living wolf that may do all", wolf.isAlive() && wolf.CanAttack() && wolf.cur_hp() == 200);
}

void TellTheTime(Tour& tour) {
  const auto time = GameTimeUtil::ServerTimeStamp2UtcTime(Global::serverTimeStampSecond());
  // Taking away the start of the day leaves the time since midnight, which hh_mm_ss splits.
  // 13:05:59 is told as 13:05, as the seconds are dropped.
  const std::chrono::hh_mm_ss clock(time - std::chrono::floor<std::chrono::days>(time));
  tour.Tell("Where the server stands it is {:02}:{:02}.", clock.hours().count(), clock.minutes().count());
}

void Travel(Game& game) {
  game.tour.Tell("A script takes her to the other side of the fire.");
  CallScript("TravelTo", Vector3{33, 0, 37});
  // What was read earlier may hold a move already, and that would end the wait at once. After
  // clearing, a move has to be read anew.
  game.read.clear();
  game.WatchUntil("her place at the server", [&] { return std::ranges::any_of(game.read, Game::IsMove); });
}

void Ride(Game& game) {
  CallScript("Mount");
  game.WatchUntil("the horse", [] { return Player().IsRidingValid(); });
  game.tour.Tell("She rides on the model {}.", Player().controlActor()->actorData->ID);
  LookAtAll(game.tour, "ride");
  CallScript("Dismount");
  game.WatchUntil("her own feet", [] { return !Player().IsRiding(); });
  // While she rides, the controlled actor is the one whose ID was told as her mount. After
  // dismounting it must be her own actor again.
  Tour::Expect("no mount", Player().controlActor() == Player().actor);
  game.tour.Tell("She stands on her own feet again.");
}
}  // namespace

void PlayCreatures(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  Phone phone(tour);
  phone.Start();
  {
    Game game(phone, "creatures");
    game.Boot();
    MeetEverybody(game);
    LookAtAll(tour, "camp");
    BindTheWolf(game);
    // Comes after BindTheWolf, since it kills the wolf and its successor bears another name.
    ReplaceTheWolf(game);
    TellTheTime(tour);
    Travel(game);
    Ride(game);
  }
  tour.Stop();
  // The game has ended with the block above, so its objects are gone before the tour stops and the
  // rest is counted.
  Tour::Expect("no object left", Object::Count() == 0);
}
}  // namespace demo
