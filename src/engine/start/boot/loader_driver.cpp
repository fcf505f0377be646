#include "engine/start/boot/loader_driver.h"

#include "engine/start/boot/game_loading.h"
#include "engine/start/boot/sdk_choice.h"
#include "foundation/log/driver_logger.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/text/a10001.h"
#include "foundation/text/default_language.h"
#include "foundation/text/format.h"
#include "foundation/text/number_text.h"
#include "foundation/time/timer_drivers.h"
#include "foundation/upload/hooks.h"
#include "foundation/upload/log_uploader.h"
#include "foundation/upload/upload_log_mgr.h"
#include "loader/configuration/system_config_steps.h"
#include "loader/download/download_progress.h"
#include "loader/package/vorn_file_system.h"
#include "loader/screens/confirm_box.h"
#include "loader/screens/progress_bar.h"
#include "loader/update/version_manager.h"
#include "loader/video/video_mgr.h"
#include "platform/core/application.h"
#include "platform/core/display.h"
#include "sdk/platform_sdk_mgr.h"

using namespace foundation;
using namespace platform;
using engine::StartMode, loader::SystemConfigSteps, loader::UpdateStatus;

namespace {
constexpr float ProgressAtSetup = 0.1f;
constexpr float ProgressAfterVersionCheck = 0.25f;
constexpr float EngineDelaySeconds = 0.02f;  // the screen shows its new tip first
constexpr int32_t DefaultDesignWidth = 1440;

struct LoaderNames : Names<LoaderNames> {
  const std::string LoadEngine = Text(627);
  const std::string BrokenConfigMessage = Text(618);

  // Keys of the cfg.
  const std::string PlayStartVideo = Text(614);
  const std::string WaitStartVideo = Text(674);
  const std::string DesignWidth = Text(11308);

  // Keys of the UI language table.
  const std::string cfg_load_fail = Text(615);
  const std::string Retry = Text(616);  // "try"
  const std::string exit = Text(617);
  const std::string load_engine = Text(626);
};

// The keys of the operations log.
struct RecordKeys : Names<RecordKeys> {
  const std::string log_type = Text(11306);
  const std::string activate_game_time = Text(11307);
  const std::string update_time = Text(11309);
  const std::string update_status = Text(11310);
  const std::string update_end_time = Text(11311);
  const std::string update_cost = Text(11312);
};

const LoaderNames& Named() { return LoaderNames::Instance(); }

// None, too, if the host fails: start-up must go on.
std::optional<SdkIds> ReadSdkIds() {
  std::optional<SdkIds> ids;
  if (const Ref<PlatformSdkMgr> sdk = PlatformSdkMgr::Instance()) {
    RunLogged("the ids of the SDK", [&] {
      ids = SdkIds{sdk->GetUserId(), sdk->GetChannelId(), sdk->GetGameId(), sdk->GetAppId()};
    });
  }
  return ids;
}
std::string ReadActiveTime() { return LoaderDriver::Instance()->activeTime; }

template <class T> const T& ItemOf(const List& args, size_t index, std::string_view kind) {
  const T* item = index < args.size() ? args[index].GetIf<T>() : nullptr;
  if (!item) throw Error("item {} of the boot screens is no {}", index, kind);
  return *item;
}

SceneObject& ObjectOf(const List& args, size_t index) {
  const Ref<SceneObject> object = ItemOf<Ref<Object>>(args, index, "scene object").As<SceneObject>();
  if (!object) throw Error("item {} of the boot screens is no scene object", index);
  return *object;
}

void TakeOverScreens(const List& args) {
  ConfirmBox::Install(ObjectOf(args, 0));
  ProgressBar& bar = ProgressBar::Install(ObjectOf(args, 1), ItemOf<float>(args, 2, "float"),
                                          ItemOf<float>(args, 3, "float"));
  bar.Show(true);
  bar.UpdateProgress(ProgressAtSetup, true);
  bar.UpdateTip(DefaultLanguage::GetString("init"));
}

void InitFileSystem() {
  SystemConfig& config = SystemConfig::Instance();
  if (engine::GetStartMode() != StartMode::None)
    config.IsUseFileSystem = config.isIphoneTest || config.ReleaseMode;
  if (config.IsUseFileSystem) VornFileSystem::Instance().Init();
}

void ClearClientAllFile() { VersionManager::Instance()->ClearClientAllFile(); }

// The player has deleted the client's files, and the box that quits must stay.
bool WasReset() { return VersionManager::Instance()->IsCleared(); }

void OnResetGame() {
  const Ref<PlatformSdkMgr> sdk = PlatformSdkMgr::Instance();
  sdk ? sdk->RestartGame() : Application::Quit();
}
}  // namespace

