/*
 * Turns the content's sources into the client's bundles, package files and manifests. TakeFolder
 * gathers assets by path; ListPaths may stop there, while Build goes on. Build reads the storages
 * first, since they decide the stored names, and then fills the index with each asset's members
 * and physical path, so that any asset can refer to any other. Only then are assets converted,
 * each with a References that collects the bundles it names. Those lists and the memory words
 * gather up until AddManifest writes them at the end.
 */
#include "tools/content_builder/assets.h"

#include <algorithm>
#include <cstdint>
#include <map>
#include <optional>
#include <ranges>
#include <set>
#include <utility>

#include "foundation/files/io_utils.h"
#include "foundation/text/json_text.h"
#include "foundation/text/text_utils.h"
#include "platform/assets/bundle_writer.h"
#include "platform/core/error.h"
#include "platform/media/audio_clip.h"
#include "platform/render/shader.h"
#include "platform/render/sprite.h"
#include "tools/content_builder/clips.h"
#include "tools/content_builder/descriptions.h"
#include "tools/content_builder/members.h"
#include "tools/content_builder/picture.h"
#include "tools/content_builder/references.h"
#include "tools/content_builder/shape.h"
#include "tools/content_builder/sprite_sheet.h"
#include "tools/content_builder/stripping.h"
#include "tools/content_builder/tab_table.h"
#include "tools/content_builder/text_ids.h"
#include "tools/content_builder/text_marks.h"

