#include "combat/buff/buffer_manager.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <ranges>
#include <utility>

#include "combat/buff/buffer_data.h"
#include "combat/buff/buffer_subject.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/managers/cascade.h"
#include "combat/skill/skill_manager.h"
#include "config/lookups/global_params_helper.h"
#include "config/lookups/units.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "lua/driver/tell_scripts.h"
#include "platform/core/clock.h"
#include "platform/core/engine_log.h"
#include "platform/core/singleton.h"
#include "platform/data/contains.h"
#include "platform/math/scalar.h"
#include "proto/messages/buff_messages.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace {
struct BufferNames : foundation::Names<BufferNames> {
  const std::string update = Text(11042);
  const std::string CSCALL_ON_BUFFER_CHANGE = Text(11047);
};

int32_t IdOf(const std::unique_ptr<BufferSubject>& buffer) { return buffer->bufferID(); }
}  // namespace

BufferManager::BufferManager() = default;
BufferManager::~BufferManager() = default;

void BufferManager::SetOwner(EntityCreature& creature) {
  PooledManager::SetOwner(creature);
  StartLooping(BufferNames::Instance().update);
}

void BufferManager::Release() {
  PooledManager::Release();
  for (auto& buffer : std::exchange(subjects, {})) {
    buffer->Stop();
    CombatLogicObjectPool::ReleaseBufferSubject(std::move(buffer));
  }
  isClearing = false;
}

BufferSubject* BufferManager::Find(int32_t bufferID) const {
  const auto place = std::ranges::find(subjects, bufferID, IdOf);
  return place == subjects.end() ? nullptr : place->get();
}

template <class Visit> bool BufferManager::Walk(const Visit& visit) {
  const Stay stay(*this);
  for (const int32_t id : GetCurBufferIDList() | std::views::reverse) {
    const BufferSubject* const buffer = Find(id);
    if ((buffer && !visit(*buffer)) || !stay) return false;
  }
  return true;
}

// ---- In each frame ----

// All clocks move on before anything happens. A buff that has run out goes after that, unless it has been
// added anew.
void BufferManager::Update() {
  const double realTime = Clock::RealTime();
  const float seconds = EnginePropUtils::Instance().deltaTime;
  due.clear();
  for (const auto& buffer : subjects | std::views::reverse) {
    if (buffer->Advance(realTime, seconds)) due.push_back(buffer->bufferID());
  }
  if (due.empty()) return;
  const Stay stay(*this);
  for (const int32_t id : due) {
    BufferSubject* const buffer = Find(id);
    if (buffer && buffer->IsPlaying()) buffer->Update();
    if (!stay) return;
  }
  for (const int32_t id : due) {
    const BufferSubject* const buffer = Find(id);
    if (buffer && !buffer->IsPlaying()) RemoveBuffer(id);
    if (!stay) return;
  }
}

// ---- A buff comes ----

bool BufferManager::AddBuffer(int32_t bufferID, float duration, const BufferSource& source) {
  const Cascade<BufferSubject> cascade;
  if (cascade.IsCut("buff {0}: buffs that add buffs have no end", bufferID)) return false;
  if (duration == Remove) {
    RemoveBuffer(bufferID);
    return false;
  }
  try {
    return Add(*CombatLogicObjectPool::GetBufferData(bufferID), duration, source);
  } catch (const std::exception& error) {
    LoggerHelper::Error("{0}", error.what());
    return false;
  }
}

// Each step may run end effects, which may take the creature out of the world.
bool BufferManager::Add(const BufferData& data, float duration, const BufferSource& source) {
  const Stay stay(*this);
  const int32_t id = data.buffID;
  if (!CanAddBuffer(data)) return false;
  CheckReplaceBuffer(data);
  if (stay && source.conditionCreate && !CreateBuffersByCondition(data, duration)) return false;
  if (stay && !TryRemoveOldBuffer(id, source.isClient)) return false;
  if (!stay) return false;

  BufferSubject& buffer = *subjects.emplace_back(CombatLogicObjectPool::CreateBufferSubject(id));
  buffer.isClientBuff = source.isClient;
  buffer.canReplaceByServer = source.canReplaceByServer;
  buffer.SetOwner(*owner);
  buffer.Start(duration);
  if (stay) TellOfChange(id);
  return true;
}

// Ends the buffs of its group that aren't above it, even if another one then refuses it.
bool BufferManager::CanAddBuffer(const BufferData& data) {
  const auto isThere = [this](int32_t id) { return ContainsBuffer(id); };
  if (!owner || isClearing || std::ranges::any_of(data.excludeBuffs, isThere)) return false;
  return Walk([&](const BufferSubject& present) {
    const BufferData& its = present.bufferData();
    if (Contains(data.excludeBuffsGroup, its.group)) return false;
    if (its.group == 0 || its.group != data.group) return true;
    if (data.groupLevel < its.groupLevel) return false;
    RemoveBuffer(its.buffID);
    return true;
  });
}

void BufferManager::CheckReplaceBuffer(const BufferData& data) {
  RemoveAll([&](const BufferSubject& present) {
    const BufferData& its = present.bufferData();
    return Contains(data.replaceBuffs, its.buffID) || Contains(data.replaceBuffsGroup, its.group);
  });
}

namespace {
// In milliseconds. `duration` is that of the new buff.
int32_t DurationByRule(int32_t timeMode, const BufferSubject& condition, float duration) {
  using enum BufferCreateData::TimeMode;
  const float rest = condition.remainTime() * config::MsPerSecond;
  const double wholeSeconds = std::trunc(condition.remainTime()) * config::MsPerSecond;
  const int32_t delay = condition.bufferData().delayTime;
  switch (timeMode) {
    case RestInSeconds: return ToInt(wholeSeconds);
    case DelayAndRest: return ToInt(delay + wholeSeconds);
    case OfNewOne: return ToInt(duration);
    case RestAndNewOne: return ToInt(rest + duration);
    default: return delay;
  }
}
}  // namespace

