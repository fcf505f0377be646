#include "resource/loader/bundle_kinds.h"

#include <optional>

#include "foundation/text/text_utils.h"
#include "platform/assets/asset_kinds.h"
#include "platform/core/engine_log.h"
#include "platform/data/regex.h"
#include "platform/render/mesh.h"
#include "platform/scene/transform.h"
#include "resource/loader/active_objects.h"
#include "resource/loader/font_bundle.h"
#include "resource/loader/loader_names.h"
#include "resource/reskin/atlas_reskin.h"

using namespace platform;

namespace {
constexpr std::string_view DescriptionName = "ab_desc";

const LoaderNames& Names() { return LoaderNames::Instance(); }

// What stands before the special ends of folder and advanced bundles.
struct FolderPatterns : foundation::Names<FolderPatterns> {
  const Regex folder = Regex(Text(174), Regex::Case::Ignored);
  const Regex advanced = Regex(Text(175), Regex::Case::Ignored);
};

std::string KeyInFolder(std::string_view path, const Regex& pattern, std::string_view name) {
  const std::vector<std::string_view> ends = pattern.Matches(path);
  const std::string_view folder = ends.empty() ? "" : path.substr(0, ends[0].data() - path.data());
  return fmt::format("{}${}{}", folder, name, Names().U_SUFFIX);
}

// None for an object that is not filed.
using KeyRule = std::optional<std::string> (*)(std::string_view path, Ref<Object> object);

std::optional<std::string> KeyOfPart(std::string_view path, Ref<Object> object) {
  if (object.As<Transform>() || object.As<Mesh>()) return std::nullopt;
  return KeyInFolder(path, FolderPatterns::Instance().folder, NameOf(object));
}

std::optional<std::string> KeyOfSelected(std::string_view, Ref<Object> object) { return NameOf(object); }

std::optional<std::string> KeyOfFont(std::string_view, Ref<Object> object) {
  const std::string name = NameOf(object);
  const FontBundle& fonts = FontBundle::Instance();
  if (name.find("MicrosoftYaHei_unicode") != name.npos) return fonts.FONT_YAHEI_UNICODE_PATH;
  if (name.find("MicrosoftYaHei") != name.npos) return fonts.FONT_YAHEI_PATH;
  return std::nullopt;
}

void WarnOfKey(const BundleRow& row, std::string_view key, std::string_view object) {
  EngineLog::Warning(key == row.path ? fmt::format("Asset already exists: {}", key)
                                     : fmt::format("Key already exists: {} -- {}", key, object));
}

// Null, with a line, if it is damaged.
template <class Load> Ref<Object> LoadSound(BundleRow& row, const Load& load) {
  try {
    return load();
  } catch (const Error& error) {
    EngineLog::Error(fmt::format("Loading error in {}, the reason is {}", row.path, error.what()));
    row.hasFailed = true;
    return nullptr;
  }
}

std::vector<Ref<Object>> LoadAll(BundleRow& row, Bundle& bundle) {
  std::vector<Ref<Object>> objects;
  for (const std::string& name : bundle.GetNames()) {
    const Ref<Object> object = LoadSound(row, [&] { return bundle.Load(name); });
    if (object) objects.push_back(object);
  }
  return objects;
}

template <KeyRule keyOf> void FileObjects(BundleRow& row, Ref<Bundle> bundle) {
  for (const Ref<Object>& object : LoadAll(row, *bundle)) FileObject(row, keyOf(row.path, object), object);
}

Routine<> FileReskinned(BundleRow& row, Ref<Bundle> bundle) {
  const std::vector<Ref<Object>> stored = LoadAll(row, *bundle);
  const ReskinnedAtlas atlas = co_await ReskinAtlas(row.path, stored);
  row.unfiled = atlas.leftOver;
  for (const Ref<Object>& object : atlas.objects)
    FileObject(row, KeyInFolder(row.path, FolderPatterns::Instance().folder, NameOf(object)), object);
}

void FileMain(BundleRow& row, Ref<Bundle> bundle) {
  const Ref<Object> object = LoadSound(row, [&] { return bundle->GetMain(); });
  if (object) FileObject(row, row.path, object);
}

void FileDescribed(BundleRow& row, Ref<Bundle> bundle) {
  const Ref<TextAsset> description = bundle->Load(DescriptionName).As<TextAsset>();
  if (!description) {
    row.hasFailed = true;
    return EngineLog::Error("ab_desc not exist: " + row.path);
  }
  for (const std::string_view line : foundation::Split(description->GetText(), '\n')) {
    const std::string_view name = foundation::Trim(line);
    const std::string key = KeyInFolder(row.path, FolderPatterns::Instance().advanced, name);
    if (ActiveObjects::Instance().AddFromBundle(key, bundle, name)) {
      row.keys.push_back(key);
    } else {
      WarnOfKey(row, key, row.path);
    }
  }
  DestroyNow(description);
}

void OfferShaders(BundleRow&, Ref<Bundle> bundle) { ActiveObjects::Instance().SetShaders(bundle); }

void FileNothing(BundleRow&, Ref<Bundle>) {}

template <const std::string LoaderNames::*ending> bool EndsWith(std::string_view path) {
  return path.ends_with(Names().*ending);
}
bool IsFontBundle(std::string_view path) { return path == FontBundle::Instance().FONT_YAHEI_UNICODE_PATH; }

// The first that fits counts.
constexpr struct {
  bool (*fits)(std::string_view path);
  void (*file)(BundleRow& row, Ref<Bundle> bundle);
} Kinds[] = {
    {IsSceneBundle, FileNothing},
    {IsShaderBundle, OfferShaders},
    {EndsWith<&LoaderNames::POSTFIX_FOLDER>, FileObjects<KeyOfPart>},
    {EndsWith<&LoaderNames::POSTFIX_ADVANCED>, FileDescribed},
    {EndsWith<&LoaderNames::POSTFIX_SELECTION>, FileObjects<KeyOfSelected>},
    {IsFontBundle, FileObjects<KeyOfFont>},
    {[](std::string_view) { return true; }, FileMain},
};
}  // namespace

Routine<> FileBundle(BundleRow& row, Ref<Bundle> bundle) {
  if (EndsWith<&LoaderNames::POSTFIX_FOLDER>(row.path) && IsReskinnedAtlas(row.path))
    co_return co_await FileReskinned(row, bundle);
  for (const auto& [fits, file] : Kinds) {
    if (fits(row.path)) co_return file(row, bundle);
  }
}

void FileObject(BundleRow& row, const std::optional<std::string>& key, Ref<Object> object) {
  if (key && ActiveObjects::Instance().Add(*key, object)) return row.keys.push_back(*key);
  if (key) WarnOfKey(row, *key, NameOf(object));
  row.unfiled.push_back(object);
}

bool IsSceneBundle(std::string_view physicalPath) {
  return EndsWith<&LoaderNames::POSTFIX_ENGINE>(physicalPath);
}

bool IsShaderBundle(std::string_view physicalPath) { return physicalPath == Names().SHADER_PHYSICAL_PATH; }
