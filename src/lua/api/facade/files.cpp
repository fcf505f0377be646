#include "platform/files/files.h"

#include "engine/core/cache/local_cache.h"
#include "foundation/crypto/md5_utils.h"
#include "foundation/files/file_utils.h"
#include "foundation/http/http_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/version_code_info.h"
#include "loader/download/text_download_mgr.h"
#include "loader/update/version_manager.h"
#include "lua/api/facade/lua_facade.h"
#include "platform/scene/built_in.h"
#include "platform/script/binding.h"
#include "resource/mapping/resource_mapping_manager.h"

// Files, texts from the web, caches, versions, and what a small package still lacks.
namespace lua_api {
namespace {
using namespace platform;
using Text = std::string_view;

// ---- The web ----

void GetHttpUrlEx(Text url, const ScriptCallback& onDoneLuaF, const ScriptCallback& onFailLuaF) {
  HttpUtils::GetEx(SystemConfig::Instance().PP, url, onDoneLuaF, onFailLuaF);
}

// By the relay, if the cfg names one.
void GetHttpUrl(Text url, const ScriptCallback& onDoneLuaF, const ScriptCallback& onFailLuaF) {
  if (!SystemConfig::Instance().PP.empty()) return GetHttpUrlEx(url, onDoneLuaF, onFailLuaF);
  HttpUtils::Get(url, onDoneLuaF, onFailLuaF);
}

void DownloadString(Text url, const ScriptCallback& onDoneLuaF, const ScriptCallback& onFailLuaF) {
  TextDownloadMgr::AsyncDownloadString(url, onDoneLuaF, onFailLuaF);
}

void AddWeb(FacadeRows& rows) {
  rows.Method("GetHttpUrl", &GetHttpUrl)
      .Method("GetHttpUrlEx", &GetHttpUrlEx)
      .Method("DownloadString", &DownloadString)
      .Method("DownloadStringWithRandomUrl",
              [](Text url, const ScriptCallback& onDoneLuaF, const ScriptCallback& onFailLuaF) {
                DownloadString(TextDownloadMgr::GetRandomParasUrl(url), onDoneLuaF, onFailLuaF);
              });
}

// ---- Files: the game's own scripts name any path ----

void SaveText(Text fileName, Text text) {
  if (!SystemConfig::Instance().IsRunInMemory) FileUtils::SaveText(fileName, text);
}

// A missing folder tells of a wrong path.
void DeleteFile(Text fileName) {
  const std::string folder = FileUtils::GetDirectoryName(fileName);
  if (!folder.empty() && !Files::IsFolder(folder)) throw Error("there is no folder {}", folder);
  if (Files::IsFolder(fileName)) throw Error("{} is a folder", fileName);
  Files::Delete(fileName);
}

void AddFileRows(FacadeRows& rows) {
  rows.Method("LoadFile", &FileUtils::LoadFile)
      .Method("SaveText", &SaveText)
      .Method("DeleteFile", &DeleteFile)
      .Method("ResourcesLoadText", [](Text fileName) { return BuiltIn::Text(fileName).value_or(""); })
      .Method("ClearClientAllFile", [] { VersionManager::Instance()->ClearClientAllFile(); });
}

// ---- Values that outlast the client ----

using Texts = std::vector<std::string>;

void SaveCache(Text localId, const Texts& data, bool forCurPlayer) {
  if (forCurPlayer) {
    LocalCache::Write(localId, data, CacheLevel::Permanent);
  } else {
    LocalCacheHelper::WriteCommon(localId, data);
  }
}

std::optional<Texts> ReadCache(Text localId, bool forCurPlayer) {
  return forCurPlayer ? LocalCache::Read<Texts>(localId) : LocalCacheHelper::ReadCommon<Texts>(localId);
}

// ---- Digests and versions ----

const VersionCodeInfo& LocalProgram() { return VersionManager::Instance()->LocalVersion->ProgramVersion; }

void AddVersions(FacadeRows& rows) {
  // Texts are UTF-8 everywhere, so both digests are the same.
  for (const char* const name : {"CreateMD5", "StrToMd5String"})
    rows.Method(name, [](Text str) { return MD5Utils::CreateMD5(str); });
  rows.Method("GetProgramVersion", [] { return LocalProgram().ToString(); })
      .Method("CompareProgramVersion",
              [](Text programVersion) { return LocalProgram().Compare(VersionCodeInfo(programVersion)); });
}

void AddSmallPackage(FacadeRows& rows) {
  using Packs = ResourceMappingManager;
  rows.Method("ShowWaitingResLoading", ToService<&Packs::ShowLoading>)
      .Method("HideWaitingResLoading", ToService<&Packs::HideLoading>)
      .Method("IsLevelReady", ToService<&Packs::IsLevelReady>)
      .Method("GetNecessaryResources", ToService<&Packs::GetNecessaryResources>)
      .Method("DownloadNecessaryResources", ToService<&Packs::DownloadNecessaryResources>);
}
}  // namespace

void AddFiles(FacadeRows& rows) {
  AddWeb(rows);
  AddFileRows(rows);
  rows.Method("SaveCache", &SaveCache).Method("ReadCache", &ReadCache);
  AddVersions(rows);
  AddSmallPackage(rows);
}
}  // namespace lua_api
