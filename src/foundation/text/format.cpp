#include "foundation/text/format.h"

#include <algorithm>
#include <cstdlib>
#include <optional>

#include "foundation/text/number_text.h"
#include "foundation/text/packing.h"
#include "foundation/text/text_utils.h"
#include "platform/data/lua_table.h"
#include "platform/data/parse_integer.h"
#include "platform/data/value.h"

namespace foundation {
namespace {
using platform::Error;

struct Placeholder {
  uint16_t index;
  int16_t width;  // in characters; below 0 the blanks follow
  std::string_view picture;
};

bool IsHexPicture(std::string_view picture) { return picture == "X2" || picture == "x2"; }

// From what stands between the braces.
std::optional<Placeholder> ReadPlaceholder(std::string_view inside) {
  const size_t colon = inside.find(':');
  const std::string_view picture = colon == inside.npos ? "" : inside.substr(colon + 1);
  if (colon != inside.npos && !IsHexPicture(picture) && !IsPicture(picture)) return std::nullopt;

  const std::string_view numbers = inside.substr(0, colon);
  const size_t comma = numbers.find(',');
  const auto index = platform::ParseInteger<uint16_t>(numbers.substr(0, comma));
  const auto width = comma == numbers.npos ? 0 : TryParseNumber<int16_t>(numbers.substr(comma + 1));
  if (!index || !width) return std::nullopt;
  return Placeholder{*index, *width, picture};
}

void Walk(std::string_view format, auto onText, auto onPlaceholder) {
  std::string_view rest = format;
  for (size_t brace; (brace = rest.find_first_of("{}")) != rest.npos;) {
    const bool isDoubled = brace + 1 < rest.size() && rest[brace + 1] == rest[brace];
    onText(rest.substr(0, brace + isDoubled));
    rest.remove_prefix(brace);

    const size_t end = isDoubled ? 1 : rest.find('}');
    if (!isDoubled) {
      const auto placeholder =
          end == 0 || end == rest.npos ? std::nullopt : ReadPlaceholder(rest.substr(1, end - 1));
      if (!placeholder) throw Error("\"{}\" is no format: see byte {}", format, format.size() - rest.size());
      onPlaceholder(*placeholder);
    }
    rest.remove_prefix(end + 1);
  }
  onText(rest);
}

std::string Pad(std::string text, int width) {
  const auto blanks = std::abs(width) - static_cast<ptrdiff_t>(CountCharacters(text));
  if (blanks > 0) text.insert(width > 0 ? 0 : text.size(), blanks, ' ');
  return text;
}

// What a `Value` can hold and a `FormatArgument` cannot.
std::string HeldText(std::monostate) { return {}; }
std::string HeldText(const platform::Bytes& bytes) { return CommonUtils::PackList(bytes); }
std::string HeldText(const platform::List& list) { return CommonUtils::PackList(list); }
std::string HeldText(const platform::Map& map) { return CommonUtils::PackMap(map); }
std::string HeldText(const std::shared_ptr<platform::LuaTable>& table) { return table->ToString(); }
}  // namespace

class FormatArgument::Writer {
 public:
  Writer(std::string_view picture, int byteCount) : picture(picture), byteCount(byteCount) {}

  std::string operator()(std::string_view text) const { return std::string(text); }
  std::string operator()(bool flag) const { return flag ? "True" : "False"; }
  std::string operator()(char letter) const { return {letter}; }
  std::string operator()(std::floating_point auto number) const { return InPicture(NumberText(number)); }
  std::string operator()(std::integral auto number) const {
    if (!IsHexPicture(picture)) return InPicture(std::to_string(number));
    const uint64_t bits = static_cast<uint64_t>(number) & UINT64_MAX >> (64 - 8 * byteCount);
    return picture == "X2" ? fmt::format("{:02X}", bits) : fmt::format("{:02x}", bits);
  }
  std::string operator()(const platform::Vector3* vector) const {
    return Format("({0}, {1}, {2})", vector->x, vector->y, vector->z);
  }
  std::string operator()(const platform::Value* value) const {
    const auto write = [&]<class T>(const T& held) {
      if constexpr (std::convertible_to<T, FormatArgument>) {
        return FormatArgument(held).Text(picture);
      } else if constexpr (std::same_as<T, platform::Ref<platform::Object>> ||
                           std::same_as<T, platform::LuaReference>) {
        return value->Describe();
      } else {
        return HeldText(held);
      }
    };
    return std::visit(write, value->GetContent());
  }

 private:
  std::string InPicture(std::string plain) const {
    if (IsHexPicture(picture)) throw Error("{} is no integer, and has no form {}", plain, picture);
    return picture.empty() ? plain : PictureText(plain, picture);
  }

  const std::string_view picture;
  const int byteCount;
};

std::string FormatArgument::Text(std::string_view picture) const {
  return std::visit(Writer(picture, byteCount), content);
}

std::string FormatList(std::string_view format, std::span<const FormatArgument> arguments) {
  std::string text;
  const auto fill = [&](const Placeholder& place) {
    if (place.index >= arguments.size()) throw Error("\"{}\" lacks its argument {}", format, place.index);
    text += Pad(arguments[place.index].Text(place.picture), place.width);
  };
  Walk(
      format, [&](std::string_view piece) { text += piece; }, fill);
  return text;
}

int HighestPlaceholder(std::string_view format) {
  int highest = -1;
  const auto note = [&](const Placeholder& place) { highest = std::max<int>(highest, place.index); };
  Walk(
      format, [](std::string_view) {}, note);
  return highest;
}
}  // namespace foundation
