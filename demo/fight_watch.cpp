/*
 * Turns a running fight into sentences by comparing each step with the one before. Until() calls
 * Look(), which first gathers blows from the log, then goes over the creatures, then the flights,
 * then the marks on the ground. That order matters: TellBlow() needs the blows to explain a loss
 * of hit points, and TellFlights() needs the places that LookAt() has noted. Nothing is observed
 * between two calls of Until(). The functions at the end steer the player with the stick while the
 * watch goes on.
 */
#include "demo/fight_watch.h"

#include <algorithm>
#include <cctype>
#include <utility>

#include "act/actor/act_actor.h"
#include "combat/buff/buffer_manager.h"
#include "combat/data/combat_system_tools.h"
#include "combat/move/move_manager.h"
#include "combat/skill/skill_manager.h"
#include "config/tables/xml_manager.h"
#include "demo/sample.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/constants/physics_layer_define.h"
#include "engine/core/entity/entity_mgr.h"
#include "foundation/text/text_utils.h"
#include "hud/numbers/x_image_float.h"
#include "platform/core/clock.h"
#include "platform/data/contains.h"
#include "platform/math/level.h"
#include "platform/physics/physics.h"
#include "platform/scene/scene.h"
#include "platform/scene/transform.h"
#include "view/camera/camera_manager.h"

