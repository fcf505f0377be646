#include "loader/configuration/cfg_values.h"

#include "loader/configuration/setting_forms.h"

namespace loader {
namespace {
using namespace forms;

struct CfgValue {
  std::string_view key;
  Form take;
};

constexpr CfgValue CfgValues[] = {
    {"serverlist", Text<&SystemConfig::ServerUrl>},
    {"market", Text<&SystemConfig::MarketUrl>},
    {"servergroup", Text<&SystemConfig::ServerGroupUrl>},
    {"ProgramVersion", Text<&SystemConfig::ProgramVersion>},
    {"ResourceVersion", Text<&SystemConfig::ResourceVersion>},
    {"ProgressBarBgVersion", Text<&SystemConfig::ProgressBarBgVersion>},
    {"PackageUrl", Text<&SystemConfig::PackageUrl>},
    {"PackageMd5List", Text<&SystemConfig::PackageMd5Url>},
    {"ApkUrl", Text<&SystemConfig::ApkUrl>},
    {"ApkMd5", Text<&SystemConfig::ApkMd5>},
    {"ApkSize", Integer<&SystemConfig::ApkSize>},
    {"IsUsePlatformSdk", Flag<&SystemConfig::IsUsePlatformSdk>},
    {"IsUsePlatformUpdate", Flag<&SystemConfig::IsUsePlatformUpdate>},
    {"IsExportStreamingAssets", Flag<&SystemConfig::IsExportStreamingAssets>},
    {"IsUpdateBigApk", Flag<&SystemConfig::IsUpdateBigApk>},
    {"Language", TextIfAny<&SystemConfig::Language>},
    {"IsOnlyUsePlatformCtrUpdate", Flag<&SystemConfig::IsOnlyUsePlatformCtrUpdate>},
    {"RemoteResourcesUrl", Text<&SystemConfig::RemoteResourcesUrl>},
    {"RemoteHotUpdateUrl", Text<&SystemConfig::RemoteHotUpdateUrl>},
    {"printUILog", Flag<&SystemConfig::printUILog>},
    {"CloseModules", Text<&SystemConfig::CloseModules>},
    {"IsOpenUrl", Flag<&SystemConfig::IsOpenUrl>},
    {"IsDelByProgramVersion", Flag<&SystemConfig::IsDelByProgramVersion>},
    {"UploadYunYingLogUrl", Text<&SystemConfig::UploadYunYingLogUrl>},
    {"isShowGMGUI", Flag<&SystemConfig::isShowGMGUI>},
    {"LoginDomainName", Text<&SystemConfig::LoginDomainName>},
    {"ChargeDomainName", Text<&SystemConfig::ChargeDomainName>},
    {"giftCodeUrl", Text<&SystemConfig::giftCodeUrl>},
    {"UploadYunYingLogServer", Text<&SystemConfig::UploadYunYingLogServer>},
    {"ChargeTest", Flag<&SystemConfig::IsChargeTest>},
    {"IsDownloadFromSource", Flag<&SystemConfig::IsDownloadFromSource>},
    {"IsRecordRPCMsg", FlagThatStays<&SystemConfig::IsRecordRPCMsg>},
    {"IsLogForSP", FlagThatStays<&SystemConfig::IsLogForSP>},
    {"UseStreamingAssetsVersionInfo", Flag<&SystemConfig::UseStreamingAssetsVersionInfo>},
    {"FreeControlCamera", Flag<&SystemConfig::FreeControlCamera>},
    {"IsRunInMemory", Flag<&SystemConfig::IsRunInMemory>},
    {"BlockBeHitFx", Flag<&SystemConfig::BlockBeHitFx>},
};
}  // namespace

void TakeCfgValues() {
  for (const auto& [key, take] : CfgValues) take(SystemConfig::GetValueInCfg(key));
}
}  // namespace loader
