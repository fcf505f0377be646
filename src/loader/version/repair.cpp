#include "loader/version/repair.h"

#include <vector>

#include "foundation/log/logger_helper.h"
#include "foundation/text/const_string.h"
#include "foundation/text/packing.h"
#include "loader/package/vorn_file_system.h"
#include "loader/version/deletion.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"

using namespace platform;

namespace loader {
namespace {
using Paths = std::vector<std::string>;

constexpr std::string_view PacksRecord = "DownloadedInfo.txt";
constexpr std::string_view ConfigFiles[] = {
    PacksRecord,           "a10001.xml",          "AddtiveResourceList.xml",
    "DefaultLanguage.xml", "ResourceMapping.xml", "servergrouplist.xml",
    "servers.xml",         "VersionInfo.xml",
};

Paths ListFiles(std::string_view configFolder) {
  Paths files;
  for (const std::string_view name : ConfigFiles) {
    if (const auto path = DeletablePath(configFolder, name)) files.push_back(*path);
  }
  return files;
}

Paths Deletable(std::initializer_list<std::optional<std::string>> candidates) {
  Paths paths;
  for (const auto& path : candidates) {
    if (path) paths.push_back(*path);
  }
  return paths;
}

void DeleteFile(const std::string& file) {
  if (!Files::Exists(file)) return;
  Files::Delete(file);
  LoggerHelper::Info("File.Delete: {0}", file);
}
}  // namespace

void DeleteClientFiles(const std::string& packagePath) {
  const std::string configFolder = Folders::Instance().data + ConstString::Instance().RutimeResourceConfig;
  LoggerHelper::Info("Begin ClearClientAllFile, rutimeResourceConfig: {0}", configFolder);
  const Paths files = ListFiles(configFolder);
  const std::string runtimeFolder = Folders::Instance().data + ConstString::Instance().RutimeResource;
  Paths folders = Deletable({DeletablePath(runtimeFolder, "ProgressBar")});
  const Paths unpacked = Deletable({DeletablePacksFolder(), DeletableResourcesFolder()});
  folders.insert(folders.end(), unpacked.begin(), unpacked.end());
  LoggerHelper::Info("listFile: {0},{1}", CommonUtils::PackList(files), packagePath);
  LoggerHelper::Info("listFolder: {0}", CommonUtils::PackList(folders));

  VornFileSystem::Instance().Close();
  DeleteLeftovers(packagePath);
  // The record of packs goes before them, since it says that they are there.
  if (const auto record = DeletablePath(configFolder, PacksRecord)) DeleteFile(*record);
  // Resources go before the version file, since without it they would pass for the shipped ones. The loader
  // and the pictures go after it, since it names them.
  if (DeletePackage(packagePath)) LoggerHelper::Info("File.Delete: {0}", packagePath);
  for (const std::string& folder : unpacked) EmptyAroundTheLoader(folder);
  for (const std::string& file : files) DeleteFile(file);
  for (const std::string& folder : folders) {
    if (!Files::Exists(folder)) continue;
    Files::DeleteTree(folder);
    LoggerHelper::Info("Directory.Delete: {0}/", folder);
  }
}
}  // namespace loader