namespace demo {
using namespace platform;

namespace {
constexpr std::string_view BlowWords = " attackType: ATTACK_", DamageWords = ", damage: ";

// As "Ann" or "the wolf".
std::string NameOf(const EntityCreature& creature) {
  if (creature.IsAvatar()) return creature.name;
  // The model's name stands in for an empty one and takes an actor, which is why Look() passes on
  // only creatures that have one.
  return "the " +
         foundation::LowerCased(creature.name.empty() ? creature.actor->actorData->ModelName : creature.name);
}

// Whether a wall ends the way there.
bool IsAtWall(Vector3 from, Vector3 place) {
  constexpr float Near = 1.5f;
  const PhysicsLayerDefine& names = PhysicsLayerDefine::Instance();
  // The ray starts half a unit above the end of the way and goes on in the same direction. Level()
  // keeps a rise or fall on the way from tilting it.
  return Physics::CastRay({place + Vector3::Up * 0.5f, Unit(Level(place - from))}, Near,
                          Layers::MaskOfAll({names.Wall, names.DynamicWall}))
      .has_value();
}

// Whether the warning covers the place. On its own axes a warning is 1 by 1. A circle has its origin in the
// middle, a rectangle at one end.
bool Reaches(const graphics::ScaledMark& outline, Vector3 place, float girth) {
  // Multiplying the local share by the world size gives distances along the mark's own axes. In a
  // rectangle 4 wide and 10 long, the share (0.25, -0.5) lies 1 to the side and 5 along, so it is
  // covered. With a girth of 0.7 the limits are 2.7 to the side and from -0.7 to 10.7 along.
  const Vector3 size = outline.GetTransform().GetWorldScale(),
                share = outline.GetTransform().PointToLocal(place);
  const float x = std::abs(share.x * size.x), y = -share.y * size.y;
  // The width of a circle is its diameter, hence the half.
  if (dynamic_cast<const CircleGradientViaScale*>(&outline)) return std::hypot(x, y) <= size.x / 2 + girth;
  return x <= size.x / 2 + girth && y >= -girth && y <= size.y + girth;
}
}  // namespace

// HearBlows() takes the damage from the log, so its printing is switched on before the first step.
// The switch is shared and stays on after the watch has gone.
FightWatch::FightWatch(Game& game) : game(game) { CombatSystemTools::Shared().IsPrintDamageLog = true; }

void FightWatch::Until(std::string_view what, const std::function<bool()>& isSo) {
  game.WatchUntil(what, [&] {
    // Looking comes first, so a condition such as IsGroundRed() judges the present step and not
    // the last one.
    Look();
    return isSo();
  });
}

bool FightWatch::IsPlayerInDanger() const {
  // Widens each mark around the player's position, so danger begins a little before LookAtGround()
  // says that he stands on it, as that uses a girth of 0.
  constexpr float Girth = 0.7f;
  return std::ranges::any_of(marks, [](const Mark& mark) {
    return mark.outline && Reaches(*mark.outline, Player().actor->GetPosition(), Girth);
  });
}

void FightWatch::Look() {
  HearBlows();
  for (const Ref<Entity>& entity : EntityMgr::Instance().GetEntitys().GetAll()) {
    if (const Ref<EntityCreature> creature = entity.As<EntityCreature>(); creature && creature->actor)
      LookAt(*creature);
  }
  TellFlights();
  LookAtGround();
}

// ---- Blows ----

// As "Monster attackType: ATTACK_HIT, damage: 21".
void FightWatch::HearBlows() {
  while (game.tour.HasLine(BlowWords)) {
    const std::string line = game.tour.ExpectLine(BlowWords);
    // In "  Monster attackType: ATTACK_HIT, damage: 21" type is 2 and kind is 9, so the striker is
    // the 7 characters "Monster". The kind becomes "hit" and the damage 21; abs() makes the same
    // of -21.
    const size_t type = line.find_first_not_of(' '), kind = line.find(BlowWords),
                 damage = line.find(DamageWords);
    blows.push_back({.striker = line.substr(type, kind - type),
                     .kind = foundation::LowerCased(
                         line.substr(kind + BlowWords.size(), damage - kind - BlowWords.size())),
                     .damage = std::abs(std::stoll(line.substr(damage + DamageWords.size())))});
  }
}

void FightWatch::LookAt(const EntityCreature& creature) {
  // The log names a striker by type, so TellBlow() needs this to turn "Monster" into "the wolf".
  // The entry outlasts the cast, for blows that land later.
  if (!creature.skillManager->GetCurSkillSubjects().empty()) casters[creature.entityType] = NameOf(creature);
  if (creature.entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_THROWOBJECT) {
    const Vector3 place = creature.actor->GetPosition();
    // For a known id try_emplace() changes nothing, so name and start stay as first seen while
    // place follows the object.
    flights.try_emplace(creature.id, NameOf(creature), place, place).first->second.place = place;
    return;
  }
  const auto [found, isNew] = fighters.try_emplace(creature.id);
  Fighter& seen = found->second;
  const int64_t hp = std::exchange(seen.hp, creature.cur_hp());
  // Only a loss is told: from 100 to 79 hit points, 21 are lost. Healing just updates the stored
  // value.
  if (!isNew && creature.cur_hp() < hp) TellBlow(creature, hp - creature.cur_hp());
  LookAtThrow(creature, seen);
  std::vector<int32_t> buffs = creature.bufferManager->GetCurBufferIDList();
  for (const int32_t buff : buffs) {
    const auto name = XMLManager::chinese()[XMLManager::buff()[buff]->__name];
    // A buff is told when it appears. As the list is replaced below, one that ends and comes back
    // is told again. Buffs without a name stay silent.
    if (name && !Contains(seen.buffs, buff))
      Tell("{}: {}.", NameOf(creature), std::string_view(name->__content));
  }
  seen.buffs = std::move(buffs);
}

// The last blow takes no more hit points than there were, so its damage may be greater.
void FightWatch::TellBlow(const EntityCreature& target, int64_t lost) {
  // The first blow in the order of the log that is great enough is taken: for a loss of 15, with
  // blows of 9 and 21 noted, it is the 21.
  const auto blow = std::ranges::find_if(blows, [lost](const Blow& blow) { return blow.damage >= lost; });
  if (blow == blows.end()) return Tell("{} loses {}.", NameOf(target), lost);
  const std::string striker = casters.contains(blow->striker) ? casters[blow->striker] : blow->striker;
  Tell("{} strikes {}: {}{}.", striker, NameOf(target), blow->damage,
       blow->kind == "hit" ? "" : ", " + blow->kind);
  // A blow explains one loss only. It is erased last because the sentence above still reads it.
  blows.erase(blow);
}

void FightWatch::LookAtThrow(const EntityCreature& creature, Fighter& seen) {
  constexpr float Flat = 0.3f;
  const Vector3 last = std::exchange(seen.place, creature.actor->GetPosition());
  const bool isThrown = creature.moveManager->accordingMode() == AccordingMode::AccordingMovement;
  const bool wasThrown = std::exchange(seen.isThrown, isThrown);
  // By the time a throw shows, the creature may have moved already, so the flight starts at the
  // place of the step before.
  if (isThrown && !wasThrown) seen.from = last;
  // A new throw starts again from 0, and from must be set by then. Starting at a height of 2 and
  // passing 2.5, 3.4 and 2.1, it reaches 1.4.
  seen.height = std::max(isThrown && !wasThrown ? 0 : seen.height, seen.place.y - seen.from.y);
  // The throw is told once, in the step in which it ends.
  if (isThrown || !wasThrown) return;
  // A lower flight counts as a slide and is told by its length over the ground.
  if (seen.height > Flat) return Tell("{} is thrown {:.1f} m up.", NameOf(creature), seen.height);
  Tell("{} slides {:.1f} m{}.", NameOf(creature), Length(Level(seen.place - seen.from)),
       IsAtWall(seen.from, seen.place) ? ", up to the wall" : "");
}

// Whatever is thrown stays for a moment where its flight has ended.
void FightWatch::TellFlights() {
  std::erase_if(flights, [this](const auto& item) {
    const auto& [id, flight] = item;
    // The flight is over when the registry no longer knows the id. Its last noted place is then
    // where it ended.
    if (EntityMgr::Instance().GetEntity(id)) return false;
    Tell("{} has flown {:.1f} m{}.", flight.name, Distance(flight.from, flight.place),
         IsAtWall(flight.from, flight.place) ? ", up to the wall" : "");
    return true;
  });
}

// ---- The ground ----

namespace {
std::string SizeOf(const graphics::ScaledMark& outline) {
  const Vector3 size = outline.GetTransform().GetWorldScale(), place = outline.GetTransform().GetPosition();
  if (dynamic_cast<const CircleGradientViaScale*>(&outline))
    return fmt::format("{:.0f} m across, around ({:.1f}, {:.1f})", size.x, place.x, place.z);
  // The length comes first: a scale of 4 by 10 reads "10 m by 4 m".
  return fmt::format("{:.0f} m by {:.0f} m", size.y, size.x);
}
}  // namespace

void FightWatch::LookAtGround() {
  for (const Ref<graphics::ScaledMark>& mark : Scenes::FindAll<graphics::ScaledMark>()) {
    // Comparing outlines lets each mark be told once. Animated marks are not taken in at all, so
    // they count neither as red ground nor as danger.
    if (mark->hasAnimation || std::ranges::find(marks, mark, &Mark::outline) != marks.end()) continue;
    marks.push_back({.outline = mark, .since = Clock::GameTime()});
    Tell("The ground turns red: {}.", SizeOf(*mark));
  }
  // New marks are checked in the same step, so a player who already stands on one is told at once.
  // The time is then 0 and is left out of the sentence.
  std::erase_if(marks, [this](Mark& mark) {
    const double time = Clock::GameTime() - mark.since;
    if (!mark.outline) {
      Tell("After {:.1f} s it is no longer red.", time);
      return true;
    }
    const bool hasPlayer = Reaches(*mark.outline, Player().actor->GetPosition(), 0);
    // Only a change is told. A new mark starts without the player, so one that appears elsewhere
    // says nothing of him.
    if (std::exchange(mark.hasPlayer, hasPlayer) != hasPlayer)
      Tell("{} {} it{}.", Player().name, hasPlayer ? "stands on" : "has left",
           time > 0 ? fmt::format(" after {:.1f} s", time) : "");
    return false;
  });
}

bool IsNumberShown() {
  // A digit that is merely in the scene is not enough; it must be rising.
  const auto isRising = [](const Ref<XImageFloat>& digit) { return digit->isFloat; };
  return std::ranges::any_of(Scenes::FindAll<XImageFloat>(), isRising);
}

// ---- The stick ----

float DistanceTo(Vector3 place) { return Length(Level(place - Player().position)); }

// Measures the way along the camera's right and forward axes. Both are levelled and brought back
// to length 1, so the camera's pitch does not weaken the push. A goal straight to the right gives
// (1, 0).
Vector2 OnStick(Vector3 place) {
  const Transform& camera = *CameraManager::GetInstance().CameraTransform();
  const Vector3 way = Unit(Level(place - Player().position));
  return {Dot(way, Unit(Level(camera.GetRight()))), Dot(way, Unit(Level(camera.GetForward())))};
}

void RunTo(FightWatch& watch, std::string_view what, Vector3 goal, const std::function<bool()>& isThere) {
  watch.Until(what, [&] {
    // Worked out anew in each step, as both she and the camera may have moved.
    const Vector2 way = OnStick(goal);
    CallScript("PushStick", way.x, way.y);
    return isThere();
  });
  // Without this the stick would stay pushed after she has arrived.
  CallScript("PushStick", 0, 0);
}

void RunTo(FightWatch& watch, Vector3 goal, float near) {
  RunTo(watch, "her way", goal, [&] { return DistanceTo(goal) < near; });
}
}  // namespace demo
