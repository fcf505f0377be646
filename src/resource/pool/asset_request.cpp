#include "resource/pool/asset_request.h"

#include <utility>

#include "resource/delay/delayed_config.h"
#include "resource/loader/active_objects.h"
#include "resource/pool/asset_auto_releaser.h"
#include "resource/pool/object_pool.h"

using namespace platform;

Ref<Object> AssetRequest::Find(const Asset& asset) {
  if (!asset.place) return nullptr;
  return ActiveObjects::Instance().GetActiveObject(ObjectPool::Instance().GetOwnBundle(*asset.place),
                                                   asset.isDelayed);
}

// A new object, which holds the reference. Without a template the reference goes back.
Ref<SceneObject> AssetRequest::MakeInstance(const Asset& asset) {
  if (!asset.place) return nullptr;
  ObjectPool& pool = ObjectPool::Instance();
  const std::string& path = pool.GetAssetPath(*asset.place);
  Held reference(path, pool);
  const Ref<Object> found = Find(asset);
  const Ref<SceneObject> model = found.As<SceneObject>();
  if (!model) {
    if (found) EngineLog::Error("----------" + path);
    return nullptr;
  }
  if (asset.isDelayed) DelayedConfig::SetDelayTag(*model);
  const Ref<SceneObject> instance = SceneObject::Copy(*model);
  instance->Add<AssetAutoReleaser>()->asset = std::move(reference);
  return instance;
}

template <class T> Ref<T> AssetRequest::Take(const Asset& asset) {
  if constexpr (std::same_as<T, SceneObject>) {
    return MakeInstance(asset);
  } else if constexpr (std::same_as<T, Object>) {
    return Find(asset);
  } else {
    return Find(asset).As<T>();
  }
}

// Whoever asked may be gone. Then nothing is made, and the references go back.
void AssetRequest::Answer() {
  std::visit(
      [this](const auto& done) {
        if (done || !takesReferences) return Give(done);
        for (const auto& [place, isDelayed] : assets) {
          if (place) ObjectPool::Instance().DecreaseAssetReference(*place);
        }
        ObjectPool::Instance().Recycle(*this);
      },
      std::exchange(callback, {}));
}

// Each is free for the next question before its callback runs.

void AssetRequest::Give(const Action<>& done) {
  ObjectPool::Instance().Recycle(*this);
  done();
}

template <class T> void AssetRequest::Give(const AssetAnswer<T>& done) {
  const Ref<T> result = Take<T>(assets[0]);
  ObjectPool::Instance().Recycle(*this);
  done(result);
}

template <class T> void AssetRequest::Give(const AssetAnswers<T>& done) {
  std::vector<Ref<T>> results;
  results.reserve(assets.size());
  for (const Asset& asset : assets) results.push_back(Take<T>(asset));
  ObjectPool::Instance().Recycle(*this);
  done(std::move(results));
}

void AssetRequest::Give(const AssetAnswers<Scene>& done) {
  ObjectPool::Instance().LoadEngines(assets, done);
  ObjectPool::Instance().Recycle(*this);
}
