#pragma once

#include "platform/picture/look.h"

namespace graphics {
// The skin, clothes and weapons of characters: a lit surface, to which its material may add
//
//   dyes       for what is painted in pure red, green or blue
//   highlight  as after a blow: all is so many times brighter
//   flow       a texture that runs over it
//   flashes    one or two gleams that go round it
//   rim        light where it turns away from who looks
platform::Look CharacterLook(const platform::Draw& draw, const platform::Pass& pass);
}  // namespace graphics
