#pragma once

#include <string_view>
#include <vector>

#include "platform/core/event.h"
#include "resource/pool/asset_source.h"
#include "resource/pool/held.h"

// A place for assets that belong together, such as the mesh and the material of a cloth. The newest wish
// wins; what it overtakes is given back when it arrives, and what it replaces once it is in place.
//
//   AssetSlot slot{AssetSlot::Fit::Of<&Cloth::PutOn>(this), ObjectPool::Instance()};
//   slot.Want({meshPath, materialPath});
class AssetSlot final : public platform::Object {
 public:
  using Paths = AssetSource::Paths;
  using Objects = std::vector<platform::Ref<platform::Object>>;
  // Puts them in place. With false they are given back, and what is there stays.
  using Fit = platform::Delegate<bool(const Objects& assets)>;

  enum class Loads { OneAtATime, SideBySide };

  AssetSlot(Fit fit, AssetSource& source, Loads loads = Loads::OneAtATime);

  // `callback` runs once, as soon as the newest wish is in place; if it is there already, now. No paths wish
  // for nothing new.
  void Want(Paths paths, const platform::Action<>& callback = {});
  // Forgets the wish, and gives back what is in place.
  void Clear();

  const Paths& GetWanted() const { return wanted; }
  const Paths& GetCurrent() const { return current; }
  bool IsLoading() const { return !onTheirWay.empty(); }

 private:
  void LoadWanted();
  void Take(const Paths& paths, const Objects& assets);
  void Announce();

  const Fit fit;
  const platform::Ref<AssetSource> source;
  const Loads loads;
  Paths wanted;
  Paths current;
  std::vector<Held> held;  // those of `current`
  std::vector<Paths> onTheirWay;
  std::vector<platform::Action<>> callbacks;
};
