#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/routine_scheduler.h"
#include "platform/core/singleton.h"
#include "platform/data/ordered_map.h"
#include "platform/render/shader.h"
#include "platform/render/texture.h"
#include "proto/records/asset_records.h"
#include "resource/pool/asset_request.h"
#include "resource/pool/asset_source.h"

// The only way to an asset. An asset path names it for the game; the manifest tells which bundles it needs,
// and the last of those is its own. A bundle is named by its physical path. Main thread only.
//
// Whoever gets an asset holds a reference on its path, and gives it back with `Release`, or lets a `Held` or
// an `AssetSlot` do so. Objects and scenes give theirs back by themselves when they end.
class ObjectPool final : public AssetSource {
 public:
  using GameObjectAction = AssetAnswer<platform::SceneObject>;
  using GameObjectsAction = AssetAnswers<platform::SceneObject>;

  static ObjectPool& Instance() { return platform::Singleton<ObjectPool>(); }
  ObjectPool();

  // What start-up sets before the manifest comes.
  void SetIsWWW(bool isOn) { IsWWW = isOn; }
  void SetIsAsync(bool isOn) { IsAsnycLoad = isOn; }
  bool IsRunInMemory = false;  // no folder is made, and no copy kept
  bool IsWWW = false;          // local bundles come by requests, too
  bool IsAsnycLoad = false;    // files are read beside the frames
  std::string SockpuppetCode;  // the key of scrambled bundles; empty for plain ones

  // The manifest of all assets, as JSON. It raises if that is damaged. `deleteAssetInterval` is in seconds.
  void Initialize(std::string_view rootPath, std::string_view jsonContent, int32_t deleteAssetInterval,
                  bool isReleaseMode);
  void Initialize(std::string_view rootPath, ReleaseAssetRecord releaseAssetRecord,
                  int32_t deleteAssetInterval, bool isReleaseMode);

  // What it may set afterwards. An empty address changes nothing, and neither does an interval of up to 120
  // s.
  void SetRemoteURL(std::string_view address);
  void SetDeleteAssetInterval(int32_t interval);
  // The files that the read-only folder has.
  void SetStreamingAssetsFilesInfo(const std::set<std::string>& files);
  void SetExternalInfo(std::string_view /*jsonContent*/) {}
  void SetVersionInfo(std::string_view jsonContent);
  int32_t GetVersion(std::string_view physicalPath) const;  // 0 for one without
  void SetFontAssetPath(std::string_view language);
  void SetCanSaveToExternal(bool state);

  // Each calls back once, in a later frame. Where there is no such asset the result is null.
  void GetObject(std::string_view path, const AssetAnswer<platform::Object>& callback);
  void GetObjects(const Paths& paths, const ObjectsAction& callback) override;
  void GetObjectsWithDelay(const Paths& paths, const ObjectsAction& callback, bool localDelay,
                           bool localNotDelay);
  void GetTextAsset(std::string_view path, const AssetAnswer<platform::TextAsset>& callback);
  void GetAudioClip(std::string_view path, const AssetAnswer<platform::AudioClip>& callback);
  void GetAudioClips(const Paths& paths, const AssetAnswers<platform::AudioClip>& callback);
  // New objects of a template. Their references go with them.
  void GetGameObject(std::string_view path, const GameObjectAction& callback);
  void GetGameObjects(const Paths& paths, const GameObjectsAction& callback);
  void GetGameObjectsWithDelay(const Paths& paths, const GameObjectsAction& callback, bool localDelay,
                               bool localNotDelay);
  // Calls back a frame later, when the object's first frame is over.
  void GetUIGameObject(std::string_view path, const GameObjectAction& callback);
  // Beside the scenes that stand. Their references go with them.
  void GetScene(std::string_view path, const AssetAnswer<platform::Scene>& callback);
  void GetScenes(const Paths& paths, const AssetAnswers<platform::Scene>& callback);

  // These take no reference. `callback` may be empty.
  void PreloadAsset(const Paths& paths, const platform::Action<>& callback, bool localDelay = false,
                    bool localNotDelay = false);
  void LoadAssetByPhysicalPath(const Paths& physicalPaths, const platform::Action<>& callback);
  // Only sees to it that the files are in the external folder.
  void PreloadAssetFile(const Paths& physicalPaths, const platform::Action<>& callback);

  void Release(std::string_view path) override;
  // These assets stay to the end, and are no longer counted.
  void DontDestroy(const Paths& paths);

  // The bundles whose last reference was given back go now. The loader calls it every two minutes.
  void DeleteZeroReferencedAsset();
  // Around a change of the scene: all bundles go that nobody uses. The first is called on pause, too.
  void OnBeforeEnterScene();
  void BeforeLoadScene() {}
  void OnAfterEnterScene();
  void AfterLoadScene() {}

  // No download is kept.
  void RemovePresistWww(std::string_view /*path*/) {}
  std::string GetPresistAssetData(std::string_view /*physicalPath*/) const { return {}; }

