#include "proto/actdata/equipment.h"

#include <algorithm>

namespace {
template <class T> T* FindByID(std::vector<T>& list, int32_t id) {
  const auto found = std::ranges::find(list, id, &T::ID);
  return found == list.end() ? nullptr : &*found;
}
}  // namespace

ACTDataEquipParticle* ACTDataEquipment::GetEquipParticleData(int32_t id) {
  return FindByID(ParticleList, id);
}

ACTDataEquipFlow* ACTDataEquipment::GetEquipFlowData(int32_t id) { return FindByID(FlowList, id); }