namespace builder {
namespace {
using foundation::JsonText, foundation::ReplaceAll;
using platform::BundleWriter, platform::Error, platform::List, platform::Map, platform::Value;

// These are keys of the text table. The texts themselves are looked up at run time.
constexpr std::string_view DescriptionMarkId = "169";
constexpr std::string_view DescribedTemplateId = "173";
constexpr std::string_view LoaderId = "583";
constexpr std::string_view PackageFolderId = "11193";
constexpr std::string_view AtlasTableId = "20000";
// FillMarks puts the table's texts in place of the marks before anything is stored here.
constexpr const char* BundleTarget = "StreamingAssets/@{110023}/";
// The same manifest is written to both places.
constexpr const char* ManifestTargets[] = {"StreamingAssets/@{110023}/@{110024}",
                                           "files/@{110023}/@{110024}"};

constexpr std::string_view ShaderExtension = ".shader";

// Flags of a bundle's memory word. With a word of 0 the client closes it once its objects are made.
constexpr int32_t StaysOpen = 0x08;
// With this bit AddAsset writes the bare blob as a file of the package and makes no bundle. The
// memory word is still recorded.
constexpr int32_t InPackage = 0x20;
constexpr int32_t External = 0x80;

// The references that are met on the way are added to those given, and so become the needs of the
// asset's bundle. SplitTemplate is the counterpart for templates that are stored apart from their
// references.
std::string ConvertTree(const Map& members, References& references) {
  return JsonText(WithBridges(WithMeshes(members, references.GetNodes()), references));
}
std::string ConvertPicture(const Map& members, References&) { return DrawTexture(members); }
// The client makes it of the same record, so what that refuses is refused here.
template <class T, class Record> std::string ConvertRecord(const Map& members, References&) {
  // The object made here is dropped, as only a refusal matters. What gets stored is the members as
  // they were written, not the record.
  T::FromDescription(ReadRecord<Record>(members));
  return JsonText(members);
}
std::string ConvertSprites(const Map& members, References&) { return DrawSpriteSheet(members); }
constexpr auto ConvertShader = ConvertRecord<platform::Shader, platform::ShaderDescription>;
std::string ConvertObject(const Map& members, References&) { return JsonText(members); }

// How assets of one extension are converted and stored. The table of kinds is static, so assets
// keep plain pointers into it.
struct FileKind {
  std::string_view extension;
  std::string_view stored;  // as bundles name it; none for a whole bundle
  std::string (*convert)(const Map& members, References& references);  // null for a plain text
  int32_t memoryWord = 0;
  // The stored name then gets the description mark behind its stem, as that of a split template
  // does.
  bool isDescription = false;
};
// The first that fits a path counts.
constexpr FileKind FileKinds[] = {
    {".prefab", "template", ConvertTree},
    {".engine", "scene", ConvertTree, StaysOpen},
    {".mat", "text", DescribeMaterial, 0, true},
    {".base.controller", "controller", ConvertObject},
    {".controller", "text", DescribeController, 0, true},
    {".anim", "clip", ConvertObject},
    {".png", "texture", ConvertPicture},
    {".sprite", "sprite", ConvertRecord<platform::Sprite, platform::SpriteDescription>},
    {SpriteFolderExtension, "", ConvertSprites},
    {FontExtension, "font", ConvertObject},
    {".ogg", "sound", ConvertRecord<platform::AudioClip, platform::AudioClipDescription>},
    {ShaderExtension, "shader", ConvertShader},
    {".json", "text", ConvertObject},
    {".txt", "text", nullptr},
};

// Null for another path.
const FileKind* FindFileKind(std::string_view path) {
  // Extensions overlap, so the order of the table matters: "Human.base.controller" ends with
  // ".controller" too, and would be taken for a description if that row came first.
  const auto* kind =
      std::ranges::find_if(FileKinds, [&](const FileKind& known) { return path.ends_with(known.extension); });
  return kind == std::end(FileKinds) ? nullptr : kind;
}

// What the table of storages may say of an asset.
struct Storage {
  std::string_view name;
  // Replaces the word of the kind and is not combined with it. A material in the package gets 0x08
  // | 0x80 | 0x20 = 0xA8, and a split template gets 0.
  int32_t memoryWord;
  // If left empty it fits every path, for every text ends with an empty one.
  std::string_view extension = {};  // of the only assets that it is for
  bool splits = false;              // into a stripped template and its description
  bool assemblesCopies = false;
};
constexpr Storage Storages[] = {
    {"external", StaysOpen | External},
    // External, too: before an update the client copies all other bundles to the disk, and this one has no
    // file.
    {"package", StaysOpen | External | InPackage, ".mat"},
    {"description", 0, ".prefab", true},
    {"assembleOnInst", 0, ".prefab", true, true},
};

// One path by which the client may ask. The kind is never null, since AssetAt raises for a path
// that has none.
struct Asset {
  // A made asset has the file of the atlas that it came with.
  std::string file;  // its source
  const FileKind* kind;
  std::string stem;              // its path without the extension
  std::optional<Map> made = {};  // what it holds, if it comes with another one's source
  // Null unless the table of storages has a row for it. It is set before any physical path is
  // worked out, because a split changes the name.
  const Storage* storage = nullptr;

  // Nobody can ask for these by a path. They come with those that name them by keys.
  bool HasOnlyKeys() const { return IsFont() || kind->extension == SpriteFolderExtension; }
  bool IsShader() const { return kind->extension == ShaderExtension; }
  bool IsFont() const { return kind->extension == FontExtension; }
  // Asks by the converter, so it holds for templates and scenes alike.
  bool IsTree() const { return kind->convert == ConvertTree; }
  bool IsSplit() const { return storage && storage->splits; }
  int32_t GetMemoryWord() const { return storage ? storage->memoryWord : kind->memoryWord; }
};

// The bundles of one version.
class AssetBuilder {
 public:
  // Only references are kept, so the sources and the texts must outlive the builder.
  AssetBuilder(const FileSet& sources, const TextTable& texts) : sources(sources), texts(texts) {}

