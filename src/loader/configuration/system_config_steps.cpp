#include "loader/configuration/system_config_steps.h"

#include <utility>
#include <vector>

#include "foundation/http/http_wrappr.h"
#include "foundation/http/urls.h"
#include "foundation/log/driver_logger.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "foundation/text/text_utils.h"
#include "loader/configuration/cfg_chain.h"
#include "loader/configuration/cfg_values.h"
#include "loader/configuration/floating_tips.h"
#include "loader/configuration/setting_forms.h"
#include "loader/configuration/system_config_files.h"
#include "loader/screens/progress_bar.h"
#include "platform/files/folders.h"
#include "sdk/platform_sdk_mgr.h"

namespace loader {
namespace {
using namespace platform;
using foundation::CfgTable;
using Callback = SystemConfigSteps::Callback;

constexpr float ConfiguredProgress = 0.15f;

struct ShippedFiles : foundation::Names<ShippedFiles> {
  const std::string ProxyFile = Text(110041);
  const std::string CfgFile = "cfg.xml";
};

std::string ShippedUrl(std::string_view name) {
  return foundation::LocalUrl(fmt::format("{}/{}", Folders::Instance().PackageLocation(), name));
}

void ExecuteCallback(const Callback& callback, bool result) {
  if (result) ProgressBar::Instance()->UpdateProgress(ConfiguredProgress, true);
  try {
    callback(result, true);
  } catch (const std::exception& error) {
    LoggerHelper::Error("[系统配置初始化] 回调失败，reason:{0}", foundation::Describe(error));
  }
}

void Fail(const std::exception& error, const Callback& callback) {
  LoggerHelper::Error("系统配置初始化[Fail],reason:{0}\n{1}", error.what(), foundation::Describe(error));
  ExecuteCallback(callback, false);
}

void LoadCfgInfo(std::string_view url, CfgChain::Answer answer) {
  using enum CfgChain::Redirect::Gathered;
  const std::optional<std::string> versionKey = CfgChain::FindVersionKey(SystemConfig::VERSION_URL_KEY);
  if (!versionKey) throw Error("the built-in version record names no program version");
  DriverLogger::Info("GameLoader cfgUrl: {0}", url);
  CfgChain::Walk(url, {{*versionKey, IsDropped}, {std::string(SystemConfig::CFG_PARENT_KEY), Stays}},
                 std::move(answer));
}

void InitUploadLogPreciseWhiteList() {
  const std::string list = SystemConfig::GetValueInCfg("UploadPreciseWhiteList");
  if (list.empty()) return;
  const std::vector<std::string_view> messages = foundation::Split(list, '|');
  LoggerHelper::GetLogWriter().UploadPreciseWhiteList.Set({messages.begin(), messages.end()});
}

void LogValues() {
  const SystemConfig& config = SystemConfig::Instance();
  const std::pair<std::string_view, foundation::FormatArgument> values[] = {
      {"ProgramVersion", config.ProgramVersion},
      {"ResourceVersion", config.ResourceVersion},
      {"ResourceVersion", config.ResourceVersion},
      {"ProgressBarBgVersion", config.ProgressBarBgVersion},
      {"IsUsePlatformUpdate", config.IsUsePlatformUpdate},
      {"IsUsePlatformSdk", config.IsUsePlatformSdk},
      {"IsUpdateBigApk", config.IsUpdateBigApk},
      {"IsOnlyUsePlatformCtrUpdate", config.IsOnlyUsePlatformCtrUpdate},
  };
  for (const auto& [name, value] : values) LoggerHelper::Info("[SysteConfig] {0}:{1}", name, value);
}

// Start-up does not wait for this file.
void LoadProxyFile() {
  if (EnginePropUtils::Instance().Platform == RuntimePlatform::Android) return;
  HttpWrappr::Instance()->LoadWwwText(ShippedUrl(ShippedFiles::Instance().ProxyFile), false,
                                      Action<std::string_view>::Of<forms::Text<&SystemConfig::PP>>(),
                                      nullptr);
}

// Only `GetValueInCfg` sees what this adds: the fields are not read again.
void MergeShippedCfg(const Callback& callback) {
  const auto merge = [callback](bool /*isWhole*/, const CfgTable& shipped) {
    LoggerHelper::Info("success");
    for (const auto& [key, value] : shipped) {
      if (SystemConfig::Instance().CfgNodeData.Add(key, value)) LoggerHelper::Info("item.Key{0}", key);
    }
    ExecuteCallback(callback, true);
  };
  LoadCfgInfo(ShippedUrl(ShippedFiles::Instance().CfgFile), CfgChain::Answer::Unowned(merge));
}
}  // namespace

void SystemConfigSteps::DoInit(const CfgTable& table, Callback callback) try {
  if (CfgTable& present = SystemConfig::Instance().CfgNodeData; &present != &table) present = table;
  LoadLocalSystemConfig();
  FloatingTips::Instance().LoadLoadingFloatTip(SystemConfig::GetValueInCfg("loadingFloatTipUrl"));
  TakeCfgValues();
  InitUploadLogPreciseWhiteList();
  LogValues();
  if (SystemConfig::IsOnInCfg("UseProxy")) LoadProxyFile();
  if (SystemConfig::IsOnInCfg("UseLocalCfg")) return MergeShippedCfg(callback);
  ExecuteCallback(callback, true);
} catch (const std::exception& error) {
  Fail(error, callback);
}

void SystemConfigSteps::InitForChangeChannel(Callback callback) {
  const std::string key = "C" + PlatformSdkMgr::Instance()->GetChannelId();
  if (!SystemConfig::Instance().CfgNodeData.Contains(key)) return callback(true, true);

  LoggerHelper::Info("cfg contain channelId: {0}", key);
  const auto take = [callback](bool isWhole, const CfgTable& table) {
    isWhole ? DoInit(table, callback) : callback(false, false);
  };
  try {
    LoadCfgInfo(SystemConfig::GetValueInCfg(key), CfgChain::Answer::Unowned(take));
  } catch (const Error& error) {
    Fail(error, callback);
  }
}

void SystemConfigSteps::StopLoadingFloatTipShow() { FloatingTips::Instance().Stop(); }
}  // namespace loader
