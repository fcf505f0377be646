#include "combat/register_types.h"

#include "combat/death/actor_death_controller.h"
#include "combat/event/actor_act_handler.h"
#include "combat/range/hit_ranges.h"
#include "combat/range/pick_up_range.h"
#include "platform/script/binding.h"

using platform::Component;

// Models may bring these along.
void combat::RegisterTypes(platform::TypeRegistry& types) {
  types.Add<SkillEventData>("SkillEventData")
      .Field("mainID", &SkillEventData::mainID)
      .Field("eventIdx", &SkillEventData::eventIdx)
      .Field("delay", &SkillEventData::delay)
      .Field("extend", &SkillEventData::extend)
      .Field("duration", &SkillEventData::duration);
  types.Add<ActorDeathController, Component>("ActorDeathController")
      .Saved("effectEvents", &ActorDeathController::effectEvents);
  types.Add<ActorACTHandler, Component>("ActorACTHandler");
  types.Add<SphereRange, Component>("SphereRange");
  types.Add<CylinderRange, Component>("CylinderRange");
  types.Add<RectangleRange, Component>("RectangleRange");
  types.Add<SectorRange, Component>("SectorRange");
  types.Add<CirclePickUpRange, Component>("CirclePickUpRange");
}