  // The folder is cut off as a plain prefix, so it has to end with its slash: "assets/" makes
  // "Scenery/Tent.prefab.json" of "assets/Scenery/Tent.prefab.json". Call this for each folder
  // before Build, and in order, for a later one replaces assets of the same path.
  void TakeFolder(const std::string& folder) {
    for (const std::string& file : std::views::keys(sources)) {
      // The palette is passed over because it is no asset, even if it lies in such a folder.
      if (!file.starts_with(folder) || file == PalettePath) continue;
      WithSource(sources, file,
                 [&](const auto&) { TakeAsset(file, FillMarks(file.substr(folder.size()), texts)); });
    }
  }

  // Has the objects and the table that atlases bring along, too, since those are made when a
  // folder is taken.
  std::vector<std::string> ListPaths() const {
    const auto paths = std::views::keys(assets);
    return {paths.begin(), paths.end()};
  }

  // Can run only once, as the result is moved out at the end. The order of the steps matters.
  FileSet Build() {
    WithSource(sources, StoragesPath, [&](const auto& table) { ReadStorages(FillMarks(table, texts)); });
    // The whole index has to stand before the first conversion, because an asset may name one that
    // sorts behind it.
    for (const auto& [path, asset] : assets) {
      auto& entry = index.assets[path] = {asset.kind->extension, PhysicalPath(StoredStem(asset), asset)};
      // A plain text has no members. AddAsset fills its marks when it stores it.
      if (!asset.kind->convert) continue;
      WithSource(sources, asset.file, [&](const auto& source) {
        entry.members = asset.made ? *asset.made : ReadMembers(source);
        if (asset.IsTree()) CheckObject(entry.members);
      });
    }
    // Only a memory word is set for this one; no bundle is added with it.
    memoryWords.Set(texts.Get(LoaderId), StaysOpen);
    // Comes before the materials, whose descriptions look up the shaders that this puts into the
    // index.
    AddShaders();
    AddFonts();
    // Fills the members of the atlas table, which the loop below then stores like any other asset.
    AddAtlases();
    for (const auto& [path, asset] : assets) {
      // These have been stored by the three steps above.
      if (asset.IsShader() || asset.IsFont() || IsAtlas(asset)) continue;
      const Map& members = index.assets.at(path).members;
      WithSource(sources, asset.file, [&](const auto& source) { AddAsset(asset, members, source); });
    }
    CheckClips();
    // Has to be last: it needs the memory word of every bundle and the needs that AddAsset has
    // noted.
    AddManifest();
    return std::move(built);
  }

 private:
  void TakeAsset(const std::string& file, std::string path) {
    // Only one ".json" goes. "Rules.json.json" becomes "Rules.json", which is still an asset of
    // the kind ".json".
    if (path.ends_with(".json")) path.resize(path.size() - std::string_view(".json").size());
    // The reference stays good while MakeAsset adds others, since a std::map does not move its
    // elements.
    const Asset& asset = assets.insert_or_assign(path, AssetAt(path, file)).first->second;
    if (!IsAtlas(asset)) return;
    MakeAsset(AtlasObject(asset), file, DescribeAtlasObject(path));
    // All atlases share one table. The first of them makes it, empty, and the later calls change
    // nothing.
    MakeAsset(AtlasTable(), file, Map());
  }

  // One that has a file of its own keeps what that says.
  void MakeAsset(const std::string& path, const std::string& file, Map members) {
    Asset asset = AssetAt(path, file);
    asset.made = std::move(members);
    // Leaves an entry that is there already. If the asset's own file is taken later, TakeAsset
    // overwrites the made one, so the order of the files does not matter.
    assets.try_emplace(path, std::move(asset));
  }

  // Splits "Scenery/Tent.prefab" into the stem "Scenery/Tent" and its kind.
  static Asset AssetAt(const std::string& path, const std::string& file) {
    const FileKind* kind = FindFileKind(path);
    if (!kind) throw Error("{} is no kind of asset", path);
    return {file, kind, path.substr(0, path.size() - kind->extension.size())};
  }

