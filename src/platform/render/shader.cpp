#include "platform/render/shader.h"

#include "platform/core/singleton.h"
#include "platform/data/json.h"
#include "platform/scene/built_in.h"
#include "platform/types/conversion.h"

namespace platform {
namespace {
constexpr std::string_view ListName = "shaders/built_in";

struct BuiltInShaders {
  struct Entry {
    ShaderDescription description;
    Ref<Shader> made;
  };

  BuiltInShaders() {
    const std::optional<std::string> list = BuiltIn::Text(ListName);
    try {
      if (list) Read(ParseJson(*list).As<Map>());
    } catch (const Error& error) {
      throw Error("{}: {}", ListName, error.what());
    }
  }

  void Read(const Map& list) {
    for (const auto& [name, value] : list) {
      const std::optional<ShaderDescription> description = FromValue<ShaderDescription>(value);
      if (!description) throw Error("\"{}\" describes no shader", name);
      byName.Add(name, {*description, nullptr});
    }
  }

  OrderedMap<std::string, Entry> byName;
};
}  // namespace

ShaderGlobals& ShaderGlobals::Instance() { return Singleton<ShaderGlobals>(); }

Ref<Shader> Shader::Find(std::string_view name) {
  BuiltInShaders::Entry* entry = Singleton<BuiltInShaders>().byName.Find(name);
  if (!entry) return nullptr;
  if (!entry->made) entry->made = Create(name, entry->description);
  return entry->made;
}

void Shader::WarmUpAll() {
  for (const auto& [name, entry] : Singleton<BuiltInShaders>().byName) Find(name);
  ++ShaderGlobals::Instance().warmUps;
}

Ref<Shader> Shader::Create(std::string_view name, const ShaderDescription& description) {
  return Store(std::unique_ptr<Shader>(new Shader(name, description)));
}

Shader::Shader(std::string_view name, const ShaderDescription& description)
    : Asset(name),
      isSupported(description.supported),
      renderQueue(description.renderQueue),
      look(description.look),
      keywords(description.keywords) {
  for (const auto& [property, number] : description.floats) properties.SetFloat(property, number);
  for (const auto& [property, color] : description.colors) properties.SetColor(property, color);
  for (const auto& [property, vector] : description.vectors) properties.SetVector(property, vector);
  for (const std::string& property : description.textures) properties.SetTexture(property, nullptr);
}
}  // namespace platform
