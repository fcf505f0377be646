#include "loader/configuration/add_system_config.h"

#include "loader/configuration/system_config_steps.h"
#include "platform/script/binding.h"

namespace loader {
namespace {
using namespace platform;
using foundation::CfgTable;

template <class T> using Field = std::pair<std::string_view, T SystemConfig::*>;

constexpr std::pair<std::string_view, std::string_view> Constants[] = {
    {"VERSION_URL_KEY", SystemConfig::VERSION_URL_KEY},
    {"CFG_PARENT_KEY", SystemConfig::CFG_PARENT_KEY},
    {"PROGRAM_VERSION_KEY", SystemConfig::PROGRAM_VERSION_KEY},
    {"LANG_CN", SystemConfig::LANG_CN},
    {"LANG_TW", SystemConfig::LANG_TW},
    {"LANG_KR", SystemConfig::LANG_KR},
    {"LANG_TH", SystemConfig::LANG_TH},
    {"LANG_SEA", SystemConfig::LANG_SEA},
    {"LANG_US", SystemConfig::LANG_US},
    {"LANG_EU", SystemConfig::LANG_EU},
    {"LANG_VN", SystemConfig::LANG_VN},
};

constexpr Field<std::string> Texts[] = {
    {"CfgUrl", &SystemConfig::CfgUrl},
    {"DefaultAccount", &SystemConfig::DefaultAccount},
    {"DefaultServer", &SystemConfig::DefaultServer},
    {"logFilter", &SystemConfig::logFilter},
    {"RuntimeResourcePath", &SystemConfig::RuntimeResourcePath},
    {"ResourcesPath", &SystemConfig::ResourcesPath},
    {"DllPath", &SystemConfig::DllPath},
    {"ResPath", &SystemConfig::ResPath},
    {"SmallPackagePath", &SystemConfig::SmallPackagePath},
    {"ProgramVersion", &SystemConfig::ProgramVersion},
    {"ResourceVersion", &SystemConfig::ResourceVersion},
    {"ProgressBarBgVersion", &SystemConfig::ProgressBarBgVersion},
    {"PackageUrl", &SystemConfig::PackageUrl},
    {"PackageMd5Url", &SystemConfig::PackageMd5Url},
    {"ApkUrl", &SystemConfig::ApkUrl},
    {"ApkMd5", &SystemConfig::ApkMd5},
    {"MarketUrl", &SystemConfig::MarketUrl},
    {"RemoteResourcesUrl", &SystemConfig::RemoteResourcesUrl},
    {"RemoteHotUpdateUrl", &SystemConfig::RemoteHotUpdateUrl},
    {"ServerUrl", &SystemConfig::ServerUrl},
    {"ServerGroupUrl", &SystemConfig::ServerGroupUrl},
    {"LoginDomainName", &SystemConfig::LoginDomainName},
    {"ChargeDomainName", &SystemConfig::ChargeDomainName},
    {"giftCodeUrl", &SystemConfig::giftCodeUrl},
    {"UploadYunYingLogUrl", &SystemConfig::UploadYunYingLogUrl},
    {"UploadYunYingLogServer", &SystemConfig::UploadYunYingLogServer},
    {"Language", &SystemConfig::Language},
    {"CloseModules", &SystemConfig::CloseModules},
    {"PP", &SystemConfig::PP},
};

constexpr Field<bool> Flags[] = {
    {"ReleaseMode", &SystemConfig::ReleaseMode},
    {"IsOpenVersionCheck", &SystemConfig::IsOpenVersionCheck},
    {"canProfilerBeginSample", &SystemConfig::canProfilerBeginSample},
    {"ONLINE", &SystemConfig::ONLINE},
    {"IsUsePlatformUpdate", &SystemConfig::IsUsePlatformUpdate},
    {"IsOnlyUsePlatformCtrUpdate", &SystemConfig::IsOnlyUsePlatformCtrUpdate},
    {"IsExportStreamingAssets", &SystemConfig::IsExportStreamingAssets},
    {"IsUpdateBigApk", &SystemConfig::IsUpdateBigApk},
    {"IsOpenUrl", &SystemConfig::IsOpenUrl},
    {"IsDelByProgramVersion", &SystemConfig::IsDelByProgramVersion},
    {"IsDownloadFromSource", &SystemConfig::IsDownloadFromSource},
    {"UseStreamingAssetsVersionInfo", &SystemConfig::UseStreamingAssetsVersionInfo},
    {"IsUsePlatformSdk", &SystemConfig::IsUsePlatformSdk},
    {"IsChargeTest", &SystemConfig::IsChargeTest},
    {"printUILog", &SystemConfig::printUILog},
    {"isShowGMGUI", &SystemConfig::isShowGMGUI},
    {"FreeControlCamera", &SystemConfig::FreeControlCamera},
    {"BlockBeHitFx", &SystemConfig::BlockBeHitFx},
    {"IsRecordRPCMsg", &SystemConfig::IsRecordRPCMsg},
    {"IsLogForSP", &SystemConfig::IsLogForSP},
    {"isDevelopeMode", &SystemConfig::isDevelopeMode},
    {"isIphoneTest", &SystemConfig::isIphoneTest},
    {"IsUseFileSystem", &SystemConfig::IsUseFileSystem},
    {"showGuide", &SystemConfig::showGuide},
    {"IsUpdateGameLoader", &SystemConfig::IsUpdateGameLoader},
};

// Scripts get a copy of a table, and may put another in its place.
constexpr Field<CfgTable> Tables[] = {
    {"CfgNodeData", &SystemConfig::CfgNodeData},
    {"CfgInfoNew", &SystemConfig::CfgNodeData},
    {"ObjectPoolSettings", &SystemConfig::ObjectPoolSettings},
};

template <class T, class Stored>
void AddField(Rows<SystemConfigSteps>& rows, std::string_view name, Stored SystemConfig::*field) {
  const auto get = [field]() -> T { return SystemConfig::Instance().*field; };
  const auto set = [field](T value) { SystemConfig::Instance().*field = std::move(value); };
  rows.Property(name, get, set);
}
}  // namespace

void AddSystemConfig(TypeRegistry& types) {
  Rows<SystemConfigSteps> rows = types.Add<SystemConfigSteps>("SystemConfig");
  rows.Method("Init", &SystemConfigSteps::Init)
      .Method("DoInit", &SystemConfigSteps::DoInit)
      .Method("InitForChangeChannel", &SystemConfigSteps::InitForChangeChannel)
      .Method("GetValueInCfg", &SystemConfig::GetValueInCfg)
      .Method("isyyb", &SystemConfig::isyyb)
      .Method("StopLoadingFloatTipShow", &SystemConfigSteps::StopLoadingFloatTipShow);

  for (const auto& [name, text] : Constants) rows.Constant(name, text);
  for (const auto& [name, field] : Texts) AddField<std::string>(rows, name, field);
  for (const auto& [name, field] : Flags) AddField<bool>(rows, name, field);
  for (const auto& [name, field] : Tables) AddField<CfgTable>(rows, name, field);
  AddField<int64_t>(rows, "ApkSize", &SystemConfig::ApkSize);
  AddField<bool>(rows, "IsRunInMemory", &SystemConfig::IsRunInMemory);
}
}  // namespace loader
