/*
 * Turns a scene's settings into the paths of its assets, and into a text to read. For an engine
 * scene in low-model form, the path getters put "_L" after the scene's name wherever it occurs in
 * a path. GetAllResourceName joins their results with the skybox into one list. The getters leave
 * the setting unchanged, so their order does not matter.
 */
#include "scene/loading/load_scene_setting.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>

#include "foundation/text/a10001.h"
#include "foundation/text/format.h"
#include "foundation/text/text_utils.h"

namespace {
// How a setting is written as a text, by the names of its members.
struct SettingFormats : foundation::Names<SettingFormats> {
  const std::string sceneName = Text(11232), sceneTime = Text(11233), updateProgress = Text(11234);
  const std::string destroyOldSceneObject = Text(11235), clearSceneMemory = Text(11236);
  const std::string canCache = Text(11237), addtiveSceneNames = Text(11238), prefabsData = Text(11239);
  const std::string lightProbesName = Text(11240);
};

using Paths = SceneSetting::Paths;

// The path of the plainer form: every time the scene's name occurs in it, "_L" follows.
std::string ToLowModel(std::string_view path, const std::string& name) {
  // With the name "city", "Scenes/city/city_p/a" becomes "Scenes/city_L/city_L_p/a". With an empty
  // name the path stays as it is.
  return name.empty() ? std::string(path) : foundation::ReplaceAll(path, name, name + "_L");
}

Paths ToLowModel(const Paths& paths, const std::string& name) {
  Paths changed;
  for (const std::string& path : paths) changed.push_back(ToLowModel(path, name));
  return changed;
}

// A light map's second texture tells where its light comes from.
bool IsDirection(std::string_view path) { return path.find("dir", 1) != path.npos; }
}  // namespace

// The default time is read when the setting is made, so a later change of Shared() reaches new
// settings but not this one. canCache and useEngine stay off until someone sets them.
SceneSetting::SceneSetting(std::string_view name)
    : sceneName(name),
      sceneTime(Shared().SCENE_TIME_DEFAULT),
      updateProgress(true),
      destroyOldSceneObject(true),
      clearSceneMemory(true),
      resetAllScenes(true) {}

std::string SceneSetting::GetResourceName(std::string_view file, bool isLowModel) const {
  const std::string path = fmt::format("Scenes/{0}/{0}_p/{1}", sceneName, file);
  return useEngine && isLowModel ? ToLowModel(path, sceneName) : path;
}

Paths SceneSetting::GetStaticPrefabResourceName(bool isLowModel) const {
  return useEngine && isLowModel ? ToLowModel(staticPrefabs, sceneName) : staticPrefabs;
}

Paths SceneSetting::GetLightMapResourceName(bool isLowModel) const {
  const Paths* found = lightmapPaths.Find(0);
  if (!found || (useEngine && !isLowModel)) return {};
  if (!useEngine) return *found;
  // A copy, since the direction textures are dropped for the plainer form while the stored list
  // must stay whole for later calls.
  Paths colors = *found;
  std::erase_if(colors, IsDirection);
  return ToLowModel(colors, sceneName);
}

Paths SceneSetting::GetAllResourceName(bool isLowModel) const {
  // The scene's own object comes first: for "city" in full form that is
  // "Scenes/city/city_p/city.prefab".
  Paths all{GetResourceName(sceneName + ".prefab", isLowModel)};
  if (!skybox.empty()) all.push_back(skybox);
  for (const Paths& paths : {GetStaticPrefabResourceName(isLowModel), GetLightMapResourceName(isLowModel)})
    all.insert(all.end(), paths.begin(), paths.end());
  return all;
}

std::string SceneSetting::ToString() const {
  std::string text;
  const auto add = [&](const std::string& format, const foundation::FormatArgument& value) {
    text += foundation::Format(format, value);
  };
  const SettingFormats& formats = SettingFormats::Instance();
  add(formats.sceneName, sceneName);
  add(formats.sceneTime, sceneTime);
  add(formats.updateProgress, updateProgress);
  add(formats.destroyOldSceneObject, destroyOldSceneObject);
  add(formats.clearSceneMemory, clearSceneMemory);
  add(formats.canCache, canCache);
  if (!addtiveSceneNames.empty())
    add(formats.addtiveSceneNames, fmt::format("{}", fmt::join(addtiveSceneNames, ",")));
  Paths prefabs;
  // The paths alone are written; the switch that belongs to a path is left out.
  for (const auto& [path, isOn] : prefabsData) prefabs.push_back(path);
  if (!prefabs.empty()) add(formats.prefabsData, fmt::format("{}", fmt::join(prefabs, ",")));
  add(formats.lightProbesName, lightProbesName);
  return text;
}
