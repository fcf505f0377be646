#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/math/matrix.h"
#include "platform/picture/typeface.h"

namespace platform {
// What pictures show of a label's text.
struct Writing {
  Pixels ink;
  Rect place;  // in the plane of the label's rectangle
  // Those among the letters, which have no ink. One with a rim comes several times.
  std::vector<Letter> pictures;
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

  // What the picture shows of the label, as fine as that is. No pixels if it shows no letter.
  Writing Write(const Label& label, const PictureView& view);

 private:
  // The size of the font counts in pixels, and so does the letter's cell.
  void Write(const Letter& letter, Vector2 size, Pixels& ink);
  void GiveUp();

  const std::string fontFile;
  std::unique_ptr<Typeface> font;  // none if it is of no use
};
}  // namespace platform
