#include "act/equip/act_material_anim.h"

#include "foundation/system/engine_prop_utils.h"
#include "platform/core/engine_log.h"

using namespace platform;

void ACTMaterialAnim::Play(std::string_view path, const std::vector<ACTMaterialAnimation>& newValues) {
  if (IsOvertaken()) Reset();
  values = newValues;
  startTime = EnginePropUtils::Now();
  material.Want(path.empty() ? AssetSlot::Paths() : AssetSlot::Paths{std::string(path)});
}

bool ACTMaterialAnim::Wear(const AssetSlot::Paths& paths, const AssetSlot::Objects& assets) {
  const Ref<Material> source = assets.front().As<Material>();
  if (!source) EngineLog::Error(paths.front() + " not found!!");
  if (!source || !renderer) return false;
  if (!current || IsOvertaken()) former = renderer->GetSharedMaterial();
  DestroyNow(current);
  renderer->SetSharedMaterial(source);
  current = renderer->GetOwnMaterial();
  return true;
}

bool ACTMaterialAnim::IsOvertaken() const {
  return current && (!renderer || renderer->GetSharedMaterial() != current);
}

void ACTMaterialAnim::Update() {
  if (!current || material.IsLoading()) return;
  if (IsOvertaken()) return Reset();
  const float time = EnginePropUtils::Now() - startTime;
  std::erase_if(values, [&](const ACTMaterialAnimation& value) { return !Move(value, time); });
}

bool ACTMaterialAnim::Move(const ACTMaterialAnimation& value, float time) const {
  const bool goesOn = time < value.Duration;
  const float share = goesOn ? time / value.Duration : 1;
  if (value.ValueType == ACTMaterialAnimationType::Color) {
    current->SetColor(value.ValueName,
                      Lerp(value.StartColorReal.ToColor(), value.EndColorReal.ToColor(), share));
  } else {
    current->SetFloat(value.ValueName, std::lerp(value.StartValue, value.EndValue, share));
  }
  return goesOn;
}

void ACTMaterialAnim::Reset() {
  if (current && !IsOvertaken()) renderer->SetSharedMaterial(former);
  DestroyNow(current);
  former = nullptr;
  values.clear();
  material.Clear();
}
