#pragma once

#include <cstddef>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/loading.h"
#include "platform/assets/text_asset.h"
#include "platform/data/ordered_map.h"

namespace platform {
struct AssetKind;

// Named assets in one file. It is open until `Unload`, or to the end of the world. Main thread only.
//
// What `Unload(false)` keeps is the caller's, and nobody else will ever destroy it. So keep only what you
// hand on to an owner, such as a texture. Of a text, copy the bytes and drop the asset with the bundle:
//
//   const std::string text(bundle->GetMain().As<TextAsset>()->GetText());
//   bundle->Unload(true);  // also when the line above raises
class Bundle final : public Object {
 public:
  // All four ways to open a bundle raise for what is none, or a damaged one. A missing file gives null; a
  // file may be open several times.
  static Ref<Bundle> FromFile(std::string_view path);
  static Ref<Bundle> FromBytes(std::string bytes);
  static std::shared_ptr<Loading<Bundle>> RequestFromFile(std::string_view path);
  static std::shared_ptr<Loading<Bundle>> RequestFromBytes(std::string bytes);

  // In stored order.
  std::vector<std::string> GetNames() const;
  bool Contains(std::string_view name) const;

  // An asset, a template or the transform of one is made at first need, and is the same each time until it is
  // destroyed. Null for a name that the bundle lacks, and for a scene. They raise for a damaged one.
  Ref<Object> Load(std::string_view name);
  std::shared_ptr<Loading<Object>> RequestLoad(std::string_view name);
  // In stored order, without the scenes.
  std::vector<Ref<Object>> LoadAll();
  // The first object that is no scene; null if there is none.
  Ref<Object> GetMain();

  // The description of a scene, from the first bundle that has one of this name.
  static std::optional<std::string> ReadScene(std::string_view name);

  // The bundle is gone, and a request for one of its assets gives null.
  void Unload(bool dropObjects);

  // Downloads are never cached, so this is only counted. Any thread may call it.
  static void ClearDownloadCache();
  static size_t CountCacheClearings();
  static size_t CountOpen();

 private:
  struct Entry {
    const AssetKind* kind;
    std::string_view blob;  // in the file
    Ref<Object> loaded;
  };

  // `source` names it in errors.
  static Ref<Bundle> Open(std::optional<std::string> stored, std::string_view source);
  explicit Bundle(std::string stored);

  const uint64_t number;
  const std::shared_ptr<const std::string> file;
  OrderedMap<std::string, Entry> entries;
};
}  // namespace platform
