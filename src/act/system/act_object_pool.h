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
  std::string path;  // of the template
  platform::Ref<platform::SceneObject> gameObject;
  bool isUsed = false;

  struct Node {
    platform::Ref<platform::SceneObject> object;
    int layer;
    bool isActive;
  };

  // The state of the template, which users may change on the object.
  platform::Vector3 scale;
  std::vector<Node> nodes;  // the object itself, noted as inactive, and all below it
  std::vector<std::pair<platform::Ref<platform::Renderer>, int32_t>> sortingOrders;
};

// Keeps the objects of effects for their next use. Idle ones lie inactive below one hidden object.
class ACTObjectPool final : public platform::Object {
 public:
  using AssetObject = std::shared_ptr<ACTAssetObject>;
  using Taker = platform::Action<AssetObject>;

  static constexpr float USE_TIMEOUT = 300;  // seconds; see `UnloadUnusedAssets`
  static constexpr std::string_view ReplacementRes = "Characters/Avatar/EmptyPrefab.prefab";

  // For all pools.
  struct Switches {
    std::set<std::string> NotLoadResources;  // paths for which `ReplacementRes` is loaded
  };
  static Switches& Shared() { return platform::Singleton<Switches>(); }

  // The hidden object lies below `home`.
  explicit ACTObjectPool(platform::SceneObject& home);

  void SetAssetLoader(std::unique_ptr<IACTAssetLoader> newLoader) { loader = std::move(newLoader); }
  IACTAssetLoader& assetLoader() const { return *loader; }

  // Gives an inactive object of the template, as new and without a parent. An idle one comes in this call, a
  // new one once it is loaded. Null if the template is missing. If the taker is gone by then, the object
  // stays idle.
  void CreateGameObject(std::string_view strPath, const Taker& taker);
  // Takes an object back. If it was destroyed meanwhile, it is forgotten.
  void ReleaseGameObject(const AssetObject& assetObject);

  // Destroys all idle objects. Those in use come back later, and go with the next call.
  void ClearPool();
  // Destroys the objects of one template, in use or not.
  void ClearObject(std::string_view path);
  // Does so for all templates that nobody has asked for within `USE_TIMEOUT`.
  void UnloadUnusedAssets();

 private:
  // All objects of one template.
  struct Stock {
    std::vector<AssetObject> objects;  // the oldest first
    double lastUse = 0;                // in real time
  };

  static AssetObject FindIdle(Stock& stock);
  static void Lend(ACTAssetObject& assetObject);
  void Park(ACTAssetObject& assetObject) const;
  AssetObject Add(const std::string& path, platform::Ref<platform::SceneObject> object);

  std::unique_ptr<IACTAssetLoader> loader;
  platform::Ref<platform::SceneObject> hidden;
  std::map<std::string, Stock, std::less<>> stocks;
};
