/*
 * Resolves the paths by which one asset names another into the names that the client looks up, and
 * collects the bundles needed for that. Most lookups go through one method, which checks that the
 * asset exists and is of the expected kind, and then notes its bundle. The others build on it:
 * they look into the asset's description for a part, a clip, a sprite or a font material, and
 * raise an error if it isn't there. Shaders and the two default materials have no asset of their
 * own here and lead to the shader bundle.
 */
#include "tools/content_builder/references.h"

#include <fmt/format.h>

#include "foundation/text/text_utils.h"
#include "platform/core/error.h"
#include "tools/content_builder/sprite_sheet.h"
#include "tools/content_builder/text_ids.h"

namespace builder {
namespace {
using platform::Error, platform::List, platform::Map, platform::Value;

constexpr std::string_view FolderSuffixId = "11188";

// The first item of that list whose `member` is the text, or null.
const Map* FindItem(const Map& node, std::string_view list, std::string_view member, std::string_view text) {
  const Value* stored = node.Find(list);
  const List* items = stored ? stored->GetIf<List>() : nullptr;
  if (!items) return nullptr;
  for (const Value& item : *items) {
    // Items that are no maps are passed over, as are those without the member.
    const Map* members = item.GetIf<Map>();
    const Value* value = members ? members->Find(member) : nullptr;
    if (value && *value == Value(text)) return members;
  }
  return nullptr;
}

// An asset with that extension, and the place of a part in it.
std::pair<std::string_view, std::string_view> SplitPath(std::string_view path,
                                                        std::string_view extension = ".prefab") {
  // "Scenery/Rocks.prefab/Big/Top" gives "Scenery/Rocks.prefab" and "Big/Top". The slash is part
  // of the search, so a path that ends with the extension stays whole and has an empty second
  // part. Both parts are views into the given path, and must not outlive it.
  const size_t inside = path.find(std::string(extension) + '/');
  const size_t end = inside == path.npos ? path.size() : inside + extension.size();
  return {path.substr(0, end), end < path.size() ? path.substr(end + 1) : ""};
}
}  // namespace

std::string References::To(std::string_view path, std::string_view extension) {
  if (path.empty()) return "";
  // A sprite in a folder is no entry of the index, so it has to branch off before the lookup.
  const auto [folder, sprite] = SplitPath(path, SpriteFolderExtension);
  if (extension == ".sprite" && !sprite.empty()) return ToSpriteIn(folder, sprite);
  const auto asset = index.assets.find(path);
  if (asset == index.assets.end()) throw Error("\"{}\" is no asset", path);
  if (asset->second.extension != extension) throw Error("\"{}\" is no {}", path, extension);
  // Noted at each call, so the same bundle may be in the list several times.
  bundles.push_back(asset->second.bundle);
  return asset->second.bundle;
}

const Map& References::NodeAt(std::string_view path) const {
  const auto [model, place] = SplitPath(path);
  const auto asset = index.assets.find(model);
  const Map* node = asset == index.assets.end() ? nullptr : &asset->second.members;
  // Goes down one child per name. A name that isn't found makes the node null, and it stays null
  // until the check below. Empty names are skipped, so an empty place gives the template itself.
  for (const std::string_view name : foundation::Split(place, '/')) {
    if (node && !name.empty()) node = FindItem(*node, "children", "name", name);
  }
  // A missing asset has left the node null, so the entry is read only if there is one.
  if (!node || asset->second.extension != ".prefab") throw Error("\"{}\" is no template", path);
  return *node;
}

std::pair<std::string, std::string> References::ToMesh(std::string_view path, bool isSkinned) {
  const auto [model, place] = SplitPath(path);
  const std::string bundle = To(model, ".prefab");
  if (!model.empty()) {
    const Map& node = NodeAt(path);
    // A shape counts as skinned through its renderer or through bones in its own lines. The check
    // works both ways: asking for a plain mesh where the shape is skinned fails too.
    const bool fits =
        node.Contains("shape") && isSkinned == (FindItem(node, "components", "type", "SkinnedMeshRenderer") ||
                                                HasBones(node, GetNodes()));
    if (!fits) throw Error("\"{}\" is no {}shape", path, isSkinned ? "skinned " : "");
  }
  return {bundle, std::string(place)};
}

std::string References::ToController(std::string_view path, const Map& clips) {
  const std::string bundle = To(path, ".base.controller");
  const auto asset = index.assets.find(path);
  // The keys of the map are the names of the clips to replace, and each must be among the "clips"
  // of the base controller.
  for (const auto& [name, clip] : clips) {
    if (asset == index.assets.end() || !FindItem(asset->second.members, "clips", "name", name))
      throw Error("\"{}\" is no clip of {}", name, path);
  }
  return bundle;
}

std::string References::ToSpriteIn(std::string_view folder, std::string_view sprite) {
  const std::string keys = ToSpritesIn(folder);
  // The call above raises for a folder that isn't in the index, so this lookup finds its entry.
  if (!index.assets.find(folder)->second.members.Contains(sprite))
    throw Error("\"{}/{}\" is no sprite", folder, sprite);
  return foundation::ReplaceAll(keys, "{0}", sprite);
}

std::string References::ToSpritesIn(std::string_view folder) {
  const std::string bundle = To(folder, SpriteFolderExtension);
  // Replaces the end of the bundle's name, from the last folder suffix on, by a pattern for single
  // sprites. Only "{0}" is filled in later, so the "$" stays in front: "Frame" becomes "$Frame".
  return bundle.substr(0, bundle.rfind(Text(FolderSuffixId))) + "${0}" + Text(BundleSuffixId);
}

std::string References::ToSpriteAsset(std::string_view folder) {
  return foundation::ReplaceAll(ToSpritesIn(folder), "{0}", SpriteAssetName);
}

std::string References::ToFont(std::string_view path) {
  // Called for its checks and to note the bundle. Its result isn't used, because the client finds
  // fonts by fixed names.
  To(path, FontExtension);
  // Looks for the longer name, as the plain one is also the start of it and would match both.
  return Text(path.find(UnicodeFontName) == path.npos ? PlainFontId : FontBundleId);
}

std::string References::ToFontSet(std::string_view path, std::string_view material) {
  const std::string bundle = To(path, ".prefab");
  const Map* assets = FindItem(NodeAt(path), "components", "type", "TMPAssets");
  if (!assets) throw Error("\"{}\" has no TMPAssets", path);
  const Value* fields = assets->Find("fields");
  if (!material.empty() && !(fields && FindItem(fields->As<Map>(), "fontMatrials", "name", material)))
    throw Error("\"{}\" is no material of {}", material, path);
  return bundle;
}

std::string References::ToMaterial(std::string_view path) {
  // The two default materials keep their plain names, and need only the shader bundle.
  if (path != "Default-Diffuse" && path != "Default-Particle") return To(path, ".mat");
  bundles.push_back(Text(ShaderBundleId));
  return std::string(path);
}

std::string References::ToShader(std::string_view name) {
  // Called only to raise an error for an unknown shader.
  DescriptionOf(name);
  bundles.push_back(Text(ShaderBundleId));
  const std::string folder = foundation::ReplaceAll(Text(ShaderBundleId), Text(FolderSuffixId), "$");
  return folder + std::string(name) + Text(BundleSuffixId);
}

const Map& References::DescriptionOf(std::string_view shader) const {
  const Value* description = index.shaders.Find(shader);
  if (!description) throw Error("\"{}\" is no shader of the bundle", shader);
  return *description->GetIf<Map>();
}
}  // namespace builder
