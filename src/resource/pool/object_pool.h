#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/routine_scheduler.h"
#include "platform/core/singleton.h"
#include "resource/pool/asset_manifest.h"
#include "resource/pool/asset_request.h"
#include "resource/pool/asset_source.h"

// The only way to an asset. An asset path names it for the game; the `AssetManifest` tells which bundles it
// needs, and `AssetStatus` which of them are there. Main thread only.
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

  // What start-up may set afterwards. An empty address changes nothing, and neither does an interval of up to
  // 120 seconds.
  void SetRemoteURL(std::string_view address);
  void SetDeleteAssetInterval(int32_t interval);
  // The files that the read-only folder has.
  void SetStreamingAssetsFilesInfo(const std::set<std::string>& files);
  // Start-up reads this list, but nobody needs what it says.
  void SetExternalInfo(std::string_view /*jsonContent*/) {}
  void SetFontAssetPath(std::string_view language);
  void SetCanSaveToExternal(bool state);

  // Each of these calls back once, in a later frame. The result is null where there is no such asset. An
  // empty path asks for none: it stands for one whose pack is missing and names no substitute.
  void GetObject(std::string_view path, const AssetAnswer<platform::Object>& callback);
  void GetObjects(const Paths& paths, const ObjectsAction& callback) override;
  void GetTextAsset(std::string_view path, const AssetAnswer<platform::TextAsset>& callback);
  void GetAudioClip(std::string_view path, const AssetAnswer<platform::AudioClip>& callback);
  void GetAudioClips(const Paths& paths, const AssetAnswers<platform::AudioClip>& callback);
  // New objects of a template. Their references go with them.
  void GetGameObject(std::string_view path, const GameObjectAction& callback);
  void GetGameObjects(const Paths& paths, const GameObjectsAction& callback);
  void GetGameObjectsWithDelay(const Paths& paths, const GameObjectsAction& callback, bool localDelay,
                               bool localNotDelay);
  // Calls back a frame later than the others, when the object's first frame is over.
  void GetUIGameObject(std::string_view path, const GameObjectAction& callback);
  // The new scenes stand beside those that are there. Their references go with them.
  void GetScene(std::string_view path, const AssetAnswer<platform::Scene>& callback);
  void GetScenes(const Paths& paths, const AssetAnswers<platform::Scene>& callback);

  // These take no reference. `callback` may be empty.
  void PreloadAsset(const Paths& paths, const platform::Action<>& callback, bool localDelay = false,
                    bool localNotDelay = false);
  void LoadAssetByPhysicalPath(const Paths& physicalPaths, const platform::Action<>& callback);
  // Only sees to it that the folder of copies has the files.
  void PreloadAssetFile(const Paths& physicalPaths, const platform::Action<>& callback);

  void Release(std::string_view path) override;
  // These assets stay to the end, and are no longer counted.
  void DontDestroy(const Paths& paths);

  // The bundles whose last reference was given back go now. The loader calls it every two minutes.
  void DeleteZeroReferencedAsset();
  // Around a change of the scene: all bundles go that nobody uses. The first is called on pause, too.
  void OnBeforeEnterScene();
  void OnAfterEnterScene();

  // The loaded object with that key. A description gives what it describes.
  platform::Ref<platform::Object> GetAssemblyObject(std::string_view key);

  std::string ASSET_ROOT_PATH;  // bundles are sought here first, and copies kept. Empty until `Initialize`
  std::string ASSET_SP_PATH;    // where bundles are sought second: the folder of unpacked packs
  bool isReleaseMode = false;

  // A text of the package, or an empty one.
  platform::Delegate<std::string(std::string_view fileName)> GetJson;
  // The path to ask for in place of this one, while its pack is missing.
  platform::Delegate<std::string(std::string_view path)> GetResMapping;
  platform::Delegate<Paths(const Paths& paths)> GetResMappings;
  // In the editor `WriteLog` hears of each path that is asked for, unless `WriteLogForSP` is off.
  platform::Action<std::string_view /*path*/> WriteLog;
  bool WriteLogForSP = true;

 private:
  friend class AssetRequest;

  using Manner = AssetRequest::Manner;
  using Place = AssetManifest::Place;

  template <class Texts>
  void LoadAsset(const Texts& paths, AssetRequest::Callback callback, Manner manner = {});
  void LoadAsset(std::string_view path, AssetRequest::Callback callback);
  bool IsDelayed(std::string_view path, const Manner& manner);
  AssetRequest& TakeRequest();
  void Recycle(AssetRequest& request) { freeRequests.push_back(&request); }

  void DecreaseAssetReference(Place asset);

  void DeleteUnusedAsset();
  void DeleteIfFree(uint32_t bundle);

  void LoadEngines(std::vector<AssetRequest::Asset> assets, AssetAnswers<platform::Scene> callback);
  platform::Routine<> LoadScenes(std::vector<AssetRequest::Asset> assets,
                                 AssetAnswers<platform::Scene> callback);
  platform::Routine<platform::Ref<platform::Scene>> LoadScene(Place asset);

  std::vector<uint32_t> toDelete;  // bundles that lost their last reference, each once

  // For late loading: whether an asset comes without its textures and meshes, and the bundles of those.
  std::map<std::string, bool, std::less<>> delayPathDict;
  std::set<uint32_t> delayPhysicalPathSet;

  std::vector<std::unique_ptr<AssetRequest>> requests;
  std::vector<AssetRequest*> freeRequests;
  std::vector<uint32_t> wantedBundles;  // of the question in hand
};
