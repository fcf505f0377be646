#include "resource/pool/object_pool.h"

#include <algorithm>
#include <filesystem>
#include <iterator>
#include <utility>

#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/const_string.h"
#include "foundation/text/text_utils.h"
#include "platform/assets/loading.h"
#include "platform/core/engine_log.h"
#include "platform/core/waits.h"
#include "platform/data/json.h"
#include "platform/files/files.h"
#include "resource/assembly/asset_creator.h"
#include "resource/delay/delayed_config.h"
#include "resource/loader/active_objects.h"
#include "resource/loader/asset_loader.h"
#include "resource/loader/bundle_source.h"
#include "resource/loader/font_bundle.h"
#include "resource/mapping/resource_mapping_manager.h"
#include "resource/pool/asset_auto_releaser.h"
#include "resource/pool/asset_manifest.h"
#include "resource/pool/release_manifest.h"

using namespace platform;

namespace {
struct PoolFolders : foundation::Names<PoolFolders> {
  const std::string UnpackedPacks = Text(11202);
};

BundleTable& Bundles() { return BundleTable::Instance(); }
AssetManifest& Manifest() { return AssetManifest::Instance(); }
AssetLoader& Loader() { return AssetLoader::Instance(); }

std::vector<BundlePlace> PlacesOf(const ObjectPool::Paths& physicalPaths) {
  std::vector<BundlePlace> places;
  for (const std::string& path : physicalPaths) places.push_back(Bundles().PlaceOf(path));
  return places;
}
}  // namespace

// Start-up.

// These singletons must outlive the pool, since a reference may go back at the very end.
ObjectPool::ObjectPool() {
  Bundles();
  ActiveObjects::Instance();
  Manifest();
  GetResMapping = decltype(GetResMapping)::Of<&ResourceMappingManager::GetResMapping>();
  GetResMappings = decltype(GetResMappings)::Of<&ResourceMappingManager::GetResMappings>();
}

void ObjectPool::Initialize(std::string_view rootPath, std::string_view jsonContent,
                            int32_t deleteAssetInterval, bool releaseMode) {
  Initialize(rootPath, ReadReleaseManifest(jsonContent), deleteAssetInterval, releaseMode);
}

void ObjectPool::Initialize(std::string_view rootPath, ReleaseAssetRecord record, int32_t deleteAssetInterval,
                            bool releaseMode) {
  record.Reset();
  isReleaseMode = releaseMode;
  ASSET_ROOT_PATH = fmt::format("{}{}/", rootPath, ConstString::Instance().ResourcesPath);
  ASSET_SP_PATH = std::string(rootPath) + PoolFolders::Instance().UnpackedPacks;
  RunLogged("the folders of assets", [&] {  // without them the package still serves
    if (IsRunInMemory) return;
    Files::MakeFolders(ASSET_ROOT_PATH);
    if (isReleaseMode) Files::MakeFolders(ASSET_SP_PATH);
  });
  Bundles().Fill(record);
  Manifest().Fill(std::move(record));
  AssetLoader::InitAssetLoader();
  SetDeleteAssetInterval(deleteAssetInterval);
}

void ObjectPool::SetRemoteURL(std::string_view address) { BundleSource::Instance().SetRemoteURL(address); }

void ObjectPool::SetDeleteAssetInterval(int32_t interval) {
  if (interval > AssetLoader::MIN_DELETE_ASSET_INTERVAL) Loader().DELETE_ASSET_INTERVAL = interval;
}

void ObjectPool::SetStreamingAssetsFilesInfo(const std::set<std::string>& files) {
  BundleSource::Instance().StreamingAssetsFilesInfo = files;
}

void ObjectPool::SetFontAssetPath(std::string_view language) {
  FontBundle::Instance().SetFontAssetPath(language);
}

void ObjectPool::SetCanSaveToExternal(bool state) { BundleSource::Instance().canSaveToExternal = state; }

// Getting.

void ObjectPool::GetObject(std::string_view path, const AssetAnswer<Object>& callback) {
  LoadAsset(path, callback);
}

void ObjectPool::GetObjects(const Paths& paths, const ObjectsAction& callback) { LoadAsset(paths, callback); }

void ObjectPool::GetTextAsset(std::string_view path, const AssetAnswer<TextAsset>& callback) {
  LoadAsset(path, callback);
}

void ObjectPool::GetAudioClip(std::string_view path, const AssetAnswer<AudioClip>& callback) {
  LoadAsset(path, callback);
}

void ObjectPool::GetAudioClips(const Paths& paths, const AssetAnswers<AudioClip>& callback) {
  LoadAsset(paths, callback);
}

void ObjectPool::GetGameObject(std::string_view path, const GameObjectAction& callback) {
  LoadAsset(path, callback);
}

void ObjectPool::GetGameObjects(const Paths& paths, const GameObjectsAction& callback) {
  LoadAsset(paths, callback);
}

