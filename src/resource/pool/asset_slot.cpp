#include "resource/pool/asset_slot.h"

#include <utility>

using namespace platform;

AssetSlot::AssetSlot(Fit fit, Ref<AssetSource> source, Loads loads)
    : fit(std::move(fit)), source(source), loads(loads) {}

void AssetSlot::Want(Paths paths, const Action<>& callback) {
  wanted = std::move(paths);
  inPlace.Add(callback);
  if (wanted == current) return Announce();
  if (isFitting) return;  // whoever fits looks after the new wish
  if (!IsLoading() || loads == Loads::SideBySide) LoadWanted();
}

void AssetSlot::Postpone(const Action<>& callback) {
  wanted.clear();
  inPlace.Add(callback);
}

void AssetSlot::Clear() {
  wanted.clear();
  current.clear();
  held.clear();
  inPlace.RemoveAll();
  wasCleared = true;
}

void AssetSlot::LoadWanted() {
  if (wanted.empty()) return;
  const auto take = [this, paths = wanted](const Objects& assets) { Take(paths, assets); };
  const Ref<AssetSlot> self = *this;
  source->GetObjects(wanted, AssetSource::ObjectsAction::Of(Ref<const Object>(*this), take));
  if (self) ++loading;  // not if the question raises. An answer inside the call has counted it down already
}

// `fit` and the callbacks may wish for something else, or end this.
void AssetSlot::Take(const Paths& paths, const Objects& assets) {
  --loading;
  std::vector<Held> arrived;
  for (const std::string& path : paths) arrived.emplace_back(path, *source);
  if (wanted == current) return;
  if (paths != wanted) {
    if (loads == Loads::OneAtATime) LoadWanted();
    return;
  }

  const Ref<AssetSlot> self = *this;
  bool fits = false;
  isFitting = true;
  wasCleared = false;
  RunLogged("an asset", [&] { fits = fit(paths, assets); });
  if (!self) return;
  isFitting = false;
  if (wasCleared) return LoadWanted();
  if (fits) {
    current = paths;
    held = std::move(arrived);
  }
  if (wanted == current) return Announce();
  if (wanted != paths) LoadWanted();
}

void AssetSlot::Announce() { std::exchange(inPlace, {}).Raise(); }
