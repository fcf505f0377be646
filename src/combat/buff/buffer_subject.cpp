#include "combat/buff/buffer_subject.h"

#include <limits>
#include <ranges>

#include "act/actor/act_actor.h"
#include "act/effects/act_visual_fx_manager.h"
#include "act/system/act_runtime_data.h"
#include "combat/buff/buffer_effect_handler.h"
#include "combat/buff/buffer_manager.h"
#include "combat/event/pending_events.h"
#include "config/lookups/units.h"
#include "platform/core/clock.h"
#include "platform/core/engine_log.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace {
bool IsEndless(int32_t visualFXID) {
  const std::shared_ptr<const ACTDataVisualFX> effect = ACTRunTimeData::GetVisualFXData(visualFXID);
  return effect && effect->Duration < 0;
}
}  // namespace

BufferSubject::BufferSubject() { actHandler.priority = VisualFXPriority::H; }

void BufferSubject::Reset(std::shared_ptr<BufferData> newData) {
  data = std::move(newData);
  actHandler.Clear();
}

void BufferSubject::SetOwner(EntityCreature& creature) {
  owner = creature;
  actHandler.qualitySettingValue = EntityCreature::qualitySettingValue;
  actHandler.movesDead = !creature.isAlive();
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
  startEffects = data->startEffect;
  Run([this] { AddEvents(pending, data->skillEvents); });
  for (const BufferTimeEffectData& effect : data->timeEffect | std::views::reverse)
    pending.Add(effect.exeTime, &effect);
  HandleStartEffect();
  if (isPlaying) PlayBuffFX();
}

// A buff that ends while it starts first runs the rest of its start effects, since its end effects undo them
// all.
void BufferSubject::End() {
  const PooledManager::Stay stay(*owner->bufferManager);
  HandleStartEffect();
  if (stay) HandleEffects(data->endEffect);
  Stop();
}

// An effect may call this. Those behind it don't run any more then.
void BufferSubject::Stop() {
  isPlaying = false;
  startEffects = {};
  pending.Clear();
  StopBuffFX();
}

bool BufferSubject::IsOver(double realTime) const { return duration > 0 && endTime < realTime; }
float BufferSubject::remainTime() const { return static_cast<float>(endTime - Clock::RealTime()); }

// ---- In each frame ----

bool BufferSubject::Advance(double realTime, float seconds) {
  if (IsOver(realTime)) isPlaying = false;
  if (!isPlaying) return true;
  pastTime += seconds;
  return updateTime < realTime || pending.IsDue(pastTime);
}

void BufferSubject::Update() {
  HandleUpdateEffect();
  while (const auto due = pending.TakeDue(pastTime))
    std::visit([this](const auto& thing) { Happen(thing); }, *due);
}

void BufferSubject::HandleUpdateEffect() {
  constexpr float UsualInterval = 1;
  if (updateTime >= Clock::RealTime()) return;
  const float interval = static_cast<float>(data->delayTime) / config::MsPerSecond;
  updateTime = Clock::RealTime() + (interval == 0 ? UsualInterval : interval);
  HandleEffects(data->updateEffect);
}

void BufferSubject::Happen(const SkillEventData& event) {
  Run([&] { actHandler.OnEvent(owner->actor, event); });
}

// ---- Its effects ----

// Takes them out one after the other, so that `End` finds those that are left.
void BufferSubject::HandleStartEffect() {
  const PooledManager::Stay stay(*owner->bufferManager);
  Run([&] {
    while (stay && !startEffects.empty()) {
      const Effects next = startEffects.first(1);
      startEffects = startEffects.subspan(1);
      Execute(next);
    }
  });
  startEffects = {};  // the rest, if one has failed
}

void BufferSubject::HandleEffects(Effects effects) const {
  Run([&] { Execute(effects); });
}

void BufferSubject::Execute(Effects effects) const {
  BufferEffectHandler::GetInstance().ExecEffects(*owner, isClientBuff, effects);
}

// An effect that fails costs a line of the log, and the buff goes on.
template <class Call> void BufferSubject::Run(const Call& call) const {
  RunLogged([this] { return fmt::format("buff {}", bufferID()); }, call);
}

// ---- What one sees ----

// The start of a buff may have brought the model, which then has its effects already. A short effect that is
// over doesn't come again.
void BufferSubject::PlayBuffFX() {
  if (!owner->actor) return;
  const std::vector<int32_t>& wanted = data->buffVisualFXs;
  ownFXs.resize(wanted.size());
  for (size_t i = 0; i < wanted.size(); ++i) {
    const bool isDue = ownFXs[i] == 0 || IsEndless(wanted[i]);
    if (isDue && !ACTVisualFXManager::GetInstance().IsPlaying(ownFXs[i])) ownFXs[i] = PlayFX(wanted[i]);
  }
}

void BufferSubject::PlaySpecialFX() {
  if (data->special_hitfx_id == 0 || !owner->actor) return;
  std::erase_if(hitFXs, [](uint32_t guid) { return !ACTVisualFXManager::GetInstance().IsPlaying(guid); });
  hitFXs.push_back(PlayFX(data->special_hitfx_id));
}

uint32_t BufferSubject::PlayFX(int32_t id) const {
  constexpr float OwnDuration = -1;
  return ACTVisualFXManager::GetInstance().PlayACTVisualFX(
      id, owner->actor, OwnDuration, EntityCreature::qualitySettingValue, VisualFXPriority::H);
}

void BufferSubject::StopBuffFX() {
  for (std::vector<uint32_t>* const played : {&ownFXs, &hitFXs}) {
    for (const uint32_t guid : *played) ACTVisualFXManager::GetInstance().StopVisualFX(guid);
    played->clear();
  }
}