void ObjectPool::GetGameObjectsWithDelay(const Paths& paths, const GameObjectsAction& callback,
                                         bool localDelay, bool localNotDelay) {
  LoadAsset(paths, callback, {.localDelay = localDelay, .localNotDelay = localNotDelay});
}

// Whoever asked may be gone by then. What was made goes, too; so do scenes.
void ObjectPool::GetUIGameObject(std::string_view path, const GameObjectAction& callback) {
  const auto wait = [callback](Ref<SceneObject> object) {
    Loader().WaitForOneFrame(
        Action<>::Unowned([callback, object] { callback ? callback(object) : Destroy(object); }));
  };
  GetGameObject(path, GameObjectAction::Unowned(wait));
}

void ObjectPool::GetScene(std::string_view path, const AssetAnswer<Scene>& callback) {
  const auto takeFirst = [callback](const std::vector<Ref<Scene>>& scenes) {
    callback ? callback(scenes[0]) : Scenes::Unload(scenes[0]);
  };
  GetScenes({std::string(path)}, AssetAnswers<Scene>::Unowned(takeFirst));
}

void ObjectPool::GetScenes(const Paths& paths, const AssetAnswers<Scene>& callback) {
  LoadAsset(paths, callback);
}

void ObjectPool::PreloadAsset(const Paths& paths, const Action<>& callback, bool localDelay,
                              bool localNotDelay) {
  LoadAsset(paths, callback,
            {.takesReferences = false, .localDelay = localDelay, .localNotDelay = localNotDelay});
}

// What came in a folder has a path, but no bundle of its own.
void ObjectPool::LoadAssetByPhysicalPath(const Paths& physicalPaths, const Action<>& callback) {
  Paths bundles;
  std::ranges::copy_if(physicalPaths, std::back_inserter(bundles), [](const std::string& path) {
    return Bundles().Find(path) || !ActiveObjects::Instance().Contains(path);
  });
  Loader().LoadAssetList(PlacesOf(bundles), callback);
}

void ObjectPool::PreloadAssetFile(const Paths& physicalPaths, const Action<>& callback) {
  Loader().LoadAssetList(PlacesOf(physicalPaths), callback, false);
}

void ObjectPool::LoadAsset(std::string_view path, AssetRequest::Callback callback) {
  LoadAsset(std::span(&path, 1), std::move(callback));
}

// After warm-up a question allocates nothing.
template <class Texts>
void ObjectPool::LoadAsset(const Texts& paths, AssetRequest::Callback callback, Manner manner) {
  if (EnginePropUtils::Instance().IsEditor && WriteLogForSP) {
    for (const std::string_view path : paths) WriteLog(path);
  }
  AssetLoader& loader = Loader();
  AssetRequest& request = TakeRequest();
  request.assets.clear();
  request.takesReferences = manner.takesReferences;
  request.callback = std::move(callback);
  wantedBundles.clear();
  for (const std::string_view path : paths) {
    AssetRequest::Asset& asset = request.assets.emplace_back();
    const Place* place = path.empty() ? nullptr : Manifest().FindAsset(path);
    if (!place) continue;
    asset = {*place, IsDelayed(path, manner)};
    for (const Place bundle : Manifest().GetBundles(*place)) {
      BundleRow& row = Bundles()[bundle];
      if (manner.takesReferences && row.memory.GetMemoryStrategy() == MemoryWord::Counted) ++row.references;
      // What is there already must not go while the rest comes: materials may show it.
      if (asset.isDelayed && !row.isActive && DelayedConfig::IsPhysicalPathCanDelay(row.path)) {
        delayPhysicalPathSet.insert(bundle);
      } else {
        wantedBundles.push_back(bundle);
      }
    }
  }
  loader.LoadAssetList(wantedBundles, Action<>::Of<&AssetRequest::Answer>(&request));
}

bool ObjectPool::IsDelayed(std::string_view path, const Manner& manner) {
  const bool isMarked = DelayedConfig::IsPlatformCanDelay() || manner.localDelay || manner.localNotDelay;
  if (isMarked && DelayedConfig::IsPathCanDelay(path))
    delayPathDict[std::string(path)] = !manner.localNotDelay;
  const auto known = delayPathDict.find(path);
  return known != delayPathDict.end() && known->second;
}

AssetRequest& ObjectPool::TakeRequest() {
  if (freeRequests.empty())
    freeRequests.push_back(requests.emplace_back(std::make_unique<AssetRequest>()).get());
  AssetRequest& request = *freeRequests.back();
  freeRequests.pop_back();
  return request;
}

// Scenes.

