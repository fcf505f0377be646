/*
 * Recognises the marks in a rich text and decodes its longer UTF-8 characters. `TakeMark` finds
 * the entry of `Marks` that begins at `rest`, lets its function apply the value to the look, and
 * returns the text that ends the mark. `rest` moves on only if the mark is accepted, so a broken
 * one is still there to be read as letters. A function may change the look before it returns
 * false, so the look of a refused mark must not be used.
 */
#include "platform/text/letter_reader.h"

#include <bit>
#include <charconv>

#include "platform/data/parse_integer.h"

namespace platform {
namespace {
using Text = std::string_view;

// What the functions of marks need of the reader. `linkId` is a reference, through which `SetLink`
// hands back its value.
struct Context {
  const KnownMarks& marks;
  float zoom;
  int32_t nextLink;
  Text& linkId;
};

constexpr int32_t LargestSize = 512;
constexpr float WidestRoom = 8;  // in heights

constexpr Text RoomBegin = "<quad name=", RoomClose = " />";

// What the mark of a room says: a text like "smile size=20 width=1".
struct Room {
  Text name, size, width;
};

std::optional<Room> ParseRoom(Text value) {
  constexpr Text SizeBegin = " size=", WidthBegin = " width=";
  // Searches from the end, so a name may itself contain spaces or " size=". In the example above,
  // the width begins at 13 and the size at 5.
  const size_t width = value.rfind(WidthBegin), size = value.substr(0, width).rfind(SizeBegin);
  if (width == value.npos || size == value.npos) return std::nullopt;
  return Room{value.substr(0, size), value.substr(size, width - size).substr(SizeBegin.size()),
              value.substr(width + WidthBegin.size())};
}

// What each mark does to the look of letters. False if its value is bad.
bool SetStyle(Text value, Letter& look, FontStyle style) {
  // Adds to the style so far, so bold within italic gives both.
  look.style = static_cast<FontStyle>(static_cast<int>(look.style) | static_cast<int>(style));
  // The beginnings of these marks lack the bracket, so whatever stands before it is the value:
  // "<bar>" has the value "ar" and is no mark.
  return value.empty();
}

bool SetBold(Text value, Letter& look, const Context&) { return SetStyle(value, look, FontStyle::Bold); }

bool SetItalic(Text value, Letter& look, const Context&) { return SetStyle(value, look, FontStyle::Italic); }

bool SetSize(Text value, Letter& look, const Context& context) {
  // A size that can't be read becomes 0 and is refused below. The limit applies to the size as
  // written, before the zoom.
  const int32_t size = ParseInteger<int32_t>(value).value_or(0);
  look.cell.height = static_cast<float>(size) * context.zoom;
  return size > 0 && size <= LargestSize;
}

bool SetRoom(Text value, Letter& look, const Context& context) {
  const std::optional<Room> room = ParseRoom(value);
  if (!room || !SetSize(room->size, look, context)) return false;
  float width = 0;
  const auto [end, error] = std::from_chars(room->width.begin(), room->width.end(), width);
  look.character = Letter::Blank;
  look.isRoom = true;
  // The width is a factor on the height, which `SetSize` has just set: size 20 and width 1.5 give
  // 30 at zoom 1.
  look.cell.width = look.cell.height * width;
  return end == room->width.end() && width > 0 && width <= WidestRoom;
}

bool SetColor(Text value, Letter& look, const Context&) {
  const bool hasAlpha = value.starts_with('#') && value.size() == Text("#RRGGBBAA").size();
  // Kept aside because parsing overwrites it. A colour changes the alpha only if it is written
  // with one.
  const float alpha = look.color.a;
  const bool isColor = Color::Parse(value, look.color);
  if (!hasAlpha) look.color.a = alpha;
  return isColor;
}

bool SetLink(Text id, Letter& look, const Context& context) {
  // Links don't nest.
  if (look.link >= 0) return false;
  look.link = context.nextLink;
  context.linkId = id;
  return true;
}

bool SetPicture(Text name, Letter& look, const Context& context) {
  look.picture = context.marks.pictures ? context.marks.pictures->Find(name) : nullptr;
  if (!look.picture) return false;
  const auto [width, height] = look.picture->cut.rect.Size();
  look.character = Letter::Picture;
  // Keeps the picture's proportions at the height of the letters: one of 40 by 20 is 28 wide at
  // height 14.
  look.cell.width = height > 0 ? look.cell.height * width / height : 0;
  // White, so that the colour of the text does not tint the picture; its alpha still counts.
  look.color = {1, 1, 1, look.color.a};
  return true;
}

// No beginning is the start of another, so at most one entry matches, and `TakeMark` can stop when
// that one fails. An empty end belongs to marks that stand for a letter themselves.
constexpr struct {
  Text begin;
  Text close;  // after the value
  Text end;
  bool isRich;
  bool (*apply)(Text value, Letter& look, const Context& context);
} Marks[] = {
    {"<b", ">", "</b>", false, SetBold},
    {"<i", ">", "</i>", false, SetItalic},
    {"<size=", ">", "</size>", false, SetSize},
    {"<color=", ">", "</color>", false, SetColor},
    {RoomBegin, RoomClose, "", false, SetRoom},
    {"<link=\"", "\">", "</link>", true, SetLink},
    {"<sprite name=\"", "\">", "", true, SetPicture},
};
}  // namespace

// The place must be that of a room's mark, since its beginning is skipped unchecked. The name is a
// view into the text.
Text LetterReader::GetRoomName(Text text, size_t place) {
  const Text value = text.substr(place + RoomBegin.size());
  const std::optional<Room> room = ParseRoom(value.substr(0, value.find(RoomClose)));
  return room ? room->name : "";
}

char32_t LetterReader::TakeLongCharacter() {
  const uint8_t first = rest.front();
  // The leading ones of the first byte are masked off, and each following byte adds six bits: C3
  // A9 gives 3, then 0xE9. It stops at a byte that doesn't continue the character, so a broken one
  // does not swallow the next.
  char32_t character = first & 0x7F >> std::countl_one(first);
  for (rest.remove_prefix(1); !rest.empty() && (rest.front() & 0xC0) == 0x80; rest.remove_prefix(1))
    character = character << 6 | (rest.front() & 0x3F);
  return character;
}

std::optional<Text> LetterReader::TakeMark(Letter& look) {
  for (const auto& [begin, close, end, isRich, apply] : Marks) {
    if (!rest.starts_with(begin) || (isRich && !marks.areRich)) continue;
    // Not beyond the next bracket, so that a text of nothing but beginnings is read in one go.
    const Text inside = rest.substr(begin.size(), rest.find('<', 1) - begin.size());
    const size_t length = inside.find(close);
    if (length == inside.npos || !apply(inside.substr(0, length), look, {marks, zoom, linkCount, linkId}))
      break;
    // For "<size=20>" these are 6, 2 and 1 bytes.
    rest.remove_prefix(begin.size() + length + close.size());
    return end;
  }
  return std::nullopt;
}
}  // namespace platform
