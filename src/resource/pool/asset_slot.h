#pragma once

#include <string_view>
#include <vector>

#include "platform/core/event.h"
#include "resource/pool/asset_source.h"
#include "resource/pool/held.h"

// A place for assets that belong together, such as the mesh and the material of a cloth. The newest wish
// wins: what it overtakes is given back on arrival, and what it replaces once it is in place itself.
//
//   AssetSlot slot{AssetSlot::Fit::Of<&Cloth::PutOn>(this), ObjectPool::Instance()};
//   slot.Want({meshPath, materialPath});
class AssetSlot : public platform::Object {
 public:
  using Paths = AssetSource::Paths;
  using Objects = std::vector<platform::Ref<platform::Object>>;
  // Puts the assets in place; an asset that could not be had is null. With false they are given back, what is
  // there stays, and the next wish for them tries again.
  using Fit = platform::Delegate<bool(const Paths& paths, const Objects& assets)>;

  // Whether a new wish waits until the one before it has arrived.
  enum class Loads { OneAtATime, SideBySide };

  AssetSlot(Fit fit, platform::Ref<AssetSource> source, Loads loads = Loads::OneAtATime);

  // `callback` runs once, when the newest wish is in place: at once, if it is there already. A wish for no
  // paths keeps what is there.
  void Want(Paths paths, const platform::Action<>& callback = {});
  // Forgets all wishes, and gives back what is in place.
  void Clear();
  // For a `fit` that runs hooks: whether a hook has cleared the slot, so that what `fit` has in hand will be
  // given back.
  bool WasCleared() const { return wasCleared; }

  bool IsLoading() const { return loading > 0; }

 protected:
  // Drops a wish that is not in place yet. `callback` waits with all others for the next one.
  void Postpone(const platform::Action<>& callback);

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
  int loading = 0;
  bool isFitting = false;
  bool wasCleared = false;  // since the slot began to fit
  platform::Event<> inPlace;
};
