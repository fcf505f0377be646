#pragma once

#include <memory>
#include <string>

#include "platform/math/matrix.h"
#include "platform/picture/typeface.h"

namespace platform {
// What pictures show of a label's text.
struct Writing {
  Pixels ink;
  Rect place;  // in the plane of the label's rectangle
};

// Where a picture shows the world.
struct PictureView {
  Matrix toView;  // from the world
  Rect area;      // which the view fills, in pixels of the picture
};

// Writes the letters of pictures, in one font for all labels.
class Pen {
 public:
  // If the font is missing or damaged, the log says so once, and all letters become bars.
  explicit Pen(const std::string& fontFile = Typeface::SystemFile);

  // What the picture shows of the label, as fine as that is. No pixels if it shows nothing.
  Writing Write(const Label& label, const PictureView& view);

 private:
  // The size of the font and the cell count in pixels.
  void Write(char32_t character, FontStyle style, Vector2 size, Rect cell, Color color, Pixels& ink);
  void GiveUp();

  const std::string fontFile;
  std::unique_ptr<Typeface> font;  // none if it is of no use
};
}  // namespace platform
