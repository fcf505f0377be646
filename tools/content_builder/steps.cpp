/*
 * Turns the builder's sources, a set of paths with their bytes, into the files of the client, its
 * packages and the server folder. Most sources go through a table of steps: the first pattern that
 * fits a path picks its steps, "@{id}" marks are filled from the text table, and a function
 * converts the bytes. Assets skip that table and are built together, once for the shipped content
 * and again for patch versions that bring assets of their own. Build runs the stages in a fixed
 * order, because later ones zip, list and pack what earlier ones put into `built`.
 */
#include "tools/content_builder/steps.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <optional>
#include <ranges>
#include <string_view>
#include <variant>

#include "config/tables/xml_manager.h"
#include "foundation/crypto/secrets.h"
#include "foundation/files/io_utils.h"
#include "foundation/text/json_text.h"
#include "foundation/text/text_utils.h"
#include "loader/version/versions.h"
#include "platform/data/xml.h"
#include "platform/register_types.h"
#include "platform/scene/built_in.h"
#include "platform/types/type_registry.h"
#include "proto/actdata/action_files.h"
#include "tools/content_builder/action_data.h"
#include "tools/content_builder/assets.h"
#include "tools/content_builder/config_table.h"
#include "tools/content_builder/ground.h"
#include "tools/content_builder/members.h"
#include "tools/content_builder/named_assets.h"
#include "tools/content_builder/packing.h"
#include "tools/content_builder/packs.h"
#include "tools/content_builder/patches.h"
#include "tools/content_builder/picture.h"
#include "tools/content_builder/served.h"
#include "tools/content_builder/shape.h"
#include "tools/content_builder/text_ids.h"
#include "tools/content_builder/text_marks.h"
#include "tools/content_builder/text_rules.h"
#include "tools/content_builder/text_table.h"
#include "ui/controls/register_types.h"

