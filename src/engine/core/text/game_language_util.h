#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>

#include "foundation/text/format.h"
#include "foundation/text/nullable_text.h"

// The game's texts, from the config table chinese. For an id that it lacks, row -1 says so; without that row
// the look-up raises. Main thread only.
//   GameLanguageUtil::GetContent(rewardTextId, itemName, count)
class GameLanguageUtil {
 public:
  using Argument = foundation::FormatArgument;
  using Arguments = std::span<const Argument>;

  // With line breaks and styles resolved. It is a format only if there are arguments.
  static std::string GetContent(int32_t id, Arguments arguments = {});
  // An id in decimal digits; an absent one is 0, and any other text raises.
  static std::string GetContent(const foundation::NullableText& id);
  // Here the text is a format even for no arguments.
  static std::string GetContent(const foundation::NullableText& id, Arguments arguments);
  // Joins the texts of all ids.
  static std::string GetContent(std::span<const std::string> ids);
  template <class Id, std::convertible_to<Argument>... Rest>
  static std::string GetContent(const Id& id, const Argument& first, const Rest&... rest) {
    return GetContent(id, std::initializer_list<Argument>{first, rest...});
  }

  static std::string GetString(int32_t id, Arguments arguments = {}) { return GetContent(id, arguments); }
  // Takes the format itself, not its id, and resolves its styles.
  static std::string GetString(std::string_view format, Arguments arguments = {});
  template <class IdOrFormat, std::convertible_to<Argument>... Rest>
  static std::string GetString(const IdOrFormat& source, const Argument& first, const Rest&... rest) {
    return GetString(source, std::initializer_list<Argument>{first, rest...});
  }

  // With line breaks, but the styles as they are written.
  static std::string GetSourceContent(int32_t id);

  // For 1 to 10, and for 1 (Monday) to 7. Any other number is logged, and gives whatever row it leads to.
  static std::string GetChineseNum(int32_t number);
  static std::string GetWeekday(int32_t day);
};