  const std::string& AtlasTable() const { return texts.Get(AtlasTableId); }
  static std::string AtlasObject(const Asset& atlas) { return atlas.stem + ".prefab"; }
  // One of the folders of sprites that lie beside the table.
  bool IsAtlas(const Asset& asset) const {
    // The prefix is the table's folder with its slash, so folders further below count too. If the
    // table's path had no slash, npos + 1 would be 0, the prefix empty, and every folder of
    // sprites an atlas.
    return asset.kind->extension == SpriteFolderExtension &&
           asset.stem.starts_with(AtlasTable().substr(0, AtlasTable().rfind('/') + 1));
  }

  // Paths are looked up among the assets taken, so all folders must have been taken before. A row
  // for an unknown asset or storage stops the build.
  void ReadStorages(const std::string& table) {
    ForEachRow(table, "asset\tstorage", [&](Cells row) {
      const auto asset = assets.find(std::string(row[0]));
      if (asset == assets.end()) throw Error("there is no asset {}", row[0]);
      const auto* storage = std::ranges::find(Storages, row[1], &Storage::name);
      if (storage == std::end(Storages)) throw Error("there is no storage \"{}\"", row[1]);
      if (!row[0].ends_with(storage->extension)) throw Error("{} is no {}", row[0], storage->extension);
      asset->second.storage = storage;
    });
  }

  // Marks are filled in the text before it is parsed, so they can stand in the names of members as
  // well as in values.
  Map ReadMembers(const std::string& source) const { return ReadObject(FillMarks(source, texts, ".json")); }

  // One bundle has them all, for the client looks nowhere else when it needs one by its name.
  void AddShaders() {
    BundleWriter bundle;
    const auto add = [&](std::string_view name, const Map& description) {
      // The table has pictures beside its shaders, and a width tells them apart. Pictures are
      // bundled as textures and stay out of the index of shaders.
      const bool isPicture = description.Contains("width");
      References references(index);
      // Set at once, row by row, so that a later row can be "like" this one.
      if (!isPicture) index.shaders.Set(name, description);
      bundle.Add(name, isPicture ? "texture" : "shader",
                 (isPicture ? ConvertPicture : ConvertShader)(description, references));
    };
    WithSource(sources, ShadersPath, [&](const auto& table) {
      for (const auto& [name, row] : ReadMembers(table)) add(name, WholeShader(row.template As<Map>()));
    });
    // These come behind the rows of the table and are taken as they are: "like" is worked out only
    // for rows.
    for (const auto& [path, asset] : assets) {
      if (!asset.IsShader()) continue;
      WithSource(sources, asset.file,
                 [&](const auto&) { add(ObjectName(asset.stem), index.assets.at(path).members); });
    }
    AddBundle(texts.Get(ShaderBundleId), StaysOpen, bundle.Write());
  }

  // They have one bundle, too, in which the client looks for two names.
  void AddFonts() {
    BundleWriter bundle;
    bool hasFonts = false;
    for (const auto& [path, asset] : assets) {
      if (!asset.IsFont()) continue;
      WithSource(sources, asset.file, [&](const auto&) {
        const std::string name = ObjectName(asset.stem);
        if (name != UnicodeFontName && name != PlainFontName)
          throw Error("a font is named {} or {}", UnicodeFontName, PlainFontName);
        bundle.Add(name, asset.kind->stored, JsonText(index.assets.at(path).members));
      });
      hasFonts = true;
    }
    // Without a font there is neither a bundle nor a memory word.
    if (hasFonts) AddBundle(texts.Get(FontBundleId), 0, bundle.Write());
  }

  // The table is stored after them, when it has all their sprites.
  void AddAtlases() {
    for (const auto& [path, asset] : assets) {
      if (!IsAtlas(asset)) continue;
      WithSource(sources, asset.file, [&](const auto&) {
        const auto& [extension, bundle, sprites] = index.assets.at(path);
        // A reference into the index and no copy, so that the rows of every atlas gather in the
        // one table that is stored later.
        Map& table = index.assets.at(AtlasTable()).members;
        AddBundle(bundle, asset.GetMemoryWord(), DrawAtlas(sprites, AtlasObject(asset), table));
      });
    }
  }