Ref<LoaderDriver> LoaderDriver::Instance() { return Singleton<Ref<LoaderDriver>>(); }

void LoaderDriver::OnCreated() {
  Singleton<Ref<LoaderDriver>>() = this;
  DriverHost::Attach(*this);
  loader::ClearClientAllFile.Set<&ClearClientAllFile>();
  loader::LogUpdate.Set(Action<UpdateStatus>::Of<&LoaderDriver::LogUpdate>(this));
  foundation::GetSdkIds.Set<&ReadSdkIds>();
  foundation::GetActiveTime.Set<&ReadActiveTime>();

  constexpr const char* Line =
      "[LoaderDriver] ----------------------------- Awake ----------------------------- [Start]";
  DriverLogger::Info(Line);
  LoggerHelper::Info(Line);
  Display::Instance().targetFrameRate = FPS;
  GetOwner().Persist();
  Display::Instance().neverSleep = true;
}

void LoaderDriver::OnFirstFrame() {
  AddComponentToDriver<TimerHeapDriver>();
  AddComponentToDriver<FrameTimerHeapDriver>();
}

void LoaderDriver::Setup(const CfgTable& xmlDic, bool isIphoneTest, const List& args) {
  constexpr const char* Line = "[Setup()] xmlDic.len:{0}";
  DriverLogger::Info(Line, xmlDic.Count());
  LoggerHelper::Info(Line, xmlDic.Count());
  TakeOverScreens(args);
  AddComponentToDriver<DownloadProgress>();

  SystemConfig::Instance().CfgNodeData = xmlDic;
  SystemConfig::Instance().isIphoneTest = isIphoneTest;
  VersionManager::Install();
  InitSystemConfig();
}

void LoaderDriver::InitSystemConfig() {
  SystemConfigSteps::Init(SystemConfig::Instance().CfgNodeData,
                          Action<bool, bool>::Of<&LoaderDriver::InitSystemConfigCallback>(this));
}

// A retry comes here again, and finds SDK and video there.
void LoaderDriver::InitSystemConfigCallback(bool result, bool downloadCfgResult) {
  if (!result) return ShowFailure(downloadCfgResult);
  if (!PlatformSdkMgr::Instance()) engine::AddPlatformSdk(GetOwner());
  SystemConfigSteps::InitForChangeChannel(
      Action<bool, bool>::Of<&LoaderDriver::InitSystemConfigForChannelCallback>(this));
  if (!playVideo && SystemConfig::IsOnInCfg(Named().PlayStartVideo)) PlayVideo();
}

void LoaderDriver::InitSystemConfigForChannelCallback(bool result, bool downloadCfgResult) {
  if (!result) return ShowFailure(downloadCfgResult);
  LogGameStart();
  CheckVersion();
}

void LoaderDriver::ShowFailure(bool downloadCfgResult) {
  if (WasReset()) return;
  ConfirmBox::Instance()->Show(
      downloadCfgResult ? Named().BrokenConfigMessage : DefaultLanguage::GetString(Named().cfg_load_fail),
      Action<bool>::Of<&LoaderDriver::OnConfirm>(this), DefaultLanguage::GetString(Named().Retry),
      DefaultLanguage::GetString(Named().exit), true);
}

void LoaderDriver::OnConfirm(bool result) { result ? InitSystemConfig() : OnResetGame(); }

void LoaderDriver::PlayVideo() {
  playVideo = pvPlaying = true;
  VideoMgr::Instance().Init(Action<>::Of<&LoaderDriver::OnVideoEnded>(this));
}

