#pragma once

#include <string>

#include "foundation/text/a10001.h"
#include "platform/picture/look.h"

namespace view {
// The shaders of photographs, and their values.
struct PhotographShaders : foundation::Names<PhotographShaders> {
  const std::string ScreenShotCopy = Text(100), ScreenShotDownsample = Text(103), ScreenShotBlur = Text(104);
  const std::string _Opaque = Text(102);         // at 1 the copy is solid
  const std::string _SampleOffsets = Text(106);  // x and y, from 0 to 1 over the whole picture
};

// The picture as it is, or solid.
platform::Look PhotographCopy(const platform::Draw& draw, const platform::Pass& pass);
// Each point is the mean of what lies around it at the offsets.
platform::Look PhotographShrink(const platform::Draw& draw, const platform::Pass& pass);
// Soft along the line of the offsets.
platform::Look PhotographBlur(const platform::Draw& draw, const platform::Pass& pass);
}  // namespace view
