#include "loader/update/update_apk_mgr.h"

#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/const_string.h"
#include "loader/files/io_utils.h"
#include "platform/core/not_built.h"
#include "platform/files/folders.h"

UpdateApkMgr::UpdateApkMgr(std::shared_ptr<VersionInfo> localVersion, loader::BeforeDownload checkNetwork)
    : localVersion(std::move(localVersion)), checkNetwork(std::move(checkNetwork)) {}

void UpdateApkMgr::Update() { throw platform::NotBuilt("UpdateApkMgr.Update"); }

void UpdateApkMgr::OpenUrl() { throw platform::NotBuilt("UpdateApkMgr.OpenUrl"); }

const std::string& UpdateApkMgr::GetOutputRuntimeResourceFolder() {
  if (outputRuntimeResourceFolder.empty()) {
    const ConstString& names = ConstString::Instance();
    outputRuntimeResourceFolder = EnginePropUtils::Instance().IsEditor
                                      ? platform::Folders::Instance().data + names.RutimeResource + '/'
                                      : SystemConfig::Instance().RuntimeResourcePath;
    outputResourceFolder = outputRuntimeResourceFolder + names.ResourcesPath + '/';
    LoggerHelper::Info("[UpdateApkMgr] outputResourceFolder:{0}", outputResourceFolder);
  }
  return outputRuntimeResourceFolder;
}

std::string UpdateApkMgr::GetStreamingAssetsmkFilePath() const {
  return IOUtils::GetStreamPath(ConstString::Instance().ResourcesPath + "/_resources.mk");
}
