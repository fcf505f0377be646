/*
 * Puts the sky and the light maps of the present scene into the shared SceneLook once their assets
 * have come. Each of the two has a slot of its own, which answers through PutOnSky or
 * PutOnLightmaps. When the light maps are done, a shared flag is set and an event raised for
 * whoever waits. LeaveScene takes the flag back, so it belongs between two scenes.
 */
#include "scene/loading/scene_look_loader.h"

#include <string>

#include "foundation/files/io_utils.h"
#include "platform/data/ordered_map.h"
#include "platform/render/scene_look.h"
#include "resource/delay/delayed_lightmap_uv_assembler.h"
#include "resource/pool/object_pool.h"

using namespace platform;

namespace {
// The first digit, from 0 on, that the name has anywhere.
char EntryOf(std::string_view name) {
  constexpr std::string_view Digits = "0123456789";
  // Digits are tried in rising order, so the smallest wins and not the leftmost: "map21" gives
  // '1'. A name without a digit counts as '0'.
  for (const char digit : Digits) {
    if (name.find(digit) != name.npos) return digit;
  }
  return Digits[0];
}

// Whether the name has that word, not at its very start, where it belongs to another one.
bool Has(std::string_view name, std::string_view word) { return name.find(word, 1) != name.npos; }

void TellLightmapsFinished() {
  DelayedLightmapUVAssembler::Lightmaps& lightmaps = DelayedLightmapUVAssembler::Shared();
  // The flag is set first, so that a listener who looks at it during the event finds it true.
  lightmaps.LoadLightmapFinished = true;
  lightmaps.LoadLightmapFinishedEvent.Raise();
}
}  // namespace

// What a scene still waited for when it was left may never come, and must not hold up the next scene.
SceneLookLoader::SceneLookLoader()
    : sky(AssetSlot::Fit::Of<&PutOnSky>(), ObjectPool::Instance(), AssetSlot::Loads::SideBySide),
      lightmaps(AssetSlot::Fit::Of<&PutOnLightmaps>(), ObjectPool::Instance(), AssetSlot::Loads::SideBySide) {
}

void SceneLookLoader::ShowSky(std::string_view path) {
  if (!path.empty()) return sky.Want({std::string(path)});
  sky.Clear();
  SceneLook::Instance().sky = nullptr;
}

void SceneLookLoader::ShowLightmaps(const AssetSlot::Paths& paths) {
  // A scene without light maps still reports them as finished, or those who wait for the event
  // would wait on.
  if (paths.empty()) return TellLightmapsFinished();
  lightmaps.Want(paths, Action<>::Of<&TellLightmapsFinished>());
}

void SceneLookLoader::LeaveScene() {
  sky.Want({});
  lightmaps.Clear();
  SceneLook::Instance().lightmaps.clear();
  DelayedLightmapUVAssembler::Shared().LoadLightmapFinished = false;
}

bool SceneLookLoader::PutOnSky(const AssetSlot::Paths& /*paths*/, const AssetSlot::Objects& assets) {
  SceneLook::Instance().sky = assets[0].As<Material>();
  return true;
}

bool SceneLookLoader::PutOnLightmaps(const AssetSlot::Paths& paths, const AssetSlot::Objects& assets) {
  OrderedMap<char, Lightmap> entries;
  for (size_t i = 0; i < paths.size(); ++i) {
    if (!assets[i]) continue;
    const std::string name = IOUtils::GetFileNameWithoutExtention(paths[i]);
    const char entry = EntryOf(name);
    entries.Add(entry, {});
    Lightmap& lightmap = *entries.Find(entry);
    // The search begins after the first character and so passes over a leading "light":
    // "lightmap1_dir" is a direction, while "lightmap1_light" is a colour.
    if (Has(name, "light")) {
      lightmap.color = assets[i].As<Texture>();
    } else if (Has(name, "dir")) {
      lightmap.direction = assets[i].As<Texture>();
    }
  }
  std::vector<Lightmap>& lightmaps = SceneLook::Instance().lightmaps;
  lightmaps.clear();
  for (const auto& [entry, lightmap] : entries) lightmaps.push_back(lightmap);
  return true;
}
