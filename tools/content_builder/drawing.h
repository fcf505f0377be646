#pragma once

#include <string>
#include <vector>

#include "platform/render/pixels.h"

// A sprite of the interface may be drawn: by lines, each a figure with its place and its colours. A later one
// lies over those before.
//
//   {"width": 48, "height": 48, "drawing": ["disc 40 40 gold bark edge 3",
//                                           "line 5 -10 0 -2 -8 11 8 white"]}
//
//   box, disc   a figure of that width and height in pixels; a third number rounds the corners of a box
//   area        a figure with corners: the x and y of each, one after the other
//   curve       likewise, but its side runs smoothly through these points
//   line        its breadth, and then the x and y of each point from which it leads to the next
//   stroke      likewise, but it runs smoothly through these points
//   text        a word in quotes, in letters of that size: "text 40 'Miss' white edge 3". A second number
//               makes their strokes broader on both sides
//   at          its place: so far to the right of the picture's middle, and so far up
//   turn        its angle, to the left
//   mirrored    it is there twice, with left for right
//   edge        a black line around it, so broad
//   rim         only its rim, so broad
//   soft        its colour fades toward its rim, over so many pixels
//   clear       how much of what lies below shines through, from 0 to 1
//   a colour    one of the palette. A second one is that of its foot
namespace builder {
// Raises for a line that it can't read, and quotes it.
platform::Pixels Draw(int width, int height, const std::vector<std::string>& drawing);
}  // namespace builder
