#pragma once

#include <string>

#include "foundation/text/a10001.h"

// The assets that show ranges, warnings and targets of fights.
struct PathUtils : foundation::Names<PathUtils> {
  const std::string SphereRangePath = Text(20007);
  const std::string SectorRangePath = Text(20008);
  const std::string RectangleRangePath = Text(20009);
  const std::string CylinderRangePath = Text(20010);
  const std::string PickupCirclePath = Text(20011);
  const std::string EarlyWarningCirclePath = Text(20012);
  const std::string EarlyWarningSpotRadiusPath = Text(20013);
  const std::string EarlyWarningStraightPath = Text(20014);
  const std::string GuidArrowPath = Text(20015);
  const std::string UIFlowLightPath = Text(20016);
};
