#include "loader/version/version_info.h"

#include "foundation/files/file_utils.h"
#include "foundation/files/io_utils.h"
#include "foundation/http/http_wrappr.h"
#include "foundation/http/urls.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/const_string.h"
#include "foundation/text/default_language.h"
#include "loader/files/res_loader.h"
#include "loader/package/pkg_file_utils.h"
#include "loader/package/vorn_file_system.h"
#include "loader/screens/confirm_box.h"
#include "loader/version/deletion.h"
#include "loader/version/version_names.h"
#include "platform/core/clock.h"
#include "platform/core/reply.h"
#include "platform/data/xml.h"
#include "platform/files/file_error.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"

using namespace platform;
using namespace loader;

namespace {
using Fetched = std::optional<std::string>;

std::string PlaceOfPackage() {
  const Folders& folders = Folders::Instance();
  const bool isWindowsPlayer = EnginePropUtils::Instance().Platform == RuntimePlatform::WindowsPlayer;
  const std::string folder =
      isWindowsPlayer ? folders.package : folders.data + ConstString::Instance().RutimeResource;
  return folder + '/' + VornFileSystem::FILE_NAME();
}

XmlElement ParseRecord(std::string_view xml, std::string_view source) try {
  return XmlElement::Parse(xml);
} catch (const Error& error) {
  throw Error("the version record {} is damaged: {}", source, error.what());
}

XmlElement ParseShipped(std::string_view xml) { return ParseRecord(xml, "of the program"); }

std::string BuiltInVersionText() { return ResLoader::LoadStringFromResource(SystemConfig::VERSION_URL_KEY); }

// The versions that the program ships with.
Routine<std::string> LoadVersionContent() {
  if (!SystemConfig::Instance().UseStreamingAssetsVersionInfo) {
    LoggerHelper::Info("Version load Resource only.");
    co_return BuiltInVersionText();
  }
  const Reply<Fetched> reply;
  HttpWrappr::Instance()->LoadWwwText(
      foundation::LocalUrl(Folders::Instance().PackageLocation() + "/VersionInfo.xml"), false,
      Action<std::string_view>::Unowned([reply](std::string_view text) { reply(std::string(text)); }),
      Action<std::string_view>::Unowned([reply](auto) { reply(std::nullopt); }));
  const Fetched text = co_await reply;
  LoggerHelper::Info(text ? "Version load StreamingAssets." : "Version load Resource.");
  co_return text ? *text : BuiltInVersionText();
}

bool UnpackIntoMemory(std::string_view zip) try {
  const std::string image = PkgFileUtils::UnpackMemory(zip);
  VornFileSystem::SetVornFileSystemRemote();
  VornFileSystem::Instance().Init(std::as_bytes(std::span(image)));
  return true;
} catch (const Error& error) {
  LoggerHelper::Except(error);
  return false;
}

Routine<bool> LoadFirstPkgFromStream(std::string url) {
  LoggerHelper::Info("LoadFirstPkgFromStream path: {0}", url);
  const Reply<Fetched> reply;
  HttpWrappr::Instance()->LoadWwwData(
      url, false, HttpWrappr::DataAction::Unowned([reply](auto, auto zip, auto) { reply(std::string(zip)); }),
      HttpWrappr::ErrorAction::Unowned([reply](auto, auto) { reply(std::nullopt); }), true);
  const Fetched zip = co_await reply;
  co_return zip&& UnpackIntoMemory(*zip);
}

// Goes on only with "try".
Routine<> AskToRetry() {
  const Reply<bool> pressed;
  ConfirmBox::Instance()->AskToRetry(DefaultLanguage::GetString("error_file"),
                                     Action<>::Unowned([pressed] { pressed(true); }));
  co_await pressed;
}

void DeleteGameLoaderFile() {
  if (const auto folder = DeletableResourcesFolder()) {
    if (const auto library = DeletablePath(*folder, VersionNames::Instance().GameLoaderName))
      Files::Delete(*library);
  }
  LoggerHelper::Info("DeleteGameLoaderFile [OK]");
}
}  // namespace

