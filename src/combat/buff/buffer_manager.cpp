#include "combat/buff/buffer_manager.h"

#include <algorithm>
#include <cmath>
#include <ranges>
#include <utility>

#include "combat/buff/buffer_data.h"
#include "combat/buff/buffer_subject.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/skill/skill_manager.h"
#include "config/lookups/global_params_helper.h"
#include "config/lookups/units.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "platform/core/engine_log.h"
#include "platform/core/singleton.h"
#include "platform/math/scalar.h"
#include "proto/messages/buff_messages.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace {
constexpr int32_t UpdateName = 11042;

bool Contains(const BufferData::Ids& list, int32_t id) { return std::ranges::find(list, id) != list.end(); }

// How many adds are under way, each by an effect of the one before it.
struct AddDepth {
  static constexpr int Most = 16;
  int depth = 0;
};

class DeeperAdd {
 public:
  DeeperAdd() { ++now.depth; }
  ~DeeperAdd() { --now.depth; }
  DeeperAdd(const DeeperAdd&) = delete;
  DeeperAdd& operator=(const DeeperAdd&) = delete;
  bool IsTooDeep() const { return now.depth > AddDepth::Most; }

 private:
  AddDepth& now = Singleton<AddDepth>();
};
}  // namespace

BufferManager::BufferManager() = default;
BufferManager::~BufferManager() = default;

void BufferManager::SetOwner(EntityCreature& creature) {
  PooledManager::SetOwner(creature);
  StartLooping(a10001::GetString(UpdateName));
}

void BufferManager::Release() {
  for (auto& [id, buffer] : std::exchange(subjects, {})) {
    buffer->Drop();
    CombatLogicObjectPool::ReleaseBufferSubject(std::move(buffer));
  }
  ids.clear();
  isClearing = false;
  PooledManager::Release();
}

BufferSubject* BufferManager::Find(int32_t bufferID) const {
  const auto found = subjects.find(bufferID);
  return found == subjects.end() ? nullptr : found->second.get();
}

template <class Visit> void BufferManager::Walk(const Visit& visit) {
  const Stay stay(*this);
  for (const int32_t id : std::vector(ids) | std::views::reverse) {
    BufferSubject* const buffer = Find(id);
    if (buffer && !visit(*buffer)) return;
    if (!stay) return;
  }
}

// ---- In each frame ----

// A buff that has run out stays until all were stepped. If it has been added anew by then, it is another one.
void BufferManager::Update() {
  const Stay stay(*this);
  stepping.assign(ids.rbegin(), ids.rend());
  over.clear();
  for (const int32_t id : stepping) {
    BufferSubject* const buffer = Find(id);
    if (buffer && !buffer->Update()) over.push_back(id);
    if (!stay) return;
  }
  for (const int32_t id : over) {
    const BufferSubject* const buffer = Find(id);
    if (buffer && !buffer->IsPlaying()) RemoveBuffer(id);
    if (!stay) return;
  }
}

// ---- One comes ----

bool BufferManager::AddBuffer(int32_t bufferID, float duration, const BufferSource& source) {
  if (duration == Remove) {
    RemoveBuffer(bufferID);
    return false;
  }
  const DeeperAdd deeper;
  if (deeper.IsTooDeep()) {
    LoggerHelper::Error("buff {0}: buffs that add buffs have no end", bufferID);
    return false;
  }
  try {
    return Add(*CombatLogicObjectPool::GetBufferData(bufferID), duration, source);
  } catch (const std::exception& error) {
    LoggerHelper::Error("{0}", error.what());
    return false;
  }
}

// Each step may run end effects.
bool BufferManager::Add(const BufferData& data, float duration, const BufferSource& source) {
  const Stay stay(*this);
  const int32_t id = data.buffID;
  if (!CanAddBuffer(data) || !stay) return false;
  CheckReplaceBuffer(data);
  if (!stay || (source.conditionCreate && !CreateBuffersByCondition(data, duration)) || !stay) return false;
  if (!TryRemoveOldBuffer(id, source.isClient) || !stay || isClearing) return false;

  BufferSubject& buffer = *subjects.emplace(id, CombatLogicObjectPool::CreateBufferSubject(id)).first->second;
  ids.push_back(id);
  buffer.isClientBuff = source.isClient;
  buffer.canReplaceByServer = source.canReplaceByServer;
  buffer.SetOwner(*owner);
  buffer.Start(duration);
  if (stay) TellSkills(id, true);
  return true;
}

// Those of its group that aren't above it go, even if another one then refuses it.
bool BufferManager::CanAddBuffer(const BufferData& data) {
  if (isClearing || std::ranges::any_of(data.excludeBuffs, [this](int32_t id) { return Find(id); }))
    return false;
  bool canAdd = true;
  Walk([&](const BufferSubject& present) {
    const BufferData& its = present.bufferData();
    const bool isRival = its.group != 0 && its.group == data.group;
    canAdd = !Contains(data.excludeBuffsGroup, its.group) && !(isRival && data.groupLevel < its.groupLevel);
    if (canAdd && isRival) RemoveBuffer(its.buffID);
    return canAdd;
  });
  return canAdd;
}

