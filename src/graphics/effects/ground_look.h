#pragma once

#include "platform/picture/look.h"

namespace graphics {
// The marks on the ground, each on a flat mesh that is a little larger than the mark: an edge as thick as its
// material tells, and a paler inside. As warnings lay them:
//
//   circle       in x and y, around its object, whose scale is its width
//   rectangle    likewise, and from its object toward -y
//   sector       in x and z, toward +z. Only the scale of z tells its length
//   opening one  likewise, as its parameters tell
platform::Look GroundCircle(const platform::Draw& draw, const platform::Pass& pass);
platform::Look GroundRectangle(const platform::Draw& draw, const platform::Pass& pass);
platform::Look GroundSector(const platform::Draw& draw, const platform::Pass& pass);
platform::Look GroundOpeningSector(const platform::Draw& draw, const platform::Pass& pass);
// A round one in x and y that fades toward its rim, such as the shadow of who has no other.
platform::Look SoftSpot(const platform::Draw& draw, const platform::Pass& pass);
}  // namespace graphics