  // The manifest. `CheckAssetExists` logs a path that it does not list.
  bool CheckAssetExists(std::string_view path) const { return FindAsset(path) != nullptr; }
  Paths GetAssetPaths() const { return releaseAssetRecord.assetPathRecord; }
  Paths GetDependAssetPhysicalPathList(std::string_view path) const;
  std::string ConvertPathToPhysicalPath(std::string_view path) const;
  bool IsExternalAsset(std::string_view physicalPath) const;
  bool IsLoadFromFileSystem(std::string_view physicalPath) const;
  bool GetUnloadStrategy(std::string_view physicalPath) const;  // whether its file is closed once it is read
  bool ExistsInLocal(std::string_view physicalPath) const;
  bool IsAssetInUse(std::string_view physicalPath) const;
  bool HasExternalAsset() const { return false; }

  // What is loaded, by physical path or by the key of an object. A description gives what it describes.
  platform::Ref<platform::Object> GetAssemblyObject(std::string_view physicalPath);
  platform::Ref<platform::Shader> GetAssemblyShader(std::string_view physicalPath);
  platform::Ref<platform::Shader> GetShader(std::string_view physicalPath) {
    return GetAssemblyShader(physicalPath);
  }
  platform::Ref<platform::Texture> GetDefaultParticleTexture();
  // A parsed description. One that is missing or damaged is logged, and empty.
  const platform::Map& GetShadowJsonData(std::string_view physicalPath);
  bool IsLoadedAsset(std::string_view physicalPath) const;
  bool IsActiveObject(std::string_view key) const;
  platform::OrderedMap<std::string, Paths> GetActiveAssetDict() const;  // the keys of each bundle
  std::set<std::string> GetAssetToDeletePhysicalPathSet() const;
  std::map<std::string, int32_t> GetAssetReferenceCountDict() const;
  void LogReference() const;

  // How busy the loader is.
  bool HasLoadingAsset() const;
  bool IsBusy() const { return HasLoadingAsset(); }
  bool IsNeedLoadingAsset() const;  // somebody waits for an answer
  int32_t GetLoadAssetCount() const;
  std::map<std::string, int32_t> GetAssetLoadedCountSet() const;
  // From 0 to 1: how much of all their bundles is loaded.
  float GetLoadingProgress(const Paths& paths) const;
  // Ends when nobody waits any more, or after 10 seconds.
  platform::RoutineHandle WaitForLoadingAsset();

  void PrepareMaterials(const Paths& prewarmupShaders);
  // Pairs such as "a:1,b:2". The first of a key counts.
  static platform::OrderedMap<std::string, std::string> ParseMap(std::string_view strMap,
                                                                 char keyValueSpriter, char mapSpriter);

  std::string ASSET_ROOT_PATH;  // bundles are sought here first, and copies kept. Empty until `Initialize`
  std::string ASSET_SP_PATH;    // and here second
  bool isReleaseMode = false;

  // A text of the package, or an empty one.
  platform::Delegate<std::string(std::string_view fileName)> GetJson;
  // The path to ask for in place of this one, while its pack is missing.
  platform::Delegate<std::string(std::string_view path)> GetResMapping;
  platform::Delegate<Paths(const Paths& paths)> GetResMappings;
  // In the editor it hears of each path that is asked for, unless the second is off.
  platform::Action<std::string_view /*path*/> WriteLog;
  bool WriteLogForSP = true;

 private:
  friend class AssetRequest;

  using Manner = AssetRequest::Manner;
  using BundleList = std::span<const uint16_t>;

  template <class Texts>
  void LoadAsset(const Texts& paths, AssetRequest::Callback callback, Manner manner = {});
  void LoadAsset(std::string_view path, AssetRequest::Callback callback);
  bool IsDelayed(std::string_view path, const Manner& manner);
  AssetRequest& TakeRequest();
  void Recycle(AssetRequest& request) { freeRequests.push_back(&request); }

  // Its place in the manifest. One that is not there is logged, and null.
  const uint16_t* FindAsset(std::string_view path) const;
  // The rest is by that place.
  const std::string& GetAssetPath(uint16_t asset) const { return releaseAssetRecord.assetPathRecord[asset]; }
  BundleList GetBundles(uint16_t asset) const { return releaseAssetRecord.GetAssetDependence(asset); }
  std::string_view GetOwnBundle(uint16_t asset) const;  // empty for one without bundles
  void DecreaseAssetReference(uint16_t asset);

  void DeleteUnusedAsset();
  void DeleteIfFree(uint32_t bundle);

  void LoadEngines(std::vector<AssetRequest::Asset> assets, AssetAnswers<platform::Scene> callback);
  platform::Routine<> LoadScenes(std::vector<AssetRequest::Asset> assets,
                                 AssetAnswers<platform::Scene> callback);
  platform::Routine<platform::Ref<platform::Scene>> LoadScene(uint16_t asset);

  ReleaseAssetRecord releaseAssetRecord;
  platform::OrderedMap<std::string, int32_t> versionDict;
  std::vector<uint32_t> toDelete;  // bundles that lost their last reference, each once

  // Of late loading: whether an asset comes without its textures and meshes, and which bundles those are.
  std::map<std::string, bool, std::less<>> delayPathDict;
  std::set<uint32_t> delayPhysicalPathSet;

  std::vector<std::unique_ptr<AssetRequest>> requests;
  std::vector<AssetRequest*> freeRequests;
  std::vector<uint32_t> wantedBundles;  // of the question in hand
};
