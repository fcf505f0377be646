#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/render/pixels.h"
#include "platform/text/label.h"

struct FT_FaceRec_;
struct FT_LibraryRec_;

namespace platform {
// An open font, and the letter that it drew last.
class Typeface {
 public:
  enum class Widths { Own, Even };  // of its letters

  // The one with which all pictures are written. It is a package of its own, and may be missing.
  static constexpr const char* SystemFile = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";

  // Null if the file is missing or damaged.
  static std::unique_ptr<Typeface> Open(const std::string& file, Widths widths);
  ~Typeface();
  Typeface(const Typeface&) = delete;
  Typeface& operator=(const Typeface&) = delete;

  // Draws a letter; all sizes are in pixels. Without a width the letter takes its own; else it stands in the
  // middle of that, and is squeezed if it is wider. Gives the width that it takes, and nothing if it cannot
  // be drawn.
  std::optional<float> Draw(char32_t letter, FontStyle style, Vector2 size, std::optional<float> width = {});
  // Prints the letter over what is there. What lies outside is left out.
  void Print(int x, int baseline, Color color, Pixels& ink) const;

  using Rims = std::vector<std::vector<Vector2>>;
  // Adds the rims of a letter's parts and holes, for whoever draws it by himself. `left` is where it begins
  // on its baseline. Gives the width that it takes; 0 if it can't be drawn.
  float Outline(char32_t letter, float size, float left, Rims& rims);

 private:
  Typeface() = default;

  FT_LibraryRec_* library = nullptr;
  FT_FaceRec_* face = nullptr;
};
}  // namespace platform
