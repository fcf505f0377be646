/*
 * Turns what the server says about an action into what the client does with it. The opening
 * message gives the fire time, an optional movement of the caster, the origin and, if the row
 * allows it, an early warning. A later message can replace the origin. Places in the opening
 * message are offsets from the owner in centimetres, while the later one gives absolute
 * coordinates.
 */
#include "combat/action/skill_action_server.h"

#include "combat/event/pending_events.h"
#include "config/lookups/units.h"
#include "world/entity/entity_creature.h"

using namespace platform;
using config::MsPerSecond;

namespace {
// Angles come in steps of 2 degrees.
template <class Message> Matrix PlaceOf(const Message& message, Vector3 position) {
  // The steps become floats before they are doubled, so 45 gives 90 degrees.
  const Vector3 steps{static_cast<float>(message.origin_facex), static_cast<float>(message.origin_facey),
                      static_cast<float>(message.origin_facez)};
  return Matrix::Compose(position, Quaternion::FromEuler(steps * 2), Vector3::One);
}
}  // namespace

// ---- It begins ----

// Modifiers leave the events of such an action as they are.
void SkillActionServer::Begin() {
  using Action = SkillActionServer;
  fireTime = static_cast<float>(pbSpellAction.fire_delay_time) / MsPerSecond;
  AddEvents(events, row->skillEvents);
  DoAll(*this, {&Action::SetSelfMovement, &Action::SetActiveOrigin, &Action::WarnEarly, &Action::Doing});
}

void SkillActionServer::SetSelfMovement() {
  const PbSpellAction& told = pbSpellAction;
  const MovementType type{Effective<&Data::selfMovType>(*this)};
  // The row's type only decides whether he moves at all; the goal and the speed come from the
  // message.
  if (told.can_move == 0 || type == MovementType::None) return;
  const Vector3 goal = owner->position + ToMetres(told.dest_x, told.dest_y, told.dest_z);
  // The list gets the delay, and the movement's own `delay` stays 0.
  movements.Add(static_cast<float>(told.delay_time) / MsPerSecond, SkillActionMovement::Told(told, goal));
}

void SkillActionServer::SetActiveOrigin() {
  const PbSpellAction& told = pbSpellAction;
  actHandler.actionActiveOrigin = owner->position + ToMetres(told.origin_x, told.origin_y, told.origin_z);
}

// Here `origin_y` leads north, and not up.
void SkillActionServer::WarnEarly() {
  constexpr uint32_t NoWarning = 361;
  const PbSpellAction& told = pbSpellAction;
  const RegionJudgeTime time{Effective<&Data::regionJudgeTime>(*this)};
  // The mark shares its field with an angle. A full turn is 180 steps, so no direction needs 361.
  if (IsKnownFromStart(time) && told.origin_facex != NoWarning)
    ShowEarlyWarning(PlaceOf(told, owner->position + ToMetres(told.origin_x, 0, told.origin_y)), {});
}

// The numbers of the place are signed, though the message says otherwise.
void SkillActionServer::SetActionOriginForDelay(const PbSpellActionOrigin& origin) {
  Do([&] {
    if (!owner->GetTransform()) return;
    // Without the casts, -100 would arrive as 4294967196 and not as one metre below zero.
    Vector3 position =
        ToMetres(static_cast<int32_t>(origin.origin_x), 0, static_cast<int32_t>(origin.origin_y));
    // The message has no height, so the owner's counts.
    position.y = owner->position.y;
    ShowEarlyWarning(PlaceOf(origin, position), {});
    actHandler.actionActiveOrigin = position;
    actHandler.OnFixTime(owner->actor);
  });
}