  // A shader's row with what it takes from the earlier one that it is like.
  Map WholeShader(const Map& row) const {
    const Value* like = row.Find("like");
    if (!like) return row;
    // A copy, so the earlier shader stays as it is. Its own "like" has been worked out already.
    Map whole = References(index).DescriptionOf(like->As<std::string>());
    for (const auto& [member, value] : row) {
      // Members are replaced whole and not merged: a row with its own "colors" loses all colours
      // of the shader that it is like.
      if (member != "like") whole.Set(member, value);
    }
    return whole;
  }

  // Converts and stores one asset that is neither a shader, a font nor an atlas, and notes which
  // bundles it needs.
  void AddAsset(const Asset& asset, const Map& members, const std::string& source) {
    References references(index);
    const std::string stem = StoredStem(asset), path = PhysicalPath(stem, asset);
    // There are three ways: a text gets its marks filled, a split template is stored by
    // SplitTemplate and leaves its description as the blob, and all others go through the
    // converter of their kind.
    const std::string blob = !asset.kind->convert ? FillMarks(source, texts)
                             : asset.IsSplit()    ? SplitTemplate(asset, members, references)
                                                  : asset.kind->convert(members, references);
    if (asset.GetMemoryWord() & InPackage) {
      memoryWords.Set(path, asset.GetMemoryWord());
      // The file in the package has no bundle suffix, but the key of its memory word keeps it.
      const std::string name = path.substr(0, path.rfind(texts.Get(BundleSuffixId)));
      AddFile("files/" + texts.Get(PackageFolderId) + IOUtils::PathNormalize(name), blob, built);
    } else {
      // What is left of a split template is its description, and that is a text. An empty kind
      // means that the converter has made a whole bundle, which must not be wrapped again.
      const std::string_view kind = asset.IsSplit() ? "text" : asset.kind->stored;
      AddBundle(path, asset.GetMemoryWord(),
                kind.empty() ? blob : BundleWriter().Add(ObjectName(stem), kind, blob).Write());
    }
    // Must follow the conversion, for that is what fills the list.
    needs.emplace(path, std::move(references.bundles));
  }

  // Stores the stripped template and gives the description.
  std::string SplitTemplate(const Asset& asset, const Map& members, References& references) {
    // The references collected here go to the needs of the description, as the stripped tree no
    // longer holds them.
    const StrippedTree tree = WithSettings(WithMeshes(members, references.GetNodes()), references);
    // Uses the plain stem, while the description is stored under the marked one, so the two
    // bundles never share a path.
    const std::string path = PhysicalPath(asset.stem, asset);
    AddBundle(path, 0, BundleWriter().Add(ObjectName(asset.stem), "template", JsonText(tree.root)).Write());
    // Makes the manifest list the template's bundle before that of the description.
    references.bundles.push_back(path);
    Map description{{texts.Get(DescribedKindId), texts.Get(DescribedTemplateId)}, {"prefab", path}};
    if (asset.storage->assemblesCopies) description.Set("assembleOnInst", true);
    description.Set("settings", tree.settings);
    return JsonText(description);
  }

  // The memory word is keyed by the path as given; only the name of the file is normalized.
  void AddBundle(const std::string& path, int32_t memoryWord, std::string bytes) {
    memoryWords.Set(path, memoryWord);
    AddFile(FillMarks(BundleTarget, texts) + IOUtils::PathNormalize(path), std::move(bytes), built);
  }