// Until all scenes are loaded, their bundles are spared and stay open.
void ObjectPool::LoadEngines(std::vector<AssetRequest::Asset> assets, AssetAnswers<Scene> callback) {
  for (const auto& [place, isDelayed] : assets) {
    if (!place) continue;
    for (const Place bundle : Manifest().GetBundles(*place)) ++Bundles()[bundle].requests;
  }
  Loader().Start(LoadScenes(std::move(assets), std::move(callback)));
}

Routine<> ObjectPool::LoadScenes(std::vector<AssetRequest::Asset> assets, AssetAnswers<Scene> callback) {
  std::vector<Ref<Scene>> scenes;
  for (const AssetRequest::Asset& asset : assets) {
    scenes.emplace_back();
    if (asset.place) scenes.back() = co_await LoadScene(*asset.place);
  }
  for (const AssetRequest::Asset& asset : assets) {
    if (!asset.place) continue;
    for (const Place bundle : Manifest().GetBundles(*asset.place)) {
      if (--Bundles()[bundle].requests == 0) Loader().UnloadEngineAssetBundle(bundle);
    }
  }
  if (!callback) std::ranges::for_each(scenes, Scenes::Unload);
  callback(std::move(scenes));
}

// The scene holds the reference, in an object of its own.
Routine<Ref<Scene>> ObjectPool::LoadScene(Place asset) {
  const std::string path = Manifest().GetAssetPath(asset);
  Held reference(path, *this);
  const auto loading = Scenes::Load(std::filesystem::path(path).stem().string(), SceneLoad::Additive);
  Ref<Scene> scene;
  try {
    co_await Done(loading);
    scene = loading->GetResult();
  } catch (const Error& error) {
    EngineLog::Error(fmt::format("the scene {}: {}", path, error.what()));
  }
  if (scene) {
    const Ref<SceneObject> holder = SceneObject::Create("AssetAutoReleaser");
    holder->MoveToScene(*scene);
    holder->Add<AssetAutoReleaser>()->asset = std::move(reference);
  }
  co_return scene;
}

// References.

void ObjectPool::Release(std::string_view path) {
  if (const Place* asset = Manifest().TryFindAsset(path)) DecreaseAssetReference(*asset);
}

void ObjectPool::DecreaseAssetReference(Place asset) {
  for (const Place bundle : Manifest().GetBundles(asset)) {
    BundleRow& row = Bundles()[bundle];
    const int32_t strategy = row.memory.GetMemoryStrategy();
    if (strategy == MemoryWord::Uncounted) {
      DeleteIfFree(bundle);
    } else if (strategy == MemoryWord::Counted && row.references == 0) {
      EngineLog::Error("_assetReferenceCountDict key Error:" + row.path);
    } else if (strategy == MemoryWord::Counted && --row.references == 0) {
      if (!std::exchange(row.isToDelete, true)) toDelete.push_back(bundle);
    }
  }
}

void ObjectPool::DontDestroy(const Paths& paths) {
  for (const std::string& path : paths) {
    const Place* asset = Manifest().FindAsset(path);
    if (!asset) continue;
    for (const Place bundle : Manifest().GetBundles(*asset)) {
      BundleRow& row = Bundles()[bundle];
      row.memory = row.memory.With(MemoryWord::Kept);
    }
  }
}

// A bundle that a request waits for has its turn in the next round.
void ObjectPool::DeleteZeroReferencedAsset() {
  for (const uint32_t bundle : std::exchange(toDelete, {})) {
    BundleRow& row = Bundles()[bundle];
    row.isToDelete = row.requests > 0;
    if (row.isToDelete) {
      toDelete.push_back(bundle);
    } else if (!row.IsInUse()) {
      DeleteIfFree(bundle);
    }
  }
  AssetCreator::Instance().OnDeleteZeroReferrencedAsset();
}

void ObjectPool::DeleteUnusedAsset() {
  for (BundlePlace place = 0; place < Bundles().All().size(); ++place) {
    const BundleRow& row = Bundles()[place];
    if (row.isActive && !row.IsInUse()) DeleteIfFree(place);
  }
}

// A bundle whose objects a request waits for stays. One that was left out for late loading may never have
// come.
void ObjectPool::DeleteIfFree(BundlePlace bundle) {
  const BundleRow& row = Bundles()[bundle];
  if (row.requests > 0 || (!row.isActive && delayPhysicalPathSet.contains(bundle))) return;
  AssetLoader::DeleteAssetImmediate(bundle);
}

void ObjectPool::OnBeforeEnterScene() {
  OnAfterEnterScene();
  if (!DelayedConfig::IsPlatformCanDelay()) delayPathDict.clear();
}

void ObjectPool::OnAfterEnterScene() {
  DeleteZeroReferencedAsset();
  DeleteUnusedAsset();
}

// A template that others only take parts from is made late, since its own textures may not be there.
// `AssetRequest` completes it for whoever wants it whole.
Ref<Object> ObjectPool::GetAssemblyObject(std::string_view key) {
  return ActiveObjects::Instance().GetActiveObject(key, true);
}
