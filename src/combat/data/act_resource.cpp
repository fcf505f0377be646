#include "combat/data/act_resource.h"

#include "act/effects/act_visual_fx_manager.h"
#include "act/equip/model_equip_tools.h"
#include "act/system/act_runtime_data.h"
#include "act/system/act_runtime_loader.h"
#include "platform/core/not_built.h"

using Paths = ACTResource::Paths;

namespace {
template <class Data> void AddTemplate(const Data& effect, Paths& paths) {
  ACTResource::AddACTPathToPathList(ACTVisualFXManager::TakePerfabName(effect), paths);
}

void AddEffect(int32_t id, Paths& paths) {
  if (const std::shared_ptr<const ACTDataVisualFX> data = ACTRunTimeData::GetVisualFXData(id))
    AddTemplate(*data, paths);
}

template <class Sound> void AddClips(const std::vector<Sound>& sounds, Paths& paths) {
  for (const Sound& sound : sounds) ACTResource::AddACTPathToPathList(sound.ClipPath, paths);
}

// What an event of each kind needs.
void Collect(const ACTEventVisualFX& event, Paths& paths) { AddTemplate(event, paths); }
void Collect(const ACTEventSoundFX& event, Paths& paths) { AddClips(event.HitSoundList, paths); }
void Collect(const ACTEventBeHitSoundFX& event, Paths& paths) { AddClips(event.BeHitSoundList, paths); }

void Collect(const ACTEventTracerVisualFX& event, Paths& paths) {
  for (const ACTTracer& tracer : event.TracerList) AddEffect(tracer.VisualFXID, paths);
}

void Collect(const ACTEventBulletVisualFX& event, Paths& paths) {
  for (const ACTBullet& bullet : event.BulletList) AddEffect(bullet.VisualFXID, paths);
}

void Collect(const ACTEventLaserVisualFX& event, Paths& paths) {
  for (const ACTLaser& laser : event.LaserList) {
    for (const int32_t id : {laser.VisualFXID, laser.startFXID, laser.endFXID}) AddEffect(id, paths);
  }
}

// An event that a file has filed under another kind than its own needs nothing.
template <class Event> void CollectFrom(const ACTEventBase& event, Paths& paths) {
  if (const auto* whole = dynamic_cast<const Event*>(&event)) Collect(*whole, paths);
}

constexpr struct {
  EventType kind;
  void (*collect)(const ACTEventBase&, Paths&);
} Collectors[] = {
    {EventType::VisualFX, CollectFrom<ACTEventVisualFX>},
    {EventType::SoundFX, CollectFrom<ACTEventSoundFX>},
    {EventType::BeHitVisualFX, CollectFrom<ACTEventBeHitVisualFX>},
    {EventType::BeHitSoundFX, CollectFrom<ACTEventBeHitSoundFX>},
    {EventType::TracerVisualFX, CollectFrom<ACTEventTracerVisualFX>},
    {EventType::BulletVisualFX, CollectFrom<ACTEventBulletVisualFX>},
    {EventType::LaserVisualFX, CollectFrom<ACTEventLaserVisualFX>},
};
}  // namespace

Paths ACTResource::GetSkillResourcePaths(int32_t /*skillID*/) {
  throw platform::NotBuilt("ACTResource.GetSkillResourcePaths");
}

Paths ACTResource::GetEquipResourcePaths(int32_t vocation, std::string_view equipInfo) {
  using enum ACTEquipmentType;
  const AvatarModelData look = ModelEquipTools::CreateAvatarModelData(vocation, equipInfo);
  Paths paths;
  for (const ACTEquipmentType kind : {Weapon, Cloth, Head, Manteau, Wing, Effect, Guard}) {
    for (const std::string& path : EquipSlot::Find(kind)->GetPaths(look.GetEquipInfo(kind)))
      AddACTPathToPathList(path, paths);
  }
  return paths;
}

void ACTResource::GetEventResources(const ACTEventBase& event, Paths& pathList) {
  for (const auto& [kind, collect] : Collectors) {
    if (kind == event.EventFXType) collect(event, pathList);
  }
}

Paths ACTResource::GetVisualFXResourcePaths(int32_t visualFXID) {
  Paths paths;
  AddEffect(visualFXID, paths);
  return paths;
}

void ACTResource::AddACTPathToPathList(std::string_view path, Paths& pathList) {
  if (!path.empty()) pathList.push_back(ACTRuntimeLoader::transformPath(path));
}
