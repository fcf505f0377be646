/*
 * Turns the text lines of a node's shape into `ShapeLine`s. ReadShape goes through them in order:
 * ReadLine splits a plain line into phrases, a word with the numbers after it, which ReadPhrase
 * checks with Takes and stores, while a line that starts with "like " is replaced by the lines of
 * another node, found through `nodes`. Colours come from one shared palette, so UsePalette has to
 * run before a line that names a colour is read. An error in a line passes through WithPlace,
 * which puts the quoted line in front.
 */
#include "tools/content_builder/shape_line.h"

#include <algorithm>
#include <map>
#include <string_view>
#include <utility>

#include "foundation/text/text_utils.h"
#include "platform/core/singleton.h"
#include "platform/data/json.h"
#include "tools/content_builder/line_words.h"

namespace builder {
namespace {
using namespace platform;

constexpr std::string_view Like = "like ";

// `std::less<>` lets Takes and PaletteColor search with a `string_view`, without building a
// string.
struct Palette {
  std::map<std::string, Color, std::less<>> colors;
};

// How many numbers a word takes: one count or the other. A lathe takes any number of pairs.
struct Word {
  std::string_view name;
  // "turn" takes 1 or 3 numbers, so 2 of them raise an error.
  size_t few, many;
};
constexpr Word Words[] = {{"at", 3, 3}, {"turn", 1, 3}, {"box", 3, 4}, {"ball", 3, 3}, {"cone", 3, 4}};

std::string Quoted(const std::string& text) { return '"' + text + '"'; }

// False for a word that shapes don't know. Raises if it takes another count of numbers.
bool Takes(std::string_view word, size_t count) {
  const auto* known = std::ranges::find(Words, word, &Word::name);
  const bool isColor = Singleton<Palette>().colors.contains(word);
  if (known == std::end(Words) && !isColor && word != "lathe") return false;
  // A lathe needs at least two pairs: 4 numbers fit, 5 don't. `known` is read only in the last
  // case, where the return above has ruled out the end of the table.
  const bool fits = word == "lathe" ? count >= 4 && count % 2 == 0
                    : isColor       ? count == 0
                                    : count == known->few || count == known->many;
  if (!fits) throw Error("\"{}\" does not take {} numbers", word, count);
  return true;
}

// Takes has checked the count before a number is indexed here. An unknown word becomes a bone only
// at the start and without numbers, so a bone can't bear the name of a palette colour.
void ReadPhrase(std::string_view word, std::vector<float> numbers, bool isFirst, ShapeLine& line) {
  if (!Takes(word, numbers.size())) {
    if (!isFirst || !numbers.empty()) throw Error("\"{}\" is neither a word of shapes nor a colour", word);
    line.bone = word;
  } else if (word == "at") {
    line.position = {numbers[0], numbers[1], numbers[2]};
  } else if (word == "turn") {
    // Missing angles become 0: "turn 90" gives 90, 0, 0.
    numbers.resize(3);
    line.angles = {numbers[0], numbers[1], numbers[2]};
  } else if (numbers.empty() && !line.color) {
    line.color = PaletteColor(word);
  } else if (!numbers.empty() && line.solid.empty()) {
    line.solid = word;
    line.sizes = std::move(numbers);
  } else {
    throw Error("{} is too much: a line has one solid and one colour", word);
  }
}

ShapeLine ReadLine(const std::string& text) {
  LineWords words(text, {"on", "at", "turn"});
  ShapeLine line;
  for (bool isFirst = true; !words.AreTaken(); isFirst = false) {
    const std::string_view word = words.Take();
    if (word == "on") {
      if (words.AreTaken()) throw Error("no bone stands after \"on\"");
      line.on = words.Take();
    } else {
      ReadPhrase(word, words.TakeNumbers(), isFirst, line);
    }
  }
  // Both or neither: "ball 1 1 1" without a colour fails, and so does "white" alone.
  if (line.solid.empty() != !line.color) throw Error("a line needs a solid and a colour");
  if (line.solid.empty() && line.bone.empty()) throw Error("a line needs a solid or a bone");
  return line;
}

std::vector<std::string> TextsOf(const Map& node) {
  const Value* shape = node.Find("shape");
  if (!shape) throw Error("there is no shape");
  std::vector<std::string> texts;
  for (const Value& text : shape->As<List>()) texts.push_back(text.As<std::string>());
  return texts;
}

// Reads the line, or those that it stands for.
void AddLines(const std::string& text, const Nodes& nodes, int depth, std::vector<ShapeLine>& lines) {
  if (!text.starts_with(Like)) {
    const std::string place = Quoted(text);
    lines.push_back(WithPlace(place, [&] { return ReadLine(text); }));
    lines.back().place = place;
    return;
  }
  if (!nodes) throw Error("only assets can be like each other");
  // `depth` counts the likes passed so far. Twenty in a row still work and the next one raises,
  // which ends a circle.
  if (depth == DeepestLikeness) throw Error("a shape can't be like itself");
  for (const std::string& other : TextsOf(nodes(text.substr(Like.size()))))
    AddLines(other, nodes, depth + 1, lines);
}
}  // namespace

void UsePalette(const std::string& json) {
  auto& colors = Singleton<Palette>().colors;
  colors.clear();
  for (const auto& [name, text] : ParseJson(json).As<Map>()) {
    if (!Color::Parse(text.As<std::string>(), colors[name])) throw Error("{} is no colour", name);
  }
}

Color PaletteColor(std::string_view name) {
  const auto& colors = Singleton<Palette>().colors;
  const auto color = colors.find(name);
  if (color == colors.end()) throw Error("\"{}\" is no colour of the palette", name);
  return color->second;
}

void CheckShape(const Map& node) {
  for (const std::string& text : TextsOf(node)) {
    // There are no nodes here to look up a "like" line, so it is skipped. Of the others only the
    // errors count; the result is dropped.
    if (!text.starts_with(Like)) WithPlace(Quoted(text), [&] { ReadLine(text); });
  }
}

std::vector<ShapeLine> ReadShape(const Map& node, const Nodes& nodes) {
  std::vector<ShapeLine> lines;
  for (const std::string& text : TextsOf(node)) {
    if (!text.starts_with(Like)) {
      // AddLines already names a plain line in its errors; WithPlace here would name it twice.
      AddLines(text, nodes, 0, lines);
      continue;
    }
    const size_t first = lines.size();
    WithPlace(Quoted(text), [&] { AddLines(text, nodes, 0, lines); });
    // Only lines that this "like" has added get its text in front. In a longer chain the likes in
    // between are not named.
    for (size_t i = first; i < lines.size(); ++i) lines[i].place = Quoted(text) + ": " + lines[i].place;
  }
  return lines;
}

// A solid that hangs on a bone counts too, even if no line names a bone of its own.
bool HaveBones(const std::vector<ShapeLine>& lines) {
  return std::ranges::any_of(lines,
                             [](const ShapeLine& line) { return !line.bone.empty() || !line.on.empty(); });
}

std::string MirroredName(const std::string& bone) { return foundation::ReplaceAll(bone, "_left", "_right"); }
}  // namespace builder
