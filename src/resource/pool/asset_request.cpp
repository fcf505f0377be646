#include "resource/pool/asset_request.h"

#include <algorithm>
#include <utility>

#include "resource/delay/delayed_config.h"
#include "resource/loader/active_objects.h"
#include "resource/pool/asset_auto_releaser.h"
#include "resource/pool/asset_manifest.h"
#include "resource/pool/object_pool.h"

using namespace platform;

// Whoever asked may be gone. Then nothing is made, and the references go back.
void AssetRequest::Answer() {
  std::visit(
      [this](const auto& done) {
        if (done) return Give(done);
        if (takesReferences) ReleaseAssets();
        ObjectPool::Instance().Recycle(*this);
      },
      std::exchange(callback, {}));
}

// A request is free for the next question before its callback runs. The first hooks of new objects may end
// whoever asked for them. Then the objects go, too.

void AssetRequest::Give(const Action<>& done) {
  ObjectPool::Instance().Recycle(*this);
  done();
}

template <class T> void AssetRequest::Give(const AssetAnswer<T>& done) {
  const Ref<T> result = Take<T>(assets[0]);
  if constexpr (std::same_as<T, SceneObject>) {
    ReleaseAssets();
    if (!done) Destroy(result);
  }
  ObjectPool::Instance().Recycle(*this);
  done(result);
}

template <class T> void AssetRequest::Give(const AssetAnswers<T>& done) {
  std::vector<Ref<T>> results;
  results.reserve(assets.size());
  for (Asset& asset : assets) results.push_back(Take<T>(asset));
  if constexpr (std::same_as<T, SceneObject>) {
    ReleaseAssets();
    if (!done) std::ranges::for_each(results, [](const Ref<T>& object) { Destroy(object); });
  }
  ObjectPool::Instance().Recycle(*this);
  done(std::move(results));
}

void AssetRequest::Give(const AssetAnswers<Scene>& done) {
  ObjectPool::Instance().LoadEngines(assets, done);
  ObjectPool::Instance().Recycle(*this);
}

template <class T> Ref<T> AssetRequest::Take(Asset& asset) {
  if constexpr (std::same_as<T, SceneObject>) {
    return MakeInstance(asset);
  } else {
    return Find(asset).As<T>();
  }
}

Ref<Object> AssetRequest::Find(const Asset& asset) {
  if (!asset.place) return nullptr;
  const Ref<Object> found = ActiveObjects::Instance().GetActiveObject(
      AssetManifest::Instance().GetOwnBundle(*asset.place), asset.isDelayed);
  if (const Ref<SceneObject> model = found.As<SceneObject>())
    asset.isDelayed ? DelayedConfig::SetDelayTag(*model) : DelayedConfig::EndDelay(*model);
  return found;
}

// The new object takes the reference over.
Ref<SceneObject> AssetRequest::MakeInstance(Asset& asset) {
  const Ref<Object> found = Find(asset);
  if (!found) return nullptr;
  const std::string& path = AssetManifest::Instance().GetAssetPath(*asset.place);
  const Ref<SceneObject> model = found.As<SceneObject>();
  if (!model) {
    EngineLog::Error("----------" + path);
    return nullptr;
  }
  Ref<SceneObject> instance;
  RunLogged(path, [&] { instance = SceneObject::Copy(*model); });
  if (!instance) return nullptr;  // a copy may also destroy itself at once
  instance->Add<AssetAutoReleaser>()->asset = Held(path, ObjectPool::Instance());
  asset.place.reset();
  return instance;
}

// Gives back the references that no object has taken over. Only now, since other assets of this request may
// need the same bundles.
void AssetRequest::ReleaseAssets() {
  for (const Asset& asset : assets) {
    if (asset.place) ObjectPool::Instance().DecreaseAssetReference(*asset.place);
  }
}
