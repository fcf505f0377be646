// Another player runs where the server says. The player follows a stick, walks round a wall, is stopped by it
// in a dash, and flies along a route.

#include <fmt/ranges.h>

#include "act/actor/act_actor.h"
#include "combat/move/move_manager.h"
#include "demo/chapters.h"
#include "demo/game.h"
#include "demo/hero.h"
#include "demo/sample.h"
#include "demo/stage.h"
#include "scene/path/find_path_manager.h"
#include "view/camera/camera_manager.h"

namespace demo {
namespace {
using namespace platform;
using enum AccordingMode;

constexpr Vector3 OutsideTheCamp{38, 0, 13}, InsideTheCamp{38, 0, 23};  // the wall stands between
// The checks below compare a player's z with this: a smaller z is outside the camp, a larger one
// inside.
constexpr float Wall = 17;                                              // the z where it stands, about

std::string_view NameOf(AccordingMode mode) {
  constexpr std::pair<AccordingMode, std::string_view> Names[] = {
      {AccordingEntity, "where the server leads"},
      {AccordingStick, "by the stick"},
      {AccordingMovement, "in a dash"},
      {AccordingPath, "along a path"},
      {AccordingLine, "straight ahead"},
      {AccordingPathFly, "along a route in the air"}};
  // The result is used without a test for the end, so a mode needs its row in the table before
  // WatchMoves can meet it.
  return std::ranges::find(Names, mode, &std::pair<AccordingMode, std::string_view>::first)->second;
}

// Watches, and tells three times a second who moves, how, where and how fast.
void WatchMoves(Game& game, const EntityCreature& who, std::string_view what,
                const std::function<bool()>& isSo) {
  // Three times a second at 30 frames a second.
  constexpr int FramesBetween = 10;
  // The count lives in the lambda itself and so lasts from frame to frame. The rest is captured by
  // reference, which holds because WatchUntil is done with the lambda before this function
  // returns.
  game.WatchUntil(what, [&, frame = 0]() mutable {
    const float speed = Length(who.controlActor()->actorController->GetMovement());
    // The count stands first in the condition, so it goes on while the creature rests. With the
    // speed first it would count only moving frames, and the lines would lose their even beat.
    if (frame++ % FramesBetween == 0 && speed > 0.1f)
      game.tour.Tell("  {} moves {}: at {}, {:.1f} m/s", who.name, NameOf(who.moveManager->accordingMode()),
                     ToText(who.actor->GetPosition()), speed);
    return isSo();
  });
}

// The entity's position is what the server's news changes; the model is what one sees, and it may
// lag behind.
float DistanceToModel(const EntityCreature& who) { return Distance(who.position, who.actor->GetPosition()); }

void FollowTheServer(Game& game) {
  game.WatchForOthers({"Avatar"});
  const EntityCreature& ben = Find("Ben");
  // Both models must be there before the next steps, which use the actors without asking again.
  game.WatchUntil("the models", [&] { return ben.actor && Player().actor; });
  game.tour.Tell("The server lets Ben run.");
  game.servers.Run("start(run_ben)");
  // Two things must hold: the news has brought Ben to the end, and his model has caught up to
  // within a metre.
  WatchMoves(game, ben, "Ben at the end of his way",
             [&] { return ben.position.x > 36.9f && DistanceToModel(ben) < 1; });
  game.tour.Tell("Then it tells a place that is far away. He is there at once.");
  game.servers.Run("ben:move{x = 30, z = 36}");
  game.WatchUntil("the news", [&] { return ben.position.z > 35; });
  // Two frames are too few to run there, so a model this close to the new place was set down and
  // has not walked.
  game.tour.Step(2);
  Tour::Expect("Ben at his place", DistanceToModel(ben) < 0.5f);
}

void FollowTheStick(Game& game) {
  const Vector3 start = Player().position;
  game.tour.Tell("A script pushes the stick to the right.");
  CallScript("PushStick", 1, 0);
  WatchMoves(game, Player(), "some steps", [&] { return Player().position.x > start.x + 2; });
  // The stick stays where it was pushed until it is let go, and the next step needs a player who
  // stands still.
  CallScript("PushStick", 0, 0);
  game.tour.Step(3);
  Tour::Expect("a player who stands", !Player().IsMoving());
}

void WalkRoundTheWall(Game& game) {
  const Vector3 place = Player().position;
  // If the straight line were free, her arrival would say nothing about finding a path.
  Tour::Expect("a wall on the straight way",
               !FindPathManager::GetInstance().CanLine(place, OutsideTheCamp, false));
  game.tour.Tell("Ann shall go to {}. A wall stands between.", ToText(OutsideTheCamp));
  CallScript("WalkTo", OutsideTheCamp);
  std::vector<std::string> points;
  // The path is a flat list with two numbers to a point: {38, 23, 33, 15} is told as "(38, 23)
  // (33, 15)". The bound i + 1 leaves out a last number without a partner.
  const std::vector<float> path = Player().moveManager->GetPath();
  for (size_t i = 0; i + 1 < path.size(); i += 2)
    points.push_back(fmt::format("({:.3g}, {:.3g})", path[i], path[i + 1]));
  game.tour.Tell("  Her way: {}", fmt::join(points, " "));
  // She starts inside, so a z below the wall's means that she has come through the gate.
  WatchMoves(game, Player(), "the gate", [] { return Player().position.z < Wall; });
  game.tour.TakePicture("gate");
  WatchMoves(game, Player(), "her arrival", [&] { return game.tour.HasLine("Ann has arrived."); });
  Tour::Expect("a player before the wall", Distance(Player().position, OutsideTheCamp) < 1.5f);
}

// Skills send their casters this way.
void DashAtTheWall(Game& game) {
  const float start = Player().position.z;
  Player().actor->FaceTo(InsideTheCamp, false);
  game.tour.Tell("She dashes at the wall. Without it she would get 10 m far.");
  // The target keeps her x and lies at z 23. From about z 13, where her walk has ended, that makes
  // the 10 m told above.
  Player().moveManager->MoveByMovement({Player().position.x, 0, InsideTheCamp.z}, 14);
  // When a dash is over, control falls back to the stick; this is how its end is seen, whether or
  // not she got to the target.
  WatchMoves(game, Player(), "the end of the dash",
             [] { return Player().moveManager->accordingMode() == AccordingStick; });
  game.tour.Tell("It has stopped her at {}, after {:.1f} m.", ToText(Player().position),
                 Player().position.z - start);
  game.tour.Step(10);
  game.tour.TakePicture("dash");
  // From z 13 she must end between 14 and 17: she has really moved, but has not come through.
  Tour::Expect("a player in front of the wall",
               Player().position.z > start + 1 && Player().position.z < Wall);
}

// Wings will let players fly this way.
void FlyOverTheWall(Game& game) {
  ACTActor& model = *Player().actor;
  model.isFly = true;
  // Without this she would be pulled down from the route's points in the air.
  model.actorController->gravity = 0;
  bool hasLanded = false;
  // It writes to a local variable, so the flight has to end before this function does. The wait
  // for hasLanded below sees to that.
  const auto land = [&](const Ref<EntityCreature>& who) {
    game.tour.Tell("{} is there.", who->name);
    hasLanded = true;
  };
  game.tour.Tell("She flies over the wall, and back into the camp.");
  // The route rises to a height of 4 on the outer side at z 16, crosses the wall at that height,
  // and comes down to the ground at z 24.
  Player().moveManager->MoveByPathFly(6, {{38, 4, 16}, {36, 4, 22}, {32, 0, 24}},
                                      MoveManager::MoveEnd::Unowned(land));
  WatchMoves(game, Player(), "her over the wall", [] { return Player().position.z > Wall + 0.5f; });
  Player().moveManager->PauseFly(true);
  // One frame passes before her place is noted, so that the pause has taken hold and the later
  // comparison is with a player at rest.
  game.tour.Step();
  const Vector3 pause = Player().position;
  LookFrom(game.tour, {20, 110, 0}, 11);  // from here one sees the wall below her, and her shadow
  game.tour.Step(10);
  game.tour.Tell("For a second she waits in the air, at {}.", ToText(pause));
  game.tour.TakePicture("flight");
  Tour::Expect("a player who waits", Distance(pause, Player().position) < 0.1f);
  CameraManager::GetInstance().ResetCameraInfo();
  Player().moveManager->PauseFly(false);
  WatchMoves(game, Player(), "her landing", [&] { return hasLanded; });
  Tour::Expect("the end of her route", Distance(Player().position, {32, 0, 24}) < 0.5f);
}
}  // namespace

// The order matters, since each step starts where the last has left the player: the walk brings
// her outside, the dash needs her there, and the flight brings her back in.
void PlayMovement(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  Phone phone(tour);
  phone.Start();
  Game game(phone, "movement");
  game.Boot();
  FollowTheServer(game);
  FollowTheStick(game);
  WalkRoundTheWall(game);
  DashAtTheWall(game);
  FlyOverTheWall(game);
}
}  // namespace demo