namespace builder {
namespace {
using platform::BuiltIn, platform::Error;

// No step takes these.
constexpr const char* TextTablePath = "texts/text-table.tsv";
constexpr const char* TextRulesPath = "texts/text-table-rules.tsv";
constexpr const char* LibrariesPath = "libraries/libraries.tsv";
// Build passes over these in its loop, where BuildFile would raise for them. A new source that is
// only read by other code belongs here.
constexpr std::array SourcesWithoutStep = {TextTablePath, TextRulesPath, LibrariesPath,   ShadersPath,
                                           StoragesPath,  PacksPath,     PackedAssetsPath};

// Build reads these three by name, but they have steps as well, so they are not among the sources
// without a step.
constexpr const char* SecretsPath = "resources/secrets.txt";
constexpr const char* BuiltInShadersPath = "shaders/built_in.json";
constexpr const char* VersionsPath = "resources/VersionInfo.xml";
const std::string PatchesFolder = "patches/";
const std::string AssetsFolder = "assets/";
constexpr const char* BundleFolder = "StreamingAssets/@{110023}/";
constexpr const char* LooseBundleFolder = "files/@{110023}/";
constexpr const char* FirstPackageTarget = "StreamingAssets/@{110028}@{110029}";
constexpr const char* FileListTarget = "StreamingAssets/@{110023}/@{110034}";
// Steps keeps a view into this string, which is made at start-up. It must stay above Steps, since
// such objects of one file are initialised from top to bottom.
const std::string ActionDataTarget = fmt::format("files/{}*", proto::ActionDataFolder);
// Bare ids for texts.Get, to compare with paths whose marks are already filled. ResourcesFolderId
// has to be the id used in BundleFolder, because NameInPatch looks for that folder's name in built
// paths.
constexpr std::string_view ManifestSuffixId = "110003";
constexpr std::string_view PatchSuffixId = "110030";
constexpr std::string_view ZipSuffixId = "110029";
constexpr std::string_view ResourcesFolderId = "110023";
constexpr std::string_view ResourcesFolderInPatchId = "110035";
constexpr std::string_view MainManifestId = "110024";
constexpr std::string_view MainManifestInPatchId = "110036";
constexpr std::string_view GeneratedPrefixId = "629";
constexpr std::string_view GeneratedFolderId = "630";

// Where "@{1}" may mean something else, in a pattern, a key, a cell or a picture, it is kept.
enum class Marks { Filled, Kept };

using Convert = std::string (*)(const std::string& source);
// The name is what the "*" stands for.
using ConvertNamed = std::string (*)(std::string_view name, const std::string& source);

// Makes one file of each source that fits. A "*" stands for the same part of both paths, folders included.
struct Step {
  // Holds one "*" at most: Match takes the first as the wildcard and would compare a second one
  // literally.
  std::string_view source;
  std::string_view target;
  // Added after the marks of the target are filled, so it goes into the path as it stands.
  std::string_view targetSuffix;
  // A converter that needs the name takes it as a first argument; Converted picks the call by
  // which of the two types is held.
  std::variant<Convert, ConvertNamed> convert;
  // With Kept the source skips FillMarks altogether, so an escaped "@@{" also reaches the
  // converter unchanged.
  Marks marks = Marks::Filled;
};

std::string AsItIs(const std::string& source) { return source; }

// Unlike AsItIs, this drops the end of the text, so a closing line break in the source does not
// become part of the built file.
std::string WithoutLineEnd(const std::string& source) { return std::string(foundation::TrimEnd(source)); }

// The parsed object is thrown away. Reading it only serves to raise for a damaged source, and the
// bytes go out as they were written.
std::string CheckedDescription(const std::string& source) {
  ReadObject(source);
  return source;
}

// The client makes it of the same record, so what that refuses is refused here.
std::string SoundDescription(const std::string& source) {
  // Only a failure matters here; the clip is dropped and the source text is what gets built.
  platform::AudioClip::FromDescription(ReadRecord<platform::AudioClipDescription>(ReadObject(source)));
  return source;
}

std::string DrawPhoto(const std::string& source) { return DrawTexture(ReadObject(source)); }

// The check sees the object as the source has it, before WithMeshes changes it. The result is
// written anew from the object, so the source's own spacing is not kept.
std::string ObjectDescription(const std::string& source) {
  const platform::Map object = ReadObject(source);
  CheckObject(object);
  return foundation::JsonText(WithMeshes(object));
}

// The first pattern that fits takes a source, with all its steps. Where the client has a file's name from the
// text table, so has the step.
const Step Steps[] = {
    {"scenes/*.json", "resources/*", BuiltIn::SceneSuffix, ObjectDescription},
    {"resources/*.ogg.json", "resources/*", BuiltIn::SoundSuffix, SoundDescription},
    {"resources/*.json", "resources/*", BuiltIn::TemplateSuffix, ObjectDescription},
    {SecretsPath, "resources/secrets", BuiltIn::TextSuffix, AsItIs, Marks::Kept},
    {"resources/*.txt", "resources/*", BuiltIn::TextSuffix, AsItIs},
    {"resources/*.lua", "resources/*", BuiltIn::TextSuffix, AsItIs},
    {"resources/VersionInfo.xml", "resources/VersionInfo", BuiltIn::TextSuffix, AsItIs},
    {"resources/VersionInfo.xml", "StreamingAssets/VersionInfo.xml", "", AsItIs},
    {"resources/*.xml", "resources/*", BuiltIn::TextSuffix, AsItIs},
    {"shaders/*.json", "resources/shaders/*", BuiltIn::TextSuffix, CheckedDescription},
    {"scripts/main.lua", "files/@{453}@{20100}", ".lua", AsItIs},
    {"scripts/*.lua", "files/@{453}*", ".lua", AsItIs},
    {"texts/ui-language.tsv", "resources/@{658}", BuiltIn::TextSuffix, LanguageTableXml},
    {"tables/*.xml", "files/@{452}*", XMLManager::PBUF_SUFFIX, ConfigTableFile, Marks::Kept},
    {"action_data/*.json", ActionDataTarget, ActionFileSuffix, ActionDataFile},
    {"grids/*.txt", "files/@{11117}*@{110006}", "", WalkGridFile},
    {"grids/*.txt", "files/@{11117}*@{11118}", "", SafeAreaFile},
    {"files/data/filter_words/shield_words.txt", "files/@{11347}@{11352}", "", AsItIs, Marks::Kept},
    {"files/data/filter_words/regex_words.txt", "files/@{11347}@{11353}", "", AsItIs, Marks::Kept},
    {"files/*.xml", "files/*", ".xml", AsItIs},
    {"files/*.json", "files/*", ".json", AsItIs},
    {"files/*", "files/*", "", AsItIs, Marks::Kept},
    {"manifests/externals.json", "StreamingAssets/@{110023}/@{110025}", "", CheckedDescription},
    {"manifests/names.txt", "StreamingAssets/@{110023}/@{110026}", "", AsItIs},
    {"manifests/single_sprites.txt", "StreamingAssets/@{110023}/@{110032}", "", WithoutLineEnd},
    {"libraries/loader.txt", "StreamingAssets/@{110023}/@{583}", "", LoaderBundle},
    {"shipped/LoadingBg.picture", "StreamingAssets@{110027}", "", DrawPicture},
    {"shipped/Logo.json", "StreamingAssets@{110016}", "", DrawLogo},
    {"shipped/LoginBg.picture", "StreamingAssets@{110017}", "", DrawPngPicture},
    {"shipped/start_video.json", "StreamingAssets/@{110023}/@{268}", "", CheckedDescription},
    {"shipped/start_video.json", "StreamingAssets/@{110023}/@{268}.png", "", CheckedDescription},
    {"shipped/video/*.json", "StreamingAssets/@{110023}/video$*@{110002}@{110002}", "", CheckedDescription},
    {"shipped/*", "StreamingAssets/*", "", AsItIs},
    {"server/photos/*.picture", "server/photos/*", ".png", DrawPhoto},
    {"server/*.picture", "server/*", ".jpg", DrawPicture},
    {"server/*", "server/*", "", AsItIs},
    {"server_scripts/*.lua", "server_scripts/*", ".lua", AsItIs},
};

// What the "*" stands for, or none if the path does not fit.
std::optional<std::string_view> Match(std::string_view pattern, std::string_view path) {
  const size_t star = pattern.find('*');
  // A pattern without a star fits only the equal path. It gives an empty name rather than none, so
  // that callers can tell a fit from a miss.
  if (star == pattern.npos) return path == pattern ? std::optional("") : std::nullopt;

  const std::string_view ending = pattern.substr(star + 1);
  // The ending is looked for only behind the part before the star. The two can't share characters,
  // so the length taken below never drops under zero.
  if (!path.starts_with(pattern.substr(0, star)) || !path.substr(star).ends_with(ending)) return std::nullopt;
  // The result is a view into `path` and lives no longer than that string does.
  return path.substr(star, path.size() - star - ending.size());
}

std::string Converted(const Step& step, std::string_view name, const std::string& source) {
  if (const Convert* convert = std::get_if<Convert>(&step.convert)) return (*convert)(source);
  return std::get<ConvertNamed>(step.convert)(name, source);
}

void BuildFile(const std::string& path, const std::string& source, const TextTable& texts, FileSet& built) {
  if (path.starts_with(AssetsFolder)) return;  // assets name each other, and are made together
  const auto* first =
      std::ranges::find_if(Steps, [&](const Step& step) { return Match(step.source, path).has_value(); });
  if (first == std::end(Steps)) throw Error("no step of the builder takes it");
  const std::string_view part = Match(first->source, path).value();
  // This is the source's extension, not the target's: it tells FillMarks how to escape the texts
  // it puts in, so that a quote in a text can't end a JSON string early.
  const std::string extension = std::filesystem::path(path).extension();

  for (const Step& step : Steps) {
    if (step.source != first->source) continue;
    // The star is replaced before the marks are filled. A "*" inside a text of the table thus
    // stays as it is, while a mark in the source's own name is filled.
    std::string target = FillMarks(CommonUtils::ReplaceFirst(step.target, "*", part), texts);
    target += step.targetSuffix;
    const std::string text = step.marks == Marks::Kept ? source : FillMarks(source, texts, extension);
    AddFile(target, Converted(step, part, text), built);
  }
}

// Adds the libraries as a client finds them that reads loose files.
void AddLooseLibraries(const FileSet& libraries, const TextTable& texts, FileSet& built) {
  for (const auto& [name, classes] : libraries) {
    // Generated libraries are known by how their name begins, and get one more folder in front of
    // it.
    const bool isGenerated = name.starts_with(texts.Get(GeneratedPrefixId));
    AddFile("libraries/" + (isGenerated ? texts.Get(GeneratedFolderId) : "") + name, classes, built);
  }
}

// Gives copies, with the folder cut from their paths. Callers rely on that: they add to `built`
// while they walk the result, and don't meet their own additions. `folder` needs its closing
// slash, or the names would begin with one.
FileSet FilesBelow(std::string_view folder, const FileSet& files) {
  FileSet below;
  for (const auto& [path, bytes] : files) {
    if (path.starts_with(folder)) below.emplace(path.substr(folder.size()), bytes);
  }
  return below;
}

// Lists the files by the names under which the client looks for bundles.
void AddFileList(const TextTable& texts, FileSet& built) {
  // The list is complete before it is added, so it doesn't name itself, though it lies in the same
  // folder. It shows that folder as it is at the time of the call, so bundles have to be there
  // first.
  std::string list;
  for (const auto& [name, bytes] : FilesBelow(FillMarks(BundleFolder, texts), built))
    list += IOUtils::PathNormalize(name) + '\n';
  AddFile(FillMarks(FileListTarget, texts), list, built);
}

// For a client that reads loose files. The package has none of them.
void AddLooseBundles(const TextTable& texts, FileSet& built) {
  for (const auto& [name, bytes] : FilesBelow(FillMarks(BundleFolder, texts), built)) {
    if (name.ends_with(texts.Get(BundleSuffixId)))
      AddFile(FillMarks(LooseBundleFolder, texts) + name, bytes, built);
  }
}

// The client copies a manifest from its zip, and in memory it reads nothing else.
void AddZippedManifests(const TextTable& texts, FileSet& built) {
  for (const auto& [name, bytes] : FilesBelow("StreamingAssets/", built)) {
    if (!name.ends_with(texts.Get(ManifestSuffixId))) continue;
    // Inside the zip the manifest has its bare file name, while the zip itself lies beside the
    // manifest, under the manifest's full path plus the zip suffix.
    const std::string file = std::filesystem::path(name).filename();
    AddFile("StreamingAssets/" + name + texts.Get(ZipSuffixId), Zipped(file, bytes), built);
  }
}

// A patch has names of its own for loose files. Raises for what is built in or only shipped.
std::string NameInPatch(const std::string& builtPath, const TextTable& texts) {
  // Cuts the first folder, so "files/a/b.xml" becomes "a/b.xml".
  std::string name = builtPath.substr(builtPath.find('/') + 1);
  if (name.ends_with(texts.Get(BundleSuffixId)) || name.ends_with(texts.Get(ManifestSuffixId))) {
    // Bundles and manifests lie in a folder that a patch calls by another name, and the main
    // manifest is renamed too. A name without these texts should pass both replacements unchanged.
    name = CommonUtils::ReplaceFirst(name, texts.Get(ResourcesFolderId), texts.Get(ResourcesFolderInPatchId));
    return CommonUtils::ReplaceFirst(name, texts.Get(MainManifestId), texts.Get(MainManifestInPatchId));
  }
  // Anything else must come from "files/". A patch source that is built into "resources/" or
  // "server/", for example, ends here.
  if (!builtPath.starts_with("files/")) throw Error("no patch changes {}", builtPath);
  return name;
}

// "patches/1.3.0.5/scripts/main.lua" is made as "scripts/main.lua" is.
void BuildPatchFile(const std::string& path, const std::string& source, const TextTable& texts,
                    FileSet& changed) {
  const size_t end = path.find('/', PatchesFolder.size()) + 1;
  const std::string version = path.substr(PatchesFolder.size(), end - PatchesFolder.size());
  // A set of its own keeps patched files out of the shipped content. It stays empty for a patch's
  // assets, which BuildFile passes over and AddChangedAssets handles.
  FileSet files;
  BuildFile(path.substr(end), source, texts, files);
  for (const auto& [builtPath, bytes] : files) changed[version + NameInPatch(builtPath, texts)] = bytes;
}

// A patch has what its assets change, the manifest included. Later patches build on it.
void AddChangedAssets(const FileSet& sources, FileSet assets, const TextTable& texts, FileSet& changed) {
  // Grows by one folder per version, so each build sees the shipped assets together with those of
  // the patches up to that version.
  std::vector<std::string> folders{AssetsFolder};
  for (const std::string& version : ListVersions(FilesBelow(PatchesFolder, sources))) {
    folders.push_back(PatchesFolder + version + '/' + AssetsFolder);
    // Comes before the test for assets, so a patch that has none is checked as well.
    CheckNamedAssets(sources, PatchesFolder + version + '/', folders, texts);
    if (FilesBelow(folders.back(), sources).empty()) continue;
    FileSet newer = BuildAssets(sources, folders, texts);
    for (const auto& [path, bytes] : newer) {
      // `assets` holds the state before this version. A file goes into the patch if it is new or
      // its bytes differ; one that an earlier patch changed and this one leaves alone is not
      // repeated.
      const auto older = assets.find(path);
      if (older == assets.end() || older->second != bytes)
        changed[version + '/' + NameInPatch(path, texts)] = bytes;
    }
    // The next version is compared with this state, not with the shipped one.
    assets = std::move(newer);
  }
}

void AddPatches(const FileSet& changed, const std::string& versions, const TextTable& texts, FileSet& built) {
  // The version in the shipped VersionInfo is the one from which the patches start.
  const loader::Versions shipped(platform::XmlElement::Parse(versions));
  const Patches patches = BuildPatches(changed, shipped.ResourceVersion.ToString(), texts.Get(PatchSuffixId));
  AddFile("server/patches/list.xml", patches.list, built);
  for (const auto& [name, zip] : patches.packages) AddFile("server/patches/" + name, zip, built);
}
}  // namespace

FileSet Build(const FileSet& sources) {
  // Comes first because paths and contents below are filled from it.
  const TextTable texts =
      WithSource(sources, TextTablePath, [](const auto& rows) { return TextTable(rows); });
  WithSource(sources, TextRulesPath, [&](const auto& rules) { CheckRules(rules, texts); });
  WithSource(sources, SecretsPath, foundation::Secrets::Use);
  WithSource(sources, PalettePath, UsePalette);
  // The registries must know the classes before references are taken out of objects, since IsA
  // looks up there whether a component derives from another.
  platform::RegisterTypes(platform::TypeRegistry::Instance());
  ui::RegisterTypes(platform::TypeRegistry::Instance());
  WithSource(sources, BuiltInShadersPath,
             [&](const auto& shaders) { UseShaders(FillMarks(shaders, texts, ".json")); });

  // The text table has no step; this file, made from the whole table, is what becomes of it.
  FileSet built{{fmt::format("resources/a10001{}", BuiltIn::TextSuffix), texts.ToXml()}};
  FileSet changed;  // by the patches
  // One pass over the sources, with patches kept apart in `changed`. Assets fall through both
  // branches without a result and follow below.
  for (const std::string& path : std::views::keys(sources)) {
    if (std::ranges::find(SourcesWithoutStep, path) != SourcesWithoutStep.end()) continue;
    WithSource(sources, path, [&](const auto& source) {
      path.starts_with(PatchesFolder) ? BuildPatchFile(path, source, texts, changed)
                                      : BuildFile(path, source, texts, built);
    });
  }

  const FileSet assets = BuildAssets(sources, {AssetsFolder}, texts);
  CheckNamedAssets(sources, "", {AssetsFolder}, texts);
  for (const auto& [path, bytes] : assets) AddFile(path, bytes, built);
  // Takes the shipped assets as the state with which the first patch is compared.
  AddChangedAssets(sources, assets, texts, changed);

  // The same libraries serve twice: as loose files in `built`, and returned for the package below.
  const FileSet libraries = WithSource(sources, LibrariesPath, [&](const auto& rows) {
    FileSet listed = ReadLibraries(FillMarks(rows, texts));
    AddLooseLibraries(listed, texts, built);
    return listed;
  });
  // Must come before AddLooseBundles, which adds to "files/": the package takes that folder as it
  // is now.
  AddFile(FillMarks(FirstPackageTarget, texts), ZippedPackage(FilesBelow("files/", built), libraries, texts),
          built);
  AddLooseBundles(texts, built);
  // Runs before the manifests are zipped, so those zips are not in the list.
  AddFileList(texts, built);
  AddZippedManifests(texts, built);
  // Without patches neither the list nor the "server/patches/" packages are made.
  if (!changed.empty()) {
    WithSource(sources, VersionsPath,
               [&](const auto& versions) { AddPatches(changed, versions, texts, built); });
  }
  AddPacks(sources, texts, built);
  // Packing waits until the loose files, lists and zips are in `built`, and the digests follow
  // once nothing more is packed.
  PackFolders(texts.Get(PatchSuffixId), ZippedWithPassword, built);
  PackFolders(".apk", Stored, built);
  FillDigests(built);
  return built;
}
}  // namespace builder
