#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "act/system/i_act_asset_loader.h"
#include "platform/core/singleton.h"
#include "platform/render/renderer.h"

// An object of the pool, while somebody uses it and while it waits for the next.
struct ACTAssetObject {
  std::string path;  // that of its template
  platform::Ref<platform::SceneObject> gameObject;
  bool isUsed = false;

  struct Node {
    platform::Ref<platform::SceneObject> object;
    int layer;
    bool isActive;
  };

  // What its users change, as its template has it.
  platform::Vector3 scale;
  std::vector<Node> nodes;  // itself, but inactive, and all below it
  std::vector<std::pair<platform::Ref<platform::Renderer>, int32_t>> sortingOrders;
};

// Keeps the objects of effects for their next use. They wait inactive, below one hidden object.
class ACTObjectPool final : public platform::Object {
 public:
  using AssetObject = std::shared_ptr<ACTAssetObject>;
  using Taker = platform::Action<AssetObject>;

  static constexpr float USE_TIMEOUT = 300;  // seconds
  static constexpr std::string_view ReplacementRes = "Characters/Avatar/EmptyPrefab.prefab";

  // For all pools.
  struct Switches {
    std::set<std::string> NotLoadResources;  // `ReplacementRes` takes their place
  };
  static Switches& Shared() { return platform::Singleton<Switches>(); }

  // The hidden object lies below `home`.
  explicit ACTObjectPool(platform::SceneObject& home);

  void SetAssetLoader(std::unique_ptr<IACTAssetLoader> newLoader) { loader = std::move(newLoader); }
  IACTAssetLoader& assetLoader() const { return *loader; }

  // Gives an inactive object of the template, as new and without a parent: one that waits, in this call, or
  // else a new one once it has loaded. Null if there is none to be had. If nobody is there to take it any
  // more, it waits for the next.
  void CreateGameObject(std::string_view strPath, const Taker& taker);
  // Takes it back. One that is gone by now is forgotten.
  void ReleaseGameObject(const AssetObject& assetObject);

  // Destroys all that wait. What is in use comes back later, and goes with the next call.
  void ClearPool();
  // Destroys the objects of one template, in use or not.
  void ClearObject(std::string_view path);
  // The same for all templates that nobody has asked for in the last 300 seconds.
  void UnloadUnusedAssets();

 private:
  // All of one template.
  struct Stock {
    std::vector<AssetObject> objects;  // as they were made
    float lastUse = 0;                 // in real time
  };

  static AssetObject FindIdle(Stock& stock);
  static void Lend(ACTAssetObject& assetObject);
  void Park(ACTAssetObject& assetObject) const;
  AssetObject Add(const std::string& path, platform::Ref<platform::SceneObject> object);

  std::unique_ptr<IACTAssetLoader> loader;
  platform::Ref<platform::SceneObject> hidden;
  std::map<std::string, Stock, std::less<>> stocks;
};
