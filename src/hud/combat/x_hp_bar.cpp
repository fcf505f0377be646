#include "hud/combat/x_hp_bar.h"

#include <utility>

#include "combat/data/combat_system_tools.h"
#include "engine/core/constants/entity_property_define.h"
#include "engine/core/entity/entity_property_manager.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/text/a10001.h"
#include "ui/image/own_image.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace {
struct HpBarNames : foundation::Names<HpBarNames> {
  const std::string path_slow = Text(20216);
  const std::string path_fast = Text(20217);
};
}  // namespace

void XHPBar::AddHPListener(uint32_t newEntityId) {
  if (newEntityId == 0) return;
  RemoveHPListener();
  entityId = newEntityId;
  const Ref<const Entity> entity = VornWorld::GetEntity(entityId);
  const EntityPropertyDefine& names = EntityPropertyDefine::Instance();
  EntityPropertyManager& listeners = EntityPropertyManager::Instance();
  listeners.AddEventListener<&XHPBar::OnHPChange>(entity, names.max_hp, this);
  listeners.AddEventListener<&XHPBar::OnHPChange>(entity, names.cur_hp, this);
  OnHPChange();
}

void XHPBar::RemoveHPListener() {
  if (entityId == 0) return;
  const Ref<const Entity> entity = VornWorld::GetEntity(std::exchange(entityId, 0));
  const EntityPropertyDefine& names = EntityPropertyDefine::Instance();
  EntityPropertyManager& listeners = EntityPropertyManager::Instance();
  listeners.RemoveEventListener<&XHPBar::OnHPChange>(entity, names.max_hp, this);
  listeners.RemoveEventListener<&XHPBar::OnHPChange>(entity, names.cur_hp, this);
}

void XHPBar::OnHPChange() {
  Begin();
  const Ref<EntityCreature> creature = CombatSystemTools::GetCreatureByID(entityId);
  if (!creature || creature->max_hp == 0 || !fast || !slow) return;
  const float rate = static_cast<float>(creature->cur_hp()) / static_cast<float>(creature->max_hp);
  fast->SetFillAmount(rate);
  if (rate != slow->GetValue()) slow->SetValue(rate);  // the same again would end its run
}

// The scripts may bind the bar before it is first shown.
void XHPBar::Begin() {
  if (std::exchange(hasBegun, true)) return;
  const HpBarNames& names = HpBarNames::Instance();
  fast = ui::FindImageOn(GetChild(names.path_fast), names.path_fast, *this, "XHPBar");
  const Ref<SceneObject> trail = GetChild(names.path_slow);
  if (ui::FindImageOn(trail, names.path_slow, *this, "XHPBar")) slow = trail->GetOrAdd<XImageFilling>();
}
