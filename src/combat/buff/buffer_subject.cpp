#include "combat/buff/buffer_subject.h"

#include <algorithm>
#include <iterator>
#include <limits>

#include "act/actor/act_actor.h"
#include "act/effects/act_visual_fx_manager.h"
#include "combat/buff/buffer_effect_handler.h"
#include "combat/event/act_skill_event_handler.h"
#include "config/lookups/units.h"
#include "foundation/log/logger_helper.h"
#include "platform/core/clock.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace {
float DueTime(const SkillEventData& event) { return event.delay; }
float DueTime(const BufferTimeEffectData& effect) { return effect.exeTime; }

// Of those that are due together, the last one comes first. Null if there is none.
template <class Entry> Entry* TakeDue(std::vector<Entry*>& list, float pastTime) {
  const auto isDue = [pastTime](const Entry* entry) { return DueTime(*entry) < pastTime; };
  const auto last = std::ranges::find_if(list.rbegin(), list.rend(), isDue);
  if (last == list.rend()) return nullptr;
  Entry* const taken = *last;
  list.erase(std::prev(last.base()));
  return taken;
}
}  // namespace

BufferSubject::BufferSubject() { actHandler.priority = VisualFXPriority::H; }

void BufferSubject::Reset(std::shared_ptr<BufferData> newData) { data = std::move(newData); }

void BufferSubject::SetOwner(EntityCreature& creature) {
  owner = creature;
  actHandler.qualitySettingValue = EntityCreature::qualitySettingValue;
}

void BufferSubject::Start(float milliseconds) {
  constexpr double Never = std::numeric_limits<double>::infinity();
  duration = milliseconds > 0    ? milliseconds / config::MsPerSecond
             : milliseconds == 0 ? static_cast<float>(data->totalTime) / config::MsPerSecond
                                 : milliseconds;
  endTime = Clock::RealTime() + duration;
  updateTime = data->updateEffect.empty() ? Never : 0;
  pastTime = 0;
  isPlaying = true;
  skillEvents.clear();
  for (SkillEventData& event : data->skillEvents) skillEvents.push_back(&event);
  timeEffects.clear();
  for (const BufferTimeEffectData& effect : data->timeEffect) timeEffects.push_back(&effect);
  Plan();
  startEffects = data->startEffect;
  if (FinishStart()) PlayBuffFX();
}

bool BufferSubject::FinishStart() {
  const bool goesOn = Run([this] {
    while (!startEffects.empty()) {
      const Effects next = startEffects.first(1);
      startEffects = startEffects.subspan(1);
      Execute(next);
    }
  });
  startEffects = {};  // one has failed
  return goesOn;
}

void BufferSubject::End() {
  Close();
  HandleEffects(data->endEffect);
  StopBuffFX();
}

void BufferSubject::Drop() {
  Close();
  StopBuffFX();
}

void BufferSubject::Close() {
  ++lives;
  isPlaying = false;
  endTime = 0;
  startEffects = {};
}

bool BufferSubject::IsOver(double realTime) const { return duration > 0 && endTime < realTime; }
float BufferSubject::remainTime() const { return static_cast<float>(endTime - Clock::RealTime()); }

// ---- In each frame ----

bool BufferSubject::Advance(double realTime, float seconds) {
  if (IsOver(realTime)) isPlaying = false;
  if (!isPlaying) return true;
  pastTime += seconds;
  return updateTime < realTime || nextTime < pastTime;
}

void BufferSubject::Update() {
  if (HandleUpdateEffect() && DoingEvents() && DoingTimeEffects()) Plan();
}

void BufferSubject::Plan() {
  nextTime = std::numeric_limits<float>::infinity();
  for (const SkillEventData* event : skillEvents) nextTime = std::min(nextTime, DueTime(*event));
  for (const BufferTimeEffectData* effect : timeEffects) nextTime = std::min(nextTime, DueTime(*effect));
}

bool BufferSubject::HandleUpdateEffect() {
  constexpr float UsualInterval = 1;
  if (updateTime >= Clock::RealTime()) return true;
  const float interval = static_cast<float>(data->delayTime) / config::MsPerSecond;
  updateTime = Clock::RealTime() + (interval == 0 ? UsualInterval : interval);
  return HandleEffects(data->updateEffect);
}

bool BufferSubject::DoingEvents() {
  for (SkillEventData* const event : skillEvents) {
    if (event->delay < 0) event->delay = ACTSkillEventHandler::GetEventDelay(event->mainID, event->eventIdx);
  }
  while (const SkillEventData* const event = TakeDue(skillEvents, pastTime)) {
    if (!Run([&] { actHandler.OnEvent(owner->actor, *event); })) return false;
  }
  return true;
}

bool BufferSubject::DoingTimeEffects() {
  while (const BufferEffectData* const effect = TakeDue(timeEffects, pastTime)) {
    if (!HandleEffects({effect, 1})) return false;
  }
  return true;
}

bool BufferSubject::HandleEffects(Effects effects) {
  return effects.empty() || Run([&] { Execute(effects); });
}

void BufferSubject::Execute(Effects effects) const {
  BufferEffectHandler::GetInstance().ExecEffects(*owner, isClientBuff, effects);
}

// What fails there ends nothing else.
template <class Call> bool BufferSubject::Run(const Call& call) {
  const uint32_t life = lives;
  const std::shared_ptr<BufferData> held = data;  // in which lies what runs
  try {
    call();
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
