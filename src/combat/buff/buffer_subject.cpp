#include "combat/buff/buffer_subject.h"

#include "act/actor/act_actor.h"
#include "act/effects/act_visual_fx_manager.h"
#include "combat/buff/buffer_effect_handler.h"
#include "combat/event/act_skill_event_handler.h"
#include "config/lookups/units.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/core/clock.h"
#include "world/entity/entity_creature.h"

using namespace platform;

BufferSubject::BufferSubject() { actHandler.priority = VisualFXPriority::H; }

void BufferSubject::Reset(std::shared_ptr<BufferData> newData) {
  data = std::move(newData);
  ++lives;
  isPlaying = false;
  updateTime = 0;
  pastTime = 0;
  visualFXs.clear();
}

void BufferSubject::SetOwner(EntityCreature& creature) {
  owner = creature;
  actHandler.qualitySettingValue = EntityCreature::qualitySettingValue;
}

void BufferSubject::Start(float milliseconds) {
  duration = milliseconds > 0    ? milliseconds / config::MsPerSecond
             : milliseconds == 0 ? static_cast<float>(data->totalTime) / config::MsPerSecond
                                 : milliseconds;
  endTime = Clock::RealTime() + duration;
  isPlaying = true;
  skillEvents.clear();
  for (SkillEventData& event : data->skillEvents) skillEvents.push_back(&event);
  timeEffects.clear();
  for (const BufferTimeEffectData& effect : data->timeEffect) timeEffects.push_back(&effect);
  if (HandleEffects(data->startEffect)) PlayBuffFX();
}

void BufferSubject::End() {
  Drop();
  HandleEffects(data->endEffect);
  StopBuffFX();  // an end effect may have played some
}

void BufferSubject::Drop() {
  ++lives;
  isPlaying = false;
  endTime = 0;
  StopBuffFX();
}

bool BufferSubject::IsOver() const { return duration > 0 && endTime < Clock::RealTime(); }
double BufferSubject::remainTime() const { return endTime - Clock::RealTime(); }

// ---- In each frame ----

bool BufferSubject::Update() {
  if (IsOver()) isPlaying = false;
  if (!isPlaying) return false;
  pastTime += EnginePropUtils::Instance().deltaTime;
  if (!HandleUpdateEffect()) return true;
  DoingEvents();
  return !DoingTimeEffects() || isPlaying;
}

bool BufferSubject::HandleUpdateEffect() {
  constexpr float UsualInterval = 1;
  if (data->updateEffect.empty() || updateTime >= Clock::RealTime()) return true;
  const float interval = static_cast<float>(data->delayTime) / config::MsPerSecond;
  updateTime = Clock::RealTime() + (interval == 0 ? UsualInterval : interval);
  return HandleEffects(data->updateEffect);
}

// Of those that are due together, the last one comes first.
void BufferSubject::DoingEvents() {
  for (size_t i = skillEvents.size(); i-- > 0;) {
    SkillEventData& event = *skillEvents[i];
    if (event.delay < 0) event.delay = ACTSkillEventHandler::GetEventDelay(event.mainID, event.eventIdx);
    if (event.delay >= pastTime) continue;
    skillEvents.erase(skillEvents.begin() + static_cast<ptrdiff_t>(i));
    actHandler.OnEvent(owner->actor, event);
  }
}

bool BufferSubject::DoingTimeEffects() {
  for (size_t i = timeEffects.size(); i-- > 0;) {
    const BufferTimeEffectData& effect = *timeEffects[i];
    if (effect.exeTime >= pastTime) continue;
    timeEffects.erase(timeEffects.begin() + static_cast<ptrdiff_t>(i));
    const BufferEffectData& command = effect;
    if (!HandleEffects({&command, 1})) return false;
  }
  return true;
}

// One that fails ends only its own list.
bool BufferSubject::HandleEffects(std::span<const BufferEffectData> effects) {
  if (effects.empty()) return true;
  const uint32_t life = lives;
  const std::shared_ptr<BufferData> held = data;
  try {
    BufferEffectHandler::GetInstance().ExecEffects(*owner, isClientBuff, effects);
  } catch (const std::exception& error) {
    LoggerHelper::Error("buff {0}: {1}", held->buffID, error.what());
  }
  return life == lives;
}

// ---- What one sees ----

void BufferSubject::PlayBuffFX() {
  for (const int32_t id : data->buffVisualFXs) PlayFX(id);
}

void BufferSubject::PlaySpecialFX() {
  if (data->special_hitfx_id != 0) PlayFX(data->special_hitfx_id);
}

void BufferSubject::PlayFX(int32_t id) {
  if (!owner->actor) return;
  const uint32_t guid = ACTVisualFXManager::GetInstance().PlayACTVisualFX(
      id, owner->actor, -1, EntityCreature::qualitySettingValue, VisualFXPriority::H);
  if (guid != 0) visualFXs.push_back(guid);
}

void BufferSubject::StopBuffFX() {
  for (const uint32_t guid : visualFXs) ACTVisualFXManager::GetInstance().StopVisualFX(guid);
  visualFXs.clear();
}
