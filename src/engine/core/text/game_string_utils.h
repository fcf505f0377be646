#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/ordered_map.h"

namespace GameData {
struct font_style;
}

// Rich text for the UI, and strict readers of the lists and maps in config cells.
class GameStringUtils {
 public:
  template <class T> using Map = platform::OrderedMap<int32_t, T>;

  // Turns each "$(3,words)" into the words with the tags of row 3 of font_style. They end at the first ')',
  // and hold no '$'. An unknown style is logged, and style 1 stands in; without that one it raises.
  static std::string ConvertStyle(std::string_view text);
  // A backslash and an "n" become a line break.
  static std::string ReplaceChangeLine(std::string_view text);

  // From the inside out: colour, size, bold.
  static std::string AppendStyle(std::string_view text, const GameData::font_style& style);
  static std::string AppendColor(std::string_view color, std::string_view text);
  static std::string AppendSize(int32_t size, std::string_view text);
  // Only 1 is bold.
  static std::string AppendBold(int32_t bold, std::string_view text);
  // All levels have the same colour.
  static std::string PlayerAppendColor(std::string_view name, int32_t level);
  static std::string ItemAppendColor(std::string_view name, int32_t level);

  // These six raise for what is no number, so also for an empty text, and for a key that comes twice.
  static std::vector<int32_t> Convert2List(std::string_view text);  // "1,2"
  static std::vector<float> Convert2ListFloat(std::string_view text);
  static Map<int32_t> Convert2Dic(std::string_view text);  // "1:2,3:4"
  static Map<float> Convert2DicFloat(std::string_view text);
  static Map<std::vector<int32_t>> Convert2OneToMany(std::string_view text);  // "1:2,3;4:5"
  static Map<std::vector<float>> Convert2OneToManyFloat(std::string_view text);
};
