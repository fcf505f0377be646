#include "combat/data/combat_logic_object_pool.h"

#include <concepts>

#include "combat/action/skill_action.h"
#include "combat/action/skill_action_server.h"
#include "combat/buff/buffer_data.h"
#include "combat/buff/buffer_subject.h"
#include "combat/data/object_queue.h"
#include "combat/data/record_cache.h"
#include "combat/skill/skill_data.h"
#include "combat/skill/skill_subject.h"
#include "combat/skill/skill_subject_server.h"
#include "combat/spawn/throw_object_data.h"
#include "combat/spawn/trap_data.h"
#include "foundation/log/logger_helper.h"
#include "platform/core/singleton.h"

using platform::Singleton;

// ---- Records ----

namespace {
template <class Record> std::shared_ptr<Record> GetReadable(std::string_view name, int32_t id) try {
  return Singleton<RecordCache<Record>>().Get(id);
} catch (const std::exception& error) {
  LoggerHelper::Error("{0} init error:{1}", name, id);
  LoggerHelper::Error(error.what());
  return nullptr;
}
}  // namespace

std::shared_ptr<SkillData> CombatLogicObjectPool::GetSkillData(int32_t skillID) {
  return Singleton<RecordCache<SkillData>>().Get(skillID);
}

std::shared_ptr<SkillActionData> CombatLogicObjectPool::GetSkillActionData(int32_t actionID) {
  return GetReadable<SkillActionData>("SkillActionData", actionID);
}
std::shared_ptr<ThrowObjectData> CombatLogicObjectPool::GetThrowObjectData(int32_t throwObjectID) {
  return GetReadable<ThrowObjectData>("ThrowObjectData", throwObjectID);
}
std::shared_ptr<TrapData> CombatLogicObjectPool::GetTrapObjectData(int32_t trapID) {
  return GetReadable<TrapData>("TrapData", trapID);
}

std::shared_ptr<BufferData> CombatLogicObjectPool::GetBufferData(int32_t bufferID) {
  return Singleton<RecordCache<BufferData>>().Get(bufferID);
}

void CombatLogicObjectPool::ClearAllData() {
  Singleton<RecordCache<SkillData>>().Clear();
  Singleton<RecordCache<SkillActionData>>().Clear();
  Singleton<RecordCache<ThrowObjectData>>().Clear();
  Singleton<RecordCache<TrapData>>().Clear();
  Singleton<RecordCache<BufferData>>().Clear();
}

// ---- Objects ----

namespace {
// An object of that kind with this record.
template <class T, class Record, class... More>
std::unique_ptr<T> Take(std::shared_ptr<Record> record, More... more) {
  std::unique_ptr<T> object = Singleton<ObjectQueue<T>>().Take();
  object->Reset(std::move(record), more...);
  return object;
}
template <class T> std::unique_ptr<T> TakeCast(int32_t skillID, SkillSlot slot) {
  std::shared_ptr<SkillData> skill = CombatLogicObjectPool::GetSkillData(skillID);
  return skill->IsKnown() ? Take<T>(std::move(skill), slot) : nullptr;
}
template <class T> std::unique_ptr<T> TakeAction(int32_t actionID) {
  std::shared_ptr<SkillActionData> action = CombatLogicObjectPool::GetSkillActionData(actionID);
  return action && action->IsKnown() ? Take<T>(std::move(action)) : nullptr;
}
}  // namespace

std::unique_ptr<SkillSubject> CombatLogicObjectPool::CreateSkillSubject(int32_t skillID, SkillSlot slot) {
  return TakeCast<SkillSubject>(skillID, slot);
}

std::unique_ptr<SkillSubjectServer> CombatLogicObjectPool::CreateSkillSubjectServer(int32_t skillID,
                                                                                    SkillSlot slot) {
  return TakeCast<SkillSubjectServer>(skillID, slot);
}

std::unique_ptr<SkillAction> CombatLogicObjectPool::CreateSkillAction(int32_t actionID) {
  return TakeAction<SkillAction>(actionID);
}

std::unique_ptr<SkillActionServer> CombatLogicObjectPool::CreateSkillActionServer(int32_t actionID) {
  return TakeAction<SkillActionServer>(actionID);
}

std::unique_ptr<BufferSubject> CombatLogicObjectPool::CreateBufferSubject(int32_t bufferID) {
  return Take<BufferSubject>(GetBufferData(bufferID));
}

template <class T> void CombatLogicObjectPool::Release(std::unique_ptr<T> object) {
  if constexpr (std::derived_from<T, SkillActionBase>) object->Clear();
  Singleton<ObjectQueue<T>>().GiveBack(std::move(object));
}
template void CombatLogicObjectPool::Release(std::unique_ptr<SkillSubject>);
template void CombatLogicObjectPool::Release(std::unique_ptr<SkillSubjectServer>);
template void CombatLogicObjectPool::Release(std::unique_ptr<SkillAction>);
template void CombatLogicObjectPool::Release(std::unique_ptr<SkillActionServer>);
template void CombatLogicObjectPool::Release(std::unique_ptr<BufferSubject>);
