#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>

#include "platform/assets/bundle.h"
#include "platform/core/singleton.h"
#include "platform/data/value.h"
#include "platform/render/shader.h"
#include "platform/render/texture.h"

// The loaded objects, by their keys. An object with several keys ends with the last of them.
class ActiveObjects {
 public:
  static ActiveObjects& Instance() { return platform::Singleton<ActiveObjects>(); }

  bool Contains(std::string_view key) const { return entries.contains(key); }
  // Both give false, and change nothing, if the key is taken. The second loads the asset when it is needed.
  bool Add(std::string_view key, platform::Ref<platform::Object> object);
  bool AddFromBundle(std::string_view key, platform::Ref<platform::Bundle> bundle, std::string_view asset);
  // False if there is no such key.
  bool Remove(std::string_view key);

  // The object of that key. For a description it is what that describes, made at first need; with `delay`,
  // its textures and meshes may come later. Null, with one line for each key, if there is none.
  platform::Ref<platform::Object> GetActiveObject(std::string_view key, bool delay);
  // A shader of the shader bundle, or else a built-in one.
  platform::Ref<platform::Shader> GetActiveShader(std::string_view key);
  platform::Ref<platform::Texture> GetDefaultParticleTexture();
  // The parsed description behind a key. A missing or damaged one is logged, and empty.
  const platform::Map& GetShadowJsonData(std::string_view key);

  // Where shaders are found from now on.
  void SetShaders(platform::Ref<platform::Bundle> bundle) { shaders = bundle; }

 private:
  struct Entry {
    platform::Ref<platform::Object> object;
    platform::Ref<platform::Bundle> bundle;  // of an asset that nobody has needed yet
    std::string asset;
  };
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };

  Entry* Find(std::string_view key);
  // The same, and an object that still lies in its bundle comes now.
  Entry* FindLoaded(std::string_view key);
  void Hold(Entry& entry, platform::Ref<platform::Object> object);
  void LetGo(Entry& entry);
  platform::Ref<platform::Object> Rebuild(std::string_view key, Entry& entry, bool delay);
  platform::Ref<platform::Object> LoadFromShaders(std::string_view name, std::string_view key);

  std::unordered_map<std::string, Entry, Hash, std::equal_to<>> entries;
  std::unordered_set<std::string, Hash, std::equal_to<>> told;  // keys without an object, as the log has told
  std::unordered_map<uint64_t, int32_t> holders;                // how many keys an object has
  platform::Ref<platform::Bundle> shaders;
};
