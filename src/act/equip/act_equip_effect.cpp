#include "act/equip/act_equip_effect.h"

using namespace platform;

namespace {
constexpr ACTEquip::Kind EffectKind = {.name = "Effect", .types = {ACTEquipmentType::Effect}};
}

ACTEquipEffect::ACTEquipEffect(ACTActor& actor) : ACTEquipComponent(actor, EffectKind) {}

Ref<SceneObject> ACTEquipEffect::MakeObject(size_t, const Ref<Object>& asset, std::string_view path) {
  const Ref<SceneObject> effect = HangOnSlot(asset, path);
  if (effect) RefreshSortOrder(*effect);
  return effect;
}
