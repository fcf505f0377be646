#include "scene/loading/load_scene_setting.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>

#include "foundation/text/a10001.h"
#include "foundation/text/format.h"
#include "foundation/text/text_utils.h"

namespace {
using Paths = SceneSetting::Paths;

// Every time the scene's name occurs in it.
std::string ToLowModel(std::string_view path, const std::string& name) {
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
  Paths colors = *found;
  std::erase_if(colors, IsDirection);
  return ToLowModel(colors, sceneName);
}

Paths SceneSetting::GetAllResourceName(bool isLowModel) const {
  Paths all{GetResourceName(sceneName + ".prefab", isLowModel)};
  if (!skybox.empty()) all.push_back(skybox);
  for (const Paths& paths : {GetStaticPrefabResourceName(isLowModel), GetLightMapResourceName(isLowModel)})
    all.insert(all.end(), paths.begin(), paths.end());
  return all;
}

std::string SceneSetting::ToString() const {
  std::string text;
  const auto add = [&](uint32_t format, const foundation::FormatArgument& value) {
    text += foundation::Format(a10001::GetString(format), value);
  };
  add(11232, sceneName);
  add(11233, sceneTime);
  add(11234, updateProgress);
  add(11235, destroyOldSceneObject);
  add(11236, clearSceneMemory);
  add(11237, canCache);
  if (!addtiveSceneNames.empty()) add(11238, fmt::format("{}", fmt::join(addtiveSceneNames, ",")));
  Paths prefabs;
  for (const auto& [path, isOn] : prefabsData) prefabs.push_back(path);
  if (!prefabs.empty()) add(11239, fmt::format("{}", fmt::join(prefabs, ",")));
  add(11240, lightProbesName);
  return text;
}