VersionInfo::VersionInfo()
    : verOutputPath(Folders::Instance().data + ConstString::Instance().RutimeResourceConfig +
                    VersionNames::Instance().VersionFile),
      firstPkgStreamAssetsPath(IOUtils::GetStreamPath(VornFileSystem::FILE_NAME())),
      firstPkgOutputPath(PlaceOfPackage()) {
  VornFileSystem::Instance().SetFileFullName(firstPkgOutputPath);
}

Routine<> VersionInfo::LoadLocalFile() {
  LoggerHelper::Info("firstPkgOutputPath:{0},FileFullName:{1}", firstPkgOutputPath,
                     VornFileSystem::Instance().FileFullName());
  LoggerHelper::Info("VersionInfo Path:{0}", verOutputPath);
  DeleteLeftovers(firstPkgOutputPath);
  if (Files::Exists(verOutputPath)) {
    ReadVersionFile();
    const std::string text = co_await LoadVersionContent();
    LoggerHelper::Info("VersionInfo content:{0}", text);
    const XmlElement root = ParseShipped(text);
    const Versions shipped(root);
    DiscardOutdated(root);
    if (HasPackage()) co_return Adopt(shipped, false);
  } else if (HasPackage()) {
    const std::string text = co_await LoadVersionContent();
    co_return Adopt(Versions(ParseShipped(text)), true);
  }

  if (Files::Exists(firstPkgOutputPath)) {
    LoggerHelper::Info("firstPkgOutputPath:{0}, file content is null", firstPkgOutputPath);
    DeletePackage(firstPkgOutputPath);
  } else {
    LoggerHelper::Info("first start: {0} is installed as {1}", firstPkgStreamAssetsPath, firstPkgOutputPath);
  }
  co_await CopyFirstPkg();
}

void VersionInfo::ReadVersionFile() {
  LoggerHelper::Info("reading the version file {0} [Start]", verOutputPath);
  const std::string text = FileUtils::LoadFile(verOutputPath).value_or("");
  RaiseTo(Versions(ParseRecord(text, verOutputPath)));  // no need to save what was just read
  LoggerHelper::Info("url:{0}   content:{1}", verOutputPath, text);
  LoggerHelper::Info("reading the version file [OK]");
}

void VersionInfo::DiscardOutdated(const XmlElement& shipped) const {
  // A missing version has no parts, and so is greater than none.
  const auto version = [&](std::string_view tag) {
    const XmlElement* element = shipped.FindChild(tag);
    return VersionCodeInfo(element ? element->text : "");
  };
  if (CompareGameLoaderVersion(version(GameLoaderTag))) DeleteGameLoaderFile();

  const SystemConfig& config = SystemConfig::Instance();
  const bool programCounts = config.IsDelByProgramVersion && config.IsUpdateBigApk;
  if ((programCounts && CompareProgramVersion(version(ProgramTag))) ||
      CompareResourceVersion(version(ResourceTag))) {
    DeleteReousrcesDirAndFirstPkgFile();
  }
}

// The record rises only later, so after a stop the next start discards what is left.
void VersionInfo::DeleteReousrcesDirAndFirstPkgFile() const {
  DeletePackage(firstPkgOutputPath);
  if (const auto resources = DeletableResourcesFolder()) {
    EmptyAroundTheLoader(*resources);
    Files::MakeFolders(*resources);
  }
  if (const auto packs = DeletablePacksFolder()) Files::DeleteTree(*packs);
  LoggerHelper::Info("DeleteReousrcesDirAndFirstPkgFile [OK]");
}

Routine<> VersionInfo::CopyFirstPkg() {
  const SystemConfig& config = SystemConfig::Instance();
  const bool isInMemory = config.IsRunInMemory;
  std::string text;
  if (isInMemory) {
    text = BuiltInVersionText();
  } else {
    text = co_await LoadVersionContent();
  }
  const Versions shipped(ParseShipped(text));

  while (!co_await TryToInstall(shipped.ResourceVersion, isInMemory)) {
    // An old package serves, but it does not hold the shipped versions.
    if (!isInMemory && HasPackage()) co_return;
    if (!config.ReleaseMode && !config.isIphoneTest) break;
    co_await AskToRetry();
  }
  Adopt(shipped, true);
}

