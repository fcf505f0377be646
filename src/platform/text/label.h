#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/render/font.h"
#include "platform/text/letter_reader.h"
#include "platform/ui/alignment.h"
#include "platform/ui/graphic.h"
#include "platform/ui/layout/layout_source.h"

namespace platform {
// Room that a text leaves for a picture which somebody else draws: <quad name=smile size=20 width=1 />.
struct PictureRoom {
  std::string name;
  size_t place;  // of its mark in the text
  Rect cell;     // in the plane of the label's rectangle
};

// Shows a text.
class Label : public Graphic, public LayoutSource {
 public:
  const std::string& GetText() const { return text; }
  void SetText(std::string_view value);
  // Whether marks such as <color=red>, <size=28>, <b> and <i> change the letters after them, or are letters
  // themselves, as broken ones always are. `LetterReader` tells the rules.
  bool ObeysMarks() const { return obeysMarks; }
  void SetObeysMarks(bool on) { ChangeShape(obeysMarks, on); }

  Ref<Font> GetFont() const { return font; }
  void SetFont(Ref<Font> value);
  int32_t GetFontSize() const { return fontSize; }
  void SetFontSize(int32_t value) { ChangeShape(fontSize, value); }
  FontStyle GetStyle() const { return style; }
  void SetStyle(FontStyle value) { ChangeShape(style, value); }
  // A factor on the height of a line.
  float GetLineSpacing() const { return lineSpacing; }
  void SetLineSpacing(float value) { ChangeShape(lineSpacing, value); }
  Alignment GetAlignment() const { return alignment; }
  void SetAlignment(Alignment value) { ChangeLook(alignment, value); }

  // Whether the text may leave the rectangle. Otherwise long lines are wrapped, and those that end below it
  // are cut off, but for the first.
  bool OverflowsWidth() const { return overflowsWidth; }
  void SetOverflowsWidth(bool on) { ChangeShape(overflowsWidth, on); }
  bool OverflowsHeight() const { return overflowsHeight; }
  void SetOverflowsHeight(bool on) { ChangeShape(overflowsHeight, on); }
  // Whether it is drawn as large as it fits in whole words, with the sizes of marks in proportion. It is
  // measured at its font size all the same.
  bool IsBestFit() const { return bestFit; }
  void SetBestFit(bool on) { ChangeLook(bestFit, on); }

  // The width of its longest line as written, and the height of all lines as they are wrapped in the
  // rectangle. A line is as high as its largest letter asks, and an empty text is one line high.
  Vector2 GetPreferredSize() const;
  LayoutSize MeasureLayout(LayoutAxis axis) override {
    return {.preferred = GetPreferredSize().*PartOf(axis)};
  }
  // All letters that show, in the same lines, from the top. The letters of a line stand on one height.
  std::vector<Letter> PlaceLetters() const;
  // The rooms for pictures among these letters.
  std::vector<PictureRoom> FindRooms() const;

 protected:
  // A quad for each of these letters, in the same order.
  Geometry MakeShape() const override;
  virtual KnownMarks GetKnownMarks() const { return {obeysMarks}; }

 private:
  struct Extent;

  LetterReader MakeReader(float size) const;
  Letter GetLook(float size) const;
  Extent Measure(float size, float room) const;
  // Of lines whose font sizes have this sum.
  float GetHeight(float sizes) const;
  float GetDrawnSize() const;

  std::string text;
  Ref<Font> font;
  int32_t fontSize = 14;
  FontStyle style = FontStyle::Normal;
  float lineSpacing = 1;
  Alignment alignment = Alignment::TopLeft;
  bool overflowsWidth = false;
  bool overflowsHeight = false;
  bool bestFit = false;
  bool obeysMarks = true;
};
}  // namespace platform