// False if the new buff is used up by that.
bool BufferManager::CreateBuffersByCondition(const BufferData& data, float duration) {
  using enum BufferCreateData::RemoveMode;
  bool isLeft = true;
  std::vector<int32_t> used;
  OrderedMap<int32_t, int32_t> created;  // durations by buffs
  for (const auto& present : subjects | std::views::reverse) {
    const BufferCreateData* const rule = data.conditionBuffsMap.Find(present->bufferID());
    if (!rule) continue;
    const int32_t mode = rule->createRemoveMode;
    if (mode == ReplaceBoth || mode == ReplaceCondition) used.push_back(present->bufferID());
    if (mode == ReplaceBoth || mode == ReplaceNewOne) isLeft = false;
    created.Set(rule->bufferID, DurationByRule(rule->createTimeMode, *present, duration));
  }

  const Stay stay(*this);
  for (const int32_t id : used) {
    if (stay) RemoveBuffer(id);
  }
  for (const auto& [id, time] : created) {
    if (stay) AddBuffer(id, static_cast<float>(time), {.isClient = true, .conditionCreate = false});
  }
  return isLeft;
}

// Gives false if an end effect has brought the old one back: then that stays.
bool BufferManager::TryRemoveOldBuffer(int32_t bufferID, bool isClient) {
  const BufferSubject* const old = Find(bufferID);
  if (!old) return true;
  if (!old->canReplaceByServer && !isClient) return false;
  RemoveBuffer(bufferID);
  return !Find(bufferID);
}

// ---- A buff goes ----

void BufferManager::RemoveBuffer(int32_t bufferID) {
  const auto place = std::ranges::find(subjects, bufferID, IdOf);
  if (place == subjects.end()) return;
  std::unique_ptr<BufferSubject> buffer = std::move(*place);
  subjects.erase(place);
  const Stay stay(*this);
  buffer->End();
  CombatLogicObjectPool::ReleaseBufferSubject(std::move(buffer));
  if (stay) TellOfChange(bufferID);
}

// The interface shows some of the player's buffs, and the skills on the screen may change with any. Scripts
// that fail there hold up nothing else.
void BufferManager::TellOfChange(int32_t bufferID) const {
  RunLogged([&] { return fmt::format("a change of buff {}", bufferID); },
            [&] {
              const Stay stay(*this);
              if (owner->IsPlayer() && CombatLogicObjectPool::GetBufferData(bufferID)->clientUIShow)
                TellScripts(BufferNames::Instance().CSCALL_ON_BUFFER_CHANGE);
              if (stay) owner->skillManager->OnBufferChange(bufferID);
            });
}

template <class Filter> void BufferManager::RemoveAll(const Filter& filter) {
  Walk([&](const BufferSubject& buffer) {
    if (std::invoke(filter, buffer)) RemoveBuffer(buffer.bufferID());
    return true;
  });
}

// An end effect may clear buffs, too. New ones are refused until the outermost call is over.
template <class Filter> void BufferManager::Clear(const Filter& filter) {
  const Stay stay(*this);
  const bool wasClearing = std::exchange(isClearing, true);
  RemoveAll(filter);
  if (stay) isClearing = wasClearing;
}

void BufferManager::ClearBufferSubjects() {
  Clear([](const BufferSubject&) { return true; });
}
void BufferManager::ClearAllClientBuffers() { Clear(&BufferSubject::isClientBuff); }

void BufferManager::ClearAllServerBuffer() {
  const int32_t angel = global_params_helper::transform_buff();
  RemoveAll(
      [angel](const BufferSubject& buffer) { return !buffer.isClientBuff && buffer.bufferID() != angel; });
}

void BufferManager::RemoveBuffsOnDeath() {
  RemoveAll([](const BufferSubject& buffer) {
    return buffer.isClientBuff && buffer.bufferData().removeMode == BuffRemoveMode::DELETE_ON_DEATH;
  });
}

void BufferManager::ResetServerBuffList(const PbBuffList& buffList) {
  const Stay stay(*this);
  ClearBufferSubjects();
  for (const PbBuff& buffer : buffList.buffList) {
    if (!stay) return;
    AddBuffer(static_cast<int32_t>(buffer.buff_id), static_cast<float>(buffer.remain_tick),
              {.conditionCreate = false});
  }
}

// ---- What one sees ----

void BufferManager::ForShown(void (BufferSubject::*show)()) {
  const double realTime = Clock::RealTime();
  for (const auto& buffer : subjects) {
    if (!buffer->IsOver(realTime)) (*buffer.*show)();
  }
}

void BufferManager::PlayBuffFX() { ForShown(&BufferSubject::PlayBuffFX); }
void BufferManager::StopBuffFX() { ForShown(&BufferSubject::StopBuffFX); }
void BufferManager::PlaySpecialFX() { ForShown(&BufferSubject::PlaySpecialFX); }

// ---- What it tells ----

bool BufferManager::IsClientBuff(int32_t bufferID) const {
  const BufferSubject* const buffer = Find(bufferID);
  return buffer && buffer->isClientBuff;
}

std::vector<int32_t> BufferManager::GetCurBufferIDList() const {
  std::vector<int32_t> ids;
  for (const auto& buffer : subjects) ids.push_back(buffer->bufferID());
  return ids;
}

float BufferManager::GetBufferRemainTime(int32_t bufferID) const {
  const BufferSubject* const buffer = Find(bufferID);
  return buffer ? buffer->remainTime() : 0;
}
