#include "loader/version/deletion.h"

#include <filesystem>

#include "foundation/files/safe_path.h"
#include "foundation/files/string_externsions.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/system_config.h"
#include "foundation/text/const_string.h"
#include "loader/files/res_loader.h"
#include "loader/package/vorn_file_system.h"
#include "loader/package/working_copy.h"
#include "loader/version/version_names.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"

using namespace platform;

namespace loader {
namespace {
// The path without a closing '/', which would make a link stand for what it points at.
std::string Normal(std::string_view path) {
  std::string normal = std::filesystem::path(path).lexically_normal();
  if (normal.ends_with('/')) normal.pop_back();
  return normal;
}

bool LiesBelow(std::string_view path, std::string_view folder) {
  return Normal(path).starts_with(Normal(folder) + '/');
}

bool IsReadOnly(std::string_view path) { return LiesBelow(path, Folders::Instance().package); }

bool MayDeletePackage(std::string_view path) {
  if (IsReadOnly(path)) return Files::Exists(ResLoader::ZipOf(path));
  return DeletablePath(StringExternsions::GetDirectoryName(path), StringExternsions::FileName(path))
      .has_value();
}
}  // namespace

std::optional<std::string> DeletablePath(std::string_view folder, std::string_view name) try {
  const std::string path = Normal(foundation::SafePath::Join(folder, name));
  if (!LiesBelow(path, folder)) throw Error("the name {:?} stands for the folder itself", name);
  if (IsReadOnly(path)) return std::nullopt;
  if (!LiesBelow(path, Folders::Instance().data)) throw Error("{:?} lies outside the data folder", name);
  return path;
} catch (const Error& refusal) {
  LoggerHelper::Error("not deleted in {0}: {1}", folder, refusal.what());
  return std::nullopt;
}

std::optional<std::string> DeletableResourcesFolder() {
  return DeletablePath(SystemConfig::Instance().RuntimeResourcePath, ConstString::Instance().ResourcesPath);
}

std::optional<std::string> DeletablePacksFolder() {
  return DeletablePath(SystemConfig::Instance().RuntimeResourcePath, VersionNames::Instance().PacksFolder);
}

void EmptyAroundTheLoader(const std::string& folder) {
  const std::string& library = VersionNames::Instance().GameLoaderName;
  for (const std::string& name : Files::List(folder)) {
    if (name != library) Files::DeleteTree(folder + '/' + name);
  }
}

void DeleteLeftovers(std::string_view packagePath) try {
  const std::string zip = ResLoader::ZipOf(packagePath);
  if (zip != packagePath && Files::Exists(zip) && !IsReadOnly(zip)) Files::Delete(zip);
  WorkingCopy(packagePath).Delete();
  if (const auto patches =
          DeletablePath(SystemConfig::Instance().RuntimeResourcePath, VersionNames::Instance().PatchesFolder))
    Files::DeleteTree(*patches);
} catch (const Error& error) {
  LoggerHelper::Except(error);  // leftovers only take up room
}

bool DeletePackage(std::string_view path) {
  if (!MayDeletePackage(path)) return false;
  const bool wasThere = Files::Exists(path);
  if (wasThere) Files::Delete(path);  // first, since without its backup it may be damaged
  VornFileSystem::DeleteBackUpOf(path);
  return wasThere;
}
}  // namespace loader
