/*
 * Finds an equipment's parts by a linear search for their `ID`; the pointers lead into its lists
 * and last only while those stay unchanged.
 */
#include "proto/actdata/equipment.h"

#include <algorithm>

namespace {
auto* FindByID(auto& list, int32_t id) {
  const auto found = std::ranges::find(list, id, [](const auto& entry) { return entry.ID; });
  return found == list.end() ? nullptr : &*found;
}
}  // namespace

const ACTDataEquipParticle* ACTDataEquipment::GetEquipParticleData(int32_t id) const {
  return FindByID(ParticleList, id);
}

const ACTDataEquipFlow* ACTDataEquipment::GetEquipFlowData(int32_t id) const {
  return FindByID(FlowList, id);
}
