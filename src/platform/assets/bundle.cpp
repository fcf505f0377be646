/*
 * Opens bundles, keeps them in one main-thread registry and makes their objects on demand. Each
 * way of opening ends in `Open`, which parses the bytes and registers the bundle under a rising
 * number; the request forms do the same from an answer handed in later. `Load` keeps what it makes
 * in the entry, and `LoadAll`, `GetMain` and `RequestLoad` go through it. Blobs are views into the
 * file's string, which `file` holds at a fixed address. `Unload` takes the bundle out of the
 * registry.
 */
#include "platform/assets/bundle.h"

#include <future>
#include <map>

#include "platform/assets/asset_kinds.h"
#include "platform/assets/bundle_format.h"
#include "platform/core/pool.h"
#include "platform/core/singleton.h"
#include "platform/files/files.h"

namespace platform {
namespace {
struct Bundles {
  std::map<uint64_t, std::unique_ptr<Bundle>> open;  // in the order of opening
  uint64_t lastNumber = 0;
};

// Apart from the bundles, which belong to the main thread.
struct DownloadCache {
  std::atomic<size_t> clearings = 0;
};
}  // namespace

Ref<Bundle> Bundle::FromFile(std::string_view path) { return Open(Files::Read(path), path); }

Ref<Bundle> Bundle::FromBytes(std::string bytes) { return Open(std::move(bytes), "in memory"); }

std::shared_ptr<Loading<Bundle>> Bundle::RequestFromFile(std::string_view path) {
  using Reading = std::packaged_task<std::optional<std::string>(std::string_view)>;
  // The worker only reads. It runs this task before it hands in the answer, so `get` there finds
  // the future ready, and an error in reading is raised inside the answer and kept for
  // `GetResult`.
  const auto reading = std::make_shared<Reading>(Files::Read);
  const std::string file(path);
  const std::shared_ptr<Loading<Bundle>> loading(new Loading<Bundle>);
  auto answer = loading->AnswerBy([reading, file] { return Open(reading->get_future().get(), file); });
  // The worker holds the request but not `loading`; otherwise the caller's letting go could not
  // cancel it.
  Pool::Run([reading, file, request = loading->request, answer = std::move(answer)] {
    (*reading)(file);
    request->HandIn(answer);
  });
  return loading;
}

std::shared_ptr<Loading<Bundle>> Bundle::RequestFromBytes(std::string bytes) {
  // The lambda is mutable because it gives its bytes away, so it can serve for one call only.
  return Loading<Bundle>::Soon([bytes = std::move(bytes)]() mutable { return FromBytes(std::move(bytes)); });
}

Ref<Bundle> Bundle::Open(std::optional<std::string> stored, std::string_view source) {
  if (!stored) return nullptr;
  try {
    std::unique_ptr<Bundle> made(new Bundle(*std::move(stored)));
    // Taken before the move, which leaves `made` empty.
    Bundle& bundle = *made;
    Singleton<Bundles>().open.emplace(bundle.number, std::move(made));
    return bundle;
  } catch (const Error& error) {
    // The inner errors give the reason alone, so this completes them, as in "cannot open the
    // bundle in memory: it is cut short".
    throw Error("cannot open the bundle {}: {}", source, error.what());
  }
}

Bundle::Bundle(std::string stored)
    : number(++Singleton<Bundles>().lastNumber),
      file(std::make_shared<const std::string>(std::move(stored))) {
  // Reads `*file`, not `stored`, which has been moved from: the blobs must point into the string
  // that the bundle keeps. An unknown kind raises here, before anything is loaded.
  for (const auto& [name, kind, blob] : bundle_format::Read(*file)) {
    if (!entries.Add(name, {&AssetKind::Named(kind), blob, nullptr}))
      throw Error("it holds {:?} twice", name);
  }
}

std::vector<std::string> Bundle::GetNames() const {
  std::vector<std::string> names;
  for (const auto& [name, entry] : entries) names.push_back(name);
  return names;
}

// True for a scene too, although `Load` gives null for it.
bool Bundle::Contains(std::string_view name) const { return entries.Contains(name); }

Ref<Object> Bundle::Load(std::string_view name) {
  Entry* entry = entries.Find(name);
  if (!entry) return nullptr;
  // `loaded` is a reference into the entry, so the assignment below shows through it.
  const auto& [kind, blob, loaded] = *entry;
  if (loaded || !kind->make) return loaded;
  // This calls `Load` again, but only for a texture, whose maker looks up nothing further, so the
  // nesting ends there.
  const auto findTexture = [this](std::string_view other) {
    const Entry* beside = entries.Find(other);
    return beside && beside->kind->name == "texture" ? Load(other).As<Texture>() : nullptr;
  };
  try {
    entry->loaded = kind->make({{file, blob}, name, findTexture});
  } catch (const Error& error) {
    // Errors nest: a damaged texture is named first as the cause within the message about the
    // shared sprite that needs it.
    throw Error("the {} {:?} of a bundle is damaged: {}", kind->name, name, error.what());
  }
  // The maker raised nothing but gave null, as when the JSON does not fit its record.
  if (!loaded) throw Error("the {} {:?} of a bundle is damaged", kind->name, name);
  Rename(loaded, name);
  return loaded;
}

std::shared_ptr<Loading<Object>> Bundle::RequestLoad(std::string_view name) {
  return Loading<Object>::Soon(
      [self = Ref(*this), name = std::string(name)] { return self ? self->Load(name) : nullptr; });
}

std::vector<Ref<Object>> Bundle::LoadAll() {
  std::vector<Ref<Object>> loaded;
  for (const auto& [name, entry] : entries) {
    // A damaged object ends the loop by raising; those made before it stay in their entries.
    if (entry.kind->make) loaded.push_back(Load(name));
  }
  return loaded;
}

Ref<Object> Bundle::GetMain() {
  for (const auto& [name, entry] : entries) {
    if (entry.kind->make) return Load(name);
  }
  return nullptr;
}

std::optional<std::string> Bundle::ReadScene(std::string_view name) {
  // The oldest open bundle comes first. An object of the same name that is no scene is passed
  // over, and the text is a copy that outlives the bundle.
  for (const auto& [number, bundle] : Singleton<Bundles>().open) {
    const Entry* entry = bundle->entries.Find(name);
    if (entry && !entry->kind->make) return std::string(entry->blob);
  }
  return std::nullopt;
}

void Bundle::Unload(bool dropObjects) {
  if (dropObjects) {
    // Must come before the bundle goes, since its entries are the list of what was made.
    for (const auto& [name, entry] : entries) DestroyStored(entry.loaded);
  }
  // `extract` gives an empty node if the number is gone, so the bundle is retired once.
  if (auto stored = Singleton<Bundles>().open.extract(number)) Retire(std::move(stored.mapped()));
}

void Bundle::ClearDownloadCache() { ++Singleton<DownloadCache>().clearings; }

size_t Bundle::CountCacheClearings() { return Singleton<DownloadCache>().clearings; }

size_t Bundle::CountOpen() { return Singleton<Bundles>().open.size(); }
}  // namespace platform
