// A guard comes out of the pool of characters. He runs over a hill and against a wall, jumps, and rides. A
// wolf is struck, dies and sinks, and its model serves the next one. An archer is knocked against the wall.

#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "act/actor/act_actor.h"
#include "act/actor/actor_shake.h"
#include "combat/death/actor_death_controller.h"
#include "demo/cast.h"
#include "demo/chapters.h"
#include "demo/phone.h"
#include "demo/sample.h"
#include "demo/stage.h"
#include "engine/core/constants/entity_config.h"
#include "platform/core/clock.h"
#include "world/entity/entity_creature.h"

namespace demo {
namespace {
using namespace platform;

constexpr Vector3 BeforeTheWall{6.5f, 0, -8}, BehindTheWall{6.5f, 0, -22};

// The ground from the side, and on it the way that somebody took.
void Draw(Tour& tour, const Way& way) {
  constexpr float Width = 0.5f, Height = 0.75f;  // of one letter, in metres
  const auto rowOf = [](float height) { return static_cast<int>(std::round(height / Height)); };
  const float top = std::ranges::max(way, {}, &Moment::height).height;
  for (int row = rowOf(top); row >= 0; --row) {
    std::string line;
    for (const Moment& moment : way) {
      if (moment.way < line.size() * Width) continue;
      const bool isHere = rowOf(moment.height) == row;
      line += isHere ? 'o' : row < rowOf(moment.ground) ? '#' : ' ';
    }
    tour.Tell("  {:3.1f} m |{}", row * Height, line);
  }
}

void TellWay(Tour& tour, const Way& way, float every) {
  float next = 0;
  for (const Moment& moment : way) {
    if (moment.way < next) continue;
    tour.Tell("  after {:4.1f} m: {:.1f} m high, speed {:.1f}, {}", moment.way, moment.height, moment.speed,
              moment.state);
    next += every;
  }
}

void RunOverTheHill(Tour& tour, Stage& stage, ACTActor& guard) {
  tour.Tell("The guard runs over the hill, from {} to {}.", ToText(guard.GetPosition()),
            ToText(BeforeTheHill));
  bool isSeen = false;
  const Way way = RunTo(tour, guard, BeforeTheHill, 5, [&] {
    const Vector3 place = guard.GetPosition();
    stage.LookAt(place + Vector3::Up, 20, 8, 10);
    if (place.x < 30 && !std::exchange(isSeen, true)) tour.TakePicture("hill");
  });
  Draw(tour, way);
  TellWay(tour, way, 5);
  const auto leaves = [](const Moment& moment) { return std::abs(moment.height - moment.ground) > 0.2f; };
  Tour::Expect("his feet on the ground", std::ranges::none_of(way, leaves));
  Tour::Expect("a hill", std::ranges::max(way, {}, &Moment::height).height > 3);
}

void RunAgainstTheWall(Tour& tour, ACTActor& guard) {
  RunTo(tour, guard, BeforeTheWall, 5);
  RunTo(tour, guard, BehindTheWall, 5);
  tour.Tell("He wants to {}, and the wall stops him at {}.", ToText(BehindTheWall),
            ToText(guard.GetPosition()));
  Tour::Expect("the wall", guard.actorController->HasCrashedWall() && guard.GetPosition().z > -15);
}

void Jump(Tour& tour, ACTActor& guard) {
  const double start = Clock::GameTime();
  const float ground = guard.GetPosition().y;
  float top = ground;
  std::vector<std::string> states;
  guard.actorController->Jump(7, 0.6f);
  tour.StepUntil("his landing", [&] {
    top = std::max(top, guard.GetPosition().y);
    if (states.empty() || states.back() != StateOf(guard)) states.emplace_back(StateOf(guard));
    return guard.actorState->GetOnGround();
  });
  tour.Tell("He jumps {:.1f} m high and lands after {:.1f} s: {}.", top - ground, Clock::GameTime() - start,
            fmt::join(states, ", "));
  Tour::Expect("a jump", top - ground > 1);
}

void Ride(Tour& tour, Stage& stage, ACTActor& guard) {
  const Ref<ACTActor> horse = Take(tour, HorseRecord, BeforeTheWall, 0);
  LetPlayerSteer(*horse);
  guard.rideController->Mount(horse);
  tour.StepUntil("his seat", [&] { return StateOf(guard) == "ride_idle"; });
  tour.Step(15);
  tour.Tell("He mounts a horse: he is at {}, his body at {}.", ToText(guard.GetPosition()),
            ToText(guard.GetBody().GetPosition()));
  bool isSeen = false;
  const Way way = RunTo(tour, *horse, {-6, 0, -9}, 8, [&] {
    stage.LookAt(horse->GetPosition() + Vector3::Up, 0, 9, 10);
    if (horse->GetPosition().x < 0 && !std::exchange(isSeen, true)) tour.TakePicture("mount");
  });
  TellWay(tour, way, 4);
  guard.rideController->Dismount();
  GiveBack(*horse);
  tour.Step(30);
  tour.Tell("He dismounts at {}: {}.", ToText(guard.GetPosition()), StateOf(guard));
  Tour::Expect("his own feet", !guard.IsRiding() && guard.actorState->GetOnGround());
}

// A creature outside the world: nothing of it but its model and its death.
class Creature {
 public:
  Creature(Tour& tour, int32_t record, Vector3 place, float yaw) {
    entity.entityType = EntityConfig::Instance().ENTITY_TYPE_NAME_MONSTER;
    entity.SetMonsterId(record);
    entity.actor = Take(tour, record, place, yaw);
    entity.actor->owner = &entity;
    SceneObject& model = entity.actor->GetOwner();
    if (!model.Get<ActorDeathController>()) model.Add<ActorDeathController>();
    death = model.Get<ActorDeathController>();
    death->SetEntityInfo(&entity);
  }

