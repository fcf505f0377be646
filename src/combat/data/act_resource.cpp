/*
 * Gathers the asset paths that skills, equipment and single effects need. For a skill, each event
 * is looked up in the runtime data and handed to the collector registered for its kind, which
 * walks the event's sounds or effects. All paths end up in `AddACTPathToPathList`, which drops
 * empty ones and transforms the others. The lists keep the order of discovery and may name a path
 * more than once.
 */
#include "combat/data/act_resource.h"

#include "act/effects/act_visual_fx_manager.h"
#include "act/equip/model_equip_tools.h"
#include "act/system/act_runtime_data.h"
#include "act/system/act_runtime_loader.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/skill/skill_data.h"
#include "foundation/log/logger_helper.h"
#include "platform/core/error.h"

using platform::Error;
using Paths = ACTResource::Paths;

namespace {
template <class Data> void AddTemplate(const Data& effect, Paths& paths) {
  ACTResource::AddACTPathToPathList(ACTVisualFXManager::TakePerfabName(effect), paths);
}

void AddEffect(int32_t id, Paths& paths) {
  // An id without data adds nothing, so optional effects need no check by the caller.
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
    // A laser can have separate effects for its beam, its start and its end, and each is looked up
    // on its own.
    for (const int32_t id : {laser.VisualFXID, laser.startFXID, laser.endFXID}) AddEffect(id, paths);
  }
}

// Gives every kind the one signature that the table below can hold, and picks the matching
// `Collect` at compile time.
template <class Event> void CollectFrom(const ACTEventBase& event, Paths& paths) {
  // The kind is just a value in the data, so the real type is checked before the event is used as
  // such. A mismatch throws, which `GetSkillResourcePaths` logs for that event, while direct
  // callers of `GetEventResources` get the exception themselves.
  const auto* whole = dynamic_cast<const Event*>(&event);
  if (!whole) throw Error("it is filed under another kind than its own");
  Collect(*whole, paths);
}

// A new kind of event needs a row here and a `Collect` that accepts its type. Without the row its
// assets are passed over silently.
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

Paths ACTResource::GetSkillResourcePaths(int32_t skillID) {
  Paths paths;
  // Looked up outside the try block, so an exception from here reaches the caller instead of being
  // logged.
  const std::shared_ptr<const SkillData> skill = CombatLogicObjectPool::GetSkillData(skillID);
  for (const SkillEventData& event : skill->skillEvents) {
    // Caught for each event, so the loop goes on. What an event had added before it failed stays
    // in the list.
    try {
      GetEventResources(event, paths);
    } catch (const std::exception& error) {
      LoggerHelper::Error("GetSkillResource Error in Skill:{0}  mainID={1}  eventIdx={2}  Message={3} ",
                          skillID, event.mainID, event.eventIdx, error.what());
    }
  }
  return paths;
}

Paths ACTResource::GetEquipResourcePaths(int32_t vocation, std::string_view equipInfo) {
  using enum ACTEquipmentType;
  // The look is built once from class and text, and each slot then turns its own part of it into
  // paths.
  const AvatarModelData look = ModelEquipTools::CreateAvatarModelData(vocation, equipInfo);
  Paths paths;
  for (const ACTEquipmentType kind : {Weapon, Cloth, Head, Manteau, Wing, Effect, Guard}) {
    for (const std::string& path : EquipSlot::Find(kind)->GetPaths(look.GetEquipInfo(kind)))
      AddACTPathToPathList(path, paths);
  }
  return paths;
}

void ACTResource::GetEventResources(const SkillEventData& eventData, Paths& pathList) {
  const auto event = ACTRunTimeData::GetEventBySkillIDAndEventIdx(eventData.mainID, eventData.eventIdx);
  for (const auto& [kind, collect] : Collectors) {
    // An event that isn't found matches no row and adds nothing. This is no error.
    if (event && kind == event->EventFXType) collect(*event, pathList);
  }
}

Paths ACTResource::GetVisualFXResourcePaths(int32_t visualFXID) {
  Paths paths;
  AddEffect(visualFXID, paths);
  return paths;
}

void ACTResource::AddACTPathToPathList(std::string_view path, Paths& pathList) {
  // Callers pass the path as the action data has it, since it is transformed here and must not be
  // transformed twice.
  if (!path.empty()) pathList.push_back(ACTRuntimeLoader::transformPath(path));
}
