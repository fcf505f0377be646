#pragma once

#include <atomic>
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/data/ordered_map.h"

namespace foundation {
using CfgTable = platform::OrderedMap<std::string, std::string>;
}

// The switches, paths and addresses of this run. Start-up fills them on the main thread, by the steps of
// `loader::SystemConfigSteps`; after it any thread may read.
struct SystemConfig {
  static constexpr std::string_view VERSION_URL_KEY = "VersionInfo";  // the built-in version record
  static constexpr std::string_view CFG_PARENT_KEY = "parent";
  static constexpr std::string_view PROGRAM_VERSION_KEY = "ProgramVersion";
  static constexpr std::string_view LANG_CN = "cn", LANG_TW = "tw", LANG_KR = "kr", LANG_TH = "th",
                                    LANG_SEA = "sea", LANG_US = "us", LANG_EU = "eu", LANG_VN = "vn";

  static SystemConfig& Instance();

  // Empty for a key that the table lacks.
  static std::string GetValueInCfg(std::string_view key);
  static bool IsOnInCfg(std::string_view key) { return GetValueInCfg(key) == "1"; }
  static bool isyyb() { return IsOnInCfg("IsYybFlag"); }

  foundation::CfgTable CfgNodeData;

  // From the system-config files.
  bool ReleaseMode = false;  // content comes from the package, not from loose files
  bool IsOpenVersionCheck = false;
  std::string CfgUrl;
  std::string DefaultAccount;
  std::string DefaultServer;
  std::string logFilter;
  bool canProfilerBeginSample = false;
  bool ONLINE = false;

  // Folders, each with its closing '/'.
  std::string RuntimeResourcePath;
  std::string ResourcesPath;
  std::string DllPath;  // the loose code libraries
  std::string ResPath;  // the loose files
  std::string SmallPackagePath = "s/";

  // From the cfg: versions and updates.
  std::string ProgramVersion;
  std::string ResourceVersion;
  std::string ProgressBarBgVersion;
  std::string PackageUrl;
  std::string PackageMd5Url;
  std::string ApkUrl;
  std::string ApkMd5;
  int64_t ApkSize = 0;
  std::string MarketUrl;
  std::string RemoteResourcesUrl;
  std::string RemoteHotUpdateUrl;
  bool IsUsePlatformUpdate = false;
  bool IsOnlyUsePlatformCtrUpdate = false;
  bool IsExportStreamingAssets = false;
  bool IsUpdateBigApk = false;
  bool IsOpenUrl = false;
  bool IsDelByProgramVersion = false;
  bool IsDownloadFromSource = false;
  bool UseStreamingAssetsVersionInfo = false;

  // From the cfg: servers and services.
  std::string ServerUrl;
  std::string ServerGroupUrl;
  std::string LoginDomainName;
  std::string ChargeDomainName;
  std::string giftCodeUrl;
  std::string UploadYunYingLogUrl;
  std::string UploadYunYingLogServer;
  bool IsUsePlatformSdk = false;
  bool IsChargeTest = false;

  // From the cfg: the game.
  std::string Language{LANG_CN};
  std::string CloseModules;
  bool printUILog = false;
  bool isShowGMGUI = false;
  bool FreeControlCamera = false;
  bool BlockBeHitFx = false;
  // The client leaves no files behind. Log lines ask this on any thread, at any time.
  std::atomic<bool> IsRunInMemory = false;

  // Files and cfg may both switch these on, and neither switches them off.
  bool IsRecordRPCMsg = false;
  bool IsLogForSP = false;

  // Found out at start-up.
  bool isDevelopeMode = false;  // inside the editor
  bool isIphoneTest = false;    // the linked classes serve, and no code library is read
  bool IsUseFileSystem = true;  // resources come from the package
  std::string PP;               // the text of the proxy file: the relay for the scripts' HTTP requests

  // For scripts to set.
  platform::OrderedMap<std::string, std::string> ObjectPoolSettings;
  bool showGuide = true;
  bool IsUpdateGameLoader = false;
};
