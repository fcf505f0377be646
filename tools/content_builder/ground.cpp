/*
 * Translates a drawn map into a binary grid: width, height and origin as four numbers of two
 * bytes, and then one byte for each square. GridFile does this for both public functions, which
 * differ only in the byte they choose for a kind of ground. The whole drawing is checked before
 * the first square is written.
 */
#include "tools/content_builder/ground.h"

#include <algorithm>
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "foundation/text/number_text.h"
#include "foundation/text/one_line.h"
#include "foundation/text/text_utils.h"
#include "platform/core/error.h"
#include "scene/path/block_type.h"

namespace builder {
namespace {
using foundation::Split, platform::Error;

struct Ground {
  char letter;
  scene::BlockType type;
  bool isSafe = false;
};
constexpr Ground Grounds[] = {{'.', scene::BLOCK_TYPE_NORMAL}, {'+', scene::BLOCK_TYPE_NORMAL, true},
                              {'#', scene::BLOCK_TYPE_WALL},   {'*', scene::BLOCK_TYPE_WALL, true},
                              {'~', scene::BLOCK_TYPE_FLY},    {'^', scene::BLOCK_TYPE_BLOCK}};

// The low byte goes first: 300 becomes 0x2C 0x01. Two bytes hold no more than 65535.
void Append(size_t number, std::string& file) {
  file += static_cast<char>(number & 0xFF);
  file += static_cast<char>(number >> 8);
}

void AppendOrigin(std::string_view line, std::string& file) {
  const std::vector<std::string_view> words = Split(line, ' ');
  if (words.size() != 3 || words[0] != "origin") throw Error("line 1: it must be like \"origin 0 0\"");
  for (const std::string_view word : {words[1], words[2]}) {
    const std::optional<uint16_t> place = foundation::TryParseNumber<uint16_t>(word);
    if (!place) throw Error("line 1: \"{}\" is no place from 0 to 65535", foundation::OneLine(word));
    Append(*place, file);
  }
}

const Ground* Find(char letter) {
  // Six entries, so a plain search will do. Null means that the letter is unknown, which CheckRow
  // uses as its test.
  const Ground* found = std::ranges::find(Grounds, letter, &Ground::letter);
  return found == std::end(Grounds) ? nullptr : found;
}

void CheckRow(std::string_view row, size_t length, size_t line) {
  if (row.size() != length) throw Error("line {}: it has {} letters, and not {}", line, row.size(), length);
  // Find serves as the projection, so this stops at the first letter without an entry.
  const size_t unknown = std::ranges::find(row, nullptr, Find) - row.begin();
  if (unknown < length) throw Error("line {}: letter {} is no kind of ground", line, unknown + 1);
}

// Column by column, each from south to north.
std::string GridFile(std::string_view drawing, const auto& byteOf) {
  // Without the trim, a line break at the end would count as one more row, of length 0.
  std::vector<std::string_view> rows = Split(foundation::TrimEnd(drawing), '\n');
  const std::string_view origin = rows.front();
  rows.erase(rows.begin());
  const size_t width = rows.empty() ? 0 : rows.front().size();

  std::string file;
  Append(width, file);
  Append(rows.size(), file);
  AppendOrigin(origin, file);
  for (size_t i = 0; i < rows.size(); ++i) CheckRow(rows[i], width, i + 2);
  // The drawing has north on top, and the file begins in the south. In a column of "^" over "^"
  // over "~", the "~" is written first.
  std::ranges::reverse(rows);
  for (size_t x = 0; x < width; ++x) {
    for (const std::string_view row : rows) file += static_cast<char>(byteOf(*Find(row[x])));
  }
  return file;
}
}  // namespace

std::string WalkGridFile(const std::string& drawing) {
  return GridFile(drawing, [](const Ground& ground) { return ground.type; });
}

std::string SafeAreaFile(const std::string& drawing) {
  // Safe ground is 0, and any other 1.
  return GridFile(drawing, [](const Ground& ground) { return !ground.isSafe; });
}
}  // namespace builder
