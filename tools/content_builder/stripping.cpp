#include "tools/content_builder/stripping.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>
#include <vector>

#include "foundation/text/json_text.h"
#include "platform/core/error.h"
#include "platform/types/type_registry.h"

namespace builder {
namespace {
using foundation::JsonText, platform::List, platform::Map, platform::Value;
using Tokens = std::vector<std::string>;

// A component as it is stored: what is taken from it becomes the tokens of an entry.
struct Component {
  const std::string type;
  Map fields;
  References& references;
};

bool IsText(const Value& value) { return value.GetIf<std::string>() != nullptr; }

// The paths in a field, which then goes; "" for a place without an asset. A field that describes its assets
// in place stays, and gives none.
Tokens TakePaths(Map& fields, std::string_view field) {
  const Value* value = fields.Find(field);
  if (!value) return {};
  const List* list = value->GetIf<List>();
  const List items = list ? *list : List{*value};
  if (std::ranges::none_of(items, IsText)) return {};
  Tokens paths;
  for (const Value& item : items) paths.push_back(item.IsNone() ? "" : item.As<std::string>());
  fields.Remove(field);
  return paths;
}

// One token for each of the fields, which hold one asset each.
Tokens TakeEach(Map& fields, std::initializer_list<std::pair<const char*, const char*>> fieldsAndExtensions,
                References& references) {
  Tokens tokens;
  for (const auto& [field, extension] : fieldsAndExtensions) {
    const Tokens paths = TakePaths(fields, field);
    tokens.push_back(paths.empty() ? "" : references.To(paths.front(), extension));
  }
  const bool isAnyNamed = std::ranges::any_of(tokens, [](const auto& token) { return !token.empty(); });
  return isAnyNamed ? tokens : Tokens();
}

Tokens TakeController(Component& animator) {
  return TakeEach(animator.fields, {{"controller", ".controller"}, {"avatar", ".prefab"}},
                  animator.references);
}

Tokens TakeClip(Component& animation) {
  Tokens tokens = TakeEach(animation.fields, {{"defaultClip", ".anim"}}, animation.references);
  const Value* culling = animation.fields.Find("cullingType");
  if (!tokens.empty()) tokens.push_back(culling ? JsonText(*culling) : "0");
  return tokens;
}

Tokens TakeMeshes(Component& component) {
  Tokens tokens;
  for (const std::string& path :
       TakePaths(component.fields, component.type == "ParticleRenderer" ? "meshes" : "mesh")) {
    const auto [model, host] = component.references.ToMesh(path, component.type == "SkinnedMeshRenderer");
    tokens.push_back(model);
    tokens.push_back(host);
  }
  return tokens;
}

Tokens TakeMaterials(Component& renderer) {
  const Tokens paths = TakePaths(renderer.fields, "sharedMaterials");
  if (paths.empty()) return {};
  Tokens tokens{renderer.type};
  for (const std::string& path : paths) tokens.push_back(renderer.references.ToMaterial(path));
  return tokens;
}

std::string NumberIn(const Map& fields, std::string_view field) {
  const Value* number = fields.Find(field);
  return number ? JsonText(*number) : "0";
}

std::string PairIn(const Map& fields, std::string_view field, const char* missing) {
  const Value* pair = fields.Find(field);
  if (!pair) return missing;
  const List numbers = pair->As<List>();
  if (numbers.size() != 2) throw platform::Error("{} takes two numbers", field);
  return fmt::format("{},{}", JsonText(numbers.at(0)), JsonText(numbers.at(1)));
}

Tokens TakeLayers(Component& terrain) {
  const Value* layers = terrain.fields.Find("layers");
  if (!layers) return {};
  Tokens tokens;
  for (const Value& item : layers->As<List>()) {
    Map layer = item.As<Map>();
    const Tokens textures = TakeEach(layer, {{"texture", ".png"}, {"normalMap", ".png"}}, terrain.references);
    if (textures.empty()) return {};
    tokens.push_back(fmt::format("{};{};{};{},{};{}", textures[0], PairIn(layer, "tileSize", "1,1"),
                                 PairIn(layer, "tileOffset", "0,0"), NumberIn(layer, "metallic"),
                                 NumberIn(layer, "smoothness"), textures[1]));
  }
  terrain.fields.Remove("layers");
  return tokens;
}

Tokens TakeSprites(Component& control) {
  const Value* field = control.fields.Find("transition");
  Map transition = field ? field->As<Map>() : Map();
  const Value* states = transition.Find("sprites");
  Map sprites = states ? states->As<Map>() : Map();
  Tokens tokens =
      TakeEach(sprites, {{"highlighted", ".sprite"}, {"pressed", ".sprite"}, {"disabled", ".sprite"}},
               control.references);
  if (tokens.empty()) return {};
  transition.Set("sprites", sprites);
  control.fields.Set("transition", transition);
  tokens.insert(tokens.begin(), control.type);
  return tokens;
}

// A lightmap that has a name instead of a number. It is no asset, but only the client knows its number.
Tokens TakeLightmap(Component& component) {
  constexpr std::string_view RendererId = "11217", TerrainId = "11218";
  const Tokens names = TakePaths(component.fields, "lightmapIndex");
  if (names.empty()) return {};
  Tokens tokens{component.references.Text(component.type == "Terrain" ? TerrainId : RendererId),
                names.front()};
  const Value* scaleOffset = component.fields.Find("lightmapScaleOffset");
  for (const Value& number : scaleOffset ? scaleOffset->As<List>() : List{1, 1, 0, 0})
    tokens.push_back(JsonText(number));
  component.fields.Remove("lightmapScaleOffset");
  return tokens;
}

// A key by which a control looks for an asset once it is there. The content has the asset's path in its
// place.
struct Key {
  std::string_view component, field;
  std::string (*find)(const Component& control, std::string_view path);
};
constexpr Key Keys[] = {
    {"ImageWrapper", "spriteKey",
     [](const Component& image, std::string_view path) { return image.references.To(path, ".sprite"); }},
    {"ImageWrapper", "spriteKeyTemplate",
     [](const Component& image, std::string_view path) { return image.references.ToSpritesIn(path); }},
    {"ImageWrapper", "materialKey",
     [](const Component& image, std::string_view path) { return image.references.ToMaterial(path); }},
    {"InlineSpriteManager", "spriteAssetKey",
     [](const Component& manager, std::string_view path) { return manager.references.ToSpriteAsset(path); }},
    {"TextWrapper", "fontKey",
     [](const Component& text, std::string_view path) { return text.references.ToFont(path); }},
    {"TextMeshWrapper", "fontKey",
     [](const Component& text, std::string_view path) {
       const Value* material = text.fields.Find("materialKey");  // a name in the set
       return text.references.ToFontSet(path, material ? material->As<std::string>() : "");
     }},
};

// The builder knows no class above the controls, but needs to know which of those are images.
constexpr std::string_view HigherImages[] = {"NotRenderingImageWrapper", "PentagonImage", "UVScaleImage"};

// Whether the component is of that class, or of one derived from it.
bool IsA(std::string_view component, std::string_view type) {
  if (std::ranges::count(HigherImages, component) > 0) return type == "ImageWrapper";
  const platform::TypeRegistry& types = platform::TypeRegistry::Instance();
  const platform::Type *known = types.Find(component), *base = types.Find(type);
  return component == type || (known && base && known->DerivesFrom(*base));
}

void FillKeys(Component& control) {
  for (const auto& [component, field, find] : Keys) {
    const Value* path = control.fields.Find(field);
    if (path && !path->As<std::string>().empty() && IsA(control.type, component))
      control.fields.Set(field, find(control, path->As<std::string>()));
  }
}

// What the client's assemblers restore: on which components, and by which key each of them is known.
struct Assembler {
  std::vector<std::string_view> components;
  std::string_view keyId;
  Tokens (*take)(Component& component);  // none if it names no asset there
};
const Assembler Assemblers[] = {
    {{"Animator"}, "11203", TakeController},
    {{"LegacyAnimation"}, "11204", TakeClip},
    {{"MeshRenderer"}, "11205", TakeMeshes},
    {{"MeshCollider"}, "11206", TakeMeshes},
    {{"MeshRenderer", "SkinnedMeshRenderer", "ParticleRenderer"}, "11207", TakeMaterials},
    {{"SkinnedMeshRenderer"}, "11208", TakeMeshes},
    {{"ParticleRenderer"}, "11209", TakeMeshes},
    {{"Terrain"}, "11210", TakeLayers},
    {{"Selectable"}, "11211", TakeSprites},
    {{"MeshRenderer", "SkinnedMeshRenderer", "ParticleRenderer", "Terrain"}, "11213", TakeLightmap},
};

// Adds the entries of a component, each a key with its tokens, and gives what is left of it.
Map StripComponent(const Map& component, References& references, List& entries) {
  const Value *type = component.Find("type"), *fields = component.Find("fields");
  if (!type || !fields) return component;
  Component stripped{type->As<std::string>(), fields->As<Map>(), references};
  for (const Assembler& assembler : Assemblers) {
    if (std::ranges::none_of(assembler.components, [&](const auto type) { return IsA(stripped.type, type); }))
      continue;
    const Tokens tokens = assembler.take(stripped);
    if (tokens.empty()) continue;
    List entry{references.Text(assembler.keyId)};
    entry.insert(entry.end(), tokens.begin(), tokens.end());
    entries.push_back(entry);
  }
  FillKeys(stripped);
  Map rest = component;
  rest.Set("fields", stripped.fields);
  return rest;
}

// Calls `change` for the list that a member of the node holds, and stores what it gives.
template <class Change> void ChangeEach(Map& node, std::string_view member, const Change& change) {
  const Value* items = node.Find(member);
  if (!items) return;
  List changed;
  for (const Value& item : items->As<List>()) changed.push_back(change(item.As<Map>()));
  node.Set(member, changed);
}

// Hands the entries of each object to `keep`. The root has the number 0, and each object comes before its
// children.
template <class Keep> class Stripper {
 public:
  Stripper(References& references, Keep keep) : references(references), keep(std::move(keep)) {}

  Map Strip(Map node) {
    const int number = count++;
    List entries;
    ChangeEach(node, "components",
               [&](const Map& component) { return StripComponent(component, references, entries); });
    if (!entries.empty()) keep(number, entries, node);
    ChangeEach(node, "children", [&](const Map& child) { return Strip(child); });
    return node;
  }

 private:
  References& references;
  Keep keep;
  int count = 0;
};
}  // namespace

Map WithBridges(const Map& root, References& references) {
  const auto addBridge = [](int, const List& entries, Map& node) {
    List read;
    for (const Value& entry : entries) {
      const List parts = entry.As<List>();
      read.push_back(Map{{"asset", parts.front()}, {"tokens", List(parts.begin() + 1, parts.end())}});
    }
    List components = node.Find("components")->As<List>();
    components.insert(components.begin(), Map{{"type", "AssetBridge"}, {"fields", Map{{"entries", read}}}});
    node.Set("components", components);
  };
  return Stripper(references, addBridge).Strip(root);
}

StrippedTree WithSettings(const Map& root, References& references) {
  Map settings;
  const auto addSetting = [&](int number, const List& entries, Map&) {
    settings.Set(std::to_string(number), entries);
  };
  Map stripped = Stripper(references, addSetting).Strip(root);
  return {std::move(stripped), std::move(settings)};
}
}  // namespace builder