  EntityCreature entity;
  Ref<ActorDeathController> death;
};

void KillAWolf(Tour& tour) {
  constexpr Vector3 Place{0, 0, -5};
  Creature wolf(tour, WolfRecord, Place, 200);
  const Ref<ACTActor> model = wolf.entity.actor;
  tour.Step(2);
  float shift = 0;
  model->GetOwner().Get<ActorShake>()->StartShake();
  for (int frame = 0; frame < 20; ++frame) {
    tour.Step();
    shift = std::max(shift, Length(model->GetPosition() - Place));
  }
  tour.Tell("A wolf is struck, and shakes by {:.0f} cm.", shift * 100);
  Tour::Expect("a shake", shift > 0.01f && model->GetPosition() == Place);

  const double start = Clock::RealTime();
  wolf.death->OnDeath();
  float depth = 0;
  tour.StepUntil("its end", [&] {
    if (wolf.entity.actor) depth = std::min(depth, model->GetPosition().y);
    return !wolf.entity.actor;
  });
  tour.Tell("It dies, sinks {:.1f} m deep, and is gone after {:.1f} s.", -depth, Clock::RealTime() - start);

  const Creature next(tour, WolfRecord, Place, 160);
  tour.Step(2);
  tour.Tell("The next wolf gets its model: character {} at {}, {}.", next.entity.actor->ID,
            ToText(next.entity.actor->GetPosition()), StateOf(*next.entity.actor));
  Tour::Expect("the same model as new", next.entity.actor == model && StateOf(*model) == "idle");
  GiveBack(*model);
}

void KnockAnArcher(Tour& tour, Stage& stage) {
  constexpr Vector3 Place{7, 0, -10}, Goal{8, 0, -19};
  Creature archer(tour, ArcherRecord, Place, 180);
  const Ref<ACTActor> model = archer.entity.actor;
  stage.LookAt({7, 1, -12.5f}, -70, 9, 12);
  archer.death->MoveByMovement({.targetPosition = Goal, .baseSpeed = 12, .checkCrashWall = true});
  Vector3 wall = Place, last = Place;
  for (int frame = 0; archer.entity.actor; ++frame) {
    if (frame == 8) tour.TakePicture("flight");
    last = model->GetPosition();
    if (last.z < wall.z) wall = last;
    tour.Step();
  }
  tour.Tell("An archer is knocked towards {}. He bounces off the wall at {} and sinks at {}.", ToText(Goal),
            ToText(wall), ToText(last));
  Tour::Expect("a bounce", wall.z > -15 && last.z > wall.z + 0.2f);
}
}  // namespace

void PlayCharacters(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  Phone phone(tour);
  phone.StartPastTheBar();
  Stage stage(tour);
  stage.LoadCamp();

  const Ref<ACTActor> guard = Take(tour, GuardRecord, BehindTheHill, 270);
  LetPlayerSteer(*guard);
  RunOverTheHill(tour, stage, *guard);
  RunAgainstTheWall(tour, *guard);
  Jump(tour, *guard);
  Ride(tour, stage, *guard);
  GiveBack(*guard);
  KillAWolf(tour);
  KnockAnArcher(tour, stage);
}
}  // namespace demo
