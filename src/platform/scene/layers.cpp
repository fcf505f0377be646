/*
 * Maps layer names to numbers and bit masks through a table parsed once from a built-in text. Each
 * line takes the next number, and the public functions read the table through a singleton that is
 * filled on first use.
 */
#include "platform/scene/layers.h"

#include <algorithm>
#include <string>
#include <vector>

#include "platform/core/singleton.h"
#include "platform/scene/built_in.h"

namespace platform {
namespace {
struct LayerTable {
  LayerTable() {
    const std::optional<std::string> text = BuiltIn::Text("layers");
    if (!text) throw Error("the layer table is missing");
    // The text "A\n\nB\n" gives A = 0, an unused layer 1 and B = 2. The final line break adds no
    // layer.
    for (size_t begin = 0, end; begin < text->size(); begin = end + 1) {
      end = std::min(text->find('\n', begin), text->size());
      Add(std::string_view(*text).substr(begin, end - begin));
    }
  }

  void Add(std::string_view line) {
    if (line.ends_with('\r')) line.remove_suffix(1);
    if (names.size() == SceneObject::LayerCount)
      throw Error("the layer table has more than {} lines", SceneObject::LayerCount);
    // Find reports an empty name as Unknown, so several unused layers do not count as duplicates.
    if (Find(line) != Layers::Unknown) throw Error("the layer table names \"{}\" twice", line);
    names.emplace_back(line);
  }

  int Find(std::string_view name) const {
    const auto found = std::ranges::find(names, name);
    return name.empty() || found == names.end() ? Layers::Unknown : static_cast<int>(found - names.begin());
  }

  std::vector<std::string> names;
};
}  // namespace

int Layers::NumberOf(std::string_view name) { return Singleton<LayerTable>().Find(name); }

std::string_view Layers::NameOf(int layer) {
  const std::vector<std::string>& names = Singleton<LayerTable>().names;
  if (layer < 0 || layer >= std::ssize(names)) return {};
  return names[layer];
}

LayerMask Layers::MaskOf(std::string_view name) {
  const int layer = NumberOf(name);
  // The test is needed because Bit(-1) would select layer 31.
  return layer == Unknown ? 0 : Bit(layer);
}

LayerMask Layers::MaskOfAll(std::initializer_list<std::string_view> names) {
  LayerMask mask = 0;
  for (const std::string_view name : names) mask |= MaskOf(name);
  return mask;
}
}  // namespace platform
