#include "act/system/act_simple_loader.h"

#include <fmt/format.h>

#include "act/system/act_logger.h"
#include "act/system/act_runtime_loader.h"
#include "foundation/text/text_utils.h"
#include "platform/scene/built_in.h"

using namespace platform;

namespace {
// Gives a template or a sound.
Ref<Object> Load(std::string_view path) {
  const std::string resource = ACTSimpleLoader::GetResourcePath(path);
  if (const Ref<SceneObject> found = BuiltIn::Template(resource)) return found;
  return BuiltIn::Sound(resource);
}

// `path` is what the log names if the template is missing.
Ref<SceneObject> MakeCopy(std::string_view resource, std::string_view path) {
  const Ref<SceneObject> source = BuiltIn::Template(resource);
  if (source) return SceneObject::Copy(*source);
  ACTLogger::Error(fmt::format("{} -> is null !!!!", path));
  return nullptr;
}

Ref<SceneObject> MakeOneOfSeveral(std::string_view path) {
  const std::string resource = ACTSimpleLoader::GetResourcePath(path);
  return MakeCopy(resource, resource);
}

template <class T>
std::vector<Ref<T>> ForEach(const IACTAssetLoader::Paths& paths, Ref<T> load(std::string_view)) {
  std::vector<Ref<T>> loaded;
  for (const std::string& path : paths) loaded.push_back(load(path));
  return loaded;
}
}  // namespace

std::string ACTSimpleLoader::GetResourcePath(std::string_view path) {
  std::string name = foundation::ReplaceAll(path, ACTRuntimeLoader::HEAD_PATH, "");
  const size_t dot = name.rfind('.'), slash = name.rfind('/');
  if (dot != name.npos && (slash == name.npos || dot > slash)) name.resize(dot);
  return name;
}

void ACTSimpleLoader::GetObject(std::string_view path, const ACT_VOID_OBJ<Object>& callback) {
  callback(Load(path));
}

void ACTSimpleLoader::GetObjects(Paths& paths, const ACT_VOID_OBJS<Object>& callback) {
  callback(ForEach(paths, Load));
}

void ACTSimpleLoader::GetGameObject(std::string_view path, const ACT_VOID_OBJ<SceneObject>& callback) {
  callback(MakeCopy(GetResourcePath(path), path));
}

void ACTSimpleLoader::GetGameObjects(Paths& paths, const ACT_VOID_OBJS<SceneObject>& callback) {
  callback(ForEach(paths, MakeOneOfSeveral));
}
