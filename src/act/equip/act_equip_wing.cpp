#include "act/equip/act_equip_wing.h"

#include "act/equip/act_wing_quality.h"
#include "act/system/act_system_tools.h"

using namespace platform;

namespace {
constexpr ACTEquip::Kind WingKind = {.name = "Wing", .types = {ACTEquipmentType::Wing}};
}

ACTEquipWing::ACTEquipWing(ACTActor& actor) : ACTEquipComponent(actor, WingKind) {}

Ref<SceneObject> ACTEquipWing::MakeObject(size_t, const Ref<Object>& asset, std::string_view path) {
  const Ref<SceneObject> wing = HangOnSlot(asset, path);
  if (wing) ShowDetails(*wing);
  return wing;
}

// Walks a copy of the list, since components of the details may take the wing off.
void ACTEquipWing::UpdateSettingType() const {
  for (const Ref<SceneObject>& wing : std::vector(GetObjects())) {
    if (wing) ShowDetails(*wing);
  }
}

// Details may be effects, which stay hidden while no effects may show.
void ACTEquipWing::ShowDetails(SceneObject& wing) const {
  ACTWingQuality::UpdateWingQuality(wing);
  if (!MayShowFx()) ACTSystemTools::SetFxShow(wing, false);
}
