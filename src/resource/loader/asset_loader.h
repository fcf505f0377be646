#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/crypto/bit_cryto.h"
#include "platform/core/delegate.h"
#include "platform/core/routine.h"
#include "platform/scene/component.h"
#include "resource/loader/bundle_table.h"

// Somebody who waits for bundles. The loader uses the object again.
struct LoadRequest {
  uint64_t number = 0;
  std::vector<BundlePlace> bundles;
  size_t missing = 0;
  bool parseWhenLoaded = true;  // else it waits for their copies
  platform::Action<> callback;
};

// Loads bundles, five side by side and each once however many ask for it, and takes them away again. A bundle
// that cannot be had counts as loaded, without objects. Only `ObjectPool` and `AssetStatus` talk to the
// loader.
class AssetLoader final : public platform::Component {
 public:
  static constexpr int32_t COCURRENT_LOADING_COUNT = 5;
  static constexpr int32_t MIN_DELETE_ASSET_INTERVAL = 120;  // seconds

  // Raises until `InitAssetLoader` has made the loader, on an object that persists.
  static AssetLoader& Instance();
  static void InitAssetLoader();

  // `callback` runs after this call, once all are there; or, without `parseWhenLoaded`, once the folder of
  // copies has them all. Requests that end in one frame are answered in their order.
  void LoadAssetList(std::span<const BundlePlace> bundles, const platform::Action<>& callback,
                     bool parseWhenLoaded = true);

  size_t GetLoadingAssetCount() const { return loading; }
  int32_t GetLoadAssetCount() const { return started; }
  bool IsNeedLoadingAsset() const { return unanswered > 0; }
  platform::RoutineHandle CreateWaitForLoadingAssetCoroutine() { return Start(WaitForLoadingAsset()); }
  void WaitForOneFrame(platform::Action<> callback) { Start(CallNextFrame(std::move(callback))); }

  // The objects of the bundle end, unless another one brings them, too.
  static void DeleteAssetImmediate(BundlePlace place);
  // Closes and forgets the bundle of a scene, once that is loaded.
  void UnloadEngineAssetBundle(BundlePlace place);

  int32_t DELETE_ASSET_INTERVAL = MIN_DELETE_ASSET_INTERVAL;

 private:
  void OnCreated() override;
  void OnFrame() override;
  void OnDestroyed() override;

  void Enqueue(BundlePlace place);
  platform::Routine<> KeepLoading();
  platform::Routine<> Load(BundlePlace place);
  platform::Routine<> LoadDescription(BundlePlace place);
  platform::Routine<> LoadBundle(BundlePlace place);
  platform::Routine<platform::Ref<platform::Bundle>> Fetch(BundleRow& row);
  std::string Descrambled(std::string bytes);
  void Fail(BundlePlace place, std::string_view reason, bool isDownload);
  platform::Routine<> TryAgainLater(BundlePlace place);
  void MarkActive(BundlePlace place);

  platform::Routine<> KeepAnswering();
  void AnswerWaiting(BundleRow& row, bool hasObjects);
  void PutInTurn(LoadRequest& request);
  void AnswerRequests();
  platform::Routine<> WaitForLoadingAsset();
  void PrintAssetLoadedCallbackList() const;
  static platform::Routine<> CallNextFrame(platform::Action<> callback);

  std::deque<BundlePlace> queue;
  size_t loading = 0;
  int32_t started = 0;
  double lastDeleteAssetTime = 0;
  std::optional<BitCryto> descrambler;

  std::vector<std::unique_ptr<LoadRequest>> requests;
  std::vector<LoadRequest*> freeRequests;
  std::vector<LoadRequest*> done;  // a heap: the oldest first
  size_t unanswered = 0;
  uint64_t lastNumber = 0;
};
