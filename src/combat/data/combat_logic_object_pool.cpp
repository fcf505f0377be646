#include "combat/data/combat_logic_object_pool.h"

#include "combat/buff/buffer_data.h"
#include "combat/buff/buffer_subject.h"
#include "combat/data/object_queue.h"
#include "combat/data/record_cache.h"
#include "platform/core/singleton.h"

using platform::Singleton;

std::shared_ptr<BufferData> CombatLogicObjectPool::GetBufferData(int32_t bufferID) {
  return Singleton<RecordCache<BufferData>>().Get(bufferID);
}

std::unique_ptr<BufferSubject> CombatLogicObjectPool::CreateBufferSubject(int32_t bufferID) {
  std::shared_ptr<BufferData> data = GetBufferData(bufferID);
  std::unique_ptr<BufferSubject> buffer = Singleton<ObjectQueue<BufferSubject>>().Take();
  buffer->Reset(std::move(data));
  return buffer;
}

void CombatLogicObjectPool::ReleaseBufferSubject(std::unique_ptr<BufferSubject> buffer) {
  Singleton<ObjectQueue<BufferSubject>>().GiveBack(std::move(buffer));
}

void CombatLogicObjectPool::ClearAllData() { Singleton<RecordCache<BufferData>>().Clear(); }
