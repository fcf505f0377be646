#include "world/entity/entity_creature.h"

#include "act/actor/act_actor.h"
#include "foundation/text/a10001.h"
#include "platform/types/conversion.h"

using platform::Conversion;

namespace {
struct CreatureAttributes : foundation::Names<CreatureAttributes> {
  const std::string vocation = Text(20026), facade = Text(20030);
};
}  // namespace

EntityCreature::EntityCreature() {
  RegisterForClass([this] {
    const CreatureAttributes& names = CreatureAttributes::Instance();
    RegisterPropertySetDelegate(Conversion<uint16_t>::shape, names.vocation);
    RegisterPropertySetDelegate(Conversion<std::string>::shape, names.facade);
  });
}

platform::Transform* EntityCreature::GetTransform() const { return actor ? &actor->GetBody() : nullptr; }

float EntityCreature::GetGroundHigh() const { return actor ? actor->actorController->GetGroundHeight() : 0; }
