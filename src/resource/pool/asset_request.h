#pragma once

#include <cstdint>
#include <optional>
#include <variant>
#include <vector>

#include "platform/assets/text_asset.h"
#include "platform/core/delegate.h"
#include "platform/media/audio_clip.h"
#include "platform/scene/scene.h"
#include "resource/pool/asset_manifest.h"

template <class T> using AssetAnswer = platform::Action<platform::Ref<T>>;
template <class T> using AssetAnswers = platform::Action<std::vector<platform::Ref<T>>>;

// A question to `ObjectPool`, from the call to its answer. The pool uses the object again.
class AssetRequest final : public platform::Object {
 public:
  using Callback =
      std::variant<platform::Action<>, AssetAnswer<platform::Object>, AssetAnswers<platform::Object>,
                   AssetAnswer<platform::TextAsset>, AssetAnswer<platform::AudioClip>,
                   AssetAnswers<platform::AudioClip>, AssetAnswer<platform::SceneObject>,
                   AssetAnswers<platform::SceneObject>, AssetAnswers<platform::Scene>>;
  struct Asset {
    std::optional<AssetManifest::Place> place;  // in the manifest; none for an unknown path
    bool isDelayed = false;                     // its textures and meshes may come later
  };

  // How the question treats its paths.
  struct Manner {
    bool takesReferences = true;
    bool localDelay = false;
    bool localNotDelay = false;
  };

  void Answer();

  std::vector<Asset> assets;
  bool takesReferences = true;
  Callback callback;

 private:
  static platform::Ref<platform::Object> Find(const Asset& asset);
  template <class T> static platform::Ref<T> Take(Asset& asset);
  static platform::Ref<platform::SceneObject> MakeInstance(Asset& asset);

  void Give(const platform::Action<>& done);
  template <class T> void Give(const AssetAnswer<T>& done);
  template <class T> void Give(const AssetAnswers<T>& done);
  void Give(const AssetAnswers<platform::Scene>& done);
  void ReleaseAssets();
};