void LoaderDriver::OnVideoEnded() {
  pvPlaying = false;
  std::exchange(pvCallback, nullptr)();
}

void LoaderDriver::CheckVersion() {
  sinceVersionCheck.Restart();
  const SystemConfig& config = SystemConfig::Instance();
  const StartMode mode = engine::GetStartMode();
  if (mode == StartMode::None) return;

  const bool isPhone = engine::IsPhone(mode);
  if (isPhone) {
    LoggerHelper::Info("[{0}发布模式] 版本检查[Start]", mode == StartMode::IPhone ? "IPhone" : "Android");
  } else if (config.ReleaseMode) {
    LoggerHelper::Info("[{0}] 版本检查开启状态:{1}",
                       config.isIphoneTest ? "IphoneTest模式" : "开发模式下--发布模式",
                       config.IsOpenVersionCheck);
  } else {
    LoggerHelper::Info("[开发模式] 加载引擎库[Start]");
    return OnUpdateVersionCallback();
  }
  VersionManager::Instance()->CheckVersion(Action<>::Of<&LoaderDriver::OnUpdateVersionCallback>(this),
                                           isPhone || config.IsOpenVersionCheck);
}

void LoaderDriver::OnUpdateVersionCallback() {
  LoggerHelper::Info("版本检查[OK],cost:{0}ms", sinceVersionCheck.ElapsedMs());
  ProgressBar::Instance()->UpdateProgress(ProgressAfterVersionCheck, true);
  ProgressBar::Instance()->UpdateTip(DefaultLanguage::GetString(Named().load_engine));

  if (playVideo && pvPlaying && SystemConfig::IsOnInCfg(Named().WaitStartVideo)) {
    pvCallback = Action<>::Of<&LoaderDriver::LoadEngineSoon>(this);
  } else {
    LoadEngineSoon();
  }
  if (VersionManager::Instance()->isUpdateLog) LogUpdate(UpdateStatus::Done);
}

void LoaderDriver::LoadEngineSoon() { GetOwner().CallLater(Named().LoadEngine, EngineDelaySeconds); }

void LoaderDriver::LoadEngine() {
  if (WasReset()) return;
  LoggerHelper::Info("[LoadEngine] 正在载入引擎库 releaseMode:{0}[Start]",
                     SystemConfig::Instance().ReleaseMode);
  InitFileSystem();
  engine::AddEngineDriver(GetOwner());
}

void LoaderDriver::LoadClient() {
  LoggerHelper::Debug("正在载入主程序");
  client = engine::CreateClient();
}

void LoaderDriver::OnQuit() {
  if (const Ref<VersionManager> versions = VersionManager::Instance()) versions->Release();
  pvCallback = nullptr;  // or the end of the video would go on with the start
  if (playVideo) VideoMgr::Instance().Stop();
}

void LoaderDriver::LogGameStart() {
  activeTime = ToText(LogUploader::GetTimestamp());
  const RecordKeys& keys = RecordKeys::Instance();
  UploadLogMgr::GetInstance().UploadLog({keys.log_type, "1", keys.activate_game_time, activeTime});
}

void LoaderDriver::LogUpdate(UpdateStatus status) const {
  const RecordKeys& keys = RecordKeys::Instance();
  // clang-format off
  UploadLogMgr::GetInstance().UploadLog({
      keys.log_type,        "2",
      keys.update_time,     ToText(LogUploader::GetTimestamp()),
      keys.update_status,   ToText(static_cast<int>(status)),
      keys.update_end_time, ToText(LogUploader::GetTimestamp()),
      keys.update_cost,     ToText(sinceVersionCheck.ElapsedMs())});
  // clang-format on
}

void LoaderDriver::SetDesignContentScale() const {
  const std::optional<int32_t> given =
      TryParseNumber<int32_t>(SystemConfig::GetValueInCfg(Named().DesignWidth));
  const int32_t width = given > 0 ? *given : DefaultDesignWidth;
  Display& display = Display::Instance();
  if (width < display.width) display.SetResolution(width, display.height * width / display.width, true, FPS);
}