void BufferManager::CheckReplaceBuffer(const BufferData& data) {
  Walk([&](const BufferSubject& present) {
    const BufferData& its = present.bufferData();
    if (Contains(data.replaceBuffs, its.buffID) || Contains(data.replaceBuffsGroup, its.group))
      RemoveBuffer(its.buffID);
    return true;
  });
}

namespace {
// Of the buff that comes into being, in milliseconds.
int32_t DurationByRule(int32_t timeMode, const BufferSubject& condition, float duration) {
  enum { RestInSeconds = 2, DelayAndRest, OfNewOne, RestAndNewOne };
  const double rest = condition.remainTime() * config::MsPerSecond;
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

// False if the new one is used up by that.
bool BufferManager::CreateBuffersByCondition(const BufferData& data, float duration) {
  enum { ReplaceBoth = 1, ReplaceCondition, ReplaceNewOne };
  if (data.conditionBuffsMap.IsEmpty()) return true;
  bool isLeft = true;
  std::vector<int32_t> used;
  OrderedMap<int32_t, int32_t> created;  // with their durations
  Walk([&](const BufferSubject& present) {
    const BufferCreateData* const rule = data.conditionBuffsMap.Find(present.bufferID());
    if (!rule) return true;
    const int32_t mode = rule->createRemoveMode;
    if (mode == ReplaceBoth || mode == ReplaceCondition) used.push_back(present.bufferID());
    if (mode == ReplaceBoth || mode == ReplaceNewOne) isLeft = false;
    created.Set(rule->bufferID, DurationByRule(rule->createTimeMode, present, duration));
    return true;
  });

  const Stay stay(*this);
  for (const int32_t id : used) {
    if (stay) RemoveBuffer(id);
  }
  for (const auto& [id, time] : created) {
    if (stay) AddBuffer(id, static_cast<float>(time), {.isClient = true, .conditionCreate = false});
  }
  return isLeft;
}

// An end effect may have brought the old one back: then that stays.
bool BufferManager::TryRemoveOldBuffer(int32_t bufferID, bool isClient) {
  const BufferSubject* const old = Find(bufferID);
  if (!old) return true;
  if (!old->canReplaceByServer && !isClient) return false;
  RemoveBuffer(bufferID);
  return !Find(bufferID);
}

// ---- One goes ----

void BufferManager::RemoveBuffer(int32_t bufferID) {
  auto buffer = subjects.extract(bufferID);
  if (!buffer) return;
  std::erase(ids, bufferID);
  const Stay stay(*this);
  buffer.mapped()->End();
  CombatLogicObjectPool::ReleaseBufferSubject(std::move(buffer.mapped()));
  if (stay) TellSkills(bufferID, false);
}

// The skills on the screen may change with it. A script that fails there holds up nothing else.
void BufferManager::TellSkills(int32_t bufferID, bool isAdded) const {
  RunLogged([&] { return fmt::format("the skills with buff {}", bufferID); },
            [&] { owner->skillManager->OnBufferChange(bufferID, isAdded); });
}

template <class Filter> void BufferManager::RemoveAll(const Filter& filter) {
  Walk([&](const BufferSubject& buffer) {
    if (filter(buffer)) RemoveBuffer(buffer.bufferID());
    return true;
  });
}

void BufferManager::ClearBufferSubjects() {
  const Stay stay(*this);
  isClearing = true;
  RemoveAll([](const BufferSubject&) { return true; });
  if (stay) isClearing = false;
}

void BufferManager::ClearAllClientBuffers() {
  const Stay stay(*this);
  isClearing = true;
  RemoveAll([](const BufferSubject& buffer) { return buffer.isClientBuff; });
  if (stay) isClearing = false;
}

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
  for (const int32_t id : ids) {
    BufferSubject& buffer = *Find(id);
    if (!buffer.IsOver()) (buffer.*show)();
  }
}

void BufferManager::OnActorLoaded() { ForShown(&BufferSubject::PlayBuffFX); }
void BufferManager::OnActorBeDestroyed() { ForShown(&BufferSubject::StopBuffFX); }
void BufferManager::PlaySpecialFX() { ForShown(&BufferSubject::PlaySpecialFX); }

// ---- What it tells ----

bool BufferManager::IsClientBuff(int32_t bufferID) const {
  const BufferSubject* const buffer = Find(bufferID);
  return buffer && buffer->isClientBuff;
}

float BufferManager::GetBufferRemainTime(int32_t bufferID) const {
  const BufferSubject* const buffer = Find(bufferID);
  return buffer ? static_cast<float>(buffer->remainTime()) : 0;
}
