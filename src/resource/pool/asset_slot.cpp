#include "resource/pool/asset_slot.h"

#include <algorithm>
#include <utility>

using namespace platform;

AssetSlot::AssetSlot(Fit fit, AssetSource& source, Loads loads)
    : fit(std::move(fit)), source(source), loads(loads) {}

void AssetSlot::Want(Paths paths, const Action<>& callback) {
  wanted = std::move(paths);
  if (callback) callbacks.push_back(callback);
  LoadWanted();
}

void AssetSlot::Clear() {
  wanted.clear();
  current.clear();
  held.clear();
  callbacks.clear();
}

void AssetSlot::LoadWanted() {
  if (loads == Loads::OneAtATime && IsLoading()) return;
  if (wanted == current) return Announce();
  if (wanted.empty() || std::ranges::find(onTheirWay, wanted) != onTheirWay.end()) return;
  onTheirWay.push_back(wanted);
  const auto take = [this, paths = wanted](const Objects& assets) { Take(paths, assets); };
  source->GetObjects(wanted, AssetSource::ObjectsAction::Of(Ref<const Object>(*this), take));
}

void AssetSlot::Take(const Paths& paths, const Objects& assets) {
  onTheirWay.erase(std::ranges::find(onTheirWay, paths));
  std::vector<Held> arrived;
  for (const std::string& path : paths) arrived.emplace_back(path, *source);
  if (paths != wanted) return LoadWanted();
  if (!fit(assets)) return;

  current = paths;
  held = std::move(arrived);
  Announce();
}

// A callback may wish for something else, or end this.
void AssetSlot::Announce() {
  for (const Action<>& callback : std::exchange(callbacks, {})) callback();
}
