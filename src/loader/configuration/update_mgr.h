#pragma once

#include <string>
#include <string_view>

#include "foundation/system/system_config.h"
#include "platform/core/clock.h"
#include "platform/core/delegate.h"
#include "platform/core/routine.h"
#include "platform/data/xml.h"
#include "platform/scene/component.h"

class DefaultConfirmBox;
class DefaultProgressBar;

// Hosts the retries of `UpdateMgr`.
class TaskBehaviour final : public platform::Component {};

// The first updater: obtains the cfg table, then brings the two text tables and the loader's library up to
// date. Needs no timer, and logs through `DriverLogger` alone.
class UpdateMgr final : public platform::Object {
 public:
  UpdateMgr(DefaultConfirmBox& confirmBox, DefaultProgressBar& progressBar);

  // `continuation` runs once, when the table stands, `IsRunInMemory` is set from it, and the library is
  // current. A cfg that cannot be had is asked for again and again; other failures show the box.
  void Update(platform::Action<> continuation);
  void Dispose();

  static foundation::CfgTable& CfgInfoNew() { return SystemConfig::Instance().CfgNodeData; }
  static std::string GetCfgInfoUrl(std::string_view key) { return SystemConfig::GetValueInCfg(key); }

 private:
  enum class CfgState { NotWanted, Loading, Retrying };

  void LoadSystemConfig();
  // True if the snapshot is young enough to serve.
  bool ReadSystemConfig(const std::string& name);
  void LoadTimeCfgInfo();
  void LoadCfgInfo();
  void LoadCfgInfoCallback(bool isWhole, foundation::CfgTable table);
  static platform::Routine<> RetryCfg(platform::Ref<UpdateMgr> self);

  void LoadVersionRecord();
  void CheckLanguageTable();
  void CheckTextTable();
  void AfterLoadCfgInfo();

  void DownloadGameLoader();
  void OnGameLoaderDownloaded(std::string_view url, std::string_view library, std::string_view bundle);
  void OnGameLoaderMissing(std::string_view url, std::string_view error);
  void WriteGameLoader(std::string_view library);
  void WriteVersionRecord();
  void AskToDownloadAgain(std::string_view messageKey);
  void Finish();

  platform::Ref<DefaultConfirmBox> confirmBox;
  platform::Ref<DefaultProgressBar> progressBar;
  platform::Ref<TaskBehaviour> taskBehaviour;
  platform::Action<> callback;
  platform::Stopwatch stopwatch;  // of the step that is under way

  std::string cfgUrl;
  CfgState cfgState = CfgState::NotWanted;
  platform::XmlElement versionDoc;
  bool isStoredRecordDamaged = false;
};
