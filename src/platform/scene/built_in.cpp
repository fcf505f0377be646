#include "platform/scene/built_in.h"

#include <map>

#include "platform/core/singleton.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/scene/description.h"

namespace platform {
namespace {
struct LoadedTemplates {
  std::map<std::string, Ref<SceneObject>, std::less<>> byName;
};

std::optional<std::string> Read(std::string_view name, std::string_view suffix) {
  const bool climbs = fmt::format("/{}/", name).find("/../") != std::string::npos;
  if (climbs || name.find('\0') != name.npos) return std::nullopt;
  return Files::Read(fmt::format("{}/resources/{}{}", Folders::Instance().application, name, suffix));
}
}  // namespace

std::optional<std::string> BuiltIn::Text(std::string_view name) { return Read(name, TextSuffix); }

Ref<SceneObject> BuiltIn::Template(std::string_view name) {
  auto& loaded = Singleton<LoadedTemplates>().byName;
  if (const auto known = loaded.find(name); known != loaded.end() && known->second) return known->second;
  const std::optional<std::string> description = Read(name, TemplateSuffix);
  if (!description) return nullptr;
  return loaded[std::string(name)] = MakeTemplate(*description, name);
}

std::optional<std::string> BuiltIn::ReadScene(std::string_view name) { return Read(name, SceneSuffix); }

Ref<Scene> BuiltIn::OpenScene(std::string_view name) {
  const std::optional<std::string> description = ReadScene(name);
  if (!description) throw Error("there is no built-in scene \"{}\"", name);
  return Scenes::Open(name, *MakeTemplate(*description, name));
}
}  // namespace platform
