#include "platform/input/axes.h"

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "platform/core/error.h"
#include "platform/core/singleton.h"
#include "platform/data/split.h"
#include "platform/input/keyboard.h"
#include "platform/input/mouse.h"
#include "platform/scene/built_in.h"
#include "platform/types/conversion.h"

namespace platform {
namespace {
constexpr float AxisPerNotch = 0.1f;

std::vector<Key> ReadKeys(std::string_view text) {
  std::vector<Key> keys;
  for (const std::string_view name : Split(text, ' ')) {
    const std::optional<Key> key = FromValue<Key>(name);
    if (!key) throw Error("an axis names the key \"{}\"", name);
    keys.push_back(*key);
  }
  return keys;
}

bool IsAnyHeld(const std::vector<Key>& keys) {
  return std::ranges::any_of(keys, [](Key key) { return Keyboard::Instance().IsHeld(key); });
}

struct Axis {
  std::string name;
  std::vector<Key> lower, upper;  // the wheel has none

  float Read() const {
    if (lower.empty()) return std::clamp(Mouse::Instance().GetWheel() * AxisPerNotch, -1.0f, 1.0f);
    return static_cast<float>(IsAnyHeld(upper) - IsAnyHeld(lower));
  }
};

struct AxisTable {
  AxisTable() {
    const std::optional<std::string> text = BuiltIn::Text("axes");
    if (!text) throw Error("the table of axes is missing");
    for (const std::string_view line : Split(*text, '\n')) {
      if (!line.empty()) axes.push_back(ReadAxis(line));
    }
  }

  static Axis ReadAxis(std::string_view line) {
    const std::vector<std::string_view> parts = Split(line, '\t');
    if (parts.size() == 2 && parts[1] == "Wheel") return {std::string(parts[0]), {}, {}};
    if (parts.size() != 3) throw Error("an axis reads \"{}\"", line);
    return {std::string(parts[0]), ReadKeys(parts[1]), ReadKeys(parts[2])};
  }

  std::vector<Axis> axes;
};
}  // namespace

float Axes::Get(std::string_view name) {
  const std::vector<Axis>& axes = Singleton<AxisTable>().axes;
  const auto found = std::ranges::find(axes, name, &Axis::name);
  if (found == axes.end()) throw Error("there is no axis \"{}\"", name);
  return found->Read();
}
}  // namespace platform
