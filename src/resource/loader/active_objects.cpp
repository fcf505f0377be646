/*
 * Keeps objects by key and counts how many entries hold each one, so that an object is given up
 * when its last entry lets go. An entry starts with an object, or with a bundle and an asset name
 * that FindLoaded resolves on first need. GetActiveObject also turns a description into the
 * material, controller or prefab it tells of, which then replaces the text in the entry. Hold and
 * LetGo keep the counts, so an entry's object should change through them.
 */
#include "resource/loader/active_objects.h"

#include <utility>

#include "foundation/text/text_utils.h"
#include "platform/assets/asset_kinds.h"
#include "resource/assembly/asset_creator.h"
#include "resource/loader/bundle_table.h"
#include "resource/loader/loader_names.h"
#include "resource/loader/shadow_json.h"

using namespace platform;

namespace {
constexpr std::string_view DefaultParticle = AssetCreator::DefaultParticle;

bool IsTold(std::string_view key) {
  const BundleRow* row = BundleTable::Instance().Find(key);
  return row && row->hasFailed;
}

// Null, with a line, if it is missing or damaged.
Ref<Object> LoadNow(Bundle& bundle, std::string_view asset, std::string_view key) {
  try {
    if (const Ref<Object> object = bundle.Load(asset)) return object;
    throw Error("its bundle has no {:?}", asset);
  } catch (const Error& error) {
    EngineLog::Error(fmt::format("{}: {}", key, error.what()));
    return nullptr;
  }
}

// "Shader$Diffuse.u" is the shader "Diffuse".
std::string_view ShaderName(std::string_view key) {
  const std::string_view file = key.substr(key.rfind('$') + 1);
  return file.substr(0, file.rfind('.'));
}
}  // namespace

bool ActiveObjects::Add(std::string_view key, Ref<Object> object) {
  const auto [place, isNew] = entries.try_emplace(std::string(key));
  // A key that is already there keeps its object, and the counts stay as they are.
  if (isNew) Hold(place->second, object);
  return isNew;
}

bool ActiveObjects::AddFromBundle(std::string_view key, Ref<Bundle> bundle, std::string_view asset) {
  // Nothing is loaded here. The entry only notes where its asset lies, until FindLoaded takes it
  // out.
  return entries.try_emplace(std::string(key), Entry{nullptr, bundle, std::string(asset)}).second;
}

bool ActiveObjects::Remove(std::string_view key) {
  const auto place = entries.find(key);
  if (place == entries.end()) return false;
  AssetCreator::Instance().ForgetDelayed(key);
  // Forgotten with the entry, so that a later miss of this key is logged again.
  told.erase(place->first);
  LetGo(place->second);
  entries.erase(place);
  return true;
}

Ref<Object> ActiveObjects::GetActiveObject(std::string_view key, bool delay) {
  if (key.empty()) {
    EngineLog::Error("ActiveOjbect physicalPath can not by null or empty!!");
    return nullptr;
  }
  if (key == AssetCreator::DefaultDiffuse) return AssetCreator::Instance().GetDefaultDiffuseMaterial();
  if (key == DefaultParticle) return AssetCreator::Instance().GetDefaultParticleMaterial();

  Entry* entry = FindLoaded(key);
  // What Rebuild made is no text any more, so the next call gets it back unchanged.
  if (entry && entry->object) return Rebuild(key, *entry, delay);
  // A missing key is logged once, and not at all if its bundle row has failed.
  if (!IsTold(key) && told.emplace(key).second)
    EngineLog::Error(fmt::format("ActiveObject not found!! physicalPath: {}", key));
  return nullptr;
}

