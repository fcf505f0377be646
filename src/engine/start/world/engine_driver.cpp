#include "engine/start/world/engine_driver.h"

#include "act/system/act_layer_utils.h"
#include "engine/core/world/async_mgr.h"
#include "engine/core/world/vorn_world.h"
#include "engine/start/boot/game_loading.h"
#include "engine/start/boot/loader_driver.h"
#include "engine/start/world/resource_manifests.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/system_config.h"
#include "loader/package/vorn_file_system.h"
#include "loader/screens/progress_bar.h"
#include "net/definitions/define_parse_exception.h"
#include "net/proxy/server_proxy.h"
#include "platform/core/display.h"
#include "platform/core/reply.h"
#include "platform/core/waits.h"
#include "platform/render/quality.h"
#include "resource/assembly/lightmap_uv_assembler.h"
#include "resource/delay/delayed_renderer_assembler.h"

using namespace platform;

namespace {
constexpr float ProgressWithWorld = 0.6f;
constexpr float ProgressWithManifests = 0.9f;

// Gives false, and a line in the log, if the definitions of the entities cannot be read.
Routine<bool> InitWorld() {
  const auto stands = std::make_shared<bool>(false);
  const Reply<bool> reply;
  const auto init = [stands] {
    try {
      VornWorld::Init();
      *stands = true;
    } catch (const DefineParseException&) {  // the parser has told why
    }
  };
  const auto goOn = [stands, reply] { reply(*stands); };
  AsyncMgr::Instance().IsAsync = SystemConfig::IsOnInCfg("IsAsyncInvoke");
  AsyncMgr::BeginInvoke(Action<>::Unowned(init), Action<>::Unowned(goOn));
  co_return co_await reply;
}
}  // namespace

Ref<EngineDriver> EngineDriver::Instance() { return Singleton<Ref<EngineDriver>>(); }

void EngineDriver::OnFirstFrame() {
  Singleton<Ref<EngineDriver>>() = this;
  Start(InitEngine());
}

Routine<> EngineDriver::InitEngine() {
  Display::Instance().verticalSyncCount = 0;
  Quality::Instance().detailBias = 4;
  Stopwatch stepTime = Stopwatch::StartNew();
  ACTLayerUtils::Init();
  const bool worldStands = co_await InitWorld();
  if (!worldStands) co_return;

  EntityMgr::Instance();  // from now on it hears the servers
  ProgressBar::Instance()->UpdateProgress(ProgressWithWorld, false);
  LoggerHelper::Info("[EngineDriver] VornWorld.Init cost:{0}ms", stepTime.ElapsedMs());
  auto& lightmaps = LightmapUVAssembler::Instance().LightmapIndex;
  lightmaps.Set("Lightmap-0_comp_light", 0);
  lightmaps.Set("Lightmap-1_comp_light", 1);

  stepTime.Restart();
  const bool hasManifests = co_await engine::LoadManifests(stepTime);
  if (!hasManifests) co_return;
  if (engine::IsPhone(engine::GetStartMode())) Start(engine::LoadAssetsInfoFromStream());
  LoggerHelper::Info("[EngineDriver] OnInitObjectPool cost:{0}ms", stepTime.ElapsedMs());
  ProgressBar::Instance()->UpdateProgress(ProgressWithManifests, false);
  GetOwner().Get<LoaderDriver>()->LoadClient();
}

void EngineDriver::OnSyncLoadClient() { GetOwner().Call("LoadClient"); }

void EngineDriver::OnFrame() {
  ServerProxy& proxy = ServerProxy::Instance();
  proxy.Process();
  proxy.Update();
  if (onUpdate) onUpdate();
  DelayedRendererAssembler::UpdateCheck();
}

void EngineDriver::OnLateFrame() {
  if (onLateUpdate) onLateUpdate();
}

// Both lines read as they always have, the bracket included.
void EngineDriver::OnPause(bool paused) {
  ServerProxy::Instance().enableTimeout(!paused);
  LoggerHelper::Info(paused ? "[game pause] pauseState:{0}" : "]game start] pauseState:{0}", paused);
}

// Connection, package and log are closed for all that ends later.
void EngineDriver::OnQuit() {
  if (EnginePropUtils::Instance().Platform == RuntimePlatform::WindowsPlayer) return;
  VornFileSystem::Instance().Close();
  ServerProxy::Instance().Disconnect();
  ServerProxy::Instance().Release();
  LoggerHelper::Release();
}

void EngineDriver::OnStartRecordOK(const std::string& result) {
  EventDispatcher::TriggerEvent("OnStartRecordOK", result);
}

void EngineDriver::OnStopRecordOK(const std::string& result) {
  EventDispatcher::TriggerEvent("OnStopRecordOK", result);
}

void EngineDriver::OnAstarEvent(const std::string& result) {
  LoggerHelper::Info("OnAstarEvent result:{0}", result);
  EventDispatcher::TriggerEvent("OnAstarEvent", result);
}
