/*
 * Looks up particles and flows by ID: the first match in list order wins, the result points into
 * the weapon's own list, and no match gives `nullptr`.
 */
#include "proto/actdata/equipment.h"

#include <gmock/gmock.h>

namespace {
TEST(EquipmentTest, FindsTheFirstParticlesAndFlowOfAnID) {
  ACTDataEquipment weapon{.ParticleList = {{.ID = 4}, {.ID = 3}, {.ID = 3}},
                          .FlowList = {{.ID = 3}, {.ID = 5}, {.ID = 3}}};

  EXPECT_EQ(weapon.GetEquipParticleData(3), &weapon.ParticleList[1]);
  EXPECT_EQ(weapon.GetEquipParticleData(5), nullptr);
  EXPECT_EQ(weapon.GetEquipFlowData(3), &weapon.FlowList[0]);
  EXPECT_EQ(weapon.GetEquipFlowData(4), nullptr);
  EXPECT_EQ(ACTDataEquipment().GetEquipParticleData(0), nullptr);
}
}  // namespace