// The description itself, if it is of no kind that can be made.
Ref<Object> ActiveObjects::Rebuild(std::string_view key, Entry& entry, bool delay) {
  const LoaderNames& names = LoaderNames::Instance();
  const Ref<TextAsset> text = entry.object.As<TextAsset>();
  if (!text || !names.IsDescription(key)) return entry.object;

  Ref<Object> made;
  entry.object = nullptr;  // so that a description which needs itself finds nothing
  try {
    const Map& description = ShadowJson::Instance().Read(key, text->GetText());
    const Value* type = description.Find(names.TYPE);
    const std::string kind = type ? type->As<std::string>() : "";
    AssetCreator& creator = AssetCreator::Instance();
    if (kind == names.TYPE_MATERIAL) {
      made = creator.CreateMaterial(description, foundation::ReplaceAll(text->name, names.SHADOW, ""));
    } else if (kind == names.TYPE_CONTROLLER) {
      made = creator.CreateAnimatorController(description);
    } else if (kind == names.TYPE_PREFAB) {
      made = creator.CreateGameObject(description, key, delay);
    } else {
      made = text;
    }
  } catch (const Error& error) {
    EngineLog::Error(fmt::format("the description {} is damaged: {}", key, error.what()));
  }
  // Put back so that Hold lets go of the text and its count goes down. With the field still null,
  // that count would never reach 0.
  entry.object = text;
  // The damage is in the log already, and the entry now holds null. Without this the next request
  // would add a "not found" line.
  if (!made) told.emplace(key);
  Hold(entry, made);
  return made;
}

Ref<Shader> ActiveObjects::GetActiveShader(std::string_view key) {
  if (const Entry* entry = Find(key)) return entry->object.As<Shader>();
  const std::string_view name = ShaderName(key);
  // A shader that the bundle does not have is looked up by its short name, and gets no entry.
  if (!shaders || !shaders->Contains(name)) return Shader::Find(name);

  BundleRow* row = BundleTable::Instance().Find(LoaderNames::Instance().SHADER_PHYSICAL_PATH);
  if (row && row->isActive) row->keys.emplace_back(name);
  return LoadFromShaders(name, key).As<Shader>();
}

Ref<Texture> ActiveObjects::GetDefaultParticleTexture() {
  if (const Entry* entry = Find(DefaultParticle)) return entry->object.As<Texture>();
  return shaders ? LoadFromShaders(DefaultParticle, DefaultParticle).As<Texture>() : nullptr;
}

const Map& ActiveObjects::GetShadowJsonData(std::string_view key) {
  static const Map None;
  // Asked first, because after Rebuild the entry may hold the made object and no longer the text
  // to read from.
  if (const Map* known = ShadowJson::Instance().Find(key)) return *known;
  const Entry* entry = FindLoaded(key);
  try {
    const Ref<TextAsset> text = entry ? entry->object.As<TextAsset>() : nullptr;
    if (!text) throw Error("there is no such description");
    return ShadowJson::Instance().Read(key, text->GetText());
  } catch (const Error& error) {
    EngineLog::Error(fmt::format("{} {}", key, error.what()));
    // Callers get a reference in any case and tell a failure by IsEmpty.
    return None;
  }
}

Ref<Object> ActiveObjects::LoadFromShaders(std::string_view name, std::string_view key) {
  const Ref<Object> object = LoadNow(*shaders, name, key);
  // Stored under the full key even when null, so the next request finds the entry, and a failed
  // load is neither tried nor logged again.
  Add(key, object);
  return object;
}

ActiveObjects::Entry* ActiveObjects::Find(std::string_view key) {
  const auto place = entries.find(key);
  return place == entries.end() ? nullptr : &place->second;
}

ActiveObjects::Entry* ActiveObjects::FindLoaded(std::string_view key) {
  Entry* entry = Find(key);
  if (entry && entry->bundle) {
    // Taken out before loading, so the bundle is tried once, whether or not it has the asset.
    const Ref<Bundle> bundle = std::exchange(entry->bundle, nullptr);
    Hold(*entry, LoadNow(*bundle, entry->asset, key));
    if (!entry->object) told.emplace(key);
  }
  return entry;
}

void ActiveObjects::Hold(Entry& entry, Ref<Object> object) {
  // If an entry gets the object it already holds, the count goes 1, 2, 1. Letting go first would
  // bring it to 0 and destroy the object.
  if (object) ++holders[object.Id()];  // first, since the entry may hold the same object
  LetGo(entry);
  entry.object = object;
}

void ActiveObjects::LetGo(Entry& entry) {
  const Ref<Object> object = std::exchange(entry.object, nullptr);
  const auto holder = holders.find(object.Id());
  // With one texture under two keys the count is 2: removing the first key leaves 1 and the
  // texture stays, removing the second gives 0 and it is destroyed.
  if (holder == holders.end() || --holder->second > 0) return;
  holders.erase(holder);
  DestroyStored(object);
}
