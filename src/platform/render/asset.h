#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/core/object.h"

namespace platform {
// What objects share and none of them owns. An asset lives until `DestroyNow`, or to the end of the world.
class Asset : public Object {
 public:
  // How many there are in the world.
  static size_t CountLiving();

  // From the same count as those of objects and components.
  int32_t GetInstanceId() const { return instanceId; }

  std::string name;
  int32_t hideFlags = 0;

 protected:
  explicit Asset(std::string_view name);

  // Hands a new asset to the world.
  template <class T> static Ref<T> Store(std::unique_ptr<T> asset) {
    const Ref<T> stored = *asset;
    StoreAny(std::move(asset));
    return stored;
  }

 private:
  static void StoreAny(std::unique_ptr<Asset> asset);

  const int32_t instanceId;
};

// Whoever uses the asset sees none from now on. Its memory waits for the end of the frame.
void DestroyNow(Ref<Asset> asset);

// Assets that end with their owner.
class OwnedAssets {
 public:
  OwnedAssets() = default;
  OwnedAssets(OwnedAssets&& other) noexcept = default;
  OwnedAssets& operator=(OwnedAssets other) noexcept {
    assets.swap(other.assets);
    return *this;
  }
  ~OwnedAssets() {
    for (const Ref<Asset>& asset : assets) DestroyNow(asset);
  }

  void Add(Ref<Asset> asset) {
    if (assets.size() == assets.capacity()) std::erase(assets, nullptr);  // drops those that have ended
    assets.push_back(asset);
  }
  bool Contains(Ref<Asset> asset) const { return std::ranges::find(assets, asset) != assets.end(); }

 private:
  std::vector<Ref<Asset>> assets;
};
}  // namespace platform
