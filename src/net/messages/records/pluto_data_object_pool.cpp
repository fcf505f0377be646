#include "net/messages/records/pluto_data_object_pool.h"

#include <concepts>
#include <cstdint>
#include <utility>
#include <vector>

#include "net/messages/records/attached_info.h"
#include "platform/core/singleton.h"

namespace {
template <class T> struct FreeObjects : std::vector<std::unique_ptr<T>> {
  static constexpr size_t Limit =
      std::same_as<T, EntityPropertyValue> ? PlutoDataObjectPool::Max_Num : SIZE_MAX;
};
}  // namespace

template <class T> net::Pooled<T> PlutoDataObjectPool::Get() {
  auto& free = platform::Singleton<FreeObjects<T>>();
  if (free.empty()) return net::Pooled<T>(new T());
  net::Pooled<T> object(free.back().release());
  free.pop_back();
  return object;
}

template <class T> void net::ReturnToPool<T>::operator()(T* object) const {
  std::unique_ptr<T> owned(object);
  auto* free = platform::SingletonIfMade<FreeObjects<T>>();
  if (!free || free->size() >= FreeObjects<T>::Limit) return;
  owned->ClearData();
  free->push_back(std::move(owned));
}

template net::Pooled<AttachedInfo> PlutoDataObjectPool::Get();
template net::Pooled<CellAttachedInfo> PlutoDataObjectPool::Get();
template net::Pooled<BaseAttachedInfo> PlutoDataObjectPool::Get();
template net::Pooled<EntityPropertyValue> PlutoDataObjectPool::Get();

template struct net::ReturnToPool<AttachedInfo>;
template struct net::ReturnToPool<CellAttachedInfo>;
template struct net::ReturnToPool<BaseAttachedInfo>;
template struct net::ReturnToPool<EntityPropertyValue>;
