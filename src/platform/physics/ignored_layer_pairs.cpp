/*
 * Keeps one set of layer pairs for the whole program, each stored with the lower layer first, so
 * that 5 and 2 are the same pair as 2 and 5.
 */
#include "platform/physics/ignored_layer_pairs.h"

#include <algorithm>
#include <set>

#include "platform/core/singleton.h"
#include "platform/physics/trigger_watch.h"
#include "platform/scene/scene_object.h"

namespace platform {
namespace {
using Pair = std::pair<int, int>;
struct Pairs {
  std::set<Pair> ignored;
};

Pair PairOf(int layer, int other) {
  const Pair pair = std::minmax({layer, other});
  // The pair is sorted, so one test at each end covers both layers.
  if (pair.first < 0 || pair.second >= SceneObject::LayerCount)
    throw Error("{} and {} are no pair of layers", layer, other);
  return pair;
}
}  // namespace

void IgnoredLayerPairs::Set(int layer, int other, bool ignored) {
  std::set<Pair>& pairs = Singleton<Pairs>().ignored;
  const Pair pair = PairOf(layer, other);
  // False if the call changes nothing, and then the triggers need no new look.
  const bool isNew = ignored ? pairs.insert(pair).second : pairs.erase(pair) > 0;
  if (isNew) TriggerWatch::NoteAll();
}

bool IgnoredLayerPairs::Contains(int layer, int other) {
  return Singleton<Pairs>().ignored.contains(PairOf(layer, other));
}

std::vector<std::pair<int, int>> IgnoredLayerPairs::List() {
  const std::set<Pair>& pairs = Singleton<Pairs>().ignored;
  return {pairs.begin(), pairs.end()};
}
}  // namespace platform
