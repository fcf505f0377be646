#pragma once

#include <string>

#include "platform/data/value.h"

namespace builder {
// The JPEG file of a loading picture. Its description names the size, and what differs from one to the next:
//   {"width": 1280, "height": 720, "title": "The camp at dusk", "seed": 1,
//    "sky": "#1c2540", "haze": "#b9826a", "ground": "#10141f", "camp": true}
std::string DrawPicture(const std::string& description);
// The same as a PNG file.
std::string DrawPngPicture(const std::string& description);

// The PNG file of a logo: a drawing, as drawing.h tells, with the name of the game in gold on its lower part.
//   {"width": 640, "height": 320, "title": "The Camp at Dusk", "drawing": ["box 600 90 16 bark brown"]}
std::string DrawLogo(const std::string& description);

// A PNG file for a surface, in one colour of the palette, or white if it is left out:
//   {"width": 64, "height": 64, "color": "tan"}
// Another colour lies on it in soft patches, if it is named. The grain says how many of them fit along a
// side. The picture goes on without a seam where it is laid beside itself:
//   {"width": 128, "height": 128, "color": "grass", "patches": "moss", "grain": 8}
// Or it is drawn by lines, as drawing.h tells:
//   {"width": 128, "height": 64, "drawing": ["disc 20 20 gold"]}
std::string DrawTexture(const platform::Map& description);
}  // namespace builder
