/*
 * Turns script names into paths and loads their bytes, either through the file access layer or
 * from loose files below the resource path. That choice is made once, when the loader is
 * constructed. Exists and ReadAllBytes share one cache of search results; only reading also looks
 * into the override folder.
 */
#include "lua/driver/game_lua_file_loader.h"

#include <optional>

#include "foundation/files/file_utils.h"
#include "foundation/files/safe_path.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/a10001.h"
#include "loader/files/file_access_manager.h"
#include "platform/files/files.h"

using platform::Files;

namespace {
struct SearchFolders : foundation::Names<SearchFolders> {
  const std::string All[3] = {Text(453), Text(454), Text(455)};
};

std::string LoosePath(std::string_view name) {
  return foundation::SafePath::Join(SystemConfig::Instance().ResPath, name);
}

bool IsLooseFile(std::string_view path) { return Files::Exists(path) && !Files::IsFolder(path); }
}  // namespace

GameLuaFileLoader::GameLuaFileLoader() {
  const std::string folder = SystemConfig::Instance().RuntimeResourcePath + "Lua";
  // The member initializer has set useFileSystem before this body runs. On an early return
  // overrideFolder stays empty, which turns replacements off.
  if (!useFileSystem || EnginePropUtils::Instance().IsEditor || !Files::IsFolder(folder)) return;
  overrideFolder = folder;
  LoggerHelper::Info("{0} is exists", folder);
}

bool GameLuaFileLoader::UseFileSystem() {
  using enum platform::RuntimePlatform;
  switch (EnginePropUtils::Instance().Platform) {
    case IPhone:
    case Android: return true;
    case WindowsPlayer:
    case WindowsEditor:
    case MacEditor: return SystemConfig::Instance().ReleaseMode;
    default: return false;
  }
}

std::string GameLuaFileLoader::ReadAllBytes(std::string_view path) {
  // The reference stays valid when later lookups add entries, as an unordered_map does not move
  // its elements.
  const std::string& found = FindFile(path);
  const std::string replacement = FindFileAtExtend(path);
  // A replacement is enough by itself: `found` may be empty then, and is not used.
  const std::optional<std::string> bytes = !replacement.empty() ? FileUtils::LoadByteFile(replacement)
                                           : useFileSystem      ? FileAccessManager::LoadBytes(found)
                                                                : FileUtils::LoadByteFile(found);
  if (!bytes) throw platform::Error("the script \"{}\" cannot be read", path);
  return *bytes;
}

const std::string& GameLuaFileLoader::FindFile(std::string_view path) {
  const std::string key(path);
  const auto known = filePaths.find(key);
  if (known != filePaths.end()) return known->second;
  return filePaths[key] = Search(path);
}

std::string GameLuaFileLoader::Search(std::string_view path) const {
  for (const std::string& folder : SearchFolders::Instance().All) {
    // Nothing is put between the two parts, so a separator has to come with one of them.
    const std::string name = fmt::format("{}{}", folder, path);
    if (useFileSystem) {
      // The name is returned as it is for FileAccessManager, while the other branch returns the
      // joined path on disk.
      if (FileAccessManager::IsFileExist(name)) return name;
    } else if (const std::string file = LoosePath(name); IsLooseFile(file)) {
      return file;
    }
  }
  return {};
}

std::string GameLuaFileLoader::FindFileAtExtend(std::string_view path) const {
  if (overrideFolder.empty()) return {};
  // Looks up "ui/main.lua" as "main.lua". Without a slash, rfind gives npos, adding 1 wraps to 0,
  // and the whole name is kept. Scripts with the same bare name in different folders share one
  // replacement.
  const std::string file = fmt::format("{}/{}", overrideFolder, path.substr(path.rfind('/') + 1));
  return IsLooseFile(file) ? file : "";
}
