#include "foundation/text/number_text.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "foundation/text/text_utils.h"
#include "platform/core/error.h"
#include "platform/data/parse_integer.h"

namespace foundation {
namespace {
constexpr int FloatDigits = 7;
constexpr int DoubleDigits = 15;
constexpr int LowestPlainExponent = -4;

// A number as its digits, so that it is rounded as it reads and not as it is stored.
class Decimal {
 public:
  // From "-12.5" or "1.25e+07".
  explicit Decimal(std::string_view text) : isNegative(text.starts_with('-')) {
    text.remove_prefix(isNegative);
    const size_t exponentStart = std::min(text.find_first_of("eE"), text.size());
    point = static_cast<int64_t>(std::min(text.find('.'), exponentStart));
    std::ranges::copy_if(text.substr(0, exponentStart), std::back_inserter(digits), IsDigit);
    if (exponentStart < text.size()) point += ReadExponent(text.substr(exponentStart + 1));
    DropIdleZeros();
  }

  // The power of ten of the first digit: 2 for 123.
  int64_t Exponent() const { return point - 1; }
  bool IsZero() const { return digits.empty(); }

  void RoundToDecimals(int64_t count) { RoundToDigits(point + count); }
  void RoundToDigits(int64_t count) {
    if (count >= std::ssize(digits)) return;
    const bool goesUp = count >= 0 && digits[count] >= '5';
    digits.resize(std::max<int64_t>(count, 0));
    if (goesUp) AddOneInTheLastPlace();
    DropIdleZeros();
  }

  std::string Text(int64_t leastWholeDigits, int64_t leastDecimals) const {
    std::string text = isNegative && !IsZero() ? "-" : "";
    const int64_t end = std::max(std::ssize(digits), point + leastDecimals);
    for (int64_t place = std::min<int64_t>(0, point - leastWholeDigits); place < end; ++place) {
      if (place == point) text += '.';
      text += place >= 0 && place < std::ssize(digits) ? digits[place] : '0';
    }
    return text;
  }

  std::string ExponentText() const {
    Decimal mantissa = *this;
    mantissa.point = 1;
    return fmt::format("{}E{:+03}", mantissa.Text(1, 0), Exponent());
  }

 private:
  // Any exponent that is far too large gives the same number, so one that no integer holds needn't be exact.
  static int32_t ReadExponent(std::string_view text) {
    return TryParseNumber<int32_t>(text).value_or(text.starts_with('-') ? INT32_MIN : INT32_MAX);
  }

  void AddOneInTheLastPlace() {
    digits.erase(digits.find_last_not_of('9') + 1);
    if (digits.empty()) {
      digits.push_back('0');
      ++point;
    }
    ++digits.back();
  }

  void DropIdleZeros() {
    digits.erase(digits.find_last_not_of('0') + 1);
    const size_t leading = std::min(digits.find_first_not_of('0'), digits.size());
    digits.erase(0, leading);
    point = IsZero() ? 0 : point - static_cast<int64_t>(leading);
  }

  bool isNegative;
  std::string digits;  // none for 0; else neither the first nor the last is a 0
  int64_t point;       // how many digits stand before it: -1 for 0.05
};

std::string RealText(double number, int digitCount) {
  if (std::isnan(number)) return "NaN";
  if (std::isinf(number)) return number < 0 ? "-Infinity" : "Infinity";

  // So many digits that the library's own rounding never reaches ours.
  constexpr int SpareDigits = 25;
  char exact[64];
  const auto written =
      std::to_chars(exact, std::end(exact), number, std::chars_format::scientific, digitCount + SpareDigits);
  Decimal decimal(std::string_view(exact, written.ptr));
  decimal.RoundToDigits(digitCount);
  const bool isPlain = decimal.Exponent() >= LowestPlainExponent && decimal.Exponent() < digitCount;
  return isPlain ? decimal.Text(1, 0) : decimal.ExponentText();
}

// The text without what the library does not read: white space, a "+", group separators. Empty unless it
// begins as a number does, which "inf" and "nan" do not.
std::string BareNumber(std::string_view text, bool hasGroups) {
  text = Trim(text);
  std::string bare = text.starts_with('-') ? "-" : "";
  if (text.starts_with('-') || text.starts_with('+')) text.remove_prefix(1);
  if (text.empty() || !(IsDigit(text.front()) || text.front() == '.')) return {};

  const size_t wholeSize = hasGroups ? std::min(text.find_first_of(".eE"), text.size()) : 0;
  for (size_t i = 0; i < text.size(); ++i) {
    const bool isGroupSeparator = text[i] == ',' && i + 1 < wholeSize && IsDigit(text[i + 1]);
    if (!isGroupSeparator) bare += text[i];
  }
  return bare;
}
}  // namespace

std::string NumberText(float number) { return RealText(number, FloatDigits); }
std::string NumberText(double number) { return RealText(number, DoubleDigits); }

std::string PictureText(std::string_view plain, std::string_view picture) {
  if (!IsPicture(picture)) throw platform::Error("\"{}\" is no picture of a number", picture);
  if (plain.empty() || !IsDigit(plain.back())) return std::string(plain);

  const std::string_view whole = picture.substr(0, picture.find('.'));
  const std::string_view decimals = picture.substr(std::min(whole.size() + 1, picture.size()));
  Decimal decimal(plain);
  decimal.RoundToDecimals(decimals.size());
  return decimal.Text(whole.size() - std::min(whole.find('0'), whole.size()), decimals.rfind('0') + 1);
}

bool IsPicture(std::string_view text) {
  return text.find_first_not_of("0#.") == text.npos && text.find_first_of("0#") != text.npos &&
         std::ranges::count(text, '.') <= 1;
}

template <class T> std::optional<T> detail::ReadNumber(std::string_view text) {
  const std::string bare = BareNumber(text, std::floating_point<T>);
  if constexpr (std::integral<T>) {
    // No unsigned reader takes the sign of "-0".
    return platform::ParseInteger<int64_t>(bare) == 0 ? 0 : platform::ParseInteger<T>(bare);
  } else {
    T number = 0;
    const auto [end, error] = std::from_chars(bare.data(), bare.data() + bare.size(), number);
    if (error == std::errc::invalid_argument || end != bare.data() + bare.size()) return std::nullopt;
    const bool isTooLarge = error == std::errc::result_out_of_range && Decimal(bare).Exponent() > 0;
    return isTooLarge ? std::nullopt : std::optional(number);
  }
}

template std::optional<int64_t> detail::ReadNumber(std::string_view);
template std::optional<uint64_t> detail::ReadNumber(std::string_view);
template std::optional<float> detail::ReadNumber(std::string_view);
template std::optional<double> detail::ReadNumber(std::string_view);

void detail::RaiseNoNumber(std::string_view text, bool isInteger) {
  throw platform::Error("{:?} is no {}, or is out of range", text, isInteger ? "integer" : "number");
}
}  // namespace foundation
