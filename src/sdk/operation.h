#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <span>
#include <string_view>
#include <variant>
#include <vector>

#include "platform/host/host.h"

class PlatformSdkMgr;

namespace sdk {
// What operations take and give. A text that is missing is no value.
using Value = platform::HostValue;
using Values = std::vector<Value>;

enum class Type : uint8_t { Nothing, Bool, Int, Long, Text, Texts };

struct Parameter {
  std::string_view name;
  Type type = Type::Text;
};

// Made of a text such as "baseIP, int basePort". A parameter without a type is a text.
class Parameters {
 public:
  consteval Parameters(const char* list) {
    for (std::string_view rest = list; !rest.empty();) {
      const size_t end = std::min(rest.find(", "), rest.size());
      items.at(count++) = Parse(rest.substr(0, end));
      rest.remove_prefix(std::min(end + 2, rest.size()));
    }
  }

  constexpr const Parameter* begin() const { return items.data(); }
  constexpr const Parameter* end() const { return items.data() + count; }
  constexpr size_t size() const { return count; }

 private:
  static constexpr size_t Most = 18;
  static constexpr Parameter Typed[] = {
      {"bool ", Type::Bool}, {"int ", Type::Int}, {"long ", Type::Long}, {"", Type::Text}};

  static consteval Parameter Parse(std::string_view text) {
    const auto typed = [&](const Parameter& row) { return text.starts_with(row.name); };
    const Parameter row = *std::ranges::find_if(Typed, typed);
    return {text.substr(row.name.size()), row.type};
  }

  std::array<Parameter, Most> items;
  size_t count = 0;
};

// No list of texts.
struct NoTexts {};

// Something that can be asked of the platform's SDK, and what a build without one answers. What Android does
// is a row in android/android_operation.cpp. Scripts find it under its name; "get_Uid" and "set_Uid" are for
// them the two sides of the property "Uid".
struct Operation {
  // What a build without an SDK answers. The kind of that is what the operation gives in every build.
  using Answer = std::variant<std::monostate, bool, int32_t, std::string_view, NoTexts>;

  static std::span<const Operation> All();
  // Raises if there is none of that name.
  static const Operation& Get(std::string_view name);

  Type ResultType() const;

  std::string_view name;
  Parameters parameters = "";
  Answer answer = {};
  // What such a build does in place of only answering.
  Value (*run)(PlatformSdkMgr& manager, const Values& arguments) = nullptr;
};
}  // namespace sdk