  // Clips turn objects by their names, wherever those stand.
  void CheckClips() const {
    const References references(index);
    // The names of all templates and scenes together. A clip passes if any of them has the bone,
    // even one that never plays it.
    std::set<std::string> objects;
    for (const auto& [path, asset] : assets) {
      if (asset.IsTree()) ListNames(index.assets.at(path).members, references.GetNodes(), objects);
    }
    for (const auto& [path, entry] : index.assets) {
      WithSource(sources, assets.at(path).file, [&](const auto&) {
        if (entry.extension == ".anim") CheckClip(path, entry.members, objects);
        if (entry.extension == ".base.controller") CheckController(entry.members, objects);
      });
    }
  }

  void AddManifest() {
    Map dependences;
    for (const auto& [path, entry] : index.assets) {
      if (assets.at(path).HasOnlyKeys()) continue;
      List bundles;
      std::set<std::string> known;
      // The list ends with the asset's own bundle.
      ListNeeds(entry.bundle, bundles, known);
      dependences.Set(path, bundles);
    }
    const std::string manifest =
        JsonText(Map{{"assetMemoryDict", memoryWords}, {"assetDependenceDict", dependences}});
    for (const char* target : ManifestTargets) AddFile(FillMarks(target, texts), manifest, built);
  }

  // The bundle comes after all that it needs.
  void ListNeeds(const std::string& bundle, List& bundles, std::set<std::string>& known) const {
    // Marks the bundle before its needs are followed, so that a shared one is listed once and a
    // circle comes to an end. If A needs B and C, and both need D, the list is D, B, C, A.
    if (!known.insert(bundle).second) return;
    // Bundles of shaders, fonts and atlases and stripped templates have no entry, and so need
    // nothing.
    if (const auto needed = needs.find(bundle); needed != needs.end()) {
      for (const std::string& other : needed->second) ListNeeds(other, bundles, known);
    }
    bundles.push_back(bundle);
  }

  // The stored name without its extension. A description is marked in its name.
  std::string StoredStem(const Asset& asset) const {
    const bool isDescribed = asset.kind->isDescription || asset.IsSplit();
    return asset.stem + (isDescribed ? texts.Get(DescriptionMarkId) : "");
  }
  std::string PhysicalPath(const std::string& stem, const Asset& asset) const {
    // All shaders share one physical path, and so do all fonts, whatever the stem.
    if (asset.IsShader()) return texts.Get(ShaderBundleId);
    if (asset.IsFont()) return texts.Get(FontBundleId);
    // "Scenery/Tent" of a template becomes "Scenery$Tent.prefab" with the suffix behind it.
    return ReplaceAll(stem, "/", "$") + std::string(asset.kind->extension) + texts.Get(BundleSuffixId);
  }
  // Without a slash, npos + 1 is 0 and the whole stem is the name.
  static std::string ObjectName(const std::string& stem) { return stem.substr(stem.rfind('/') + 1); }

  const FileSet& sources;
  const TextTable& texts;
  std::map<std::string, Asset> assets;  // by their paths
  // Is made from the member above, so it has to be declared after the texts.
  AssetIndex index{texts};
  Map memoryWords;                                        // by physical path, as all below
  std::map<std::string, std::vector<std::string>> needs;  // of each bundle: others
  FileSet built;
};
}  // namespace

bool IsAssetPath(std::string_view path) { return FindFileKind(path) != nullptr; }

std::vector<std::string> ListAssets(const FileSet& sources, const std::vector<std::string>& folders,
                                    const TextTable& texts) {
  AssetBuilder builder(sources, texts);
  for (const std::string& folder : folders) builder.TakeFolder(folder);
  return builder.ListPaths();
}

// The order of the folders decides which of two assets with the same path is built.
FileSet BuildAssets(const FileSet& sources, const std::vector<std::string>& folders, const TextTable& texts) {
  AssetBuilder builder(sources, texts);
  for (const std::string& folder : folders) builder.TakeFolder(folder);
  return builder.Build();
}
}  // namespace builder