Routine<bool> VersionInfo::TryToInstall(VersionCodeInfo shipped, bool isInMemory) {
  const Stopwatch watch = Stopwatch::StartNew();
  bool isInstalled = false;
  try {
    LowerResourceVersion(shipped);
    Routine<bool> installing = isInMemory ? LoadFirstPkgFromStream(ResLoader::ZipOf(firstPkgStreamAssetsPath))
                                          : CopyFirstPkgFromStream();
    isInstalled = co_await installing;
  } catch (const FileError& error) {
    LoggerHelper::Except(error);
  }
  LoggerHelper::Info("first package {0} [{1}],cost:{2}ms", firstPkgOutputPath, isInstalled ? "OK" : "Fail",
                     watch.ElapsedMs());
  co_return isInstalled;
}

// The patches are lost with the old package, and must be fetched again. The file is asked by itself, because
// the closed check has not read it.
void VersionInfo::LowerResourceVersion(const VersionCodeInfo& shipped) {
  if (IsGreater(ResourceVersion, shipped)) ResourceVersion = shipped;

  const std::optional<std::string> text = FileUtils::LoadFile(verOutputPath);
  if (!text) return;
  Versions stored(ParseRecord(*text, verOutputPath));
  if (!IsGreater(stored.ResourceVersion, shipped)) return;
  stored.ResourceVersion = shipped;
  Store(stored);
}

Routine<bool> VersionInfo::CopyFirstPkgFromStream() {
  // A backup would not fit the new package, and the old one may be damaged without it: so both go.
  if (Files::Exists(VornFileSystem::BackUpPathOf(firstPkgOutputPath))) DeletePackage(firstPkgOutputPath);

  const bool hadPackage = HasPackage();
  const Reply<bool> reply;
  ResLoader::LoadWwwAndUnzip(firstPkgStreamAssetsPath, firstPkgOutputPath,
                             ResLoader::DoneAction::Unowned(reply));
  const bool isUnzipped = co_await reply;
  // A zip may fail at a later entry. A package that appears is whole.
  co_return HasPackage() && (isUnzipped || !hadPackage);
}

bool VersionInfo::HasPackage() const { return Files::Size(firstPkgOutputPath).value_or(0) > 0; }

void VersionInfo::Adopt(const Versions& shipped, bool isStrongSave) {
  Merge(shipped, isStrongSave);
  LoggerHelper::Info("[VersionInfo] ProgramVersion:{0},ResourceVersion:{1},GameLoaderVersion:{2}",
                     ProgramVersion.ToString(), ResourceVersion.ToString(), GameLoaderVersion.ToString());
}

void VersionInfo::ParserXML(const XmlElement& root, bool isStrongSave) {
  Merge(Versions(root), isStrongSave);
}

void VersionInfo::ReadFromXml(std::string_view xml, bool isStrongSave) {
  ParserXML(XmlElement::Parse(xml), isStrongSave);
}

void VersionInfo::Merge(const Versions& other, bool isStrongSave) {
  if (RaiseTo(other) || isStrongSave) Save();
}

void VersionInfo::Store(const Versions& versions) const {
  if (SystemConfig::Instance().IsRunInMemory) {
    Files::Delete(verOutputPath);
  } else {
    FileUtils::WriterFile(verOutputPath, versions.ToXml());
  }
}

bool VersionInfo::CompareProgramVersion(const VersionCodeInfo& version) const {
  return IsGreater(version, ProgramVersion);
}

bool VersionInfo::CompareResourceVersion(const VersionCodeInfo& version) const {
  return IsGreater(version, ResourceVersion);
}

bool VersionInfo::CompareProgressBarBgVersion(const VersionCodeInfo& version) const {
  return IsGreater(version, ProgressBarBgVersion);
}

bool VersionInfo::CompareGameLoaderVersion(const VersionCodeInfo& version) const {
  return IsGreater(version, GameLoaderVersion);
}
